"""Where stories are told at home and on the train. Each picture is one wall with holes for its windows, drawn around the
frame's middle; what may go (bed, mirror, door, tables) is a piece of its own."""
from furniture import GOLD, board, heart, post
from rooms import *


def whole(name, top, height, seed):
    """A layer that does not loop: x counts from the frame's middle."""
    return Layer(name + ".svg", 2048, top, height, seed, loop=False)


def opening(x, y, w, h, k):
    """A hole whose sill is at y; its upper corners have the radius k."""
    a = w / 2
    return path("M", x - a, y, "V", y - h + k, "Q", x - a, y - h, x - a + k, y - h, "H", x + a - k, "Q", x + a, y - h, x + a, y - h + k, "V", y, "Z")


def frame(l, x, y, w, h, k, colour, width=15):
    for grow, paint in ((width, l.slant(lit(colour, 0.7), (0.5, colour), shade(colour, 0.2))), (width * 0.42, l.slant(shade(colour, 0.14), lit(colour, 0.6)))):
        l.add('<path fill-rule="evenodd" d="%s%s" fill="%s"/>' % (opening(x, y + grow * 0.5, w + grow * 2, h + grow * 1.5, k + grow), opening(x, y, w, h, k), paint))


def curtain(l, x, y, w, h, side, colour):
    """One half, tied back; `side` is -1 at the left."""
    d = path("M", x, y, "C", x - side * w * 0.1, y + h * 0.4, x + side * w * 0.5, y + h * 0.5, x + side * w * 0.68, y + h * 0.62,
             "C", x + side * w * 0.5, y + h * 0.8, x + side * w * 0.5, y + h * 0.9, x + side * w * 0.44, y + h, "H", x + side * w, "V", y, "Z")
    l.shape(d, l.across(*((lit(colour, 0.55), colour, shade(colour, 0.16)) if side < 0 else (shade(colour, 0.08), lit(colour, 0.5), shade(colour, 0.14)))))
    for t in (0.3, 0.62):
        l.shape(path("M", x + side * w * t, y + 4, "C", x + side * w * t, y + h * 0.4, x + side * w * (0.62 + t * 0.3), y + h * 0.5, x + side * w * (0.72 + t * 0.2), y + h * 0.6), "none",
                more=' stroke="%s" stroke-width="5" stroke-linecap="round" opacity="0.35"' % shade(colour, 0.3))
    l.box(x + side * w * 0.84 - w * 0.2, y + h * 0.59, w * 0.4, 11, 5, l.slant("#fff0c0", GOLD))


def boards(l, y0, colour, gap=58):
    """A wooden floor that runs away from us."""
    land_y = 860
    l.add('<rect x="-1024" y="%d" width="2048" height="%d" fill="%s"/>' % (y0, land_y - y0, l.fall(y0, land_y, lit(colour, 0.5), (0.16, lit(colour, 0.16)), (0.5, colour), shade(colour, 0.3))))
    def at(k, y):
        return k * gap * (1 + (y - y0) / 210)
    for k in range(-18, 18):
        tone = l.random.choice(("#fff4dc", shade(colour, 0.3), None))
        if tone:
            l.shape(path("M", at(k, y0), y0, "H", at(k + 1, y0), "L", at(k + 1, land_y), land_y, "H", at(k, land_y), "Z"), tone, more=' opacity="%.2f"' % l.random.uniform(0.06, 0.17))
        l.shape(path("M", at(k, y0) - 0.8, y0, "h1.6", "L", at(k, land_y) + 3, land_y, "h-6Z"), shade(colour, 0.42), more=' opacity="0.42"')
        y = y0 + l.random.choice((34, 62, 96, 150, 214))
        l.shape(path("M", at(k, y), y, "H", at(k + 1, y)), "none", more=' stroke="%s" stroke-width="%s" opacity="0.4"' % (shade(colour, 0.42), n(1.6 + (y - y0) / 90)))
        for dx in (0.16, 0.84):
            l.oval(at(k + dx, y + 9), y + 9, 2.2 + (y - y0) / 120, 1.4 + (y - y0) / 190, shade(colour, 0.45), ' opacity="0.45"')


# ---------------------------------------------------------------------------------- a bedroom in town
WINDOW = 165, 318, 200, 214, 84
DOOR = 528, 506, 148, 292, 74


@place
def home():
    stars = whole("home/stars", 60, 280, 71)
    for _ in range(26):
        s = stars.random.choice((1.6, 2, 2.8))
        stars.oval(stars.random.uniform(56, 600), stars.random.uniform(100, 290), s, s, "#fff8e0", ' opacity="%.2f"' % stars.random.uniform(0.5, 1))
    stars.oval(206, 168, 92, 92, stars.glow("#fff2c8", 0.8))
    stars.oval(206, 168, 27, 27, stars.ball("#ffffff", (0.6, "#fff6da"), "#e6d3ea"))
    yield stars

    view = whole("home/view", 200, 320, 72)      # the valley across the street, and what grows before the door
    for x, y, w, h, c in ((110, 330, 210, 74, "#b9cfc0"), (250, 330, 230, 56, "#c9d9b4"), (530, 420, 330, 120, "#b9cfc0")):
        view.shape(path("M", x - w / 2, y, "Q", x - w * 0.2, y - h * 1.5, x + w * 0.1, y - h, "T", x + w / 2, y, "Z"), view.slant(lit(c, 0.5), c))
    for x, y, s, c in ((112, 322, 44, "#e8a08c"), (168, 324, 34, "#d9b48c"), (226, 322, 42, "#dd9fa8")):
        view.box(x - s / 2, y - s * 0.7, s, s * 0.7, 3, lit("#f6e3c8", 0.3))
        view.shape(path("M", x - s * 0.66, y - s * 0.66, "L", x, y - s * 1.3, "L", x + s * 0.66, y - s * 0.66, "Z"), view.slant(lit(c, 0.45), c))
    view.add('<rect x="440" y="396" width="190" height="124" fill="%s"/>' % view.fall(396, 520, "#c4dca0", "#9cc482"))
    view.shape("M508 400Q540 440 486 512H588Q560 440 530 400Z", view.slant("#fff0d4", "#e9c9a4"))
    for x, y, s in ((470, 430, 60), (592, 436, 66)):
        tree(view, x, y, s, "#8fc07c", kind="bush")
    yield view

    wall = whole("home/wall", -130, 650, 73)
    paper, cream, wood = "#dfe6d3", "#fdf7ea", "#b98a6c"
    d = "M-1024 -130H1024V520H-1024Z" + opening(*WINDOW) + opening(*DOOR)
    wall.add('<path fill-rule="evenodd" d="%s" fill="%s"/>' % (d, wall.fall(-130, 400, shade(paper, 0.3), (0.34, shade(paper, 0.08)), (0.7, lit(paper, 0.24)), lit(paper, 0.5))))
    for i in range(-16, 16):                     # stripes, and a spoon or a cherry on each
        if not 40 < i * 64 + 30 < 280 and not 430 < i * 64 + 30 < 620:
            wall.box(i * 64, 60, 30, 330, 0, "#fffaf0", ' opacity="0.2"')
        for y in range(96, 380, 72):
            x = i * 64 + 47
            y += 36 * (i % 2)
            if y > 360 or 34 < x < 300 and y < 350 or 424 < x < 634 and y > 180:
                continue
            if (i + y // 72) % 2:
                wall.shape(path("M", x, y + 3, "v13"), "none", more=' stroke="#c97f78" stroke-width="3" stroke-linecap="round" opacity="0.34"')
                wall.oval(x, y - 3, 4.6, 6.6, "#c97f78", ' opacity="0.34"')
            else:
                wall.shape(path("M", x - 5, y + 9, "Q", x - 3, y - 2, x + 3, y - 6, "Q", x + 5, y + 2, x + 6, y + 8), "none", more=' stroke="#8fae7c" stroke-width="2.4" stroke-linecap="round" opacity="0.4"')
                wall.oval(x - 5, y + 11, 4.4, 4.4, "#d9655c", ' opacity="0.36"')
                wall.oval(x + 6, y + 10, 4.4, 4.4, "#d9655c", ' opacity="0.36"')
    holes = path("M-1024 392H1024V520H-1024Z") + opening(DOOR[0], 520, DOOR[2], 128, 0)
    wall.add('<path fill-rule="evenodd" d="%s" fill="%s"/>' % (holes, wall.fall(392, 512, lit(cream, 0.7), cream, shade(cream, 0.1))))
    for i in range(-16, 16):
        x = i * 64 + 9
        if not 395 < x < 605:
            wall.box(x, 412, 46, 76, 8, wall.slant(shade(cream, 0.1), lit(cream, 0.6)), ' opacity="0.8"')
    for y, h, c in ((384, 14, wood), (500, 14, shade(wood, 0.06))):
        for x0, x1 in ((-1024, DOOR[0] - DOOR[2] / 2), (DOOR[0] + DOOR[2] / 2, 1024)):
            wall.add('<rect x="%s" y="%s" width="%s" height="%s" fill="%s"/>' % (n(x0), y, n(x1 - x0), h, wall.fall(y, y + h, lit(c, 0.7), lit(c, 0.25), c)))
    wall.add('<rect x="-1024" y="-130" width="2048" height="176" fill="%s"/>' % wall.fall(-130, 46, shade(wood, 0.4), lit(wood, 0.1)))
    wall.add('<rect x="-1024" y="44" width="2048" height="30" fill="%s"/>' % wall.fall(44, 74, lit(wood, 0.5), wood, shade(wood, 0.24)))
    wall.add('<rect x="-1024" y="74" width="2048" height="34" fill="%s"/>' % wall.fall(74, 108, (0, "#6a3f60", 0.26), (1, "#6a3f60", 0)))
    for x in (-700, -240, 380, 840):             # the ends of the beams
        wall.box(x - 22, 36, 44, 50, 9, wall.slant(lit(wood, 0.5), wood, shade(wood, 0.3)))
    for x, y, r, c in ((-404, 196, 34, "#e8735c"), (-322, 170, 42, "#7fb0a8"), (-240, 204, 31, "#e0a95c")):   # plates that are too good to use
        wall.oval(x + 3, y + 6, r, r, "#6a3f60", ' opacity="0.16"')
        wall.oval(x, y, r, r, wall.ball("#ffffff", (0.6, "#fbf1ec"), "#d3bfd3"))
        wall.oval(x, y, r * 0.84, r * 0.84, "none", ' stroke="%s" stroke-width="4" opacity="0.6"' % c)
        wall.oval(x, y, r * 0.56, r * 0.56, wall.slant("#ecdde8", "#ffffff"))
        heart(wall, x, y, r * 0.17, c)
    frame(wall, *WINDOW, cream)
    x, y, w, h, _ = WINDOW
    wall.box(x - 3.5, y - h, 7, h, 3, lit(cream, 0.5))
    wall.box(x - w / 2, y - h * 0.5, w, 7, 3, lit(cream, 0.5))
    for side in (-1, 1):
        curtain(wall, x + side * 34, y - h - 6, 96, h + 34, side, "#ee9c96")
    wall.box(x - 148, y - h - 22, 296, 12, 6, wall.down(lit(wood, 0.6), wood, shade(wood, 0.2)))
    for side in (-1, 1):
        wall.oval(x + side * 150, y - h - 16, 10, 10, wall.ball("#fff6cc", GOLD, "#b9783c"))
    wall.box(x - 118, y + 6, 236, 15, 6, wall.down(lit(wood, 0.55), wood))
    frame(wall, *DOOR, wood, 13)
    yield wall

    box = whole("home/window_box", 250, 80, 74)  # lettuces: the only ones that nobody picks at
    for i in range(5):
        bx, c = x - 74 + i * 37, ("#a5d27c", "#8cc474", "#b9dc8c")[i % 3]
        crown(box, bx, 302, 23, 19, c, bumps=7)
    box.box(x - 96, 306, 192, 15, 6, box.down(lit("#c97f5c", 0.5), "#c97f5c"))
    yield box

    door = Piece("home/door", 220, 310, 75, 10)
    leaf = "#7fae9c"
    x0, x1 = -72, 72
    door.shape(opening(0, 0, 146, 290, 73), door.slant(lit(leaf, 0.45), (0.5, leaf), shade(leaf, 0.24)))
    for dx in (-24, 24):
        door.box(dx - 1.5, -278, 3, 278, 1, shade(leaf, 0.3), ' opacity="0.4"')
    door.oval(0, -206, 32, 32, door.slant(lit(leaf, 0.6), shade(leaf, 0.12)))
    door.oval(0, -206, 25, 25, door.slant("#d5f2f6", "#8fd0ea"))
    door.box(-52, -30, 104, 16, 6, door.down(lit(leaf, 0.5), leaf))
    door.oval(-50, -124, 8, 8, door.ball("#fff6cc", GOLD, "#b9783c"))
    door.lights.oval(0, -206, 60, 60, door.lights.glow("#bcd0ff", 0.4))
    yield door

    lamp_ = Piece("home/candle", 90, 90, 76, 20)
    lamp_.shape("M-16 -14Q0 6 16 -14Z", lamp_.slant("#fff0c0", GOLD, "#a9683c"))
    lamp_.shape("M0 -6Q2 16 -14 14", "none", more=' stroke="%s" stroke-width="6" stroke-linecap="round"' % GOLD)
    lamp_.box(-7, -46, 14, 34, 4, lamp_.across("#ffffff", "#f6e6d4", "#d9c0c4"))
    lamp_.shape("M-5 -48Q-7 -62 0 -76Q7 -62 5 -48Z", lamp_.down("#ffb95e", "#ffe08a", "#fff6cc"))
    lamp_.lights = whole("home/candle_lit", -260, 560, 77)
    lamp_.lights.oval(0, -40, 270, 230, lamp_.lights.glow("#ffbd66", 0.62))
    lamp_.lights.oval(0, -62, 40, 44, lamp_.lights.glow("#fff6c4", 0.9))
    yield lamp_

    mirror = Piece("home/mirror", 220, 320, 78, 20)
    shadow(mirror, 170, h=11)
    c = "#b06f50"
    for side in (-1, 1):
        mirror.shape(path("M", side * 62, -236, "L", side * 66, -16, "Q", side * 66, -4, side * 88, 0, "H", side * 56, "L", side * 52, -236, "Z"), mirror.across(lit(c, 0.5), c, shade(c, 0.25)))
        mirror.oval(side * 57, -240, 9, 9, mirror.ball("#fff6cc", GOLD, "#b9783c"))
    mirror.box(-64, -30, 128, 12, 6, mirror.down(lit(c, 0.5), c))
    mirror.shape(opening(0, -38, 104, 250, 52) + "", mirror.slant(lit(c, 0.7), (0.45, c), shade(c, 0.3)))
    mirror.shape(opening(0, -48, 84, 230, 42), mirror.slant("#f6fdff", (0.4, "#cfe6ee"), (0.75, "#a9c8dc"), "#c9b9d9"))
    mirror.shape("M-30 -190L6 -262L26 -262L-30 -150Z", "#ffffff", more=' opacity="0.5"')
    mirror.shape("M-30 -130L34 -256V-236L-30 -110Z", "#ffffff", more=' opacity="0.36"')
    heart(mirror, 0, -296, 11, mirror.slant("#fff0c0", GOLD))
    yield mirror

    bed = Piece("home/bed", 400, 250, 79, 24)
    shadow(bed, 380, h=15)
    c = "#b5764f"
    bed.shape("M-186 0V-176Q-186 -214 -160 -214Q-134 -214 -134 -176V0Z", bed.across(lit(c, 0.5), (0.5, c), shade(c, 0.25)))
    bed.oval(-160, -214, 13, 13, bed.ball("#fff6cc", GOLD, "#b9783c"))
    bed.box(-150, -62, 316, 40, 10, bed.down(lit(c, 0.45), c, shade(c, 0.2)))
    bed.box(-146, -104, 308, 54, 22, bed.slant("#ffffff", "#fbeeea", "#d9c3d3"))
    bed.shape("M-140 -102C-150 -140 -128 -150 -98 -146C-62 -150 -44 -136 -50 -104C-60 -92 -128 -92 -140 -102Z", bed.ball("#ffffff", (0.6, "#fdf3f0"), "#d3bfd6"))
    bed.shape("M-66 -106C-30 -128 110 -126 158 -112Q176 -108 174 -84V-40Q120 -26 60 -36Q0 -44 -52 -34Q-62 -70 -66 -106Z", bed.slant("#ffe3c8", (0.5, "#f3b48c"), "#cf7f7c"))
    for i in range(6):                           # patches
        for r in range(2):
            px, py = -48 + i * 36 + r * 4, -102 + r * 34 - (6 if 0 < i < 5 else 0)
            bed.box(px, py, 31, 29, 7, ("#fff0d8", "#8fc0b4", "#f28f86", "#f6cf7c")[(i * 3 + r * 2) % 4], ' opacity="0.72"')
    bed.shape("M-68 -108Q-50 -118 -28 -118Q-34 -80 -22 -38L-52 -34Q-62 -70 -68 -108Z", bed.slant("#ffffff", "#f3e0e4"))
    bed.shape("M148 4V-118Q148 -142 166 -142Q184 -142 184 -118V4Z", bed.across(lit(c, 0.55), (0.5, c), shade(c, 0.25)))
    bed.oval(166, -144, 11, 11, bed.ball("#fff6cc", GOLD, "#b9783c"))
    yield bed

    floor = whole("home/floor", 500, 360, 80)
    boards(floor, 508, "#e2ac82")
    floor.add('<rect x="-1024" y="506" width="2048" height="30" fill="%s"/>' % floor.fall(506, 536, (0, "#6a3f60", 0.26), (1, "#6a3f60", 0)))
    floor.shape("M106 524H246L330 700H96Z", floor.fall(524, 700, (0, "#fff6da", 0), (0.3, "#fff6da", 0.34), (1, "#fff6da", 0)))   # light from the window
    yield floor
