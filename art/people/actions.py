"""What a body or a pair of arms does with an item. Each returns (length, time -> pose, marks by name)."""
import numpy as np
from clips import keyed
from pose import pose


def moved(q, **by):
    """The pose with some of its numbers changed by so much."""
    result = dict(q)
    for name, value in by.items():
        result[name] = q[name] + np.array(value, float).reshape(q[name].shape)
    return result


def shoot(base, back=0.035, rise=2.5, length=0.24, lean=1.0, lift=0.25):
    kicked = moved(base, item=(0, -back, back * lift), item_turn=(rise, 0, rise * 0.4), chest=(lean, 0, 0), head=(-lean * 0.6, 0, 0), shrug_r=(lean * 2, -lean * 3))
    after = moved(base, item=(0, -back * 0.3, 0), item_turn=(rise * 0.45, 0, 0), chest=(lean * 0.4, 0, 0))
    pulled = pose(kicked, index_r=base['index_r'] + [6, 14, 10])
    return length, keyed((0, base), (length * 0.16, pulled), (length * 0.5, after), (length, base)), {'Use': 0.0}


def reload(base, magazine, pouch, bolt, tilt=(12, 10, -22), shift=(-0.02, -0.03, 0.01), length=2.2, magazine_turn=(35, -25, -55), bolt_turn=(4, -28, 26), look=1.0):
    """The left hand fetches a new magazine and lets the bolt go. magazine, bolt: in the item's space; pouch: in the chest's."""
    grab = dict(curl_l=(66, 84, 60), index_l=(60, 78, 54), thumb_l=(74, 34))
    open_hand = dict(curl_l=(24, 24, 14), index_l=(16, 18, 12), thumb_l=(-10, 0))
    held = pose(moved(base, item=shift, item_turn=tilt, head=(-9 * look, 5 * look, 0), neck=(-5 * look, 3 * look, 0)), hold_l=1)
    below = np.array(magazine) + [-0.05, -0.05, -0.075]
    at_magazine = pose(held, grip_l=magazine, grip_turn_l=magazine_turn, **grab)
    near = pose(held, grip_l=below, grip_turn_l=magazine_turn, **open_hand)
    out = pose(moved(held, item_turn=(3, 0, -3)), grip_l=below, grip_turn_l=magazine_turn, **grab)
    away = pose(held, hold_l=0, reach_l=1, place_l=pouch, place_turn_l=(-50, -25, 10), **grab)
    knocked = moved(at_magazine, item=(0, 0, 0.016), item_turn=(4, 0, 3))
    at_bolt = pose(moved(held, item_turn=(-4, -4, 12)), grip_l=bolt, grip_turn_l=bolt_turn, **grab)
    pulled = pose(moved(at_bolt, item=(0, -0.012, 0), item_turn=(2, 0, 0)), grip_l=np.array(bolt) + [0, -0.07, 0])
    let_go = pose(moved(at_bolt, item=(0, 0.012, 0)), grip_l=np.array(bolt) + [-0.035, -0.09, 0.01], **open_hand)
    u = length / 2.2
    keys = [(0, base), (0.22, near), (0.36, at_magazine), (0.52, out), (0.8, away), (0.92, away), (1.2, out), (1.34, at_magazine), (1.4, knocked),
            (1.48, at_magazine), (1.7, at_bolt), (1.82, pulled), (1.9, let_go), (2.2, base)]
    marks = {'ShutterOn': 0.2, 'DetachClip': 0.42, 'AttachClip': 1.36, 'ShutterOff': 1.84}
    return length, keyed(*[(t * u, q) for t, q in keys]), {k: t * u for k, t in marks.items()}


def throw(base, back, release, after, length=0.95, turn=16):
    """Winds up over the shoulder and lets go at the mark."""
    twist = dict(spine=(2, -turn * 0.5, 0), chest=(5, -turn, 0), head=(-3, turn * 1.2, 0))
    wound = pose(moved(base, **twist), item=back, item_turn=(70, 10, 0), elbow_r=(1, -0.1, -0.15), arm_l=(74, 14, 14, 28), wrist_l=(-10, 0, 0))
    untwist = dict(spine=(-5, turn * 0.6, 0), chest=(-9, turn, 0), head=(9, -turn * 1.2, 0))
    loose = dict(curl_r=(20, 22, 12), index_r=(12, 14, 8), thumb_r=(-10, 0))
    flung = pose(moved(base, **untwist), item=release, item_turn=(10, 8, 0), elbow_r=(0.9, 0.2, -0.5), arm_l=(10, 24, 16, 60), **loose)
    follow = pose(moved(flung, chest=(-5, 3, 0), head=(4, -3, 0)), item=after, item_turn=(-50, 30, 0))
    keys = [(0, base), (0.3, wound), (0.36, wound), (0.5, flung), (0.64, follow), (0.95, base)]
    u = length / 0.95
    return length, keyed(*[(t * u, q) for t, q in keys]), {'Throw': 0.48 * u}


def stab(base, back, hit, length=0.6, turn=14, hit_turn=(0, 8, -30)):
    drawn = pose(moved(base, chest=(0, -turn, 0), head=(0, turn * 0.8, 0)), item=back)
    struck = pose(moved(base, spine=(-4, turn * 0.4, 0), chest=(-6, turn, 0), head=(8, -turn, 0)), item=hit, item_turn=hit_turn, elbow_r=(0.8, 0, -0.6))
    keys = [(0, base), (0.13, drawn), (0.24, struck), (0.31, moved(struck, item=(-0.015, -0.01, -0.02))), (0.6, base)]
    u = length / 0.6
    return length, keyed(*[(t * u, q) for t, q in keys]), {'Hit': 0.23 * u}


def mirrored(q):
    """The left hand holds its own item as the right hand holds the first."""
    fingers = {part + '_l': q[part + '_r'] for part in ('curl', 'index', 'thumb', 'elbow', 'shrug')}
    return pose(q, reach_l=1, hold_l=0, place_l=q['item'] * [-1, 1, 1], place_turn_l=q['item_turn'] * [1, -1, -1], **fingers)


def only(at, side, base):
    """What both hands would do, done by one of them."""
    own = ('item', 'item_turn', 'index_r') if side == 'Right' else ('place_l', 'place_turn_l', 'index_l')

    def one(t):
        q = mirrored(at(t))
        return {**base, **{name: q[name] for name in own}}
    return one
