"""The black and white drawings of the effects, each with as many pixels as its largest use needs."""
import math
from pathlib import Path

from pipeline.effects import Effects
from pipeline.picture import Picture

INPUTS = ["assets/effects/*.json", "assets/pictures/effect/*.svg"]
UNITS = 64
DENSITY = 1.5
FEWEST, MOST = 32, 240  # pixels a side; four of the largest fit across a page
AT_HOME = {"drop", "puff", "steam"}  # these rise all day in the town, which then needs no page of the effects


def pictures(build):
    largest = Effects(build).largest_parts()
    for path in build.files("assets/pictures/effect/*.svg"):
        name = Path(path).stem
        side = min(MOST, max(FEWEST, 16 * math.ceil(largest.get(name, 0) * DENSITY / 16)))
        yield Picture(f"effect/{name}", svg=build.text(path), group="ui" if name in AT_HOME else "effects",
                      density=side / UNITS)
