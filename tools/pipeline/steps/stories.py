"""What a story's one file stands for: its row, its texts, its stage and its portraits. See docs/stories.md."""
import json
import re
from pathlib import PurePosixPath

from pipeline import skins, stories

HOME = "prefabs/scenes/story"
BY_HAND = f"assets/{HOME}/**/*.json"
AMBIENCE = "assets/places/ambience.json"
INPUTS = [stories.FILES, BY_HAND, AMBIENCE, *skins.INPUTS]

GUEST_SIZE = {"/body": {"scale": 0.85}, "/emoticon": {"position": [0.8, 2.8]}}  # a boss fills the screen as it is
CUT_SECONDS = 2.5
GROUND = -1.88
CALLS_BEGIN = 0.1  # by then the cut's actors are dressed
CALLED_AT_THE_END = {"FlyTrain"}


def backdrop(place):
    return {"SceneryRenderer": {"scenery": place.scenery, "hour": place.hour, "sortingLayer": "Background"}}


def ambience(build, place):
    """What is heard there: the place's own, or the open air of that hour."""
    heard = build.json(AMBIENCE)
    own = next((name for name, places in heard["places"].items() if place.scenery in places), None)
    return f"sound/ambient/{own or next(name for until, name in heard['hours'] if place.hour < until)}"


def dialogue(build, story, base):
    return {"extends": base, "story_element_dialogue": {"ambience": ambience(build, story.place)},
            "/place": backdrop(story.place)}


def cutscene(build, story, base):
    made = {"extends": base, "Animator": {"controller": f"story/directors/{story.name}"}}
    for number, cut in enumerate(story.cuts):
        made[f"/place_{number}"] = {"active": False, **backdrop(cut.place)}
    made["/actors"] = {f"/{actor.id}": {
        "extends": f"{HOME}/cutscene/actor/{actor.figure}", "story_cutscene_actor_skelanim": {"actor_id": actor.id},
        "position": [actor.x, GROUND], "rotation": [0, 180 if actor.x > 0 else 0, 0]} for actor in story.actors}
    return made


def director(story):
    """Each cut shows its place and moves slowly closer."""
    def state(number, cut):
        keys = {f"place_{number}:active": [[0, True]], "camera:story_camera.zoom": [[0, 1, "out"], [CUT_SECONDS, 1.06]]}
        keys.update({f"{path}:active": [[0, False]] for path, cuts in story.seen_in.items() if number not in cuts})
        calls = [[CUT_SECONDS if name in CALLED_AT_THE_END else CALLS_BEGIN, name, *([float(value)] if value else [])]
                 for name, value in cut.calls]
        events = [[0, "OnCutBegin", number], [CUT_SECONDS, "OnCutEnd", number], *calls]
        return {"keys": keys, "events": sorted(events, key=lambda event: event[0])}

    return {"states": {f"cut_{number}": state(number, cut) for number, cut in enumerate(story.cuts)},
            "transitions": [{"from": f"cut_{number - 1}", "to": f"cut_{number}", "when": ["PlayNextCut"]}
                            for number in range(1, len(story.cuts))]}


def portrait(base, code):
    """`code` is a figure, or a figure and a face: hero_001.hurt."""
    figure, _, face = code.partition(".")
    return {"extends": base, "story_figure": {"face": face or "idle"},
            "/skeleton": {"Skeleton": {"rig": figure}}}


def actor(figure, worn):
    is_guest = figure.startswith("monster_") and not figure.endswith("_rider")
    names = [f"hero.{figure}.default.000", f"enemy.{figure}.default", figure]
    skin = next((worn[name] for name in names if name in worn), None)
    dressed = {"extends": skin} if skin else {"extends": "prefabs/skins/base/figure", "Skeleton": {"rig": figure}}
    made = {"extends": f"{HOME}/cutscene/actor", "KervoSkinManager": {"skinObj": "skin"}, "/body/skin": dressed}
    return {**made, **GUEST_SIZE} if is_guest else made


def run(build):
    def by_hand(path):
        return (build.root / "assets" / path).exists()

    def write(path, content):
        if not by_hand(path):
            build.write(path, json.dumps(content, ensure_ascii=False, indent=1) + "\n")

    told = stories.read(build)
    write("text/dataJson/story.json", stories.table(told))
    for name, sheet in stories.sheets(told).items():
        write(f"text/language/{name}.json", sheet)

    for story in told:
        props, staged = f"{HOME}/props/{story.name}", dialogue if story.is_dialogue else cutscene
        stage = props if by_hand(props + ".json") else f"{HOME}/{staged.__name__}/stage"
        write(f"{HOME}/stories/{story.name}.json", staged(build, story, stage))
        if not story.is_dialogue:
            write(f"story/directors/{story.name}.animator", director(story))

    for is_dialogue, folder in ((True, "dialogue/portrait/character"), (False, "cutscene/portrait")):
        for code in {code for story in told if story.is_dialogue == is_dialogue for code in story.portraits}:
            write(f"{HOME}/{folder}/{code}.json", portrait(f"{HOME}/{folder}", code))

    worn = {PurePosixPath(path).name: path for path in skins.wearers(build)}
    figures = {each.figure for story in told for each in story.actors}
    figures.update(*(re.findall(r'cutscene/actor/(\w+)"', build.text(path)) for path in build.files(BY_HAND)))
    for figure in figures:
        write(f"{HOME}/cutscene/actor/{figure}.json", actor(figure, worn))
