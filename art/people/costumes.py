"""Whole costumes: bodies that take the place of the human one, on the same skeleton."""
import numpy as np
import hands
from clothes import boots, hips, quilted, to_the_wrist
from figure import LEGS, TOP, TRUNK, along_arm, jacket, legs, ring_on_arm, sleeve, torso
from head import head_pieces, moustache
from human import MATERIALS, bind_hands, segments
from mesh import bind, shade, solid
from rig import HUMAN, biped
from sdf import both, box, chain, cone, cut, ellipsoid, grow, mirror, plane, sphere, union

LOW, HIGH = (-0.66, -0.26, 0.84), (0.66, 0.24, 1.60)
HEAD_LOW, HEAD_HIGH = (-0.36, -0.36, 1.36), (0.36, 0.36, 2.16)
CHEST, HEAD = ('Chest', 'Spine'), ('Head',)


def top(shape, triangles, material, cell=0.0085, symmetric=True):
    return solid(shape, LOW, HIGH, cell, triangles, material, symmetric), TOP


def below(shape, triangles, material, cell=0.008):
    return solid(shape, (-0.28, -0.21, 0.05), (0.28, 0.21, 1.06), cell, triangles, material, True), LEGS


def on_head(shape, triangles, material, cell=0.006, symmetric=True):
    return solid(shape, HEAD_LOW, HEAD_HIGH, cell, triangles, material, symmetric), HEAD


def on_trunk(shape, triangles, material, cell=0.0055, bones=CHEST, symmetric=True):
    return solid(shape, (-0.32, -0.40, 0.82), (0.32, 0.30, 1.60), cell, triangles, material, symmetric), bones


def loose_legs(wide=0.095, low=0.13):
    side = chain([(0.088, -0.002, 0.90, wide), (0.1, 0.002, 0.78, wide + 0.003), (0.108, 0.004, 0.62, wide), (0.112, 0.004, 0.46, wide - 0.004),
                  (0.115, -0.012, 0.30, wide - 0.004), (0.116, -0.02, 0.14, wide - 0.002)], k=0.03)
    return both(union(hips(), mirror(side), k=0.03), plane((0, 0, low), (0, 0, -1)), k=0.012)


def disc(c, radius, half, soft=0.004, lean=(0, 0)):
    """Lies flat; lean: how far it rises to the right and ahead."""
    c = np.asarray(c, float)

    def f(p):
        q = p - c
        high = q[:, 2] - q[:, 0] * lean[0] - q[:, 1] * lean[1]
        d = np.stack([np.hypot(q[:, 0], q[:, 1]) - radius + soft, np.abs(high) - half + soft], 1)
        return np.linalg.norm(np.maximum(d, 0), axis=1) + np.minimum(d.max(1), 0) - soft
    return f


def port(c, toward, radius, half):
    """A short cylinder that looks some way."""
    c, n = np.asarray(c, float), np.asarray(toward, float) / np.linalg.norm(toward)

    def f(p):
        q = p - c
        along = q @ n
        d = np.stack([np.linalg.norm(q - along[:, None] * n, axis=1) - radius + 0.004, np.abs(along) - half + 0.004], 1)
        return np.linalg.norm(np.maximum(d, 0), axis=1) + np.minimum(d.max(1), 0) - 0.004
    return f


def bracelet(distance, half, thick):
    return mirror(both(grow(sleeve(), thick), ring_on_arm(distance, half, 0.13), k=0.006))


def girdle(z, half, thick):
    return both(grow(torso(), thick), box((0, 0, z), (0.4, 0.4, half), 0.005), k=0.005)


def hexagon(c, radius, half):
    """Stands upright and looks ahead."""
    c = np.asarray(c, float)

    def f(p):
        x, y, z = np.abs(p - c).T
        return np.maximum(np.maximum(x, x * 0.5 + z * 0.866) - radius, y - half)
    return f


def straw(places, size, seed=2):
    """Stalks that stick out: (place, direction) each."""
    random = np.random.default_rng(seed)
    stalks = []
    for place, way in places:
        place, way = np.asarray(place, float), np.asarray(way, float)
        way = way / np.linalg.norm(way) + random.uniform(-0.28, 0.28, 3)
        stalks.append(cone(place, place + way * size * random.uniform(0.75, 1.25), 0.011, 0.003))
    return union(*stalks, k=0.003)


def beekeeper():
    """A white suit, and a net below a wide hat."""
    suit = to_the_wrist(grow(jacket(), 0.011))
    veil = [(1.475, 0.172), (1.60, 0.172), (1.70, 0.164), (1.785, 0.15)]
    net = both(chain([(0, -0.005, z, r) for z, r in veil], k=0.02), plane((0, 0, 1.47), (0, 0, -1)), plane((0, 0, 1.79), (0, 0, 1)), k=0.008)
    round_ = np.linspace(0, 2 * np.pi, 25)
    frame = union(*[chain([(r * np.sin(a), -0.005 + r * np.cos(a), z, 0.0075) for a in round_], k=0) for z, r in ((1.478, 0.171), (1.60, 0.172), (1.70, 0.164))],
                  *[chain([(r * np.sin(a), -0.005 + r * np.cos(a), z, 0.006) for z, r in veil], k=0) for a in np.radians((45, 135, 225, 315))])
    hat = union(disc((0, -0.005, 1.795), 0.275, 0.011, 0.008), cone((0, -0.005, 1.80), (0, -0.005, 1.86), 0.125, 0.105), k=0.03)
    ribbon = both(cone((0, -0.005, 1.80), (0, -0.005, 1.86), 0.141, 0.121), box((0, 0, 1.845), (0.3, 0.3, 0.02), 0.003), k=0.003)
    can = union(cone((-0.2, 0.04, 0.93), (-0.2, 0.04, 1.00), 0.036, 0.036), cone((-0.2, 0.05, 1.02), (-0.205, 0.105, 1.07), 0.028, 0.01), k=0.01)
    return dict(pieces=[
        top(suit, 2100, 'Suit'), below(loose_legs(0.098), 1200, 'Suit'), on_trunk(girdle(0.985, 0.02, 0.02), 260, 'Leather', bones=TRUNK),
        on_trunk(union(hexagon((0, 0.136, 1.27), 0.05, 0.022), hexagon((0.046, 0.13, 1.188), 0.034, 0.02), k=0), 240, 'Honey', 0.0045, symmetric=False),
        on_trunk(can, 240, 'Metal', bones=('Hips',), symmetric=False), top(bracelet(0.42, 0.05, 0.018), 340, 'Leather'),
        on_head(net, 700, 'Net', 0.005), on_head(frame, 1100, 'Suit', 0.005), on_head(hat, 700, 'Straw'), on_head(ribbon, 200, 'Honey')],
        materials={'Suit': ('#EDE7D6', 0.85), 'Leather': ('#8A5A34', 0.7), 'Honey': ('#F2A52B', 0.5), 'Net': ('#1E2228', 0.9, 0, None, 0.2), 'Straw': ('#E2BC6A', 0.9), 'Metal': ('#8E9AA8', 0.35, 0.6)},
        glove='Leather', head=head_pieces(moustache, 640), boots=('#F0EBDD', '#8A5A34'))


def diver():
    """A brass helmet over heavy canvas."""
    suit = to_the_wrist(quilted(jacket(), 0.008, 0.007, 0.062))
    helmet = union(sphere((0, 0.005, 1.705), 0.175), cone((0, 0, 1.50), (0, 0, 1.56), 0.155, 0.14), k=0.03)
    plate = both(union(ellipsoid((0, -0.005, 1.455), (0.235, 0.175, 0.075)), k=0), plane((0, 0, 1.42), (0, 0, -1)), k=0.01)
    ways = ((0, 1, -0.02), (1, 0.18, 0), (-1, 0.18, 0), (0, 0.55, 0.85))
    middle = np.array([0, 0.005, 1.705])
    sizes = (0.078, 0.058, 0.058, 0.046)
    rims = union(*[cut(port(middle + 0.17 * unit_of(w), w, r + 0.014, 0.026), port(middle + 0.2 * unit_of(w), w, r - 0.004, 0.05)) for w, r in zip(ways, sizes)])
    glass = union(*[port(middle + 0.168 * unit_of(w), w, r, 0.014) for w, r in zip(ways, sizes)])
    bars = both(port(middle + 0.19 * unit_of(ways[0]), ways[0], 0.08, 0.008), union(box((0, 0.2, 1.70), (0.005, 0.2, 0.2), 0.002), box((0, 0.2, 1.70), (0.2, 0.2, 0.005), 0.002)))
    bolts = union(*[sphere((0.2 * np.sin(a), -0.005 + 0.145 * np.cos(a), 1.475), 0.013) for a in np.linspace(0, 2 * np.pi, 13)[:-1]])
    blocks = union(*[box((x, 0.135 * np.sqrt(max(0.05, 1 - (x / 0.2) ** 2)) + 0.02, 0.985), (0.028, 0.024, 0.034), 0.007) for x in (-0.105, -0.035, 0.035, 0.105)])
    weight = union(hexagon((0, 0.152, 1.30), 0.05, 0.02), k=0)
    hose = chain([(0.05, -0.16, 1.66, 0.018), (0.09, -0.235, 1.58, 0.018), (0.08, -0.225, 1.40, 0.018), (0.0, -0.19, 1.30, 0.018)], k=0.01)
    tank = union(cone((-0.055, -0.185, 1.08), (-0.055, -0.185, 1.30), 0.05, 0.05), cone((0.055, -0.185, 1.08), (0.055, -0.185, 1.30), 0.05, 0.05), k=0.004)
    return dict(pieces=[
        top(suit, 2200, 'Canvas'), below(loose_legs(0.1), 1200, 'Canvas'), on_trunk(girdle(0.985, 0.022, 0.02), 240, 'Rubber', bones=TRUNK),
        on_trunk(union(blocks, weight), 420, 'Lead', bones=TRUNK), on_trunk(plate, 420, 'Brass', bones=('Chest',)), on_trunk(bolts, 420, 'Lead', 0.005, bones=('Chest',)),
        on_trunk(tank, 420, 'Brass', symmetric=False, bones=('Chest',)), on_trunk(hose, 260, 'Rubber', symmetric=False, bones=('Chest', 'Head')),
        top(bracelet(0.445, 0.024, 0.02), 300, 'Brass'), on_head(helmet, 1100, 'Brass'), on_head(union(rims, bars), 1100, 'Lead', 0.005), on_head(glass, 420, 'Glass', 0.005)],
        materials={'Canvas': ('#B98F52', 0.9), 'Rubber': ('#3A3128', 0.8), 'Brass': ('#D9963A', 0.32, 0.55), 'Lead': ('#6A5038', 0.5, 0.4), 'Glass': ('#123A4A', 0.08)},
        glove='Rubber', boots=('#4A4038', '#8C6A3A'))


def unit_of(way):
    return np.array(way, float) / np.linalg.norm(way)


def scarecrow():
    """A stitched sack below an old hat, straw wherever it fits."""
    coat = to_the_wrist(grow(jacket(), 0.01))
    tails = both(grow(union(torso(), k=0), 0.02), box((0, 0, 0.93), (0.4, 0.4, 0.05), 0.01))
    sack = union(ellipsoid((0, 0.0, 1.70), (0.125, 0.13, 0.14)), cone((0, 0, 1.52), (0, 0, 1.60), 0.075, 0.09), k=0.05)
    eyes = mirror(port((0.05, 0.118, 1.715), (0.35, 1, 0.05), 0.024, 0.012))
    mouth = chain([(x, 0.128 - 5.0 * x * x * 0.9, 1.645 + 6.5 * x * x, 0.0055) for x in np.linspace(-0.07, 0.07, 9)], k=0.002)
    stitches = union(*[cone((x, 0.132 - 4.5 * x * x, 1.628 + 6.5 * x * x), (x, 0.132 - 4.5 * x * x, 1.662 + 6.5 * x * x), 0.005, 0.005) for x in np.linspace(-0.06, 0.06, 7)])
    hat = union(disc((0, 0, 1.80), 0.235, 0.012, 0.008, lean=(0.12, -0.06)), cone((0, -0.01, 1.80), (0.035, -0.035, 1.97), 0.115, 0.035), cone((0.035, -0.035, 1.965), (0.085, -0.05, 2.0), 0.035, 0.02), k=0.025)
    band = both(grow(cone((0, -0.01, 1.80), (0.035, -0.035, 1.97), 0.115, 0.035), 0.007), box((0, 0, 1.855), (0.3, 0.3, 0.016), 0.003), k=0.003)
    ring = np.linspace(0, 2 * np.pi, 20)[:-1]
    neck = straw([((0.085 * np.sin(a), -0.01 + 0.08 * np.cos(a), 1.50), (np.sin(a), np.cos(a), -0.35)) for a in ring], 0.085)
    crown = straw([((0.10 * np.sin(a), 0.10 * np.cos(a), 1.765), (np.sin(a), np.cos(a), -1.3)) for a in ring if np.cos(a) < 0.75], 0.085, 5)
    wrist = along_arm(0.46)
    cuffs = mirror(straw([(wrist + 0.03 * np.array([0, np.cos(a), np.sin(a)]), along_arm(0.6) - wrist + 0.08 * np.array([0, np.cos(a), np.sin(a)])) for a in ring[::2]], 0.075, 7))
    ankles = mirror(straw([((0.115 + 0.07 * np.sin(a), -0.02 + 0.07 * np.cos(a), 0.20), (np.sin(a) * 0.4, np.cos(a) * 0.4, -1)) for a in ring[::2]], 0.085, 8))
    patches = union(both(grow(jacket(), 0.0155), union(box((0.085, 0.15, 1.30), (0.042, 0.1, 0.045), 0.006), box((-0.10, 0.15, 1.07), (0.045, 0.1, 0.04), 0.006), box((0.02, -0.15, 1.22), (0.055, 0.1, 0.05), 0.006)), k=0.004))
    knee = both(grow(legs(), 0.02), box((0.107, 0.09, 0.52), (0.045, 0.06, 0.055), 0.006), k=0.004)
    rope = union(girdle(0.985, 0.012, 0.026), chain([(0.03, 0.155, 0.98, 0.012), (0.05, 0.165, 0.90, 0.011), (0.045, 0.16, 0.85, 0.014)], k=0.004), k=0.004)
    return dict(pieces=[
        top(coat, 2000, 'Coat'), on_trunk(tails, 300, 'Coat', 0.007, bones=TRUNK), below(union(loose_legs(0.092, 0.17), k=0), 1100, 'Trousers'),
        on_trunk(patches, 300, 'Patch', symmetric=False, bones=TRUNK), below(knee, 140, 'Patch'), on_trunk(rope, 360, 'Straw', symmetric=False, bones=TRUNK),
        on_head(sack, 700, 'Sack'), on_head(union(eyes, mouth, stitches), 700, 'Thread', 0.0042), on_head(hat, 800, 'Hat', symmetric=False), on_head(band, 160, 'Patch', symmetric=False),
        on_trunk(neck, 700, 'Straw', 0.0045, bones=('Chest', 'Neck'), symmetric=False), on_head(crown, 600, 'Straw', 0.0045, symmetric=False),
        top(cuffs, 800, 'Straw', 0.0045), below(ankles, 600, 'Straw', 0.0045)],
        materials={'Coat': ('#5B4A6E', 0.9), 'Trousers': ('#4C5A4A', 0.9), 'Patch': ('#C8553A', 0.9), 'Sack': ('#CDAA74', 0.95), 'Thread': ('#2A2018', 0.8), 'Hat': ('#3B2E28', 0.85),
                   'Straw': ('#EBC35C', 0.85)}, glove='Sack', boots=('#4B3A2E', '#2A211B'))


def astronaut():
    """Thick white rolls, a golden visor and a pack."""
    suit = to_the_wrist(quilted(jacket(), 0.018, 0.014, 0.105))
    lower = union(hips(), mirror(chain([(0.1, 0.0, 0.90, 0.104), (0.108, 0.0, 0.62, 0.106), (0.114, -0.005, 0.36, 0.102), (0.117, -0.015, 0.16, 0.1)], k=0.03)), k=0.03)

    def rolls(p):
        return lower(p) - 0.012 * np.abs(np.sin(np.pi * p[:, 2] / 0.12)) ** 0.6
    trousers = both(rolls, plane((0, 0, 0.14), (0, 0, -1)), k=0.02)
    helmet = union(ellipsoid((0, 0.0, 1.715), (0.178, 0.185, 0.18)), k=0)
    opening = both(ellipsoid((0, 0.07, 1.72), (0.15, 0.2, 0.125)), plane((0, 0.03, 0), (0, -1, 0)))
    shell = cut(helmet, opening, k=0.006)
    visor = both(ellipsoid((0, 0.0, 1.718), (0.166, 0.178, 0.166)), grow(opening, 0.01), k=0.004)
    collar = union(disc((0, -0.005, 1.535), 0.15, 0.024, 0.012))
    lamps = mirror(port((0.178, 0.035, 1.79), (0.2, 1, 0), 0.026, 0.034))
    pack = union(box((0, -0.215, 1.24), (0.15, 0.075, 0.2), 0.035), box((0, -0.235, 1.44), (0.10, 0.05, 0.05), 0.02), k=0.012)
    board = union(box((0, 0.165, 1.245), (0.07, 0.03, 0.05), 0.012))
    buttons = union(box((-0.035, 0.196, 1.26), (0.016, 0.009, 0.016), 0.004), box((0.005, 0.196, 1.26), (0.012, 0.009, 0.016), 0.004), box((0.04, 0.196, 1.26), (0.012, 0.009, 0.016), 0.004))
    return dict(pieces=[
        top(suit, 2400, 'Suit'), below(trousers, 1400, 'Suit'), on_trunk(girdle(0.985, 0.022, 0.034), 240, 'Trim', bones=TRUNK), top(bracelet(0.13, 0.022, 0.036), 300, 'Trim'),
        top(bracelet(0.44, 0.022, 0.03), 300, 'Metal'), on_trunk(pack, 420, 'Metal', bones=('Chest',)), on_trunk(board, 120, 'Metal', bones=('Chest',)),
        on_trunk(buttons, 160, 'Trim', 0.004, symmetric=False, bones=('Chest',)), on_trunk(collar, 300, 'Metal', bones=('Chest',)), on_head(shell, 1100, 'Suit'), on_head(visor, 420, 'Visor'),
        on_head(lamps, 240, 'Metal')],
        materials={'Suit': ('#EEF1F5', 0.7), 'Trim': ('#F0702A', 0.6), 'Metal': ('#8793A5', 0.45, 0.3), 'Visor': ('#F2A52B', 0.06, 0.85)}, glove='Metal', boots=('#E6EAF0', '#5A6678'))


def robot():
    """Bolted plates, and one eye that shines."""
    trunk = both(grow(torso(), 0.012), plane((0, 0, 1.42), (0, 0, 1)), k=0.02)
    ribs = union(*[girdle(z, 0.011, 0.02) for z in (1.00, 1.04, 1.08)])
    chest = union(box((0, 0.0, 1.28), (0.215, 0.165, 0.125), 0.035), k=0)
    shoulders = mirror(union(sphere(along_arm(0.0, 0, 0.004), 0.092), k=0))
    joints = mirror(chain([(*along_arm(d), 0.036) for d in (0.0, 0.2, 0.46)], k=0))
    arms = mirror(union(chain([(*along_arm(0.085), 0.056), (*along_arm(0.175), 0.052)], k=0), chain([(*along_arm(0.295), 0.056), (*along_arm(0.415), 0.064)], k=0)))
    elbows = mirror(sphere(along_arm(0.25, -0.004), 0.05))
    pelvis = both(grow(hips(), 0.008), plane((0, 0, 0.96), (0, 0, 1)), k=0.02)
    thighs = mirror(union(chain([(0.1, 0.0, 0.80, 0.082), (0.105, 0.004, 0.62, 0.076)], k=0), chain([(0.111, 0.0, 0.42, 0.078), (0.115, -0.018, 0.26, 0.092)], k=0)))
    knees = mirror(union(sphere((0.108, 0.008, 0.515), 0.064), chain([(0.1, 0.0, 0.80, 0.04), (0.108, 0.006, 0.515, 0.04), (0.114, -0.02, 0.26, 0.04)], k=0)))
    head = union(box((0, 0.0, 1.70), (0.15, 0.145, 0.125), 0.035), box((0, 0.02, 1.59), (0.115, 0.12, 0.04), 0.02), k=0.012)
    slot = box((0, 0.14, 1.72), (0.12, 0.045, 0.036), 0.014)
    eye = both(box((0, 0.125, 1.72), (0.122, 0.035, 0.024), 0.01), k=0)
    ears = union(mirror(port((0.155, 0, 1.70), (1, 0, 0), 0.05, 0.022)), cone((0.11, -0.06, 1.80), (0.125, -0.07, 1.98), 0.008, 0.006), sphere((0.125, -0.07, 1.985), 0.018))
    neck = union(cone((0, -0.015, 1.38), (0, -0.01, 1.58), 0.058, 0.058), *[disc((0, -0.012, z), r, 0.011) for z, r in ((1.425, 0.105), (1.455, 0.092), (1.485, 0.08), (1.515, 0.074), (1.545, 0.074))], k=0)
    core = union(hexagon((0, 0.168, 1.29), 0.055, 0.012), k=0)
    grille = union(*[box((0, 0.148, z), (0.06, 0.01, 0.006), 0.002) for z in (1.605, 1.588, 1.571)])
    return dict(pieces=[
        on_trunk(trunk, 700, 'Joint', 0.008, bones=TRUNK), on_trunk(ribs, 500, 'Plate', bones=TRUNK), on_trunk(chest, 420, 'Paint', 0.007, bones=('Chest',)),
        top(shoulders, 420, 'Paint'), top(joints, 420, 'Joint'), top(arms, 900, 'Plate'), top(elbows, 260, 'Joint'), below(pelvis, 380, 'Plate'),
        below(thighs, 900, 'Paint'), below(knees, 600, 'Joint'), on_head(cut(head, slot, k=0.004), 800, 'Paint'), on_head(eye, 160, 'Eye', 0.005),
        on_head(union(ears, grille), 700, 'Plate', 0.005, False), (solid(neck, (-0.13, -0.14, 1.34), (0.13, 0.12, 1.62), 0.0055, 520, 'Joint', True), ('Chest', 'Head')),
        on_trunk(core, 120, 'Eye', 0.0045, bones=('Chest',))],
        materials={'Paint': ('#D9B23A', 0.45, 0.15), 'Plate': ('#8793A5', 0.35, 0.6), 'Joint': ('#2B3038', 0.6, 0.2), 'Eye': ('#0E3A40', 0.3, 0, '#35F0E0')}, glove='Joint', boots=('#2B3038', '#D9B23A'))


# What shows no side in a match, as on other fighters, and what is seen from near in its own colours: all that isn't the suit itself.
GEAR = {'Boots', 'BootsAccent', 'Leather', 'Metal', 'Rubber', 'Lead', 'Glass', 'Thread', 'Hat', 'Joint'}
SHOWN = {'Honey', 'Straw', 'Brass', 'Sack', 'Patch', 'Trim', 'Visor'}

COSTUMES = {'Beekeeper': beekeeper, 'Diver': diver, 'Scarecrow': scarecrow, 'Astronaut': astronaut, 'Robot': robot}


def build(name):
    """Its skeleton, parts and row."""
    s = biped(HUMAN)
    lines = segments(s)
    row = COSTUMES[name]()
    worn = [bind(piece, s, lines, bones, 0.014) for piece, bones in [*row['pieces'], *boots()]]
    face = []
    # Who hides his face has none.
    if 'head' in row:
        face = [bind(piece, s, lines, ('Neck', 'Head') if i == 0 else 'Head', 0.02) for i, piece in enumerate(row['head'])]
        row['materials'].update({name: MATERIALS[name] for name in ('Skin', 'Eyes', 'Iris', 'Lips')}, Hair=('#B9B6B0', 0.7))
    worn += bind_hands(hands.both_hands(s, lambda: hands.plain_hand(0.0035, 180, row['glove'])), s, lines)
    body = union(jacket(), mirror(legs()), ellipsoid((0, 0, 1.70), (0.12, 0.12, 0.14)))
    shade(worn + face, body, 0.6)
    row['materials'].update({'Boots': (row['boots'][0], 0.7), 'BootsAccent': (row['boots'][1], 0.75)})
    for material in (GEAR | SHOWN) & row['materials'].keys():
        color, roughness, *metal = row['materials'][material]
        row['materials'][material] = color, roughness, *(metal or [0.0]), None, 1, 0.5 if material in SHOWN else 0
    # A part of its own, as skin and hair keep their colours on either side.
    return s, {'Body': worn} | ({'Face': face} if face else {}), row
