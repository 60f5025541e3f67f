"""Signed distance shapes and their meshing.

A shape is a function from points (N, 3) to distances (N), negative inside. Coordinates are Blender's:
x right, y forward, z up, metres. Distances need only be right near the surface.
"""
import numpy as np


def vec(*v):
    return np.array(v, dtype=np.float64)


def unit(v):
    v = np.asarray(v, dtype=np.float64)
    return v / np.linalg.norm(v)


def sphere(c, r):
    c = np.asarray(c, float)
    return lambda p: np.linalg.norm(p - c, axis=1) - r


def ellipsoid(c, r):
    c, r = np.asarray(c, float), np.asarray(r, float)

    def f(p):
        q = (p - c) / r
        k0 = np.linalg.norm(q, axis=1)
        k1 = np.linalg.norm(q / r, axis=1)
        return k0 * (k0 - 1.0) / np.maximum(k1, 1e-9)
    return f


def cone(a, b, ra, rb, axes=None):
    """A limb: spheres of radius ra at a and rb at b and all between them. With axes, whose columns are its own directions, it has flat sides."""
    a, b = np.asarray(a, float), np.asarray(b, float)
    ab = b - a
    length = max(ab @ ab, 1e-12)

    def f(p):
        t = np.clip((p - a) @ ab / length, 0, 1)
        out = p - a - t[:, None] * ab
        far = np.linalg.norm(out, axis=1) if axes is None else ((out @ axes) ** 4).sum(axis=1) ** 0.25
        return far - (ra + (rb - ra) * t)
    return f


def chain(points, k=0.01, axes=None):
    """Limb through (x, y, z, radius) points."""
    return union(*[cone(a[:3], b[:3], a[3], b[3], axes) for a, b in zip(points, points[1:])], k=k)


def box(c, half, r=0.01, axes=None):
    """Box with edges rounded by r; half sizes include the rounding. Columns of axes are the box's own directions."""
    c, half = np.asarray(c, float), np.asarray(half, float) - r

    def f(p):
        q = p - c
        if axes is not None:
            q = q @ axes
        q = np.abs(q) - half
        return np.linalg.norm(np.maximum(q, 0), axis=1) + np.minimum(q.max(axis=1), 0) - r
    return f


def plane(point, normal):
    """Half space behind the plane."""
    point, normal = np.asarray(point, float), unit(normal)
    return lambda p: (p - point) @ normal


def loft(sections, power=2.5):
    """Upright body of superelliptic sections: rows of (z, centre y, half width, half depth front, half depth back)."""
    s = np.asarray(sections, float)
    z = s[:, 0]
    fine = np.linspace(z[0], z[-1], 160)
    slope = np.gradient(s, z, axis=0)
    i = np.clip(np.searchsorted(z, fine, side='right') - 1, 0, len(z) - 2)
    h = (z[i + 1] - z[i])[:, None]
    t = ((fine - z[i])[:, None]) / h
    rows = ((1 + 2 * t) * (1 - t) ** 2 * s[i] + t * (1 - t) ** 2 * h * slope[i]
            + t * t * (3 - 2 * t) * s[i + 1] + t * t * (t - 1) * h * slope[i + 1])

    def f(p):
        cy, rx, rf, rb = (np.interp(p[:, 2], fine, rows[:, j]) for j in range(1, 5))
        y = p[:, 1] - cy
        ry = np.where(y > 0, rf, rb)
        n = (np.abs(p[:, 0] / rx) ** power + np.abs(y / ry) ** power) ** (1 / power)
        side = (n - 1) * np.minimum(rx, ry)
        caps = np.maximum(z[0] - p[:, 2], p[:, 2] - z[-1])
        return np.maximum(side, caps)
    return f


def smooth_min(a, b, k):
    if k <= 0:
        return np.minimum(a, b)
    h = np.clip(0.5 + 0.5 * (b - a) / k, 0, 1)
    return b * (1 - h) + a * h - k * h * (1 - h)


def union(*shapes, k=0.0):
    def f(p):
        d = shapes[0](p)
        for s in shapes[1:]:
            d = smooth_min(d, s(p), k)
        return d
    return f


def both(a, *others, k=0.0):
    def f(p):
        d = a(p)
        for s in others:
            d = -smooth_min(-d, -s(p), k)
        return d
    return f


def cut(a, *others, k=0.0):
    return both(a, *[outside(o) for o in others], k=k)


def outside(a):
    return lambda p: -a(p)


def grow(a, by):
    return lambda p: a(p) - by


def mirror(a):
    """The shape of the right side, on both sides."""
    def f(p):
        q = p.copy()
        q[:, 0] = np.abs(q[:, 0])
        return a(q)
    return f


def place(a, origin, axes):
    """Puts a shape made around its own origin into the world; columns of axes are its x, y, z there."""
    origin = np.asarray(origin, float)
    return lambda p: a((p - origin) @ axes)


def gradient(f, p, e=0.0012):
    g = np.empty_like(p)
    for i in range(3):
        d = np.zeros(3)
        d[i] = e
        g[:, i] = f(p + d) - f(p - d)
    return g / (2 * e)


def normals(f, p, e=0.0012):
    g = gradient(f, p, e)
    return g / np.maximum(np.linalg.norm(g, axis=1, keepdims=True), 1e-9)


def project(f, p, steps=3, limit=0.004):
    """Moves points onto the surface, each step no further than limit."""
    for _ in range(steps):
        g = gradient(f, p)
        d = f(p) / np.maximum((g * g).sum(axis=1), 0.05)
        p = p - np.clip(d, -limit, limit)[:, None] * g
    return p


def nets(f, low, high, cell):
    """Surface of f inside the given bounds as (vertices, quads)."""
    low, high = np.asarray(low, float), np.asarray(high, float)
    n = np.ceil((high - low) / cell).astype(int) + 1
    axes = [low[i] + cell * np.arange(n[i]) for i in range(3)]
    values = np.empty(n)
    for i, x in enumerate(axes[0]):
        y, z = np.meshgrid(axes[1], axes[2], indexing='ij')
        values[i] = f(np.stack([np.full(y.size, x), y.ravel(), z.ravel()], 1)).reshape(y.shape)
    inside = values < 0
    corners = [(i, j, k) for i in (0, 1) for j in (0, 1) for k in (0, 1)]

    def at(a, c):
        return a[c[0]:n[0] - 1 + c[0], c[1]:n[1] - 1 + c[1], c[2]:n[2] - 1 + c[2]]
    total = sum(at(inside, c).astype(int) for c in corners)
    cells = np.argwhere((total > 0) & (total < 8))
    index = np.full(n - 1, -1)
    index[tuple(cells.T)] = np.arange(len(cells))
    position, hits = np.zeros((len(cells), 3)), np.zeros(len(cells))
    for a in corners:
        for axis in range(3):
            if a[axis]:
                continue
            b = list(a)
            b[axis] = 1
            va, vb = values[tuple((cells + a).T)], values[tuple((cells + b).T)]
            crossing = (va < 0) != (vb < 0)
            t = np.where(crossing, va / np.where(crossing, va - vb, 1), 0)
            q = np.tile(np.array(a, float), (len(cells), 1))
            q[:, axis] += t
            position += q * crossing[:, None]
            hits += crossing
    vertices = low + cell * (cells + position / hits[:, None])
    quads = []
    for axis in range(3):
        u, v = (axis + 1) % 3, (axis + 2) % 3
        step = np.zeros(3, int)
        step[axis] = 1
        a = inside
        b = np.roll(inside, -1, axis)
        e = np.argwhere(a != b)
        e = e[(e[:, axis] < n[axis] - 1) & (e[:, u] > 0) & (e[:, v] > 0) & (e[:, u] < n[u] - 1) & (e[:, v] < n[v] - 1)]
        du, dv = np.eye(3, dtype=int)[u], np.eye(3, dtype=int)[v]
        q = np.stack([index[tuple(x.T)] for x in (e - du - dv, e - dv, e, e - du)], 1)
        flip = ~a[tuple(e.T)]
        q[flip] = q[flip][:, ::-1]
        quads.append(q)
    return vertices, np.concatenate(quads)
