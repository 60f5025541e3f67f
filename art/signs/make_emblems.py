"""Makes the pictures that stand for people and their standing, and the grounds of the menu:
content/Textures/{Avatars,Emoticons,Ranks,Leagues,Backgrounds}.

Run: python3 art/signs/make_emblems.py
"""

import math
import pathlib

OUT = pathlib.Path(__file__).resolve().parents[2] / "content" / "Textures"
NAVY, DEEP, WHITE, AMBER = "#18243A", "#0E1726", "#F2F5FA", "#FFB52E"


def path(d, fill="none", stroke=None, width=0):
    line = f' stroke="{stroke}" stroke-width="{width}" stroke-linecap="round" stroke-linejoin="round"' if stroke else ""
    return f'<path d="{d}" fill="{fill}"{line}/>'


def circle(x, y, r, fill):
    return f'<circle cx="{x:g}" cy="{y:g}" r="{r:g}" fill="{fill}"/>'


def oval(x, y, rx, ry, fill):
    return f'<ellipse cx="{x:g}" cy="{y:g}" rx="{rx:g}" ry="{ry:g}" fill="{fill}"/>'


def mirrored(shape):
    """The shape and its reflection across the middle of a 128-unit picture."""
    return shape + f'<g transform="matrix(-1 0 0 1 128 0)">{shape}</g>'


def blend(a, b, share):
    parts = [(int(a[i:i + 2], 16), int(b[i:i + 2], 16)) for i in (1, 3, 5)]
    return "#" + "".join(f"{round(p + (q - p) * share):02X}" for p, q in parts)


def polygon(x, y, r, corners, turn=-90):
    points = [(x + r * math.cos(math.radians(turn + 360 * i / corners)), y + r * math.sin(math.radians(turn + 360 * i / corners))) for i in range(corners)]
    return "M" + "L".join(f"{px:.1f} {py:.1f}" for px, py in points) + "Z"


def star(x, y, r):
    points = []
    for i in range(10):
        reach = r if i % 2 == 0 else r * 0.46
        angle = math.radians(-90 + 36 * i)
        points.append(f"{x + reach * math.cos(angle):.1f} {y + reach * math.sin(angle):.1f}")
    return "M" + "L".join(points) + "Z"


def save(folder, name, body, size=128):
    target = OUT / folder
    target.mkdir(parents=True, exist_ok=True)
    (target / f"{name}.svg").write_text(f'<svg xmlns="http://www.w3.org/2000/svg" width="{size}" height="{size}" viewBox="0 0 {size} {size}">{body}</svg>\n')


# Avatars: heads of animals, all with the same eyes, so that they look like one team.
POINTED = "M30 62L28 22L58 40Z"
ROUND = "M22 38a14 14 0 1 0 28 0a14 14 0 1 0 -28 0Z"
LONG = "M40 52C28 30 30 8 40 8C52 8 54 30 56 46Z"
TUFTED = "M32 58L22 20L56 38Z"
NO_EARS = ""

# name: ground, fur, second colour, ears, muzzle
ANIMALS = {
    "Fox": ("#2C5E7A", "#E8743B", WHITE, POINTED, "cheeks"),
    "Wolf": ("#7A3B4E", "#8FA0B8", WHITE, POINTED, "cheeks"),
    "Bear": ("#3E6B4A", "#9A6239", "#E5BE8F", ROUND, "snout"),
    "Panda": ("#C9553F", WHITE, "#27303F", ROUND, "patches"),
    "Owl": ("#5B4A8A", "#B98A52", "#F0DDB4", TUFTED, "beak"),
    "Rabbit": ("#3B7F7C", "#E9DCCB", "#F2A7A0", LONG, "snout"),
    "Frog": ("#B5782A", "#6FB35A", "#D8EFA8", "M26 40a15 15 0 1 0 30 0a15 15 0 1 0 -30 0Z", "wide"),
    "Lynx": ("#34557F", "#D9A75E", "#FBEFD9", TUFTED, "cheeks"),
    "Penguin": ("#2F8FB0", "#22304A", WHITE, NO_EARS, "beak"),
    "Raven": ("#A3752F", "#2B3346", "#46536E", NO_EARS, "beak"),
    "Pig": ("#4A6E9A", "#F2A0A5", "#E27C86", POINTED, "snout"),
    "Tiger": ("#2E6A55", "#F29A35", WHITE, ROUND, "stripes"),
}


def avatar(ground, fur, second, ears, muzzle):
    body = f'<rect width="128" height="128" fill="{ground}"/>' + path("M0 128V96L128 40V128Z", blend(ground, DEEP, 0.25))
    body += path("M20 128C22 106 44 98 64 98C84 98 106 106 108 128Z", blend(fur, DEEP, 0.3))
    if ears:
        body += mirrored(path(ears, fur) + f'<g transform="translate(12.4 13.2) scale(0.68)">{path(ears, blend(fur, DEEP, 0.3))}</g>')
    body += path("M64 30C92 30 104 50 104 70C104 94 86 108 64 108C42 108 24 94 24 70C24 50 36 30 64 30Z", fur)
    eye_y = 66
    if muzzle == "cheeks":
        body += mirrored(path("M24 72C40 70 56 78 64 92V108C42 108 25 94 24 72Z", second)) + oval(64, 88, 8, 6, DEEP)
    elif muzzle == "snout":
        body += oval(64, 88, 20, 14, second) + oval(64, 82, 8, 5.5, DEEP) + path("M64 87V94", stroke=DEEP, width=3)
    elif muzzle == "patches":
        body += mirrored(f'<g transform="rotate(28 44 66)">{oval(44, 66, 12, 16, second)}</g>') + oval(64, 86, 8, 5.5, DEEP) + path("M54 94Q64 102 74 94", stroke=DEEP, width=3)
    elif muzzle == "beak":
        body += mirrored(circle(46, eye_y, 18, second)) + path("M54 78H74L64 98Z", AMBER)
    elif muzzle == "wide":
        eye_y = 42
        body += oval(64, 90, 30, 14, second) + path("M38 82Q64 100 90 82", stroke=DEEP, width=4)
    elif muzzle == "stripes":
        body += mirrored(path("M25 62L42 66L24 74ZM28 84L44 82L34 94ZM54 30L62 48L64 30Z", DEEP)) + oval(64, 90, 18, 12, second) + oval(64, 84, 8, 5.5, DEEP)
    eye = circle(46, eye_y, 8.5, WHITE) + circle(47.5, eye_y + 0.5, 5.5, DEEP) + circle(45.5, eye_y - 2, 1.8, WHITE)
    return body + mirrored(eye)


# Emoticons: eyes, mouth and what else is in the face.
def arc(x, y, w, bend):
    return path(f"M{x - w} {y}Q{x} {y + bend} {x + w} {y}", stroke=DEEP, width=7)


DOTS = mirrored(circle(44, 54, 8, DEEP))
CLOSED = mirrored(arc(44, 58, 10, -14))
CROSSED = mirrored(path("M36 46L52 62M52 46L36 62", stroke=DEEP, width=7))
LAUGH = path("M34 72H94C94 94 80 104 64 104C48 104 34 94 34 72Z", DEEP) + path("M46 95C50 86 78 86 82 95C78 101 71 104 64 104C57 104 50 101 46 95Z", "#F0483E")
HEART = path("M44 70C20 54 28 36 38 38C42 39 44 42 44 45C44 42 46 39 50 38C60 36 68 54 44 70Z", "#F0483E")

EMOTICONS = {
    "Smile": ("#FFC940", DOTS + arc(64, 78, 24, 26)),
    "Laugh": ("#FFC940", CLOSED + LAUGH),
    "Sad": ("#5DA9E8", DOTS + arc(64, 92, 20, -22)),
    "Angry": ("#F0663E", DOTS + mirrored(path("M30 36L54 46", stroke=DEEP, width=7)) + arc(64, 92, 20, -18)),
    "Wink": ("#FFC940", circle(44, 54, 8, DEEP) + arc(84, 58, 10, -14) + arc(64, 78, 24, 24)),
    "Cool": ("#FFC940", mirrored(path("M20 44H64V52C64 66 30 70 26 52Z", DEEP)) + arc(66, 84, 20, 16)),
    "Love": ("#FF9AA8", mirrored(HEART) + arc(64, 82, 20, 24)),
    "Dizzy": ("#9FD36A", CROSSED + path("M40 90Q48 80 56 90T72 90T88 90", stroke=DEEP, width=7)),
    "Shock": ("#B58CFF", mirrored(circle(44, 50, 12, WHITE) + circle(44, 50, 5, DEEP)) + oval(64, 88, 11, 15, DEEP)),
}


def emoticon(colour, face):
    return circle(64, 64, 58, blend(colour, DEEP, 0.35)) + circle(64, 61, 55, colour) + path("M20 46C28 24 46 14 64 14C82 14 100 24 108 46C92 32 36 32 20 46Z", blend(colour, WHITE, 0.4)) + face


METALS = ["#B87B4E", "#B7C3D4", "#FFC940", "#54D0C0", "#6FA8FF", "#B58CFF"]
RED = "#F0564A"


def plate(colour):
    """The game's hexagon as a badge: rim, field and a lit upper half."""
    return (path(polygon(64, 64, 60, 6), blend(colour, DEEP, 0.45)) + path(polygon(64, 62, 55, 6), colour)
            + path(polygon(64, 62, 45, 6), NAVY) + path("M25 62V39.5L64 17L103 39.5V62Z", blend(NAVY, WHITE, 0.09)))


def laurel(colour):
    """Two twigs that leave the top open."""
    leaves = ""
    for i, turn in enumerate((70, 42, 14, -14)):
        x, y = 64 + 31 * math.cos(math.radians(turn)), 63 + 31 * math.sin(math.radians(turn))
        leaves += f'<g transform="translate({x:.1f} {y:.1f}) rotate({turn + 12})">{path("M0 -9C6 -4 6 4 0 9C-6 4 -6 -4 0 -9Z", blend(colour, WHITE, 0.15 * i))}</g>'
    return mirrored(leaves)


def high_rank(number):
    """Above the tenth: a star over one or two chevrons, then one to three stars in laurels, and a red one at the top."""
    if number == 16:
        return plate(RED) + laurel(METALS[2]) + path(star(64, 57, 23), WHITE) + path(polygon(64, 58, 7, 6), RED)
    if number < 13:
        step, colour = number - 10, METALS[3]
        top = 76 - 6 * step
        chevrons = "".join(path(f"M40 {top + 16 + i * 14}L64 {top + 2 + i * 14}L88 {top + 16 + i * 14}", stroke=colour, width=8) for i in range(step))
        return plate(colour) + chevrons + path(star(64, top - 22, 20), WHITE)
    places = {13: [(64, 57, 19)], 14: [(52, 59, 12), (76, 59, 12)], 15: [(64, 44, 12), (52, 65, 12), (76, 65, 12)]}[number]
    return plate(METALS[4]) + laurel(METALS[4]) + "".join(path(star(*place), WHITE) for place in places)


def rank(number):
    """One to three chevrons, the same below a star, then stars alone; the tenth has a large one."""
    if number > 10:
        return high_rank(number)
    tier = (number - 1) // 3
    step = (number - 1) % 3 + 1
    colour = METALS[min(tier, 2)] if number < 10 else METALS[5]
    body = plate(colour)
    if tier < 2:
        gap = 16 - 3 * tier
        top = 60 - step * gap / 2 + 5 * tier
        body += "".join(path(f"M42 {top + 16 + i * gap}L64 {top + 2 + i * gap}L86 {top + 16 + i * gap}", stroke=colour, width=8 - tier) for i in range(step))
        return body + (path(star(64, top - 11, 12), WHITE) if tier == 1 else "")
    if number == 10:
        return body + path(star(64, 64, 34), WHITE) + path(polygon(64, 65, 10, 6), METALS[5])
    places = {1: [(64, 64, 26)], 2: [(47, 64, 17), (81, 64, 17)], 3: [(64, 46, 16), (46, 76, 16), (82, 76, 16)]}[step]
    return body + "".join(path(star(*place), colour) for place in places)


def league(number):
    colour = METALS[number - 1]
    wing = "".join(path(f"M36 {40 + i * 15}L{2 + i * 7} {26 + i * 17}Q{6 + i * 7} {48 + i * 15} 36 {58 + i * 13}Z", blend(colour, DEEP, 0.12 + 0.14 * i)) for i in (2, 1, 0))
    shield = path("M64 14L100 28V62C100 88 84 104 64 116C44 104 28 88 28 62V28Z", blend(colour, DEEP, 0.4))
    field = path("M64 22L93 33V62C93 83 80 96 64 106C48 96 35 83 35 62V33Z", colour)
    half = path("M64 22L93 33V62C93 83 80 96 64 106Z", blend(colour, DEEP, 0.18))
    return mirrored(wing) + shield + field + half + path(polygon(64, 62, 22, 6), WHITE) + path(polygon(64, 62, 12, 6), blend(colour, DEEP, 0.3))


# Menu grounds: light from the upper left over the facets of a large hexagon.
GROUNDS = {"Sand": ("#D8A867", "#8A5B45"), "NavyBlue": ("#2B4C7E", "#101B33"), "Night": ("#3A2F63", "#0B0F1E")}


def ground(light, dark):
    body = (f'<defs><linearGradient id="g" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="{light}"/>'
            f'<stop offset="1" stop-color="{dark}"/></linearGradient></defs><rect width="1920" height="1080" fill="url(#g)"/>')
    corners = [(1280 + 900 * math.cos(math.radians(60 * i - 90)), 600 + 900 * math.sin(math.radians(60 * i - 90))) for i in range(7)]
    for i in range(6):
        (ax, ay), (bx, by) = corners[i], corners[i + 1]
        tone = WHITE if i in (4, 5) else DEEP
        body += f'<path d="M1280 600L{ax:.0f} {ay:.0f}L{bx:.0f} {by:.0f}Z" fill="{tone}" opacity="{0.03 + 0.025 * (i % 3):.3f}"/>'
    return f'<svg xmlns="http://www.w3.org/2000/svg" width="1920" height="1080" viewBox="0 0 1920 1080">{body}</svg>\n'


if __name__ == "__main__":
    (OUT / "Backgrounds").mkdir(parents=True, exist_ok=True)
    for name, tones in GROUNDS.items():
        (OUT / "Backgrounds" / f"{name}.svg").write_text(ground(*tones))
    for name, look in ANIMALS.items():
        save("Avatars", name, avatar(*look))
    for name, look in EMOTICONS.items():
        save("Emoticons", name, emoticon(*look))
    for number in range(1, 17):
        save("Ranks", f"Rank{number}", rank(number))
    for number in range(1, 7):
        save("Leagues", f"League{number}", league(number))
