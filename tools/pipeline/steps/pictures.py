"""Gathers the pictures of all sources, draws them and writes pages and index (docs/pictures.md)."""
import collections
import sys

from pipeline.build import HERE, BuildError, modules, place_of
from pipeline.cache import digest, program
from pipeline.picture import Alias

SOURCES = modules("sources")
INPUTS = [pattern for source in SOURCES.values() for pattern in source.INPUTS]


def watch(build):
    return [source.watch(build) for source in SOURCES.values() if hasattr(source, "watch")]


def run(build):
    write(build, [entry for source in SOURCES.values() for entry in source.pictures(build)])


def write(build, declared):
    # Imported late: the libraries behind them take longer to load than a build with nothing to do takes in all.
    from pipeline import pages
    from pipeline.render import render

    def drawn(picture):
        try:
            result = render(build, picture)
            if any(max(piece[2:]) > pages.LARGEST for piece in result.pieces):
                raise BuildError(f"{result.pixels} pixels are more than a page holds: lower its density or set tiles")
            return result
        except BuildError as error:
            raise BuildError(f'picture "{picture.name}": {error}') from None

    if twice := [name for name, count in collections.Counter(entry.name for entry in declared).items() if count > 1]:
        raise BuildError(f"pictures declared twice: {', '.join(twice)}")
    pictures = [entry for entry in declared if not isinstance(entry, Alias)]
    results = build.parallel(drawn, pictures)

    for picture, result in zip(pictures, results):
        if result.cut:
            say(build, f'picture "{picture.name}" is cut off at the {" and the ".join(result.cut)}: widen its viewBox')

    groups = collections.defaultdict(list)
    for picture, result in zip(pictures, results):
        groups[picture.group] += [(result.file, *piece) for piece in result.pieces]
    packed, numbers = pages.pack(groups)
    code = program(HERE / "pages.py")

    def painted(page):
        key = digest(code, [(piece[0].name, piece[1:], at) for piece, at in page.places.items()])
        return build.cache.get("pages", key, lambda path: path.write_bytes(page.paint()))

    lines = [f"pages\t{pages.SIDE}\t{pages.LEVELS}\t{len(packed)}"]
    files = build.parallel(painted, packed)
    lines += [f"pictures/{file.name}.page" for file in files]
    for file in set(files):
        build.link(f"pictures/{file.name}.page", file)

    entries = {}
    for picture, result in zip(pictures, results):
        entries[picture.name] = {}
        for index, piece in enumerate(result.pieces):
            number = numbers[picture.group, (result.file, *piece)]
            place = packed[number].places[result.file, *piece]
            fields = (number, *place, *piece[2:], *in_units(picture, result, piece))
            entries[picture.name][f"@{index}" if picture.tiles else ""] = "\t".join(f"{field:.7g}" for field in fields)
    aliases = {entry.name: entry.other for entry in declared if isinstance(entry, Alias)}
    for name in sorted(entry.name for entry in declared):
        lines += [f"{name}{suffix}\t{fields}" for suffix, fields in entries[resolve(name, aliases, entries)].items()]
    build.write("pictures/index.txt", "\n".join(lines) + "\n")


def say(build, warning):
    print(f"{place_of(build.root, warning) or 'assets'}: {warning}", file=sys.stderr, flush=True)


def in_units(picture, result, piece):
    """Size, pivot, bleed and slice of one piece."""
    left, top, width, height = result.box
    across, down = width / result.pixels[0], height / result.pixels[1]
    pivot = (-left, -top) if picture.pivot == "origin" else (picture.pivot[0] * width, picture.pivot[1] * height)
    return (piece[2] * across, piece[3] * down, pivot[0] - piece[0] * across, pivot[1] - piece[1] * down,
            picture.bleed, *picture.slice)


def resolve(name, aliases, pictures):
    way = [name]
    while way[-1] not in pictures:
        if way[-1] not in aliases or aliases[way[-1]] in way:
            raise BuildError(f"no picture at the end of {' -> '.join(way)}")
        way.append(aliases[way[-1]])
    return way[-1]
