#!/usr/bin/python3
"""Makes everything that the game loads but nobody writes by hand: picture pages, fonts, sounds, packed tables.

  build_assets.py [STEP...]     the steps are the files of pipeline/steps; none named: all
"""
import sys
from pathlib import Path

sys.dont_write_bytecode = True

from pipeline.build import BuildError, run_steps

if __name__ == "__main__":
    root = Path(__file__).resolve().parents[1]
    try:
        run_steps(root, root / "build/assets", sys.argv[1:])
    except BuildError as error:
        sys.exit(f"assets: {error}")
