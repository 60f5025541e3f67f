"""Makes the parts of the wheel of fortune: content/Textures/Wheel.

Run: python3 art/signs/make_wheel.py
"""

import math

from make_emblems import AMBER, DEEP, NAVY, OUT, WHITE, blend, circle, path, polygon

SECTORS, RADIUS = 16, 400


def save(name, body, width, height):
    (OUT / "Wheel").mkdir(parents=True, exist_ok=True)
    (OUT / "Wheel" / f"{name}.svg").write_text(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width} {height}">{body}</svg>\n')


def sector():
    """White, to be coloured; lighter towards the rim, with a bevel along one edge."""
    half = math.radians(180 / SECTORS)
    x, y = RADIUS * math.sin(half), RADIUS * math.cos(half)
    body = ('<defs><linearGradient id="g" x1="0" y1="1" x2="0" y2="0"><stop offset="0.15" stop-color="#8a8a8a"/><stop offset="1" stop-color="#ffffff"/></linearGradient></defs>'
            f'<path d="M80 {RADIUS}L{80 - x:.2f} {RADIUS - y:.2f}A{RADIUS} {RADIUS} 0 0 1 {80 + x:.2f} {RADIUS - y:.2f}Z" fill="url(#g)"/>')
    body += f'<path d="M80 {RADIUS}L{80 - x:.2f} {RADIUS - y:.2f}" stroke="#ffffff" stroke-width="4" opacity="0.7"/>'
    return body + f'<path d="M80 {RADIUS}L{80 + x:.2f} {RADIUS - y:.2f}" stroke="#000000" stroke-width="5" opacity="0.45"/>'


def rim():
    """A ring with a lamp at each edge of a sector."""
    middle, size = 450, 900
    body = f'<circle cx="{middle}" cy="{middle}" r="418" fill="none" stroke="{DEEP}" stroke-width="52"/>'
    body += f'<circle cx="{middle}" cy="{middle}" r="441" fill="none" stroke="{AMBER}" stroke-width="7"/>'
    body += f'<circle cx="{middle}" cy="{middle}" r="395" fill="none" stroke="{blend(AMBER, DEEP, 0.35)}" stroke-width="6"/>'
    for i in range(SECTORS):
        angle = math.radians(360 / SECTORS * (i + 0.5))
        x, y = middle + 418 * math.sin(angle), middle - 418 * math.cos(angle)
        body += circle(x, y, 13, blend(AMBER, DEEP, 0.4)) + circle(x, y - 1, 10, "#FFE2A8") + circle(x - 2, y - 4, 4, WHITE)
    return body, size


def hub():
    """The game's hexagon, which holds what the wheel says."""
    body = circle(120, 124, 114, DEEP) + circle(120, 120, 112, blend(AMBER, DEEP, 0.25)) + circle(120, 118, 106, AMBER)
    body += path(polygon(120, 120, 96, 6), NAVY)
    return body + path("M36.9 120V72L120 24L203.1 72V120Z", blend(NAVY, WHITE, 0.1))


def pointer():
    body = path("M60 148L16.9 72A46 46 0 1 1 103.1 72Z", blend(AMBER, DEEP, 0.45)) + path("M60 138L20.7 70A42 42 0 1 1 99.3 70Z", "#F2F5FA")
    return body + path("M60 138L99.3 70A42 42 0 0 0 60 14Z", "#C4D0E2") + circle(60, 56, 20, blend(NAVY, WHITE, 0.1)) + circle(60, 56, 11, AMBER)


if __name__ == "__main__":
    save("Sector", sector(), 160, RADIUS)
    ring, size = rim()
    save("Rim", ring, size, size)
    save("Hub", hub(), 240, 240)
    save("Pointer", pointer(), 120, 150)
