"""Makes the kit's models, content/Models/Kit/*.glb, and their templates with colliders, content/Kit/*.xml.
Run: blender -b --python art/kit/build.py [-- NAME...]; without names it makes all that content uses.
Farm/Crate is the crate in the farm's colours, Farm every piece of it that scenes use and that isn't there yet."""

import pathlib
import re
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))

import shapes
from piece import THEMES
from pieces import PIECES, shaped

CONTENT = HERE.parents[1] / "content"


def build(name, theme=None):
    piece, made = shaped(name, theme), PIECES[name]
    if not made.lifted:
        piece.body.layer((0.35, 1.1, 2.4))
    return piece, piece.finish(reach=made.room or 0.9, strength=0.42 if made.room else 0.8, floor=None if made.lifted else 0.0, rays=32, hollow=True)


def used():
    """Every piece that content takes from the kit, as Piece or Theme/Piece."""
    found = set()
    for file in CONTENT.rglob("*.xml"):
        found.update(re.findall(r'template="Kit/([\w/]+)"', file.read_text(encoding="utf-8")))
    return sorted(name for name in found if name.split("/")[-1] in PIECES)


def template(piece, path):
    """Upright boxes sit on the piece itself, turned ones on objects of their own. Without a surface named here it is stone."""
    lines = [f'<Object name="{piece.name}" layer="Map">', f'  <ModelRenderer model="Models/Kit/{path}"/>']
    surface = PIECES[piece.name].surface
    if surface not in (None, "Stone"):
        lines.append(f'  <SurfaceIdentifier SurfaceType="{surface}"/>')
    for centre, size, turn, tilt, is_walked in piece.colliders:
        kind = 'BoxCollider isTrigger="true"' if is_walked else "BoxCollider"
        place, extent = numbers(centre[0], centre[2], -centre[1]), numbers(size[0], size[2], size[1])
        if turn or tilt:
            lines.append(f'  <Object name="Collider" layer="Map" position="{place}" rotation="{numbers(tilt, turn, 0)}">')
            lines += [f'    <{kind} size="{extent}"/>', "  </Object>"]
        else:
            lines.append(f'  <{kind} center="{place}" size="{extent}"/>')
    return "\n".join(lines + ["</Object>", ""])


def numbers(*values):
    return " ".join(f"{round(v, 3) + 0.0:g}" for v in values)


def main(wanted):
    models, templates = CONTENT / "Models" / "Kit", CONTENT / "Kit"
    names = []
    for name in wanted or used():
        names += [n for n in used() if n.startswith(name + "/") and not (templates / f"{n}.xml").exists()] if name in THEMES else [name]
    for path in names:
        theme, _, name = path.rpartition("/")
        shapes.clear()
        piece, things = build(name, theme)
        for folder, text in ((models, None), (templates, template(piece, path))):
            file = folder / f"{path}.{'xml' if text else 'glb'}"
            file.parent.mkdir(parents=True, exist_ok=True)
            if text:
                file.write_text(text, encoding="utf-8", newline="\n")
            else:
                shapes.export(file, things)
        print("PIECE", path, shapes.triangles(things), "triangles")


if __name__ == "__main__":
    main(sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else [])
