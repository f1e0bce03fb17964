"""The pictures that assets/pictures/**.json declare, and those of the sets that are named anywhere else."""
import sys

from pipeline import mentions
from pipeline.build import BuildError
from pipeline.picture import Alias, Icon, Picture

INPUTS = ["assets/pictures/**/*", "assets/text/colorpalette.json"]
ICON_FIELDS = {"base", "size", "tint", "color", "badge", "count"}
PICTURE_FIELDS = {"group", "density", "pivot", "bleed", "slice", "tiles"}
ICON_DENSITY = 5 / 3  # 36 icons fill a page to its edge
SETS = ("emoji/", "flat/", "glyph/")


def watch(build):
    return mentions.pictures(build, but_in=["assets/pictures", "assets/places", "assets/cast"])


def pictures(build):
    for name in watch(build):
        if build.sets.has(name):
            yield declared(build, name, {"base": name, "group": "sets"}, {})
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
                yield declared(build, name, {**defaults, **({"base": entry} if isinstance(entry, str) else entry)}, palette)
            except BuildError as error:
                raise BuildError(f'{path}: "{name}": {error}') from None


def declared(build, name, fields, palette):
    if unknown := fields.keys() - PICTURE_FIELDS - (ICON_FIELDS if "base" in fields else {"file"}):
        raise BuildError(f"unknown field {', '.join(sorted(unknown))}")
    common = {key: fields[key] for key in fields.keys() & PICTURE_FIELDS}
    if "base" not in fields:
        return Picture(name, svg=build.text("assets/" + fields.get("file", f"pictures/{name}.svg")), **common)

    icon = {"size": 64 if fields["base"].startswith("glyph/") else 96, **{key: fields[key] for key in fields.keys() & ICON_FIELDS}}
    icon.update({key: palette.get(icon[key], icon[key]) for key in icon.keys() & {"tint", "color"}})
    return Picture(name, icon=Icon(**icon), **{"density": ICON_DENSITY, **common})
