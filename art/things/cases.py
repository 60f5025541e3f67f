"""Cases: what is won and bought closed. All open alike, by the part "Lid", and shine from within; each rarity has an outline of its own.

A case is stacked of outlines: `body` and `lid` list (scale, height) from below, `plan` is the outline at scale 1.
"""

import math

import bmesh
from mathutils import Matrix, Vector

from piece import UP
from things import emblem, front, hexagon


def oblong(width, depth, cut=0.0):
    """Half width and half depth; `cut` takes the corners off."""
    if not cut:
        return [(width, -depth), (width, depth), (-width, depth), (-width, -depth)]
    return [(width - cut, -depth), (width, -depth + cut), (width, depth - cut), (width - cut, depth),
            (-width + cut, depth), (-width, depth - cut), (-width, -depth + cut), (-width + cut, -depth)]


def keel(width, depth, front_half):
    """Six corners, flat in front and behind, pointed at the sides."""
    return [(front_half, -depth), (width, 0), (front_half, depth), (-front_half, depth), (-width, 0), (-front_half, -depth)]


def stack(node, mat, plan, levels, bevel=0.006, **more):
    part = bmesh.new()
    node._skin(part, [[part.verts.new((x * scale, y * scale, z)) for x, y in plan] for scale, z in levels])
    node.solid(mat, part, bevel=bevel, **more)


def beam(node, mat, start, end, half, tip=None, bevel=0.003, **more):
    """A square bar between two places; `tip` is its half width at the end."""
    start, end = Vector(start), Vector(end)
    place = Matrix.Translation(start) @ (end - start).to_track_quat("Y", "Z").to_matrix().to_4x4()
    length, thin = (end - start).length, half if tip is None else tip
    root = math.sqrt(2)
    node.lathe(mat, [(0, 0), (0, half * root), (length, thin * root), (length, 0)], sides=4, place=place, turn=0, bevel=bevel, **more)


def frame(node, mat, plan, levels, half):
    """Bars up the corners of a stack, with a knob where they bend and end, but none at the gap."""
    for x, y in plan:
        for (a, low), (b, high) in zip(levels, levels[1:]):
            beam(node, mat, (x * a, y * a, low), (x * b, y * b, high), half)
        for scale, height in levels[:-1] if node.name == "Body" else levels[1:]:
            knob = Matrix.Translation((x * scale, y * scale, height)) @ Matrix.Rotation(math.atan2(y, x), 4, "Z")
            node.box(mat, (0, 0, 0), (half * 2.5,) * 3, bevel=half * 0.5, place=knob)


def rim(node, mat, plan, scale, low, high, out=0.010, bevel=0.005, **more):
    """A belt around the outline."""
    wide = max(abs(x) for x, _ in plan)
    grown = scale + out / wide
    stack(node, mat, plan, [(grown, low), (grown, high)], bevel=bevel, **more)


def latch(m, depth, height, bright="Accent", radius=0.086):
    node = m.node("Latch", (0, depth, height + 0.010))
    front(node, "Dark", hexagon(radius, math.pi / 6, (0, height + 0.010)), 0.018, y=depth + 0.014, bevel=0.007)
    front(node, "Trim", hexagon(radius * 0.86, math.pi / 6, (0, height + 0.010)), 0.004, y=depth + 0.033, bevel=0.002)
    emblem(node, depth + 0.039, height + 0.010, radius * 0.70, bright=bright, half=0.005)


def casket(m, v):
    plan, body_levels, lid_levels = v["plan"], v["body"], v["lid"]
    depth, height = max(y for _, y in plan), body_levels[-1][1]
    back = depth * lid_levels[0][0]
    body, lid = m.node("Body"), m.node("Lid", (0, -back, height))
    stack(body, "Body", plan, body_levels, bevel=0.007)
    stack(lid, "Body", plan, lid_levels, bevel=0.007, shade=1.06)
    rim(body, "Dark", plan, body_levels[-1][0], height - 0.040, height - 0.002)
    rim(lid, "Dark", plan, lid_levels[0][0], lid_levels[0][1] + 0.001, lid_levels[0][1] + 0.034)
    # What an open lid shows.
    stack(lid, "Dark", plan, [(lid_levels[0][0] * 0.88, lid_levels[0][1] - 0.004), (lid_levels[0][0] * 0.91, lid_levels[0][1] + 0.004)], bevel=0)
    # Light stands in the gap; an open case is full of it.
    stack(body, "Glow", plan, [(body_levels[-1][0] * 0.985, height - 0.004), (lid_levels[0][0] * 0.985, lid_levels[0][1] + 0.006)], bevel=0)
    latch(m, depth * body_levels[-1][0], height - 0.004, bright=v.get("bright", "Accent"))
    v["dress"](body, lid, plan, body_levels, lid_levels)


def handles(body, width, height):
    for side in (-1, 1):
        body.band("Steel", [(-0.064, height), (-0.048, height - 0.042), (0.048, height - 0.042), (0.064, height)], 0.015, 0.009, bevel=0.004, x=side * (width + 0.012))


def supply(body, lid, plan, low, high):
    """A crate off a truck: ribs, straps, handles."""
    width, depth = plan[1]
    top = high[-1][1]
    for x in (-0.29, -0.17, 0.17, 0.29):
        for side in (-1, 1):
            body.box("Trim", (x, side * (depth + 0.004), 0.100), (0.034, 0.016, 0.150), bevel=0.005)
    for x in (-0.23, 0.23):
        for node, start, end in ((body, 0.012, low[-1][1]), (lid, high[0][1], top + 0.006)):
            node.loft("Accent", [(-depth - 0.017, 0.017, start, end, 0, 0), (depth + 0.017, 0.017, start, end, 0, 0)], bevel=0.003, x=x)
        lid.box("Steel", (x, depth + 0.018, high[0][1] + 0.020), (0.050, 0.014, 0.030), bevel=0.004)
    for x in (-1, 1):
        for y in (-1, 1):
            body.box("Dark", (x * (width - 0.026), y * (depth - 0.026), 0.022), (0.070, 0.070, 0.044), bevel=0.010)
    for i, (mat, radius) in enumerate((("Trim", 0.112), ("Body", 0.086), ("White", 0.050))):
        lid.lathe(mat, [(top - 0.002, 0), (top - 0.002, radius), (top + 0.004 + i * 0.002, radius), (top + 0.004 + i * 0.002, 0)], sides=6, place=UP, bevel=0.001, flat=True)
    handles(body, width, 0.170)


def common(body, lid, plan, low, high):
    """An honest chest: two iron straps."""
    width, depth = plan[1]
    for x in (-0.175, 0.175):
        for node, levels in ((body, low), (lid, high)):
            for side in (-1, 1):
                for (a, start), (b, end) in zip(levels, levels[1:]):
                    beam(node, "Trim", (x, side * depth * a, start), (x, side * depth * b, end), 0.019, bevel=0.004)
        beam(lid, "Trim", (x, -depth * high[-1][0], high[-1][1]), (x, depth * high[-1][0], high[-1][1]), 0.019, bevel=0.004)
    for x in (-1, 1):
        for y in (-1, 1):
            body.box("Trim", (x * (width * 0.94 - 0.016), y * (depth * 0.94 - 0.016), 0.034), (0.070, 0.070, 0.068), bevel=0.011)
    handles(body, width * 0.98, 0.165)


def rare(body, lid, plan, low, high):
    """Cut corners in bright metal, a plate on the lid."""
    frame(body, "Trim", plan, low, 0.016)
    frame(lid, "Trim", plan, high, 0.016)
    rim(body, "Trim", plan, low[0][0], low[0][1] - 0.012, low[0][1] + 0.026, out=0.016)
    scale, top = high[-1]
    stack(lid, "Trim", plan, [(scale * 0.92, top - 0.004), (scale * 0.84, top + 0.016)], bevel=0.004)
    stack(lid, "Body", plan, [(scale * 0.62, top + 0.010), (scale * 0.56, top + 0.024)], bevel=0.003, shade=1.1)
    handles(body, plan[1][0] * 0.97, 0.165)


def epic(body, lid, plan, low, high):
    """A cut gem on feet, set with smaller ones."""
    frame(body, "Trim", plan, low, 0.015)
    frame(lid, "Trim", plan, high, 0.015)
    depth = max(y for _, y in plan)
    for x in (-1, 1):
        for y in (-1, 1):
            foot = Vector((x * 0.185, y * 0.115, 0.075))
            beam(body, "Trim", foot, foot + Vector((x * 0.055, y * 0.040, -0.075)), 0.024, tip=0.015, bevel=0.005)
        gem = Matrix.Translation((x * 0.185, depth * 0.985, 0.180)) @ Matrix.Rotation(math.radians(-4), 4, "X")
        body.lathe("Trim", [(-0.010, 0), (-0.010, 0.044), (0.008, 0.040), (0.008, 0)], sides=6, place=gem, bevel=0.003, flat=True)
        body.lathe("Glow", [(0.004, 0.031), (0.016, 0.022), (0.022, 0)], sides=6, place=gem, flat=True)
    top = high[-1][1]
    lid.lathe("Trim", [(top - 0.010, 0), (top - 0.010, 0.078), (top + 0.012, 0.066), (top + 0.012, 0)], sides=6, place=UP, bevel=0.004, flat=True)
    lid.lathe("Glow", [(top + 0.008, 0.052), (top + 0.030, 0.056), (top + 0.070, 0)], sides=6, place=UP, flat=True)


def exotic(body, lid, plan, low, high):
    """Held by claws, with fire in the cracks."""
    frame(body, "Trim", plan, low, 0.017)
    frame(lid, "Trim", plan, high, 0.017)
    for x, y in plan:
        a, start = high[-2]
        tip = Vector((x * (a + 0.02), y * (a + 0.02), start + 0.010))
        beam(lid, "Trim", tip, tip + Vector((x * 0.10, y * 0.16, 0.120)), 0.020, tip=0.001, bevel=0.002)
        beam(body, "Trim", (x * low[0][0], y * low[0][0], low[0][1] + 0.020), (x * low[0][0] * 1.22, y * low[0][0] * 1.22, 0.0), 0.024, tip=0.012, bevel=0.004)
    depth = max(y for _, y in plan)
    for x in (-1, 1):
        for i, (near, far) in enumerate(((0.130, 0.080), (0.165, 0.130))):
            front(body, "Glow", [(x * near, 0.185 - i * 0.02), (x * (near + 0.014), 0.180 - i * 0.02), (x * far, 0.085), (x * (far - 0.006), 0.088)], 0.007, y=depth * 0.955, bevel=0)
    top = high[-1][1]
    stack(lid, "Glow", plan, [(high[-1][0] * 0.72, top - 0.004), (high[-1][0] * 0.40, top + 0.026)], bevel=0.002, flat=True)


def premium(body, lid, plan, low, high):
    """A crown over polar light."""
    frame(body, "Trim", plan, low, 0.015)
    frame(lid, "Trim", plan, high, 0.015)
    rim(body, "Trim", plan, low[0][0], low[0][1] - 0.004, low[0][1] + 0.024, out=0.018)
    top, scale = high[-1][1], high[-1][0]
    for x, y in plan:
        foot = Vector((x * scale, y * scale, top - 0.006))
        beam(lid, "Trim", foot, foot + Vector((x * 0.10, y * 0.10, 0.085)), 0.013, tip=0.008, bevel=0.002)
        lid.lathe("Accent", [(0, 0), (0.010, 0.014), (0.024, 0)], sides=6, place=Matrix.Translation(foot + Vector((x * 0.10, y * 0.10, 0.080))) @ UP, flat=True)
    lid.lathe("Glow", [(top - 0.010, 0), (top - 0.010, 0.070), (top + 0.050, 0.084), (top + 0.150, 0)], sides=6, place=UP, flat=True)
    lid.lathe("Bright", [(top - 0.010, 0), (top + 0.030, 0.034), (top + 0.085, 0)], sides=5, place=Matrix.Translation((0.090, 0.045, 0)) @ UP, flat=True)
    lid.lathe("Bright", [(top - 0.010, 0), (top + 0.020, 0.028), (top + 0.065, 0)], sides=5, place=Matrix.Translation((-0.085, 0.050, 0)) @ UP, flat=True)
    for x in (-1, 1):
        body.lathe("Glow", [(0, 0.030), (0.010, 0.022), (0.016, 0)], sides=6, place=Matrix.Translation((x * 0.098, max(p[1] for p in plan) * 0.89, 0.128)), flat=True)


def capsule(body, lid, plan, low, high):
    """A six-sided drop canister: bright rings, corner rails, a window of light on top."""
    frame(body, "Trim", plan, low, 0.012)
    frame(lid, "Trim", plan, high, 0.012)
    for node, scale, height in ((body, low[1][0], low[1][1] + 0.030), (lid, high[1][0], high[1][1] - 0.050)):
        rim(node, "Trim", plan, scale, height, height + 0.020, out=0.012)
    scale, top = high[-1]
    stack(lid, "Trim", plan, [(scale * 0.92, top - 0.004), (scale * 0.80, top + 0.018)], bevel=0.004)
    stack(lid, "Glow", plan, [(scale * 0.66, top + 0.010), (scale * 0.54, top + 0.030)], bevel=0.002, flat=True)


CASES = dict(
    PaintCapsule=dict(plan=hexagon(0.205), body=[(0.78, 0.012), (1, 0.062), (1, 0.262)], lid=[(1, 0.274), (1, 0.400), (0.72, 0.462)], dress=capsule, bright="Glow"),
    CharmCapsule=dict(plan=hexagon(0.205), body=[(0.78, 0.012), (1, 0.062), (1, 0.262)], lid=[(1, 0.274), (1, 0.400), (0.72, 0.462)], dress=capsule, bright="Glow"),
    SupplyCase=dict(plan=oblong(0.340, 0.200), body=[(1, 0.020), (1, 0.205)], lid=[(1, 0.217), (1, 0.262), (0.96, 0.276)], dress=supply),
    CommonCase=dict(plan=oblong(0.300, 0.200), body=[(0.94, 0.015), (1, 0.240)], lid=[(1, 0.252), (0.98, 0.315), (0.76, 0.372)], dress=common),
    RareCase=dict(plan=oblong(0.310, 0.205, 0.055), body=[(0.86, 0.020), (1, 0.245)], lid=[(1, 0.257), (0.98, 0.312), (0.64, 0.385)], dress=rare),
    EpicCase=dict(plan=oblong(0.310, 0.200, 0.075), body=[(0.70, 0.060), (1, 0.165), (0.97, 0.262)], lid=[(0.97, 0.274), (1, 0.318), (0.48, 0.428)], dress=epic, bright="Glow"),
    ExoticCase=dict(plan=keel(0.350, 0.200, 0.205), body=[(0.70, 0.035), (1, 0.180), (0.96, 0.262)], lid=[(0.96, 0.274), (1, 0.322), (0.52, 0.420)], dress=exotic, bright="Glow"),
    PremiumCase=dict(plan=keel(0.320, 0.215, 0.165), body=[(1, 0.004), (0.98, 0.036), (0.84, 0.070), (0.96, 0.262)], lid=[(0.96, 0.274), (0.99, 0.316), (0.66, 0.392)], dress=premium, bright="Glow"),
)
