"""Templates that would only say their own name: floors, kitchen troubles, and lessons (docs/templates.md)."""
import json
import re

PREFABS = "prefabs/scenes"
FLOORS = "assets/data/floorstyle/*.json"
TROUBLES = "assets/text/dataJson/character.worldeffect.json"
SPEAKERS = "assets/cast/speakers.json"
INPUTS = [FLOORS, TROUBLES, SPEAKERS, f"assets/{PREFABS}/**/*.json"]
DUSK = "_dusk"


def floor(name):
    base = "stage_000_dusk" if name.endswith(DUSK) else "base"
    return {"extends": f"./{base}", "/scenery": {"SceneryRenderer_Fight": {"scenery": name.removesuffix(DUSK)}}}


def trouble(name):
    return {"extends": f"{PREFABS}/fight/character/bases/worldeffect",
            "fight_actor_inanimate_worldeffect": {"worldeffectCode": name}}


def lesson(name, speaker):
    return {"extends": "./parts/tutorial", f"outgame_ui_tutorial_{name}": {},
            "/speaker/figure": {"Skeleton": {"rig": speaker}}}


def run(build):
    floors = {name for file in build.files(FLOORS)
              for name in re.findall(r'"prefabs/scenes/fight/floorstyle/(\w+)"', build.text(file))}
    made = {f"fight/floorstyle/{name}": floor(name) for name in floors}
    for row in build.json(TROUBLES)["list"]:
        group = row["name"].split("_")[1]
        made[f"fight/character/worldeffect/{group}/{row['name']}"] = trouble(row["name"])
    for name, speaker in build.json(SPEAKERS).items():
        made[f"outgame/ui/tutorial/{name}"] = lesson(name, speaker)
    for name, template in made.items():
        path = f"{PREFABS}/{name}.json"
        if not (build.root / "assets" / path).exists():
            build.write(path, json.dumps(template) + "\n")
