"""More dishes of the menu: each shows what its name promises."""
from brushes import across, ball, box, dot, down, gleam, line, oval, shape
from things.volume import faint, small, soft, thing, tiny, turned, within


def berry(x, y, r, turn=0):
    """A strawberry by its middle."""
    seeds = "".join(oval(x + dx * r, y + dy * r, r * 0.07, r * 0.11, "#ffe08a")
                    for dx, dy in ((-0.4, -0.1), (0.05, -0.2), (0.42, 0), (-0.16, 0.28), (0.24, 0.36)))
    body = shape(f"M{x} {y + r}C{x - 0.6 * r} {y + 0.8 * r} {x - 1.05 * r} {y + 0.05 * r} {x - 0.9 * r} {y - 0.4 * r}"
                 f"C{x - 0.75 * r} {y - 0.85 * r} {x - 0.2 * r} {y - 0.75 * r} {x} {y - 0.66 * r}"
                 f"C{x + 0.2 * r} {y - 0.75 * r} {x + 0.75 * r} {y - 0.85 * r} {x + 0.9 * r} {y - 0.4 * r}"
                 f"C{x + 1.05 * r} {y + 0.05 * r} {x + 0.6 * r} {y + 0.8 * r} {x} {y + r}Z", down("#ff6a6e", "#e0264e"))
    leaf = shape(f"M{x - 0.62 * r} {y - 0.82 * r}Q{x - 0.2 * r} {y - 0.98 * r} {x} {y - 1.3 * r}"
                 f"Q{x + 0.2 * r} {y - 0.98 * r} {x + 0.62 * r} {y - 0.82 * r}"
                 f"Q{x + 0.3 * r} {y - 0.5 * r} {x} {y - 0.42 * r}"
                 f"Q{x - 0.3 * r} {y - 0.5 * r} {x - 0.62 * r} {y - 0.82 * r}Z", "#6cc95e")
    return turned(turn, small(body), seeds, tiny(leaf, shade="g"), at=(x, y))


@thing
def buttered_toast():
    """The crunch carries two houses down."""
    crust = "M14 88Q6 88 7 78L10 48C-2 40 0 14 22 10Q48 3 74 10C96 14 98 40 86 48L89 78Q90 88 82 88Z"
    crumb = "M20 80Q15 80 15.5 74L18 43C6 36 9 20 25 17Q48 11 71 17C87 20 90 36 78 43L80.5 74Q81 80 76 80Z"
    yield turned(-7, soft(shape(crust, down("#e9a65a", "#b56a34"))), small(shape(crumb, down("#ffe9b4", "#f7c77c"))),
                 faint(0.5, oval(30, 66, 3.4, 2.2, "#e0a25c"), oval(66, 70, 3, 2, "#e0a25c"),
                       oval(72, 30, 2.6, 1.8, "#e0a25c"), oval(24, 30, 2.6, 1.8, "#e0a25c")),
                 tiny(shape("M26 40C22 30 36 28 46 29C60 27 72 30 71 42C70 50 72 54 68 60C65 64 61 62 61 57"
                            "C61 52 57 52 56 57C55 66 50 72 46 69C42 66 46 58 41 55C36 53 33 58 30 55"
                            "C26 52 29 46 26 40Z", down("#fff08a", "#ffd045"))))
    yield turned(-7, small(shape("M33 32L50 23L67 31L66 42L49 51L33 42Z", "#ffc93a")),
                 shape("M33 32L50 23L67 31L49.5 40Z", "#fff3a0"), shape("M33 32L49.5 40L49 51L33 42Z", "#ffdd5e"),
                 faint(0.9, line("M41 31L50 26.5", "#ffffff", 2.8)))


@thing
def berry_juice():
    """Hold the box too hard, and it is a fountain."""
    yield small(shape("M60 16C60 2 68 -8 79 -8C91 -8 98 2 97 16C97 21 91 21 91 16C91 6 86 0 79 0C72 0 68 6 68 16Z",
                      down("#ff9ab0", "#f0446e")))
    yield small(dot(94, 29, 3.8, "#f0446e"), dot(85, 22, 2.6, "#ff7a96"), dot(54, -2, 3, "#ff7a96"),
                dot(92, -9, 2.6, "#ff8fa6"))
    yield small(shape("M52 34L60 12L67 14L60 36Z", across("#ffffff", "#d8e2f6")), shade="c")
    yield line("M56.5 22L63.5 24M54 29L61 31", "#f0587e", 2.6)
    yield soft(shape("M20 34L30 24H72L64 34Z", "#ffd0da"),
               shape("M62 34L72 24L76 38Q70 58 77 80L66 92L60 84Q57 62 62 34Z", "#d93a68"),
               shape("M20 34H64Q58 62 66 92H18Q27 62 20 34Z", down("#ff7e9c", "#f0446e")))
    yield faint(0.95, small(shape("M22 48H62Q60.5 62 62.5 76H21.5Q25 62 22 48Z", "#fff3ea"))) + berry(42, 63, 12, 8)
    yield faint(0.7, line("M25 40L25.5 43", "#ffffff", 3.4))
    yield faint(0.35, line("M27 54Q30 62 27 70M58 54Q55 62 58 70", "#c98aa8", 2.4))


@thing
def berryfall_pancakes():
    """Stack seven, and you can see the valley."""
    yield soft(oval(48, 84, 46, 10, down("#ffffff", "#c9d2ec")), shade="c") + oval(48, 82, 36, 6, "#dce2f4")
    for y, x, w in ((74, 49, 35), (64, 46, 34), (54, 50, 34), (44, 47, 33)):
        yield small(shape(f"M{x - w} {y}Q{x - w} {y - 8} {x} {y - 8}T{x + w} {y}"
                          f"Q{x + w} {y + 9} {x} {y + 9}T{x - w} {y}Z", down("#ffd894", "#f2ae5e", "#d98242")))
    yield oval(47, 41, 30, 7, "#e9a050")
    yield small(shape("M18 40C22 30 36 33 47 32C62 31 76 33 77 41C78 47 74 50 73 58C72 66 65 66 65 58C65 51 60 50 59 56"
                      "C58 66 60 78 53 80C46 81 48 68 46 60C45 54 40 53 39 58C37 66 30 64 31 56C32 49 27 50 24 49"
                      "C19 48 16 45 18 40Z", down("#ff5e80", "#d92453")))
    yield gleam(26, 38, 9, 2.6, -6, 0.7)
    yield small(dot(32, 30, 7.5, ball("#8ea2f2", "#4a52b8")), dot(64, 30, 7, ball("#8ea2f2", "#4a52b8")),
                dot(70, 36, 5.5, ball("#8ea2f2", "#4a52b8")), shade="c")
    yield dot(33, 27, 1.8, "#3a3a8e") + dot(65, 27, 1.7, "#3a3a8e")
    yield berry(48, 23, 14, -8) + small(dot(78, 80, 4.6, ball("#8ea2f2", "#4a52b8")), shade="c")


@thing
def last_pearl_tea():
    """One pearl left at the bottom. There goes the afternoon."""
    yield small(shape("M52 -4L60 -3L54 74L47 74Z", across("#c9a0f0", "#8a5ad0")), shade="c")
    cup = "M20 22H76L68 88Q67 94 61 94H35Q29 94 28 88Z"
    yield faint(0.75, soft(shape(cup, across("#f6faff", "#d8e8fe", "#aecbf0")), shade="c"))
    yield within(shape(cup, "#FFF"), shape("M24 70Q36 66 48 70T74 69V96H24Z", down("#f2c79a", "#d9925e")),
                 faint(0.45, shape("M20 22H76L70 70H26Z", "#fff0e0")),
                 faint(0.6, shape("M25 60Q30 64 29 70H26ZM70 52Q64 60 69 70H72Z", "#e9b98a")))
    yield small(dot(40, 85, 7.6, ball("#8e6478", "#3f2036"))) + dot(37.4, 82, 1.9, "#ffffff")
    yield small(box(14, 14, 68, 10, 5, down("#ffffff", "#cfddf6")), shade="c")
    yield faint(0.85, line("M29 32L32 62", "#ffffff", 4.4))


@thing
def last_square():
    """Offer it and be good. Eat it and be happy."""
    yield turned(-12, soft(shape("M14 40L22 34L29 41L37 33L45 41L53 33L61 41L68 34L82 40L80 86Q80 92 74 92"
                                 "H22Q16 92 16 86Z", down("#ffffff", "#d3d9f0", "#b2bcdc")), shade="c"),
                 soft(shape("M15 60Q48 54 81 60L80 88Q80 94 74 94H22Q16 94 16 88Z", down("#f2506a", "#c92450"))),
                 faint(0.9, line("M24 76H72", "#ffd98a", 4)),
                 faint(0.8, line("M24 42L26 54M38 42L39 52M54 42L53 52M70 42L68 54", "#ffffff", 2.6)))
    yield turned(-12, small(shape("M30 10Q30 4 36 4H60Q66 4 66 10V46H30Z", down("#a0623e", "#6e3a2a"))),
                 small(shape("M36 14Q36 10 40 10H56Q60 10 60 14V34Q60 38 56 38H40Q36 38 36 34Z",
                             down("#b97a50", "#80482f"))), gleam(39, 13, 9, 2.6, 0, 0.55),
                 small(shape("M28 47Q38 42 48 47T68 46L67 56H29Z", down("#f6f8ff", "#ccd4ec")), shade="c"))
    yield small(shape("M80 22L86 20L88 26L82 28ZM12 20L17 22L14 27Z", "#80482f"))


@thing
def pearlless_oyster():
    """Pearl not included. See the small print."""
    yield soft(shape("M8 40C2 18 26 2 50 4C76 4 94 20 88 42C80 50 16 50 8 40Z", down("#a88aa0", "#6e5070")), shade="c")
    yield small(shape("M15 40C12 22 30 10 50 11C70 11 84 24 81 41Q48 30 15 40Z", down("#fff6fa", "#d8c8ee")), shade="c")
    yield faint(0.6, line("M34 16Q30 26 30 34M50 14V32M66 17Q69 26 68 35", "#bba4dc", 2.8))
    yield soft(shape("M4 52C10 40 30 38 48 38S86 40 92 52C92 76 72 92 48 92S4 76 4 52Z", down("#9a7c94", "#5e4260")),
               shade="c")
    yield small(shape("M12 54C18 46 32 45 48 45S78 46 84 54C82 72 68 82 48 82S14 72 12 54Z",
                      down("#e6d8f4", "#ffffff")), shade="c")
    yield small(shape("M20 58C24 50 34 54 40 50C48 46 54 53 62 50C72 48 80 56 76 63C74 70 66 70 60 74C52 79 44 72 36 75"
                      "C28 76 18 68 20 58Z", down("#fff0dc", "#e9c6b4")))
    # where the pearl would have been: the small print
    yield turned(-9, small(shape("M36 43H58L61 67Q50 64 39 68Z", down("#ffffff", "#fff3e0")), shade="p"),
                 line("M41 49H54M41.5 54H56M42 59H52", "#b79ab8", 2))
    yield small(turned(14, shape("M74 58A15 15 0 0 1 96 78L81 84Z", "#ffe45a"), at=(84, 72)))
    yield turned(14, shape("M78 63A11 11 0 0 1 91 76L82 79Z", "#fff6b8"), at=(84, 72))


@thing
def umbrella_drink():
    """The ants will thank you when it rains."""
    yield small(shape("M30 -6L37 -8L50 74H43Z", across("#ffffff", "#ffd2de")))
    yield line("M33 4L40 2M35 15L42 13M36.5 26L43.5 24", "#f0587e", 3)
    yield line("M64 8L54 62", "#d9a05e", 3.6)
    glass = "M20 34H76C78 56 68 70 54 73V86H66Q72 86 72 91T66 96H30Q24 96 24 91T30 86H42V73C28 70 18 56 20 34Z"
    yield faint(0.8, soft(shape(glass, across("#f4f9ff", "#cfe2fc", "#9fc0ee")), shade="c"))
    yield small(shape("M23 42H73C73 57 64 67 48 68C32 67 23 57 23 42Z", down("#ffd24a", "#ff9a4a", "#f0567a")))
    yield faint(0.8, oval(48, 42, 25, 3.6, "#ffe890"))
    yield faint(0.85, small(box(30, 45, 11, 10, 3, "#fff3d6"),
                            turned(16, box(52, 46, 11, 10, 3, "#fff3d6"), at=(57, 51))))
    yield faint(0.85, line("M26 40Q26 52 32 59", "#ffffff", 3.4))
    yield turned(16, soft(shape("M34 14Q44 -16 66 -18Q88 -16 98 14Q92 8 87.3 13Q82 8 76.6 13Q71 8 66 13Q60 8 55.3 13"
                                "Q50 8 44.6 13Q40 8 34 14Z", down("#ff8fa6", "#e83a66"))),
                 shape("M66 -18Q56 -6 55.3 13Q50 8 44.6 13Q50 -8 66 -18ZM66 -18Q76 -6 76.6 13Q71 8 66 13ZM66 -18"
                       "Q86 -8 87.3 13Q92 8 98 14Q88 -16 66 -18Z", "#ffe9c4"), small(dot(66, -19, 3.6, "#ffc23d")),
                 at=(66, 6))


@thing
def ten_chair_stew():
    """Everyone swears someone else got the big piece."""
    yield small(box(-4, 46, 18, 13, 6, "#b5532e"), box(82, 46, 18, 13, 6, "#b5532e"))
    yield soft(shape("M5 40H91V58Q91 86 62 88H34Q5 86 5 58Z", down("#f2925a", "#b5482e")))
    yield faint(0.55, line("M13 58Q13 68 19 75", "#ffe0c4", 4))
    yield small(oval(48, 40, 45, 18, down("#ffb884", "#d96e42"))) + oval(48, 41, 38, 13.5, "#8e3f2c")
    yield small(oval(48, 42, 36.5, 12, down("#d9763e", "#b04e2e")))
    yield small(shape("M36 38C34 28 44 22 54 25C64 27 66 38 60 43C52 48 38 46 36 38Z", down("#b9694a", "#7e3a2e")))
    yield faint(0.7, line("M42 33Q48 28 55 31", "#e9a27a", 3))
    yield small(turned(-20, box(17, 37, 13, 8, 4, "#ff9a3c"), at=(23, 41)), dot(72, 41, 6, "#ffd98a"),
                turned(24, box(64, 46, 11, 6.5, 3, "#ff9a3c"), at=(69, 49)), oval(32, 48, 6, 4.4, "#ffe0a0"))
    yield small(dot(27, 33.5, 2.8, "#8ed06a"), dot(67, 34, 2.8, "#8ed06a"), dot(47, 50, 2.8, "#8ed06a"),
                dot(79, 46, 2.4, "#8ed06a"), shade="g")
    yield line("M30 18C24 12 36 7 30 0M50 14C44 8 56 3 50 -5M70 18C64 12 76 7 70 0", "#ffffff", 4, 0.8)


@thing
def harbour_noodles():
    """The louder the slurp, the bigger the discount."""
    yield small(turned(8, box(66, -10, 4.6, 60, 2.3, across("#e9b070", "#b5703a")), at=(68, 20)),
                turned(17, box(72, -10, 4.6, 60, 2.3, across("#e9b070", "#b5703a")), at=(74, 20)))
    yield soft(shape("M4 44H92Q90 78 66 86V92H30V86Q6 78 4 44Z", down("#4e8fe0", "#2a4fa8")), shade="c")
    yield faint(0.9, line("M9 58Q20 63 31 58T53 58T75 58T87 57", "#dcebff", 3.6))
    yield small(oval(48, 44, 44, 14, "#7eb6f2"), shade="c") + oval(48, 45, 38, 10.5, down("#ffd08a", "#f0a050"))
    yield small(line("M16 44Q26 36 36 43T54 43T70 41", "#ffebb0", 4.4),
                line("M20 49Q30 42 40 48T60 48T76 46", "#ffe09a", 4.4), line("M30 53Q40 47 50 52T66 51", "#ffebb0", 4))
    yield small(shape("M18 42C10 30 18 16 32 18C42 20 44 32 36 36C34 30 30 28 27 31C24 34 26 40 30 42"
                      "C26 46 21 46 18 42Z", down("#ff9a78", "#f0603e")))
    yield faint(0.85, line("M19 30L26 32M24 21L28 28M34 20L33 28", "#ffe0cc", 2.6))
    yield small(shape("M34 35L44 31L41 39L46 44L35 42Z", "#f0503e"))
    yield small(shape("M50 40C48 28 58 22 66 26C74 30 74 40 68 44C62 46 52 46 50 40Z", down("#5a5a8e", "#33335e")),
                shade="c")
    yield small(shape("M54 40C54 32 60 29 65 32C69 35 68 40 65 42C60 44 55 43 54 40Z", down("#ffc27a", "#f0924a")))
    yield line("M20 10C14 4 26 0 20 -8M42 12C36 6 48 1 42 -6", "#ffffff", 4, 0.8)
