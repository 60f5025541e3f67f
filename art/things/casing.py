"""Draws the brass casing that guns throw out: python3 art/things/casing.py"""
from math import exp

from facets import save

SIZE, FINE = 64, 4
BRASS, SHINE = (1, 0.76, 0.34), (1, 0.96, 0.8)


def point(x, y):
    """Colour at a point of the picture, both from 0 to 1; None beside the casing. It stands upright, its mouth above."""
    across = x * 4 - 2
    if y < 0.2:
        radius = 0.62
    elif y < 0.3:
        radius = 0.62 + (y - 0.2) * 2.6
    else:
        radius = 0.74 if 0.88 < y < 0.93 else 0.92
    if abs(across) > radius or y < 0.04:
        return None
    at = across / radius
    light = 0.62 + 0.5 * exp(-((at + 0.35) / 0.28) ** 2) + 0.2 * exp(-((at - 0.75) / 0.2) ** 2)
    light *= 0.5 if y < 0.09 or 0.88 < y < 0.93 else 1
    shine = min(max((light - 0.8) / 0.4, 0), 1)
    return [min((b + (s - b) * shine) * light * 1.1, 1) for b, s in zip(BRASS, SHINE)]


def pixel(column, row):
    found = [point((column + (i + 0.5) / FINE) / SIZE, (row + (j + 0.5) / FINE) / SIZE) for i in range(FINE) for j in range(FINE)]
    inside = [p for p in found if p]
    color = [sum(c) / len(inside) for c in zip(*inside)] if inside else [c * 0.7 for c in BRASS]
    return bytes(round(c * 255) for c in (*color, len(inside) / len(found)))


save("Casing", SIZE, b"".join(pixel(x, y) for y in range(SIZE) for x in range(SIZE)))
