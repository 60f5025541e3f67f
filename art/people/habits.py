"""What people and dogs do while they wait, and how winners rejoice beside each other: each begins and ends as they stand or sit at ease."""
import dog
from actions import moved
from clips import RIFLE_LOW, Clip, breathing, bump, keyed
from pose import Solver, pose


FREE = dict(hold_l=0, arm_l=(-24, 42, 58, 100), wrist_l=(0, 0, 0), curl_l=(40, 44, 30), index_l=(34, 38, 24), thumb_l=(0, 0))
# Two other ways to wait, so that people beside each other differ: the rifle over the shoulder, and down along the leg.
SHOULDERED = pose(RIFLE_LOW, item=(0.2, 0.27, 1.2), item_turn=(112, 0, 0), elbow_r=(0.7, -0.3, -1), hips=(-0.025, 0, -0.012), hips_turn=(0, 3, -2), chest=(3, 4, 0), head=(3, -8, 3), **FREE)
LOWERED = pose(RIFLE_LOW, item=(0.33, 0.1, 0.92), item_turn=(-62, -8, 0), elbow_r=(0.8, -0.8, 0), hips=(0.025, 0, -0.01), hips_turn=(0, -4, 2), chest=(3, -3, 0), head=(2, 10, -3), shrug_l=(0, 0), **FREE)


def look_around():
    """Shifts his weight and looks to both sides."""
    left = moved(RIFLE_LOW, hips=(-0.028, 0, -0.006), hips_turn=(0, 4, -2), chest=(0, 7, 0), neck=(0, 12, 0), head=(2, 26, -4))
    right = moved(RIFLE_LOW, hips=(0.022, 0, -0.004), hips_turn=(0, -3, 2), chest=(0, -6, 0), neck=(0, -12, 0), head=(3, -28, 4))
    return keyed((0, RIFLE_LOW), (0.7, left), (1.7, moved(left, head=(-3, 5, 0))), (2.6, right), (3.5, moved(right, head=(2, -3, 0))), (4.4, RIFLE_LOW))


def check_rifle():
    """Lifts the rifle, tips it and looks it over."""
    up = moved(RIFLE_LOW, item=(-0.05, 0.05, 0.14), item_turn=(30, 2, -8), chest=(-2, 0, 0), neck=(-8, 4, 0), head=(-14, 8, 4))
    tipped = moved(up, item=(0.0, 0.01, 0.02), item_turn=(4, -4, 34), head=(-3, -6, 4))
    return keyed((0, RIFLE_LOW), (0.7, up), (1.2, up), (1.7, tipped), (2.6, tipped), (3.1, up), (3.9, RIFLE_LOW))


def loosen_up():
    """Rolls shoulders and neck."""
    high = moved(RIFLE_LOW, item=(-0.04, -0.01, 0.05), shrug_l=(13, -6), shrug_r=(13, -6), chest=(5, 0, 0), head=(-4, 0, 9), neck=(-3, 0, 8))
    back = moved(RIFLE_LOW, item=(-0.03, -0.01, 0.03), shrug_l=(4, -14), shrug_r=(4, -14), chest=(8, 0, 0), spine=(2, 0, 0), head=(12, 0, -2), neck=(4, 0, -4))
    side = moved(RIFLE_LOW, chest=(1, 0, 0), head=(-2, 0, -14), neck=(-3, 0, -10))
    return keyed((0, RIFLE_LOW), (0.6, high), (1.2, back), (1.9, side), (2.6, moved(RIFLE_LOW, head=(-8, 0, 3))), (3.2, RIFLE_LOW))


def wave():
    """Joy with the rifle over the shoulder: the free hand greets whoever watches."""
    up = moved(SHOULDERED, arm_l=(142, -30, -44, -52), curl_l=(-34, -36, -26), index_l=(-30, -32, -20), shrug_l=(12, 0), hips=(0.02, 0, 0.008), chest=(5, 0, 3), head=(5, 4, -3))
    aside = moved(up, arm_l=(0, 30, 0, 34), chest=(0, 0, -3))
    return keyed((0, SHOULDERED), (0.3, up), (0.5, aside), (0.72, up), (0.94, aside), (1.16, up), (1.7, SHOULDERED))


def thrust():
    """Joy with the rifle in one hand: it goes up as high as the arm reaches, twice."""
    ready = moved(LOWERED, hips=(0, 0, -0.04), spine=(-5, 0, 0), head=(-3, 0, 0))
    up = pose(LOWERED, item=(0.27, 0.14, 1.88), item_turn=(2, 78, 0), elbow_r=(1, -0.2, 0), shrug_r=(16, 0), hips=(0, 0, 0.012), chest=(9, 0, 3), head=(12, -4, -3))
    low = moved(up, item=(0.02, 0.02, -0.07), shrug_r=(-6, 0), hips=(0, 0, -0.02))
    return keyed((0, LOWERED), (0.1, ready), (0.36, up), (0.6, low), (0.82, up), (1.1, up), (1.7, LOWERED))


def human(skeleton):
    solver = Solver(skeleton)
    return [Clip(solver, name, length, lambda t, at=at: breathing(at(t), 4.0, 1.2)(t), rate=20)
            for name, length, at in (('RestShouldered', 4.0, lambda t: SHOULDERED), ('RestLowered', 4.0, lambda t: LOWERED), ('RestLook', 4.4, look_around()), ('RestCheck', 3.9, check_rifle()), ('RestLoosen', 3.2, loosen_up()),
                                     ('VictoryWave', 1.7, wave()), ('VictoryThrust', 1.7, thrust()))]


def dog_clips(skeleton):
    solver, sits = dog.DogSolver(skeleton), dog.SITTING
    listen = keyed((0, sits), (0.3, moved(sits, jaw=-9, ears=(-18, -18), head=(4, 10, 24), neck=(4, 6, 0))), (1.2, moved(sits, jaw=-9, ears=(-18, -10), head=(4, 12, 26), neck=(4, 6, 0))),
                   (1.6, moved(sits, jaw=-9, ears=(-18, -18), head=(4, -10, -24), neck=(4, -6, 0))), (2.6, moved(sits, jaw=-8, ears=(-10, -18), head=(4, -12, -26), neck=(4, -6, 0))), (3.1, sits))
    yawn = keyed((0, sits), (0.5, moved(sits, jaw=2, ears=(10, 10), head=(6, 0, 0))), (1.1, moved(sits, jaw=32, ears=(30, 30), head=(22, 0, 6), neck=(8, 0, 0), chest=(3, 0, 0))),
                 (1.8, moved(sits, jaw=36, ears=(34, 34), head=(25, 0, 8), neck=(9, 0, 0), chest=(4, 0, 0))), (2.1, moved(sits, jaw=-9, head=(4, 0, 0))), (2.7, sits))
    up = moved(sits, hips=(-0.012, 0, 0), chest=(2, 0, -3), head=(4, -8, 8), fr=(0.02, 0.17, 0.20), fr_turn=(24,))
    paw = keyed((0, sits), (0.45, up), (0.8, moved(up, fr=(0, 0.01, -0.05))), (1.1, up), (1.4, moved(up, fr=(0, 0.01, -0.05))), (1.8, up), (2.3, sits))
    return [Clip(solver, name, length, lambda t, at=at: dog.wag(at(t), t, speed, 20) if speed else moved(at(t), tail=(0, 8 * bump(t / length), 0)), rate=20)
            for name, length, at, speed in (('SitListen', 3.1, listen, 0), ('SitYawn', 2.7, yawn, 0), ('SitPaw', 2.3, paw, 3))]
