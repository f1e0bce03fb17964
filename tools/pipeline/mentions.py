"""What the game's code and texts ask for just by writing it down: pictures of the sets, and characters."""
import json
import os
import re
import threading

FOLDERS = ["assets", "src", "bench", "tests/fixtures"]
KINDS = (".json", ".animator", ".clip", ".txt", ".md", ".h", ".cpp")
SET_PICTURE = re.compile(r'"((?:emoji|flat|glyph)/[a-z0-9-]+)"')
NOT_ASCII = re.compile(r"[^\0-\x7f]+")
one_at_a_time = threading.Lock()


def scan(build):
    """{path: (size, time, picture names, characters)}; only files that have changed are read."""
    memory = build.output / ".steps/mentions"
    with one_at_a_time:
        known, now = json.loads(memory.read_text()) if memory.exists() else {}, {}
        for top in FOLDERS:
            for folder, _, names in os.walk(build.root / top):
                for path in (f"{folder}/{name}" for name in names if name.endswith(KINDS) and name != "README.md"):
                    state = os.stat(path)
                    now[path] = known.get(path, [None, None])
                    if now[path][:2] != [state.st_size, state.st_mtime_ns]:
                        with open(path, encoding="utf-8", errors="ignore") as file:
                            text = file.read()
                        now[path] = [state.st_size, state.st_mtime_ns, sorted(set(SET_PICTURE.findall(text))),
                                     "".join(sorted(set("".join(NOT_ASCII.findall(text)))))]
        if now != known:
            memory.with_suffix(".part").write_text(json.dumps(now))
            memory.with_suffix(".part").replace(memory)
        return now


def pictures(build, but_in=(), only_in=("",)):
    """`but_in`: folders whose files name set pictures only to make others from them."""
    skipped = tuple(f"{build.root}/{folder}/" for folder in but_in)
    wanted = tuple(f"{build.root}/{start}" for start in only_in)
    return sorted({name for path, found in scan(build).items()
                   if path.startswith(wanted) and not path.startswith(skipped)
                   for name in found[2]})


def characters(build):
    return "".join(sorted(set("".join(found[3] for found in scan(build).values()))))
