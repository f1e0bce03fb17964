"""The pictures that assets/pictures/**.json declare, and those of the sets that are named anywhere else."""
import re
import sys
from string import Template

from pipeline import mentions
from pipeline.build import BuildError
from pipeline.picture import Alias, Icon, Picture

INPUTS = ["assets/pictures/**/*", "assets/text/colorpalette.json"]
LIGHT = "assets/pictures/light.svg"
ICON_FIELDS = {"base", "size", "tint", "color", "badge", "count"}
PICTURE_FIELDS = {"group", "density", "pivot", "bleed", "slice", "tiles"}
ICON_DENSITY = 5 / 3  # 36 icons fill a page to its edge
SETS = ("emoji/", "flat/", "glyph/")
# Home is seen for hours: what these name lies with the kit, so that it needs none of the sets' other pages.
HOME = ("assets/prefabs/scenes/outgame/ui/hud/", "assets/prefabs/scenes/outgame/ui/view/home.json",
        "assets/prefabs/scenes/town.json", "assets/prefabs/town/hero.json", "assets/prefabs/town/parts/hunger.json",
        "assets/town/emoticon.animator",
        *(f"assets/prefabs/scenes/outgame/ui/view/{folder}/" for folder in ("dungeonList", "food", "home", "pool")))
COUNTED_AT_HOME = ("thing/party_coupon", "currency.skin.skin_town")
# These parts of the kit are for other screens; without them the rest fills three pages.
ELSEWHERE = ("ui/room", "ui/glass", "ui/plate", "ui/gingham", "ui/portrait_frame", "ui/panel_paper", "ui/cell_rank")
# The skill bar and the bosses' gauges lie on one page with the rest of a fight's interface.
IN_FIGHTS = re.compile(r"ui/skill_(button|ring)|gauge/(boil|candle|dial|lid|night|pearls|rails|shine)|"
                       r"skill\.hero_\d+_active_\d+")
# A fight holds all that it may show. What it borrows from other screens fills up the last page of the effects.
FIGHT = ("assets/prefabs/scenes/fight/", "assets/prefabs/scenes/fight.json", "src/Scenes/fight/")
BORROWED = ("ui/cloche", "popup/glow", "popup/rays")
BORROWED_GROUP = "effects/borrowed"


def watch(build):
    """[name, group] of every picture of the sets that is asked for."""
    groups = {name: group for group, files in ((BORROWED_GROUP, FIGHT), ("ui", HOME))
              for name in mentions.pictures(build, only_in=files)}
    return [[name, groups.get(name, "sets")]
            for name in mentions.pictures(build, but_in=["assets/pictures", "assets/places", "assets/cast"])]


def pictures(build):
    for name, group in watch(build):
        if build.sets.has(name):
            yield declared(build, name, {"base": name, "group": group}, {})
        else:
            print(f'assets: the picture sets have no "{name}"', file=sys.stderr)

    palette = {entry["code"]: entry["hex"] for entry in build.json("assets/text/colorpalette.json")}
    for path in build.files("assets/pictures/**/*.json"):
        defaults = build.json(path)
        for name, entry in defaults.pop("pictures", {}).items():
            if isinstance(entry, str) and not entry.startswith(SETS):
                yield Alias(name, entry)
                continue
            try:
                fields = {"base": entry} if isinstance(entry, str) else entry
                yield declared(build, name, {**defaults, **fields}, palette)
            except BuildError as error:
                raise BuildError(f'{path}: "{name}": {error}') from None


def whole(build, svg):
    """With its parts: <part of="flat/candy"/> is that picture of the set in a square of 32, and
    <part of="things/parts/dial" needle="-40"/> what that drawing holds, its $needle replaced."""
    def part(found):
        name, values = found[1], dict(re.findall(r'(\w+)="([^"]*)"', found[2]))
        if name.startswith(SETS):
            own = re.sub(r"\W", "", name.partition("/")[2])
            return re.sub(r'(id="|url\(#|href="#)', rf"\g<1>{own}", build.sets.body(name))
        try:
            drawing = Template(build.text(f"assets/pictures/{name}.svg")).substitute(values)
        except KeyError as missing:
            raise BuildError(f"{name} needs {missing}") from None
        return whole(build, re.sub(r"</?svg[^>]*>\n? *", "", drawing).rstrip())
    return re.sub(r'<part of="([^"]+)"([^>]*)/>', part, svg)


def lit(build, svg):
    """With those filters of LIGHT that it names without having them."""
    named = set(re.findall(r'filter="url\(#(\w+)\)"', svg)) - set(re.findall(r'<filter id="(\w+)"', svg))
    if not named:
        return svg
    filters = {found[1]: found[0] for found in re.finditer(r'<filter id="(\w+)".*?</filter>', build.text(LIGHT), re.S)}
    if unknown := named - filters.keys():
        raise BuildError(f"there is no filter {', '.join(sorted(unknown))}")
    own = "".join(filters[name] for name in filters if name in named)
    return re.sub("<svg[^>]*>", lambda start: start[0] + own, svg, count=1)


def declared(build, name, fields, palette):
    if unknown := fields.keys() - PICTURE_FIELDS - (ICON_FIELDS if "base" in fields else {"file"}):
        raise BuildError(f"unknown field {', '.join(sorted(unknown))}")
    common = {key: fields[key] for key in fields.keys() & PICTURE_FIELDS}
    if name.startswith(ELSEWHERE):
        common["group"] = "ui_elsewhere"
    if name in COUNTED_AT_HOME:
        common["group"] = "ui"
    if name in BORROWED:
        common["group"] = BORROWED_GROUP
    if IN_FIGHTS.fullmatch(name):
        common["group"] = "hud"
    if "base" not in fields:
        svg = build.text("assets/" + fields.get("file", f"pictures/{name}.svg"))
        return Picture(name, svg=lit(build, whole(build, svg)), **common)

    icon = {"size": 64 if fields["base"].startswith("glyph/") else 96,
            **{key: fields[key] for key in fields.keys() & ICON_FIELDS}}
    icon.update({key: palette.get(icon[key], icon[key]) for key in icon.keys() & {"tint", "color"}})
    return Picture(name, icon=Icon(**icon), **{"density": ICON_DENSITY, **common})
