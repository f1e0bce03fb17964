"""What players collect, and other things that are shown alone."""
import importlib
import os
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path


def pictures(wanted):
    from brushes import document
    from things.volume import SIDE, THINGS, fitted, outlines
    for file in sorted(Path(__file__).parent.glob("[a-z]*.py")):
        importlib.import_module(f"things.{file.stem}")
    drawn = [(file, "\n".join(draw())) for name, draw in THINGS.items() if wanted(file := f"pictures/thing/{name}.svg")]

    def finished(some):
        return [(file, document(0, 0, SIDE, SIDE, [fitted(shapes, outline)]))
                for (file, shapes), outline in zip(some, outlines([shapes for _, shapes in some]))]
    with ThreadPoolExecutor(os.cpu_count()) as workers:
        for done in workers.map(finished, (drawn[first:first + 20] for first in range(0, len(drawn), 20))):
            yield from done
