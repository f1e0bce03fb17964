"""Effects and ambients: layers of played notes and of synthesis, mixed and brought to one level."""
import os
import re

from pipeline.audio.loudness import loudness
from pipeline.audio.midi import RATE, play, write_midi
from pipeline.build import BuildError, run

AMBIENT_LUFS, EFFECT_PEAK = -24.0, -3.0
NOTE = re.compile(r"(?:([A-G])(#|b)?(\d)|(\d+))(?:@(\d+))?(?:!(\d+))?(?:~(\d+))?$")


def figure(text):
    """The notes of a layer: pitch@start!force~length, times in ms; C4 is middle C."""
    notes = []
    for word in text.split():
        found = NOTE.match(word)
        if not found:
            raise BuildError(f"no note: {word}")
        letter, sharp, octave, key, start, force, length = found.groups()
        step = "C D EF G A B".index(letter) + {"#": 1, "b": -1, None: 0}[sharp] if letter else 0
        pitch = int(key) if key else step + 12 * int(octave) + 12
        notes.append((int(start or 0), pitch, int(force or 100), int(length or 250)))
    return notes


def record(figures, instruments, work):
    """Plays all figures in one go, each in its own stretch of time; mono float files by figure."""
    events, at, cuts = [], 100, {}
    for text in figures:
        name, _, notes = text.partition(" ")
        if name not in instruments:
            raise BuildError(f"no instrument: {name}")
        bank, program = instruments[name]
        channel = 9 if bank == 128 else 0
        events += [(at - 50, bytes([0xB0 | channel, 0, 0 if channel else bank])),
                   (at - 49, bytes([0xC0 | channel, program])),
                   (at - 48, bytes([0xB0 | channel, 91, 14])), (at - 48, bytes([0xB0 | channel, 7, 110]))]
        last = 0
        for start, pitch, force, length in figure(notes):
            events += [(at + start, bytes([0x90 | channel, pitch, force])),
                       (at + start + length, bytes([0x80 | channel, pitch, 0]))]
            last = max(last, start + length)
        cuts[text] = at, at + last + 2500
        at += last + 3000
    midi = os.path.join(work, "figures")
    write_midi(midi + ".mid", 500, [events], at)      # 500 ticks to a quarter of 0.5 s: a tick is 1 ms
    samples = play(midi + ".mid")
    files = {}
    for text, (start, stop) in cuts.items():
        files[text] = os.path.join(work, f"figure{len(files)}.f32")
        samples[start * RATE // 1000:stop * RATE // 1000].sum(1).tofile(files[text])
    return files


def layers(recipe):
    """What each layer plays (a figure, or none for synthesis), the sox effects that shape it, its share."""
    for layer in recipe:
        share, rest = re.match(r"(?:([\d.]+) )?(.*)", layer).groups()
        source, _, shape = rest.partition("|")
        isMade = rest.startswith("synth ")
        yield None if isMade else source.strip(), (rest if isMade else shape).split(), share or 1


def mix(recipe, figures, base, out, *shape):
    """Brings every layer to full level and mixes them by their shares."""
    parts = []
    for source, own, share in layers(recipe):
        file = f"{base}.{len(parts)}.wav"
        given = ["-t", "f32", "-r", RATE, "-c", 1, figures[source]] if source else ["-n", "-r", RATE, "-c", 1]
        run("sox", "-R", "-V1", *given, "-b", 32, file, *own, "norm", -1)
        parts += ["-v", float(share) / 2, file]
    run("sox", "-R", "-V1", *(["-m"] if len(parts) > 3 else []), *parts, *out, *shape)


def effect(recipe, figures, base, out, length):
    """One effect without silence around it; a given length is kept to the sample, for clips that time a beat."""
    exact = ["pad", 0, length, "trim", 0, length] if length else []
    mix(recipe, figures, base, ["-b", 16, out], "highpass", 30, "silence", 1, 0.001, "0.4%", "reverse",
        "silence", 1, 0.005, "0.2%", "fade", "t", 0.02, "reverse", "fade", "t", 0.0005, *exact, "norm", EFFECT_PEAK)


def ambience(recipe, figures, base, out, seconds):
    """A loop whose end melts into its beginning."""
    melt = min(3, seconds / 2)
    whole, first, rest, loop = (f"{base}.{name}.wav" for name in ("whole", "first", "rest", "loop"))
    mix(recipe, figures, base, ["-b", 32, whole])
    run("sox", "-V1", whole, first, "trim", 0, seconds, "fade", "q", melt)
    run("sox", "-V1", whole, rest, "trim", seconds, melt, "fade", "q", 0, melt, melt)
    run("sox", "-V1", "-m", "-v", 1, first, "-v", 1, rest, loop)
    run("sox", "-R", "-V1", loop, "-b", 16, out, "vol", f"{AMBIENT_LUFS - loudness(loop):.2f}dB")


def sound(entry, instruments, out, work):
    played = list(dict.fromkeys(source for source, *_ in layers(entry["layers"]) if source))
    figures = record(played, instruments, work) if played else {}
    shape, extent = (ambience, entry["loop"]) if "loop" in entry else (effect, entry.get("length"))
    shape(entry["layers"], figures, f"{work}/layer", f"{out}/sound.flac", extent)
