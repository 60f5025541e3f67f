"""Pictures of clothes, taken from the human body in the cloth of content/Skins.
Run: blender -b --python art/things/clothes.py -- [names of skins]"""

import math
import pathlib
import sys
import xml.etree.ElementTree as xml

import bmesh
import bpy
import numpy
from mathutils import Matrix

HERE = pathlib.Path(__file__).resolve().parent
sys.path[:0] = [str(HERE), str(HERE.parent / "kit")]

import shapes
import studio

CONTENT = HERE.parents[1] / "content"
# Where the camera looks.
TOWARD = dict(Tshirts=(-0.35, 1, -0.12), Pants=(-0.35, 1, -0.12), Gloves=(-1, 0.5, 0), Glasses=(-0.35, 1, -0.10), Masks=(-0.35, 1, -0.10), Costumes=(-0.35, 1, -0.12))

# Height at which a costume's picture ends, in metres.
WAIST = 0.9

# Degrees by which a hand at rest stands off the body and its picture is tilted, and the height at which it ends once it hangs down.
HAND_TURN, HAND_TILT, WRIST = -40, 15, -0.793

# Blender 3.4's importer asks numpy for a name that newer versions dropped.
numpy.bool = bool


def rows():
    """What the catalogue sells: class, model and number of the cut."""
    lines = [line.split("  ") for line in (CONTENT / "Catalogue" / "Skins.txt").read_text().splitlines() if line and line[0] != "#"]
    head, *rest = [[cell.strip() for cell in line if cell.strip()] for line in lines]
    for cells in rest:
        row = dict(zip(head, cells))
        yield row["class"], row["model"], int(row["materials"].split(":")[0]) if ":" in row["materials"] else 0


def look(kind, model, cut):
    """The file, the part of it that is worn, and its cloth."""
    if kind == "Masks":
        worn = xml.parse(CONTENT / "Skins" / "Masks" / f"{model}.xml").getroot()[0]
        return worn.get("model"), worn.get("part"), worn.get("materials")
    # The player sees his own from near: they have guards and seams that others' lack.
    if kind == "Gloves":
        return "Models/People/Arms", "Gloves", f"Skins/Lobby/{kind}/{model}"
    slots = xml.parse(CONTENT / "Characters" / "Match" / "Body.xml").getroot().iter("Slot")
    meshes = next(slot.get("meshes") for slot in slots if slot.get("skinClass") == kind)
    return "Models/People/Human", meshes.split()[cut].lstrip("#"), f"Skins/Lobby/{kind}/{model}"


def take(kind, model, cut):
    shapes.clear()
    file, part, skin = (f"Models/People/{model}", None, None) if kind == "Costumes" else look(kind, model, cut)
    bpy.ops.import_scene.gltf(filepath=str(CONTENT / f"{file}.glb"))
    # The importer adds a ball that stands for the joints.
    worn = [o for o in bpy.data.objects if o.type == "MESH" and o.parent and (part is None or o.name == part)]
    if kind == "Gloves":
        worn[0].parent.data.pose_position = "REST"
    graph = bpy.context.evaluated_depsgraph_get()
    posed = [bpy.data.meshes.new_from_object(o.evaluated_get(graph)) for o in worn]
    # One glove of the pair fills the picture, and so does a costume without its legs.
    if kind == "Gloves":
        _drop(posed[0], lambda place: place.x > 0)
        posed[0].transform(Matrix.Rotation(math.radians(HAND_TURN), 4, "Y"))
        _drop(posed[0], lambda place: place.z > WRIST + 0.001, WRIST)
        posed[0].transform(Matrix.Rotation(math.radians(HAND_TILT), 4, "X"))
    if kind == "Costumes":
        _drop(posed[0], lambda place: place.z < WAIST - 0.001 and abs(place.x) < 0.25, WAIST)
    for other in list(bpy.data.objects):
        bpy.data.objects.remove(other)
    things = []
    for mesh in posed:
        mesh.color_attributes[0].name = "Col"
        thing = bpy.data.objects.new(mesh.name, mesh)
        # The body faces +Y; the studio's light comes from the other side.
        thing.rotation_euler.z = math.pi
        bpy.context.scene.collection.objects.link(thing)
        things.append(thing)
        for mat in mesh.materials:
            _free_colour(mat)
    shapes.show_vertex_colours()
    if skin:
        for mat in posed[0].materials:
            _cover(mat, xml.parse(CONTENT / f"{skin}.xml").getroot())
    studio.light(1.2)
    where = CONTENT / "Textures" / "Skins"
    studio.icon(things, TOWARD[kind], where / kind / f"{model}.png", (256, 256), glow=None if kind == "Costumes" else where / "SkinsGlow" / kind / f"{model}.png")


def _drop(mesh, unwanted, height=None):
    cut = bmesh.new()
    cut.from_mesh(mesh)
    # Whole triangles would leave a torn edge.
    if height is not None:
        bmesh.ops.bisect_plane(cut, geom=[*cut.verts, *cut.edges, *cut.faces], plane_co=(0, 0, height), plane_no=(0, 0, 1))
    bmesh.ops.delete(cut, geom=[v for v in cut.verts if unwanted(v.co)], context="VERTS")
    cut.to_mesh(mesh)


def _free_colour(mat):
    """The importer multiplies the vertex colours in by nodes of its own; takes the plain colour back out of them."""
    socket = mat.node_tree.nodes["Principled BSDF"].inputs["Base Color"]
    for link in list(socket.links):
        plain = [i for i in link.from_node.inputs if i.type == "RGBA" and not i.is_linked]
        if plain:
            socket.default_value = plain[0].default_value
        mat.node_tree.links.remove(link)


def _cover(mat, skin):
    """Puts the skin's picture where the plain colour was."""
    tree = mat.node_tree
    shader = tree.nodes["Principled BSDF"]
    shader.inputs["Roughness"].default_value = float(skin.get("roughness"))
    picture = tree.nodes.new("ShaderNodeTexImage")
    picture.image = bpy.data.images.load(str(CONTENT / f"{skin.get('texture')}.png"))
    # It tells what is gear, which would turn black.
    picture.image.alpha_mode = "NONE"
    mix = shader.inputs["Base Color"].links[0].from_node
    free = next(i for i in mix.inputs if i.type == "RGBA" and not i.is_linked)
    tree.links.new(picture.outputs["Color"], free)


if __name__ == "__main__":
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    for row in rows():
        if not wanted or row[1] in wanted:
            take(*row)
