"""What moves on the desk around a plan, each map its own: large, far behind the game, and never in its way."""

import math

import bmesh
from mathutils import Matrix, Vector

from piece import UP, made_of
from tower import beam

# Of the balls: between two of them, from the bars that they hang on, and from the middle to each bar. They hang high enough to be seen over walls.
APART, DROP, DEEP, BOOKS = 4.4, 17.0, 6.5, 8.4


def _ball(p, x, z):
    """Hangs on two threads from the height `z`."""
    for side in (-1, 1):
        beam(p, "Line", (x, side * DEEP, z), (x, 0, z - DROP), 0.07)
    ball = bmesh.new()
    bmesh.ops.create_uvsphere(ball, u_segments=16, v_segments=10, radius=APART / 2)
    p.body.solid("Line", ball, place=Matrix.Translation((x, 0, z - DROP)))
    p.body.lathe("Accent", [(1.9, 0.0), (1.9, 0.55), (2.4, 0.4), (2.4, 0.0)], sides=8, place=Matrix.Translation((x, 0, z - DROP)) @ UP)


@made_of()
def cradle(p):
    """Five balls in a row, of which the outer two swing: those are pieces of their own."""
    high, wide = BOOKS + DROP + 4.4, 14.5
    for i, (mat, turn) in enumerate((("Line", 3), ("AccentDark", -4), ("Rubbery", 2))):
        book, middle = Matrix.Rotation(math.radians(turn), 4, "Z"), (i + 0.5) * BOOKS / 3
        p.body.box("Face", (0, 0, middle), (2 * wide + 6, 2 * DEEP + 7, 2.2), bevel=0, place=book)
        for z in (middle - 1.2, middle + 1.2):
            p.body.box(mat, (0, 0, z), (2 * wide + 7, 2 * DEEP + 8, 0.4), bevel=0.05, place=book)
        p.body.box(mat, (0, -DEEP - 3.9, middle), (2 * wide + 7, 0.5, 2.6), bevel=0.05, place=book)
    p.body.box("Accent", (0, 0, BOOKS + 0.7), (2 * wide + 3, 2 * DEEP + 4, 1.4), bevel=0.25)
    for y in (-DEEP, DEEP):
        beam(p, "Ink", (-wide, y, high), (wide, y, high), 0.34)
        for x in (-wide, wide):
            beam(p, "Ink", (x, y, BOOKS + 1.0), (x, y, high + 0.34), 0.34)
    for i in (-1, 0, 1):
        _ball(p, i * APART, high)


@made_of(lifted=True)
def cradle_ball(p):
    """One that swings about its own origin."""
    _ball(p, 0, 0)


def _sheet(p, mat, place, *corners, shade=1.0):
    """Folded paper, seen from both sides."""
    paper = bmesh.new()
    for ring in (corners, corners[::-1]):
        paper.faces.new([paper.verts.new(v) for v in ring])
    p.body.solid(mat, paper, place=place, flat=True, sheet=True, shade=shade)


def _crane(p, mat, place):
    """Folded of one sheet, and flies along +Y."""
    for side in (-1, 1):
        hip = (side * 0.26, 0, 0.08)
        _sheet(p, mat, place, (0, 0.62, 0.12), (0, -0.62, 0.12), (side * 2.1, -0.25, 0.78), shade=1.0 if side > 0 else 0.93)
        _sheet(p, mat, place, (0, 0.75, 0), hip, (0, 0, -0.5), shade=0.86)
        _sheet(p, mat, place, (0, -0.75, 0), hip, (0, 0, -0.5), shade=0.8)
        _sheet(p, mat, place, (side * 0.14, 0.4, 0), (0, 0.62, -0.1), (0, 1.5, 1.15), shade=0.95)
        _sheet(p, mat, place, (side * 0.14, -0.4, 0), (0, -0.62, -0.1), (0, -1.75, 0.95), shade=0.9)
        _sheet(p, mat, place, (0, 1.5, 1.15), (side * 0.07, 1.36, 0.92), (0, 1.98, 0.82), shade=0.88)


@made_of(lifted=True)
def cranes(p):
    """Hang from the ceiling, far above the origin, and turn about it."""
    beam(p, "Line", (0, 0, 22), (0, 0, 60), 0.09)
    for turn, reach, high in ((0, 13.5, 22.0), (70, 10.0, 19.0)):
        arm = Vector((math.cos(math.radians(turn)), math.sin(math.radians(turn)), 0)) * reach
        beam(p, "AccentDark", tuple(-arm + Vector((0, 0, high))), tuple(arm + Vector((0, 0, high))), 0.22)
    beam(p, "Line", (0, 0, 11), (0, 0, 22), 0.09)
    for turn, reach, bar, low, size, mat in ((0, 13.2, 22, 12.5, 2.5, "Accent"), (180, 13.2, 22, 15.5, 2.3, "Line"), (70, 9.7, 19, 8.5, 2.2, "Line"),
                                             (250, 9.7, 19, 11.0, 2.6, "Accent"), (0, 0, 19, 15.0, 2.0, "Face"), (0, 6.4, 22, 17.5, 1.6, "Rubbery"), (180, 6.4, 22, 9.5, 1.9, "Rubbery")):
        a = math.radians(turn)
        x, y = math.cos(a) * reach, math.sin(a) * reach
        if reach:
            beam(p, "Line", (x, y, low), (x, y, bar), 0.07)
        _crane(p, mat, Matrix.Translation((x, y, low)) @ Matrix.Rotation(a, 4, "Z") @ Matrix.Rotation(math.radians(-8), 4, "Y") @ Matrix.Scale(size, 4))


# How far from the middle the plane flies.
REACH = 27.0


@made_of(lifted=True)
def plane(p):
    """A model of sticks and paper on a thread. It flies around the origin, leaning inwards; its propeller is a piece of its own."""
    beam(p, "Line", (REACH, 0, 0.6), (0, 0, 46), 0.06)
    place = Matrix.Translation((REACH, 0, 0)) @ Matrix.Rotation(math.radians(-14), 4, "Y")
    p.body.loft("Shaving", [(-6.0, 0.16, 0.1, 0.6, 0.02, 0.02), (-1.0, 0.55, -0.5, 0.75, 0.12, 0.12), (2.6, 0.62, -0.6, 0.75, 0.14, 0.14), (3.6, 0.5, -0.45, 0.55, 0.14, 0.14)], bevel=0, place=place)
    p.body.loft("Accent", [(3.55, 0.52, -0.47, 0.57, 0.14, 0.14), (4.2, 0.3, -0.25, 0.35, 0.1, 0.1)], bevel=0, place=place)
    p.body.box("Ink", (0, 1.0, 0.86), (0.7, 1.5, 0.4), bevel=0.1, place=place)
    for side in (-1, 1):
        # Rises towards its tip, as the wings of models do.
        wing = place @ Matrix.Translation((0, 1.0, 0.62)) @ Matrix.Rotation(math.radians(-side * 6), 4, "Y")
        p.body.box("Face", (side * 3.3, 0, 0), (6.6, 2.1, 0.14), bevel=0, place=wing)
        p.body.box("Accent", (side * 6.2, 0, 0), (1.2, 2.14, 0.18), bevel=0, place=wing)
        p.body.box("Shaving", (side * 3.3, 1.05, 0), (6.7, 0.16, 0.24), bevel=0, place=wing)
        for i in range(5):
            p.body.box("Shaving", (side * (0.9 + i * 1.1), 0, 0), (0.1, 2.12, 0.2), bevel=0, place=wing)
        p.body.box("Face", (side * 1.25, -5.3, 0.45), (2.5, 1.2, 0.1), bevel=0, place=place)
        beam_from, beam_to = place @ Vector((side * 0.4, 1.8, -0.5)), place @ Vector((side * 1.1, 2.1, -1.5))
        beam(p, "Ink", tuple(beam_from), tuple(beam_to), 0.07)
        p.body.lathe("Ink", [(-0.14, 0.0), (-0.14, 0.42), (0.14, 0.42), (0.14, 0.0)], sides=12, place=Matrix.Translation(beam_to) @ Matrix.Rotation(math.radians(90), 4, "Z"))
    p.body.prism("Accent", [(-6.1, 0.4), (-4.7, 0.4), (-5.4, 2.2), (-6.1, 2.2)], 0.06, bevel=0, place=place)


@made_of(lifted=True)
def propeller(p):
    """Turns about the way that it flies."""
    p.body.lathe("Ink", [(-0.2, 0.0), (-0.2, 0.22), (0.3, 0.12), (0.3, 0.0)], sides=8)
    for turn in (0, 180):
        blade = Matrix.Rotation(math.radians(turn), 4, "Y") @ Matrix.Translation((0, 0, 1.0)) @ Matrix.Rotation(math.radians(24), 4, "Z")
        p.body.box("Shaving", (0, 0, 0), (0.36, 0.08, 2.0), bevel=0, place=blade)
