"""Draws a model file to look at: blender -b --python art/people/preview.py -- FILE OUT.png [options]

  clip=Name[,..]   filmstrips, one row a clip, instead of eight sides             moments=6  pictures in a row
  hide=A,B         objects to leave out        look=x,y,z  middle of the picture      size=1.9  height seen, metres
  angles=0,90      sides to look from, degrees (0 is the front, 90 its left)          item=FILE an item's model for the right hand
  back=1           camera stands at the origin and looks forward, as a player sees the arms; fov=55 is how high its view is
  pixels=360,560   size of each picture            samples=24  more of them for less noise
"""
import os
import sys
import tempfile
import bpy
import numpy as np
from mathutils import Vector

np.bool = bool  # the bundled importer still asks for it

path, target, *rest = sys.argv[sys.argv.index('--') + 1:]
options = dict(o.split('=', 1) if '=' in o else (o, '1') for o in rest)

one_shot = os.path.join(tempfile.mkdtemp(), 'shot.png')
bpy.ops.wm.read_factory_settings(use_empty=True)
bpy.ops.import_scene.gltf(filepath=path, bone_heuristic='BLENDER')
scene = bpy.context.scene
rig = next(o for o in scene.objects if o.type == 'ARMATURE')
for thing in list(scene.objects):
    if thing.name in options.get('hide', '').split(',') or (thing.type == 'MESH' and thing.parent is None):
        thing.hide_render = True
if 'item' in options:
    known = set(scene.objects)
    bpy.ops.import_scene.gltf(filepath=options['item'])
    # A joint keeps the file's axes, which have y up; what is imported has z up.
    hand = bpy.data.objects.new('hand', None)
    scene.collection.objects.link(hand)
    hand.parent, hand.parent_type, hand.parent_bone = rig, 'BONE', 'ItemRight'
    hand.location = (0, -rig.data.bones['ItemRight'].length, 0)
    hand.rotation_euler = (np.radians(-90), 0, 0)
    for thing in set(scene.objects) - known - {hand}:
        if thing.parent is None:
            thing.parent = hand

for material in bpy.data.materials:
    if not material.use_nodes:
        continue
    tree = material.node_tree
    shader = next((n for n in tree.nodes if n.type == 'BSDF_PRINCIPLED'), None)
    if shader and not shader.inputs['Base Color'].is_linked:
        color = tree.nodes.new('ShaderNodeVertexColor')
        mesh = next((o.data for o in scene.objects if o.type == 'MESH' and material.name in o.data.materials), None)
        color.layer_name = mesh.color_attributes[0].name if mesh and mesh.color_attributes else 'Col'
        mix = tree.nodes.new('ShaderNodeMixRGB')
        mix.blend_type = 'MULTIPLY'
        mix.inputs[0].default_value = 1
        mix.inputs[1].default_value = shader.inputs['Base Color'].default_value
        tree.links.new(color.outputs[0], mix.inputs[2])
        tree.links.new(mix.outputs[0], shader.inputs['Base Color'])

scene.render.engine = 'CYCLES'
scene.cycles.samples = int(options.get('samples', 24))
scene.cycles.use_denoising = False
scene.cycles.max_bounces = 2
scene.render.threads_mode = 'FIXED'
scene.render.threads = 4
scene.view_settings.view_transform = 'Standard'
world = bpy.data.worlds.new('sky')
world.use_nodes = True
world.node_tree.nodes['Background'].inputs[0].default_value = (0.55, 0.68, 0.9, 1)
world.node_tree.nodes['Background'].inputs[1].default_value = 0.75
scene.world = world
sun = bpy.data.objects.new('sun', bpy.data.lights.new('sun', 'SUN'))
sun.data.energy, sun.data.color, sun.data.angle = 3.2, (1, 0.86, 0.68), 0.1
scene.collection.objects.link(sun)
if 'back' not in options:
    bpy.ops.mesh.primitive_plane_add(size=30)
    ground = bpy.data.materials.new('ground')
    ground.use_nodes = True
    ground.node_tree.nodes['Principled BSDF'].inputs[0].default_value = (0.42, 0.4, 0.36, 1)
    bpy.context.object.data.materials.append(ground)
camera = bpy.data.objects.new('eye', bpy.data.cameras.new('eye'))
scene.collection.objects.link(camera)
scene.camera = camera
middle = Vector([float(v) for v in options.get('look', '0,0,0.92').split(',')])
size = float(options.get('size', 2.0))
width, height = (int(v) for v in options.get('pixels', '360,560').split(','))
scene.render.resolution_x, scene.render.resolution_y = width, height
scene.render.image_settings.file_format = 'PNG'


def shot(angle):
    if 'back' in options:
        camera.data.sensor_fit = 'VERTICAL'
        camera.data.angle = np.radians(float(options.get('fov', 55)))
        camera.data.clip_start = 0.01
        camera.location = (0, 0, 0)
        camera.rotation_euler = (np.radians(90), 0, 0)
        sun.rotation_euler = (np.radians(40), 0, np.radians(-40))
    else:
        a = np.radians(angle)
        away = Vector((-np.sin(a), np.cos(a), 0.16)).normalized()
        camera.data.type = 'ORTHO'
        camera.data.ortho_scale = size * max(1, width / height)
        camera.location = middle + away * 6
        camera.rotation_euler = (-away).to_track_quat('-Z', 'Y').to_euler()
        sun.rotation_euler = (np.radians(48), 0, a + np.radians(180 - 42))
    scene.render.filepath = one_shot
    bpy.ops.render.render(write_still=True)
    image = bpy.data.images.load(one_shot)
    pixels = np.array(image.pixels[:], np.float32).reshape(height, width, 4)
    bpy.data.images.remove(image)
    return pixels


rows = []
if 'clip' in options:
    moments = int(options.get('moments', 6))
    names = options['clip'].split(',')
    for name in names:
        action = next(a for a in bpy.data.actions if a.name == name or a.name.startswith(name + '_'))
        rig.animation_data_create()
        for track in rig.animation_data.nla_tracks:
            track.mute = True
        rig.animation_data.action = action
        first, last = action.frame_range
        row = []
        for i in range(moments):
            t = first + (last - first) * i / max(1, moments - 1)
            scene.frame_set(int(t), subframe=t - int(t))
            row.append(shot(float(options.get('angles', '90').split(',')[0])))
        rows.append(np.concatenate(row, 1))
else:
    if rig.animation_data:
        for track in rig.animation_data.nla_tracks:
            track.mute = True
        rig.animation_data.action = None
        for bone in rig.pose.bones:
            bone.matrix_basis.identity()
    angles = [float(a) for a in options.get('angles', '0,45,90,135,180,225,270,315').split(',')]
    shots = [shot(a) for a in angles]
    per_row = min(4, len(shots))
    for i in range(0, len(shots), per_row):
        rows.append(np.concatenate(shots[i:i + per_row], 1))
sheet = np.concatenate(rows[::-1], 0)
result = bpy.data.images.new('sheet', sheet.shape[1], sheet.shape[0], alpha=True)
result.pixels[:] = sheet.ravel()
result.filepath_raw = target
result.file_format = 'PNG'
result.save()
os.remove(one_shot)
os.rmdir(os.path.dirname(one_shot))
