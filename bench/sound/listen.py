#!/usr/bin/python3
"""Plays the game without a screen, records what would be heard, and judges the mix.

  listen.py [NAME...] [--out DIR]   a dozen moments of the game, or some of them
  listen.py FILE.play [--run N]     any play
  listen.py main_092 ...            stories, read at an easy pace

Gives each a WAV file, a list of its sounds and a picture of both, and prints its longest silence and how loud each kind
of sound was: the loudest 400 ms in LUFS, as the game played it, whole and through a phone's loudspeaker.
"""
import argparse
import json
import math
import subprocess
import sys
import tempfile
from collections import Counter, defaultdict, namedtuple
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

import numpy
from PIL import Image, ImageDraw, ImageFont

ROOT = Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / "tools"))
sys.dont_write_bytecode = True

from pipeline.hearing import moments  # noqa: E402

GAME, PLAYS, SAVES = ROOT / "build/release/brimvale", ROOT / "tests/plays", ROOT / "tests/fixtures/saves"
STORIES = ROOT / "assets/text/story"
PARTY = "heroes=hero_000,hero_001,hero_002,hero_003 seed=7"
MOMENTS = {
    "lesson": PLAYS / "lessons/cream.play",
    "busy": (["--fight", f"epilogue_main_003 {PARTY} strength=1.2 auto"], "wait 60"),
    "boss": (["--fight", f"005_boss {PARTY} strength=1 auto"], "wait 60"),
    "victory": (["--fight", f"000_002 {PARTY} strength=3 auto"], "until won 120\nwait 10"),
    "defeat": (["--fight", f"000_001 {PARTY} strength=0.02 auto"], "until ways/defeat 120\nwait 10"),
    "home": (["--save", SAVES / "late.json"], "wait 300"),
    "morning": PLAYS / "outgame/errands.play",
    "reward": PLAYS / "fight/reward.play",
    "draw": PLAYS / "belongings/draws.play",
    "kitchen": PLAYS / "kitchen/day30_en.play",
    "fishing": PLAYS / "fishing/first_visit.play",
    "story": PLAYS / "story/opening.play",
}
SILENT = -55    # LUFS: nobody hears that on a bus
Note = namedtuple("Note", "second turn id clip gain pitch")
Recording = namedtuple("Recording", "name wav notes")


def decibels(share):
    return 20 * math.log10(max(share, 1e-5))


def story(name, work):
    """Switches and commands that read it: each line asks for one tap, 1.5 s after it has been written."""
    (Path(work) / "story.json").write_text(json.dumps(
        {"extends": "prefabs/scenes/story", "story": {"isTestMode": True, "storyID": name}}))
    lines = (STORIES / f"{name}.txt").read_text().count("yield print_and_wait_user_input")
    read = "until talkbox/next 90\nwait 1.5\ntap tapArea\ngone talkbox/next\n"
    return ["--assets", work, "--start", "story", "--save", SAVES / "late.json"], read * lines + "wait 4"


def record(name, out, run):
    scene, wav = MOMENTS.get(name, name), out / f"{Path(name).stem}.wav"
    with tempfile.TemporaryDirectory() as work:
        switches = ["--run", run]
        if (STORIES / f"{name}.txt").exists():
            scene = story(name, work)
        if isinstance(scene, tuple):
            switches, commands = scene[0], scene[1]
            scene = Path(work) / "moment.play"
            scene.write_text(commands)
        done = subprocess.run([GAME, *switches, "--play", scene, "--record", wav, "--shots", f"{work}/shots"],
                              capture_output=True, text=True)
    if done.returncode:
        print(f"{name}: {done.stderr[-1000:]}", file=sys.stderr)
    lines = (line.split("\t") for line in wav.with_suffix(".txt").read_text().splitlines())
    return Recording(name, wav, [Note(float(second), turn, int(id), clip, float(gain), float(pitch))
                                 for second, turn, id, clip, gain, pitch in lines])


def samples_of(wav):
    raw = wav.read_bytes()[44:]
    return numpy.frombuffer(raw[:len(raw) // 4 * 4], numpy.int16).reshape(-1, 2) / 32768


def summary(recording):
    blocks, samples = moments(recording.wav), samples_of(recording.wav)
    heard = 10 ** (blocks[blocks > -70] / 10)
    loudness = 10 * math.log10(heard[heard > heard.mean() / 10].mean()) if len(heard) else -99
    silence = longest = 0
    for block in blocks:
        silence = silence + 0.1 if block < SILENT else 0
        longest = max(longest, silence)
    effects = [note.clip for note in recording.notes if note.turn == "start" and note.clip.startswith("sfx/")]
    live = most = 0
    for note in recording.notes:
        live += (note.turn == "start") - (note.turn == "end")
        most = max(most, live)
    often, count = Counter(effects).most_common(1)[0] if effects else ("nothing", 0)
    minutes = len(samples) / 44100 / 60
    offset = abs(samples[:len(samples) // 4410 * 4410].reshape(-1, 4410, 2).mean(1)).max()
    print(f"{Path(recording.name).stem:10}{minutes * 60:6.0f} s{loudness:7.1f} LUFS, "
          f"peak{decibels(abs(samples).max()):6.1f} dB, offset{offset:5.2f}, "
          f"{len(effects) / minutes:4.0f} effects a minute, {most:2} at once, silent for {longest:.0f} s, "
          f"most often {often} ({count / minutes:.0f})")


def table(recordings):
    known = json.loads((ROOT / "build/assets/sound/loudness.json").read_text())["sounds"]
    heard, clips = defaultdict(list), defaultdict(set)
    notes = (note for recording in recordings for note in recording.notes)
    for note in (note for note in notes if note.turn == "start" and note.gain > 0):
        sound = known["sound/" + note.clip]
        heard[sound["kind"]].append([sound[ear] + decibels(note.gain) for ear in ("whole", "phone")])
        clips[sound["kind"]].add(note.clip)
    print(f"\n{'kind':12}{'clips':>6}{'plays':>7}{'whole':>8}{'phone':>8}   softest and loudest on a phone")
    for kind, levels in sorted(heard.items(), key=lambda item: -numpy.median([phone for _, phone in item[1]])):
        whole, phone = numpy.median(levels, 0)
        softest, loudest = min(level[1] for level in levels), max(level[1] for level in levels)
        print(f"{kind:12}{len(clips[kind]):6}{len(levels):7}{whole:8.1f}{phone:8.1f}   {softest:.1f} to {loudest:.1f}")


def plays(notes):
    """(start, second of its end); after a restart of the game the numbers begin anew."""
    sounding, found = {}, []
    for note in notes:
        if note.turn == "start":
            sounding[note.id] = note
        elif note.turn == "end":
            found.append((sounding.pop(note.id), note.second))
    return found


def picture(recording):
    """The wave, and below it a bar for each sound: music and ambience on top, then the effects where there is room."""
    samples, font = samples_of(recording.wav), ImageFont.load_default()
    seconds = len(samples) / 44100
    scale = min(max(1800 / seconds, 12), 60)      # pixels a second
    row, top, width = 11, 170, int(seconds * scale) + 160
    lanes, bars = [], []
    for note, end in sorted(plays(recording.notes), key=lambda play: (play[0].clip.startswith("sfx/"), play[0].second)):
        left, right = note.second * scale, end * scale
        words = f"{note.clip.rsplit('/', 1)[1]} {decibels(note.gain):.0f}"
        lane = next((i for i, free in enumerate(lanes) if free <= left), len(lanes))
        lanes[lane:lane + 1] = [max(right, left + 6 * len(words)) + 4]
        bars.append((lane, left, right, words, note))
    image = Image.new("RGB", (width, top + row * len(lanes) + 20), "#fffaf0")
    draw = ImageDraw.Draw(image)
    for second in range(int(seconds) + 1):
        line = [(second * scale, 0), (second * scale, image.height)]
        draw.line(line, fill="#d8ccb8" if second % 10 == 0 else "#f0e8da")
        if second % 5 == 0:
            draw.text((second * scale + 2, top - 12), str(second), font=font, fill="#8a7a66")
    for x in range(int(seconds * scale)):
        piece = samples[int(x * 44100 / scale):int((x + 1) * 44100 / scale)]
        if len(piece):
            draw.line([(x, 80 - 75 * piece.max()), (x, 80 - 75 * piece.min())], fill="#4a3550")
            strength = 75 * float(numpy.sqrt((piece ** 2).mean()))
            draw.line([(x, 80 - strength), (x, 80 + strength)], fill="#d8785a")
    colors = {"bgm": "#9ac08c", "ambient": "#a8c8d8", "sfx": "#f0b860"}
    for lane, left, right, words, note in bars:
        y = top + row * lane
        draw.rectangle([left, y, max(right, left + 1), y + row - 2], fill=colors[note.clip.split("/")[0]])
        draw.text((left + 1, y - 1), words, font=font, fill="#3a2a40")
    image.save(recording.wav.with_suffix(".png"))


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("names", nargs="*", metavar="NAME", default=list(MOMENTS), help=", ".join(MOMENTS))
    parser.add_argument("--out", type=Path, default=ROOT / "build/sound")
    parser.add_argument("--run", default="1", help="which #! line of a play holds")
    options = parser.parse_args()
    options.out.mkdir(parents=True, exist_ok=True)
    with ThreadPoolExecutor(2) as two:
        recordings = list(two.map(lambda name: record(name, options.out, options.run), options.names))
    for recording in recordings:
        summary(recording)
        picture(recording)
    table(recordings)
    print(f"\nWAV files and pictures: {options.out}")


if __name__ == "__main__":
    main()
