"""Armour in three makes: Ridge wears goggles and pouches, Bastion is all plates, Polaris glows."""

import math

import bmesh
from mathutils import Matrix, Vector

from things import emblem, front, hexagon


def helmet(m, v):
    body = m.node("Body")
    shell = bmesh.new()
    bmesh.ops.create_uvsphere(shell, u_segments=12, v_segments=8, radius=1)
    bmesh.ops.delete(shell, geom=[x for x in shell.verts if x.co.z < -0.05], context="VERTS")
    for vert in shell.verts:
        vert.co = Vector((vert.co.x * 0.128, vert.co.y * 0.150 + 0.004, max(0.0, vert.co.z) * 0.150 + 0.085))
    edge = bmesh.ops.extrude_edge_only(shell, edges=[e for e in shell.edges if len(e.link_faces) == 1])
    for vert in [g for g in edge["geom"] if isinstance(g, bmesh.types.BMVert)]:
        vert.co.z -= 0.050 if vert.co.y < 0.06 else 0.012
    bmesh.ops.holes_fill(shell, edges=[e for e in shell.edges if len(e.link_faces) == 1])
    body.solid("Body", shell)
    FACES[v["make"]](body)
    for side in (-1, 1):
        cup = Matrix.Translation((side * 0.128, 0.000, 0.062)) @ Matrix.Rotation(math.radians(-90 * side), 4, "Z")
        body.lathe("Dark", [(-0.010, 0.0), (-0.010, 0.046), (0.010, 0.046), (0.018, 0.036), (0.018, 0.0)], sides=6, place=cup, bevel=0.003)
        body.lathe("Accent", [(0.016, 0.0), (0.016, 0.014), (0.021, 0.014), (0.021, 0.0)], sides=6, place=cup)
        body.box("Steel", (side * 0.119, 0.070, 0.120), (0.010, 0.044, 0.012), bevel=0.003)


def ridge_face(body):
    arc = [(math.cos(a) * 0.157 + 0.004, math.sin(a) * 0.157 + 0.085) for a in [math.radians(d) for d in range(4, 177, 19)]]
    body.band("Dark", arc, 0.014, 0.024, bevel=0.004)
    body.band("Accent", arc[1:-1], 0.020, 0.006, bevel=0.002)
    # The rim, a short peak, and goggles pushed up in three panes.
    rim = [(math.cos(a) * 0.131, math.sin(a) * 0.153 + 0.004) for a in [i * math.tau / 12 for i in range(12)]]
    body.band("Dark", [(y, -x) for x, y in rim], 0.012, 0.008, bevel=0.002, closed=True, place=Matrix.Translation((0, 0, 0.078)) @ Matrix.Rotation(math.radians(-90), 4, "Y"))
    for turn in (-42, 0, 42):
        place = pane(turn, 0.140 if turn else 0.148, 0.118, -14)
        body.box("Dark", (0, 0, 0), (0.100, 0.030, 0.062), bevel=0.007, place=place)
        body.box("Glass", (0, 0.014, 0.001), (0.084, 0.010, 0.042), bevel=0.003, place=place)


def pane(turn, distance, height, lean):
    """A place before the face, so many degrees to the side."""
    return (Matrix.Translation((0, 0.004, height)) @ Matrix.Rotation(math.radians(turn), 4, "Z") @ Matrix.Translation((0, distance, 0))
            @ Matrix.Rotation(math.radians(lean), 4, "X"))


def bastion_face(body):
    """A shield before the whole face, under a heavy brow."""
    for turn in (-46, 0, 46):
        reach = 0.150 if turn else 0.160
        body.box("Dark", (0, 0, 0), (0.118, 0.026, 0.150), bevel=0.008, place=pane(turn, reach, 0.030, -4))
        body.box("Glass", (0, 0.013, 0.022), (0.098, 0.010, 0.058), bevel=0.004, place=pane(turn, reach, 0.030, -4))
        body.box("Body", (0, 0.012, -0.044), (0.098, 0.014, 0.052), bevel=0.006, place=pane(turn, reach, 0.030, -4), shade=0.92)
        body.box("Body", (0, 0, 0), (0.122, 0.050, 0.034), bevel=0.009, place=pane(turn, reach - 0.004, 0.118, -16), shade=1.06)
    for x in (-0.052, 0, 0.052):
        reach = 0.160 if x == 0 else 0.145
        arc = [(math.cos(a) * reach + 0.004, math.sin(a) * reach + 0.085) for a in [math.radians(d) for d in range(24, 168, 18)]]
        body.band("Accent" if x == 0 else "Dark", arc, 0.014, 0.010, bevel=0.003, x=x)
    for x in (-0.022, 0, 0.022):
        body.box("Dark", (x, 0.020, -0.046), (0.010, 0.010, 0.030), bevel=0.002, place=pane(0, 0.160, 0.030, -4))


def polaris_face(body):
    """A smooth mask with a line of light, and a crest that leans back."""
    for turn in (-50, -17, 17, 50):
        body.box("Body", (0, 0, 0), (0.094, 0.030, 0.128), bevel=0.010, place=pane(turn, 0.146, 0.036, 4), shade=1.04)
        body.box("Glass", (0, 0.013, 0.030), (0.088, 0.012, 0.018), bevel=0.003, place=pane(turn, 0.146, 0.036, 4))
    for side in (-1, 1):
        body.box("Accent", (side * 0.022, 0.012, -0.030), (0.010, 0.012, 0.052), bevel=0.002, place=pane(0, 0.146, 0.036, 4))
    fin = [(0.120, 0.160), (0.060, 0.222), (-0.070, 0.272), (-0.150, 0.262), (-0.096, 0.236), (-0.050, 0.196)]
    body.prism("Dark", fin, 0.012, bevel=0.004)
    for side in (-1, 1):
        body.prism("Glass", [(0.092, 0.172), (0.050, 0.210), (-0.070, 0.252), (-0.060, 0.238), (0.040, 0.196)], 0.003, bevel=0.001, x=side * 0.011)


FACES = dict(Ridge=ridge_face, Bastion=bastion_face, Polaris=polaris_face)


def vest(m, v):
    body = m.node("Body")
    chest = [(-0.150, 0.060), (0.150, 0.060), (0.205, 0.150), (0.205, 0.290), (0.150, 0.350), (0.150, 0.430), (0.080, 0.445), (0.050, 0.395), (-0.050, 0.395), (-0.080, 0.445),
             (-0.150, 0.430), (-0.150, 0.350), (-0.205, 0.290), (-0.205, 0.150)]
    front(body, "Dark", chest, 0.075, bevel=0.016, segments=2)
    CHESTS[v["make"]](body)
    for side in (-1, 1):
        body.band("Dark", [(0.060, 0.410), (0.030, 0.474), (-0.030, 0.474), (-0.060, 0.410)], 0.016, 0.034, bevel=0.005, x=side * 0.115)
        body.box("Accent", (side * 0.115, 0.066, 0.405), (0.046, 0.014, 0.020), bevel=0.003)
        body.box("Body", (side * 0.208, 0.0, 0.215), (0.020, 0.090, 0.110), bevel=0.006, shade=0.9)


def ridge_chest(body):
    plate = [(-0.110, 0.130), (0.110, 0.130), (0.150, 0.190), (0.150, 0.290), (0.105, 0.350), (-0.105, 0.350), (-0.150, 0.290), (-0.150, 0.190)]
    front(body, "Body", plate, 0.022, y=0.080, bevel=0.009)
    front(body, "Body", [(-0.034, 0.120), (0.034, 0.120), (0.034, 0.360), (-0.034, 0.360)], 0.016, y=0.098, bevel=0.008, shade=1.08)
    emblem(body, 0.118, 0.285, 0.030)
    for x in (-0.115, 0.0, 0.115):
        body.box("Body", (x, 0.094, 0.094), (0.092, 0.050, 0.086), bevel=0.008, shade=0.88)
        body.box("Dark", (x, 0.098, 0.126), (0.098, 0.052, 0.030), bevel=0.006)
        body.box("Accent", (x, 0.126, 0.118), (0.022, 0.006, 0.012), bevel=0.001)


def bastion_chest(body):
    """One thick breastplate over a belly of bands, and plates on the shoulders."""
    front(body, "Body", [(-0.120, 0.215), (0.120, 0.215), (0.172, 0.262), (0.160, 0.352), (0.070, 0.382), (-0.070, 0.382), (-0.160, 0.352), (-0.172, 0.262)], 0.034, y=0.084, bevel=0.012)
    front(body, "Accent", [(-0.150, 0.262), (0.150, 0.262), (0.140, 0.248), (-0.140, 0.248)], 0.008, y=0.118, bevel=0.002)
    emblem(body, 0.122, 0.322, 0.034)
    for i, half in enumerate((0.150, 0.138, 0.126)):
        front(body, "Body", [(-half, 0.168 - i * 0.046), (half, 0.168 - i * 0.046), (half + 0.012, 0.206 - i * 0.046), (-half - 0.012, 0.206 - i * 0.046)], 0.024, y=0.082 - i * 0.004, bevel=0.007, shade=0.94 - i * 0.05)
    for side in (-1, 1):
        for i in range(3):
            place = Matrix.Translation((side * (0.186 + i * 0.022), 0.010, 0.418 - i * 0.040)) @ Matrix.Rotation(math.radians(side * (34 + i * 14)), 4, "Y")
            body.box("Body", (0, 0, 0), (0.098, 0.150 - i * 0.012, 0.026), bevel=0.009, place=place, shade=1.06 - i * 0.08)


def polaris_chest(body):
    """A star of light between plates that follow the ribs."""
    front(body, "Glass", hexagon(0.046, math.pi / 6, (0, 0.292)), 0.012, y=0.096, bevel=0.004)
    front(body, "White", hexagon(0.024, math.pi / 6, (0, 0.292)), 0.006, y=0.110, bevel=0.003)
    for side in (-1, 1):
        for i, (low, high, out) in enumerate(((0.292, 0.376, 0.150), (0.206, 0.280, 0.170), (0.136, 0.194, 0.150), (0.080, 0.126, 0.126))):
            plate = [(side * 0.052, high - 0.004), (side * out, high), (side * (out + 0.014), low + 0.020), (side * 0.050, low - 0.012)]
            front(body, "Body", plate if side < 0 else plate[::-1], 0.022, y=0.086, bevel=0.008, shade=1.06 - i * 0.05)
            line = [(side * 0.060, low - 0.006), (side * out, low + 0.014), (side * out, low + 0.007), (side * 0.060, low - 0.013)]
            front(body, "Glass", line if side < 0 else line[::-1], 0.006, y=0.094, bevel=0.001)
        shoulder = Matrix.Translation((side * 0.166, 0.006, 0.404)) @ Matrix.Rotation(math.radians(side * 38), 4, "Y")
        body.box("Body", (0, 0, 0), (0.104, 0.140, 0.036), bevel=0.012, place=shoulder, shade=1.04)
        body.box("Accent", (0, 0.068, 0), (0.070, 0.010, 0.014), bevel=0.002, place=shoulder)


CHESTS = dict(Ridge=ridge_chest, Bastion=bastion_chest, Polaris=polaris_chest)


def guards(m, v):
    """Plates for thigh, knee and shin, left and right."""
    body = m.node("Body")
    for side in (-1, 1):
        x = side * 0.115
        thigh = [(-0.062, 0.300), (0.062, 0.300), (0.082, 0.350), (0.076, 0.480), (0.040, 0.510), (-0.040, 0.510), (-0.076, 0.480), (-0.082, 0.350)]
        shin = [(-0.036, 0.000), (0.036, 0.000), (0.064, 0.060), (0.070, 0.190), (0.044, 0.218), (-0.044, 0.218), (-0.070, 0.190), (-0.064, 0.060)]
        for outline, y in ((thigh, 0.0), (shin, -0.006)):
            front(body, "Dark", [(u * 1.10 + x, w) for u, w in outline], 0.036, y=y - 0.030, bevel=0.012)
            front(body, "Body", [(u + x, w) for u, w in outline], 0.020, y=y + 0.012, bevel=0.010)
        GUARDS[v["make"]](body, x)
        knee = [(px * 1.0 + x, pz + 0.262) for px, pz in hexagon(0.070, math.pi / 6)]
        front(body, "Dark", knee, 0.034, y=0.010, bevel=0.012)
        front(body, "Accent", [(px * 0.62 + x, pz * 0.62 + 0.262) for px, pz in hexagon(0.070, math.pi / 6)], 0.010, y=0.044, bevel=0.005)
        for z in (0.405, 0.120):
            body.box("Steel", (x, -0.040, z), (0.176, 0.052, 0.022), bevel=0.004, shade=0.8)


def ridge_guard(body, x):
    front(body, "Body", [(x - 0.016, 0.325), (x + 0.016, 0.325), (x + 0.016, 0.490), (x - 0.016, 0.490)], 0.014, y=0.028, bevel=0.006, shade=1.08)
    front(body, "Body", [(x - 0.014, 0.030), (x + 0.014, 0.030), (x + 0.014, 0.205), (x - 0.014, 0.205)], 0.014, y=0.022, bevel=0.006, shade=1.08)


def bastion_guard(body, x):
    """Bands across thigh and shin."""
    for low, half in ((0.312, 0.074), (0.366, 0.082), (0.420, 0.078), (0.050, 0.062), (0.100, 0.068), (0.150, 0.070)):
        front(body, "Body", [(x - half, low), (x + half, low), (x + half * 0.94, low + 0.044), (x - half * 0.94, low + 0.044)], 0.016, y=0.030, bevel=0.007, shade=1.05)


def polaris_guard(body, x):
    """Lines of light that meet at the knee."""
    for side in (-1, 1):
        for a, b in (((0.044, 0.480), (0.020, 0.340)), ((0.020, 0.190), (0.040, 0.030))):
            line = [(x + side * a[0], a[1]), (x + side * (a[0] + 0.009), a[1]), (x + side * (b[0] + 0.009), b[1]), (x + side * b[0], b[1])]
            front(body, "Glass", line if side < 0 else line[::-1], 0.008, y=0.030, bevel=0.001)


GUARDS = dict(Ridge=ridge_guard, Bastion=bastion_guard, Polaris=polaris_guard)
