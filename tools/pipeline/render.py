"""Turns a declared picture into pixels, once: a PNG in the cache and the pieces of it that go onto pages."""
import io
import json
import math
import re
from dataclasses import dataclass
from pathlib import Path

import numpy
from PIL import Image

from pipeline.build import BuildError, run
from pipeline.cache import digest

TILE = 248  # with its border a quarter of a page's side
BADGE = 7 / 16
# Left, top and side of each picture in a heap, as shares of the whole, from back to front.
HEAPS = {1: [(0, 0, 1)],
         2: [(0.3, 0.06, 0.7), (0, 0.26, 0.72)],
         3: [(0.19, 0, 0.62), (0, 0.36, 0.62), (0.38, 0.36, 0.62)],
         4: [(0.22, 0, 0.56), (0, 0.26, 0.54), (0.46, 0.26, 0.54), (0.21, 0.42, 0.58)]}
ICON_CODE = digest(Path(__file__).read_bytes())


@dataclass
class Rendered:
    file: Path
    box: tuple     # left, top, width, height in units
    pixels: tuple  # width, height
    pieces: list   # (x, y, width, height) in pixels


def view_box(svg):
    found = re.search(r'viewBox="([^"]+)"', svg)
    box = tuple(float(number) for number in found[1].replace(",", " ").split()) if found else ()
    if len(box) != 4 or min(box[2:]) <= 0:
        raise BuildError("the drawing needs a viewBox")
    return box


def rasterize(svg, width, height):
    return run("rsvg-convert", "--unlimited", "-w", width, "-h", height, input=svg.encode())


def channels(color):
    if not re.fullmatch("#[0-9a-fA-F]{6}", color):
        raise BuildError(f'"{color}" is no colour')
    return numpy.array([int(color[i:i + 2], 16) / 255 for i in (1, 3, 5)])


def recolored(image, icon):
    pixels = numpy.asarray(image) / 255
    rgb = pixels[..., :3]
    if icon.tint:
        # Grey first, then the dye takes to the middle tones: gleams and shadows keep the thing round.
        dye = channels(icon.tint)
        grey = numpy.minimum(1, 0.56 * (rgb.max(2, keepdims=True) + rgb.min(2, keepdims=True)))
        rgb[:] = grey + (1.15 * dye - dye @ (0.2126, 0.7152, 0.0722)) * (1 - 4 * (grey - 0.5) ** 2)
    if icon.color:
        rgb *= channels(icon.color)
    return Image.fromarray((pixels.clip(0, 1) * 255).round().astype(numpy.uint8))


def set_picture(sets, name, side):
    if name.startswith("emoji/"):
        return Image.open(sets.file(name)).convert("RGBA").resize((side, side), Image.LANCZOS)
    sets.file(name)
    return Image.open(io.BytesIO(rasterize(sets.svg(name, (0, 0, side)), side, side))).convert("RGBA")


def compose(sets, icon, side):
    if icon.count not in HEAPS:
        raise BuildError(f"a heap holds 1 to {len(HEAPS)}")
    whole = Image.new("RGBA", (side, side))
    for left, top, share in HEAPS[icon.count]:
        whole.alpha_composite(recolored(set_picture(sets, icon.base, int(side * share)), icon), (int(side * left), int(side * top)))
    if icon.badge:
        badge = set_picture(sets, icon.badge, int(side * BADGE))
        whole.alpha_composite(badge, (side - badge.width, side - badge.height))
    return whole


def painted_tiles(file, side):
    """The squares of a grid, each shrunk to what is painted in it, in steps that keep the smaller levels aligned."""
    alpha = Image.open(file).convert("RGBA").getchannel("A")
    tiles = []
    for y in range(0, alpha.height, side):
        for x in range(0, alpha.width, side):
            square = alpha.crop((x, y, min(x + side, alpha.width), min(y + side, alpha.height)))
            if painted := square.getbbox():
                left, top = (max(0, edge - 1) // 4 * 4 for edge in painted[:2])
                right, bottom = (min(limit, (edge + 4) // 4 * 4) for edge, limit in zip(painted[2:], square.size))
                tiles.append((x + left, y + top, right - left, bottom - top))
    return tiles


def render(build, picture):
    box = (0, 0, picture.icon.size, picture.icon.size) if picture.icon else view_box(picture.svg)
    width, height = (max(1, math.ceil(side * picture.density - 0.01)) for side in box[2:])
    if picture.icon:
        file = build.cache.get("pictures", digest(picture.icon, width, build.sets.version, ICON_CODE),
                               lambda path: compose(build.sets, picture.icon, width).save(path, "PNG", compress_level=1))
    else:
        file = build.cache.get("pictures", digest(picture.svg.encode(), width, height),
                               lambda path: path.write_bytes(rasterize(picture.svg, width, height)))
    pieces = [(0, 0, width, height)]
    if picture.tiles or picture.trim:
        side = TILE if picture.tiles else max(width, height)
        tiles = build.cache.get("tiles", digest(file.name, side),
                                lambda path: path.write_text(json.dumps(painted_tiles(file, side))))
        painted = [tuple(tile) for tile in json.loads(tiles.read_text())]
        pieces = painted if painted or picture.tiles else [(0, 0, 1, 1)]
    return Rendered(file, box, (width, height), pieces)
