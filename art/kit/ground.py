"""Makes the ground of a map: light paths of hexagonal flags through darker soil, shaded by what stands on it.
Run again when things were moved: blender -b --python art/kit/ground.py [-- SCENE]"""

import math
import pathlib
import random
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))

import bmesh
import layout
import shapes
from mathutils import Matrix, Vector, noise
import sheet
import station
from piece import Piece

CONTENT = HERE.parents[1] / "content"

# (x, z) in the scene's axes. A path is a line with a width; a place is a centre with a radius. `theme` gives the map's colours,
# `joint` the gap between flags (0 for trodden earth), `waters` are paths too, of shallow water, `beyond` lays fields around the ground for those who look over its edge.
# `grain` cuts large faces into metres that small, where one stands near enough to see soft shadows below furniture.
GROUNDS = dict(
    Arena=dict(
        scene="../Arena/Square",
        half=21.0,
        paths=[([(-2, -20.5), (-1, -9), (0, 0), (1, 10), (2, 20.5)], 4.2), ([(-8, -3), (0, 0), (9, 3.4), (11, 9), (2, 15)], 3.2), ([(0, 0), (9, -8.5)], 3.6),
               ([(-11, 4), (-11, 7), (-2, 11)], 2.6), ([(-16, 1), (-18.4, 2), (-18, 8), (-13, 17), (1, 17.4)], 2.2), ([(-1, -14), (-12, -17), (-18.5, -13)], 2.2), ([(-12, -3.9), (-12, 3.9)], 7.6)],
        places=[((0, 0), 6.4), ((10, -9), 5.0)],
        lawns=[((-13, -12.5), 6.6), ((17.4, 13), 4.2), ((-17, 9), 3.4)]),
    Lobby=dict(half=8.0, grain=0.4, paths=[([(-8, 0), (8, 0)], 16.0)], places=[], lawns=[]),
    Tutorial=dict(
        scene="Level Tutorial", half=20.0,
        paths=[([(-10, 2.2), (10, 2.2)], 6.4), ([(0, 17), (-4.6, 13), (0, 8.5), (0, 4)], 3.0)] + [([(x, 0), (x, -17.6)], 2.1) for x in (-6.8, -3.4, 0, 3.4, 6.8)],
        places=[((0, -18), 3.0)],
        lawns=[((-9, -17.5), 3.4), ((9.4, -17), 2.8), ((7.6, 10.4), 3.4), ((-8.2, 10), 2.6), ((8, 15.6), 2.4), ((0, -30), 10.5), ((-16, -12), 5.5), ((16, -12), 5.5)]),
    Farm=dict(
        theme="Farm", half=25.0, joint=0.0, beyond=("Leaf", "Rope", "Ground", "Grass", "Ochre"),
        paths=[([(-1, 23), (0, 12), (1, 0), (0, -12), (1, -23)], 4.6), ([(-15.5, 19), (-15.6, 0), (-15.5, -19)], 2.4), ([(15, 19), (15.6, 0), (15, -19)], 2.6),
               ([(-15, 9.5), (0, 9.5), (15.5, 10)], 2.6), ([(-15, -10), (0, -10), (15.5, -10)], 2.6), ([(-4, 2), (7, 1)], 2.4), ([(-14, 20), (14, 20)], 3.2), ([(-14, -20), (14, -20)], 3.2)],
        places=[((10, 0), 4.6), ((-8, 8), 2.8), ((-5.5, -8), 2.6)],
        lawns=[((-12, 14), 3.4), ((8.5, 14.5), 3.6), ((-9, -14.5), 3.4), ((9, -14.5), 3.4), ((17, 0), 2.0), ((-17.5, 8), 2.4), ((5, 6.6), 1.6), ((5, -6), 1.6)]),
    Forest=dict(
        theme="Forest", half=25.0, joint=0.0,
        paths=[([(-14, 20), (14, 20)], 3), ([(-14, -20), (14, -20)], 3), ([(-3, 20), (0, 12), (0, -12), (3, -20)], 3.4), ([(8.6, 20), (8.4, 9), (8.4, -9), (8.6, -20)], 2.4), ([(16.4, 17), (17, 0), (16.4, -17)], 1.6),
               ([(-9.4, 20), (-9, 0), (-9.4, -20)], 2.0), ([(-16, 9), (16, 9)], 2.2), ([(-16, -9), (16, -9)], 2.2)],
        places=[((0, 0), 6.2), ((11, 11), 2.4), ((11, -11), 2.4)], waters=[([(-13.4, 23), (-13, 12), (-13.8, 4), (-13.2, -4), (-13.8, -12), (-13.2, -23)], 3.0)],
        lawns=[((5, 14), 3), ((-5.6, 14.4), 3), ((5.4, -14.6), 3), ((-5, -14), 3), ((13, 3.8), 2), ((-16.4, 0), 2), ((5.6, 5.6), 1.5), ((-5.6, -5.8), 1.5)]),
    Bank=dict(
        theme="Bank", half=23.0,
        paths=[([(-18, 20), (18, 20)], 5), ([(-18, -20), (18, -20)], 5), ([(-13, 20), (-13, -20)], 4.4), ([(13.2, 20), (13.2, -20)], 3.4), ([(0, 20), (0, -20)], 8), ([(-15, 12.4), (15, 12.4)], 3),
               ([(-15, -12.4), (15, -12.4)], 3), ([(8, 4), (15, 4)], 3), ([(8, -4), (15, -4)], 3), ([(-8, 2), (-13, 2)], 3)],
        places=[((-4, -4), 6.4), ((4, 4), 6.4), ((-4, 4), 6.4), ((4, -4), 6.4)],
        lawns=[((11, 0), 2.4), ((16.6, 8), 2.8), ((16.6, -8), 2.8), ((16.8, 0), 2.6), ((-6.5, 15.6), 2.6), ((-6.5, -15.6), 2.6), ((7.4, 15.8), 2.8), ((7.4, -15.8), 2.8)]),
)

# Of a cell of the honeycomb, as angles.
CORNERS = [math.pi / 6 + k * math.pi / 3 for k in range(6)]

GROUNDS.update(sheet.SHEETS, **station.STATIONS)


def away(point, path):
    """Metres from a line."""
    found = math.inf
    for a, b in zip(path, path[1:]):
        a, b = Vector(a), Vector(b)
        along = b - a
        t = max(0, min(1, (point - a).dot(along) / along.length_squared))
        found = min(found, (point - a - along * t).length)
    return found


def near(point, path, width):
    return away(point, path) < width / 2


def build(scene):
    plan = GROUNDS[scene]
    if "sheet" in plan:
        return sheet.build(scene, plan, layout.boxes(CONTENT / "Scenes" / f"{scene}.xml"))
    if "slabs" in plan:
        return station.build(scene, plan, layout.boxes(CONTENT / "Scenes" / f"{scene}.xml"))
    piece, chance, half = Piece(scene + "Ground", plan.get("theme"), grows=True), random.Random(3), plan["half"]
    soil, count = bmesh.new(), int(half * 2)
    corners = [[soil.verts.new((i - half, j - half, -0.01)) for j in range(count + 1)] for i in range(count + 1)]
    for i in range(count):
        for j in range(count):
            # The honeycomb covers the rest.
            if min(i, j, count - 1 - i, count - 1 - j) < 2:
                soil.faces.new((corners[i][j], corners[i + 1][j], corners[i + 1][j + 1], corners[i][j + 1]))
    piece.body.solid("Ground", soil, shade=_worn, sheet=True)
    # All lies in one honeycomb; each cell has a shade of its own. Flags keep a joint around them, everything else runs into its neighbours.
    size, joint = 0.62, plan.get("joint", 0.035)
    cells, soft = {}, {}
    for row in range(int(half * 2 / (size * 1.5)) + 1):
        for column in range(int(half * 2 / (size * math.sqrt(3))) + 1):
            x = -half + (column + 0.5 * (row % 2)) * size * math.sqrt(3)
            y = -half + row * size * 1.5
            middle = Vector((x, -y))
            paved = any(near(middle, *path) for path in plan["paths"]) or any((middle - Vector(c)).length < r for c, r in plan["places"])
            lawn = any((middle - Vector(c)).length < r for c, r in plan["lawns"])
            if abs(x) > half - 0.6 or abs(y) > half - 0.6:
                continue
            wet = any(near(middle, *path) for path in plan.get("waters", ()))
            kind = "Paving" if paved and not wet else "Grass" if lawn and not wet else "Ground"
            if kind != "Paving" or joint == 0:
                soft[x, y] = kind, chance.uniform(0.94, 1.05) * (_worn(Vector((x, y, 0))) if kind == "Ground" else 1)
            if wet:
                continue
            if not paved and not lawn:
                _litter(piece, x, y, chance)
                continue
            if not paved and chance.random() < 0.6:
                _tuft(piece, x, y, chance)
            if not paved and noise.noise((x * 0.35, y * 0.35, 4)) > 0.12 and chance.random() < 0.6:
                _flowers(piece, x, y, chance)
            if (x, y) in soft:
                continue
            mesh = cells.setdefault((kind, chance.choice((0.93, 0.97, 1.0, 1.03))), bmesh.new())
            mesh.faces.new([mesh.verts.new((x + math.cos(a) * (size - joint), y + math.sin(a) * (size - joint), 0.012)) for a in CORNERS])
            soft[x, y] = "Ground", 0.9
    for (mat, shade), mesh in cells.items():
        piece.body.solid(mat, mesh, shade=shade, sheet=True)
    piece.body.solid("Ground", _meadow(piece, soft, size, half, plan.get("waters", ())), sheet=True)
    for path, width in plan.get("waters", ()):
        _brook(piece, path, width, chance)
    if "beyond" in plan:
        _fields(piece, half, plan["beyond"], chance)
    if "grain" in plan:
        piece.body.grid(plan["grain"])
    return piece.finish(reach=2.6, strength=0.95, rays=40, around=layout.boxes(CONTENT / "Scenes" / f"{plan.get('scene', scene)}.xml"))


def _meadow(piece, cells, size, half, waters):
    """A honeycomb whose colours run into each other, darker where water keeps it damp."""
    mesh = bmesh.new()
    tint = mesh.verts.layers.float_vector.new("tint")
    colours = {at: Vector(shapes.srgb(piece.palette[kind]["colour"])[:3]) * shade for at, (kind, shade) in cells.items()}

    def damp(x, y):
        edge = min((max(0, away(Vector((x, -y)), path) - width / 2) for path, width in waters), default=math.inf)
        return 1 - 0.42 * max(0, 1 - edge / 1.1)

    shared, meeting = {}, {}
    for (x, y), (kind, _) in cells.items():
        for a in CORNERS:
            place = x + math.cos(a) * size, y + math.sin(a) * size
            meeting.setdefault(_knot(place[0] + half, place[1] + half, size), []).append((place, (x, y), kind))
    for key, around in meeting.items():
        (x, y), kinds = around[0][0], {kind for _, _, kind in around}
        # Where two kinds meet, their border wanders a little.
        stray = 0.16 if len(kinds) > 1 else 0
        at = Vector((x + stray * noise.noise((x, y, 1)), y + stray * noise.noise((x, y, 9)), 0))
        shared[key] = mesh.verts.new(at)
        shared[key][tint] = sum((colours[cell] for _, cell, _ in around), Vector()) / len(around) * damp(at.x, at.y)
    for (x, y) in cells:
        middle = mesh.verts.new((x, y, 0))
        middle[tint] = colours[x, y] * damp(x, y)
        ring = [shared[_knot(x + math.cos(a) * size + half, y + math.sin(a) * size + half, size)] for a in CORNERS]
        for a, b in zip(ring, ring[1:] + ring[:1]):
            mesh.faces.new((middle, a, b))
    return mesh


def _brook(piece, path, width, chance):
    """Shallow water that winds along a path: foam at its edge, deeper in the middle, ripples along the way, pebbles beside it."""
    places = [Vector((x, -z)) for x, z in path]
    places = [places[0] * 2 - places[1], *places, places[-1] * 2 - places[-2]]
    line = []
    for a, b, c, d in zip(places, places[1:], places[2:], places[3:]):
        steps = round((c - b).length / 0.45)
        line += [(2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t ** 3) / 2 for t in (i / steps for i in range(steps))]
    edge, light, deep = (Vector(shapes.srgb(colour)[:3]) for colour in ("#D3EDE6", "#6DBCC2", "#2F8799"))
    water, ripples = bmesh.new(), bmesh.new()
    tint, rows = water.verts.layers.float_vector.new("tint"), []
    for i, at in enumerate(line):
        along = (line[min(i + 1, len(line) - 1)] - line[max(i - 1, 0)]).normalized()
        across, row = Vector((-along.y, along.x)), []
        for side, sign in ((0, -1), (1, 1)):
            reach = width / 2 * (1 + 0.24 * noise.noise((i * 0.21, side * 7, 3)) + 0.10 * noise.noise((i * 0.8, side * 7, 5)))
            row += [(at + across * sign * max(0.1, reach - inward), colour) for inward, colour in ((0, edge), (0.09, edge), (0.13, light), (0.75, deep))[::-sign]]
            if chance.random() < 0.5:
                pebble = bmesh.new()
                bmesh.ops.create_icosphere(pebble, subdivisions=1, radius=chance.uniform(0.05, 0.17))
                bmesh.ops.delete(pebble, geom=[f for f in pebble.faces if f.calc_center_median().z < -0.01], context="FACES")
                bmesh.ops.scale(pebble, vec=(1, 1.3, 0.55), verts=pebble.verts)
                where = at + across * sign * (reach + chance.uniform(-0.1, 0.3)) + along * chance.uniform(-0.2, 0.2)
                piece.body.solid("Rock", pebble, place=Matrix.Translation((*where, 0.01)), shade=chance.uniform(0.75, 1.1), flat=True, sheet=True)
        rows.append([])
        for place, colour in row:
            rows[-1].append(water.verts.new((*place, 0.016)))
            rows[-1][-1][tint] = colour
        if chance.random() < 0.55:
            middle = at + across * chance.uniform(-0.32, 0.32) * width
            long, thin = along * chance.uniform(0.3, 0.75), across * chance.uniform(0.02, 0.04)
            bend = across * chance.uniform(-0.08, 0.08)
            ripples.faces.new([ripples.verts.new((*v, 0.024)) for v in (middle - long, middle - thin + bend, middle + long, middle + thin + bend)])
    for a, b in zip(rows, rows[1:]):
        for i in range(len(a) - 1):
            water.faces.new((a[i], a[i + 1], b[i + 1], b[i]))
    for mesh in (water, ripples):
        mesh.normal_update()
        bmesh.ops.reverse_faces(mesh, faces=[f for f in mesh.faces if f.normal.z < 0])
    piece.body.solid("Water", water, sheet=True)
    piece.body.solid("Cloth", ripples, shade=0.95, sheet=True)


def _knot(x, y, size):
    """Names a corner alike for all cells that meet in it."""
    return round(x / (size * math.sqrt(3) / 2)), round(y / (size / 2))


def _fields(piece, half, crops, chance):
    """Strips of crops around the ground, out to the hills."""
    far, wide = 96.0, 9.5
    rows = round(far * 2 / wide)
    for i in range(rows):
        y = -far + (i + 0.5) * far * 2 / rows
        reach = math.sqrt(max(0, far * far - y * y)) + wide
        spans = [(-reach, -half), (half, reach)] if abs(y) < half + wide / 2 else [(-reach, reach)]
        for start, end in spans:
            x = start
            while x < end - 0.5:
                stop = min(end, x + chance.uniform(14, 34))
                strip = bmesh.new()
                low, high = y - far / rows, y + far / rows
                strip.faces.new([strip.verts.new(v) for v in ((x, low, -0.04), (stop, low, -0.04), (stop, high, -0.04), (x, high, -0.04))])
                piece.body.solid(chance.choice(crops), strip, shade=chance.uniform(0.86, 1.04), sheet=True)
                x = stop


def _tuft(piece, x, y, chance):
    """A few blades of grass."""
    mesh = bmesh.new()
    x, y = x + chance.uniform(-0.3, 0.3), y + chance.uniform(-0.3, 0.3)
    for i in range(-2, 3):
        a = chance.uniform(0, math.tau)
        side, lean, tall = Vector((math.cos(a), math.sin(a), 0)) * 0.035, Vector((-math.sin(a), math.cos(a), 0)) * 0.09, chance.uniform(0.10, 0.24)
        foot = Vector((x, y, 0)) + lean * 0.5 * i
        for turn in (1, -1):
            mesh.faces.new([mesh.verts.new(p) for p in (foot - side * turn, foot + side * turn, foot + lean + Vector((0, 0, tall)))])
    piece.body.solid("Leaf", mesh, shade=chance.uniform(0.9, 1.15), flat=True, sheet=True)


def _flowers(piece, x, y, chance):
    """A handful of one kind."""
    heads, stalks = bmesh.new(), bmesh.new()
    for _ in range(chance.randint(2, 4)):
        top = Vector((x + chance.uniform(-0.4, 0.4), y + chance.uniform(-0.4, 0.4), chance.uniform(0.10, 0.18)))
        ring = [heads.verts.new(top + Vector((math.cos(k * math.tau / 5), math.sin(k * math.tau / 5), 0)) * 0.036) for k in range(5)]
        for tip, order in ((top + Vector((0, 0, 0.022)), 1), (top - Vector((0, 0, 0.016)), -1)):
            point = heads.verts.new(tip)
            for k in range(5):
                heads.faces.new((ring[k], ring[(k + 1) % 5], point)[::order])
        for side in (Vector((0.007, 0, 0)), Vector((0, 0.007, 0))):
            for turn in (1, -1):
                stalks.faces.new([stalks.verts.new(v) for v in (Vector((top.x, top.y, 0)) - side * turn, Vector((top.x, top.y, 0)) + side * turn, top)])
    piece.body.solid(chance.choice(("Amber", "Cloth", "Cloth")), heads, flat=True, sheet=True)
    piece.body.solid("Leaf", stalks, flat=True, sheet=True)


def _worn(place):
    """Bare soil is trodden lighter here and darker there."""
    return 0.97 + 0.16 * noise.noise((place.x * 0.16, place.y * 0.16, 0)) + 0.09 * noise.noise((place.x * 0.5, place.y * 0.5, 7))


def _litter(piece, x, y, chance):
    """Here a pebble, there some grass, thicker where nobody walks, so that bare soil has a scale."""
    kind = chance.random()
    if kind < 0.08 + 0.5 * max(0, noise.noise((x * 0.22, y * 0.22, 2))):
        _tuft(piece, x, y, chance)
    elif kind > 0.86:
        pebble = bmesh.new()
        bmesh.ops.create_icosphere(pebble, subdivisions=1, radius=chance.uniform(0.04, 0.11))
        bmesh.ops.delete(pebble, geom=[f for f in pebble.faces if f.calc_center_median().z < -0.01], context="FACES")
        bmesh.ops.scale(pebble, vec=(1, 1.3, 0.6), verts=pebble.verts)
        piece.body.solid("Plinth", pebble, place=Matrix.Translation((x + chance.uniform(-0.4, 0.4), y + chance.uniform(-0.4, 0.4), 0.01)),
                         shade=chance.uniform(0.8, 1.1), flat=True, sheet=True)


if __name__ == "__main__":
    for scene in sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else GROUNDS:
        shapes.clear()
        things = build(scene)
        shapes.export(CONTENT / "Models" / "Kit" / f"{scene}Ground.glb", things)
        print("GROUND", scene, shapes.triangles(things), "triangles")
