"""A template for each effect that assets/prefabs/effect has none for; docs/effects.md says where they lie."""
import json
import re

from pipeline.effects import Effects

INPUTS = ["assets/effects/*.json", "assets/prefabs/effect/**/*.json"]
ONLY_PARTS_OF_OTHERS = {"pieces", "areas", "stories"}
FOLDERS = {"moments": "ui", "kitchen": "ui", "interface": "ui", "places": "place"}
CHARACTER = re.compile(r"hero_\d+|monster_.+(?=_(?:default|active|auto|special)_\d+$)|(?:spirit|cream|worldeffect)_.+")


def folder(name, group):
    character = CHARACTER.match(name)
    return character[0].replace("_", "/") if character else FOLDERS.get(group, "public")


def template(name, effect):
    reaches = any(layer.get("beam") == "target" for layer in effect["layers"])
    made = {"extends": f"prefabs/effect/{'beam' if reaches else 'base'}", "ParticleSystem": {"effect": name}}
    if "sound" in effect:
        made["PlaySFX_OnEnable"] = {"clip": effect["sound"]}
    if "width" in effect:
        made["FxEffectWidthSetter"] = {}
    return made


def run(build):
    effects = Effects(build)
    for name, group in effects.group.items():
        path = f"prefabs/effect/{folder(name, group)}/{name}.json"
        if group not in ONLY_PARTS_OF_OTHERS and not (build.root / "assets" / path).exists():
            build.write(path, json.dumps(template(name, effects.whole(name))) + "\n")
