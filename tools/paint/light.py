"""pictures/light.svg: the filters that make flat shapes round, for pictures drawn by hand and by program alike."""
# Blur, then how far the shade and the sun are shifted.
CAST = {"paper": (3, 2, 3), "small": (3.5, 3, 4.5), "soft": (9, 7, 11), "tiny": (1.6, 1.4, 2.2)}
ROUNDNESS = {"small": (1.7, -1.2, -2, 1, 1.6), "soft": (3.6, -2.5, -4.1, 2.2, 3.4),
             "tiny": (0.8, -0.56, -0.92, 0.48, 0.76)}
SHADES = {"c": ("#6A55C8", 0.45), "g": ("#2E7F8C", 0.5), "p": ("#C98AA8", 0.6), "w": ("#C2407E", 0.5)}
SHADOW = '<feDropShadow dx=".4" dy="1.1" stdDeviation=".8" flood-color="#5A2440" flood-opacity=".28"/>'


def region(start, side):
    return (f'filterUnits="userSpaceOnUse" x="{start}" y="{start}" width="{side}" height="{side}" '
            'color-interpolation-filters="sRGB"')


def of_the_cast(name, blur, x, y):
    """As in cast/light.svg, for drawings of a figure's size."""
    shade, dark, sun = ("#B07A9A", 0.32, 0.4) if name == "paper" else ("#C2407E", 0.6, 0.5)
    return (f'<filter id="{name}" {region(-900, 1800)}>'
            f'<feGaussianBlur in="SourceAlpha" stdDeviation="{blur}" result="blur"/>'
            f'<feOffset in="blur" dx="{-x}" dy="{-y}" result="up"/>'
            f'<feOffset in="blur" dx="{x}" dy="{y}" result="down"/>'
            f'<feFlood flood-color="{shade}" flood-opacity="{dark}" result="dark"/>'
            '<feComposite in="SourceAlpha" in2="up" operator="out" result="low"/>'
            '<feComposite in="dark" in2="low" operator="in" result="shade"/>'
            '<feBlend in="shade" in2="SourceGraphic" mode="multiply" result="shaded"/>'
            f'<feFlood flood-color="#FFF0CC" flood-opacity="{sun}" result="sun"/>'
            '<feComposite in="SourceAlpha" in2="down" operator="out" result="high"/>'
            '<feComposite in="sun" in2="high" operator="in" result="light"/>'
            '<feBlend in="light" in2="shaded" mode="screen"/></filter>')


def of_things(roundness, shade, cast):
    """For pictures of 96 units."""
    (blur, ux, uy, dx, dy), (colour, strength) = ROUNDNESS[roundness], SHADES[shade]
    return (f'<filter id="{roundness}_{shade}{cast}" {region(-50, 200)}>'
            f'<feGaussianBlur in="SourceAlpha" stdDeviation="{blur}" result="b"/>'
            f'<feOffset dx="{ux}" dy="{uy}" result="u"/>'
            f'<feFlood flood-color="{colour}" flood-opacity="{strength}"/><feComposite in2="u" operator="out"/>'
            f'<feBlend in2="SourceGraphic" mode="multiply" result="s"/>'
            f'<feOffset in="b" dx="{dx}" dy="{dy}" result="d"/>' '<feFlood flood-color="#FFF3D6" flood-opacity=".5"/>'
            '<feComposite in2="d" operator="out"/>' f'<feBlend in2="s" mode="screen"/>'
            f'<feComposite in2="SourceAlpha" operator="in"/>{SHADOW if cast else ""}</filter>')


def filters():
    yield from (of_the_cast(name, *numbers) for name, numbers in CAST.items())
    yield from (of_things(roundness, shade, cast) for cast in ("", "_cast") for roundness in ROUNDNESS
                for shade in SHADES)


def pictures(wanted):
    yield "pictures/light.svg", "\n".join(['<svg xmlns="http://www.w3.org/2000/svg">', *filters(), "</svg>\n"])
