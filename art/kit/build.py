"""Makes the kit's models, content/Models/Kit/*.glb, and their templates with colliders, content/Kit/*.xml.
Run: blender -b --python art/kit/build.py [-- NAME...]"""

import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))

import shapes
from piece import Piece
from pieces import PIECES

CONTENT = HERE.parents[1] / "content"

# Pieces that hang or lie above the ground, which then must not darken their foot.
LIFTED = {"Floor4", "Floor2", "RoofGable", "Parapet2", "Parapet4", "WallLamp", "LampString", "Hills", "Clouds"}


def build(name):
    piece = Piece(name)
    PIECES[name](piece)
    return piece, piece.finish(reach=0.9, strength=0.8, floor=None if name in LIFTED else 0.0, rays=32, hollow=name != "Door")


def template(piece):
    """Upright boxes sit on the piece itself, turned ones on objects of their own."""
    lines = [f'<Object name="{piece.name}" layer="Map">', f'  <ModelRenderer model="Models/Kit/{piece.name}"/>']
    for centre, size, turn, tilt in piece.colliders:
        place, extent = numbers(centre[0], centre[2], -centre[1]), numbers(size[0], size[2], size[1])
        if turn or tilt:
            lines.append(f'  <Object name="Collider" layer="Map" position="{place}" rotation="{numbers(tilt, turn, 0)}">')
            lines += [f'    <BoxCollider size="{extent}"/>', "  </Object>"]
        else:
            lines.append(f'  <BoxCollider center="{place}" size="{extent}"/>')
    return "\n".join(lines + ["</Object>", ""])


def numbers(*values):
    return " ".join(f"{round(v, 3) + 0.0:g}" for v in values)


if __name__ == "__main__":
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    models, templates = CONTENT / "Models" / "Kit", CONTENT / "Kit"
    models.mkdir(parents=True, exist_ok=True)
    templates.mkdir(exist_ok=True)
    for name in wanted or PIECES:
        shapes.clear()
        piece, things = build(name)
        shapes.export(models / f"{name}.glb", things)
        (templates / f"{name}.xml").write_text(template(piece), encoding="utf-8", newline="\n")
        print("PIECE", name, shapes.triangles(things), "triangles")
