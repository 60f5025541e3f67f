"""Charms: little things that hang from guns. Each hangs from its ring at the origin; the pendant swings below."""

import math

import bmesh
from mathutils import Matrix, Vector

from piece import FACE, UP
from things import emblem, front, hexagon

# Where a pendant's own eye ends and its body may begin.
TOP = -0.0235


def hang(m):
    """Ring, link and the pendant's eye. Returns the pendant."""
    ring = m.node("Ring", (0, 0, 0))
    ring.band("Steel", [(math.cos(i * math.tau / 8) * 0.0055, math.sin(i * math.tau / 8) * 0.0055 - 0.0055) for i in range(8)], 0.0020, 0.0011, bevel=0.0004, closed=True)
    link = m.node("Link", (0, 0, -0.0095))
    link.band("Steel", [(-math.cos(i * math.tau / 8) * 0.0040, math.sin(i * math.tau / 8) * 0.0060 - 0.0150) for i in range(8)], 0.0018, 0.0010, bevel=0.0004, closed=True, place=FACE)
    pendant = m.node("Pendant", (0, 0, -0.0195))
    pendant.band("Steel", [(math.cos(i * math.tau / 6) * 0.0030, math.sin(i * math.tau / 6) * 0.0030 - 0.0205) for i in range(6)], 0.0016, 0.0012, bevel=0.0003, closed=True)
    return pendant


def turned(node, mat, profile, sides=12, x=0.0, y=0.0, **more):
    """Turned around an upright axis: (height, radius) from the foot up."""
    node.lathe(mat, profile, sides=sides, place=Matrix.Translation((x, y, 0)) @ UP, **more)


def ball(node, mat, centre, size, sides=10, rows=7, **more):
    part = bmesh.new()
    bmesh.ops.create_uvsphere(part, u_segments=sides, v_segments=rows, radius=1)
    part.transform(Matrix.Translation(centre) @ Matrix.Diagonal((*size, 1)))
    node.solid(mat, part, **more)


def facet(m, v):
    """The sign of the house."""
    pendant = hang(m)
    front(pendant, "Body", hexagon(0.0185, math.pi / 6, (0, -0.0400)), 0.0032, bevel=0.0012)
    for side in (-1, 1):
        emblem(pendant, side * 0.0034, -0.0400, 0.0138, half=0.0014)


def die(m, v):
    """Shows its six to whoever looks, from wherever he looks."""
    pendant, half = hang(m), 0.0125
    tilt = Matrix.Translation((0, 0, TOP - 0.0205)) @ Vector((1, 1, 1)).rotation_difference(Vector((0, 0, 1))).to_matrix().to_4x4()
    pendant.box("Body", (0, 0, 0), (half * 2,) * 3, bevel=0.0028, segments=2, place=tilt)
    for turn in (Matrix.Identity(4), Matrix.Rotation(math.pi / 2, 4, "X"), Matrix.Rotation(math.pi / 2, 4, "Y")):
        for side in (-1, 1):
            for i in range(6):
                dot = tilt @ turn @ Matrix.Translation(((i % 3 - 1) * 0.0068, (i // 3 - 0.5) * 0.0088, side * half))
                pendant.lathe("Accent" if i == 0 else "Dark", [(-0.0003, 0), (-0.0003, 0.0024), (0.0003, 0.0024), (0.0003, 0)], sides=6, place=dot @ UP)


def chick(m, v):
    """Fresh out of half an egg."""
    pendant, z = hang(m), TOP - 0.0160
    ball(pendant, "Body", (0, 0, z), (0.0128, 0.0122, 0.0138), sides=12, rows=9)
    for side in (-1, 1):
        ball(pendant, "Dark", (side * 0.0056, 0.0104, z + 0.0040), (0.0019, 0.0016, 0.0024), sides=8, rows=6)
        ball(pendant, "White", (side * 0.0056 + 0.0006, 0.0118, z + 0.0050), (0.0006, 0.0005, 0.0007), sides=6, rows=4)
        wing = Matrix.Translation((side * 0.0124, -0.0010, z - 0.0010)) @ Matrix.Rotation(side * 0.5, 4, "Y")
        pendant.box("Wing", (0, 0, 0), (0.0034, 0.0100, 0.0090), bevel=0.0014, place=wing)
    beak = Matrix.Translation((0, 0.0112, z + 0.0012))
    pendant.lathe("Accent", [(0, 0.0030), (0.0046, 0)], sides=4, place=beak, flat=True)
    for lean in (-0.5, 0.0, 0.5):
        tuft = Matrix.Translation((0, -0.0005, z + 0.0130)) @ Matrix.Rotation(lean, 4, "X") @ UP
        pendant.lathe("Wing", [(-0.0010, 0.0012), (0.0042, 0)], sides=4, place=tuft)
    # The shell's edge is broken into teeth.
    shell, sides = bmesh.new(), 16
    rows = []
    for height, radius in ((-0.0190, 0.0062), (-0.0150, 0.0118), (-0.0100, 0.0146), (None, 0.0152)):
        rows.append([shell.verts.new((math.cos(a) * radius, math.sin(a) * radius, z + (height if height else -0.0062 + 0.0034 * (i % 2))))
                     for i, a in enumerate(j * math.tau / sides for j in range(sides))])
    inner = [shell.verts.new((v.co.x * 0.80, v.co.y * 0.80, v.co.z - 0.003)) for v in rows[-1]]
    for low, high in zip(rows, rows[1:] + [inner]):
        for i in range(sides):
            shell.faces.new((low[i], low[(i + 1) % sides], high[(i + 1) % sides], high[i]))
    shell.faces.new(rows[0][::-1])
    shell.faces.new(inner)
    pendant.solid("White", shell)


def toadstool(m, v):
    pendant, z = hang(m), TOP
    turned(pendant, "Body", [(z - 0.0160, 0), (z - 0.0165, 0.0150), (z - 0.0140, 0.0168), (z - 0.0080, 0.0142), (z - 0.0030, 0.0082), (z, 0)], sides=12, bevel=0.0006)
    turned(pendant, "Wing", [(z - 0.0172, 0.0060), (z - 0.0163, 0.0146), (z - 0.0158, 0.0060)], sides=12)
    turned(pendant, "White", [(z - 0.0330, 0), (z - 0.0330, 0.0056), (z - 0.0300, 0.0074), (z - 0.0240, 0.0060), (z - 0.0160, 0.0048), (z - 0.0160, 0)], sides=10)
    for turn, height, size in ((0.3, 0.0058, 0.0030), (1.5, 0.0100, 0.0036), (2.6, 0.0062, 0.0026), (3.7, 0.0104, 0.0034), (4.7, 0.0056, 0.0030), (5.6, 0.0110, 0.0026)):
        radius = 0.0150 if height > 0.009 else 0.0112
        ball(pendant, "White", (math.cos(turn) * radius, math.sin(turn) * radius, z - height), (size, size, size * 0.8), sides=8, rows=5)
    for side in (-1, 1):
        ball(pendant, "Dark", (side * 0.0028, 0.0058, z - 0.0225), (0.0010, 0.0009, 0.0016), sides=6, rows=5)


def lantern(m, v):
    """Six panes around a flame."""
    pendant, z = hang(m), TOP
    turned(pendant, "Body", [(z - 0.0080, 0), (z - 0.0080, 0.0128), (z - 0.0065, 0.0128), (z - 0.0020, 0.0050), (z, 0.0040), (z, 0)], sides=6, bevel=0.0006, flat=True)
    turned(pendant, "Body", [(z - 0.0335, 0), (z - 0.0335, 0.0125), (z - 0.0300, 0.0125), (z - 0.0290, 0.0105), (z - 0.0290, 0)], sides=6, bevel=0.0006, flat=True)
    turned(pendant, "Glow", [(z - 0.0285, 0), (z - 0.0270, 0.0042), (z - 0.0225, 0.0058), (z - 0.0165, 0.0030), (z - 0.0110, 0)], sides=6, flat=True)
    turned(pendant, "Glass", [(z - 0.0292, 0.0092), (z - 0.0078, 0.0092)], sides=6, flat=True)
    for i in range(6):
        a = (i + 0.5) * math.tau / 6 + math.pi / 2
        pendant.box("Body", (math.cos(a) * 0.0102, math.sin(a) * 0.0102, z - 0.0185), (0.0018, 0.0018, 0.0215), bevel=0.0004)
    turned(pendant, "Accent", [(z - 0.0350, 0), (z - 0.0350, 0.0040), (z - 0.0333, 0.0060), (z - 0.0333, 0)], sides=6)


def ghost(m, v):
    """Floats rather than hangs."""
    pendant, z, sides = hang(m), TOP, 18
    sheet, rows = bmesh.new(), []
    for height, radius, wave in ((0.0005, 0.0045, 0), (0.0035, 0.0092, 0), (0.0090, 0.0122, 0), (0.0180, 0.0126, 0), (0.0260, 0.0140, 0.0008), (0.0320, 0.0158, 0.0026)):
        rows.append([sheet.verts.new((math.cos(a) * (radius + wave * math.cos(3 * a)), math.sin(a) * (radius + wave * math.cos(3 * a)), z - height - wave * 0.9 * math.cos(6 * a)))
                     for a in (i * math.tau / sides for i in range(sides))])
    for high, low in zip(rows, rows[1:]):
        for i in range(sides):
            sheet.faces.new((low[i], low[(i + 1) % sides], high[(i + 1) % sides], high[i]))
    sheet.faces.new(rows[0])
    middle = sheet.verts.new((0, 0, z - 0.0240))
    for i in range(sides):
        sheet.faces.new((rows[-1][(i + 1) % sides], rows[-1][i], middle))
    pendant.solid("Glow", sheet)
    for side in (-1, 1):
        ball(pendant, "Dark", (side * 0.0046, 0.0116, z - 0.0110), (0.0021, 0.0016, 0.0032), sides=8, rows=6)
        arm = Matrix.Translation((side * 0.0140, 0.0030, z - 0.0165)) @ Matrix.Rotation(side * -0.6, 4, "Y")
        ball(pendant, "Glow", arm.translation, (0.0038, 0.0030, 0.0028), sides=8, rows=6)
    ball(pendant, "Dark", (0, 0.0123, z - 0.0172), (0.0019, 0.0012, 0.0022), sides=8, rows=6)


def shard(m, v):
    """A splinter of polar light in a claw."""
    pendant, z = hang(m), TOP
    turned(pendant, "Body", [(z - 0.0070, 0), (z - 0.0070, 0.0078), (z - 0.0035, 0.0070), (z, 0.0030), (z, 0)], sides=6, bevel=0.0005, flat=True)
    turned(pendant, "Glow", [(z - 0.0430, 0), (z - 0.0290, 0.0082), (z - 0.0120, 0.0094), (z - 0.0050, 0.0058), (z - 0.0040, 0)], sides=6, flat=True)
    for i in range(3):
        a = i * math.tau / 3 + math.pi / 2
        turn = Matrix.Rotation(a, 4, "Z")
        pendant.band("Body", [(0.0066, z - 0.0050), (0.0102, z - 0.0100), (0.0104, z - 0.0190), (0.0086, z - 0.0240)], 0.0018, 0.0014, bevel=0.0004, place=turn)
    for side in (-1, 1):
        turned(pendant, "Bright", [(z - 0.0280, 0), (z - 0.0210, 0.0034), (z - 0.0130, 0.0030), (z - 0.0090, 0)], sides=5, x=side * 0.0108, y=-side * 0.0030, flat=True)
