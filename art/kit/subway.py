"""What a station below the streets is made of. Its platforms lie a metre over the tracks."""

import math

import bmesh
from mathutils import Matrix

from piece import FACE, UP, joints, made_of, sky_in_glass
from tower import beam

HALL = 9.0


def _tiles(p, left, right, low, high, band=True):
    """A wall face of tiles on both sides, with the line's colour running along it."""
    p.body.box("Tile", ((left + right) / 2, 0, (low + high) / 2), (right - left, 0.30, high - low), bevel=0)
    for side in (-1, 1):
        joints(p, "Tile", side * 0.15, left, right, low, high)
    p.block(((left + right) / 2, 0, (low + high) / 2), (right - left, 0.34, high - low))
    if band and low < 1.5 < high:
        # A little longer than the wall, whose end would flicker through.
        p.body.box("Teal", ((left + right) / 2, 0, 1.5), (right - left + 0.02, 0.34, 0.34), bevel=0)
    if low == 0:
        p.course("Plinth", ((left + right) / 2, 0, 0.16), (right - left + 0.02, 0.38, 0.32), 0.02)


@made_of("Stone")
def station_wall(p):
    _tiles(p, -2, 2, 0, 3.4)
    p.course("Plinth", (0, 0, 3.46), (4.0, 0.42, 0.14), 0.025)
    p.body.grid(1.0)


@made_of("Stone")
def station_portal(p):
    """A way through four metres of wall, three metres wide."""
    _tiles(p, -2, -1.5, 0, 3.4)
    _tiles(p, 1.5, 2, 0, 3.4)
    _tiles(p, -1.5, 1.5, 2.8, 3.4, band=False)
    p.course("Plinth", (0, 0, 3.46), (4.0, 0.42, 0.14), 0.025)
    for x in (-1.565, 1.565):
        p.body.box("Teal", (x, 0, 1.4), (0.16, 0.35, 2.8), bevel=0.015)
    p.body.box("Teal", (0, 0, 2.86), (3.34, 0.46, 0.16), bevel=0.02)


def hall_wall(poster):
    """Six metres of the hall's own wall, up to its ceiling, with a poster that `poster` fills; seen from the +Y side."""
    def make(p):
        _hall_wall(p)
        p.body.box("TealDark", (0, 0.03, 3.55), (2.4, 0.10, 1.3), bevel=0.02)
        p.body.box("Cloth", (0, 0.06, 3.55), (2.2, 0.08, 1.12), bevel=0)
        poster(p)
    return make


def _hall_wall(p):
    p.body.box("Tile", (0, -0.2, HALL / 2), (6.0, 0.4, HALL), bevel=0)
    p.body.grid(1.5)
    joints(p, "Tile", 0.0, -3, 3, 0, HALL, wide=1.0, tall=1.0)
    p.body.box("Plinth", (0, 0.02, 0.7), (6.0, 0.1, 1.4), bevel=0)
    p.body.box("Teal", (0, 0.02, 2.5), (6.0, 0.08, 0.4), bevel=0)
    p.body.box("TealDark", (0, 0.02, 4.6), (6.0, 0.08, 0.16), bevel=0)
    for x in (-3.0, 3.0):
        p.body.box("Plinth", (x, 0.12, HALL / 2), (0.5, 0.5, HALL), bevel=0.03)
        p.body.prism("Plinth", [(0.2, HALL), (0.2, HALL - 2.4), (0.5, HALL - 1.2), (1.6, HALL - 0.3), (1.6, HALL)], 0.2, bevel=0, x=x)
        p.block((x, 0.12, HALL / 2), (0.5, 0.5, HALL))
    p.block((0, -0.2, HALL / 2), (6.0, 0.5, HALL))


def place_sign(p):
    """The sign of the place."""
    for i in range(6):
        a, b = i * math.tau / 6 + math.pi / 6, (i + 1) * math.tau / 6 + math.pi / 6
        facet = [(math.cos(t) * r + 0.6, 3.55 + math.sin(t) * r) for t, r in (((a + b) / 2, 0.04), (a, 0.42), (b, 0.42))]
        p.face("Teal" if i == 0 else "Ink", facet, 0.03, y=0.09, bevel=0)
    for i, wide in enumerate((1.0, 0.8, 0.9)):
        p.body.box("Ink" if i else "Teal", (0.1 - wide / 2 + 0.35, 0.10, 3.82 - i * 0.26), (wide, 0.02, 0.10), bevel=0)


def line_map(p):
    """All lines of the town and where they meet."""
    lines = (("Teal", [(-0.95, 3.30), (-0.45, 3.30), (0.05, 3.80), (0.92, 3.80)]), ("Plinth", [(-0.92, 3.86), (-0.30, 3.86), (0.35, 3.21), (0.92, 3.21)]),
             ("Amber", [(-0.66, 3.08), (-0.66, 3.62), (-0.40, 3.88), (-0.40, 4.02)]), ("TealLight", [(0.62, 4.02), (0.62, 3.50), (0.95, 3.50)]))
    for i, (mat, way) in enumerate(lines):
        p.body.band(mat, way, 0.055, 0.004, bevel=0, place=Matrix.Translation((0, 0.104 + i * 0.003, 0)) @ FACE)
        for (x0, z0), (x1, z1) in zip(way, way[1:]):
            for t in (0.25, 0.75):
                p.body.box("Ink", (x0 + (x1 - x0) * t, 0.118, z0 + (z1 - z0) * t), (0.05, 0.012, 0.05), bevel=0)
    for x, z in ((-0.255, 3.49), (-0.66, 3.30), (0.19, 3.80)):
        p.body.box("Ink", (x, 0.118, z), (0.12, 0.014, 0.12), bevel=0)
        p.body.box("Cloth", (x, 0.120, z), (0.07, 0.016, 0.07), bevel=0)
    p.body.box("Ink", (0.62, 0.102, 3.08), (0.6, 0.01, 0.05), bevel=0)


made_of("Stone")(HallWall=hall_wall(place_sign), HallWallMap=hall_wall(line_map))


@made_of(lifted=True)
def hall_ceiling(p):
    """Twelve by twelve metres, its lower side at the origin's height: lamps in rows between beams. It must not cast a shadow."""
    mesh = bmesh.new()
    mesh.faces.new([mesh.verts.new(v) for v in ((-6, -6, 0), (-6, 6, 0), (6, 6, 0), (6, -6, 0))])
    p.body.solid("Plinth", mesh, sheet=True, shade=0.75)
    for x in (-6, -2, 2):
        p.body.box("TealDark", (x + 2, 0, -0.06), (0.9, 12.0, 0.12), bevel=0)
        p.body.box("Neon", (x + 2, 0, -0.14), (0.36, 11.0, 0.06), bevel=0)
        p.body.box("Plinth", (x, 0, -0.22), (0.5, 12.0, 0.44), bevel=0)


@made_of("Stone")
def pillar(p):
    """From the platform to the ceiling."""
    high = HALL - 1.0
    p.body.lathe("Plinth", [(0.0, 0.0), (0.0, 0.62), (0.35, 0.58), (0.35, 0.0)], sides=8, place=UP, bevel=0.02)
    p.body.lathe("Tile", [(0.3, 0.0), (0.3, 0.48), (high - 0.9, 0.48), (high - 0.9, 0.0)], sides=8, place=UP)
    p.body.lathe("Teal", [(1.1, 0.40), (1.1, 0.50), (2.0, 0.50), (2.0, 0.40)], sides=8, place=UP)
    p.body.lathe("Ink", [(1.42, 0.40), (1.42, 0.515), (1.68, 0.515), (1.68, 0.40)], sides=8, place=UP)
    p.body.lathe("Plinth", [(high - 0.95, 0.0), (high - 0.95, 0.5), (high, 1.15), (high, 0.0)], sides=8, place=UP)
    p.post(0.52, high)


@made_of("Metal")
def train(p):
    """A car fourteen metres long on its track. One walks through it: its floor lies at 1 m, its doors are open on both sides."""
    wide, long = 1.45, 7.0
    doors = [(-5.2, -3.8), (-0.7, 0.7), (3.8, 5.2)]
    p.body.box("Ink", (0, 0, 0.86), (2 * wide, 2 * long, 0.28), bevel=0.02)
    p.block((0, 0, 0.85), (2 * wide, 2 * long, 0.3))
    for y in (-4.6, 4.6):
        p.body.box("Rubber", (0, y, 0.48), (2.3, 2.6, 0.5), bevel=0.04)
    p.block((0, 0, 0.4), (2.6, 2 * long, 0.8))
    edges = [-long, *(e for d in doors for e in d), long]
    for side in (-1, 1):
        x = side * (wide - 0.05)
        for a, b in zip(edges[::2], edges[1::2]):
            middle, length = (a + b) / 2, b - a
            # Below the window, above it, and the posts beside it.
            p.body.box("Teal", (x, middle, 1.52), (0.12, length, 1.06), bevel=0.012)
            # Stripes end inside the sheet metal, not in one plane with its ends.
            p.body.box("Ink", (x, middle, 1.16), (0.13, length - 0.03, 0.14), bevel=0)
            p.body.box("Teal", (x, middle, 3.13), (0.12, length, 0.56), bevel=0.012)
            p.body.box("Cloth", (x, middle, 2.92), (0.13, length - 0.03, 0.08), bevel=0)
            for y in (a + 0.14, b - 0.14):
                p.body.box("Teal", (x, y, 2.45), (0.12, 0.28, 0.82), bevel=0)
            p.block((x, middle, 1.53), (0.12, length, 1.1))
            p.block((x, middle, 3.13), (0.12, length, 0.6))
            if length > 2:
                p.body.box("Plinth", (side * (wide - 0.3), middle, 1.2), (0.36, length - 0.3, 0.36), bevel=0)
                _seats(p, side, wide, middle, length - 0.3)
                p.block((side * (wide - 0.32), middle, 1.22), (0.42, length - 0.3, 0.45))
        for a, b in doors:
            p.body.box("Teal", (x, (a + b) / 2, 3.25), (0.12, b - a, 0.32), bevel=0)
            for y, s in ((a, -1), (b, 1)):
                p.body.box("Steel", (x + side * 0.07, y + s * 0.34, 2.12), (0.05, 0.66, 2.16), bevel=0.01)
                p.block((x, y + s * 0.34, 2.455), (0.12, 0.68, 0.75))
                p.body.box("Night", (x + side * 0.09, y + s * 0.34, 2.45), (0.04, 0.42, 0.8), bevel=0)
                sky_in_glass(p, "Night", 0.42, 0.8, Matrix.Translation((x + side * 0.114, y + s * 0.34, 2.45)) @ Matrix.Rotation(-side * math.pi / 2, 4, "Z"))
    for y, side in ((-long, -1), (long, 1)):
        for x in (-1, 1):
            p.body.box("Teal", (x * 0.98, y, 2.2), (0.86, 0.12, 2.4), bevel=0.015)
            p.body.box("Night", (x * 0.98, y + side * 0.04, 2.5), (0.56, 0.08, 0.8), bevel=0)
            sky_in_glass(p, "Night", 0.56, 0.8, Matrix.Translation((x * 0.98, y + side * 0.084, 2.5)) @ Matrix.Rotation(0 if side > 0 else math.pi, 4, "Z"))
            p.body.box("Lamp", (x * 1.05, y + side * 0.07, 1.38), (0.30, 0.06, 0.16), bevel=0.02)
            p.block((x * 0.98, y, 2.2), (0.86, 0.14, 2.4))
        p.body.box("Teal", (0, y, 3.28), (1.14, 0.12, 0.28), bevel=0)
        p.body.box("Neon", (0, y + side * 0.07, 3.28), (0.8, 0.04, 0.16), bevel=0)
    p.body.loft("Cloth", [(-long, wide, 3.38, 3.62, 0.02, 0.2), (long, wide, 3.38, 3.62, 0.02, 0.2)], bevel=0)
    for y in (-3, 3):
        p.body.box("Plinth", (0, y, 3.68), (1.7, 2.6, 0.18), bevel=0.03)
    p.body.box("Neon", (0, 0, 3.36), (0.22, 12.4, 0.04), bevel=0)
    for y in (-6.0, -3.0, 3.0, 6.0):
        p.body.lathe("Amber", [(1.0, 0.0), (1.0, 0.025), (3.4, 0.025), (3.4, 0.0)], sides=6, place=Matrix.Translation((0.45 if y > 0 else -0.45, y, 0)) @ UP)
    p.block((0, 0, 3.55), (2 * wide, 2 * long, 0.3))


def _seats(p, side, wide, middle, length):
    """Shells along a wall of the train, and above the window what one reads on the way."""
    count = round(length / 0.52)
    for i in range(count):
        y, cut = middle + (i + 0.5 - count / 2) * length / count, length / count - 0.05
        p.body.box("Amber" if i % 4 == 3 else "TealLight", (side * (wide - 0.32), y, 1.42), (0.44, cut, 0.07), bevel=0.02)
        p.body.box("Amber" if i % 4 == 3 else "TealLight", (side * (wide - 0.15), y, 1.72), (0.07, cut, 0.5), bevel=0.02)
    p.body.box("Cloth", (side * (wide - 0.13), middle, 3.14), (0.05, length - 0.2, 0.26), bevel=0)
    p.body.box("Ink", (side * (wide - 0.16), middle, 3.14), (0.012, length - 0.5, 0.03), bevel=0)
    for i in range(count):
        y = middle + (i + 0.5 - count / 2) * (length - 0.5) / count
        p.body.box("Amber" if i % 3 == 1 else "Ink", (side * (wide - 0.165), y, 3.14), (0.012, 0.07, 0.07), bevel=0)


@made_of("Metal")
def ticket_gate(p):
    """Chest high, two metres, with gaps nobody gets through."""
    for x in (-0.85, 0.0, 0.85):
        p.body.loft("Steel", [(-0.6, 0.13, 0, 1.0, 0.02, 0.06), (0.6, 0.13, 0, 1.0, 0.02, 0.06)], bevel=0.015, x=x)
        p.body.box("Teal", (x, 0, 1.05), (0.28, 1.24, 0.10), bevel=0.02)
        p.body.box("Neon", (x, 0.61, 0.80), (0.12, 0.03, 0.12), bevel=0)
    for x in (-0.42, 0.42):
        for side in (-1, 1):
            p.body.box("TealLight", (x + side * 0.18, 0, 0.62), (0.32, 0.04, 0.6), bevel=0.01)
    p.block((0, 0, 0.55), (2.0, 1.2, 1.1))


@made_of("Metal")
def ticket_machine(p):
    """Full cover. Its screen looks along +Y."""
    p.body.box("Teal", (0, 0, 1.05), (1.1, 0.8, 2.1), bevel=0.04)
    p.body.box("Ink", (0, 0.39, 1.45), (0.86, 0.06, 0.74), bevel=0.015)
    p.body.box("Screen", (0, 0.415, 1.50), (0.70, 0.04, 0.46), bevel=0)
    p.body.box("Steel", (0.22, 0.40, 0.84), (0.34, 0.08, 0.22), bevel=0.015)
    p.body.box("Cloth", (0, 0.39, 1.98), (0.86, 0.05, 0.12), bevel=0)
    # Its back opens for whoever fills it; its sides say what it is.
    p.body.box("TealDark", (0, -0.39, 1.02), (0.9, 0.05, 1.8), bevel=0.01)
    p.body.box("Teal", (0, -0.41, 1.02), (0.84, 0.04, 1.74), bevel=0.01)
    for i in range(5):
        p.body.box("Ink", (0, -0.43, 1.5 + i * 0.07), (0.56, 0.012, 0.03), bevel=0)
    p.body.box("Steel", (0.32, -0.435, 0.95), (0.05, 0.03, 0.18), bevel=0)
    for side in (-1, 1):
        p.body.box("Ink", (side * 0.55, 0, 0.14), (0.02, 0.8, 0.28), bevel=0)
        p.body.box("Ink", (side * 0.55, 0, 1.45), (0.02, 0.42, 0.62), bevel=0.008)
        p.body.box("Cloth", (side * 0.556, 0, 1.45), (0.02, 0.30, 0.20), bevel=0)
    p.block((0, 0, 1.1), (1.1, 0.8, 2.2))


@made_of("Metal")
def kiosk(p):
    """Papers and sweets: full cover, three metres wide. It sells at +Y; its shutter is down at the back, and papers hang at its ends."""
    p.body.box("TealDark", (0, 0, 0.5), (3.0, 1.9, 1.0), bevel=0.03)
    p.body.box("Ink", (0, -0.05, 1.6), (2.8, 1.7, 1.3), bevel=0)
    p.body.box("Cloth", (0, 0.08, 1.06), (3.1, 2.1, 0.10), bevel=0.02)
    for x in (-1.42, 1.42):
        for y in (-0.88, 0.88):
            p.body.box("Steel", (x, y, 1.6), (0.08, 0.08, 1.2), bevel=0)
    _shelves(p, 2.7, Matrix.Translation((0, 0.8, 0)))
    for side in (-1, 1):
        _shelves(p, 1.62, Matrix.Translation((side * 1.4, -0.05, 0)) @ Matrix.Rotation(math.radians(-90 * side), 4, "Z"))
    for i in range(8):
        low = 1.12 + i * 0.138
        p.body.prism("TealLight", [(-0.9, low), (-0.94, low + 0.03), (-0.925, low + 0.13), (-0.9, low + 0.13)], 1.36, bevel=0, shade=0.94 + 0.06 * (i % 2))
    p.body.box("Teal", (0, -0.945, 1.62), (1.7, 0.02, 0.34), bevel=0)
    p.face("Ink", [(math.cos(i * math.tau / 6) * 0.12 + 0.6, 1.62 + math.sin(i * math.tau / 6) * 0.12) for i in range(6)], 0.01, y=-0.955, bevel=0)
    p.body.box("Ink", (0.2, -0.957, 1.62), (0.9, 0.01, 0.08), bevel=0)
    # The foot is panelled all around.
    for y in (-0.955, 0.955):
        for x in (-0.98, 0.0, 0.98):
            p.body.box("Plinth", (x, y, 0.54), (0.84, 0.03, 0.66), bevel=0.008)
    for x in (-1.505, 1.505):
        for y in (-0.44, 0.44):
            p.body.box("Plinth", (x, y, 0.54), (0.03, 0.74, 0.66), bevel=0.008)
    p.body.box("Teal", (0, 0, 2.36), (3.3, 2.3, 0.28), bevel=0.04)
    p.body.box("Neon", (0, 1.16, 2.36), (2.4, 0.03, 0.14), bevel=0)
    p.block((0, 0, 1.25), (3.1, 2.0, 2.5))


def _shelves(p, wide, place):
    """Two rows of papers below a lamp, seen from +Y; `place` is the middle of the wall's foot that they hang on."""
    count = round(wide / 0.27)
    for low in (1.13, 1.62):
        p.body.box("Steel", (0, 0.05, low), (wide, 0.10, 0.03), bevel=0, place=place)
        for i in range(count):
            x, tall = (i + 0.5 - count / 2) * wide / count, p.chance.uniform(0.28, 0.36)
            cover = p.chance.choice(("Teal", "Cloth", "Amber", "TealLight", "Chalk"))
            leaning = place @ Matrix.Translation((x, 0.055, low + 0.02)) @ Matrix.Rotation(math.radians(9), 4, "X")
            p.body.box(cover, (0, 0, tall / 2), (0.215, 0.02, tall), bevel=0, place=leaning)
            other = "Ink" if cover in ("Cloth", "Chalk", "Teal") else "Cloth"
            p.body.box(other, (0, 0.011, tall - 0.06), (0.17, 0.006, 0.05), bevel=0, place=leaning)
            p.body.box(other, (p.chance.uniform(-0.03, 0.03), 0.011, tall * 0.36), (0.11, 0.006, 0.10), bevel=0, place=leaning, shade=0.9)
    p.body.box("Neon", (0, 0.04, 2.14), (wide - 0.1, 0.05, 0.04), bevel=0, place=place)


@made_of("Metal")
def buffer_stop(p):
    """Ends a track."""
    p.body.box("Ink", (0, 0, 0.66), (2.4, 0.5, 0.5), bevel=0.03)
    for x in (-0.8, 0.8):
        beam(p, "Steel", (x, -1.0, 0.1), (x, 0, 0.75), 0.08)
        p.body.lathe("Teal", [(0.2, 0.0), (0.2, 0.12), (0.5, 0.12), (0.5, 0.26), (0.6, 0.26), (0.6, 0.0)], sides=10, place=Matrix.Translation((x, 0, 0.66)))
    for i in range(5):
        p.body.box("Teal", (-0.96 + i * 0.48, 0.255, 0.66), (0.24, 0.02, 0.44), bevel=0)
    p.block((0, -0.1, 0.55), (2.4, 1.0, 1.1))


@made_of(lifted=True)
def station_clock(p):
    """The landmark: hangs from the ceiling and glows to all sides. Its middle is the origin."""
    for x, y in ((-0.9, 0), (0.9, 0)):
        p.body.box("Ink", (x, y, 2.4), (0.12, 0.12, 2.2), bevel=0)
    p.body.box("Teal", (0, 0, 0), (3.1, 3.1, 2.7), bevel=0.12)
    p.body.box("Ink", (0, 0, -1.42), (2.6, 2.6, 0.2), bevel=0.04)
    p.body.box("Ink", (0, 0, 1.42), (2.6, 2.6, 0.2), bevel=0.04)
    for turn in range(4):
        place = Matrix.Rotation(turn * math.pi / 2, 4, "Z") @ Matrix.Translation((0, 1.56, 0))
        p.body.lathe("Ink", [(0.0, 0.0), (0.0, 1.22), (0.06, 1.22), (0.06, 0.0)], sides=24, place=place)
        p.body.lathe("Dial", [(0.05, 0.0), (0.05, 1.10), (0.08, 1.10), (0.08, 0.0)], sides=24, place=place)
        for i in range(12):
            a = i * math.tau / 12
            mark = place @ Matrix.Translation((math.sin(a) * 0.92, 0.085, math.cos(a) * 0.92)) @ Matrix.Rotation(a, 4, "Y")
            p.body.box("Ink", (0, 0, 0), (0.07, 0.02, 0.22 if i % 3 == 0 else 0.13), bevel=0, place=mark)
        for a, reach, wide in ((-0.9, 0.52, 0.10), (1.05, 0.78, 0.07)):
            p.body.box("Ink", (0, 0.095, reach / 2 - 0.06), (wide, 0.02, reach), bevel=0, place=place @ Matrix.Rotation(a, 4, "Y"))
        p.body.lathe("Teal", [(0.08, 0.0), (0.08, 0.09), (0.12, 0.09), (0.12, 0.0)], sides=6, place=place)


@made_of(lifted=True)
def line_sign(p):
    """Hangs over a platform, read from both sides; its lower edge is the origin."""
    for x in (-1.2, 1.2):
        p.body.box("Ink", (x, 0, 2.55), (0.05, 0.05, 4.1), bevel=0)
    p.body.box("Ink", (0, 0, 0.3), (3.0, 0.16, 0.6), bevel=0.02)
    for side in (-1, 1):
        p.body.box("Neon", (-0.1, side * 0.085, 0.38), (1.7, 0.02, 0.14), bevel=0)
        p.body.box("Teal", (0.05, side * 0.085, 0.17), (1.4, 0.02, 0.08), bevel=0)
        p.face("Teal", [(math.cos(i * math.tau / 6) * 0.2 - side * 1.2, 0.3 + math.sin(i * math.tau / 6) * 0.2) for i in range(6)], 0.012, y=side * 0.085, bevel=0)


def poster(picture):
    """Hangs on a wall whose face is the origin's plane, seen from +Y. `picture` is a list of (colour, outline), from back to front."""
    def make(p):
        p.body.box("TealDark", (0, 0.02, 0), (1.94, 0.06, 1.24), bevel=0.012)
        for i, (mat, outline) in enumerate(picture):
            sheet = bmesh.new()
            face = sheet.faces.new([sheet.verts.new((-x, 0.053 + 0.002 * i, z)) for x, z in outline])
            face.normal_update()
            if face.normal.y < 0:
                face.normal_flip()
            p.body.solid(mat, sheet, sheet=True)
    return make


def _disc(x, z, radius):
    sides = 14
    return [(x + math.cos(i * math.tau / sides) * radius, z + math.sin(i * math.tau / sides) * radius) for i in range(sides)]


def _area(left, low, right, high):
    return [(left, low), (right, low), (right, high), (left, high)]


HOLIDAY = [("Teal", _area(-0.9, -0.55, 0.9, 0.55)), ("Cloth", _disc(0.34, 0.16, 0.26)), ("TealLight", [(-0.9, -0.55), (-0.9, 0.05), (-0.5, 0.32), (0.0, -0.12), (0.5, 0.1), (0.9, -0.2), (0.9, -0.55)]),
           ("Plinth", [(-0.9, -0.55), (-0.9, -0.3), (-0.2, -0.08), (0.35, -0.36), (0.9, -0.42), (0.9, -0.55)]), ("Cloth", [(-0.62, 0.24), (-0.5, 0.32), (-0.36, 0.2), (-0.46, 0.16), (-0.52, 0.2)])]
CITY = [("Ink", _area(-0.9, -0.55, 0.9, 0.55)), ("Amber", _disc(-0.45, 0.2, 0.2)), *[("Plinth" if i % 2 else "TealLight", _area(-0.9 + i * 0.2, -0.55, -0.72 + i * 0.2, high)) for i, high in enumerate((-0.1, 0.12, -0.2, 0.3, 0.02, 0.38, -0.05, 0.2, -0.15))],
        ("Teal", _area(-0.9, -0.55, 0.9, -0.44))]
JUICE = [("Cloth", _area(-0.9, -0.55, 0.9, 0.55)), ("Amber", _disc(-0.4, 0.0, 0.38)), ("Teal", _disc(-0.4, 0.0, 0.30)), ("Amber", [(0.2, -0.42), (0.52, -0.42), (0.58, 0.06), (0.14, 0.06)]),
         ("Ink", [(0.32, 0.06), (0.38, 0.06), (0.62, 0.48), (0.56, 0.48)])]

made_of(lifted=True)(PosterCity=poster(CITY), PosterHoliday=poster(HOLIDAY), PosterJuice=poster(JUICE))
