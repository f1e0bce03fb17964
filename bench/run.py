#!/usr/bin/env python3
"""Plays the scenes of README.md in our engine and in its peers, and prints the medians as one table."""
import argparse
import os
import shutil
import statistics
import subprocess
import sys
import tempfile
import time
from collections import defaultdict
from pathlib import Path

HERE = Path(__file__).resolve().parent
BUILD = HERE.parent / "build/release"
PACKAGES = ["godot3-runner", "love", "xvfb", "xauth", "fonts-dejavu-core"]
PROGRAMS = {
    "brimvale": [BUILD / "scene_bench"],
    "godot": ["godot3-runner", "--path", HERE / "peers/godot", "--fixed-fps", "60", "--audio-driver", "Dummy"],
    "love": ["love", HERE / "peers/love"],
}
MODES = ["draw", "small", "sim"]
SCENES = {"sprites": MODES, "skeletons": MODES, "ui": MODES, "tree": ["sim"], "start": ["draw"]}


def install_peers():
    if subprocess.run(["dpkg", "-s", *PACKAGES], capture_output=True).returncode == 0:
        return
    as_root = [] if os.geteuid() == 0 else ["sudo"]
    subprocess.run([*as_root, "apt-get", "update", "-qq"], check=True)
    subprocess.run([*as_root, "apt-get", "install", "-qq", "-y", "--no-install-recommends", *PACKAGES], check=True)


def play(program, scene, mode, art):
    """The lines that one run prints: (row, values)."""
    settings = {
        "SCENE": scene, "MODE": mode, "FRAMES": "3000" if mode == "sim" and scene != "tree" else "300", "ART": art,
        "FONT": "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf", "ALSOFT_DRIVERS": "null", "LC_ALL": "C.UTF-8",
        "STARTED_MS": str(time.time_ns() // 1_000_000),
    }
    # The main thread draws, too: processor time then depends least on what else the machine does.
    done = subprocess.run(PROGRAMS[program], env={"LP_NUM_THREADS": "0", **os.environ, **settings},
                          capture_output=True, text=True, timeout=300)
    lines = [line.split() for line in done.stdout.splitlines() if " peer=" in line]
    if not lines:
        sys.exit(f"{program} gave no result for {scene} {mode}:\n{done.stderr[-2000:]}")
    return [(row, dict(field.split("=") for field in fields)) for row, *fields in lines]


def print_table(results, programs):
    def median(runs, key, width, digits):
        values = [float(run[key]) for run in runs if key in run]
        return f"{statistics.median(values):{width}.{digits}f}" if values else " " * width

    print(f"{'':16}" + "".join(f"{name:>27}" for name in programs) + f"{'ours, a frame':>21}")
    print(f"{'':16}" + f"{'cpu ms':>12}{'ms':>10}{'MB':>5}" * len(programs) + f"{'calls':>8}{'allocations':>13}")
    for row, runs in results.items():
        cells = [median(runs[name], "cpu_ms_per_frame", 12, 3) + median(runs[name], "ms_per_frame", 10, 3) +
                 median(runs[name], "peak_mb", 5, 0) for name in programs]
        counts = median(runs["brimvale"], "calls", 8, 0) + median(runs["brimvale"], "allocations", 13, 2)
        print(f"{row:16}{''.join(cells)}{counts}".rstrip())


def main():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("--scenes", nargs="+", choices=SCENES, default=list(SCENES))
    parser.add_argument("--modes", nargs="+", choices=MODES, default=MODES)
    parser.add_argument("--programs", nargs="+", choices=PROGRAMS, default=list(PROGRAMS))
    parser.add_argument("--rounds", type=int, default=3)
    options = parser.parse_args()

    if "BENCH_DISPLAY" not in os.environ:
        install_peers()
        subprocess.run(["ninja", "-C", BUILD, "scene_bench"], check=True)
        os.environ["BENCH_DISPLAY"] = "1"
        os.execvp("xvfb-run", ["xvfb-run", "-a", "-s", "-screen 0 1280x720x24", sys.executable, *sys.argv])

    results = defaultdict(lambda: defaultdict(list))
    with tempfile.TemporaryDirectory() as art:
        subprocess.run([sys.executable, HERE / "peers/atlas.py", art], check=True)
        shutil.copy(HERE / "peers/parts.txt", art)
        for turn in range(1, options.rounds + 1):
            for scene in options.scenes:
                for mode in (mode for mode in SCENES[scene] if mode in options.modes or len(SCENES[scene]) == 1):
                    for program in options.programs:
                        for row, values in play(program, scene, mode, art):
                            results[row][program].append(values)
            print(f"round {turn} of {options.rounds}, load {os.getloadavg()[0]:.1f} on {os.cpu_count()} cores",
                  file=sys.stderr)
    print_table(results, options.programs)


if __name__ == "__main__":
    main()
