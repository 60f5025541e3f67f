"""The shared human body: head, hands, boots and clothes on one skeleton."""
import numpy as np
import clothes
import facewear
import hands
from figure import boot, jacket, legs
from head import bobble_hat, crop, curls, enlarged, head_pieces, moustache, neck, peaked_cap, short, skull, tail
from mesh import bind, shade
from rig import HUMAN, biped
from sdf import mirror, union

MATERIALS = {
    'Skin': ('#D9A07A', 0.65), 'Hair': ('#4A2F22', 0.7), 'Eyes': ('#F4F1EA', 0.3), 'Iris': ('#3B2418', 0.2),
    'Lips': ('#B06A55', 0.6), 'Hat': ('#575B4A', 0.9), 'HatTrim': ('#D9CBA8', 0.9),
    'Boots': ('#4B3A2E', 0.7, 0.0, None, 1, 0), 'BootsAccent': ('#23211F', 0.8, 0.0, None, 1, 0),
    # Only a bare model shows these: the game gives cloth its picture from content/Skins.
    'Shirt': ('#3B5F9E', 0.85), 'Pants': ('#5A6678', 0.9), 'Gloves': ('#3B414D', 0.75), 'Mask': ('#2B3340', 0.7), 'Glasses': ('#1E222B', 0.3),
}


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
WARDROBE = (*(name for name in (*clothes.CUTS, *facewear.CUTS) if '_' in name), 'Mask', 'Glasses', 'Gloves', 'Face_Tail', 'Face_Crop', 'Face_Curls', 'Face_Moustache', 'Face_Cap', 'Face_Bobble')


def build():
    s = biped(HUMAN)
    lines = segments(s)
    objects = {name: [bind(piece, s, lines, bones, 0.014) for piece, bones in make()] for name, make in clothes.CUTS.items()}
    for name, make in facewear.CUTS.items():
        objects[name] = [bind(piece, s, lines, 'Head') for piece in facewear.pieces(make)]
    for name, pieces in (('Face', head_pieces()), ('Face_Tail', head_pieces(tail, 900, womanly=True)), ('Face_Crop', head_pieces(crop, 520, bearded=True)),
                         ('Face_Curls', head_pieces(curls, 1100, womanly=True)), ('Face_Moustache', head_pieces(moustache, 640)),
                         ('Face_Cap', head_pieces(short, 420, hat=peaked_cap)), ('Face_Bobble', head_pieces(short, 420, hat=bobble_hat))):
        objects[name] = [bind(p, s, lines, ('Neck', 'Head') if i == 0 else 'Head', 0.02) for i, p in enumerate(pieces)]
    objects['Hands'] = bind_hands(hands.both_hands(s, lambda: hands.plain_hand(0, 260, 'Skin')), s, lines)
    objects['Gloves'] = bind_hands(hands.both_hands(s, lambda: hands.glove_hand(180)), s, lines)
    body = union(enlarged(union(skull(), neck())), jacket(), mirror(legs()), mirror(boot()[0]))
    for name, pieces in objects.items():
        shade(pieces, body, 0.7 if not name.startswith(('Face', 'Hands', 'Gloves')) else 0.5)
    return s, objects
