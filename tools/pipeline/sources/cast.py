"""The cast's pictures: every part that a figure may show, and its portraits and icons. See docs/animation.md."""
import base64
import functools
import math
import re

from pipeline.picture import Alias, Picture

INPUTS = ["assets/cast/**/*"]

# Pixels a drawing unit. Heroes, their companions and pets also stand large on screens of their own.
DENSITY = 1
CLOSE_DENSITY = 1.5
COOK = "town_baker"  # stands at the kitchen, so he is seen whenever the heroes are
HOST = "hero_000"  # his portrait is on a button of home
# What the heroes never show in the street lies apart, so that home need not load it.
IN_ACTION = re.compile(r".*/(swoosh/.*|rod|eyes/(fierce|sad|hurt|dizzy))")
SEEN_TOGETHER = ("heroes", "town", "pets")
# Without these, who only turn up in stories, the people of the town's street share one page.
IN_STORIES = ("npc_carrot", "npc_guard", "npc_napkin", "npc_roast", "npc_spoon", "npc_waiter")
LARGEST_PART = 720  # pixels; the bodies of bosses are soft enough
ICON_SIZE = 96
FACE_DENSITY = 1.5
FULL_FIGURE_BOX = (-170, -300, 340, 320)
FULL_FIGURE_DENSITY = 1.48  # four fill a page
WEEPING = {"eyes": "weep", "mouth": "wail"}
# Whoever wears an outfit brings its face along, as near as the hero's own: a small one to fights, where all share a
# page, and a large one to cells. By code: suffix, face, density and page.
OF_WEARERS = {
    "heroSD.{}": [("", None, 0.9, "hud_outfits"), (".weeping", WEEPING, 0.9, "hud_outfits_weeping")],
    "outfit.{}": [("", None, 1.5, "portraits/outfits")],
}
SILHOUETTE = ('<filter id="shadow" filterUnits="userSpaceOnUse" x="-400" y="-400" width="800" height="800">'
              '<feFlood flood-color="#5A3A66"/><feComposite in2="SourceAlpha" operator="in"/></filter>')

EASES = {
    "smooth": lambda t: t * t * (3 - 2 * t),
    "linear": lambda t: t,
    "in": lambda t: t * t,
    "out": lambda t: 1 - (1 - t) ** 2,
    "back": lambda t: 1 + 2.7 * (t - 1) ** 3 + 1.7 * (t - 1) ** 2,
}

# The codes under which the tables ask for a figure's portrait, by the figure's name.
ICON_CODES = [
    (r"hero_\d+", ["character.hero.{}", "heroSD.{}"]),
    (r"monster_.*", ["character.monster.{}"]),
    (r"spirit_.*", ["character.spirit.{}"]),
    (r"npc_.*", ["character.npc.{}"]),
    (r"cream_.*", ["character.cream.{}"]),
    (r"hero\..*", ["skin.{}", "heroSD.{}", "outfit.{}"]),
    (r"(cream|enemy)\..*", ["skin.{}"]),
    (r"pet_\d+", ["pet/icon/{}"]),
    (r"pet_\d+\..*", ["pet/skinIcon/{}"]),
]


def resolved(entries, name, merged):
    """An entry with what its `like` names below it; the tables in `merged` are taken over member by member."""
    entry = entries[name]
    if isinstance(entry, str):
        return resolved(entries, entry, merged)
    if "like" not in entry:
        return entry
    base = resolved(entries, entry["like"], merged)
    return {**base, **entry, **{key: {**base.get(key, {}), **entry.get(key, {})} for key in merged}}


def first_value(keys, animation):
    """What a track says at 0 s."""
    if keys[0][0] == 0 or not animation.get("loop"):
        before, share = keys[0], 0
    else:
        before = keys[-1]
        run = animation["length"] - before[0]
        ease = before[-1] if isinstance(before[-1], str) and len(before) > 2 else "smooth"
        share = EASES[ease](run / (run + keys[0][0]))
    if isinstance(before[1], str):
        return before[1]
    return [a + (b - a) * share for a, b in zip(before[1:], keys[0][1:]) if not isinstance(a, str)]


def placed(x, y, rotation, scale_x, scale_y):
    return f"translate({x:.2f} {y:.2f}) rotate({rotation:.2f}) scale({scale_x:.3f} {scale_y:.3f}) "


def document(box, body, zoom=1):
    return (f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" '
            f'viewBox="{" ".join(map(str, box))}" width="{box[2] * zoom:g}" height="{box[3] * zoom:g}">{body}</svg>')


@functools.cache
def text_of(build, path):
    return build.text(f"assets/cast/{path}")


@functools.cache
def body_type(build, name):
    """The file of a body type, its animations, and the parts that they choose for each slot."""
    body = build.json(f"assets/cast/bodies/{name}.json")
    animations = {name: resolved(body["animations"], name, ("bones", "slots")) for name in body["animations"]}
    choices = {slot["name"]: {slot.get("part")} for slot in body["slots"]}
    for animation in animations.values():
        for slot, tracks in animation.get("slots", {}).items():
            choices.get(slot, set()).update(key[1] for key in tracks.get("part", []))
    return body, animations, {slot: sorted(parts - {"", None}) for slot, parts in choices.items()}


class Figure:
    def __init__(self, build, name, rig, family):
        self.build, self.name, self.rig, self.family = build, name, rig, family
        self.body, self.animations, self.choices = body_type(build, rig["body"])
        skin = {**self.body.get("skin", {}), **rig.get("skin", {})}
        self.skin = {slot: {"part": look} if isinstance(look, str) else look for slot, look in skin.items() if look}

    def drawing(self, look, chosen):
        """The box and the SVG elements of one part; its bone is at 0, 0."""
        if "picture" in look:
            size = look["size"]
            picture = self.build.sets.body(look["picture"])
            place = placed(-size / 2, -size / 2, 0, size / 32, size / 32)
            return (-size / 2, -size / 2, size, size), f'<g transform="{place}">{picture}</g>'
        part = look["part"] + (look.get("as", {}).get(chosen, chosen) if look["part"].endswith("/") else "")
        text = text_of(self.build, f"parts/{part}.svg")
        colors = {**self.rig.get("colors", {}), **look.get("colors", {})}
        body = re.sub(r"var\(--(\w+), ?([^)]+)\)", lambda m: colors.get(m[1], m[2]),
                      text[text.index(">") + 1:text.rindex("</svg>")])
        light = text_of(self.build, "light.svg")
        box = tuple(float(n) for n in re.search(r'viewBox="([^"]+)"', text)[1].split())
        return box, light[light.index("<defs>"):light.rindex("</svg>")] + body

    def parts(self):
        """(picture name, look, chosen part) of all that the figure may show."""
        for slot in self.body["slots"]:
            look = self.skin.get(slot["name"])
            if not look:
                continue
            name = f"cast/{self.name}/{slot['name']}"
            if not look.get("part", "").endswith("/"):
                yield name, look, None
                continue
            for chosen in self.choices[slot["name"]]:
                yield f"{name}/{chosen}", look, chosen

    def density(self, look, box):
        close = self.family in ("heroes", "costumes", "companions", "pets")
        wanted = self.rig.get("scale", 1) * look.get("scale", 1) * (CLOSE_DENSITY if close else DENSITY)
        # In steps, so that figures share more pictures.
        return min(math.ceil(wanted * 2 - 0.25) / 2 or 0.5, LARGEST_PART / max(box[2:]))

    def group(self):
        """Who is always seen together shares pages. Any other figure keeps to itself: packed with its whole family, its
        parts would be strewn over all of that family's pages."""
        words = re.split(r"[._]", self.name)
        if self.name == COOK:
            return "cast/heroes"
        if self.family == "season_1" and words[0] == "monster":
            return "cast/" + words[1]
        is_together = self.family in SEEN_TOGETHER and self.name not in IN_STORIES
        return "cast/" + (self.family if is_together else f"{self.family}/{self.name}")

    def still(self, zoom, pose="Pose_A", face=None):
        """The figure as it poses for a picture. Each part is drawn upright first, or its light would turn with it."""
        animation = self.animations.get(pose) or self.animations["Idle"]

        def value(kind, target, track, default):
            keys = animation.get(kind, {}).get(target, {}).get(track)
            return first_value(keys, animation) if keys else default

        places = {None: ""}
        for bone in self.body["bones"]:
            name = bone["name"]
            rest = {**bone, **self.rig.get("bones", {}).get(name, {})}
            (x, y), (turn,) = value("bones", name, "move", (0, 0)), value("bones", name, "rotate", (0,))
            scale = [rest.get("scale", 1) * factor for factor in value("bones", name, "scale", (1, 1))]
            places[name] = places[bone.get("parent")] + placed(
                rest.get("x", 0) + x, rest.get("y", 0) + y, rest.get("rotation", 0) + turn, *scale)

        images = []
        for slot in self.body["slots"]:
            look, chosen = self.skin.get(slot["name"]), value("slots", slot["name"], "part", slot.get("part"))
            chosen = (face or {}).get(slot["name"], chosen)
            if not look or chosen == "":
                continue
            box, body = self.drawing(look, chosen)
            scale = look.get("scale", 1)
            own = placed(look.get("x", 0), look.get("y", 0), look.get("rotation", 0),
                         -scale if look.get("flip") else scale, scale)
            data = base64.b64encode(document(box, body, zoom * scale).encode()).decode()
            alpha = value("slots", slot["name"], "color", (1, 1, 1, 1))[3]
            images.append(f'<image x="{box[0]}" y="{box[1]}" width="{box[2]}" height="{box[3]}" opacity="{alpha}" '
                          f'transform="{places[slot["bone"]]}{own}" xlink:href="data:image/svg+xml;base64,{data}"/>')
        return "".join(images)

    def portrait(self, face=None, window=None):
        left, top, side = window or self.rig["portrait"]
        zoom = ICON_SIZE / side
        still = self.still(zoom * 3, face=face)
        return document((0, 0, ICON_SIZE, ICON_SIZE),
                        f'<clipPath id="cell"><rect width="{ICON_SIZE}" height="{ICON_SIZE}" rx="{ICON_SIZE / 5}"/>'
                        '</clipPath><g clip-path="url(#cell)">'
                        f'<g transform="scale({zoom:.4f}) translate({-left} {-top})">{still}</g></g>')


def figures(build):
    rigs, families = {}, {}
    for file in build.files("assets/cast/figures/*.json"):
        for name, rig in build.json(file).items():
            rigs[name], families[name] = rig, file.rpartition("/")[2].removesuffix(".json")
    # Heroes first: their pages are nearly always loaded, so everybody may share what lies on them.
    for name in sorted(rigs, key=lambda name: families[name] != "heroes"):
        yield Figure(build, name, resolved(rigs, name, ("colors", "bones", "skin")), families[name])


def pictures(build):
    first_names = {}

    def picture(name, svg, density, group, **more):
        heroes = ("cast/heroes", "cast/heroes_in_action")
        of_heroes = next(filter(None, (first_names.get((svg, density, page)) for page in heroes)), None)
        first = of_heroes or first_names.setdefault((svg, density, group), name)
        return Picture(name, svg=svg, group=group, density=density, **more) if first == name else Alias(name, first)

    for figure in figures(build):
        for name, look, chosen in figure.parts():
            box, body = figure.drawing(look, chosen)
            acts = figure.family == "heroes" and IN_ACTION.fullmatch(name)
            group = "cast/heroes_in_action" if acts else figure.group()
            yield picture(name, document(box, body), figure.density(look, box), group, pivot="origin", trim=True)

        friend = figure.family in ("heroes", "costumes", "companions", "pets", "town")
        portrait = figure.portrait()
        codes = [code for pattern, codes in ICON_CODES if re.fullmatch(pattern, figure.name) for code in codes]
        group = "ui" if figure.name == HOST else "portraits/friends" if friend else "portraits/foes"
        for code in ["portrait/{}", *codes]:
            if code in OF_WEARERS and figure.family == "costumes":
                near = build.json("assets/cast/figures/heroes.json")[figure.name.split(".")[1]]["portrait"]
                for suffix, mood, density, page in OF_WEARERS[code]:
                    yield picture(code.format(figure.name) + suffix, figure.portrait(mood, near), density, page)
            elif code.startswith("heroSD"):
                yield picture(code.format(figure.name), portrait, FACE_DENSITY, "hud")
            else:
                yield picture(code.format(figure.name), portrait, 2 if friend else 1.5, group)

        if figure.family == "heroes":
            yield picture(f"heroSD.{figure.name}.weeping", figure.portrait(WEEPING), FACE_DENSITY, "hud")
            name, still = f"illust/portrait/{figure.name}", figure.still(2)
            yield picture(name, document(FULL_FIGURE_BOX, still), FULL_FIGURE_DENSITY, "portraits/whole")
            shadow = document(FULL_FIGURE_BOX, f'{SILHOUETTE}<g filter="url(#shadow)">{still}</g>')
            yield picture(name + "_locked", shadow, 1, "portraits/locked")
