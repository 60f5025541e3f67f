"""Makes the pictures of the battle season: content/Textures/Season. Its sky is that of the polar night.

Run: python3 art/signs/make_season.py
"""

import math
import random

from make_emblems import DEEP, NAVY, OUT, WHITE, blend, path, polygon, save

GREEN, VIOLET = "#3DF0C8", "#7A6BFF"
WIDTH, HEIGHT = 1920, 1080


def picture(name, body, width=WIDTH, height=HEIGHT):
    (OUT / "Season").mkdir(parents=True, exist_ok=True)
    (OUT / "Season" / f"{name}.svg").write_text(
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width} {height}">{body}</svg>\n')


def fade(name, *stops):
    """From top to bottom: colour and opacity at each place."""
    return (f'<linearGradient id="{name}" x1="0" y1="0" x2="0" y2="1">'
            + "".join(f'<stop offset="{at}" stop-color="{colour}" stop-opacity="{opacity}"/>' for at, colour, opacity in stops) + "</linearGradient>")


def curtain(dice, base, swing, tall, light, phase, tone):
    """One ribbon of northern light, folded like cloth: each fold catches it otherwise."""
    body, step = "", 24
    for x in range(-step, WIDTH + step, step):
        def foot(at):
            return base + swing * math.sin(at / 270 + phase) + swing * 0.45 * math.sin(at / 118 + phase * 2)
        fold = 0.5 + 0.5 * math.sin(x / 52 + 2.2 * math.sin(x / 210 + phase))
        top = tall * (0.7 + 0.3 * fold) * (0.75 + 0.25 * math.sin(x / 400 + phase))
        opacity = light * (0.35 + 0.65 * fold) * dice.uniform(0.9, 1)
        body += (f'<path d="M{x} {foot(x):.0f}L{x + step} {foot(x + step):.0f}L{x + step + 8} {foot(x + step) - top:.0f}L{x + 8} {foot(x) - top:.0f}Z" '
                 f'fill="url(#{tone})" opacity="{opacity:.2f}"/>')
    return body


def ridge(dice, base, height, step, light, dark):
    """Mountains with a lit and a shaded side."""
    body, x = "", -step
    while x < WIDTH + step:
        wide = step * dice.uniform(0.8, 1.3)
        peak = base - height * dice.uniform(0.45, 1)
        middle = x + wide * dice.uniform(0.4, 0.6)
        fold = middle + wide * dice.uniform(0.08, 0.2)
        body += path(f"M{x - wide * 0.35:.0f} {HEIGHT}L{middle:.0f} {peak:.0f}L{fold:.0f} {HEIGHT}Z", light)
        body += path(f"M{middle:.0f} {peak:.0f}L{x + wide * 1.35:.0f} {HEIGHT}L{fold:.0f} {HEIGHT}Z", dark)
        body += path(f"M{middle:.0f} {peak:.0f}L{middle - wide * 0.1:.0f} {peak + height * 0.2:.0f}L{middle:.0f} {peak + height * 0.13:.0f}L{fold - wide * 0.04:.0f} {peak + height * 0.24:.0f}Z",
                     blend(light, WHITE, 0.5))
        x += wide * 0.8
    return body


def sky():
    dice = random.Random(6)
    body = "<defs>" + fade("night", (0, "#0A1030", 1), (0.55, "#14315A", 1), (1, "#1E5570", 1))
    body += fade("green", (0, VIOLET, 0), (0.45, VIOLET, 0.35), (0.85, GREEN, 0.8), (1, GREEN, 0))
    body += fade("violet", (0, "#B05CFF", 0), (0.6, VIOLET, 0.6), (1, GREEN, 0)) + "</defs>"
    body += f'<rect width="{WIDTH}" height="{HEIGHT}" fill="url(#night)"/>'
    for _ in range(150):
        x, y, r = dice.uniform(0, WIDTH), dice.uniform(0, 620), dice.choice((1, 1, 1.4, 2.2))
        body += f'<circle cx="{x:.0f}" cy="{y:.0f}" r="{r}" fill="{WHITE}" opacity="{dice.uniform(0.25, 0.9):.2f}"/>'
    body += curtain(dice, 430, 70, 420, 0.7, 0.4, "violet") + curtain(dice, 560, 60, 400, 0.95, 2.1, "green")
    body += ridge(dice, 800, 260, 420, "#2C5F80", "#1D4566") + ridge(dice, 960, 230, 330, "#234B6B", "#16324F")
    picture("Sky", body + ridge(dice, 1090, 170, 300, "#16304A", "#0E2036"))


def emblem(rim, light, jewel):
    """The season's hexagon, whose field holds the level. The passes add a jewel above it."""
    body = path(polygon(64, 66, 60, 6), blend(rim, DEEP, 0.5)) + path(polygon(64, 64, 58, 6), rim) + path(polygon(64, 64, 48, 6), NAVY)
    body += path("M22.5 64V40L64 16L105.5 40V64Z", blend(NAVY, light, 0.22))
    if jewel:
        body += path("M64 0L80 12L64 28L48 12Z", blend(light, DEEP, 0.25)) + path("M64 0L80 12H48Z", light) + path("M64 0L72 12H56Z", WHITE)
    return body


if __name__ == "__main__":
    sky()
    for name, look in {"Level": ("#8FA6C6", "#C4D6EE", False), "LevelPremium": ("#FFB52E", "#FFD27A", True), "LevelPremiumPlus": (GREEN, "#B9A6FF", True)}.items():
        save("Season", name, emblem(*look))
