"""Plays a score into intro.flac and loop.flac.

A tune has two parts: X:1 plays once, X:2 repeats. What still rings when a loop ends is added to its own
beginning. That is wrong for the first time round, so the intro file also holds the first bars of the loop,
and the loop file starts after them: there, both sound the same and no joint can be heard.
"""
import math
import random
import re

import numpy

from pipeline.audio.loudness import loudness
from pipeline.audio.midi import FLOATS, RATE, play, read_midi, write_midi
from pipeline.build import BuildError, run

LUFS = -18.0
TAIL = 4.0                   # seconds that the last notes and the room may ring
PLUCKED = {24, 25, 46}       # programs whose chords are strummed: ukulele and guitar, mandolin, harp
SLOW = {42: 25, 48: 45, 49: 60, 52: 40, 72: 25, 73: 25}     # ms until strings, choir and flutes speak: they start early
HEAD_START = 60              # ms before the first beat, for them
PARTS = {"intro": 1, "loop": 2}
# Small loudspeakers first: no rumble, a little air, and peaks held so that quiet tunes stay near.
MASTER = ["norm", -1, "highpass", 45, "bass", -1.5, 110, "treble", 3, 4500,
          "compand", "0.001,0.2", "6:-60,-60,-16,-16,0,-10", 0, -60, 0.003]


def perform(score, swing):
    """Gives the even score a player's hand, the same one every time.

    Returns ticks per quarter, the tracks, and the ticks of a bar, of the whole up to its last bar line, of a second.
    """
    quarter, tracks = read_midi(score)
    tempo, bar, last = 500000, 4 * quarter, 0
    for tick, message in tracks[0]:
        if message[:2] == b"\xff\x51":
            tempo = int.from_bytes(message[3:6], "big")
        if message[:2] == b"\xff\x58":
            bar = message[3] * 4 * quarter // 2 ** message[4]
    ms = quarter * 1000 / tempo

    def swung(tick):
        beat, part = divmod(tick / quarter, 1)
        part = part * swing / 0.5 if part < 0.5 else swing + (part - 0.5) * (1 - swing) / 0.5
        return round((beat + part) * quarter)

    for index, events in enumerate(tracks):
        hand, program, together = random.Random(index), 0, {}
        heights = [m[1] for _, m in events if m[0] >> 4 == 9 and m[2]]
        middle = sum(heights) / len(heights) if heights else 0
        for i, (tick, message) in enumerate(events):
            kind, drum = message[0] >> 4, message[0] & 15 == 9
            if kind == 12:
                program = message[1]
            ahead = HEAD_START - (0 if drum else SLOW.get(program, 0))
            if kind == 9 and message[2]:
                last = max(last, tick)
                order = together[tick] = together.get(tick, -1) + 1
                late = ahead + abs(hand.gauss(0, 3)) + (order * 11 if program in PLUCKED and not drum else 0)
                rise = 0 if drum else (message[1] - middle) * 0.5
                force = min(127, max(8, round(message[2] + rise + hand.gauss(0, 4))))
                events[i] = swung(tick) + round(late * ms), bytes([message[0], message[1], force])
            elif kind in (8, 9):
                events[i] = swung(tick) + round(ahead * ms) - 1, message
            elif message[:2] == b"\xff\x2f":
                events[i] = 0, b"\xff\x01\x00"
    return quarter, tracks, bar, (last // bar + 1) * bar, ms * 1000


def overlay(below, above, at):
    """Adds one sound to another, from a frame on."""
    above = above[:len(below) - at]
    below[at:at + len(above)] += above


def record(score, work):
    """Both parts in one go, so that they share one loudness: {part: (sound with its tail, frames)}, seconds a bar."""
    text = score.read_text(encoding="utf-8")
    swing = re.search(r"^%%swing (\d+)", text, re.M)
    at, played, cuts = 0, [], {}
    for part, reference in PARTS.items():
        if not re.search(rf"^X:\s*{reference}\b", text, re.M):
            continue
        said = run("abc2midi", score, reference, "-o", f"{work}/{part}.mid").decode(errors="replace")
        if "rror" in said:
            raise BuildError(said)
        quarter, tracks, bar, length, second = perform(f"{work}/{part}.mid", int(swing[1]) / 100 if swing else 0.5)
        fresh = [(0, bytes([0xB0 | channel, 0, 0])) for channel in range(16) if channel != 9]
        played += [[(at + tick, message) for tick, message in events] for events in [fresh + tracks[0], *tracks[1:]]]
        cuts[part] = round(at / second * RATE), round(length / second * RATE)
        at += length + round(TAIL * second)
    if not cuts:
        raise BuildError("a tune needs X:1, X:2 or both")
    write_midi(f"{work}/whole.mid", quarter, played, at)
    samples = play(f"{work}/whole.mid", *MASTER)

    parts = {part: (samples[start:round(start + length + TAIL * RATE)].copy(), length)
             for part, (start, length) in cuts.items()}
    for sound, _ in parts.values():
        sound[-RATE:] *= numpy.linspace(1, 0, RATE)[:, None]
    return parts, bar / second


def joined(parts, bar_seconds):
    if "loop" not in parts:
        return {"intro": parts["intro"][0]}
    once, length = parts["loop"]
    loop = once[:length].copy()
    overlay(loop, once[length:], 0)
    if "intro" not in parts:
        return {"loop": loop}

    # The intro takes as many bars of the loop as the last notes need to die away.
    head = round(math.ceil(TAIL / bar_seconds) * bar_seconds * RATE) + HEAD_START * RATE // 1000
    start, first = parts["intro"]
    intro = numpy.zeros((first + head, 2), numpy.float32)
    overlay(intro, start, 0)
    overlay(intro, once[:head], first)
    return {"intro": intro, "loop": numpy.roll(loop, -head, 0)}


def tune(score, out, work):
    sounds = joined(*record(score, work))
    for part, samples in sounds.items():
        samples.tofile(f"{work}/{part}.f32")
    gain = LUFS - loudness(f"{work}/{list(sounds)[-1]}.f32", *FLOATS)
    ending = [] if "loop" in sounds else ["reverse", "silence", 1, 0.01, "0.05%", "fade", 0.3, "reverse"]
    for part in sounds:
        run("sox", "-R", "-V1", *FLOATS, f"{work}/{part}.f32", "-b", 16, f"{out}/{part}.flac",
            "vol", f"{gain:.2f}dB", *ending)
