"""Colours, gradients and plain shapes: what every picture here is made of.

Light is warm and falls from above left; shade is plum, never black. A colour is a hex code or a name of the palette. A
gradient's stop is a colour, or (place, colour), or (place, colour, opacity); without places they are evenly spread.
"""
import contextlib
import functools
import json
import re
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
PALETTE = {entry["code"]: entry["hex"] for entry in json.loads((ROOT / "assets/text/colorpalette.json").read_text())}
LIGHT, PLUM = "#fff1d2", "#3f2458"


# ---------------------------------------------------------------------------------- numbers and colours
def n(value):
    """As short as a picture can do with."""
    return f"{value:.2f}".rstrip("0").rstrip(".") if value % 1 else f"{value:.0f}"


def path(*parts):
    """Path data from commands and numbers: path("M", x, y, "h", w, "v", h, "Z")."""
    return re.sub(r" ?([A-Za-z]) ?", r"\1", " ".join(part if isinstance(part, str) else n(part) for part in parts))


def heart(x, y, r):
    return path("M", x, y + r, "C", x - 1.7 * r, y - 0.1 * r, x - 0.9 * r, y - 1.25 * r, x, y - 0.4 * r,
                "C", x + 0.9 * r, y - 1.25 * r, x + 1.7 * r, y - 0.1 * r, x, y + r, "Z")


def mix(a, b, share):
    """Colour a moved towards b."""
    a, b = PALETTE.get(a, a), PALETTE.get(b, b)
    channels = ((int(a[i:i + 2], 16), int(b[i:i + 2], 16)) for i in (1, 3, 5))
    return "#" + "".join(f"{round(p + (q - p) * share):02x}" for p, q in channels)


def lit(colour, share):
    return mix(colour, LIGHT, share)


def shade(colour, share):
    return mix(colour, PLUM, share)


# ---------------------------------------------------------------------------------- gradients
definitions = []


@functools.cache
def defined(markup):
    """Refers to an element that `document` writes down wherever it is used."""
    definitions.append(markup)
    return f"url(#d{len(definitions) - 1})"


def gradient(kind, attributes, stops):
    last = max(1, len(stops) - 1)
    written = ""
    for i, stop in enumerate(stops):
        place, colour, *opacity = stop if isinstance(stop, tuple) else (i / last, stop)
        written += f'<stop offset="{n(place)}" stop-color="{PALETTE.get(colour, colour)}"'
        written += f' stop-opacity="{opacity[0]:.4g}"/>' if opacity else "/>"
    return defined(f"<{kind} {attributes}>{written}</{kind}>")


def down(*stops):
    """From the top of the shape to its bottom."""
    return gradient("linearGradient", 'x2="0" y2="1"', stops)


def across(*stops):
    """From left to right."""
    return gradient("linearGradient", 'x2="1" y2="0"', stops)


def slant(*stops):
    """With the light."""
    return gradient("linearGradient", 'x2="0.7" y2="1"', stops)


def fall(top, bottom, *stops):
    """By height in the picture, whatever the shape."""
    return gradient("linearGradient", f'gradientUnits="userSpaceOnUse" x1="0" x2="0" y1="{n(top)}" y2="{n(bottom)}"',
                    stops)


def outwards(*stops, x=0.5, y=0.5, r=0.5):
    """In rings about a point; all are shares of the shape."""
    return gradient("radialGradient", f'cx="{x}" cy="{y}" r="{r}"', stops)


def ball(*stops):
    """A round volume in the light."""
    return outwards(*stops, x=0.36, y=0.28, r=0.8)


def glow(colour, strength=0.8):
    """Soft light that fades to nothing."""
    return outwards(*((place, colour, strength * share)
                      for place, share in ((0, 1), (0.2, 0.72), (0.45, 0.3), (0.7, 0.09), (1, 0))))


# ---------------------------------------------------------------------------------- shapes
def element(tag, fill, alpha=1, edge=None, **attributes):
    """`edge` is the colour and width of a line around it; other attributes are SVG's own, with _ for each hyphen."""
    attributes["fill"] = PALETTE.get(fill, fill)
    if edge:
        colour, width = edge
        attributes |= {"stroke": PALETTE.get(colour, colour), "stroke-width": width, "stroke-linecap": "round",
                       "stroke-linejoin": "round"}
    if alpha != 1:
        attributes["opacity"] = f"{alpha:.4g}"
    written = (f' {name.replace("_", "-")}="{value if isinstance(value, str) else n(value)}"'
               for name, value in attributes.items())
    return f"<{tag}{''.join(written)}/>"


def shape(d, fill, alpha=1, **look):
    return element("path", fill, alpha, d=d, **look)


def line(d, colour, width, alpha=1, **look):
    return element("path", "none", alpha, (colour, width), d=d, **look)


def oval(x, y, rx, ry, fill, alpha=1, **look):
    return element("ellipse", fill, alpha, cx=x, cy=y, rx=rx, ry=ry, **look)


def dot(x, y, r, fill, alpha=1, **look):
    return element("circle", fill, alpha, cx=x, cy=y, r=r, **look)


def box(x, y, w, h, r, fill, alpha=1, **look):
    return element("rect", fill, alpha, x=x, y=y, width=w, height=h, rx=r, **look)


def group(transform, *shapes):
    return f'<g transform="{transform}">{"".join(shapes)}</g>'


def gleam(x, y, w=9, h=2.6, angle=0, alpha=0.8):
    """The small light at the upper left that every glazed thing has."""
    light = box(x, y, w, h, h / 2, "#ffffff", alpha) + dot(x + w + h, y + h / 2, h / 2, "#ffffff", alpha)
    return group(f"rotate({angle} {x} {y})", light) if angle else light


# ---------------------------------------------------------------------------------- pictures
class Drawing:
    """Shapes, each laid over those before it."""

    def __init__(self):
        self.body = []

    def add(self, markup, left=None, right=None):
        """`left` and `right` tell how far it reaches, to whom it matters."""
        self.body.append(markup)
        return self

    @contextlib.contextmanager
    def grouped(self, **attributes):
        """What is drawn inside the block is turned, moved or made faint as one."""
        outer, self.body = self.body, []
        yield
        written = "".join(f' {name}="{value}"' for name, value in attributes.items())
        outer.append(f"<g{written}>" + "".join(self.body) + "</g>")
        self.body = outer

    def shape(self, d, fill, left=None, right=None, **look):
        return self.add(shape(d, fill, **look), left, right)

    def line(self, d, colour, width, left=None, right=None, **look):
        return self.add(line(d, colour, width, **look), left, right)

    def oval(self, x, y, rx, ry, fill, alpha=1, **look):
        return self.add(oval(x, y, rx, ry, fill, alpha, **look), x - rx, x + rx)

    def dot(self, x, y, r, fill, alpha=1, **look):
        return self.add(dot(x, y, r, fill, alpha, **look), x - r, x + r)

    def box(self, x, y, w, h, r, fill, alpha=1, **look):
        return self.add(box(x, y, w, h, r, fill, alpha, **look), x, x + w)


def document(left, top, width, height, shapes):
    """Definitions are numbered anew, so that a picture's text depends on nothing but itself."""
    used = {}

    def own(text):
        return re.sub(r"url\(#d(\d+)\)", lambda found: f"url(#g{used.setdefault(int(found[1]), len(used))})", text)
    body, defs = own("\n".join(shapes)), []
    while len(defs) < len(used):
        definition = own(definitions[list(used)[len(defs)]])
        defs.append(re.sub(r"^<\w+", rf'\g<0> id="g{len(defs)}"', definition))
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{n(width)}" height="{n(height)}" '
            f'viewBox="{n(left)} {n(top)} {n(width)} {n(height)}">\n<defs>\n' + "\n".join(defs)
            + f"\n</defs>\n{body}\n</svg>\n")
