"""Places and things as one SVG, for menus: what SceneryRenderer would show of them at a fixed moment."""
import math

from pipeline.icons import channels
from pipeline.svg import view_box
from pipeline.scenery import inner

SKY_TOP = -120


def document(box, body):
    return ('<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" '
            f'viewBox="{" ".join(f"{number:g}" for number in box)}">{body}</svg>')


def placed(layer, x, body):
    flip = -1 if layer.get("flip") else 1
    return (f'<g transform="translate({x} {layer["y"]}) rotate({layer.get("turn", 0)}) '
            f'scale({layer["scale"] * flip} {layer["scale"]})">{body}</g>')


class Still:
    """A part of a place: `box` is left, top, width and height in its units, `light` one of the four grades."""

    def __init__(self, library, box, light):
        self.library, self.box, self.ids = library, box, 0
        self.grade = library.daylight["grades"][light]

    def svg(self, place, figures=""):
        own = place.get("sky", self.grade["sky"])
        share = 1 if place.get("daytime") else 0.8 * self.grade["lamps"]
        sky = ["#%02x%02x%02x" % tuple(round(255 * c) for c in channels(a) * (1 - share) + channels(b) * share)
               for a, b in zip(own, self.grade["sky"])]
        stops = [(i / 2, color, 1) for i, color in enumerate(sky)]
        parts = [self.rows(stops, SKY_TOP, place["horizon"], self.box[1], self.box[3])]
        parts += [self.layer(layer) for layer in place["layers"] if not layer["front"]]
        parts += [self.toned(figures, {"grade": "actors"})]
        parts += [self.layer(layer) for layer in place["layers"] if layer["front"]]
        return document(self.box, "".join(parts))

    def new_id(self):
        self.ids += 1
        return f"s{self.ids}_"

    def rows(self, stops, start, end, top, height):
        name = self.new_id()
        stops = "".join('<stop offset="%s" stop-color="%s" stop-opacity="%s"/>' % tuple(stop) for stop in stops)
        return (f'<linearGradient id="{name}" gradientUnits="userSpaceOnUse" x2="0" y1="{start}" y2="{end}">{stops}'
                '</linearGradient>'
                f'<rect x="{self.box[0]}" y="{top}" width="{self.box[2]}" height="{height}" fill="url(#{name})"/>')

    def layer(self, layer):
        alpha = layer.get("alpha", 1) * (self.grade[layer["shows"]] if "shows" in layer else 1)
        if "gradient" in layer:
            body = self.rows(layer["gradient"], layer["y"], layer["y"] + layer["height"], layer["y"], layer["height"])
        else:
            body = self.copies(layer) if alpha else ""
        return f'<g opacity="{alpha}">{self.toned(body, layer)}</g>'

    def copies(self, layer):
        svg = self.library.svg(layer["art"])
        left, top, width, height = view_box(svg)
        reach = max(width, height) * layer["scale"]
        low, high, every = self.box[0] - reach, self.box[0] + self.box[2] + reach, layer.get("every")
        first, last = (((edge - layer["x"]) / every for edge in (low, high)) if every else (0, 0))
        steps = range(math.ceil(first), math.floor(last) + 1)
        out = []
        for x in (layer["x"] + step * (every or 0) for step in steps):
            if low < x < high:
                body = inner(svg, self.new_id())
                if layer["anchor"] == "corner":
                    body = (f'<svg width="{width + 1}" height="{height}" viewBox="{left} {top} {width + 1} {height}">'
                            f'{body}</svg>')
                out.append(placed(layer, x, body))
        return "".join(out)

    def toned(self, body, layer):
        tint, light = channels("#ffffff"), channels("#000000")
        if "haze" in layer:
            color, amount = layer["haze"]
            tint, light = tint * (1 - amount), channels(color) * amount
        if "grade" in layer:
            tone = self.grade[layer["grade"]]
            tint, light = tint * channels(tone["tint"]), light * channels(tone["tint"]) + channels(tone["light"])
        if not body or tint.min() == 1 and light.max() == 0:
            return body
        name = self.new_id()
        steps = "".join('<feFunc%s type="linear" slope="%.3f" intercept="%.3f"/>' % step
                        for step in zip("RGB", tint, light))
        return (f'<filter id="{name}" color-interpolation-filters="sRGB" filterUnits="userSpaceOnUse" '
                + 'x="%s" y="%s" width="%s" height="%s">' % tuple(self.box)
                + f'<feComponentTransfer>{steps}</feComponentTransfer></filter><g filter="url(#{name})">{body}</g>')


def icon(library, thing, side):
    """The thing in its first look, by day, filling a square."""
    layers = [layer for layer in thing["layers"] if layer.get("look", 0) == 0 and "shows" not in layer]
    xs, ys, body = [], [], ""
    for index, layer in enumerate(layers):
        svg = library.svg(layer["art"])
        left, top, width, height = (number * layer["scale"] for number in view_box(svg))
        turn = math.radians(layer.get("turn", 0))
        corners = [(x, y) for x in (left, left + width) for y in (top, top + height)]
        xs += [layer["x"] + x * math.cos(turn) - y * math.sin(turn) for x, y in corners]
        ys += [layer["y"] + x * math.sin(turn) + y * math.cos(turn) for x, y in corners]
        body += placed(layer, layer["x"], inner(svg, f"p{index}_"))
    scale = side / max(max(xs) - min(xs), max(ys) - min(ys))
    return document((0, 0, side, side), f'<g transform="translate({side / 2} {side / 2}) scale({scale}) '
                                        f'translate({-(min(xs) + max(xs)) / 2} {-(min(ys) + max(ys)) / 2})">{body}</g>')
