"""One builder for each class of long guns. A variant's measures and choices come from the table in variants.py."""

import math

from mathutils import Matrix

from parts import barrel, bolt, box_magazine, butt_pad, controls, folded_sight, iron_sight, joint, lid, pistol_grip, rail, red_dot, scope, screws, seam, slots, trigger


def assault_rifle(m, v):
    body = m.node("Body")
    end, back = v["handguard"], -v["stock"]
    # The upper half is the coloured one; the dark lower half opens into the magazine's well.
    body.loft("Body", [(-0.098, 0.0150, 0.078, 0.102, 0.003, 0.010), (-0.082, 0.0225, 0.073, 0.112, 0.002, 0.015), (-0.058, 0.0225, 0.073, 0.112, 0.002, 0.015),
                       (0.046, 0.0225, 0.073, 0.112, 0.002, 0.015), (0.150, 0.0225, 0.073, 0.112, 0.002, 0.015), (0.170, 0.0205, 0.073, 0.108, 0.002, 0.012)],
              bevel=0.0016, shade=1.04, recess=(2, 0.0026, 0.0035))
    lid(m, (-0.080, 0.0225, 0.0972), (0.150, 0.0225, 0.0972))
    joint(m, -0.066, 0.0225, 0.073, 0.112, 0.002, 0.015)
    # The wings that pull the bolt back, behind the rail.
    body.prism("Metal", [(-0.096, 0.1040), (-0.083, 0.1040), (-0.083, 0.1115), (-0.092, 0.1115)], 0.0120, bevel=0.0015, shade=0.7)
    for side in (-1, 1):
        body.prism("Grip", [(-0.099, 0.1015), (-0.081, 0.1015), (-0.078, 0.1125), (-0.095, 0.1125)], 0.0050, bevel=0.0018, x=side * 0.0165)
    body.prism("Grip", [(-0.092, 0.074), (-0.078, 0.050), (-0.052, 0.037), (0.034, 0.037), (0.056, 0.026), (0.060, 0.014), (0.130, 0.010), (0.137, 0.030), (0.148, 0.046),
                        (0.168, 0.060), (0.168, 0.074)], 0.0198, bevel=0.003)
    body.prism("Metal", [(0.057, 0.014), (0.132, 0.010), (0.134, 0.018), (0.058, 0.022)], 0.0214, bevel=0.0015, shade=0.8)
    seam(m, -0.090, 0.168, 0.0725, 0.0225)
    controls(m, 0.0198, 0.054, 0.093)
    screws(m, [(-0.066, 0.062), (0.040, 0.062), (0.150, 0.064)], 0.0198)
    # Where the hand lies: a coloured shell with dark openings over a ribbed floor.
    body.loft("Body", [(0.168, 0.021, 0.066, 0.108, 0.006, 0.012), (0.182, 0.0270, 0.062, 0.113, 0.008, 0.016),
                       (end - 0.046, 0.0258, 0.063, 0.112, 0.008, 0.016), (end - 0.010, 0.0200, 0.068, 0.107, 0.006, 0.012)], bevel=0.002)
    body.loft("Grip", [(0.180, 0.0200, 0.050, 0.066, 0.008, 0.002), (0.192, 0.0245, 0.047, 0.066, 0.010, 0.002), (end - 0.054, 0.0235, 0.049, 0.066, 0.010, 0.002), (end - 0.030, 0.0180, 0.056, 0.066, 0.006, 0.002)])
    body.loft("Metal", [(end - 0.014, 0.0185, 0.064, 0.104, 0.008, 0.010), (end, 0.0160, 0.068, 0.100, 0.008, 0.010)], bevel=0.0015, shade=0.75)
    count = int((end - 0.25) / 0.034)
    slots(m, [0.198 + i * 0.034 for i in range(count)], 0.074, 0.095, 0.0268, width=0.016)
    body.prism("Accent", [(end - 0.056, 0.070), (end - 0.050, 0.070), (end - 0.040, 0.098), (end - 0.046, 0.098)], 0.0262, bevel=0)
    barrel(m, end - 0.010, end + v["barrel"], 0.082, muzzle=v.get("muzzle", "brake"))
    rail(m, -0.070, end - 0.050, 0.113)
    if "scope" in v:
        scope(m, 0.020, 0.118, v["scope"])
    else:
        red_dot(m, 0.030, 0.118)
        folded_sight(m, end - 0.030, 0.108)
    # A tube with notches carries the shoulder stock, so that daylight shows below it.
    body.lathe("Metal", [(back + 0.060, 0.0), (back + 0.060, 0.0125), (-0.106, 0.0125), (-0.104, 0.0175), (-0.094, 0.0185), (-0.088, 0.0160), (-0.088, 0.0)], sides=8, z=0.088, shade=0.62)
    for i in range(int((-0.112 - back - 0.125) / 0.016)):
        body.box("Grip", (0, -0.116 - i * 0.016, 0.0995), (0.010, 0.007, 0.004), bevel=0, shade=0.35)
    body.prism("Body", [(back + 0.018, 0.106), (back + 0.118, 0.106), (back + 0.130, 0.098), (back + 0.130, 0.076), (back + 0.096, 0.068), (back + 0.050, 0.014), (back + 0.018, 0.002)], 0.0165, bevel=0.0025, recess=(0.0060, 0.0030))
    body.prism("Grip", [(back + 0.028, 0.060), (back + 0.072, 0.060), (back + 0.044, 0.026), (back + 0.028, 0.020)], 0.0172, bevel=0, shade=0.45)
    body.prism("Grip", [(back + 0.026, 0.100), (back + 0.112, 0.100), (back + 0.104, 0.112), (back + 0.032, 0.112)], 0.0135, bevel=0.004)
    body.prism("Accent", [(back + 0.080, 0.066), (back + 0.092, 0.074), (back + 0.104, 0.074), (back + 0.100, 0.060), (back + 0.086, 0.058)], 0.0070, bevel=0.001)
    butt_pad(m, back, -0.006, 0.108, 0.0180)
    pistol_grip(m)
    trigger(m)
    if "drum" in v:
        _drum(m, 0.093, v["drum"])
    else:
        box_magazine(m, 0.093, 0.036, v.get("magazine", 0.165), width=0.060, curve=0.040)
    bolt(m, 0.080, 0.090)
    m.place("LeftHand", (0, end - 0.12, 0.048))
    m.place("Charm", (-0.026, 0.062, 0.092))
    m.place("StatTrack", (-0.025, 0.110, 0.090))


def sub_machine_gun(m, v):
    """Short and wedge-shaped: a slab that rises to the front, a wire stock."""
    body = m.node("Body")
    end = v["handguard"]
    body.loft("Body", [(-0.118, 0.0180, 0.058, 0.104, 0.006, 0.010), (-0.096, 0.0255, 0.050, 0.112, 0.010, 0.016),
                       (-0.074, 0.0257, 0.050, 0.1126, 0.010, 0.0162), (0.030, 0.0266, 0.050, 0.1153, 0.010, 0.0171),
                       (0.130, 0.0275, 0.050, 0.118, 0.010, 0.018), (end - 0.030, 0.0275, 0.056, 0.118, 0.012, 0.018),
                       (end, 0.0190, 0.072, 0.108, 0.010, 0.012)], bevel=0.0016, shade=1.03, recess=(2, 0.0035, 0.0045))
    lid(m, (-0.082, 0.0256, 0.0950), (0.130, 0.0275, 0.0992))
    joint(m, 0.1305, 0.0275, 0.050, 0.118, 0.010, 0.018)
    body.prism("Grip", [(-0.092, 0.060), (-0.070, 0.036), (0.066, 0.036), (0.084, 0.018), (0.134, 0.024), (0.150, 0.060)], 0.0215, bevel=0.004)
    body.prism("Metal", [(0.082, 0.018), (0.134, 0.024), (0.135, 0.031), (0.080, 0.026)], 0.0226, bevel=0.0015, shade=0.8)
    body.prism("Grip", [(0.128, 0.056), (0.146, 0.040), (end - 0.034, 0.050), (end - 0.016, 0.066), (end - 0.030, 0.076), (0.140, 0.072)], 0.0290, bevel=0.004)
    for i in range(int((end - 0.205) / 0.016)):
        body.prism("Grip", [(0.156 + i * 0.016, 0.048), (0.161 + i * 0.016, 0.048), (0.168 + i * 0.016, 0.069), (0.163 + i * 0.016, 0.069)], 0.0296, bevel=0, shade=0.4)
    # The cap that closes the receiver, and the cover that opens it from above.
    body.loft("Metal", [(-0.121, 0.0165, 0.060, 0.102, 0.006, 0.010), (-0.114, 0.0215, 0.055, 0.107, 0.008, 0.013), (-0.104, 0.0245, 0.052, 0.111, 0.009, 0.015)], bevel=0.0012, shade=0.75)
    body.lathe("Grip", [(-0.1225, 0.0), (-0.1225, 0.0098), (-0.118, 0.0105), (-0.118, 0.0)], sides=6, z=0.083)
    body.lathe("Accent", [(-0.1238, 0.0), (-0.1238, 0.0034), (-0.120, 0.0034), (-0.120, 0.0)], sides=6, z=0.083)
    seam(m, -0.100, 0.128, 0.0610, 0.0268)
    controls(m, 0.0215, 0.049, 0.112)
    slots(m, [0.150, 0.174, 0.198, 0.222, 0.246], 0.080, 0.098, 0.0276, width=0.010, lean=0.008)
    body.prism("Accent", [(-0.060, 0.0735), (0.014, 0.0760), (0.018, 0.0805), (-0.056, 0.0780)], 0.0232, bevel=0.0006)
    # The strap that holds the cover shut, and its catch.
    body.loft("Metal", [(-0.094, 0.0263, 0.0600, 0.1132, 0.001, 0.0164), (-0.082, 0.0266, 0.0600, 0.1136, 0.001, 0.0165)], bevel=0.0010, shade=0.8)
    for side in (-1, 1):
        body.prism("Grip", [(-0.0925, 0.0700), (-0.0835, 0.0700), (-0.0835, 0.0900), (-0.0925, 0.0900)], 0.0012, bevel=0.0006, x=side * 0.0272)
        body.prism("Accent", [(-0.0910, 0.0720), (-0.0850, 0.0720), (-0.0850, 0.0780), (-0.0910, 0.0780)], 0.0012, bevel=0.0006, x=side * 0.0286)
    barrel(m, end - 0.010, end + v["barrel"], 0.090, radius=0.0105, muzzle="brake")
    rail(m, -0.080, end - 0.040, 0.118)
    iron_sight(m, end - 0.052, 0.120, 0.026)
    iron_sight(m, -0.066, 0.120, 0.026, post=False)
    back = -v["stock"]
    if v.get("solid"):
        # A skeleton of slabs with a window.
        body.prism("Body", [(-0.110, 0.100), (back + 0.020, 0.104), (back + 0.020, 0.086), (-0.110, 0.076)], 0.0140, bevel=0.004)
        body.prism("Grip", [(-0.135, 0.096), (back + 0.034, 0.100), (back + 0.040, 0.110), (-0.145, 0.108)], 0.0125, bevel=0.004)
        body.prism("Body", [(back + 0.070, 0.092), (back + 0.016, 0.092), (back + 0.016, -0.012), (back + 0.040, -0.012)], 0.0140, bevel=0.004, shade=0.95)
        butt_pad(m, back, -0.018, 0.106, 0.0170)
    elif back < 0:
        _wire_stock(body, back)
    pistol_grip(m)
    trigger(m)
    if "drum" in v:
        _drum(m, 0.108, v["drum"])
    else:
        box_magazine(m, 0.108, 0.028, v.get("magazine", 0.170), width=0.042, curve=0.018, half=0.0120)
    bolt(m, 0.070, 0.092, side=0.0272, knob=True, length=0.020)
    screws(m, [(-0.066, 0.050), (0.040, 0.050)], 0.0215)
    m.place("Sight", (0, -0.130, 0.139))
    m.place("Reticle", (0, end - 0.052, 0.143))
    m.place("LeftHand", (0, 0.275, 0.048))
    m.place("Charm", (-0.029, 0.125, 0.085))
    m.place("StatTrack", (-0.028, 0.060, 0.094))


def _wire_stock(body, back):
    """A bent rod at either side and a shoulder plate."""
    for side in (-1, 1):
        body.band("Metal", [(-0.095, 0.084), (back + 0.012, 0.084)], 0.009, 0.0035, bevel=0.0015, x=side * 0.0205, shade=0.85)
        body.band("Metal", [(-0.150, 0.082), (back + 0.052, 0.020), (back + 0.012, 0.020)], 0.008, 0.0032, bevel=0.0012, x=side * 0.0205, shade=0.8)
    body.prism("Grip", [(back, 0.106), (back + 0.016, 0.106), (back + 0.020, 0.060), (back + 0.016, 0.006), (back - 0.002, 0.006), (back - 0.007, 0.050)],
               0.0235, bevel=0.005)


def _drum(m, y, radius):
    """A hexagonal drum of rounds in place of a straight magazine."""
    clip = m.node("Magazine", (0, y, 0.036))
    turn = Matrix.Translation((0, y, 0.020 - radius)) @ Matrix.Rotation(math.radians(90), 4, "Z")
    clip.lathe("Body", [(-0.030, 0.0), (-0.030, radius * 0.86), (-0.024, radius), (0.024, radius), (0.030, radius * 0.86), (0.030, 0.0)], sides=6, place=turn, bevel=0.003)
    clip.lathe("Grip", [(-0.0325, 0.0), (-0.0325, radius * 0.55), (0.0325, radius * 0.55), (0.0325, 0.0)], sides=6, place=turn, bevel=0.002)
    clip.lathe("Accent", [(-0.0340, 0.0), (-0.0340, radius * 0.2), (0.0340, radius * 0.2), (0.0340, 0.0)], sides=6, place=turn, bevel=0.001)
    clip.prism("Grip", [(y - 0.024, 0.010), (y + 0.024, 0.010), (y + 0.022, 0.042), (y - 0.022, 0.042)], 0.0130, bevel=0.002)


def shotgun(m, v):
    """Two tubes one above the other, a ribbed pump, a carved shoulder stock, spare shells on the side."""
    body = m.node("Body")
    end = v["barrel"]
    body.loft("Body", [(-0.078, 0.015, 0.040, 0.090, 0.006, 0.008), (-0.050, 0.0235, 0.034, 0.108, 0.006, 0.012),
                       (0.150, 0.0235, 0.030, 0.108, 0.008, 0.012), (0.172, 0.020, 0.036, 0.104, 0.008, 0.010)], bevel=0.002)
    body.prism("Metal", [(-0.040, 0.044), (0.120, 0.044), (0.132, 0.056), (0.132, 0.090), (-0.030, 0.090)], 0.0245, bevel=0.001, shade=0.85)
    seam(m, -0.046, 0.150, 0.0935, 0.0232)
    joint(m, -0.0500, 0.0235, 0.034, 0.108, 0.006, 0.012)
    screws(m, [(-0.026, 0.052), (0.122, 0.064)], 0.0246)
    # The rear of the receiver carries a button and a groove to sight along.
    body.box("Grip", (0, 0.046, 0.1085), (0.010, 0.190, 0.0030), bevel=0, shade=0.45)
    body.box("Accent", (0, -0.030, 0.1100), (0.012, 0.016, 0.0050), bevel=0.0015)
    barrel(m, 0.160, end, 0.088, radius=0.0118, muzzle="choke")
    body.lathe("Metal", [(0.160, 0.0), (0.160, 0.0125), (end - 0.085, 0.0125), (end - 0.084, 0.0145), (end - 0.066, 0.0145), (end - 0.062, 0.010), (end - 0.062, 0)],
               sides=10, z=0.055, shade=0.82)
    body.prism("Grip", [(end - 0.120, 0.044), (end - 0.096, 0.044), (end - 0.096, 0.102), (end - 0.120, 0.102)], 0.0095, bevel=0.003)
    # Rib above the barrel and a bead.
    body.prism("Metal", [(0.165, 0.102), (end - 0.030, 0.102), (end - 0.034, 0.107), (0.165, 0.107)], 0.0045, bevel=0.001, shade=0.75)
    for i in range(7):
        y = 0.185 + i * (end - 0.25) / 6
        body.box("Metal", (0, y, 0.100), (0.005, 0.008, 0.008), bevel=0, shade=0.7)
    body.lathe("Accent", [(end - 0.048, 0.0), (end - 0.048, 0.0042), (end - 0.038, 0.0042), (end - 0.038, 0.0)], sides=8, z=0.111)
    pump = m.node("Pump", (0, 0.290, 0.060))
    a, b = 0.225, 0.375
    pump.loft("Grip", [(a, 0.017, 0.036, 0.074, 0.010, 0.008), (a + 0.016, 0.0255, 0.028, 0.078, 0.014, 0.008),
                       (b - 0.030, 0.0245, 0.030, 0.078, 0.014, 0.008), (b, 0.017, 0.038, 0.074, 0.010, 0.008)], bevel=0.002)
    for i in range(6):
        y = a + 0.026 + i * 0.017
        pump.loft("Grip", [(y, 0.0268, 0.0265, 0.074, 0.0145, 0.006), (y + 0.008, 0.0268, 0.0265, 0.074, 0.0145, 0.006)], bevel=0.001, shade=0.80)
    if v.get("bayonet"):
        body.prism("Metal", [(end - 0.110, 0.060), (end - 0.070, 0.064), (end - 0.070, 0.046), (end - 0.110, 0.044)], 0.0085, bevel=0.002, shade=0.8)
        body.prism("Metal", [(end - 0.070, 0.064), (end + 0.105, 0.062), (end + 0.135, 0.048), (end + 0.090, 0.038), (end - 0.070, 0.040)], 0.0028, bevel=0.0009, shade=1.1)
    # A round that waits inside to be shown in the hand.
    spare = m.node("Magazine", (0, 0.050, 0.060))
    spare.lathe("Body", [(0.030, 0.0), (0.030, 0.0095), (0.074, 0.0095), (0.078, 0.0070), (0.078, 0.0)], sides=8, z=0.060)
    spare.lathe("Brass", [(0.022, 0.0), (0.022, 0.0106), (0.026, 0.0106), (0.027, 0.0100), (0.040, 0.0100), (0.040, 0.0)], sides=8, z=0.060)
    if "stock" not in v:
        # Sawn off behind the grip.
        body.prism("Wood", [(-0.040, 0.098), (-0.074, 0.088), (-0.084, 0.066), (-0.076, 0.010), (-0.086, -0.052), (-0.070, -0.066), (-0.034, -0.060), (-0.014, -0.030), (0.006, 0.004),
                            (0.024, 0.034), (-0.030, 0.050)], 0.0195, bevel=0.0075)
        body.box("Accent", (0, -0.062, -0.058), (0.030, 0.034, 0.006), bevel=0.0015)
        body.band("Metal", [(-0.036, 0.100), (-0.075, 0.0895), (-0.0855, 0.066), (-0.0790, 0.024), (-0.0775, 0.006)], 0.0040, 0.0070, bevel=0.001, shade=0.8)
        body.prism("Accent", [(-0.080, -0.016), (-0.012, -0.026), (-0.010, -0.020), (-0.079, -0.010)], 0.0203, bevel=0.001)
        body.prism("Grip", [(-0.030, 0.026), (-0.006, 0.006), (-0.030, -0.040), (-0.060, -0.044), (-0.060, 0.000)], 0.0202, bevel=0.001, shade=0.7)
    else:
        _shoulder_stock(m, -v["stock"])
    trigger(m, y=0.052, top=0.030)
    bolt(m, 0.062, 0.078, side=0.0245, length=0.022)
    for i in range(4):
        y = 0.012 + i * 0.026
        turn = Matrix.Translation((-0.0335, y, 0.078)) @ Matrix.Rotation(math.radians(90), 4, "X")
        body.lathe("Accent", [(-0.026, 0.0), (-0.026, 0.0092), (0.010, 0.0092), (0.012, 0.007), (0.012, 0)], sides=8, place=turn)
        body.lathe("Brass", [(-0.038, 0.0), (-0.038, 0.0100), (-0.035, 0.0100), (-0.034, 0.0094), (-0.025, 0.0094), (-0.025, 0)], sides=8, place=turn)
    body.box("Grip", (-0.0265, 0.051, 0.078), (0.010, 0.112, 0.022), bevel=0.002, shade=0.8)
    m.place("Sight", (0, -0.100, 0.124))
    m.place("Reticle", (0, end - 0.043, 0.111))
    m.place("LeftHand", (0, 0.295, 0.030))
    m.place("Charm", (-0.022, 0.215, 0.080))
    m.place("StatTrack", (0.026, -0.010, 0.066))


def _shoulder_stock(m, back):
    """Its wrist is the grip; the comb drops towards the shoulder, under a leather pad held by two straps."""
    body = m.node("Body")
    stock = [(-0.040, 0.098), (-0.070, 0.086), (-0.110, 0.078), (-0.170, 0.092), (back + 0.020, 0.082), (back + 0.014, -0.044),
             (back + 0.030, -0.050), (-0.200, -0.010), (-0.120, 0.012), (-0.074, -0.006), (-0.056, -0.044), (-0.040, -0.058), (-0.006, -0.050), (0.006, -0.010), (0.024, 0.034), (-0.030, 0.050)]
    body.prism("Wood", stock, 0.0185, bevel=0.0055, recess=(0.0075, 0.0025))
    screws(m, [(-0.112, 0.048)], 0.0165, radius=0.0085)
    # A tongue of the receiver runs over the wrist, and a screw holds it.
    body.prism("Metal", [(-0.050, 0.0900), (-0.110, 0.0750), (-0.136, 0.0800), (-0.136, 0.0855), (-0.110, 0.0793), (-0.072, 0.0873), (-0.050, 0.0955)], 0.0060, bevel=0.0008, shade=0.75)
    body.lathe("Grip", [(0, 0), (0, 0.0036), (0.0012, 0.0036), (0.0012, 0)], sides=6, shade=0.6,
               place=Matrix.Translation((0, -0.123, 0.0823)) @ Matrix.Rotation(math.radians(77), 4, "X"))
    body.prism("Grip", [(-0.020, 0.030), (-0.004, -0.012), (-0.012, -0.042), (-0.038, -0.048), (-0.056, -0.030), (-0.046, 0.020)], 0.0193, bevel=0.001, shade=0.62)
    low, high = back + 0.052, -0.176
    body.prism("Grip", [(high, 0.096), (low, 0.089), (low, 0.030), (high, 0.030)], 0.0202, bevel=0.005)
    body.prism("Grip", [(high - 0.006, 0.094), (low + 0.006, 0.088), (low + 0.010, 0.099), (high - 0.010, 0.104)], 0.0150, bevel=0.004, shade=1.15)
    for i in range(12):
        y = low + 0.018 + (high - low - 0.036) * i / 11
        for x in (-0.0095, 0.0095):
            body.box("Accent", (x, y, 0.0996 + 0.0049 * (y - low) / (high - low)), (0.0009, 0.0042, 0.0008), bevel=0, shade=0.8)
    for y in (high - 0.012, low + 0.012):
        body.prism("Accent", [(y - 0.004, 0.0965), (y + 0.004, 0.0965), (y + 0.004, -0.004), (y - 0.004, -0.008)], 0.0208, bevel=0.001)
    butt_pad(m, back, -0.046, 0.083, 0.0195)


def sniper_rifle(m, v):
    """Long and lean: a thumb-hole stock, a fluted barrel, a large glass and folded legs."""
    body = m.node("Body")
    end = v["barrel"]
    chassis = [(-0.050, 0.072), (-0.042, 0.036), (0.050, 0.034), (0.060, 0.026), (0.122, 0.026), (0.132, 0.038), (0.330, 0.046), (0.372, 0.062), (0.372, 0.084), (-0.040, 0.084)]
    body.prism("Body", chassis, 0.0215, bevel=0.006)
    slots(m, [0.176, 0.216, 0.256, 0.296], 0.054, 0.070, 0.0215, width=0.020, lean=0.006)
    body.loft("Metal", [(-0.078, 0.013, 0.080, 0.100, 0.004, 0.006), (-0.060, 0.0185, 0.074, 0.110, 0.004, 0.012),
                        (0.150, 0.0185, 0.074, 0.110, 0.004, 0.012), (0.168, 0.0160, 0.078, 0.106, 0.004, 0.010)], shade=0.85)
    lid(m, (-0.058, 0.0185, 0.0970), (0.150, 0.0185, 0.0970))
    for y in (-0.052, -0.040, 0.146):
        joint(m, y, 0.0185, 0.074, 0.110, 0.004, 0.012)
    body.lathe("Metal", [(0.160, 0.0), (0.160, 0.0155), (0.260, 0.0125), (end - 0.06, 0.0105), (end - 0.06, 0)], sides=6, z=0.092, bevel=0.0015, shade=0.9)
    barrel(m, end - 0.09, end, 0.092, radius=0.0095, muzzle="brake")
    back = -v["stock"]
    # Upper beam with cheek rest, lower beam, and the hole for the thumb between them.
    body.prism("Body", [(-0.046, 0.084), (-0.092, 0.080), (-0.140, 0.060), (back + 0.020, 0.054), (back + 0.018, 0.100), (-0.150, 0.104), (-0.110, 0.092), (-0.060, 0.098)],
               0.0185, bevel=0.0030)
    # A steel plate on either side joins it to the receiver.
    body.prism("Metal", [(-0.046, 0.0885), (-0.094, 0.0835), (-0.138, 0.0720), (-0.146, 0.0800), (-0.134, 0.0915), (-0.104, 0.0895), (-0.060, 0.0945), (-0.046, 0.0930)], 0.0196, bevel=0.0008, shade=0.8)
    screws(m, [(-0.066, 0.0900), (-0.132, 0.0820)], 0.0196, radius=0.0032)
    body.prism("Body", [(-0.034, -0.044), (-0.060, -0.050), (-0.120, -0.022), (-0.180, 0.000), (back + 0.018, -0.026), (back + 0.018, 0.060), (-0.196, 0.062), (-0.168, 0.050),
                        (-0.130, 0.020), (-0.080, -0.010), (-0.040, -0.020)], 0.0175, bevel=0.005, shade=0.97)
    # The cheek rest is sunk into the upper beam, above the wheel that sets its height.
    body.prism("Grip", [(-0.134, 0.092), (back + 0.034, 0.092), (back + 0.046, 0.112), (-0.150, 0.116)], 0.0155, bevel=0.005)
    wheel = Matrix.Translation((0, (back - 0.105) / 2, 0.078)) @ Matrix.Rotation(math.radians(90), 4, "Z")
    body.lathe("Accent", [(-0.0210, 0.0), (-0.0210, 0.0075), (0.0210, 0.0075), (0.0210, 0.0)], sides=8, place=wheel)
    body.prism("Grip", [(-0.044, 0.080), (-0.100, 0.076), (-0.144, 0.0575), (back + 0.040, 0.052), (back + 0.040, 0.060), (-0.140, 0.066), (-0.098, 0.084), (-0.044, 0.088)], 0.0192, bevel=0.001, shade=0.6)
    butt_pad(m, back, -0.030, 0.104, 0.0190)
    pistol_grip(m, length=0.92)
    trigger(m)
    seam(m, -0.038, 0.366, 0.0750, 0.0215)
    controls(m, 0.0215, 0.052, 0.104)
    screws(m, [(0.060, 0.058), (0.150, 0.060), (0.350, 0.072)], 0.0215, radius=0.0044)
    body.prism("Grip", [(0.138, 0.040), (0.326, 0.048), (0.350, 0.058), (0.140, 0.052)], 0.0224, bevel=0.0015, shade=0.9)
    box_magazine(m, 0.092, 0.030, 0.062, width=0.060, half=0.0145)
    handle = m.node("Bolt", (0, -0.020, 0.094))
    arm = Matrix.Translation((0.012, -0.030, 0.092)) @ Matrix.Rotation(math.radians(-25), 4, "Y") @ Matrix.Rotation(math.radians(-100), 4, "Z")
    handle.lathe("Metal", [(0, 0), (0, 0.0055), (0.034, 0.0045), (0.036, 0.009), (0.046, 0.0115), (0.056, 0.009), (0.058, 0)], sides=8, place=arm, shade=1.1)
    handle.lathe("Metal", [(-0.086, 0.0), (-0.086, 0.009), (-0.080, 0.011), (-0.040, 0.011), (-0.040, 0)], sides=8, z=0.092)
    handle.box("Metal", (0.0178, 0.055, 0.092), (0.0035, 0.080, 0.016), bevel=0.001, shade=1.15)
    rail(m, -0.030, 0.140, 0.111)
    scope(m, 0.052, 0.118, v["scope"])
    # The legs lie along the stock, inside the hand that holds it.
    for side in (-1, 1):
        body.band("Metal", [(0.352, 0.0530), (0.180, 0.0455)], 0.0105, 0.005, bevel=0.002, x=side * 0.0235, shade=0.85)
        body.prism("Grip", [(0.186, 0.0395), (0.166, 0.0385), (0.164, 0.0505), (0.184, 0.0530)], 0.0035, bevel=0.0015, x=side * 0.0235)
    body.box("Grip", (0, 0.352, 0.050), (0.050, 0.022, 0.020), bevel=0.004)
    m.place("Shell", (0.022, 0.055, 0.094))
    m.place("LeftHand", (0, 0.240, 0.040))
    m.place("Charm", (-0.026, 0.055, 0.086))
    m.place("StatTrack", (-0.020, 0.100, 0.092))


def heavy(m, v):
    """Six barrels around a spindle, a hexagonal drum below, a handle above to carry it by."""
    body = m.node("Body")
    end, axis = v["barrel"], 0.080
    body.loft("Body", [(-0.130, 0.036, 0.046, 0.114, 0.016, 0.016), (-0.105, 0.052, 0.030, 0.132, 0.024, 0.026),
                       (-0.092, 0.052, 0.030, 0.132, 0.024, 0.026), (0.036, 0.052, 0.030, 0.132, 0.024, 0.026),
                       (0.120, 0.052, 0.030, 0.132, 0.024, 0.026), (0.150, 0.044, 0.036, 0.124, 0.022, 0.024)], bevel=0.0025, recess=(2, 0.0050, 0.0050))
    body.loft("Grip", [(-0.190, 0.026, 0.056, 0.104, 0.012, 0.012), (-0.128, 0.034, 0.050, 0.110, 0.014, 0.014)], bevel=0.003, shade=0.9)
    for i in range(4):
        body.loft("Metal", [(-0.184 + i * 0.014, 0.0330, 0.048, 0.112, 0.014, 0.014), (-0.177 + i * 0.014, 0.0330, 0.048, 0.112, 0.014, 0.014)], bevel=0.001, shade=0.7)
    # The motor's lid, which the player looks at over the sights.
    body.lathe("Metal", [(-0.193, 0.0), (-0.193, 0.0150), (-0.190, 0.0180), (-0.186, 0.0180), (-0.186, 0.0)], sides=6, z=0.080, shade=0.85)
    body.lathe("Accent", [(-0.1950, 0.0), (-0.1950, 0.0062), (-0.192, 0.0070), (-0.192, 0.0)], sides=6, z=0.080)
    for x, z in ((-0.015, 0.064), (0.015, 0.064), (-0.015, 0.096), (0.015, 0.096)):
        body.lathe("Metal", [(-0.1925, 0.0), (-0.1925, 0.0030), (-0.189, 0.0030), (-0.189, 0.0)], sides=6, x=x * 1.2, z=z, shade=0.7)
    slots(m, [-0.074, -0.050, -0.026, -0.002], 0.068, 0.094, 0.0470, width=0.010, lean=0.008)
    body.prism("Accent", [(0.080, 0.058), (0.092, 0.058), (0.104, 0.104), (0.092, 0.104)], 0.0526, bevel=0)
    body.prism("Accent", [(0.100, 0.058), (0.106, 0.058), (0.118, 0.104), (0.112, 0.104)], 0.0526, bevel=0)
    spin = m.node("Barrels", (0, 0.150, axis))
    spin.lathe("Metal", [(0.146, 0.0), (0.146, 0.040), (0.152, 0.044), (0.176, 0.044), (0.182, 0.038), (0.182, 0.0)], sides=12, z=axis, shade=0.8)
    for i in range(6):
        a = (i + 0.5) * math.tau / 6
        x, z = math.cos(a) * 0.0270, axis + math.sin(a) * 0.0270
        spin.lathe("Metal", [(0.180, 0.0), (0.180, 0.0098), (end, 0.0098), (end, 0.0060), (end - 0.02, 0.0055), (end - 0.02, 0)], sides=8, x=x, z=z)
    for y, wide in ((0.300, 0.014), (end - 0.052, 0.024)):
        spin.lathe("Grip", [(y, 0.0), (y, 0.0400), (y + 0.003, 0.0430), (y + wide - 0.003, 0.0430), (y + wide, 0.0400), (y + wide, 0.0)], sides=12, z=axis)
    spin.lathe("Accent", [(end - 0.042, 0.0428), (end - 0.042, 0.0440), (end - 0.036, 0.0440), (end - 0.036, 0.0428)], sides=12, z=axis)
    spin.lathe("Metal", [(0.180, 0.0), (0.180, 0.0120), (end - 0.05, 0.0120), (end - 0.05, 0.0)], sides=6, z=axis, shade=0.6)
    # Drum of rounds with a feed chute at the left.
    drum = m.node("Magazine", (-0.020, 0.085, -0.030))
    turn = Matrix.Translation((-0.006, 0.086, -0.034)) @ Matrix.Rotation(math.radians(90), 4, "Z")
    drum.lathe("Body", [(-0.056, 0.0), (-0.056, 0.052), (-0.048, 0.062), (0.048, 0.062), (0.056, 0.052), (0.056, 0.0)], sides=6, place=turn, bevel=0.003, turn=0)
    drum.lathe("Grip", [(-0.0585, 0.0), (-0.0585, 0.034), (0.0585, 0.034), (0.0585, 0.0)], sides=6, place=turn, bevel=0.002, turn=0)
    drum.lathe("Accent", [(-0.0600, 0.0), (-0.0600, 0.012), (0.0600, 0.012), (0.0600, 0.0)], sides=6, place=turn, bevel=0.001, turn=0)
    drum.prism("Grip", [(0.066, 0.010), (0.108, 0.010), (0.104, 0.044), (0.070, 0.044)], 0.0300, bevel=0.003)
    # The handle lies folded to the side: above the body stays only a low ring to look through.
    body.band("Grip", [(-0.075, 0.112), (-0.064, 0.140), (0.070, 0.140), (0.088, 0.112)], 0.012, 0.0075, bevel=0.003, x=0.046)
    body.prism("Accent", [(-0.030, 0.134), (0.036, 0.134), (0.034, 0.148), (-0.028, 0.148)], 0.0088, bevel=0.003, x=0.046)
    for y in (-0.076, 0.088):
        body.box("Metal", (0.046, y, 0.110), (0.020, 0.018, 0.012), bevel=0.002, shade=0.8)
    rail(m, -0.060, 0.118, 0.1325)
    turn = Matrix.Translation((0, 0.100, 0.137)) @ Matrix.Rotation(math.radians(90), 4, "Z")
    ring = [(math.cos(i * math.tau / 6) * 0.0165, 0.0185 + math.sin(i * math.tau / 6) * 0.0165) for i in range(6)]
    body.band("Metal", ring, 0.0030, 0.0045, bevel=0.0008, closed=True, place=turn, shade=0.8)
    body.box("Accent", (0, 0.100, 0.1472), (0.0028, 0.0040, 0.0165), bevel=0.0006)
    # The cover of the feed: a second tone, hinged behind and latched in front.
    body.loft("Grip", [(-0.098, 0.0300, 0.120, 0.1340, 0.002, 0.006), (-0.090, 0.0330, 0.120, 0.1352, 0.002, 0.006), (-0.062, 0.0330, 0.120, 0.1352, 0.002, 0.006)], bevel=0.0015)
    body.loft("Grip", [(-0.104, 0.0500, 0.0290, 0.0560, 0.0230, 0.001), (-0.094, 0.0532, 0.0288, 0.0560, 0.0240, 0.001), (0.116, 0.0532, 0.0288, 0.0560, 0.0240, 0.001)], bevel=0.0012)
    seam(m, -0.100, 0.118, 0.0565, 0.0532)
    screws(m, [(-0.084, 0.046), (0.050, 0.046), (0.066, 0.100), (-0.094, 0.100)], 0.0530, radius=0.0052)
    body.loft("Metal", [(0.118, 0.0535, 0.030, 0.132, 0.024, 0.026), (0.128, 0.0535, 0.030, 0.132, 0.024, 0.026)], bevel=0.0015, shade=0.7)
    if v.get("shield"):
        body.prism("Body", [(0.136, 0.112), (0.150, 0.132), (0.158, 0.132), (0.158, -0.060), (0.150, -0.080), (0.136, -0.060)], 0.0780, bevel=0.006, shade=0.95)
        body.prism("Accent", [(0.158, 0.118), (0.161, 0.118), (0.161, 0.108), (0.158, 0.108)], 0.0680, bevel=0)
    if v.get("flare"):
        spin.lathe("Body", [(end - 0.120, 0.0420), (end - 0.090, 0.0600), (end - 0.020, 0.0680), (end - 0.010, 0.0640), (end - 0.010, 0.0480), (end - 0.120, 0.0400)], sides=6, z=axis, bevel=0.003)
    pistol_grip(m, half=0.0185)
    trigger(m)
    body.band("Metal", [(0.230, 0.030), (0.230, -0.006)], 0.012, 0.006, bevel=0.002, x=-0.050, shade=0.8)
    body.prism("Metal", [(0.130, 0.026), (0.240, 0.026), (0.240, 0.040), (0.130, 0.048)], 0.0080, bevel=0.002, x=-0.050, shade=0.8)
    body.prism("Grip", [(0.210, 0.026), (0.246, 0.026), (0.242, -0.060), (0.214, -0.060)], 0.0145, bevel=0.005, x=-0.050)
    m.place("Muzzle", (0, end + 0.002, axis))
    m.place("Shell", (0.054, 0.060, 0.060))
    m.place("Sight", (0, -0.160, 0.1565))
    m.place("Reticle", (0, 0.100, 0.1555))
    m.place("LeftHand", (-0.050, 0.228, -0.016))
    m.place("Charm", (-0.060, 0.100, 0.110))
    m.place("StatTrack", (-0.053, 0.030, 0.080))
