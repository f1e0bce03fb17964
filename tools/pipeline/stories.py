"""Reads the stories of assets/text/story. Each is a script whose comments hold all else about it: docs/stories.md."""
import re
import sys
from collections import namedtuple
from pathlib import PurePosixPath

from pipeline.build import BuildError

FILES = "assets/text/story/*.txt"
LANGUAGES = ["ko", "en", "zh", "zh-CN"]
TYPES = {"main": "Main", "sub": "Sub", "event": "Event", "tutorial": "Tutorial"}

NUMBER = r"-?\d+(?:\.\d+)?"
PLACE = rf"([\w.]+)(?: ({NUMBER}))?"
CUTS = r"(?: from (\d+))?(?: to (\d+))?"
DIRECTIONS = {
    "title": "",
    "place": PLACE,
    "cut": rf"(\d+) {PLACE}:(.*)",
    "actor": rf"(\w+) (\w+) ({NUMBER}){CUTS}"}
DIRECTION = re.compile(r"// *@(\w+) *(.*)")
WORDS = re.compile(rf"// +({'|'.join(LANGUAGES)}): (.+)")
SPOKEN = re.compile(r'print\w*\(\s*"[^"]*",\s*"([^"]+)"')
PORTRAIT = re.compile(r'(?:show_portrait\(|(?:insert_portrait|set_portrait_image)\([^,]*,)\s*"([^"]+)"')
CALL = re.compile(rf"(\w+)(?:\(({NUMBER})\))?")

Place = namedtuple("Place", "scenery hour")
Cut = namedtuple("Cut", "place calls")
Actor = namedtuple("Actor", "id figure x")


def place(scenery, hour):
    return Place(scenery, float(hour or 12))


def cuts(first, last):
    return range(int(first or 0), int(last) + 1 if last else sys.maxsize)


class Story:
    def __init__(self, path, text):
        self.name = PurePosixPath(path).stem
        self.kind = self.name.partition("_")[0]
        self.title, self.lines, self.portraits = {}, {}, set()
        self.place, self.cuts, self.actors = None, [], []
        self.seen_in = {}  # the cuts that show an actor, by its path on the stage
        self._words = None  # where the next translation belongs
        if self.kind not in TYPES:
            raise BuildError(f"{path}: a story's name begins with one of {', '.join(kind + '_' for kind in TYPES)}")
        for number, line in enumerate(text.splitlines(), 1):
            try:
                self._read(line.strip())
            except ValueError as error:
                raise BuildError(f"{path}:{number}: {error}") from None
        if self.place and (self.cuts or self.seen_in):
            raise BuildError(f"{path}: @place makes a dialogue, which has no cuts or actors")

    @property
    def is_dialogue(self):
        return self.place is not None

    def _read(self, line):
        if direction := DIRECTION.fullmatch(line):
            self._direct(*direction.groups())
        elif words := WORDS.fullmatch(line):
            if self._words is None or words[1] in self._words:
                raise ValueError(f"no line or title above waits for words in {words[1]}")
            self._words[words[1]] = words[2]
        else:
            statement = line.partition("//")[0]
            self.portraits.update(PORTRAIT.findall(statement))
            if spoken := SPOKEN.search(statement):
                self._words = self.lines.setdefault(spoken[1], {})

    def _direct(self, name, rest):
        found = re.fullmatch(DIRECTIONS[name], rest) if name in DIRECTIONS else None
        if not found:
            raise ValueError(f"cannot read @{name} {rest}")
        if name == "title":
            self._words = self.title
        elif name == "place":
            self.place = place(*found.groups())
        elif name == "actor":
            self.actors.append(Actor(found[1], found[2], float(found[3])))
            self.seen_in[f"actors/{found[1]}"] = cuts(found[4], found[5])
        elif int(found[1]) != len(self.cuts):
            raise ValueError(f"cut {len(self.cuts)} comes next")
        else:
            calls = [call for listed in re.findall(r"\[(.*?)\]", found[4]) for call in CALL.findall(listed)]
            self.cuts.append(Cut(place(found[2], found[3]), calls))


def read(build):
    return [Story(path, build.text(path)) for path in build.files(FILES)]


def table(stories):
    return {"list": [{"name": story.name, "storyType": TYPES[story.kind],
                      "storyDirectionType": "Dialogue" if story.is_dialogue else "Cutscene"} for story in stories]}


def sheets(stories):
    """A line without words of its own repeats one of another story."""
    made = {"story_title": {story.name: story.title for story in stories if story.title}}
    for story in stories:
        sheet = made.setdefault(f"story_{story.kind}", {})
        for code, words in story.lines.items():
            if words and sheet.setdefault(code, words) is not words:
                raise BuildError(f"{story.name}: the line {code} is written in another story, too")
    return made
