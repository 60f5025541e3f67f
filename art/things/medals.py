"""Badges of the collections: a sign in relief on a hexagon."""

import math

from things import front, hexagon


def plate(m):
    body = m.node("Body")
    front(body, "Rim", hexagon(0.100, math.pi / 6), 0.014, bevel=0.006, segments=2)
    front(body, "Body", hexagon(0.084, math.pi / 6), 0.006, y=0.012, bevel=0.002)
    return body


def moved(outline, x=0.0, z=0.0, size=1.0, turn=0.0):
    c, s = math.cos(turn), math.sin(turn)
    return [((u * c - w * s) * size + x, (u * s + w * c) * size + z) for u, w in outline]


def round_outline(points, steps=5):
    """A closed curve through the points."""
    result, count = [], len(points)
    for i in range(count):
        a, b, c, d = (points[(i + k) % count] for k in (-1, 0, 1, 2))
        for step in range(steps):
            t = step / steps
            result.append(tuple(0.5 * (2 * b[k] + (c[k] - a[k]) * t + (2 * a[k] - 5 * b[k] + 4 * c[k] - d[k]) * t * t + (3 * b[k] - a[k] - 3 * c[k] + d[k]) * t ** 3) for k in (0, 1)))
    return result


def raised(body, mat, outline, high=0.008, y=0.019, bevel=0.0022):
    # Badges are mostly seen small, so a sign fills its ground.
    front(body, mat, moved(outline, size=1.22), high / 2, y=y + high / 2, bevel=bevel)


def first_steps(m, v):
    """Two boot prints, one after the other."""
    body = plate(m)
    sole = round_outline([(-0.013, 0.000), (0.013, 0.000), (0.018, 0.022), (0.013, 0.046), (-0.007, 0.046), (-0.015, 0.024)])
    heel = round_outline([(-0.011, -0.022), (0.011, -0.022), (0.012, -0.006), (-0.012, -0.006)])
    for side, z in ((-1, -0.026), (1, 0.004)):
        for outline in (sole, heel):
            raised(body, "Sign", moved([(u * -side, w) for u, w in outline], side * 0.026, z, 0.95, turn=-side * 0.10))


def woodland(m, v):
    """A fir on a hill."""
    body = plate(m)
    raised(body, "Rim", [(-0.008, -0.056), (0.008, -0.056), (0.008, -0.020), (-0.008, -0.020)])
    for i, (width, low, high) in enumerate(((0.044, -0.034, 0.004), (0.035, -0.010, 0.030), (0.025, 0.014, 0.060))):
        raised(body, "Sign", [(-width, low), (0, low + 0.008), (width, low), (0, high)], high=0.008 + i * 0.004)


def furnace(m, v):
    """A flame within a flame."""
    body = plate(m)
    flame = round_outline([(0.000, -0.050), (0.032, -0.032), (0.036, -0.004), (0.020, 0.018), (0.016, 0.034), (0.002, 0.062), (-0.008, 0.030), (-0.022, 0.022), (-0.036, -0.006), (-0.030, -0.034)])
    raised(body, "Sign", flame)
    raised(body, "Bright", moved(flame, 0.001, -0.018, 0.52), y=0.025)


def polar_night(m, v):
    """A star of six rays over a frozen ridge."""
    body = plate(m)
    raised(body, "Dark", [(-0.056, -0.036), (0.056, -0.036), (0.036, -0.012), (0.024, -0.022), (0.004, -0.002), (-0.018, -0.020), (-0.034, -0.008)], high=0.006)
    star = [(math.sin(i * math.pi / 6) * (0.036 if i % 2 == 0 else 0.011), math.cos(i * math.pi / 6) * (0.036 if i % 2 == 0 else 0.011) + 0.026) for i in range(12)]
    raised(body, "Sign", star, high=0.014)
