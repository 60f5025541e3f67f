"""Draws the game's sign and the interface's basic shapes into content/Textures/Ui.

The shapes are white and meant to be tinted; Pill stretches and keeps borders of 32 pixels. Run: python3 art/signs/make_shapes.py
"""
from math import cos, exp, hypot, pi, sin
from pathlib import Path
from struct import pack
from zlib import compress, crc32

CONTENT = Path(__file__).resolve().parents[2] / "content"
OUT = CONTENT / "Textures/Ui"

AMBER = "#FFB52E"
# Navy facets, lit from the upper left; the darkest still stands out from the navy of the panels.
NAVY = ["#4C6A9C", "#3A5482", "#2C4269", "#2A3D61", "#35507C"]


def hexagon(cx, cy, radius):
    """Six facets around the centre with a hairline of ground between them; the amber one is at the upper right."""
    corners = [(cx + radius * sin(i * pi / 3), cy - radius * cos(i * pi / 3)) for i in range(6)]
    gap = radius * 0.035
    facets = []
    for i in range(6):
        (ax, ay), (bx, by) = corners[i], corners[(i + 1) % 6]
        middle = (i + 0.5) * pi / 3
        dx, dy = gap * sin(middle), -gap * cos(middle)
        points = " ".join(f"{x + dx:.2f},{y + dy:.2f}" for x, y in ((cx, cy), (ax, ay), (bx, by)))
        color = AMBER if i == 0 else NAVY[(5 - i) % 5]
        facets.append(f'<polygon points="{points}" fill="{color}"/>')
    return "".join(facets)


def write(name, width, height, body):
    (OUT / f"{name}.svg").write_text(
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width} {height}">{body}</svg>\n')


def save_grey(path, width, height, rows):
    """A picture of grey and opacity in bytes; each row begins with a zero."""
    def chunk(kind, data):
        return pack(">I", len(data)) + kind + data + pack(">I", crc32(kind + data))

    path.write_bytes(
        b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", pack(">IIBBBBB", width, height, 8, 4, 0, 0, 0))
        + chunk(b"IDAT", compress(rows, 9)) + chunk(b"IEND", b""))


def write_alpha(name, width, height, alpha):
    """A white picture whose opacity, 0 to 1, is asked for at the middle of every pixel."""
    rows = b"".join(
        b"\0" + b"".join(bytes((255, round(255 * alpha(x + 0.5, y + 0.5)))) for x in range(width)) for y in range(height))
    save_grey(OUT / f"{name}.png", width, height, rows)


def main():
    OUT.mkdir(parents=True, exist_ok=True)
    write("Logo", 256, 256, hexagon(128, 128, 122))

    write("Pill", 64, 64, '<rect width="64" height="64" rx="32" fill="#fff"/>')
    write("Square", 8, 8, '<rect width="8" height="8" fill="#fff"/>')

    def ease(t):
        return t * t * (3 - 2 * t)

    # Ends at exactly nothing, so that no square shows around it.
    write_alpha("Glow", 128, 128, lambda x, y: max(0, (exp(-4 * (hypot(x - 64, y - 64) / 64) ** 2) - exp(-4)) / (1 - exp(-4))))
    write_alpha("GradientUp", 4, 256, lambda x, y: ease(y / 256))
    write_alpha("GradientRight", 256, 4, lambda x, y: ease(1 - x / 256))


if __name__ == "__main__":
    main()
