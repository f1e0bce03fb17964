"""The picture pipeline, on small drawings in a folder and a cache of their own; and the look of JSON."""
import contextlib
import io
import itertools
import random
import sys
import tempfile
import time
import types
import unittest
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

sys.dont_write_bytecode = True
sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools"))

import numpy
import zstandard

from format_json import formatted
from pipeline import pages
from pipeline.build import Build, BuildError, place_of, run_step
from pipeline.cache import Cache
from pipeline.picture import Alias, Picture
from pipeline.steps import pictures


def drawing(box, body='<rect x="-999" y="-999" width="9999" height="9999" fill="red" opacity="0.5"/>'):
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{box}">{body}</svg>'


class Pipeline(unittest.TestCase):
    def setUp(self):
        self.root = Path(self.enterContext(tempfile.TemporaryDirectory()))
        self.build = Build(self.root, self.root / "out", Cache(self.root / "cache"))

    def packed(self, *declared):
        """{name: (its pixels with one of border, the fields in units)}, read back as the game would."""
        pictures.write(self.build, declared)
        lines = [line.split("\t") for line in (self.root / "out/pictures/index.txt").read_text().splitlines()]
        side, count = int(lines[0][1]), int(lines[0][3])
        unpacked = [zstandard.decompress((self.root / "out" / line[0]).read_bytes(), side * side * 4)
                    for line in lines[1:1 + count]]
        files = [numpy.frombuffer(page, numpy.uint8).reshape(side, side, 4) for page in unpacked]
        return {name: (files[page][y - 1:y + h + 1, x - 1:x + w + 1], [float(field) for field in fields[5:]])
                for name, *fields in lines[1 + count:] for page, x, y, w, h in [map(int, fields[:5])]}

    def test_a_picture_is_stored_premultiplied_with_its_edge_repeated_and_its_origin_as_pivot(self):
        drawn = Picture("a", svg=drawing("-5 -18 20 20"), density=2, pivot="origin", bleed=3, slice=(1, 2, 3, 4))
        index = self.packed(drawn, Alias("b", "a"))
        pixels, units = index["b"]
        self.assertEqual(pixels.shape, (42, 42, 4))
        self.assertTrue((pixels == (128, 0, 0, 128)).all())
        self.assertEqual(units, [20, 20, 5, 18, 3, 1, 2, 3, 4])

    def test_tiles_make_the_whole_and_leave_out_what_is_clear(self):
        bar = drawing("-100 0 2000 600", '<rect x="101" y="243" width="1300" height="30"/>')
        index = self.packed(Picture("wide", svg=bar, density=1, pivot="origin", tiles=True))
        whole = numpy.zeros((600, 1900), int)
        for pixels, (width, height, pivot_x, pivot_y, *_) in index.values():
            whole[int(-pivot_y):int(height - pivot_y), int(-pivot_x):int(width - pivot_x)] += pixels[1:-1, 1:-1, 3]
        self.assertTrue((whole[243:273, 101:1401] == 255).all())
        self.assertEqual(whole.sum(), 1300 * 30 * 255)
        self.assertLess(sum(units[0] * units[1] for _, units in index.values()), 1300 * 45)

    def test_a_trimmed_picture_loses_only_clear_pixels_and_stays_where_it_was(self):
        dot = drawing("-100 -100 200 200", '<rect x="21" y="-50" width="10" height="6"/>')
        index = self.packed(Picture("dot", svg=dot, density=1, pivot="origin", trim=True),
                            Picture("nothing", svg=drawing("0 0 90 90", ""), trim=True))
        pixels, (width, height, pivot_x, pivot_y, *_) = index["dot"]
        rows, columns = numpy.nonzero(pixels[1:-1, 1:-1, 3])
        self.assertEqual((columns.min() - pivot_x, rows.min() - pivot_y, len(rows)), (21, -50, 60))
        self.assertLess(width * height, 300)
        self.assertFalse(index["nothing"][0].any())

    def test_a_mistake_is_told_with_the_line_of_the_name_that_leads_nowhere(self):
        figures = self.root / "assets/cast/cats.json"
        figures.parent.mkdir(parents=True)
        figures.write_text('{"cat": {"body": "pet"},\n "tabby": {"like": "cat"},\n "tom": {"like": "tabbi"}}')
        self.assertEqual(place_of(self.root, 'there is no "tabbi"'), "assets/cast/cats.json:3")
        self.assertIsNone(place_of(self.root, 'assets/cast/cats.json:2: there is no "cat"'))

    def test_mistakes_name_the_picture(self):
        small = drawing("0 0 8 8")
        for declared, said in [([Picture("a", svg=small), Picture("a", svg=small)], "twice: a"),
                               ([Alias("a", "b"), Alias("b", "a")], "a -> b"),
                               ([Alias("a", "gone")], "a -> gone"),
                               ([Picture("a", svg=small[:-9])], '"a": rsvg-convert'),
                               ([Picture("a", svg="<svg/>")], '"a": the drawing needs a viewBox'),
                               ([Picture("a", svg=drawing("0 0 900 8"))], '"a".*more than a page')]:
            with self.subTest(said), self.assertRaisesRegex(BuildError, said):
                self.packed(*declared)

    def test_a_thing_that_its_box_cuts_off_is_told_and_a_backdrop_is_not(self):
        told = io.StringIO()
        with contextlib.redirect_stderr(told):
            self.packed(Picture("leek", svg=drawing("0 0 90 90", '<rect x="50" y="20" width="60" height="20"/>')),
                        Picture("whole", svg=drawing("0 0 90 90", '<rect x="50" y="20" width="40" height="20"/>')),
                        Picture("rail", svg=drawing("0 0 90 90", '<rect x="-9" y="20" width="120" height="20"/>')),
                        Picture("sky", svg=drawing("0 0 90 90")))
        self.assertEqual(told.getvalue(), 'assets: picture "leek" is cut off at the right: widen its viewBox\n')

    def test_pieces_and_their_borders_never_overlap_or_leave_the_page(self):
        chance = random.Random(1)
        def piece(name):
            return name, 0, 0, chance.randint(1, 400), chance.randint(1, 300)
        groups = {f"family/{g}": [piece(f"{g}.{n}") for n in range(size)]
                  for g, size in enumerate([3, 60, 2, 4, 30])}
        packed, numbers = pages.pack(groups)
        for group, pieces in groups.items():
            self.assertTrue(all(piece in packed[numbers[group, piece]].places for piece in pieces))
        for page in packed:
            boxes = [(x - 4, y - 4, x + piece[3] + 4, y + piece[4] + 4) for piece, (x, y) in page.places.items()]
            self.assertTrue(all(0 <= edge <= pages.SIDE for box in boxes for edge in box))
            for a, b in itertools.combinations(boxes, 2):
                self.assertTrue(a[2] <= b[0] or b[2] <= a[0] or a[3] <= b[1] or b[3] <= a[1], (a, b))

    def test_what_many_ask_for_at_once_is_made_once(self):
        made = []

        def make(path):
            made.append(path)
            time.sleep(0.05)
            path.write_text("whole")

        with ThreadPoolExecutor(6) as pool:
            seen = list(pool.map(lambda _: Cache(self.root / "cache").get("kind", "key", make).read_text(), range(6)))
        self.assertEqual((len(made), set(seen)), (1, {"whole"}))

    def test_a_step_runs_only_when_it_must_and_its_old_outputs_go(self):
        step = types.SimpleNamespace(INPUTS=["*.txt"], run=lambda build: build.write(build.text("name.txt"), ""))

        def ran():
            return run_step(Build(self.root, self.root / "out", self.build.cache), "step", step)

        (self.root / "name.txt").write_text("first")
        self.assertEqual([ran(), ran()], [True, False])
        (self.root / "out/first").unlink()
        self.assertTrue(ran())
        (self.root / "name.txt").write_text("another")
        self.assertTrue(ran())
        self.assertEqual([file.name for file in (self.root / "out").glob("[!.]*")], ["another"])


class Format(unittest.TestCase):
    def test_a_slip_is_told_and_nothing_of_it_is_lost(self):
        for text, told in (('{"a" 1}', "line 1: 1 instead of :"),
                           ('{"a": 1,\n "b": 2 "c": 3}', 'line 2: "c" instead of ,'),
                           ('{"a":', "line 1: the end instead of"), ('{"a": 1]', "line 1: ] instead of")):
            with self.assertRaisesRegex(ValueError, told):
                formatted(text)
        self.assertEqual(formatted('{"a":1, // why\n"b":[2,],}'), '{\n  "a": 1, // why\n  "b": [2]\n}\n')


if __name__ == "__main__":
    unittest.main()
