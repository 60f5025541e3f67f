"""The shared human body: head, hands, boots and clothes on one skeleton."""
import numpy as np
import hands
import sdf
from head import crop, enlarge, enlarged, face, head_pieces, neck, skull, tail, turn_z
from mesh import bind, shade, solid
from rig import HUMAN, biped
from sdf import both, box, chain, cone, cut, ellipsoid, grow, loft, mirror, plane, sphere, union

MATERIALS = {
    'Skin': ('#D9A07A', 0.65), 'Hair': ('#4A2F22', 0.7), 'Eyes': ('#F4F1EA', 0.3), 'Iris': ('#3B2418', 0.2),
    'Lips': ('#B06A55', 0.6),
    'Shirt': ('#3E6FB5', 0.85), 'ShirtAccent': ('#26334A', 0.75), 'ShirtTrim': ('#E0A63A', 0.6),
    'Pants': ('#5A5F52', 0.9), 'PantsAccent': ('#34382F', 0.75),
    'Boots': ('#4B3A2E', 0.7), 'BootsAccent': ('#23211F', 0.8),
    'Gloves': ('#3B414D', 0.75), 'GlovesAccent': ('#76808F', 0.5),
    'Mask': ('#2B3340', 0.8), 'MaskAccent': ('#C9CED8', 0.5),
    'Glasses': ('#1E222B', 0.4), 'Lens': ('#E08A2C', 0.12),
}

ARM = HUMAN['arm_angle']


def along_arm(distance, y=0.0, up=0.0):
    """A place on the right arm, measured from the shoulder joint."""
    d, n = np.array([np.cos(ARM), 0, -np.sin(ARM)]), np.array([np.sin(ARM), 0, np.cos(ARM)])
    return np.array([HUMAN['shoulder'][0], -0.01 + y, HUMAN['shoulder'][1]]) + d * distance + n * up


def ring_on_arm(distance, half, radius):
    axes = np.stack([[np.cos(ARM), 0, -np.sin(ARM)], [0, 1, 0], [np.sin(ARM), 0, np.cos(ARM)]], 1)
    return box(along_arm(distance), (half, radius, radius), 0.004, axes)


def bands(distance, half, thickness, triangles, material):
    """A band around each sleeve with the joints it follows."""
    ring = cut(both(grow(sleeve(), thickness), ring_on_arm(distance, half, 0.1), k=0.004), grow(sleeve(), -0.003))
    right = solid(ring, (0.2, -0.12, 0.98), (0.58, 0.1, 1.42), 0.0045, triangles, material)
    bones = ('RightUpperArm', 'RightLowerArm')
    return [(right, bones), (right.mirrored(), tuple(b.replace('Right', 'Left') for b in bones))]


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


def shirt_pieces():
    body = jacket()
    low, high = (-0.62, -0.19, 0.86), (0.62, 0.19, 1.52)
    wrist = mirror(plane(along_arm(0.468), (np.cos(ARM), 0, -np.sin(ARM))))
    main = both(body, wrist, k=0.01)
    vest = both(grow(body, 0.017), union(box((0, 0, 1.21), (0.155, 0.2, 0.135), 0.03), k=0), k=0.012)
    straps = both(grow(union(torso(), mirror(sleeve()), k=0.05), 0.015), mirror(box((0.095, -0.01, 1.40), (0.026, 0.2, 0.1), 0.012)), k=0.01)
    vest = union(vest, straps, k=0.006)
    pouches = union(*[box((x, 0.136, 1.125), (0.034, 0.022, 0.043), 0.009) for x in (-0.076, 0, 0.076)],
                    box((0, -0.138, 1.24), (0.085, 0.035, 0.1), 0.02))
    collar = cut(cone((0, -0.018, 1.435), (0, -0.012, 1.49), 0.088, 0.082), cone((0, -0.02, 1.40), (0, -0.008, 1.56), 0.070, 0.068),
                 plane((0, 0, 1.44), (0, 0, 1)), k=0.004)
    collar = both(collar, plane((0, 0.02, 1.497), (0, 0.35, 1)), k=0.006)
    belt = both(grow(torso(), 0.011), box((0, 0, 0.985), (0.3, 0.3, 0.021), 0.004), k=0.004)
    return [
        (solid(main, low, high, 0.0085, 1900, 'Shirt', True), TOP),
        (solid(vest, low, high, 0.0075, 760, 'ShirtAccent', True), TRUNK),
        (solid(pouches, (-0.13, -0.19, 1.05), (0.13, 0.18, 1.36), 0.005, 360, 'ShirtAccent'), ('Chest', 'Spine')),
        (solid(collar, (-0.12, -0.13, 1.42), (0.12, 0.11, 1.53), 0.004, 300, 'Shirt'), ('Chest', 'Neck')),
        (solid(belt, low, high, 0.006, 260, 'ShirtAccent', True), TRUNK),
        *bands(0.445, 0.02, 0.006, 170, 'ShirtAccent'),
        *bands(0.115, 0.022, 0.0065, 170, 'ShirtTrim')]


def hoodie_pieces():
    body = jacket()
    wrist = mirror(plane(along_arm(0.468), (np.cos(ARM), 0, -np.sin(ARM))))
    main = both(union(grow(body, 0.004), box((0, 0.112, 1.06), (0.098, 0.026, 0.062), 0.02), k=0.008), wrist, k=0.01)
    hood = chain([(x, y, z, r) for x, y, z, r in ((-0.018, 0.092, 1.412, 0.014), (-0.06, 0.062, 1.435, 0.022), (-0.098, 0.0, 1.465, 0.032), (-0.075, -0.075, 1.475, 0.042), (0, -0.105, 1.47, 0.05),
                                                 (0.075, -0.075, 1.475, 0.042), (0.098, 0.0, 1.465, 0.032), (0.06, 0.062, 1.435, 0.022), (0.018, 0.092, 1.412, 0.014))], k=0.02)
    hood = cut(union(hood, ellipsoid((0, -0.125, 1.40), (0.09, 0.05, 0.085)), k=0.03), cone((0, -0.02, 1.40), (0, 0.0, 1.60), 0.07, 0.08), k=0.008)
    ribbing = both(grow(torso(), 0.009), box((0, 0, 0.918), (0.3, 0.3, 0.024), 0.005), k=0.005)
    cords = mirror(chain([(0.032, 0.088, 1.425, 0.0045), (0.036, 0.121, 1.36, 0.0045), (0.037, 0.129, 1.285, 0.0045), (0.037, 0.13, 1.265, 0.0065)], k=0.002))
    low, high = (-0.62, -0.2, 0.86), (0.62, 0.19, 1.56)
    return [
        (solid(main, low, high, 0.0085, 2000, 'Shirt', True), TOP),
        (solid(hood, (-0.17, -0.2, 1.28), (0.17, 0.12, 1.56), 0.006, 620, 'Shirt', True), ('Chest', 'Neck')),
        (solid(ribbing, low, high, 0.006, 240, 'ShirtAccent', True), TRUNK),
        *bands(0.44, 0.026, 0.007, 170, 'ShirtAccent'),
        (solid(cords, (-0.06, 0.05, 1.24), (0.06, 0.15, 1.44), 0.003, 140, 'ShirtTrim', True), ('Chest',))]


def legs():
    side = chain([(0.088, -0.002, 0.90, 0.094), (0.096, 0.002, 0.80, 0.094), (0.104, 0.008, 0.64, 0.085), (0.107, 0.012, 0.49, 0.075),
                  (0.112, -0.006, 0.36, 0.076), (0.114, -0.02, 0.24, 0.079), (0.114, -0.024, 0.14, 0.083)], k=0.02)
    return side


def pants_pieces():
    hips = loft([(0.82, 0, 0.165, 0.108, 0.125), (0.88, 0, 0.167, 0.112, 0.13), (0.94, 0, 0.152, 0.104, 0.112), (1.0, 0, 0.135, 0.09, 0.09)], 2.5)
    hips = both(hips, plane((0, 0, 0.835), (0, 0, -1)), k=0.03)
    body = both(union(hips, mirror(legs()), k=0.03), plane((0, 0, 0.168), (0, 0, -1)), k=0.014)
    pocket = mirror(both(grow(legs(), 0.014), box((0.19, -0.005, 0.665), (0.05, 0.05, 0.06), 0.012), k=0.008))
    knee = mirror(both(grow(legs(), 0.016), box((0.107, 0.075, 0.495), (0.048, 0.05, 0.062), 0.02), k=0.01))
    low, high = (-0.23, -0.17, 0.11), (0.23, 0.17, 1.02)
    return [
        (solid(body, low, high, 0.008, 1250, 'Pants', True), LEGS),
        (solid(pocket, low, high, 0.006, 180, 'Pants', True), LEGS),
        (solid(knee, low, high, 0.006, 220, 'PantsAccent', True), LEGS)]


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


def boots_pieces():
    upper, sole, extra = boot()
    low, high = (-0.21, -0.12, -0.01), (0.21, 0.2, 0.29)
    pieces = larger_boots([
        solid(mirror(upper), low, high, 0.006, 640, 'Boots', True),
        solid(mirror(sole), low, high, 0.006, 260, 'BootsAccent', True),
        solid(mirror(extra), low, high, 0.0055, 320, 'BootsAccent', True)])
    return [(piece, FEET) for piece in pieces]


def mask_pieces():
    """A moulded half mask with two filters."""
    cover = both(grow(face(), 0.007), plane((0, 0.1, 1.617), (0, 0.35, 1)), plane((0, 0.012, 1.58), (0, -1, -0.25)), k=0.006)
    strap = both(grow(union(skull(), k=0), 0.016), box((0, -0.05, 1.588), (0.2, 0.1, 0.011), 0.003), k=0.003)
    ridge = union(mirror(sdf.place(box((0, 0, 0), (0.019, 0.014, 0.019), 0.007), (0.052, 0.092, 1.555), turn_z(-38))),
                  box((0, 0.118, 1.556), (0.017, 0.013, 0.014), 0.006))
    low, high = (-0.13, -0.16, 1.48), (0.13, 0.17, 1.68)
    return enlarge([solid(cover, low, high, 0.0045, 520, 'Mask', True),
            solid(strap, low, high, 0.0045, 160, 'Mask', True),
            solid(ridge, low, high, 0.004, 220, 'MaskAccent', True)])


def glasses_pieces():
    """Wide sports goggles."""
    def band(y, grown):
        return both(grow(ellipsoid((0, -0.008, 1.655), (0.1, 0.128, 0.12)), grown), y, k=0.004)
    lens = band(mirror(box((0.04, 0.12, 1.648), (0.037, 0.06, 0.022), 0.013)), 0.0065)
    frame = cut(band(box((0, 0.12, 1.649), (0.086, 0.07, 0.029), 0.016), 0.0045), mirror(box((0.04, 0.15, 1.648), (0.033, 0.08, 0.018), 0.011)), k=0.002)
    strap = both(grow(skull(), 0.0165), cut(box((0, -0.02, 1.655), (0.2, 0.13, 0.011), 0.003), box((0, 0.12, 1.65), (0.08, 0.06, 0.1))), k=0.003)
    low, high = (-0.14, -0.17, 1.58), (0.14, 0.17, 1.72)
    return enlarge([solid(frame, low, high, 0.004, 420, 'Glasses', True),
            solid(lens, low, high, 0.004, 160, 'Lens', True),
            solid(strap, low, high, 0.0045, 200, 'Glasses', True)])


TRUNK = ('Hips', 'Spine', 'Chest')
ARMS = tuple(s + b for s in ('Left', 'Right') for b in ('Shoulder', 'UpperArm', 'LowerArm'))
TOP = TRUNK + ARMS + ('Neck',)
LEGS = ('Hips', 'Spine') + tuple(s + b for s in ('Left', 'Right') for b in ('UpperLeg', 'LowerLeg'))
FEET = tuple(s + b for s in ('Left', 'Right') for b in ('LowerLeg', 'Foot', 'Toes'))


def segments(s):
    """What each joint moves: a line, and how wide a trunk stands around it."""
    p = s.positions
    out = {'Hips': (p['Hips'] - [0, 0, 0.05], p['Spine'], 0.1), 'Spine': (p['Spine'], p['Chest'], 0.1),
           'Chest': (p['Chest'], p['Neck'] - [0, 0, 0.04], 0.1), 'Neck': (p['Neck'], p['Head'], 0.02),
           'Head': (p['Head'] + [0, 0, 0.03], p['Head'] + [0, 0, 0.25], 0.05)}
    for side in ('Left', 'Right'):
        x = -1 if side == 'Left' else 1
        out[side + 'Shoulder'] = (p[side + 'Shoulder'], p[side + 'UpperArm'] - [0.03 * x, 0, 0], 0)
        out[side + 'UpperArm'] = (p[side + 'UpperArm'], p[side + 'LowerArm'], 0)
        out[side + 'LowerArm'] = (p[side + 'LowerArm'], p[side + 'Hand'], 0)
        hand = s.hands[side]
        out[side + 'Hand'] = (hand.point(0.0, 0, 0), hand.point(0.075, 0, 0), 0)
        out[side + 'Thumb1'] = (p[side + 'Thumb1'], p[side + 'Thumb2'], 0)
        out[side + 'Thumb2'] = (p[side + 'Thumb2'], hand.point(0.105, 0.08, 0.034), 0)
        for i in (1, 2, 3):
            for f in ('Index', 'Fingers'):
                a = p[f'{side}{f}{i}']
                out[f'{side}{f}{i}'] = (a, a + hand.f * 0.022 * hand.scale, 0)
        if side + 'UpperLeg' in p:
            out[side + 'UpperLeg'] = (p[side + 'UpperLeg'] - [0, 0, 0.03], p[side + 'LowerLeg'], 0)
            out[side + 'LowerLeg'] = (p[side + 'LowerLeg'], p[side + 'Foot'], 0)
            out[side + 'Foot'] = (p[side + 'Foot'], p[side + 'Toes'], 0)
            out[side + 'Toes'] = (p[side + 'Toes'] + [0, 0.015, 0], p[side + 'Toes'] + [0, 0.09, 0], 0)
    return out


def bind_hands(pieces, s, lines):
    """Fingers are told apart by their place in the hand's own frame, for their tips lie closer than their joints."""
    result = []
    for side, group in pieces.items():
        hand = s.hands[side]
        for piece in group:
            bind(piece, s, lines, [side + 'LowerArm', side + 'Hand'] + hands.finger_bones(side), 0.004, 1)
            local = (piece.points - hand.wrist) @ np.stack([hand.f, hand.t, hand.p], 1) / hand.scale
            set_fingers(piece, s, side, local)
            result.append(piece)
    return result


def set_fingers(piece, s, side, local):
    f, t = local[:, 0], local[:, 1]
    joints = [hands.KNUCKLE[0]]
    for length in hands.FINGER_LENGTHS[:2]:
        joints.append(joints[-1] + length)
    is_thumb = t > hands.INDEX_T + 0.0145
    is_index = (t > hands.INDEX_T - 0.01275) & ~is_thumb
    number = s.names.index
    for i in np.flatnonzero(~is_thumb & (f > 0.072)):
        chain_names = [side + 'Hand'] + [f'{side}{"Index" if is_index[i] else "Fingers"}{k}' for k in (1, 2, 3)]
        w = np.zeros(4)
        w[0] = 1
        for k, joint in enumerate(joints):
            turn = np.clip((f[i] - joint) / 0.016 + 0.5, 0, 1)
            w[k + 1] = w[k] * turn
            w[k] *= 1 - turn
        piece.joints[i] = [number(n) for n in chain_names]
        piece.weights[i] = w
    # The palm and the thumb's root never follow the fingers.
    palm = np.flatnonzero(~is_thumb & (f <= 0.072))
    fingers = [number(n) for n in hands.finger_bones(side)[:6]]
    for i in palm:
        w = np.where(np.isin(piece.joints[i], fingers), 0, piece.weights[i])
        if w.sum() > 0:
            piece.weights[i] = w / w.sum()
        else:
            piece.joints[i], piece.weights[i] = [number(side + 'Hand'), 0, 0, 0], [1, 0, 0, 0]


# What a bare model doesn't show: the game puts it on.
WARDROBE = ('Shirt_Hoodie', 'Gloves', 'Mask', 'Glasses', 'Face_Tail', 'Face_Crop')


def build():
    s = biped(HUMAN)
    lines = segments(s)
    objects = {}
    for name, make in (('Shirt', shirt_pieces), ('Shirt_Hoodie', hoodie_pieces), ('Pants', pants_pieces), ('Boots', boots_pieces)):
        objects[name] = [bind(piece, s, lines, bones, 0.014) for piece, bones in make()]
    for name, make in (('Mask', mask_pieces), ('Glasses', glasses_pieces)):
        objects[name] = [bind(piece, s, lines, 'Head') for piece in make()]
    for name, pieces in (('Face', head_pieces()), ('Face_Tail', head_pieces(tail, 900, womanly=True)), ('Face_Crop', head_pieces(crop, 520, bearded=True))):
        objects[name] = [bind(p, s, lines, ('Neck', 'Head') if i == 0 else 'Head', 0.02) for i, p in enumerate(pieces)]
    objects['Hands'] = bind_hands(hands.both_hands(s, lambda: hands.skin_hand(700)), s, lines)
    objects['Gloves'] = bind_hands(hands.both_hands(s, lambda: hands.glove_hand(620)), s, lines)
    body = union(enlarged(union(skull(), neck())), jacket(), mirror(legs()), mirror(boot()[0]))
    for name, pieces in objects.items():
        shade(pieces, body, 0.7 if not name.startswith(('Face', 'Hands', 'Gloves')) else 0.5)
    return s, objects
