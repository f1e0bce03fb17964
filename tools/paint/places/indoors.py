"""Where stories are told at home and on the train. Each picture is one wall with holes for its windows, drawn around
the frame's middle; what may go (bed, mirror, door, tables) is a piece of its own."""
from brushes import across, ball, down, fall, glow, heart, lit, path, shade, slant
from places.buildings import Piece, shadow
from places.furniture import GOLD
from places.land import Layer, crown, place, tree


def whole(name, top, height, seed):
    """A layer that does not loop: x counts from the frame's middle."""
    return Layer(name + ".svg", 2048, top, height, seed, loop=False)


def opening(x, y, w, h, k):
    """A hole whose sill is at y; its upper corners have the radius k."""
    a = w / 2
    return path("M", x - a, y, "V", y - h + k, "Q", x - a, y - h, x - a + k, y - h, "H", x + a - k,
                "Q", x + a, y - h, x + a, y - h + k, "V", y, "Z")


def frame(l, x, y, w, h, k, colour, width=15):
    for grow, paint in ((width, slant(lit(colour, 0.7), (0.5, colour), shade(colour, 0.2))),
                        (width * 0.42, slant(shade(colour, 0.14), lit(colour, 0.6)))):
        l.shape(opening(x, y + grow * 0.5, w + grow * 2, h + grow * 1.5, k + grow) + opening(x, y, w, h, k), paint,
                fill_rule="evenodd")



def curtain(l, x, y, w, h, side, colour):
    """One half, tied back; `side` is -1 at the left."""
    d = path("M", x, y, "C", x - side * w * 0.1, y + h * 0.4, x + side * w * 0.5, y + h * 0.5, x + side * w * 0.68,
             y + h * 0.62, "C", x + side * w * 0.5, y + h * 0.8, x + side * w * 0.5, y + h * 0.9, x + side * w * 0.44,
             y + h, "H", x + side * w, "V", y, "Z")
    l.shape(d, across(*((lit(colour, 0.55), colour, shade(colour, 0.16)) if side < 0
                        else (shade(colour, 0.08), lit(colour, 0.5), shade(colour, 0.14)))))
    for t in (0.3, 0.62):
        l.line(path("M", x + side * w * t, y + 4, "C", x + side * w * t, y + h * 0.4, x + side * w * (0.62 + t * 0.3),
                    y + h * 0.5, x + side * w * (0.72 + t * 0.2), y + h * 0.6), shade(colour, 0.3), 5, alpha=0.35)
    l.box(x + side * w * 0.84 - w * 0.2, y + h * 0.59, w * 0.4, 11, 5, slant("#fff0c0", GOLD))


def boards(l, y0, colour, gap=58):
    """A wooden floor that runs away from us."""
    land_y = 860
    l.box(-1024, y0, 2048, land_y - y0, 0, fall(y0, land_y, lit(colour, 0.5), (0.16, lit(colour, 0.16)), (0.5, colour),
                                                shade(colour, 0.3)))
    def at(k, y):
        return k * gap * (1 + (y - y0) / 210)
    for k in range(-18, 18):
        tone = l.random.choice(("#fff4dc", shade(colour, 0.3), None))
        if tone:
            l.shape(path("M", at(k, y0), y0, "H", at(k + 1, y0), "L", at(k + 1, land_y), land_y, "H", at(k, land_y),
                         "Z"), tone, alpha=l.random.uniform(0.06, 0.17))
        l.shape(path("M", at(k, y0) - 0.8, y0, "h1.6", "L", at(k, land_y) + 3, land_y, "h-6Z"), shade(colour, 0.42),
                alpha=0.42)
        y = y0 + l.random.choice((34, 62, 96, 150, 214))
        l.line(path("M", at(k, y), y, "H", at(k + 1, y)), shade(colour, 0.42), 1.6 + (y - y0) / 90, alpha=0.4)
        for dx in (0.16, 0.84):
            l.oval(at(k + dx, y + 9), y + 9, 2.2 + (y - y0) / 120, 1.4 + (y - y0) / 190, shade(colour, 0.45),
                   alpha=0.45)


# ---------------------------------------------------------------------------------- a bedroom in town
WINDOW = 165, 318, 200, 214, 84
DOOR = 528, 506, 148, 292, 74


@place
def home():
    stars = whole("home/stars", 60, 280, 71)
    for _ in range(26):
        s = stars.random.choice((1.6, 2, 2.8))
        stars.oval(stars.random.uniform(56, 600), stars.random.uniform(100, 290), s, s, "#fff8e0",
                   alpha=stars.random.uniform(0.5, 1))
    stars.oval(206, 168, 92, 92, glow("#fff2c8", 0.8))
    stars.oval(206, 168, 27, 27, ball("#ffffff", (0.6, "#fff6da"), "#e6d3ea"))
    yield stars

    view = whole("home/view", 200, 320, 72)      # the valley across the street, and what grows before the door
    for x, y, w, h, c in ((110, 330, 210, 74, "#b9cfc0"), (250, 330, 230, 56, "#c9d9b4"),
                          (530, 420, 330, 120, "#b9cfc0")):
        view.shape(path("M", x - w / 2, y, "Q", x - w * 0.2, y - h * 1.5, x + w * 0.1, y - h, "T", x + w / 2, y,
                        "Z"), slant(lit(c, 0.5), c))
    for x, y, s, c in ((112, 322, 44, "#e8a08c"), (168, 324, 34, "#d9b48c"), (226, 322, 42, "#dd9fa8")):
        view.box(x - s / 2, y - s * 0.7, s, s * 0.7, 3, lit("#f6e3c8", 0.3))
        view.shape(path("M", x - s * 0.66, y - s * 0.66, "L", x, y - s * 1.3, "L", x + s * 0.66, y - s * 0.66,
                        "Z"), slant(lit(c, 0.45), c))
    view.box(440, 396, 190, 124, 0, fall(396, 520, "#c4dca0", "#9cc482"))
    view.shape("M508 400Q540 440 486 512H588Q560 440 530 400Z", slant("#fff0d4", "#e9c9a4"))
    for x, y, s in ((470, 430, 60), (592, 436, 66)):
        tree(view, x, y, s, "#8fc07c", kind="bush")
    yield view

    wall = whole("home/wall", -130, 650, 73)
    paper, cream, wood = "#dfe6d3", "#fdf7ea", "#b98a6c"
    d = "M-1024 -130H1024V520H-1024Z" + opening(*WINDOW) + opening(*DOOR)
    wall.shape(d, fall(-130, 400, shade(paper, 0.3), (0.34, shade(paper, 0.08)), (0.7, lit(paper, 0.24)),
                       lit(paper, 0.5)), fill_rule="evenodd")
    for i in range(-16, 16):                     # stripes, and a spoon or a cherry on each
        if not 40 < i * 64 + 30 < 280 and not 430 < i * 64 + 30 < 620:
            wall.box(i * 64, 60, 30, 330, 0, "#fffaf0", alpha=0.2)
        for y in range(96, 380, 72):
            x = i * 64 + 47
            y += 36 * (i % 2)
            if y > 360 or 34 < x < 300 and y < 350 or 424 < x < 634 and y > 180:
                continue
            if (i + y // 72) % 2:
                wall.line(path("M", x, y + 3, "v13"), "#c97f78", 3, alpha=0.34)
                wall.oval(x, y - 3, 4.6, 6.6, "#c97f78", alpha=0.34)
            else:
                wall.line(path("M", x - 5, y + 9, "Q", x - 3, y - 2, x + 3, y - 6, "Q", x + 5, y + 2, x + 6, y + 8),
                          "#8fae7c", 2.4, alpha=0.4)
                wall.oval(x - 5, y + 11, 4.4, 4.4, "#d9655c", alpha=0.36)
                wall.oval(x + 6, y + 10, 4.4, 4.4, "#d9655c", alpha=0.36)
    holes = path("M-1024 392H1024V520H-1024Z") + opening(DOOR[0], 520, DOOR[2], 128, 0)
    wall.shape(holes, fall(392, 512, lit(cream, 0.7), cream, shade(cream, 0.1)), fill_rule="evenodd")
    for i in range(-16, 16):
        x = i * 64 + 9
        if not 395 < x < 605:
            wall.box(x, 412, 46, 76, 8, slant(shade(cream, 0.1), lit(cream, 0.6)), alpha=0.8)
    for y, h, c in ((384, 14, wood), (500, 14, shade(wood, 0.06))):
        for x0, x1 in ((-1024, DOOR[0] - DOOR[2] / 2), (DOOR[0] + DOOR[2] / 2, 1024)):
            wall.box(x0, y, x1 - x0, h, 0, fall(y, y + h, lit(c, 0.7), lit(c, 0.25), c))
    wall.box(-1024, -130, 2048, 176, 0, fall(-130, 46, shade(wood, 0.4), lit(wood, 0.1)))
    wall.box(-1024, 44, 2048, 30, 0, fall(44, 74, lit(wood, 0.5), wood, shade(wood, 0.24)))
    wall.box(-1024, 74, 2048, 34, 0, fall(74, 108, (0, "#6a3f60", 0.26), (1, "#6a3f60", 0)))
    for x in (-700, -240, 380, 840):             # the ends of the beams
        wall.box(x - 22, 36, 44, 50, 9, slant(lit(wood, 0.5), wood, shade(wood, 0.3)))
    # plates that are too good to use
    for x, y, r, c in ((-404, 196, 34, "#e8735c"), (-322, 170, 42, "#7fb0a8"), (-240, 204, 31, "#e0a95c")):
        wall.oval(x + 3, y + 6, r, r, "#6a3f60", alpha=0.16)
        wall.oval(x, y, r, r, ball("#ffffff", (0.6, "#fbf1ec"), "#d3bfd3"))
        wall.oval(x, y, r * 0.84, r * 0.84, "none", alpha=0.6, edge=(c, 4))
        wall.oval(x, y, r * 0.56, r * 0.56, slant("#ecdde8", "#ffffff"))
        wall.shape(heart(x, y, r * 0.17), c)
    frame(wall, *WINDOW, cream)
    x, y, w, h, _ = WINDOW
    wall.box(x - 3.5, y - h, 7, h, 3, lit(cream, 0.5))
    wall.box(x - w / 2, y - h * 0.5, w, 7, 3, lit(cream, 0.5))
    for side in (-1, 1):
        curtain(wall, x + side * 34, y - h - 6, 96, h + 34, side, "#ee9c96")
    wall.box(x - 148, y - h - 22, 296, 12, 6, down(lit(wood, 0.6), wood, shade(wood, 0.2)))
    for side in (-1, 1):
        wall.oval(x + side * 150, y - h - 16, 10, 10, ball("#fff6cc", GOLD, "#b9783c"))
    wall.box(x - 118, y + 6, 236, 15, 6, down(lit(wood, 0.55), wood))
    frame(wall, *DOOR, wood, 13)
    yield wall

    box = whole("home/window_box", 250, 80, 74)  # lettuces: the only ones that nobody picks at
    for i in range(5):
        bx, c = x - 74 + i * 37, ("#a5d27c", "#8cc474", "#b9dc8c")[i % 3]
        crown(box, bx, 302, 23, 19, c, bumps=7)
    box.box(x - 96, 306, 192, 15, 6, down(lit("#c97f5c", 0.5), "#c97f5c"))
    yield box

    door = Piece("home/door", 220, 310, 75, 10)
    leaf = "#7fae9c"
    x0, x1 = -72, 72
    door.shape(opening(0, 0, 146, 290, 73), slant(lit(leaf, 0.45), (0.5, leaf), shade(leaf, 0.24)))
    for dx in (-24, 24):
        door.box(dx - 1.5, -278, 3, 278, 1, shade(leaf, 0.3), alpha=0.4)
    door.oval(0, -206, 32, 32, slant(lit(leaf, 0.6), shade(leaf, 0.12)))
    door.oval(0, -206, 25, 25, slant("#d5f2f6", "#8fd0ea"))
    door.box(-52, -30, 104, 16, 6, down(lit(leaf, 0.5), leaf))
    door.oval(-50, -124, 8, 8, ball("#fff6cc", GOLD, "#b9783c"))
    door.lights.oval(0, -206, 60, 60, glow("#bcd0ff", 0.4))
    yield door

    lamp_ = Piece("home/candle", 90, 90, 76, 20)
    lamp_.shape("M-16 -14Q0 6 16 -14Z", slant("#fff0c0", GOLD, "#a9683c"))
    lamp_.line("M0 -6Q2 16 -14 14", GOLD, 6)
    lamp_.box(-7, -46, 14, 34, 4, across("#ffffff", "#f6e6d4", "#d9c0c4"))
    lamp_.shape("M-5 -48Q-7 -62 0 -76Q7 -62 5 -48Z", down("#ffb95e", "#ffe08a", "#fff6cc"))
    lamp_.lights = whole("home/candle_lit", -260, 560, 77)
    lamp_.lights.oval(0, -40, 270, 230, glow("#ffbd66", 0.62))
    lamp_.lights.oval(0, -62, 40, 44, glow("#fff6c4", 0.9))
    yield lamp_

    mirror = Piece("home/mirror", 220, 320, 78, 20)
    shadow(mirror, 170, h=11)
    c = "#b06f50"
    for side in (-1, 1):
        mirror.shape(path("M", side * 62, -236, "L", side * 66, -16, "Q", side * 66, -4, side * 88, 0, "H", side * 56,
                          "L", side * 52, -236, "Z"), across(lit(c, 0.5), c, shade(c, 0.25)))
        mirror.oval(side * 57, -240, 9, 9, ball("#fff6cc", GOLD, "#b9783c"))
    mirror.box(-64, -30, 128, 12, 6, down(lit(c, 0.5), c))
    mirror.shape(opening(0, -38, 104, 250, 52) + "", slant(lit(c, 0.7), (0.45, c), shade(c, 0.3)))
    mirror.shape(opening(0, -48, 84, 230, 42), slant("#f6fdff", (0.4, "#cfe6ee"), (0.75, "#a9c8dc"), "#c9b9d9"))
    mirror.shape("M-30 -190L6 -262L26 -262L-30 -150Z", "#ffffff", alpha=0.5)
    mirror.shape("M-30 -130L34 -256V-236L-30 -110Z", "#ffffff", alpha=0.36)
    mirror.shape(heart(0, -296, 11), slant("#fff0c0", GOLD))
    yield mirror

    bed = Piece("home/bed", 400, 250, 79, 24)
    shadow(bed, 380, h=15)
    c = "#b5764f"
    bed.shape("M-186 0V-176Q-186 -214 -160 -214Q-134 -214 -134 -176V0Z", across(lit(c, 0.5), (0.5, c), shade(c, 0.25)))
    bed.oval(-160, -214, 13, 13, ball("#fff6cc", GOLD, "#b9783c"))
    bed.box(-150, -62, 316, 40, 10, down(lit(c, 0.45), c, shade(c, 0.2)))
    bed.box(-146, -104, 308, 54, 22, slant("#ffffff", "#fbeeea", "#d9c3d3"))
    bed.shape("M-140 -102C-150 -140 -128 -150 -98 -146C-62 -150 -44 -136 -50 -104C-60 -92 -128 -92 -140 -102Z",
              ball("#ffffff", (0.6, "#fdf3f0"), "#d3bfd6"))
    bed.shape("M-66 -106C-30 -128 110 -126 158 -112Q176 -108 174 -84V-40Q120 -26 60 -36Q0 -44 -52 -34"
              "Q-62 -70 -66 -106Z", slant("#ffe3c8", (0.5, "#f3b48c"), "#cf7f7c"))
    for i in range(6):                           # patches
        for r in range(2):
            px, py = -48 + i * 36 + r * 4, -102 + r * 34 - (6 if 0 < i < 5 else 0)
            bed.box(px, py, 31, 29, 7, ("#fff0d8", "#8fc0b4", "#f28f86", "#f6cf7c")[(i * 3 + r * 2) % 4], alpha=0.72)
    bed.shape("M-68 -108Q-50 -118 -28 -118Q-34 -80 -22 -38L-52 -34Q-62 -70 -68 -108Z", slant("#ffffff", "#f3e0e4"))
    bed.shape("M148 4V-118Q148 -142 166 -142Q184 -142 184 -118V4Z", across(lit(c, 0.55), (0.5, c), shade(c, 0.25)))
    bed.oval(166, -144, 11, 11, ball("#fff6cc", GOLD, "#b9783c"))
    yield bed

    floor = whole("home/floor", 500, 360, 80)
    boards(floor, 508, "#e2ac82")
    floor.box(-1024, 506, 2048, 30, 0, fall(506, 536, (0, "#6a3f60", 0.26), (1, "#6a3f60", 0)))
    # light from the window
    floor.shape("M106 524H246L330 700H96Z", fall(524, 700, (0, "#fff6da", 0), (0.3, "#fff6da", 0.34),
                                                 (1, "#fff6da", 0)))
    yield floor
