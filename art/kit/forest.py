"""What grows in a wood, and what people bring there."""

import math
import random

import bmesh
from mathutils import Matrix, Vector

from boards import boards, frame, timbers
from piece import UP, crag, cracks, lump, made_of
from tower import beam

EIGHTH = math.tan(math.pi / 8) * 2
DECK = 3.05


def boughs(p, mat, low, tall, reach, count, place=Matrix(), shade=1.0, twigs=0):
    """One storey of a fir: its boughs hang out over a ragged hem. Each side of one has so many `twigs`, or it would be bare from near."""
    storey, rim, hem, tufts = bmesh.new(), [], bmesh.new(), bmesh.new()
    top, under = storey.verts.new((0, 0, low + tall)), storey.verts.new((0, 0, low + 0.1))
    for i in range(count * 2):
        a = (i + p.chance.uniform(-0.16, 0.16)) * math.pi / count
        r, z = (reach * p.chance.uniform(1.02, 1.12), low - p.chance.uniform(0.12, 0.24)) if i % 2 else (reach * 0.8, low + 0.02)
        rim.append(storey.verts.new((math.cos(a) * r, math.sin(a) * r, z)))
    for left, right in zip(rim, rim[1:] + rim[:1]):
        face = storey.faces.new((left, right, top))
        storey.faces.new((right, left, under))
        face.normal_update()
        down = (left.co.lerp(right.co, 0.5) - top.co).normalized()
        for i in range(twigs):
            ends = [left.co.lerp(right.co, at / twigs) for at in (i, i + 1)]
            tip = ends[0].lerp(ends[1], 0.5) + down * p.chance.uniform(0.07, 0.15)
            hem.faces.new([hem.verts.new(v) for v in (ends[0], tip, ends[1])])
            # The same again on the bough.
            up = p.chance.uniform(0.12, 0.5)
            root, side = ends[0].lerp(ends[1], p.chance.random()).lerp(top.co, up) + face.normal * 0.005, (ends[1] - ends[0]) * 0.3 * (1 - up)
            tufts.faces.new([tufts.verts.new(v) for v in (root - side, root + down * p.chance.uniform(0.1, 0.18), root + side)])
    p.body.solid(mat, storey, place=place, shade=shade, flat=True)
    p.body.solid(mat, hem, place=place, shade=shade, flat=True, sheet=True)
    p.body.solid(mat, tufts, place=place, shade=lambda at: shade * p.chance.choice((0.84, 0.9, 1.1, 1.18)), flat=True, sheet=True)


def fir(height, spread):
    def make(p):
        p.body.lathe("WoodDark", [(0.0, 0.0), (0.0, 0.22), (height * 0.3, 0.14), (height * 0.3, 0.0)], sides=6, place=UP)
        rows = 4 if height > 5 else 3
        for i in range(rows):
            place = Matrix.Rotation(i * 0.7, 4, "Z")
            boughs(p, "NeedleDark" if i % 2 else "Needle", height * (0.16 + 0.2 * i), height * 0.36, spread * (1 - 0.2 * i), 7, place, 0.84 + i * 0.07, twigs=3 if i < 2 else 2)
        # Whoever can't be seen in the branches can't be hit there either.
        p.post(spread * 0.72, height * 0.5)
        p.block((0, 0, height * 0.65), (0.8, 0.8, height * 0.3))
    return make


made_of("Wood", grows=True)(Fir=fir(4.6, 1.5), FirTall=fir(8.0, 2.1))


def limb(p, mat, knots, sides=8):
    """A branch through places with a radius each. It may go anywhere but straight up."""
    mesh, rings = bmesh.new(), []
    for i, (at, radius) in enumerate(knots):
        along = knots[min(i + 1, len(knots) - 1)][0] - knots[max(i - 1, 0)][0]
        side = along.cross(Vector((0, 0, 1))).normalized()
        rise = side.cross(along).normalized()
        rings.append([mesh.verts.new(at + (side * math.cos(k * math.tau / sides) + rise * math.sin(k * math.tau / sides)) * radius) for k in range(sides)])
    for low, high in zip(rings, rings[1:]):
        for k in range(sides):
            mesh.faces.new((low[k - 1], low[k], high[k], high[k - 1]))
    mesh.faces.new(rings[0])
    mesh.faces.new(rings[-1])
    p.body.solid(mat, mesh, flat=True)


@made_of("Wood", grows=True, room=2.0)
def old_tree(p):
    """The landmark: a tree one walks through. The deck around it wants stairs at +X and -X, whose heads lie 5.1 m from its middle."""
    def wedge(mat, side, low, high, inner, outer, shade=1.0):
        mesh, corners = bmesh.new(), []
        for z, (near, far) in ((low, (inner(low), outer(low))), (high, (inner(high), outer(high)))):
            for r, s in ((near, -1), (far, -1), (far, 1), (near, 1)):
                corners.append(mesh.verts.new((s * r * EIGHTH / 2, r, z)))
        for ring in ((0, 1, 2, 3), (4, 5, 6, 7), (0, 1, 5, 4), (1, 2, 6, 5), (2, 3, 7, 6), (3, 0, 4, 7)):
            mesh.faces.new([corners[i] for i in ring])
        p.body.solid(mat, mesh, place=Matrix.Rotation(side * math.pi / 4, 4, "Z"), shade=shade, flat=True)

    def ridge(side, places):
        """Broad and flat, with slanting flanks: a narrow one is a row of dots to whoever stands ten metres away."""
        mesh = bmesh.new()
        rows = [[mesh.verts.new((x + u * r * 0.065, r + out, z)) for u, out in ((-1, -0.01), (-0.4, 0.035), (0.4, 0.035), (1, -0.01))] for x, r, z in places]
        for below, above in zip(rows, rows[1:]):
            for i in range(3):
                mesh.faces.new((below[i + 1], below[i], above[i], above[i + 1]))
        p.body.solid("Bark", mesh, place=Matrix.Rotation(side * math.pi / 4, 4, "Z"), flat=True, sheet=True)

    bark = lambda z: 2.65 + 0.9 * math.exp(-z * 1.1) - 0.03 * z
    hollow = lambda z: 2.05
    trunk = [(4.6, 2.727), (8.0, 2.2), (11.5, 1.6)]
    for side in range(8):
        spans = [(2.5, 4.6)] if side in (0, 4) else [(0.0, 0.7), (0.7, 2.5), (2.5, 4.6)]
        for low, high in spans:
            wedge("Bark", side, low, high, hollow, bark, shade=0.9 + 0.12 * ((side * 3) % 4) / 3)
            for k in range(3):
                u = (k - 1) * 0.31 + p.chance.uniform(-0.03, 0.03)
                faces = [(low, bark(low)), (high, bark(high))]
                if high == trunk[0][0]:
                    faces += [(z, r * math.cos(math.pi / 8)) for z, r in trunk[1:]]
                ridge(side, [(u * r * EIGHTH, r, z) for z, r in faces])
        # Bare wood inside, which lets the light in further than bark would.
        low = spans[0][0]
        wide = 2.05 * EIGHTH / 4
        for k in range(4):
            p.body.box("Plank", ((k - 1.5) * wide, 2.045, (low + 4.58) / 2), (wide, 0.03, 4.6 - low), bevel=0, place=Matrix.Rotation(side * math.pi / 4, 4, "Z"), shade=p.chance.uniform(0.86, 1.04))
        a = side * math.pi / 4
        for low, high in ([(2.5, 4.6)] if side in (0, 4) else [(0.0, 4.6)]):
            p.block((-math.sin(a) * 2.4, math.cos(a) * 2.4, (low + high) / 2), (2.4 * EIGHTH, 0.7, high - low), turn=side * 45)
        if low == 0:
            # The trunk's foot is wider.
            for reach, high in ((3.15, 0.7), (2.9, 1.8)):
                middle = (2.05 + reach) / 2
                p.block((-math.sin(a) * middle, math.cos(a) * middle, high / 2), (2.4 * EIGHTH, reach - 2.05, high), turn=side * 45)
    _hollow(p)
    p.body.lathe("Bark", [(4.6, 0.0), *trunk, (15.0, 0.7), (15.0, 0.0)], sides=8, place=UP, flat=True, turn=0.5)
    for side in range(4):
        p.block((0, 0, 8.6), (4.9, 2.45 * EIGHTH, 8.0), turn=side * 45)
    # Roots.
    for i in range(6):
        a = math.radians((38, 90, 142, 218, 270, 322)[i]) + math.pi / 2
        out = Vector((math.cos(a), math.sin(a), 0))
        place = Matrix.Translation(out * 3.1) @ (out + Vector((0, 0, -0.28))).to_track_quat("Y", "Z").to_matrix().to_4x4()
        p.body.loft("Bark", [(-0.6, 0.42, -0.3, 0.55, 0.1, 0.2), (1.2, 0.20, -0.15, 0.25, 0.05, 0.1), (2.2, 0.05, -0.05, 0.05, 0.02, 0.02)], bevel=0, place=place, shade=0.94)
    # The deck on its struts, with a rail but where the stairs arrive.
    for side in range(8):
        place = Matrix.Rotation(side * math.pi / 4, 4, "Z")
        for i in range(5):
            r = 2.75 + i * 0.47
            board = bmesh.new()
            corners = [board.verts.new((s * q * EIGHTH / 2, q, DECK - d)) for d in (0.1, 0) for q, s in ((r, -1), (r + 0.472, -1), (r + 0.472, 1), (r, 1))]
            for ring in ((0, 1, 2, 3), (4, 5, 6, 7), (0, 1, 5, 4), (1, 2, 6, 5), (2, 3, 7, 6), (3, 0, 4, 7)):
                board.faces.new([corners[k] for k in ring])
            p.body.solid("Wood", board, place=place, shade=0.9 + 0.1 * (i % 2), flat=True)
        a, b = (side + 0.5) * math.pi / 4, (side + 1.5) * math.pi / 4
        p0, p1 = Vector((math.sin(a), math.cos(a), 0)) * 5.4, Vector((math.sin(b), math.cos(b), 0)) * 5.4
        beam(p, "WoodDark", (*p0.xy * 0.5, 1.7), (*p0.xy * 0.97, DECK - 0.16), 0.09)
        beam(p, "WoodDark", (*p0.xy * 0.98, DECK - 0.15), (*p1.xy * 0.98, DECK - 0.15), 0.08)
        beam(p, "WoodDark", (*p0.xy * 0.97, DECK), (*p0.xy * 0.97, DECK + 1.12), 0.06)
        turn = math.radians(side * 45)
        p.block((-math.sin(turn) * 3.95, math.cos(turn) * 3.95, DECK - 0.1), (5.1 * EIGHTH, 2.4, 0.2), turn=side * 45)
        if side in (1, 5):
            continue  # beams run from corner to corner: these two sides face +X and -X
        for z in (0.28, 0.66, 1.04):
            beam(p, "Wood", (*p0.xy * 0.97, DECK + z), (*p1.xy * 0.97, DECK + z), 0.05)
    for side in range(8):
        if side in (2, 6):
            continue
        turn = math.radians(side * 45)
        p.block((-math.sin(turn) * 4.93, math.cos(turn) * 4.93, DECK + 0.55), (4.9 * EIGHTH, 0.12, 1.1), turn=side * 45)
    # Branches leave the trunk in a collar, bend up at a knee and fork there.
    for a, low, reach, bend in ((0.3, 9.0, 1.0, 0.16), (1.7, 9.4, 1.05, -0.14), (2.9, 8.7, 0.97, 0.12), (4.2, 9.6, 1.03, 0.18), (5.3, 8.9, 1.0, -0.15)):
        def at(out, up, turn=0.0):
            return Vector((math.cos(a + bend * turn) * out * reach, math.sin(a + bend * turn) * out * reach, low + up))

        limb(p, "Bark", [(at(1.4, -2.1), 0.62), (at(1.65, -0.9), 0.80), (at(2.25, -0.05), 0.68), (at(3.1, 0.45, 0.4), 0.53), (at(3.65, 1.0, 0.8), 0.49), (at(4.3, 2.2, 1.3), 0.37), (at(4.9, 4.2, 1.5), 0.22)])
        limb(p, "Bark", [(at(2.9, 0.42, 0.3), 0.40), (at(3.7, 1.15, -0.8), 0.30), (at(4.15, 2.2, -2.0), 0.22), (at(4.4, 4.4, -2.9), 0.13)], sides=6)
    for x, y, z, r, mat in ((0, 0, 17.2, 4.2, "Leaf"), (4.2, 1.2, 14.2, 3.2, "Leaf"), (-0.8, 4.4, 14.6, 3.3, "LeafDark"), (-4.4, 0.6, 13.9, 3.1, "Leaf"), (-1.8, -4.3, 14.8, 3.3, "LeafDark"), (2.8, -3.6, 14.0, 3.0, "Leaf"),
                            (2.4, 2.8, 17.0, 2.8, "LeafDark"), (-2.8, -1.8, 17.4, 2.9, "Leaf")):
        lump(p, mat, (x, y, z), r, squash=0.72, detail=2, rough=0.09)


def _hollow(p):
    """Somebody has made a room of the tree: ribs, a lantern, shelves and a sign cut into the wood."""
    corners = [Vector((math.sin(a), math.cos(a), 0)) * 2.15 for a in ((side + 0.5) * math.pi / 4 for side in range(8))]
    for side, (a, b) in enumerate(zip(corners[-1:] + corners, corners)):
        beam(p, "WoodDark", (*a.xy, 0), (*a.xy, 4.6), 0.075)
        for z in (2.62, 4.48):
            beam(p, "WoodDark", (*a.xy, z), (*b.xy, z), 0.065)
        beam(p, "WoodDark", (*a.xy, 4.5), (0, 0, 4.5), 0.06)
        place = Matrix.Rotation(side * math.pi / 4, 4, "Z")
        if side % 2:
            for z in (1.3, 1.85):
                p.body.box("Wood", (0, 1.94, z), (1.35, 0.17, 0.045), bevel=0.008, place=place)
                x = -0.5
                while x < 0.5:
                    wide, tall = p.chance.uniform(0.05, 0.085), p.chance.uniform(0.12, 0.26)
                    mat = p.chance.choice(("Teal", "Cloth", "NeedleDark", "Rope", "Rock"))
                    p.body.lathe(mat, [(0.0, 0.0), (0.0, wide), (tall * 0.7, wide), (tall, wide * 0.5), (tall, 0.0)], sides=7, place=place @ Matrix.Translation((x, 1.94, z + 0.022)) @ UP)
                    x += wide + p.chance.uniform(0.12, 0.3)
        elif side % 4:
            for i in range(6):
                u, v = i * math.tau / 6 + math.pi / 6, (i + 1) * math.tau / 6 + math.pi / 6
                facet = [(math.cos(t) * r, 1.75 + math.sin(t) * r) for t, r in (((u + v) / 2, 0.05), (u, 0.40), (v, 0.40))]
                p.body.prism("Teal" if i == 0 else "WoodDark", facet, 0.012, bevel=0, place=place @ Matrix.Translation((0, 2.02, 0)) @ Matrix.Rotation(math.pi / 2, 4, "Z"))
    p.body.box("Rope", (0, 0, 3.85), (0.02, 0.02, 1.3), bevel=0)
    for z, r in ((3.24, 0.17), (2.86, 0.14)):
        p.body.lathe("WoodDark", [(z - 0.03, 0.0), (z - 0.03, r), (z + 0.03, r * 0.8), (z + 0.03, 0.0)], sides=6, place=UP)
    p.body.lathe("Lamp", [(2.88, 0.0), (2.88, 0.10), (3.22, 0.12), (3.22, 0.0)], sides=6, place=UP)


@made_of("Stone")
def boulder(p):
    """Full cover."""
    crag(p, "Rock", (0, 0, 0.95), 1.78, squash=0.94, moss="Moss")
    crag(p, "Rock", (1.15, 0.5, 0.3), 0.85, squash=0.8, moss="Moss", shade=0.94)
    crag(p, "Rock", (-1.0, 0.9, 0.1), 0.5, squash=0.8, shade=0.97)
    p.post(1.5, 2.2)
    p.block((0.21, -0.03, 1.1), (3.54, 3.1, 2.2), is_walked=True)


@made_of("Stone")
def stone(p):
    """Chest-high cover."""
    crag(p, "Rock", (0, 0, 0.42), 1.14, squash=0.78, moss="Moss")
    p.post(0.82, 1.1)
    p.block((-0.09, 0.03, 0.6), (2.12, 2.24, 1.2), is_walked=True)


@made_of("Stone")
def cliff(p):
    """Six metres of rock that closes a map, firs on top. Its face looks along +Y."""
    tones = random.Random(p.name)
    for i in range(5):
        x, high = -2.5 + i * 1.25 + p.chance.uniform(-0.2, 0.2), p.chance.uniform(3.0, 4.4)
        mesh = bmesh.new()
        bmesh.ops.create_cube(mesh, size=1)
        bmesh.ops.subdivide_edges(mesh, edges=mesh.edges[:], cuts=1, use_grid_fill=True)
        for v in mesh.verts:
            lean = 0.86 if v.co.z > 0.4 else 1.0
            v.co = Vector((v.co.x * 1.75 * lean, v.co.y * 2.0 * lean, (v.co.z + 0.5) * high)) + Vector([p.chance.uniform(-0.16, 0.16) for _ in range(3)])
        bmesh.ops.triangulate(mesh, faces=mesh.faces)
        face = mesh.copy()
        bmesh.ops.delete(face, geom=[f for f in face.faces if f.normal.y < 0.4], context="FACES")
        place, shade = Matrix.Translation((x, p.chance.uniform(-0.3, 0.1), -0.1)), p.chance.uniform(0.86, 1.06)
        p.body.solid("Rock", mesh, place=place, shade=shade, flat=True)
        for part, tone in zip(cracks(face, tones, wide=2.2), (0.7, 1.16)):
            p.body.solid("Rock", part, place=place, shade=tone * shade, flat=True, sheet=True)
        lump(p, "Moss", (x, 0, high - 0.1), 0.95, squash=0.3, detail=1, rough=0.1)
    for x, y, tall in ((-2.0, -1.2, 5.5), (0.3, -1.6, 7.0), (2.3, -1.1, 6.0)):
        for i in range(3):
            boughs(p, "NeedleDark" if i % 2 else "Needle", 3.4 + tall * 0.2 * i, tall * 0.36, 1.35 - 0.3 * i, 6, Matrix.Translation((x, y, 0)), 0.8 + i * 0.08)
    p.block((0, 0, 2.5), (6.2, 2.0, 5.0))


@made_of("Wood")
def fallen_trunk(p):
    """Five metres long, chest high, moss on its back."""
    place, rings, sides = Matrix.Translation((0, 0, 0.52)), 13, 14
    # Ridges of bark run along it; moss has grown over what looks up.
    ridge = [p.chance.uniform(-0.045, 0.03) for _ in range(sides)]
    reach = lambda i, k: 0.55 + 0.05 * i / rings + ridge[k % sides] + p.chance.uniform(-0.02, 0.02)
    spots = [[Vector((math.cos(k * math.tau / sides) * r, -2.5 + 5 * i / (rings - 1), math.sin(k * math.tau / sides) * r)) for k in range(sides) for r in (reach(i, k),)] for i in range(rings)]
    bark, moss = bmesh.new(), bmesh.new()
    for i in range(rings - 1):
        for k in range(sides):
            ring = [spots[i][k], spots[i][(k + 1) % sides], spots[i + 1][(k + 1) % sides], spots[i + 1][k]]
            for corners in (ring[:3], (ring[0], *ring[2:])):
                middle = sum(corners, Vector()) / 3
                grown = middle.z / 0.58 + 0.35 * math.sin(middle.y * 2.3 + 1) + 0.2 * math.sin(middle.y * 5.1 + middle.x * 4)
                mesh = moss if grown > 0.92 else bark
                mesh.faces.new([mesh.verts.new(v) for v in reversed(corners)])
    p.body.solid("Bark", bark, place=place, shade=lambda at: p.chance.uniform(0.86, 1.06), flat=True, sheet=True)
    p.body.solid("Moss", moss, place=place, shade=lambda at: p.chance.uniform(0.84, 1.02), flat=True, sheet=True)
    for edge, y, side in ((spots[0], -2.5, -1), (spots[-1][::-1], 2.5, 1)):
        cut = bmesh.new()
        cut.faces.new([cut.verts.new(v) for v in edge])
        p.body.solid("Bark", cut, place=place, shade=0.9, flat=True, sheet=True)
        for r, mat, shade in ((0.46, "Rope", 1), (0.34, "Rope", 0.88), (0.30, "Rope", 1), (0.17, "Rope", 0.88), (0.13, "Rope", 1)):
            side_at = y + side * (0.53 - r) * 0.03
            p.body.lathe(mat, [(side_at - 0.01, 0.0), (side_at - 0.01, r), (side_at + 0.01, r), (side_at + 0.01, 0.0)], sides=sides, place=place, shade=shade)
    limb(p, "Bark", [(Vector((0.3, 0.98, 0.84)), 0.25), (Vector((0.54, 1.12, 1.02)), 0.14), (Vector((0.8, 1.24, 1.12)), 0.12), (Vector((1.0, 1.4, 1.35)), 0.09)], sides=7)
    p.block((0, 0, 0.55), (1.05, 5.0, 1.1))
    p.block((0.24, 0, 0.72), (1.7, 5.06, 1.44), is_walked=True)


@made_of("Wood")
def stump(p):
    p.body.lathe("Bark", [(0.0, 0.0), (0.0, 0.72), (0.25, 0.56), (1.08, 0.50), (1.08, 0.0)], sides=9, place=UP, flat=True)
    p.body.lathe("Rope", [(1.07, 0.0), (1.07, 0.43), (1.10, 0.43), (1.10, 0.0)], sides=9, place=UP)
    p.block((0, 0, 0.55), (0.95, 0.95, 1.1))


@made_of()
def mushrooms(p):
    for x, y, tall, r in ((0, 0, 0.62, 0.36), (0.44, 0.2, 0.42, 0.26), (-0.3, 0.34, 0.32, 0.2)):
        at = Matrix.Translation((x, y, 0)) @ UP
        p.body.lathe("Cloth", [(0.0, 0.0), (0.0, r * 0.36), (tall, r * 0.26), (tall, 0.0)], sides=7, place=at)
        p.body.lathe("Teal", [(tall - 0.04, 0.0), (tall - 0.06, r), (tall + r * 0.4, r * 0.72), (tall + r * 0.66, 0.0)], sides=9, place=at, flat=True)


@made_of(grows=True)
def fern(p):
    """Something green to look at; nobody hides in it."""
    mesh = bmesh.new()
    for k in range(8):
        a = k * math.tau / 8 + p.chance.uniform(-0.2, 0.2)
        out, side = Vector((math.cos(a), math.sin(a), 0)), Vector((-math.sin(a), math.cos(a), 0)) * 0.10
        tall, reach = p.chance.uniform(0.4, 0.6), p.chance.uniform(0.5, 0.75)
        root, bend, tip = Vector((0, 0, 0)), out * reach * 0.5 + Vector((0, 0, tall)), out * reach + Vector((0, 0, tall * 0.62))
        for order in (1, -1):
            mesh.faces.new([mesh.verts.new(v) for v in (root, bend - side, bend + side)[::order]])
            mesh.faces.new([mesh.verts.new(v) for v in (bend - side, tip, bend + side)[::order]])
    p.body.solid("Needle", mesh, shade=lambda at: 0.8 + 0.5 * at.z, flat=True, sheet=True)


def _canvas(p, side):
    """One slope of a tent. Between its seams the cloth hangs through; a hem, and a patch where it was torn."""
    long, rows, bays = 1.6, 4, 3
    foot, ridge = Vector((side * 1.5, 0, 0.03)), Vector((side * 0.02, 0, 2.2))
    inwards = Vector((-side * (ridge.z - foot.z), 0, side * (ridge.x - foot.x))).normalized()
    def at(u, v, lift=0.0):
        """Along the tent in bays, up the slope from 0 to 1."""
        sag = 0.10 * math.sin(math.pi * min(v, 1)) ** 0.7 * (0.35 + 0.65 * math.sin(math.pi * (u % 1)) ** 2)
        return foot.lerp(ridge, v) + inwards * (sag - lift) + Vector((0, (u / bays * 2 - 1) * long, 0))

    def strip(mat, us, vs, lift, shade):
        mesh = bmesh.new()
        knots = [[mesh.verts.new(at(u, v, lift)) for v in vs] for u in us]
        for a, b in zip(knots, knots[1:]):
            for j in range(len(vs) - 1):
                ring = (a[j], b[j], b[j + 1], a[j + 1])
                mesh.faces.new(ring if side > 0 else ring[::-1])
        p.body.solid(mat, mesh, shade=shade, flat=True, sheet=True)

    steps = [i / 4 for i in range(bays * 4 + 1)]
    strip("Teal", steps, [j / rows for j in range(rows + 1)], 0, lambda at: p.chance.uniform(0.94, 1.04))
    strip("TealDark", steps, (0.0, 0.07), 0.012, 1)
    for u in range(1, bays):
        strip("TealDark", (u - 0.025, u + 0.025), [j / rows for j in range(rows + 1)], 0.012, 1)
    left = 0.35 if side > 0 else 1.4
    strip("Rope", (left, left + 0.2, left + 0.4), (0.34, 0.5, 0.58), 0.014, 0.96)


@made_of("Earth")
def tent(p):
    """Full cover for one who crouches behind it; open at +Y."""
    p.body.prism("Teal", [(-1.36, 0.0), (1.36, 0.0), (0.0, 2.02)], 1.59, bevel=0, place=Matrix.Rotation(math.radians(90), 4, "Z"))
    for side in (-1, 1):
        _canvas(p, side)
    for y in (-1.6, 1.6):
        p.body.band("TealLight", [(-1.43, 0.0), (0.0, 2.07), (1.43, 0.0)], 0.25, 0.035, bevel=0, place=Matrix.Translation((0, y, 0)) @ Matrix.Rotation(math.radians(90), 4, "Z"))
    # Nobody can enter, so it is laced up, but for a gap at its foot.
    front = Matrix.Rotation(math.radians(90), 4, "Z")
    p.body.prism("TealDark", [(-0.95, 0.0), (0.95, 0.0), (0.0, 1.6)], 0.02, bevel=0, x=1.61, place=front, shade=1.1)
    p.body.prism("Night", [(-0.17, 0.0), (0.13, 0.0), (0.012, 0.75), (0.012, 1.5), (-0.012, 1.5), (-0.012, 0.75)], 0.004, bevel=0, x=1.632, place=front)
    for i in range(4):
        for lean in (-32, 32):
            p.body.box("Rope", (0, 0, 0), (0.19, 0.02, 0.022), bevel=0, place=Matrix.Translation((0, 1.645, 0.68 + i * 0.19)) @ Matrix.Rotation(math.radians(lean), 4, "Y"))
    for side in (-1, 1):
        p.body.prism("TealLight", [(side * 0.2, 1.3), (side * 0.95, 0.02), (side * 1.35, 0.02), (side * 0.1, 1.75)], 0.03, bevel=0, x=1.66, place=Matrix.Rotation(math.radians(90), 4, "Z"))
        beam(p, "WoodDark", (side * 0.08, 1.75, 2.35), (-side * 0.9, 1.75, 0.0), 0.035)
        beam(p, "Rope", (side * 1.2, side * 1.3, 0.6), (side * 2.0, side * 1.5, 0.0), 0.012)
    p.block((0, 0, 0.55), (2.6, 3.2, 1.1))
    p.block((0, 0, 1.6), (1.0, 3.2, 1.1))
    p.block((0, 0, 1.05), (2.9, 3.34, 2.1), is_walked=True)


def coals(p, z, reach):
    """What glows below the flames, which are `Kit/Flames`."""
    for i in range(9):
        a, r = i * 2.4, reach * math.sqrt(i / 9)
        lump(p, ("Fire", "WoodDark", "Fire")[i % 3], (math.cos(a) * r, math.sin(a) * r, z), 0.085, detail=1, rough=0.2, squash=0.8)


@made_of()
def campfire(p):
    for i in range(9):
        a = i * math.tau / 9
        lump(p, "Rock", (math.cos(a) * 0.62, math.sin(a) * 0.62, 0.09), 0.17, detail=1, rough=0.15)
    for i in range(4):
        a = i * math.tau / 4 + 0.4
        beam(p, "WoodDark", (math.cos(a) * 0.42, math.sin(a) * 0.42, 0.06), (0, 0, 0.46), 0.07)
    coals(p, 0.05, 0.3)


@made_of("Wood", room=2.0)
def cabin(p):
    """Six by five metres, a door at each end, windows one shoots through."""
    def gable(u):
        return 2.9 + (2.5 - abs(u)) * 0.62

    east = [(-0.75, 0.75, 1.1, 2.2)]
    ends = [(-0.5, 1.0, 0, 2.3)]
    for y in (-2.5, 2.5):
        boards(p, "Wood", "y", -y * 1.2, -2.5, 2.5, gable, ends, inside="Plank")
        boards(p, "Wood", "x", y, -3.0, 3.0, 2.9, east, step=0.75, inside="Plank")
        frame(p, "WoodDark", "y", -y * 1.2, *ends[0], stops=True)
        frame(p, "WoodDark", "x", y, *east[0], stops=True)
        timbers(p, "WoodDark", "y", -y * 1.2, -2.4, 2.4, gable, ends, (-1.6,), (0.9, 2.75))
        timbers(p, "WoodDark", "x", y, -2.9, 2.9, 2.9, east, (-1.9, 1.9), (0.9, 2.65))
    for x in (-3.0, 3.0):
        for y in (-2.5, 2.5):
            p.body.box("WoodDark", (x, y, 1.3), (0.36, 0.36, 2.6), bevel=0.03)
            p.block((x, y, 1.3), (0.36, 0.36, 2.6), is_walked=True)
    slope = math.atan(0.62)
    for side in (-1, 1):
        for row in range(5):
            t = (row + 0.5) / 5
            place = Matrix.Translation((0, side * (3.1 - 3.1 * t), 2.62 + 1.92 * t)) @ Matrix.Rotation(-side * (slope - 0.07), 4, "X")
            p.body.box("Teal", (0, 0, 0), (7.0, 0.80, 0.09), bevel=0.015, place=place, shade=0.9 + 0.12 * (row % 2))
        p.block((0, side * 1.55, 3.58), (7.0, 3.7, 0.14), tilt=-side * math.degrees(slope))
    p.body.box("WoodDark", (0, 0, 4.56), (7.0, 0.30, 0.12), bevel=0.02)
    p.body.prism("Rock", [(-1.35, 3.74), (-0.65, 4.17), (-0.65, 5.25), (-1.35, 5.25)], 0.35, bevel=0.04, x=1.7)
    for i in range(10):
        p.body.box("Plank", (0, -2.16 + i * 0.48, 0.01), (5.84, 0.47, 0.03), bevel=0, shade=p.chance.uniform(0.78, 0.92))
    for x in (-1.6, 1.6):
        beam(p, "WoodDark", (x, -2.4, 2.85), (x, 2.4, 2.85), 0.08)
