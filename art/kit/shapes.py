"""Bevelled low-poly shapes for Blender, shared by the scripts that make weapons and map pieces.

A Model is a set of named nodes. Each node gathers solids (prism, loft, lathe, box), and finish()
turns them into objects with weighted normals and soft darkening in the vertex colours.
Metres throughout; +Y is forward, +Z up.
"""

import math
import random

import bmesh
import bpy
from mathutils import Matrix, Vector
from mathutils.bvhtree import BVHTree


def srgb(text):
    """'#RRGGBB' as the linear colour that materials hold."""
    channels = [int(text[i:i + 2], 16) / 255 for i in (1, 3, 5)]
    return tuple(c / 12.92 if c <= 0.04045 else ((c + 0.055) / 1.055) ** 2.4 for c in channels) + (1.0,)


def clear():
    bpy.ops.wm.read_factory_settings(use_empty=True)


def material(name, colour, metal=0.0, rough=0.6, glow=0.0, alpha=1.0):
    """glow is the share of the colour that shines by itself; below an alpha of 1 one looks through."""
    mat = bpy.data.materials.new(name)
    mat.use_nodes = True
    shader = mat.node_tree.nodes["Principled BSDF"]
    linear = srgb(colour)
    shader.inputs["Base Color"].default_value = linear
    shader.inputs["Metallic"].default_value = metal
    shader.inputs["Roughness"].default_value = rough
    if glow > 0:
        shader.inputs["Emission"].default_value = tuple(c * glow for c in linear[:3]) + (1.0,)
        shader.inputs["Emission Strength"].default_value = 1.0
    if alpha < 1:
        shader.inputs["Alpha"].default_value = alpha
        mat.blend_method = "BLEND"
    mat.diffuse_color = linear
    mat.use_backface_culling = True
    return mat


def ribbon(path, thickness, closed=False):
    """The outline of a band of even thickness along a path: guards, straps, skeleton stocks."""
    points = [Vector(p) for p in path]
    left, right = [], []
    for i, p in enumerate(points):
        before = points[i - 1] if i > 0 or closed else None
        after = points[(i + 1) % len(points)] if i + 1 < len(points) or closed else None
        a = (p - before).normalized() if before is not None else (after - p).normalized()
        b = (after - p).normalized() if after is not None else a
        normal = Vector((-(a + b).y, (a + b).x)).normalized()
        reach = thickness / 2 / max(0.4, normal.dot(Vector((-a.y, a.x))))
        left.append(tuple(p + normal * reach))
        right.append(tuple(p - normal * reach))
    return left, right


class Node:
    """One object of a model. `pivot` is where it turns and slides."""

    def __init__(self, model, name, pivot):
        self.model, self.name, self.pivot = model, name, Vector(pivot)
        self.mesh = bmesh.new()
        self.mesh.faces.layers.float.new("shade")
        self.mesh.verts.layers.float_vector.new("tint")

    def _take(self, part, mat, bevel, shade, place, segments=1, angle=28, flat=False, sheet=False):
        if not sheet:
            bmesh.ops.recalc_face_normals(part, faces=part.faces)
        if bevel > 0:
            limit = math.radians(angle)
            edges = [e for e in part.edges if len(e.link_faces) == 2 and e.calc_face_angle(0) > limit]
            bmesh.ops.bevel(part, geom=edges, offset=bevel, offset_type="OFFSET", segments=segments,
                            profile=0.5, affect="EDGES", clamp_overlap=True)
        sunk = part.faces.layers.float.get("shade")
        layer = sunk or part.faces.layers.float.new("shade")
        index = self.model.slot(mat)
        for face in part.faces:
            face.material_index = index
            face[layer] = (face[layer] if sunk else 1) * (shade(face.calc_center_median()) if callable(shade) else shade)
            face.smooth = not flat
        if place is not None:
            part.transform(place)
            if place.determinant() < 0:
                bmesh.ops.reverse_faces(part, faces=part.faces)
        buffer = bpy.data.meshes.new("part")
        part.to_mesh(buffer)
        part.free()
        self.mesh.from_mesh(buffer)
        bpy.data.meshes.remove(buffer)
        return self

    def prism(self, mat, outline, half, bevel=0.002, x=0.0, shade=1.0, place=None, segments=1, recess=None):
        """A side view (y, z) given thickness along X. `recess` (border, depth) sinks the right and left faces."""
        part = bmesh.new()
        self._skin(part, [[part.verts.new((x + side, *p)) for p in outline] for side in (-half, half)])
        if recess:
            self._sink(part, lambda face: True, *recess)
        return self._take(part, mat, bevel, shade, place, segments)

    def band(self, mat, path, thickness, half, bevel=0.001, x=0.0, closed=False, shade=1.0, place=None):
        """A strip along a side-view path."""
        left, right = ribbon(path, thickness, closed)
        part = bmesh.new()
        quads = len(left) if closed else len(left) - 1
        rows = [[part.verts.new((x + s, p[0], p[1])) for p in line] for line in (left, right) for s in (-half, half)]
        for i in range(quads):
            j = (i + 1) % len(left)
            for a, b in ((0, 1), (1, 3), (3, 2), (2, 0)):
                part.faces.new((rows[a][i], rows[a][j], rows[b][j], rows[b][i]))
        if not closed:
            for i in (0, len(left) - 1):
                part.faces.new((rows[0][i], rows[1][i], rows[3][i], rows[2][i]))
        return self._take(part, mat, bevel, shade, place)

    def loft(self, mat, stations, bevel=0.0015, x=0.0, shade=1.0, place=None, segments=1, recess=None):
        """A body along Y through boxes with cut corners: (y, half width, low z, high z, lower cut, upper cut).
        `recess` (station, border, depth) sinks both its sides from that station to the next."""
        part = bmesh.new()
        rings = []
        for y, half, low, high, cut_low, cut_high in stations:
            a, b = max(cut_low, 1e-4), max(cut_high, 1e-4)
            section = [(-half + a, low), (half - a, low), (half, low + a), (half, high - b),
                       (half - b, high), (-half + b, high), (-half, high - b), (-half, low + a)]
            rings.append([part.verts.new((x + px, y, pz)) for px, pz in section])
        self._skin(part, rings)
        bmesh.ops.remove_doubles(part, verts=part.verts, dist=2.5e-4)
        if recess:
            first, *border_and_depth = recess
            low, high = (stations[i][0] for i in (first, first + 1))
            self._sink(part, lambda face: all(low - 1e-5 < v.co.y < high + 1e-5 for v in face.verts), *border_and_depth)
        return self._take(part, mat, bevel, shade, place, segments)

    def lathe(self, mat, profile, sides=12, x=0.0, z=0.0, bevel=0.0, shade=1.0, place=None, turn=0.5, flat=False):
        """Turned around an axis along Y: (y, radius). `turn` 0.5 lays a flat side on top."""
        part = bmesh.new()
        rings = []
        for y, radius in profile:
            ring = []
            for i in range(sides):
                a = (i + turn) * math.tau / sides + math.pi / 2
                ring.append(part.verts.new((x + math.cos(a) * radius, y, z + math.sin(a) * radius)))
            rings.append(ring)
        self._skin(part, rings)
        bmesh.ops.remove_doubles(part, verts=part.verts, dist=1e-5)
        return self._take(part, mat, bevel, shade, place, flat=flat)

    def box(self, mat, centre, size, bevel=0.002, shade=1.0, place=None, segments=1):
        part = bmesh.new()
        bmesh.ops.create_cube(part, size=1)
        part.transform(Matrix.Translation(centre) @ Matrix.Diagonal((*size, 1)))
        return self._take(part, mat, bevel, shade, place, segments)

    def solid(self, mat, part, bevel=0.0, shade=1.0, place=None, flat=False, sheet=False):
        """Any bmesh, which is used up. `flat` shows every facet; a `sheet` has no inside and keeps the front it has.
        `shade` may be a function of the place: large soft patches."""
        return self._take(part, mat, bevel, shade, place, flat=flat, sheet=sheet)

    def grid(self, size):
        """Cuts large faces so that gradients in the vertex colours have places to live."""
        for axis in range(3):
            values = [v.co[axis] for v in self.mesh.verts]
            normal = [0, 0, 0]
            normal[axis] = 1
            for i in range(math.floor(min(values) / size) + 1, math.ceil(max(values) / size)):
                plane = [0, 0, 0]
                plane[axis] = i * size
                geometry = self.mesh.verts[:] + self.mesh.edges[:] + self.mesh.faces[:]
                bmesh.ops.bisect_plane(self.mesh, geom=geometry, dist=1e-4, plane_co=plane, plane_no=normal)
        return self

    def layer(self, heights, least=0.8):
        """Cuts tall faces at these heights, so that they can darken towards their foot."""
        for height in heights:
            tall = [f for f in self.mesh.faces if max(v.co.z for v in f.verts) - min(v.co.z for v in f.verts) > least]
            geometry = list({*tall, *(e for f in tall for e in f.edges), *(v for f in tall for v in f.verts)})
            bmesh.ops.bisect_plane(self.mesh, geom=geometry, dist=1e-3, plane_co=(0, 0, height), plane_no=(0, 0, 1))
        return self

    @staticmethod
    def _sink(part, wanted, border, depth):
        """Lays a panel into the wanted ones of the right and left faces, darker than what frames it."""
        shade = part.faces.layers.float.new("shade")
        bmesh.ops.recalc_face_normals(part, faces=part.faces)
        sides = [face for face in part.faces if abs(face.normal.x) > 0.98 and wanted(face)]
        bmesh.ops.inset_individual(part, faces=sides, thickness=border)
        bmesh.ops.inset_individual(part, faces=sides, thickness=depth * 0.6, depth=-depth)
        for face in part.faces:
            face[shade] = 0.8 if face in sides else 1

    @staticmethod
    def _skin(part, rings):
        count = len(rings[0])
        for low, high in zip(rings, rings[1:]):
            for i in range(count):
                j = (i + 1) % count
                part.faces.new((low[i], low[j], high[j], high[i]))
        part.faces.new(rings[0])
        part.faces.new(rings[-1])


class Model:
    def __init__(self, palette):
        """palette: colour name -> arguments of material(). An entry with `into` names the material it shares
        with others: its colour then goes into the vertices, and a whole piece draws at once."""
        self.palette, self.names, self.nodes, self.places = palette, [], {}, []

    def slot(self, mat):
        if mat not in self.names:
            self.names.append(mat)
        return self.names.index(mat)

    def node(self, name, pivot=(0, 0, 0)):
        if name not in self.nodes:
            self.nodes[name] = Node(self, name, pivot)
        return self.nodes[name]

    def place(self, name, where):
        """An empty that marks a place: muzzle, shell, sight."""
        self.places.append((name, Vector(where)))

    def finish(self, reach, strength=0.75, floor=None, rays=28, pattern=0.0, hollow=False, around=None):
        """Makes the objects. `reach` is how far a neighbouring surface darkens; `floor` adds ground at that z.
        With `pattern` (metres a picture covers) they get texture coordinates, seen from the side or from above. `hollow` drops the faces
        that lie inside other solids or on the floor: right for what has no moving parts. `around` is
        (vertices, faces) of other things that take light away."""
        materials = [self._material(n) for n in self.names]
        tints = [srgb(self.palette[n]["colour"]) if "into" in self.palette[n] else (1, 1, 1) for n in self.names]
        winds = [self.palette[n].get("wind", 0) for n in self.names]
        tree = self._surroundings(floor, around)
        directions = _hemisphere(rays)
        lows = [v.co.z for n in self.nodes.values() for v in n.mesh.verts]
        low, height = min(lows), max(max(lows) - min(lows), 1e-6)
        objects = []
        for node in self.nodes.values():
            mesh = bpy.data.meshes.new(node.name)
            bmesh.ops.triangulate(node.mesh, faces=[f for f in node.mesh.faces if len(f.verts) > 4])
            self._darken(node.mesh, tree, directions, reach, strength, low, height, tints, winds, hollow, floor)
            if pattern > 0:
                self._unwrap(node.mesh, pattern)
            node.mesh.transform(Matrix.Translation(-node.pivot))
            node.mesh.to_mesh(mesh)
            node.mesh.free()
            # Materials keep the palette's order in every part: skins count them.
            present = {materials[p.material_index] for p in mesh.polygons}
            ranked = sorted(range(len(self.names)), key=lambda i: list(self.palette).index(self.names[i]))
            used = list(dict.fromkeys(materials[i] for i in ranked if materials[i] in present))
            mesh.polygons.foreach_set("material_index", [used.index(materials[p.material_index]) for p in mesh.polygons])
            for mat in used:
                mesh.materials.append(mat)
            mesh.attributes.remove(mesh.attributes["shade"])
            mesh.attributes.remove(mesh.attributes["tint"])
            mesh.use_auto_smooth = True
            mesh.auto_smooth_angle = math.radians(40)
            mesh.color_attributes.active_color_index = 0
            mesh.color_attributes.render_color_index = 0
            thing = bpy.data.objects.new(node.name, mesh)
            thing.location = node.pivot
            weighted = thing.modifiers.new("normals", "WEIGHTED_NORMAL")
            weighted.keep_sharp = True
            objects.append(thing)
        for name, where in self.places:
            empty = bpy.data.objects.new(name, None)
            empty.location = where
            empty.empty_display_size = 0.02
            objects.append(empty)
        for thing in objects:
            bpy.context.scene.collection.objects.link(thing)
        return objects

    def _material(self, name):
        entry = dict(self.palette[name])
        shared = entry.pop("into", None)
        entry.pop("wind", None)
        if shared:
            name, entry["colour"] = shared, "#FFFFFF"
        return bpy.data.materials.get(name) or material(name, **entry)

    def _surroundings(self, floor, around):
        vertices, faces = (list(part) for part in around or ((), ()))
        for node in self.nodes.values():
            start = len(vertices)
            node.mesh.verts.index_update()
            vertices += [v.co.copy() for v in node.mesh.verts]
            faces += [[start + v.index for v in f.verts] for f in node.mesh.faces]
        if floor is not None:
            start = len(vertices)
            wide = 50
            vertices += [Vector((x, y, floor - 1e-3)) for x, y in ((-wide, -wide), (wide, -wide), (wide, wide), (-wide, wide))]
            faces.append([start, start + 1, start + 2, start + 3])
        return BVHTree.FromPolygons(vertices, faces)

    @staticmethod
    def _unwrap(mesh, size):
        layer = mesh.loops.layers.uv.new("UVMap")
        for face in mesh.faces:
            across = 0 if abs(face.normal.z) > 0.8 else 2
            for loop in face.loops:
                loop[layer].uv = (loop.vert.co.y / size, loop.vert.co[across] / size)

    @staticmethod
    def _darken(mesh, tree, directions, reach, strength, low, height, tints, winds, hollow, floor):
        """Occluded places turn darker and cooler, undersides and the foot of a thing a little as well. What wind moves says by its
        opacity how far: its `winds`, in metres, a metre above its foot."""
        # One colour a vertex, never one a corner: Blender's exporter mixes those up. Solids share no vertices.
        colours = mesh.verts.layers.float_color.new("Col")
        mesh.normal_update()
        lights = {}
        for vertex in mesh.verts:
            normal = vertex.normal if vertex.normal.length > 0.5 else Vector((0, 0, 1))
            # Along long edges one spot says little about what lies between, so a few are taken together.
            spots = [vertex.co] + [vertex.co.lerp(e.other_vert(vertex).co, t) for e in vertex.link_edges
                                   if e.calc_length() > reach * 0.5 for t in (0.2, 0.42)]
            seen = [_openness(tree, spot, normal, directions, reach, strength) for spot in spots]
            seen = [o for o in seen if o is not None]
            lights[vertex] = sum(seen) / len(seen) if seen else None
        if hollow:
            buried = [f for f in mesh.faces if all(lights[v] is None for v in f.verts) and all(
                          _openness(tree, spot, f.normal, directions[::3], reach, strength) is None for spot in _spots(f))
                      or floor is not None and f.normal.z < -0.99 and f.calc_center_median().z < floor + 1e-3]
            bmesh.ops.delete(mesh, geom=buried, context="FACES")
        shades, own = mesh.faces.layers.float.get("shade"), mesh.verts.layers.float_vector.get("tint")
        for vertex in mesh.verts:
            if not vertex.link_faces:
                continue
            light, face = lights[vertex], vertex.link_faces[0]
            if light is None:
                # A corner stuck into another solid: what shows of its faces is lit like their free corners.
                around = [lights[e.other_vert(vertex)] for e in vertex.link_edges]
                around = [a for a in around if a is not None]
                light = 0.88 * sum(around) / len(around) if around else 0.75
            if light < 0.75:
                # In a joint a corner sees its neighbour alone, yet it colours a whole board. So what shows close by sets how dark it may be.
                open_by = [_openness(tree, vertex.co + _within(f.calc_center_median() - vertex.co, reach / 4), f.normal, directions, reach, strength) for f in vertex.link_faces]
                light = max(light, *(o - 0.2 for o in open_by if o is not None), 0)
            light *= 0.92 + 0.08 * (vertex.co.z - low) / height
            if floor is not None:
                # Rain throws dirt up a wall.
                light *= 1 - 0.2 * math.exp(-max(0, vertex.co.z - floor) / 0.45)
            shade, cool = light * face[shades], 1 - min(light, 1)
            red, green, blue = vertex[own] if vertex[own].length > 0 else tints[face.material_index][:3]
            moved = min(0.12, winds[face.material_index] * math.sqrt(max(0, vertex.co.z - low)))
            vertex[colours] = (red * shade * (1 - 0.10 * cool), green * shade * (1 - 0.06 * cool),
                               blue * shade * (1 + 0.10 * cool), 1 - moved / 0.25)


def _spots(face):
    """Places spread over a face of three or four corners."""
    corners = [v.co for v in face.verts]
    if len(corners) == 3:
        corners.append(corners[2])
    across = min(14, 2 + int((corners[1] - corners[0]).length / 0.08))
    along = min(14, 2 + int((corners[2] - corners[1]).length / 0.08))
    for i in range(1, across):
        for j in range(1, along):
            yield corners[0].lerp(corners[1], i / across).lerp(corners[3].lerp(corners[2], i / across), j / along)


def _within(way, most):
    return Vector([max(-most, min(most, along)) for along in way])


def _openness(tree, where, normal, directions, reach, strength):
    """How much light reaches a place, or None inside a solid."""
    turn = normal.to_track_quat("Z", "Y")
    start = where + normal * reach * 0.01
    hidden, inside = 0.0, 0
    for direction in directions:
        ray = turn @ direction
        hit = tree.ray_cast(start, ray, reach * 4)
        if hit[0] is None:
            continue
        inside += hit[1].dot(ray) > 0
        if hit[3] < reach:
            hidden += 1 - 0.6 * hit[3] / reach
    return None if inside > len(directions) * 0.6 else 1 - strength * hidden / len(directions)


def _hemisphere(count):
    """Directions around +Z, denser near it, the same at every run."""
    chance = random.Random(6)
    result = []
    for i in range(count):
        r = math.sqrt((i + 0.5) / count)
        a = i * 2.399963 + chance.random() * 0.3
        result.append(Vector((r * math.cos(a), r * math.sin(a), math.sqrt(max(0.02, 1 - r * r)))))
    return result


def triangles(objects):
    return sum(len(p.vertices) - 2 for o in objects if o.type == "MESH" for p in o.data.polygons)


def export(path, objects):
    bpy.ops.object.select_all(action="DESELECT")
    for thing in objects:
        thing.select_set(True)
    bpy.ops.export_scene.gltf(
        filepath=str(path), export_format="GLB", use_selection=True, export_apply=True, export_yup=True,
        export_texcoords=True, export_normals=True, export_colors=True, export_animations=False,
        export_cameras=False, export_lights=False, export_extras=False, export_skins=False, export_morph=False)


def show_vertex_colours():
    """Lets Blender's own renderers multiply the vertex colours in, as the game does. Call it after export()."""
    for mat in bpy.data.materials:
        if not mat.use_nodes or "Principled BSDF" not in mat.node_tree.nodes:
            continue
        nodes, links = mat.node_tree.nodes, mat.node_tree.links
        shader = nodes["Principled BSDF"]
        if shader.inputs["Base Color"].is_linked:
            continue
        colour = nodes.new("ShaderNodeVertexColor")
        colour.layer_name = "Col"
        mix = nodes.new("ShaderNodeMixRGB")
        mix.blend_type = "MULTIPLY"
        mix.inputs[0].default_value = 1
        mix.inputs[1].default_value = shader.inputs["Base Color"].default_value
        links.new(colour.outputs["Color"], mix.inputs[2])
        links.new(mix.outputs["Color"], shader.inputs["Base Color"])
