"""Makes content/Models/Weapons/*.glb. Run: blender -b --python art/weapons/build.py [-- NAME...]"""

import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path[:0] = [str(HERE), str(HERE.parent / "kit")]

import shapes
from variants import VARIANTS

OUT = HERE.parents[1] / "content" / "Models" / "Weapons"


def build(variant):
    name, _, builder, measures, palette = variant
    shapes.clear()
    model = shapes.Model(palette)
    builder(model, measures)
    return model.finish(reach=0.045, strength=0.7, pattern=0.25)


if __name__ == "__main__":
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    OUT.mkdir(parents=True, exist_ok=True)
    for variant in VARIANTS:
        if wanted and variant[0] not in wanted:
            continue
        things = build(variant)
        shapes.export(OUT / f"{variant[0]}.glb", things)
        print("WEAPON", variant[0], shapes.triangles(things), "triangles", sorted(t.name for t in things))
