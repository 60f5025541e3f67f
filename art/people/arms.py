"""First-person arms. Their origin is the player's eye, their joints are the human's from the chest on."""
import numpy as np
import actions
import cloth
import clothes
import figure
import hands
import human
import near_hands
import near_reload
import sdf
from actions import mirrored, moved, only
from clips import Clip, breathing, keyed
from mesh import bind, shade, sheet, wrapped
from pose import Solver, pose
from rig import HUMAN, biped

# Where the shoulders stand behind the eye; further forward than on the body, so that
# hands and forearms are seen behind a long gun.
EYE = np.array([0, -0.13, 1.655])


# Where an item lies in the hand: deeper than in the bodies' thicker ones, so that the fingers reach around it.
HELD = (0.079, 0.006, 0.027)

# The creases of the sleeve, which the guard pushed up: their places along the arm, how far they slant, and towards which side, in degrees.
CREASES = ((0.085, 0.006, 0), (0.135, 0.016, 150), (0.178, 0.014, 330), (0.210, 0.015, 140), (0.250, 0.013, 320), (0.278, 0.003, 0))
# From one crease to the next: the share of the way, metres above the plain sleeve, and how bright the cloth is.
FOLD = ((0, -0.0020, 0.45), (0.08, 0.0010, 0.80), (0.26, 0.0044, 1), (0.50, 0.0048, 1), (0.92, 0.0008, 0.85))


def folded_sleeve():
    """Its edges run along the folds, so that these stay crisp on few triangles."""
    turns = np.radians(np.arange(21) * 18)
    creases = [at + slant * np.cos(turns - np.radians(side)) for at, slant, side in CREASES]
    rows = [(0 * turns + at, 0, 1) for at in (-0.03, 0.03)]
    rows += [(a + (b - a) * share, high, light) for a, b in zip(creases, creases[1:]) for share, high, light in FOLD]
    rows += [(0 * turns + at, high, 1) for at, high in ((0.285, 0), (0.34, 0), (0.40, 0), (0.455, 0), (0.462, -0.004), (0.462, -0.02))]
    start = figure.along_arm(0)
    along, up = figure.along_arm(1) - start, figure.along_arm(0, 0, 1) - start
    out = np.outer(np.cos(turns), (0, 1, 0)) + np.outer(np.sin(turns), up)
    points = [wrapped(figure.sleeve(0.49), start + np.outer(places, along), out, high) for places, high, _ in rows]
    lights = [0 * turns + light for _, _, light in rows]
    return cloth.lay(sheet(np.stack(points), 'Shirt', np.stack(lights)), cloth.SHIRT, 'Sleeve')


def sleeve_pieces():
    """Sleeves with a turned-up cuff, open to nobody: the shoulder end is never seen."""
    right = folded_sleeve()
    bones = ('RightShoulder', 'RightUpperArm', 'RightLowerArm')
    return [(right, bones), (right.mirrored(), tuple(b.replace('Right', 'Left') for b in bones)),
            *clothes.bands(0.450, 0.019, 0.0075, 900, 'Cuffs', 0.003), *clothes.bands(0.418, 0.005, 0.0045, 260, 'Bands', 0.003), *bracer()]


def hexagonal(at, half, wide, inner, region):
    """A six-sided ring around the right forearm: its middle and half its length along the arm, and metres from the arm's
    middle to a flat side and to where its ends slope down."""
    # The sleeve hangs a little behind the arm's joints.
    start = figure.along_arm(0, -0.0032)
    along, up = figure.along_arm(1, -0.0032) - start, figure.along_arm(0, -0.0032, 1) - start
    turns = np.radians(np.arange(6) * 60)
    corners = np.outer(np.cos(turns), (0, 1, 0)) + np.outer(np.sin(turns), up)
    # Each corner is cut off a little, so that it catches the light.
    around = np.stack([0.92 * corners + 0.08 * np.roll(corners, n, 0) for n in (1, -1)], 1).reshape(12, 3)
    around = np.concatenate([around, around[:1]]) / np.cos(np.pi / 6)
    edge, slope = 0.0032, 0.6 * (wide - inner)
    rows = [(-half - slope, inner), (-half, wide - edge), (edge - half, wide), (half - edge, wide), (half, wide - edge), (half + slope, inner)]
    # The arm grows thinner towards the hand.
    points = np.stack([start + along * (at + t) + around * (r - 0.037 * (at + t - 0.335)) for t, r in rows])
    return cloth.lay(sheet(points, 'Shirt'), cloth.SHIRT, region)


def bracer():
    """A guard around the forearm, six-sided as the game's sign: the sleeve fills more of the picture than anything else."""
    pieces = []
    for row in ((0.338, 0.050, 0.0640, 0.034, 'Pouches'), (0.3165, 0.0185, 0.0677, 0.0625, 'Collar'), (0.3605, 0.0185, 0.0677, 0.0625, 'Collar'),
                (0.3385, 0.0036, 0.0667, 0.0625, 'Bands')):
        right = hexagonal(*row)
        pieces += [(right, 'RightLowerArm'), (right.mirrored(), 'LeftLowerArm')]
    return pieces


def build():
    s = biped(HUMAN | dict(hand=0.98))
    for side, hand in s.hands.items():
        s.positions['Item' + side] = hand.point(*HELD)
    lines = human.segments(s)
    objects = {
        'Sleeves': [bind(piece, s, lines, bones, 0.014) for piece, bones in sleeve_pieces()],
        'Hands': human.bind_hands(hands.both_hands(s, near_hands.skin_hand), s, lines),
        'Gloves': human.bind_hands(hands.both_hands(s, near_hands.glove_hand), s, lines)}
    part = s.part('Chest', EYE)
    number = np.array([part.names.index(n) if n in part else 0 for n in s.names])
    for pieces in objects.values():
        shade(pieces, sdf.mirror(sdf.union(figure.sleeve(), hand_in_place(s))), 0.85, floor=False)
        for piece in pieces:
            piece.points = piece.points - EYE
            piece.joints = np.where(piece.weights > 0, number[piece.joints], 0)
    return part, objects


def hand_in_place(s):
    hand = s.hands['Right']
    shape = near_hands.hand_shape()
    axes = np.stack([hand.f, hand.t, hand.p], 1)
    return lambda p: shape((p - hand.wrist) @ axes / hand.scale) * hand.scale


GRIP = dict(shrug_l=(0, 26), shrug_r=(0, 8), hold_r=1, curl_r=(62, 76, 54), index_r=(28, 42, 26), thumb_r=(75, 0), elbow_r=(0.9, -0.3, -0.9), elbow_l=(0.6, -0.1, -1))
SUPPORT = dict(hold_l=1, curl_l=(42, 50, 34), index_l=(36, 46, 30), thumb_l=(90, 10))
# The forearm comes up from below the gun, or its sleeve would lie across the lower third of the picture.
UPRIGHT = dict(shrug_l=(0, 60), elbow_l=(0.25, -0.1, -1))

# Below the picture: a hand without a task isn't shown.
AWAY = dict(hold_l=0, reach_l=1, place_l=(-0.2, 0.16, -0.5), place_turn_l=(-20, -20, 10))

IDLE = {
    'Pistol': pose(**GRIP, **AWAY, item=(0.1, 0.43, -0.15), item_turn=(2, 7, -4)),
    'Rifle': pose(**(GRIP | UPRIGHT), **SUPPORT, item=(0.12, 0.4, -0.185), item_turn=(1, 3, -2), grip_l=(0, 0.275, 0.042), grip_turn_l=(9, -50, -84)),
    'Heavy': pose(**GRIP, **(SUPPORT | dict(thumb_l=(58, 24))), item=(0.17, 0.38, -0.225), item_turn=(2, 4, -3), grip_l=(-0.05, 0.228, -0.016), grip_turn_l=(8, -24, -6)),
    'Knife': pose(**GRIP, **AWAY, item=(0.15, 0.45, -0.165), item_turn=(34, 30, -12), grip_turn_r=(-34, 0, 0)),
    'Grenade': pose(**GRIP, **AWAY, item=(0.14, 0.45, -0.165), item_turn=(20, 14, 6))}

# The grip stands on the eye's own line; the game lifts the arms until the item's sight meets it.
AIM = {'Pistol': dict(item=(0, 0.52, -0.095), item_turn=(0, 0, 0)), 'Rifle': dict(item=(0, 0.33, -0.148), item_turn=(0, 0, 0)),
       'Heavy': dict(item=(0, 0.4, -0.207), item_turn=(0, 0, 0))}
POUCH = (-0.12, 0.26, -0.50)


def steady(base, size):
    """Breathes quietly over the sights: the gun as little as the shoulders."""
    breath = breathing(base, 3.2, size)

    def at(t):
        q = breath(t)
        return pose(q, item=base['item'] + (q['item'] - base['item']) * size)
    return at


def draw(base, length):
    below = moved(base, item=(0.06, -0.1, -0.3), item_turn=(-48, 14, 24))
    if base['reach_l'][0] > 0:
        below = moved(below, place_l=(-0.04, -0.08, -0.25))
    over = moved(base, item=(-0.004, 0.008, 0.012), item_turn=(4, -1, -3))
    return length, keyed((0, below), (length * 0.62, over), (length, base)), {'Ready': length * 0.7}


def inspect(base, kind):
    """Shows one side, then the other."""
    length = 3.0
    if kind == 'Knife':
        first, second = dict(item=(0.06, 0.44, -0.1), item_turn=(62, 40, 60)), dict(item=(0.05, 0.45, -0.09), item_turn=(66, 20, -44))
    elif kind == 'Grenade':
        first, second = dict(item=(0.05, 0.42, -0.08), item_turn=(24, 40, 20)), dict(item=(0.07, 0.42, -0.07), item_turn=(30, -30, -24))
    else:
        first, second = dict(item=(0.12, 0.4, -0.15), item_turn=(22, 52, 22)), dict(item=(0.0, 0.4, -0.15), item_turn=(24, -34, -38))
    aside = AWAY | {part: GRIP[part] for part in UPRIGHT}
    a, b = pose(base, **first), pose(base, **second, **aside)
    if kind in SUPPORTED:
        a = pose(a, **aside)
    drift = dict(item=(0.004, 0.004, 0.006), item_turn=(3, 4, 3))
    return length, keyed((0, base), (0.5, a), (1.15, moved(a, **drift)), (1.6, b), (2.4, moved(b, **drift)), (length, base)), {'InspectComplete': length - 0.05}


SUPPORTED = ('Pistol', 'Rifle', 'Heavy')


def pump(base, aims):
    """The shot of a pump gun: the left hand draws the pump back and pushes it home."""
    back, rise, lift = (0.03, 0.6, 0) if aims else (0.045, 4, 0.011)
    kicked = moved(base, item=(0, -back, lift), item_turn=(rise, 0, rise * 0.4))
    drawn = moved(base, item=(0, -0.012, -0.004), item_turn=(rise * 0.5, 0, -3), grip_l=(0, -0.07, 0))
    home = moved(base, item=(0, 0.006, 0), item_turn=(-0.6, 0, 1))
    return 0.42, keyed((0, base), (0.035, kicked), (0.1, moved(base, item_turn=(rise * 0.6, 0, 0))), (0.19, drawn), (0.2, drawn), (0.3, home), (0.42, base)), {'Use': 0.0}


def shells(base):
    """One round after the other: from the pouch into the gun's belly."""
    held = moved(base, item=(-0.02, 0.0, 0), item_turn=(3, 18, -34))
    pinch = dict(curl_l=(44, 52, 34), index_l=(30, 40, 24), thumb_l=(30, 22))
    pouch = pose(held, hold_l=0, reach_l=1, place_l=(-0.11, 0.28, -0.46), place_turn_l=(10, -25, 20), **pinch)
    below = pose(held, grip_l=(-0.02, 0.0, -0.055), grip_turn_l=(24, -30, -40), **pinch)
    pushed = pose(moved(held, item=(0, 0.004, 0.008), item_turn=(2, 0, 2)), grip_l=(-0.01, 0.045, -0.015), grip_turn_l=(24, -30, -40), **pinch)
    return 0.6, keyed((0, pouch), (0.1, pouch), (0.3, below), (0.42, pushed), (0.47, pushed), (0.6, pouch), loop=True)


def pair(add, item, aimed):
    """Two pistols. item, aimed: how the right hand holds its own."""
    base, over = mirrored(pose(**GRIP, **item)), mirrored(pose(**GRIP, **aimed))

    def both(length, at, marks=None):
        return length, lambda t: mirrored(at(t)), marks
    below = moved(base, item=(0.04, -0.12, -0.3), item_turn=(-50, -16, 24))
    add('PairDraw', *both(0.5, keyed((0, below), (0.32, moved(base, item=(0, 0.008, 0.014), item_turn=(5, 0, -3))), (0.5, base)), {'Ready': 0.35}))
    add('PairIdle', *both(3.2, breathing(base, 3.2, 0.9)), rate=15)
    add('PairAim', *both(3.2, steady(over, 0.2)), rate=15)
    for side in ('Right', 'Left'):
        for name, start, rise in (('PairShoot', base, 11), ('PairAimShoot', over, 6)):
            length, at, marks = actions.shoot(start, 0.035, rise, 0.26, 0)
            add(name + side, length, only(at, side, start), marks)
    # Both magazines drop, the grips go down to the belt for new ones while the barrels stay in the picture, and both slides close on the way up.
    tipped = moved(base, item=(-0.01, -0.04, 0), item_turn=(20, 8, -24))
    shaken = moved(tipped, item=(0, 0, -0.02), item_turn=(-8, 0, 0))
    low = moved(base, item=(-0.015, -0.03, -0.085), item_turn=(50, 4, -14))
    up = moved(base, item=(-0.01, -0.03, 0.01), item_turn=(20, 10, -14))
    snap = moved(up, item=(0, 0.012, -0.015), item_turn=(-14, 0, 0))
    add('PairReload', *both(1.7, keyed((0, base), (0.24, tipped), (0.32, shaken), (0.4, tipped), (0.66, low), (1.05, low), (1.32, up), (1.42, snap), (1.7, base)),
                            {'ShutterOn': 0.15, 'DetachClip': 0.32, 'AttachClip': 1.05, 'ShutterOff': 1.42}))
    cross = moved(base, item=(-0.05, -0.05, 0.05), item_turn=(18, 46, 30))
    turned = moved(base, item=(-0.02, -0.06, 0.06), item_turn=(30, -30, -40))
    add('PairInspect', *both(3.0, keyed((0, base), (0.5, cross), (1.2, moved(cross, item_turn=(3, 5, 3))), (1.6, turned), (2.4, moved(turned, item_turn=(4, -4, 2))), (3.0, base)),
                             {'InspectComplete': 2.95}), rate=20)


def clips(skeleton):
    solver = Solver(skeleton)
    result = []

    def add(name, length, at, marks=None, **more):
        result.append(Clip(solver, name, length, at, marks, **more))
    for kind, base in IDLE.items():
        add(kind + 'Draw', *draw(base, {'Heavy': 0.75, 'Rifle': 0.6}.get(kind, 0.45)))
        add(kind + 'Idle', 3.2, breathing(base, 3.2, 0.7), rate=15)
        add(kind + 'Inspect', *inspect(base, kind), rate=20)
        if kind in AIM:
            aimed = pose(base, **AIM[kind])
            back, rise, length = {'Pistol': (0.03, 9, 0.28), 'Rifle': (0.035, 2.2, 0.2), 'Heavy': (0.07, 4, 0.5)}[kind]
            add(kind + 'Aim', 3.2, steady(aimed, 0.15), rate=15)
            add(kind + 'Shoot', *actions.shoot(base, back, rise, length, 0))
            # Straight back: who looks over the sight keeps his foe in it.
            add(kind + 'AimShoot', *actions.shoot(aimed, back * 0.7, rise * 0.1, length, 0, lift=0))
    # Muzzles stay low: whoever reloads wants to see who comes.
    add('RifleReload', *near_reload.reload(IDLE['Rifle'], dict(item=(0.165, 0.42, -0.13), item_turn=(3, -8, 30)), (0, 0.115, -0.075), (0, 0.02, -0.16),
                                           (-0.03, 0.1, 0.035, 4, -28, 26), dict(item=(0.135, 0.4, -0.175), item_turn=(1, 3, -16))))
    add('PistolReload', *near_reload.reload(IDLE['Pistol'], dict(item=(0.12, 0.44, -0.1), item_turn=(14, -6, 24)), (0, -0.025, -0.1), (0, -0.02, -0.14),
                                            (-0.012, 0.02, 0.055, 4, -28, 26), dict(item=(0.12, 0.42, -0.17), item_turn=(4, -2, -10)), length=1.7, weight=0.7))
    # All six at once into the drum, and a flick of the hand shuts it.
    add('DrumReload', *actions.reload(IDLE['Pistol'], (-0.045, -0.03, 0.07), POUCH, (-0.045, 0.04, 0.06), tilt=(0, -8, -34), shift=(0.05, 0.02, -0.01), length=1.7,
                                      magazine_turn=(20, -30, 10), bolt_turn=(10, -60, 0), look=0))
    add('HeavyReload', *near_reload.reload(IDLE['Heavy'], dict(item=(0.2, 0.42, -0.145), item_turn=(2, -8, 26)), (0, 0.085, -0.08), (-0.05, 0.02, -0.13),
                                           (-0.06, 0.14, 0.06, 4, -28, 26), dict(item=(0.18, 0.38, -0.2), item_turn=(0, 4, -14)), length=3.0, weight=1.8))
    add('PumpShoot', *pump(IDLE['Rifle'], False))
    add('PumpAimShoot', *pump(pose(IDLE['Rifle'], **AIM['Rifle']), True))
    add('RifleShells', *shells(IDLE['Rifle']))
    pair(add, dict(item=(0.135, 0.47, -0.165), item_turn=(2, 5, -6)), dict(item=(0.075, 0.5, -0.115), item_turn=(0, 1.5, -8)))
    add('KnifeStab', *actions.stab(IDLE['Knife'], (0.22, 0.34, -0.06), (-0.03, 0.56, -0.11), 0.55, 0, (14, 46, -62)))
    add('GrenadeThrow', *actions.throw(IDLE['Grenade'], (0.23, 0.3, 0.06), (0.16, 0.57, -0.03), (-0.08, 0.5, -0.26), 0.9, 0))
    return result
