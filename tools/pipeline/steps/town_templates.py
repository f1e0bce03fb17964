"""A template for each background, piece of furniture and kitchen that assets/prefabs has none for (docs/town.md)."""
import json

from pipeline.build import BuildError
from pipeline.render import view_box
from pipeline.scenery import FOLDER, Library

TABLES = "assets/text/dataJson"
INPUTS = [f"{FOLDER}/town*/place.json", f"{FOLDER}/furniture/*", f"{TABLES}/townBackground.json",
          f"{TABLES}/skin.f*.json",
          "assets/prefabs/townBackground/*.json", "assets/prefabs/skins/f*/**/*.json"]
UNITS_PER_METRE = 100
CELL = 0.5
SORTING = {"back": "Ground", "front": "Foreground"}


def metres(*units):
    return [round(length / UNITS_PER_METRE, 3) for length in units]


def height(library, thing):
    """Of its highest drawing, in the units of the drawings."""
    return max(-layer["y"] - view_box(library.svg(layer["art"]))[1] * layer["scale"]
               for layer in thing["layers"] if "shows" not in layer)


def background(row, library):
    own = f"town_{row['name']}"
    return {"extends": "prefabs/town/parts/background",
            "/place": {"SceneryRenderer": {"scenery": own if own in library.places else "town"}}}


def furniture(row, library, rise):
    thing, line = library.thing(row["name"]), row["skinType"]
    looks = [f"look_{number}" for number in range(max(row.get("variations", 0), 1))]
    if missing := set(range(1, len(looks))) - {layer.get("look") for layer in thing["layers"]}:
        raise BuildError(f"{row['name']}: no drawing for variation {min(missing)}")
    width, (feet, tall) = thing["cells"] * CELL, metres(rise[line], height(library, thing))
    made = {f"town_skin_furniture_{line}": {"width": width, "emitRenderers": looks,
                                            "variations": [{"childObject": [look]} for look in looks]},
            "TouchBox": {"center": [0, feet + tall / 2, 0], "size": [width, tall, 0]}}
    for number, look in enumerate(looks):
        made[f"/{look}"] = {"active": number == 0, "position": [0, feet],
                            "SceneryRenderer": {"scenery": row["name"], "look": number, "sortingLayer": SORTING[line]}}
    return made


def kitchen(row, library, rise):
    thing, feet = library.thing(row["name"]), rise["facility"]

    def rising(kind):
        cloud = {"effect": f"spot_{kind}", "sortingLayer": "Default", "sortingOrder": 1, "lighting": "Figure"}
        return {f"/{kind}_{number}": {"position": metres(x, feet - y), "ParticleSystem": cloud}
                for number, (x, y) in enumerate(thing.get(kind, []))}

    cook = thing["places"][0][0]
    return {"extends": "prefabs/town/parts/kitchen",
            "/look": {"position": metres(0, feet), "SceneryRenderer": {"scenery": row["name"]}},
            "/steam": rising("steam") | rising("smoke"),
            "/cook": {"position": metres(cook, feet - 4)},
            "/balloon_pivot": {"position": metres(cook + 14, feet + 168)}}


def run(build):
    library = Library(build)
    lines = library.places["town"]["lines"]
    rise = {line: lines["actors"] - y for line, y in lines.items()}
    made = {f"townBackground/{row['name']}": background(row, library)
            for row in build.json(f"{TABLES}/townBackground.json")["list"]}
    for category, template in (("furniture", furniture), ("facility", kitchen)):
        for row in build.json(f"{TABLES}/skin.{category}.json")["list"]:
            if row["name"] in library.things:
                made[f"skins/{category}/{row['skinType']}/{row['name']}"] = template(row, library, rise)
    for name, template in made.items():
        path = f"prefabs/{name}.json"
        if not (build.root / "assets" / path).exists():
            build.write(path, json.dumps(template) + "\n")
