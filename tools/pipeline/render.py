"""Turns a declared picture into pixels, once: a PNG in the cache and the pieces of it that go onto pages."""
import json
import math
from dataclasses import dataclass
from pathlib import Path

from PIL import Image

from pipeline import icons, svg
from pipeline.cache import digest
from pipeline.svg import rasterize, view_box

TILE = 248  # with its border a quarter of a page's side


@dataclass
class Rendered:
    file: Path
    box: tuple     # left, top, width, height in units
    pixels: tuple  # width, height
    pieces: list   # (x, y, width, height) in pixels
    cut: list      # the sides at which the drawing goes on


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


def cut_sides(build, picture, file, size, pieces):
    if picture.icon or picture.tiles or any(picture.slice):
        return []
    left, top, width, height = pieces[0]
    if left and top and left + width < size[0] and top + height < size[1]:
        return []
    found = build.cache.get("cuts", digest(file.name, svg.CODE),
                            lambda path: path.write_text(" ".join(svg.cut_sides(picture.svg, file))))
    return found.read_text().split()


def render(build, picture):
    box = (0, 0, picture.icon.size, picture.icon.size) if picture.icon else view_box(picture.svg)
    width, height = (max(1, math.ceil(side * picture.density - 0.01)) for side in box[2:])
    if picture.icon:
        file = build.cache.get("pictures", digest(picture.icon, width, build.sets.version, icons.CODE),
                               lambda path: icons.compose(build.sets, picture.icon, width).save(path, "PNG",
                                                                                                compress_level=1))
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
    return Rendered(file, box, (width, height), pieces, cut_sides(build, picture, file, (width, height), pieces))
