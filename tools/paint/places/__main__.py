"""Paints the layers of places into assets/places.

  python3 tools/paint/places                    all of them
  python3 tools/paint/places town stage_003     only these
"""
import os
import sys

import clinic
import festival
import furniture
import fights
import maps
import parts
import rooms
import sea
import scenes
import town
import towns
from brushes import PLACES

assets = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "..", "assets", "places")
for name in sys.argv[1:] or PLACES:
    for paint in PLACES[name]:
        for layer in paint():
            layer.save(assets)
            print("%-32s %6d bytes" % (layer.file, os.path.getsize(os.path.join(assets, layer.file))))
