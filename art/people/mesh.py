"""Turns shapes into pieces of a model: few triangles, soft normals, ambient darkening, bone weights."""
import bpy
import numpy as np
import sdf


class Piece:
    def __init__(self, points, normals, triangles, material, tint=None, uv=None):
        self.points, self.normals, self.triangles, self.material, self.uv = points, normals, triangles, material, uv
        self.colors = np.ones((len(points), 3)) if tint is None else tint
        self.joints = self.weights = None

    def mirrored(self):
        flip = np.array([-1.0, 1, 1])
        other = Piece(self.points * flip, self.normals * flip, self.triangles[:, ::-1].copy(), self.material, self.colors.copy(), self.uv)
        return other


def reduce(points, faces, triangles, symmetric=False):
    """Collapses a dense mesh to about the given number of triangles."""
    mesh = bpy.data.meshes.new('dense')
    mesh.from_pydata(points.tolist(), [], faces.tolist())
    thing = bpy.data.objects.new('dense', mesh)
    bpy.context.scene.collection.objects.link(thing)
    mesh.calc_loop_triangles()
    count = len(mesh.loop_triangles)
    if triangles < count:
        modifier = thing.modifiers.new('fewer', 'DECIMATE')
        modifier.ratio = triangles / count
        modifier.use_collapse_triangulate = True
        modifier.use_symmetry = symmetric
        modifier.symmetry_axis = 'X'
    result = thing.evaluated_get(bpy.context.evaluated_depsgraph_get()).to_mesh()
    result.calc_loop_triangles()
    out = np.empty(len(result.vertices) * 3)
    result.vertices.foreach_get('co', out)
    corners = np.empty(len(result.loop_triangles) * 3, dtype=np.int32)
    result.loop_triangles.foreach_get('vertices', corners)
    bpy.data.objects.remove(thing)
    bpy.data.meshes.remove(mesh)
    return out.reshape(-1, 3), corners.reshape(-1, 3)


def unfold(shape, points, faces, cell):
    """Reducing leaves a few slivers lying on their face; their corners are drawn to their neighbours until they turn."""
    edges = np.concatenate([faces[:, [0, 1]], faces[:, [1, 2]], faces[:, [2, 0]]])
    start = points.copy()
    for _ in range(12):
        corner = points[faces]
        flat = np.cross(corner[:, 1] - corner[:, 0], corner[:, 2] - corner[:, 0])
        flat /= np.maximum(np.linalg.norm(flat, axis=1, keepdims=True), 1e-12)
        middle = sdf.normals(shape, corner.mean(axis=1))
        bad = np.unique(faces[(flat * middle).sum(axis=1) < -0.3])
        if len(bad) == 0:
            break
        total, count = np.zeros_like(points), np.zeros(len(points))
        for a, b in ((0, 1), (1, 0)):
            np.add.at(total, edges[:, a], points[edges[:, b]])
            np.add.at(count, edges[:, a], 1)
        points[bad] = 0.5 * points[bad] + 0.5 * total[bad] / count[bad, None]
        points[bad] = sdf.project(shape, points[bad], 3, cell * 0.5)
    far = np.linalg.norm(points - start, axis=1) > cell * 1.2
    points[far] = start[far]
    return points


def solid(shape, low, high, cell, triangles, material, symmetric=False, frame=None, tint=None, sharp=0.0012):
    """Meshes a shape. With a frame (origin, axes) the shape and its bounds are given there. tint: points -> colours."""
    points, quads = sdf.nets(shape, low, high, cell)
    if len(points) == 0:
        raise ValueError(f'{material}: the shape has no surface inside its bounds')
    points = sdf.project(shape, points, 4, cell * 0.5)
    points, faces = reduce(points, quads, triangles, symmetric)
    points = sdf.project(shape, points, 3, cell * 0.5)
    points = unfold(shape, points, faces, cell)
    normal = sdf.normals(shape, points, sharp)
    colors = tint(points) if tint else None
    if frame is not None:
        points, normal = points @ frame[1].T + frame[0], normal @ frame[1].T
    corner = points[faces]
    flat = np.cross(corner[:, 1] - corner[:, 0], corner[:, 2] - corner[:, 0])
    area = np.linalg.norm(flat, axis=1)
    faces, flat = faces[area > 1e-9], flat[area > 1e-9]
    # A vertex on a sharp crease has a gradient of neither side; it then takes the mean of its faces.
    mean = np.zeros_like(normal)
    for i in range(3):
        np.add.at(mean, faces[:, i], flat)
    mean /= np.maximum(np.linalg.norm(mean, axis=1, keepdims=True), 1e-12)
    off = (mean * normal).sum(axis=1) < 0.6
    normal[off] = mean[off]
    normal[np.linalg.norm(normal, axis=1) < 0.5] = (0, 0, 1)
    used, faces = np.unique(faces, return_inverse=True)
    return Piece(points[used], normal[used], faces.reshape(-1, 3), material, colors[used] if tint else None)


def sheet(points, material, tint=None):
    """A surface through rows of points. Its outside is where a row runs to the right and the next one lies below it. tint: a brightness for each point."""
    rows, columns = points.shape[:2]
    a = (np.arange(rows - 1)[:, None] * columns + np.arange(columns - 1)).ravel()
    faces = np.concatenate([np.stack([a, a + 1, a + columns], 1), np.stack([a + 1, a + columns + 1, a + columns], 1)])
    flat = points.reshape(-1, 3)
    corner = flat[faces]
    across = np.cross(corner[:, 1] - corner[:, 0], corner[:, 2] - corner[:, 0])
    faces, across = faces[np.linalg.norm(across, axis=1) > 1e-9], across[np.linalg.norm(across, axis=1) > 1e-9]
    normal = np.zeros_like(flat)
    for i in range(3):
        np.add.at(normal, faces[:, i], across)
    # Where the surface meets itself it stays smooth.
    _, weld = np.unique(flat.round(6), axis=0, return_inverse=True)
    whole = np.zeros_like(normal)
    np.add.at(whole, weld.reshape(-1), normal)
    normal = whole[weld.reshape(-1)]
    normal /= np.maximum(np.linalg.norm(normal, axis=1, keepdims=True), 1e-12)
    return Piece(flat, normal, faces, material, None if tint is None else np.repeat(tint.reshape(-1, 1), 3, 1))


def wrapped(shape, middle, out, high):
    """Points at a height above a shape's surface, each on its way out from a place inside."""
    reach = np.full(len(out), 0.06)
    for _ in range(12):
        reach -= shape(middle + out * reach[:, None]) - high
    return middle + out * reach[:, None]


def part_at(piece, axis, place):
    """Cuts all triangles that lie across a plane, so that each is on one side of it."""
    points, normals, faces = list(piece.points), list(piece.normals), []
    side = piece.points[:, axis] - place
    side[np.abs(side) < 1e-6] = 0
    between = {}

    def cut(a, b):
        key = (min(a, b), max(a, b))
        if key not in between:
            t = side[a] / (side[a] - side[b])
            normal = (1 - t) * normals[a] + t * normals[b]
            between[key] = len(points)
            points.append((1 - t) * points[a] + t * points[b])
            normals.append(normal / np.linalg.norm(normal))
        return between[key]
    for face in piece.triangles:
        signs = np.sign(side[face])
        if signs.min() * signs.max() >= 0:
            faces.append(face)
            continue
        # Begin at the corner that is alone on its side, or at the one on the plane.
        first = int(np.argmax(signs == 0)) if 0 in signs else int(np.argmax([signs[i] != signs[i - 1] and signs[i] != signs[i - 2] for i in range(3)]))
        a, b, c = np.roll(face, -first)
        if side[a] == 0:
            m = cut(b, c)
            faces += [(a, b, m), (a, m, c)]
        else:
            m, n = cut(a, b), cut(a, c)
            faces += [(a, m, n), (m, b, c), (m, c, n)]
    return Piece(np.array(points), np.array(normals), np.array(faces), piece.material)


def tube(run, out, spread, material, tint):
    """A limb through (x, y, z, radius) points. out: across it, where its first edge lies; spread and tint: a share of the radius and a brightness for each edge."""
    ahead = np.gradient(run[:, :3], axis=0)
    ahead /= np.linalg.norm(ahead, axis=1, keepdims=True)
    turns = np.linspace(0, -2 * np.pi, len(spread) + 1)
    size = run[:, 3, None, None] * np.append(spread, spread[0])[:, None]
    around = out[:, None] * np.cos(turns)[:, None] - np.cross(ahead, out)[:, None] * np.sin(turns)[:, None]
    return sheet(run[:, None, :3] + size * around, material, np.tile(np.append(tint, tint[0]), len(run)))


def shade(pieces, body, strength=0.75, floor=True):
    """Darkens vertices where the body closes in on them, and a little towards the ground and from below."""
    for piece in pieces:
        light = np.ones(len(piece.points))
        for h, w in ((0.012, 0.3), (0.03, 0.3), (0.06, 0.25), (0.11, 0.15)):
            d = body(piece.points + piece.normals * h)
            light -= strength * w * np.clip((h - d) / h, 0, 1.3)
        light = np.clip(light, 0.25, 1)
        light *= 0.9 + 0.1 * piece.normals[:, 2]
        if floor:
            light *= 0.8 + 0.2 * np.clip(piece.points[:, 2] / 0.7, 0, 1)
        piece.colors = np.clip(piece.colors * light[:, None], 0, 1)


def segment_distance(p, a, b, wide, thick=0.0):
    q = p - a
    q[:, 0] = np.sign(q[:, 0]) * np.maximum(np.abs(q[:, 0]) - wide, 0)
    ab = b - a
    t = np.clip(q @ ab / max(ab @ ab, 1e-9), 0, 1)
    return np.linalg.norm(q - t[:, None] * ab, axis=1) - thick


def bind(piece, skeleton, segments, bones, softness=0.012, smooth=2):
    """Weights by nearness to the given bones' segments, at most four a vertex."""
    if isinstance(bones, str):
        bones = [bones]
    d = np.stack([segment_distance(piece.points, *segments[b]) for b in bones], 1)
    w = np.exp(-(d - d.min(axis=1, keepdims=True)) / softness)
    w /= w.sum(axis=1, keepdims=True)
    if smooth and len(bones) > 1:
        # Corners that were parted for their colours must move as one.
        _, first, weld = np.unique(piece.points.round(6), axis=0, return_index=True, return_inverse=True)
        w, triangles = w[first], weld.reshape(-1)[piece.triangles]
        edges = np.concatenate([triangles[:, [0, 1]], triangles[:, [1, 2]], triangles[:, [2, 0]]])
        degree = np.bincount(edges.ravel(), minlength=len(w))[:, None]
        for _ in range(smooth):
            around = np.zeros_like(w)
            np.add.at(around, edges[:, 0], w[edges[:, 1]])
            np.add.at(around, edges[:, 1], w[edges[:, 0]])
            w = 0.5 * w + 0.5 * around / np.maximum(degree, 1)
        w = w[weld.reshape(-1)]
    order = np.argsort(-w, axis=1)[:, :4]
    top = np.take_along_axis(w, order, 1)
    top[top < 0.02] = 0
    top /= top.sum(axis=1, keepdims=True)
    count = order.shape[1]
    piece.joints = np.zeros((len(w), 4), int)
    piece.weights = np.zeros((len(w), 4))
    numbers = np.array([skeleton.names.index(b) for b in bones])
    piece.joints[:, :count] = numbers[order]
    piece.weights[:, :count] = top
    piece.joints[piece.weights == 0] = 0
    return piece
