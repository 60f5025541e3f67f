"""The human body's plain shapes, which all clothes are made around."""
import numpy as np
import sdf
from head import turn_z
from rig import HUMAN
from sdf import both, box, chain, cone, cut, ellipsoid, grow, loft, mirror, plane, union

TRUNK = ('Hips', 'Spine', 'Chest')
ARMS = tuple(s + b for s in ('Left', 'Right') for b in ('Shoulder', 'UpperArm', 'LowerArm'))
TOP = TRUNK + ARMS + ('Neck',)
LEGS = ('Hips', 'Spine') + tuple(s + b for s in ('Left', 'Right') for b in ('UpperLeg', 'LowerLeg'))
FEET = tuple(s + b for s in ('Left', 'Right') for b in ('LowerLeg', 'Foot', 'Toes'))

ARM = HUMAN['arm_angle']


def along_arm(distance, y=0.0, up=0.0):
    """A place on the right arm, measured from the shoulder joint."""
    d, n = np.array([np.cos(ARM), 0, -np.sin(ARM)]), np.array([np.sin(ARM), 0, np.cos(ARM)])
    return np.array([HUMAN['shoulder'][0], -0.01 + y, HUMAN['shoulder'][1]]) + d * distance + n * up


def ring_on_arm(distance, half, radius):
    axes = np.stack([[np.cos(ARM), 0, -np.sin(ARM)], [0, 1, 0], [np.sin(ARM), 0, np.cos(ARM)]], 1)
    return box(along_arm(distance), (half, radius, radius), 0.004, axes)


def torso():
    trunk = loft([(0.86, 0.0, 0.197, 0.138, 0.154), (0.90, 0.0, 0.192, 0.134, 0.149), (0.95, 0.0, 0.182, 0.128, 0.138), (1.05, 0.0, 0.158, 0.115, 0.112),
                 (1.14, -0.002, 0.16, 0.113, 0.108), (1.25, -0.004, 0.183, 0.128, 0.118), (1.34, -0.008, 0.19, 0.124, 0.122),
                 (1.40, -0.012, 0.165, 0.10, 0.112), (1.445, -0.016, 0.11, 0.08, 0.09), (1.475, -0.018, 0.086, 0.074, 0.078)], 2.5)
    return both(trunk, plane((0, 0, 0.898), (0, 0, -1)), k=0.014)


def sleeve(end=0.462):
    points = [(*along_arm(-0.03, 0, -0.006), 0.068), (*along_arm(0.05, 0, -0.004), 0.069), (*along_arm(0.16), 0.062), (*along_arm(0.262, -0.006), 0.056),
              (*along_arm(0.37, -0.002), 0.052), (*along_arm(end - 0.02), 0.046)]
    return chain(points, k=0.02)


def jacket():
    return union(torso(), mirror(sleeve()), k=0.045)


def legs():
    side = chain([(0.088, -0.002, 0.90, 0.094), (0.096, 0.002, 0.80, 0.094), (0.104, 0.008, 0.64, 0.085), (0.107, 0.012, 0.49, 0.075),
                  (0.112, -0.006, 0.36, 0.076), (0.114, -0.02, 0.24, 0.079), (0.114, -0.024, 0.14, 0.083)], k=0.02)
    return side


def boot():
    x = HUMAN['ankle'][0]
    turn = turn_z(-6)
    upper = union(
        cone((x, -0.024, 0.235), (x, -0.028, 0.11), 0.064, 0.058),
        sdf.place(union(ellipsoid((0, 0.045, 0.062), (0.052, 0.09, 0.052)), ellipsoid((0, 0.115, 0.05), (0.058, 0.066, 0.043)),
                        ellipsoid((0, -0.045, 0.055), (0.05, 0.05, 0.055)), k=0.03), (x, -0.01, 0), turn), k=0.035)
    upper = cut(upper, plane((0, 0, 0.022), (0, 0, 1)))
    upper = both(upper, plane((0, 0, 0.262), (0, 0, 1)), k=0.008)
    outline = sdf.place(union(cone((0, 0.11, 0), (0, 0.05, 0), 0.064, 0.055), cone((0, 0.05, 0), (0, -0.055, 0), 0.055, 0.054), k=0.02),
                        (x, -0.01, 0), turn)

    def sole(p):
        flat = p.copy()
        flat[:, 2] = 0
        return outline(flat)
    sole_shape = both(sole, plane((0, 0, 0.034), (0, 0, 1)), plane((0, 0, 0.0), (0, 0, -1)), k=0.008)
    cap = both(grow(upper, 0.005), sdf.place(box((0, 0.16, 0.05), (0.09, 0.055, 0.05), 0.01), (x, -0.01, 0), turn), k=0.006)
    strap = both(grow(upper, 0.007), box((x, -0.02, 0.205), (0.1, 0.1, 0.017), 0.004), k=0.004)
    return upper, sole_shape, union(cap, strap)


def larger_boots(pieces):
    for piece in pieces:
        x = np.sign(piece.points[:, :1]) * HUMAN['ankle'][0]
        middle = np.concatenate([x, np.full_like(x, -0.03), np.zeros_like(x)], 1)
        piece.points = middle + (piece.points - middle) * [1.12, 1.1, 1.08]
    return pieces
