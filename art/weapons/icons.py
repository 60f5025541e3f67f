"""Pictures of the weapons for lists, shops and the kill feed, taken from the models themselves.
Run: blender -b --python art/weapons/icons.py [-- NAME...]"""

import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path[:0] = [str(HERE), str(HERE.parent / "kit")]

import bpy
from mathutils import Vector

import build
import shapes
import studio
from variants import PAINTS, VARIANTS

OUT = HERE.parents[1] / "content" / "Textures" / "Weapons"
# From the right, a little from the front and from above; the muzzle points right.
TOWARD = (-1, -0.26, -0.24)


# Of these one holds two: the second lies behind, a little higher.
PAIRS = {"Lovebirds": (0.05, 0.075, 0.055)}


def things(variant):
    made = build.build(variant)
    if variant[0] in PAIRS:
        for first in list(made):
            second = first.copy()
            second.location += Vector(PAIRS[variant[0]])
            bpy.context.scene.collection.objects.link(second)
            made.append(second)
    return made


def picture(variant, icon, **more):
    shown = things(variant)
    shapes.show_vertex_colours()
    studio.light(1.6)
    studio.icon(shown, TOWARD, icon, (512, 256), edge=True, **more)


if __name__ == "__main__":
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    for variant in VARIANTS:
        name, kind, builder, measures, palette = variant
        if wanted and name not in wanted:
            continue
        folder, solid = OUT / name, OUT / "WeaponSolid" / f"{name}Solid.png"
        picture(variant, folder / f"{name}.png", glow=folder / f"{name}_glow.png", solid=solid, solid_size=(256, 128))
        if kind == "Grenade":
            (OUT / "WeaponSolid" / "GrenadeSolid.png").write_bytes(solid.read_bytes())
        for weapon, paint, colour in PAINTS:
            if weapon == name:
                painted = palette | dict(Body=palette["Body"] | dict(colour=colour))
                picture((name, kind, builder, measures, painted), folder / f"{name}_{paint}.png")
