"""The papers that the map screens lie on. 0, 0 to 1280, 720 is the frame; the rest is for other aspects.
maps.json tells where the markers stand."""
import math
import os

from brushes import across, ball, down, fall, glow, group, heart, lit, mix, n, outwards, path, shade, slant
from places.buildings import roof
from places.clinic import gear, tool
from places.festival import tent
from places.fights import cake, floret, grinder, nest, stack, toadstool
from places.furniture import GOLD, board, pan_pot, post
from places.land import Layer, PLACES, cloud, place, smooth, tree
from places.parts import cream
from places.rooms import arch, glint, lolly


class Chart(Layer):
    """A map, on which small copies of drawings can be stamped."""

    def __init__(self, name, left=-200, top=-120, width=1680, height=960, seed=1):
        super().__init__("maps/map_%s.svg" % name, width, top, height, seed, loop=False)
        self.left, self.stamps = left, 0

    def stamp(self, drawn, x, y, scale=1.0, turn=0, flip=False):
        """`drawn` is a layer, or a function that draws into one around 0, 0."""
        if callable(drawn):
            layer = Layer("", 800, -600, 800, 3 + self.stamps, loop=False)
            drawn(layer)
            drawn = layer
        self.stamps += 1
        width = -scale if flip else scale
        self.add(group(f"translate({n(x)} {n(y)}) rotate({turn}) scale({width:.3f} {scale:.3f})", *drawn.body))


_pieces = {}


def piece(name):
    """A drawing of the town, of the parts or of the furniture by its file name."""
    if not _pieces:
        for place_name in ("town", "parts", "furniture", "epilogue_main_001"):
            for paint in PLACES[place_name]:
                for layer in paint():
                    _pieces.setdefault(os.path.basename(layer.file)[:-4], layer)
    return _pieces[name]


def road(c, d, width=30, colour="#fff3d8", dots="#e3b07c"):
    c.line(d, "#8a5a60", width + 5, alpha=0.12, transform="translate(0 5)")
    c.line(d, colour, width)
    if dots:
        c.line(d, dots, width * 0.22, alpha=0.75, stroke_dasharray="1 %d" % (round(width * 0.8)))


def ripples(c, spots, colour="#ffffff", alpha=0.6):
    for x, y in spots:
        c.line(path("M", x, y, "q", 13, -11, 26, 0, "t", 26, 0), colour, 5, alpha=alpha)


# ---------------------------------------------------------------------------------- season 1
def lighthouse(p):
    p.shape("M-34 0L-23 -142H23L34 0Z", across("#ffffff", "#fdf1e6", "#d5c4d0"))
    for y, a, b in ((-34, 31.4, 29), (-86, 27.4, 25)):
        p.shape(path("M", -a, y, "L", -b, y - 30, "H", b, "L", a, y, "Z"), across("#ffa898", "#ea7468", "#bf5f70"))
    p.box(-31, -152, 62, 12, 5, across("#ffffff", "#cbbccd"))
    p.box(-19, -182, 38, 32, 5, across("#fff7d0", "#ffe08a", "#eab56a"))
    p.shape("M-27 -180Q-22 -214 0 -214Q22 -214 27 -180Z", ball("#ffb8a8", "#e8735c", "#b34a5c"))


def baked_arch(p):
    c, crust = "#f3c697", "#d98f58"
    p.shape("M-120 0C-120 -110 -80 -170 0 -172C80 -170 120 -110 120 0H62C62 -70 40 -104 0 -104C-40 -104 -62 -70 -62 0Z",
            slant(lit(c, 0.55), (0.5, c), shade(c, 0.22)))
    p.shape("M-122 -70C-116 -150 -70 -186 0 -188C70 -186 116 -150 122 -70C96 -60 78 -104 50 -116"
            "C20 -104 -20 -104 -50 -116C-78 -104 -96 -60 -122 -70Z",
            ball(lit(crust, 0.6), (0.5, crust), shade(crust, 0.28)))
    for x, t in ((-60, -34), (-6, 0), (52, 30)):
        p.shape("M-24 7Q-6 -14 26 -7Q8 9 -24 7Z", lit(c, 0.5), transform=f"translate({x} -146) rotate({t})")



def old_hive(p):
    straw = "#efbd74"
    for i in range(7):
        half = 92 * math.sqrt(1 - (i / 7.3) ** 2)
        p.box(-half, -27 - i * 21, half * 2, 28, 14, slant(lit(straw, 0.6), (0.45, straw), shade(straw, 0.3)))
    p.shape("M-26 -62a26 26 0 0 1 52 0q0 12 -26 12t-26 -12z", shade(straw, 0.6))
    p.shape("M-18 -58q18 -8 36 0V-16q4 14 20 18H-34q14 -4 16 -18z", across("#ffe9a4", "#fcc254", "#e2933f"))


def oven_mountain(p):
    brick = "#c9786f"
    p.shape("M-150 0C-96 -34 -88 -170 -30 -176H30C88 -170 96 -34 150 0Z",
            ball(lit(brick, 0.5), (0.5, brick), shade(brick, 0.34)))
    p.shape(smooth([(-34, -176), (0, -184), (34, -176), (30, -150), (18, -164), (8, -130), (-4, -130), (-10, -162),
                    (-26, -146)], True), down("#fff0b0", "#ff9f4e"))
    arch(p, 0, 0, 88, 84, slant(lit(brick, 0.75), shade(brick, 0.05)))
    arch(p, 0, 0, 66, 70, down("#c4504c", "#f5915a", "#ffdc8a"))
    for dx, y, s in ((6, -200, 17), (26, -222, 24), (54, -246, 31)):
        p.oval(dx, y, s, s * 0.8, ball("#ffffff", (0.6, "#f3dfe0"), (1, "#d9bccb", 0.7)))


@place
def map_s1():
    """The valley is a soup bowl, with the town at the bottom."""
    c = Chart("s1", seed=5)
    c.box(-200, -120, 1680, 960, 0, slant("#ffd9a8", "#f3b98c", "#d98f78"))
    for i in range(15):                          # the cloth below the bowl
        c.box(-200 + i * 112, -120, 56, 960, 0, "#fffaf0", alpha=0.3)
    for i in range(9):
        c.box(-200, -120 + i * 112, 1680, 56, 0, "#fffaf0", alpha=0.3)
    x, y = 640, 350
    c.oval(x + 8, y + 34, 690, 418, "#5a2440", alpha=0.22)
    c.oval(x, y, 684, 408, slant("#ffffff", (0.5, "#f6ecf2"), "#cdb3cc"))
    for i in range(64):                          # painted rim
        a = math.tau * i / 64
        c.oval(x + 661 * math.cos(a), y + 388 * math.sin(a), 7, 6, ("#e8735c", "#5fa3c4")[i % 2], alpha=0.75)
    c.oval(x, y, 640, 370, slant("#c9b5d3", "#f6ecf2"))
    c.oval(x, y + 4, 632, 362, outwards((0, "#dff0a8"), (0.45, "#b9df92"), (0.8, "#9ccf9d"), (1, "#86bfae")))
    lands = ((250, 470, 175, 110, "#ffe9a6"), (140, 340, 130, 110, "#74c4a4"), (345, 160, 140, 100, "#f3b384"),
             (520, 130, 130, 84, "#e9f4ff"), (735, 140, 150, 90, "#ffcf86"), (910, 175, 140, 100, "#7cc474"),
             (1075, 250, 140, 100, "#ffd566"), (1130, 385, 130, 120, "#f3f4ff"), (1000, 500, 170, 100, "#ee9a86"))
    for lx, ly, rx, ry, colour in lands:
        c.oval(lx, ly, rx * 1.25, ry * 1.25, glow(colour, 0.95))
        c.oval(lx, ly, rx * 0.9, ry * 0.9, glow(colour, 0.9))
    sea = smooth([(36, 260), (90, 178), (180, 118), (250, 130), (286, 190), (250, 250), (180, 282), (110, 300),
                  (50, 300)], True)
    c.shape(sea, "#fff3d0", edge=("#fff3d0", 16))
    c.shape(sea, slant("#c3f0ee", "#6fc3d6"))
    ripples(c, ((92, 236), (150, 270), (206, 160)))
    stops = ((292, 530), (142, 436), (196, 300), (352, 216), (530, 196), (736, 196), (926, 222), (1084, 312),
             (1142, 452), (996, 552))
    trees = []
    for _ in range(170):                         # woods, thinner towards the town, none on the road
        a, t = c.random.random() * math.tau, c.random.uniform(0.45, 0.96)
        tx, ty = x + 620 * t * math.cos(a), y + 350 * t * math.sin(a)
        clear = min(math.dist((tx, ty), s) for s in stops + ((418, 396), (862, 396), (640, 566)))
        if clear > 78 and math.dist((tx, ty * 1.4), (150, 210 * 1.4)) > 130:
            trees.append((ty, tx))
    road(c, smooth([(600, 404), (470, 478), *stops, (830, 492), (690, 404)]), 24)
    for d in ("M560 396C510 416 460 414 418 396", "M720 396C770 416 820 414 862 396",
              "M640 404C664 450 620 500 640 566"):
        road(c, d, 20)
    things = [(ty, "tree", tx) for ty, tx in trees]
    marks = [(500, "mill", 300), (404, "toadstool", 138), (264, "lighthouse", 222), (184, "arch", 352),
             (172, "nest", 530), (170, "grinder", 736), (194, "floret", 926), (270, "hive", 1070), (424, "cake", 1156),
             (520, "oven", 1000), (376, "town", 640), (366, "stockpot", 414), (366, "tools", 868), (530, "table", 640)]
    for ty, what, tx in sorted(things + marks):
        if what == "tree":
            near = [l for l in lands if abs(tx - l[0]) < l[2] and abs(ty - l[1]) < l[3]]
            kind, colour = c.random.choice(("round", "tall")), "#7cbf86"
            if near:
                colour = {"#f3f4ff": "#a9cbd9", "#ee9a86": "#b97f7c", "#ffcf86": "#c9a85c", "#f3b384": "#d9a56c",
                          "#ffd566": "#e3b04c", "#e9f4ff": "#a3d3a4"}.get(near[0][4], "#74bd80")
                kind = "pine" if near[0][4] == "#f3f4ff" else kind
            tree(c, tx, ty, c.random.uniform(24, 40), mix(colour, "#ffffff", 0.08), "#a07a68", kind)
        elif what == "mill":
            c.stamp(piece("mill"), tx, ty, 0.4)
            c.stamp(piece("sails"), tx, ty - 110, 0.4, 24)
        elif what == "toadstool":
            for dx, h, k in ((-56, 64, "#f2a08c"), (54, 76, "#f2a08c"), (0, 130, "#e8607e")):
                toadstool(c, tx + dx, ty + (h < 90) * 8, h, k, "#ffffff", 0)
        elif what == "lighthouse":
            c.stamp(lighthouse, tx, ty, 0.62)
        elif what == "arch":
            c.stamp(baked_arch, tx, ty, 0.6)
        elif what == "nest":
            c.stamp(lambda p: (stack(p, 0, 0, 250, 150, "#d2b3b8", "#a9d680", "#ffffff", 0),
                               nest(p, 0, -140, 170, "#ffffff", 0)), tx, ty + 10, 0.5)
            for dx in (-52, 0, 52):
                cloud(c, tx + dx, ty + 8, 74, "#ffffff", "#dce8f8")
        elif what == "grinder":
            for dx, h in ((-38, 70), (36, 80), (0, 118)):
                grinder(c, tx + dx, ty, h, "#c9685c", "#ffffff", 0)
        elif what == "floret":
            for dx, h in ((-42, 80), (44, 72), (0, 118)):
                floret(c, tx + dx, ty, h, "#4fae74", "#ffffff", 0)
        elif what == "hive":
            c.stamp(old_hive, tx, ty, 0.78)
        elif what == "cake":
            cake(c, tx, ty, 180, 128, "#f4a9bd", "#ffffff", 0)
        elif what == "oven":
            c.stamp(oven_mountain, tx, ty, 0.74)
        elif what == "stockpot":
            c.oval(tx, ty + 2, 50, 9, "#5a2440", alpha=0.16)
            c.stamp(lambda p: pan_pot(p, 0, 0, 1.3, "#5f9fb3"), tx, ty, 0.72)
        elif what == "tools":
            c.oval(tx, ty + 2, 50, 9, "#5a2440", alpha=0.16)
            c.stamp(lambda p: (post(p, -70, 0, 12, 150), post(p, 70, 0, 12, 150), board(p, 0, -138, 176, 16),
                               [tool(p, -48 + i * 48, -136, (0, 2, 1)[i], "#a9b9d6",
                                     ("#b37f60", "#c9707c", "#6f9fb0")[i], 0.66) for i in range(3)]), tx, ty, 0.56)
        elif what == "table":                    # ten chairs, and one at the far end
            c.oval(tx, ty + 4, 150, 14, "#5a2440", alpha=0.14)
            for i in range(11):
                k = ("#e8735c", "#5fa3c4", "#f0b552", "#8f7fc0")[i % 4]
                c.box(tx - 136 + i * 26, ty - 56, 18, 46, 8, slant(lit(k, 0.55), k))
            c.box(tx - 146, ty - 30, 292, 15, 7, down("#ffffff", "#f0e0ec"))
            for i in range(12):
                c.shape(path("M", tx - 144 + i * 24, ty - 18, "h24v8a12 9 0 0 1 -24 0z"), down("#e6d6ea", "#fffaf4"))
            for i in range(11):
                c.oval(tx - 127 + i * 26, ty - 29, 9, 3.4, slant("#ffffff", ("#ffd98a", "#cdbfe0")[i == 10]))
        else:                                    # the town, and a wall of flowers round it
            c.oval(tx, ty + 8, 176, 60, glow("#fff6d8", 1))
            c.oval(tx, ty + 10, 150, 42, slant("#fff3d6", "#ecd0a4"))
            for name, dx, dy, s in (("home_plum", -96, -18, 0.26), ("teahouse", 104, -16, 0.26),
                                    ("home_rose", 62, -24, 0.25), ("bakery", -60, -20, 0.24), ("restaurant", 0, 6, 0.3),
                                    ("home_gold", -104, 12, 0.24), ("home_mint", 100, 14, 0.25),
                                    ("fountain", 52, 20, 0.17)):
                c.stamp(piece(name), tx + dx, ty + dy, s)
    yield c


# ---------------------------------------------------------------------------------- season 2
@place
def map_s2():
    """The cellars from above: a flagstone for every room that a floor may have, and shelves round the wall."""
    c = Chart("s2", seed=6)
    c.box(-200, -120, 1680, 960, 0, outwards("#a3788c", (0.5, "#7f587a"), "#4f3560", y=0.45, r=0.75))
    for r in range(15):
        for i in range(14):
            if c.random.random() < 0.5:
                c.box(-200 + i * 124 + r % 2 * 62 + 4, -116 + r * 64, 116, 56, 14,
                      ("#ffe3d0", "#3d1b3b")[c.random.random() < 0.5], alpha=c.random.uniform(0.04, 0.1))
    c.box(238, 92, 764, 516, 40, "#3d1b3b", alpha=0.3)
    c.box(232, 84, 776, 520, 40, slant("#c99aa0", (0.5, "#a87890"), "#7f5878"))
    c.box(246, 96, 748, 496, 30, slant("#6f4a6c", "#8f6480"))
    for x in range(6):
        for y in range(4):
            ax, ay = 256 + x * 125, 104 + y * 128
            if x < 5:                            # grooves, where a bridge may lie
                c.box(ax + 98, ay + 34, 34, 26, 6, "#4a2c50", alpha=0.4)
            if y < 3:
                c.box(ax + 39, ay + 90, 26, 44, 6, "#4a2c50", alpha=0.4)
            c.box(ax, ay, 104, 96, 22, "#4a2c50", alpha=0.42)
            c.box(ax + 3, ay + 6, 98, 90, 20, slant("#7f5a78", "#95708a"), alpha=0.8)
    for x, y in ((214, 70), (1026, 70), (214, 616), (1026, 616)):
        c.oval(x, y, 110, 110, glow("#ffc46a", 0.7))
        c.box(x - 9, y - 8, 18, 34, 6, across("#fffaf0", "#ecd0c0"))
        c.shape(path("M", x, y - 34, "q15 22 0 30q-15 -8 0 -30z"), down("#fff6cc", "#ffae4e"))
    yield c

    c = Chart("s2_last", seed=7)                 # the last floor is one door, and three opinions about dinner
    c.box(-200, -120, 1680, 960, 0, outwards("#c98f92", (0.5, "#8f6080"), "#4f3560", r=0.7))
    for r in range(15):
        for i in range(14):
            if c.random.random() < 0.5:
                c.box(-200 + i * 124 + r % 2 * 62 + 4, -116 + r * 64, 116, 56, 14,
                      ("#ffe3d0", "#3d1b3b")[c.random.random() < 0.5], alpha=c.random.uniform(0.05, 0.12))
    c.oval(620, 360, 420, 300, glow("#ffe0a0", 0.8))
    arch(c, 620, 590, 300, 400, slant("#f3dcc8", "#b98f92"))
    arch(c, 620, 590, 244, 366, down("#5a2a48", "#8f4f60", "#d98f6c"))
    c.oval(620, 440, 150, 160, glow("#ffcf7c", 0.8))
    for i, k in enumerate(("#ee7a66", "#f3bf58", "#9cc86a")):
        x = 380 + i * 240
        c.stamp(lambda p, k=k: (p.shape("M-84 -230H84C96 -190 138 -180 138 -130V-28Q138 0 108 0H-108Q-138 0 -138 -28"
                                        "V-130C-138 -180 -96 -190 -84 -230Z",
                                        slant("#ffffff", (0.5, lit(k, 0.75)), lit(k, 0.4))),
                                p.shape("M-126 -128q42 -16 84 0t84 0t84 0V-32Q126 -10 104 -10H-104Q-126 -10 -126 -32Z",
                                        slant(lit(k, 0.4), (0.5, k), shade(k, 0.2))),
                                p.box(-96, -248, 192, 26, 10, slant("#fff4dc", "#c9ab90")),
                                glint(p, "M-106 -40V-110", 12, 0.7)), x, 588, 0.78)
    c.box(440, 584, 360, 30, 12, down("#f6e3d0", "#b98f92"))
    yield c


# ---------------------------------------------------------------------------------- season 3
LINE = ("M-240 430C-160 400 -90 430 -40 470C80 540 150 540 210 470S340 260 450 330S600 560 720 500"
        "S850 250 960 310S1120 520 1330 420S1560 300 1680 380S1900 470 2040 400")


@place
def map_s3():
    """One long paper: the line of the Dessert Train, from the clinic's gates to its last stop."""
    c = Chart("s3", width=2080, seed=8)
    c.box(-200, -120, 2080, 960, 0, fall(-120, 560, "#b9c3f4", (0.4, "#f3c9e3"), "#ffe9dc"))
    for x, y, w in ((60, 120, 260), (420, 70, 220), (760, 130, 280), (1180, 80, 250), (1560, 130, 300),
                    (1800, 60, 220)):
        cloud(c, x, y, w, "#ffffff", "#f3d0ea")
    haze = "#fbe3ee"
    for x, w, h, k in ((40, 420, 190, "#f4bccb"), (560, 480, 230, "#cbb9ee"), (900, 380, 170, "#f6d9b4"),
                       (1300, 500, 250, "#f4bccb"), (1720, 460, 210, "#c9e9dd")):
        cake(c, x, 420, w, h, k, haze, 0.5, x == 1300)
    stands = ((122, 424), (316, 292), (520, 262), (590, 424), (800, 256), (1076, 262), (1236, 356), (1500, 314))
    for i, (x, y) in enumerate(stands):          # a hill for everyone who lives here
        k = ("#f3b3cf", "#d9b3e3", "#f6c3b8", "#bfe0d8")[i % 4] if y < 400 else None
        if k:
            c.shape(path("M", x - 210, 470, "C", x - 130, 440, x - 130, y - 10, x, y - 10,
                         "C", x + 130, y - 10, x + 130, 440, x + 210, 470,
                         "Z"), fall(y - 10, 460, lit(k, 0.4), (0.6, mix(k, haze, 0.3)), mix(k, haze, 0.6)))
    for y, k, f, bumps in ((362, "#f3b9d3", 0.35, 3), (430, "#f7c9d6", 0.2, 4), (520, "#fbd9dc", 0.1, 5)):
        pts = [(x, y + 30 * math.sin(x * bumps * 0.0021 + y)) for x in range(-200, 1921, 40)]
        c.shape(smooth(pts) + "V840H-200Z", fall(y - 30, y + 190, lit(k, 0.45), mix(k, haze, f)))
    spots = sorted((c.random.uniform(370, 800), c.random.uniform(-190, 1870), i) for i in range(96))
    for y, x, i in spots:
        s = 0.55 + (y - 340) / 800
        if i % 3:
            lolly(c, x, y, 62 * s, 17 * s, ("#f39ab2", "#f3c06f", "#8fcfc0", "#b9a5e6")[i % 4], "#ffffff")
        else:
            tree(c, x, y, 80 * s, ("#f7a9c0", "#a3dcc4")[i % 2], "#c9a3a0")
    c.line(LINE, "#b46b9c", 44, alpha=0.18, transform="translate(0 8)")
    c.line(LINE, "#fffdf8", 34)
    c.shape(LINE, "none", stroke="#f2667a", stroke_width=34, stroke_dasharray="16 22")
    c.line(LINE, "#ffffff", 6, alpha=0.5, transform="translate(0 -9)")

    def clinic(p):
        for y, w, h, k in ((0, 230, 82, "#fbc3d3"), (-78, 170, 62, "#fff3ea"), (-136, 110, 50, "#bfe6d8")):
            p.box(-w / 2, y - h, w, h, 12, slant(lit(k, 0.6), k, shade(k, 0.16)))
            cream(p, -w / 2 + 8, w / 2 - 8, y - h + 2, 9)
        arch(p, 0, 0, 46, 56, "#e08fa9")
        p.shape(heart(0, -212, 24), ball("#ffc9d4", "#ee5a78"))

    def box_of_chocolates(p):
        p.shape("M-110 -60L-90 -150H90L110 -60Z", slant("#ffc9c0", "#d9707c"))
        p.box(-114, -62, 228, 62, 12, slant("#ffb3ac", "#d9606c", "#97364e"))
        for i in range(4):
            p.box(-88 + i * 46, -84, 36, 30, 7, slant("#b98070", "#7a4a4c"))
        p.box(-10, -62, 20, 62, 2, "#fff0c8")

    def mansion(p):
        for x, w, h in ((-70, 60, 120), (70, 60, 120), (0, 90, 150)):
            p.box(x - w / 2, -h, w, h, 5, slant("#f6dce6", "#c98fae"))
            p.shape(path("M", x - w * 0.62, -h + 4, "L", x, -h - w * 0.9, "L", x + w * 0.62, -h + 4,
                         "Z"), slant("#e0708c", "#8f3f6c"))
            p.box(x - 9, -h + 24, 18, 30, 9, "#ffe29a")
        arch(p, 0, 0, 34, 50, "#8f3f6c")

    def suds(p):
        p.box(-74, -150, 148, 150, 22, slant("#ffffff", "#d3dff0", "#a3b5d6"))
        p.oval(0, -70, 52, 52, ball("#ffffff", "#b9c9dc"))
        p.oval(0, -70, 41, 41, slant("#a3e0ea", "#5fb0d0"))
        for x, y, r in ((-84, -10, 30), (-40, 2, 26), (10, 0, 30), (60, 2, 26), (92, -10, 24), (30, -176, 17),
                        (52, -202, 12), (8, -210, 9)):
            p.oval(x, y, r, r * 0.9, ball("#ffffff", (0.6, "#f6fcff"), "#bfd9ee"))

    def factory(p):
        p.box(-110, -84, 220, 84, 8, slant("#b9b5e3", "#7f7ab8"))
        for i in range(4):
            p.shape(path("M", -110 + i * 55, -82, "v-34l55 34z"), slant("#d9d5f2", "#9f9ace"))
            p.box(-98 + i * 55, -56, 30, 26, 5, "#ffe29a")
        gear(p, 70, -140, 34, "#e6b26c", 9)
        gear(p, 20, -126, 24, "#d98f8a", 8)

    def pan(p):
        p.shape("M-150 0C-100 -20 -90 -70 -60 -80H60C90 -70 100 -20 150 0Z", slant("#ffd99a", "#dc964e"))
        p.line("M72 -140L160 -176", "#8a5f6c", 15)
        p.shape("M-86 -150Q-84 -84 -40 -80H40Q84 -84 86 -150Z", ball("#ffc9a8", "#dd8f66", "#8f4f50"))
        p.oval(0, -150, 88, 19, across("#ffe3c4", "#dd8f66"))
        p.oval(0, -149, 76, 13, slant("#ffe99a", "#f3a542"))

    def station(p):
        p.box(-120, -90, 240, 90, 8, slant("#fff6ea", "#f3cbb0"))
        roof(p, 0, -84, 240, 66, "#e8735c", 22, 0.7, 3)
        p.oval(0, -118, 24, 24, ball("#fff6cc", GOLD))
        p.oval(0, -118, 18, 18, "#fffaf0")
        p.line("M0 -118V-130M0 -118H8", "#5a2a48", 3)
        for x in (-76, 0, 76):
            arch(p, x, 0, 44, 60, "#8fc6e6" if x else "#a8604f")
    for art, x, y, s in ((clinic, 122, 424, 0.76), (box_of_chocolates, 316, 292, 0.56), (mansion, 520, 262, 0.76),
                         (suds, 590, 424, 0.6), (factory, 800, 256, 0.72), (piece("bakery"), 1076, 262, 0.42),
                         (pan, 1236, 356, 0.6), (station, 1500, 314, 0.72)):
        c.stamp(art, x, y, s)
    yield c


# ---------------------------------------------------------------------------------- season 4
def isle(c, x, y, w, h, sand="#ffefc6", grass=None):
    r, pts = c.random, []
    for i in range(11):
        a = math.tau * i / 11
        pts.append((x + w / 2 * math.cos(a) * r.uniform(0.86, 1.1), y + h / 2 * math.sin(a) * r.uniform(0.88, 1.08)))
    for grow, alpha in ((36, 0.22), (18, 0.4)):
        c.shape(smooth(pts, True), "#ffffff", edge=("#ffffff", grow), alpha=alpha)
    c.shape(smooth([(a, b + 9) for a, b in pts], True), shade(sand, 0.25))
    c.shape(smooth(pts, True), slant(lit(sand, 0.6), sand))
    if grass:
        c.shape(smooth([(x + (a - x) * 0.72, y - 5 + (b - y) * 0.66) for a, b in pts], True),
                slant(lit(grass, 0.5), grass))


def chart_of_the_sea(name, waters, night, storm):
    c = Chart(name, seed=9)
    c.box(-200, -120, 1680, 960, 0, slant(*waters))
    for i in range(16):                          # depth lines, like old charts have
        a = i * 0.39
        c.line(smooth([(px, 130 + i * 46 + 30 * math.sin(px * 0.006 + a) + 16 * math.sin(px * 0.013 + a * 2))
                       for px in range(-200, 1521, 60)]), "#ffffff", 3, alpha=0.12)
    c.oval(1150, 190, 520, 400, glow(night, 1))
    c.oval(1150, 190, 330, 260, glow(night, 0.9))
    ripples(c, ((40, 200), (330, 130), (560, 590), (110, 590), (760, 170), (1000, 600), (620, 330), (250, 560),
                (900, 560), (-120, 380), (1330, 480), (300, -40), (700, 760)), alpha=0.45)
    isle(c, 160, 448, 230, 130, "#e9d6c4" if not storm else "#c9b0b0", "#bfcf9c" if not storm else None)
    isle(c, 424, 316, 240, 130, "#ffdfc0" if not storm else "#dcb0a4")
    isle(c, 640, 500, 250, 150, "#e9e0f4" if not storm else "#b9a9d0")
    isle(c, 850, 344, 220, 124, "#ffefc6" if not storm else "#d3b59c", "#a9d68c" if not storm else None)

    def claws(p):
        k = "#e98774"
        p.shape("M-70 0C-90 -60 -60 -110 -16 -116C-30 -90 -40 -60 -26 0Z", ball(lit(k, 0.6), k, shade(k, 0.3)))
        p.shape("M66 0C96 -70 70 -150 -2 -160C36 -130 40 -70 18 0Z", ball(lit(k, 0.6), k, shade(k, 0.3)))

    def bills(p):
        for i in range(9):
            w = 46 - i * 2.4
            p.box(-w + (i * 7 % 9) - 4, -14 - i * 13, w * 2, 13, 5,
                  down("#ffffff", ("#f3e6ee", "#fbd9d0", "#fdf0c4")[i % 3]), transform="rotate(%d)" % ((i * 5 % 7) - 3))
        p.oval(0, -146, 80, 60, glow("#fff0a8", 0.95))
        p.box(-19, -158, 38, 28, 6, across("#fffbe0", "#ffd872"))
        p.shape("M-26 -156Q0 -200 26 -156Z", ball("#ffb3a8", "#d9606c"))

    def stilts(p):
        for x in (-46, -16, 16, 46):
            post(p, x, 0, 8, 40)
        board(p, 0, -36, 116, 11)
        p.box(-40, -86, 80, 50, 5, slant("#fffaf0", "#e3c9b5"))
        p.shape("M-54 -82Q-30 -124 0 -126Q30 -124 54 -82Z", slant("#b9d3e6", "#6f8fae"))
        arch(p, 0, -36, 20, 32, "#c9707c")
    c.stamp(stilts, 150, 404, 0.9)
    c.stamp(claws, 440, 280, 0.66)
    c.stamp(bills, 690, 450, 0.68)
    c.stamp(piece("palm"), 812, 330, 0.42)
    c.stamp(piece("palm"), 890, 334, 0.34, flip=True)
    for sail_, dx, dy, s in (("ship_sail_back", -170, -560, 0.86), ("ship", 0, 0, 1), ("ship_sail_front", 90, -610, 1),
                             ("ship_flag", 90, -650, 1)):
        c.stamp(piece(sail_), 1030 + dx * 0.2, 446 + dy * 0.2, s * 0.2)
    c.oval(1032, 452, 92, 8, "#ffffff", alpha=0.6)
    x, y = 1140, 196                             # a place is laid where the sea runs out
    c.oval(x, y + 24, 122, 40, "#2f2358", alpha=0.35)
    c.oval(x, y + 14, 118, 40, slant("#ffffff", "#cdbfe6"))
    c.oval(x, y + 13, 84, 27, slant("#d9cdee", "#ffffff"))
    for dx, fork in ((-150, 1), (150, 0)):
        c.box(x + dx - 5, y - 60, 10, 110, 5, across("#ffffff", "#b9add6"))
        if fork:
            c.line(path("M", x + dx - 20, y - 116, "v30q0 34 20 34t20 -34v-30"), "#e9e0f6", 8)
            c.line(path("M", x + dx, y - 116, "v50"), "#e9e0f6", 8)
        else:
            c.shape(path("M", x + dx - 5, y - 40, "V", y - 112, "q26 10 22 72z"), across("#ffffff", "#b9add6"))
    for i in range(26):
        s = c.random.choice((1.6, 2.2, 3))
        a, d = c.random.random() * math.tau, c.random.uniform(130, 330)
        c.oval(x + d * math.cos(a), y + d * 0.62 * math.sin(a), s, s, "#fff8dc", alpha=0.85)
    course = "M160 470 C230 400 320 350 420 350 S560 520 640 520 S780 380 850 376 S950 500 1030 492 S1160 380 1140 262"
    for colour, width in (("#ffffff", 15), ("#f2667a" if not storm else "#ffc24e", 9)):
        c.line(course, colour, width, stroke_dasharray="1 24")
    for px, py, s in ((-110, 640, 1), (1340, 700, 0.9)) if not storm else ():
        cloud(c, px, py, 260 * s, "#ffffff", "#cfeaf0", 0.8)
    if storm:
        for px, py, w in ((120, 90, 340), (560, 60, 300), (960, 640, 360), (300, 690, 380), (-100, 300, 260),
                          (1380, 420, 260)):
            cloud(c, px, py, w, "#b9b5dc", "#6f6fae", 0.85)
        for px, py in ((255, 185), (600, 100), (1010, 586)):
            c.shape(path("M", px, py, "l-18 42h17l-12 40l40 -54h-19l14 -28z"), down("#fff6cc", "#ffc24e"))
    else:
        x, y = 1010, 636                         # the compass points to dinner
        c.oval(x, y, 50, 50, "#fffaf0", alpha=0.55)
        c.shape(path("M", x, y - 44, "L", x + 11, y, "L", x, y + 44, "L", x - 11, y,
                     "Z"), down("#f2667a", (0.5, "#f2667a"), (0.51, "#ffffff"), "#ffffff"))
        c.shape(path("M", x - 34, y, "L", x, y - 8, "L", x + 34, y, "L", x, y + 8, "Z"), "#ffd98a")
    return c


@place
def map_s4():
    yield chart_of_the_sea("s4", ["#cdf5ea", (0.4, "#6fcfe0"), (0.75, "#4a9fd6"), "#3f78c0"], "#6a48a0", False)
    yield chart_of_the_sea("s4_challenge", ["#a9b0de", (0.4, "#7f80c0"), (0.75, "#5a5aa3"), "#463f86"], "#8f3f7c", True)


# ---------------------------------------------------------------------------------- epilogue
@place
def map_epilogue():
    """The fair, on a paper larger than its window; 0, 0 is where it opens. Below it the sea goes on."""
    c = Chart("epilogue", left=-1000, top=-650, width=2000, height=1200, seed=10)
    c.box(-1000, -650, 2000, 1200, 0, slant("#e3f3c0", (0.5, "#c6e6a8"), "#a9d8a4"))
    for i in range(70):
        x, y = c.random.uniform(-1000, 420), c.random.uniform(-650, 550)
        c.oval(x, y, c.random.uniform(60, 170), c.random.uniform(30, 80),
               glow(c.random.choice(("#9cd08c", "#f3f8c6", "#b5e0a0")), 0.55))
    shore = [(300, -660), (270, -520), (360, -400), (330, -290), (300, -180), (390, -60), (370, 50), (430, 150),
             (500, 260), (470, 380), (540, 560)]
    for grow, colour in ((60, "#fff1cc"), (34, "#ffffff")):
        c.line(smooth(shore), colour, grow)
    c.shape(smooth(shore) + "H1000V-650Z", slant("#cdf3ee", (0.4, "#86d3e0"), "#5fa9d3"))
    ripples(c, ((520, -430), (640, -240), (470, -120), (700, 20), (560, 130), (820, -80), (640, 330), (860, 240),
                (780, -520), (900, 440)))
    main = ((-494, 42), (-350, 4), (-70, 46), (200, -18), (330, 132))
    for d in (smooth([(-1010, 90), (-760, 20), (-600, 80), *main]),
              "M-350 4C-350 -76 -270 -126 -180 -122C-90 -120 -60 -210 -40 -280",
              "M-70 46C-80 130 -160 196 -220 192C-330 190 -400 250 -470 330",
              "M330 132C350 180 356 260 372 330C382 370 396 400 410 430"):
        road(c, d, 40, "#fffbf0", None)
    road(c, smooth([(-1010, 90), (-760, 20), (-600, 80), *main]), 40, "#fffbf0", "#f5b84c")
    ways = main + ((-960, 80), (-880, 50), (-820, 30), (-760, 20), (-700, 40), (-650, 70), (-600, 80), (-550, 66),
                   (-420, 22), (-280, 14), (-210, 26), (-140, 40), (0, 38), (60, 20), (130, -4), (270, 10), (310, 80),
                   (-350, -60), (-300, -108), (-240, -124), (-180, -122), (-110, -140), (-76, -200), (-50, -250),
                   (-40, -290), (-76, 110), (-130, 170), (-220, 192), (-300, 196), (-380, 240), (-430, 290),
                   (-470, 330), (345, 180), (360, 230), (368, 280), (374, 330), (390, 380), (410, 430))
    ones = []                                    # by their feet, so that near things stand before far ones
    for _ in range(120):
        x, y = c.random.uniform(-980, 300), c.random.uniform(-620, 540)
        if min(math.dist((x, y), p)
               for p in ways) > 58 and not (-570 < x < -370 and -240 < y < -20 or 110 < x < 300 and -180 < y < 0):
            ones.append((y, "tree", x, c.random.uniform(44, 74)))
    for x, y, what, s in ((-470, -44, "wheel", 0.42), (-440, 190, "tent2", 0.54), (-640, -150, "tent1", 0.66),
                          (-300, -210, "tent0", 0.6), (40, -70, "tent0", 0.5), (-200, -40, "drum", 0.44),
                          (130, 170, "booth", 0.42), (-60, 250, "tent3", 0.54), (30, 130, "big_tree", 0.22),
                          (-560, 240, "castle", 0.36), (190, 300, "house_0", 0.42), (-620, 440, "house_1", 0.42),
                          (-820, -260, "tent3", 0.6), (-640, -400, "tram", 0.4), (130, -400, "palm", 0.4),
                          (-220, -430, "house_0", 0.42), (-850, 330, "well", 0.42), (-320, 440, "parasol_0", 0.4),
                          (240, 470, "parasol_1", 0.42), (90, -250, "house_1", 0.4), (-760, 200, "tent0", 0.5)):
        ones.append((y, what, x, s))
    for y, what, x, s in sorted(ones):
        if what == "tree":
            tree(c, x, y, s, c.random.choice(("#86c980", "#7cbf8c", "#f5b0c0", "#a3d37c")), "#a07a68",
                 c.random.choice(("round", "tall", "round")))
        elif what.startswith("tent"):
            k = int(what[4])
            c.oval(x, y, 110 * s, 14 * s, "#5a2440", alpha=0.16)
            tent(c, x, y, 230 * s, 230 * s, ("#ee6f80", "#5fafc4", "#f0ac4c", "#9f84d8")[k], "#fffaf2", "#ffffff", 0)
        elif what == "wheel":
            c.stamp(piece("wheel_stand"), x, y, s * 1.1)
            c.stamp(piece("wheel"), x, y - 200 * s * 1.08, s * 0.94)
        elif what == "tram":
            c.stamp(piece("tram"), x, y, s)
            c.stamp(piece("tram_front"), x, y, s)
        else:
            c.stamp(piece(what), x, y, s)

    def turtle(p):
        k = "#7fb08c"
        p.shape("M96 -8C120 -50 124 -96 158 -96C190 -92 188 -54 160 -50C150 -20 140 0 110 6Z",
                ball("#e3f3c0", "#a9c98c", "#7fa57c"))
        p.oval(164, -76, 4, 5, "#4a2650")
        p.shape("M-130 0C-130 -90 -80 -130 0 -130C80 -130 130 -90 130 0Q0 16 -130 0Z",
                ball(lit(k, 0.65), k, shade(k, 0.3)))
        for x, y, r in ((0, -76, 32), (-62, -48, 27), (62, -48, 27)):
            p.shape("M" + "L".join("%s %s" % (n(x + r * math.cos(i * 1.047)), n(y + r * 0.8 * math.sin(i * 1.047)))
                                   for i in range(6)) + "Z", lit(k, 0.35), edge=(lit(k, 0.55), 7))
        tree(p, -20, -124, 70, "#f5a9bd")
        tree(p, 34, -118, 50, "#8ccf8e")

    def stage(p):
        p.box(-110, -16, 220, 18, 8, down("#f6d3a8", "#b97f68"))
        p.box(-96, -140, 192, 126, 10, slant("#ffd98a", "#f0a070"))
        p.oval(0, -66, 34, 34, ball("#fff6c4", "#ffc85c", "#ee9550"))
        for side in (-1, 1):
            p.shape(path("M", side * 98, -140, "V", -14, "H", side * 58, "Q", side * 40, -90, side * 20, -140,
                         "Z"), across("#f28f90", "#c9505f") if side > 0 else across("#c9505f", "#f28f90"))
        for i in range(6):
            p.shape(path("M", -108 + i * 36, -150, "h36v16a18 16 0 0 1 -36 0z"), down("#c9505f", "#ee7f80"))

    def shell(p):
        for i in range(7):
            a0, a1 = math.pi * (1 + i / 7), math.pi * (1 + (i + 1) / 7)
            am = (a0 + a1) / 2
            p.shape(path("M0 0L", 90 * math.cos(a0), 110 * math.sin(a0), "Q", 108 * math.cos(am), 134 * math.sin(am),
                         90 * math.cos(a1), 110 * math.sin(a1), "Z"), slant(("#ffe3ea", "#fbb9cc")[i % 2], "#d98fb8"))
        p.shape("M-92 -8Q0 -26 92 -8Q70 30 0 30Q-70 30 -92 -8Z", ball("#ffffff", "#f9c3d3", "#c98fae"))
        p.oval(0, -34, 27, 27, ball("#ffffff", "#f6ecf6", "#cdbfe0"))
    c.stamp(turtle, 560, -230, 0.62)
    c.oval(566, -226, 100, 9, "#ffffff", alpha=0.7)
    c.stamp(stage, 200, -48, 0.72)
    c.stamp(shell, 560, 66, 0.62)
    c.oval(560, 84, 84, 8, "#ffffff", alpha=0.7)
    for part, dx, dy, s in (("ship_sail_back", -170, -560, 0.86), ("ship", 0, 0, 1), ("ship_sail_front", 90, -610, 1),
                            ("ship_flag", 90, -650, 1)):
        c.stamp(piece(part), 560 + dx * 0.22, 420 + dy * 0.22, s * 0.22)
    c.oval(562, 426, 100, 8, "#ffffff", alpha=0.7)
    yield c
