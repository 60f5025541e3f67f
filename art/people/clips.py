"""Clips: poses over time, sampled into one track a joint."""
import numpy as np
from pose import pose, rot_x, rot_z

RATE = 30


class Clip:
    """at: time -> pose. marks: name -> time of what the game has to do then. only: the joints it moves, all when empty."""

    def __init__(self, solver, name, length, at, marks=None, only=(), rate=RATE):
        self.name, self.marks = name, marks or {}
        frames = max(1, int(round(length * rate)))
        self.times = [length * i / frames for i in range(frames + 1)] if length > 0 else [0.0]
        self.rotations, self.hips = {}, []
        solver.stretch = solver.missed = 0
        for t in self.times:
            local, hips, _ = solver.solve(at(t))
            for joint, rotation in local.items():
                if not only or joint in only:
                    self.rotations.setdefault(joint, []).append(rotation)
            self.hips.append(solver.p[solver.s.names[0]] + hips)
        if solver.stretch > 0.012 or solver.missed > 0.015:
            print(f'{name}: a foot stays {solver.stretch * 100:.1f} cm short, a hand {solver.missed * 100:.1f} cm')
        self.root = solver.s.names[0] if not only else None

    def tracks(self):
        if self.root:
            yield self.root, 'translation', np.array(self.hips)
        for joint, values in self.rotations.items():
            yield joint, 'rotation', np.array(values)


def unflat(v, like):
    result, i = {}, 0
    for k, value in like.items():
        result[k] = v[i:i + len(value)]
        i += len(value)
    return result


def keyed(*keys, loop=False):
    """Flows through (time, pose) keys and never beyond them."""
    x, like = np.array([k[0] for k in keys], float), keys[0][1]
    y = np.stack([np.concatenate([q[name] for name in like]) for _, q in keys])
    h, d = np.diff(x)[:, None], np.diff(y, axis=0) / np.diff(x)[:, None]
    m = np.zeros_like(y)
    same = d[:-1] * d[1:] > 0
    a, b = 2 * h[1:] + h[:-1], h[1:] + 2 * h[:-1]
    m[1:-1] = np.where(same, (a + b) / (a / np.where(same, d[:-1], 1) + b / np.where(same, d[1:], 1)), 0)
    if loop:
        ends = d[0] * d[-1] > 0
        m[0] = m[-1] = np.where(ends, 2 / (1 / np.where(ends, d[0], 1) + 1 / np.where(ends, d[-1], 1)), 0)

    def at(t):
        i = int(np.clip(np.searchsorted(x, t, side='right') - 1, 0, len(x) - 2))
        w = x[i + 1] - x[i]
        u = np.clip((t - x[i]) / w, 0, 1)
        return unflat((1 + 2 * u) * (1 - u) ** 2 * y[i] + u * (1 - u) ** 2 * w * m[i]
                      + u * u * (3 - 2 * u) * y[i + 1] + u * u * (u - 1) * w * m[i + 1], like)
    return at


def bladed(q, yaw):
    """Turns the trunk to the right under a head and an item that keep looking ahead."""
    r = rot_z(yaw)
    result = dict(q)
    for name, part in (('spine', -0.5), ('chest', -0.5), ('neck', 0.45), ('head', 0.55)):
        result[name] = q[name] + [0, yaw * part, 0]
    result['item'] = r @ q['item']
    # The item stays level however the trunk leans.
    result['item_turn'] = q['item_turn'] + [-(q['spine'][0] + q['chest'][0]), yaw, 0]
    return result


GRIP = dict(hold_r=1, curl_r=(58, 72, 48), index_r=(28, 42, 26), thumb_r=(75, 0))
STANCE = dict(hips=(0, -0.005, -0.028), foot_l=(-0.035, 0.09, 0), foot_turn_l=(0, 6, 0), foot_r=(0.035, -0.09, 0), foot_turn_r=(0, -18, 0))

RELAXED = pose(hips=(0, 0, -0.012), foot_l=(-0.012, 0.015, 0), foot_r=(0.012, -0.015, 0), foot_turn_l=(0, 8, 0), foot_turn_r=(0, -8, 0),
               spine=(1, 0, 0), chest=(2, 0, 0), neck=(-2, 0, 0), arm_l=(2, 13, 12, 22), arm_r=(2, 13, 12, 22))
RIFLE = bladed(pose(RELAXED, **STANCE, **GRIP, item=(0.125, 0.285, 1.355), hold_l=1, grip_l=(0, 0.275, 0.056), grip_turn_l=(14, -34, -78),
                    curl_l=(42, 50, 34), index_l=(36, 46, 30), thumb_l=(42, -35), spine=(-5, 0, 0), chest=(-4, 0, 0), neck=(2, 0, 0), head=(4, 0, 4),
                    elbow_r=(0.75, -0.25, -0.9), elbow_l=(0.35, 0.0, -1), shrug_r=(5, 6), shrug_l=(0, 12)), 22)
PISTOL = bladed(pose(RELAXED, **STANCE, **GRIP, item=(0.03, 0.46, 1.36), hold_l=1, grip_l=(-0.012, 0.006, -0.022), grip_turn_l=(18, -32, 10),
                     curl_l=(52, 66, 44), index_l=(48, 60, 40), thumb_l=(16, 10), spine=(-4, 0, 0), chest=(-3, 0, 0), neck=(2, 0, 0), head=(3, 0, 0),
                     elbow_r=(0.6, -0.1, -1), elbow_l=(0.6, -0.1, -1), shrug_r=(2, 12), shrug_l=(2, 14)), 8)
HEAVY = bladed(pose(RELAXED, **STANCE, **GRIP, item=(0.2, 0.14, 1.12), hold_l=1, grip_l=(-0.05, 0.228, -0.016), grip_turn_l=(8, -24, -6),
                    curl_l=(44, 52, 36), index_l=(38, 48, 32), thumb_l=(60, 10), spine=(2, 0, 0), chest=(2, 0, 0), neck=(-2, 0, 0),
                    elbow_r=(0.8, -0.8, -0.3), elbow_l=(0.5, 0.0, -1), shrug_l=(0, 12)), 26)
KNIFE = bladed(pose(RELAXED, **STANCE, **GRIP, item=(0.17, 0.36, 1.2), item_turn=(30, 26, -8), grip_turn_r=(-64, 0, 0), arm_l=(42, 16, 30, 92), wrist_l=(10, 0, 0), curl_l=(55, 60, 40),
                    index_l=(50, 60, 40), thumb_l=(20, 30), spine=(-7, 0, 0), chest=(-5, 0, 0), neck=(4, 0, 0), head=(6, 0, 0), elbow_r=(0.7, -0.6, -0.7)), 14)
GRENADE = bladed(pose(RELAXED, **STANCE, **GRIP, item=(0.17, 0.28, 1.26), item_turn=(22, 12, 0), arm_l=(34, 12, 26, 84), wrist_l=(6, 0, 0), curl_l=(30, 34, 20),
                      spine=(-2, 0, 0), chest=(-2, 0, 0), elbow_r=(0.6, -0.5, -0.8)), 10)

# At ease, the muzzle to the ground on the left.
RIFLE_LOW = pose(RIFLE, hips_turn=(0, 0, 0), foot_l=(-0.03, 0.05, 0), foot_r=(0.03, -0.03, 0), foot_turn_l=(0, 12, 0), foot_turn_r=(0, -14, 0),
                 item=(0.135, 0.215, 1.135), item_turn=(-34, 52, 0), spine=(1, 0, 0), chest=(2, -4, 0), neck=(-1, 2, 0), head=(2, 4, -2),
                 elbow_r=(0.9, -0.5, -0.6), elbow_l=(-0.8, 0.0, -0.8), shrug_r=(0, 4), shrug_l=(0, 8))


def breathing(base, length=3.0, size=1.0):
    def at(t):
        a = 2 * np.pi * t / length
        s, late = np.sin(a), np.sin(a - 0.7)
        q = dict(base)
        q['hips'] = base['hips'] + [0.004 * size * np.sin(a), 0, -0.004 * size * (1 - np.cos(a))]
        q['spine'] = base['spine'] + [0.5 * size * s, 0, 0.3 * size * s]
        q['chest'] = base['chest'] + [1.1 * size * s, 0, 0]
        q['head'] = base['head'] + [-1.3 * size * late, 1.2 * size * np.sin(a), 0]
        q['item'] = base['item'] + np.array([0, 0, 0.005]) * late
        for k in 'lr':
            q['shrug_' + k] = base['shrug_' + k] + [1.2 * size * s, 0]
            q['arm_' + k] = base['arm_' + k] + np.array([1.0, 0.8, 0, 2]) * size * late
        return q
    return at


def bump(u):
    return np.sin(np.pi * np.clip(u, 0, 1))


def step(solver, side, phase, direction, stride, ground, lift, roll):
    """One foot of a gait. On the ground it goes back at one speed; in the air it hurries to the front."""
    s = solver.p
    ankle, toes = s[side + 'Foot'], s[side + 'Toes']
    sign = 1 if side == 'Right' else -1
    phase %= 1
    pitch = toe = height = 0.0
    if phase < ground:
        u = phase / ground
        along = 0.5 - u
        heel = np.clip((u - 0.55) / 0.45, 0, 1) ** 1.5
        pitch, toe = -roll[1] * heel, roll[1] * heel
        strike = np.clip(1 - u / 0.16, 0, 1)
        pitch += roll[0] * strike
    else:
        u = (phase - ground) / (1 - ground)
        # Leaves and meets the ground at its speed, so that it neither drags nor stamps.
        v = -min((1 - ground) / ground, 0.9)
        h = u * u * (3 - 2 * u)
        along = -0.5 + h + v * (u * (1 - u) ** 2 - u * u * (1 - u))
        height = lift * bump(u ** 0.85) ** 1.3
        pitch = -roll[1] * (1 - u) ** 1.6 * (1 + 0.7 * bump(u * 1.4)) + roll[0] * np.clip((u - 0.45) / 0.55, 0, 1)
        toe = roll[1] * (1 - u) ** 3
    offset = np.array([direction[0], direction[1], 0.0]) * stride * along
    # The foot turns about its toes' joint when its heel is up, or the toes on the ground would slide; about the heel when they are up.
    pivot = np.array([ankle[0], toes[1], toes[2]]) if pitch < 0 else np.array([ankle[0], ankle[1] - 0.055, 0.0])
    moved = pivot + rot_x(pitch) @ (ankle - pivot) - ankle
    return offset + moved + [0, 0, height], pitch, toe, sign


def gait(solver, base, period, stride, ground, direction=(0, 1), lift=0.07, roll=(16, 38), drop=0.03, bob=0.022, lean=-4.0, swing=26.0,
         elbow=30.0, sway=0.018, twist=7.0, flight=False, tilt=2.2, wide=0.0, gap=0.5):
    """
    A walk or run; direction is (right, forward), length 1. Ground speed is stride / (ground * period). Each foot stands further out by
    wide. The second one lands so much of a period (gap) after the first; aside, the first is the one that follows the other.
    """
    d = np.array(direction, float)
    forward = d[1]
    order = ('Right', 'Left') if d[0] < 0 else ('Left', 'Right')
    # Aside, both feet push off together, once a period.
    beats = 2 if abs(forward) > 0.1 else 1

    def at(t):
        phase = t / period
        q = dict(base)
        a = 2 * np.pi * phase
        for side, start in zip(order, (0.0, gap)):
            k = side[0].lower()
            rolls = roll if forward > 0.1 else (4, roll[1] * 0.55)
            offset, pitch, toe, sign = step(solver, side, phase - start, d, stride, ground, lift, rolls)
            q['foot_' + k] = offset + [sign * (wide - 0.026 * abs(forward)), 0, 0]
            q['foot_turn_' + k] = np.array([pitch, -4.0 * sign, 0])
            q['toes_' + k] = np.array([toe])
        middle = ground / 2 if beats == 2 else (ground + gap) / 2
        up = np.cos(beats * (a - 2 * np.pi * middle))
        if flight or beats == 1:
            up = -up
        q['hips'] = np.array([-sway * np.cos(a - 2 * np.pi * middle) * abs(forward), 0.0, -drop + bob * up])
        reach = np.cos(a)
        q['hips_turn'] = np.array([lean * 0.4 * forward, -twist * reach * forward, tilt * np.cos(a - 2 * np.pi * middle) + 3 * d[0]])
        q['spine'] = base['spine'] + [lean * 0.35 * max(forward, 0.2), twist * 0.8 * reach * forward, -0.64 * tilt * np.cos(a - 2 * np.pi * middle)]
        q['chest'] = base['chest'] + [lean * 0.35 * max(forward, 0.2), twist * 1.0 * reach * forward, 0]
        q['neck'] = base['neck'] + [-lean * 0.5 * max(forward, 0.2), -twist * 0.5 * reach * forward, 0]
        q['head'] = base['head'] + [-lean * 0.5 * max(forward, 0.2) - 0.8 * np.sin(2 * a), -twist * 0.3 * reach * forward, 0]
        size = 1 if abs(forward) > 0.1 else 0.35
        for k, way in (('l', -1), ('r', 1)):
            s = np.cos(a - 0.25) * way * size
            q['arm_' + k] = np.array([swing * s * (1 if forward >= 0 else -0.7) + swing * 0.1, 13 + 3 * abs(s), 16 + 8 * s, elbow + swing * 0.45 * s])
        return q
    return at


DIRECTIONS = {'Forward': (0, 1), 'Back': (0, -1), 'Left': (-1, 0), 'Right': (1, 0)}
WALK = {'Forward': dict(period=0.86, stride=0.80, ground=0.57), 'Back': dict(period=0.86, stride=0.66, ground=0.57),
        **dict.fromkeys(('Left', 'Right'), dict(period=0.5, stride=0.275, ground=0.5, gap=0.35, wide=0.085))}
RUN = {'Forward': dict(period=0.58, stride=0.82, ground=0.34), 'Back': dict(period=0.56, stride=0.6, ground=0.4),
       **dict.fromkeys(('Left', 'Right'), dict(period=0.46, stride=0.414, ground=0.36, gap=0.27, wide=0.1))}


def moves(solver):
    loose = pose(RELAXED, foot_l=(0, 0, 0), foot_r=(0, 0, 0), curl_l=(34, 34, 20), curl_r=(34, 34, 20), index_l=(28, 28, 16), index_r=(28, 28, 16))
    fists = pose(loose, curl_l=(62, 70, 45), curl_r=(62, 70, 45), index_l=(58, 68, 42), index_r=(58, 68, 42), thumb_l=(20, 40), thumb_r=(20, 40))
    for way, direction in DIRECTIONS.items():
        g = WALK[way]
        yield Clip(solver, 'Walk' + way, g['period'], gait(solver, loose, direction=direction, drop=0.05, **g))
    for way, direction in DIRECTIONS.items():
        g = RUN[way]
        yield Clip(solver, 'Run' + way, g['period'], gait(
            solver, fists, direction=direction, lift=0.17 if way == 'Forward' else 0.1, roll=(8, 52), drop=0.1, bob=0.04, lean=-15, swing=44, elbow=82,
            sway=0.01, twist=14, tilt=2.9, flight=True, **g))


def speeds():
    """Ground speed of each walk and run in metres a second."""
    return {kind + way: g['stride'] / (g['ground'] * g['period']) for kind, table in (('Walk', WALK), ('Run', RUN)) for way, g in table.items()}


def still(q):
    return lambda t: q
