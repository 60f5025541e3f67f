"""The water tower, and the beams it stands on."""

import math

from mathutils import Matrix, Vector

from piece import FACE, UP, made_of


@made_of("Metal")
def water_tower(p):
    """The landmark: a faceted tank on six legs, seen over every roof. One can pass below it."""
    tank, base = 8.6, 2.6
    for i in range(6):
        a = (i + 0.5) * math.tau / 6
        foot, head = Vector((math.cos(a) * base, math.sin(a) * base, 0)), Vector((math.cos(a) * 1.95, math.sin(a) * 1.95, tank))
        along = head - foot
        place = Matrix.Translation(foot) @ along.to_track_quat("Y", "Z").to_matrix().to_4x4()
        p.body.loft("WoodDark", [(0.0, 0.17, -0.17, 0.17, 0.05, 0.05), (along.length, 0.13, -0.13, 0.13, 0.04, 0.04)], bevel=0, place=place)
        p.body.lathe("Trim", [(0.0, 0.0), (0.0, 0.42), (0.40, 0.36), (0.50, 0.30), (0.50, 0.0)], sides=6, place=Matrix.Translation(foot) @ UP, bevel=0.02)
        p.block((foot.x * 0.97, foot.y * 0.97, 1.5), (0.5, 0.5, 3.0), turn=math.degrees(a))
        b = (i + 1.5) * math.tau / 6
        for z0, z1 in ((3.2, 5.8), (5.8, 3.2), (5.8, 8.2), (8.2, 5.8)):
            r0, r1 = base + (1.95 - base) * z0 / tank, base + (1.95 - base) * z1 / tank
            beam(p, "Wood", (math.cos(a) * r0, math.sin(a) * r0, z0), (math.cos(b) * r1, math.sin(b) * r1, z1), 0.05)
        for z in (3.2, 5.8):
            r = base + (1.95 - base) * z / tank
            beam(p, "WoodDark", (math.cos(a) * r, math.sin(a) * r, z), (math.cos(b) * r, math.sin(b) * r, z), 0.08)
    p.body.lathe("Wood", [(tank - 0.12, 0.0), (tank - 0.12, 2.75), (tank + 0.08, 2.75), (tank + 0.08, 0.0)], sides=6, place=UP, bevel=0.03)
    for i in range(6):
        a, b = i * math.tau / 6, (i + 1) * math.tau / 6
        turn = 0.5 * math.tau / 6
        p0, p1 = Vector((math.cos(a + turn), math.sin(a + turn), 0)) * 2.62, Vector((math.cos(b + turn), math.sin(b + turn), 0)) * 2.62
        for t in (0.0, 0.5):
            post = p0.lerp(p1, t)
            p.body.box("Iron", (post.x, post.y, tank + 0.55), (0.05, 0.05, 1.0), bevel=0)
        beam(p, "Teal", (p0.x, p0.y, tank + 1.05), (p1.x, p1.y, tank + 1.05), 0.04)
        beam(p, "Iron", (p0.x, p0.y, tank + 0.60), (p1.x, p1.y, tank + 0.60), 0.025)
    p.body.lathe("Teal", [(tank + 0.08, 0.0), (tank + 0.08, 1.80), (tank + 0.50, 2.05), (tank + 2.30, 2.12), (tank + 3.75, 2.02), (tank + 3.75, 0.0)], sides=12, place=UP, bevel=0.03)
    for z, r in ((tank + 0.62, 2.10), (tank + 2.02, 2.15), (tank + 3.40, 2.08)):
        p.body.lathe("TealDark", [(z, r - 0.1), (z, r + 0.035), (z + 0.14, r + 0.035), (z + 0.14, r - 0.1)], sides=12, place=UP)
    p.body.lathe("Trim", [(tank + 3.70, 0.0), (tank + 3.70, 2.38), (tank + 3.86, 2.38), (tank + 5.35, 0.34), (tank + 5.40, 0.0)], sides=6, place=UP, bevel=0.04)
    p.body.lathe("Amber", [(tank + 5.30, 0.0), (tank + 5.30, 0.30), (tank + 5.60, 0.38), (tank + 6.15, 0.0)], sides=6, place=UP)
    # The sign of the place on three sides: six facets, one of them amber.
    for side in range(3):
        turn = Matrix.Rotation(side * math.tau / 3 + math.radians(15), 4, "Z") @ Matrix.Translation((0, 2.13, tank + 2.75 - 0.65))
        for i in range(6):
            a, b = i * math.tau / 6 + math.pi / 6, (i + 1) * math.tau / 6 + math.pi / 6
            middle = Vector((math.cos((a + b) / 2), math.sin((a + b) / 2))) * 0.06
            facet = [middle, middle + Vector((math.cos(a), math.sin(a))) * 0.80, middle + Vector((math.cos(b), math.sin(b))) * 0.80]
            p.body.prism("Amber" if i == 0 else "Trim", [(-f.x, f.y) for f in facet], 0.07, bevel=0.02, place=turn @ FACE)
    p.block((0, 0, tank + 2.0), (4.2, 4.2, 4.2))


def beam(p, mat, start, end, half):
    a, b = Vector(start), Vector(end)
    place = Matrix.Translation(a) @ (b - a).to_track_quat("Y", "Z").to_matrix().to_4x4()
    p.body.loft(mat, [(0.0, half, -half, half, 0, 0), ((b - a).length, half, -half, half, 0, 0)], bevel=0, place=place)
