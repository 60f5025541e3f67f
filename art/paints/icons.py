"""Pictures of every gun in every paint, taken like the guns' own.
Run: blender -b --python art/paints/icons.py [-- GUN_OR_PAINT...]"""

import pathlib
import sys
import xml.etree.ElementTree

import bpy

HERE = pathlib.Path(__file__).resolve().parent
sys.path[:0] = [str(HERE.parent / "weapons"), str(HERE.parent / "kit")]

import icons
import shapes
import studio
from variants import VARIANTS

CONTENT = HERE.parents[1] / "content"
PAINTS = [row.split()[1] for row in (CONTENT / "Catalogue" / "GunPaints.txt").read_text().splitlines() if row[:1].isdigit()]
# What the paints' shaders light up where the pattern is opaque: two colours that take turns along the gun, and how strong.
GLOWS = dict(Glacier=("#7FC4E8", "#7FC4E8", 0.4), Molten=("#FFA04A", "#FF6A1E", 1.6), Borealis=("#3DF0C8", "#7A5BFF", 1.1))


def cover(mesh, slot):
    """Which of a paint's materials lies on a part of a gun; the catalogue's compiler knows the same rule."""
    if (mesh, slot) == ("Slide", "Metal") or slot == "Wood":
        return "Body"
    return "Metal" if slot == "Brass" else slot if slot in ("Body", "Grip", "Metal", "Accent") else None


def material(paint, part):
    """The game's own material, as Blender shows it."""
    entry = xml.etree.ElementTree.parse(CONTENT / "WeaponSkins" / paint / f"{part}.xml").getroot()
    mat = shapes.material(f"{paint}{part}", entry.get("baseColor", "#FFFFFF"), metal=float(entry.get("metal", 0)), rough=float(entry.get("roughness", 0.7)))
    nodes, links = mat.node_tree.nodes, mat.node_tree.links
    shader = nodes["Principled BSDF"]
    if entry.get("glow"):
        shader.inputs["Emission"].default_value = shapes.srgb(entry.get("glow"))
    if not entry.get("texture"):
        return mat
    picture = nodes.new("ShaderNodeTexImage")
    picture.image = bpy.data.images.load(str(CONTENT / f"{entry.get('texture')}.png"))
    picture.image.alpha_mode = "CHANNEL_PACKED"
    shade = nodes.new("ShaderNodeVertexColor")
    shade.layer_name = "Col"
    links.new(mix(nodes, links, "MULTIPLY", 1, picture.outputs["Color"], shade.outputs["Color"]), shader.inputs["Base Color"])
    if paint in GLOWS:
        one, other, strength = GLOWS[paint]
        place, parts, wave = nodes.new("ShaderNodeUVMap"), nodes.new("ShaderNodeSeparateXYZ"), nodes.new("ShaderNodeMath")
        links.new(place.outputs["UV"], parts.inputs[0])
        wave.operation = "PINGPONG"
        wave.inputs[1].default_value = 1
        links.new(parts.outputs["X"], wave.inputs[0])
        tint = mix(nodes, links, "MIX", wave.outputs[0], shapes.srgb(one), shapes.srgb(other))
        links.new(mix(nodes, links, "MULTIPLY", 1, tint, picture.outputs["Alpha"]), shader.inputs["Emission"])
        shader.inputs["Emission Strength"].default_value = strength
    return mat


def mix(nodes, links, how, share, one, other):
    node = nodes.new("ShaderNodeMixRGB")
    node.blend_type = how
    for value, socket in zip((share, one, other), node.inputs):
        if isinstance(value, bpy.types.NodeSocket):
            links.new(value, socket)
        else:
            socket.default_value = value
    return node.outputs["Color"]


def take(variant, paints):
    name = variant[0]
    things = icons.things(variant)
    own = {thing: list(thing.data.materials) for thing in things if thing.type == "MESH"}
    studio.light(1.6)
    for paint in paints:
        made = {part: material(paint, part) for part in ("Body", "Grip", "Metal", "Accent")}
        for thing, slots in own.items():
            for i, slot in enumerate(slots):
                thing.data.materials[i] = made.get(cover(thing.name.split(".")[0], slot.name), slot)
        shapes.show_vertex_colours()
        studio.icon(things, icons.TOWARD, icons.OUT / name / f"{name}_{paint}.png", (384, 192), samples=96, edge=True)


if __name__ == "__main__":
    wanted = set(sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else [])
    paints = [paint for paint in PAINTS if paint in wanted] or PAINTS
    guns = [variant for variant in VARIANTS if variant[0] in wanted] or VARIANTS
    for variant in guns:
        if variant[1] not in ("Knife", "Grenade"):
            take(variant, paints)
