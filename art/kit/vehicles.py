"""Things on wheels."""

import math

import bmesh
from mathutils import Matrix

from piece import made_of, sky_in_glass


def wheel(p, x, y, r=0.36, half=0.12):
    """Upright at (x, y), its hub away from the middle."""
    side = 1 if x > 0 else -1
    place = Matrix.Translation((x, y, r)) @ Matrix.Rotation(math.radians(-90 * side), 4, "Z")
    p.body.lathe("Rubber", [(-half, 0.0), (-half, r - 0.05), (0.03 - half, r), (half - 0.03, r), (half, r - 0.05), (half, r * 0.62), (half - 0.03, r * 0.58), (half - 0.03, 0)], sides=12, place=place)
    p.body.lathe("Trim", [(half - 0.04, 0.0), (half - 0.04, r * 0.56), (half - 0.01, r * 0.50), (half + 0.005, r * 0.20), (half + 0.005, 0.0)], sides=6, place=place)


@made_of("Metal")
def van(p):
    """A delivery van with its nose to +Y."""
    w = 0.95
    side = [(-2.35, 0.42), (2.20, 0.42), (2.32, 0.60), (2.30, 0.98), (2.05, 1.18), (1.62, 1.26), (1.06, 2.12), (0.90, 2.22), (-2.20, 2.26), (-2.36, 2.12)]
    p.body.prism("Cloth", side, w, bevel=0.075)
    p.body.prism("Teal", [(-2.38, 0.40), (2.24, 0.40), (2.345, 0.60), (2.335, 0.86), (-2.395, 0.86)], w + 0.018, bevel=0.05)
    p.body.prism("Amber", [(-2.30, 0.93), (0.85, 0.93), (0.85, 1.00), (-2.30, 1.00)], w + 0.010, bevel=0)
    for y in (-1.50, 1.45):
        arch = [(y + math.cos(a) * 0.46, 0.36 + math.sin(a) * 0.46) for a in [i * math.pi / 6 for i in range(7)]]
        p.body.prism("Rubber", arch, w + 0.022, bevel=0, shade=0.6)
        p.body.band("TealDark", arch, 0.06, w + 0.04, bevel=0.01)
        for x in (-1, 1):
            wheel(p, x * (w - 0.08), y)
    p.body.prism("Night", [(0.42, 1.32), (1.44, 1.32), (1.02, 2.00), (0.42, 2.00)], w + 0.008, bevel=0.004)
    for x in (-1, 1):
        sky_in_glass(p, "Night", 0.56, 0.66, Matrix.Translation((x * (w + 0.012), 0.71, 1.66)) @ Matrix.Rotation(-x * math.pi / 2, 4, "Z"))
    p.body.prism("Cloth", [(0.78, 1.30), (0.84, 1.30), (0.84, 2.02), (0.78, 2.02)], w + 0.014, bevel=0)
    glass = Matrix.Translation((0, 1.345, 1.69)) @ Matrix.Rotation(math.atan2(0.86, -0.56), 4, "X")
    p.body.box("Night", (0, 0, 0), (w * 1.74, 0.82, 0.05), bevel=0.015, place=glass)
    sky_in_glass(p, "Night", w * 1.74 - 0.05, 0.77, glass @ Matrix.Translation((0, 0, -0.029)) @ Matrix.Rotation(-math.pi / 2, 4, "X"))
    for x in (-1, 1):
        p.body.box("Lamp", (x * 0.66, 2.31, 0.80), (0.30, 0.07, 0.16), bevel=0.02)
        p.body.box("Amber", (x * 0.84, -2.385, 1.10), (0.10, 0.05, 0.34), bevel=0.012)
        p.body.box("Rubber", (x * (w + 0.12), 1.22, 1.42), (0.14, 0.08, 0.24), bevel=0.02)
        p.body.box("Rubber", (x * (w + 0.04), 1.22, 1.37), (0.12, 0.04, 0.05), bevel=0)
        p.body.box("Steel", (x * (w + 0.012), 0.18, 1.12), (0.03, 0.14, 0.04), bevel=0.008)
    p.body.box("Rubber", (0, 2.33, 0.50), (w * 1.9, 0.12, 0.20), bevel=0.03)
    p.body.box("Rubber", (0, -2.38, 0.48), (w * 1.9, 0.12, 0.20), bevel=0.03)
    p.body.box("Iron", (0, 2.32, 0.82), (0.74, 0.05, 0.16), bevel=0.015)
    p.body.box("TealDark", (0, -2.375, 1.40), (0.03, 0.03, 1.5), bevel=0)
    for x in (-1, 1):
        p.body.box("Night", (x * 0.43, -2.355, 1.74), (0.62, 0.04, 0.50), bevel=0.012)
        sky_in_glass(p, "Night", 0.58, 0.46, Matrix.Translation((x * 0.43, -2.379, 1.74)) @ Matrix.Rotation(math.pi, 4, "Z"))
    for i in range(3):
        p.body.box("Steel", (0, -1.9 + i * 0.9, 2.30), (1.7, 0.06, 0.06), bevel=0.012)
    for x in (-1, 1):
        p.body.box("Steel", (x * 0.80, -1.0, 2.32), (0.06, 2.1, 0.06), bevel=0.012)
    p.block((0, -0.62, 1.30), (1.94, 3.45, 1.95))
    p.block((0, 1.70, 0.78), (1.94, 1.28, 0.95))


@made_of("Wood")
def cart(p):
    """A market barrow, chest high when loaded."""
    p.body.loft("Wood", [(-0.85, 0.46, 0.52, 0.98, 0.04, 0.01), (0.85, 0.46, 0.52, 0.98, 0.04, 0.01)], bevel=0.02)
    for z in (0.62, 0.80, 0.96):
        p.body.box("WoodDark", (0, 0, z), (0.98, 1.76, 0.05), bevel=0.012)
    for x in (-1, 1):
        place = Matrix.Translation((x * 0.56, 0.20, 0.42)) @ Matrix.Rotation(math.radians(-90 * x), 4, "Z")
        p.body.band("Iron", [(math.cos(i * math.tau / 12) * 0.40, math.sin(i * math.tau / 12) * 0.40) for i in range(12)], 0.05, 0.035, closed=True, bevel=0.008, x=x * 0.56,
                    place=Matrix.Translation((0, 0.20, 0.42)))
        p.body.lathe("Amber", [(-0.05, 0.0), (-0.05, 0.07), (0.06, 0.07), (0.06, 0)], sides=6, place=place)
        for i in range(3):
            spoke = Matrix.Translation((x * 0.56, 0.20, 0.42)) @ Matrix.Rotation(i * math.pi / 3, 4, "X")
            p.body.box("Wood", (0, 0, 0), (0.035, 0.045, 0.78), bevel=0.008, place=spoke)
        p.body.band("Wood", [(-0.80, 0.58), (-1.45, 0.80)], 0.07, 0.03, bevel=0.012, x=x * 0.38)
        p.body.box("WoodDark", (x * 0.36, -0.70, 0.26), (0.07, 0.07, 0.52), bevel=0.012)
    for i in range(11):
        x, y = p.chance.uniform(-0.30, 0.30), -0.66 + i * 0.13
        fruit = bmesh.new()
        bmesh.ops.create_icosphere(fruit, subdivisions=1, radius=0.135)
        p.body.solid(p.chance.choice(("Amber", "Amber", "Leaf")), fruit, place=Matrix.Translation((x, y, 1.0)))
    p.block((0, 0, 0.55), (1.15, 1.8, 1.1))
