"""The zombie: the human's frame in torn clothes, greenish, hunched, with clawed hands."""
import numpy as np
import figure
import hands
import human
import human_clips
import sdf
from actions import moved
from clips import RELAXED, Clip, gait, keyed
from figure import along_arm
from head import EYE, cylinder_y, ear, enlarge, enlarged, neck, turn_z
from mesh import bind, shade, solid
from pose import Solver, pose
from rig import HUMAN, biped
from sdf import both, box, chain, cone, cut, ellipsoid, grow, mirror, plane, sphere, union

MATERIALS = {
    'Skin': ('#939F8A', 0.75), 'Wound': ('#7C3434', 0.55), 'Hair': ('#3A3B34', 0.85), 'Eyes': ('#E9F08A', 0.4, 0.0, '#B8C838'),
    'Mouth': ('#3B1C20', 0.7), 'Teeth': ('#D9D1AE', 0.5), 'Bone': ('#D9D1AE', 0.6),
    'Shirt': ('#7B5A4A', 0.9), 'ShirtAccent': ('#4E3A33', 0.9), 'Pants': ('#454C5C', 0.9), 'Boots': ('#3A302A', 0.8), 'BootsAccent': ('#211D1B', 0.85)}

HEIGHTS = dict(HUMAN, hand=1.16)


def torn(point, normal, depth, count, seed):
    """A half space with a ragged edge, for hems that were bitten off."""
    point, normal = np.asarray(point, float), sdf.unit(normal)
    side = sdf.unit(np.cross(normal, (0.31, 0.89, 0.33)))
    other = np.cross(normal, side)
    high = np.random.default_rng(seed).uniform(-1, 1, count)

    def f(p):
        q = p - point
        a = (np.arctan2(q @ side, q @ other) / (2 * np.pi) + 0.5) * count
        i = np.floor(a).astype(int) % count
        u = np.abs((a - np.floor(a)) * 2 - 1)
        edge = high[i] * (1 - u) * depth + (u - 0.5) * depth * 0.8
        return (q @ normal - edge) * 0.7
    return f


def gaunt_face():
    head = union(
        ellipsoid((0, -0.008, 1.69), (0.094, 0.115, 0.104)),
        ellipsoid((0, 0.028, 1.605), (0.066, 0.074, 0.06)),
        mirror(ellipsoid((0.054, 0.054, 1.622), (0.026, 0.034, 0.020))), k=0.026)
    jaw = union(box((0, 0.068, 1.515), (0.036, 0.034, 0.021), 0.018),
                mirror(chain([(0.03, 0.07, 1.518, 0.02), (0.058, 0.01, 1.555, 0.019), (0.064, -0.002, 1.60, 0.018)], k=0.01)), k=0.02)
    head = union(head, jaw, k=0.016)
    head = cut(head, mirror(ellipsoid((0.04, 0.118, 1.652), (0.032, 0.034, 0.025))), ellipsoid((0, 0.108, 1.5555), (0.037, 0.046, 0.0215)), k=0.012)
    head = cut(head, mirror(ellipsoid((0.078, 0.062, 1.578), (0.02, 0.034, 0.022))), k=0.02)
    brow = mirror(chain([(0.012, 0.108, 1.676, 0.011), (0.04, 0.104, 1.687, 0.0125), (0.07, 0.076, 1.688, 0.011)], k=0.005))
    nose = cut(union(cone((0, 0.101, 1.66), (0, 0.119, 1.618), 0.009, 0.0125), k=0), mirror(sphere((0.008, 0.13, 1.607), 0.008)), k=0.004)
    return union(head, brow, nose, k=0.012)


def head_pieces():
    shape = union(gaunt_face(), mirror(ear()), cone((0, -0.02, 1.40), (0, -0.014, 1.57), 0.056, 0.05), k=0.012)

    def sallow(p):
        c = np.ones((len(p), 3))
        hollow = np.exp(-((np.abs(p[:, 0]) - 0.04) ** 2 + (p[:, 2] - 1.648) ** 2) / 0.026 ** 2) * (p[:, 1] > 0.04)
        return c - hollow[:, None] * np.array([0.42, 0.55, 0.42])
    low, high = (-0.135, -0.145, 1.40), (0.135, 0.16, 1.82)
    teeth = []
    for i in range(-3, 4):
        x = i * 0.0092
        y = 0.091 - 0.010 * (i / 3) ** 2
        if i != 1:
            teeth.append(box((x, y, 1.5735), (0.0043, 0.005, 0.0078 if i % 2 else 0.0098), 0.0022))
        if i != -2:
            teeth.append(box((x, y - 0.004, 1.5385), (0.0043, 0.005, 0.0088 if i % 2 else 0.007), 0.0022))
    tufts = union(*[chain([(x, y, z, 0.017), (x * 1.25 + dx, y + dy, z + dz, 0.005)]) for x, y, z, dx, dy, dz in (
        (0.05, -0.03, 1.775, 0.012, -0.05, 0.022), (-0.035, 0.01, 1.786, -0.03, 0.035, 0.02), (-0.07, -0.05, 1.75, -0.012, -0.05, -0.01), (0.0, -0.08, 1.775, 0.0, -0.055, 0.004),
        (0.075, -0.06, 1.72, 0.01, -0.045, -0.035), (-0.08, -0.06, 1.70, -0.008, -0.04, -0.045), (0.02, 0.02, 1.79, 0.03, 0.03, 0.018))], k=0.01)
    patch = both(grow(gaunt_face(), 0.007), ellipsoid((-0.02, -0.05, 1.76), (0.085, 0.075, 0.075)), k=0.006)
    cut_line = chain([(0.05, 0, 1.705, 0.003), (0.034, 0, 1.735, 0.0075), (0.014, 0, 1.765, 0.003)], k=0.003)
    gash = both(grow(gaunt_face(), 0.0016), lambda p: cut_line(p * [1, 0, 1]), plane((0, 0.03, 0), (0, -1, 0)), k=0.001)
    eye = mirror(ellipsoid(EYE + [0, -0.002, 0.001], (0.0215, 0.0205, 0.02)))
    pupil = mirror(both(ellipsoid(EYE + [0, -0.002, 0.001], (0.0222, 0.0212, 0.0207)), cylinder_y((EYE[0], EYE[2] + 0.001), 0.0052), plane(EYE, (0, -1, 0))))
    return enlarge([
        solid(shape, low, high, 0.0045, 1500, 'Skin', True, tint=sallow),
        solid(ellipsoid((0, 0.07, 1.5555), (0.036, 0.034, 0.024)), (-0.05, 0.02, 1.52), (0.05, 0.12, 1.6), 0.004, 60, 'Mouth', True),
        solid(union(*teeth), (-0.04, 0.07, 1.52), (0.04, 0.12, 1.59), 0.0017, 330, 'Teeth'),
        solid(union(tufts, patch, k=0.006), (-0.14, -0.2, 1.58), (0.14, 0.12, 1.84), 0.0045, 460, 'Hair'),
        solid(gash, (-0.02, 0.05, 1.69), (0.07, 0.13, 1.78), 0.002, 70, 'Wound'),
        solid(eye, (-0.07, 0.05, 1.61), (0.07, 0.12, 1.68), 0.0025, 140, 'Eyes', True),
        solid(pupil, (-0.07, 0.07, 1.61), (0.07, 0.12, 1.68), 0.0012, 40, 'Mouth', True)])


def body_pieces():
    """Skin that shows through the clothes: forearms, belly, a knee."""
    arm = mirror(chain([(*along_arm(0.1), 0.05), (*along_arm(0.25, -0.004), 0.043), (*along_arm(0.33), 0.046), (*along_arm(0.49), 0.034)], k=0.02))
    trunk = sdf.loft([(0.95, 0, 0.128, 0.084, 0.088), (1.02, 0, 0.138, 0.094, 0.094), (1.12, -0.002, 0.145, 0.1, 0.096), (1.25, -0.004, 0.17, 0.116, 0.106),
                      (1.33, -0.008, 0.172, 0.108, 0.106)], 2.4)
    d = np.array([np.cos(figure.ARM), 0, -np.sin(figure.ARM)])
    body = figure.jacket()
    hem = torn((0, 0, 0.965), (0, 0, -1), 0.06, 9, 4)
    right, left = (torn(along_arm(0.27), d, 0.05, 7, 2), torn(along_arm(0.16) * [-1, 1, 1], d * [-1, 1, 1], 0.05, 6, 9))
    hole = union(ellipsoid((0.1, 0.13, 1.2), (0.05, 0.06, 0.035)), ellipsoid((-0.12, -0.12, 1.3), (0.04, 0.06, 0.06)), k=0.01)
    collar = cone((0, 0.01, 1.43), (0, 0.04, 1.53), 0.075, 0.12)
    shirt = cut(both(body, hem, right, left, k=0.004), hole, collar, k=0.004)
    ribs = union(*[chain([(0.055, 0.106, 1.215 - 0.022 * i, 0.0075), (0.1, 0.102, 1.222 - 0.022 * i, 0.0085), (0.145, 0.075, 1.226 - 0.022 * i, 0.0075)], k=0.004) for i in range(3)])
    wound = both(grow(trunk, 0.004), ellipsoid((0.1, 0.12, 1.2), (0.056, 0.06, 0.04)), k=0.004)
    low, high = (-0.62, -0.19, 0.84), (0.62, 0.19, 1.52)
    return [
        (solid(arm, low, high, 0.007, 620, 'Skin', True), figure.ARMS),
        (solid(trunk, low, high, 0.009, 300, 'Skin', True), figure.TRUNK),
        (solid(cone((0, -0.02, 1.36), (0, -0.015, 1.5), 0.085, 0.055), (-0.1, -0.12, 1.26), (0.1, 0.09, 1.56), 0.006, 120, 'Skin', True), ('Chest', 'Neck')),
        (solid(wound, low, high, 0.006, 120, 'Wound'), figure.TRUNK),
        (solid(ribs, (0.03, 0.04, 1.15), (0.17, 0.13, 1.25), 0.0032, 200, 'Bone'), ('Chest', 'Spine')),
        (solid(shirt, low, high, 0.0065, 2300, 'Shirt'), figure.TOP)]


def pants_pieces():
    hips = sdf.loft([(0.82, 0, 0.165, 0.108, 0.125), (0.88, 0, 0.167, 0.112, 0.13), (0.94, 0, 0.158, 0.108, 0.12), (1.02, 0, 0.15, 0.102, 0.106)], 2.5)
    hips = both(hips, plane((0, 0, 0.835), (0, 0, -1)), k=0.03)
    body = union(hips, mirror(figure.legs()), k=0.03)
    right, left = torn((0.114, -0.02, 0.2), (0, 0, -1), 0.05, 7, 3), torn((-0.112, 0, 0.37), (0, 0, -1), 0.07, 7, 8)

    def each(p):
        return np.where(p[:, 0] > 0, right(p), left(p))
    knee = ellipsoid((0.107, 0.09, 0.5), (0.036, 0.05, 0.045))
    cloth = cut(both(body, each, k=0.004), knee, k=0.004)
    shin = mirror(chain([(0.107, 0.008, 0.55, 0.058), (0.108, 0.01, 0.48, 0.056), (0.112, -0.012, 0.36, 0.055), (0.114, -0.026, 0.15, 0.04)], k=0.02))
    low, high = (-0.23, -0.17, 0.08), (0.23, 0.17, 1.04)
    return [(solid(cloth, low, high, 0.007, 1500, 'Pants'), figure.LEGS), (solid(shin, low, high, 0.008, 420, 'Skin', True), figure.LEGS)]


def foot_pieces():
    """One boot left, the other foot bare."""
    upper, sole, extra = figure.boot()
    low, high = (0.0, -0.12, -0.01), (0.21, 0.2, 0.29)
    boots = figure.larger_boots([solid(upper, low, high, 0.006, 320, 'Boots'), solid(union(sole, extra), low, high, 0.0055, 300, 'BootsAccent')])
    x = HUMAN['ankle'][0]
    toes = [ellipsoid((-0.032 + 0.0165 * i, 0.128 - 0.006 * i ** 1.3, 0.017), (0.0105 + (0.004 if i == 0 else 0), 0.022, 0.014)) for i in range(5)]
    foot = union(chain([(0, -0.022, 0.16, 0.039), (0, -0.03, 0.07, 0.038), (0, 0.04, 0.035, 0.033), (0.002, 0.095, 0.026, 0.028)], k=0.03),
                 ellipsoid((0, 0.085, 0.022), (0.043, 0.045, 0.022)), ellipsoid((0, -0.05, 0.035), (0.034, 0.036, 0.035)), k=0.02)
    foot = cut(union(foot, union(*toes), k=0.006), plane((0, 0, 0.002), (0, 0, 1)), k=0.004)
    bare = solid(sdf.place(foot, (x, 0, 0), turn_z(-6)), low, high, 0.004, 480, 'Skin').mirrored()
    return [(piece, figure.FEET) for piece in boots + [bare]]


def claws(skeleton):
    def make():
        nails = []
        for t, length, _, out in hands.FINGERS:
            tip = hands.KNUCKLE[0] + out + sum(hands.FINGER_LENGTHS) * length
            nails.append(chain([(tip - 0.012, t, 0.0005, 0.0075), (tip + 0.012, t, 0.006, 0.0025)]))
        return [solid(hands.hand_shape(), hands.LOW, hands.HIGH, 0.0027, 760, 'Skin'),
                solid(union(*nails), hands.LOW, hands.HIGH, 0.002, 110, 'Hair')]
    return hands.both_hands(skeleton, make)


def build():
    s = biped(HEIGHTS)
    lines = human.segments(s)
    objects = {name: [bind(piece, s, lines, bones, 0.014) for piece, bones in make()]
               for name, make in (('Body', body_pieces), ('Pants', pants_pieces), ('Feet', foot_pieces))}
    objects['Face'] = [bind(p, s, lines, ('Neck', 'Head') if i == 0 else 'Head', 0.02) for i, p in enumerate(head_pieces())]
    objects['Hands'] = human.bind_hands(claws(s), s, lines)
    body = union(enlarged(union(gaunt_face(), neck())), figure.jacket(), mirror(figure.legs()), mirror(figure.boot()[0]))
    for name, pieces in objects.items():
        shade(pieces, body, 0.55 if name in ('Face', 'Hands') else 0.6)
    return s, objects


CLAW = dict(curl_l=(18, 48, 40), curl_r=(22, 52, 40), index_l=(10, 44, 38), index_r=(12, 46, 36), thumb_l=(-14, 26), thumb_r=(-14, 26))
HUNCH = pose(RELAXED, **CLAW, hips=(0, -0.03, -0.07), foot_l=(-0.03, 0.05, 0), foot_r=(0.03, -0.05, 0), foot_turn_l=(0, 14, 0), foot_turn_r=(0, -20, 0),
             spine=(-17, 0, 3), chest=(-19, 0, 3), neck=(12, 0, -4), head=(17, 0, -9), arm_l=(46, 12, 14, 34), arm_r=(38, 16, 18, 46),
             wrist_l=(38, 0, 0), wrist_r=(30, 0, 0), shrug_l=(6, 10), shrug_r=(2, 10))


def idle():
    a = moved(HUNCH, hips=(0.02, 0, -0.01), spine=(-2, 0, -3), head=(-3, 8, 6), arm_l=(-5, 2, 0, 4))
    b = moved(HUNCH, hips=(-0.02, 0, 0), spine=(1, 0, 3), head=(4, -10, -3), arm_r=(6, 0, 0, -6))
    jerk = moved(b, head=(6, 16, 18), chest=(2, 3, 0), arm_l=(6, 0, 0, 8))
    return keyed((0, HUNCH), (0.9, a), (1.9, b), (2.02, jerk), (2.16, b), (2.28, moved(jerk, head=(-2, -5, -6))), (2.5, b), (3.6, HUNCH), loop=True)


def shamble(solver, period, stride, ground, reach, hurry):
    """Walks with a limp: the bare foot drags."""
    base = pose(HUNCH, foot_l=(0, 0, 0), foot_r=(0, 0, 0))
    walk = gait(solver, base, period, stride, ground, lift=0.05 + 0.09 * hurry, roll=(6, 30 + 16 * hurry), drop=0.095, bob=0.018 + 0.012 * hurry, lean=-6 - 9 * hurry, sway=0.035 - 0.02 * hurry,
                twist=9, flight=hurry > 0)

    def at(t):
        q = walk(t)
        a = 2 * np.pi * t / period
        q['spine'] = q['spine'] + [0, 0, 5 * np.sin(a + 0.6)]
        q['head'] = q['head'] + [2 * np.sin(2 * a), 5 * np.sin(a), 7 * np.sin(a + 0.4)]
        q['arm_l'] = np.array([reach + 7 * np.sin(a), 7, 10, 22 + 6 * np.sin(a + 1)])
        q['arm_r'] = np.array([reach - 16 - 12 * np.sin(a + 0.5) * (1 + hurry), 12, 14, 36 + 9 * np.sin(a)])
        q['foot_turn_l'] = q['foot_turn_l'] + [0, 16, 0]
        return q
    return at


def attack():
    wind = moved(HUNCH, hips=(0, -0.05, 0.02), spine=(14, 0, 0), chest=(16, -12, 0), head=(-10, 8, 0), arm_l=(74, 14, 0, 46), arm_r=(104, 22, 0, 50))
    wind = pose(wind, wrist_l=(-24, 0, 0), wrist_r=(-30, 0, 0))
    hit = moved(HUNCH, hips=(0, 0.09, -0.05), spine=(-6, 6, 0), chest=(-8, 18, 0), head=(16, -14, 0), arm_l=(30, -6, 16, -18), arm_r=(44, -10, 22, -34), foot_l=(0, 0.14, 0))
    low = moved(hit, arm_l=(-44, 2, 10, 10), arm_r=(-52, 0, 12, 14), chest=(-5, 6, 0))
    return 0.95, keyed((0, HUNCH), (0.32, wind), (0.4, wind), (0.52, hit), (0.64, low), (0.95, HUNCH)), {'Hit': 0.5}


def flinch():
    back = moved(HUNCH, hips=(0, -0.05, 0), spine=(12, -6, 0), chest=(18, -16, 6), head=(8, 14, 14), arm_l=(14, 12, 0, 10), arm_r=(-20, 18, 0, 20))
    return keyed((0, HUNCH), (0.08, back), (0.4, HUNCH))


def clips(skeleton):
    solver = Solver(skeleton)
    return [
        Clip(solver, 'Idle', 3.6, idle(), rate=20),
        Clip(solver, 'Walk', 1.5, shamble(solver, 1.5, 0.56, 0.6, 62, 0), rate=20),
        Clip(solver, 'Run', 0.7, shamble(solver, 0.7, 0.74, 0.38, 78, 1)),
        Clip(solver, 'Attack', *attack()), Clip(solver, 'Hit', 0.4, flinch()),
        *human_clips.falls(solver, HUNCH)]
