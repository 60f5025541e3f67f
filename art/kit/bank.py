"""Marble, brass and what they guard."""

import math

from mathutils import Matrix, Vector

from piece import FACE, UP, bush, joints, lump, made_of
from tower import beam

HIGH = 5.0


def _storey(p, spans):
    """Four metres of facade: blocks of stone between plinth and cornice. Spans are (left, right, low, high) of solid wall."""
    for left, right, low, high in spans:
        p.body.box("Plaster", ((left + right) / 2, 0, (low + high) / 2), (right - left, 0.36, high - low), bevel=0)
        p.block(((left + right) / 2, 0, (low + high) / 2), (right - left, 0.4, high - low))
    p.body.grid(1.0)
    for left, right, low, high in spans:
        for side in (-1, 1):
            joints(p, "Plaster", side * 0.18, left, right, max(low, 0.6), min(high, 4.6), wide=1.0, bond=0.5)
        if low == 0:
            p.course("Teal", ((left + right) / 2, 0, 0.28), (right - left, 0.50, 0.56))
            p.body.box("Amber", ((left + right) / 2, 0, 0.60), (right - left, 0.44, 0.07), bevel=0)
    # Half a pilaster at each end, up to where the neighbour's begins: what overlapped would flicker.
    for side in (-1, 1):
        p.course("Trim", (side * 1.82, 0, 2.5), (0.36, 0.52, 3.9), 0.025, (side,))
        p.course("Trim", (side * 1.795, 0, 0.32), (0.41, 0.62, 0.64), 0.025, (side,))
        p.course("Amber", (side * 1.80, 0, 4.42), (0.40, 0.58, 0.12), 0.015, (side,))
    p.course("Trim", (0, 0, 4.72), (4.0, 0.60, 0.30))
    p.course("Trim", (0, 0, 4.93), (4.0, 0.84, 0.14))
    p.course("Teal", (0, 0, 5.07), (4.0, 0.50, 0.14), 0.02)


@made_of("Stone")
def bank_wall(p):
    _storey(p, [(-2, 2, 0, HIGH)])
    for side in (-1, 1):
        y = side * 0.19
        p.body.box("Trim", (0, y, 2.55), (1.9, 0.10, 2.9), bevel=0.02)
        p.body.box("Pane", (0, y + side * 0.03, 2.55), (1.6, 0.08, 2.6), bevel=0)
        for x in (-0.27, 0.27):
            p.body.box("Amber", (x, y + side * 0.05, 2.55), (0.05, 0.08, 2.6), bevel=0)
        for z in (1.9, 3.1):
            p.body.box("Amber", (0, y + side * 0.05, z), (1.6, 0.08, 0.05), bevel=0)


@made_of("Stone")
def bank_window(p):
    """Open above the height of cover."""
    _storey(p, [(-2, -0.8, 0, HIGH), (0.8, 2, 0, HIGH), (-0.8, 0.8, 0, 1.1), (-0.8, 0.8, 2.6, HIGH)])
    p.body.box("Amber", (0, 0, 1.12), (1.8, 0.56, 0.08), bevel=0.015)
    p.body.box("Trim", (0, 0, 2.68), (1.8, 0.50, 0.18), bevel=0.02)


@made_of("Stone")
def bank_door(p):
    _storey(p, [(-2, -1.25, 0, HIGH), (1.25, 2, 0, HIGH), (-1.25, 1.25, 3.2, HIGH)])
    # No thicker than the colliders: what stood out would hide somebody whom a shot along the wall meets.
    for x in (-1.305, 1.305):
        p.body.box("Amber", (x, 0, 1.6), (0.134, 0.40, 3.2), bevel=0.015)
    p.body.box("Amber", (0, 0, 3.26), (2.8, 0.58, 0.16), bevel=0.025)
    p.face("Teal", [(-0.3, 3.30), (0.3, 3.30), (0.38, 3.95), (-0.38, 3.95)], 0.30, bevel=0.03)


@made_of("Stone")
def bank_corner(p):
    p.body.box("Trim", (0, 0, 2.3), (0.80, 0.80, 4.6), bevel=0.04)
    p.body.box("Teal", (0, 0, 0.3), (0.92, 0.92, 0.6), bevel=0.04)
    p.body.box("Amber", (0, 0, 4.42), (0.88, 0.88, 0.14), bevel=0.02)
    p.body.box("Trim", (0, 0, 4.82), (1.0, 1.0, 0.44), bevel=0.04)
    p.body.box("Teal", (0, 0, 5.1), (0.84, 0.84, 0.20), bevel=0.03)
    p.block((0, 0, 2.5), (0.9, 0.9, 5.0))


@made_of("Stone")
def column(p):
    p.body.box("Trim", (0, 0, 0.14), (1.2, 1.2, 0.28), bevel=0.03)
    p.body.lathe("Amber", [(0.26, 0.0), (0.26, 0.52), (0.40, 0.52), (0.40, 0.0)], sides=12, place=UP, bevel=0.02)
    p.body.lathe("Trim", [(0.38, 0.0), (0.38, 0.44), (2.4, 0.43), (4.5, 0.37), (4.5, 0.0)], sides=12, place=UP, flat=True)
    p.body.lathe("Amber", [(4.48, 0.0), (4.48, 0.42), (4.62, 0.52), (4.72, 0.52), (4.72, 0.0)], sides=12, place=UP)
    p.body.box("Trim", (0, 0, 4.86), (1.16, 1.16, 0.28), bevel=0.03)
    p.block((0, 0, 2.5), (0.84, 0.84, 5.0))
    p.block((0, 0, 0.14), (1.2, 1.2, 0.28))


@made_of("Stone", lifted=True)
def pediment(p):
    """Rests on four columns: twelve metres wide, its foot at 5 m."""
    p.body.box("Trim", (0, 0, 5.25), (12.0, 2.6, 0.5), bevel=0.04)
    p.body.box("Amber", (0, 1.32, 5.25), (11.6, 0.05, 0.14), bevel=0)
    roof = [(-6.1, 5.5), (6.1, 5.5), (0, 7.9)]
    p.face("Plaster", [(-5.7, 5.5), (5.7, 5.5), (0, 7.7)], 1.15, bevel=0)
    for a, b in ((roof[0], roof[2]), (roof[2], roof[1])):
        slope = math.atan2(b[1] - a[1], b[0] - a[0])
        middle = Vector(((a[0] + b[0]) / 2, 0, (a[1] + b[1]) / 2 + 0.08))
        place = Matrix.Translation(middle) @ Matrix.Rotation(-slope, 4, "Y")
        p.body.box("Teal", (0, 0, 0), (math.hypot(b[0] - a[0], b[1] - a[1]) + 0.3, 2.8, 0.22), bevel=0.04, place=place)
    _coin(p, Matrix.Translation((0, 1.16, 6.45)), 0.62, 0.10)
    p.block((0, 0, 5.4), (12.0, 2.6, 0.8))
    p.block((0, 0, 6.5), (6.0, 2.4, 1.6))


def _coin(p, place, radius, half):
    """Faces both ways along Y."""
    p.body.lathe("Gold", [(-half, 0.0), (-half, radius * 0.92), (-half * 0.7, radius), (half * 0.7, radius), (half, radius * 0.92), (half, 0.0)], sides=24, place=place)
    for side in (-1, 1):
        for i in range(6):
            a, b = i * math.tau / 6 + math.pi / 6, (i + 1) * math.tau / 6 + math.pi / 6
            middle = Vector((math.cos((a + b) / 2), math.sin((a + b) / 2))) * radius * 0.06
            facet = [middle, middle + Vector((math.cos(a), math.sin(a))) * radius * 0.66, middle + Vector((math.cos(b), math.sin(b))) * radius * 0.66]
            p.body.prism("Teal" if i == 0 else "Amber", [(f.x, f.y) for f in facet], 0.04, bevel=0.01, place=place @ Matrix.Translation((0, side * half, 0)) @ FACE)


@made_of(lifted=True)
def coin(p):
    """The landmark's crown: four metres of gold that turn about their upright axis."""
    _coin(p, Matrix.Translation((0, 0, 2.0)), 2.0, 0.22)


@made_of("Stone")
def coin_column(p):
    """Carries the coin at 10.2 m."""
    for low, high, r, mat in ((0.0, 0.35, 1.75, "Trim"), (0.35, 1.1, 1.45, "Teal"), (1.1, 1.25, 1.55, "Amber")):
        p.body.lathe(mat, [(low, 0.0), (low, r), (high, r), (high, 0.0)], sides=6, place=UP, bevel=0.03)
    p.body.lathe("Trim", [(1.2, 0.0), (1.2, 0.75), (9.2, 0.52), (9.2, 0.0)], sides=12, place=UP, flat=True)
    for z in (3.6, 6.2):
        r = 0.75 - (z - 1.2) / 8 * 0.23
        p.body.lathe("Amber", [(z, r - 0.1), (z, r + 0.07), (z + 0.2, r + 0.07), (z + 0.2, r - 0.1)], sides=12, place=UP)
    p.body.lathe("Amber", [(9.15, 0.0), (9.15, 0.6), (9.5, 0.95), (9.75, 0.95), (9.9, 0.4), (10.3, 0.25), (10.3, 0.0)], sides=12, place=UP)
    for turn in range(3):
        p.block((0, 0, 0.62), (1.75, 3.03, 1.25), turn=turn * 60)
    p.block((0, 0, 5.0), (1.2, 1.2, 10.0))


@made_of(lifted=True)
def glass_roof(p):
    """Ribs over a court of sixteen metres, from its walls at 5 m to a ring in the middle."""
    for i in range(12):
        a = i * math.tau / 12
        x, y = math.cos(a), math.sin(a)
        reach = 8.0 / max(abs(x), abs(y))
        beam(p, "Amber", (x * reach, y * reach, 5.05), (x * 2.2, y * 2.2, 7.2), 0.06)
        b = (i + 1) * math.tau / 12
        beam(p, "Amber", (x * 2.2, y * 2.2, 7.2), (math.cos(b) * 2.2, math.sin(b) * 2.2, 7.2), 0.09)
        beam(p, "Teal", (x * 4.8, y * 4.8, 6.25), (math.cos(b) * 4.8, math.sin(b) * 4.8, 6.25), 0.045)


@made_of("Stone")
def counter(p):
    """Where one asks for money: chest high, two metres long, its front to +Y."""
    p.body.box("Teal", (0, 0, 0.5), (2.0, 0.62, 1.0), bevel=0.02)
    for x in (-0.5, 0.5):
        p.body.box("TealDark", (x, 0.32, 0.52), (0.80, 0.04, 0.66), bevel=0.012)
        p.body.box("Amber", (x, 0.345, 0.52), (0.10, 0.03, 0.10), bevel=0.01)
    p.body.box("Trim", (0, 0.02, 1.05), (2.04, 0.80, 0.10), bevel=0.025)
    p.block((0, 0, 0.55), (2.0, 0.74, 1.1))


@made_of("Metal")
def vault_door(p):
    """A round way through four metres of steel, 2.75 high, and its door that stands open."""
    high, r, middle = 2.75, 1.32, 1.22
    ring = [(math.cos(t) * r, middle + math.sin(t) * r) for t in [math.radians(-67 + i * 314 / 18) for i in range(19)]]
    left = [v for v in ring if v[0] < -0.05]
    for side in (-1, 1):
        outline = [(side * abs(u), max(0, v)) for u, v in sorted(left, key=lambda q: q[1])]
        outline = [(side * 2, 0), *outline, (0, middle + r), (0, high), (side * 2, high)]
        p.face("Steel", outline, 0.2, bevel=0)
        p.block((side * 1.62, 0, high / 2), (0.76, 0.4, high))
    path = [(math.cos(i * math.tau / 20) * (r + 0.04), middle + math.sin(i * math.tau / 20) * (r + 0.04)) for i in range(20)]
    p.body.band("Amber", path, 0.18, 0.26, closed=True, bevel=0, place=FACE)
    door = Matrix.Translation((1.55, 1.25, middle)) @ Matrix.Rotation(math.radians(78), 4, "Z")
    p.body.lathe("Steel", [(-0.22, 0.0), (-0.22, 1.16), (0.0, 1.3), (0.18, 1.3), (0.18, 0.0)], sides=20, place=door, bevel=0.02)
    for i in range(8):
        a = i * math.tau / 8
        p.body.lathe("Amber", [(-0.3, 0.0), (-0.3, 0.07), (0.0, 0.07), (0.0, 0.0)], sides=8, place=door @ Matrix.Translation((math.cos(a) * 0.92, 0, math.sin(a) * 0.92)))
    for turn in (0, 60, 120):
        p.body.box("Amber", (0, 0.26, 0), (1.0, 0.06, 0.07), bevel=0.01, place=door @ Matrix.Rotation(math.radians(turn), 4, "Y"))
    p.body.lathe("Steel", [(0.17, 0.0), (0.17, 0.1), (0.27, 0.08), (0.27, 0.0)], sides=8, place=door)
    p.block((1.55, 1.25, 1.3), (0.45, 2.5, 2.6), turn=-12)


@made_of("Metal")
def vault_wall(p):
    """Boxes that nobody has opened yet: four metres, 2.75 high."""
    p.body.box("Steel", (0, 0, 1.375), (4.0, 0.4, 2.75), bevel=0.02)
    for side in (-1, 1):
        for i in range(6):
            for j in range(4):
                x, z = -1.62 + i * 0.65, 0.42 + j * 0.64
                p.body.box("Rock", (x, side * 0.205, z), (0.58, 0.05, 0.56), bevel=0, shade=0.9 + 0.14 * ((i * 3 + j * 5) % 4) / 3)
                p.body.box("Amber", (x + side * 0.18, side * 0.235, z - 0.06), (0.07, 0.04, 0.13), bevel=0)
                p.body.box("Trim", (x - side * 0.04, side * 0.232, z + 0.15), (0.24, 0.012, 0.09), bevel=0)
                for hinge in (-0.17, 0.17):
                    p.body.box("Steel", (x - side * 0.27, side * 0.235, z + hinge), (0.05, 0.03, 0.09), bevel=0)
    p.block((0, 0, 1.375), (4.0, 0.46, 2.75))


@made_of("Metal")
def gold_pile(p):
    """Bars on a pallet, chest high."""
    p.body.box("WoodDark", (0, 0, 0.07), (1.9, 1.2, 0.14), bevel=0.015)
    for row in range(6):
        count = 6 - row // 3
        for i in range(count):
            for j in (-0.3, 0.3):
                x = (i - (count - 1) / 2) * 0.30
                p.body.loft("Gold", [(j - 0.27, 0.135, 0, 0.155, 0, 0.03), (j + 0.27, 0.135, 0, 0.155, 0, 0.03)], bevel=0, x=x, place=Matrix.Translation((0, 0, 0.14 + row * 0.16)), shade=p.chance.uniform(0.9, 1.08))
    p.block((0, 0, 0.55), (1.9, 1.2, 1.1))


@made_of("Earth")
def money_cart(p):
    """Bundles of notes on a trolley, chest high."""
    p.body.box("Steel", (0, 0, 0.25), (1.1, 1.6, 0.08), bevel=0.015)
    for x in (-0.42, 0.42):
        for y in (-0.62, 0.62):
            p.body.lathe("Rubber", [(-0.04, 0.0), (-0.04, 0.1), (0.04, 0.1), (0.04, 0.0)], sides=8, place=Matrix.Translation((x, y, 0.1)) @ Matrix.Rotation(math.radians(90), 4, "Z"))
    for layer in range(6):
        for i in range(3):
            for j in range(3):
                if layer == 5 and (i + j) % 2:
                    continue
                at = ((i - 1) * 0.34, (j - 1) * 0.5, 0.36 + layer * 0.135)
                p.body.box("Note", at, (0.31, 0.47, 0.125), bevel=0, shade=p.chance.uniform(0.88, 1.08))
                p.body.box("Cloth", at, (0.315, 0.1, 0.128), bevel=0)
    p.block((0, 0, 0.55), (1.1, 1.6, 1.1))


@made_of("Earth")
def hedge(p):
    """Clipped, higher than a man: four metres."""
    p.body.box("Trim", (0, 0, 0.12), (4.0, 0.96, 0.24), bevel=0.03)
    bush(p, (0, 0, 1.3), (3.86, 0.74, 2.2))
    for _ in range(14):
        # It blooms on both sides.
        side, x, z = p.chance.choice((-1, 1)), p.chance.uniform(-1.8, 1.8), p.chance.uniform(0.5, 2.2)
        lump(p, p.chance.choice(("Cloth", "Amber")), (x, side * 0.42, z), p.chance.uniform(0.03, 0.048), detail=1, rough=0.1)
    p.block((0, 0, 1.2), (4.0, 0.86, 2.4))


def balustrade(width):
    """The edge of a gallery: cover that one looks over."""
    def make(p):
        p.body.box("Trim", (0, 0, 0.07), (width, 0.30, 0.14), bevel=0.02)
        p.body.box("Trim", (0, 0, 1.04), (width, 0.34, 0.12), bevel=0.025)
        count = round(width / 0.4)
        for i in range(count):
            at = Matrix.Translation(((i + 0.5) * width / count - width / 2, 0, 0)) @ UP
            p.body.lathe("Plaster", [(0.12, 0.0), (0.12, 0.07), (0.42, 0.13), (0.74, 0.06), (1.0, 0.09), (1.0, 0.0)], sides=6, place=at, flat=True)
        p.block((0, 0, 0.55), (width, 0.30, 1.1))
    return make


made_of("Stone", lifted=True)(Balustrade2=balustrade(2.0), Balustrade4=balustrade(4.0))
