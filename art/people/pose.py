"""Poses: a few readable numbers in, one rotation a joint out.

Angles are degrees as (pitch up, yaw left, roll right). Places are metres. Arms and items are placed in the chest's
space: where they'd be if the chest stood as in the rest pose; so they follow every lean of the body.
"""
import numpy as np
from sdf import unit, vec


def rot_x(a):
    c, s = np.cos(np.radians(a)), np.sin(np.radians(a))
    return np.array([[1, 0, 0], [0, c, -s], [0, s, c]])


def rot_y(a):
    c, s = np.cos(np.radians(a)), np.sin(np.radians(a))
    return np.array([[c, 0, s], [0, 1, 0], [-s, 0, c]])


def rot_z(a):
    c, s = np.cos(np.radians(a)), np.sin(np.radians(a))
    return np.array([[c, -s, 0], [s, c, 0], [0, 0, 1.0]])


def turn(angles):
    return rot_z(angles[1]) @ rot_x(angles[0]) @ rot_y(angles[2])


def about(axis, degrees):
    x, y, z = unit(axis)
    c, s = np.cos(np.radians(degrees)), np.sin(np.radians(degrees))
    k = np.array([[0, -z, y], [z, 0, -x], [-y, x, 0]])
    return np.eye(3) + s * k + (1 - c) * k @ k


def nearest_rotation(m):
    u, _, v = np.linalg.svd(m)
    return u @ np.diag([1, 1, np.sign(np.linalg.det(u @ v))]) @ v


def frame(direction, side):
    """Axes with the first along direction and the second as near to side as can be."""
    d = unit(direction)
    s = unit(side - d * (side @ d))
    return np.stack([d, s, np.cross(d, s)], 1)


def bend(start, end, a, b, pole):
    """Middle joint of a two-part limb that points its bend towards pole; pulls the end in when it is out of reach."""
    line = end - start
    distance = np.linalg.norm(line)
    line = line / max(distance, 1e-9)
    distance = np.clip(distance, abs(a - b) + 0.01, (a + b) * 0.9985)
    out = pole - line * (pole @ line)
    out = unit(out)
    x = (a * a - b * b + distance * distance) / (2 * distance)
    return start + line * x + out * np.sqrt(max(a * a - x * x, 0)), start + line * distance, np.cross(out, line)


DEFAULT = {
    # spin: of the whole body about the place where it stands, to the left
    'spin': (0,), 'hips': (0, 0, 0), 'hips_turn': (0, 0, 0), 'spine': (0, 0, 0), 'chest': (0, 0, 0), 'neck': (0, 0, 0), 'head': (0, 0, 0),
    'item': (0.12, 0.3, 1.25), 'item_turn': (0, 0, 0)}
for _side in 'rl':
    DEFAULT.update({
        f'foot_{_side}': (0, 0, 0), f'foot_turn_{_side}': (0, 0, 0), f'toes_{_side}': (0,), f'knee_{_side}': (0,),
        # of the knee outward, about the line from hip to foot
        f'splay_{_side}': (0,),
        # arm: forward, out, inward twist, elbow; hold: 1 on the item; reach: 1 at the place in chest space
        f'arm_{_side}': (4, 9, 0, 16), f'wrist_{_side}': (0, 0, 0), f'hold_{_side}': (0,), f'grip_{_side}': (0, 0, 0), f'grip_turn_{_side}': (0, 0, 0),
        f'reach_{_side}': (0,), f'place_{_side}': (0, 0.3, 1.2), f'place_turn_{_side}': (0, 0, 0), f'elbow_{_side}': (0.45, -0.35, -1),
        f'shrug_{_side}': (0, 0), f'curl_{_side}': (22, 18, 10), f'index_{_side}': (16, 14, 8), f'thumb_{_side}': (0, 0)})
DEFAULT = {k: np.array(v, float) for k, v in DEFAULT.items()}


def pose(base=None, **changes):
    result = dict(base if base is not None else DEFAULT)
    for name, value in changes.items():
        if name not in DEFAULT:
            raise KeyError(name)
        result[name] = np.atleast_1d(np.array(value, float))
    return result


def mix(a, b, t):
    return {k: a[k] + (b[k] - a[k]) * t for k in a}


class Solver:
    def __init__(self, skeleton):
        self.s = skeleton
        self.p = skeleton.positions
        self.rest = {}
        for side in ('Right', 'Left'):
            for name, parts, pole in (('Arm', ('UpperArm', 'LowerArm', 'Hand'), vec(0, -1, 0)), ('Leg', ('UpperLeg', 'LowerLeg', 'Foot'), vec(0, 1, 0))):
                if side + parts[0] not in skeleton:
                    continue
                a, b, c = (self.p[side + n] for n in parts)
                hinge = np.cross(pole, unit(c - a))
                self.rest[side + name] = (frame(b - a, hinge), frame(c - b, hinge), np.linalg.norm(b - a), np.linalg.norm(c - b))

    def solve(self, q):
        """Rotation of every joint in its parent's axes, and how far the hips moved."""
        s, p = self.s, self.p
        world, place = {}, {}

        def put(name, rotation):
            parent = s.parents[name]
            world[name] = world[parent] @ rotation
            place[name] = place[parent] + world[parent] @ (p[name] - p[parent])

        root = s.names[0]
        world[root], place[root] = turn(q['hips_turn']), p[root] + q['hips']
        for name in ('Spine', 'Chest', 'Neck', 'Head'):
            if name in s and name != root:
                put(name, turn(q[name.lower()]))
        for side in ('Right', 'Left'):
            if side + 'Leg' in self.rest:
                self.leg(q, side, world, place)
            self.arm(q, side, put)
        local = {}
        for name in s.names:
            if name in world:
                parent = s.parents[name]
                local[name] = world[name] if parent is None else world[parent].T @ world[name]
        spin = rot_z(q['spin'][0])
        local[root] = spin @ local[root]
        return local, spin @ (p[root] + q['hips']) - p[root], place

    def leg(self, q, side, world, place):
        k, p = side[0].lower(), self.p
        upper, lower, a, b = self.rest[side + 'Leg']
        hip = place['Hips'] + world['Hips'] @ (p[side + 'UpperLeg'] - p['Hips'])
        foot = turn(q['foot_turn_' + k])
        pole = rot_z((q['hips_turn'][1] + q['foot_turn_' + k][1]) / 2 + q['knee_' + k][0]) @ vec(0, 1, 0.0)
        target = p[side + 'Foot'] + q['foot_' + k]
        line = unit(target - hip)
        if abs(line[1]) > 0.5:
            pole = pole + vec(0, 0, 1) * abs(line[1]) * np.sign(line[1])
        pole = about(line, q['splay_' + k][0] * (-1 if side == 'Right' else 1)) @ pole
        knee, ankle, hinge = bend(hip, target, a, b, pole)
        self.stretch = max(getattr(self, 'stretch', 0), np.linalg.norm(target - ankle))
        world[side + 'UpperLeg'] = frame(knee - hip, hinge) @ upper.T
        world[side + 'LowerLeg'] = frame(ankle - knee, hinge) @ lower.T
        world[side + 'Foot'] = foot
        world[side + 'Toes'] = foot @ rot_x(q['toes_' + k][0])
        place[side + 'UpperLeg'], place[side + 'LowerLeg'], place[side + 'Foot'] = hip, knee, ankle

    def hand_turn(self, side, angles):
        """Rotation that brings the rest hand to fingers forward, thumb up, then turns it."""
        hand = self.s.hands[side]
        rest = np.stack([np.cross(hand.f, hand.t), hand.f, hand.t], 1)
        return turn(angles) @ rest.T

    def arm(self, q, side, put):
        k, sign = side[0].lower(), 1.0 if side == 'Right' else -1.0
        s, p = self.s, self.p
        upper, lower, a, b = self.rest[side + 'Arm']
        grip = p['Item' + side] - p[side + 'Hand']
        shrug = q['shrug_' + k]
        shoulder_turn = about((0, -sign, 0), shrug[0]) @ about((0, 0, sign), shrug[1])
        # Everything below is in the chest's space.
        root = p[side + 'Shoulder'] + shoulder_turn @ (p[side + 'UpperArm'] - p[side + 'Shoulder'])
        forward, out, twist, flex = q['arm_' + k]
        down = rot_x(forward) @ about((0, -sign, 0), out) @ vec(0, 0, -1)
        back = rot_x(forward) @ about((0, 0, sign), twist) @ vec(0, -1, 0)
        hinge = unit(np.cross(back, down))
        elbow = root + down * a
        fore = about(hinge, flex) @ down
        wrist = elbow + fore * b
        free_turn = frame(fore, hinge) @ lower.T @ self.local_wrist(side, q['wrist_' + k])
        pole = back
        wrists, turns, poles = [wrist], [free_turn], [pole]
        weights = [1.0]
        wanted_pole = q['elbow_' + k] * [sign, 1, 1]
        if q['reach_' + k][0] > 0:
            w = q['reach_' + k][0]
            rotation = self.hand_turn(side, q['place_turn_' + k])
            wrists.append(q['place_' + k] - rotation @ grip)
            turns.append(rotation)
            poles.append(wanted_pole)
            weights = [v * (1 - w) for v in weights] + [w]
        if q['hold_' + k][0] > 0:
            w = q['hold_' + k][0]
            item = turn(q['item_turn'])
            rotation = item @ self.hand_turn(side, q['grip_turn_' + k])
            wrists.append(q['item'] + item @ q['grip_' + k] - rotation @ grip)
            turns.append(rotation)
            poles.append(wanted_pole)
            weights = [v * (1 - w) for v in weights] + [w]
        wrist = sum(w * v for w, v in zip(weights, wrists))
        hand = nearest_rotation(sum(w * v for w, v in zip(weights, turns)))
        pole = sum(w * unit(v) for w, v in zip(weights, poles))
        elbow, reached, hinge = bend(root, wrist, a, b, pole)
        self.missed = max(getattr(self, 'missed', 0), np.linalg.norm(reached - wrist))
        upper_turn = frame(elbow - root, hinge) @ upper.T
        lower_turn = frame(reached - elbow, hinge) @ lower.T
        # The forearm shares the hand's twist, or the wrist would wring.
        rest_axis = lower[:, 0]
        relative = lower_turn.T @ hand
        spin = np.array([relative[2, 1] - relative[1, 2], relative[0, 2] - relative[2, 0], relative[1, 0] - relative[0, 1]])
        angle = np.degrees(2 * np.arctan2(spin @ rest_axis, 1 + np.trace(relative)))
        lower_turn = lower_turn @ about(rest_axis, angle * 0.55)
        put(side + 'Shoulder', shoulder_turn)
        put(side + 'UpperArm', shoulder_turn.T @ upper_turn)
        put(side + 'LowerArm', upper_turn.T @ lower_turn)
        put(side + 'Hand', lower_turn.T @ hand)
        # A knife or an odd grip turns the item in the hand; so the item's joint is part of every pose.
        w = q['hold_' + k][0] if side == 'Right' else 0
        held = s.turns['Item' + side]
        if w > 0:
            held = nearest_rotation(held * (1 - w) + w * hand.T @ turn(q['item_turn']))
        put('Item' + side, held)
        self.fingers(q, side, k, sign, put)

    def local_wrist(self, side, angles):
        """Hand against forearm: towards the palm, towards the thumb, twist inward."""
        hand = self.s.hands[side]
        sign = 1 if side == 'Right' else -1
        return about(hand.t, angles[0] * sign) @ about(hand.p, -angles[1] * sign) @ about(hand.f, -angles[2] * sign)

    def fingers(self, q, side, k, sign, put):
        hand = self.s.hands[side]
        for finger, angles in (('Index', q['index_' + k]), ('Fingers', q['curl_' + k])):
            for i, angle in enumerate(angles):
                put(f'{side}{finger}{i + 1}', about(hand.t, angle * sign))
        put(side + 'Thumb1', about(hand.f, -q['thumb_' + k][0] * sign))
        put(side + 'Thumb2', about(unit(hand.p * 0.55 - hand.t * 0.2 + hand.f * 0.2), -q['thumb_' + k][1] * sign))
