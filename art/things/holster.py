"""What a pistol sits in at its owner's thigh, left or right: built around the gun, whose origin it shares."""


def holster(m, v):
    sheath = m.node("Holster", (0, 0, 0))
    # The side view: open at the grip, rising around the slide.
    outline = [(0.020, 0.014), (0.092, 0.014), (0.128, 0.046), (0.128, 0.104), (-0.004, 0.104), (0.006, 0.062)]
    sheath.prism("Body", outline, 0.0315, bevel=0.006, segments=2)
    sheath.box("Dark", (0, 0.104, 0.074), (0.0670, 0.0120, 0.0640), bevel=0.002)
    sheath.box("Dark", (0, 0.026, 0.080), (0.0670, 0.0120, 0.0520), bevel=0.002)
    for side in (-1, 1):
        sheath.box("Steel", (side * 0.0335, 0.026, 0.070), (0.0040, 0.0090, 0.0090), bevel=0.001)
