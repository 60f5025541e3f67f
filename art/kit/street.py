"""Street furniture."""

import math

import bmesh
from mathutils import Matrix

from piece import FACE, UP, made_of


@made_of("Metal")
def lamp(p):
    p.body.lathe("Iron", [(0.0, 0.0), (0.0, 0.17), (0.10, 0.17), (0.18, 0.10), (0.75, 0.08), (0.80, 0.10), (0.86, 0.055), (3.3, 0.045), (3.3, 0.0)], sides=8, place=UP)
    p.body.band("Iron", [(0.0, 3.2), (0.12, 3.46), (0.62, 3.46), (0.70, 3.36)], 0.06, 0.028, bevel=0.01)
    at = Matrix.Translation((0, 0.70, 0)) @ UP
    p.body.lathe("Teal", [(3.20, 0.0), (3.20, 0.25), (3.25, 0.25), (3.40, 0.10), (3.42, 0.0)], sides=6, place=at)
    p.body.lathe("Lamp", [(2.98, 0.0), (2.98, 0.11), (3.20, 0.18), (3.20, 0.0)], sides=6, place=at)
    p.block((0, 0, 1.65), (0.18, 0.18, 3.3))


@made_of("Wood")
def bench(p):
    for x in (-0.72, 0.72):
        p.body.band("Iron", [(0.22, 0.0), (0.20, 0.42), (-0.20, 0.42), (-0.24, 0.0)], 0.05, 0.03, bevel=0.01, x=x)
        p.body.band("Iron", [(-0.20, 0.42), (-0.32, 0.88)], 0.05, 0.03, bevel=0.01, x=x)
    for i in range(4):
        p.body.box("Wood", (0, 0.16 - i * 0.115, 0.46), (1.8, 0.10, 0.045), bevel=0.012, shade=0.94 + 0.06 * (i % 2))
    for i in range(3):
        lean = Matrix.Translation((0, -0.235 - i * 0.035, 0.58 + i * 0.13)) @ Matrix.Rotation(math.radians(-14), 4, "X")
        p.body.box("Wood", (0, 0, 0), (1.8, 0.04, 0.11), bevel=0.012, place=lean, shade=1.0 - 0.05 * (i % 2))
    p.block((0, -0.02, 0.24), (1.8, 0.5, 0.48))
    p.block((0, -0.27, 0.68), (1.8, 0.12, 0.42))


@made_of("Wood")
def sign(p):
    """A finger post."""
    p.body.box("WoodDark", (0, 0, 1.25), (0.11, 0.11, 2.5), bevel=0.02)
    p.body.lathe("Amber", [(2.48, 0.0), (2.48, 0.10), (2.56, 0.10), (2.64, 0.0)], sides=6, place=UP)
    for z, turn, mat in ((2.18, 0, "Teal"), (1.84, 200, "Cloth")):
        place = Matrix.Rotation(math.radians(turn), 4, "Z")
        board = [(-0.15, z), (0.78, z), (0.95, z + 0.13), (0.78, z + 0.26), (-0.15, z + 0.26)]
        p.body.prism(mat, [(-u, v) for u, v in board], 0.03, bevel=0.012, place=place @ Matrix.Translation((0, 0.08, 0)) @ FACE)
        p.body.box("Amber" if mat == "Teal" else "Teal", (0.34, 0.115, z + 0.13), (0.62, 0.012, 0.05), bevel=0, place=place)
    p.block((0, 0, 1.25), (0.14, 0.14, 2.5))


@made_of("Wood")
def stall(p):
    """A market stand: a counter with a roof of cloth."""
    p.body.box("Wood", (0, 0, 0.50), (2.37, 0.86, 1.0), bevel=0.02, shade=0.9)
    for i in range(8):
        for side in (-1, 1):
            p.body.box("Wood", (-1.05 + i * 0.3, side * (0.44 + 0.01 * (i % 2)), 0.50), (0.30, 0.04, 0.92), bevel=0, shade=0.94 + 0.09 * (i % 2))
    p.body.box("Teal", (0, 0, 1.05), (2.56, 1.04, 0.10), bevel=0.022)
    for x in (-1.14, 1.14):
        for y in (-0.46, 0.46):
            p.body.box("WoodDark", (x, y, 1.18), (0.08, 0.08, 2.36), bevel=0.014)
    for i in range(7):
        x = -1.2 + 0.4 * i
        p.body.prism("Teal" if i % 2 else "Cloth", [(-0.86, 2.08), (-0.84, 2.22), (0, 2.64), (0.84, 2.22), (0.86, 2.08), (0.80, 2.08), (0.79, 2.18), (0, 2.57), (-0.79, 2.18), (-0.80, 2.08)], 0.2, bevel=0, x=x)
    for i in range(3):
        x = -0.76 + i * 0.76
        p.body.loft("WoodDark", [(-0.30, 0.32, 1.10, 1.26, 0.01, 0.01), (0.30, 0.32, 1.10, 1.26, 0.01, 0.01)], bevel=0.01, x=x)
        for _ in range(6):
            fruit = bmesh.new()
            bmesh.ops.create_icosphere(fruit, subdivisions=1, radius=0.10)
            p.body.solid(("Amber", "Leaf", "Brick")[i], fruit, place=Matrix.Translation((x + p.chance.uniform(-0.20, 0.20), p.chance.uniform(-0.18, 0.18), 1.27)))
    p.block((0, 0, 0.55), (2.5, 1.0, 1.1))


@made_of("Stone")
def well(p):
    """A hexagonal basin: the low centre of a place."""
    p.body.lathe("Plinth", [(0.0, 0.0), (0.0, 1.72), (0.20, 1.72), (0.25, 1.66), (0.25, 0.0)], sides=6, place=UP, bevel=0.03)
    p.body.lathe("Trim", [(0.2, 1.1), (0.2, 1.36), (0.92, 1.36), (0.92, 1.44), (1.10, 1.44), (1.10, 1.14), (0.72, 1.12), (0.2, 1.1)], sides=6, place=UP, bevel=0)
    # Blocks of stone, every second row shifted by half a block.
    for side in range(6):
        for row in range(3):
            ends = [-0.70, -0.23, 0.24, 0.70] if row % 2 else [-0.70, -0.47, 0.0, 0.47, 0.70]
            for a, b in zip(ends, ends[1:]):
                place = Matrix.Rotation(side * math.pi / 3, 4, "Z")
                p.body.box("Trim", ((a + b) / 2, 1.185, 0.355 + row * 0.235), (b - a - 0.025, 0.06, 0.215), bevel=0.015, place=place, shade=p.chance.uniform(0.82, 1.0))
    p.body.lathe("Water", [(0.60, 0.0), (0.60, 1.16), (0.80, 1.16), (0.80, 0.0)], sides=6, place=UP)
    p.body.lathe("Plaster", [(0.5, 0.0), (0.5, 0.30), (1.3, 0.20), (1.3, 0.44), (1.42, 0.50), (1.50, 0.20), (1.9, 0.12), (1.9, 0.0)], sides=6, place=UP, bevel=0.02)
    p.body.lathe("Amber", [(1.88, 0.0), (1.96, 0.16), (2.12, 0.20), (2.32, 0.0)], sides=6, place=UP)
    for turn in range(3):
        p.block((0, 0, 0.55), (1.66, 2.50, 1.1), turn=turn * 60)
    p.block((0, 0, 1.15), (0.4, 0.4, 2.3))
