"""A template for each effect that assets/prefabs/effect has none for; docs/effects.md says where they lie."""
import json
import re

from pipeline.effects import Effects

INPUTS = ["assets/effects/*.json", "assets/prefabs/effect/**/*.json"]
ONLY_PARTS_OF_OTHERS = {"pieces", "areas", "stories"}
SKILL_GROUPS = {"bosses", "monsters"}
FOLDERS = {"moments": "ui", "kitchen": "ui", "interface": "ui", "places": "place"}
CHARACTER = re.compile(r"hero_\d+|(?:monster|object)_.+(?=_(?:default|active|auto|special)_\d+$)|"
                       r"(?:spirit|cream|worldeffect)_.+")
SKILL_UNITS_PER_METRE = 62.5  # a fight shows its figures 1.6 times as large as they are drawn; widths stay in metres


def folder(name, group):
    character = CHARACTER.match(name)
    return character[0].replace("_", "/") if character else FOLDERS.get(group, "public")


def template(name, group, effect):
    reaches = any(layer.get("beam") == "target" for layer in effect["layers"])
    made = {"extends": f"prefabs/effect/{'beam' if reaches else 'base'}", "ParticleSystem": {"effect": name}}
    if CHARACTER.match(name) or group in SKILL_GROUPS:
        made["ParticleSystem"]["unitsPerMetre"] = SKILL_UNITS_PER_METRE
    if "sound" in effect:
        made["PlaySFX_OnEnable"] = {"clip": effect["sound"]}
    if "width" in effect:
        made["FxEffectWidthSetter"] = {}
    if group == "warnings":
        made["SortingLayerComponent"] = {"sortingLayer": "Foreground"}  # a sign hides behind nobody
    return made


def run(build):
    effects = Effects(build)
    for name, group in effects.group.items():
        path = f"prefabs/effect/{folder(name, group)}/{name}.json"
        if group not in ONLY_PARTS_OF_OTHERS and not (build.root / "assets" / path).exists():
            build.write(path, json.dumps(template(name, group, effects.whole(name))) + "\n")
