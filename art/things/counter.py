"""The plate of a weapon's kill counter. Its digits are pictures that the game lays over it."""


def counter(m, v):
    plate = m.node("Plate", (0, 0, 0))
    plate.box("Body", (0, 0.0035, 0), (0.0460, 0.0070, 0.0190), bevel=0.0016)
    for side in (-1, 1):
        plate.box("Steel", (side * 0.0224, 0.0030, 0), (0.0030, 0.0080, 0.0130), bevel=0.0008)
