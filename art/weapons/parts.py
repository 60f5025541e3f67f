"""Pieces that weapons share: grips, triggers, rails, sights, barrels, magazines, stocks.

The hand that shoots holds the origin. A side view is (y, z): forward, up.
"""

import math

import bmesh
from mathutils import Matrix, Vector


def shifted(points, y=0.0, z=0.0):
    return [(p[0] + y, p[1] + z) for p in points]


def pistol_grip(m, half=0.0165, length=1.0, top=0.036):
    """Swells for the fingers in front, a beaver tail behind, a plate at the foot."""
    body = m.node("Body")
    front = [(0.027, top), (0.020, 0.016), (0.021, 0.002), (0.013, -0.014), (0.013, -0.030), (0.002, -0.052 * length)]
    foot = [(-0.001, -0.066 * length), (-0.044, -0.060 * length)]
    back = [(-0.038, -0.040 * length), (-0.025, -0.004), (-0.029, 0.016), (-0.040, 0.026), (-0.040, top)]
    body.prism("Grip", front + foot + back, half, bevel=0.0055)
    ridge = [(0.010, -0.006), (0.006, -0.044 * length), (-0.030, -0.038 * length), (-0.019, -0.004)]
    body.prism("Grip", ridge, half + 0.0012, bevel=0.001, shade=0.72)
    body.prism("Metal", shifted([(0.003, 0.0), (0.001, -0.007), (-0.046, -0.001), (-0.044, 0.006)], z=-0.064 * length),
               half * 0.98, bevel=0.0015, shade=0.7)


def trigger(m, y=0.048, top=0.036, mat="Metal"):
    pull = m.node("Trigger", (0, y, top))
    pull.band("Accent", [(y, top + 0.004), (y + 0.003, top - 0.010), (y - 0.001, top - 0.020), (y + 0.005, top - 0.029)],
              0.006, 0.0035, bevel=0.001)
    m.node("Body").band(mat, [(0.018, top - 0.024), (0.028, top - 0.037), (y + 0.018, top - 0.037),
                              (y + 0.032, top - 0.024), (y + 0.034, top + 0.004)], 0.0045, 0.0065, shade=0.8)


def seam(m, start, end, z, half):
    """The dark line where two halves of a body meet, with a lighter lip below it."""
    body = m.node("Body")
    body.prism("Grip", [(start, z - 0.0008), (end, z - 0.0008), (end, z + 0.0014), (start, z + 0.0014)], half + 0.0007, bevel=0, shade=0.35)
    body.prism("Metal", [(start + 0.002, z - 0.0030), (end - 0.002, z - 0.0030), (end - 0.002, z - 0.0008), (start + 0.002, z - 0.0008)], half + 0.0007, bevel=0, shade=0.9)


def lid(m, start, end):
    """The dark line along both sides where a cover lies on the receiver. Its ends are (y, half width, z)."""
    m.node("Body").loft("Grip", [(y, half + 0.0006, z, z + 0.0012, 0, 0) for y, half, z in (start, end)], bevel=0, shade=0.35)


def joint(m, y, half, low, high, cut_low, cut_high):
    """The dark line around a body where its next part begins."""
    m.node("Body").loft("Grip", [(at, half + 0.0007, low - 0.0007, high + 0.0007, cut_low, cut_high) for at in (y, y + 0.0025)], bevel=0, shade=0.35)


def butt_pad(m, back, low, high, half):
    """Ribbed rubber behind a plate: what the shoulder meets."""
    body = m.node("Body")
    body.prism("Metal", [(back + 0.017, high), (back + 0.022, high), (back + 0.022, low), (back + 0.017, low)], half * 0.96, bevel=0.001, shade=0.8)
    body.prism("Grip", [(back, high - 0.004), (back + 0.017, high + 0.001), (back + 0.017, low - 0.001), (back + 0.003, low + 0.002), (back - 0.005, (low + high) / 2 - 0.006)],
               half, bevel=0.004, shade=0.9)
    count = int((high - low) / 0.013)
    for i in range(1, count):
        z = low + (high - low) * i / count
        body.box("Grip", (0, back + 0.010, z), (half * 2 + 0.0016, 0.010, 0.0035), bevel=0, shade=0.4)


def controls(m, side, z, magazine):
    """What fingers reach: a lever for the kind of fire, the catch of the bolt, the button that drops the magazine."""
    body = m.node("Body")
    for x in (-1, 1):
        turn = Matrix.Translation((x * side, -0.020, z)) @ Matrix.Rotation(math.radians(-90 * x), 4, "Z")
        body.lathe("Metal", [(0, 0.0), (0, 0.0072), (0.0018, 0.0072), (0.0026, 0.0060), (0.0026, 0.0)], sides=10, place=turn, shade=0.9)
        body.prism("Accent", [(-0.022, z - 0.0022), (-0.002, z + 0.0014), (-0.002, z + 0.0046), (-0.022, z + 0.0026)], 0.0014, bevel=0.0006, x=x * (side + 0.0032))
    body.prism("Metal", [(0.016, z - 0.004), (0.026, z - 0.004), (0.028, z + 0.013), (0.014, z + 0.013)], 0.0016, bevel=0.0008, x=-side - 0.0008)
    catch = Matrix.Translation((side, magazine - 0.042, z - 0.004)) @ Matrix.Rotation(math.radians(-90), 4, "Z")
    body.lathe("Accent", [(0, 0.0), (0, 0.0046), (0.0026, 0.0046), (0.0034, 0.0034), (0.0034, 0.0)], sides=8, place=catch)


def rail(m, start, end, z):
    """A toothed bar that sights clamp to."""
    half = 0.0095
    body = m.node("Body")
    body.prism("Metal", [(start, z - 0.004), (end, z - 0.004), (end - 0.003, z + 0.002), (start + 0.003, z + 0.002)],
               half * 0.8, bevel=0, shade=0.7)
    count = int((end - start) / 0.0145)
    for i in range(count):
        y = start + (i + 0.5) * (end - start) / count
        body.box("Metal", (0, y, z + 0.003), (half * 2, 0.008, 0.0055), bevel=0.0012, shade=0.8)


def iron_sight(m, y, z, height=0.030, post=True):
    """A post between two ears; without it the notch that one looks through."""
    body = m.node("Body")
    top = z + height * (0.55 if post else 0.3)
    body.prism("Metal", [(y - 0.013, z), (y + 0.013, z), (y + 0.006, top), (y - 0.006, top)],
               0.010, bevel=0.0015, shade=0.75)
    for side in (-1, 1):
        body.prism("Metal", [(y - 0.006, z + height * 0.3), (y + 0.006, z + height * 0.3), (y + 0.004, z + height),
                             (y - 0.004, z + height)], 0.002, bevel=0.0008, x=side * 0.009, shade=0.8)
    if post:
        # Dark on both sides, or it is lost before whatever has the accent's colour.
        body.box("Accent", (0, y, z + height * 0.68), (0.0035, 0.004, height * 0.42), bevel=0.0006)
        for side in (-1, 1):
            body.box("Grip", (side * 0.0026, y, z + height * 0.68), (0.0017, 0.004, height * 0.42), bevel=0, shade=0.3)


def folded_sight(m, y, z):
    """The front sight laid down on its hinge, where another sight is looked through."""
    body = m.node("Body")
    body.prism("Metal", [(y - 0.030, z + 0.002), (y + 0.010, z), (y + 0.010, z + 0.008), (y + 0.003, z + 0.011), (y - 0.030, z + 0.007)], 0.0085, bevel=0.0015, shade=0.75)
    body.box("Accent", (0, y - 0.014, z + 0.0090), (0.0035, 0.014, 0.003), bevel=0.0006)


def red_dot(m, y, z):
    """A hood with a slanted pane to look through. It stands on a narrow foot, so that the eye sees more of the target than of the gun."""
    body = m.node("Body")
    body.prism("Grip", [(y - 0.034, z), (y + 0.030, z), (y + 0.028, z + 0.009), (y - 0.032, z + 0.008)], 0.0150, bevel=0.002)
    body.prism("Grip", [(y - 0.020, z + 0.006), (y + 0.026, z + 0.006), (y + 0.022, z + 0.018), (y - 0.004, z + 0.018)], 0.0105, bevel=0.002)
    outer = [(-0.017, 0.017), (0.017, 0.017), (0.021, 0.024), (0.021, 0.047), (0.015, 0.055), (-0.015, 0.055), (-0.021, 0.047), (-0.021, 0.024)]
    turn = Matrix.Translation((0, y + 0.012, z)) @ Matrix.Rotation(math.radians(90), 4, "Z")
    body.band("Grip", outer, 0.0028, 0.011, bevel=0.0008, closed=True, place=turn)
    body.prism("Glass", shifted([(0.004, 0.018), (0.006, 0.018), (0.009, 0.053), (0.007, 0.053)], y, z), 0.0185, bevel=0)
    body.box("Accent", (0.0155, y - 0.012, z + 0.006), (0.003, 0.008, 0.005), bevel=0.001)
    m.place("Reticle", (0, y + 0.014, z + 0.037))
    m.place("Sight", (0, y - 0.060, z + 0.037))


def scope(m, y, z, length=0.30):
    """A long glass on two rings, hooded in front, with a turret on top and at the right."""
    body = m.node("Body")
    axis = z + 0.036
    a, b = y - length * 0.45, y + length * 0.55
    # The eye looks into a short dark tube with the glass at its end.
    body.lathe("Grip", [(a + 0.0095, 0.0), (a + 0.0095, 0.0172), (a + 0.002, 0.0180), (a, 0.0192), (a, 0.0218), (a + 0.004, 0.0225), (a + 0.040, 0.0225), (a + 0.060, 0.0155), (b - 0.110, 0.0155),
                        (b - 0.075, 0.0280), (b - 0.004, 0.0280), (b, 0.0260), (b, 0.0235), (b - 0.012, 0.0225), (b - 0.012, 0.0)],
               sides=12, z=axis)
    _lens(body, b - 0.012, b - 0.0075, 0.0224, axis)
    _lens(body, a + 0.0095, a + 0.0055, 0.0172, axis)
    body.lathe("Accent", [(b - 0.072, 0.0272), (b - 0.072, 0.0288), (b - 0.066, 0.0288), (b - 0.066, 0.0272)], sides=12, z=axis)
    up = Matrix.Translation((0, y + 0.004, axis + 0.012)) @ Matrix.Rotation(math.radians(90), 4, "X")
    right = Matrix.Translation((0.012, y + 0.004, axis)) @ Matrix.Rotation(math.radians(-90), 4, "Z")
    for place in (up, right):
        body.lathe("Metal", [(0, 0.0), (0, 0.012), (0.013, 0.012), (0.015, 0.010), (0.015, 0.0)], sides=8, place=place)
    body.box("Grip", (0, y + 0.004, axis), (0.036, 0.034, 0.036), bevel=0.006, shade=0.9)
    for ring in (y - 0.045, y + 0.055):
        body.prism("Metal", [(ring - 0.011, z - 0.002), (ring + 0.011, z - 0.002), (ring + 0.009, axis + 0.002), (ring - 0.009, axis + 0.002)],
                   0.0185, bevel=0.003, shade=0.75)
        body.lathe("Metal", [(ring - 0.009, 0.014), (ring - 0.009, 0.0195), (ring + 0.009, 0.0195), (ring + 0.009, 0.014)], sides=12, z=axis,
                   shade=0.8)
    m.place("Reticle", (0, b - 0.012, axis))
    m.place("Sight", (0, a - 0.050, axis))


def _lens(body, edge, middle, radius, axis):
    """A bulging glass: deep below, the sky's light above, and a window that mirrors in it."""
    out = 1 if middle > edge else -1
    deep = lambda place: 0.20 + 0.42 * max(0.0, min(1.0, (place.z - axis) / radius * 0.5 + 0.45)) ** 1.6  # noqa: E731
    body.lathe("Glow", [(edge, radius), (edge + (middle - edge) * 0.55, radius * 0.74), (edge + (middle - edge) * 0.9, radius * 0.40), (middle, 0.0)], sides=16, z=axis, shade=deep)
    shine = middle + out * 0.0002
    for start, end, shade in ((0.42, 0.68, 1.0), (0.72, 0.80, 0.8)):
        part = bmesh.new()
        steps = [radius * (start + (end - start) * i) for i in (0, 1)]
        rows = [[part.verts.new((math.cos(t) * r, shine - (middle - edge) * (r / radius) ** 2 * 0.9, axis + math.sin(t) * r)) for t in (1.9 + i * 0.22 for i in range(6))] for r in steps]
        for i in range(5):
            part.faces.new((rows[0][i], rows[0][i + 1], rows[1][i + 1], rows[1][i])[::out])
        body.solid("Glow", part, shade=shade, sheet=True)


def barrel(m, start, end, z, radius=0.0095, muzzle="brake"):
    """Ends with a hexagonal brake, a fat choke, a long silencer or a plain crown."""
    body = m.node("Body")
    body.lathe("Metal", [(start, 0.0), (start, radius * 1.25), (start + (end - start) * 0.3, radius * 1.25),
                         (start + (end - start) * 0.34, radius), (end, radius), (end, radius * 0.55), (end - 0.02, radius * 0.5), (end - 0.02, 0)],
               sides=10, z=z)
    if muzzle == "brake":
        wide = radius * 1.95
        a = end - 0.012
        body.lathe("Grip", [(a, radius), (a + 0.004, wide), (a + 0.060, wide), (a + 0.066, wide * 0.85), (a + 0.066, radius * 0.62),
                            (a + 0.040, radius * 0.55), (a + 0.040, 0)], sides=6, z=z, bevel=0.0012, turn=0)
        for i in range(3):
            body.box("Metal", (0, a + 0.016 + i * 0.014, z), (wide * 1.86, 0.006, wide * 0.62), bevel=0.0008, shade=0.45)
        end = a + 0.066
    elif muzzle == "choke":
        body.lathe("Metal", [(end - 0.03, radius), (end - 0.026, radius * 1.28), (end, radius * 1.28), (end, radius * 0.75),
                             (end - 0.02, radius * 0.7), (end - 0.02, 0)], sides=10, z=z, shade=0.85)
    elif muzzle == "silencer":
        a, end = end - 0.030, end + 0.160
        body.lathe("Grip", [(a, radius), (a + 0.004, 0.0215), (end - 0.004, 0.0215), (end, 0.0185), (end, 0.0070), (end - 0.020, 0.0065), (end - 0.020, 0)], sides=8, z=z, bevel=0.0015)
        for ring in (a + 0.012, end - 0.022):
            body.lathe("Accent", [(ring, 0.0210), (ring, 0.0224), (ring + 0.006, 0.0224), (ring + 0.006, 0.0210)], sides=8, z=z)
    m.place("Muzzle", (0, end + 0.002, z))
    return end


def box_magazine(m, y, top, length, width=0.058, curve=0.0, half=0.0125):
    """`curve` is how far the foot runs ahead of the top."""
    clip = m.node("Magazine", (0, y, top))
    steps = 5 if curve else 1
    front, back = [], []
    for i in range(steps + 1):
        t = i / steps
        shift = curve * t * t
        lean = -2 * curve * t / max(length, 1e-3) if curve else 0
        across = Vector((math.cos(math.atan(-lean)), math.sin(math.atan(-lean)))) * width / 2
        centre = Vector((y + shift, top - length * t))
        front.append(tuple(centre + across))
        back.append(tuple(centre - across))
    clip.prism("Grip", front + back[::-1], half, bevel=0.003)
    inner = [tuple(Vector(f) * 0.80 + Vector(b) * 0.20) for f, b in zip(front, back)]
    outer = [tuple(Vector(f) * 0.22 + Vector(b) * 0.78) for f, b in zip(front, back)]
    keep = slice(1, steps) if steps > 2 else slice(0, steps + 1)
    clip.prism("Grip", inner[keep] + outer[keep][::-1], half + 0.0016, bevel=0.0012, shade=0.75)
    a, b = Vector(front[-1]), Vector(back[-1])
    down = Vector(((a - b).y, -(a - b).x)).normalized() * 0.010
    out = (a - b).normalized() * 0.004
    clip.prism("Accent", [tuple(a + out), tuple(a + out + down), tuple(b - out + down), tuple(b - out)],
               half + 0.0025, bevel=0.002)


def bolt(m, y, z, side=0.024, knob=False, length=0.030):
    """The cover of the port with the handle that moves with it."""
    slide = m.node("Bolt", (0, y, z))
    slide.box("Metal", (side, y, z), (0.0035, 0.056, 0.018), bevel=0.001, shade=1.05)
    arm = Matrix.Translation((side - 0.002, y + 0.022, z + 0.003)) @ Matrix.Rotation(math.radians(-90), 4, "Z")
    slide.lathe("Metal", [(0, 0), (0, 0.0048), (length * 0.7, 0.0042), (length * 0.7, 0.0075 if knob else 0.0055),
                          (length, 0.0085 if knob else 0.0055), (length + 0.004, 0.004), (length + 0.004, 0)], sides=8, place=arm)
    m.place("Shell", (side + 0.004, y, z))


def screws(m, points, side, radius=0.0036):
    """Pins through the body: hexagon heads at both faces."""
    for y, z in points:
        turn = Matrix.Translation((0, y, z)) @ Matrix.Rotation(math.radians(90), 4, "Z")
        m.node("Body").lathe("Metal", [(-side - 0.0014, 0), (-side - 0.0014, radius), (side + 0.0014, radius), (side + 0.0014, 0)],
                           sides=6, place=turn, shade=0.8)


def slots(m, ys, low, high, half, width=0.012, lean=0.010):
    """Dark slanted openings seen at both sides."""
    for y in ys:
        m.node("Body").prism("Grip", [(y, low), (y + width, low), (y + width + lean, high), (y + lean, high)], half + 0.0008, bevel=0, shade=0.42)
