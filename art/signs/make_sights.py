"""Draws what is aimed with into content/WeaponsAccessories: the parts of crosshairs and the reticles.

All are white with a dark edge, so that any tint stands out from sky and cellar alike. A crosshair's part is drawn as the
one above the middle; the game turns it around for the others. Run: python3 art/signs/make_sights.py
"""
from math import cos, hypot, pi, sin
from pathlib import Path

from make_shapes import save_grey

OUT = Path(__file__).resolve().parents[2] / "content" / "WeaponsAccessories"

EDGE = 'fill="#fff" stroke="#000" stroke-opacity="0.7" stroke-width="1.6" stroke-linejoin="round"'


def stroke(path, width=3.2):
    """A line with round ends: white over a wider dark one."""
    line = f'<path d="{path}" fill="none" stroke-linecap="round" stroke-linejoin="round"'
    return f'{line} stroke="#000" stroke-opacity="0.8" stroke-width="{width + 3}"/>{line} stroke="#fff" stroke-width="{width}"/>'


def tick(height):
    """Upright, and as bright as its width allows."""
    return f'<rect width="8" height="{height}" rx="2.8" fill="#000" fill-opacity="0.7"/><rect x="1.3" y="1.3" width="5.4" height="{height - 2.6}" rx="1.7" fill="#fff"/>'


def arc(radius, degrees, width, top):
    """A piece of a ring around a middle that lies below the picture."""
    x, y = radius * sin(degrees * pi / 360), radius * (1 - cos(degrees * pi / 360))
    return f"M{width / 2 - x:.2f} {top + y:.2f}A{radius} {radius} 0 0 1 {width / 2 + x:.2f} {top + y:.2f}"


# Name: width, height, what is drawn
PARTS = dict(
    Line=(8, 20, tick(20)),
    Point=(8, 8, '<circle cx="4" cy="4" r="4" fill="#000" fill-opacity="0.7"/><circle cx="4" cy="4" r="2.7" fill="#fff"/>'),
    Tick=(8, 14, tick(14)),
    Arc=(28, 12, stroke(arc(20, 48, 28, 4))),
    Corner=(20, 14, stroke("M4 10L10 4L16 10")),
    Arrow=(18, 16, f'<path d="M2 2H16L9 14Z" {EDGE}/>'),
    Side=(18, 8, stroke("M4.5 4H13.5", 2.8)),
    Bead=(12, 12, f'<circle cx="6" cy="6" r="4.6" {EDGE}/>'),
    Diamond=(16, 16, f'<path d="M8 1.5L14.5 8L8 14.5L1.5 8Z" {EDGE}/>'),
)

SIZE = 128
MIDDLE = SIZE / 2


def polygon(sides, radius, turn=0.0):
    corners = [(MIDDLE + radius * sin(turn + i * 2 * pi / sides), MIDDLE - radius * cos(turn + i * 2 * pi / sides)) for i in range(sides)]
    return list(zip(corners, corners[1:] + corners[:1]))


def away(x, y, line):
    """How far a place is from a line between two places."""
    (ax, ay), (bx, by) = line
    along = max(0, min(1, ((x - ax) * (bx - ax) + (y - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2)))
    return hypot(x - ax - along * (bx - ax), y - ay - along * (by - ay))


def lines(*drawn, width):
    return lambda x, y: min(away(x, y, line) for line in drawn) - width / 2


def dot(radius):
    return lambda x, y: hypot(x - MIDDLE, y - MIDDLE) - radius


def ring(radius, width):
    return lambda x, y: abs(hypot(x - MIDDLE, y - MIDDLE) - radius) - width / 2


def rays(count, start, end, turn=0.0):
    return [((MIDDLE + start * sin(a), MIDDLE - start * cos(a)), (MIDDLE + end * sin(a), MIDDLE - end * cos(a))) for a in (turn + i * 2 * pi / count for i in range(count))]


# Name: shapes, each by its distance from a place. Bullets hit the middle. In the sight they are forty pixels wide, so lines are bold.
RETICLES = dict(
    Dot=[dot(16)],
    Halo=[ring(43, 11), lines(*rays(4, 40, 56), width=11), dot(9)],
    Chevron=[lines(((32, 100), (64, 66)), ((64, 66), (96, 100)), width=15)],
    Plus=[lines(*rays(4, 22, 54), width=12), dot(8)],
    Hive=[lines(*polygon(6, 51, pi / 6), width=11), dot(9)],
    Delta=[lines(*polygon(3, 54), width=11), dot(9)],
    Post=[lines(((64, 68), (64, 114)), width=13), lines(((14, 64), (38, 64)), ((90, 64), (114, 64)), width=11)],
)


def write_reticle(name, shapes):
    """Grey and opacity: a white shape in a dark edge of two pixels and a half."""
    rows = b""
    for y in range(SIZE):
        rows += b"\0"
        for x in range(SIZE):
            far = min(shape(x + 0.5, y + 0.5) for shape in shapes)
            white, dark = max(0, min(1, 0.5 - far)), 0.55 * max(0, min(1, 3.0 - far))
            opacity = white + dark * (1 - white)
            rows += bytes((round(255 * white / opacity) if opacity else 0, round(255 * opacity)))
    save_grey(OUT / "Reticles" / f"{name}.png", SIZE, SIZE, rows)


if __name__ == "__main__":
    for part, (width, height, body) in PARTS.items():
        (OUT / "Crosshairs" / f"{part}.svg").write_text(
            f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width} {height}">{body}</svg>\n')
    for reticle, drawn in RETICLES.items():
        write_reticle(reticle, drawn)
