"""Joins the characters that the game writes into a font a weight. The typeface comes in some hundred small files."""
import sys
from pathlib import Path

from pipeline import mentions
from pipeline.cache import digest, program

INPUTS = ["tools/typeface/*"]
WEIGHTS = [700, 900]
SIGNS = "×−·…–—‘’“”、。，！？：；（）《》「」"
# Readers of Simplified Chinese look for these at the lower left; the typeface has them in the middle.
MAINLAND = {"，": (-222, -298), "。": (-310, -293), "、": (-301, -282), "；": (-250, -46), "：": (-250, -46),
            "！": (-250, 0), "？": (-250, 0)}
# In English the three dots lie on the line.
CUTS = {"zh-CN": MAINLAND, "en": {"…": (0, -300)}}
FILES = "chiron-goround-tc-{}-wght-normal.woff2"
KERNED = "latin"
LAYOUT = ["kern", "mark", "mkmk", "ccmp"]

watch = mentions.characters


def typed_by_players():
    """Latin, the Korean letters, and the 2,350 syllables of everyday Korean."""
    syllables = bytes(byte for row in range(0xB0, 0xC9) for column in range(0xA1, 0xFF) for byte in (row, column))
    letters = "".join(map(chr, [*range(0x20, 0x7F), *range(0xA0, 0x100), *range(0x3131, 0x3164)]))
    return letters + syllables.decode("euc-kr")


def piece(file, wanted, weight, layout=()):
    """The wanted characters of one file, at one weight."""
    from fontTools import subset
    from fontTools.ttLib import TTFont
    from fontTools.varLib import instancer
    font = TTFont(file)
    found = wanted & font.getBestCmap().keys()
    if not found:
        return None
    options = subset.Options(layout_features=list(layout), hinting=False, notdef_outline=True)
    options.drop_tables += ["BASE", "STAT", "HVAR", "VVAR", "vhea", "vmtx",
                            *([] if layout else ["GDEF", "GPOS", "GSUB"])]
    cutter = subset.Subsetter(options)
    cutter.populate(unicodes=found)
    cutter.subset(font)
    return instancer.instantiateVariableFont(font, {"wght": weight}) if "fvar" in font else font


def join(files, text, weight, target):
    """Only the first file's letters are kerned, so its tables serve the whole."""
    from fontTools.fontBuilder import FontBuilder
    from fontTools.pens.recordingPen import DecomposingRecordingPen
    from fontTools.pens.ttGlyphPen import TTGlyphPen
    wanted = set(map(ord, text))
    whole = piece(files[0], wanted, weight, LAYOUT)
    names = whole.getBestCmap()
    order, glyphs, metrics = whole.getGlyphOrder()[:], whole["glyf"].glyphs, whole["hmtx"].metrics
    for file in files[1:]:
        if not (part := piece(file, wanted - names.keys(), weight)):
            continue
        drawings = part.getGlyphSet()
        for character, name in part.getBestCmap().items():
            outline, pen = DecomposingRecordingPen(drawings), TTGlyphPen(None)
            drawings[name].draw(outline)
            outline.replay(pen)
            names[character] = f"u{character:04X}"
            order.append(names[character])
            glyphs[names[character]], metrics[names[character]] = pen.glyph(), part["hmtx"][name]
    if missing := wanted - names.keys():
        print(f"assets: the typeface has no {' '.join(map(chr, sorted(missing)))}, which the system's will show",
              file=sys.stderr)
    whole.setGlyphOrder(order)
    whole["glyf"].glyphOrder = order
    FontBuilder(font=whole).setupCharacterMap(names)
    whole.flavor = None
    whole.save(target)


def move_punctuation(source, target, moves):
    """A font of these characters alone."""
    from fontTools import subset
    from fontTools.ttLib import TTFont
    font = TTFont(source)
    cutter = subset.Subsetter(subset.Options(hinting=False, notdef_outline=True))
    cutter.populate(text="".join(moves))
    cutter.subset(font)
    names, glyphs = font.getBestCmap(), font["glyf"]
    for character, move in moves.items():
        name = names[ord(character)]
        glyphs[name].coordinates.translate(move)
        glyphs[name].recalcBounds(glyphs)
        font["hmtx"][name] = font["hmtx"][name][0], glyphs[name].xMin
    font.save(target)


def run(build):
    text = "".join(sorted(set(mentions.characters(build) + typed_by_players() + SIGNS)))
    family = build.sets.package("@fontsource-variable/chiron-goround-tc") / "files"
    latin = family / FILES.format(KERNED)
    others = [file for file in sorted(family.glob(FILES.format("*"))) if file != latin]

    def cut(weight):
        # The package leaves out much of Korean and some Chinese, which a file of our own adds.
        own = build.root / f"tools/typeface/{weight}.woff2"
        key = digest(build.sets.version, weight, text, own.read_bytes(), program(Path(__file__)))
        font = build.cache.get("fonts", key, lambda path: join([latin, *others, own], text, weight, path))
        build.link(f"fonts/ui-{weight}.ttf", font)
        for language, moves in CUTS.items():
            build.link(f"fonts/ui-{weight}.{language}.ttf",
                       build.cache.get("fonts", digest(key, moves), lambda path: move_punctuation(font, path, moves)))

    build.parallel(cut, WEIGHTS)
