"""A skin template for each figure, and an icon for each pet's skin, that assets/prefabs has none for."""
import json

from pipeline import skins

INPUTS = [*skins.INPUTS, "assets/prefabs/icon/petSkin/*.json"]


def run(build):
    def by_hand(name):
        return (build.root / "assets" / f"{name}.json").exists()

    made = {}
    for path, figure in skins.wearers(build).items():
        base = f"prefabs/skins/base/{figure.rig['body']}"
        made[path] = {"extends": base if by_hand(base) else "prefabs/skins/base/figure",
                      "Skeleton": {"rig": figure.name}}
        if path.startswith("prefabs/skins/pet/"):
            made[f"prefabs/icon/petSkin/{figure.name}"] = {"extends": "prefabs/icon/petSkin/base",
                                                           "Image": {"sprite": f"pet/skinIcon/{figure.name}"}}
    for name, template in made.items():
        if not by_hand(name):
            build.write(f"{name}.json", json.dumps(template) + "\n")
