"""Joins the sources of the design tables into the scrambled files that a player's copy of the game reads."""
import json
from pathlib import PurePosixPath

from pipeline import stories
from pipeline.build import BuildError

MAIN = "assets/text/dataJson/**/*.json"
LANGUAGE = "assets/text/language/**/*.json"
SKILLS = "assets/text/all_skilltables/**/*.json"
ALONE = ["text/V3_12_0_S2MazeRewardRoomTable"]
KEY = "tools/asset_key.txt"
INPUTS = [MAIN, LANGUAGE, SKILLS, KEY, stories.FILES, *(f"assets/{path}.json" for path in ALONE)]


def joined(build, pattern, lists_add_up):
    """By table or sheet, which is a file's name up to its first point."""
    subjects = {}
    # In the game's order, where skin comes before skin.hero.
    for path in sorted(build.files(pattern), key=lambda path: path.removesuffix(".json")):
        subject = subjects.setdefault(PurePosixPath(path).name.partition(".")[0], {})
        for member, value in build.json(path).items():
            if member not in subject:
                subject[member] = value
            elif member == "list" and lists_add_up:
                subject[member] += value
            else:
                raise BuildError(f"{path}: {member} is given twice")
    return subjects


def scrambled(content, key):
    """The twin of KervoFileEnigma::EncryptDecrypt."""
    plain = json.dumps(content, ensure_ascii=False, separators=(",", ":")).encode("utf-16-le")
    keys = (key.encode("utf-16-le") * (len(plain) // len(key) + 1))[:len(plain)]
    mixed = int.from_bytes(plain, "little") ^ int.from_bytes(keys, "little")
    return mixed.to_bytes(len(plain), "little").decode("utf-16-le")


def run(build):
    key = build.text(KEY).strip()
    told = stories.read(build)
    texts = joined(build, LANGUAGE, False)
    for name, sheet in stories.sheets(told).items():
        texts.setdefault(name, {}).update(sheet)
    packed = {
        "text/dataJson": {**joined(build, MAIN, True), "story": stories.table(told), "language": {"dic": texts}},
        "text/all_skilltables": [table for path in build.files(SKILLS) for table in build.json(path)],
        **{path: build.json(f"assets/{path}.json") for path in ALONE}}
    for path, content in packed.items():
        build.write(path + ".bytes", scrambled(content, key))
