"""Patterns of cloth: functions of places in metres (across, along) and the width of the whole, that give colours."""
import numpy as np


def rgb(color):
    """'#RRGGBB', or a colour already taken apart."""
    return np.array([int(color[i:i + 2], 16) / 255 for i in (1, 3, 5)]) if isinstance(color, str) else np.asarray(color)


def as_pattern(thing):
    return thing if callable(thing) else plain(thing)


def plain(color):
    return lambda s, t, wide: np.broadcast_to(rgb(color), (*s.shape, 3))


def fade(below, above, low, high):
    def f(s, t, wide):
        share = np.clip((t - low) / (high - low), 0, 1)[..., None]
        return rgb(below) * (1 - share) + rgb(above) * share
    return f


def where(test, pattern, otherwise):
    """test: (across, along) -> where the first pattern lies."""
    first, second = as_pattern(pattern), as_pattern(otherwise)
    return lambda s, t, wide: np.where(test(s, t)[..., None], first(s, t, wide), second(s, t, wide))


def rings(color, ground, *rows):
    """Bands around the body at these heights: (from, to)."""
    return where(lambda s, t: np.any([(t > a) & (t < b) for a, b in rows], 0), color, ground)


def down(color, ground, *rows):
    """Bands from top to bottom at these distances from the middle, alike on both sides."""
    return where(lambda s, t: np.any([(np.abs(s) > a) & (np.abs(s) < b) for a, b in rows], 0), color, ground)


def stripes(a, b, every, share=0.5):
    return where(lambda s, t: np.mod(t / every, 1) < share, a, b)


def slanted(a, b, every, share=0.5, slope=1.0):
    return where(lambda s, t: np.mod((t + slope * np.abs(s)) / every, 1) < share, a, b)


def plaid(ground, dark, light, size):
    """Two widths of bands woven through each other."""
    def f(s, t, wide):
        size_across = wide / max(1, round(wide / size))
        color = np.array(np.broadcast_to(rgb(ground), (*s.shape, 3)))
        for place, every in ((s, size_across), (t, size)):
            at = np.mod(place / every, 1)[..., None]
            color = np.where(at < 0.42, color * 0.5 + rgb(dark) * 0.5, color)
            color = np.where((at > 0.66) & (at < 0.74), color * 0.35 + rgb(light) * 0.65, color)
        return color
    return f


def facets(colors, size, seed=1):
    """Straight-edged patches, fitting together all around the body. The first colours are the most frequent."""
    share = 1 / np.arange(1.6, 1.6 + len(colors))
    palette = np.array([rgb(c) for c in colors])

    def f(s, t, wide):
        count = max(2, round(wide / size))
        x, y = (s / wide + 0.5) * count, t / size
        column, row = np.floor(x).astype(int), np.floor(y).astype(int)
        best, chosen = np.full(s.shape, np.inf), np.zeros(s.shape, int)
        for i in (-1, 0, 1):
            for j in (-1, 0, 1):
                a, b = column + i, row + j
                wrapped = np.mod(a, count)
                h = [noise(wrapped, b, seed * 7 + k) for k in range(3)]
                dx, dy = np.abs(x - a - h[0]), np.abs(y - b - h[1])
                far = np.hypot(dx, dy)
                nearer = far < best
                best = np.where(nearer, far, best)
                chosen = np.where(nearer, np.searchsorted(np.cumsum(share / share.sum()), h[2]), chosen)
        return palette[np.minimum(chosen, len(colors) - 1)]
    return f


def noise(a, b, seed):
    """The same number in 0 to 1 for the same place."""
    n = (a.astype(np.int64) * 73856093) ^ (b.astype(np.int64) * 19349663) ^ (seed * 83492791)
    n = (n ^ (n >> 13)) * 1274126177 & 0x7FFFFFFF
    return ((n ^ (n >> 16)) & 0xFFFFFF) / 0x1000000


def hexagon(s, t, radius):
    """Inside a hexagon around the origin that stands on a corner."""
    a, b = np.abs(s), np.abs(t)
    return np.maximum(a, a * 0.5 + b * 0.866) < radius


def combs(ground, filled, size, share=0.2, seed=3, line=0.0, edge=None):
    """A honeycomb with some cells filled."""
    def f(s, t, wide):
        width = wide / max(2, round(wide / size))
        high = width * 0.866
        row = np.round(t / high)
        best, cell = np.full(s.shape, np.inf), (np.zeros(s.shape), np.zeros(s.shape))
        for j in (-1, 0, 1):
            r = row + j
            shift = np.where(np.mod(r, 2) > 0.5, 0.5, 0)
            column = np.round(s / width - shift)
            far = np.hypot(s - (column + shift) * width, t - r * high)
            nearer = far < best
            best, cell = np.where(nearer, far, best), (np.where(nearer, column, cell[0]), np.where(nearer, r, cell[1]))
        shift = np.where(np.mod(cell[1], 2) > 0.5, 0.5, 0)
        x, y = s - (cell[0] + shift) * width, t - cell[1] * high
        count = round(wide / width)
        lit = noise(np.mod(cell[0], count).astype(int), cell[1].astype(int), seed) < share
        color = np.where(lit[..., None], rgb(filled), as_pattern(ground)(s, t, wide))
        if line:
            color = np.where(hexagon(x, y, width / 2 - line)[..., None], color, rgb(edge))
        return color
    return f


def badge(color, ground, across, along, size, lit='#FFB52E'):
    """A hexagon with a lit facet, as in the game's sign."""
    def f(s, t, wide):
        x, y = s - across, t - along
        x = np.mod(x + wide / 2, wide) - wide / 2
        whole = hexagon(x, y, size)
        facet = whole & (y > 0.0) & (x > 0) & (y < x * 1.75 + size * 0.02)
        shown = np.where(facet[..., None], rgb(lit), rgb(color))
        return np.where(whole[..., None], shown, as_pattern(ground)(s, t, wide))
    return f


def spots(color, ground, every, radius):
    """Dots in shifted rows."""
    def f(s, t, wide):
        width = wide / max(1, round(wide / every))
        row = np.round(t / width)
        x = np.mod(s / width + 0.5 * np.mod(row, 2) + 0.5, 1) - 0.5
        inside = np.hypot(x * width, t - row * width) < radius
        return np.where(inside[..., None], rgb(color), as_pattern(ground)(s, t, wide))
    return f
