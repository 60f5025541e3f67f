"""Skeletons. In the rest pose every joint's axes are the model's own (x right, y forward, z up here), so a
joint's rotation reads the same on every body. Only the Item joints are turned: there the item's muzzle
direction is forward and its top is up.
"""
import numpy as np
from sdf import unit, vec

FINGER_LENGTHS = (0.036, 0.026, 0.022)


class Skeleton:
    def __init__(self):
        self.names, self.parents, self.positions, self.turns = [], {}, {}, {}

    def add(self, name, parent, position, turn=None):
        self.names.append(name)
        self.parents[name] = parent
        self.positions[name] = np.asarray(position, float)
        self.turns[name] = np.eye(3) if turn is None else turn

    def part(self, root, origin):
        """The skeleton from one joint on, seen from another origin."""
        result = Skeleton()
        origin = np.asarray(origin, float)
        for name in self.names:
            parent = self.parents[name]
            if name == root or parent in result:
                if name in ('Neck', 'Head', 'CameraTarget'):
                    continue
                result.add(name, None if name == root else parent, self.positions[name] - origin, self.turns[name])
        result.hands = {}
        for side, hand in self.hands.items():
            result.hands[side] = Hand(hand.wrist - origin, hand.f, side, hand.scale)
        return result

    def __contains__(self, name):
        return name in self.parents


def side_sign(side):
    return 1.0 if side == 'Right' else -1.0


class Hand:
    """Rest frame of a hand: fingers along f, thumb side t, palm looking along p; made for the right, mirrored for the left."""

    def __init__(self, wrist, arm_direction, side, scale=1.0):
        self.side, self.scale = side, scale
        self.wrist = np.asarray(wrist, float)
        self.f = unit(arm_direction)
        self.t = unit(vec(0, 1, 0) - self.f * self.f[1])
        self.p = np.cross(self.t, self.f) * side_sign(side)

    def point(self, f, t, p):
        return self.wrist + self.scale * (self.f * f + self.t * t + self.p * p)

    def item_turn(self):
        return np.stack([np.cross(self.f, self.t), self.f, self.t], 1)


# Places in the hand's frame (f, t, p) in metres for scale 1. Knuckles stand in one line along t, so that
# one joint can bend three fingers.
KNUCKLE = (0.092, 0.0, -0.002)
INDEX_T, FINGERS_T = 0.0385, -0.013
THUMB = ((0.022, 0.036, 0.014), (0.056, 0.066, 0.026), (0.086, 0.078, 0.032))
GRIP = (0.078, 0.006, 0.036)


def add_hand(s, side, parent, hand):
    name = side + 'Hand'
    s.add(name, parent, hand.wrist)
    s.add(side + 'Thumb1', name, hand.point(*THUMB[0]))
    s.add(side + 'Thumb2', side + 'Thumb1', hand.point(*THUMB[1]))
    for finger, t in (('Index', INDEX_T), ('Fingers', FINGERS_T)):
        above, f = name, KNUCKLE[0]
        for i in range(3):
            s.add(f'{side}{finger}{i + 1}', above, hand.point(f, t, KNUCKLE[2]))
            above, f = f'{side}{finger}{i + 1}', f + FINGER_LENGTHS[i]
    s.add('Item' + side, name, hand.point(*GRIP), hand.item_turn())


def biped(m):
    """A person's skeleton from its measures (see HUMAN)."""
    s = Skeleton()
    s.hands = {}
    s.measures = m
    s.add('Hips', None, (0, 0, m['hips']))
    s.add('Spine', 'Hips', (0, -0.005, m['spine']))
    s.add('Chest', 'Spine', (0, -0.01, m['chest']))
    s.add('Neck', 'Chest', (0, -0.015, m['neck']))
    s.add('Head', 'Neck', (0, 0.0, m['head']))
    s.add('CameraTarget', 'Head', (0, 0.11, m['eyes']))
    for side in ('Left', 'Right'):
        x = side_sign(side)
        arm = unit((x * np.cos(m['arm_angle']), 0, -np.sin(m['arm_angle'])))
        shoulder = vec(x * m['shoulder'][0], -0.01, m['shoulder'][1])
        elbow = shoulder + arm * m['upper_arm'] + vec(0, -0.006, 0)
        wrist = shoulder + arm * (m['upper_arm'] + m['lower_arm'])
        s.add(side + 'Shoulder', 'Chest', (x * 0.045, -0.005, m['shoulder'][1] + 0.01))
        s.add(side + 'UpperArm', side + 'Shoulder', shoulder)
        s.add(side + 'LowerArm', side + 'UpperArm', elbow)
        s.hands[side] = Hand(wrist, arm, side, m.get('hand', 1.0))
        add_hand(s, side, side + 'LowerArm', s.hands[side])
        s.add(side + 'UpperLeg', 'Hips', (x * m['leg'][0], 0, m['leg'][1]))
        s.add(side + 'LowerLeg', side + 'UpperLeg', (x * m['knee'][0], 0.012, m['knee'][1]))
        s.add(side + 'Foot', side + 'LowerLeg', (x * m['ankle'][0], -0.03, m['ankle'][1]))
        s.add(side + 'Toes', side + 'Foot', (x * (m['ankle'][0] + 0.006), 0.095, 0.035))
    return s


HUMAN = dict(hips=0.93, spine=1.03, chest=1.17, neck=1.44, head=1.505, eyes=1.64, hand=1.1, arm_angle=np.radians(48),
             shoulder=(0.2, 1.385), upper_arm=0.262, lower_arm=0.238,
             leg=(0.098, 0.885), knee=(0.106, 0.49), ankle=(0.114, 0.105))
