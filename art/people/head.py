"""Heads: one skull and face, several ways to wear it."""
import numpy as np
import sdf
from mesh import sheet, solid, tube
from sdf import both, box, chain, cone, cut, ellipsoid, grow, mirror, plane, sphere, union

EYE = np.array([0.0395, 0.0805, 1.647])
EYE_SIZE = np.array([0.0265, 0.0245, 0.0245])

# The head is made at natural size, then enlarged about the neck.
HEAD_FROM, HEAD_TO, HEAD_SCALE = np.array([0, 0, 1.52]), np.array([0, 0, 1.50]), 1.1


def enlarge(pieces):
    for piece in pieces:
        piece.points = (piece.points - HEAD_FROM) * HEAD_SCALE + HEAD_TO
    return pieces


def enlarged(shape):
    return lambda p: shape((p - HEAD_TO) / HEAD_SCALE + HEAD_FROM) * HEAD_SCALE


def skull():
    return union(
        ellipsoid((0, -0.008, 1.685), (0.097, 0.117, 0.108)),
        ellipsoid((0, 0.030, 1.592), (0.074, 0.077, 0.08)),
        mirror(ellipsoid((0.046, 0.056, 1.607), (0.036, 0.036, 0.034))),
        mirror(ellipsoid((0.034, 0.022, 1.56), (0.038, 0.06, 0.034))),
        box((0, 0.082, 1.531), (0.026, 0.024, 0.02), 0.018), k=0.035)


def bare_face():
    head = skull()
    sockets = mirror(ellipsoid((0.041, 0.122, 1.648), (0.031, 0.026, 0.024)))
    head = cut(head, sockets, k=0.018)
    brow = mirror(chain([(0.016, 0.096, 1.686, 0.012), (0.045, 0.088, 1.692, 0.011), (0.066, 0.07, 1.684, 0.01)], k=0.005))
    head = union(head, brow, k=0.014)
    nose = union(cone((0, 0.103, 1.66), (0, 0.129, 1.612), 0.0095, 0.0145),
                 mirror(ellipsoid((0.0145, 0.113, 1.607), (0.0095, 0.012, 0.0085))), k=0.008)
    head = union(head, nose, k=0.011)
    return head


def face():
    """With room for the lips: what masks and beards lie on."""
    lips = chain([(-0.031, 0.085, 1.5705, 0.0045), (-0.013, 0.101, 1.562, 0.0074), (0, 0.104, 1.5605, 0.0074),
                  (0.013, 0.101, 1.562, 0.0074), (0.031, 0.085, 1.5705, 0.0045)], k=0.004)
    return union(bare_face(), lips, k=0.006)


def ear():
    outer = sdf.place(ellipsoid((0, 0, 0), (0.0125, 0.024, 0.034)), (0.1, -0.012, 1.635), turn_z(-22))
    inner = sdf.place(ellipsoid((0, 0, 0), (0.009, 0.014, 0.022)), (0.11, -0.004, 1.639), turn_z(-22))
    return cut(outer, inner, k=0.006)


def turn_z(degrees):
    c, s = np.cos(np.radians(degrees)), np.sin(np.radians(degrees))
    return np.array([[c, -s, 0], [s, c, 0], [0, 0, 1.0]])


def neck():
    return cone((0, -0.02, 1.40), (0, -0.012, 1.56), 0.066, 0.058)


def slender(shape):
    """A narrower jaw and chin."""
    def f(p):
        q = p.copy()
        q[:, 0] /= 1 - 0.13 * np.clip((1.635 - p[:, 2]) / 0.07, 0, 1) * np.clip((p[:, 2] - 1.50) / 0.03, 0, 1)
        return shape(q)
    return f


def cap(grown, line=0.0, nape=1.56):
    """Hair close to the skull, free of face and ears, that runs out on the neck. line: how far the hairline moves up; nape: how low it reaches."""
    head = union(skull(), neck(), k=0.02)

    def whole(p):
        return head(p) - 0.003 - (grown - 0.003) * np.clip((p[:, 2] - nape) / 0.07, 0, 1) ** 0.8
    front = ellipsoid((0, 0.125, 1.60 + line), (0.098, 0.105, 0.128))
    around_ear = mirror(ellipsoid((0.118, 0.004, 1.625), (0.055, 0.042, 0.048)))
    below = mirror(ellipsoid((0.075, 0.01, nape + 0.005), (0.05, 0.085, 0.045)))
    return both(cut(whole, front, around_ear, below, k=0.008), plane((0, -0.1, nape), (0, -0.2, -1)), k=0.004)


MIDDLE = np.array([0, -0.008, 1.685])
def course(points, rows):
    """A smooth run of (x, y, z, size) through the given ones."""
    points = np.asarray(points, float)
    steps = np.arange(len(points))
    slope = np.gradient(points, axis=0)
    at = np.linspace(0, len(points) - 1, rows)
    i = np.minimum(at.astype(int), len(steps) - 2)
    t = (at - i)[:, None]
    return ((1 + 2 * t) * (1 - t) ** 2 * points[i] + t * (1 - t) ** 2 * slope[i]
            + t * t * (3 - 2 * t) * points[i + 1] + t * t * (t - 1) * slope[i + 1])


def along_and_out(run):
    ahead = np.gradient(run[:, :3], axis=0)
    ahead /= np.linalg.norm(ahead, axis=1, keepdims=True)
    out = run[:, :3] - MIDDLE
    out -= ahead * (out * ahead).sum(1, keepdims=True)
    out /= np.linalg.norm(out, axis=1, keepdims=True)
    return np.cross(ahead, out), out


def surface(shape, origins, ways):
    """Where these ways out of the head leave the shape."""
    near, far = np.full((len(origins), 1), 0.05), np.full((len(origins), 1), 0.2)
    for _ in range(18):
        middle = (near + far) / 2
        inside = shape(origins + ways * middle)[:, None] < 0
        near, far = np.where(inside, middle, near), np.where(inside, far, middle)
    return origins + ways * near


def on(shape, points):
    """These places, moved away from the skull's middle onto the shape."""
    ways = points - MIDDLE
    return surface(shape, np.tile(MIDDLE, (len(ways), 1)), ways / np.linalg.norm(ways, axis=1, keepdims=True))


def strand(shape, start, end, size, rows=6):
    """Lies on the shape the shortest way between two directions from the skull's middle: a ridge, dark where it dips between its neighbours."""
    start, end = sdf.unit(start), sdf.unit(end)
    between = np.arccos(np.clip(start @ end, -1, 1))
    share = np.linspace(0, 1, rows)[:, None]
    run = on(shape, MIDDLE + (np.sin((1 - share) * between) * start + np.sin(share * between) * end) / np.sin(between))
    aside, out = along_and_out(run)
    size = size * np.interp(share, (0, 0.25, 0.65, 1), (0.2, 1, 1, 0.2))
    left, right = (on(shape, run + aside * size * x) - out * 0.0025 for x in (-1, 1))
    return sheet(np.stack([left, run + out * size * 0.42, right], 1), 'Hair', np.tile([0.36, 1, 0.36], rows))


def bundle(points, ridges, rows=7):
    """Strands that hang together, free on all sides."""
    run = course(points, rows)
    return tube(run, along_and_out(run)[1], np.tile([1.06, 0.66], ridges), 'Hair', np.tile([1, 0.42], ridges))


def nape(shape, top=0.62, size=0.0165, count=9):
    return [strand(shape, (0.62 * x, -0.75, top), (0.95 * x, -0.78 + 0.25 * x * x, -0.72 + 0.3 * x * x), size) for x in np.linspace(-1, 1, count)]


def parted():
    """Combed to one side from a parting, short at the nape."""
    under = cap(0.0095, 0.002, 1.572)
    rows = np.linspace(-0.75, 0.62, 7)
    over = [strand(under, (0.40, y, 0.9), (-1, 0.7 * y - 0.12, -0.06), 0.018, 7) for y in rows[:-1]]
    down = [strand(under, (0.48, y, 0.9), (1, 0.75 * y - 0.1, -0.06), 0.0175, 5) for y in rows]
    hairline = [strand(under, (0.36, 0.84, 0.66), (1, 0.42, -0.12), 0.015, 6), strand(under, (0.36, 0.84, 0.66), (-1, 0.42, -0.12), 0.015, 8)]
    # The front stands up a little before it falls to the side.
    wave = [bundle([(0.040 - 0.002 * i, 0.080 - 0.017 * i, 1.768 + 0.005 * i, 0.004), (0.004, 0.100 - 0.020 * i, 1.783 + 0.006 * i, 0.0165), (-0.040, 0.101 - 0.022 * i, 1.774 + 0.007 * i, 0.0175),
                    (-0.076, 0.076 - 0.022 * i, 1.747 + 0.006 * i, 0.0135), (-0.100, 0.042 - 0.020 * i, 1.700 + 0.004 * i, 0.002)], 2, 7) for i in range(4)]
    return under, [*nape(under), *over, *down, *hairline, *wave]


def tail():
    """Drawn back from a parting into a high tail."""
    under, drawn = cap(0.0095, 0.004, 1.592), []
    for degrees in np.linspace(-170, 170, 17):
        a, up = np.radians(degrees), np.radians(np.interp(abs(degrees), (0, 40, 85, 120, 180), (50, 36, -2, -16, -38)))
        drawn.append(strand(under, (0, -0.80, 0.62), (np.sin(a) * np.cos(up), np.cos(a) * np.cos(up), np.sin(up)), 0.0185, 5))
    fringe = []
    for i in range(2):
        fringe += [bundle([(0.030, 0.076 - 0.02 * i, 1.780 + 0.005 * i, 0.004), (-0.035, 0.100 - 0.022 * i, 1.757 + 0.014 * i, 0.0175), (-0.083, 0.066 - 0.022 * i, 1.712 + 0.014 * i, 0.0155),
                           (-0.103, 0.036 - 0.024 * i, 1.648 + 0.018 * i, 0.002)], 2, 6),
                   bundle([(0.018, 0.076 - 0.02 * i, 1.782 + 0.005 * i, 0.004), (0.062, 0.086 - 0.022 * i, 1.754 + 0.014 * i, 0.0165), (0.093, 0.052 - 0.022 * i, 1.710 + 0.014 * i, 0.0135),
                           (0.104, 0.034 - 0.024 * i, 1.640 + 0.020 * i, 0.002)], 2, 6)]
    bunch = bundle([(0, -0.100, 1.758, 0.020), (0, -0.165, 1.787, 0.036), (0.004, -0.205, 1.74, 0.046), (0.01, -0.208, 1.66, 0.041), (0.004, -0.19, 1.585, 0.026),
                    (-0.006, -0.182, 1.53, 0.002)], 6, 9)
    return under, [*drawn, *fringe, bunch]


def short():
    """What a hat leaves to be seen."""
    under = cap(0.0105, 0.004, 1.575)
    return under, nape(under, 0.3)


def dips(shape):
    """Darkens hair where it closes in on itself."""
    def f(p):
        open_air = shape(p + sdf.normals(shape, p) * 0.015) / 0.015
        return np.repeat(np.clip(0.35 + 0.75 * open_air, 0.35, 1)[:, None], 3, 1)
    return f


def crown(grown):
    return both(grow(ellipsoid((0, -0.008, 1.688), (0.099, 0.119, 0.108)), grown), plane((0, 0, 1.712), (0, 0.12, -1)), k=0.006)


def peaked_cap():
    """Its peak is seen from every side but the back."""
    bow = ellipsoid((0, 0.06, 1.60), (0.16, 0.25, 0.114))
    peak = both(lambda p: np.abs(bow(p)) - 0.0055, ellipsoid((0, 0.085, 1.70), (0.097, 0.138, 0.3)), plane((0, 0.075, 1.7), (0, -1, 0)), plane((0, 0, 1.66), (0, 0, -1)), k=0.003)
    return [(union(crown(0.017), sphere((0, -0.008, 1.818), 0.010), k=0.003), 420, 'Hat'), (peak, 260, 'HatTrim')]


def bobble_hat():
    """A rolled edge, and a bobble on top."""
    edge = both(grow(ellipsoid((0, -0.008, 1.688), (0.099, 0.119, 0.108)), 0.028), box((0, -0.008, 1.722), (0.2, 0.2, 0.021), 0.008), k=0.012)
    peak = cone((0, -0.012, 1.77), (0, -0.020, 1.825), 0.075, 0.036)
    return [(union(crown(0.017), peak, k=0.03), 380, 'Hat'), (union(edge, sphere((0, -0.022, 1.862), 0.034)), 420, 'HatTrim')]


def crop():
    """Shorn at the sides, brushed back on top."""
    top = both(grow(ellipsoid((0, -0.008, 1.685), (0.097, 0.117, 0.108)), 0.026), box((0, 0.0, 1.80), (0.072, 0.16, 0.062), 0.03), k=0.018)
    under = union(cap(0.009, 0.004, 1.575), top, k=0.012)
    return under, [strand(under, (1.1 * x, 0.92, 0.50 - 0.3 * x * x), (0.8 * x, -0.86, 0.42), 0.0185, 8) for x in np.linspace(-0.6, 0.6, 7)]


def curls():
    """A round mass of them."""
    random = np.random.default_rng(4)
    spots = random.normal(size=(90, 3))
    spots /= np.linalg.norm(spots, axis=1, keepdims=True)
    spots = spots[spots[:, 2] > -0.45]
    whole = union(ellipsoid((0, -0.028, 1.715), (0.132, 0.126, 0.122)),
                  union(*[sphere((0.128 * x, -0.028 + 0.122 * y, 1.715 + 0.118 * z), 0.027) for x, y, z in spots]), k=0.012)
    return cut(whole, ellipsoid((0, 0.15, 1.612), (0.098, 0.13, 0.125)), mirror(ellipsoid((0.125, 0.02, 1.622), (0.05, 0.05, 0.05))), plane((0, -0.03, 1.585), (0, 0.2, 1)), k=0.01), []


def moustache():
    """What is left at the sides, and more of it below the nose."""
    sides = cut(cap(0.010, 0.0, 1.575), ellipsoid((0, 0.03, 1.80), (0.13, 0.16, 0.092)), k=0.012)
    return union(sides, upper_lip()), nape(sides, 0.42)


def upper_lip():
    return mirror(chain([(0.004, 0.124, 1.5865, 0.0105), (0.024, 0.112, 1.583, 0.0115), (0.043, 0.092, 1.566, 0.0085), (0.05, 0.081, 1.55, 0.004)], k=0.005))


def beard():
    """From ear to ear around the mouth."""
    cheek = mirror(ellipsoid((0.058, 0.088, 1.622), (0.043, 0.06, 0.043)))
    mouth = ellipsoid((0, 0.11, 1.5625), (0.03, 0.05, 0.0085))
    whole = both(grow(face(), 0.0085), plane((0, 0.1, 1.612), (0, 0.42, 1)), plane((0, 0.0, 1.60), (0, -1, 0.1)), k=0.008)
    return cut(whole, cheek, mouth, ellipsoid((0, 0.125, 1.617), (0.024, 0.035, 0.027)), k=0.005)


def eyebrows(thick=1.0):
    return mirror(chain([(0.018, 0.108, 1.6975, 0.0055 * thick), (0.041, 0.1025, 1.7035, 0.0065 * thick), (0.067, 0.081, 1.691, 0.0035 * thick)], k=0.003))


def lips(shape, full):
    """Two lips with a dark line between them, broad enough that it isn't a row of stitches from three metres away. Their edges stand steep on
    the face, so that they stay clean on its few triangles."""
    along = np.array([-1, -0.87, -0.67, -0.44, -0.22, 0, 0.22, 0.44, 0.67, 0.87, 1])
    aside = np.abs(along)
    line = 1.5625 + 0.0085 * aside ** 2
    upper = np.interp(aside, (0, 0.22, 0.44, 0.67, 0.87, 1), (0.0062, 0.0078, 0.0066, 0.0046, 0.0026, 0.0008)) * full
    lower = np.interp(aside, (0, 0.22, 0.44, 0.67, 0.87, 1), (0.0092, 0.0090, 0.0078, 0.0055, 0.0027, 0.0008)) * full
    slit = 0.0019 * (1 - 0.5 * aside)
    round_here = 1 - 0.75 * aside ** 3
    rows = (  # height, how far it stands out of the face, brightness
        (line + upper, -0.004, 0.95), (line + upper, 0.0012, 0.95), (line + slit + upper * 0.35, 0.0034, 1), (line + slit, 0.0016, 0.3),
        (line - slit, 0.0016, 0.3), (line - slit - lower * 0.35, 0.0042, 1), (line - lower, 0.0012, 0.95), (line - lower, -0.004, 0.95))
    z = np.stack([row[0] for row in rows])
    x = np.tile(along * 0.033, (len(rows), 1))
    out = np.stack([np.where(row[1] > 0, 0.0012 + (row[1] - 0.0012) * round_here, row[1]) for row in rows])
    points = surface(shape, np.stack([x, np.zeros_like(x), z], 2).reshape(-1, 3), np.array([0, 1.0, 0])).reshape(*x.shape, 3)
    points[:, :, 1] += out
    return sheet(points, 'Lips', np.repeat([row[2] for row in rows], len(along)))


def blush(p):
    c = np.ones((len(p), 3))
    cheek = np.exp(-((np.abs(p[:, 0]) - 0.055) ** 2 + (p[:, 2] - 1.602) ** 2) / 0.02 ** 2) * (p[:, 1] > 0.03)
    tip = np.exp(-(p[:, 0] ** 2 + (p[:, 1] - 0.14) ** 2 + (p[:, 2] - 1.61) ** 2) / 0.017 ** 2)
    return c - np.clip(cheek * 0.8 + tip * 0.8, 0, 1)[:, None] * np.array([0.02, 0.17, 0.16])


def eyes(lashes):
    ball = mirror(ellipsoid(EYE, EYE_SIZE))
    lids = mirror(union(both(ellipsoid(EYE, EYE_SIZE + 0.0032), plane(EYE + [0, 0, 0.0155], (0.1, -0.2, -1)), k=0.0015),
                        both(ellipsoid(EYE, EYE_SIZE + 0.0022), plane(EYE - [0, 0, 0.0175], (0, 0, 1)), k=0.0015)))
    look = mirror(both(ellipsoid(EYE, EYE_SIZE + 0.0008), cylinder_y((EYE[0] + 0.0015, EYE[2] + 0.0005), 0.0138), plane(EYE, (0, -1, 0))))
    glint = union(*[sphere((x * (EYE[0] + 0.0015) + 0.005, EYE[1] + EYE_SIZE[1] - 0.0006, EYE[2] + 0.0055), 0.0036) for x in (-1, 1)])
    pieces = [
        solid(ball, (-0.07, 0.05, 1.61), (0.07, 0.12, 1.68), 0.0025, 160, 'Eyes', True),
        solid(lids, (-0.07, 0.05, 1.60), (0.07, 0.12, 1.69), 0.0018, 240, 'Skin', True),
        solid(look, (-0.07, 0.07, 1.61), (0.07, 0.12, 1.68), 0.0016, 150, 'Iris', True),
        solid(glint, (-0.07, 0.09, 1.61), (0.07, 0.12, 1.68), 0.0012, 40, 'Eyes')]
    if lashes:
        line = mirror(chain([(0.021, 0.1015, 1.6605, 0.0012), (0.0405, 0.1035, 1.6655, 0.0024), (0.06, 0.091, 1.6605, 0.0026), (0.0695, 0.0815, 1.6645, 0.0012)], k=0.002))
        pieces.append(solid(line, (-0.08, 0.06, 1.65), (0.08, 0.12, 1.68), 0.0014, 100, 'Iris', True))
    return pieces


def head_pieces(hair=parted, triangles=1150, bearded=False, womanly=False, hat=None):
    shape = slender(bare_face()) if womanly else bare_face()
    under, strands = hair()
    for piece in strands[::2]:
        piece.colors *= 0.78
    pieces = [
        solid(union(shape, mirror(ear()), neck(), k=0.012), (-0.135, -0.145, 1.40), (0.135, 0.16, 1.81), 0.0045, 1500, 'Skin', True, tint=blush),
        solid(under, (-0.17, -0.27, 1.52), (0.17, 0.15, 1.88), 0.0055, triangles - sum(len(s.triangles) for s in strands), 'Hair', tint=dips(under)),
        *strands,
        solid(eyebrows(0.72 if womanly else 1), (-0.08, 0.06, 1.66), (0.08, 0.13, 1.71), 0.0022, 90, 'Hair', True),
        lips(shape, 1.05 if womanly else 0.72),
        *eyes(womanly)]
    if hat:
        pieces += [solid(shape, (-0.17, -0.17, 1.62), (0.17, 0.26, 1.90), 0.005, count, material, True) for shape, count, material in hat()]
    if bearded:
        pieces.append(solid(beard(), (-0.13, -0.02, 1.48), (0.13, 0.15, 1.68), 0.004, 420, 'Hair', True))
    return enlarge(pieces)


def cylinder_y(center, r):
    return lambda p: np.hypot(p[:, 0] - center[0], p[:, 2] - center[1]) - r
