"""Where the skin template of each figure of the cast lies (docs/animation.md)."""
import re

from pipeline.sources.cast import figures

INPUTS = ["assets/cast/figures/*.json", "assets/cast/bodies/*.json", "assets/prefabs/skins/**/*.json"]
# By family and name, the first that fits. The plain heroes, pets and cream are only what their costumes are like.
PLACES = [
    ("stories", r".*", None),
    ("objects", r".*", r"object/\g<0>"),
    ("town", r".*", r"town/\g<0>"),
    (None, r"(hero|enemy)\.(\w+)\..*", r"\1/\2/\g<0>"),
    (None, r"(pet_\d+)\..*", r"pet/\1/\g<0>"),
    (None, r"cream\..*", r"cream/\g<0>"),
    (None, r"monster_.*", r"enemy/\g<0>/enemy.\g<0>.default"),
    (None, r"(spirit|worldeffect)_.*", r"\1/\g<0>"),
    ("companions", r"\w+_\w+", r"companion/\g<0>"),
]


def place(figure):
    for family, pattern, path in PLACES:
        if family in (None, figure.family) and (found := re.fullmatch(pattern, figure.name)):
            return path and "prefabs/skins/" + found.expand(path)
    return None


def wearers(build):
    """{a skin template's resource path: its figure}"""
    return {path: figure for figure in figures(build) if (path := place(figure))}
