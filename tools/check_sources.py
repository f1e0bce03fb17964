#!/usr/bin/python3
"""What needs no compiler: who includes whom, the files that comments name, the look of C++ and JSON, a lint of Python.

    check_sources.py            all of it
    check_sources.py --layers   only the includes
    check_sources.py --format   formats C++ and JSON in place
"""
import os
import re
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

from format_json import formatted

ROOT = Path(__file__).resolve().parent.parent

COLUMNS = 120

# From the bottom up. A file may include its own layer and those before it.
LAYERS = ["Engine", "Utilities", "Data", "User", "App", "Presentation", "Scenes/widgets", "Scenes/story", "Scenes/town",
          "Scenes/fight", "Scenes/credit", "Scenes/outgame", "Scenes/fishing", "Scenes", "DevTools"]

# Each of the fight's trunk headers may include only those before it.
FIGHT_TRUNK = ["core/FightTypes.h", "core/FightData.h", "core/fight_manager.h", "core/Shapes.h", "core/Mover.h",
               "core/Stats.h", "actors/fight_actor.h", "core/Vitals.h", "actors/fight_actor_animate.h",
               "core/Roster.h", "core/fight_stage.h", "skills/fight_skill.h", "control/fight_actorcomp_control.h"]
# A leaf belongs to one encounter, and lies in the folder of its season: actors/s3/, stages/daily/ …
FIGHT_LEAF = re.compile(r"Scenes/fight/(monster_skills_\w+|(actors|control|stages)/(s\d|epilogue|maze|weapon|daily))/")


def files(ending, *folders):
    return sorted(str(path.relative_to(ROOT)) for folder in folders for path in (ROOT / folder).rglob(f"*{ending}")
                  if "node_modules" not in path.parts)


def cpp_files(*folders):
    return files(".h", *folders) + files(".cpp", *folders)


def layer_of(path):
    """Its place in LAYERS; what lies in none of them, main.cpp, stands above all."""
    fitting = [layer for layer in LAYERS if path.startswith(layer + "/")]
    return LAYERS.index(max(fitting, key=len)) if fitting else len(LAYERS)


def objection(path, included):
    if layer_of(included) > layer_of(path):
        return "which lies in a layer above"
    trunk = [f"Scenes/fight/{header}" for header in FIGHT_TRUNK]
    if path in trunk and included in trunk and trunk.index(included) > trunk.index(path):
        return "which comes later in the fight's trunk"
    if path.startswith("Scenes/fight/") and FIGHT_LEAF.match(included) and not FIGHT_LEAF.match(path):
        return "which belongs to one encounter"
    return None


def check_layers():
    sound = True
    for file in cpp_files("src"):
        for number, line in enumerate((ROOT / file).read_text().splitlines(), 1):
            included = re.match(r'#include "(.+)"', line)
            if included and (why := objection(file.removeprefix("src/"), included[1])):
                print(f"{file}:{number}: includes {included[1]}, {why} (tools/check_sources.py)")
                sound = False
    return sound


def check_comments():
    """Those that send a reader to a file: it is there."""
    folders = ("src", "server", "tests", "bench", "tools")
    known = [file for ending in (".h", ".cpp", ".md", ".py") for file in files(ending, "docs", *folders)]
    sound = True
    for file in cpp_files(*folders):
        for number, line in enumerate((ROOT / file).read_text().splitlines(), 1):
            for named in re.findall(r"\b[\w.-]+/[\w./-]+\.(?:h|cpp|md|py)\b", line.partition("// ")[2]):
                if not any(f"/{path}".endswith(f"/{named}") for path in known):
                    print(f"{file}:{number}: there is no {named}")
                    sound = False
    return sound


def clang_format(*switches):
    sources = cpp_files("src", "server", "tests", "bench", "tools")
    count = os.cpu_count()

    def run(share):
        return subprocess.run(["clang-format-16", *switches, *sources[share::count]], cwd=ROOT).returncode == 0
    with ThreadPoolExecutor(count) as workers:
        return all(list(workers.map(run, range(count))))


def format_json(in_place):
    """Whether every file has its look, now or before."""
    sound = True
    for file in sorted((ROOT / "assets").rglob("*.json")):
        text = file.read_text()
        try:
            wanted = formatted(text)
        except ValueError as error:
            print(f"{file.relative_to(ROOT)}: {error}")
            sound = False
            continue
        if wanted != text and in_place:
            file.write_text(wanted)
        elif wanted != text:
            print(f"{file.relative_to(ROOT)} is laid out otherwise")
            sound = False
    return sound


def check_format():
    if all([clang_format("--dry-run", "--Werror", "--ferror-limit=1"), format_json(in_place=False)]):
        return True
    print("`make format` mends these.")
    return False


def check_python():
    scripts = files(".py", "tools", "tests", "bench")
    wide = [f"{file}:{number}: wider than {COLUMNS}" for file in scripts
            for number, line in enumerate((ROOT / file).read_text().splitlines(), 1) if len(line) > COLUMNS]
    print(*wide, sep="\n", end="\n" if wide else "")
    return subprocess.run([sys.executable, "-m", "pyflakes", *scripts], cwd=ROOT).returncode == 0 and not wide


def main(switch=None):
    if switch == "--format":
        return all([clang_format("-i"), format_json(in_place=True)])
    if switch == "--layers":
        return check_layers()
    return all([check_layers(), check_comments(), check_format(), check_python()])


if __name__ == "__main__":
    sys.exit(0 if main(*sys.argv[1:]) else 1)
