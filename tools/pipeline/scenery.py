"""Reads assets/places (docs/places.md) into plain lists of layers, with everything borrowed or implied spelled out.

A layer keeps the fields that it was written with, y down. Its drawing is `art` (a file or a name of the flat set),
and `anchor` says which point of that stands at x, y: its own "origin", or its "corner".
"""
import re
from pathlib import PurePath

from pipeline.build import BuildError

FOLDER = "assets/places"
FRAME_WIDTH, FRAME_HEIGHT = 1280, 720
FLAT_SIDE = 32
LIT = {"density": 0.5, "grade": None, "haze": None, "shows": "lamps"}
LAYER_FIELDS = {"file", "picture", "part", "gradient", "line", "x", "y", "width", "height", "size", "every", "scale",
                "turn", "flip", "depth", "drift", "spin", "moves", "grade", "haze", "shows", "alpha", "density", "look",
                "front"}


def lit(file):
    return file.replace(".svg", "_lit.svg")


class Library:
    def __init__(self, build):
        self.build = build
        self.daylight = build.json(f"{FOLDER}/daylight.json")
        self.things = {name: thing for path in build.files(f"{FOLDER}/*/things.json")
                       for name, thing in build.json(path).items()}
        self.places = {PurePath(path).parent.name: build.json(path) for path in build.files(f"{FOLDER}/*/place.json")}

    def exists(self, file):
        return self.build.file(f"{FOLDER}/{file}").exists()

    def svg(self, art):
        if art.startswith("flat/"):
            return self.build.sets.svg(art, (-FLAT_SIDE / 2, -FLAT_SIDE, FLAT_SIDE))
        return self.build.text(f"{FOLDER}/{art}")

    def place(self, name):
        """Its description with the layers spelled out; x counts from the frame's middle, y from its top."""
        if name not in self.places:
            raise BuildError(f'no place "{name}"')
        place = self.places[name]
        if "like" in place:
            other = self.places[place["like"]]
            layers = [own for layer in other["layers"] for own in self._replaced(layer, name, place)]
            place = {**other, **place, "layers": layers}
        layers, front = [], False
        for layer in place["layers"]:
            layers += [{**plain, "front": front} for plain in self.plain(layer, name)]
            front = front or layer.get("line") == "actors"
        return {**place, "layers": layers}

    def thing(self, name):
        """Likewise, around its own feet."""
        layers = []
        for piece in self.things[name]["pieces"]:
            variants = [piece]
            if "*" in piece.get("file", ""):
                files = [piece["file"].replace("*", str(look)) for look in range(10)]
                looks = [{**piece, "file": file, "look": look} for look, file in enumerate(files) if self.exists(file)]
                variants = looks or variants
            for variant in variants:
                layers += self.plain({"grade": "near", "depth": 1, **variant}, name)
                if "file" in variant and self.exists(lit(variant["file"])):
                    layers += self.plain({"depth": 1, **variant, **LIT, "file": lit(variant["file"])}, name)
        return {**self.things[name], "layers": layers}

    def _replaced(self, layer, name, place):
        borrowed = layer.get("file", "")
        own = borrowed.replace(place["like"] + "/", name + "/")
        if not own or not self.exists(own):
            return [layer]
        layer = {**layer, "file": own, "y": place.get("tops", {}).get(PurePath(own).name, layer["y"])}
        only_here = self.exists(lit(own)) and not self.exists(lit(borrowed))
        return [layer, {**layer, **LIT, "file": lit(own)}] if only_here else [layer]

    def plain(self, layer, owner):
        if unknown := layer.keys() - LAYER_FIELDS:
            raise BuildError(f"{FOLDER}: {owner}: unknown field {', '.join(sorted(unknown))}")
        own = {key: value for key, value in layer.items() if value is not None}
        layer = {"x": 0, "y": 0, "scale": 1, "anchor": "origin", **own}
        if "part" in layer:
            scale = layer["scale"]
            return [{**layer, "art": piece["art"], "turn": piece.get("turn", 0), "scale": scale * piece["scale"],
                     "x": layer["x"] + scale * piece["x"], "y": layer["y"] + scale * piece["y"]}
                    for piece in self.thing(layer["part"])["layers"]]
        if "picture" in layer:
            return [{**layer, "art": layer["picture"], "scale": layer["size"] / FLAT_SIDE}]
        if "width" in layer:
            return [{**layer, "art": layer["file"], "anchor": "corner", "every": layer["width"],
                     "x": layer["x"] - FRAME_WIDTH / 2}]
        if "file" in layer:
            return [{**layer, "art": layer["file"]}]
        return [layer] if "gradient" in layer else []


def inner(svg, prefix):
    """What is inside a document, with ids of its own, so that several can share one."""
    body = svg[svg.index(">", svg.index("<svg")) + 1:svg.rindex("</svg>")]
    return re.sub(r'(\bid="|url\(#|href="#)', lambda found: found[1] + prefix, body)
