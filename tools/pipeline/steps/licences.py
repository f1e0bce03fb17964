"""Joins assets/licences.json with the licences' whole texts into licences.txt, which ships with the game."""
import sys

INPUTS = ["assets/licences.json", "tools/licences/*"]


def run(build):
    chapters = []
    for entry in build.json("assets/licences.json"):
        lines = [entry["name"], entry["by"], entry["licence"], entry["url"]]
        if source := entry.get("text"):
            file = (build.sets.folder if source.startswith("node_modules/") else build.root) / source
            if file.exists():
                lines += ["", file.read_text(encoding="utf-8", errors="replace").strip()]
            else:  # slim systems leave out the packages' documents
                print(f"assets: licences.txt lacks the text of {entry['name']}: no {source}", file=sys.stderr)
        chapters.append("\n".join(lines))
    build.write("licences.txt", f"\n\n{'=' * 80}\n\n".join(chapters) + "\n")
