"""Draws the billows that smoke, dust and fire are made of, and the marks they leave: python3 art/things/smoke.py"""
import numpy as np
from facets import save

LIGHT = np.array((-0.3, 0.86, 0.42))


def raster(size):
    ticks = (np.arange(size) + 0.5) / size * 2 - 1
    return np.meshgrid(ticks, -ticks)


def billow(seed, balls, size=128):
    """A heap of soft balls: full of light on top, darker where they meet, and thin towards the edge."""
    random = np.random.default_rng(seed)
    x, y = raster(size)
    depth = np.full((size, size), -1.0)
    normal = np.zeros((size, size, 3))
    cover = np.zeros((size, size))
    for i in range(balls):
        around = i * 2.4 + random.uniform(-0.3, 0.3)
        out = 0.52 * np.sqrt(i / balls)
        radius = random.uniform(0.26, 0.4) * (1.15 - 0.45 * out)
        cx, cy, cz = np.cos(around) * out, np.sin(around) * out, 0.45 - out * 0.7 + random.uniform(-0.06, 0.06)
        away = ((x - cx) ** 2 + (y - cy) ** 2) / radius ** 2
        bulge = np.sqrt(np.clip(1 - away, 0, 1)) * radius
        nearer = (away < 1) & (cz + bulge > depth)
        depth = np.where(nearer, cz + bulge, depth)
        for axis, part in enumerate(((x - cx) / radius, (y - cy) / radius, bulge / radius)):
            normal[..., axis] = np.where(nearer, part, normal[..., axis])
        cover = 1 - (1 - cover) * (1 - np.clip((1 - away) * 2.2, 0, 1))
    light = np.clip(normal @ LIGHT, 0, 1)
    # A little of the depth between the balls stays dark.
    value = 0.66 + 0.22 * light + 0.14 * np.clip(depth * 1.3, 0, 1)
    return soften(value, 2), soften(cover, 3) * np.clip((1 - np.hypot(x, y)) * 5, 0, 1)


def soften(picture, steps):
    for _ in range(steps):
        padded = np.pad(picture, 1, mode="edge")
        picture = (2 * picture + padded[:-2, 1:-1] + padded[2:, 1:-1] + padded[1:-1, :-2] + padded[1:-1, 2:]) / 6
    return picture


def ring(size=128):
    """A wave that has just run over the ground."""
    x, y = raster(size)
    away = np.hypot(x, y)
    return np.ones_like(away), np.clip(1 - np.abs(away - 0.82) / 0.15, 0, 1) ** 1.5 * (away < 0.99)


def scorch(seed, size=256):
    """Burnt ground: rays of soot that thin out, a charred ring, and pale ash in its middle. In colour, or it would pass for a shadow."""
    random = np.random.default_rng(seed)
    x, y = raster(size)
    away, angle = np.hypot(x, y), np.arctan2(y, x) / (2 * np.pi) % 1

    def rays(count, least):
        """How far each direction reaches, pointed outward."""
        reach = random.uniform(least, 1, count)
        at = angle * count
        return least + (reach[at.astype(int) % count] - least) * (1 - np.abs(at % 1 * 2 - 1)) ** 1.6
    soot = np.clip(1 - away / (0.95 * np.maximum(rays(13, 0.55), rays(19, 0.6))), 0, 1) ** 0.6
    soot = np.maximum(soot, np.clip(1.35 - away / 0.5, 0, 1))
    char = np.clip(1 - np.abs(away - 0.27 * rays(11, 0.75)) / 0.2, 0, 1)
    ash = np.clip((0.17 * rays(9, 0.6) - away) * 14, 0, 1)
    # Embers have browned the rim.
    rust = np.clip(1 - np.abs(away - 0.47) / 0.16, 0, 1)
    tone = np.array([0.20, 0.16, 0.14]) + rust[..., None] * [0.24, 0.10, 0.02]
    for part, shade in ((char, (0.07, 0.06, 0.06)), (ash, (0.52, 0.48, 0.44))):
        tone = tone + (np.array(shade) - tone) * part[..., None]
    return tone, np.maximum(soot * 0.85, np.maximum(char * 0.95, ash * 0.9))


def hole(seed, size=32):
    """A bullet's: black inside, chipped around."""
    random = np.random.default_rng(seed)
    x, y = raster(size)
    angle, away = np.arctan2(y, x), np.hypot(x, y)
    rim = 0.72 + sum(random.uniform(0.05, 0.12) * np.cos(n * angle + random.uniform(0, 6.3)) for n in (3, 5, 7))
    inside = np.clip((0.46 - away) * 8, 0, 1)
    return 0.75 * (1 - inside), np.maximum(inside, 0.5 * np.clip((rim - away) * 5, 0, 1))


def tongue(seed, size=128):
    """Of a fire: broad below, licking upwards, brightest in its heart. Its tip is where a stretched particle flies."""
    random = np.random.default_rng(seed)
    y, x = raster(size)
    along = (x + 0.92) / 1.84
    sway = 0.16 * np.sin(along * 5.2 + random.uniform(0, 6.3)) * along
    wide = 0.50 * np.sqrt(np.clip(along * 4.5, 0, 1)) * np.clip(1 - along, 0, 1) ** 0.8 * (1 + 0.12 * np.sin(along * 17))
    inside = np.where((along > 0) & (along < 1), wide - np.abs(y - sway), -1)
    return 0.62 + 0.5 * np.clip(inside * 3.2, 0, 1), np.clip(inside * 11, 0, 1)


def draw(name, picture):
    value, cover = (np.round(np.clip(part, 0, 1) * 255).astype(np.uint8) for part in picture)
    colour = value if value.ndim == 3 else np.dstack((value, value, value))
    save(name, len(value), np.dstack((colour, cover)).tobytes())


draw("PuffA", billow(4, 11))
draw("PuffB", billow(9, 14))
draw("Ring", ring())
draw("Scorch", scorch(2))
draw("Hole", hole(5))
draw("TongueA", tongue(1))
draw("TongueB", tongue(6))
