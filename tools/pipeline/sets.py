"""The picture sets and the typeface, installed once a machine from tools/package-lock.json."""
import json
import shutil
from pathlib import Path

from pipeline.build import BuildError, run
from pipeline.cache import digest

TOOLS = Path(__file__).resolve().parents[1]
VECTOR_SETS = {"flat": ("@iconify-json/fluent-emoji", 32), "glyph": ("@iconify-json/game-icons", 512)}


def install(folder):
    """Also takes the sets apart into a file a picture: the largest is 100 MB of JSON, which nobody needs after that."""
    folder.mkdir()
    for name in ("package.json", "package-lock.json"):
        shutil.copy(TOOLS / name, folder)
    print("assets: installing the picture sets", flush=True)
    run("npm", "ci", "--ignore-scripts", "--no-audit", "--no-fund", cwd=folder)
    packages = folder / "node_modules"

    for kind, (package, _) in VECTOR_SETS.items():
        (folder / kind).mkdir()
        content = json.loads((packages / package / "icons.json").read_text())
        for name, icon in content["icons"].items():
            (folder / kind / name).write_text(icon["body"])
        for name, alias in content.get("aliases", {}).items():
            (folder / kind / name).symlink_to(alias["parent"])
        (packages / package / "icons.json").unlink()

    # The soft set names its files by code point; a third set is there only to say what these are called.
    (folder / "emoji").mkdir()
    soft = {file.stem.replace("-fe0f", ""): file for file in (packages / "@lobehub/fluent-emoji-3d/assets").iterdir()}
    for code, name in json.loads((packages / "@iconify-json/noto/chars.json").read_text()).items():
        if (file := soft.get(code.replace("-fe0f", ""))) and not (folder / "emoji" / name).is_symlink():
            (folder / "emoji" / name).symlink_to(Path("..") / file.relative_to(folder))


class Sets:
    def __init__(self, cache):
        self.version = digest((TOOLS / "package-lock.json").read_bytes())
        self.folder = cache.get("sets", self.version, install)

    def has(self, name):
        return name.startswith(("emoji/", "flat/", "glyph/")) and (self.folder / name).is_file()

    def file(self, name):
        if not self.has(name):
            raise BuildError(f'the picture sets have no "{name}"')
        return self.folder / name

    def body(self, name):
        """The shapes of "flat/…" in a square of 32, or those of "glyph/…", white, in one of 512."""
        return self.file(name).read_text().replace("currentColor", "#fff")

    def svg(self, name, box):
        """A document of its own that shows a vector picture in the square (left, top, side)."""
        left, top, side = box
        scale = side / VECTOR_SETS[name.partition("/")[0]][1]
        return (f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" '
                f'viewBox="{left} {top} {side} {side}"><g transform="translate({left} {top}) scale({scale})">'
                f'{self.body(name)}</g></svg>')

    def package(self, name):
        return self.folder / "node_modules" / name
