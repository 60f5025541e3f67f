"""Where cloth lies on its picture.

A garment is one material, and all its colours come from one picture: `fabrics.py` paints the regions that are laid out here.
Places on cloth are (across, along) in metres, so patterns keep their size on every cut.
"""
import numpy as np
from rig import HUMAN

WIDE = 512
ARM = HUMAN['arm_angle']
SHOULDER = np.array([HUMAN['shoulder'][0], -0.01, HUMAN['shoulder'][1]])
ALONG, ABOVE = np.array([np.cos(ARM), 0, -np.sin(ARM)]), np.array([np.sin(ARM), 0, np.cos(ARM)])


class Region:
    """A rectangle of the picture (left, top, width, height in pixels) and the cloth it shows, from low to high."""

    tall = WIDE

    def __init__(self, rectangle, low, high, place, holds=lambda p: np.ones(len(p), bool)):
        self.rectangle, self.low, self.high, self.place, self.holds = rectangle, np.array(low), np.array(high), place, holds
        self.wraps = rectangle[2] == WIDE

    def uv(self, points):
        left, top, width, height = self.rectangle
        share = (np.stack(self.place(points), 1) - self.low) / (self.high - self.low)
        return np.stack([left + share[:, 0] * width, top + (1 - share[:, 1]) * height], 1) / [WIDE, self.tall]

    def cloth(self, x, y):
        """What lies at these pixels."""
        left, top, width, height = self.rectangle
        share = np.stack([(x - left) / width, 1 - (y - top) / height], -1)
        place = self.low + share * (self.high - self.low)
        return place[..., 0], place[..., 1]


def around_trunk(p):
    return np.arctan2(p[:, 0], p[:, 1] + 0.005) * 0.165, p[:, 2]


def around_arm(p):
    q = np.abs(p) * [1, 0, 0] + p * [0, 1, 1] - SHOULDER
    return np.arctan2(q[:, 1], q @ ABOVE) * 0.06, q @ ALONG


def around_leg(p):
    return np.arctan2(np.abs(p[:, 0]) - 0.105, p[:, 1] + 0.005) * 0.09, p[:, 2]


def from_front(p):
    return p[:, 0], p[:, 2]


def on_arm(p):
    q = np.abs(p) * [1, 0, 0] + p * [0, 1, 1] - SHOULDER
    return (q @ ALONG > 0.035) & (np.hypot(q @ ABOVE, q[:, 1]) < 0.105)


def turn(radius):
    return np.pi * radius


def swatches(left, top, *names, size=56):
    """Small fields of one colour in a row, for a garment's further parts."""
    return {name: Region((left + i * size + 12, top + 12, size - 24, size - 24), (-1, -1), (1, 1), lambda p: (np.zeros(len(p)), np.zeros(len(p))))
            for i, name in enumerate(names)}


SHIRT = {
    'Sleeve': Region((0, 408, WIDE, 300), (-turn(0.06), -0.06), (turn(0.06), 0.50), around_arm, on_arm),
    'Trunk': Region((0, 12, WIDE, 380), (-turn(0.165), 0.84), (turn(0.165), 1.56), around_trunk),
    'Vest': Region((12, 728, 270, 284), (-0.19, 1.04), (0.19, 1.50), from_front),
    **swatches(294, 720, 'Pouches', 'Collar', 'Belt'), **swatches(294, 790, 'Cuffs', 'Bands', 'Hood'), **swatches(294, 860, 'Cords', 'Strap')}
# A sleeve fills half of the screen of who wears it.
for region in SHIRT.values():
    region.tall = 1024
PANTS = {
    'Leg': Region((0, 8, WIDE, 380), (-turn(0.09), 0.06), (turn(0.09), 1.04), around_leg),
    **swatches(0, 400, 'Pocket', 'Knee', 'Belt', 'Cuffs', 'Pouch')}
# The height in the hand at which a glove's palm ends and its back begins.
SEAM = 0.004
GLOVES = {
    'Palm': Region((262, 8, 242, 240), (-0.08, -0.08), (0.21, 0.11), lambda p: (p[:, 0], p[:, 1]), lambda p: p[:, 2] > SEAM),
    'Back': Region((8, 8, 242, 240), (-0.08, -0.08), (0.21, 0.11), lambda p: (p[:, 0], p[:, 1])),
    **swatches(0, 264, 'Cuff', 'Plate')}
GLASSES = swatches(0, 0, 'Frame', 'Lens', 'Strap')
MASK = {
    'Front': Region((8, 8, 496, 400), (-0.155, 1.42), (0.155, 1.92), from_front),
    **swatches(0, 420, 'Strap', 'Extra')}


def lay(piece, regions, *names):
    """Cuts the piece where its cloth does, so that each triangle lies within the first of the regions that holds it."""
    chosen = [regions[n] for n in names]
    middle = piece.points[piece.triangles].mean(1)
    region = np.full(len(middle), len(chosen) - 1)
    for i in reversed(range(len(chosen))):
        region[chosen[i].holds(middle)] = i
    places = np.stack([r.uv(piece.points) for r in chosen])
    uv = places[region[:, None], piece.triangles]
    # Across a seam the picture goes on beyond its edge.
    across = uv[:, :, 0]
    wraps = np.array([r.wraps for r in chosen])[region]
    across[wraps] += (across[wraps].max(1, keepdims=True) - across[wraps]) > 0.5
    corners = np.concatenate([piece.triangles[:, :, None], np.round(uv * 8192)], 2).reshape(-1, 3).astype(int)
    kept, triangles = np.unique(corners, axis=0, return_inverse=True)
    old = kept[:, 0]
    piece.points, piece.normals, piece.colors = piece.points[old], piece.normals[old], piece.colors[old]
    piece.uv, piece.triangles = kept[:, 1:] / 8192, triangles.reshape(-1, 3)
    return piece
