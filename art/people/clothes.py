"""Shirts, trousers and boots. Each function returns pieces with the joints they follow; the colours come from `fabrics.py`."""
import numpy as np
import cloth
from cloth import PANTS, SHIRT
from figure import (ARM, FEET, LEGS, TOP, TRUNK, along_arm, boot, jacket, larger_boots, legs, ring_on_arm, sleeve, torso)
from mesh import solid
from sdf import both, box, chain, cone, cut, ellipsoid, grow, loft, mirror, plane, union

LOW, HIGH = (-0.64, -0.23, 0.84), (0.64, 0.21, 1.58)


def shirt(shape, triangles, *regions, low=LOW, high=HIGH, cell=0.0085, symmetric=True):
    return cloth.lay(solid(shape, low, high, cell, triangles, 'Shirt', symmetric), SHIRT, *regions)


def pants(shape, triangles, *regions, cell=0.007):
    return cloth.lay(solid(shape, (-0.27, -0.2, 0.06), (0.27, 0.2, 1.06), cell, triangles, 'Pants', True), PANTS, *regions)


def bands(distance, half, thickness, triangles, region, cell=0.0045):
    """A band around each sleeve."""
    ring = cut(both(grow(sleeve(), thickness), ring_on_arm(distance, half, 0.1), k=0.004), grow(sleeve(), -0.003))
    right = shirt(ring, triangles, region, low=(0.2, -0.12, 0.98), high=(0.58, 0.1, 1.42), cell=cell, symmetric=False)
    bones = ('RightUpperArm', 'RightLowerArm')
    return [(right, bones), (right.mirrored(), tuple(b.replace('Right', 'Left') for b in bones))]


def to_the_wrist(shape):
    return both(shape, mirror(plane(along_arm(0.468), (np.cos(ARM), 0, -np.sin(ARM)))), k=0.01)


def vest_shirt():
    """A pullover below a vest with pouches."""
    vest = both(grow(jacket(), 0.017), box((0, 0, 1.21), (0.155, 0.2, 0.135), 0.03), k=0.012)
    straps = both(grow(union(torso(), mirror(sleeve()), k=0.05), 0.015), mirror(box((0.095, -0.01, 1.40), (0.026, 0.2, 0.1), 0.012)), k=0.01)
    vest = union(vest, straps, k=0.006)
    pouches = union(*[box((x, 0.136, 1.125), (0.034, 0.022, 0.043), 0.009) for x in (-0.076, 0, 0.076)],
                    box((0, -0.138, 1.24), (0.085, 0.035, 0.1), 0.02))
    collar = cut(cone((0, -0.018, 1.435), (0, -0.012, 1.49), 0.088, 0.082), cone((0, -0.02, 1.40), (0, -0.008, 1.56), 0.070, 0.068),
                 plane((0, 0, 1.44), (0, 0, 1)), k=0.004)
    collar = both(collar, plane((0, 0.02, 1.497), (0, 0.35, 1)), k=0.006)
    belt = both(grow(torso(), 0.011), box((0, 0, 0.985), (0.3, 0.3, 0.021), 0.004), k=0.004)
    return [
        (shirt(to_the_wrist(jacket()), 1900, 'Sleeve', 'Trunk'), TOP),
        (shirt(vest, 760, 'Vest', cell=0.0075), TRUNK),
        (shirt(pouches, 360, 'Pouches', low=(-0.13, -0.19, 1.05), high=(0.13, 0.18, 1.36), cell=0.005, symmetric=False), ('Chest', 'Spine')),
        (shirt(collar, 300, 'Collar', low=(-0.12, -0.13, 1.42), high=(0.12, 0.11, 1.53), cell=0.004, symmetric=False), ('Chest', 'Neck')),
        (shirt(belt, 260, 'Belt', cell=0.006), TRUNK),
        *bands(0.445, 0.02, 0.006, 170, 'Cuffs'), *bands(0.115, 0.022, 0.0065, 170, 'Bands')]


def hoodie():
    main = to_the_wrist(union(grow(jacket(), 0.004), box((0, 0.112, 1.06), (0.098, 0.026, 0.062), 0.02), k=0.008))
    hood = chain([(x, y, z, r) for x, y, z, r in ((-0.018, 0.092, 1.412, 0.014), (-0.06, 0.062, 1.435, 0.022), (-0.098, 0.0, 1.465, 0.032), (-0.075, -0.075, 1.475, 0.042), (0, -0.105, 1.47, 0.05),
                                                 (0.075, -0.075, 1.475, 0.042), (0.098, 0.0, 1.465, 0.032), (0.06, 0.062, 1.435, 0.022), (0.018, 0.092, 1.412, 0.014))], k=0.02)
    hood = cut(union(hood, ellipsoid((0, -0.125, 1.40), (0.09, 0.05, 0.085)), k=0.03), cone((0, -0.02, 1.40), (0, 0.0, 1.60), 0.07, 0.08), k=0.008)
    ribbing = both(grow(torso(), 0.009), box((0, 0, 0.918), (0.3, 0.3, 0.024), 0.005), k=0.005)
    cords = mirror(chain([(0.032, 0.088, 1.425, 0.0045), (0.036, 0.121, 1.36, 0.0045), (0.037, 0.129, 1.285, 0.0045), (0.037, 0.13, 1.265, 0.0065)], k=0.002))
    return [
        (shirt(main, 2000, 'Sleeve', 'Trunk'), TOP),
        (shirt(hood, 620, 'Hood', low=(-0.17, -0.2, 1.28), high=(0.17, 0.12, 1.56), cell=0.006), ('Chest', 'Neck')),
        (shirt(ribbing, 240, 'Belt', cell=0.006), TRUNK),
        *bands(0.44, 0.026, 0.007, 170, 'Cuffs'),
        (shirt(cords, 140, 'Cords', low=(-0.06, 0.05, 1.24), high=(0.06, 0.15, 1.44), cell=0.003), ('Chest',))]


def quilted(shape, thick, bulge, every):
    """Stuffed rolls around the trunk and along the sleeves."""
    def f(p):
        _, along = cloth.around_arm(p)
        on_arm = np.clip((np.abs(p[:, 0]) - 0.165) / 0.05, 0, 1)
        roll = np.abs(np.sin(np.pi * (p[:, 2] - 0.90) / every)) ** 0.6 * (1 - on_arm) + np.abs(np.sin(np.pi * (along - 0.02) / every)) ** 0.6 * on_arm
        return shape(p) - thick - bulge * roll
    return f


def puffer():
    """A quilted jacket with a high collar."""
    main = to_the_wrist(quilted(jacket(), 0.006, 0.026, 0.088))
    collar = cut(union(*[chain([(0.092 * np.sin(a), -0.012 + 0.088 * np.cos(a), 1.452 + 0.036 * i, 0.024) for a in np.linspace(0.18, 2 * np.pi - 0.18, 15)], k=0.006)
                         for i in (0, 1)], k=0.006), cone((0, -0.02, 1.38), (0, -0.006, 1.60), 0.070, 0.076), k=0.006)
    belt = both(grow(torso(), 0.014), box((0, 0, 0.905), (0.3, 0.3, 0.022), 0.008), k=0.008)
    return [
        (shirt(main, 2600, 'Sleeve', 'Trunk', cell=0.0078), TOP),
        (shirt(collar, 560, 'Collar', low=(-0.15, -0.16, 1.40), high=(0.15, 0.14, 1.54), cell=0.006), ('Chest', 'Neck')),
        (shirt(belt, 240, 'Belt', cell=0.006), TRUNK),
        *bands(0.452, 0.016, 0.012, 170, 'Cuffs')]


def overshirt():
    """Worn open over a plain shirt, with a bag hung across."""
    body = grow(union(torso(), mirror(sleeve()), k=0.05), 0.0135)

    def front(p):
        return np.maximum(np.abs(p[:, 0]) - (0.05 + 0.10 * np.clip(1.46 - p[:, 2], 0, 1) ** 1.2), -p[:, 1])
    main = to_the_wrist(cut(body, front, k=0.008))
    inner = both(grow(torso(), 0.001), box((0, 0.12, 1.2), (0.125, 0.12, 0.32), 0.01), k=0.004)
    lapels = mirror(union(chain([(0.092, -0.02, 1.468, 0.015), (0.078, 0.045, 1.452, 0.017), (0.062, 0.088, 1.415, 0.014), (0.082, 0.112, 1.36, 0.009)], k=0.015),
                          chain([(0, -0.105, 1.475, 0.02), (0.06, -0.08, 1.475, 0.02), (0.092, -0.02, 1.468, 0.015)], k=0.01), k=0.006))
    sling = both(grow(body, 0.007), box((0, 0, 1.2), (0.5, 0.5, 0.02), 0.004, axes=slanting(45)), plane((0, 0, 0.93), (0, 0, -1)), plane((0.165, 0, 0), (1, 0, 0)), k=0.004)
    bag = union(box((-0.205, -0.03, 0.955), (0.034, 0.075, 0.062), 0.018), box((-0.222, -0.03, 0.985), (0.026, 0.08, 0.036), 0.012), k=0.004)
    return [
        (shirt(main, 2500, 'Sleeve', 'Trunk', cell=0.0078), TOP),
        (shirt(inner, 420, 'Vest', cell=0.007), ('Hips', 'Spine', 'Chest', 'Neck')),
        (shirt(lapels, 460, 'Collar', low=(-0.13, -0.14, 1.33), high=(0.13, 0.14, 1.52), cell=0.005), ('Chest', 'Neck')),
        (shirt(sling, 420, 'Strap', cell=0.006, symmetric=False), TRUNK),
        (shirt(bag, 260, 'Pouches', low=(-0.27, -0.13, 0.87), high=(-0.15, 0.07, 1.04), cell=0.006, symmetric=False), ('Hips',)),
        *bands(0.435, 0.03, 0.018, 200, 'Cuffs')]


def slanting(degrees):
    c, s = np.cos(np.radians(degrees)), np.sin(np.radians(degrees))
    return np.array([[c, 0, -s], [0, 1, 0], [s, 0, c]])


def hips():
    shape = loft([(0.82, 0, 0.165, 0.108, 0.125), (0.88, 0, 0.167, 0.112, 0.13), (0.94, 0, 0.152, 0.104, 0.112), (1.0, 0, 0.135, 0.09, 0.09)], 2.5)
    return both(shape, plane((0, 0, 0.835), (0, 0, -1)), k=0.03)


def cargo_trousers():
    """Pockets at the thighs and pads on the knees."""
    body = both(union(hips(), mirror(legs()), k=0.03), plane((0, 0, 0.168), (0, 0, -1)), k=0.014)
    pocket = mirror(both(grow(legs(), 0.014), box((0.19, -0.005, 0.665), (0.05, 0.05, 0.06), 0.012), k=0.008))
    knee = mirror(both(grow(legs(), 0.016), box((0.107, 0.075, 0.495), (0.048, 0.05, 0.062), 0.02), k=0.01))
    return [(pants(body, 1250, 'Leg', cell=0.008), LEGS), (pants(pocket, 180, 'Pocket'), LEGS), (pants(knee, 220, 'Knee'), LEGS)]


def wide_trousers():
    """Straight and wide, turned up above the boots."""
    side = chain([(0.088, -0.002, 0.90, 0.096), (0.1, 0.002, 0.78, 0.1), (0.108, 0.004, 0.62, 0.098), (0.112, 0.004, 0.46, 0.094),
                  (0.116, -0.01, 0.30, 0.095), (0.118, -0.018, 0.16, 0.1)], k=0.03)
    body = both(union(hips(), mirror(side), k=0.03), plane((0, 0, 0.15), (0, 0, -1)), k=0.01)
    cuff = mirror(both(grow(side, 0.009), box((0.117, -0.015, 0.168), (0.2, 0.2, 0.032), 0.008), k=0.008))
    back = mirror(both(grow(union(hips(), side, k=0.03), 0.007), box((0.085, -0.13, 0.80), (0.042, 0.05, 0.045), 0.012), k=0.006))
    return [(pants(body, 1300, 'Leg', cell=0.008), LEGS), (pants(cuff, 300, 'Cuffs'), LEGS), (pants(back, 160, 'Pocket'), LEGS)]


def shorts():
    """Wide shorts over close leggings."""
    side = chain([(0.088, -0.002, 0.90, 0.098), (0.1, 0.002, 0.78, 0.106), (0.108, 0.006, 0.60, 0.108)], k=0.03)
    thin = chain([(0.1, 0.004, 0.62, 0.07), (0.106, 0.012, 0.49, 0.062), (0.11, -0.006, 0.36, 0.065), (0.113, -0.022, 0.22, 0.062), (0.114, -0.024, 0.14, 0.06)], k=0.02)
    over = both(union(hips(), mirror(side), k=0.03), plane((0, 0, 0.535), (0, 0, -1)), k=0.01)
    knee = mirror(both(grow(thin, 0.013), box((0.107, 0.07, 0.475), (0.05, 0.06, 0.045), 0.02), k=0.01))
    pouch = union(box((0.19, 0.0, 0.80), (0.03, 0.055, 0.07), 0.014), box((0.2, 0.0, 0.835), (0.028, 0.06, 0.034), 0.01), k=0.004)
    return [(pants(over, 900, 'Leg', cell=0.008), LEGS), (pants(mirror(thin), 520, 'Leg', cell=0.008), LEGS),
            (pants(knee, 200, 'Knee'), LEGS), (pants(pouch, 200, 'Pouch'), ('Hips', 'RightUpperLeg'))]


def boots():
    upper, sole, extra = boot()
    low, high = (-0.21, -0.12, -0.01), (0.21, 0.2, 0.29)
    pieces = larger_boots([
        solid(mirror(upper), low, high, 0.006, 640, 'Boots', True),
        solid(mirror(sole), low, high, 0.006, 260, 'BootsAccent', True),
        solid(mirror(extra), low, high, 0.0055, 320, 'BootsAccent', True)])
    return [(piece, FEET) for piece in pieces]


# The first of each is worn by whoever has nothing else.
CUTS = {'Shirt': vest_shirt, 'Shirt_Hoodie': hoodie, 'Shirt_Puffer': puffer, 'Shirt_Open': overshirt,
        'Pants': cargo_trousers, 'Pants_Wide': wide_trousers, 'Pants_Shorts': shorts, 'Boots': boots}
