"""What belongs to a farm: the barn and the mill, hay, corn and machines."""

import math

import bmesh
from mathutils import Matrix, Vector

from boards import boards, frame, timbers
from piece import UP, lump, made_of, sky_in_glass
from tower import beam
from vehicles import wheel

# Half the barn's width and length, the height of its eaves, and its roof's outline from there to the ridge.
BARN_WIDE, BARN_LONG, EAVES = 5.0, 6.0, 5.4
ROOF = [(5.0, 5.4), (3.3, 7.5), (0.0, 8.8)]
# The roof itself reaches over the walls.
SLOPES = [(5.35, 4.97), *ROOF[1:]]
LOFT = 3.05


@made_of("Wood", room=2.6)
def barn(p):
    """Ten by twelve metres with doors on all four sides. The loft over its +Y half is reached from within at x -3.8, and from
    outside through the door at x -2.75; both want stairs of their own."""
    def gable(u):
        u = abs(u)
        for (x0, z0), (x1, z1) in zip(ROOF, ROOF[1:]):
            if u >= x1:
                return z1 + (z0 - z1) * (u - x1) / (x0 - x1) - 0.06
        return ROOF[-1][1]

    front = [(-1.5, 1.5, 0, 3.0)]
    # The loft's floor lies over the back door and its frame.
    back = [(1.0, 4.0, 0, 2.78), (-3.5, -2.0, LOFT, 5.3)]
    east = [(-3.0, -1.5, 0, 2.5), (-5.0, -4.0, 1.1, 2.2), (2.0, 4.0, LOFT + 1.1, 5.2)]
    west = [(-5.5, -4.0, 0, 2.5), (1.0, 2.5, 1.1, 2.2)]
    boards(p, "Teal", "x", -BARN_LONG, -BARN_WIDE, BARN_WIDE, gable, front, inside="Plank")
    boards(p, "Teal", "x", BARN_LONG, -BARN_WIDE, BARN_WIDE, gable, back, inside="Plank")
    boards(p, "Teal", "y", BARN_WIDE, -BARN_LONG, BARN_LONG, EAVES, east, inside="Plank")
    boards(p, "Teal", "y", -BARN_WIDE, -BARN_LONG, BARN_LONG, EAVES, west, inside="Plank")
    for along, at, openings in (("x", -BARN_LONG, front), ("x", BARN_LONG, back), ("y", BARN_WIDE, east), ("y", -BARN_WIDE, west)):
        for opening in openings:
            frame(p, "Trim", along, at, *opening, stops=True)
    timbers(p, "Wood", "x", -BARN_LONG, -4.9, 4.9, gable, front, (-3.3, 3.3), (1.0, 2.6, 4.1, 5.6))
    timbers(p, "Wood", "x", BARN_LONG, -4.9, 4.9, gable, back, (-1.2, 0.5), (1.0, 2.6, 4.1, 5.6))
    timbers(p, "Wood", "y", BARN_WIDE, -5.9, 5.9, EAVES, east, (-3.5, -0.2, 3.0), (0.9, 2.75, 4.0))
    timbers(p, "Wood", "y", -BARN_WIDE, -5.9, 5.9, EAVES, west, (-3.0, 0.1, 3.0), (0.9, 2.75, 4.0))
    _tools(p)
    for x in (-1, 1):
        for y in (-1, 1):
            # They end below the roof, which is lower at their outer edge.
            centre, size = (x * BARN_WIDE, y * BARN_LONG, EAVES / 2 - 0.1), (0.34, 0.34, EAVES - 0.2)
            p.body.box("Trim", centre, size, bevel=0.03)
            p.block(centre, size, is_walked=True)
    # A shut hatch under each gable, with the cross that barns wear.
    for y, side in ((-BARN_LONG, -1), (BARN_LONG, 1)):
        at = 0 if side < 0 else 1.6
        if side < 0:
            p.body.box("Trim", (at, y + side * 0.11, 5.2), (2.3, 0.06, 2.0), bevel=0.012)
            p.body.box("TealDark", (at, y + side * 0.14, 5.2), (2.0, 0.06, 1.7), bevel=0)
            for turn in (-40.4, 40.4):
                place = Matrix.Translation((at, y + side * 0.18, 5.2)) @ Matrix.Rotation(math.radians(turn), 4, "Y")
                p.body.box("Trim", (0, 0, 0), (2.5, 0.04, 0.14), bevel=0, place=place)
        p.body.band("Trim", [(-u, v + 0.02) for u, v in SLOPES] + [(u, v + 0.02) for u, v in reversed(SLOPES[:-1])], 0.26, 0.07, bevel=0.015,
                    place=Matrix.Translation((0, y + side * 0.42, 0)) @ Matrix.Rotation(math.radians(-90), 4, "Z"))
    # The big doors stand open against the wall.
    for x in (-2.42, 2.42):
        _leaf(p, x, -BARN_LONG - 0.17)
    _roof(p)
    # The loft, what carries it, and a rail at its edge.
    wide = (BARN_LONG - 0.1) / 12
    for i in range(12):
        p.body.box("Wood", (0, (i + 0.5) * wide, LOFT - 0.05), (2 * BARN_WIDE - 0.2, wide, 0.10), bevel=0, shade=0.92 + 0.08 * (i % 2))
    p.block((0, 3.0, LOFT - 0.1), (2 * BARN_WIDE, 6.0, 0.2))
    for y in (0.12, 3.0):
        p.body.box("WoodDark", (0, y, LOFT - 0.22), (2 * BARN_WIDE - 0.2, 0.2, 0.24), bevel=0.02)
        for x in (-2.3, 2.3):
            p.body.box("WoodDark", (x, y, (LOFT - 0.3) / 2), (0.24, 0.24, LOFT - 0.3), bevel=0.025)
            p.block((x, y, LOFT / 2), (0.24, 0.24, LOFT - 0.1))
    for i in range(3):
        p.body.box("Wood", (1.1, 0.08, LOFT + 0.22 + i * 0.38), (7.6, 0.07, 0.24), bevel=0.012, shade=0.94 + 0.06 * (i % 2))
    for x in (-2.6, 0.0, 2.4, 4.7):
        p.body.box("WoodDark", (x, 0.16, LOFT + 0.55), (0.12, 0.10, 1.1), bevel=0.012)
    p.block((1.1, 0.08, LOFT + 0.55), (7.6, 0.10, 1.1))
    for y in (-3.0, 0.1, 3.0):
        for side in (-1, 1):
            rafters = [(side * max(0, x - 0.08), y, z - 0.15) for x, z in ROOF]
            for a, b in zip(rafters, rafters[1:]):
                beam(p, "WoodDark", a, b, 0.08)
        beam(p, "WoodDark", (-4.9, y, EAVES - 0.1), (4.9, y, EAVES - 0.1), 0.08)


def _tools(p):
    """What hangs on the barn's walls, too flat to stand in anybody's way."""
    def peg(place, z):
        p.body.box("Wood", (0, -0.07, z), (0.14, 0.2, 0.03), bevel=0, place=place)

    def fork(place):
        p.body.box("WoodDark", (0, 0, 0), (0.05, 0.05, 1.2), bevel=0, place=place)
        p.body.box("Iron", (0, 0, 0.6), (0.30, 0.04, 0.04), bevel=0, place=place)
        for x in (-0.13, 0.0, 0.13):
            p.body.box("Iron", (x, 0, 0.76), (0.03, 0.03, 0.34), bevel=0, place=place)
        peg(place, 0.565)

    def rake(place):
        p.body.box("WoodDark", (0, 0, 0), (0.05, 0.05, 1.35), bevel=0, place=place)
        p.body.box("Teal", (0, 0, 0.66), (0.5, 0.06, 0.07), bevel=0, place=place)
        for i in range(6):
            p.body.box("Iron", (-0.2 + i * 0.08, -0.04, 0.66), (0.018, 0.10, 0.018), bevel=0, place=place)
        peg(place, 0.61)

    def hoop(mat, place, radius, thick, half, shade=1.0):
        circle = [(math.cos(i * math.tau / 14) * radius, math.sin(i * math.tau / 14) * radius) for i in range(14)]
        p.body.band(mat, circle, thick, half, bevel=0, closed=True, shade=shade, place=place @ Matrix.Rotation(math.pi / 2, 4, "Z"))

    def rope(place):
        for i in range(3):
            hoop("Rope", place @ Matrix.Translation((0.012 * i, 0.035 * (1 - i), -0.025 * i)), 0.19, 0.035, 0.018, 0.9 + 0.08 * i)
        peg(place, 0.14)

    def hung(x, y, z, turn, lean=0):
        return Matrix.Translation((x, y, z)) @ Matrix.Rotation(math.radians(turn), 4, "Z") @ Matrix.Rotation(math.radians(lean), 4, "Y")

    for make, place in ((fork, hung(4.76, 0.55, 1.75, 90, 4)), (rake, hung(4.76, 1.25, 1.75, 90, -5)), (rope, hung(4.74, -0.9, 1.9, 90)), (rope, hung(-4.74, -1.4, 1.9, -90)), (fork, hung(-4.76, -2.2, 1.8, -90, -4)),
                        (rake, hung(-3.0, 5.76, 1.8, 180, 3)), (fork, hung(-2.3, 5.76, 1.75, 180, -4)), (rope, hung(4.74, -1.6, 4.6, 90)), (fork, hung(-4.76, 4.6, 4.1, -90, 5)), (rake, hung(4.76, 1.3, 4.4, 90, 4))):
        make(place)
    # A wheel leans on the loft's wall below the ridge.
    wheel_at = hung(0.6, 5.75, 6.1, 180)
    hoop("WoodDark", wheel_at, 0.55, 0.09, 0.035)
    for i in range(4):
        p.body.box("Wood", (0, 0, 0), (1.04, 0.05, 0.06), bevel=0, place=wheel_at @ Matrix.Rotation(i * math.pi / 4, 4, "Y"))


@made_of(lifted=True)
def barn_light(p):
    """The evening sun through the barn's western openings, seen in its dust. Belongs where the barn stands."""
    ray = Vector((0.807, 0.428, -0.407))
    for corners in ([(-4.9, y, z) for y, z in ((-5.5, 0.4), (-4.0, 0.4), (-4.0, 2.45), (-5.5, 2.45))], [(-4.9, y, z) for y, z in ((1.0, 1.15), (2.5, 1.15), (2.5, 2.15), (1.0, 2.15))],
                    [(x, -5.9, z) for x, z in ((1.5, 0.5), (-1.5, 0.5), (-1.5, 2.95), (1.5, 2.95))]):
        beam_of_light = bmesh.new()
        near = [beam_of_light.verts.new(c) for c in corners]
        far = [beam_of_light.verts.new(Vector(c) + ray * (c[2] - 0.03) / 0.407) for c in corners]
        for i in range(4):
            beam_of_light.faces.new((near[i - 1], near[i], far[i], far[i - 1]))
        beam_of_light.faces.new(near)
        beam_of_light.faces.new(far[::-1])
        p.body.solid("Sunbeam", beam_of_light)


def _leaf(p, x, y):
    p.body.box("Teal", (x, y, 1.48), (1.5, 0.08, 2.9), bevel=0.01, shade=0.9)
    for z in (0.12, 2.84):
        p.body.box("Trim", (x, y - 0.05, z), (1.5, 0.05, 0.16), bevel=0)
    for turn in (-62.5, 62.5):
        p.body.box("Trim", (0, 0, 0), (2.9, 0.04, 0.13), bevel=0, place=Matrix.Translation((x, y - 0.05, 1.48)) @ Matrix.Rotation(math.radians(turn), 4, "Y"))


def _roof(p):
    length = 2 * BARN_LONG + 1.0
    for side in (-1, 1):
        for (x0, z0), (x1, z1) in zip(SLOPES, SLOPES[1:]):
            run, slope = math.hypot(x0 - x1, z1 - z0), math.atan2(z1 - z0, x0 - x1)
            rows = round(run / 0.7)
            for row in range(rows):
                t = (row + 0.5) / rows
                place = Matrix.Translation((side * (x0 + (x1 - x0) * t), 0, z0 + (z1 - z0) * t + 0.08)) @ Matrix.Rotation(side * (slope - math.radians(5)), 4, "Y")
                # The boards end behind those that close the gable.
                p.body.box("Ochre", (0, 0, 0), (run / rows + 0.07, length - 0.14, 0.10), bevel=0.02, place=place, shade=0.90 + 0.12 * (row % 2))
            p.block((side * (x0 + x1) / 2, 0, (z0 + z1) / 2), (length, run, 0.16), turn=90, tilt=side * math.degrees(slope))
    p.body.box("Trim", (0, 0, ROOF[-1][1] + 0.12), (0.5, length, 0.14), bevel=0.03)


def wood_stairs(p):
    """Open treads between two cheeks: three metres up along +Y, over four."""
    steps, tread = 12, 1 / 3
    for i in range(steps):
        p.body.box("Wood", (0, -2 + (i + 0.5) * tread, i * 0.25 + 0.21), (1.62, tread + 0.02, 0.08), bevel=0.012, shade=0.92 + 0.09 * (i % 2))
    for side in (-1, 1):
        p.body.prism("WoodDark", [(-2.12, 0), (-1.84, 0), (2.0, 2.86), (2.0, 3.08), (-2.12, 0.02)], 0.05, bevel=0.01, x=side * 0.86)
        for y, z in ((-1.7, 0.25), (0.0, 1.5), (1.8, 2.9)):
            p.body.box("WoodDark", (side * 0.86, y, z + 0.45), (0.09, 0.09, 1.0), bevel=0.01)
        beam(p, "Wood", (side * 0.86, -1.8, 1.12), (side * 0.86, 1.95, 3.94), 0.05)
    p.ramp((-2.25, 0.0), (1.75, 3.0), 1.8)
    p.block((0, 1.875, 2.875), (1.8, 0.25, 0.25))


made_of("Wood")(WoodStairs12=wood_stairs)


@made_of("Stone")
def windmill(p):
    """The landmark of the farm. Its sails are a piece of their own; their hub sits at (0, 2.55, 9.1)."""
    p.body.lathe("Plinth", [(0.0, 0.0), (0.0, 2.75), (1.05, 2.68), (1.2, 2.55), (1.2, 0.0)], sides=8, place=UP, bevel=0.03)
    # Field stones show in its foot, and bricks where the wash has come off.
    for side in range(8):
        place = Matrix.Rotation(side * math.pi / 4, 4, "Z")
        for row in range(3):
            x, shift = -1.02, p.chance.uniform(0, 0.2)
            while x < 0.95 and side:
                wide = min(p.chance.uniform(0.36, 0.62) - shift, 1.02 - x)
                out = (2.75, 2.72, 2.69)[row] * math.cos(math.pi / 8)
                if wide > 0.2 and p.chance.random() < 0.72:
                    p.body.box("Plinth", (x + wide / 2, out, 0.19 + row * 0.34), (wide - 0.04, 0.07, 0.30), bevel=0.025, place=place, shade=p.chance.uniform(0.86, 1.12))
                x, shift = x + wide, 0
        for _ in range(2 if side else 0):
            u, v = p.chance.uniform(-0.7, 0.3), p.chance.uniform(1.4, 3.0)
            for row in range(p.chance.choice((2, 3))):
                for column in range(p.chance.choice((1, 2))):
                    low = v + row * 0.135
                    out = (2.5 - (low - 1.15) / 1.25 * 0.14) * math.cos(math.pi / 8)
                    p.body.box("Brick", (u + column * 0.31 + row % 2 * 0.15, out, low), (0.29, 0.04, 0.12), bevel=0, place=place, shade=p.chance.uniform(0.85, 1.05))
    for i in range(6):
        low, high = 1.15 + i * 1.25, 1.15 + (i + 1) * 1.25
        r0, r1 = 2.5 - i * 0.14, 2.5 - (i + 1) * 0.14
        p.body.lathe("Teal" if i == 5 else "Trim", [(low, 0.0), (low, r0), (high, r1), (high, 0.0)], sides=8, place=UP, shade=0.97 + 0.03 * (i % 2))
    p.body.lathe("Wood", [(3.55, 0.0), (3.55, 3.15), (3.70, 3.15), (3.70, 0.0)], sides=8, place=UP, bevel=0.02)
    for i in range(8):
        a, b = (i + 0.5) * math.tau / 8, (i + 1.5) * math.tau / 8
        p0, p1 = Vector((math.cos(a) * 3.05, math.sin(a) * 3.05, 0)), Vector((math.cos(b) * 3.05, math.sin(b) * 3.05, 0))
        beam(p, "WoodDark", (*p0.xy * 0.76, 2.7), (*p0.xy, 3.6), 0.06)
        beam(p, "WoodDark", (*p0.xy, 3.65), (*p0.xy, 4.55), 0.05)
        for z in (4.1, 4.55):
            beam(p, "Wood", (*p0.xy, z), (*p1.xy, z), 0.04)
    p.body.lathe("WoodDark", [(8.6, 0.0), (8.6, 2.05), (8.78, 2.05), (8.78, 0.0)], sides=8, place=UP, bevel=0.02)
    p.body.lathe("Teal", [(8.75, 0.0), (8.75, 1.85), (9.5, 1.75), (10.5, 1.05), (11.0, 0.0)], sides=8, place=UP, flat=True)
    p.body.lathe("Amber", [(10.9, 0.0), (10.9, 0.14), (11.25, 0.18), (11.6, 0.0)], sides=6, place=UP)
    beam(p, "WoodDark", (0, 0.5, 9.1), (0, 2.5, 9.1), 0.2)
    # A door, windows up the tower, and a step.
    p.body.box("Trim", (0, 2.38, 1.25), (1.5, 0.40, 2.5), bevel=0.03)
    p.body.box("TealDark", (0, 2.56, 1.15), (1.1, 0.10, 2.2), bevel=0.01)
    for i in range(4):
        p.body.box("Teal", (-0.39 + i * 0.26, 2.62, 1.12), (0.23, 0.04, 2.04), bevel=0.01)
    for side, z in ((0, 4.4), (2, 5.6), (4, 4.4), (6, 5.6), (0, 7.0)):
        r = (2.5 - (z - 1.15) / 1.25 * 0.14) * math.cos(math.pi / 8)
        place = Matrix.Rotation(side * math.pi / 4, 4, "Z") @ Matrix.Translation((0, r, z))
        p.body.box("Trim", (0, 0, 0), (0.84, 0.16, 1.14), bevel=0.02, place=place)
        p.body.box("Night", (0, 0.06, 0), (0.60, 0.10, 0.90), bevel=0, place=place)
        sky_in_glass(p, "Night", 0.60, 0.90, place @ Matrix.Translation((0, 0.114, 0)))
        p.body.box("Trim", (0, 0.08, 0), (0.06, 0.10, 0.90), bevel=0, place=place)
    for turn in range(4):
        p.block((0, 0, 4.3), (5.0, 2.1, 8.6), turn=turn * 45)


@made_of(lifted=True)
def sails(p):
    """Four sails around the origin, seen from +Y."""
    p.body.lathe("Amber", [(-0.12, 0.0), (-0.12, 0.34), (0.16, 0.30), (0.30, 0.0)], sides=6, bevel=0.02)
    for turn in range(4):
        place = Matrix.Rotation(turn * math.pi / 2 + 0.3, 4, "Y")
        p.body.box("WoodDark", (0, 0, 2.6), (0.16, 0.12, 5.2), bevel=0, place=place)
        for i in range(6):
            p.body.box("Teal" if i == 5 else "Cloth", (0.52, 0.03, 1.35 + i * 0.65), (0.86, 0.035, 0.62), bevel=0, place=place)
        p.body.box("WoodDark", (0.97, 0, 2.97), (0.07, 0.08, 4.0), bevel=0, place=place)


@made_of("Metal")
def silo(p):
    rings = []
    for i in range(7):
        rings += [(i * 1.0, 1.60), (i * 1.0 + 0.06, 1.66), (i * 1.0 + 0.14, 1.66), (i * 1.0 + 0.20, 1.60)]
    p.body.lathe("Chalk", [(0.0, 0.0), *rings, (7.0, 1.60), (7.0, 0.0)], sides=14, place=UP)
    p.body.lathe("Teal", [(6.95, 0.0), (6.95, 1.74), (7.15, 1.74), (7.9, 1.2), (8.3, 0.4), (8.35, 0.0)], sides=14, place=UP, bevel=0.02)
    for x in (-0.22, 0.22):
        p.body.box("Iron", (x, 1.72, 3.6), (0.05, 0.05, 6.8), bevel=0)
    for i in range(16):
        p.body.box("Iron", (0, 1.72, 0.5 + i * 0.42), (0.42, 0.035, 0.035), bevel=0)
    for turn in range(3):
        p.block((0, 0, 4.0), (3.1, 1.75, 8.0), turn=turn * 60)


@made_of("Earth")
def hay_bale(p):
    """A rolled bale, chest high."""
    p.body.lathe("Rope", [(-0.62, 0.0), (-0.60, 0.50), (-0.55, 0.55), (0.55, 0.55), (0.60, 0.50), (0.62, 0.0)], sides=14, place=Matrix.Translation((0, 0, 0.55)) @ Matrix.Rotation(math.radians(90), 4, "Z"), flat=True)
    for x in (-0.3, 0.3):
        p.body.lathe("Wood", [(x - 0.02, 0.0), (x - 0.02, 0.562), (x + 0.02, 0.562), (x + 0.02, 0.0)], sides=14, place=Matrix.Translation((0, 0, 0.55)) @ Matrix.Rotation(math.radians(-90), 4, "Z"))
    for side in (-1, 1):
        for r in (0.40, 0.22):
            p.body.lathe("Ochre", [(0.0, r - 0.05), (0.02, r), (0.0, r + 0.05)], sides=10, place=Matrix.Translation((side * 0.615, 0, 0.55)) @ Matrix.Rotation(math.radians(-90 * side), 4, "Z"))
    p.block((0, 0, 0.55), (1.24, 1.0, 1.1))


def _straw(p, centre, size, shade, depth):
    """A pressed bale: uneven, with stalks that lie on it or stick out. `depth` tells how far inside the stack a place is."""
    bale, stalks = bmesh.new(), bmesh.new()
    bmesh.ops.create_cube(bale, size=1)
    bmesh.ops.scale(bale, vec=size, verts=bale.verts)
    long = max(range(3), key=lambda axis: size[axis])
    for axis in range(3):
        for at in (-0.3, -0.1, 0.1, 0.3) if axis == long else (-0.17, 0.17):
            plane, normal = [0, 0, 0], [0, 0, 0]
            plane[axis], normal[axis] = at * size[axis], 1
            bmesh.ops.bisect_plane(bale, geom=bale.verts[:] + bale.edges[:] + bale.faces[:], plane_co=plane, plane_no=normal)
    for v in bale.verts:
        v.co *= 1 - 0.05 * sum(abs(c) > s * 0.49 for c, s in zip(v.co, size)) + 0.05
        v.co += Vector([p.chance.uniform(-0.014, 0.014) for _ in range(3)])
    bmesh.ops.triangulate(bale, faces=bale.faces[:])
    depths = {face: depth(Vector(centre) + face.calc_center_median()) for face in bale.faces}
    bmesh.ops.delete(bale, geom=[face for face in bale.faces if depths[face] > 0.3 and abs(face.normal.z) > 0.7], context="FACES")
    outside = [face for face in bale.faces if depths[face] < 0.08]
    for face in p.chance.sample(outside, 3):
        root, along = face.calc_center_median(), Vector([p.chance.uniform(-1, 1) for _ in range(3)]).normalized()
        tip, side = root + face.normal * 0.03 + along * 0.11, along.cross(face.normal) * 0.012
        for turn in (1, -1):
            stalks.faces.new([stalks.verts.new(v) for v in (root - side * turn, root + side * turn, tip)])
    # From edge to edge of a facet, so that none sinks into the next one.
    for face in outside:
        for _ in range(p.chance.choice((0, 1, 1))):
            corner, left, right = p.chance.choice([[face.verts[(i + k) % 3].co for k in range(3)] for i in range(3)])
            root, tip = corner.lerp(left, p.chance.uniform(0.3, 0.95)), corner.lerp(right, p.chance.uniform(0.3, 0.95))
            side = face.normal.cross(tip - root).normalized() * 0.006
            stalks.faces.new([stalks.verts.new(v + face.normal * 0.004) for v in (root - side, tip, root + side)])
    place = Matrix.Translation(centre)
    chance = p.chance
    p.body.solid("Rope", bale, shade=lambda at: shade * chance.uniform(0.86, 1.08), place=place, flat=True)
    p.body.solid("Rope", stalks, shade=lambda at: chance.choice((0.7, 0.78, 1.16, 1.24)), place=place, flat=True, sheet=True)


def _stack(layers):
    def make(p):
        for layer in range(layers):
            for i in range(2):
                for j in range(2):
                    # Every second layer lies across.
                    x, y = (i - 0.5) * 1.1, (j - 0.5) * 0.55
                    size = (1.08, 0.54, 0.54)
                    if layer % 2:
                        x, y, size = (i * 2 + j - 1.5) * 0.55, 0, (0.54, 1.08, 0.54)
                    centre = (x + p.chance.uniform(-0.02, 0.02), y + p.chance.uniform(-0.02, 0.02), layer * 0.55 + 0.275)
                    _straw(p, centre, size, p.chance.uniform(0.88, 1.06), lambda at: 9 if at.z < 0.04 else min(1.1 - abs(at.x), 0.55 - abs(at.y), layers * 0.55 - at.z))
                    for side in (-1, 1):
                        strap = (0.022, size[1] + 0.03, size[2] + 0.03) if not layer % 2 else (size[0] + 0.03, 0.022, size[2] + 0.03)
                        shift = (side * 0.3, 0, 0) if not layer % 2 else (0, side * 0.3, 0)
                        p.body.box("Wood", tuple(c + s for c, s in zip(centre, shift)), strap, bevel=0)
        p.block((0, 0, layers * 0.275), (2.2, 1.1, layers * 0.55))
    return make


made_of("Earth")(HayWall=_stack(2), HayStack=_stack(4))


@made_of("Earth", grows=True)
def corn(p):
    """Four metres of tall corn: the edge of a map, not a place to hide."""
    leaves, stalks, cobs = bmesh.new(), bmesh.new(), bmesh.new()
    for row in range(3):
        for i in range(9):
            x, y = -1.8 + i * 0.45 + p.chance.uniform(-0.12, 0.12), (row - 1) * 0.5 + p.chance.uniform(-0.1, 0.1)
            tall = p.chance.uniform(2.1, 2.75)
            foot = Vector((x, y, 0))
            for k in range(3):
                a = k * math.tau / 3
                b = a + math.tau / 3
                stalks.faces.new([stalks.verts.new(foot + Vector((math.cos(t) * r, math.sin(t) * r, z))) for t, r, z in ((a, 0.035, 0), (b, 0.035, 0), (b, 0.02, tall), (a, 0.02, tall))])
            for k in range(5):
                # Long and narrow, in a bow: two flat triangles would look like folded paper from near.
                a, low = k * 2.4 + x * 3, 0.35 + k * (tall - 0.8) / 5
                out, side = Vector((math.cos(a), math.sin(a), 0)), Vector((-math.sin(a), math.cos(a), 0))
                bow = [(foot + out * far + Vector((0, 0, low + rise)), side * wide) for far, rise, wide in ((0.02, 0, 0), (0.17, 0.34, 0.06), (0.42, 0.42, 0.065), (0.72, 0.12, 0))]
                for order in (1, -1):
                    for (near, wide), (far, wider) in zip(bow, bow[1:]):
                        ring = [near - wide, far - wider, far + wider, near + wide]
                        leaves.faces.new([leaves.verts.new(v) for i, v in enumerate(ring) if ring.index(v) == i][::order])
            if row == 1 or i % 2:
                top = foot + Vector((0, 0, tall))
                for k in range(3):
                    a, b = k * math.tau / 3, (k + 1) * math.tau / 3
                    cobs.faces.new([cobs.verts.new(v) for v in (top + Vector((math.cos(a), math.sin(a), -1)) * 0.06, top + Vector((math.cos(b), math.sin(b), -1)) * 0.06, top + Vector((0, 0, 0.32)))])
    # The field goes on behind these rows: tips and shade, which end where the neighbour's begin.
    for y, low in ((0.78, 1.35), (1.15, 1.75)):
        depth, across = bmesh.new(), [-2 + i * 0.25 for i in range(17)]
        tops = [low if abs(x) == 2 else low + p.chance.uniform(0.25, 0.65) * (i % 2) - 0.1 for i, x in enumerate(across)]
        for order in (1, -1):
            feet = [depth.verts.new((x, y, 0)) for x in across]
            tips = [depth.verts.new((x + p.chance.uniform(-0.05, 0.05) * (abs(x) < 2), y, z)) for x, z in zip(across, tops)]
            for i in range(len(across) - 1):
                depth.faces.new((feet[i], feet[i + 1], tips[i + 1], tips[i])[::order])
        p.body.solid("LeafDark", depth, shade=lambda at: p.chance.uniform(0.62, 0.8), flat=True, sheet=True)
    p.body.solid("Leaf", leaves, shade=lambda at: 0.72 + 0.16 * at.z, flat=True, sheet=True)
    p.body.solid("LeafDark", stalks, flat=True, sheet=True)
    p.body.solid("Rope", cobs, flat=True, sheet=True)
    p.block((0, 0, 1.5), (4.0, 1.0, 3.0))


@made_of("Metal")
def tractor(p):
    """Its nose to +Y: chest high ahead, full height at the cab."""
    p.body.loft("Teal", [(-0.1, 0.36, 0.62, 1.22, 0.05, 0.08), (1.45, 0.33, 0.66, 1.16, 0.05, 0.10), (1.62, 0.30, 0.70, 1.08, 0.05, 0.08)], bevel=0.02)
    p.body.box("Iron", (0, 1.63, 0.90), (0.46, 0.06, 0.34), bevel=0.015)
    p.body.box("Iron", (0, 0.5, 0.52), (0.42, 2.4, 0.24), bevel=0.03)
    for x in (-1, 1):
        p.body.box("Lamp", (x * 0.22, 1.665, 0.98), (0.13, 0.05, 0.11), bevel=0.015)
        wheel(p, x * 0.78, -0.75, 0.72, 0.22)
        wheel(p, x * 0.62, 1.05, 0.42, 0.14)
        p.body.band("Teal", [(-1.55, 0.95), (-1.35, 1.38), (-0.75, 1.58), (-0.2, 1.38), (0.02, 1.0)], 0.06, 0.20, bevel=0.012, x=x * 0.72)
        for y in (-1.10, -0.05):
            beam(p, "TealDark", (x * 0.50, y, 1.0), (x * 0.48, y + 0.06, 2.22), 0.04)
        p.body.box("Night", (x * 0.49, -0.56, 1.78), (0.03, 0.94, 0.78), bevel=0)
        sky_in_glass(p, "Night", 0.94, 0.78, Matrix.Translation((x * 0.509, -0.56, 1.78)) @ Matrix.Rotation(-x * math.pi / 2, 4, "Z"))
    for y, turn in ((-1.07, math.pi), (0.0, 0)):
        p.body.box("Night", (0, y, 1.78), (0.92, 0.03, 0.78), bevel=0)
        sky_in_glass(p, "Night", 0.92, 0.78, Matrix.Translation((0, y, 1.78)) @ Matrix.Rotation(turn, 4, "Z") @ Matrix.Translation((0, 0.019, 0)))
    p.body.box("Teal", (0, -0.54, 1.18), (1.0, 1.12, 0.40), bevel=0.02)
    p.body.box("Trim", (0, -0.52, 2.28), (1.24, 1.36, 0.12), bevel=0.035)
    p.body.lathe("Iron", [(1.15, 0.0), (1.15, 0.05), (1.85, 0.04), (1.95, 0.06), (1.95, 0.0)], sides=8, place=Matrix.Translation((0.16, 1.1, 0)) @ UP)
    p.block((0, 0.9, 0.62), (1.5, 1.5, 1.24))
    p.block((0, -0.7, 1.17), (1.9, 1.7, 2.34))


@made_of("Wood")
def log_pile(p):
    """Split for the winter, chest high."""
    for row in range(4):
        for i in range(7 - row % 2):
            x, z = (i - (6 - row % 2) / 2) * 0.29, 0.145 + row * 0.262
            place = Matrix.Translation((x, 0, z))
            p.body.lathe("WoodDark", [(-0.5, 0.0), (-0.5, 0.145), (0.5, 0.145), (0.5, 0.0)], sides=7, place=place, shade=p.chance.uniform(0.85, 1.1))
            for side in (-1, 1):
                p.body.lathe("Rope", [(side * 0.495, 0.0), (side * 0.495, 0.115), (side * 0.51, 0.115), (side * 0.51, 0.0)], sides=7, place=place, shade=p.chance.uniform(0.9, 1.05))
    for x in (-1.08, 1.08):
        for y in (-0.36, 0.36):
            p.body.box("Wood", (x, y, 0.56), (0.08, 0.08, 1.12), bevel=0.01)
    p.block((0, 0, 0.55), (2.2, 1.0, 1.1))


@made_of("Wood")
def scarecrow(p):
    p.body.box("WoodDark", (0, 0, 0.9), (0.08, 0.08, 1.8), bevel=0.01)
    p.body.box("WoodDark", (0, 0, 1.32), (1.6, 0.06, 0.06), bevel=0.01)
    p.body.loft("Teal", [(-0.10, 0.30, 0.72, 1.42, 0.04, 0.08), (0.10, 0.30, 0.72, 1.42, 0.04, 0.08)], bevel=0.02)
    for x in (-1, 1):
        p.body.box("Teal", (x * 0.50, 0, 1.31), (0.48, 0.15, 0.17), bevel=0.03)
        for i in range(3):
            p.body.box("Rope", (x * 0.80, (i - 1) * 0.04, 1.31 + (i - 1) * 0.04), (0.18, 0.03, 0.03), bevel=0)
    lump(p, "Cloth", (0, 0, 1.62), 0.17, detail=1, rough=0.04)
    p.body.lathe("Ochre", [(1.70, 0.0), (1.70, 0.36), (1.73, 0.36), (1.76, 0.19), (1.98, 0.12), (2.0, 0.0)], sides=9, place=UP)
    p.block((0, 0, 0.9), (0.3, 0.2, 1.8))


@made_of("Earth")
def pumpkins(p):
    for x, y, r in ((0, 0, 0.30), (0.52, 0.18, 0.24), (-0.42, 0.26, 0.22), (0.16, 0.52, 0.19)):
        for k in range(7):
            a = k * math.tau / 7
            lump(p, "Pumpkin", (x + math.cos(a) * r * 0.42, y + math.sin(a) * r * 0.42, r * 0.72), r * 0.62, squash=1.15, detail=1, rough=0.02, shade=0.95 + 0.08 * (k % 2))
        p.body.box("LeafDark", (x, y, r * 1.45), (0.05, 0.05, 0.16), bevel=0)
    p.block((0.05, 0.2, 0.22), (1.2, 0.8, 0.44))


@made_of("Wood")
def shed(p):
    """For tools: full cover, three metres wide. Its door looks along +Y."""
    for y in (-1.1, 1.1):
        boards(p, "Teal", "x", y, -1.5, 1.5, lambda u: 2.35 + (1.5 - abs(u)) * 0.55, step=0.375, thick=0.10, solid=False)
    for x in (-1.5, 1.5):
        boards(p, "Teal", "y", x, -1.1, 1.1, 2.35, step=0.44, thick=0.10, solid=False)
    for x in (-1, 1):
        for y in (-1, 1):
            p.body.box("Trim", (x * 1.5, y * 1.1, 1.18), (0.16, 0.16, 2.36), bevel=0.015)
        for row in range(3):
            t, slope = (row + 0.5) / 3, math.atan(0.55)
            place = Matrix.Translation((x * (1.8 - 1.8 * t), 0, 2.24 + 0.99 * t)) @ Matrix.Rotation(x * (slope - 0.08), 4, "Y")
            p.body.box("Ochre", (0, 0, 0), (0.74, 2.7, 0.07), bevel=0.012, place=place, shade=0.9 + 0.1 * (row % 2))
    p.body.box("Trim", (0, 0, 3.25), (0.26, 2.7, 0.08), bevel=0.015)
    frame(p, "Trim", "x", 1.12, -0.95, 0.05, 0, 2.0, wide=0.10, thick=0.14)
    p.body.box("TealDark", (-0.45, 1.14, 1.0), (1.0, 0.08, 2.0), bevel=0)
    for z in (0.34, 1.66):
        p.body.box("Teal", (-0.45, 1.19, z), (0.92, 0.03, 0.15), bevel=0.006)
    p.body.box("Teal", (0, 0, 0), (1.42, 0.028, 0.13), bevel=0.006, place=Matrix.Translation((-0.45, 1.188, 1.0)) @ Matrix.Rotation(math.radians(-56), 4, "Y"))
    p.body.box("Amber", (-0.08, 1.22, 1.0), (0.05, 0.06, 0.14), bevel=0)
    frame(p, "Trim", "x", 1.12, 0.45, 1.05, 1.2, 1.8, wide=0.08, thick=0.14)
    p.body.box("Night", (0.75, 1.14, 1.5), (0.6, 0.08, 0.6), bevel=0)
    sky_in_glass(p, "Night", 0.6, 0.6, Matrix.Translation((0.75, 1.184, 1.5)))
    for size in ((0.045, 0.03, 0.6), (0.6, 0.03, 0.045)):
        p.body.box("Trim", (0.75, 1.195, 1.5), size, bevel=0)
    p.block((0, 0, 1.4), (3.1, 2.3, 2.8))
    p.block((0, 0, 3.0), (1.2, 2.7, 0.4))
