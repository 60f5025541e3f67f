"""Makes the models of small things under content/Models and their icons where the game looks for them.
Run: blender -b --python art/things/build.py [-- NAME...]"""

import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path[:0] = [str(HERE), str(HERE.parent / "kit")]

import shapes
import studio
from armour import guards, helmet, vest
from cases import CASES, casket
from charms import chick, die, facet, ghost, lantern, shard, toadstool
from counter import counter
from holster import holster
from medals import first_steps, furnace, polar_night, woodland
from piles import cash_bag, cash_bundle, cash_roll, cash_truck, gold_box, gold_chest, gold_handful, gold_pouch, gold_vault, keys_board, keys_pair, keys_ring
from plinth import plinth
from things import AMBER, DARK, NAVY, STEEL, WHITE, adrenaline, cash, crown, gold, keys, medkit

CONTENT = HERE.parents[1] / "content"
TEXTURES = CONTENT / "Textures"
# From the front, the right and above.
TOWARD = (-0.55, -1, -0.42)
# Badges face whoever looks.
FLAT = (-0.10, -1, -0.12)


def colours(body, **more):
    return dict(Body=dict(colour=body, rough=0.5), Dark=DARK, Steel=STEEL, Accent=AMBER, White=WHITE) | more


def metal(colour):
    return dict(colour=colour, metal=0.35, rough=0.35)


def shining(colour, glow=0.8):
    return dict(colour=colour, rough=0.3, glow=glow)


def chest(name, body, trim, shine, **more):
    return (name, f"Cases/{name}", casket, CASES[name], colours(body, Trim=trim, Glow=shining(shine, 0.5), **more), TEXTURES / "Cases" / name, None)


def consumable(name, builder, **more):
    return (name, None, builder, {}, colours("#F2F5FA", **more), TEXTURES / "Consumable" / name, TEXTURES / "Consumable" / "ConsumableGlow" / name)


def armour(name, body="#5F7FB4", light=shining("#5CCBFF", 0.3), **more):
    return [(f"{name}{part}", None, builder, dict(make=name), colours(body, Glass=light, **more), TEXTURES / "Armors" / part / name,
             TEXTURES / "Armors" / "ArmorGlow" / part / name) for part, builder in (("Head", helmet), ("UpperBodies", vest), ("LowerBodies", guards))]


def money(name, builder, body, bright):
    return (name, None, builder, {}, colours(body, Bright=dict(colour=bright, rough=0.35)), TEXTURES / "Currency" / name, None)


def pile(name, builder, body, bright):
    """Money as the shop sells it."""
    return (name, None, builder, {}, colours(body, Bright=dict(colour=bright, rough=0.35), Trim=metal("#C9A24A"), Wood=dict(colour="#7A4B2C", rough=0.7),
                                             Leather=dict(colour="#8A5A36", rough=0.8), Safe=dict(colour="#3C4C6E", rough=0.45), Paint=dict(colour="#3F6FB8", rough=0.4),
                                             Glass=dict(colour="#9FD0F2", rough=0.15)), TEXTURES / "Shop" / name, None)


GOLD, CASH, KEYS = ("#F2B62E", "#FFE08A"), ("#5FC27E", "#F2F5FA"), ("#A57BF2", "#E2D2FF")


def charm(name, builder, body, **more):
    return (name, f"Charms/{name}", builder, {}, colours(body, **more), CONTENT / "WeaponsAccessories" / "Charms" / "Views" / name, None)


def medal(name, builder, rim, ground, sign, **more):
    return (name, None, builder, {}, dict(Rim=metal(rim), Body=dict(colour=ground, rough=0.6), Sign=dict(colour=sign, rough=0.4), Dark=dict(colour="#DCE4F0", rough=0.5), **more),
            TEXTURES / "Collections" / name, None)


# name, model under content/Models if the game shows it, builder, measures, materials, icon if it has one, icon's glow
THINGS = [
    consumable("Medkit", medkit, Green=dict(colour="#3CCB7F", rough=0.5)),
    consumable("Adrenaline", adrenaline, Orange=dict(colour="#FF7A2E", rough=0.45), Glow=shining("#FFD34E", 0.9)),
    *armour("Ridge"),
    *armour("Bastion", "#B5533C", shining("#FFC857", 0.35), Accent=dict(colour="#F2F5FA", rough=0.4)),
    *armour("Polaris", "#E6ECF5", shining("#3DF0C8", 1.1), Dark=dict(colour="#232B55", rough=0.5), Accent=dict(colour="#7A6BFF", rough=0.35)),
    chest("SupplyCase", "#4F7C57", NAVY, "#A6F0B4"),
    chest("CommonCase", "#9AA7B8", DARK, "#DDE6F2"),
    chest("RareCase", "#2F7FD0", metal("#C9D6E8"), "#7CC4FF"),
    chest("EpicCase", "#7C3FD0", metal("#D9C2F2"), "#D08BFF"),
    chest("ExoticCase", "#D2571C", metal("#F7C948"), "#FFB347"),
    chest("PremiumCase", "#26346B", metal("#7A6BFF"), "#3DF0C8", Bright=shining("#8F7BFF")),
    chest("PaintCapsule", "#2C9C8E", metal("#DCE6F2"), "#B8FFF0"),
    chest("CharmCapsule", "#D8587E", metal("#F2DCE4"), "#FFD0DE"),
    money("Cash", cash, *CASH), money("Gold", gold, *GOLD), money("Keys", keys, *KEYS),
    pile("GoldHandful", gold_handful, *GOLD), pile("GoldPouch", gold_pouch, *GOLD), pile("GoldBox", gold_box, *GOLD),
    pile("GoldChest", gold_chest, *GOLD), pile("GoldVault", gold_vault, *GOLD),
    pile("CashRoll", cash_roll, *CASH), pile("CashBundle", cash_bundle, *CASH), pile("CashBag", cash_bag, *CASH), pile("CashTruck", cash_truck, *CASH),
    pile("KeysPair", keys_pair, *KEYS), pile("KeysRing", keys_ring, *KEYS), pile("KeysBoard", keys_board, *KEYS),
    ("Crown", None, crown, {}, colours("#F2B62E", Bright=dict(colour="#FFE08A", rough=0.3), Trim=metal("#FFCF52"), Velvet=dict(colour="#5B3FC4", rough=0.8), Gem=shining("#8F7BFF", 0.3)),
     TEXTURES / "Shop" / "Crown", None),
    medal("FirstSteps", first_steps, "#C9D2DE", "#2F7F58", "#FFFFFF"),
    medal("Woodland", woodland, "#C8A45C", "#E9DFC0", "#3F7A3A"),
    medal("Furnace", furnace, "#D9893A", "#33262A", "#F0602A", Bright=shining("#FFC857", 0.7)),
    medal("PolarNight", polar_night, "#7A6BFF", "#1B2450", "#3DF0C8"),
    charm("Facet", facet, "#31405E"),
    charm("Die", die, "#F2F5FA"),
    charm("Chick", chick, "#FFD23E", Wing=dict(colour="#F2A91E", rough=0.6), Accent=dict(colour="#F0702E", rough=0.4)),
    charm("Toadstool", toadstool, "#E0402E", Wing=dict(colour="#E8D9BE", rough=0.7)),
    charm("Lantern", lantern, "#5A4A8C", Glow=shining("#FFB84A", 1.2), Glass=dict(colour="#FFE3A8", rough=0.1, alpha=0.25)),
    charm("Ghost", ghost, "#F2F5FA", Glow=shining("#DCEBFF", 0.35)),
    charm("Shard", shard, "#4A4390", Glow=shining("#2FC9A8", 0.18), Bright=shining("#8F7BFF", 0.2)),
    ("CasePlinth", "Cases/Plinth", plinth, {}, dict(Body=dict(colour="#16213A", rough=0.45), Dark=dict(colour="#0F1727", rough=0.6), Trim=dict(colour="#1D2C4C", rough=0.4), Accent=dict(colour="#B56A0C", rough=0.5), Glow=shining("#FFFFFF", 1.0)), None, None),
    ("KillCounter", "Items/KillCounter", counter, {}, colours("#10161F"), None, None),
    ("Holster", "Items/Holster", holster, {}, colours("#3A3029"), None, None),
]


if __name__ == "__main__":
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    for name, path, builder, measures, palette, icon, glow in THINGS:
        if wanted and name not in wanted:
            continue
        shapes.clear()
        model = shapes.Model(palette)
        builder(model, measures)
        size = 0.03 if path and (path.startswith("Charms") or not icon) else 0.15
        things = model.finish(reach=size, strength=0.7)
        parts = {thing.name: thing for thing in things}
        if "Latch" in parts:
            # It opens with the lid.
            parts["Latch"].parent = parts["Lid"]
            parts["Latch"].location -= parts["Lid"].location
        if path:
            target = CONTENT / "Models" / f"{path}.glb"
            target.parent.mkdir(parents=True, exist_ok=True)
            shapes.export(target, things)
            print("THING", name, shapes.triangles(things), "triangles")
        if not icon:
            continue
        shapes.show_vertex_colours()
        studio.light(1.35)
        if icon.parent.name in ("Shop", "Cases"):
            studio.icon(things, TOWARD, icon.with_suffix(".png"), (448, 448))
        elif icon.parent.name == "Collections":
            studio.icon(things, FLAT, icon.with_suffix(".png"), (96, 96))
            studio.icon(things, FLAT, icon.with_name(f"{icon.name}Big.png"), (384, 384))
        else:
            studio.icon(things, TOWARD, icon.with_suffix(".png"), (256, 256), glow=glow and glow.with_suffix(".png"))
