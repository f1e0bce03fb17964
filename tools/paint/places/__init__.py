"""The layers of places, and what stands in them."""
import importlib
from pathlib import Path


def pictures(wanted):
    from places.land import PLACES
    for file in sorted(Path(__file__).parent.glob("[a-z]*.py")):
        importlib.import_module(f"places.{file.stem}")
    for paints in PLACES.values():
        for paint in paints:
            for layer in paint():
                for file, content in layer.pictures():
                    yield f"places/{file}", content
