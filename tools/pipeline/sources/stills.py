"""The illustrations of assets/places/stills.json."""
from pipeline.build import BuildError
from pipeline.picture import Picture
from pipeline.scenery import FOLDER, Library, inner
from pipeline.sources import cast

INPUTS = [f"{FOLDER}/**/*", *cast.INPUTS]
WIDTH = 896  # pixels: two fit on a page
WHOLE_FRAME = [-640, 0, 1280, 720]
GROUND = 580
FIGURE_SCALE = 0.95
SHADOW = '<ellipse rx="62" ry="11" fill="#5A2440" opacity="0.18"/>'


def pictures(build):
    from pipeline.compose import Still, placed
    library = Library(build)
    figures = {figure.name: figure for figure in cast.figures(build)}

    def drawn(entry, prefix):
        if "figure" not in entry:
            layer, = library.plain(entry, "stills.json")
            return placed(layer, layer["x"], inner(library.svg(layer["art"]), prefix))
        if entry["figure"] not in figures:
            raise BuildError(f'{FOLDER}/stills.json: no figure "{entry["figure"]}"')
        figure = figures[entry["figure"]]
        scale = FIGURE_SCALE * entry.get("scale", 1)
        body = figure.still(2 * scale, entry.get("pose", "Pose_A"), entry.get("face"))
        return placed({"y": GROUND, **entry, "scale": scale}, entry["x"], SHADOW + body)

    for name, view in build.json(f"{FOLDER}/stills.json").items():
        box = view.get("box", WHOLE_FRAME)
        standing = "".join(drawn(entry, f"c{index}_") for index, entry in enumerate(view.get("cast", [])))
        svg = Still(library, box, view.get("light", "day")).svg(library.place(view["place"]), standing)
        yield Picture(name, svg=svg, group=name, density=view.get("width", WIDTH) / box[2])
