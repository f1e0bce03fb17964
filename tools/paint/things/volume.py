"""What every thing is drawn with, besides brushes.py: one light that makes flat shapes round.

A thing fills a square of 96 units; `fitted` sees to that. The shade is berry on warm things, violet on cold ones, teal
on green ones and pink on pale ones: "w", "c", "g", "p". Shapes of one volume go into one `soft`, `small` or `tiny`;
turn them inside it, never the light.
"""
import io
import re
import subprocess

import numpy
from PIL import Image

from brushes import defined, document, down, glow, group, oval, path, shape

INK = "#4a2340"
STEEL = ("#ffffff", "#d5ddf2", "#a9b4d6")
GOLD = ("#ffe391", "#f5b23a")
STICK = ("#edb06a", "#b56a34")
SIDE, AIR = 96, 2
THINGS = {}


def thing(function):
    """Registers a drawing: a function that returns shapes."""
    THINGS[function.__name__] = function
    return function


def soft(*shapes, shade="w"):
    """The filters are those of assets/pictures/light.svg."""
    return f'<g filter="url(#soft_{shade})">{"".join(shapes)}</g>'


def small(*shapes, shade="w"):
    return f'<g filter="url(#small_{shade})">{"".join(shapes)}</g>'


def tiny(*shapes, shade="w"):
    return f'<g filter="url(#tiny_{shade})">{"".join(shapes)}</g>'


def turned(angle, *shapes, at=(48, 48)):
    return group(f"rotate({angle} {at[0]} {at[1]})", *shapes)


def moved(x, y, *shapes, scale=1):
    return group(f"translate({x} {y}) scale({scale})", *shapes)


def faint(alpha, *shapes):
    return f'<g opacity="{alpha}">{"".join(shapes)}</g>'


def within(outline, *shapes):
    """Cut to another shape."""
    return f'<g clip-path="{defined(f"<clipPath>{outline}</clipPath>")}">{"".join(shapes)}</g>'


def star(x, y, r, colour="#ffe08a"):
    k = r * 0.2
    return shape(path("M", x, y - r, "Q", x + k, y - k, x + r, y, "Q", x + k, y + k, x, y + r,
                      "Q", x - k, y + k, x - r, y, "Q", x - k, y - k, x, y - r, "Z"), colour)


def flame(x, y, size=1):
    """A candle's flame; x and y are its foot."""
    outer = "M0 0C-8 -1 -8 -9 -3.5 -14C-2.5 -17 -1 -19 .5 -22C2 -17 8 -13 7 -6C6.5 -2 4 0 0 0Z"
    inner = "M0 -2C-4 -2.5 -3.5 -7 0 -12C3.5 -8 4 -3 0 -2Z"
    return moved(x, y, oval(0, -9, 15, 17, glow("#ffd76a")), small(shape(outer, down("#ffd45a", "#ff9a3c"))),
                 shape(inner, "#fff6ce"), scale=size)


def outlines(drawn):
    """The left, right, upper and lower edge of each. In one picture, since the program takes longer to start than to
    draw, and unlit: light ends where its shape does."""
    margin = 32
    side = SIDE + 2 * margin
    cells = [f'<svg y="{number * side}" width="{side}" height="{side}" viewBox="{-margin} {-margin} {side} {side}">'
             + re.sub(r' filter="[^"]*"', "", shapes) + "</svg>" for number, shapes in enumerate(drawn)]
    picture = subprocess.run(["rsvg-convert", "-w", str(2 * side)],
                             input=document(0, 0, side, len(drawn) * side, cells).encode(), capture_output=True,
                             check=True)
    alpha = numpy.asarray(Image.open(io.BytesIO(picture.stdout)).convert("RGBA"))[..., 3]
    for cell in numpy.split(alpha, len(drawn)):
        rows, columns = numpy.nonzero(cell > 40)
        yield tuple(int(edge) / 2 - margin for edge in (columns.min(), columns.max() + 1, rows.min(), rows.max() + 1))


def fitted(shapes, outline):
    """Moved and scaled until the thing fills its square, however it was drawn."""
    left, right, top, bottom = outline
    scale = (SIDE - 2 * AIR) / max(right - left, bottom - top)
    x, y = (SIDE / 2 - scale * (low + high) / 2 for low, high in ((left, right), (top, bottom)))
    return group(f"translate({x:.2f} {y:.2f}) scale({scale:.3f})", shapes)
