"""Places outside the story's fights: mine, maze, pier, title, loading, and the game's lettering."""
import math

from brushes import across, ball, box, dot, down, fall, glow, group, line, lit, mix, n, path, shade, shape, slant
from places.buildings import Piece, WOOD, beam, shadow
from places.fights import cake, crystal, layers
from places.land import Layer, ground, hill, land, patches, peak, place, ridge, smooth, tree, tuft


# ---------------------------------------------------------------------------------- mine
def rock_edge(layer, at, colour, dark, up=True):
    """Cave rock that closes the picture from above."""
    points = [(x, at(x)) for x in range(0, layer.width + 32, 32)]
    layer.shape(smooth(points) + "V%dH0Z" % layer.top, fall(layer.top, max(y for _, y in points), dark, (0.6, colour),
                                                            lit(colour, 0.22)))


def icicles(layer, at, colour, count, size):
    for i in range(count):
        x = layer.width * (i + layer.random.uniform(-0.3, 0.3)) / count % layer.width
        h, w = size * layer.random.uniform(0.5, 1.2), size * layer.random.uniform(0.16, 0.26)
        y = at(x) - 14
        layer.shape(path("M", x - w * 1.5, y, "Q", x - w * 0.4, y + h * 0.3, x, y + h,
                         "Q", x + w * 0.4, y + h * 0.3, x + w * 1.5, y, "Z"), down(colour, lit(colour, 0.34)),
                    x - w * 2, x + w * 2)


@place
def mine():
    new, haze = layers("mine", 12), "#d9d3f0"
    far = new("far", -130, 660)
    roof = ridge(far, 120, 40, (1, 2, 3, 5, 8))
    rock_edge(far, roof, mix("#8f8cc4", haze, 0.25), "#5f5c9c")
    icicles(far, roof, mix("#8f8cc4", haze, 0.3), 26, 80)
    for x, w, h in ((90, 260, 240), (400, 200, 150), (760, 240, 120), (1130, 220, 170), (1420, 280, 260),
                    (1760, 240, 180)):
        far.shape(smooth([(x - w, 500), (x - w * 0.5, 500 - h * 0.4), (x - w * 0.16, 500 - h),
                          (x + w * 0.2, 500 - h * 0.92), (x + w * 0.48, 500 - h * 0.36), (x + w, 500)]) + "Z",
                  fall(500 - h, 500, mix("#a9a4d6", haze, 0.25), mix("#a9a4d6", haze, 0.75)), x - w, x + w)
    yield far
    mid = new("mid", -130, 660)
    mid.oval(905, 380, 330, 240, glow("#d8fff4", 0.75))
    for x, h, c in ((860, 300, "#8fe6dc"), (1010, 200, "#f3b3d6"), (740, 150, "#b9c4ff"), (150, 170, "#f3b3d6"),
                    (40, 110, "#8fe6dc"), (1330, 150, "#b9c4ff"), (1580, 240, "#8fe6dc"), (1720, 150, "#f3b3d6")):
        mid.oval(x, 505 - h * 0.3, h * 0.8, h * 0.6, glow(lit(c, 0.3), 0.5))
        crystal(mid, x, 512, h, c, haze, 0.08)
    wood = mix(WOOD, haze, 0.16)
    for x in (400, 1200, 1920):                  # props of the old gallery
        for dx in (-92, 92):
            beam(mid, x + dx - 10, 190, 20, 322, wood)
        beam(mid, x - 124, 176, 248, 24, wood)
        for side in (-1, 1):
            mid.line(path("M", x + side * 88, 262, "L", x + side * 40, 200), shade(wood, 0.12), 13)
        mid.box(x - 2, 198, 4, 24, 2, shade(wood, 0.4))
        mid.oval(x, 240, 110, 110, glow("#ffcf7a", 0.85))
        mid.box(x - 13, 222, 26, 34, 9, down("#fff6c8", "#ffd072", "#f5a552"))
        mid.box(x - 16, 216, 32, 9, 4, shade(wood, 0.35))
        mid.box(x - 16, 253, 32, 8, 4, shade(wood, 0.35))
    top = ridge(mid, 22, 26, (1, 2, 3, 5))
    rock_edge(mid, top, "#6f68a6", "#443d78")
    icicles(mid, top, "#6f68a6", 20, 90)
    yield mid
    floor = new("floor", 480, 380)
    ground(floor, ridge(floor, 504, 5, (2, 3, 5)), "#cfc4e6", "#a79fce", "#efe6fb")
    for y, size in ((566, 3), (604, 5)):         # the cart track
        floor.box(0, y, 2048, size + 2, 0, "#8f83b5", 0.55)
        floor.box(0, y - 1, 2048, size * 0.5, 0, "#f2ecff", 0.7)
    for i in range(32):
        floor.shape("M%d 561h26l3 54h-32z" % (i * 64 + 20), "#9a7f95", i * 64, i * 64 + 60, alpha=0.26)
    patches(floor, 630, 850, "#e3daf6", 14, 110, 0.35)
    patches(floor, 530, 850, "#7a70aa", 16, 60, 0.18)
    yield floor


# ---------------------------------------------------------------------------------- maze room
@place
def maze():
    new = layers("maze", 13)
    back = new("far", -130, 660)                 # what one sees through the arches
    back.box(0, -130, 2048, 660, 0, fall(-130, 500, "#7fb0b4", (0.5, "#bfdcd2"), "#f0f2d6"))
    for i in range(8):
        x = i * 256 + 128
        back.oval(x, 380, 150, 190, glow("#fff6d0", 0.9))
        back.shape(path("M", x - 44, "500V330", "Q", x - 40, 262, x, 262, "Q", x + 40, 262, x + 44, "330V500Z"),
                   fall(262, 500, "#9cc6c0", "#d9e8d2"))
        back.shape(path("M", x - 32, "500V336", "Q", x - 29, 276, x, 276, "Q", x + 29, 276, x + 32, "336V500Z"),
                   fall(276, 500, "#fff0c4", "#fffbe6"))
    yield back
    wall = new("wall", -130, 660)
    brick = "#d2b4a0"
    d, span = "M0 -130H2048V512H0Z", 512
    for k in range(4):                           # the wall, with an archway every 512 units
        x = k * span + 640 % span
        d += path("M", x + 118, "512V290", "C", x + 108, 150, x - 108, 150, x - 118, "290V512Z")
    wall.shape(d, fall(-130, 512, "#8a6f8c", (0.35, "#bd9a9c"), (0.75, "#e3c5ae"), "#f0dcc0"), fill_rule="evenodd")
    for row in range(17):
        y = -110 + row * 36
        for k in range(32):
            x = k * 64 + (row % 2) * 32
            near_arch = min(abs((x + 24 - 640 % span) % span), span - abs((x + 24 - 640 % span) % span))
            if wall.random.random() < 0.3 and (near_arch > 172 or y < 130):
                wall.box(x, y, 50, 22, 8, ("#fff0dc", "#8f6678")[(row + k) % 2], alpha=0.22)
    for k in range(4):
        x = k * span + 640 % span
        for i in range(11):                      # the stones of the arch
            a = math.pi * (i + 0.5) / 11
            cx, cy = x - 122 * math.cos(a), 292 - 114 * math.sin(a)
            wall.add(box(-17, -21, 34, 40, 9, slant(lit(brick, 0.6), shade(brick, 0.12)),
                         transform=f"translate({n(cx)} {n(cy)}) rotate({n(math.degrees(a) - 90)})"), cx - 30, cx + 30)
        for side in (-1, 1):
            for i in range(5):
                wall.box(x + side * 122 - 19, 304 + i * 42, 38, 38, 9, slant(lit(brick, 0.6), shade(brick, 0.14)))
        px = x + 256                             # a shelf of jars between two arches, a lamp above
        wall.oval(px, 160, 150, 150, glow("#ffd988", 0.8))
        wall.box(px - 4, 176, 8, 30, 4, "#8a6a5c")
        wall.shape(path("M", px - 15, 176, "C", px - 22, 150, px - 4, 142, px, 112,
                        "C", px + 8, 140, px + 22, 150, px + 15, 176, "Z"), down("#ffb95e", "#ffe08a", "#fff6cc"))
        for y in (286, 372):
            for j in range(3):
                c = ("#e9a08c", "#a9cf9c", "#f0cf86", "#bfb0dc", "#9fcbd3")[(j + k + y) % 5]
                jx, w = px - 48 + j * 48, 34
                wall.box(jx - w / 2, y - 48, w, 48, 10, slant(lit(c, 0.65), c, shade(c, 0.14)))
                wall.box(jx - w / 2 + 2, y - 55, w - 4, 11, 4, slant("#fff4dc", "#c9ab90"))
            wall.box(px - 82, y, 164, 13, 5, down(lit("#b98b6c", 0.4), "#a87c62"))
    yield wall
    floor = new("floor", 490, 370)
    planks_ = ((504, 26), (530, 34), (564, 46), (610, 62), (672, 84), (756, 112))
    land(floor, lambda x: 504, fall(504, 860, "#f3e2c8", (0.3, "#e0c8b0"), "#b3938f"))
    for row, (y, h) in enumerate(planks_):       # flagstones
        step = 2048 / round(2048 / (h * 2.6))
        x = -step * (0.5 if row % 2 else 0)
        while x < 2048:
            floor.box(x + 3, y + 2, step - 6, h - 4, min(12, h * 0.25),
                      ("#fff4e2", "#b08c82")[floor.random.random() < 0.4], alpha=0.26)
            x += step
    floor.box(0, 500, 2048, 8, 0, "#fff6dc")
    yield floor


# ---------------------------------------------------------------------------------- fishing pier
@place
def pier():
    new, haze = layers("pier", 14), "#e6f3f0"
    far = new("far", 250, 230)
    for x, w, h, c in ((200, 620, 100, "#8fc0b4"), (1350, 760, 130, "#9ab6cf"), (1800, 560, 90, "#8fc0b4")):
        far.shape(smooth([(x - w / 2, 436), (x - w * 0.3, 436 - h * 0.55), (x - w * 0.08, 436 - h),
                          (x + w * 0.14, 436 - h * 0.82), (x + w * 0.32, 436 - h * 0.3), (x + w / 2, 436)]) + "Z",
                  fall(436 - h, 436, lit(mix(c, haze, 0.2), 0.2), mix(c, haze, 0.62)), x - w / 2, x + w / 2)
    for i in range(20):
        x = far.random.choice((200, 1800)) + far.random.uniform(-170, 170)
        tree(far, x, 436 - 40 * max(0, 1 - abs(x % 1600 - 200) / 200), far.random.uniform(26, 46),
             mix("#79b79c", haze, 0.3), "#a08c86")
    x = 960                                      # a boat on its way home
    far.shape("M%d 424q50 8 104 -2q-8 24 -26 26h-48q-22 -2 -30 -24z" % (x - 52), down("#f0a894", "#c9808a"))
    far.box(x - 3, 322, 5, 102, 2.5, "#b08a80")
    far.shape(path("M", x + 5, 324, "C", x + 44, 352, x + 54, 390, x + 56, 412, "H", x + 5,
                   "Z"), slant("#ffffff", "#f3dfd8"))
    far.shape(path("M", x - 6, 334, "C", x - 26, 360, x - 36, 392, x - 40, 410, "H", x - 6,
                   "Z"), slant("#fff6e8", "#e9ccca"))
    yield far
    sea = new("sea", 425, 435)
    sea.box(0, 434, 2048, 426, 0, fall(434, 860, "#cdeeee", (0.1, "#97d8de"), (0.45, "#5fb4cb"), "#3f84ae"))
    for i in range(110):
        t = sea.random.random() ** 1.5
        y = 440 + t * 400
        w = (22 + t * 120) * sea.random.uniform(0.6, 1.4)
        sea.box(sea.random.uniform(0, 2048), y, w, 1.6 + t * 5, 3, "#eafcfa", alpha=0.6 - t * 0.4)
    yield sea
    for name, y, height, colour, low, seed in (("wave_back", 560, 130, "#78c6d6", "#5fb0c9", 1),
                                               ("wave_front", 640, 220, "#5aaccb", "#3c7fab", 2)):
        wave = Layer("pier/%s.svg" % name, top=y - 30, height=height + 30, seed=seed)
        at = lambda x: y + 7 * math.sin(math.tau * 8 * x / 2048 + seed) + 5 * math.sin(math.tau * 5 * x / 2048)
        land(wave, at, fall(y - 10, y + height, (0, lit(colour, 0.35), 0.85), (0.3, colour, 0.75), (1, low, 0.9)))
        points = [(x, at(x)) for x in range(0, 2049, 32)]
        wave.line(smooth(points), "#f2fffc", 4, alpha=0.65)
        yield wave

    glitter = Layer("pier/sunpath.svg", 420, 0, 270, 6, loop=False)      # the low sun on the water
    for i in range(46):
        t = (i / 45) ** 1.3
        w = (24 + t * 130) * glitter.random.uniform(0.4, 1)
        glitter.box(glitter.random.uniform(-0.5, 0.5) * (20 + t * 90) - w / 2, 4 + t * 250, w, 2 + t * 5, 3, "#fff3c4",
                    alpha=0.9 - t * 0.75)
    yield glitter

    p = Piece("pier/deck", 900, 420, 15, below=260)  # the landing stage; its right end is where one fishes
    wood = "#c08a66"
    for x in (-330, -130, 70, 250):
        p.box(x - 13, -6, 26, 230, 12, across(lit(wood, 0.2), shade(wood, 0.15), shade(wood, 0.45)))
        p.oval(x, 118, 34, 7, "#eafcfa", alpha=0.6)
    p.box(-450, -14, 740, 34, 10, down(lit(wood, 0.65), (0.4, wood), shade(wood, 0.3)))
    for x in range(-430, 280, 58):
        p.box(x, -12, 3, 28, 1.5, shade(wood, 0.4), alpha=0.5)
    for x in (-330, 250):
        p.box(x - 12, -52, 24, 44, 9, across(lit(wood, 0.5), wood, shade(wood, 0.3)))
        p.oval(x, -51, 12, 5, lit(wood, 0.7))
    for k in range(3):
        p.line("M238 -%dq12 7 24 0" % (24 + k * 7), "#fff0d0", 6)
    p.box(-218, -300, 9, 290, 4, across("#8a7fa8", "#5c4f80"))
    p.line("M-214 -296q46 -20 58 12", "#6f6496", 7)
    p.box(-169, -284, 26, 36, 9, down("#fff3c4", "#ffd88c"))
    p.box(-174, -290, 36, 10, 5, "#5c4f80")
    g = p.lights
    g.oval(-156, -266, 170, 170, glow("#ffc467", 0.85))
    g.oval(-156, -4, 190, 26, glow("#ffc467", 0.6))
    g.box(-169, -284, 26, 36, 9, "#fff0b4")
    yield p


# ---------------------------------------------------------------------------------- title
@place
def title():
    new, haze = layers("title", 16), "#f3ece4"
    far = new("far", 130, 390)
    for x, w, h, c in ((60, 420, 130, "#a9b5e0"), (520, 360, 90, "#a9b5e0"), (820, 420, 110, "#a9b5e0"),
                       (1330, 460, 150, "#a9b5e0"), (1680, 400, 110, "#a9b5e0"), (1960, 380, 140, "#a9b5e0")):
        peak(far, x, 500, w, h, c, haze, "#ffffff")
    cake(far, 250, 500, 330, 220, "#f4bccb", haze, 0.36)
    x, brick = 1060, mix("#c9786f", haze, 0.4)
    far.shape(path("M", x - 190, 500, "C", x - 120, 450, x - 100, 300, x - 34, 292, "H", x + 34,
                   "C", x + 100, 300, x + 120, 450, x + 190, 500,
                   "Z"), ball(lit(brick, 0.5), brick, shade(brick, 0.25)))
    far.shape(smooth([(x - 38, 292), (x, 286), (x + 38, 292), (x + 34, 318), (x + 22, 304), (x + 10, 342), (x - 4, 342),
                      (x - 10, 306), (x - 28, 326)], True), down("#fff0b0", "#ffb45e"))
    for dx, dy, s in ((4, 262, 26), (26, 236, 34), (60, 208, 42)):
        far.oval(x + dx, dy, s, s * 0.8, ball("#ffffff", (0.6, "#f3dfe0"), (1, "#e3cbd8", 0.6)), alpha=0.8)
    hill(far, ridge(far, 462, 10), "#b5d6a4", haze, 80, 8, 0.5)
    yield far

    vale = new("vale", 260, 390)                 # two slopes that meet at the town
    for side, colour in ((-1, "#93c98a"), (1, "#a5d488")):
        points = [(640 + side * dx, y) for dx, y in ((1024, 372), (860, 356), (640, 366), (430, 420), (250, 478),
                                                     (60, 512), (-120, 540))]
        vale.shape(smooth(points) + "V650H%dZ" % (640 + side * 1024),
                   fall(350, 620, lit(colour, 0.45), (0.4, colour), lit(colour, 0.2)), 640 + min(0, side * 1024),
                   640 + max(0, side * 1024))
        for i in range(26):
            t = vale.random.random()
            dx = 260 + t * 740
            y = 478 - 108 * min(1, max(0, (dx - 250) / 390)) + 12 + vale.random.uniform(0, 44)
            tree(vale, (640 + side * dx) % 2048, y + 16, 34 + t * 54,
                 vale.random.choice(("#7dbd84", "#8ccf7a", "#f3b0bd" if i % 4 == 0 else "#74b58c")), "#a08070",
                 vale.random.choice(("round", "tall", "round")))
    yield vale

    meadow = new("meadow", 470, 390)
    meadow.shape("M0 566C260 520 480 512 640 512C820 512 1040 520 1280 556C1560 600 1800 604 2048 566V860H0Z",
                 fall(505, 860, "#dff0a0", (0.25, "#b9dd86"), (0.7, "#8cc47c"), "#6aa878"))
    meadow.shape("M622 512C600 536 700 548 690 572C676 606 510 612 500 668C492 720 620 760 640 860H1010"
                 "C960 750 730 720 742 668C752 622 836 610 812 566C798 538 662 540 660 512Z",
                 fall(512, 860, "#fff2d2", (0.4, "#f3ddb0"), "#e0bd8c"))
    edge = ((622, 690, 500, 640), (660, 812, 742, 1010))                  # where the road runs at y 512, 572, 668, 860
    for i in range(230):
        y = 548 + meadow.random.random() ** 0.8 * 290
        s = 7 + (y - 540) * 0.075
        x = meadow.random.uniform(0, 2048)
        if i % 3 == 0:                           # flowers gather along the road
            side = i % 2
            at = [(512, edge[side][0]), (572, edge[side][1]), (668, edge[side][2]), (860, edge[side][3])]
            (ya, xa), (yb, xb) = [(a, b) for a, b in zip(at, at[1:]) if a[0] <= y <= b[0]][0]
            t = (y - ya) / (yb - ya)
            x = xa + (xb - xa) * t * t * (3 - 2 * t) + (1 if side else -1) * (14 + s * meadow.random.uniform(0.8, 5))
        elif abs(x - 700) < 190 + (y - 540) * 0.7:
            continue
        tuft(meadow, x, y, s, "#86bf70" if i % 2 else "#a3d178")
        if i % 3 != 1:
            c = meadow.random.choice(("#ffffff", "#ffb8c6", "#ffe07a", "#d9c2f5"))
            for a in range(5):
                meadow.oval(x + s * 0.3 + s * 0.36 * math.cos(a * 1.257), y - s * 1.1 + s * 0.36 * math.sin(a * 1.257),
                            s * 0.25, s * 0.25, c)
            meadow.oval(x + s * 0.3, y - s * 1.1, s * 0.2, s * 0.2, "#f5ae42")
    yield meadow


# ---------------------------------------------------------------------------------- loading
@place
def loading():
    room = Layer("loading/kitchen.svg", top=-130, height=990, seed=19)
    room.box(0, -130, 2048, 990, 0, fall(-130, 860, "#ffe9bf", (0.5, "#ffd9a4"), "#fbbf8e"))
    for row in range(9):                         # tiles, just felt
        for k in range(32):
            if room.random.random() < 0.35:
                room.box(k * 64 + row % 2 * 32 + 3, -126 + row * 64 + 3, 58, 58, 14, "#fff6dc",
                         alpha=room.random.uniform(0.15, 0.45))
    rail = "#dba27c"
    room.box(0, 56, 2048, 14, 7, down(lit(rail, 0.5), rail))
    for i, x in enumerate(range(90, 2048, 158)):
        if 520 < x < 760:
            continue                             # the steam rises here
        c = ("#f0b08c", "#9cc7c4", "#f2c67c", "#e9a8a4")[i % 4]
        room.box(x - 4, 62, 8, 40, 4, shade(c, 0.1))
        if i % 3 == 0:                           # pan
            room.oval(x, 146, 44, 44, ball(lit(c, 0.6), c))
            room.oval(x + 2, 148, 33, 33, slant(shade(c, 0.1), lit(c, 0.25)))
        elif i % 3 == 1:                         # ladle
            room.box(x - 4, 90, 8, 86, 4, c)
            room.oval(x, 186, 23, 18, ball(lit(c, 0.6), c))
        else:                                    # whisk
            for w in (20, 11, 3):
                room.oval(x, 156, w, 42, "none", edge=(c, 4))
    room.box(0, 560, 2048, 300, 0, fall(560, 860, "#e8a57c", "#c97f6c"))
    room.box(0, 556, 2048, 14, 7, "#ffdcb0")
    yield room
    p = Layer("loading/pot.svg", 760, -330, 560, 17, loop=False)
    shadow(p, 560, y=150, h=34)
    p.oval(0, 40, 330, 190, glow("#fff3c8", 0.9))
    copper, blue = "#e59a62", "#5f9fb3"
    for side in (-1, 1):                         # handles
        p.line(path("M", side * 176, -20, "q", side * 52, -6, side * 50, 30, "t", side * -46, 30), shade(copper, 0.1),
               20)
    p.shape("M-186 -66H186Q196 90 120 136Q60 156 0 156Q-60 156 -120 136Q-196 90 -186 -66Z",
            ball(lit(blue, 0.65), (0.5, blue), shade(blue, 0.42)))
    p.line("M-150 -20Q-150 70 -104 108", "#e9fbff", 15, alpha=0.6)
    p.oval(0, -66, 196, 44, across(lit(copper, 0.75), (0.5, copper), shade(copper, 0.25)))
    p.oval(0, -64, 174, 34, slant("#ffe9a0", (0.5, "#fbb95c"), "#e88a4a"))
    for x, y, s, c in ((-96, -66, 22, "#e8604f"), (-40, -52, 18, "#8cc474"), (18, -72, 24, "#fff0c8"),
                       (80, -56, 20, "#e8604f"), (120, -72, 13, "#8cc474"), (-10, -46, 12, "#f7d35e")):
        p.oval(x, y, s, s * 0.6, ball(lit(c, 0.65), c, shade(c, 0.15)))
    yield p
    for i, (w, h) in enumerate(((120, 190), (90, 150))):     # steam: two curls that rise and fade in turn
        steam = Layer("loading/steam_%d.svg" % (i + 1), 200, -240, 260, 18 + i, loop=False)
        steam.shape(path("M", -14, 0, "C", -w / 2, -h * 0.3, w / 2, -h * 0.5, -8, -h * 0.7,
                         "C", 14, -h * 0.85, -4, -h * 0.9, 16, -h, "C", 60, -h * 0.6, -10, -h * 0.4, 14, 0,
                         "Z"), down((0, "#ffffff", 0), (0.5, "#ffffff", 0.8), (1, "#ffffff", 0.3)))
        yield steam


# ---------------------------------------------------------------------------------- lettering
# strokes on a baseline at 0; x-height 92, capitals 150; then the width
# Hangul and Han in squares of 150, drawn with the same round pen
LETTERS = {"B": ("M0 0V-146C86 -164 96 -88 14 -80C116 -90 112 10 0 0Z", 84),
           "r": ("M0 0V-88M0 -50C6 -80 28 -94 48 -86", 48), "i": ("M0 0V-88", 0),
           "m": ("M0 0V-88M0 -50C4 -102 64 -102 64 -50V0M64 -50C68 -102 128 -102 128 -50V0", 128),
           "v": ("M0 -88L37 -4L74 -88", 74), "a": ("M76 -88V0M76 -44C76 -104 0 -104 0 -44C0 16 76 16 76 -44", 76),
           "l": ("M0 -146V-26C0 -4 12 2 24 0", 22), "e": ("M4 -42H82C84 -112 0 -112 0 -44C0 12 58 14 78 -14", 82),
           "브": ("M26 -142V-66H112V-142M26 -104H112M0 -16H138", 138),
           "림": ("M6 -142H76V-110H8V-78H82M122 -148V-66M26 -44H122V0H26Z", 122),
           "베": ("M4 -132V-26H62V-132M4 -82H62M62 -84H92M94 -138V0M130 -148V4", 130),
           "일": ("M38 -142C-8 -142 -8 -80 38 -80C84 -80 84 -142 38 -142M122 -148V-74M22 -52H122V-26H24V2H126", 124),
           "布": ("M4 -116H142M70 -148C60 -104 38 -72 4 -48M32 -76V-12M32 -76H120V-20M76 -98V10", 142),
           "林": ("M2 -106H66M34 -146V8M32 -98L2 -44M38 -92L62 -58M92 -106H156M124 -146V8M122 -98L92 -44"
                 "M128 -98L158 -44", 158), "谷": ("M46 -146L14 -110M100 -146L134 -110M74 -122C58 -92 34 -70 4 -56"
                                                 "M74 -122C90 -92 114 -70 146 -56M40 -44H110V4H40Z", 146),}


def lettering(file, text, pen, gap, tall=150):
    """Round letters like glazed buns, on a ladle that brims over."""
    x, placed = 0, []
    for i, c in enumerate(text):
        d, w = LETTERS[c]
        placed.append((d, x, (0, 5, -2, 4, -3, 4, -2, 5)[i % 8], (-3, 2, -2, 1, -2, 3, -1, 2)[i % 8]))
        x += w + pen + gap
    width = x - gap - pen
    p = Layer(file, round(width / 20) * 20 + 200, -250, 350, 3, loop=False)

    def strokes(colour, size, dx=0, dy=0, alpha=1):
        places = (f"translate({n(at - width / 2 + dx)} {n(y + dy)}) rotate({turn})" for _, at, y, turn in placed)
        letters = (line(d, colour, size, transform=place) for (d, *_), place in zip(placed, places))
        p.add(f'<g opacity="{alpha}">{"".join(letters)}</g>')
    plum, cream = "#4a2650", "#fff6e0"
    half = width / 2
    ladle = path("M", -half + 10, 56, "Q0 82", half - 70, 50)
    bowl = half - 34

    def spoon(colour, grow, dy=0, alpha=1):
        p.line(ladle, colour, 13 + grow, alpha=alpha, transform=f"translate(0 {dy})")
        p.oval(bowl, 46 + dy, 46 + grow / 2, 25 + grow / 2, colour, alpha)
    for grow, dy, alpha in ((26, 10, 0.35), (22, 0, 1)):
        spoon(plum, grow, dy, alpha)
        strokes(plum, pen + grow + 2, 0, dy, alpha)
    spoon(cream, 8)
    strokes(cream, pen + 11)
    spoon("#d98a54", 0)
    p.oval(bowl, 43, 37, 17, slant("#ffe596", "#f7a64e"))
    p.oval(bowl - 12, 39, 9, 5, ball("#ffffff", "#e8604f"))
    p.oval(bowl + 10, 44, 8, 4.6, ball("#f2ffd8", "#7fbb62"))
    strokes(fall(-tall - 12, 20, "#ffe07a", (0.45, "#ffab4a"), "#ea5d4b"), pen)
    strokes(fall(-tall, -10, (0, "#fffbe0", 0.95), (0.45, "#fff4c4", 0.6), (0.8, "#fff4c4", 0)), pen * 0.2, -pen * 0.2,
            -pen * 0.2)
    return p, placed, half


def cooks_hat(p, x, y, size=1):
    plum, cloth, band = "#4a2650", "#fffaf0", "M-34 4Q-40 -20 -42 -34H42Q40 -20 34 4Q0 14 -34 4Z"
    puffs = ((-26, -34, 23), (24, -36, 23), (0, -50, 27))
    edge = [dot(a, b, r + 6, plum) for a, b, r in puffs] + [shape(band, cloth, edge=(plum, 12))]
    body = [dot(a, b, r, ball("#ffffff", (0.6, cloth), "#d9cde8")) for a, b, r in puffs] + [shape(band, cloth)]
    p.add(group(f"translate({n(x)} {n(y)}) rotate(-12) scale({size})", *edge, *body,
                shape("M-35 2Q0 12 35 2L37 -12Q0 -2 -37 -12Z", "#e9dcf0")))


@place
def logo():
    p, placed, half = lettering("../pictures/logo/en.svg", "Brimvale", 31, 17)
    plum = "#4a2650"
    x = placed[2][1] - half                       # the dot of the i is a cherry
    p.line("M%s -146q4 -24 26 -34" % n(x), plum, 17)
    p.oval(x, -130, 33, 33, plum)
    p.oval(x, -130, 27, 27, "#fff6e0")
    p.line("M%s -146q4 -24 26 -34" % n(x), "#7fb562", 7)
    p.oval(x, -130, 22, 22, ball("#ffc2c8", (0.35, "#f0566a"), "#b8304f"))
    cooks_hat(p, -half + 22, -158)                # and the B wears the town's hat
    yield p
    for file, text, pen, hat in (("../pictures/logo/ko.svg", "브림베일", 19, 30),
                                 ("../pictures/logo/cn.svg", "布林谷", 19, 72)):
        p, _, half = lettering(file, text, pen, 25)
        cooks_hat(p, -half + hat, -156, 0.8)
        yield p
