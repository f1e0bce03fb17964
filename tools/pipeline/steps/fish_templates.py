"""A template for each fish of the table, as it hangs on the line. The rarer, the larger, and the more is made of it."""
import json

INPUTS = ["assets/text/dataJson/fish.json"]
LOOKS = {  # by rank: size, halo, effect
    1: (1.35, "white@0.55", None),
    2: (1.6, "#8FD8FF@0.8", "fishing_fine"),
    3: (1.95, "#D9A2FF@0.9", "fishing_rare"),
    4: (2.4, "#FFC23D", "fishing_wonder"),
}


def run(build):
    for row in build.json(INPUTS[0])["list"]:
        scale, halo, effect = LOOKS[min(row["rank"], max(LOOKS))]
        made = {"extends": "prefabs/scenes/fishing/parts/fish", "scale": scale,
                "/halo": {"SpriteRenderer": {"color": halo}},
                "/body": {"SpriteRenderer": {"sprite": f"icon/fish/{row['name']}"}}}
        if effect:
            made["/cheer"] = {"ParticleSystem": {"effect": effect, "sortingLayer": "Effect", "sortingOrder": 11}}
        build.write(f"prefabs/scenes/fishing/fish/{row['name']}.json", json.dumps(made) + "\n")
