"""Small things a player owns: what heals, what protects, cases, money, charms. They look along +Y and stand on z = 0."""

import math

import bmesh
from mathutils import Matrix, Vector

from piece import FACE, UP

NAVY = dict(colour="#31405E", rough=0.5)
DARK = dict(colour="#27303F", rough=0.7)
STEEL = dict(colour="#97A3B5", metal=0.5, rough=0.35)
AMBER = dict(colour="#FFB52E", rough=0.4)
WHITE = dict(colour="#F2F5FA", rough=0.5)


def hexagon(radius, turn=0.0, centre=(0, 0)):
    return [(centre[0] + math.cos(a) * radius, centre[1] + math.sin(a) * radius) for a in [turn + i * math.pi / 3 for i in range(6)]]


def front(node, mat, outline, half, y=0.0, **more):
    """A front view (across, up), thick along Y around `y`."""
    node.prism(mat, [(-u, v) for u, v in outline], half, place=Matrix.Translation((0, y, 0)) @ FACE, **more)


def emblem(node, y, z, radius, bright="Accent", plain="White", half=0.004):
    """Six facets, one of them bright: the sign of the house."""
    for i in range(6):
        a, b = math.pi / 6 + i * math.pi / 3, math.pi / 6 + (i + 1) * math.pi / 3
        inner = Vector((math.cos((a + b) / 2), math.sin((a + b) / 2))) * radius * 0.07
        facet = [inner, inner + Vector((math.cos(a), math.sin(a))) * radius, inner + Vector((math.cos(b), math.sin(b))) * radius]
        front(node, bright if i == 0 else plain, [(f.x, f.y + z) for f in facet], half, y=y, bevel=half * 0.3)


def medkit(m, v):
    body = m.node("Body")
    body.loft("White", [(-0.055, 0.150, 0.010, 0.210, 0.030, 0.030), (-0.045, 0.160, 0.000, 0.220, 0.034, 0.034), (0.045, 0.160, 0.000, 0.220, 0.034, 0.034),
                        (0.055, 0.150, 0.010, 0.210, 0.030, 0.030)], bevel=0.004, segments=2)
    body.loft("Green", [(-0.008, 0.1625, -0.002, 0.222, 0.035, 0.035), (0.008, 0.1625, -0.002, 0.222, 0.035, 0.035)], bevel=0.002)
    cross = [(-0.024, 0.024), (-0.024, 0.066), (0.024, 0.066), (0.024, 0.024), (0.066, 0.024), (0.066, -0.024), (0.024, -0.024), (0.024, -0.066), (-0.024, -0.066),
             (-0.024, -0.024), (-0.066, -0.024), (-0.066, 0.024)]
    for side in (-1, 1):
        front(body, "Green", [(x, z + 0.108) for x, z in cross], 0.006, y=side * 0.056, bevel=0.003)
    body.band("Dark", [(-0.055, 0.214), (-0.047, 0.252), (0.047, 0.252), (0.055, 0.214)], 0.016, 0.014, bevel=0.004, place=FACE)
    for x in (-0.105, 0.105):
        body.box("Accent", (x, 0.0, 0.205), (0.030, 0.050, 0.040), bevel=0.005)
        body.box("Dark", (x, 0.0, 0.004), (0.040, 0.100, 0.014), bevel=0.004)


def adrenaline(m, v):
    """An injector, leaning as if somebody had just put it down."""
    lean = Matrix.Translation((0.045, 0, 0.012)) @ Matrix.Rotation(math.radians(-32), 4, "Y") @ UP
    body = m.node("Body")
    body.lathe("Orange", [(0.030, 0.0), (0.030, 0.022), (0.036, 0.027), (0.060, 0.027), (0.060, 0.0)], sides=6, place=lean, bevel=0.002)
    body.lathe("Glow", [(0.058, 0.0), (0.058, 0.0215), (0.128, 0.0215), (0.128, 0.0)], sides=6, place=lean)
    for i in range(6):
        a = (i + 0.5) * math.pi / 3
        body.box("Dark", (math.cos(a + math.pi / 6) * 0.0245, 0.093, math.sin(a + math.pi / 6) * 0.0245), (0.006, 0.072, 0.006), bevel=0.001, place=lean)
    body.lathe("Orange", [(0.126, 0.0), (0.126, 0.027), (0.158, 0.027), (0.164, 0.022), (0.164, 0.0)], sides=6, place=lean, bevel=0.002)
    body.lathe("White", [(0.140, 0.0), (0.140, 0.0285), (0.148, 0.0285), (0.148, 0.0)], sides=6, place=lean, bevel=0.001)
    body.lathe("Dark", [(0.162, 0.0), (0.162, 0.012), (0.188, 0.012), (0.188, 0.024), (0.196, 0.024), (0.196, 0.0)], sides=6, place=lean, bevel=0.0015)
    body.lathe("Steel", [(0.000, 0.0), (0.000, 0.0022), (0.020, 0.0022), (0.020, 0.010), (0.032, 0.014), (0.032, 0.0)], sides=8, place=lean)


def notes(body, place):
    """A bundle of notes in its paper band."""
    for sheet in range(3):
        body.box("Body", (0, 0, 0.005 + sheet * 0.0102), (0.170 - 0.003 * (sheet % 2), 0.086, 0.0095), bevel=0.0012, place=place, shade=(0.9, 1.05, 1.0)[sheet])
    body.box("White", (0, 0, 0.0156), (0.044, 0.089, 0.0335), bevel=0.001, place=place)


def cash(m, v):
    body = m.node("Body")
    for i, (turn, x, y) in enumerate(((4, 0, 0), (-7, 0.006, 0.004), (11, -0.008, 0.0))):
        notes(body, Matrix.Translation((x, y, i * 0.034)) @ Matrix.Rotation(math.radians(turn), 4, "Z"))
    top = Matrix.Translation((-0.008, 0, 0.101)) @ Matrix.Rotation(math.radians(11), 4, "Z")
    body.lathe("Accent", [(0, 0), (0, 0.0165), (0.002, 0.0155), (0.002, 0)], sides=6, place=top @ UP)
    for x in (-1, 1):
        body.lathe("White", [(0, 0), (0, 0.011), (0.0012, 0.011), (0.0012, 0)], sides=6, place=top @ Matrix.Translation((x * 0.054, 0, -0.0015)) @ UP)


def coin(body, place, shade=1.0):
    """Lies on its place."""
    place = place @ UP
    body.lathe("Body", [(0, 0), (0, 0.040), (0.003, 0.043), (0.010, 0.043), (0.013, 0.040), (0.013, 0.033), (0.0105, 0.031), (0.0105, 0)], sides=6, place=place, shade=shade)
    body.lathe("Bright", [(0.0100, 0), (0.0100, 0.018), (0.0125, 0.016), (0.0125, 0)], sides=6, place=place)


def gold(m, v):
    """Hexagonal coins: a stack, a lower one, one leaning."""
    body = m.node("Body")
    for i in range(5):
        coin(body, Matrix.Translation((-0.030 + 0.002 * (i % 2), -0.020, i * 0.0132)) @ Matrix.Rotation(0.25 * i, 4, "Z"), 0.94 + 0.06 * (i % 2))
    for i in range(2):
        coin(body, Matrix.Translation((0.052, 0.010, i * 0.0132)) @ Matrix.Rotation(0.4 * i + 0.2, 4, "Z"))
    coin(body, Matrix.Translation((-0.002, 0.040, 0.036)) @ Matrix.Rotation(math.radians(15), 4, "Z") @ Matrix.Rotation(math.radians(-68), 4, "X"), 1.04)


def key(body, place):
    """Upright, its middle on the place."""
    place = place @ FACE
    ring = [(-u, w) for u, w in hexagon(0.034, math.pi / 6, (0, 0.048))]
    body.band("Body", ring, 0.017, 0.0085, bevel=0.003, closed=True, place=place)
    body.prism("Body", [(-0.0085, 0.018), (0.0085, 0.018), (0.0085, -0.072), (0.0, -0.080), (-0.0085, -0.072)], 0.0075, bevel=0.0025, place=place)
    body.prism("Body", [(0.004, -0.034), (0.030, -0.034), (0.030, -0.047), (0.004, -0.047)], 0.006, bevel=0.002, place=place, shade=1.05)
    body.prism("Body", [(0.004, -0.056), (0.024, -0.056), (0.024, -0.069), (0.004, -0.069)], 0.006, bevel=0.002, place=place, shade=1.05)
    body.prism("Accent", hexagon(0.0270, math.pi / 6, (0, 0.048)), 0.0050, bevel=0.002, place=place)
    body.prism("Bright", [(-0.014, 0.013), (0.014, 0.013), (0.014, 0.005), (-0.014, 0.005)], 0.0100, bevel=0.002, place=place)


def keys(m, v):
    key(m.node("Body"), Matrix.Translation((0, 0, 0.075)) @ Matrix.Rotation(math.radians(-38), 4, "Y"))


def crown(m, v):
    """Six-sided, a point over each side."""
    body = m.node("Body")

    def ring(mat, inner, outer, low, high, **more):
        """`inner` and `outer` are the radii at the foot, `high` the heights over corners and sides. It opens upwards."""
        mesh, columns = bmesh.new(), []
        for i in range(12):
            a, flat = i * math.pi / 6, math.cos(math.pi / 6) if i % 2 else 1
            columns.append([mesh.verts.new((math.cos(a) * r * flat, math.sin(a) * r * flat, z))
                            for r, z in ((inner, low), (outer, low), (outer + 0.28 * (high[i % 2] - low), high[i % 2]), (inner + 0.28 * (high[i % 2] - low), high[i % 2]))])
        for one, other in zip(columns, columns[1:] + columns[:1]):
            for j in range(4):
                mesh.faces.new((one[j], other[j], other[j - 3], one[j - 3]))
        body.solid(mat, mesh, **more)

    ring("Body", 0.094, 0.104, 0.010, (0.068, 0.150), bevel=0.002)
    ring("Trim", 0.090, 0.111, 0.000, (0.016, 0.016), bevel=0.003)
    ring("Trim", 0.098, 0.117, 0.046, (0.057, 0.057), bevel=0.002)
    body.lathe("Velvet", [(0.004, 0), (0.004, 0.086), (0.050, 0.092), (0.082, 0.070), (0.096, 0.030), (0.098, 0)], sides=12, place=UP, bevel=0.002)
    for i in range(6):
        side = Matrix.Rotation(i * math.pi / 3, 4, "Z")
        body.prism("Gem", hexagon(0.0135, math.pi / 6), 0.004, bevel=0.002, place=side @ Matrix.Translation((0, 0.098, 0.031)) @ FACE)
        ball = bmesh.new()
        bmesh.ops.create_icosphere(ball, subdivisions=2, radius=0.0125)
        body.solid("Bright", ball, place=side @ Matrix.Translation((0, 0.123, 0.154)))
