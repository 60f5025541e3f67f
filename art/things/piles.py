"""Money as the shop sells it, from a handful to a vault. They stand on z = 0 and look along +Y."""

import math
import random

from mathutils import Matrix

from piece import FACE, UP
from things import coin, front, hexagon, key, notes


def at(x=0.0, y=0.0, z=0.0, turn=0.0, lean=0.0, roll=0.0):
    """A place, turned around the upright axis, then leaning back and to the side; degrees."""
    spin = [Matrix.Rotation(math.radians(angle), 4, axis) for angle, axis in ((turn, "Z"), (lean, "X"), (roll, "Y"))]
    return Matrix.Translation((x, y, z)) @ spin[0] @ spin[1] @ spin[2]


def heap(body, centre, radius, height, count, seed, floor=0.0):
    """Coins thrown on a heap: flat at the foot, anyhow above. The middle is filled below them."""
    chance = random.Random(seed)
    for i in range(count):
        # Even over the ground, from the rim inwards.
        out = math.sqrt(1 - (i + 0.5) / count)
        angle = i * 2.39996
        x, y = (radius * out * f for f in (math.cos(angle), math.sin(angle)))
        z = floor + height * (1 - out ** 1.6)
        steep = 30 * (1 - abs(2 * out - 1))
        coin(body, at(centre[0] + x, centre[1] + y, z, math.degrees(angle) + 90, steep * 0.8 + chance.uniform(-9, 9), chance.uniform(-10, 10)), chance.uniform(0.92, 1.06))


def mound(body, mat, centre, radius, height, floor=0.0):
    """What keeps a heap from being looked through."""
    body.lathe(mat, [(floor, 0), (floor, radius), (floor + height * 0.5, radius * 0.72), (floor + height, radius * 0.15), (floor + height, 0)], sides=10,
               place=Matrix.Translation((*centre, 0)) @ UP, shade=0.72)


def tray(body, mat, size, wall):
    """A box without a lid."""
    wide, deep, high = size
    body.box(mat, (0, 0, wall / 2 + 0.002), (wide - wall, deep - wall, wall), bevel=0.003)
    for side in (-1, 1):
        body.box(mat, (side * (wide - wall) / 2, 0, high / 2), (wall, deep, high), bevel=0.004)
        body.box(mat, (0, side * (deep - wall) / 2, high / 2), (wide - wall, wall, high), bevel=0.004)
        for front_side in (-1, 1):
            body.box("Trim", (side * (wide - wall) / 2, front_side * (deep - wall) / 2, high / 2), (wall * 1.7, wall * 1.7, high * 1.02), bevel=0.004)


def gold_handful(m, v):
    body = m.node("Body")
    for i, (x, y, turn) in enumerate(((-0.075, 0.005, 10), (0.020, -0.040, 35), (0.085, 0.020, 5), (0.005, 0.060, 50))):
        coin(body, at(x, y, 0, turn), 0.94 + 0.04 * (i % 3))
    for x, y, z, turn, lean in ((-0.030, -0.012, 0.013, 20, 4), (0.050, 0.000, 0.014, 60, -7), (0.012, 0.018, 0.030, 80, 9)):
        coin(body, at(x, y, z, turn, lean), 1.04)


def gold_pouch(m, v):
    body = m.node("Body")
    body.lathe("Leather", [(0, 0), (0, 0.076), (0.022, 0.104), (0.064, 0.112), (0.110, 0.090), (0.136, 0.066), (0.148, 0.064), (0.176, 0.088), (0.170, 0.078), (0.150, 0.05), (0.150, 0)],
               sides=10, place=UP, bevel=0.003)
    body.lathe("Accent", [(0.132, 0.05), (0.132, 0.073), (0.148, 0.072), (0.148, 0.05)], sides=10, place=UP, bevel=0.002)
    heap(body, (0, 0), 0.050, 0.030, 9, 5, floor=0.160)
    for x, y, turn, z in ((0.145, 0.060, 12, 0), (0.080, 0.130, 40, 0), (0.020, 0.150, 25, 0), (0.110, 0.105, 70, 0.013)):
        coin(body, at(x, y, z, turn), 1.0)


def gold_box(m, v):
    body = m.node("Body")
    tray(body, "Wood", (0.330, 0.230, 0.110), 0.016)
    mound(body, "Body", (0, 0), 0.096, 0.080, 0.050)
    heap(body, (0, 0), 0.112, 0.080, 34, 3, floor=0.094)
    heap(body, (-0.070, 0), 0.060, 0.022, 8, 8, floor=0.094)
    heap(body, (0.080, 0), 0.060, 0.030, 9, 9, floor=0.094)
    front(body, "Accent", hexagon(0.026, math.pi / 6, (0, 0.062)), 0.006, y=0.122, bevel=0.002)
    for x, y, turn in ((0.200, 0.120, 12), (0.120, 0.165, 45)):
        coin(body, at(x, y, 0, turn), 1.0)


def gold_chest(m, v):
    body = m.node("Body")
    tray(body, "Wood", (0.440, 0.270, 0.170), 0.022)
    # The lid stands open behind.
    lid = at(0, -0.128, 0.172, 0, 104)
    vault = [(-0.000, 0.000), (0.270, 0.000), (0.262, 0.060), (0.205, 0.108), (0.135, 0.122), (0.065, 0.108), (0.008, 0.060)]
    body.prism("Wood", vault, 0.220, bevel=0.006, place=lid)
    for x in (-0.150, 0.150):
        body.prism("Trim", [(u * 1.03 - 0.004, w * 1.06) for u, w in vault], 0.022, x=x, bevel=0.004, place=lid)
        body.box("Trim", (x, 0.136, 0.085), (0.044, 0.014, 0.176), bevel=0.004)
    for x in (-0.085, 0.0, 0.085):
        mound(body, "Body", (x, 0), 0.108, 0.100 if x else 0.150, 0.080)
    heap(body, (0, 0.010), 0.150, 0.115, 60, 4, floor=0.152)
    for x, seed in ((-0.130, 11), (0.130, 12)):
        heap(body, (x, 0.010), 0.075, 0.040, 14, seed, floor=0.152)
    front(body, "Accent", hexagon(0.036, math.pi / 6, (0, 0.110)), 0.010, y=0.146, bevel=0.003)
    for x, y, z, turn in ((0.270, 0.150, 0, 12), (0.190, 0.205, 0, 45), (-0.110, 0.215, 0, 30), (0.225, 0.175, 0.013, 70)):
        coin(body, at(x, y, z, turn), 1.0)


def bar(body, place, shade=1.0):
    body.loft("Body", [(-0.062, 0.026, 0, 0.030, 0.002, 0.004), (0.062, 0.026, 0, 0.030, 0.002, 0.004)], bevel=0.003, place=place, shade=shade)
    body.box("Bright", (0, 0, 0.0305), (0.024, 0.070, 0.003), bevel=0.001, place=place)


def gold_vault(m, v):
    body = m.node("Body")
    wide, deep, high, wall = 0.500, 0.300, 0.440, 0.034
    for side in (-1, 1):
        body.box("Safe", (side * (wide - wall) / 2, 0, high / 2), (wall, deep, high), bevel=0.008)
        body.box("Safe", (0, 0, high / 2 + side * (high - wall) / 2), (wide - wall * 1.2, deep - 0.006, wall - 0.004), bevel=0.004)
    body.box("Dark", (0, -deep / 2 + 0.012, high / 2), (wide - 0.02, 0.022, high - 0.02), bevel=0.003)
    body.box("Safe", (0, 0, 0.232), (wide - 0.04, deep - 0.03, 0.014), bevel=0.003)
    # The door, wide open to the left of whoever looks.
    door = at(wide / 2 + 0.004, deep / 2, high / 2, -62) @ Matrix.Translation((wide * 0.46, 0, 0))
    body.box("Safe", (0, 0, 0), (wide * 0.92, 0.044, high * 0.98), bevel=0.009, place=door)
    body.box("Trim", (0, -0.024, 0), (wide * 0.80, 0.010, high * 0.84), bevel=0.004, place=door)
    wheel = door @ Matrix.Translation((0, -0.036, 0))
    body.lathe("Accent", [(-0.006, 0), (-0.006, 0.070), (0.008, 0.070), (0.008, 0)], sides=6, place=wheel, bevel=0.003)
    for row, (z, count) in enumerate(((0.034, 7), (0.064, 6), (0.094, 5))):
        for i in range(count):
            bar(body, at((i - (count - 1) / 2) * 0.057, 0.030, z), 0.94 + 0.05 * ((i + row) % 3))
    for z, count in ((0.239, 7), (0.269, 6), (0.299, 5), (0.329, 4)):
        for i in range(count):
            bar(body, at((i - (count - 1) / 2) * 0.057, 0.030, z), 0.94 + 0.05 * (i % 3))
    mound(body, "Body", (-0.080, 0.250), 0.100, 0.050)
    heap(body, (-0.080, 0.250), 0.130, 0.075, 40, 6)


def cash_roll(m, v):
    body = m.node("Body")
    place = at(0, 0, 0.046, 36) @ Matrix.Rotation(math.radians(90), 4, "Z")
    body.lathe("Body", [(-0.085, 0), (-0.085, 0.010), (-0.082, 0.010), (-0.082, 0.022), (-0.085, 0.022), (-0.085, 0.032), (-0.082, 0.032), (-0.082, 0.045), (0.082, 0.045), (0.082, 0.032),
                        (0.085, 0.032), (0.085, 0.022), (0.082, 0.022), (0.082, 0.010), (0.085, 0.010), (0.085, 0)], sides=14, place=place, bevel=0.001)
    body.lathe("Accent", [(-0.014, 0.040), (-0.014, 0.048), (0.014, 0.048), (0.014, 0.040)], sides=14, place=place, bevel=0.001)
    # The outer end stands off a little.
    body.box("Body", (0, 0.052, 0.036), (0.164, 0.040, 0.004), bevel=0.001, place=at(0, 0, 0, 36) @ Matrix.Rotation(math.radians(24), 4, "X"), shade=1.06)


def cash_bundle(m, v):
    body = m.node("Body")
    for x, y, z, turn in ((-0.094, 0, 0, 3), (0.094, 0.004, 0, -4), (-0.090, -0.002, 0.034, -3), (0.090, 0.002, 0.034, 5), (0.002, 0.006, 0.068, 8), (-0.002, 0.004, 0.102, -7)):
        notes(body, at(x, y, z, turn))
    notes(body, at(0.030, 0.105, 0, 24))


def cash_bag(m, v):
    body = m.node("Body")
    body.loft("Safe", [(-0.100, 0.200, 0.012, 0.130, 0.030, 0.010), (-0.082, 0.225, 0.000, 0.150, 0.034, 0.010), (0.082, 0.225, 0.000, 0.150, 0.034, 0.010), (0.100, 0.200, 0.012, 0.130, 0.030, 0.010)],
              bevel=0.008, segments=2)
    for x in (-0.110, 0.110):
        body.box("Trim", (x, 0, 0.076), (0.030, 0.212, 0.154), bevel=0.006)
    for side in (-1, 1):
        body.band("Trim", [(-0.110, 0.140), (-0.090, 0.215), (0.090, 0.215), (0.110, 0.140)], 0.016, 0.010, bevel=0.004, place=Matrix.Translation((0, side * 0.096, 0)) @ FACE)
    for x, y, z, turn, lean in ((-0.120, -0.020, 0.140, 80, -62), (-0.055, 0.020, 0.145, 96, -70), (0.010, -0.014, 0.150, 84, -64), (0.070, 0.018, 0.142, 100, -58),
                                (0.130, -0.010, 0.136, 88, -50)):
        notes(body, at(x, y, z, turn, lean))
    notes(body, at(0.060, 0.175, 0, 14))
    notes(body, at(-0.110, 0.170, 0, -20))


def cash_truck(m, v):
    """It drives to the right of whoever looks, so its nose points along -X."""
    body = m.node("Body")
    body.box("Dark", (0, 0, 0.078), (0.560, 0.180, 0.030), bevel=0.006)
    # Cab and bonnet.
    body.prism("Paint", [(-0.300, 0.080), (-0.140, 0.080), (-0.140, 0.250), (-0.205, 0.250), (-0.238, 0.175), (-0.300, 0.165)], 0.110, bevel=0.010, place=Matrix.Rotation(math.radians(-90), 4, "Z"), segments=2)
    for side in (-1, 1):
        body.box("Glass", (-0.180, side * 0.108, 0.205), (0.052, 0.010, 0.055), bevel=0.004)
    body.box("Accent", (-0.302, 0.060, 0.132), (0.010, 0.034, 0.024), bevel=0.004)
    body.box("Accent", (-0.302, -0.060, 0.132), (0.010, 0.034, 0.024), bevel=0.004)
    body.box("Trim", (-0.306, 0, 0.088), (0.024, 0.220, 0.030), bevel=0.006)
    # The bed and what it can hardly hold.
    for side in (-1, 1):
        body.box("Paint", (0.075, side * 0.112, 0.140), (0.400, 0.014, 0.090), bevel=0.004)
        for x in (-0.100, 0.075, 0.250):
            body.box("Trim", (x, side * 0.117, 0.140), (0.018, 0.014, 0.096), bevel=0.003)
    body.box("Paint", (0.270, 0, 0.140), (0.014, 0.224, 0.090), bevel=0.004)
    body.box("Paint", (0.075, 0, 0.098), (0.400, 0.220, 0.014), bevel=0.003)
    chance = random.Random(2)
    for z, columns, rows in ((0.105, 2, 2), (0.139, 2, 2), (0.173, 2, 2), (0.207, 2, 2), (0.241, 2, 1), (0.275, 1, 1)):
        for i in range(columns):
            for k in range(rows):
                notes(body, at(0.075 + (i - (columns - 1) / 2) * 0.182, (k - (rows - 1) / 2) * 0.096, z, chance.uniform(-5, 5)))
    for x in (-0.215, 0.060, 0.200):
        for side in (-1, 1):
            wheel = Matrix.Translation((x, side * 0.098, 0.050)) @ Matrix.Rotation(math.radians(0 if side > 0 else 180), 4, "Z")
            body.lathe("Dark", [(-0.022, 0), (-0.022, 0.050), (0.022, 0.050), (0.022, 0)], sides=14, place=wheel, bevel=0.004)
            body.lathe("Trim", [(0.020, 0), (0.020, 0.026), (0.027, 0.022), (0.027, 0)], sides=6, place=wheel, bevel=0.002)


def keys_pair(m, v):
    body = m.node("Body")
    key(body, at(-0.028, 0, 0.085, 0, 0, -34))
    key(body, at(0.028, 0.020, 0.085, 0, 0, 34))


def keys_ring(m, v):
    body = m.node("Body")
    loop = [(math.cos(a) * 0.052, math.sin(a) * 0.052 + 0.215) for a in [i * math.tau / 16 for i in range(16)]]
    body.band("Steel", loop, 0.009, 0.0045, bevel=0.002, closed=True, place=FACE)
    for i, angle in enumerate((-64, -38, -13, 13, 38, 64)):
        # Hung up by their heads around the lower half.
        place = at(0, (i % 2) * 0.018 - 0.009, 0.215, 0, 0, angle) @ Matrix.Translation((0, 0, -0.118))
        key(body, place)


def keys_board(m, v):
    body = m.node("Body")
    front(body, "Wood", [(-0.300, 0), (0.300, 0), (0.300, 0.440), (-0.300, 0.440)], 0.012, y=-0.030, bevel=0.006)
    for z in (0.012, 0.428):
        front(body, "Trim", [(-0.310, z - 0.014), (0.310, z - 0.014), (0.310, z + 0.014), (-0.310, z + 0.014)], 0.018, y=-0.028, bevel=0.005)
    for row, z in enumerate((0.135, 0.330)):
        for i in range(6):
            x = -0.240 + i * 0.096
            body.lathe("Steel", [(-0.025, 0), (-0.025, 0.007), (0.016, 0.007), (0.020, 0)], sides=6, place=Matrix.Translation((x, 0, z + 0.072)))
            key(body, at(x, 0, z, 0, 0, (-5, 4, -2, 6, -4, 3)[(i + row) % 6]))
