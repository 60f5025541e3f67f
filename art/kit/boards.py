"""Walls of upright boards with openings cut into them."""

import random

import bmesh
from mathutils import Matrix

from piece import FACE


def boards(p, mat, along, at, start, end, top, openings=(), step=0.5, thick=0.18, solid=True, inside=None):
    """A wall along "x" or "y" that stands at the other coordinate. `top` is a height or a function of the place along it;
    openings are (start, end, low, high) and should end at whole steps. `inside` is the colour towards the piece's middle, if another."""
    height = top if callable(top) else lambda u: top
    count = round((end - start) / step)
    grain, chance = {colour: bmesh.new() for colour in {mat, inside or mat}}, random.Random(f"{p.name} {along} {at}")
    for i in range(count):
        a, b = start + i * step, start + (i + 1) * step
        for low, high in _free((a + b) / 2, openings):
            outline = [(a, low), (b, low), (b, min(high, height(b))), (a, min(high, height(a)))]
            if min(outline[2][1], outline[3][1]) <= low + 0.01:
                continue
            half, shade = thick / 2 - 0.012 * (i % 2), p.chance.uniform(0.86, 1.04)
            away = 1 if at > 0 else -1
            for side in (away, -away):
                colour = mat if side == away else inside or mat
                _age(grain[colour], chance, along, side, at + side * (half + 0.002), a + 0.06, b - 0.06, low + 0.06, min(outline[2][1], outline[3][1], 3.4) - 0.06)
            for colour, middle, depth in ((mat, at, half),) if inside is None else ((mat, at + away * half / 2, half / 2), (inside, at - away * half / 2, half / 2)):
                if along == "y":
                    p.body.prism(colour, outline, depth, bevel=0, x=middle, shade=shade)
                else:
                    p.body.prism(colour, outline, depth, bevel=0, place=Matrix.Translation((0, middle, 0)) @ FACE, shade=shade)
            if i and step > 0.3:
                # A lath covers the joint, on both sides if they are alike.
                shift = 0 if inside is None else away * thick / 4
                centre, size = (a, at + shift, (low + min(high, height(a))) / 2), (0.055, thick + 0.05 - 2 * abs(shift), min(high, height(a)) - low)
                p.body.box(mat, centre if along == "x" else (centre[1], a, centre[2]), size if along == "x" else (size[1], size[0], size[2]), bevel=0, shade=shade * 0.93)
    for colour, lines in grain.items():
        p.body.solid(colour, lines, shade=lambda at: chance.choice((0.55, 0.6, 1.3)), flat=True, sheet=True)
    if not solid:
        return
    edges = sorted({start, end, *(e for o in openings for e in o[:2])})
    for a, b in zip(edges, edges[1:]):
        for low, high in _free((a + b) / 2, openings):
            high = min(high, height((a + b) / 2))
            if high - low > 0.05:
                middle, size = ((a + b) / 2, at, (low + high) / 2), (b - a, thick, high - low)
                p.block(middle if along == "x" else (middle[1], middle[0], middle[2]), size if along == "x" else (size[1], size[0], size[2]))


def _age(mesh, chance, along, side, plane, left, right, low, high):
    """Nails and splits in a board, which would be a bare strip to whoever stands before it."""
    if high - low < 0.3:
        return
    rings = [[(u - 0.011, v - 0.011), (u + 0.011, v - 0.011), (u + 0.011, v + 0.011), (u - 0.011, v + 0.011)] for u in (left + 0.04, right - 0.04) for v in (low + 0.1, high - 0.1)]
    for _ in range(round((high - low) * 1.6)):
        u, v, tall, wide = chance.uniform(left, right), chance.uniform(low, high), chance.uniform(0.2, 0.7), chance.uniform(0.006, 0.013)
        top = min(high, v + tall)
        rings.append([(u, v), (u + wide, v + (top - v) * 0.4), (u + chance.uniform(-0.01, 0.01), top), (u - wide, v + (top - v) * 0.6)])
    for ring in rings:
        corners = [mesh.verts.new((u, plane, v) if along == "x" else (plane, u, v)) for u, v in ring]
        mesh.faces.new(corners[::-1] if (along == "x") == (side > 0) else corners)


def frame(p, mat, along, at, start, end, low, high, wide=0.16, thick=0.30, stops=False):
    """Around an opening; one that begins at the ground has no sill. If it `stops` bullets, those along the wall meet it, too,
    while players slide past it."""
    def piece(u, v, across, up):
        centre, size = (u, at, v), (across, thick, up)
        if along == "y":
            centre, size = (at, u, v), (thick, across, up)
        p.body.box(mat, centre, size, bevel=0.015)
        if stops:
            p.block(centre, size, is_walked=True)

    # It covers the boards' cut ends: two faces in one place would flicker.
    start, end, low, high = start + 0.012, end - 0.012, low + 0.012 if low > 0.05 else low, high - 0.012
    piece((start + end) / 2, high + wide / 2, end - start + 2 * wide, wide)
    if low > 0.05:
        piece((start + end) / 2, low - wide / 2, end - start + 2 * wide, wide)
    for u in (start - wide / 2, end + wide / 2):
        piece(u, (low + high) / 2, wide, high - low)


def timbers(p, mat, along, at, start, end, top, openings, posts, rails, thick=0.09):
    """The frame that carries a wall of boards, on its side towards the piece's middle: upright posts, and rails from `start` to `end` at these heights.
    Both end at the openings' frames."""
    inner, height = at - (0.09 + thick / 2) * (1 if at > 0 else -1), top if callable(top) else lambda u: top
    wide = 0.17

    def piece(u0, u1, v0, v1, shade):
        centre, size = ((u0 + u1) / 2, inner, (v0 + v1) / 2), (u1 - u0, thick, v1 - v0)
        p.body.box(mat, centre if along == "x" else (inner, centre[0], centre[2]), size if along == "x" else (thick, size[0], size[2]), bevel=0.012, shade=shade)

    for u in posts:
        for low, high in _free(u, [(a - wide, b + wide, c - wide * (c > 0.05), d + wide) for a, b, c, d in openings]):
            if min(high, height(u)) - low > 0.1:
                piece(u - 0.07, u + 0.07, low, min(high, height(u)), 1)
    for v in rails:
        cuts = sorted((a - wide, b + wide) for a, b, c, d in openings if c - wide < v < d + wide)
        # Under a roof a rail ends where its slope begins.
        edges = [u for u in (start + (end - start) * i / 60 for i in range(61)) if height(u) > v + 0.1]
        at_u = min(edges)
        for a, b in [*cuts, (max(edges), None)]:
            if a - at_u > 0.2:
                piece(at_u, a, v - 0.06, v + 0.06, 0.93)
            at_u = b


def _free(u, openings):
    spans, low = [], 0.0
    for start, end, bottom, high in sorted(openings, key=lambda o: o[2]):
        if start < u < end:
            if bottom > low:
                spans.append((low, bottom))
            low = high
    return spans + [(low, 99.0)]
