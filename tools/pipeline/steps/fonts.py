"""Cuts the typeface, 27 MB a weight, down to the characters that the game writes."""
import sys

from pipeline import mentions
from pipeline.build import run as run_program
from pipeline.cache import digest

INPUTS = []
WEIGHTS = {700: "700Bold", 900: "900Black"}
SIGNS = "×−·…–—‘’“”、。，！？：；（）《》「」"
# Readers of Simplified Chinese look for these at the lower left; the typeface has them in the middle.
MAINLAND = {"，": (-222, -298), "。": (-310, -293), "、": (-301, -282), "；": (-250, -46), "：": (-250, -46),
            "！": (-250, 0), "？": (-250, 0)}
# In English the three dots lie on the line.
CUTS = {"zh-CN": MAINLAND, "en": {"…": (0, -300)}}
OPTIONS = ["--layout-features=kern,mark,mkmk,ccmp", "--no-hinting", "--notdef-outline"]

watch = mentions.characters


def typed_by_players():
    """Latin, the Korean letters, and the 2,350 syllables of everyday Korean."""
    syllables = bytes(byte for row in range(0xB0, 0xC9) for column in range(0xA1, 0xFF) for byte in (row, column))
    return "".join(map(chr, [*range(0x20, 0x7F), *range(0xA0, 0x100), *range(0x3131, 0x3164)])) + syllables.decode("euc-kr")


def move_punctuation(source, target, moves):
    from fontTools.ttLib import TTFont
    font = TTFont(source, recalcBBoxes=False)
    names, glyphs = font.getBestCmap(), font["glyf"]
    for character, move in moves.items():
        name = names[ord(character)]
        glyphs[name].coordinates.translate(move)
        glyphs[name].recalcBounds(glyphs)
        font["hmtx"][name] = font["hmtx"][name][0], glyphs[name].xMin
    font.save(target)


def run(build):
    text = "".join(sorted(set(mentions.characters(build) + typed_by_players() + SIGNS)))
    family = build.sets.package("@expo-google-fonts/chiron-goround-tc")

    def cut(weight):
        whole = family / WEIGHTS[weight] / f"ChironGoRoundTC_{WEIGHTS[weight]}.ttf"
        key = digest(build.sets.version, weight, text, OPTIONS)
        font = build.cache.get("fonts", key, lambda path: run_program(
            sys.executable, "-m", "fontTools.subset", whole, "--text-file=/dev/stdin", f"--output-file={path}", *OPTIONS,
            input=text.encode()))
        build.link(f"fonts/ui-{weight}.ttf", font)
        for language, moves in CUTS.items():
            build.link(f"fonts/ui-{weight}.{language}.ttf",
                       build.cache.get("fonts", digest(key, moves), lambda path: move_punctuation(font, path, moves)))

    build.parallel(cut, WEIGHTS)
