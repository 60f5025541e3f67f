"""A hand with four fingers and a thumb, made once in its own frame: x along the fingers, y to the thumb side, z out of the palm."""
import numpy as np
import near_hands
import sdf
from cloth import GLOVES, lay
from mesh import Piece, solid, tube
from near_hands import HIGH, LOW
from rig import FINGER_LENGTHS, INDEX_T, KNUCKLE, THUMB

FINGERS = (  # place along t, length, thickness, how far out the knuckle stands
    (INDEX_T, 0.97, 1.0, 0.0),
    (INDEX_T - 0.0255, 1.06, 1.04, 0.003),
    (INDEX_T - 0.0510, 1.0, 1.0, 0.0),
    (INDEX_T - 0.0755, 0.8, 0.9, -0.006))


def hand_shape():
    """In one piece, with thick fingers."""
    palm = sdf.union(
        sdf.box((0.052, 0.001, 0.002), (0.05, 0.046, 0.0165), 0.0155),
        sdf.ellipsoid((0.038, 0.03, 0.010), (0.036, 0.02, 0.017)),
        sdf.ellipsoid((0.04, -0.03, 0.008), (0.036, 0.016, 0.016)), k=0.012)
    wrist = sdf.chain([(-0.07, 0, 0, 0.033), (0.012, 0, 0, 0.0285)])
    shape = sdf.union(palm, wrist, k=0.022)
    thumb = sdf.chain([(*THUMB[0], 0.0175), (*THUMB[1], 0.0135), (*THUMB[2], 0.0125), (0.1, 0.081, 0.034, 0.0105)], k=0.004)
    shape = sdf.union(shape, thumb, k=0.014)
    fingers = []
    for t, length, width, out in FINGERS:
        x, r = KNUCKLE[0] + out, 0.0112 * width
        points = [(x - 0.012, t, 0.0, r + 0.0012)]
        for i, part in enumerate(FINGER_LENGTHS):
            points.append((x, t, KNUCKLE[2] + 0.0015 * i, r + 0.0005 - 0.0006 * i))
            x += part * length
        points.append((x - 0.008, t, KNUCKLE[2] + 0.004, r - 0.0016))
        fingers.append(sdf.chain(points, k=0.003))
    return sdf.union(shape, sdf.union(*fingers), k=0.007)


def fingers(thick, material):
    """Those that their owner sees, each a limb of its own on few triangles, darker where it faces its neighbours."""
    pieces = []
    for *line, _, tip in (*(near_hands.finger_line(*row) for row in near_hands.FINGERS), [(0.006, 0.016, 0.006, 0.010), *near_hands.THUMB_LINE]):
        run = np.array([*line, tip]) + [0, 0, 0, thick]
        end, r = run[-1, :3], run[-1, 3]
        ahead = sdf.unit(end - run[-2, :3])
        run = np.concatenate([run, [[*(end + ahead * r * 0.6), r * 0.75], [*(end + ahead * r), 0]]])
        out = np.array([0, 0, -1.0]) + ahead * ahead[2]
        pieces.append(tube(run, np.tile(sdf.unit(out), (len(run), 1)), np.full(6, 1.07), material, np.array([1, 0.78, 0.78, 0.95, 0.78, 0.78])))
    return pieces


def both_hands(skeleton, make):
    """make() gives pieces in the hand's frame; returns them on the right and left hand."""
    right = skeleton.hands['Right']
    axes = np.stack([right.f, right.t, right.p], 1)
    pieces = {'Right': [], 'Left': []}
    for piece in make():
        points = piece.points * right.scale @ axes.T + right.wrist
        turned = piece.normals @ axes.T
        # The hand's frame is left-handed, so the winding turns round.
        placed = Piece(points, turned, piece.triangles[:, ::-1].copy(), piece.material, piece.colors, piece.uv)
        pieces['Right'].append(placed)
        pieces['Left'].append(placed.mirrored())
    return pieces


def plain_hand(thick, triangles, material):
    """triangles: of the palm."""
    return [solid(near_hands.palm(thick), LOW, HIGH, 0.0027, triangles, material), *fingers(thick, material)]


def glove_hand(triangles):
    # It ends inside the cuff: below it a bent wrist would push it through.
    palm = sdf.cut(near_hands.palm(0.0030), sdf.plane((-0.014, 0, 0), (1, 0, 0)), k=0.002)
    cuff = sdf.both(sdf.grow(near_hands.palm(), 0.0075), sdf.box((-0.022, 0, 0), (0.016, 0.1, 0.1), 0.003), k=0.004)
    back = sdf.both(sdf.grow(near_hands.palm(), 0.0055), sdf.box((0.042, 0.001, -0.02), (0.027, 0.030, 0.02), 0.007), k=0.003)
    return [*(lay(piece, GLOVES, 'Palm', 'Back') for piece in (solid(palm, LOW, HIGH, 0.0027, triangles, 'Gloves'), *fingers(0.0018, 'Gloves'))),
            lay(solid(cuff, LOW, HIGH, 0.003, 70, 'Gloves'), GLOVES, 'Cuff'),
            lay(solid(back, LOW, HIGH, 0.0022, 130, 'Gloves'), GLOVES, 'Plate')]


def finger_bones(side):
    return [f'{side}{f}{i}' for f in ('Index', 'Fingers') for i in (1, 2, 3)] + [side + 'Thumb1', side + 'Thumb2']
