"""Houses that close a street: seen, never entered."""

import math

from mathutils import Matrix

from piece import UP, lump, made_of, shutter, sky_in_glass


def house(width, depth, storeys, gable=True, shop=False, wall="Plaster", balcony=False):
    """The front looks along +Y. wall: the colour of its plaster."""
    def make(p):
        h = storeys * 3.0
        p.body.box(wall, (0, 0, h / 2), (width, depth, h), bevel=0)
        p.body.grid(1.5)
        front = depth / 2
        p.body.box("Plinth", (0, 0, 0.25), (width + 0.12, depth + 0.12, 0.5), bevel=0.04)
        for x in (-1, 1):
            p.body.box("Trim", (x * (width / 2 - 0.14), front - 0.14, h / 2), (0.36, 0.36, h), bevel=0.04)
        for storey in range(1, storeys):
            p.body.box("Trim", (0, 0, storey * 3.0), (width + 0.14, depth + 0.14, 0.16), bevel=0.03)
        columns = int(width // 2)
        for storey in range(storeys):
            for i in range(columns):
                x, low = (i - (columns - 1) / 2) * (width / columns), storey * 3.0
                if storey == 0 and i == columns // 2:
                    _front_door(p, x, front)
                elif storey == 0 and shop:
                    _shop_window(p, x, front)
                else:
                    _front_window(p, x, front, low + 1.0, flowers=storey > 0 and (i + storey) % 2 == 0)
        if gable:
            _tiles(p, width, depth, h, wall)
        else:
            p.body.box(wall, (0, front - 0.15, h + 0.35), (width, 0.3, 0.7), bevel=0.02)
            p.body.box("Teal", (0, front - 0.15, h + 0.72), (width + 0.14, 0.46, 0.14), bevel=0.03)
            p.body.box("Trim", (0, 0, h), (width + 0.24, depth + 0.24, 0.20), bevel=0.04)
        if balcony:
            _balcony(p, front, 3.0)
        p.block((0, 0, h / 2 + 0.4), (width, depth, h + 0.8))
    return make


made_of("Stone")(
    HouseNarrow=house(6.0, 5.0, 2, wall="Rose"),
    HouseWide=house(10.0, 5.0, 2, shop=True),
    HouseFlat=house(8.0, 5.0, 2, gable=False, wall="Chalk"),
    HouseTall=house(6.0, 5.0, 3, wall="Ochre", balcony=True))


def _front_window(p, x, y, low, flowers):
    p.body.box("Trim", (x, y, low + 0.62), (1.06, 0.12, 1.44), bevel=0)
    p.body.box("Pane", (x, y + 0.045, low + 0.64), (0.84, 0.06, 1.20), bevel=0)
    sky_in_glass(p, "Pane", 0.84, 1.20, Matrix.Translation((x, y + 0.08, low + 0.64)))
    p.body.box("Trim", (x, y + 0.05, low + 0.64), (0.06, 0.09, 1.20), bevel=0)
    p.body.box("Trim", (x, y + 0.05, low + 0.86), (0.84, 0.09, 0.06), bevel=0)
    p.body.box("Trim", (x, y + 0.07, low - 0.09), (1.24, 0.26, 0.09), bevel=0)
    for side in (-1, 1):
        shutter(p, x + side * 0.74, y + 0.03, low, low + 1.28, 0.40)
    if flowers:
        p.body.box("Wood", (x, y + 0.22, low + 0.04), (0.92, 0.22, 0.20), bevel=0)
        for i in range(4):
            lump(p, ("Leaf", "Amber", "LeafDark", "Leaf")[i], (x - 0.33 + i * 0.22, y + 0.22, low + 0.18), 0.13, detail=1, rough=0.1)


def _front_door(p, x, y):
    p.body.box("Trim", (x, y, 1.22), (1.46, 0.20, 2.44), bevel=0.03)
    p.body.box("TealDark", (x, y + 0.07, 1.10), (1.10, 0.10, 2.20), bevel=0.01)
    for i in range(4):
        p.body.box("Teal", (x - 0.39 + i * 0.26, y + 0.115, 1.08), (0.235, 0.05, 2.04), bevel=0.014)
    p.body.box("Amber", (x + 0.40, y + 0.17, 1.06), (0.05, 0.07, 0.16), bevel=0.012)
    p.body.box("Paving", (x, y + 0.30, 0.06), (1.7, 0.7, 0.12), bevel=0.025)


def _shop_window(p, x, y):
    p.body.box("Teal", (x, y + 0.02, 1.42), (1.72, 0.16, 2.24), bevel=0.03)
    p.body.box("Pane", (x, y + 0.075, 1.62), (1.46, 0.08, 1.50), bevel=0)
    sky_in_glass(p, "Pane", 1.46, 1.50, Matrix.Translation((x, y + 0.12, 1.62)))
    p.body.box("TealDark", (x, y + 0.09, 1.62), (0.06, 0.09, 1.50), bevel=0)
    p.body.box("TealDark", (x, y + 0.10, 0.58), (1.50, 0.05, 0.38), bevel=0.015)


def _balcony(p, y, low):
    """Over the door, with an iron rail and pots of flowers."""
    p.body.box("Trim", (0, y + 0.45, low + 0.02), (3.4, 0.95, 0.16), bevel=0.03)
    for x in (-1.3, 1.3):
        p.body.prism("Trim", [(y, low - 0.55), (y + 0.12, low - 0.55), (y + 0.7, low - 0.06), (y, low - 0.06)], 0.08, bevel=0.015, x=x)
    for z in (0.16, 1.0):
        p.body.box("Iron", (0, y + 0.86, low + z), (3.3, 0.05, 0.05), bevel=0)
        for side in (-1, 1):
            p.body.box("Iron", (side * 1.64, y + 0.44, low + z), (0.05, 0.86, 0.05), bevel=0)
    for i in range(12):
        p.body.box("Iron", (-1.64 + i * 3.28 / 11, y + 0.86, low + 0.56), (0.03, 0.03, 0.9), bevel=0)
    for x, mat in ((-1.3, "Amber"), (1.3, "Leaf")):
        p.body.lathe("Brick", [(low + 0.1, 0.0), (low + 0.1, 0.11), (low + 0.36, 0.16), (low + 0.36, 0.0)], sides=8, place=Matrix.Translation((x, y + 0.62, 0)) @ UP)
        lump(p, mat, (x, y + 0.62, low + 0.5), 0.22, detail=1, rough=0.1)


def _tiles(p, width, depth, base, wall):
    """Houses stand in rows: their roofs end with the walls, and nobody sees the back."""
    rise = depth * 0.34
    over = 0.40
    half = depth / 2 + over
    p.body.prism(wall, [(-depth / 2, base), (depth / 2, base), (0, base + rise - 0.15)], width / 2, bevel=0)
    slope, run = math.atan2(rise, half), math.hypot(rise, half)
    rows = round(run / 0.75)
    turn = Matrix.Translation((0, half, base - 0.06)) @ Matrix.Rotation(-slope, 4, "X")
    for row in range(rows):
        tilt = Matrix.Translation((0, -(row + 0.5) * run / rows, 0.06)) @ Matrix.Rotation(math.radians(-7), 4, "X")
        p.body.box("Teal", (0, 0, 0), (width, run / rows + 0.06, 0.11), bevel=0.025, place=turn @ tilt, shade=0.90 + 0.14 * (row % 2))
    p.body.prism("Teal", [(0, base + rise - 0.1), (0, base + rise + 0.02), (-half, base - 0.04), (-half, base - 0.16)], width / 2, bevel=0)
    p.body.prism("TealDark", [(-0.18, base + rise - 0.06), (0.18, base + rise - 0.06), (0.10, base + rise + 0.15), (-0.10, base + rise + 0.15)], width / 2, bevel=0.03)
    p.body.box(wall, (width * 0.28, -depth * 0.12, base + rise + 0.1), (0.62, 0.62, 1.5), bevel=0.03)
    p.body.box("Trim", (width * 0.28, -depth * 0.12, base + rise + 0.86), (0.78, 0.78, 0.14), bevel=0.03)


@made_of(lifted=True)
def lit_window(p):
    """Laid over a house's window at night: somebody is still awake. The origin is the middle of its pane."""
    p.body.box("Hearth", (0, 0, 0), (0.82, 0.03, 1.18), bevel=0)
    p.body.box("Trim", (0, 0.02, 0), (0.06, 0.04, 1.20), bevel=0)
    p.body.box("Trim", (0, 0.02, 0.22), (0.84, 0.04, 0.06), bevel=0)
    for side in (-1, 1):
        p.body.prism("Amber", [(0.016, -0.59), (0.03, -0.59), (0.03, 0.59), (0.016, 0.59)], 0.08, bevel=0, x=side * 0.32, shade=0.8)
