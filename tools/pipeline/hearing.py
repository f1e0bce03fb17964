"""How loud a sound is to somebody who plays, in LUFS."""
import numpy

from pipeline.audio.loudness import weighting
from pipeline.audio.midi import RATE
from pipeline.build import run

# Where a phone's loudspeaker begins.
PHONE = ["highpass", 400, "highpass", 400]
HEADROOM = 12


def moments(path, *shape):
    """Each 400 ms of a file, a tenth of a second apart, after the sox effects of `shape`."""
    raw = run("sox", "-V1", path, "-t", "f32", "-r", RATE, "-c", 2, "-",
              "pad", 0, 0.4, "gain", -HEADROOM, *shape, *weighting())
    samples, step = numpy.frombuffer(raw, numpy.float32).astype(float), RATE // 10 * 2
    tenths = 2 * (samples[:len(samples) // step * step].reshape(-1, step) ** 2).mean(1)
    return HEADROOM - 0.691 + 10 * numpy.log10(numpy.convolve(tenths, [0.25] * 4, "valid") + 1e-10)
