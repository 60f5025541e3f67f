"""The ground of a plan come to life: a sheet of paper on a desk, with a grid and what was drawn on it."""

import math
import random

import bmesh
from mathutils import Vector

from piece import Piece

# `sheet` is half its width and length. Lines are (x, z, x, z), circles (x, z, radius), measures lines with arrows at their ends.
SHEETS = dict(
    BlueprintA=dict(sheet=(12.5, 18.0), circles=[(-2.2, 3.8, 8.8), (0, 0, 2.2), (-2.2, 3.8, 0.25)],
                    lines=[(-11, 0, 11, 0), (0, -15, 0, 15)], measures=[(5.5, -9, 5.5, 9), (-11, 8.2, -5, 8.2), (-11, -8.2, -5, -8.2), (-4.4, -10.6, 4.4, -10.6), (-4.4, 10.6, 4.4, 10.6)]),
    BlueprintB=dict(sheet=(12.5, 18.0), circles=[(0, 0, 6.4), (-6.8, -6.6, 1.4), (6.8, 6.6, 1.4)], lines=[(-11, 7.4, 11, -7.4), (-11, -7.4, 11, 7.4), (0, -15, 0, 15)],
                    measures=[(-4, 6.2, 4, 6.2), (-4, -6.2, 4, -6.2), (9.8, -8, 9.8, 8)]),
    BlueprintD=dict(sheet=(12.5, 18.0), circles=[(-8.2, 0, 1.6), (8.2, 0, 1.6)], lines=[(-11, 0, 11, 0), (-4.5, -15, -4.5, 15), (4.5, -15, 4.5, 15), (-11, 12, 11, -12)],
                    measures=[(-6, 3.4, 6, 3.4), (-6, -3.4, 6, -3.4), (-10, -9, -10, 9)]),
)


def build(scene, plan, around):
    piece, (wide, deep) = Piece(scene + "Ground", scene, grows=True), plan["sheet"]
    paper = bmesh.new()
    for i in range(int(wide * 2)):
        for j in range(int(deep * 2)):
            _quad(paper, i - wide, j - deep, i - wide + 1, j - deep + 1, 0)
    bmesh.ops.remove_doubles(paper, verts=paper.verts, dist=1e-4)
    piece.body.solid("Paper", paper, sheet=True)
    inner, rim = 0.9, bmesh.new()
    grid, strong = bmesh.new(), bmesh.new()
    for axis, half, other in ((0, wide, deep), (1, deep, wide)):
        for i in range(math.ceil(inner - half), math.floor(half - inner) + 1):
            mesh, thick = (strong, 0.03) if i % 5 == 0 else (grid, 0.016)
            ends = (i - thick, inner - other, i + thick, other - inner)
            _quad(mesh, *(ends if axis == 0 else (ends[1], ends[0], ends[3], ends[2])), 0.006 if mesh is grid else 0.009)
        for side in (-1, 1):
            at = side * (half - inner)
            ends = (at - 0.05, inner - other - 0.05, at + 0.05, other - inner + 0.05)
            _quad(rim, *(ends if axis == 0 else (ends[1], ends[0], ends[3], ends[2])), 0.012)
    for x0, z0, x1, z1 in plan.get("lines", ()):
        _dashes(rim, Vector((x0, -z0)), Vector((x1, -z1)))
    for x0, z0, x1, z1 in plan.get("measures", ()):
        _measure(rim, Vector((x0, -z0)), Vector((x1, -z1)))
    for x, z, radius in plan.get("circles", ()):
        count = max(16, round(radius * 9))
        for i in range(count):
            a, b = i * math.tau / count, (i + 1) * math.tau / count
            if abs(x + math.cos(a) * radius) < wide - inner and abs(-z + math.sin(a) * radius) < deep - inner:
                rim.faces.new([rim.verts.new((x + math.cos(t) * r, -z + math.sin(t) * r, 0.015)) for t, r in ((a, radius - 0.035), (a, radius + 0.035), (b, radius + 0.035), (b, radius - 0.035))])
    piece.body.solid("Grid", grid, sheet=True)
    piece.body.solid("Grid", strong, sheet=True, shade=1.3)
    piece.body.solid("Drawn", rim, sheet=True)
    _desk(piece)
    return piece.finish(reach=2.0, strength=0.9, rays=40, around=around)


def _quad(mesh, x0, y0, x1, y1, z):
    mesh.faces.new([mesh.verts.new(v) for v in ((x0, y0, z), (x1, y0, z), (x1, y1, z), (x0, y1, z))])


def _strip(mesh, a, b, half, z=0.012):
    side = (b - a).normalized().orthogonal() * half
    mesh.faces.new([mesh.verts.new((*v, z)) for v in (a - side, b - side, b + side, a + side)][::1 if (b - a).cross(side) > 0 else -1])


def _dashes(mesh, a, b):
    """The long and short strokes of an axis."""
    length, along, at = (b - a).length, (b - a).normalized(), 0.0
    while at < length:
        for stroke in (0.9, 0.15):
            if at < length:
                _strip(mesh, a + along * at, a + along * min(length, at + stroke), 0.022)
            at += stroke + 0.2


def _measure(mesh, a, b):
    along = (b - a).normalized()
    side = along.orthogonal()
    _strip(mesh, a, b, 0.02)
    for tip, way in ((a, along), (b, -along)):
        _strip(mesh, tip - side * 0.3, tip + side * 0.3, 0.02)
        corners = [tip, tip + way * 0.42 + side * 0.11, tip + way * 0.42 - side * 0.11]
        if (corners[1] - corners[0]).cross(corners[2] - corners[0]) < 0:
            corners.reverse()
        mesh.faces.new([mesh.verts.new((*v, 0.012)) for v in corners])


def _desk(piece):
    """Boards out to where the room begins."""
    chance = random.Random(5)
    for i in range(24):
        board, y = bmesh.new(), (i - 12) * 9.0
        reach = math.sqrt(max(400, 110 ** 2 - (y + 4.5) ** 2))
        _quad(board, -reach, y, reach, y + 8.9, -0.05)
        piece.body.solid("Desk", board, shade=chance.uniform(0.92, 1.06), sheet=True)
    gaps = bmesh.new()
    _quad(gaps, -110, -110, 110, 110, -0.09)
    piece.body.solid("DeskDark", gaps, shade=0.6, sheet=True)
