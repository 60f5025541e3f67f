"""A magazine changed before its owner's eyes: the gun turns its belly to the left hand, and feels each thing that is done to it."""
import numpy as np
from actions import moved
from clips import keyed
from pose import pose, turn

GRAB = dict(curl_l=(58, 70, 46), index_l=(54, 66, 42), thumb_l=(66, 26))
OPEN = dict(curl_l=(22, 22, 12), index_l=(14, 16, 10), thumb_l=(-4, 0))
FIST = dict(curl_l=(66, 84, 60), index_l=(60, 78, 54), thumb_l=(74, 34))

# Of the hand around any magazine, seen from the gun. The game's `GunParts` knows it, too.
TURN = (15, -30, -10)

# Below the picture, where the full ones hang; in the eye's space.
POUCH = np.array([-0.1, 0.3, -0.5])


def reload(base, shown, magazine, way, bolt, charged, length=2.2, weight=1.0):
    """shown, charged: what item and item_turn become while the magazine is changed, and for the bolt. magazine, bolt: where the
    hand takes them, in the item's space; way: out of the gun."""
    held = pose(base, hold_l=1, reach_l=0, **shown)
    magazine, way = np.array(magazine), np.array(way)

    def hand(q, at, fingers, **by):
        return pose(moved(q, **by), grip_l=at, grip_turn_l=TURN, **fingers)
    near = hand(held, magazine + way * 0.25 + [-0.05, -0.02, 0], OPEN)
    at_magazine = hand(held, magazine, GRAB)
    # It clings, comes free, and the gun is lighter.
    tugged = hand(held, magazine + way * 0.12, GRAB, item=(-0.004, 0, -0.012 * weight), item_turn=(-2, 0, 3))
    out = hand(held, magazine + way, GRAB, item=(0.002, 0, 0.008 * weight), item_turn=(2, 0, -3))
    # One hand alone lets it sink.
    sunk = moved(held, item=(0.004, 0, -0.02), item_turn=(-5, 2, 6))
    away = hand(sunk, turn(sunk['item_turn']).T @ (POUCH - sunk['item']), GRAB)
    below = hand(held, magazine + way * 0.9, GRAB)
    # The new one finds the well, halts there, and is struck home.
    found = hand(held, magazine + way * 0.4, GRAB, item=(0, 0, -0.003 * weight))
    home = hand(held, magazine, GRAB, item=(0.003, -0.003, 0.012 * weight), item_turn=(2, 0, -3))
    knocked = hand(held, magazine, GRAB, item=(0.01, -0.01, 0.03 + 0.015 * weight), item_turn=(10, 2, -14))
    left = hand(held, magazine + way * 0.3 + [-0.07, -0.02, 0], OPEN)
    ready = pose(base, hold_l=1, reach_l=0, **charged)
    bolt, bolt_turn = np.array(bolt[:3]), bolt[3:]
    at_bolt = pose(ready, grip_l=bolt, grip_turn_l=bolt_turn, **FIST)
    pulled = pose(moved(ready, item=(0, -0.016 * weight, -0.004), item_turn=(2.5, 0, 0)), grip_l=bolt + [0, -0.06, 0], grip_turn_l=bolt_turn, **FIST)
    let_go = pose(moved(ready, item=(0, 0.014 * weight, 0), item_turn=(-1.5, 0, 0)), grip_l=bolt + [-0.05, -0.09, -0.02], grip_turn_l=bolt_turn, **FIST)
    u = length / 2.2
    keys = [(0, base), (0.24, near), (0.34, at_magazine), (0.42, at_magazine), (0.47, tugged), (0.58, out), (0.76, away), (0.84, away), (1.06, below),
            (1.19, found), (1.28, found), (1.36, home), (1.4, knocked), (1.5, left), (1.66, at_bolt), (1.7, at_bolt), (1.82, pulled), (1.9, let_go), (2.2, base)]
    marks = {'ShutterOn': 0.2, 'DetachClip': 0.42, 'AttachClip': 1.36, 'ShutterOff': 1.84}
    return length, keyed(*[(t * u, q) for t, q in keys]), {k: t * u for k, t in marks.items()}
