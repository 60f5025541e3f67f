"""One camera and one light for every picture of a thing, so that all icons look taken by the same hand."""

import math
import subprocess

import bpy
from mathutils import Vector

import shapes


def light(energy):
    """Warm key from the left and above, cool sky, a rim from behind."""
    scene = bpy.context.scene
    world = bpy.data.worlds.new("sky")
    world.use_nodes = True
    world.node_tree.nodes["Background"].inputs[0].default_value = shapes.srgb("#AFC6EA")
    world.node_tree.nodes["Background"].inputs[1].default_value = 0.75 * energy
    scene.world = world
    for name, colour, power, toward, angle in (("key", "#FFE7C2", 3.6, (0.55, 0.65, -1.0), 12), ("rim", "#CFE2FF", 2.2, (-0.4, -1.0, -0.45), 8)):
        data = bpy.data.lights.new(name, "SUN")
        data.energy, data.color, data.angle = power * energy, shapes.srgb(colour)[:3], math.radians(angle)
        lamp = bpy.data.objects.new(name, data)
        lamp.rotation_euler = Vector(toward).to_track_quat("-Z", "Y").to_euler()
        scene.collection.objects.link(lamp)


def extent(things, right, up):
    """The rectangle the things cover, seen along right x up."""
    bpy.context.view_layer.update()
    corners = [t.matrix_world @ v.co for t in things if t.type == "MESH" for v in t.data.vertices]
    xs, ys = [c.dot(right) for c in corners], [c.dot(up) for c in corners]
    return min(xs), max(xs), min(ys), max(ys)


def camera(things, toward, size, margin):
    """Looks along `toward` and fits the things into a picture of `size` pixels, without perspective."""
    scene = bpy.context.scene
    turn = Vector(toward).to_track_quat("-Z", "Y")
    right, up, back = turn @ Vector((1, 0, 0)), turn @ Vector((0, 1, 0)), turn @ Vector((0, 0, 1))
    left, rightmost, low, high = extent(things, right, up)
    data = bpy.data.cameras.new("camera")
    data.type = "ORTHO"
    aspect = size[0] / size[1]
    wide = max(rightmost - left, (high - low) * aspect) * (1 + 2 * margin)
    data.ortho_scale = wide if aspect >= 1 else wide / aspect
    data.clip_end = 500
    eye = bpy.data.objects.new("camera", data)
    eye.rotation_euler = turn.to_euler()
    eye.location = right * (left + rightmost) / 2 + up * (low + high) / 2 + back * 100
    scene.collection.objects.link(eye)
    scene.camera = eye
    scene.render.resolution_x, scene.render.resolution_y = size
    scene.render.resolution_percentage = 100


def render(path, samples):
    scene = bpy.context.scene
    scene.render.engine = "CYCLES"
    scene.cycles.device = "CPU"
    scene.cycles.samples = samples
    scene.cycles.use_denoising = False
    scene.cycles.max_bounces = 3
    scene.render.threads_mode, scene.render.threads = "FIXED", 4
    scene.render.film_transparent = True
    scene.view_settings.view_transform = "Standard"
    scene.render.image_settings.file_format = "PNG"
    scene.render.image_settings.color_mode = "RGBA"
    scene.render.filepath = str(path)
    bpy.ops.render.render(write_still=True)


def icon(things, toward, path, size, glow=None, solid=None, solid_size=None, samples=256, edge=False):
    """Takes the picture and derives from it the blurred and the solid silhouette, both white so that they can be tinted. An edge of
    light keeps dark things from sinking into dark panels."""
    camera(things, toward, size, margin=0.06)
    path.parent.mkdir(parents=True, exist_ok=True)
    raw = path.with_suffix(".raw.png")
    render(raw, samples)
    if edge:
        outline = ["(", "+clone", "-channel", "RGB", "-fill", "#A9BCDC", "-colorize", "100", "-channel", "A", "-morphology", "Dilate", f"Disk:{size[0] / 300:.1f}",
                   "-blur", "0x0.5", "-evaluate", "multiply", "0.62", "+channel", ")"]
        _magick(raw, *outline, "+swap", "-background", "none", "-compose", "over", "-composite", raw)
    # Flat-coloured models lose nothing visible with fewer colours, and their files shrink by half.
    _magick(raw, "+dither", "-colors", "512", "-define", "png:compression-level=9", path)
    white = ["-channel", "RGB", "-fill", "white", "-colorize", "100", "+channel"]
    if glow:
        glow.parent.mkdir(parents=True, exist_ok=True)
        half = f"{size[0] // 2}x{size[1] // 2}"
        # Light needs room beyond the thing: views show this picture a quarter larger than the icon.
        room = f"{size[0] * 5 // 8}x{size[1] * 5 // 8}"
        _magick(raw, "-resize", half, "-background", "none", "-gravity", "center", "-extent", room, *white, "-channel", "A", "-blur", "0x8", "-level", "0,85%", "+channel", glow)
    if solid:
        solid.parent.mkdir(parents=True, exist_ok=True)
        _magick(raw, "-resize", f"{solid_size[0]}x{solid_size[1]}", *white, solid)
    raw.unlink()


def _magick(source, *steps):
    subprocess.run(["convert", str(source), *map(str, steps[:-1]), "-strip", str(steps[-1])], check=True)
