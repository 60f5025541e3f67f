"""Makes what one shoots at on the range: content/Models/Range.
Run: blender -b --python art/things/targets.py"""

import math
import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path[:0] = [str(HERE), str(HERE.parent / "kit")]

import shapes
from mathutils import Matrix

CONTENT = HERE.parents[1] / "content"
# Boards are drawn from the side and turned to face whoever shoots.
FACE = Matrix.Rotation(math.pi / 2, 4, "Z")
PALETTE = dict(White=dict(colour="#F2EEE4", rough=0.7), Teal=dict(colour="#2F9E8F", rough=0.6), Amber=dict(colour="#FFB52E", rough=0.5),
               Steel=dict(colour="#3A4150", rough=0.5), Navy=dict(colour="#2A3F66", rough=0.7), Rope=dict(colour="#C9A468", rough=0.8))


def corner(i, radius, height):
    angle = i * math.tau / 6
    return math.sin(angle) * radius, height + math.cos(angle) * radius


def board(m, height=1.34, radius=0.46):
    """Six wedges on a sled: each flies off by itself."""
    stand = m.node("Stand")
    stand.box("Steel", (0, 0, 0.035), (0.56, 0.3, 0.07), bevel=0.015)
    stand.box("Steel", (0, -0.035, 0.5), (0.05, 0.03, 0.9), bevel=0.006)
    for i in range(6):
        middle = [sum(c) / 2 for c in zip(corner(i, radius * 0.62, height), corner(i + 1, radius * 0.62, height))]
        wedge = m.node(f"Piece{i + 1}", (-middle[0], 0, middle[1]))
        for mat, inner, outer, half in (("White", 0.64, 1, 0.016), ("Teal", 0.3, 0.64, 0.02), ("Amber", 0, 0.3, 0.024)):
            points = [corner(i, radius * outer, height), corner(i + 1, radius * outer, height)]
            points += [corner(i + 1, radius * inner, height), corner(i, radius * inner, height)] if inner else [(0, height)]
            wedge.prism(mat, points, half, bevel=0.004, place=FACE)


def dummy(m):
    """Turns on its post when struck."""
    post = m.node("Post")
    post.lathe("Steel", [(0, 0.3), (0.05, 0.3), (0.08, 0.2), (0.09, 0.045), (0.7, 0.045)], sides=8, place=Matrix.Rotation(math.pi / 2, 4, "X"), flat=True)
    trunk = m.node("Trunk", (0, 0, 0.7))
    up = Matrix.Rotation(math.pi / 2, 4, "X")
    trunk.lathe("Navy", [(0.66, 0.16), (0.72, 0.2), (1.05, 0.2), (1.36, 0.25), (1.45, 0.14), (1.5, 0.07)], sides=8, place=up, flat=True)
    for low in (0.8, 0.96):
        trunk.lathe("Rope", [(low, 0.203), (low + 0.01, 0.218), (low + 0.05, 0.218), (low + 0.06, 0.203)], sides=8, place=up, flat=True)
    trunk.lathe("Rope", [(1.47, 0.06), (1.52, 0.12), (1.66, 0.145), (1.76, 0.11), (1.8, 0.03)], sides=8, place=up, flat=True)
    trunk.box("Rope", (0, 0, 1.28), (1.1, 0.08, 0.08), bevel=0.02)
    for side in (-1, 1):
        trunk.box("Amber", (side * 0.56, 0, 1.28), (0.1, 0.12, 0.12), bevel=0.02)


for name, build in (("Board", board), ("Dummy", dummy)):
    shapes.clear()
    model = shapes.Model(PALETTE)
    build(model)
    things = model.finish(reach=0.25, strength=0.7)
    target = CONTENT / "Models" / "Range" / f"{name}.glb"
    target.parent.mkdir(parents=True, exist_ok=True)
    shapes.export(target, things)
    print("THING", name, shapes.triangles(things), "triangles")
