"""Masks and glasses. They are made on the head at its natural size and grow with it."""
import numpy as np
import cloth
import sdf
from cloth import GLASSES, MASK
from head import EYE, cylinder_y, enlarge, face, neck, skull, turn_z, upper_lip
from mesh import solid
from sdf import both, box, chain, cone, cut, ellipsoid, grow, mirror, plane, union

# A beard must find room below.
THICK = 0.0105


def mask(shape, triangles, region='Front', low=(-0.16, -0.17, 1.40), high=(0.16, 0.2, 1.94), cell=0.0045):
    return cloth.lay(solid(shape, low, high, cell, triangles, 'Mask', True), MASK, region)


def bristles():
    """A moustache stands out further than a beard, and what covers the mouth lies over it."""
    return grow(upper_lip(), 0.003)


def glass(shape, triangles, region, cell=0.004):
    return cloth.lay(solid(shape, (-0.14, -0.17, 1.58), (0.14, 0.17, 1.73), cell, triangles, 'Glasses', True), GLASSES, region)


def strap(z, half=0.011, rise=0.0):
    """Rises so steeply from the cheeks: from the mouth straight back, below the round of the head, it would hang in the air. Hollow, as one sees
    into a mask that nobody wears."""
    axes = np.array([[1, 0, 0], [0, 1, rise], [0, -rise, 1]]) / [1, np.hypot(1, rise), np.hypot(1, rise)]
    around = cut(grow(skull(), 0.018), grow(skull(), 0.007), k=0.002)
    return both(around, box((0, -0.05, z + 0.1 * rise), (0.2, 0.1, half), 0.003, axes), k=0.003)


def filters():
    """A moulded half mask with filters."""
    cover = both(union(grow(face(), THICK), bristles(), k=0.02), plane((0, 0.1, 1.617), (0, 0.35, 1)), plane((0, 0.012, 1.58), (0, -1, -0.25)), k=0.006)
    cans = mirror(sdf.place(union(cylinder((0, 0, 0), 0.026, 0.024), cylinder((0, 0.02, 0), 0.021, 0.014), k=0.003), (0.062, 0.092, 1.552), turn_z(-42)))
    valve = union(box((0, 0.124, 1.556), (0.018, 0.013, 0.016), 0.006))
    return [mask(cover, 520), mask(strap(1.588, rise=0.3), 240, 'Strap'), mask(union(cans, valve), 420, 'Extra', cell=0.004)]


def cylinder(c, radius, half):
    """Around y, with a soft edge."""
    c = np.asarray(c, float)

    def f(p):
        q = p - c
        d = np.stack([np.hypot(q[:, 0], q[:, 2]) - radius + 0.004, np.abs(q[:, 1]) - half + 0.004], 1)
        return np.linalg.norm(np.maximum(d, 0), axis=1) + np.minimum(d.max(1), 0) - 0.004
    return f


def eye_holes(width=0.03, height=0.02):
    return mirror(ellipsoid(EYE + [0.001, 0.03, 0.001], (width, 0.06, height)))


def lynx():
    """The face of a cat, with ears above the hair."""
    shell = both(grow(face(), THICK + 0.002), plane((0, 0.0, 1.60), (0, -1, 0.0)), plane((0, 0.06, 1.728), (0, 0.2, 1)), k=0.01)
    muzzle = union(mirror(ellipsoid((0.022, 0.118, 1.585), (0.032, 0.036, 0.026))), ellipsoid((0, 0.118, 1.56), (0.024, 0.024, 0.02)), k=0.012)
    ruff = mirror(union(cone((0.075, 0.045, 1.60), (0.125, 0.012, 1.555), 0.026, 0.006), cone((0.08, 0.04, 1.635), (0.138, 0.008, 1.60), 0.024, 0.006),
                        cone((0.06, 0.055, 1.565), (0.095, 0.025, 1.515), 0.024, 0.006), k=0.012))
    whole = cut(union(shell, muzzle, ruff, k=0.012), eye_holes(0.026, 0.019), k=0.004)
    ear = mirror(cut(cone((0.064, 0.045, 1.765), (0.088, 0.03, 1.875), 0.036, 0.005), ellipsoid((0.072, 0.085, 1.80), (0.021, 0.04, 0.05)), k=0.004))
    tuft = mirror(cone((0.086, 0.031, 1.865), (0.096, 0.026, 1.905), 0.0075, 0.002))
    nose = ellipsoid((0, 0.15, 1.60), (0.014, 0.01, 0.009))
    return [mask(whole, 1100), mask(ear, 420), mask(union(tuft, nose), 200, 'Extra', cell=0.003), mask(strap(1.64), 240, 'Strap')]


def bandana():
    """A cloth tied over nose and mouth, its corner on the chest."""
    over = union(grow(union(face(), neck(), ellipsoid((0, 0.055, 1.515), (0.066, 0.058, 0.055)), k=0.03), THICK), bristles(), k=0.02)
    drape = both(over, plane((0, 0.1, 1.622), (0, 0.3, 1)), plane((0, -0.01, 1.58), (0, -1, -0.1)), plane((0, 0.1, 1.458), (0, 0.1, -1)), k=0.006)
    ends = union(ellipsoid((0, -0.14, 1.65), (0.018, 0.014, 0.016)), cone((0.008, -0.143, 1.64), (0.034, -0.15, 1.58), 0.009, 0.014),
                 cone((-0.008, -0.143, 1.64), (-0.03, -0.147, 1.595), 0.009, 0.013), k=0.006)
    return [mask(drape, 760), mask(union(strap(1.6, 0.014, 0.3), ends, k=0.004), 380, 'Strap')]


def goalie():
    """A hard shell with holes to breathe through."""
    shell = both(grow(union(ellipsoid((0, 0.0, 1.64), (0.094, 0.137, 0.128)), ellipsoid((0, 0.036, 1.562), (0.08, 0.1, 0.072)), k=0.04), 0.012),
                 plane((0, 0.018, 1.62), (0, -1, 0.1)), k=0.006)
    brow = mirror(chain([(0.012, 0.135, 1.70, 0.007), (0.05, 0.118, 1.702, 0.008), (0.078, 0.082, 1.69, 0.006)], k=0.004))
    shell = cut(union(shell, brow, k=0.01), eye_holes(0.028, 0.0185), k=0.003)
    return [mask(shell, 900), mask(union(strap(1.66, 0.009), strap(1.595, 0.009, 0.3)), 400, 'Strap')]


def band(shape, grown):
    """Bent around the face."""
    return both(grow(ellipsoid((0, -0.008, 1.655), (0.1, 0.128, 0.12)), grown), shape, k=0.004)


def head_strap(half=0.011, wide=0.08):
    return both(grow(skull(), 0.0165), cut(box((0, -0.02, 1.655), (0.2, 0.13, half), 0.003), box((0, 0.12, 1.65), (wide, 0.06, 0.1))), k=0.003)


def goggles():
    lens = band(mirror(box((0.04, 0.12, 1.648), (0.037, 0.06, 0.022), 0.013)), 0.0065)
    frame = cut(band(box((0, 0.12, 1.649), (0.086, 0.07, 0.029), 0.016), 0.0045), mirror(box((0.04, 0.15, 1.648), (0.033, 0.08, 0.018), 0.011)), k=0.002)
    return [glass(frame, 420, 'Frame'), glass(lens, 160, 'Lens'), glass(head_strap(), 200, 'Strap')]


def aviators():
    """Two large drops in thin metal."""
    round_eye = [(0.047 + 0.03 * np.cos(a) + 0.004 * np.sin(a), 1.645 + 0.027 * np.sin(a)) for a in np.linspace(0, 2 * np.pi, 17)]
    lens = band(both(mirror(union(cylinder_y((0.045, 1.651), 0.023), cylinder_y((0.05, 1.639), 0.022), k=0.02)), plane((0, 0.04, 0), (0, -1, 0))), 0.008)
    lens = cut(lens, ellipsoid((0, -0.008, 1.655), (0.101, 0.129, 0.121)))
    rim = mirror(chain([(x, in_front(x, z), z, 0.0042) for x, z in round_eye], k=0.002))
    bridge = chain([(x, in_front(x, 1.662) + 0.003, 1.662, 0.0042) for x in (-0.02, 0, 0.02)], k=0.002)
    temples = mirror(chain([(0.076, 0.082, 1.658, 0.0042), (0.106, 0.03, 1.657, 0.0042), (0.113, -0.03, 1.652, 0.0042)], k=0.002))
    return [glass(lens, 200, 'Lens'), glass(union(rim, bridge, temples), 760, 'Frame', 0.003)]


def in_front(x, z):
    """How far ahead the band around the face lies there."""
    return -0.008 + 0.136 * np.sqrt(max(0.0, 1 - (x / 0.108) ** 2 - ((z - 1.655) / 0.128) ** 2))


def visor():
    """One bright shield from temple to temple."""
    lens = band(both(box((0, 0.08, 1.65), (0.125, 0.1, 0.021), 0.01), plane((0, 0.02, 0), (0, -1, 0))), 0.013)
    frame = band(both(box((0, 0.08, 1.677), (0.125, 0.11, 0.0085), 0.004), plane((0, 0.0, 0), (0, -1, 0))), 0.017)
    pods = mirror(ellipsoid((0.108, 0.002, 1.652), (0.012, 0.024, 0.024)))
    return [glass(lens, 300, 'Lens'), glass(union(frame, pods), 340, 'Frame')]


CUTS = {'Mask': filters, 'Mask_Lynx': lynx, 'Mask_Bandana': bandana, 'Mask_Goalie': goalie, 'Glasses': goggles, 'Glasses_Aviators': aviators, 'Glasses_Visor': visor}


def pieces(make):
    return enlarge(make())
