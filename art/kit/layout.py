"""Reads where a scene places pieces of the kit, in Blender's axes."""

import math
import xml.etree.ElementTree as xml

import bmesh
from mathutils import Matrix

from pieces import PIECES, shaped


def placed(path):
    """(piece name, matrix) of everything a scene takes from Kit/."""
    for use in xml.parse(path).getroot().iter("Use"):
        template = use.get("template", "")
        name = template.split("/")[-1]
        if not template.startswith("Kit/") or name not in PIECES:
            continue
        x, y, z = (float(n) for n in use.get("position", "0 0 0").split())
        yaw = float(use.get("rotation", "0 0 0").split()[1])
        yield name, Matrix.Translation((x, -z, y)) @ Matrix.Rotation(math.radians(yaw), 4, "Z")


def boxes(path):
    """The colliders of a scene as one (vertices, faces): a coarse stand-in that keeps the light away."""
    vertices, faces, known = [], [], {}
    for name, matrix in placed(path):
        if name not in known:
            known[name] = shaped(name)
        for centre, size, turn, tilt, is_walked in known[name].colliders:
            # What only bullets meet reaches further than what is drawn.
            if is_walked:
                continue
            cube = bmesh.new()
            bmesh.ops.create_cube(cube, size=1)
            cube.transform(matrix @ collider_matrix(centre, turn, tilt) @ Matrix.Diagonal((*size, 1)))
            start = len(vertices)
            vertices += [v.co.copy() for v in cube.verts]
            faces += [[start + v.index for v in f.verts] for f in cube.faces]
            cube.free()
    return vertices, faces


def collider_matrix(centre, turn, tilt):
    return Matrix.Translation(centre) @ Matrix.Rotation(math.radians(turn), 4, "Z") @ Matrix.Rotation(math.radians(tilt), 4, "X")
