"""Plants and rocks."""

import math

import bmesh
from mathutils import Matrix, Vector

from piece import UP, bush, crag, lump, made_of


@made_of("Wood", grows=True)
def tree(p):
    p.body.lathe("WoodDark", [(0.0, 0.0), (0.0, 0.26), (0.25, 0.17), (1.3, 0.12), (2.4, 0.09), (2.4, 0.0)], sides=7, place=UP)
    for lean, turn in ((32, 20), (-36, 75)):
        place = Matrix.Translation((0, 0, 1.55)) @ Matrix.Rotation(math.radians(turn), 4, "Z") @ Matrix.Rotation(math.radians(lean), 4, "Y") @ UP
        p.body.lathe("WoodDark", [(0.0, 0.0), (0.0, 0.075), (1.1, 0.045), (1.1, 0.0)], sides=5, place=place)
    for x, y, z, r, mat in ((0, 0, 3.35, 1.20, "Leaf"), (0.85, 0.25, 2.80, 0.85, "Leaf"), (-0.80, -0.35, 2.85, 0.90, "LeafDark"), (0.1, 0.85, 2.75, 0.75, "LeafDark"), (-0.15, -0.70, 3.60, 0.75, "Leaf")):
        lump(p, mat, (x, y, z), r, squash=0.82, detail=2, rough=0.10)
    p.block((0, 0, 1.5), (0.36, 0.36, 3.0))
    p.block((0, 0, 3.1), (1.0, 1.0, 1.5))


@made_of("Wood", grows=True)
def cypress(p):
    p.body.lathe("WoodDark", [(0.0, 0.0), (0.0, 0.16), (0.7, 0.10), (0.7, 0.0)], sides=6, place=UP)
    for i, (z, r, h) in enumerate(((0.45, 0.62, 1.7), (1.45, 0.58, 1.7), (2.45, 0.48, 1.6), (3.40, 0.34, 1.5))):
        place = Matrix.Rotation(i * 0.5, 4, "Z") @ UP
        p.body.lathe("LeafDark" if i % 2 else "Leaf", [(z, 0.0), (z + 0.06, r * 0.75), (z + 0.35, r), (z + h * 0.75, r * 0.55), (z + h, 0.0)], sides=8, place=place, shade=0.86 + i * 0.05, flat=True)
    p.block((0, 0, 2.2), (0.7, 0.7, 4.4))


@made_of("Earth")
def planter(p):
    """A stone tub with a clipped hedge: chest-high cover."""
    p.body.loft("Trim", [(-1.0, 0.30, 0.0, 0.56, 0.05, 0.02), (1.0, 0.30, 0.0, 0.56, 0.05, 0.02)], bevel=0.03, shade=0.96)
    p.body.box("Plinth", (0, 0, 0.07), (0.68, 2.08, 0.14), bevel=0.03)
    p.body.box("Trim", (0, 0, 0.56), (0.70, 2.10, 0.10), bevel=0.03)
    bush(p, (0, 0, 0.83), (0.58, 1.92, 0.5))
    p.block((0, 0, 0.55), (0.70, 2.10, 1.1))


def rock(radius, squash):
    def make(p):
        crag(p, "Rock", (0, 0, radius * squash * 0.55), radius * 1.2, squash=squash)
        crag(p, "Rock", (radius * 0.85, radius * 0.35, radius * squash * 0.25), radius * 0.6, squash=squash, shade=0.95)
        height = radius * squash * 1.5
        p.block((0, 0, height / 2), (radius * 1.5, radius * 1.5, height))
    return make


made_of("Stone")(RockLarge=rock(1.2, 0.95), RockSmall=rock(0.5, 0.7))


@made_of(lifted=True)
def hills(p):
    """What one sees over the roofs: two rings of hills around everything, the far one higher. Woods grow on both, thick along the near one's back."""
    for mat, reach, high, count, woods in (("Grass", 100, 17, 96, 70), ("Rock", 165, 33, 80, 20)):
        rows = []
        for depth, rise in ((0.72, 0.0), (0.77, 0.20), (0.82, 0.42), (0.88, 0.70), (0.94, 0.92), (1.0, 1.0)):
            row = []
            for i in range(count):
                a = i * math.tau / count
                back = 0.66 + 0.2 * math.sin(a * 5 + reach) + 0.12 * math.sin(a * 11 + 1) + 0.05 * math.sin(a * 23 + reach)
                # Valleys run down the slope.
                fold = 1 + 0.05 * math.sin(a * 19 + reach + depth * 9) * (1 - rise)
                r = reach * depth * fold * p.chance.uniform(0.992, 1.008)
                row.append(Vector((math.cos(a) * r, math.sin(a) * r, high * rise * back * p.chance.uniform(0.97, 1.03) - 1.5 * (rise == 0))))
            rows.append(row)
        ground = bmesh.new()
        corners = [[ground.verts.new(v) for v in row] for row in rows]
        for low, top in zip(corners, corners[1:]):
            for i in range(count):
                j = (i + 1) % count
                ground.faces.new((low[j], low[i], top[i]))
                ground.faces.new((low[j], top[i], top[j]))
        p.body.solid(mat, ground, shade=lambda at: 0.93 + 0.10 * math.sin(at.x * 0.11 + 2) * math.sin(at.y * 0.09) + 0.05 * math.sin((at.x - at.y) * 0.31), sheet=True)
        for _ in range(woods):
            i, row = p.chance.randrange(count), p.chance.choice((2, 3, 4, 5, 5) if reach == 100 else (2, 3, 4))
            middle, along = rows[row][i], rows[row][(i + 1) % count] - rows[row][i]
            down = rows[row - 1][i] - middle
            for _ in range(p.chance.randint(4, 9)):
                tall = p.chance.uniform(2.2, 4.2) * reach / 100
                place = Matrix.Translation(middle + along * p.chance.uniform(-0.5, 1.2) + down * p.chance.uniform(0, 0.5)) @ UP
                p.body.lathe("LeafDark", [(-0.5, tall * 0.34), (tall, 0.0)], sides=4, place=place, shade=p.chance.uniform(0.85, 1.1), flat=True)


@made_of(lifted=True)
def clouds(p):
    """Heaps with flat feet, far behind the hills."""
    for i in range(10):
        a, far, high = (i + p.chance.uniform(-0.35, 0.35)) * math.tau / 10, p.chance.uniform(180, 205), p.chance.uniform(52, 88)
        size, towards = p.chance.uniform(6.5, 11), Vector((math.cos(a), math.sin(a), 0))
        # One large heap off the middle, smaller ones beside it.
        for along, r in ((0.2, 1.5), (-1.35, 1.05), (1.65, 1.1), (-2.5, 0.7), (2.8, 0.62), (-0.55, 1.25)):
            r *= size * p.chance.uniform(0.85, 1.12)
            along *= size
            mesh = bmesh.new()
            bmesh.ops.create_icosphere(mesh, subdivisions=2, radius=r)
            for v in mesh.verts:
                v.co *= 1 + p.chance.uniform(-0.03, 0.03)
                v.co.z *= 0.85 if v.co.z > 0 else 0.2
            bmesh.ops.delete(mesh, geom=[f for f in mesh.faces if f.calc_center_median().dot(towards) > r * 0.3], context="FACES")
            place = Matrix.Translation((towards.x * far - towards.y * along, towards.y * far + towards.x * along, high))
            p.body.solid("Cloud", mesh, place=place, sheet=True)


@made_of(lifted=True)
def stars(p):
    """The night's sky above the clouds' feet, a few of them large."""
    mesh = bmesh.new()
    for i in range(320):
        a, up = p.chance.uniform(0, math.tau), math.asin(p.chance.uniform(0.14, 0.98))
        away = Vector((math.cos(a) * math.cos(up), math.sin(a) * math.cos(up), math.sin(up)))
        size = 1.25 if i % 16 == 0 else p.chance.uniform(0.35, 0.8)
        side = away.orthogonal().normalized()
        other = away.cross(side)
        corners = [mesh.verts.new(away * 215 + v * size) for v in (side, other, -side, -other)]
        mesh.faces.new(corners if (corners[1].co - corners[0].co).cross(corners[2].co - corners[0].co).dot(away) < 0 else corners[::-1])
    p.body.solid("Star", mesh, sheet=True)


@made_of(lifted=True)
def birds(p):
    """A flock high over a map. It glides around the origin when its object turns."""
    mesh = bmesh.new()
    for i in range(9):
        a, far, high = i * 0.12 + p.chance.uniform(-0.03, 0.03), 40 + (i % 3) * 3.5 + p.chance.uniform(-1, 1), 24 + p.chance.uniform(-2, 2)
        middle, out, ahead = Vector((math.cos(a) * far, math.sin(a) * far, high)), Vector((math.cos(a), math.sin(a), 0)), Vector((-math.sin(a), math.cos(a), 0))
        for side in (-1, 1):
            bend, tip = middle + out * side * 0.45 + Vector((0, 0, 0.22)), middle + out * side * 1.0 - ahead * 0.25 + Vector((0, 0, 0.05))
            for order in (1, -1):
                mesh.faces.new([mesh.verts.new(v) for v in (middle + ahead * 0.25, bend, middle - ahead * 0.3)[::order]])
                mesh.faces.new([mesh.verts.new(v) for v in (bend, tip, middle - ahead * 0.12)[::order]])
    p.body.solid("Night", mesh, flat=True, sheet=True)
