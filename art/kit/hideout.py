"""What makes a yard or a roof a place to come back to."""

import math

import bmesh
from mathutils import Matrix, Vector

from forest import coals
from piece import UP, made_of
from tower import beam

# Lays a drawing of (along Y, against X) on the ground.
FLAT = Matrix.Rotation(math.radians(-90), 4, "Y")


@made_of("Wood")
def workbench(p):
    """Where weapons are looked after. One stands on its +Y side; its top is 0.95 high."""
    for x in (-1.02, 1.02):
        for y in (-0.32, 0.32):
            p.body.box("WoodDark", (x, y, 0.44), (0.10, 0.10, 0.88), bevel=0.014)
    p.body.box("WoodDark", (0, 0, 0.20), (2.0, 0.64, 0.05), bevel=0.01)
    for i in range(5):
        p.body.box("Wood", (0, -0.328 + i * 0.164, 0.915), (2.26, 0.16, 0.07), bevel=0.012, shade=0.92 + 0.10 * (i % 2))
    for x, mat in ((-0.66, "Teal"), (0.0, "Teal"), (0.66, "Amber")):
        p.body.box("TealDark", (x, 0.02, 0.74), (0.64, 0.60, 0.25), bevel=0.01)
        p.body.box(mat, (x, 0.325, 0.74), (0.58, 0.03, 0.19), bevel=0.012)
        p.body.box("Iron", (x, 0.35, 0.76), (0.16, 0.03, 0.03), bevel=0.006)
    # A board for tools behind it.
    p.body.box("Wood", (0, -0.39, 1.52), (2.2, 0.05, 1.10), bevel=0.01, shade=0.82)
    for z in (0.99, 2.07):
        p.body.box("WoodDark", (0, -0.385, z), (2.30, 0.08, 0.09), bevel=0.014)
    for x in (-1.10, 1.10):
        p.body.box("WoodDark", (x, -0.385, 1.52), (0.09, 0.08, 1.16), bevel=0.014)
    _spanner(p, -0.92, 1.86, 0.34)
    _spanner(p, -0.78, 1.86, 0.26)
    _spanner(p, -0.66, 1.86, 0.20)
    hammer = Matrix.Translation((-0.42, -0.34, 1.78))
    p.body.box("Wood", (0, 0, -0.13), (0.035, 0.03, 0.34), bevel=0.006, place=hammer)
    p.body.box("Iron", (0, 0, 0.05), (0.17, 0.05, 0.06), bevel=0.01, place=hammer)
    for i in range(4):
        x = 0.74 + i * 0.09
        p.body.lathe("Amber" if i % 2 else "Teal", [(0.0, 0.0), (0.0, 0.022), (0.11, 0.022), (0.11, 0.0)], sides=6, place=Matrix.Translation((x, -0.345, 1.77)) @ UP)
        p.body.lathe("Steel", [(0.0, 0.0), (0.0, 0.008), (0.16 - 0.02 * i, 0.008), (0.16 - 0.02 * i, 0.0)], sides=6, place=Matrix.Translation((x, -0.345, 1.61 + 0.02 * i)) @ UP)
    # Vice, tin of oil and a box of rounds.
    p.body.box("Teal", (0.86, 0.24, 0.99), (0.16, 0.20, 0.08), bevel=0.014)
    p.body.box("Teal", (0.86, 0.18, 1.08), (0.18, 0.07, 0.15), bevel=0.014)
    p.body.box("Teal", (0.86, 0.33, 1.08), (0.18, 0.05, 0.15), bevel=0.014)
    p.body.lathe("Steel", [(0.0, 0.0), (0.0, 0.016), (0.16, 0.016), (0.16, 0.0)], sides=6, place=Matrix.Translation((0.86, 0.34, 1.06)))
    p.body.lathe("Amber", [(0.0, 0.0), (0.0, 0.055), (0.13, 0.055), (0.17, 0.018), (0.24, 0.010), (0.24, 0.0)], sides=10, place=Matrix.Translation((-0.96, -0.20, 0.95)) @ UP)
    p.body.box("TealDark", (-0.70, -0.22, 1.03), (0.26, 0.18, 0.16), bevel=0.014)
    p.body.box("Amber", (-0.70, -0.127, 1.04), (0.18, 0.012, 0.05), bevel=0)
    # A lamp that bends over the work.
    p.body.lathe("Iron", [(0.0, 0.0), (0.0, 0.09), (0.03, 0.08), (0.04, 0.0)], sides=10, place=Matrix.Translation((0.42, -0.26, 0.95)) @ UP)
    for a, b in (((0.42, -0.26, 0.97), (0.52, -0.28, 1.36)), ((0.52, -0.28, 1.36), (0.28, -0.12, 1.58))):
        beam(p, "Iron", a, b, 0.012)
    head = Matrix.Translation((0.26, -0.10, 1.56)) @ Matrix.Rotation(math.radians(-24), 4, "X") @ UP
    p.body.lathe("Amber", [(-0.06, 0.0), (-0.06, 0.115), (0.03, 0.06), (0.06, 0.0)], sides=10, place=head)
    p.body.lathe("Bulb", [(-0.085, 0.0), (-0.08, 0.05), (-0.058, 0.09), (-0.05, 0.0)], sides=10, place=head)
    p.block((0, 0, 0.475), (2.26, 0.82, 0.95))
    p.block((0, -0.39, 1.5), (2.3, 0.10, 1.2))


def lamp_string(length):
    """Bulbs on a slack wire along X, hung at its ends, which lie at the height of the origin."""
    def build(p):
        sag, count = length * 0.09, round(length / 0.62)
        points = [Vector((length * (i / (2 * count) - 0.5), 0, -4 * sag * (i / (2 * count)) * (1 - i / (2 * count)))) for i in range(2 * count + 1)]
        for a, b in zip(points, points[1:]):
            beam(p, "Rubber", a, b, 0.011)
        for i, at in enumerate(points[1::2]):
            place = Matrix.Translation(at) @ UP
            p.body.lathe("Rubber", [(-0.085, 0.0), (-0.085, 0.030), (0.012, 0.026), (0.016, 0.0)], sides=6, place=place)
            p.body.lathe("Bulb", [(-0.235, 0.0), (-0.215, 0.040), (-0.165, 0.062), (-0.115, 0.046), (-0.08, 0.026), (-0.08, 0.0)], sides=8, place=place)
    return build


made_of(lifted=True)(LampString=lamp_string(6.0))


def bunting(length):
    """Pennants on a slack cord along X, hung at its ends, which lie at the height of the origin."""
    def build(p):
        sag, count = length * 0.06, round(length / 0.42)
        at = lambda t: Vector((length * (t - 0.5), 0, -4 * sag * t * (1 - t)))
        for i in range(8):
            beam(p, "Rubber", at(i / 8), at((i + 1) / 8), 0.012)
        for i in range(count):
            cloth, a, b = bmesh.new(), at((i + 0.12) / count), at((i + 0.88) / count)
            for order in (1, -1):
                cloth.faces.new([cloth.verts.new(v) for v in (a, b, (a + b) / 2 - Vector((0, 0.05, 0.42)))[::order]])
            p.body.solid(("Teal", "Cloth", "Amber", "Cloth")[i % 4], cloth, flat=True, sheet=True)
    return build


made_of(lifted=True)(Bunting=bunting(9.8))


@made_of("Wood")
def couch(p):
    p.body.box("WoodDark", (0, 0, 0.15), (2.0, 0.86, 0.14), bevel=0.02)
    for x in (-0.92, 0.92):
        for y in (-0.34, 0.34):
            p.body.box("WoodDark", (x, y, 0.05), (0.08, 0.08, 0.10), bevel=0.01)
        p.body.box("Teal", (x, 0.0, 0.42), (0.20, 0.90, 0.44), bevel=0.07)
    p.body.box("Teal", (0, -0.34, 0.58), (2.0, 0.24, 0.74), bevel=0.08)
    for x in (-0.41, 0.41):
        p.body.box("TealLight", (x, 0.08, 0.33), (0.81, 0.74, 0.24), bevel=0.07)
        lean = Matrix.Translation((x, -0.18, 0.64)) @ Matrix.Rotation(math.radians(12), 4, "X")
        p.body.box("TealLight", (0, 0, 0), (0.79, 0.18, 0.46), bevel=0.07, place=lean)
    pillow = Matrix.Translation((0.60, 0.02, 0.60)) @ Matrix.Rotation(math.radians(20), 4, "Z") @ Matrix.Rotation(math.radians(28), 4, "X")
    p.body.box("Amber", (0, 0, 0), (0.40, 0.13, 0.38), bevel=0.055, place=pillow)
    p.block((0, 0, 0.24), (2.04, 0.9, 0.48))
    p.block((0, -0.34, 0.6), (2.04, 0.26, 0.7))


@made_of("Wood")
def mast(p):
    """Carries a string of lamps at 3.1 m."""
    p.body.lathe("Plinth", [(0.0, 0.0), (0.0, 0.26), (0.16, 0.26), (0.22, 0.20), (0.22, 0.0)], sides=6, place=UP, bevel=0.02)
    p.body.lathe("WoodDark", [(0.2, 0.0), (0.2, 0.058), (3.24, 0.042), (3.24, 0.0)], sides=8, place=UP)
    p.body.lathe("Amber", [(3.22, 0.0), (3.22, 0.065), (3.27, 0.065), (3.36, 0.0)], sides=6, place=UP)
    p.body.lathe("Iron", [(3.07, 0.0), (3.07, 0.055), (3.13, 0.055), (3.13, 0.0)], sides=8, place=UP)
    p.block((0, 0, 1.6), (0.16, 0.16, 3.2))


@made_of(lifted=True)
def flag_strip(p):
    """A quarter of a flag, hung by its upper left corner. Each hangs on the end of the one before, so the flag can wave."""
    p.body.box("Teal", (0.12, 0, -0.32), (0.242, 0.010, 0.64), bevel=0)
    p.body.box("Cloth", (0.12, 0, -0.32), (0.242, 0.012, 0.24), bevel=0)
    p.body.box("Amber", (0.12, 0, -0.32), (0.242, 0.014, 0.17), bevel=0)


@made_of()
def rug(p):
    """Flat enough to walk over without a step."""
    p.body.box("TealDark", (0, 0, 0.010), (3.2, 2.1, 0.020), bevel=0.006)
    p.body.box("Cloth", (0, 0, 0.012), (2.98, 1.88, 0.020), bevel=0)
    p.body.box("Teal", (0, 0, 0.014), (2.88, 1.78, 0.020), bevel=0)
    for i in range(5):
        x = -1.12 + i * 0.56
        for mat, reach, z in (("Cloth", 0.24, 0.0245), ("Amber" if i == 2 else "TealDark", 0.17, 0.0255)):
            p.body.prism(mat, [(math.sin(a * math.tau / 6) * reach * 2.6, math.cos(a * math.tau / 6) * reach - x) for a in range(6)], 0.002, bevel=0, place=Matrix.Translation((0, 0, z)) @ FLAT)
    for side in (-1, 1):
        for i in range(16):
            p.body.box("Cloth", (side * 1.635, -0.98 + i * 0.1307, 0.006), (0.09, 0.05, 0.010), bevel=0)


def _spanner(p, x, top, length):
    p.face("Steel", [(x - 0.014, top - length), (x + 0.014, top - length), (x + 0.014, top - 0.03), (x + 0.034, top), (x + 0.034, top + 0.035), (x + 0.012, top + 0.012),
                     (x - 0.012, top + 0.012), (x - 0.034, top + 0.035), (x - 0.034, top), (x - 0.014, top - 0.03)], 0.008, y=-0.35, bevel=0)


@made_of("Metal")
def fire_drum(p):
    """Somebody keeps warm here, or keeps something away."""
    p.body.lathe("TealDark", [(0.0, 0.0), (0.0, 0.29), (0.36, 0.29), (0.38, 0.31), (0.41, 0.31), (0.43, 0.29), (0.95, 0.29), (0.97, 0.31), (1.0, 0.31), (1.0, 0.26), (0.7, 0.26), (0.7, 0.0)], sides=12, place=UP)
    for z in (0.2, 0.6):
        for i in range(4):
            p.body.box("Fire", (0.275, 0, z), (0.02, 0.07, 0.14), bevel=0, place=Matrix.Rotation(i * math.pi / 2 + math.pi / 6, 4, "Z"))
    coals(p, 0.86, 0.2)
    p.block((0, 0, 0.55), (0.58, 0.58, 1.1))


@made_of("Wood")
def barricade(p):
    """Boards with stripes across a way: chest high, two metres."""
    for x in (-0.85, 0.85):
        for side in (-1, 1):
            beam(p, "WoodDark", (x, side * 0.32, 0), (x, 0, 1.05), 0.045)
    for z in (0.42, 0.88):
        p.body.box("Cloth", (0, 0, z), (2.0, 0.07, 0.26), bevel=0.01)
        for i in range(5):
            for side in (-1, 1):
                u = -0.88 + i * 0.4
                p.face("Fire" if i == 2 and z > 0.5 else "Amber", [(u, z - 0.125), (u + 0.2, z - 0.125), (u + 0.3, z + 0.125), (u + 0.1, z + 0.125)], 0.006, y=side * 0.038, bevel=0)
    p.block((0, 0, 0.55), (2.0, 0.3, 1.1))


@made_of("Metal")
def work_light(p):
    """Two lamps on a stand that turn night into work."""
    for i in range(3):
        a = i * math.tau / 3 + 0.5
        beam(p, "Iron", (math.cos(a) * 0.6, math.sin(a) * 0.6, 0), (0, 0, 1.1), 0.03)
    p.body.box("Iron", (0, 0, 1.7), (0.07, 0.07, 2.2), bevel=0)
    p.body.box("Iron", (0, 0, 2.72), (1.3, 0.06, 0.06), bevel=0)
    for x in (-0.42, 0.42):
        place = Matrix.Translation((x, 0.05, 2.86)) @ Matrix.Rotation(math.radians(-18), 4, "X")
        p.body.box("Amber", (0, 0, 0), (0.62, 0.2, 0.44), bevel=0.02, place=place)
        p.body.box("Neon", (0, 0.11, 0), (0.52, 0.03, 0.34), bevel=0, place=place)
    p.block((0, 0, 1.5), (0.3, 0.3, 3.0))
