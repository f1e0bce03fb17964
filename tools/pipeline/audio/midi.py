"""Reads and writes MIDI files, and plays them on the soundfont."""
import os
import struct

import numpy

from pipeline.build import run

SOUNDFONT = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3"
RATE = 44100
FLOATS = ["-t", "f32", "-r", RATE, "-c", 2]


def number(value):
    out = [value & 127]
    while value := value >> 7:
        out.insert(0, value & 127 | 128)
    return bytes(out)


def read_midi(path):
    """Ticks per quarter and, for each track, its (tick, message) pairs."""
    data = open(path, "rb").read()
    quarter, at, tracks = struct.unpack(">H", data[12:14])[0], 14, []
    while at < len(data):
        end = at + 8 + struct.unpack(">I", data[at + 4:at + 8])[0]
        at, tick, status, events = at + 8, 0, 0, []

        def take():
            nonlocal at
            value = 0
            while True:
                value, at = value << 7 | data[at] & 127, at + 1
                if data[at - 1] < 128:
                    return value

        while at < end:
            tick += take()
            if data[at] >= 128:
                status, at = data[at], at + 1
            if status == 0xFF:
                kind, at = data[at], at + 1
                size = take()
                events.append((tick, bytes([status, kind]) + number(size) + data[at:at + size]))
            else:
                size = take() if status in (0xF0, 0xF7) else 1 if status >> 4 in (12, 13) else 2
                events.append((tick, bytes([status]) + data[at:at + size]))
            at += size
        tracks.append(events)
    return quarter, tracks


def write_midi(path, quarter, tracks, end):
    with open(path, "wb") as out:
        out.write(b"MThd" + struct.pack(">IHHH", 6, 1, len(tracks), quarter))
        for events in tracks:
            body, last = b"", 0
            for tick, message in sorted(events, key=lambda e: e[0]):
                body, last = body + number(tick - last) + message, tick
            body += number(max(0, end - last)) + b"\xff\x2f\x00"
            out.write(b"MTrk" + struct.pack(">I", len(body)) + body)


def play(midi, *shape):
    """The sound of a MIDI file, shaped by sox effects: a row of two floats for each frame."""
    raw = midi + ".raw"
    run("fluidsynth", "-niq", "-F", raw, "-r", RATE, "-T", "raw", "-O", "float", "-g", 0.35,
        "-o", "synth.reverb.room-size=0.55", "-o", "synth.reverb.damp=0.35", "-o", "synth.reverb.width=0.8",
        "-o", "synth.reverb.level=0.7", "-o", "synth.chorus.active=0", "-o", "synth.polyphony=512",
        "-o", "synth.dynamic-sample-loading=1", SOUNDFONT, midi)
    if shape:
        run("sox", "-V1", *FLOATS, raw, *FLOATS, raw + "2", *shape)
        os.replace(raw + "2", raw)
    return numpy.fromfile(raw, numpy.float32).reshape(-1, 2)
