"""How loud a file is to the ear."""
import math

import numpy

from pipeline.audio.midi import RATE
from pipeline.build import run


def weighting():
    """The two filters of ITU-R BS.1770 as arguments for sox."""
    k, q, high = math.tan(math.pi * 1681.97445 / RATE), 0.70717524, 10 ** (3.99984385 / 20)
    mid, a0 = high ** 0.49966677, 1 + k / q + k * k
    shelf = [high + mid * k / q + k * k, 2 * (k * k - high), high - mid * k / q + k * k,
             a0, 2 * (k * k - 1), 1 - k / q + k * k]
    k, q = math.tan(math.pi * 38.13547 / RATE), 0.50032704
    return ["biquad", *shelf, "biquad", 1, -2, 1, 1 + k / q + k * k, 2 * (k * k - 1), 1 - k / q + k * k]


def loudness(path, *form):
    """Integrated loudness in LUFS with both gates of the recommendation."""
    raw = run("sox", "-V1", *form, path, "-t", "f32", "-c", 2, "-", "pad", 0, 0.4, "gain", -12, *weighting())
    samples, step = numpy.frombuffer(raw, numpy.float32).astype(float), RATE // 10 * 2
    tenths = 2 * (samples[:len(samples) // step * step].reshape(-1, step) ** 2).mean(1)
    blocks = numpy.convolve(tenths, [0.25] * 4, "valid")
    blocks = blocks[blocks > 10 ** ((-70 - 12 + 0.691) / 10)]
    if not len(blocks):
        return -99.0
    return -0.691 + 12 + 10 * math.log10(blocks[blocks > blocks.mean() / 10].mean())
