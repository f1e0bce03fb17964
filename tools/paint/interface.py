"""The interface kit: pictures/ui/*.svg and their sheet pictures/ui.json, from the palette.

Change a colour in the palette or a shape here, and every screen follows. Only plain shapes and gradients are used (no
filters, masks or text), so any SVG reader draws them alike.
"""
import json
import math

from brushes import Drawing, ball, document, down, gleam, mix, outwards, slant

KIT = {}


class Art(Drawing):
    """One picture. Coordinates are those of the control; the shadow lies outside, in the bleed."""

    def __init__(self, w, h, bleed=0):
        super().__init__()
        self.w, self.h, self.bleed = w, h, bleed

    def shadow(self, x, y, w, h, r, drop, soft, dark):
        """A soft shadow out of a few translucent shapes."""
        steps = max(5, round(soft * 0.8))
        for i in range(steps):                  # from the faint outermost to the core
            g = soft * (0.75 - 1.1 * i / (steps - 1))
            self.box(x - g, y + drop - g, w + 2 * g, h + 2 * g, max(1, r + g), "shadow",
                     dark * 2.6 * (i + 1) / steps / steps)
        return self

    def gleam(self, x, y, w=18, h=5, alpha=0.75):
        return self.add(gleam(x, y, w, h, alpha=alpha))

    def save(self, name, slice=None, pad=None, note=None):
        b = self.bleed
        row = {"bleed": b} if b else {}
        if slice:
            row["slice"] = [v + b for v in slice]
        about = f"{self.w} x {self.h}", pad and f"content begins at {pad}", note
        KIT[name] = document(-b, -b, self.w + 2 * b, self.h + 2 * b, self.body), row, "; ".join(filter(None, about))


# ------------------------------------------------------------------------------------ panels
def panels():
    a = Art(140, 140, 24)                       # baked: light crumb inside, golden crust round it
    a.shadow(0, 0, 140, 140, 32, 10, 18, 0.26)
    a.box(0, 0, 140, 140, 32, down(mix("crust", "#ffffff", .5), mix("crust", "honey_deep", .35)))
    a.box(5, 4, 130, 128, 28, mix("crust", "paper", .72))
    a.box(7, 6, 126, 124, 26, down("#fffdf7", mix("paper", "paper_well", .25)))
    a.save("panel_window", [44, 44, 44, 44], [28, 28, 28, 34], "every window and popup")

    a = Art(80, 80, 10)
    a.shadow(0, 0, 80, 80, 20, 4, 7, 0.13)
    a.box(0, 0, 80, 80, 20, mix("paper_line", "crust", .25))
    a.box(0, 0, 80, 76, 20, down("#ffffff", mix("paper_card", "paper", .8)))
    a.save("panel_card", [26, 26, 26, 28], [16, 14, 16, 18], "a group of things on a window")

    a = Art(80, 80)
    a.box(0, 0, 80, 80, 20, mix("paper_well", "crust", .28))
    a.box(0, 3, 80, 77, 19, "paper_well")
    a.save("panel_well", [26, 26, 26, 26], [12, 12, 12, 12], "sunk area: lists, slots, shelves")

    a = Art(96, 96, 10)                         # a recipe note: one ruled edge, one folded corner
    a.shadow(0, 0, 96, 96, 12, 4, 7, 0.16)
    a.shape("M12 0 H84 Q96 0 96 12 V68 L68 96 H12 Q0 96 0 84 V12 Q0 0 12 0 Z", down("#fffcf0", "#fff0d2"))
    a.shape("M96 68 L68 96 V78 Q68 68 78 68 Z", mix("crust", "paper", .45))
    a.line("M14 10 V86", mix("tomato", "paper", .55), 2)
    a.save("panel_paper", [30, 24, 34, 34], [28, 14, 18, 18], "texts to read: stories, recipes, letters")

    a = Art(80, 80)
    a.box(0, 0, 80, 80, 22, mix("plum", "plum_soft", .55), .9)
    a.box(0, 2, 80, 78, 21, "plum", .86)
    a.save("panel_dark", [26, 26, 26, 26], [16, 12, 16, 12], "over the town and in fights; numbers that may turn red")


# ------------------------------------------------------------------------------------ ribbons
def ribbons():
    a = Art(240, 72, 8)
    dark, deep = mix("tomato_deep", "plum", .25), "tomato_deep"
    for s in (0, 1):                            # the two tails, then their folds
        x = (lambda v: v) if not s else (lambda v: 240 - v)
        a.shape("M%g 18 H%g V70 H%g L%g 44 Z" % (x(0), x(44), x(0), x(14)), down(deep, mix(deep, "tomato", .35)))
        a.shape("M%g 60 L%g 70 V60 Z" % (x(26), x(44)), dark)
    a.shadow(30, 0, 180, 60, 16, 5, 6, .22)
    a.box(26, 0, 188, 62, 16, deep)
    a.box(26, 0, 188, 57, 16, mix("tomato", "#ffffff", .38))
    a.box(26, 3, 188, 54, 15, down(mix("tomato", "#ff8a6a", .45), "tomato"))
    a.gleam(42, 10, 20, 5, .6)
    a.save("ribbon_title", [76, 30, 76, 36], [52, 4, 52, 16], "title of a window: centred on its upper edge")

    a = Art(64, 56, 0)                          # awning of the food stall, repeated sideways
    for i, (c, d) in enumerate((("tomato", "tomato_deep"), ("#fffdf6", "paper_line"))):
        x = 32 * i
        a.shape("M%g 0 H%g V38 A16 16 0 0 1 %g 38 Z" % (x, x + 32, x),
                down(mix(c, "#ffffff", .25), (.7, c), mix(c, d, .55)))
    a.box(0, 0, 64, 5, 0, "#ffffff", .35)
    a.save("awning", None, None, "repeat sideways over shelves and stalls")


# ------------------------------------------------------------------------------------ buttons
def glaze(a, x, y, w, h, r, main, deep, lip=7, shine=.45, lift=6):
    """Body of everything that can be pressed: lip below, light edge above, gleam at the top left."""
    a.shadow(x, y, w, h, r, lift, 8, 0.22)
    a.box(x, y, w, h, r, deep)
    a.box(x, y, w, h - lip, r, mix(main, "#ffffff", shine + .2))
    a.box(x, y + 3, w, h - lip - 3, r - 1, down(mix(main, "#ffffff", shine * .55), main))
    return a


def buttons():
    for name, main, deep, note in (
            ("primary", "honey", "honey_deep", "the one thing to do here; text_paper"),
            ("secondary", "milk", "milk_deep", "everything else; text_paper"),
            ("go", "leaf", "leaf_deep", "agree, take, claim; text_light"),
            ("danger", "tomato", "tomato_deep", "delete, leave, give up; text_light")):
        a = glaze(Art(96, 72, 14), 0, 0, 96, 72, 24, main, deep)
        a.gleam(18, 9, 14, 5, .8 if name != "secondary" else 1)
        a.save("button_" + name, [42, 30, 42, 34], [26, 6, 26, 13], note)
    a = Art(96, 72, 14)
    a.box(0, 3, 96, 69, 24, "ash_deep").box(0, 3, 96, 66, 24, "ash")
    a.save("button_disabled", [42, 30, 42, 34], [26, 6, 26, 13], "any button that can't be pressed; text_ash")
    a = Art(60, 36)
    a.box(0, 0, 60, 36, 18, "plum", .9)
    a.save("price_pocket", [20, 17, 20, 17], [12, 2, 14, 2], "on a button, round icon and price: white or text_red")

    a = glaze(Art(64, 64, 12), 0, 0, 64, 64, 32, "milk", "milk_deep", 6)
    a.gleam(15, 10, 9, 5, 1)
    a.save("button_round", None, [12, 9, 12, 15], "one picture, no text")
    a = glaze(Art(56, 56, 12), 0, 0, 56, 56, 28, "tomato", "tomato_deep", 6)
    a.line("M20 17 L36 33 M36 17 L20 33", "#ffffff", 7)
    a.save("button_close", None, None, "upper right corner of a window, half outside")
    a = Art(40, 40)
    a.line("M26 7 L13 20 L26 33", "text_paper", 8)
    a.save("arrow", None, None, "back, previous; turned by 180 degrees: next")
    for name, d, note in (("sign_menu", "M8 10 H32 M8 20 H32 M8 30 H32", "menu"),
                          ("sign_pause", "M13 9 V31 M27 9 V31", "pause"),
                          ("sign_forward", "M8 9 L18 20 L8 31 M22 9 L32 20 L22 31", "fast forward")):
        a = Art(40, 40)
        a.line(d, "text_paper", 8 if name == "sign_pause" else 7)
        a.save(name, None, None, note + "; signs are plain text_paper shapes, things are pictures")

    a = glaze(Art(80, 56, 12), 0, 0, 80, 56, 20, "honey", "honey_deep", 6)
    a.gleam(16, 8, 12, 4, .8)
    a.save("tab_on", [34, 26, 34, 28], [20, 4, 20, 10], "the open page; text_paper")
    a = Art(80, 56, 12)
    a.box(0, 0, 80, 56, 20, mix("paper_well", "crust", .22)).box(0, 0, 80, 53, 20, mix("paper_well", "paper", .25))
    a.save("tab_off", [34, 26, 34, 28], [20, 4, 20, 10], "the other pages; text_paper_120")


# ------------------------------------------------------------------------------------ controls
def knob(a, x, y, r):
    a.dot(x, y + 3, r + 1, "shadow", .18).dot(x, y + 1.5, r, "milk_deep")
    return a.dot(x, y - .5, r, down("#ffffff", "#fff3e2"))


def controls():
    for name, c, d, x in (("on", "leaf", "leaf_deep", 58), ("off", "ash", "ash_deep", 22)):
        a = Art(80, 44, 4)
        a.box(0, 0, 80, 44, 22, mix(d, "plum", .12)).box(0, 3, 80, 41, 20.5, down(mix(c, d, .3), c))
        knob(a, x, 22, 17).save("toggle_" + name)
        a = Art(44, 44, 4)
        if name == "on":
            a.box(0, 0, 44, 44, 14, "leaf_deep").box(0, 0, 44, 40, 14, down(mix("leaf", "#ffffff", .3), "leaf"))
            a.line("M12 21 L19 28 L32 13", "#ffffff", 7)
        else:
            a.box(0, 0, 44, 44, 14, mix("paper_well", "crust", .5)).box(0, 3, 44, 41, 13, "paper_well")
        a.save("check_" + name)

    a = Art(60, 20)
    a.box(0, 0, 60, 20, 10, mix("paper_well", "crust", .55)).box(0, 2.5, 60, 17.5, 8.7, mix("paper_well", "crust", .18))
    a.save("slider_track", [10, 9, 10, 9], None, "also the track of progress bars on paper")
    a = Art(44, 44, 8)
    a.shadow(0, 0, 44, 44, 22, 4, 6, .2)
    knob(a, 22, 22, 22).dot(22, 21, 8, "honey").save("slider_knob")

    a = Art(60, 24)
    a.box(0, 0, 60, 24, 12, "plum", .9)
    a.save("bar_track", [12, 11, 12, 11], [4, 4, 4, 4], "progress and health over pictures; the fill lies 4 inside")
    def fill(name, light, middle, dark, gleam, note):
        a = Art(40, 16)
        a.box(0, 0, 40, 16, 8, down(light, (.55, middle), dark))
        a.box(6, 3, 28, 3, 1.5, "#ffffff", gleam)
        a.save("fill_" + name, [9, 7, 9, 7], None, note)

    for c, note in (("honey", "sales, experience, slider"), ("leaf", "stock, healing"), ("tomato", "lost health"),
                    ("sky", "shield, stamina"), ("berry", "skill charge, ether")):
        fill(c, mix(c, "#ffffff", .25), c, mix(c, c + "_deep", .55), .55, note)
    # Bright and dark, since to many eyes green and red are one colour.
    fill("party", "#c4f59a", "#8fe06a", "#6cc957", .7, "health of heroes, and of what they defend")
    fill("monsters", "tomato", mix("tomato", "tomato_deep", .6), "tomato_deep", .3, "health of monsters")

    a = Art(16, 60)
    a.box(0, 0, 16, 60, 8, mix("paper_well", "crust", .3), .8)
    a.save("scroll_track", [7, 8, 7, 8])
    a = Art(16, 60)
    a.box(2, 2, 12, 56, 6, mix("crust", "honey_deep", .2))
    a.save("scroll_thumb", [7, 9, 7, 9])

    a = Art(120, 44)
    a.box(0, 0, 120, 44, 22, mix("plum", "plum_soft", .6), .88).box(0, 2, 120, 42, 21, "plum", .84)
    a.save("counter", [24, 21, 24, 21], [46, 4, 18, 4], "currency: the picture, 52 high, hangs over the left end")
    a = Art(32, 32, 4)
    a.dot(16, 18, 16, "leaf_deep").dot(16, 15, 16, down(mix("leaf", "#ffffff", .35), "leaf"))
    a.line("M16 8 V22 M9 15 H23", "#ffffff", 5)
    a.save("plus", None, None, "right end of a counter that leads to a shop")


# ------------------------------------------------------------------------------------ cells
def rank_shape(rank, radius, centre=7):
    """Disc, triangle, diamond, pentagon and stars: to many eyes green and honey, or blueberry and plum, are one."""
    points, waist = ((24, 1), (3, 1), (4, 1), (5, 1), (5, .5), (6, .55), (8, .6))[rank]
    turns = [(i / points, 1) for i in range(points)]
    if waist < 1:
        turns = [turn for i in range(points) for turn in ((i / points, 1), ((i + .5) / points, waist))]
    corners = ["%.2f %.2f" % (centre + math.sin(turn * math.tau) * radius * far,
                              centre - math.cos(turn * math.tau) * radius * far)
               for turn, far in turns]
    return "M" + " L".join(corners) + " Z"


def rank_mark(art, rank, radius, centre):
    colour = "skinRank_%d" % rank
    fill = "#ff5dbb" if rank == 6 else mix(colour, "plum", .08)
    art.shape(rank_shape(rank, radius, centre), "#ffffff", edge=("#ffffff", 3 * radius / 7))
    art.shape(rank_shape(rank, radius * .79, centre), fill, edge=(fill, 1))


def cells():
    a = Art(96, 72, 8)
    a.shadow(0, 0, 96, 72, 20, 3, 6, .12)
    a.box(0, 0, 96, 72, 20, mix("paper_line", "crust", .25)).box(0, 0, 96, 68, 20, down("#ffffff", "#fffaf0"))
    a.save("cell_list", [26, 26, 26, 28], [16, 10, 16, 14], "a row of a list")
    a = Art(96, 96, 8)
    a.box(-3, -3, 102, 102, 25, "none", edge=(mix("honey", "#ffffff", .55), 10))
    a.box(-2, -2, 100, 100, 24, "none", edge=("honey_deep", 5.5))
    a.box(-2, -3, 100, 100, 24, "none", edge=("honey", 5))
    a.save("frame_selected", [30, 30, 30, 30], None, "laid over the chosen cell, card or tab")

    a = Art(96, 96, 8)
    a.shadow(0, 0, 96, 96, 22, 3, 6, .16)
    a.box(0, 0, 96, 96, 22, mix("crust", "honey_deep", .15)).box(0, 0, 96, 92, 22,
                                                                 down("#ffefd0", mix("crust", "#ffffff", .35)))
    a.box(6, 6, 84, 80, 17, down("#ffffff", "#fff4df"))
    a.save("cell_item", [28, 28, 28, 30], [10, 9, 10, 13], "whatever has no rank")
    for r in range(7):
        c = "skinRank_%d" % r
        deep = mix(c, "plum", .38)
        a = Art(96, 96, 8)
        a.shadow(0, 0, 96, 96, 22, 3, 6, .16)
        a.box(0, 0, 96, 96, 22, deep)
        if r == 6:
            a.box(0, 0, 96, 92, 22, slant("#ff8ad0", (.45, "#ffc94a"), "#4fd9b4"))
        else:
            a.box(0, 0, 96, 92, 22, down(mix(c, "#ffffff", .4), c))
        a.box(6, 6, 84, 80, 17, mix(c, "#ffffff", .70))
        a.box(6, 6, 84, 80, 17, outwards("#ffffff", (.55, "#ffffff", .55), (1, "#ffffff", 0), x=0.4, y=0.35, r=0.74))
        rank_mark(a, r, 11, 9)
        a.save("cell_rank_%d" % r, [28, 28, 28, 30], [10, 9, 10, 13], "item, skin or hero of rank %d" % r)
        a = Art(14, 14, 2)
        rank_mark(a, r, 7, 7)
        a.save("pip_rank_%d" % r, None, None, "one for each rank, in a row on the lower edge of the cell")

    a = Art(112, 112, 10)
    a.shadow(0, 0, 112, 112, 30, 5, 8, .2)
    a.box(0, 0, 112, 112, 30, mix("crust", "honey_deep", .4)).box(0, 0, 112, 107, 30, down("#ffe9b8", "crust"))
    a.box(7, 7, 98, 93, 24, down("#ffe7c9", "#ffc9a3"))
    a.save("portrait_frame", [38, 38, 38, 40], [7, 7, 7, 12], "head and shoulders stand on its lower edge")


# ------------------------------------------------------------------------------------ marks
def marks():
    a = Art(48, 30, 4)
    a.box(0, 2, 48, 30, 15, "shadow", .18).box(0, 0, 48, 30, 15, "#ffffff")
    a.box(3, 3, 42, 24, 12, down(mix("tomato", "#ffffff", .2), "tomato"))
    a.save("badge_new", [18, 14, 18, 14], [12, 3, 12, 3], "\"new\": upper left corner, text_light")
    for name, ink, meaning in (("dot_red", "tomato", "something waits here: upper right corner, 6 outside"),
                               ("dot_quiet", "sky", "an offer that nobody needs to answer, smaller")):
        a = Art(26, 26, 3)
        a.dot(13, 15, 13, "shadow", .2).dot(13, 13, 13, "#ffffff").dot(13, 13, 10, down(mix(ink, "#ffffff", .25), ink))
        a.dot(10, 9.5, 2.6, "#ffffff", .8)
        a.save(name, None, None, meaning)

    star = ("M24 3.5 C25.6 3.5 26.8 4.4 27.6 6 L32 15 L42 16.4 C45.6 17 46.8 20.6 44.2 23.2 L37 30.2 L38.7 40 "
            "C39.2 43.6 36.2 45.6 33.2 44.1 L24 39.3 L14.8 44.1 C11.8 45.6 8.8 43.6 9.3 40 L11 30.2 L3.8 23.2 "
            "C1.2 20.6 2.4 17 6 16.4 L16 15 L20.4 6 C21.2 4.4 22.4 3.5 24 3.5 Z")
    a = Art(48, 48, 2)
    a.shape(star, "honey_deep", transform="translate(0 2.5)")
    a.shape(star, down("#ffe98a", "honey")).line("M16 19 L20.5 18.2 L22.6 13.6", "#ffffff", 3, alpha=.85)
    a.save("star_on")
    a = Art(48, 48, 2)
    a.shape(star, mix("paper_well", "crust", .4)).shape(star, "paper_well", transform="translate(0 2)")
    a.save("star_off")

    a = Art(40, 48, 4)
    a.line("M11 24 V15 a9 9 0 0 1 18 0 V24", mix("ash_deep", "plum", .35), 6)
    a.box(2, 20, 36, 28, 10, "honey_deep").box(2, 20, 36, 25, 10, down(mix("honey", "#ffffff", .4), "honey"))
    a.dot(20, 30, 4, "text_paper").box(18, 30, 4, 9, 2, "text_paper")
    a.save("lock", None, None, "on whatever is not open yet, with the text that says what opens it")


# ------------------------------------------------------------------------------------ speech
def speech():
    a = Art(80, 60, 8)
    a.shadow(0, 0, 80, 60, 18, 4, 6, .2)
    a.box(0, 0, 80, 60, 18, mix("plum", "plum_soft", .5)).box(0, 2, 80, 58, 17, "plum")
    a.save("tooltip", [26, 26, 26, 26], [18, 12, 18, 12], "explains on a long press; text_light")
    a = Art(28, 16)
    a.shape("M2 0 H26 L16 13 Q14 16 12 13 Z", "plum").save("tooltip_tail", None, None,
                                                           "under the tooltip, pointing at its subject")

    a = Art(96, 80, 10)
    a.shadow(0, 0, 96, 80, 30, 4, 7, .16)
    a.box(0, 0, 96, 80, 30, "paper_line").box(0, 0, 96, 77, 30, down("#ffffff", "#fffbf3"))
    a.save("bubble", [36, 36, 36, 38], [22, 14, 22, 17], "what somebody says")
    a = Art(32, 24)
    a.shape("M2 0 H30 C26 10 16 20 6 23 C3 24 2 21 4 19 C8 13 8 6 2 0 Z", "paper_line")
    a.shape("M2 -3 H30 C26 7 16 17 6 20 C3 21 2 18 4 16 C8 10 8 3 2 -3 Z", "#fffbf3")
    a.save("bubble_tail", None, None, "overlaps the bubble's lower edge by 3")

    a = Art(120, 64, 14)
    a.shadow(0, 0, 120, 64, 32, 6, 10, .24)
    a.box(0, 0, 120, 64, 32, "honey").box(3, 3, 114, 58, 29, "plum")
    a.save("toast", [48, 31, 48, 31], [36, 10, 36, 10], "one line, upper middle, gone after two seconds")


# ------------------------------------------------------------------------------------ fight
def fight():
    a = Art(112, 112, 10)
    a.dot(56, 62, 57, "shadow", .25).dot(56, 56, 56, mix("crust", "honey_deep", .5))
    a.dot(56, 53.5, 54, down("#fff0c4", "crust"))
    a.dot(56, 54, 46, ball(mix("berry", "#ffffff", .35), "berry_deep"))
    a.save("skill_button", None, None, "a hero's skill: the glyph, 60 high and white, lies on it")
    a = Art(112, 112, 10)
    a.dot(56, 54, 50, "none", 0.35, edge=("honey", 16))
    a.dot(56, 54, 50, "none", edge=("#fff3b8", 7))
    a.save("skill_ring", None, None, "ready: pulses; cooling: radial fill of the share that is done")


# ------------------------------------------------------------------------------------ currencies
def currencies():
    a = Art(64, 64, 2)                          # gold: a coin with a hot bun on it
    a.dot(32, 33, 30, mix("honey_deep", "plum", .12)).dot(32, 30.5, 30, down("#ffe27a", "#ffae1f"))
    a.dot(32, 31, 23.5, mix("honey_deep", "honey", .25)).dot(32, 32, 22.5, down("#ffb938", "#ffd25c"))
    a.shape("M17 39 C17 29 23 25 32 25 C41 25 47 29 47 39 C47 43 44 44 41 44 H23 C20 44 17 43 17 39 Z",
            down("#fff3b8", "#ffdf78"))
    a.line("M26 21 q-3 -3 0 -6 M33 21 q-3 -3 0 -6 M40 21 q-3 -3 0 -6", "#fff3b8", 3)
    a.line("M26 31 l3 5 M35 31 l3 5", "#f2a030", 3)
    a.line("M9 24 Q13 13 23 8", "#ffffff", 4, alpha=.8)
    a.save("icon_gold", None, None, "currency gold")
    a = Art(64, 64, 2)                          # gem: a sugar star, all bumps
    star = ("M32 3C36 3 38 7 40.5 12C43 16.5 47 17.5 52 18C58 18.8 61 21 61.5 25C62 29 58.5 32 55 35.5"
            "C51.5 39 51.5 43 52.5 48C53.6 53.5 53 57.5 49.5 59.8C46 62 42 60 37.5 57.5C33.5 55.3 30.5 55.3 26.5 57.5"
            "C22 60 18 62 14.5 59.8C11 57.5 10.4 53.5 11.5 48C12.5 43 12.5 39 9 35.5C5.5 32 2 29 2.5 25"
            "C3 21 6 18.8 12 18C17 17.5 21 16.5 23.5 12C26 7 28 3 32 3Z")
    a.shape(star, mix("skinRank_6", "plum", .42), transform="translate(0 2)")
    a.shape(star, down("#ffd3f0", "#ff8fd2", "#f04fae"))
    for x, y, r in ((32, 31, 11), (32, 14, 5), (50, 26, 5), (43, 49, 5), (21, 49, 5), (14, 26, 5)):
        a.dot(x, y, r, "#ffffff", .3)
    a.line("M9.5 27 Q10 23.5 15 22.8 M25.5 13.5 Q28 9 30 8", "#ffffff", 3.6, alpha=.95)
    a.save("icon_gem", None, None, "currency gem")
    a = Art(64, 64, 2)                          # ether: a smell of cooking, bottled
    a.dot(32, 42.5, 20.5, mix("berry_deep", "plum", .35)).dot(32, 40.5, 20.5,
                                                              down("#f3e3ff", (.42, "#c99bff"), "#7a3fd6"))
    a.shape("M24.5 17 H39.5 V26 H24.5 Z", down("#f7ecff", "#d9bbff"))
    a.box(21, 12, 22, 8, 4, "#e9d2ff").box(25, 2, 14, 11, 4, down("#f0b878", "#b9733c"))
    a.line("M24 49 C16 42 27 38 32 42 C38 47 45 42 40 36 C37 32 31 33 32 36", "#ffffff", 4.5, alpha=.9)
    a.line("M16 40 Q16 31 23 26.5", "#ffffff", 4, alpha=.85)
    a.save("icon_ether", None, None, "currency ether")
    a = Art(64, 64, 2)                          # stamina, the heroes' appetite: a plate that waits
    a.dot(32, 33.5, 30, mix("sky_deep", "plum", .3)).dot(32, 31, 30, down("#ffffff", "#cfe9fb"))
    a.dot(32, 31.5, 23, mix("sky_deep", "plum", .1)).dot(32, 32.5, 22, down("#4fa9f0", "#7ad3ff"))
    a.line("M25 31 V46 M19.5 19 V26 Q19.5 31 25 31 Q30.5 31 30.5 26 V19 M25 19 V30", "#ffffff", 4)
    a.shape("M40 46 V19 Q47 23 46 34 H40", "#ffffff", edge=("#ffffff", 4))
    a.line("M7.5 25 Q11 13 21 8", "#ffffff", 3.5, alpha=.9)
    a.save("icon_stamina", None, None, "stamina")


# ------------------------------------------------------------------------------------ the story's maps
def maps():
    a = Art(112, 56, 8)                         # season 1: a seat at the Long Table
    a.oval(56, 34, 56, 24, "shadow", 0.2)
    for y, rx, ry, c in ((28, 54, 23, mix("milk_deep", "plum", .06)), (25, 54, 23, down("#ffffff", "#fff3e4")),
                         (25.5, 40, 15.5, mix("paper_line", "crust", .12)), (27, 39, 14.5, down("#fbead6", "#ffffff"))):
        a.oval(56, y, rx, ry, c)
    a.line("M10 20 Q20 8 40 5", "#ffffff", 3.5).save("plate", None, None,
                                                     "what is served lies on it, 30 above its lower edge")
    a = Art(96, 88, 6)
    a.box(0, 70, 96, 14, 7, mix("ash_deep", "plum", .3)).box(0, 67, 96, 14, 7, down("#ffffff", mix("ash", "plum", .12)))
    a.shape("M8 69 C8 36 24 17 48 17 C72 17 88 36 88 69 Z",
            slant("#fffbf5", (.55, mix("ash", "#ffffff", .35)), mix("ash_deep", "plum", .16)))
    a.dot(48, 11.5, 8.5, mix("ash_deep", "plum", .3)).dot(48, 10, 8.5, down("#ffffff", mix("ash", "plum", .1)))
    a.line("M20 55 Q22 36 36 28", "#ffffff", 6, alpha=.95)
    a.save("cloche", None, None, "over a plate that is not served yet: with the lock and what opens it")
    a = Art(64, 64)                             # seamless
    a.box(0, 0, 64, 64, 0, "#fffbf3").box(0, 0, 32, 64, 0, "tomato", .16).box(0, 0, 64, 32, 0, "tomato", .16)
    a.save("gingham", None, None, "tile: tablecloths, picnics")

    for name, brick, light, glow in (("room", "#e9b7a4", "#ffe9b8", .9), ("room_dark", "#6b4a63", "#4e3049", 0)):
        a = Art(104, 96, 8)                     # season 2: a room of the cellar
        deep = mix(brick, "plum", .35)
        a.shadow(0, 0, 104, 96, 22, 4, 6, .2)
        a.box(0, 0, 104, 96, 22, deep).box(0, 0, 104, 90, 22, down(mix(brick, "#ffffff", .35), brick))
        for x, y in ((12, 12), (74, 12), (6, 34), (80, 34), (8, 58), (78, 58)):
            a.box(x, y, 18, 9, 4, mix(brick, "plum", .16), .5)
        a.shape("M20 90 V46 C20 22 34 12 52 12 C70 12 84 22 84 46 V90 Z", mix(deep, "plum", .2))
        a.shape("M25 90 V47 C25 26 37 17 52 17 C67 17 79 26 79 47 V90 Z", down(mix(light, "plum", .14), light))
        if glow:
            a.dot(52, 58, 26, outwards((0, "#ffffff", glow), (1, "#ffffff", 0)))
        a.save(name, None, None, {"room": "a room of the cellar that is open", "room_dark": "not reached yet"}[name])

    glass = "M14 8 H82 C82 44 70 66 54 74 V92 C54 96 72 98 72 103 H24 C24 98 42 96 42 92 V74 C26 66 14 44 14 8 Z"
    a = Art(96, 108, 6)                         # season 3: a dessert that fills up
    a.oval(48, 103, 34, 6, "shadow", 0.22)
    a.shape(glass, down((0, "#ffffff", .75), (1, "#e3d3f5", .85)),
            edge=("#ffffff", 4)).save("glass", None, None, "a dessert glass; the fill lies on it")
    a = Art(96, 108, 6)
    a.shape("M18 12 H78 C77 44 66 62 48 70 C30 62 19 44 18 12 Z", down("#ffc2e4", "#ff8fd2", "#c77bf0"))
    a.line("M25 18 C26 36 32 48 40 56", "#ffffff", 5, alpha=.6)
    a.save("glass_fill", None, None,
           "shown from below: the share of the difficulties that are done, 0.12 to 0.88 of its height")


def pictures(wanted):
    for draw in (panels, ribbons, buttons, controls, cells, marks, speech, fight, currencies, maps):
        draw()
    for name, (content, _, _) in KIT.items():
        yield f"pictures/ui/{name}.svg", content
    rows = ",\n".join(f'  // {about}\n  "ui/{name}": {json.dumps(row)}' for name, (_, row, about) in KIT.items())
    yield "pictures/ui.json", f'{{"group": "ui", "density": 2, "pictures": {{\n{rows}\n}}}}\n'
