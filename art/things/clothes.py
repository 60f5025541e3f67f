"""Pictures of clothes, taken from the human body and coloured by the materials in content/Skins.
Run: blender -b --python art/things/clothes.py"""

import math
import pathlib
import sys
import xml.etree.ElementTree as xml

import bmesh
import bpy
import numpy

HERE = pathlib.Path(__file__).resolve().parent
sys.path[:0] = [str(HERE), str(HERE.parent / "kit")]

import shapes
import studio

CONTENT = HERE.parents[1] / "content"
# Class of the skin -> part of the body, the material it colours, and where the camera looks.
PARTS = dict(Tshirts=("Shirt", "Shirt", (-0.35, 1, -0.12)), Pants=("Pants", "Pants", (-0.35, 1, -0.12)), Gloves=("Gloves", "Gloves", (-1, 0.5, -0.15)),
             Glasses=("Glasses", "Lens", (-0.35, 1, -0.10)), Masks=("Mask", "Mask", (-0.35, 1, -0.10)))

# Blender 3.4's importer asks numpy for a name that newer versions dropped.
numpy.bool = bool


def take(skin, part, coloured, toward):
    shapes.clear()
    bpy.ops.import_scene.gltf(filepath=str(CONTENT / "Models" / "People" / "Human.glb"))
    worn = next(o for o in bpy.data.objects if o.type == "MESH" and o.name == part)
    posed = bpy.data.meshes.new_from_object(worn.evaluated_get(bpy.context.evaluated_depsgraph_get()))
    if part == "Gloves":
        _keep_one(posed)
    for other in list(bpy.data.objects):
        bpy.data.objects.remove(other)
    posed.color_attributes[0].name = "Col"
    # The body faces +Y; the studio's light comes from the other side.
    thing = bpy.data.objects.new(part, posed)
    thing.rotation_euler.z = math.pi
    bpy.context.scene.collection.objects.link(thing)
    for mat in posed.materials:
        _free_colour(mat)
    colour = shapes.srgb(_colour_of(skin))
    bpy.data.materials[coloured].node_tree.nodes["Principled BSDF"].inputs["Base Color"].default_value = colour
    shapes.show_vertex_colours()
    studio.light(1.2)
    where, kind = CONTENT / "Textures" / "Skins", skin.parent.name
    studio.icon([thing], toward, where / kind / f"{skin.stem}.png", (256, 256), glow=where / "SkinsGlow" / kind / f"{skin.stem}.png")


def _colour_of(skin):
    """A mask is an object that names its material."""
    root = xml.parse(skin).getroot()
    return root.get("baseColor") or _colour_of(CONTENT / f"{root[0].get('materials')}.xml")


def _keep_one(mesh):
    """One glove of the pair fills the picture."""
    cut = bmesh.new()
    cut.from_mesh(mesh)
    bmesh.ops.delete(cut, geom=[v for v in cut.verts if v.co.x < 0], context="VERTS")
    cut.to_mesh(mesh)


def _free_colour(mat):
    """The importer multiplies the vertex colours in by nodes of its own; takes the plain colour back out of them."""
    socket = mat.node_tree.nodes["Principled BSDF"].inputs["Base Color"]
    for link in list(socket.links):
        plain = [i for i in link.from_node.inputs if i.type == "RGBA" and not i.is_linked]
        if plain:
            socket.default_value = plain[0].default_value
        mat.node_tree.links.remove(link)


if __name__ == "__main__":
    for kind, choice in PARTS.items():
        for skin in sorted((CONTENT / "Skins" / ("" if kind == "Masks" else "Lobby") / kind).glob("*.xml")):
            take(skin, *choice)
