"""Draws the patterns of the paints that any gun can wear: content/WeaponSkins/NAME/Pattern.png.
Run: /usr/bin/python3 art/paints/patterns.py [NAME...]

A tile covers a quarter of a metre of a gun's side or top and meets itself at all edges. Where a paint shines, the
tile's opacity says how much; the paint's own shader gives it colour and moves it.
"""

import math
import pathlib
import struct
import sys
import zlib

import numpy

CONTENT = pathlib.Path(__file__).resolve().parents[2] / "content"
SIZE = 512
# Each pixel is the mean of so many by so many, or edges would show steps.
FINE = 3


def colour(text):
    return numpy.array([int(text[i:i + 2], 16) / 255 for i in (1, 3, 5)])


def places(size=SIZE * FINE):
    """Places in the tile, 0 to 1: along the gun, and up."""
    line = (numpy.arange(size) + 0.5) / size
    return numpy.meshgrid(line, 1 - line)


def waves(u, v, seed, low=1, high=5, count=9):
    """Soft hills from -1 to 1 that go on beyond the edges."""
    chance = numpy.random.default_rng(seed)
    total = numpy.zeros_like(u)
    for _ in range(count):
        along, up = chance.integers(-high, high + 1), chance.integers(low, high + 1)
        total += numpy.sin(math.tau * (along * u + up * v + chance.random())) / math.hypot(along, up)
    return total / numpy.abs(total).max()


def cells(u, v, count, seed):
    """Cracked ground: which of `count` stones a place is in, how far its edge is, and where in the stone it lies."""
    chance = numpy.random.default_rng(seed)
    side = round(math.sqrt(count))
    corners = [((i + chance.uniform(0.12, 0.88)) / side, (j + chance.uniform(0.12, 0.88)) / side) for i in range(side) for j in range(side)]
    first, second = numpy.full_like(u, 9), numpy.full_like(u, 9)
    nearest, across, above = numpy.zeros(u.shape, int), numpy.zeros_like(u), numpy.zeros_like(u)
    for i, (x, y) in enumerate(corners):
        dx, dy = (u - x + 0.5) % 1 - 0.5, (v - y + 0.5) % 1 - 0.5
        far = numpy.hypot(dx, dy)
        closer = far < first
        second = numpy.where(closer, first, numpy.minimum(second, far))
        first, nearest = numpy.where(closer, far, first), numpy.where(closer, i, nearest)
        across, above = numpy.where(closer, dx, across), numpy.where(closer, dy, above)
    return nearest, second - first, across * side, above * side


def regatta(u, v):
    """Sailcloth with slanting stripes, one bundle for each length of the tile."""
    at = (u + v) % 1
    tile = numpy.ones(u.shape + (3,)) * colour("#F1ECE0")
    for start, end, tint in ((0.30, 0.44, "#1F4E8C"), (0.46, 0.50, "#F0483E"), (0.52, 0.54, "#1F4E8C")):
        tile[(at >= start) & (at < end)] = colour(tint)
    return tile


def thicket(u, v):
    """Camouflage cut into facets, each with a light of its own."""
    # Every second row is shifted by half a facet, so there must be an even number of them.
    columns, rows = 9, 10
    lean = numpy.random.default_rng(11).uniform(-0.28, 0.28, (columns, rows, 2))
    tones = [colour(t) for t in ("#30482F", "#55703C", "#8C9A55", "#C9BE86")]
    tile = numpy.zeros(u.shape + (3,))

    def corner(i, j):
        x, y = lean[i % columns, j % rows]
        return (i + x + 0.5 * (j % 2)) / columns, (j + y) / rows

    for i in range(-2, columns + 1):
        for j in range(-2, rows + 1):
            shift = j % 2
            below, above = (corner(i, j), corner(i + 1, j)), (corner(i + shift, j + 1), corner(i + shift + 1, j + 1))
            for points in ((*below, above[0]), (*above, below[1])):
                x, y = (sum(p[k] for p in points) / 3 % 1 for k in (0, 1))
                height = 0.5 + 0.26 * math.sin(math.tau * x + 0.6) * math.cos(2 * math.tau * y) + 0.23 * math.sin(math.tau * (2 * x - y) + 1.9)
                light = 0.90 + 0.20 * (math.sin(round(x * 999) * 91.7 + round(y * 999) * 57.3) * 437.5 % 1)
                fill(tile, u, v, points, tones[min(3, int(height * 4))] * light)
    return tile


def fill(tile, u, v, points, tint):
    inside = numpy.ones(u.shape, bool)
    (ax, ay), (bx, by), (cx, cy) = points
    turn = math.copysign(1, (bx - ax) * (cy - ay) - (by - ay) * (cx - ax))
    for (px, py), (qx, qy) in ((points[0], points[1]), (points[1], points[2]), (points[2], points[0])):
        inside &= turn * ((qx - px) * (v - py) - (qy - py) * (u - px)) >= -1e-9
    tile[inside] = tint


def heirloom(u, v):
    """Walnut: long grain that wanders, and short fibres in it."""
    wander = 0.9 * numpy.sin(math.tau * (u + 0.1)) * numpy.sin(math.tau * v) + 0.45 * numpy.sin(math.tau * (2 * u - v + 0.4))
    ring = (v * 13 + wander) % 1
    grain = numpy.clip(ring / 0.8, 0, 1) * numpy.clip((1 - ring) / 0.2, 0, 1) ** 0.5
    chance, fibre = numpy.random.default_rng(21), numpy.zeros_like(u)
    for _ in range(12):
        fibre += numpy.sin(math.tau * (chance.integers(-3, 4) * u + chance.integers(20, 60) * v + chance.random())) / 12
    tile = colour("#7A4526") * (1 - grain[..., None]) + colour("#A9683A") * grain[..., None]
    return tile * (1 + 0.16 * fibre[..., None])


def glacier(u, v):
    """Broken ice: every floe leans another way, and light gathers in the cracks."""
    stone, edge, across, above = cells(u, v, 36, 4)
    chance = numpy.random.default_rng(9)
    lean = chance.uniform(-1, 1, (36, 2))
    tone = 0.50 + 0.34 * (lean[stone, 0] * across + lean[stone, 1] * above) + 0.22 * (chance.random(36)[stone] - 0.5)
    tone = numpy.clip(tone, 0, 1)[..., None]
    tile = colour("#3F86BE") * (1 - tone) + colour("#CDEBFA") * tone
    crack = numpy.clip(1 - edge / 0.012, 0, 1)[..., None]
    return numpy.dstack([tile * (1 - crack) + colour("#F4FCFF") * crack, 0.9 * crack + 0.1 * tone])


def molten(u, v):
    """Slag over a fire: dark stones, heat between them."""
    stone, edge, across, above = cells(u, v, 49, 15)
    chance = numpy.random.default_rng(2)
    lean = chance.uniform(-1, 1, (49, 2))
    tone = 1 + 0.30 * (lean[stone, 0] * across + lean[stone, 1] * above) + 0.4 * (chance.random(49)[stone] - 0.5)
    width = 0.016 + 0.012 * waves(u, v, 6, high=2, count=5)
    heat = numpy.clip(1 - edge / numpy.maximum(width, 0.002), 0, 1) ** 0.7
    halo = numpy.clip(1 - edge / 0.09, 0, 1) ** 2 * 0.16
    return numpy.dstack([colour("#2B2A30") * tone[..., None], numpy.maximum(heat, halo)])


def borealis(u, v):
    """A night with stars below curtains of light."""
    bend = u + 0.06 * numpy.sin(math.tau * (2 * v + 0.2)) + 0.05 * waves(u, v, 31, high=2, count=5)
    curtain = numpy.zeros_like(u)
    for at, strength in ((0.14, 1.0), (0.47, 0.75), (0.78, 0.9)):
        behind = (bend - at) % 1
        curtain = numpy.maximum(curtain, strength * numpy.exp(-behind * 9) * numpy.clip(behind / 0.012, 0, 1))
    night = numpy.ones(u.shape + (3,)) * colour("#141B3C")
    chance = numpy.random.default_rng(77)
    for x, y, size in chance.random((46, 3)):
        far = numpy.hypot((u - x + 0.5) % 1 - 0.5, (v - y + 0.5) % 1 - 0.5)
        night[far < 0.0022 + 0.0030 * size ** 4] = colour("#DCE6FF")
    return numpy.dstack([night, curtain])


PATTERNS = dict(Regatta=regatta, Thicket=thicket, Heirloom=heirloom, Glacier=glacier, Molten=molten, Borealis=borealis)


def write(path, tile):
    size = tile.shape[0] // FINE
    small = tile.reshape(size, FINE, size, FINE, -1).mean((1, 3))
    # Whole steps of 4 are never seen on a moving gun and halve the file.
    pixels = (numpy.clip(small, 0, 1) * 63 + 0.5).astype(numpy.uint8) * 4
    pixels[pixels == 252] = 255

    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    kind = 6 if pixels.shape[2] == 4 else 2
    rows = b"".join(b"\0" + row.tobytes() for row in pixels)
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_bytes(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", size, size, 8, kind, 0, 0, 0))
                     + chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b""))


if __name__ == "__main__":
    for name in sys.argv[1:] or PATTERNS:
        write(CONTENT / "WeaponSkins" / name / "Pattern.png", PATTERNS[name](*places()))
