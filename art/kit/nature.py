"""Plants and rocks."""

import math

import bmesh
from mathutils import Matrix

from piece import UP, lump


def tree(p):
    p.body.lathe("WoodDark", [(0.0, 0.0), (0.0, 0.26), (0.25, 0.17), (1.3, 0.12), (2.4, 0.09), (2.4, 0.0)], sides=7, place=UP)
    for lean, turn in ((32, 20), (-36, 75)):
        place = Matrix.Translation((0, 0, 1.55)) @ Matrix.Rotation(math.radians(turn), 4, "Z") @ Matrix.Rotation(math.radians(lean), 4, "Y") @ UP
        p.body.lathe("WoodDark", [(0.0, 0.0), (0.0, 0.075), (1.1, 0.045), (1.1, 0.0)], sides=5, place=place)
    for x, y, z, r, mat in ((0, 0, 3.35, 1.20, "Leaf"), (0.85, 0.25, 2.80, 0.85, "Leaf"), (-0.80, -0.35, 2.85, 0.90, "LeafDark"), (0.1, 0.85, 2.75, 0.75, "LeafDark"), (-0.15, -0.70, 3.60, 0.75, "Leaf")):
        lump(p, mat, (x, y, z), r, squash=0.82, detail=2, rough=0.10)
    p.block((0, 0, 1.5), (0.36, 0.36, 3.0))


def cypress(p):
    p.body.lathe("WoodDark", [(0.0, 0.0), (0.0, 0.16), (0.7, 0.10), (0.7, 0.0)], sides=6, place=UP)
    for i, (z, r, h) in enumerate(((0.45, 0.62, 1.7), (1.45, 0.58, 1.7), (2.45, 0.48, 1.6), (3.40, 0.34, 1.5))):
        place = Matrix.Rotation(i * 0.5, 4, "Z") @ UP
        p.body.lathe("LeafDark" if i % 2 else "Leaf", [(z, 0.0), (z + 0.06, r * 0.75), (z + 0.35, r), (z + h * 0.75, r * 0.55), (z + h, 0.0)], sides=8, place=place, shade=0.86 + i * 0.05, flat=True)
    p.block((0, 0, 2.2), (0.7, 0.7, 4.4))


def planter(p):
    """A stone tub with a clipped hedge: chest-high cover."""
    p.body.loft("Trim", [(-1.0, 0.30, 0.0, 0.56, 0.05, 0.02), (1.0, 0.30, 0.0, 0.56, 0.05, 0.02)], bevel=0.03, shade=0.96)
    p.body.box("Plinth", (0, 0, 0.07), (0.68, 2.08, 0.14), bevel=0.03)
    p.body.box("Trim", (0, 0, 0.56), (0.70, 2.10, 0.10), bevel=0.03)
    for i in range(4):
        lump(p, "Leaf" if i % 2 else "LeafDark", (0, -0.72 + i * 0.48, 0.80), 0.36, squash=0.9, detail=2, rough=0.09)
    p.block((0, 0, 0.55), (0.70, 2.10, 1.1))


def rock(radius, squash):
    def make(p):
        lump(p, "Rock", (0, 0, radius * squash * 0.55), radius, squash=squash, detail=2, rough=0.15)
        lump(p, "Rock", (radius * 0.85, radius * 0.35, radius * squash * 0.25), radius * 0.5, squash=squash, detail=1, rough=0.15, shade=0.93)
        height = radius * squash * 1.5
        p.block((0, 0, height / 2), (radius * 1.5, radius * 1.5, height))
    return make


def hills(p):
    """What one sees over the roofs: two rings of hills around everything, the far one higher."""
    for mat, shade, reach, high, count in (("LeafDark", 1.0, 95, 17, 30), ("Rock", 0.9, 165, 42, 26)):
        ridge = bmesh.new()
        rows = []
        for depth, rise in ((0.72, 0.0), (0.88, 0.55), (1.0, 1.0)):
            row = []
            for i in range(count):
                a = (i + p.chance.uniform(-0.2, 0.2)) * math.tau / count
                wave = 0.62 + 0.26 * math.sin(i * 1.9 + reach) + p.chance.uniform(0, 0.24)
                r = reach * depth * p.chance.uniform(0.97, 1.03)
                row.append(ridge.verts.new((math.cos(a) * r, math.sin(a) * r, high * rise * wave - 1.5 * (rise == 0))))
            rows.append(row)
        for low, top in zip(rows, rows[1:]):
            for i in range(count):
                j = (i + 1) % count
                ridge.faces.new((low[j], low[i], top[i]))
                ridge.faces.new((low[j], top[i], top[j]))
        p.body.solid(mat, ridge, shade=shade, flat=True, sheet=True)
