"""Draws pictures that are made by a program. See README.md.

    python3 tools/paint interface|light|places|things   all of that kind, into build/painted, as each build does
    python3 tools/paint show 'town/*' stars_jar    what is named, on one sheet: build/show.png
"""
import fnmatch
import sys

from brushes import ROOT

KINDS = ("interface", "light", "places", "things")


def pictures(kind, wanted=lambda name: True):
    """(path from assets/, content) of each."""
    return __import__(kind).pictures(wanted)


def paint(kind):
    # The build's note of what it has painted: from now on it is wrong, and the next build paints anew.
    (ROOT / "build/painted/stamp").unlink(missing_ok=True)
    for path, content in pictures(kind):
        file = ROOT / "build/painted/assets" / path
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_text(content)


def show(patterns):
    from sheet import sheet

    def wanted(path):
        return any(fnmatch.fnmatch(path.removesuffix(".svg"), f"*/{pattern}") for pattern in patterns)
    found = {path: content for kind in KINDS for path, content in pictures(kind, wanted) if wanted(path)}
    if not found:
        sys.exit(f"nothing is called {' or '.join(patterns)}")
    file = ROOT / "build/show.png"
    sheet(found).save(file)
    print(f"{len(found)} pictures on {file}")


sys.dont_write_bytecode = True
match sys.argv[1:]:
    case ["show", *patterns] if patterns:
        show(patterns)
    case [kind] if kind in KINDS:
        paint(kind)
    case _:
        sys.exit(__doc__)
