"""Runs the steps whose inputs have changed, and gives each what it needs to read, cache and write."""
import functools
import glob
import importlib
import json
import os
import re
import shutil
import subprocess
import sys
import time
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

from pipeline.cache import Cache, digest, locked

HERE = Path(__file__).resolve().parent
PAINTERS = ["interface", "light", "places", "things"]
WORKERS = ThreadPoolExecutor(os.cpu_count())
COMMENT_OR_TEXT = re.compile(r'("(?:\\.|[^"\\])*")|//[^\n]*|/\*.*?\*/', re.S)
LAST_COMMA_OR_TEXT = re.compile(r'("(?:\\.|[^"\\])*")|,(?=\s*[]}])')


class BuildError(Exception):
    """Something wrong with a source file; the message says which."""


def place_of(root, message):
    """The file and line of what a message has in quotation marks: of the name that the assets say least often."""
    places = {name: [] for name in re.findall('"([^"]+)"', message)}
    if re.match(r"\S+:\d+: ", message) or not places:
        return None
    for file in sorted((root / "assets").rglob("*.json")):
        for number, line in enumerate(file.read_text(encoding="utf-8").splitlines(), 1):
            for name in places:
                if re.search(rf'(?<![\w.-]){re.escape(name)}(?![\w.-])', line):
                    # First of all the row that bears the name.
                    places[name].append((f'"name": "{name}"' not in line, f"{file.relative_to(root)}:{number}"))
    found = min(filter(None, places.values()), key=len, default=None)
    return min(found, key=lambda place: place[0])[1] if found else None


def modules(folder):
    return {file.stem: importlib.import_module(f"pipeline.{folder}.{file.stem}")
            for file in sorted((HERE / folder).glob("*.py"))}


def run(*command, **options):
    done = subprocess.run([str(word) for word in command], capture_output=True, **options)
    if done.returncode:
        raise BuildError(f"{' '.join(map(str, command))}\n{(done.stdout + done.stderr).decode(errors='replace')}")
    return done.stdout


class Build:
    """What one step sees. Paths to read count from the repository's root, paths to write from build/assets.
    What the programs of tools/paint draw is read as if it lay in the repository."""

    def __init__(self, root, output, cache):
        self.root, self.output, self.cache = root, output, cache
        self.painted = output.with_name("painted")
        self.written = set()

    def files(self, *patterns):
        found = {path for pattern in patterns for folder in (self.root, self.painted)
                 for path in glob.glob(pattern, root_dir=folder, recursive=True)}
        return sorted(path for path in found if self.file(path).is_file())

    def file(self, path):
        own = self.root / path
        return own if own.exists() else self.painted / path

    def text(self, path):
        try:
            return self.file(path).read_text(encoding="utf-8")
        except FileNotFoundError:
            raise BuildError(f'"{Path(path).stem}" needs a file {path}') from None
        except (OSError, UnicodeError) as error:
            raise BuildError(f"{path}: {error}") from None

    def json(self, path):
        """JSON as the game reads it: with comments and last commas."""
        text = COMMENT_OR_TEXT.sub(lambda found: found[1] or "\n" * found[0].count("\n"), self.text(path))
        try:
            return json.loads(LAST_COMMA_OR_TEXT.sub(lambda found: found[1] or "", text))
        except json.JSONDecodeError as error:
            raise BuildError(f"{path}:{error.lineno}: {error.msg}") from None

    def parallel(self, function, items):
        return list(WORKERS.map(function, items))

    def write(self, path, data):
        data = data.encode() if isinstance(data, str) else data
        self._replace(path, lambda aside: aside.write_bytes(data))

    def link(self, path, cached):
        """Makes a file of the cache an output, without a copy where the disk allows it."""
        def place(aside):
            try:
                os.link(cached, aside)
            except OSError:
                shutil.copyfile(cached, aside)
        self._replace(path, place)

    @functools.cached_property
    def sets(self):
        from pipeline.sets import Sets
        return Sets(self.cache)

    def _replace(self, path, make):
        # A game that is running keeps the file that it has opened.
        target = self.output / path
        target.parent.mkdir(parents=True, exist_ok=True)
        aside = target.with_name(target.name + ".part")
        aside.unlink(missing_ok=True)
        make(aside)
        aside.replace(target)
        aside.unlink(missing_ok=True)  # left behind when both were links to one file
        self.written.add(str(path))


def fingerprint(build, step):
    """Changes when a file of the step's INPUTS, the pipeline, or the answer of its `watch(build)` does."""
    files = build.files(*step.INPUTS, "tools/pipeline/**/*.py", "tools/package-lock.json")
    states = [(file, state.st_size, state.st_mtime_ns) for file in files for state in [os.stat(build.file(file))]]
    return digest(states, step.watch(build) if hasattr(step, "watch") else None)


def paint(build):
    """Runs the painters if one of them has changed. They take seconds, so they all run."""
    sources = build.files("tools/paint/**/*.py", "assets/text/colorpalette.json")
    stamp, state = build.painted / "stamp", digest(*(build.text(file) for file in sources))
    if stamp.exists() and stamp.read_text() == state:
        return
    shutil.rmtree(build.painted, ignore_errors=True)
    build.parallel(lambda painter: run(sys.executable, "-B", build.root / "tools/paint", painter), PAINTERS)
    stamp.write_text(state)


def run_step(build, name, step):
    """Returns whether there was something to do."""
    stamp = build.output / ".steps" / f"{name}.json"
    last = json.loads(stamp.read_text()) if stamp.exists() else {"inputs": None, "outputs": []}
    inputs = fingerprint(build, step)
    if inputs == last["inputs"] and all(os.path.exists(f"{build.output}/{path}") for path in last["outputs"]):
        return False

    started = time.monotonic()
    # Should the step fail halfway, it must run again even if its inputs are put back.
    build.write(stamp.relative_to(build.output), json.dumps({**last, "inputs": None}))
    build.written.clear()
    step.run(build)
    outputs = sorted(build.written)
    for path in set(last["outputs"]) - build.written:
        (build.output / path).unlink(missing_ok=True)
    build.write(stamp.relative_to(build.output), json.dumps({"inputs": inputs, "outputs": outputs}))
    print(f"assets: {name}, {len(outputs)} files in {time.monotonic() - started:.1f} s", flush=True)
    return True


def run_steps(root, output, only=(), cache=None):
    cache, steps = cache or Cache(), modules("steps")
    if unknown := set(only) - set(steps):
        raise BuildError(f"no step {', '.join(unknown)}; there are {', '.join(steps)}")
    with locked(output / ".steps/lock"), ThreadPoolExecutor(len(steps)) as side_by_side:
        paint(Build(root, output, cache))
        worked = list(side_by_side.map(lambda name: run_step(Build(root, output, cache), name, steps[name]),
                                       only or steps))
    if any(worked):
        cache.prune()
