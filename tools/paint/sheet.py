"""Pictures side by side, to look at."""
import io
import math
import subprocess
from concurrent.futures import ThreadPoolExecutor

from PIL import Image, ImageDraw, ImageFont

from light import filters

CELL, LABEL, GAP = 320, 20, 12


def rendered(content):
    content = content.replace("<defs>", "<defs>" + "".join(filters()), 1)
    command = ["rsvg-convert", "--keep-aspect-ratio", "-w", str(CELL), "-h", str(CELL)]
    return Image.open(io.BytesIO(subprocess.run(command, input=content.encode(), capture_output=True,
                                                check=True).stdout))


def sheet(pictures):
    """`pictures` are SVG by name."""
    columns = math.ceil(math.sqrt(len(pictures) * 1.5))
    rows = math.ceil(len(pictures) / columns)
    whole = Image.new("RGB", (columns * (CELL + GAP) + GAP, rows * (CELL + LABEL + GAP) + GAP), "#c9d6c0")
    pen, font = ImageDraw.Draw(whole), ImageFont.load_default()
    with ThreadPoolExecutor() as workers:
        for i, (name, picture) in enumerate(zip(pictures, workers.map(rendered, pictures.values()))):
            x, y = GAP + i % columns * (CELL + GAP), GAP + i // columns * (CELL + LABEL + GAP)
            whole.paste(picture, (x + (CELL - picture.width) // 2, y + CELL - picture.height), picture.convert("RGBA"))
            pen.text((x, y + CELL + 3), name.rpartition("/")[2].removesuffix(".svg"), "#3f2458", font)
    return whole
