"""Things to hide behind."""

import math

import bmesh
from mathutils import Matrix

from piece import UP, made_of


@made_of("Wood")
def crate(p):
    """Chest high; two make a wall."""
    s, b = 1.1, 0.12
    p.body.box("Wood", (0, 0, s / 2), (s - 0.10, s - 0.10, s - 0.10), bevel=0, shade=0.80)
    for turn in range(4):
        place = Matrix.Rotation(turn * math.pi / 2, 4, "Z")
        for i in range(4):
            p.body.box("Wood", (-0.33 + i * 0.22, s / 2 - 0.045 - 0.008 * (i % 2), s / 2), (0.22, 0.03, s - 0.2), bevel=0, place=place, shade=0.88 + 0.14 * (i % 2))
        p.body.box("Teal", (0, s / 2 - 0.035, b / 2), (s - 2 * b + 0.02, 0.07, b), bevel=0, place=place)
        p.body.box("TealDark", (s / 2 - b / 2, s / 2 - b / 2, s / 2), (b, b, s), bevel=0.02, place=place)
        brace = place @ Matrix.Translation((0, s / 2 - 0.022, s / 2)) @ Matrix.Rotation(math.radians(45 if turn % 2 else -45), 4, "Y")
        p.body.box("Teal", (0, 0, 0), (1.12, 0.035, 0.11), bevel=0, place=brace)
    for i in range(4):
        p.body.box("Wood", (-0.33 + i * 0.22, 0, s - 0.035 - 0.008 * (i % 2)), (0.22, s - 0.2, 0.03), bevel=0, shade=0.92 + 0.13 * (i % 2))
    for side in (-1, 1):
        p.body.box("Teal", (0, side * (s / 2 - b / 2), s - b / 2), (s - 2 * b + 0.02, b, b), bevel=0.014)
        p.body.box("Teal", (side * (s / 2 - b / 2), 0, s - b / 2), (b, s - 2 * b + 0.02, b), bevel=0.014)
    p.block((0, 0, s / 2), (s, s, s))


@made_of("Wood")
def barrel(p):
    rows = [(0.0, 0.0), (0.0, 0.28), (0.02, 0.30), (0.30, 0.345), (0.55, 0.355), (0.80, 0.345), (1.08, 0.30), (1.10, 0.28), (1.10, 0.25), (1.05, 0.24), (1.05, 0.0)]
    p.body.lathe("Wood", rows, sides=12, place=UP)
    for z, r in ((0.10, 0.322), (0.36, 0.357), (0.70, 0.357), (0.96, 0.328)):
        p.body.lathe("Iron", [(z, r - 0.03), (z, r), (z + 0.055, r), (z + 0.055, r - 0.03)], sides=12, place=UP)
    p.block((0, 0, 0.55), (0.62, 0.62, 1.1))


@made_of("Metal")
def drum(p):
    p.body.lathe("Teal", [(0.0, 0.0), (0.0, 0.29), (0.03, 0.31), (0.05, 0.29), (0.36, 0.29), (0.38, 0.31), (0.41, 0.31), (0.43, 0.29), (0.70, 0.29), (0.72, 0.31), (0.75, 0.31),
                          (0.77, 0.29), (1.05, 0.29), (1.07, 0.31), (1.10, 0.31), (1.10, 0.27), (1.06, 0.27), (1.06, 0.0)], sides=12, place=UP)
    p.body.lathe("Amber", [(0.50, 0.28), (0.50, 0.2935), (0.63, 0.2935), (0.63, 0.28)], sides=12, place=UP)
    p.body.lathe("Iron", [(1.05, 0.0), (1.05, 0.05), (1.085, 0.05), (1.085, 0.0)], sides=6, place=Matrix.Translation((0.14, 0.06, 0)) @ UP)
    p.block((0, 0, 0.55), (0.58, 0.58, 1.1))


def _bag(long, wide, high):
    """A filled bag lying on its side, pinched at its ends."""
    mesh = bmesh.new()
    rings, sides = 7, 10
    rows = []
    for i in range(rings):
        u = -1 + 2 * i / (rings - 1)
        round_ = (1 - abs(u) ** 3.2) ** 0.5 * 0.86 + 0.14
        row = []
        for k in range(sides):
            c, s = math.cos(k * math.tau / sides), math.sin(k * math.tau / sides)
            row.append(mesh.verts.new((math.copysign(abs(c) ** 0.7, c) * wide * (0.55 + 0.45 * round_), u * long, math.copysign(abs(s) ** 0.75, s) * high * round_)))
        rows.append(row)
    for low, top in zip(rows, rows[1:]):
        for k in range(sides):
            mesh.faces.new((low[k], low[(k + 1) % sides], top[(k + 1) % sides], top[k]))
    mesh.faces.new(rows[0])
    mesh.faces.new(rows[-1])
    return mesh


@made_of("Earth")
def sacks(p):
    """A low wall of filled bags."""
    for row in range(4):
        count = 4 if row % 2 == 0 else 3
        for i in range(count):
            x = (i - (count - 1) / 2) * 0.52 + p.chance.uniform(-0.02, 0.02)
            turn = Matrix.Translation((x, 0, 0.14 + row * 0.268)) @ Matrix.Rotation(math.radians(p.chance.uniform(-5, 5)), 4, "Z")
            p.body.solid("Rope", _bag(0.275, 0.255, 0.15), place=turn, shade=p.chance.uniform(0.86, 1.04))
    p.block((0, 0, 0.55), (2.0, 0.5, 1.1))


def _label(p, x, y, side):
    """The haulier's sign: six facets and his name's bars, on a plate."""
    p.body.box("Amber", (x - side * 0.02, y, 1.62), (0.04, 2.3, 0.66), bevel=0.01)
    for i in range(6):
        a, b = i * math.tau / 6 + math.pi / 6, (i + 1) * math.tau / 6 + math.pi / 6
        facet = [(y - side * 0.78 + math.cos(t) * r, 1.62 + math.sin(t) * r) for t, r in (((a + b) / 2, 0.03), (a, 0.25), (b, 0.25))]
        p.body.prism("Cloth" if i == 0 else "TealDark", facet, 0.012, bevel=0, x=x)
    for z, left, wide in ((1.72, -0.40, 1.3), (1.52, -0.40, 0.9)):
        p.body.box("TealDark", (x, y + side * (left + wide / 2), z), (0.02, wide, 0.11), bevel=0)


@made_of("Metal")
def container(p):
    """Full cover, six metres long, with ribs and barred doors."""
    w, l, h = 2.4, 6.0, 2.6
    p.body.box("Teal", (0, 0, h / 2), (w - 0.16, l - 0.16, h - 0.16), bevel=0, shade=0.86)
    for side in (-1, 1):
        for i in range(14):
            y = -l / 2 + 0.40 + i * 0.40
            p.body.prism("Teal", [(y - 0.12, 0.16), (y + 0.12, 0.16), (y + 0.12, h - 0.16), (y - 0.12, h - 0.16)], 0.035, bevel=0.03, x=side * (w / 2 - 0.07))
        for z in (0.09, h - 0.08):
            p.body.box("TealDark", (side * (w / 2 - 0.06), 0, z), (0.13, l, 0.18), bevel=0.02)
        for end in (-1, 1):
            p.body.box("TealDark", (side * (w / 2 - 0.07), end * (l / 2 - 0.07), h / 2), (0.16, 0.16, h), bevel=0.02)
        _label(p, side * (w / 2 - 0.006), -1.2, side)
    for end in (-1, 1):
        for z in (0.09, h - 0.08):
            p.body.box("TealDark", (0, end * (l / 2 - 0.06), z), (w, 0.13, 0.18), bevel=0.02)
    for side in (-1, 1):
        p.body.box("Teal", (side * 0.52, l / 2 - 0.06, h / 2), (0.98, 0.06, h - 0.34), bevel=0.02)
        for x in (0.24, 0.78):
            p.body.lathe("Steel", [(0.12, 0.0), (0.12, 0.025), (h - 0.12, 0.025), (h - 0.12, 0.0)], sides=6, place=Matrix.Translation((side * x, l / 2 - 0.005, 0)) @ UP)
            p.body.box("Steel", (side * x, l / 2, 1.05), (0.09, 0.06, 0.10), bevel=0.01)
    for i in range(7):
        p.body.box("Teal", (0, -2.55 + i * 0.85, h - 0.07), (w - 0.2, 0.55, 0.06), bevel=0.02)
    p.block((0, 0, h / 2), (w, l, h))


@made_of("Wood")
def fence(p):
    """Boards on two rails, chest high."""
    for x in (-0.94, 0.94):
        p.body.box("WoodDark", (x, 0, 0.575), (0.12, 0.12, 1.15), bevel=0.02)
    for z in (0.30, 0.86):
        p.body.box("WoodDark", (0, -0.03, z), (2.0, 0.06, 0.11), bevel=0.012)
    for i in range(9):
        x, top = -0.80 + i * 0.2, 1.06 + p.chance.uniform(-0.03, 0.04)
        p.face("Wood", [(x - 0.085, 0.06), (x + 0.085, 0.06), (x + 0.085, top - 0.07), (x, top), (x - 0.085, top - 0.07)], 0.02, y=0.025, bevel=0.008, shade=p.chance.uniform(0.88, 1.08))
    p.block((0, 0, 0.55), (2.0, 0.14, 1.1))


@made_of("Metal")
def railing(p):
    for x in (-0.95, 0.0, 0.95):
        p.body.box("Iron", (x, 0, 0.53), (0.06, 0.06, 1.06), bevel=0.01)
    for z in (0.35, 0.70):
        p.body.box("Iron", (0, 0, z), (2.0, 0.035, 0.035), bevel=0.008)
    p.body.box("Teal", (0, 0, 1.07), (2.0, 0.09, 0.07), bevel=0.015)
    p.block((0, 0, 0.55), (2.0, 0.09, 1.1))
