"""A plan come to life: plain shapes with drawn edges, between the tools of whoever drew it."""

import math

import bmesh
from mathutils import Matrix, Vector

from piece import UP, made_of
from tower import beam

HIGH = 3.0


def drawn(p, centre, size, mat="Face", line="Line", edge=0.045, place=None):
    """A box whose edges are lines of another colour."""
    half = [s / 2 for s in size]
    faces, lines = bmesh.new(), bmesh.new()

    def corner(signs, axis):
        """The corner of the face across `axis`, drawn in from the others."""
        return Vector([centre[i] + signs[i] * (half[i] - (0 if i == axis else edge)) for i in range(3)])

    def add(mesh, points):
        face = mesh.faces.new([mesh.verts.new(v) for v in points])
        face.normal_update()
        if face.normal.dot(face.calc_center_median() - Vector(centre)) < 0:
            face.normal_flip()

    signs = (-1, 1)
    for axis in range(3):
        b, c = (axis + 1) % 3, (axis + 2) % 3
        for s in signs:
            ring = []
            for sb, sc in ((-1, -1), (1, -1), (1, 1), (-1, 1)):
                sign = [0, 0, 0]
                sign[axis], sign[b], sign[c] = s, sb, sc
                ring.append(corner(sign, axis))
            add(faces, ring)
        for sb in signs:
            for sc in signs:
                ends = []
                for s in signs:
                    sign = [0, 0, 0]
                    sign[axis], sign[b], sign[c] = s, sb, sc
                    ends.append((corner(sign, b), corner(sign, c)))
                add(lines, (ends[0][0], ends[1][0], ends[1][1], ends[0][1]))
    for x in signs:
        for y in signs:
            for z in signs:
                add(lines, [corner((x, y, z), axis) for axis in range(3)])
    p.body.solid(mat, faces, flat=True, sheet=True, place=place)
    p.body.solid(line, lines, flat=True, sheet=True, place=place)


def _solid(p, centre, size, **more):
    drawn(p, centre, size, **more)
    p.block(centre, size)


# What a drawn digit has of a seven-stroke eight: strokes as (x, z, x, z) in its own height.
STROKES = dict(a=(0, 0.9, 0.6, 1), b=(0.5, 0.5, 0.6, 1), c=(0.5, 0, 0.6, 0.5), d=(0, 0, 0.6, 0.1), e=(0, 0, 0.1, 0.5), f=(0, 0.5, 0.1, 1), g=(0, 0.45, 0.6, 0.55))
DIGITS = {1: "bc", 2: "abged", 3: "abgcd", 4: "fgbc", 6: "afgedc"}


def printed(p, mat, place, bars=(), digits=(), seal=None, shade=1.0):
    """What a maker prints on his tools, on the plane of x and z that looks along +Y: `bars` as (x, z, x, z), `digits` as (digit, x, z, height), and
    six facets as (x, z, radius)."""
    ink = bmesh.new()

    def fill(corners):
        ink.faces.new([ink.verts.new((x, 0, z)) for x, z in corners])

    bars = [*bars, *((x - u1 * high, z + v0 * high, x - u0 * high, z + v1 * high) for digit, x, z, high in digits for u0, v0, u1, v1 in (STROKES[s] for s in DIGITS[digit]))]
    for x0, z0, x1, z1 in bars:
        fill(((x0, z0), (x0, z1), (x1, z1), (x1, z0)))
    if seal:
        x, z, r = seal
        for i in range(6):
            a, b = (math.radians(60 * i + turn) for turn in (30, 90))
            out = ((math.cos(a) + math.cos(b)) * 0.035 * r, (math.sin(a) + math.sin(b)) * 0.035 * r)
            fill([(x + u * r + out[0], z + v * r + out[1]) for u, v in ((0, 0), (math.cos(b), math.sin(b)), (math.cos(a), math.sin(a)))])
    p.body.solid(mat, ink, place=place, shade=shade, flat=True, sheet=True)


def plan_box(width, depth, height, mat="Face"):
    def make(p):
        _solid(p, (0, 0, height / 2), (width, depth, height), mat=mat)
    return make


made_of("Wood")(
    PlanLow2=plan_box(2.0, 0.4, 1.1),
    PlanLow4=plan_box(4.0, 0.4, 1.1),
    PlanBox=plan_box(1.1, 1.1, 1.1),
    PlanPillar=plan_box(1.1, 1.1, 2.4),
    PlanPillar3=plan_box(0.5, 0.5, 3.0))


made_of("Wood", lifted=True)(PlanRail2=plan_box(2.0, 0.15, 1.1))


def plan_wall(width):
    """Drawn on both sides: a line at the height of cover, and the strokes that stand for brick."""
    def make(p):
        _solid(p, (0, 0, HIGH / 2), (width, 0.3, HIGH))
        strokes = bmesh.new()
        for side in (-1, 1):
            y = side * 0.153
            shapes = [((0.12 - width / 2, 1.09), (width / 2 - 0.12, 1.09), 0.012), ((0.12 - width / 2, 2.7), (width / 2 - 0.12, 2.7), 0.012)]
            shapes += [((-width / 2 + 0.2 + i * 0.17, 0.14), (-width / 2 + 0.52 + i * 0.17, 0.46), 0.010) for i in range(int(width * 1.6))]
            # How high it is, measured at its edge.
            at = width / 2 - 0.3
            shapes += [((at, 1.2), (at, 2.6), 0.009), ((at - 0.12, 1.2), (at + 0.12, 1.2), 0.009), ((at - 0.12, 2.6), (at + 0.12, 2.6), 0.009)]
            for a, b, half in shapes:
                a, b = Vector(a), Vector(b)
                across = (b - a).normalized().orthogonal() * half
                ring = [strokes.verts.new((side * v.x, y, v.y)) for v in (a - across, b - across, b + across, a + across)]
                face = strokes.faces.new(ring)
                face.normal_update()
                if face.normal.y * side < 0:
                    face.normal_flip()
        p.body.solid("Line", strokes, sheet=True)
        _bricks(p, width)
    return make


made_of("Wood")(PlanWall2=plan_wall(2.0), PlanWall4=plan_wall(4.0))


def _bricks(p, width):
    """Courses that someone has begun to shade, on both sides."""
    paler, darker = bmesh.new(), bmesh.new()
    for side in (-1, 1):
        for row in range(5):
            for column in range(int(width / 0.5) + 1):
                left = -width / 2 + 0.12 + column * 0.5 - 0.25 * (row % 2)
                right, low = min(left + 0.47, width / 2 - 0.5), 1.2 + row * 0.28
                left = max(left, 0.12 - width / 2)
                if right - left < 0.1 or p.chance.random() > 0.72 - row * 0.1:
                    continue
                mesh = p.chance.choice((paler, darker))
                ring = [mesh.verts.new((side * x, side * 0.1515, z)) for x, z in ((left, low), (right, low), (right, low + 0.25), (left, low + 0.25))]
                mesh.faces.new(ring[::-1])
    p.body.solid("Face", paler, shade=0.93, sheet=True)
    p.body.solid("Face", darker, shade=0.87, sheet=True)


@made_of("Wood")
def plan_door(p):
    for x in (-0.8, 0.8):
        _solid(p, (x, 0, HIGH / 2), (0.4, 0.3, HIGH))
    _solid(p, (0, 0, (HIGH + 2.25) / 2), (1.2, 0.3, HIGH - 2.25))
    # The swing of the door, as plans show it.
    arc = bmesh.new()
    for i in range(8):
        a, b = i * math.pi / 16, (i + 1) * math.pi / 16
        arc.faces.new([arc.verts.new((-0.6 + math.cos(t) * r, math.sin(t) * r, 0.018)) for t, r in ((a, 1.14), (a, 1.2), (b, 1.2), (b, 1.14))])
    p.body.solid("Line", arc, sheet=True)


@made_of("Wood")
def plan_window(p):
    for x in (-0.8, 0.8):
        _solid(p, (x, 0, HIGH / 2), (0.4, 0.3, HIGH))
    _solid(p, (0, 0, 0.55), (1.2, 0.3, 1.1))
    _solid(p, (0, 0, (HIGH + 2.2) / 2), (1.2, 0.3, HIGH - 2.2))


def plan_floor(width, depth):
    """Its upper side is at 0."""
    def make(p):
        _solid(p, (0, 0, -0.1), (width, depth, 0.2))
    return make


made_of("Wood", lifted=True)(PlanFloor4=plan_floor(4.0, 4.0), PlanFloor2=plan_floor(2.0, 2.0), PlanFloor6=plan_floor(6.0, 6.0))


@made_of("Wood")
def plan_stairs(p):
    """Three metres up along +Y, over four."""
    for i in range(12):
        drawn(p, (0, -2 + (i + 0.5) / 3, (i + 1) * 0.125), (1.8, 1 / 3, (i + 1) * 0.25), edge=0.03)
    p.ramp((-2.25, 0.0), (1.75, 3.0), 1.8)
    p.block((0, 1.875, 2.875), (1.8, 0.25, 0.25))
    p.block((0, 0.5, 0.75), (1.8, 1.0, 1.5))
    p.block((0, 1.5, 1.2), (1.8, 1.0, 2.4))


@made_of("Wood")
def plan_hexagon(p):
    """Chest high, the middle of something."""
    for low, high, r, mat in ((0.0, 0.98, 1.30, "Face"), (0.98, 1.1, 1.38, "Line")):
        p.body.lathe(mat, [(low, 0.0), (low, r), (high, r), (high, 0.0)], sides=6, place=UP, flat=True)
    p.body.lathe("Accent", [(1.1, 0.0), (1.1, 0.5), (1.13, 0.5), (1.13, 0.0)], sides=6, place=UP, flat=True)
    for turn in range(3):
        p.block((0, 0, 0.55), (1.38, 2.4, 1.1), turn=turn * 60)


@made_of("Wood")
def ruler(p):
    """Ten metres long, on its edge: closes a map. Its marks are seen from the +Y side."""
    drawn(p, (0, 0, 1.6), (10.0, 0.24, 3.2), mat="Accent", line="AccentDark")
    for i in range(41):
        tall = 0.8 if i % 8 == 0 else 0.55 if i % 4 == 0 else 0.32
        p.body.box("Ink", (-4.9 + i * 0.245, 0.125, 3.18 - tall / 2), (0.035, 0.02, tall), bevel=0)
    p.body.box("Ink", (0, 0.125, 0.28), (9.9, 0.02, 0.03), bevel=0)
    front = Matrix.Translation((0, 0.124, 0))
    fine = [(-4.9 + i * 0.1225 - 0.012, 0.3, -4.9 + i * 0.1225 + 0.012, 0.62 if i % 10 == 0 else 0.5 if i % 5 == 0 else 0.42) for i in range(81)]
    printed(p, "Ink", front, fine, [(i, 5.1 - i * 1.96, 1.86, 0.42) for i in (1, 2, 3, 4)])
    # The maker's name, as one reads it who stands before it.
    for x in (-2.5, 2.5):
        printed(p, "AccentDark", front, [(x - 1.05, 1.28, x + 0.55, 1.4), (x - 0.55, 1.0, x + 0.55, 1.1)], seal=(x + 1.1, 1.2, 0.34), shade=0.8)
    p.block((0, 0, 1.6), (10.0, 0.24, 3.2))


@made_of("Wood")
def pencil(p):
    """Lies along X, sixteen metres from its rubber to its point, and closes a map."""
    r, place = 1.5, Matrix.Translation((0, 0, 1.3)) @ Matrix.Rotation(math.radians(-90), 4, "Z")
    p.body.lathe("Accent", [(-6.2, 0.0), (-6.2, r), (5.0, r), (5.0, 0.0)], sides=6, place=place, flat=True, turn=0.5)
    p.body.lathe("Shaving", [(4.99, 0.0), (4.99, r * 0.985), (7.2, 0.52), (7.2, 0.0)], sides=6, place=place, flat=True)
    p.body.lathe("Ink", [(7.19, 0.0), (7.19, 0.52), (8.3, 0.05), (8.3, 0.0)], sides=6, place=place, flat=True)
    p.body.lathe("Steel", [(-7.1, 0.0), (-7.1, 1.36), (-6.9, 1.42), (-6.7, 1.36), (-6.5, 1.42), (-6.3, 1.36), (-6.1, 1.36), (-6.1, 0.0)], sides=12, place=place)
    p.body.lathe("Rubbery", [(-8.0, 0.0), (-8.0, 1.0), (-7.8, 1.25), (-7.05, 1.28), (-7.05, 0.0)], sides=12, place=place)
    for turn in (0, 180):
        side = Matrix.Translation((0, 0, 1.3)) @ Matrix.Rotation(math.radians(turn), 4, "Z") @ Matrix.Rotation(math.radians(30), 4, "X") @ Matrix.Translation((0, 1.303, 0))
        printed(p, "AccentDark", side, [(-1.4, 0.1, 2.6, 0.3), (0.2, -0.28, 2.6, -0.12)], [(2, -3.2, -0.3, 0.6)], seal=(3.4, 0, 0.44), shade=0.85)
    p.block((-1.3, 0, 1.3), (13.2, 2.6, 2.6))
    p.block((6.2, 0, 1.3), (2.4, 1.8, 2.6))
    p.block((7.8, 0, 1.3), (1.0, 0.5, 2.6))


@made_of("Metal")
def compasses(p):
    """The landmark: a pair of compasses whose legs one walks between. One of them has just drawn a circle."""
    top, reach = 12.0, 4.4
    p.body.lathe("Steel", [(-0.45, 0.0), (-0.45, 0.85), (-0.3, 0.95), (0.3, 0.95), (0.45, 0.85), (0.45, 0.0)], sides=16, place=Matrix.Translation((0, 0, top)), bevel=0.02)
    p.body.lathe("Accent", [(-0.55, 0.0), (-0.55, 0.45), (0.55, 0.45), (0.55, 0.0)], sides=6, place=Matrix.Translation((0, 0, top)), bevel=0.03)
    p.body.lathe("Steel", [(top + 0.7, 0.0), (top + 0.7, 0.30), (top + 1.1, 0.30), (top + 1.1, 0.0)], sides=12, place=UP)
    rings = []
    for i in range(5):
        rings += [(top + 1.1 + i * 0.34, 0.36), (top + 1.30 + i * 0.34, 0.36), (top + 1.34 + i * 0.34, 0.32), (top + 1.40 + i * 0.34, 0.32)]
    p.body.lathe("Accent", [(top + 1.1, 0.0), *rings, (top + 2.8, 0.0)], sides=12, place=UP)
    for side in (-1, 1):
        foot, head = Vector((side * reach, 0, 0)), Vector((side * 0.45, 0, top))
        along = head - foot
        place = Matrix.Translation(foot) @ along.to_track_quat("Y", "Z").to_matrix().to_4x4()
        p.body.loft("Steel", [(3.4, 0.13, -0.16, 0.16, 0.05, 0.05), (along.length, 0.22, -0.30, 0.30, 0.08, 0.08)], bevel=0, place=place)
        p.body.loft("Accent", [(3.3, 0.19, -0.22, 0.22, 0.05, 0.05), (4.1, 0.19, -0.22, 0.22, 0.05, 0.05)], bevel=0.02, place=place)
        if side < 0:
            p.body.lathe("Steel", [(0.0, 0.0), (0.9, 0.09), (3.4, 0.11), (3.4, 0.0)], sides=8, place=place)
        else:
            p.body.lathe("Ink", [(0.0, 0.0), (0.0, 0.03), (0.55, 0.10), (0.55, 0.0)], sides=6, place=place, flat=True)
            p.body.lathe("Shaving", [(0.54, 0.0), (0.54, 0.10), (1.3, 0.26), (1.3, 0.0)], sides=6, place=place, flat=True)
            p.body.lathe("Accent", [(1.29, 0.0), (1.29, 0.265), (4.6, 0.265), (4.6, 0.0)], sides=6, place=place, flat=True)
        lean = math.degrees(math.atan2(reach - 0.45, top))
        middle = foot + along.normalized() * 2.75
        p.block(tuple(middle), (0.4, 0.4, 5.5), turn=90, tilt=-side * lean)
    beam(p, "Steel", (-2.9, 0, 4.6), (2.9, 0, 4.6), 0.06)
    p.body.lathe("Accent", [(-0.25, 0.0), (-0.25, 0.42), (0.25, 0.42), (0.25, 0.0)], sides=12, place=Matrix.Translation((0, 0, 4.6)) @ Matrix.Rotation(math.radians(90), 4, "Z"))


@made_of("Earth")
def eraser(p):
    """Chest-high cover, well used at one end."""
    p.body.loft("Rubbery", [(-1.25, 0.42, 0.06, 0.92, 0.08, 0.10), (-1.05, 0.53, 0.0, 1.08, 0.05, 0.10), (1.25, 0.54, 0.0, 1.1, 0.05, 0.05)], bevel=0.04)
    p.body.loft("Accent", [(-0.55, 0.56, -0.005, 1.12, 0.04, 0.04), (1.27, 0.56, -0.005, 1.12, 0.04, 0.04)], bevel=0.015)
    p.body.box("Line", (0, 0.36, 0.56), (1.126, 0.34, 1.128), bevel=0)
    p.block((0, 0, 0.55), (1.12, 2.5, 1.1))


@made_of("Metal")
def sharpener(p):
    """Full cover: a wedge of metal with a blade on top."""
    side = [(-1.1, 0.0), (1.1, 0.0), (1.1, 1.7), (0.6, 2.2), (-0.6, 2.2), (-1.1, 1.7)]
    p.body.prism("Steel", side, 0.8, bevel=0.05)
    for x in (-0.78, 0.78):
        for y in (-0.5, 0.0, 0.5):
            p.body.box("Face", (x, y, 0.9), (0.06, 0.16, 1.2), bevel=0.01)
    p.body.box("Accent", (0.05, 0, 2.22), (1.2, 0.9, 0.05), bevel=0.01)
    p.body.lathe("Ink", [(2.24, 0.0), (2.24, 0.14), (2.29, 0.14), (2.29, 0.0)], sides=10, place=UP)
    p.body.lathe("Ink", [(1.06, 0.0), (1.06, 0.52), (1.12, 0.52), (1.12, 0.0)], sides=14, z=1.0)
    p.block((0, 0, 1.1), (1.6, 2.2, 2.2))


@made_of("Earth")
def tape(p):
    """A roll on its side: chest high."""
    p.body.lathe("Accent", [(0.0, 0.62), (0.0, 1.15), (1.1, 1.15), (1.1, 0.62)], sides=20, place=UP)
    p.body.lathe("Face", [(0.0, 0.0), (0.0, 0.66), (1.08, 0.66), (1.08, 0.52), (0.2, 0.52), (0.2, 0.0)], sides=20, place=UP)
    for turn in range(4):
        p.block((0, 0, 0.55), (2.26, 0.95, 1.1), turn=turn * 45)


@made_of("Metal")
def pin(p):
    """Stuck into the paper; taller than a man."""
    p.body.lathe("Steel", [(0.0, 0.0), (0.0, 0.04), (0.8, 0.05), (0.8, 0.0)], sides=8, place=UP)
    p.body.lathe("Accent", [(0.7, 0.0), (0.7, 0.62), (0.85, 0.66), (1.0, 0.40), (1.3, 0.28), (1.9, 0.28), (2.05, 0.46), (2.25, 0.46), (2.3, 0.0)], sides=14, place=UP)
    p.block((0, 0, 1.5), (0.5, 0.5, 1.6))
    for turn in range(4):
        p.block((0, 0, 0.88), (1.2, 0.5, 0.36), turn=turn * 45)
        p.block((0, 0, 2.12), (0.85, 0.35, 0.36), turn=turn * 45)


@made_of()
def mug(p):
    """Far away on the desk, as high as a house."""
    p.body.lathe("Face", [(0.0, 0.0), (0.0, 5.6), (0.6, 6.2), (13.0, 6.4), (13.3, 6.2), (13.0, 5.9), (11.5, 5.8), (11.5, 0.0)], sides=24, place=UP)
    p.body.lathe("Accent", [(4.0, 6.0), (4.0, 6.34), (8.0, 6.40), (8.0, 6.0)], sides=24, place=UP)
    p.body.lathe("Ink", [(11.5, 0.0), (11.5, 5.85), (11.6, 5.85), (11.6, 0.0)], sides=24, place=UP)
    p.body.band("Face", [(6.0, 10.8), (8.8, 10.6), (9.9, 8.6), (9.7, 5.4), (8.2, 3.4), (6.0, 3.0)], 1.1, 0.6, bevel=0.12)


@made_of()
def pencil_cup(p):
    """Far away on the desk: a cup of pencils."""
    p.body.lathe("Accent", [(0.0, 0.0), (0.0, 5.0), (12.0, 5.4), (12.0, 5.0), (4.0, 4.7), (4.0, 0.0)], sides=8, place=UP, flat=True)
    p.body.lathe("Face", [(2.0, 5.0), (2.0, 5.22), (3.2, 5.26), (3.2, 5.0)], sides=8, place=UP, flat=True)
    for x, y, lean, turn, tall, mat in ((-2.0, 0.5, 9, 30, 21, "Face"), (1.6, 1.4, 12, 150, 19, "Line"), (0.6, -2.0, 10, 260, 23, "Accent"), (2.6, -0.8, 14, 340, 18, "Ink")):
        place = Matrix.Translation((x, y, 1)) @ Matrix.Rotation(math.radians(turn), 4, "Z") @ Matrix.Rotation(math.radians(lean), 4, "Y") @ UP
        p.body.lathe(mat, [(0.0, 0.0), (0.0, 0.9), (tall, 0.9), (tall, 0.0)], sides=6, place=place, flat=True)
        p.body.lathe("Shaving", [(tall - 0.01, 0.0), (tall - 0.01, 0.89), (tall + 1.9, 0.25), (tall + 1.9, 0.0)], sides=6, place=place, flat=True)
        p.body.lathe("Ink", [(tall + 1.88, 0.0), (tall + 1.88, 0.25), (tall + 2.6, 0.0)], sides=6, place=place, flat=True)


@made_of()
def desk_lamp(p):
    """Far away on the desk: whose light falls on the map."""
    p.body.lathe("Accent", [(0.0, 0.0), (0.0, 6.0), (0.8, 6.0), (1.6, 4.4), (1.6, 0.0)], sides=20, place=UP, bevel=0.1)
    for a, b in (((0, 0, 1.4), (-5.5, 0, 17)), ((-5.5, 0, 17), (7.0, 0, 27))):
        for y in (-0.6, 0.6):
            beam(p, "Steel", (a[0], y, a[2]), (b[0], y, b[2]), 0.26)
    p.body.lathe("Accent", [(-1.4, 0.0), (-1.4, 1.3), (1.4, 1.3), (1.4, 0.0)], sides=12, place=Matrix.Translation((-5.5, 0, 17)))
    head = Matrix.Translation((8.6, 0, 26.4)) @ Matrix.Rotation(math.radians(-35), 4, "Y") @ UP
    p.body.lathe("Accent", [(-5.4, 0.0), (-5.4, 5.4), (-5.2, 5.5), (-0.4, 1.9), (1.2, 1.5), (1.2, 0.0)], sides=20, place=head)
    p.body.lathe("Lamp", [(-5.6, 0.0), (-5.5, 5.0), (-5.3, 5.0), (-5.3, 0.0)], sides=20, place=head)


@made_of("Wood")
def big_pencil(p):
    """The landmark: somebody is still drawing. Its point stands on the origin, it leans towards +X."""
    lean = Matrix.Rotation(math.radians(24), 4, "Y") @ UP
    p.body.lathe("Ink", [(0.0, 0.0), (0.0, 0.03), (1.0, 0.22), (1.0, 0.0)], sides=6, place=lean, flat=True)
    p.body.lathe("Shaving", [(0.99, 0.0), (0.99, 0.22), (3.2, 0.80), (3.2, 0.0)], sides=6, place=lean, flat=True)
    p.body.lathe("Accent", [(3.19, 0.0), (3.19, 0.82), (15.0, 0.82), (15.0, 0.0)], sides=6, place=lean, flat=True)
    p.body.lathe("Line", [(13.4, 0.7), (13.4, 0.835), (13.9, 0.835), (13.9, 0.7)], sides=6, place=lean, flat=True)
    p.body.lathe("Steel", [(14.9, 0.0), (14.9, 0.84), (15.2, 0.88), (15.5, 0.84), (15.8, 0.88), (16.0, 0.84), (16.0, 0.0)], sides=12, place=lean)
    p.body.lathe("Rubbery", [(15.9, 0.0), (15.9, 0.80), (16.9, 0.78), (17.2, 0.55), (17.2, 0.0)], sides=12, place=lean)
    for along, size in ((0.7, 0.4), (2.0, 0.9), (3.6, 1.4), (5.2, 1.4)):
        a = math.radians(24)
        p.block((math.sin(a) * along, 0, math.cos(a) * along), (size, size, 1.6), turn=90, tilt=24)


@made_of("Wood")
def set_square(p):
    """The landmark: stands on its long edge, and one walks through its hole."""
    outer, inner = [(-6.4, 0.0), (6.4, 0.0), (6.4, 11.4)], [(-1.9, 0.0), (4.7, 0.0), (4.7, 5.9)]
    for ring in ([outer[0], inner[0], inner[2], outer[2]], [inner[1], outer[1], outer[2], inner[2]]):
        p.face("Accent", [(-u, v) for u, v in ring], 0.16, bevel=0.02)
    for i in range(21):
        wide = 0.5 if i % 2 else 0.32
        for y in (0.17, -0.17):
            p.body.box("Ink", (6.37 - wide / 2, y, 0.6 + i * 0.5), (wide, 0.02, 0.04), bevel=0)
    p.block((5.55, 0, 3.0), (1.7, 0.34, 6.0))
    for i in range(6):
        low, high = i * 1.0, (i + 1) * 1.0
        left, right = -6.4 + low * 12.8 / 11.4, -1.9 + high * 6.6 / 5.9
        p.block(((left + right) / 2, 0, (low + high) / 2), (right - left, 0.34, 1.0))
    p.block((3.0, 0, 8.0), (6.0, 0.34, 4.0))


@made_of("Wood")
def book(p):
    """Ten metres long, higher than a man: closes a map. Its back looks along +Y."""
    p.body.box("Face", (0, -0.9, 1.35), (9.7, 2.1, 2.2), bevel=0)
    for z in (0.14, 2.62):
        p.body.box("Accent", (0, -0.85, z), (10.0, 2.4, 0.22), bevel=0.04)
    p.body.box("Accent", (0, 0.28, 1.38), (10.0, 0.22, 2.6), bevel=0.06)
    for x in (-4.2, -3.6, 3.6, 4.2):
        p.body.box("AccentDark", (x, 0.40, 1.38), (0.16, 0.05, 2.5), bevel=0.01)
    for i, wide in enumerate((3.6, 2.2)):
        p.body.box("Line", (0, 0.40, 1.66 - i * 0.5), (wide, 0.03, 0.20), bevel=0)
    back = Matrix.Translation((0, 0.394, 0))
    frame = [(-3.35, z, 3.35, z + 0.035) for z in (0.34, 0.44, 2.28, 2.38)] + [(x, 0.34, x + 0.035, 2.415) for x in (-3.385, -3.285, 3.25, 3.35)]
    printed(p, "Line", back, frame, seal=(2.6, 1.4, 0.4), shade=0.9)
    printed(p, "Line", back, [(-4.86, 0.7, -4.4, 0.74), (-4.86, 2.0, -4.4, 2.04)], [(2, -4.5, 1.15, 0.45)], seal=(-2.6, 1.4, 0.4), shade=0.9)
    p.block((0, -0.7, 1.4), (10.0, 2.4, 2.8))


@made_of("Metal")
def cutter(p):
    """A knife for card, sixteen metres long: closes a map."""
    p.body.loft("Accent", [(-8.0, 0.7, 0.1, 2.5, 0.25, 0.4), (-7.4, 0.85, 0.0, 2.7, 0.2, 0.3), (3.4, 0.85, 0.0, 2.7, 0.2, 0.3), (4.6, 0.6, 0.3, 2.4, 0.1, 0.2)], bevel=0.03, place=Matrix.Rotation(math.radians(-90), 4, "Z"))
    p.body.prism("Steel", [(4.2, 0.5), (7.4, 0.5), (8.4, 2.2), (4.2, 2.2)], 0.06, bevel=0, place=Matrix.Rotation(math.radians(-90), 4, "Z"))
    for i in range(3):
        p.body.box("Ink", (5.0 + i * 0.9, 0, 1.35), (0.03, 0.14, 1.7), bevel=0)
    for side in (-1, 1):
        p.body.box("Ink", (-1.6, side * 0.86, 1.35), (8.6, 0.04, 0.5), bevel=0)
        p.body.box("Face", (1.8, side * 0.93, 1.35), (1.5, 0.20, 0.9), bevel=0.04)
        for i in range(4):
            p.body.box("AccentDark", (-7.2 + i * 0.4, side * 0.82, 1.35), (0.14, 0.10, 1.9), bevel=0.02)
        flank = Matrix.Rotation(math.radians(90 - side * 90), 4, "Z") @ Matrix.Translation((0, 0.854, 0))
        scale = [(side * -1.6 + (i - 40) * 0.1 - 0.01, 0.4, side * -1.6 + (i - 40) * 0.1 + 0.01, 0.72 if i % 10 == 0 else 0.6 if i % 5 == 0 else 0.52) for i in range(81)]
        printed(p, "Ink", flank, scale)
        printed(p, "AccentDark", flank, [(side * -1.6 - 1.2, 2.0, side * -1.6 + 1.0, 2.12), (side * -1.6 - 0.2, 1.8, side * -1.6 + 1.0, 1.89)], seal=(side * -1.6 + 1.5, 1.97, 0.24), shade=0.8)
    p.block((-1.7, 0, 1.35), (12.6, 1.7, 2.7))
    p.block((6.3, 0, 1.35), (4.2, 0.4, 2.7))


@made_of("Wood")
def paper_ball(p):
    """An idea that came to nothing: chest-high cover."""
    mesh = bmesh.new()
    bmesh.ops.create_icosphere(mesh, subdivisions=2, radius=0.72)
    for v in mesh.verts:
        v.co *= p.chance.uniform(0.82, 1.10)
        v.co.z = max(-0.5, v.co.z)
    p.body.solid("Face", mesh, place=Matrix.Translation((0, 0, 0.5)), flat=True, shade=0.98)
    p.post(0.62, 1.1)


@made_of(lifted=True)
def room(p):
    """Far behind all else: the room of whoever drew the plan, with windows on two sides and shelves on the others."""
    far, high = 92.0, 74.0
    for turn in range(4):
        place = Matrix.Rotation(turn * math.pi / 2, 4, "Z") @ Matrix.Translation((0, far, 0))
        wall = bmesh.new()
        wall.faces.new([wall.verts.new(v) for v in ((far, 0, -2), (-far, 0, -2), (-far, 0, high), (far, 0, high))])
        p.body.solid("Grid", wall, place=place, shade=0.92, sheet=True)
        p.body.box("Face", (0, -0.6, 5), (2 * far, 1.2, 10), bevel=0, place=place, shade=0.9)
        if turn % 2 == 0:
            for x in (-42, 4):
                p.body.box("Face", (x, -1, 38), (40, 2.4, 50), bevel=0, place=place)
                for i in (-1, 1):
                    for low in (15.5, 39.5):
                        p.body.box("Daylight", (x + i * 9.3, -2, low + 11), (17, 1, 22), bevel=0, place=place)
                p.body.box("Face", (x, -3, 12.4), (44, 6, 1.6), bevel=0, place=place)
            p.body.lathe("Accent", [(13.2, 0.0), (13.2, 3.0), (19, 4.0), (19, 0.0)], sides=10, place=place @ Matrix.Translation((-12, -3.4, 0)) @ UP)
            for i in range(7):
                beam_end = Matrix.Translation((-12 + p.chance.uniform(-6, 6), -4 + p.chance.uniform(-2, 1), 22 + p.chance.uniform(0, 9)))
                leaf = bmesh.new()
                bmesh.ops.create_icosphere(leaf, subdivisions=1, radius=p.chance.uniform(2.4, 4.2))
                p.body.solid("LeafDark" if i % 2 else "Leaf", leaf, place=place @ beam_end, flat=True)
            continue
        for low in (16, 36, 56):
            p.body.box("Desk", (0, -4, low), (110, 8, 1.6), bevel=0, place=place)
            x = -52.0
            while x < 50:
                wide, tall = p.chance.uniform(2.0, 5.5), p.chance.uniform(9, 15.5)
                if p.chance.random() < 0.86:
                    p.body.box(p.chance.choice(("Accent", "Face", "Line", "Ink", "AccentDark", "Rubbery", "Paper")), (x + wide / 2, -3.6, low + 0.8 + tall / 2), (wide - 0.25, 6, tall), bevel=0, place=place)
                else:
                    wide += 7
                x += wide
