"""One builder for each class that one hand holds: pistols, blades, grenades."""

import math

import bmesh
from mathutils import Matrix

from parts import joint, pistol_grip, screws, seam, slots, trigger


def pistol(m, v):
    body = m.node("Body")
    end = v["barrel"]
    body.prism("Body", [(-0.044, 0.050), (-0.040, 0.030), (0.030, 0.030), (0.044, 0.036), (end - 0.012, 0.036), (end - 0.004, 0.044), (end - 0.004, 0.056), (-0.044, 0.056)],
               0.0135, bevel=0.002)
    body.box("Grip", (0, end - 0.045, 0.0355), (0.020, 0.050, 0.006), bevel=0.001, shade=0.8)
    slide = m.node("Slide", (0, 0, 0.070))
    slide.loft("Metal", [(-0.052, 0.0130, 0.054, 0.082, 0.001, 0.006), (-0.046, 0.0155, 0.052, 0.087, 0.001, 0.007),
                         (end - 0.012, 0.0155, 0.052, 0.087, 0.001, 0.007), (end, 0.0130, 0.054, 0.083, 0.003, 0.007)], shade=0.95)
    for i in range(5):
        y = -0.040 + i * 0.0085
        slide.prism("Grip", [(y, 0.057), (y + 0.004, 0.057), (y + 0.007, 0.079), (y + 0.003, 0.079)], 0.0160, bevel=0, shade=0.8)
    for i in range(3):
        y = end - 0.042 + i * 0.0085
        slide.prism("Grip", [(y, 0.057), (y + 0.004, 0.057), (y + 0.007, 0.079), (y + 0.003, 0.079)], 0.0160, bevel=0, shade=0.8)
    slide.box("Metal", (0.0125, 0.040, 0.0785), (0.012, 0.036, 0.014), bevel=0.001, shade=1.35)
    slide.prism("Grip", [(0.020, 0.0725), (0.060, 0.0725), (0.060, 0.0745), (0.020, 0.0745)], 0.0161, bevel=0, shade=0.5)
    # The plate that closes the slide behind, with the pin that shows when it is cocked.
    slide.box("Grip", (0, -0.0525, 0.0665), (0.0150, 0.0030, 0.0180), bevel=0.001, shade=0.9)
    slide.box("Accent", (0, -0.0540, 0.0715), (0.0044, 0.0020, 0.0044), bevel=0.0006)
    slide.prism("Accent", [(0.075, 0.0635), (end - 0.055, 0.0635), (end - 0.051, 0.0675), (0.079, 0.0675)], 0.0160, bevel=0)
    # Through the notch one sees the post in front.
    slide.box("Grip", (0, -0.034, 0.0880), (0.018, 0.012, 0.006), bevel=0.001)
    for x in (-0.0063, 0.0063):
        slide.box("Grip", (x, -0.034, 0.0915), (0.0054, 0.012, 0.008), bevel=0.001)
    slide.box("Grip", (0, end - 0.018, 0.0900), (0.005, 0.012, 0.009), bevel=0.0015)
    for x in (-0.0063, 0.0063):
        slide.box("Accent", (x, -0.0405, 0.0920), (0.003, 0.0015, 0.003), bevel=0)
    slide.box("Accent", (0, end - 0.0245, 0.0920), (0.003, 0.0015, 0.003), bevel=0)
    body.lathe("Metal", [(end - 0.03, 0.0), (end - 0.03, 0.0078), (end + 0.006, 0.0078), (end + 0.007, 0.0068), (end + 0.007, 0.0048), (end - 0.015, 0.0045), (end - 0.015, 0)],
               sides=10, z=0.071, shade=1.1)
    if v.get("light"):
        body.prism("Grip", [(0.072, 0.034), (end + 0.004, 0.034), (end + 0.004, 0.008), (0.084, 0.008), (0.072, 0.018)], 0.0120, bevel=0.003)
        body.lathe("Glow", [(end + 0.003, 0.0), (end + 0.003, 0.0080), (end + 0.0055, 0.0080), (end + 0.0055, 0.0)], sides=8, z=0.021)
    hammer = m.node("Hammer", (0, -0.046, 0.058))
    hammer.prism("Metal", [(-0.044, 0.054), (-0.054, 0.056), (-0.064, 0.076), (-0.057, 0.079), (-0.047, 0.066)], 0.0040, bevel=0.0012, shade=0.8)
    pistol_grip(m, half=0.0150, length=0.92, top=0.034)
    trigger(m, y=0.046, top=0.034, mat="Body")
    clip = m.node("Magazine", (0, -0.014, 0.030))
    clip.prism("Metal", [(0.008, 0.030), (-0.016, 0.030), (-0.032, -0.050), (-0.006, -0.056)], 0.0095, bevel=0.001, shade=0.8)
    clip.prism("Accent", [(0.004, -0.0655), (0.002, -0.0745), (-0.049, -0.0675), (-0.047, -0.0585)], 0.0162, bevel=0.0022)
    screws(m, [(0.022, 0.042), (-0.034, 0.042)], 0.0135, radius=0.003)
    # Left: the slide's catch, the lever that takes it off, the button for the magazine. The grip has a plate of the body's colour.
    body.box("Metal", (-0.0145, 0.000, 0.0490), (0.003, 0.030, 0.005), bevel=0.001)
    body.prism("Metal", [(0.046, 0.044), (0.060, 0.044), (0.058, 0.050), (0.048, 0.050)], 0.0016, bevel=0.0007, x=-0.0142, shade=0.9)
    button = Matrix.Translation((-0.0140, 0.018, 0.026)) @ Matrix.Rotation(math.radians(90), 4, "Z")
    body.lathe("Accent", [(-0.002, 0.0), (-0.002, 0.0040), (0.0022, 0.0040), (0.0022, 0.0)], sides=8, place=button)
    body.prism("Body", [(0.002, -0.012), (-0.002, -0.038), (-0.026, -0.034), (-0.018, -0.010)], 0.0170, bevel=0.0012)
    seam(m, -0.042, end - 0.008, 0.0520, 0.0137)
    m.place("Muzzle", (0, end + v.get("muzzle", 0.009), 0.071))
    m.place("Shell", (0.017, 0.040, 0.080))
    m.place("Sight", (0, -0.090, 0.097))
    m.place("Reticle", (0, end - 0.018, 0.0945))
    m.place("LeftHand", (-0.012, 0.012, -0.016))
    m.place("Charm", (-0.022, end - 0.030, 0.080))
    m.place("StatTrack", (-0.0165, 0.055, 0.072))


def machine_pistol(m, v):
    """A pistol for quick fire: a ported block before the muzzle and a magazine that reaches out of the grip."""
    pistol(m, v | dict(muzzle=0.048))
    body, end = m.node("Body"), v["barrel"]
    body.prism("Body", [(end + 0.003, 0.040), (end + 0.040, 0.040), (end + 0.044, 0.050), (end + 0.040, 0.090), (end + 0.003, 0.090)], 0.0175, bevel=0.003)
    slots(m, [end + 0.009, end + 0.020], 0.064, 0.082, 0.0175, width=0.006, lean=0.003)
    body.lathe("Metal", [(end + 0.038, 0.0), (end + 0.038, 0.0095), (end + 0.0455, 0.0085), (end + 0.0455, 0.0050), (end + 0.040, 0.0)], sides=10, z=0.071)
    body.prism("Body", [(0.060, 0.036), (end + 0.003, 0.036), (end + 0.003, 0.020), (0.084, 0.020)], 0.0105, bevel=0.002)
    clip = m.node("Magazine")
    clip.prism("Grip", [(-0.002, -0.070), (-0.046, -0.064), (-0.060, -0.116), (-0.014, -0.124)], 0.0105, bevel=0.002)
    clip.prism("Accent", [(-0.010, -0.121), (-0.062, -0.113), (-0.065, -0.124), (-0.013, -0.132)], 0.0135, bevel=0.002)


def revolver(m, v):
    """A drum of six, a heavy ribbed barrel, a bent grip."""
    body, end, axis = m.node("Body"), v["barrel"], 0.080
    body.prism("Body", [(-0.034, 0.034), (0.070, 0.034), (0.076, 0.044), (0.076, 0.094), (-0.022, 0.094), (-0.040, 0.076)], 0.0125, bevel=0.003)
    body.prism("Body", [(0.070, 0.054), (end - 0.030, 0.054), (end - 0.004, 0.066), (end, 0.072), (end, 0.092), (0.070, 0.094)], 0.0120, bevel=0.004)
    body.lathe("Metal", [(end - 0.02, 0.0), (end - 0.02, 0.0088), (end + 0.006, 0.0088), (end + 0.007, 0.0075), (end + 0.007, 0.0052), (end - 0.010, 0.0050), (end - 0.010, 0)], sides=10, z=axis)
    body.prism("Metal", [(-0.020, 0.092), (end - 0.004, 0.092), (end - 0.008, 0.099), (-0.016, 0.099)], 0.0058, bevel=0.001, shade=0.8)
    slots(m, [0.092 + i * 0.024 for i in range(int((end - 0.120) / 0.024))], 0.084, 0.090, 0.0120, width=0.014, lean=0.002)
    body.prism("Accent", [(0.090, 0.0615), (end - 0.040, 0.0615), (end - 0.036, 0.0655), (0.094, 0.0655)], 0.0126, bevel=0)
    body.prism("Accent", [(end - 0.026, 0.098), (end - 0.008, 0.098), (end - 0.008, 0.108), (end - 0.014, 0.108)], 0.0022, bevel=0.0006)
    drum = m.node("Cylinder", (0, 0.040, 0.066))
    drum.lathe("Metal", [(0.012, 0.0), (0.012, 0.0215), (0.015, 0.0235), (0.062, 0.0235), (0.067, 0.0200), (0.067, 0.0)], sides=12, z=0.066, bevel=0.001, shade=0.95)
    for i in range(6):
        a = i * math.tau / 6
        x, z = math.cos(a), math.sin(a)
        drum.lathe("Grip", [(0.030, 0.0), (0.030, 0.0058), (0.0685, 0.0058), (0.0685, 0.0)], sides=6, x=x * 0.0225, z=0.066 + z * 0.0225, shade=0.7)
    rounds = m.node("Magazine", (0, 0.020, 0.066))
    for i in range(6):
        a = (i + 0.5) * math.tau / 6
        rounds.lathe("Accent", [(0.0100, 0.0), (0.0100, 0.0055), (0.030, 0.0048), (0.034, 0.0)], sides=6, x=math.cos(a) * 0.0130, z=0.066 + math.sin(a) * 0.0130)
    hammer = m.node("Hammer", (0, -0.036, 0.070))
    hammer.prism("Metal", [(-0.030, 0.066), (-0.040, 0.070), (-0.062, 0.094), (-0.056, 0.100), (-0.036, 0.088), (-0.026, 0.090)], 0.0045, bevel=0.0012, shade=0.8)
    grip = [(0.016, 0.040), (0.010, 0.012), (0.014, -0.002), (0.002, -0.030), (-0.010, -0.066), (-0.052, -0.070), (-0.060, -0.050), (-0.040, -0.020), (-0.032, 0.012), (-0.044, 0.034), (-0.040, 0.050), (0.0, 0.050)]
    body.prism("Grip", grip, 0.0155, bevel=0.0065)
    body.lathe("Accent", [(-0.0165, 0.0), (-0.0165, 0.0055), (0.0165, 0.0055), (0.0165, 0.0)], sides=6, place=Matrix.Translation((0, -0.016, -0.004)) @ Matrix.Rotation(math.radians(90), 4, "Z"))
    trigger(m, y=0.044, top=0.036)
    m.place("Muzzle", (0, end + 0.009, axis))
    m.place("Sight", (0, -0.090, 0.112))
    m.place("Reticle", (0, end - 0.011, 0.108))
    m.place("LeftHand", (-0.012, 0.012, -0.016))
    m.place("Charm", (-0.018, end - 0.060, 0.078))
    m.place("StatTrack", (-0.0130, 0.095, 0.074))


def knife(m, v):
    """A broad cleaver point, a notched spine, a ring to spin it by."""
    length = v["blade"]
    body = m.node("Body")
    tip = 0.062 + length
    spine = [(0.062, 0.019), (0.085, 0.019), (0.092, 0.0155), (0.099, 0.019), (0.106, 0.0155), (0.113, 0.019), (0.120, 0.0155), (0.127, 0.019), (tip - 0.055, 0.0215), (tip, -0.002)]
    edge = [(tip - 0.020, -0.0135), (tip - 0.060, -0.0205), (0.100, -0.0170), (0.074, -0.0170), (0.066, -0.010), (0.062, -0.010)]
    body.prism("Metal", spine + edge, 0.0022, bevel=0.0007, shade=0.92)
    # The ground edge is a second, thinner and brighter wedge that sticks out of the flat.
    grind = [(tip + 0.0035, -0.0035), (tip - 0.018, -0.0170), (tip - 0.060, -0.0245), (0.100, -0.0212), (0.080, -0.0212), (0.086, -0.0075), (tip - 0.060, -0.0100), (tip - 0.022, -0.0035)]
    blade = _wedge(grind, 0.0028)
    body.solid("Steel", blade, shade=1.0)
    body.prism("Accent", [(0.100, 0.0030), (tip - 0.070, 0.0050), (tip - 0.076, 0.0085), (0.104, 0.0075)], 0.0026, bevel=0)
    body.prism("Metal", [(0.050, 0.030), (0.060, 0.027), (0.064, 0.000), (0.060, -0.034), (0.052, -0.036), (0.050, 0.000)], 0.0105, bevel=0.003, shade=0.8)
    grip = [(0.052, 0.0165), (0.010, 0.0195), (-0.030, 0.0165), (-0.056, 0.0175), (-0.062, -0.0150), (-0.044, -0.0135), (-0.030, -0.0185), (-0.012, -0.0135), (0.004, -0.0185), (0.022, -0.0135), (0.036, -0.0180), (0.052, -0.0140)]
    body.prism("Grip", grip, 0.0120, bevel=0.0045)
    body.prism("Body", [(0.040, 0.0090), (-0.046, 0.0085), (-0.050, -0.0070), (0.040, -0.0070)], 0.0134, bevel=0.0018)
    screws(m, [(0.028, 0.001), (-0.036, 0.001)], 0.0134, radius=0.0038)
    hexagon = [(-0.076 + math.cos(i * math.tau / 6) * 0.0165, 0.001 + math.sin(i * math.tau / 6) * 0.0165) for i in range(6)]
    body.band("Metal", hexagon, 0.0065, 0.0055, bevel=0.0015, closed=True, shade=0.85)
    m.place("Muzzle", (0, tip, -0.002))
    m.place("LeftHand", (-0.20, 0.10, -0.05))
    m.place("Charm", (0, -0.092, 0.001))
    m.place("StatTrack", (-0.0140, 0.000, 0.001))


def dagger(m, v):
    """Slim and straight, sharp at both sides, with a cross guard."""
    body, tip = m.node("Body"), 0.062 + v["blade"]
    body.prism("Metal", [(0.062, 0.010), (tip - 0.045, 0.012), (tip, 0.0), (tip - 0.045, -0.012), (0.062, -0.010)], 0.0028, bevel=0.0008)
    body.prism("Steel", [(0.066, 0.0145), (tip - 0.044, 0.0155), (tip + 0.004, 0.0), (tip - 0.044, -0.0155), (0.066, -0.0145)], 0.0010, bevel=0)
    body.prism("Accent", [(0.070, 0.0022), (tip - 0.060, 0.0016), (tip - 0.060, -0.0016), (0.070, -0.0022)], 0.0032, bevel=0)
    body.prism("Metal", [(0.050, 0.038), (0.062, 0.042), (0.066, 0.020), (0.066, -0.020), (0.062, -0.042), (0.050, -0.038)], 0.0090, bevel=0.003, shade=0.8)
    _handle(m)


def cleaver(m, v):
    """A tall chopper with a hole near its corner."""
    body, tip = m.node("Body"), 0.062 + v["blade"]
    body.prism("Metal", [(0.040, 0.012), (0.086, 0.014), (0.086, -0.020), (0.040, -0.010)], 0.0070, bevel=0.002, shade=0.8)
    body.prism("Metal", [(0.060, 0.020), (tip - 0.008, 0.026), (tip, 0.018), (tip - 0.004, -0.040), (0.080, -0.034), (0.060, -0.012)], 0.0026, bevel=0.0008, shade=0.92)
    body.prism("Steel", [(0.080, -0.028), (tip - 0.003, -0.033), (tip - 0.005, -0.047), (0.084, -0.040)], 0.0012, bevel=0)
    body.prism("Grip", [(tip - 0.030, 0.014), (tip - 0.018, 0.014), (tip - 0.018, 0.004), (tip - 0.030, 0.004)], 0.0030, bevel=0)
    body.prism("Accent", [(0.086, 0.006), (tip - 0.050, 0.010), (tip - 0.054, 0.014), (0.090, 0.010)], 0.0030, bevel=0)
    _handle(m)


def hatchet(m, v):
    """A short shaft and a broad head ahead of the hand."""
    body, tip = m.node("Body"), 0.062 + v["blade"]
    body.prism("Body", [(0.040, 0.010), (tip, 0.012), (tip + 0.004, 0.0), (tip, -0.010), (0.040, -0.010)], 0.0085, bevel=0.003)
    body.prism("Metal", [(tip - 0.052, 0.030), (tip - 0.006, 0.030), (tip - 0.006, -0.020), (tip + 0.010, -0.052), (tip - 0.078, -0.052), (tip - 0.052, -0.020)], 0.0068, bevel=0.002, shade=0.85)
    body.prism("Steel", [(tip + 0.009, -0.050), (tip + 0.014, -0.064), (tip - 0.082, -0.064), (tip - 0.077, -0.050)], 0.0022, bevel=0)
    body.prism("Accent", [(tip - 0.044, 0.020), (tip - 0.014, 0.020), (tip - 0.014, 0.012), (tip - 0.044, 0.012)], 0.0074, bevel=0)
    joint(m, tip - 0.092, 0.0085, -0.010, 0.0115, 0.003, 0.003)
    _handle(m)


def _handle(m):
    body = m.node("Body")
    body.prism("Grip", [(0.052, 0.0155), (0.004, 0.0180), (-0.052, 0.0160), (-0.060, -0.0140), (-0.030, -0.0175), (0.006, -0.0135), (0.030, -0.0170), (0.052, -0.0140)], 0.0120, bevel=0.0045)
    body.prism("Body", [(0.040, 0.0080), (-0.044, 0.0075), (-0.046, -0.0060), (0.040, -0.0060)], 0.0132, bevel=0.0018)
    screws(m, [(0.028, 0.001), (-0.034, 0.001)], 0.0132, radius=0.0038)
    m.place("Muzzle", (0, 0.20, -0.002))
    m.place("LeftHand", (-0.20, 0.10, -0.05))
    m.place("Charm", (0, -0.066, 0.001))
    m.place("StatTrack", (-0.0140, 0.000, 0.001))


def _wedge(outline, half):
    """A side view that is thick along its upper line and sharp along its lower one."""
    part = bmesh.new()
    count = len(outline)
    sharp = set(range(0, count - 3))
    left = [part.verts.new((0.0 if i in sharp else -half, *p)) for i, p in enumerate(outline)]
    right = [left[i] if i in sharp else part.verts.new((half, *p)) for i, p in enumerate(outline)]
    part.faces.new(left)
    part.faces.new(right[::-1])
    thick = [i for i in range(count) if i not in sharp]
    chain = [count - 4, *thick, 0]
    for a, b in zip(chain, chain[1:]):
        corners = [left[a], left[b], right[b], right[a]]
        part.faces.new(list(dict.fromkeys(corners)))
    return part


def grenade(m, v):
    """A faceted shell with a glowing seam. Its body is centred on the origin, where the hand closes."""
    r = v["radius"]
    up = Matrix.Rotation(math.radians(90), 4, "X")
    body = m.node("Body")
    if v.get("can"):
        body.lathe("Body", [(-r * 1.45, 0.0), (-r * 1.45, r * 0.84), (-r * 1.34, r * 0.94), (-0.005, r * 0.94), (-0.005, 0.0)], sides=6, place=up, bevel=0.002)
        body.lathe("Body", [(0.005, 0.0), (0.005, r * 0.94), (r * 1.08, r * 0.94), (r * 1.18, r * 0.84), (r * 1.18, 0.0)], sides=6, place=up, bevel=0.002)
    else:
        body.lathe("Body", [(-r * 1.18, 0.0), (-r * 1.18, r * 0.52), (-r * 0.62, r * 1.0), (-0.005, r * 1.0), (-0.005, 0.0)], sides=6, place=up, bevel=0.0025)
        body.lathe("Body", [(0.005, 0.0), (0.005, r * 1.0), (r * 0.62, r * 1.0), (r * 1.18, r * 0.52), (r * 1.18, 0.0)], sides=6, place=up, bevel=0.0025)
    body.lathe("Glow", [(-0.006, 0.0), (-0.006, r * 0.93), (0.006, r * 0.93), (0.006, 0.0)], sides=6, place=up)
    for i in range(6):
        turn = Matrix.Rotation(i * math.tau / 6, 4, "Z")
        if v.get("fins"):
            body.prism("Metal", [(r * 0.80, r * 0.50), (r * 1.62, r * 0.20), (r * 1.62, -r * 0.20), (r * 0.80, -r * 0.50)], 0.0030, bevel=0.0008, place=turn)
        for z in (-1, 1):
            body.box("Grip", (0, r * 0.862, z * r * 0.34), (r * 0.58, 0.006, r * 0.34), bevel=0.002, place=turn, shade=0.9)
    body.lathe("Metal", [(r * 1.12, 0.0), (r * 1.12, r * 0.46), (r * 1.34, r * 0.46), (r * 1.40, r * 0.36), (r * 1.78, r * 0.36), (r * 1.78, 0.0)],
               sides=8, place=Matrix.Rotation(math.radians(90), 4, "X"), shade=0.9)
    body.lathe("Accent", [(-r * 1.24, 0.0), (-r * 1.24, r * 0.34), (-r * 1.14, r * 0.40), (-r * 1.14, 0.0)], sides=6, place=up)
    lever = m.node("Lever", (0, -0.006, r * 1.72))
    lever.band("Metal", [(-r * 0.45, r * 1.84), (r * 0.42, r * 1.84), (r * 1.02, r * 1.20), (r * 1.16, r * 0.40), (r * 1.06, -r * 0.42)], 0.0035, r * 0.22, bevel=0.0008)
    pin = m.node("Pin", (r * 0.40, 0, r * 1.56))
    ring = Matrix.Translation((-r * 0.78, 0, r * 1.40)) @ Matrix.Rotation(math.radians(72), 4, "Z")
    pin.band("Accent", [(math.cos(i * math.tau / 8) * 0.0125, math.sin(i * math.tau / 8) * 0.0125) for i in range(8)], 0.0035, 0.0016, bevel=0.0005, closed=True, place=ring)
    pin.box("Accent", (0, 0, r * 1.60), (r * 1.10, 0.003, 0.003), bevel=0)
    m.place("Muzzle", (0, 0, 0))
    m.place("LeftHand", (-r * 0.7, 0, r * 1.4))
    m.place("Charm", (0, -r * 0.3, r * 1.7))
    m.place("StatTrack", (0, r * 0.95, 0))
