"""Puts the pictures of the sets together: heaps, dyed ones, a badge at the corner."""
import io
import re
from pathlib import Path

import numpy
from PIL import Image

from pipeline.build import BuildError
from pipeline.cache import program
from pipeline.svg import rasterize

BADGE = 7 / 16
# Left, top and side of each picture in a heap, as shares of the whole, from back to front.
HEAPS = {1: [(0, 0, 1)],
         2: [(0.3, 0.06, 0.7), (0, 0.26, 0.72)],
         3: [(0.19, 0, 0.62), (0, 0.36, 0.62), (0.38, 0.36, 0.62)],
         4: [(0.22, 0, 0.56), (0, 0.26, 0.54), (0.46, 0.26, 0.54), (0.21, 0.42, 0.58)]}
CODE = program(Path(__file__))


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
        part = recolored(set_picture(sets, icon.base, int(side * share)), icon)
        whole.alpha_composite(part, (int(side * left), int(side * top)))
    if icon.badge:
        badge = set_picture(sets, icon.badge, int(side * BADGE))
        whole.alpha_composite(badge, (side - badge.width, side - badge.height))
    return whole
