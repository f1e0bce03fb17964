"""Finds room for pieces of pictures on square pages, and paints the pages."""
import itertools

import numpy
import zstandard
from PIL import Image

SIDE = 1024
LEVELS = 3
BORDER = 4  # one pixel of the smallest level
LARGEST = SIDE - 2 * BORDER
# The game unpacks a page in strips, and has to keep a window's worth of it: 1 MB.
COMPRESSION = zstandard.ZstdCompressionParameters.from_level(18, window_log=20)


def cell(pixels):
    return -(-pixels // BORDER) * BORDER + 2 * BORDER


class Page:
    """A piece is (file, x, y, width, height). The page keeps the largest rectangles that are still free."""

    def __init__(self):
        self.free = [(0, 0, SIDE, SIDE)]
        self.places = {}

    def with_all(self, pieces):
        """A copy that holds these too; None if there is no room for all of them."""
        twin = Page()
        twin.free, twin.places = self.free, dict(self.places)
        return twin if all(piece in twin.places or twin.add(piece) for piece in pieces) else None

    def add(self, piece):
        width, height = cell(piece[3]), cell(piece[4])
        fits = [(top, left) for left, top, right, bottom in self.free
                if right - left >= width and bottom - top >= height]
        if not fits:
            return False
        y, x = min(fits)
        self.places[piece] = x + BORDER, y + BORDER
        self._take(x, y, x + width, y + height)
        return True

    def _take(self, x0, y0, x1, y1):
        kept, cut = [], set()
        for left, top, right, bottom in self.free:
            if x0 >= right or x1 <= left or y0 >= bottom or y1 <= top:
                kept.append((left, top, right, bottom))
            else:
                cut |= {(left, top, x0, bottom), (x1, top, right, bottom),
                        (left, top, right, y0), (left, y1, right, bottom)}
        cut = [r for r in cut if r[2] - r[0] > 2 * BORDER and r[3] - r[1] > 2 * BORDER]
        self.free = kept + [r for r in cut if not any(
            o != r and o[0] <= r[0] and o[1] <= r[1] and o[2] >= r[2] and o[3] >= r[3] for o in kept + cut)]

    def paint(self):
        """The largest level, premultiplied and compressed."""
        pixels = numpy.zeros((SIDE, SIDE, 4), numpy.uint8)
        for file, pieces in itertools.groupby(sorted(self.places), lambda piece: piece[0]):
            # A tile's border shows its real neighbours; only at the picture's own edge is the edge repeated.
            pixels_of_file = Image.open(file).convert("RGBA").convert("RGBa")
            source = numpy.pad(pixels_of_file, ((BORDER, 2 * BORDER),) * 2 + ((0, 0),), "edge")
            for piece in pieces:
                _, left, top, width, height = piece
                x, y = (at - BORDER for at in self.places[piece])
                pixels[y:y + cell(height), x:x + cell(width)] = source[top:top + cell(height), left:left + cell(width)]
        return zstandard.ZstdCompressor(compression_params=COMPRESSION).compress(pixels.tobytes())


# Tall pieces first, or those with the longest side: now the one, now the other saves a page.
ORDERS = [lambda piece: (-piece[4], -piece[3]), lambda piece: (-max(piece[3:]), -min(piece[3:]))]


def spread(pieces):
    """Fills pages of their own."""
    filled = []
    for piece in pieces:
        if not any(page.add(piece) for page in filled):
            filled.append(Page())
            filled[-1].add(piece)
    return filled


def pack(groups):
    """{group: pieces} -> [Page], {(group, piece): page's number}.

    A group lies on as few pages as it can. Small groups of one family ("cast/…") fill a page together, but none is
    split for that: showing it would then load two."""
    pages, numbers, family_begins = [], {}, {}
    for group in sorted(groups):
        orders = [sorted(dict.fromkeys(groups[group]), key=order) for order in ORDERS]
        of_family = range(family_begins.setdefault(group.partition("/")[0], len(pages)), len(pages))
        filled = ((number, page) for number in reversed(of_family) for pieces in orders
                  if (page := pages[number].with_all(pieces)))
        number, shared = next(filled, (0, None))
        if shared:
            pages[number] = shared
            numbers.update({(group, piece): number for piece in orders[0]})
            continue
        own = min(map(spread, orders), key=len)
        numbers.update({(group, piece): number for number, page in enumerate(own, len(pages)) for piece in page.places})
        pages += own
    return pages, numbers
