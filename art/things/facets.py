"""Draws the picture that splinters are made of, in facets like the world: python3 art/things/facets.py"""
from math import cos, sin, sqrt
from pathlib import Path
from random import Random
from struct import pack
from zlib import compress, crc32

FINE = 3
LIGHT = (-0.45, 0.75, 0.48)


def ball(seed, rough, squeeze):
    """Triangles of a stone-like ball, each with its light from 0 to 1, nearest last."""
    g = (1 + sqrt(5)) / 2
    corners = [(-1, g, 0), (1, g, 0), (-1, -g, 0), (1, -g, 0), (0, -1, g), (0, 1, g), (0, -1, -g), (0, 1, -g), (g, 0, -1), (g, 0, 1), (-g, 0, -1), (-g, 0, 1)]
    faces = [(0, 11, 5), (0, 5, 1), (0, 1, 7), (0, 7, 10), (0, 10, 11), (1, 5, 9), (5, 11, 4), (11, 10, 2), (10, 7, 6), (7, 1, 8),
             (3, 9, 4), (3, 4, 2), (3, 2, 6), (3, 6, 8), (3, 8, 9), (4, 9, 5), (2, 4, 11), (6, 2, 10), (8, 6, 7), (9, 8, 1)]
    random = Random(seed)
    turn, lean = random.random() * 6, random.random() * 6
    placed = []
    for x, y, z in corners:
        size = (1 - rough * random.random()) / sqrt(x * x + y * y + z * z)
        x, y, z = x * size, y * size, z * size
        x, z = x * cos(turn) - z * sin(turn), x * sin(turn) + z * cos(turn)
        y, z = y * cos(lean) - z * sin(lean), y * sin(lean) + z * cos(lean)
        placed.append((x * 0.97, y * 0.97 * squeeze, z))
    drawn = []
    for face in faces:
        a, b, c = (placed[i] for i in face)
        u, v = [q - p for p, q in zip(a, b)], [q - p for p, q in zip(a, c)]
        normal = (u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0])
        length = sqrt(sum(n * n for n in normal)) or 1
        if normal[2] <= 0:
            continue
        light = max(sum(n / length * l for n, l in zip(normal, LIGHT)), 0)
        drawn.append(((a, b, c), 0.52 + 0.48 * light))
    return sorted(drawn, key=lambda f: sum(p[2] for p in f[0]))


def light_at(triangles, x, y):
    for corners, light in reversed(triangles):
        sides = []
        for (x1, y1, _), (x2, y2, _) in zip(corners, (*corners[1:], corners[0])):
            sides.append((x2 - x1) * (y - y1) - (y2 - y1) * (x - x1))
        if min(sides) >= 0 or max(sides) <= 0:
            return light
    return None


def chunk(kind, data):
    return pack(">I", len(data)) + kind + data + pack(">I", crc32(kind + data))


def save(name, size, pixels):
    """A square picture of red, green, blue and opacity in bytes."""
    rows = b"".join(b"\0" + pixels[i:i + size * 4] for i in range(0, len(pixels), size * 4))
    picture = chunk(b"IHDR", pack(">IIBBBBB", size, size, 8, 6, 0, 0, 0)) + chunk(b"IDAT", compress(rows, 9)) + chunk(b"IEND", b"")
    (Path(__file__).resolve().parents[2] / f"content/Effects/{name}.png").write_bytes(b"\x89PNG\r\n\x1a\n" + picture)


def draw(name, triangles, size=96):
    pixels = b""
    for row in range(size):
        for column in range(size):
            found = [light_at(triangles, ((column + (i + 0.5) / FINE) / size) * 2 - 1, 1 - ((row + (j + 0.5) / FINE) / size) * 2) for i in range(FINE) for j in range(FINE)]
            inside = [light for light in found if light is not None]
            value = round(255 * (sum(inside) / len(inside) if inside else 0.7))
            pixels += bytes((value, value, value, round(255 * len(inside) / len(found))))
    save(name, size, pixels)


if __name__ == "__main__":
    draw("Chip", ball(5, 0.35, 0.62), 48)
