"""What one climbs and stands on, and what covers it: floors, stairs, parapets, awnings."""

import bmesh

from piece import made_of


def floor(width, depth):
    """A storey's floor: its upper side is at 0, beams show from below."""
    def make(p):
        p.body.box("Paving", (0, 0, -0.06), (width, depth, 0.12), bevel=0, shade=0.68)
        p.body.grid(1.0)
        tiles = {}
        for i in range(round(width)):
            for j in range(round(depth)):
                x, y, gap = i - width / 2, j - depth / 2, 0.018
                mesh = tiles.setdefault(p.chance.choice((0.93, 0.97, 1.02)), bmesh.new())
                mesh.faces.new([mesh.verts.new((x + u, y + v, 0.008)) for u, v in ((gap, gap), (1 - gap, gap), (1 - gap, 1 - gap), (gap, 1 - gap))])
        for shade, mesh in tiles.items():
            p.body.solid("Paving", mesh, shade=shade, sheet=True)
        p.body.box("Wood", (0, 0, -0.16), (width, depth, 0.09), bevel=0, shade=0.9)
        for i in range(int(width)):
            p.body.box("WoodDark", (-width / 2 + 0.5 + i, 0, -0.24), (0.16, depth - 0.02, 0.16), bevel=0.012)
        p.block((0, 0, -0.125), (width, depth, 0.25))
    return make


made_of("Stone", lifted=True)(Floor4=floor(4.0, 4.0))


def stairs(steps, width=2.0, tread=1 / 3):
    """Climbs along +Y from the origin's edge, 0.25 m a step."""
    def make(p):
        run, rise = steps * tread, steps * 0.25
        start = -run / 2
        profile = [(start, 0.0)]
        for i in range(steps):
            profile += [(start + i * tread, i * 0.25 + 0.20), (start + (i + 1) * tread - 0.005 * (i == steps - 1), i * 0.25 + 0.20)]
        p.body.prism("Plaster", profile + [(start + run - 0.005, 0.0)], width / 2 - 0.17, bevel=0, shade=0.93)
        for i in range(steps):
            p.body.box("Paving", (0, start + (i + 0.5) * tread - 0.02, i * 0.25 + 0.205), (width - 0.26, tread + 0.04, 0.09), bevel=0.02)
        for side in (-1, 1):
            cheek = [(start - 0.06, 0), (start + run, 0), (start + run, rise + 0.10), (start + run - 0.10, rise + 0.10), (start - 0.06, 0.34)]
            p.body.prism("Plaster", cheek, 0.09, bevel=0.02, x=side * (width / 2 - 0.09))
            p.body.band("Trim", [(start - 0.10, 0.36), (start + run - 0.08, rise + 0.13), (start + run, rise + 0.13)], 0.09, 0.125, bevel=0.02, x=side * (width / 2 - 0.09))
        if rise > 2.5:
            _below(p, start, run, rise, width)
        # A slope halfway between the noses and the corners of the steps, and the last bit level.
        early = tread * 0.75
        p.ramp((start - early, 0.0), (start + run - early, rise), width)
        p.block((0, start + run - early / 2, rise - 0.125), (width, early, 0.25))
        for side in (-1, 1):
            p.block((side * (width / 2 - 0.09), start + run * 0.75, rise * 0.36), (0.18, run * 0.5, rise * 0.72))
        # Nobody walks in below their head.
        p.block((0, start + run * 0.875, rise * 0.36), (width, run * 0.25, rise * 0.72))
        # The cheeks stand out above the slope, but lie far below the eyes of those who walk there.
        p.ramp((start - 0.3, 0.275), (start + run, rise + 0.5), width + 0.08, thick=1.5, is_walked=True)
    return make


made_of("Stone")(Stairs12=stairs(12), Stairs4=stairs(4))


def _below(p, start, run, rise, width):
    """High stairs have a foot, a sunken field along their slope and a closet's door beneath their head."""
    top = lambda y: (y - start) / run * rise
    for side in (-1, 1):
        x = side * (width / 2 + 0.002)
        p.body.prism("Plinth", [(start + 0.3, 0), (start + run, 0), (start + run, 0.34), (start + 0.36, 0.34)], 0.03, bevel=0.01, x=x)
        for left, right in ((start + 1.0, start + 2.45),):
            field = [(left, 0.5), (right, 0.5), (right, top(right) - 0.14), (left, top(left) - 0.14)]
            p.body.prism("Plinth", field, 0.008, bevel=0, x=x, shade=1.06)
        middle = start + run - 0.66
        p.body.box("Trim", (x, middle, 1.04), (0.075, 1.02, 2.08), bevel=0.015)
        p.body.box("TealDark", (x, middle, 0.97), (0.10, 0.80, 1.94), bevel=0)
        for i in range(3):
            p.body.box("Teal", (x, middle + (i - 1) * 0.26, 0.99), (0.125, 0.235, 1.88), bevel=0.008, shade=0.94)
        p.body.box("Amber", (x, middle - 0.3, 1.0), (0.19, 0.05, 0.05), bevel=0)


@made_of("Wood")
def landing(p):
    """A wooden deck three metres up, on four posts."""
    p.body.box("Wood", (0, 0, 2.94), (2.0, 2.0, 0.12), bevel=0.02)
    for x in (-0.88, 0.88):
        for y in (-0.88, 0.88):
            p.body.box("WoodDark", (x, y, 1.44), (0.16, 0.16, 2.88), bevel=0.02)
            p.block((x, y, 1.44), (0.2, 0.2, 2.88))
        p.body.box("WoodDark", (x, 0, 2.80), (0.12, 1.9, 0.18), bevel=0.02)
    p.block((0, 0, 2.90), (2.0, 2.0, 0.2))


def parapet(width):
    """The edge of a roof one can stand on: cover from both sides."""
    def make(p):
        p.body.box("Plaster", (0, 0, 0.40), (width, 0.26, 1.3), bevel=0.02)
        p.course("Trim", (0, 0, -0.14), (width, 0.44, 0.20))
        p.course("Teal", (0, 0, 1.06), (width, 0.40, 0.12))
        p.block((0, 0, 0.43), (width, 0.34, 1.36))
    return make


made_of("Stone", lifted=True)(Parapet2=parapet(2.0), Parapet4=parapet(4.0))


def awning(width):
    """A striped cloth on two poles against a wall behind it (at -Y)."""
    def make(p):
        count = round(width / 0.4)
        size = width / count
        for i in range(count):
            x = -width / 2 + (i + 0.5) * size
            colour = "Teal" if i % 2 else "Cloth"
            p.body.prism(colour, [(0.0, 2.72), (1.5, 2.26), (1.62, 2.20), (1.62, 1.98), (1.58, 1.98), (1.56, 2.16), (0.0, 2.66)], size / 2, bevel=0, x=x)
        for side in (-1, 1):
            p.body.box("Wood", (side * (width / 2 - 0.08), 1.48, 1.10), (0.09, 0.09, 2.2), bevel=0.015)
            p.block((side * (width / 2 - 0.08), 1.48, 1.10), (0.12, 0.12, 2.2))
        p.body.box("WoodDark", (0, 0.04, 2.66), (width, 0.08, 0.12), bevel=0.015)
    return make


made_of("Wood")(Awning=awning(4.0))
