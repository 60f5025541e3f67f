"""Gloves and hands as their owner sees them, a forearm away from his eye: the shared hand with slimmer fingers that daylight parts, and stitched-on pads."""
import numpy as np
import sdf
from cloth import GLOVES, SEAM, lay
from mesh import part_at, sheet, solid, wrapped
from rig import FINGER_LENGTHS, INDEX_T, KNUCKLE, THUMB

# place along t, length, radius, how far out the knuckle stands
FINGERS = ((INDEX_T, 0.98, 0.0102, 0.0), (INDEX_T - 0.0255, 1.08, 0.0104, 0.0035), (INDEX_T - 0.0510, 1.0, 0.0099, 0.0005), (INDEX_T - 0.0755, 0.8, 0.0088, -0.007))

LOW, HIGH = (-0.075, -0.075, -0.05), (0.21, 0.11, 0.07)


def finger_line(t, length, radius, out):
    """Thicker at its joints, as fingers are."""
    x, z, points = KNUCKLE[0] + out, KNUCKLE[2], []
    points.append((x - 0.02, t * 0.94, z, radius * 0.98))
    for i, part in enumerate(FINGER_LENGTHS):
        r = radius * (1.05 - 0.045 * i)
        points += [(x, t, z + 0.0012 * i, r), (x + part * length * 0.5, t, z + 0.0012 * i + 0.0009, r * 0.93)]
        x += part * length
    points.append((x - 0.009, t, z + 0.0042, radius * 0.82))
    return points


def finger(t, length, radius, out, thick=0.0):
    return sdf.grow(sdf.chain(finger_line(t, length, radius, out), 0.0022, np.eye(3)), thick)


THUMB_LINE = [(*THUMB[0], 0.0168), (0.040, 0.052, 0.020, 0.0142), (*THUMB[1], 0.0130), (0.071, 0.073, 0.0295, 0.0112), (*THUMB[2], 0.0116), (0.101, 0.0815, 0.034, 0.0094)]
# Along the thumb, across its nail, and out of the nail.
THUMB_AHEAD = sdf.unit(np.subtract(THUMB[2], THUMB[0]))
THUMB_ACROSS = sdf.unit(np.cross((0, 0.85, -0.5), THUMB_AHEAD))
THUMB_OUT = np.cross(THUMB_AHEAD, THUMB_ACROSS)


def thumb(thick=0.0):
    return sdf.grow(sdf.chain(THUMB_LINE, 0.003, np.stack([THUMB_AHEAD, THUMB_ACROSS, THUMB_OUT], 1)), thick)


def palm(thick=0.0):
    slab = sdf.union(
        sdf.box((0.050, 0.001, 0.001), (0.046, 0.045, 0.0145), 0.0135),
        sdf.ellipsoid((0.036, 0.028, 0.010), (0.034, 0.019, 0.0165)),
        sdf.ellipsoid((0.038, -0.030, 0.008), (0.034, 0.015, 0.0150)), k=0.012)
    wrist = sdf.chain([(-0.07, 0, 0, 0.0315), (0.010, 0, 0, 0.0265)])
    return sdf.grow(sdf.union(slab, wrist, k=0.022), thick)


def hand_shape(thick=0.0):
    body = sdf.union(palm(thick), thumb(thick), k=0.013)
    fingers = sdf.union(*[finger(*row, thick) for row in FINGERS])
    return sdf.union(body, fingers, k=0.0045)


def skin_hand():
    return [solid(hand_shape(), LOW, HIGH, 0.0024, 1900, 'Skin')]


def pad(shape, inside, ahead, out, half, high):
    """A six-sided plate on a shape's surface, whose bevelled edge catches the light.

    inside: a place below its middle; half: of its length and its width; high: how thick it is.
    """
    across = np.cross(out, ahead)
    turns = np.radians(np.arange(7) * -60)
    around = np.cos(turns)[:, None] * ahead * half[0] + np.sin(turns)[:, None] / np.cos(np.pi / 6) * across * half[1]
    rows = ((0, high), (0.80, high), (0.84, high - 0.0002), (0.98, high - 0.0014), (1, high - 0.0019), (1, -0.002))
    return sheet(np.stack([wrapped(shape, inside + around * wide, np.tile(out, (7, 1)), up) for wide, up in rows]), 'Gloves')


def band(shape, *rows):
    """A strap around the wrist: at each place along it, metres above the glove."""
    turns = np.radians(np.arange(25) * 15)
    out = np.stack([np.zeros(25), np.cos(turns), np.sin(turns)], 1)
    return sheet(np.stack([wrapped(shape, np.array([x, 0, 0]), out, thick) for x, thick in rows]), 'Gloves')


def glove_hand():
    whole = sdf.union(hand_shape(0.0013), sdf.chain([(-0.075, 0, 0, 0.0400), (-0.030, 0, 0, 0.0335)]), k=0.010)
    shape = sdf.cut(whole, sdf.plane((-0.052, 0, 0), (1, 0, 0)), k=0.002)
    strap = band(whole, *((x, 0.0056) for x in (-0.0385, -0.0330, -0.0275, -0.0220)))
    rim = ((-0.0022, -0.002), (-0.0020, 0.0058), (-0.0011, 0.0070), (0.0011, 0.0070), (0.0020, 0.0058), (0.0022, -0.002))
    plates = [band(whole, *((x + at, high) for at, high in rim)) for x in (-0.0395, -0.0210)]
    ahead, back = np.array([1.0, 0, 0]), np.array([0, 0, -1.0])
    plates.append(pad(whole, (0.044, 0, 0), ahead, back, (0.032, 0.026), 0.0036))
    for t, length, radius, out in FINGERS:
        x = KNUCKLE[0] + out
        for at, long, wide in ((x - 0.001, 0.0135, 0.86), (x + 0.019 * length, 0.0085, 0.74), (x + 0.0495 * length, 0.0075, 0.70)):
            plates.append(pad(whole, (at, t, KNUCKLE[2]), ahead, back, (long, radius * wide), 0.0030))
    # None at the thumb's root: the rubber there would swallow half of it.
    *inside, radius = THUMB_LINE[3]
    plates.append(pad(whole, inside, THUMB_AHEAD, THUMB_OUT, (0.009, radius * 0.72), 0.0030))
    # Rubber where a gun wears the leather: on the tips, and between thumb and finger.
    tips = [sdf.both(finger(*row, 0.0030), sdf.plane((KNUCKLE[0] + row[3] + 0.058 * row[1], 0, 0), (-1, 0, 0)), k=0.0015) for row in FINGERS]
    tips.append(sdf.both(thumb(0.0030), sdf.plane((0.079, 0, 0), (-1, 0, 0)), k=0.0015))
    web = sdf.both(sdf.grow(whole, 0.0022), sdf.ellipsoid((0.052, 0.050, 0.012), (0.030, 0.020, 0.030)), k=0.0015)
    worn = [lay(solid(sdf.union(*tips, web), LOW, HIGH, 0.0022, 800, 'Gloves'), GLOVES, 'Cuff')]
    # Parted where its colours are, or they would meet in saw teeth.
    leather = part_at(solid(shape, LOW, HIGH, 0.0023, 2000, 'Gloves'), 2, SEAM)
    return worn + [lay(leather, GLOVES, 'Palm', 'Back'), lay(strap, GLOVES, 'Cuff'), *(lay(plate, GLOVES, 'Plate') for plate in plates)]
