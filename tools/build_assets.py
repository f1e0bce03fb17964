#!/usr/bin/python3
"""Makes everything that the game loads but nobody writes by hand: picture pages, fonts, sounds, packed tables.

  build_assets.py [STEP...]     the steps are the files of pipeline/steps; none named: all
"""
import sys
from pathlib import Path

sys.dont_write_bytecode = True

from pipeline.build import BuildError, place_of, run_steps

if __name__ == "__main__":
    root = Path(__file__).resolve().parents[1]
    try:
        run_steps(root, root / "build/assets", sys.argv[1:])
    except BuildError as error:
        sys.exit(f"{place_of(root, str(error)) or 'assets'}: {error}")
    except KeyError as error:
        # A name in an asset that leads nowhere. Any other is the pipeline's own fault.
        if not (place := place_of(root, f'"{error.args[0]}"')):
            raise
        sys.exit(f'{place}: there is no "{error.args[0]}"')
