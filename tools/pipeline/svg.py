"""What every picture that is drawn as an SVG needs: its box and its pixels."""
import io
import re
from pathlib import Path

import numpy
from PIL import Image

from pipeline.build import BuildError, run
from pipeline.cache import program

SIDES = ("top", "bottom", "left", "right")
CODE = program(Path(__file__))
RIM = 3  # pixels: what ends at the edge may blur beyond it


def view_box(svg):
    found = re.search(r'viewBox="([^"]+)"', svg)
    box = tuple(float(number) for number in found[1].replace(",", " ").split()) if found else ()
    if len(box) != 4 or min(box[2:]) <= 0:
        raise BuildError("the drawing needs a viewBox")
    return box


def rasterize(svg, width, height):
    return run("rsvg-convert", "--unlimited", "-w", width, "-h", height, input=svg.encode())


def edges(image):
    """How much of each side is painted."""
    alpha = numpy.asarray(image.convert("RGBA").getchannel("A")) > 40
    return dict(zip(SIDES, (float(line.mean()) for line in (alpha[0], alpha[-1], alpha[:, 0], alpha[:, -1]))))


def cut_sides(svg, file):
    """Where a thing reaches beyond its box. What covers most of a side, or goes on at the opposite one, is to."""
    with Image.open(file) as image:
        size, painted = image.size, edges(image)
    ends = [side for side, other in zip(SIDES, ("bottom", "top", "right", "left"))
            if painted[side] and not painted[other]]
    if not ends or max(painted.values()) > 0.5:
        return []
    left, top, width, height = view_box(svg)
    x, y = RIM * width / size[0], RIM * height / size[1]
    rimmed = re.sub('viewBox="[^"]+"', f'viewBox="{left - x} {top - y} {width + 2 * x} {height + 2 * y}"', svg, count=1)
    beyond = edges(Image.open(io.BytesIO(rasterize(rimmed, *(side + 2 * RIM for side in size)))))
    return [side for side in ends if beyond[side]]
