"""The ground of a station: tracks, and tiled platforms over them."""

import math

import bmesh
from mathutils import Matrix, Vector

from piece import Piece

# `slabs` are (x, z, x, z, height), `tracks` the x of their middles.
STATIONS = dict(
    Subwaystation=dict(half=(18.0, 23.0), tracks=(-7.0, 7.0),
                       slabs=[(-18, -23, 18, -15, 1), (-18, 15, 18, 23, 1), (-18, -15, -8.5, 15, 1), (-5.5, -15, 4.5, 15, 1), (9.5, -15, 18, 15, 1)]),
)


def _brink(piece, start, end, high, count):
    """Along a platform's side, which lies to the right of the way from start to end: its stone's edge, a rib at each joint, and cables."""
    along = (end - start).normalized()
    place = Matrix.Translation((*start, 0)) @ Matrix.Rotation(math.atan2(along.y, along.x), 4, "Z")
    long = (end - start).length
    # Trains pass a hand's breadth away.
    piece.body.box("Paving", (long / 2, -0.02, high - 0.08), (long, 0.04, 0.16), bevel=0, place=place)
    for z in (0.50, 0.60):
        piece.body.box("Ink", (long / 2, -0.015, z), (long, 0.03, 0.035), bevel=0, place=place)
    for i in range(1, count):
        piece.body.box("TealLight", (i * long / count, -0.02, high / 2 - 0.08), (0.09, 0.04, high - 0.16), bevel=0, place=place, shade=0.62)


def build(scene, plan, around):
    piece, (wide, deep) = Piece(scene + "Ground", scene, grows=True), plan["half"]
    bed, chance = bmesh.new(), piece.chance
    light, dark, edge, wall = bmesh.new(), bmesh.new(), bmesh.new(), bmesh.new()

    def quad(mesh, corners):
        mesh.faces.new([mesh.verts.new(v) for v in corners])

    def height(x, z):
        return next((s[4] for s in plan["slabs"] if s[0] < x < s[2] and s[1] < z < s[3]), 0)

    def drops(a, b, high):
        """The parts of a slab's side beyond which the ground lies lower."""
        axis, way = (0, math.copysign(1, b[0] - a[0])) if a[1] == b[1] else (1, math.copysign(1, b[1] - a[1]))
        ends = {a[axis], b[axis], *(s[k] for s in plan["slabs"] for k in (axis, axis + 2) if min(a[axis], b[axis]) < s[k] < max(a[axis], b[axis]))}
        ends = [(at, a[1]) if axis == 0 else (a[0], at) for at in sorted(ends, key=lambda at: at * way)]
        for start, end in zip(ends, ends[1:]):
            x, z = (start[0] + end[0]) / 2, (start[1] + end[1]) / 2
            if abs(x) < wide and abs(z) < deep and height(x - way * 0.1 * axis, z + way * 0.1 * (1 - axis)) < high:
                yield start, end

    for x0, z0, x1, z1, high in plan["slabs"]:
        across, along = math.ceil((x1 - x0) / 1.0), math.ceil((z1 - z0) / 1.0)
        for i in range(across):
            for j in range(along):
                a, b = x0 + (x1 - x0) * i / across, x0 + (x1 - x0) * (i + 1) / across
                c, d = z0 + (z1 - z0) * j / along, z0 + (z1 - z0) * (j + 1) / along
                near = any(height((a + b) / 2 + dx, (c + d) / 2 + dz) < high for dx, dz in ((1, 0), (-1, 0), (0, 1), (0, -1))
                           if abs((a + b) / 2 + dx) < wide and abs((c + d) / 2 + dz) < deep)
                quad(edge if near else light if (i + j) % 2 else dark, ((a, -d, high), (b, -d, high), (b, -c, high), (a, -c, high)))
        for side in (((x0, z0), (x0, z1)), ((x0, z1), (x1, z1)), ((x1, z1), (x1, z0)), ((x1, z0), (x0, z0))):
            for a, b in drops(*side, high):
                count = max(1, round(math.dist(a, b) / 1.5))
                for k in range(count):
                    p, q = [(a[0] + (b[0] - a[0]) * t / count, a[1] + (b[1] - a[1]) * t / count) for t in (k, k + 1)]
                    quad(wall, ((p[0], -p[1], 0), (q[0], -q[1], 0), (q[0], -q[1], high), (p[0], -p[1], high)))
                _brink(piece, Vector((a[0], -a[1])), Vector((b[0], -b[1])), high, count)
    for i in range(round(wide * 2)):
        for j in range(round(deep * 2)):
            x, z = i - wide + 0.5, j - deep + 0.5
            if height(x, z) == 0 or height(x - 0.5, z) == 0 or height(x + 0.5, z) == 0:
                quad(bed, ((x - 0.5, -z - 0.5, 0), (x + 0.5, -z - 0.5, 0), (x + 0.5, -z + 0.5, 0), (x - 0.5, -z + 0.5, 0)))
    piece.body.solid("Ground", bed, sheet=True, shade=lambda at: 0.9 + 0.2 * ((int(at.x * 7) * 31 + int(at.y * 5) * 17) % 7) / 7)
    piece.body.solid("Paving", light, sheet=True)
    piece.body.solid("Paving", dark, sheet=True, shade=0.88)
    piece.body.solid("Teal", edge, sheet=True)
    piece.body.solid("Plinth", wall, sheet=True)
    for x in plan["tracks"]:
        for i in range(43):
            piece.body.box("WoodDark", (x, -14.7 + i * 0.7, 0.04), (2.3, 0.24, 0.10), bevel=0, shade=chance.uniform(0.8, 1.1))
        for side in (-0.72, 0.72):
            piece.body.box("Steel", (x + side, 0, 0.13), (0.08, 30.0, 0.12), bevel=0)
    return piece.finish(reach=2.6, strength=0.9, rays=40, around=around)
