"""A fight template for each hero, monster and object of the tables, fitted to its figure (docs/templates.md)."""
import copy
import io
import json

import numpy
from PIL import Image

from pipeline import skins
from pipeline.build import BuildError
from pipeline.cache import digest
from pipeline.render import rasterize
from pipeline.sources.cast import document

ROWS = "assets/text/dataJson/character.*.json"
FOLDER = "prefabs/scenes/fight/character"
INPUTS = [*skins.INPUTS, "assets/cast/parts/**/*", ROWS, f"assets/{FOLDER}/**/*.json"]

# The actor of each base.
ACTORS = {"hero": "hero", "melee": "monster", "ranged": "monster", "boss": "monster_boss", "object": "object"}
RANGED_FROM = 4  # metres that its default attack reaches
DRAWING_UNITS_PER_METRE = 200
LARGER = 1.15  # figures are drawn so much larger than the rules have them; bosses fill the screen as they are
VIEW = (-600, -900, 1200, 1000)
ZOOM = 0.25
HELD = ("weapon", "shield", "prop", "swoosh", "rod")  # slots that a blow passes by
HIGHEST_BAR = 5.8  # metres: above it the target's sign would leave a 16:9 screen
BODY_SHARE = 0.8  # of the hurt box's width: figures in a crowd overlap a little


def numbers(row):
    """Its numbers, for each rank. Who has only one rank leaves it out."""
    ranks = row.get("ranks", {})
    return ranks.values() if next(iter(ranks), "").isdigit() else [ranks]


def reach(row):
    """Of its default attack, in metres from its own middle to the target's edge."""
    return sum(rank.get("default_000", {}).get("distance", 0) for rank in numbers(row))


def walks(row):
    return any(rank.get("moveSpeed", 0) > 0 for rank in numbers(row))


def base_of(row):
    kind = row["name"].partition("_")[0]
    if kind != "monster":
        return kind if kind in ACTORS else None
    if row.get("monsterType") == "Boss":
        return "boss"
    return "ranged" if reach(row) >= RANGED_FROM else "melee"


def path_of(row):
    words = row["name"].split("_")
    return "/".join([FOLDER, *words[:2 if words[0] == "monster" else 1], row["name"]])


def measured(build, figure):
    """Half the width, the bottom and the top of the figure's bulk as it stands in a fight, in drawing units."""
    bare = copy.copy(figure)
    bare.skin = {slot: look for slot, look in figure.skin.items() if not slot.startswith(HELD)}
    svg = document(VIEW, bare.still(ZOOM, "Idle_Fight"))

    def measure(file):
        picture = Image.open(io.BytesIO(rasterize(svg, int(VIEW[2] * ZOOM), int(VIEW[3] * ZOOM))))
        ys, xs = numpy.nonzero(numpy.asarray(picture.convert("RGBA"))[..., 3] > 127)
        top, bottom = -(numpy.percentile(ys, (1, 99.8)) / ZOOM + VIEW[1])
        file.write_text(json.dumps([numpy.percentile(abs(xs / ZOOM + VIEW[0]), 95), max(bottom, 0), top]))

    return json.loads(build.cache.get("bulk", digest(svg), measure).read_text())


def hop(figure):
    """How high it leaves the ground as it runs, in drawing units."""
    trunk = [bone["name"] for bone in figure.body["bones"] if bone.get("parent") in (None, "root")]
    bones = figure.animations.get("Run_Fight", {}).get("bones", {})
    return max([0, *(-key[2] for name in trunk for key in bones.get(name, {}).get("move", []))])


def skin_scale(build, base):
    template = build.json(f"assets/{FOLDER}/bases/{base}.json")
    own = template.get("/flip", {}).get("/skin", {}).get("scale")
    return own or skin_scale(build, template["extends"].removeprefix("./"))


def fitted(build, row, base, skin, figure):
    drawn = skin_scale(build, base) * figure.rig.get("scale", 1) / DRAWING_UNITS_PER_METRE
    larger = 1 if base == "boss" else LARGER
    metres = drawn / larger
    half, bottom, top = (length * metres for length in measured(build, figure))
    if 0 < reach(row) < half:
        raise BuildError(f'the default attack of "{row["name"]}" ends inside its own body: '
                         f'it needs a distance above {half:.1f}')
    rest = next(bone for bone in figure.body["bones"] if bone["name"] == "Slot_Marker")
    marker = -{**rest, **figure.rig.get("bones", {}).get("Slot_Marker", {})}["y"] * drawn
    bar = max(marker, top * larger + hop(figure) * drawn + 0.2)

    def box(width, low):
        # Rounded once: a body that ends a hair above the feet would never stand on the ground.
        reach = round((top - low) / 2, 2)
        return {"RectCollisionInfo": {"size": [round(width, 2), 2 * reach], "offset": [0, round(low + reach, 2)]}}

    return {"extends": f"{FOLDER}/bases/{base}",
            f"fight_actor_animate_character_{ACTORS[base]}": {"characterCode": row["name"]},
            **({} if base == "hero" else {"KervoSkinManager_Fight": {"skinPrefab": skin}}),
            **({} if base in ("hero", "object") or walks(row) else {"BehaviorTree": {"tree": "behaviortree/rooted"}}),
            "fight_actorComp_physics_newton": {"snapOffsetX": round(half, 2)},
            "/shadow": {"scale": round(half * larger * 2.3, 2)},
            "/body": box(half * 2 * BODY_SHARE, 0),
            "/hurt": box(half * 2, bottom),
            "/marker": {"position": [0, round(min(bar, HIGHEST_BAR), 2)]}}


def run(build):
    worn = {figure.name: (skin, figure) for skin, figure in skins.wearers(build).items()}

    def write(row):
        # A hero is fitted in its first costume.
        base, name, path = base_of(row), row["name"], path_of(row)
        look = worn.get(f"hero.{name}.default.000" if base == "hero" else name)
        by_hand = (build.root / "assets" / f"{path}.json").exists()
        if not base or not look:
            return
        build.write(f"{FOLDER}/fitted/{name}.json" if by_hand else f"{path}.json",
                    json.dumps(fitted(build, row, base, *look)) + "\n")

    build.parallel(write, [row for file in build.files(ROWS) for row in build.json(file)["list"]])
