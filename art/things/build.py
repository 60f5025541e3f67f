"""Makes the models of small things under content/Models and their icons where the game looks for them.
Run: blender -b --python art/things/build.py [-- NAME...]"""

import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path[:0] = [str(HERE), str(HERE.parent / "kit")]

import shapes
import studio
from things import AMBER, DARK, NAVY, STEEL, WHITE, adrenaline, case, cash, charm, gold, guards, helmet, keys, medkit, vest

CONTENT = HERE.parents[1] / "content"
TEXTURES = CONTENT / "Textures"
# From the front, the right and above.
TOWARD = (-0.55, -1, -0.42)


def colours(body, **more):
    return dict(Body=dict(colour=body, rough=0.5), Dark=DARK, Steel=STEEL, Accent=AMBER, White=WHITE) | more


def metal(colour):
    return dict(colour=colour, metal=0.35, rough=0.35)


def shining(colour, glow=0.8):
    return dict(colour=colour, rough=0.3, glow=glow)


def chest(name, body, trim, shine, rich, **more):
    return (name, f"Cases/{name}", case, dict(rich=rich, **more), colours(body, Trim=trim, Glow=shining(shine)), TEXTURES / "Cases" / name, None)


def consumable(name, builder, **more):
    return (name, f"Items/{name}", builder, {}, colours("#F2F5FA", **more), TEXTURES / "Consumable" / name, TEXTURES / "Consumable" / "ConsumableGlow" / name)


def armour(name, part, builder):
    return (f"{name}{part}", f"Items/{name}{part}", builder, {}, colours("#5F7FB4", Glass=shining("#5CCBFF", 0.3)), TEXTURES / "Armors" / part / name,
            TEXTURES / "Armors" / "ArmorGlow" / part / name)


def money(name, builder, body, bright):
    return (name, f"Items/{name}", builder, {}, colours(body, Bright=dict(colour=bright, rough=0.35)), TEXTURES / "Currency" / name, None)


# name, model under content/Models, builder, measures, materials, icon, icon's glow
THINGS = [
    consumable("Medkit", medkit, Green=dict(colour="#3CCB7F", rough=0.5)),
    consumable("Adrenaline", adrenaline, Orange=dict(colour="#FF7A2E", rough=0.45), Glow=shining("#FFD34E", 0.9)),
    armour("Ridge", "Head", helmet), armour("Ridge", "UpperBodies", vest), armour("Ridge", "LowerBodies", guards),
    chest("SupplyCase", "#4F7C57", NAVY, "#BFF7C8", 0, straps=True),
    chest("CommonCase", "#9AA7B8", DARK, "#F2F5FA", 1),
    chest("RareCase", "#2F7FD0", metal("#C9D6E8"), "#9FD4FF", 2),
    chest("EpicCase", "#7C3FD0", metal("#D9C2F2"), "#E0A8FF", 3),
    chest("ExoticCase", "#D2571C", metal("#F7C948"), "#FFD08A", 4),
    chest("PremiumCase", "#26346B", metal("#7A6BFF"), "#3DF0C8", 5),
    money("Cash", cash, "#5FC27E", "#F2F5FA"), money("Gold", gold, "#F2B62E", "#FFE08A"), money("Keys", keys, "#A57BF2", "#E2D2FF"),
    ("Facet", "Charms/Facet", charm, {}, colours("#31405E"), CONTENT / "WeaponsAccessories" / "Charms" / "Views" / "Facet", None),
]


if __name__ == "__main__":
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    for name, path, builder, measures, palette, icon, glow in THINGS:
        if wanted and name not in wanted:
            continue
        shapes.clear()
        model = shapes.Model(palette)
        builder(model, measures)
        size = 0.03 if path.startswith("Charms") else 0.15
        things = model.finish(reach=size, strength=0.7)
        target = CONTENT / "Models" / f"{path}.glb"
        target.parent.mkdir(parents=True, exist_ok=True)
        shapes.export(target, things)
        print("THING", name, shapes.triangles(things), "triangles")
        shapes.show_vertex_colours()
        studio.light(1.35)
        studio.icon(things, TOWARD, icon.with_suffix(".png"), (256, 256), glow=glow and glow.with_suffix(".png"))
