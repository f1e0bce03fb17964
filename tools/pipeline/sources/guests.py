"""The guests as they stand free in the windows that lead to them: each fills a square, and all stand on one line."""
import io
import json
import re

from pipeline.cache import digest
from pipeline.picture import Picture
from pipeline.sources import cast

CARDS = "assets/pictures/icons/stage_cards.json"
CELLAR = "assets/data/floorstyle/maze_*.json"
INPUTS = [*cast.INPUTS, CARDS, CELLAR]
PIXELS = 488     # four fill a page
FEET = 0.88      # of the way down
SHADOW = '<ellipse cx="0" cy="2" rx="{:.0f}" ry="{:.0f}" fill="#5A2440" opacity="0.16"/>'

AFTER_DINNER = """
  <defs><linearGradient id="cloth" x2="0" y2="1"><stop stop-color="#FF8A84"/><stop offset="1" stop-color="#D93A58"/>
    </linearGradient>
    <radialGradient id="cheek"><stop stop-color="#FF8FA6" stop-opacity=".85"/>
      <stop offset="1" stop-color="#FF8FA6" stop-opacity="0"/></radialGradient>
    <clipPath id="bib"><path d="M-74 -104Q4 -66 82 -104L74 0H-66Z"/></clipPath></defs>
  <circle cx="-48" cy="-176" r="26" fill="url(#cheek)"/><circle cx="62" cy="-176" r="26" fill="url(#cheek)"/>
  <path d="M-86 -108C-120 -126 -120 -78 -84 -92ZM94 -108C128 -126 128 -78 92 -92Z" fill="#E8506A"/>
  <g clip-path="url(#bib)"><path d="M-90 -120H100V0H-90Z" fill="url(#cloth)"/>
    <path d="M-50 -120V0M-10 -120V0M30 -120V0M70 -120V0M-90 -58H100M-90 -22H100" stroke="#FFF3E4" stroke-width="14"
      opacity=".55"/></g>
  <path d="M-74 -104Q4 -66 82 -104" fill="none" stroke="#FFC9C4" stroke-width="7" stroke-linecap="round"/>
  <path d="M66 -132C58 -124 60 -112 68 -112C77 -112 78 -124 66 -132Z" fill="#F5A23A"/>
  <circle cx="82" cy="-140" r="5" fill="#F5A23A"/>
"""


def guests(build):
    """Those whom a card names, and the first of each room in the cellar."""
    found = set(re.findall(r'"stageCard\.(?:s1|s2|weapon|weeklyBossS3)\.(monster_\w+)"', build.text(CARDS)))
    for floor in build.files(CELLAR):
        found.add(re.search(r'"monster_dataCode": "(\w+)"', build.text(floor))[1])
    return sorted(found)


def fed_duke(figure):
    """Duke Hollow after dinner: eyes shut, a napkin on, soup on his rim. Cut where his portrait is, save his hands."""
    for slot in ("weapon", "offhand"):
        figure.skin.pop(slot)
    _, top, side = figure.rig["portrait"]
    still = figure.still(0.7, "Idle_Fight", {"eyes": "blink", "mouth": "smile"})
    return cast.document((-216, top, 440, side), still + AFTER_DINNER)


def extent(build, still):
    """Left, top and right of what is painted, in the cast's units; the feet stand at 0."""
    import numpy
    from PIL import Image
    from pipeline.svg import rasterize
    svg = cast.document((-500, -800, 1000, 1000), still)

    def measure(file):
        picture = Image.open(io.BytesIO(rasterize(svg, 500, 500))).convert("RGBA")
        rows, columns = numpy.nonzero(numpy.asarray(picture)[..., 3] > 20)
        file.write_text(json.dumps([int(columns.min()) * 2 - 502, int(rows.min()) * 2 - 802,
                                    int(columns.max()) * 2 - 496]))

    return json.loads(build.cache.get("extents", digest(svg), measure).read_text())


def free_standing(build, figure):
    pose = "Idle_Fight" if "Idle_Fight" in figure.animations else "Pose_A"
    left, top, right = extent(build, figure.still(1, pose))
    side = round(max(right - left, -top / FEET, 250))
    box = (round((left + right - side) / 2), round(-side * FEET), side, side)
    shadow = SHADOW.format(min(right, -left, side * 0.32) * 0.9, side * 0.035)
    svg = cast.document(box, shadow + figure.still(PIXELS / side, pose))
    return Picture(f"guest/{figure.name}", svg=svg, group="guests", density=PIXELS / side)


def pictures(build):
    figures = {figure.name: figure for figure in cast.figures(build)}
    yield from build.parallel(lambda name: free_standing(build, figures[name]), guests(build))
    yield Picture("guest/duke_fed", svg=fed_duke(figures["monster_s1_boss"]), group="map", density=0.68)
