"""Every clip of the human body."""
import numpy as np
import actions
from actions import mirrored, moved, only
from clips import (GRENADE, GRIP, HEAVY, KNIFE, PISTOL, RELAXED, RIFLE, RIFLE_LOW, STANCE, Clip, breathing, keyed, moves, still)
from pose import Solver, pose, rot_z

ARM = ('Shoulder', 'UpperArm', 'LowerArm', 'Hand')
LOOSE = dict(curl_l=(30, 30, 18), curl_r=(30, 30, 18), index_l=(22, 24, 14), index_r=(22, 24, 14))
FISTS = dict(curl_l=(66, 74, 48), curl_r=(66, 74, 48), index_l=(62, 72, 45), index_r=(62, 72, 45), thumb_l=(20, 40), thumb_r=(20, 40))


def aim(degrees):
    """How far the trunk turns further than whatever it does."""
    return pose(spine=(degrees * 0.45, 0, 0), chest=(degrees * 0.55, 0, 0))


def jump():
    crouch = pose(RELAXED, hips=(0, 0.01, -0.1), spine=(-9, 0, 0), chest=(-6, 0, 0), head=(10, 0, 0), arm_l=(-24, 16, 10, 24), arm_r=(-24, 16, 10, 24))
    stretch = pose(RELAXED, hips=(0, 0, 0.015), foot_l=(-0.01, -0.03, 0.075), foot_r=(0.01, -0.05, 0.075), foot_turn_l=(-42, 5, 0), foot_turn_r=(-42, -5, 0),
                   toes_l=18, toes_r=18, chest=(4, 0, 0), head=(4, 0, 0), arm_l=(44, 26, 20, 66), arm_r=(40, 26, 20, 66))
    tuck = pose(RELAXED, foot_l=(-0.01, 0.14, 0.25), foot_r=(0.01, -0.16, 0.17), foot_turn_l=(-12, 4, 0), foot_turn_r=(-46, -4, 0), spine=(-5, 0, 0), chest=(-3, 0, 0),
                head=(5, 0, 0), arm_l=(16, 38, 10, 62), arm_r=(6, 40, 10, 56))
    return keyed((0, pose(RELAXED)), (0.09, crouch), (0.19, stretch), (0.42, tuck)), tuck


def fall(tuck):
    base = pose(tuck, foot_l=(-0.02, 0.10, 0.14), foot_r=(0.02, -0.12, 0.09), foot_turn_l=(-18, 4, 0), foot_turn_r=(-36, -4, 0), arm_l=(8, 54, 10, 48), arm_r=(-2, 56, 10, 44))
    other = moved(base, foot_l=(0, -0.05, 0.02), foot_r=(0, 0.05, 0.02), arm_l=(8, 7, 0, 6), arm_r=(-6, -6, 0, 6), spine=(1.5, 0, 1), head=(-2, 0, 0))
    return keyed((0, base), (0.45, other), (0.9, base), loop=True), base


def land(falling):
    deep = pose(RELAXED, hips=(0, -0.02, -0.2), foot_l=(-0.02, 0.05, 0), foot_r=(0.02, -0.05, 0), spine=(-12, 0, 0), chest=(-9, 0, 0), head=(16, 0, 0),
                arm_l=(22, 32, 20, 42), arm_r=(18, 32, 20, 42))
    touch = pose(falling, foot_l=(-0.02, 0.06, 0), foot_r=(0.02, -0.06, 0), foot_turn_l=(0, 6, 0), foot_turn_r=(0, -6, 0), hips=(0, 0, -0.04))
    return keyed((0, touch), (0.1, deep), (0.26, moved(RELAXED, hips=(0, 0, -0.03))), (0.42, pose(RELAXED)))


STRUCK = pose(RELAXED, arm_l=(30, 18, 20, 70), arm_r=(34, 18, 20, 74), hips=(0, 0, -0.03), **LOOSE)


# Where the fallen lie. Chest, hips, knees, elbows and hands rest on the ground: tuned by the lowest points of the dressed body.
LYING = dict(reach_l=1, reach_r=1, **LOOSE)
ON_FACE = pose(
    STRUCK, hips=(0, 0.54, -0.777), hips_turn=(-88, 6, 1), spine=(-2, 3, 0), chest=(-5, 4, 0), neck=(9, 0, 14), head=(15, 0, 37),
    place_l=(-0.419, 0.126, 1.562), place_turn_l=(100, 12, 7), elbow_l=(1, 0.82, -0.6), place_r=(0.403, 0.046, 0.978), place_turn_r=(-117, -18, 10), elbow_r=(1, 0.11, 0.4),
    foot_l=(-0.16, -0.13, 0.04), foot_turn_l=(-133, 23, 15), splay_l=96, foot_r=(0.053, -0.24, -0.032), foot_turn_r=(-153, -13, 15), splay_r=8, **LYING)
ON_FACE_STRETCHED = pose(
    STRUCK, hips=(0, 0.54, -0.778), hips_turn=(-88, -8, -2), spine=(-2, -4, 0), chest=(-5, -6, 0), neck=(10, 0, -14), head=(11, 0, -39),
    place_l=(-0.348, 0.035, 0.993), place_turn_l=(-102, 21, -13), elbow_l=(1, 0.06, 0.4), place_r=(0.311, 0.112, 1.74), place_turn_r=(100, -8, -5), elbow_r=(1, 0.74, -0.2),
    foot_l=(-0.072, -0.236, -0.033), foot_turn_l=(-155, 9, 3), splay_l=6, foot_r=(0.2, -0.22, -0.01), foot_turn_r=(-149, -20, -3), splay_r=85, **LYING)
ON_BACK = pose(
    STRUCK, hips=(0, -0.58, -0.774), hips_turn=(84, -6, 0), spine=(4, 0, 0), chest=(3, 0, 0), neck=(4, 0, 0), head=(2, 0, 24),
    place_l=(-0.441, -0.1, 1.605), place_turn_l=(75, 7, 186), elbow_l=(1, -0.44, -0.5), place_r=(0.499, -0.086, 1.08), place_turn_r=(-72, 10, 167), elbow_r=(1, -0.41, 0.5),
    foot_l=(0.04, 0.02, -0.03), foot_turn_l=(30, 69, -34), splay_l=118, foot_r=(0.12, 0.25, -0.05), foot_turn_r=(28, -55, 60), splay_r=90, **LYING)
ON_BACK_STRETCHED = pose(
    STRUCK, hips=(0, -0.58, -0.776), hips_turn=(81, 8, 7), spine=(4, 4, 0), chest=(7, 4, 0), neck=(2, 0, 0), head=(1, 0, -34),
    place_l=(-0.39, -0.074, 1), place_turn_l=(-68, 9, 160), elbow_l=(1, -0.1, 0.6), place_r=(0.506, -0.128, 1.554), place_turn_r=(55, 25, 178), elbow_r=(1, -0.67, -0.3),
    foot_l=(-0.16, 0.22, -0.04), foot_turn_l=(49, 57, -39), splay_l=111, foot_r=(0.16, 0.15, -0.04), foot_turn_r=(22, -69, 55), splay_r=104, **LYING)


def die(start=STRUCK, lie=ON_FACE):
    """Thrown on the face: the push is in the back, so hips and chest go first, and head and one arm come after."""
    hit = moved(STRUCK, chest=(8, 20, 0), spine=(4, 10, 0), head=(18, -8, 0), hips=(0, 0.08, -0.05), arm_l=(-44, 14, 0, -30), arm_r=(-14, 24, 0, -24))
    tip = pose(hit, hips=(0.01, 0.26, -0.3), hips_turn=(-26, 12, 0), spine=(-4, 6, 0), chest=(-6, 10, 0), head=(16, -8, 0), foot_l=(-0.03, 0.06, 0.05), foot_r=(0.04, -0.16, 0.08),
               foot_turn_l=(-30, 8, 0), foot_turn_r=(-62, -8, 0), toes_l=24, toes_r=30, arm_l=(-20, 26, 20, 40), arm_r=(74, 34, 0, 30))
    drop = pose(tip, hips=(0.01, 0.44, -0.52), hips_turn=(-60, 8, 0), spine=(-2, 4, 0), chest=(0, 6, 0), head=(20, 0, 0), foot_l=(-0.08, -0.18, 0.1), foot_r=(0.05, -0.26, 0.16),
                foot_turn_l=(-84, 10, 0), foot_turn_r=(-120, -10, 0), toes_l=10, toes_r=0, arm_l=(40, 44, 20, 60), arm_r=(150, 58, 0, 40))
    bounce = moved(lie, hips=(0, 0, 0.018), chest=(5, 0, 0), head=(6, 0, 0))
    return keyed((0, start), (0.08, hit), (0.27, tip), (0.44, drop), (0.58, lie), (0.67, bounce), (0.8, lie), (1.3, lie))


def die_back(start=STRUCK, lie=ON_BACK, flung=((96, 34, 0, 34), (122, 34, 0, 22))):
    """Thrown on the back, which the shooter sees from the front: one shoulder is hit, its arm flies up and a foot leaves the ground. Both arms
    alike would be a scarecrow's.

    flung: the left arm as the body tips over, and as it drops.
    """
    hit = moved(STRUCK, chest=(22, -24, 0), spine=(10, -12, 0), head=(-24, 8, 0), hips=(0, -0.07, -0.04), arm_l=(14, 22, 0, -22), arm_r=(-8, 4, 20, 10))
    tip = pose(hit, hips=(0, -0.27, -0.24), hips_turn=(30, -14, 0), spine=(6, -6, 0), chest=(6, -10, 0), head=(-16, 10, 0), foot_l=(-0.02, 0.2, 0.12), foot_r=(0.03, -0.02, 0),
               foot_turn_l=(30, 8, 0), foot_turn_r=(0, -10, 0), arm_l=flung[0], arm_r=(26, 24, 40, 84))
    drop = pose(tip, hips=(0, -0.44, -0.60), hips_turn=(62, -10, 0), spine=(-4, 0, 0), chest=(-6, 0, 0), head=(-16, 0, 0), foot_l=(-0.05, 0.34, 0.2), foot_r=(0.05, 0.12, 0),
                foot_turn_l=(60, 10, 0), foot_turn_r=(10, -12, 0), arm_l=flung[1], arm_r=(44, 44, 20, 62))
    bounce = moved(lie, hips=(0, 0, 0.02), chest=(-6, 0, 0), head=(-8, 0, 0))
    return keyed((0, start), (0.08, hit), (0.25, tip), (0.42, drop), (0.55, lie), (0.64, bounce), (0.78, lie), (1.3, lie))


def spun(at, length=0.6):
    """The same fall, to the right of where it led: the hit spins the body meanwhile."""
    def turned(t):
        u = np.clip(t / length, 0, 1)
        return pose(at(t), spin=-90 * u * u * (3 - 2 * u))
    return turned


def falls(solver, start=STRUCK):
    """One to each side, so that there is room for one of them beside any wall, and the usual two with another end."""
    back, other = die_back(start, ON_BACK_STRETCHED, ((60, 40, 0, 40), (84, 46, 0, 30))), die(start, ON_FACE_STRETCHED)
    return [Clip(solver, name, 1.3, at) for name, at in (
        ('Die', die(start)), ('DieStretched', other), ('DieRight', spun(other)),
        ('DieBack', die_back(start)), ('DieBackStretched', back), ('DieLeft', spun(back)))]


def victory():
    """Out of a rest with a gun: it goes up beside the head, and the left fist pumps twice."""
    fist = dict(hold_l=0, curl_l=FISTS['curl_l'], index_l=FISTS['index_l'], thumb_l=(74, 34))
    ready = moved(RIFLE_LOW, hips=(0, 0, -0.04), item=(0.02, 0.03, 0.04), spine=(-4, 0, 0), head=(-3, 0, 0))
    held = pose(RIFLE_LOW, item=(0.39, 0.12, 1.63), item_turn=(40, -76, 0), elbow_r=(1, -0.3, -0.4), shrug_r=(14, 0), arm_l=(38, 24, 34, 112), wrist_l=(0, 0, 0), spine=(3, 0, 0),
                chest=(7, 0, 2), neck=(2, 0, 0), head=(8, 2, -3), **fist)
    up = moved(held, hips=(0, 0, 0.03), foot_l=(0, 0, 0.05), foot_r=(0, 0, 0.05), foot_turn_l=(-26, 0, 0), foot_turn_r=(-26, 0, 0), toes_l=26, toes_r=26)
    pumped = moved(held, item=(0.01, 0, 0.03), arm_l=(80, -2, -20, -36), shrug_l=(14, 0), hips=(0, 0, 0.008), chest=(2, 0, -2))
    return keyed((0, RIFLE_LOW), (0.07, ready), (0.24, up), (0.42, held), (0.58, pumped), (0.76, held), (0.92, pumped), (1.12, held), (1.6, RIFLE_LOW))


def sit():
    base = pose(RELAXED, hips=(0, -0.08, -0.4), foot_l=(-0.05, 0.33, 0), foot_r=(0.05, 0.28, 0), spine=(-3, 0, 0), chest=(-2, 0, 0), head=(2, 0, 0),
                reach_l=1, reach_r=1, place_l=(-0.13, 0.3, 1.04), place_r=(0.13, 0.3, 1.04), place_turn_l=(-14, -8, 82), place_turn_r=(-14, 8, -82), **LOOSE)
    return breathing(base, 3.2, 0.8)


def clips(skeleton):
    solver = Solver(skeleton)

    def clip(name, length, at, marks=None, **more):
        return Clip(solver, name, length, at, marks, **more)
    result = [clip('Idle', 3.0, breathing(RELAXED), rate=15)]
    for name, base in (('Pistol', PISTOL), ('Rifle', RIFLE), ('Heavy', HEAVY), ('Knife', KNIFE), ('Grenade', GRENADE)):
        result.append(clip('Idle' + name, 3.0, breathing(base), rate=15))
    result.append(clip('RestRifle', 4.0, breathing(RIFLE_LOW, 4.0, 1.2), rate=15))
    result += moves(solver)
    up, tuck = jump()
    down, falling = fall(tuck)
    trunk = ('Spine', 'Chest')
    pouch = (-0.12, 0.2, 1.1)
    result += [
        clip('Jump', 0.42, up), clip('Fall', 0.9, down), clip('Land', 0.42, land(falling)),
        clip('AimUp', 0, still(aim(45)), only=trunk), clip('AimDown', 0, still(aim(-45)), only=trunk),
        clip('AimSteepUp', 0, still(aim(80)), only=trunk), clip('AimSteepDown', 0, still(aim(-80)), only=trunk),
        clip('Shoot', *actions.shoot(RIFLE)), clip('ShootPistol', *actions.shoot(PISTOL, 0.03, 8, 0.28)),
        clip('ShootHeavy', *actions.shoot(HEAVY, 0.06, 3, 0.5, 4)),
        clip('Reload', *actions.reload(RIFLE, (0, 0.12, -0.12), pouch, (0.0, 0.06, 0.085))),
        clip('ReloadPistol', *actions.reload(PISTOL, (0, 0.0, -0.1), pouch, (0, -0.01, 0.07), tilt=(18, 4, -16), shift=(0, -0.1, -0.02), length=1.7)),
        clip('Throw', *actions.throw(GRENADE, (0.3, -0.1, 1.6), (0.16, 0.46, 1.62), (-0.06, 0.42, 1.2))),
        clip('Stab', *actions.stab(KNIFE, (0.24, 0.16, 1.26), (0.07, 0.5, 1.36))),
        *falls(solver), clip('Victory', 1.6, victory()), clip('Sit', 3.2, sit(), rate=15)]
    return result


# What changes as the eye goes behind the sight, seen from ahead: the item comes up and the cheek down to it.
SIGHTS = {
    'Pistol': (PISTOL, 8, dict(item=(-0.012, -0.02, 0.15), neck=(-3, 0, 2), head=(-5, 0, 4), shrug_l=(3, 0), shrug_r=(4, 0))),
    'Rifle': (RIFLE, 22, dict(item=(-0.045, -0.01, 0.12), neck=(-5, 0, 7), head=(-7, 0, 12), shrug_r=(6, 0), elbow_r=(0.2, 0, 0.5))),
    'Heavy': (HEAVY, 26, dict(item=(-0.06, 0.12, 0.2), neck=(-4, 0, 6), head=(-6, 0, 9), shrug_r=(6, 0), elbow_r=(0.1, 0.3, -0.3)))}


def beyond(skeleton, name, base, reached, joints):
    """Only how far these joints turn further than in the base, so it lies over whatever they do."""
    solver = Solver(skeleton)
    ready, _, _ = solver.solve(base)
    clip = Clip(solver, name, 0, still(reached), only=joints)
    clip.rotations = {joint: [turn @ ready[joint].T @ skeleton.turns[joint] for turn in turns] for joint, turns in clip.rotations.items()}
    return clip


def sight_clips(skeleton):
    """They lie over shots and reloads too."""
    joints = ('Neck', 'Head', *(side + part for side in ('Right', 'Left') for part in ARM))
    return [beyond(skeleton, 'Sight' + kind, base, moved(base, **change | dict(item=rot_z(yaw) @ change['item'])), joints) for kind, (base, yaw, change) in SIGHTS.items()]


def bowed(skeleton):
    """The head of one who lost, however he stands."""
    return beyond(skeleton, 'Bowed', RELAXED, moved(RELAXED, chest=(-4, 0, 0), neck=(-9, 0, 0), head=(-14, 0, 3)), ('Chest', 'Neck', 'Head'))


def pair_clips(skeleton):
    """With a pistol in each hand."""
    solver = Solver(skeleton)
    base = mirrored(pose(RELAXED, **STANCE, **GRIP, item=(0.14, 0.46, 1.35), item_turn=(6, 3, -6), spine=(-4, 0, 0), chest=(-3, 0, 0), neck=(2, 0, 0), head=(3, 0, 0),
                         elbow_r=(0.8, -0.1, -0.9), shrug_r=(2, 10)))
    tipped = moved(base, item=(0, -0.1, 0.02), item_turn=(34, 10, -20))
    low = moved(base, item=(0.08, -0.3, -0.32), item_turn=(-30, 0, -10))
    up = moved(base, item=(0, -0.06, 0.03), item_turn=(20, 8, -10))
    reload = keyed((0, base), (0.24, tipped), (0.4, tipped), (0.66, low), (1.05, low), (1.32, up), (1.42, moved(up, item_turn=(-12, 0, 0))), (1.7, base))
    result = [Clip(solver, 'IdlePair', 3.0, lambda t: mirrored(breathing(base)(t)), rate=15), Clip(solver, 'ReloadPair', 1.7, lambda t: mirrored(reload(t)))]
    for side in ('Right', 'Left'):
        length, at, marks = actions.shoot(base, 0.035, 9, 0.28)
        result.append(Clip(solver, 'ShootPair' + side, length, only(at, side, base), marks))
    return result
