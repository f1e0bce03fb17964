"""Plays the tunes and the recipes of assets/sound into sound/bgm, sound/ambient and sound/sfx (docs/sound.md)."""
import json
import tempfile
from pathlib import Path

from pipeline.build import HERE, BuildError, run as run_program
from pipeline.cache import digest, program

INPUTS = ["assets/sound/**/*"]
VORBIS_QUALITY = 2
# A soft loop that comes round every 24 s would tick where the coarse coding of its end meets that of its beginning.
AMBIENT_QUALITY = 8


def run(build):
    from pipeline.audio import effects, tunes
    from pipeline.hearing import PHONE, moments
    code = program(*sorted((HERE / "audio").glob("*.py")))
    book, loudness = build.json("assets/sound/effects.json"), {}

    def played(where, source, play):
        def make(folder):
            folder.mkdir()
            with tempfile.TemporaryDirectory() as work:
                play(folder, work)
        try:
            return build.cache.get("sounds", digest(source, code), make)
        except BuildError as error:
            raise BuildError(f"{where}: {error}") from None

    def loudest(name, file):
        """Its loudest moment in LUFS, whole and through a phone."""
        def measure(path):
            path.write_text(json.dumps([round(float(moments(file, *shape).max()), 1) for shape in ([], PHONE)]))
        key = digest(file.parent.name, file.name, program(HERE / "hearing.py"))
        loudness[f"sound/{name}"] = json.loads(build.cache.get("loudness", key, measure).read_text())

    def link(name, file):
        """Short effects stay FLAC, which starts at once; what plays for minutes would fill the disk as that."""
        loudest(name, file)
        if name.startswith("sfx/"):
            return build.link(f"sound/{name}.flac", file)
        quality = AMBIENT_QUALITY if name.startswith("ambient/") else VORBIS_QUALITY
        key = digest(file.parent.name, file.name, quality)
        build.link(f"sound/{name}.ogg", build.cache.get("vorbis", key, lambda path: run_program(
            "sox", "-R", "-V1", file, "-t", "ogg", "-C", quality, "--comment", "", path)))

    def tune(path):
        folder = played(path, build.text(path), lambda out, work: tunes.tune(build.root / path, out, work))
        for file in folder.iterdir():
            link(f"bgm/{Path(path).stem}_{file.stem}", file)

    def effect(named):
        name, entry = named
        recipe = {key: value for key, value in entry.items() if key not in ("kind", "volume", "pitch")}
        used = {key: value for key, value in book["instruments"].items()
                if any(key in layer for layer in entry["layers"])}
        folder = played(f"assets/sound/effects.json: {name}", (recipe, used),
                        lambda out, work: effects.sound(recipe, used, out, work))
        link(name, folder / "sound.flac")

    build.parallel(tune, build.files("assets/sound/music/*.abc"))
    build.parallel(effect, [(f"{folder}/{name}", entry) for folder, kind in (("ambient", "ambient"), ("sfx", "effects"))
                            for name, entry in book[kind].items()])
    levels = {f"sound/sfx/{name}": {"volume": entry["volume"], "pitch": entry["pitch"]}
              for name, entry in book["effects"].items()}
    build.write("sound/levels.json", json.dumps(levels, indent=1))
    # For who judges the mix: what kind of sound each is, and how loud.
    recipes = {f"sound/{folder}/{name}": entry for folder, kind in (("ambient", "ambient"), ("sfx", "effects"))
               for name, entry in book[kind].items()}
    build.write("sound/loudness.json", json.dumps({"kinds": book["kinds"], "sounds": {
        path: {"kind": recipes.get(path, {}).get("kind", path.split("/")[1]), "whole": whole, "phone": phone,
               "loops": "loop" in recipes.get(path, ["loop"] if path.endswith("_loop") else [])}
        for path, (whole, phone) in sorted(loudness.items())}}, indent=1))
