"""The layers of places and things as tiles, and for each a file scenery/<name>.json that engine::Scenery reads."""
import collections
import json
import math
from pathlib import PurePath

from pipeline.picture import Picture
from pipeline.scenery import FOLDER, FRAME_HEIGHT, Library

INPUTS = [f"{FOLDER}/**/*"]
THING_DENSITY = 1.25  # things stand in the foreground, where the camera zooms in
ICON_SIDE = 96
SPOT_ABOVE = 40  # smoke may begin so far above its chimney
TURNS = {"spin": {"spin": 12}, "wave": {"wave": 14}}


def pictures(build):
    from pipeline import compose
    library = Library(build)
    for name in library.places:
        yield from scenery(build, library, name, library.place(name), FRAME_HEIGHT / 2, f"place.{name}/", 1)
    for name in library.things:
        thing = library.thing(name)
        is_map = name.startswith("map_")
        group = f"{name}/" if is_map else f"things/{thing.get('place', '')}{name}."
        yield from scenery(build, library, name, thing, 0, group, 1 if is_map else THING_DENSITY)
        if icon := f"skin.{name}" if name.startswith(("furniture.", "facility.")) else thing.get("icon"):
            yield Picture(icon, svg=compose.icon(library, thing, ICON_SIDE), group="icons/furniture", density=5 / 3)


def scenery(build, library, name, described, middle, group, density):
    """Every place has its own copy of what it borrows, at the size it shows it: it loads no other place's pages."""
    largest = collections.defaultdict(float)
    for layer in described["layers"]:
        if "art" in layer:
            is_lamp = layer.get("shows") in ("lamps", "stars") and "horizon" in described
            key = layer["art"], layer["anchor"], "night" if is_lamp else "day"
            largest[key] = max(largest[key], layer["scale"] * layer.get("density", 1) * density)
    for (art, anchor, time), pixels in largest.items():
        yield Picture(picture_name(name, art), svg=library.svg(art), group=group + time,
                      density=math.ceil(pixels * 8) / 8, pivot="origin" if anchor == "origin" else (0, 0), tiles=True)

    record = {"layers": [layer_record(name, layer, middle) for layer in described["layers"]]}
    if "horizon" in described:
        record |= {"sky": described.get("sky"), "horizon": middle - described["horizon"],
                   "ground": middle - described.get("ground", middle), "figure": described.get("figure", 0),
                   "footing": described.get("footing", "")}
    spots = described.get("spots") or {"steam": described.get("steam", [])}
    record["spots"] = [{"name": kind, "effect": f"spot_{kind}", "at": [x, middle - y],
                        "depth": depth_at(library, described, x, y)}
                       for kind, points in spots.items() for x, y in points]
    build.write(f"scenery/{name}.json", json.dumps(record))


def depth_at(library, described, x, y):
    """A spot moves with what it rises from: the foremost piece there, or else the middle distance."""
    from pipeline.svg import view_box
    for layer in reversed(described["layers"]):
        if "art" in layer and layer["anchor"] == "origin" and "shows" not in layer and layer.get("depth"):
            left, top, width, height = (number * layer["scale"] for number in view_box(library.svg(layer["art"])))
            if 0 <= x - layer["x"] - left <= width and -SPOT_ABOVE <= y - layer["y"] - top <= height:
                return layer["depth"]
    return next((layer["depth"] for layer in described["layers"] if layer.get("grade") == "mid" and "art" in layer), 1)


def picture_name(owner, art):
    return f"scenery/{owner}/{art.removesuffix('.svg')}"


def layer_record(owner, layer, middle):
    """In the engine's terms: y up, angles anticlockwise."""
    kept = ("scale", "flip", "depth", "drift", "every", "alpha", "shows", "grade", "look", "front")
    record = {key: layer[key] for key in kept if key in layer}
    record["at"] = [layer["x"], middle - layer["y"]]
    turning = layer | TURNS.get(layer.get("moves"), {})
    record |= {key: -value for key, value in turning.items() if key in ("turn", "spin", "wave")}
    if "haze" in layer:
        record["haze"] = layer["haze"][0] + "%02x" % round(255 * layer["haze"][1])
    if "line" in layer:
        record["name"] = layer["line"]
    if "gradient" in layer:
        record["rows"] = [{"y": middle - layer["y"] - share * layer["height"],
                           "color": color + "%02x" % round(255 * opacity)}
                          for share, color, opacity in layer["gradient"]]
    else:
        record = {"name": PurePath(layer["art"]).stem, **record, "picture": picture_name(owner, layer["art"])}
    return record
