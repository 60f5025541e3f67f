"""Walls, gateways and what joins them."""

from mathutils import Matrix

from piece import FACE, made_of, shutter


THICK = 0.15


def _courses(p, width, height, openings=(), patches=3):
    """Plinth, cap and a few places where the plaster has come off the bricks."""
    def free(left, right, low, high):
        return all(right < o[0] or left > o[1] or high < o[2] or low > o[3] for o in openings)

    for left, right in _gaps(width, [o for o in openings if o[2] < 0.3]):
        p.course("Plinth", ((left + right) / 2, 0, 0.2), (right - left, THICK * 2 + 0.1, 0.4), 0.035, [side for side, end in ((-1, left), (1, right)) if abs(end) > width / 2 - 0.01])
    p.course("Trim", (0, 0, height - 0.07), (width, THICK * 2 + 0.12, 0.14))
    for _ in range(patches):
        u, v = p.chance.uniform(-width / 2 + 0.5, width / 2 - 0.6), p.chance.uniform(0.6, height - 0.6)
        side = p.chance.choice((-1, 1))
        for row in range(p.chance.choice((2, 3))):
            for column in range(p.chance.choice((1, 2))):
                left = u + column * 0.27 + (row % 2) * 0.13
                low = v + row * 0.115
                if free(left - 0.2, left + 0.45, low - 0.1, low + 0.2) and left + 0.25 < width / 2 and low < height - 0.3:
                    p.body.box("Brick", (left + 0.125, side * THICK, low + 0.05), (0.25, 0.03, 0.10), bevel=0.008, shade=p.chance.uniform(0.88, 1.08))


def _gaps(width, openings):
    edges, left = [], -width / 2
    for o in sorted(openings):
        edges.append((left, o[0]))
        left = o[1]
    edges.append((left, width / 2))
    return [e for e in edges if e[1] - e[0] > 0.01]


def wall(width, height=3.0, patches=3):
    def make(p):
        p.body.box("Plaster", (0, 0, height / 2 - 0.02), (width, THICK * 2, height - 0.04), bevel=0)
        p.body.grid(1.0)
        _courses(p, width, height, patches=patches)
        p.block((0, 0, height / 2), (width, THICK * 2, height))
    return make


made_of("Stone")(Wall4=wall(4.0, patches=5), Wall4Whole=wall(4.0, patches=1), Wall4Worn=wall(4.0, patches=9), Wall2=wall(2.0))


def wall_half(width):
    """Cover for one who stands or crouches behind it."""
    def make(p):
        p.body.box("Plaster", (0, 0, 0.625), (width, 0.32, 0.75), bevel=0)
        p.body.grid(1.0)
        p.course("Plinth", (0, 0, 0.14), (width, 0.42, 0.28), 0.035)
        count = max(2, round(width / 0.5))
        for i in range(count):
            size = width / count
            p.body.box("Trim", (-width / 2 + (i + 0.5) * size, 0, 1.035), (size - 0.015, 0.44, 0.13), bevel=0.028, shade=p.chance.uniform(0.94, 1.04))
        p.block((0, 0, 0.55), (width, 0.42, 1.1))
    return make


made_of("Stone")(WallHalf2=wall_half(2.0), WallHalf4=wall_half(4.0))


@made_of("Stone")
def wall_window(p):
    """An opening one can shoot through, with shutters folded back."""
    w, h, left, right, low, high = 2.0, 3.0, -0.55, 0.55, 1.1, 2.3
    for a, b, c, d in ((-w / 2, left, 0, h), (right, w / 2, 0, h), (left, right, 0, low), (left, right, high, h)):
        # Shut in between its neighbours, the middle would come out darker than them.
        p.body.box("Plaster", ((a + b) / 2, 0, (c + d) / 2 - 0.01), (b - a, THICK * 2, d - c - 0.02), bevel=0, shade=1.14 if a == left else 1)
        p.block(((a + b) / 2, 0, (c + d) / 2), (b - a, THICK * 2, d - c))
    _courses(p, w, h, [(left, right, low, high)], patches=1)
    p.body.box("Trim", (0, 0, low - 0.04), (1.34, 0.50, 0.10), bevel=0.025)
    p.body.box("Wood", (0, 0, high + 0.06), (1.36, 0.38, 0.14), bevel=0.025)
    for side in (-1, 1):
        p.body.box("Wood", (side * 0.575, 0, (low + high) / 2), (0.07, 0.36, high - low), bevel=0.012)
        shutter(p, side * 0.80, THICK + 0.045, low + 0.02, high - 0.02, 0.36)


@made_of("Stone")
def wall_door(p):
    w, h, half, top = 2.0, 3.0, 0.6, 2.25
    edge = w / 2
    outline = [(-edge, 0), (-half, 0), (-half, top), (half, top), (half, 0), (edge, 0), (edge, h - 0.04), (-edge, h - 0.04)]
    p.face("Plaster", outline, THICK, bevel=0)
    _courses(p, w, h, [(-half, half, 0, top)], patches=1)
    for side in (-1, 1):
        centre, size = (side * (half + 0.04), 0, top / 2), (0.10, 0.42, top)
        p.body.box("Wood", centre, size, bevel=0.02)
        p.block(centre, size, is_walked=True)
        p.block((side * 0.8, 0, h / 2), (0.4, THICK * 2, h))
    p.body.box("Wood", (0, 0, top + 0.02), (1.42, 0.44, 0.16), bevel=0.025)
    p.body.prism("Amber", [(0, 2.46), (0.05, 2.50), (0.05, 2.62), (0, 2.66)], 0.07, bevel=0.01, place=Matrix.Translation((0, THICK, 0)))
    p.block((0, 0, (h + top) / 2), (1.2, THICK * 2, h - top))


@made_of("Stone")
def wall_arch(p):
    """A gateway in a street wall, cut like a hexagon."""
    w, h, half = 4.0, 4.0, 1.3
    outline = [(-w / 2, 0), (-half, 0), (-half, 2.2), (-0.65, 3.1), (0.65, 3.1), (half, 2.2), (half, 0), (w / 2, 0), (w / 2, h - 0.04), (-w / 2, h - 0.04)]
    p.face("Plaster", outline, 0.25, bevel=0)
    path = [(-half, 0), (-half, 2.2), (-0.65, 3.1), (0.65, 3.1), (half, 2.2), (half, 0)]
    p.body.band("Trim", path, 0.24, 0.32, bevel=0.035, place=FACE)
    for side in (-1, 1):
        p.body.box("Plinth", (side * 1.70, 0, 0.2), (0.62, 0.66, 0.4), bevel=0.04)
        p.block((side * 1.65, 0, h / 2), (0.7, 0.5, h))
    p.body.box("Trim", (0, 0, h - 0.08), (w + 0.02, 0.66, 0.18), bevel=0.035)
    p.face("Teal", [(-0.26, 2.86), (0.26, 2.86), (0.34, 3.42), (-0.34, 3.42)], 0.36, bevel=0.03)
    p.block((0, 0, 3.5), (2.6, 0.5, 1.0))


@made_of("Stone")
def wall_gate(p):
    """The gateway, shut."""
    wall_arch(p)
    gate(p)


@made_of("Wood")
def gate(p):
    """The two wings of a gateway, shut."""
    for side in (-1, 1):
        for i in range(4):
            u = side * (0.165 + i * 0.325)
            top = 3.08 if abs(u) < 0.65 else 3.08 - (abs(u) - 0.65) * 1.4
            p.face("Teal", [(u - 0.155, 0.06), (u + 0.155, 0.06), (u + 0.155, top), (u - 0.155, top)], 0.05, bevel=0.015, shade=0.95 + 0.08 * (i % 2))
        for z in (0.55, 1.95):
            p.body.box("Iron", (side * 0.66, 0, z), (1.24, 0.15, 0.09), bevel=0.012)
        p.body.box("Amber", (side * 0.14, 0, 1.25), (0.07, 0.20, 0.22), bevel=0.015)
    p.block((0, 0, 1.5), (2.6, 0.2, 3.0))


def corner(height=3.0):
    """Covers the joint of two walls."""
    def make(p):
        p.body.box("Trim", (0, 0, height / 2), (0.43, 0.43, height), bevel=0.04)
        p.body.box("Plinth", (0, 0, 0.22), (0.52, 0.52, 0.44), bevel=0.04)
        p.body.box("Trim", (0, 0, height - 0.05), (0.54, 0.54, 0.18), bevel=0.035)
        for i in range(int((height - 0.8) / 0.62)):
            p.body.box("Plaster", (0, 0, 0.78 + i * 0.62), (0.47, 0.47, 0.30), bevel=0.03, shade=0.97)
        p.block((0, 0, height / 2), (0.42, 0.42, height))
    return make


made_of("Stone")(Corner=corner(), CornerLow=corner(1.25))
