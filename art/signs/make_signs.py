"""Draws the interface's signs into content/Textures/Ui/Signs.

Every sign lives on a 64-pixel grid, keeps 6 pixels free at the edges and is drawn with 5-pixel strokes
and round ends. All are white, so that the interface can tint them.
Run: python3 art/signs/make_signs.py
"""
from math import cos, pi, sin
from pathlib import Path

OUT = Path(__file__).resolve().parents[2] / "content/Textures/Ui/Signs"


def ring(points):
    return "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in points) + "Z"


def polar(cx, cy, radius, turn):
    """A point on a circle; turn 0 is the top, 1 is once around."""
    return cx + radius * sin(turn * 2 * pi), cy - radius * cos(turn * 2 * pi)


def star(cx, cy, outer, inner):
    return ring(polar(cx, cy, inner if i % 2 else outer, i / 10) for i in range(10))


def gear(teeth, outer, inner):
    edges = ((-0.19, outer), (0.19, outer), (0.31, inner), (0.69, inner))
    return ring(polar(32, 32, r, (tooth + at) / teeth) for tooth in range(teeth) for at, r in edges)


def line(d):
    return f'<path d="{d}"/>'


def solid(d, join=3):
    """A filled shape whose corners are rounded by a thin stroke of its own."""
    return f'<path d="{d}" fill="#fff" stroke-width="{join}"/>'


def circle(x, y, r):
    return f'<circle cx="{x}" cy="{y}" r="{r}"/>'


def dot(x, y, r=4):
    return f'<circle cx="{x}" cy="{y}" r="{r}" fill="#fff" stroke="none"/>'


def box(x, y, w, h, r):
    return f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{r}"/>'


def crossed_out(sign):
    """Leaves a gap along the diagonal and puts the bar into it."""
    return ('<clipPath id="gap"><path d="M10.5 0H64V53.5ZM0 10.5V64H53.5Z"/></clipPath>'
            f'<g clip-path="url(#gap)">{sign}</g>' + line("M10 10L54 54"))


SPEAKER = line("M8 25V39H18L31 51V13L18 25Z")
MICROPHONE = box(23, 7, 18, 31, 9) + line("M12 30A20 20 0 0 0 52 30M32 50V57")
SKULL = (line("M21 45A20 20 0 1 1 43 45V51A4 4 0 0 1 39 55H25A4 4 0 0 1 21 51Z") + dot(24.5, 30, 5) + dot(39.5, 30, 5)
         + line("M32 47V54"))

SIGNS = {
    # moving about
    "Settings": line(gear(6, 25, 18)) + circle(32, 32, 7),
    "Back": line("M54 32H11M28 14L10 32L28 50"),
    "Close": line("M14 14L50 50M50 14L14 50"),
    "Plus": line("M32 10V54M10 32H54"),
    "Minus": line("M10 32H54"),
    "Check": line("M9 34L24 49L55 17"),
    "Arrow": line("M23 11L44 32L23 53"),
    "Exit": line("M34 9H16A6 6 0 0 0 10 15V49A6 6 0 0 0 16 55H34M26 32H55M44 20L56 32L44 44"),
    "Refresh": line("M53 32A21 21 0 1 1 46 16.5L54 24M54 9V24H39"),
    "Search": circle(27, 27, 18) + line("M41 41L55 55"),
    "Edit": line("M10 54L13 41L42 12A6.4 6.4 0 0 1 52 22L23 51ZM35 19L45 29"),
    "Eye": line("M6 32C14 18 23 13 32 13S50 18 58 32C50 46 41 51 32 51S14 46 6 32Z") + circle(32, 32, 8),
    "Globe": circle(32, 32, 24) + line("M8 32H56M32 8C19 21 19 43 32 56C45 43 45 21 32 8Z"),
    "Home": line("M7 31L32 9L57 31M14 26V54H50V26M32 54V41"),
    "Flag": line("M13 56V9C25 3 36 17 52 10V36C36 43 25 29 13 35"),
    "Bolt": line("M36 7L13 36H30L27 57L51 27H34Z"),
    "Paw": (line("M32 32C24 32 15 41 16 48C17 55 25 54 32 54S47 55 48 48C49 41 40 32 32 32Z")
            + dot(12, 31, 5) + dot(24, 17, 5.5) + dot(40, 17, 5.5) + dot(52, 31, 5)),

    # playing and hearing
    "Play": line("M18 10L53 32L18 54Z"),
    "Menu": line("M11 17H53M11 32H53M11 47H53"),
    "SoundOn": SPEAKER + line("M41 23A12 12 0 0 1 41 41M48 14A24 24 0 0 1 48 50"),
    "SoundOff": SPEAKER + line("M42 24L57 40M57 24L42 40"),
    "MicOn": MICROPHONE,
    "MicOff": crossed_out(MICROPHONE),

    # people
    "Chat": (line("M14 9H50A6 6 0 0 1 56 15V38A6 6 0 0 1 50 44H32L19 55V44H14A6 6 0 0 1 8 38V15A6 6 0 0 1 14 9Z")
             + dot(21, 27) + dot(32, 27) + dot(43, 27)),
    "Run": circle(42, 12, 4.5) + line("M37 22L29 37L41 43L38 56M29 37L24 48L10 49M37 22L25 22L18 31M37 22L43 32L53 30"),
    "Person": circle(32, 20, 11) + line("M10 55A17 17 0 0 1 27 39H37A17 17 0 0 1 54 55"),
    "Friends": (circle(24, 21, 10) + line("M6 53A15 15 0 0 1 20 39H28A15 15 0 0 1 42 53")
                + line("M42 12A10 10 0 0 1 42 30M48 40A15 15 0 0 1 58 53")),
    "Heart": line("M32 54C16 43 8 35 8 24A12.5 12.5 0 0 1 32 19A12.5 12.5 0 0 1 56 24C56 35 48 43 32 54Z"),
    "Bell": line("M13 45C18 40 18 34 18 26A14 14 0 0 1 46 26C46 34 46 40 51 45ZM32 12V7M26 54A7 7 0 0 0 38 54"),
    "Info": circle(32, 32, 24) + line("M32 31V44") + dot(32, 20.5, 3.6),
    "Question": circle(32, 32, 24) + line("M25 26A7.2 7.2 0 1 1 35 32.5C33 33.5 32 34.5 32 37") + dot(32, 45.5, 3.4),
    "Warning": line("M32 9L57 53H7Z") + line("M32 26V36") + dot(32, 44.5, 3.4),
    "Lock": box(12, 28, 40, 27, 6) + line("M20 28V20A12 12 0 0 1 44 20V28M32 39V44"),

    # winning and owning
    "Trophy": line("M19 9H45V25A13 13 0 0 1 19 25ZM19 15H8C8 24 12 29 20 30M45 15H56C56 24 52 29 44 30M32 38V54M20 54H44"),
    "Medal": line("M17 8L26 28M47 8L38 28M17 8H47") + circle(32, 41, 14) + dot(32, 41, 5),
    "Star": line(star(32, 34, 26, 12)),
    "StarFull": solid(star(32, 34, 26, 12), 5),
    "Shine": line("M27 13C29 29 34 35 50 37C34 39 29 45 27 61C25 45 20 39 4 37C20 35 25 29 27 13Z") + line("M49 5V19M42 12H56"),
    "Crown": line("M10 50L7 18L21 30L32 12L43 30L57 18L54 50Z"),
    "Gift": (box(11, 30, 42, 25, 3) + box(7, 19, 50, 11, 3) + line("M32 19V55")
             + line("M32 19C20 19 16 7 24 7C29 7 32 13 32 19C32 13 35 7 40 7C48 7 44 19 32 19")),
    "Cart": line("M6 11H14L21 40H49L56 19H16") + dot(25, 52, 5) + dot(45, 52, 5),
    "Case": (box(7, 19, 50, 35, 5) + line("M21 19V15A6 6 0 0 1 27 9H37A6 6 0 0 1 43 15V19M7 34H25M39 34H57")
             + box(25, 29, 14, 11, 2)),
    "Calendar": box(9, 13, 46, 42, 5) + line("M9 27H55M21 7V17M43 7V17") + dot(23, 40, 4) + dot(41, 40, 4) + dot(32, 40, 4),
    "Wheel": circle(32, 36, 21) + circle(32, 36, 5) + line("M32 41V57M27.7 38.5L13.8 46.5M36.3 38.5L50.2 46.5M27.7 33.5L13.8 25.5M36.3 33.5L50.2 25.5") + solid("M26 7H38L32 19Z"),
    "Ticket": line("M7 15H57V25A7 7 0 0 0 57 39V49H7V39A7 7 0 0 0 7 25ZM38 24V28M38 36V40"),
    "Clock": circle(32, 32, 24) + line("M32 17V32L42 38"),
    "Cash": box(6, 15, 52, 34, 5) + circle(32, 32, 7.5) + dot(16, 32, 3.4) + dot(48, 32, 3.4),
    "Gold": line("M10 19L21 10H43L54 19L43 28H21ZM10 19V32L21 41H43L54 32V19M10 32V45L21 54H43L54 45V32"),
    "Key": circle(20, 44, 12) + line("M29 35L54 10M43 21L52 30M52 12L56 16"),

    # fighting
    "AssaultRifle": (solid("M5 24L17 23V34L6 40ZM17 22H45V33H17ZM19 33H27L23 46H16ZM32 33H41C41 39 42 44 45 48L38 51C34 46 32 40 32 33Z")
                     + line("M45 26.5H59M53 26V19M24 16H37")),
    "Pistol": solid("M8 15H56V29H30L25 52H10L15 30L8 27Z") + line("M31 41H38A5 5 0 0 0 43 36V29"),
    "Shotgun": solid("M5 33L24 22H31V33H25L10 45L5 44Z") + line("M31 24.5H59M38 34H51"),
    "MachineGun": (solid("M5 23H15V34L5 38ZM15 20H46V33H15ZM23 33H39V49H23Z") + line("M46 25.5H59M51 26L46 46M51 26L58 46M23 20V12H36V20")),
    "SniperRifle": (solid("M5 32L17 27H39V37H31V44H24V37H20L17 46H11L13 38L5 42Z")
                    + line("M39 31.5H59M15 17H37M26 18V27M51 32L47 46")),
    "Knife": solid("M23 38L50 8C58 22 52 36 36 48Z") + line("M17 34L39 53M26 45L12 57"),
    "Heavy": solid("M5 18L14 24H43V37H14L5 43ZM47 20L59 30.5L47 41Z") + line("M23 38V49M35 38V49M27 16H37"),
    "Grenade": solid("M29 25A15.5 15.5 0 1 1 28.9 25ZM24 14H35V28H24Z") + line("M24 13H44L52 30") + circle(15, 13, 5),
    "Armour": line("M20 9C20 22 44 22 44 9L53 13V25C49 28 49 33 51 38V54H13V38C15 33 15 28 11 25V13ZM13 41H51"),
    "Helmet": line("M8 45V33A24 24 0 0 1 56 33V37H37V45ZM19 45C19 52 27 56 37 55M22 26H36"),
    "MedKit": box(7, 18, 50, 37, 6) + line("M22 18V14A5 5 0 0 1 27 9H37A5 5 0 0 1 42 14V18M32 27V46M22.5 36.5H41.5"),
    "Syringe": line("M41 8L56 23M48.5 15.5L42 22M29 17L47 35M33 21L14 40V50H24L43 31M14 50L7 57M27 31L31 35"),
    "Skull": SKULL,
    "Headshot": circle(32, 26, 14) + dot(32, 26, 5) + line("M32 7V12M13 26H18M46 26H51M9 57A23 12 0 0 1 55 57"),
    "KillCounter": box(6, 17, 52, 30, 6) + line("M17 26V38M27 26H34V38H27V26M44 26V38"),
    "Crosshair": circle(32, 32, 18) + line("M32 7V21M32 43V57M7 32H21M43 32H57") + dot(32, 32, 3.4),
    "Shield": line("M32 7L54 15V31C54 43 45 52 32 57C19 52 10 43 10 31V15Z"),
    "Ammo": line("M9 54V25C9 16 13 10 16 8C19 10 23 16 23 25V54ZM9 43H23M41 54V25C41 16 45 10 48 8C51 10 55 16 55 25V54ZM41 43H55"),
}


def main():
    OUT.mkdir(parents=True, exist_ok=True)
    for name, sign in SIGNS.items():
        (OUT / f"{name}.svg").write_text(
            '<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="0 0 64 64" fill="none" '
            f'stroke="#fff" stroke-width="5" stroke-linecap="round" stroke-linejoin="round">{sign}</svg>\n')


if __name__ == "__main__":
    main()
