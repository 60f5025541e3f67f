"""A stocky dog: big head and paws, an underbite, a collar in the game's amber."""
import numpy as np
import sdf
from actions import moved
from clips import Clip, bump, keyed
from mesh import bind, shade, solid
from pose import bend, frame, rot_x, turn
from rig import Skeleton
from sdf import both, box, chain, cone, cut, ellipsoid, grow, mirror, plane, sphere, union, vec

# The coat's base colour is light; tan, saddle and cream come from vertex colours.
MATERIALS = {'Fur': ('#F2E3C8', 0.9), 'Nose': ('#231D1E', 0.35), 'Eyes': ('#2E1C14', 0.15), 'Glint': ('#FFFFFF', 0.3), 'Mouth': ('#6B2B33', 0.6), 'Tongue': ('#E0808A', 0.5),
             'Teeth': ('#F4EEDC', 0.4), 'Collar': ('#FFB52E', 0.6), 'Tag': ('#C8D0DC', 0.3, 0.8)}
TAN, DARK, CREAM = np.array([0.72, 0.42, 0.20]), np.array([0.17, 0.115, 0.09]), np.array([1.0, 1.0, 1.0])

FRONT, HIND = ('UpperArm', 'LowerArm', 'Hand'), ('UpperLeg', 'LowerLeg', 'Foot')
PAD = {'Hand': vec(0.105, 0.18, 0.0), 'Foot': vec(0.098, -0.285, 0.0)}


def skeleton():
    s = Skeleton()
    s.add('Hips', None, (0, -0.24, 0.49))
    s.add('Spine', 'Hips', (0, -0.09, 0.505))
    s.add('Chest', 'Spine', (0, 0.06, 0.495))
    s.add('Neck', 'Chest', (0, 0.2, 0.54))
    s.add('Head', 'Neck', (0, 0.30, 0.675))
    s.add('Jaw', 'Head', (0, 0.365, 0.65))
    s.add('Tail1', 'Hips', (0, -0.345, 0.535))
    s.add('Tail2', 'Tail1', (0, -0.415, 0.60))
    s.add('Tail3', 'Tail2', (0, -0.435, 0.685))
    for side, x in (('Left', -1), ('Right', 1)):
        s.add(side + 'Ear', 'Head', (x * 0.068, 0.305, 0.80))
        s.add(side + 'UpperArm', 'Chest', (x * 0.09, 0.165, 0.45))
        s.add(side + 'LowerArm', side + 'UpperArm', (x * 0.105, 0.13, 0.295))
        s.add(side + 'Hand', side + 'LowerArm', (x * 0.105, 0.155, 0.105))
        s.add(side + 'UpperLeg', 'Hips', (x * 0.08, -0.25, 0.45))
        s.add(side + 'LowerLeg', side + 'UpperLeg', (x * 0.098, -0.185, 0.29))
        s.add(side + 'Foot', side + 'LowerLeg', (x * 0.098, -0.325, 0.165))
    for name in ('Jaw', 'LeftEar', 'RightEar'):
        s.positions[name] = enlarge(s.positions[name])
    return s


HEAD_SCALE, HEAD_PIVOT = 1.14, vec(0, 0.285, 0.66)


def enlarge(points):
    """The head is made at natural size."""
    return HEAD_PIVOT + (points - HEAD_PIVOT) * HEAD_SCALE


def paw(x, y):
    toes = [ellipsoid((x + dx, y + dy, 0.026), (0.0185, 0.028, 0.026)) for dx, dy in ((-0.036, 0.022), (-0.0125, 0.04), (0.0125, 0.04), (0.036, 0.022))]
    return cut(union(ellipsoid((x, y, 0.036), (0.051, 0.056, 0.041)), *toes, k=0.009), plane((0, 0, 0.003), (0, 0, 1)), k=0.006)


def body():
    trunk = union(ellipsoid((0, 0.1, 0.445), (0.158, 0.17, 0.165)), ellipsoid((0, -0.08, 0.455), (0.128, 0.2, 0.125)), ellipsoid((0, -0.245, 0.45), (0.124, 0.13, 0.125)), k=0.06)
    neck = chain([(0, 0.15, 0.50, 0.115), (0, 0.30, 0.655, 0.094)])
    arm = chain([(0.088, 0.15, 0.43, 0.082), (0.106, 0.13, 0.295, 0.059), (0.105, 0.155, 0.105, 0.044), (0.105, 0.17, 0.05, 0.044)], k=0.02)
    leg = chain([(0.074, -0.245, 0.42, 0.1), (0.096, -0.195, 0.295, 0.068), (0.098, -0.322, 0.168, 0.039), (0.098, -0.30, 0.05, 0.041)], k=0.022)
    limbs = mirror(union(union(arm, paw(0.105, 0.185), k=0.016), union(leg, paw(0.098, -0.275), k=0.016)))
    return union(union(trunk, neck, k=0.05), limbs, k=0.03)


def tail():
    return chain([(0, -0.33, 0.52, 0.036), (0, -0.41, 0.595, 0.032), (0, -0.437, 0.685, 0.028), (0, -0.415, 0.76, 0.014)], k=0.03)


def skull():
    head = union(ellipsoid((0, 0.325, 0.725), (0.108, 0.105, 0.098)), mirror(ellipsoid((0.058, 0.365, 0.685), (0.05, 0.06, 0.05))), k=0.03)
    muzzle = union(box((0, 0.44, 0.69), (0.05, 0.075, 0.037), 0.033), mirror(ellipsoid((0.028, 0.475, 0.668), (0.034, 0.047, 0.036))), k=0.018)
    head = union(head, muzzle, k=0.03)
    head = cut(head, mirror(ellipsoid((0.052, 0.437, 0.745), (0.025, 0.026, 0.022))), k=0.014)
    brow = mirror(chain([(0.022, 0.41, 0.778, 0.0155), (0.068, 0.385, 0.782, 0.0095)], k=0))
    return union(head, brow, k=0.016)


def jaw():
    bowl = union(ellipsoid((0, 0.43, 0.642), (0.043, 0.086, 0.028)), ellipsoid((0, 0.488, 0.63), (0.025, 0.026, 0.018)), ellipsoid((0, 0.365, 0.645), (0.052, 0.045, 0.025)), k=0.014)
    return cut(bowl, plane((0, 0.44, 0.653), (0, 0, -1)), ellipsoid((0, 0.432, 0.656), (0.034, 0.072, 0.012)), k=0.005)


def ear(side):
    """The left one stands, the right one has its tip folded over."""
    if side < 0:
        shape = union(cone((0.068, 0.305, 0.785), (0.085, 0.30, 0.845), 0.036, 0.029), cone((0.085, 0.30, 0.845), (0.094, 0.305, 0.905), 0.029, 0.009), k=0.02)
    else:
        shape = union(cone((0.068, 0.305, 0.785), (0.088, 0.30, 0.85), 0.036, 0.028), cone((0.088, 0.305, 0.852), (0.122, 0.345, 0.822), 0.025, 0.008), k=0.006)
    hollow = ellipsoid((0.078, 0.337, 0.835), (0.021, 0.014, 0.045))
    flat = both(shape, box((0.09, 0.315, 0.84), (0.09, 0.036, 0.12), 0.01), k=0.012)
    shape = cut(flat, hollow, k=0.008)
    return shape if side > 0 else lambda p: shape(p * [-1, 1, 1])


def coat(p):
    """Dark saddle, tan flanks, cream chest, muzzle, belly and paws."""
    def soft(v, at, width):
        return np.clip((v - at) / width + 0.5, 0, 1)[:, None]
    x, y, z = np.abs(p[:, 0]), p[:, 1], p[:, 2]
    c = np.tile(TAN, (len(p), 1))
    back = soft(z - 0.25 * x, 0.505 - 0.05 * np.sin(y * 14), 0.05) * soft(-y, -0.25, 0.07)
    c = c + (DARK - c) * back
    front = np.maximum(soft(-z, -0.10, 0.05), soft(y - 0.55 * (z - 0.4) - 1.2 * x, 0.125, 0.05) * soft(-z, -0.63, 0.05))
    belly = soft(-z, -0.385, 0.04) * soft(-x, -0.07, 0.05)
    return c + (CREAM - c) * np.clip(np.maximum(front, belly), 0, 1)


def face_coat(p):
    x, y, z = np.abs(p[:, 0]), p[:, 1], p[:, 2]
    c = np.tile(TAN, (len(p), 1))
    blaze = np.clip((0.017 - x + np.clip(y - 0.43, 0, 1) * 0.9 + np.clip(0.69 - z, 0, 1) * 1.0) / 0.014 + 0.5, 0, 1) * np.clip((y - 0.33) / 0.03, 0, 1)
    mask = np.exp(-((x - 0.055) ** 2 + (z - 0.745) ** 2) / 0.03 ** 2) * (y > 0.36)
    c = c + (DARK - c) * (np.clip(mask * 1.5, 0, 1) * 0.85)[:, None]
    return c + (CREAM - c) * blaze[:, None]


def plain(color):
    return lambda p: np.tile(color, (len(p), 1))


def build():
    s = skeleton()
    p = s.positions
    lines = {
        'Hips': (p['Hips'] + [0, -0.03, 0], p['Spine'], 0.03, 0.09), 'Spine': (p['Spine'], p['Chest'], 0.03, 0.1), 'Chest': (p['Chest'], p['Neck'] - [0, 0.02, 0.04], 0.03, 0.11),
        'Neck': (p['Neck'], p['Head'] - [0, 0.01, 0.02], 0.02, 0.08), 'Head': (p['Head'], p['Head'] + [0, 0.15, 0.03], 0.02, 0.07)}
    for a, b in (('Tail1', 'Tail2'), ('Tail2', 'Tail3')):
        lines[a] = (p[a], p[b], 0)
    lines['Tail3'] = (p['Tail3'], p['Tail3'] + [0, 0.03, 0.08], 0)
    limbs = []
    for side in ('Left', 'Right'):
        for names in (FRONT, HIND):
            for i, name in enumerate(names):
                end = p[side + names[i + 1]] if i < 2 else PAD[name] * [-1 if side == 'Left' else 1, 1, 1] + [0, 0, 0.03]
                lines[side + name] = (p[side + name] - ([0, 0, 0.05] if i == 0 else [0, 0, 0]), end, 0, 0.055 - 0.01 * i)
                limbs.append(side + name)
    low, high = (-0.21, -0.42, -0.01), (0.21, 0.42, 0.78)
    fangs = mirror(cone((0.0215, 0.4945, 0.642), (0.022, 0.498, 0.6605), 0.0058, 0.0022))
    ring = both(grow(chain([(0, 0.15, 0.50, 0.115), (0, 0.30, 0.655, 0.094)]), 0.012), collar_band(), k=0.004)
    eyes = mirror(ellipsoid((0.051, 0.4105, 0.744), (0.0215, 0.02, 0.022)))
    glint = union(*[sphere((x + 0.005, 0.4285, 0.7525), 0.0045) for x in (-0.051, 0.051)])
    head_low, head_high = (-0.13, 0.2, 0.58), (0.13, 0.56, 0.84)
    made = [
        (solid(body(), low, high, 0.0075, 2900, 'Fur', True, tint=coat), ['Hips', 'Spine', 'Chest', 'Neck', 'Head'] + limbs),
        (solid(tail(), (-0.06, -0.5, 0.45), (0.06, -0.28, 0.8), 0.006, 260, 'Fur', True, tint=plain(DARK * 1.5)), ['Hips', 'Tail1', 'Tail2', 'Tail3']),
        (solid(skull(), head_low, head_high, 0.005, 1300, 'Fur', True, tint=face_coat), 'Head'),
        (solid(jaw(), head_low, head_high, 0.005, 260, 'Fur', True, tint=plain(CREAM)), 'Jaw'),
        (solid(ellipsoid((0, 0.43, 0.6465), (0.037, 0.076, 0.005)), head_low, head_high, 0.003, 60, 'Mouth', True), 'Jaw'),
        (solid(both(ellipsoid((0, 0.44, 0.653), (0.0215, 0.066, 0.0095)), plane((0, 0, 0.646), (0, 0, -1))), head_low, head_high, 0.003, 90, 'Tongue', True), 'Jaw'),
        (solid(fangs, head_low, head_high, 0.0018, 120, 'Teeth'), 'Jaw'),
        (solid(union(ellipsoid((0, 0.518, 0.71), (0.026, 0.018, 0.017)), ellipsoid((0, 0.522, 0.696), (0.011, 0.012, 0.017)), k=0.008), head_low, head_high, 0.003, 130, 'Nose', True), 'Head'),
        (solid(eyes, head_low, head_high, 0.003, 140, 'Eyes', True), 'Head'),
        (solid(glint, head_low, head_high, 0.0015, 40, 'Glint'), 'Head'),
        (solid(ring, (-0.15, 0.05, 0.4), (0.15, 0.42, 0.72), 0.005, 360, 'Collar', True), ['Neck']),
        (solid(ellipsoid((0, 0.323, 0.491), (0.02, 0.006, 0.023)), (-0.03, 0.3, 0.46), (0.03, 0.36, 0.54), 0.003, 70, 'Tag', True), ['Neck'])]
    for side, x in (('Left', -1), ('Right', 1)):
        made.append((solid(ear(x), (min(0, x * 0.16), 0.24, 0.74), (max(0, x * 0.16), 0.40, 0.93), 0.0045, 210, 'Fur', tint=plain(DARK * 1.7)), side + 'Ear'))
    for piece, bones in made:
        if bones in ('Head', 'Jaw', 'LeftEar', 'RightEar'):
            piece.points = enlarge(piece.points)
    pieces = [bind(piece, s, lines if not isinstance(bones, str) else {bones: (p[bones], p[bones] + [0, 0, 0.01], 0)}, bones, 0.016, 3) for piece, bones in made]
    shade(pieces, union(body(), skull()), 0.55, floor=False)
    return s, {'Fur': pieces}


def collar_band():
    axis = sdf.unit(vec(0, 0.15, 0.155))
    middle = vec(0, 0.232, 0.584)
    return lambda p: np.abs((p - middle) @ axis) - 0.017


LEGS = ('fl', 'fr', 'hl', 'hr')
STAND = {k: np.zeros(3) for k in ('hips', 'hips_turn', 'spine', 'chest', 'neck', 'head', 'tail')}
STAND.update(jaw=np.zeros(1), ears=np.zeros(2), paws_roll=np.zeros(1))
for _leg in LEGS:
    STAND[_leg] = np.zeros(3)
    STAND[_leg + '_turn'] = np.zeros(1)


class DogSolver:
    """Paws are placed by their pads: (right, forward, up) from where they rest, and how far the paw points up."""

    def __init__(self, s):
        self.s, self.p, self.rest = s, s.positions, {}
        for side in ('Left', 'Right'):
            for names, pole in ((FRONT, vec(0, -1, 0)), (HIND, vec(0, 1, 0))):
                a, b, c = (self.p[side + n] for n in names)
                hinge = np.cross(pole, sdf.unit(c - a))
                self.rest[side + names[0]] = frame(b - a, hinge), frame(c - b, hinge), np.linalg.norm(b - a), np.linalg.norm(c - b)

    def solve(self, q):
        s, p = self.s, self.p
        world, place = {'Hips': turn(q['hips_turn'])}, {'Hips': p['Hips'] + q['hips']}

        def put(name, rotation):
            parent = s.parents[name]
            world[name] = world[parent] @ rotation
            place[name] = place[parent] + world[parent] @ (p[name] - p[parent])
        for name in ('Spine', 'Chest', 'Neck', 'Head'):
            put(name, turn(q[name.lower()]))
        put('Jaw', rot_x(-q['jaw'][0]))
        for i in (1, 2, 3):
            put(f'Tail{i}', turn([-q['tail'][0] * (0.6 if i == 1 else 0.2), q['tail'][1] * (0.5 + 0.25 * i), 0]) @ rot_x(-q['tail'][2]))
        for i, side in enumerate(('Left', 'Right')):
            put(side + 'Ear', rot_x(q['ears'][i]))
            for names, key, parent, pole in ((FRONT, 'f', 'Chest', vec(0, -1, 0)), (HIND, 'h', 'Hips', vec(0, 1, 0))):
                leg = key + side[0].lower()
                upper, lower, a, b = self.rest[side + names[0]]
                pad = PAD[names[2]] * [-1 if side == 'Left' else 1, 1, 1]
                foot = turn((q[leg + '_turn'][0], 0, q['paws_roll'][0]))
                end = pad + q[leg] + foot @ (p[side + names[2]] - pad)
                root = place[parent] + world[parent] @ (p[side + names[0]] - p[parent])
                line = sdf.unit(end - root)
                middle, reached, hinge = bend(root, end, a, b, pole + vec(0, 0, 1) * line[1] * pole[1])
                self.stretch = max(getattr(self, 'stretch', 0), np.linalg.norm(reached - end))
                world[side + names[0]] = frame(middle - root, hinge) @ upper.T
                world[side + names[1]] = frame(reached - middle, hinge) @ lower.T
                world[side + names[2]] = foot
        local = {n: world[n] if s.parents[n] is None else world[s.parents[n]].T @ world[n] for n in s.names}
        return local, q['hips'], place


def stance(**changes):
    result = dict(STAND)
    for name, value in changes.items():
        result[name] = np.array(value, float).reshape(STAND[name].shape)
    return result


def wag(q, t, speed, size):
    a = 2 * np.pi * speed * t
    return moved(q, tail=(0, size * np.sin(a), 0), hips_turn=(0, 0, size * 0.05 * np.sin(a)))


def idle(t):
    a = 2 * np.pi * t / 3
    q = moved(STAND, hips=(0, 0, -0.004 * (1 - np.cos(a))), chest=(0.9 * np.sin(a), 0, 0), neck=(1.5 * np.sin(a), 2 * np.sin(a), 0), head=(-2 * np.sin(a), 5 * np.sin(a), 7 * bump((t - 1) / 1.2)),
              ears=(0, -16 * bump((t - 1.9) / 0.25) - 12 * bump((t - 2.3) / 0.2)), jaw=9 + 3 * np.sin(4 * a))
    return wag(q, t, 2, 16)


def trot(period, stride, ground, phases, lift, bound):
    def at(t):
        q = dict(STAND)
        phase = t / period
        for leg, start in zip(LEGS, phases):
            u = (phase - start) % 1
            if u < ground:
                v = u / ground
                along, height, pitch = 0.5 - v, 0.0, -26 * np.clip((v - 0.65) / 0.35, 0, 1) ** 1.5
            else:
                v = (u - ground) / (1 - ground)
                along, height, pitch = -0.5 + v * v * (3 - 2 * v), lift * bump(v), -26 * (1 - v) ** 2 - 46 * bump(v ** 0.8) * (1 - 0.3 * v)
            q[leg] = vec(0, stride * along, height)
            q[leg + '_turn'] = np.array([pitch])
        a = 2 * np.pi * phase
        if bound:
            wave = np.sin(a + 0.4)
            q = moved(q, hips=(0, 0, -0.045 + 0.024 * np.sin(a - 1.1)), hips_turn=(9 * wave, 0, 0), spine=(-9 * wave - 2, 0, 0), chest=(-7 * wave, 0, 0), neck=(-14 + 6 * wave, 0, 0), head=(12 - 3 * wave, 0, 0),
                      tail=(22, 7 * np.sin(a), 4), ears=(34 + 8 * wave, 34 + 8 * wave), jaw=16)
        else:
            q = moved(q, hips=(0.006 * np.sin(a), 0, -0.014 + 0.006 * np.cos(2 * a)), hips_turn=(0, 3 * np.sin(a), 2.5 * np.sin(a)), spine=(0, -3 * np.sin(a), 0), chest=(0, -3 * np.sin(a), -2 * np.sin(a)),
                      neck=(-5 + 2 * np.cos(2 * a), 2 * np.sin(a), 0), head=(4 - 2 * np.cos(2 * a), 0, 0), jaw=11, tail=(0, 15 * np.sin(a * 2), 0))
        return q
    return at


def bark():
    ready = stance(hips=(0, -0.015, -0.01), chest=(3, 0, 0), neck=(-2, 0, 0), head=(-6, 0, 0), jaw=2, ears=(6, 6))
    out = stance(hips=(0, 0.02, -0.008), hips_turn=(1, 0, 0), chest=(4, 0, 0), neck=(8, 0, 0), head=(13, 0, 0), jaw=34, ears=(22, 22), tail=(-6, 0, 0), fl=(0, 0.02, 0), fr=(0, 0.02, 0))
    keys = [(0, STAND), (0.1, ready), (0.17, out), (0.3, ready), (0.42, ready), (0.49, out), (0.62, ready), (0.9, STAND)]
    at = keyed(*keys)
    return 0.9, lambda t: wag(at(t), t, 4 / 0.9, 12), {'Bark': 0.15, 'BarkAgain': 0.47}


def growl(t):
    """Play bow: chest low, rump up, wagging hard."""
    shake = np.sin(2 * np.pi * t * 10)
    q = stance(hips=(0, -0.03, 0.0), hips_turn=(-16, 0, 0), spine=(-5, 0, 0), chest=(2, 0, 0), neck=(12, 0, 0), head=(10, 0, 0), jaw=13 + 2 * shake, ears=(10, 10), fl=(-0.02, 0.1, 0), fr=(0.02, 0.1, 0))
    a = 2 * np.pi * t / 1.6
    q = moved(q, head=(0.7 * shake, 0, 9 * np.sin(a)), hips=(0.014 * np.sin(2 * a), 0, 0.006 * np.cos(2 * a)), hips_turn=(0, 5 * np.sin(2 * a), 0), spine=(0, -4 * np.sin(2 * a), 0))
    return wag(q, t, 5, 32)


def attack():
    crouch = stance(hips=(0, -0.06, -0.07), chest=(-2, 0, 0), neck=(-12, 0, 0), head=(10, 0, 0), jaw=10, ears=(36, 36), tail=(14, 0, 0), fl=(0, 0.04, 0), fr=(0, 0.04, 0))
    leap = stance(hips=(0, 0.12, 0.02), hips_turn=(15, 0, 0), spine=(5, 0, 0), chest=(4, 0, 0), neck=(-2, 0, 0), head=(6, 0, 0), jaw=42, ears=(44, 44), tail=(24, 0, 0), fl=(-0.01, 0.28, 0.22), fr=(0.01, 0.32, 0.19),
                  fl_turn=-34, fr_turn=-30, hl=(0, 0.0, 0), hr=(0, -0.03, 0), hl_turn=-26, hr_turn=-26)
    snap = moved(leap, jaw=-40, head=(-18, 0, 10), neck=(-5, 0, 0))
    landed = stance(hips=(0, 0.08, -0.06), hips_turn=(-5, 0, 0), neck=(6, 0, 0), fl=(0, 0.16, 0), fr=(0, 0.18, 0), hl=(0, 0.06, 0), hr=(0, 0.04, 0), jaw=6, ears=(20, 20))
    return 0.9, keyed((0, STAND), (0.2, crouch), (0.38, leap), (0.45, snap), (0.62, landed), (0.9, STAND)), {'Hit': 0.43}


SITTING = stance(hips=(0, 0.03, -0.285), hips_turn=(38, 0, 0), spine=(6, 0, 0), chest=(-4, 0, 0), neck=(-16, 0, 0), head=(-22, 0, 0), jaw=13, tail=(74, 0, -12),
                 hl=(-0.035, 0.17, 0.0), hr=(0.035, 0.17, 0.0), hl_turn=46, hr_turn=46, fl=(0, 0.0, 0), fr=(0, 0.0, 0))


def sit(t):
    a = 2 * np.pi * t / 3
    q = moved(SITTING, chest=(0.9 * np.sin(a), 0, 0), head=(-1.5 * np.sin(a), 6 * np.sin(a), 9 * bump((t - 0.8) / 1.4)), jaw=3 * np.sin(4 * a), ears=(-14 * bump((t - 2.2) / 0.3), 0))
    return moved(q, tail=(0, 20 * np.sin(2 * np.pi * 2 * t), 0))


def die():
    """Sinks and rolls on its side."""
    hit = stance(hips=(0.01, -0.02, -0.03), chest=(-5, 8, 5), neck=(10, 10, 0), head=(14, 8, 10), jaw=22, ears=(30, 30))
    sink = stance(hips=(0.04, 0, -0.22), hips_turn=(0, 0, 24), neck=(-18, 0, 8), head=(-10, 0, 10), jaw=10, ears=(20, 20), tail=(50, 0, 0), fl=(-0.05, 0.16, 0.0), fr=(-0.02, 0.14, 0), hl=(-0.06, 0.06, 0), hr=(-0.03, 0.04, 0))
    side = stance(hips=(0.1, 0, -0.375), hips_turn=(0, 0, 86), spine=(-3, 0, 0), neck=(-12, 0, 4), head=(-6, 0, 2), jaw=14, ears=(0, 20), tail=(60, 0, 0),
                  fl=(-0.2, 0.12, 0.12), fr=(-0.41, 0.05, 0.06), hl=(-0.19, -0.06, 0.12), hr=(-0.4, 0.02, 0.06), paws_roll=80)
    return keyed((0, STAND), (0.12, hit), (0.45, sink), (0.75, side), (0.84, moved(side, hips=(0, 0, 0.014), head=(0, 0, -6))), (0.95, side), (1.3, side))


WALK = dict(period=0.72, stride=0.36, ground=0.62)
RUN = dict(period=0.44, stride=0.5, ground=0.3)


def clips(s):
    solver = DogSolver(s)
    return [
        Clip(solver, 'Idle', 3.0, idle, rate=20), Clip(solver, 'Walk', WALK['period'], trot(phases=(0.25, 0.75, 0.0, 0.5), lift=0.07, bound=False, **WALK)),
        Clip(solver, 'Run', RUN['period'], trot(phases=(0.45, 0.57, 0.0, 0.12), lift=0.13, bound=True, **RUN)),
        Clip(solver, 'Bark', *bark()), Clip(solver, 'Growl', 1.6, growl), Clip(solver, 'Attack', *attack()), Clip(solver, 'Die', 1.3, die()),
        Clip(solver, 'Sit', 3.0, sit, rate=20)]
