"""Writes skinned models and their clips as binary glTF.

Scripts here think in Blender's axes (x right, y forward, z up); files have y up and look along -z.
"""
import json
import struct
import numpy as np

FLOAT, BYTE, SHORT, INT = 5126, 5121, 5123, 5125
KINDS = {1: 'SCALAR', 2: 'VEC2', 3: 'VEC3', 4: 'VEC4', 16: 'MAT4'}
AXES = np.array([[1, 0, 0], [0, 0, 1], [0, -1, 0]], float)


def linear(color):
    """'#RRGGBB' as linear light."""
    c = np.array([int(color[i:i + 2], 16) / 255 for i in (1, 3, 5)])
    return np.where(c <= 0.04045, c / 12.92, ((c + 0.055) / 1.055) ** 2.4)


def quaternion(m):
    """Rotation matrices (..., 3, 3) as (x, y, z, w)."""
    m = np.asarray(m, float)
    t = np.stack([1 + m[..., 0, 0] - m[..., 1, 1] - m[..., 2, 2], 1 - m[..., 0, 0] + m[..., 1, 1] - m[..., 2, 2],
                  1 - m[..., 0, 0] - m[..., 1, 1] + m[..., 2, 2], 1 + m[..., 0, 0] + m[..., 1, 1] + m[..., 2, 2]], -1)
    best = t.argmax(-1)
    a, b, c = m[..., 2, 1] - m[..., 1, 2], m[..., 0, 2] - m[..., 2, 0], m[..., 1, 0] - m[..., 0, 1]
    d, e, f = m[..., 0, 1] + m[..., 1, 0], m[..., 0, 2] + m[..., 2, 0], m[..., 1, 2] + m[..., 2, 1]
    rows = np.stack([np.stack([t[..., 0], d, e, a], -1), np.stack([d, t[..., 1], f, b], -1),
                     np.stack([e, f, t[..., 2], c], -1), np.stack([a, b, c, t[..., 3]], -1)], -2)
    q = np.take_along_axis(rows, best[..., None, None], -2)[..., 0, :]
    return q / np.linalg.norm(q, axis=-1, keepdims=True)


def turned(m):
    return AXES @ m @ AXES.T


class File:
    def __init__(self):
        self.data, self.accessors, self.views = bytearray(), [], []

    def view(self, array, target=None):
        while len(self.data) % 4:
            self.data.append(0)
        raw = array.tobytes()
        self.views.append({'buffer': 0, 'byteOffset': len(self.data), 'byteLength': len(raw)})
        if target:
            self.views[-1]['target'] = target
        self.data += raw
        return len(self.views) - 1

    def accessor(self, array, kind, target=None, bounds=False, normalized=False, view=None, offset=0):
        array = np.ascontiguousarray(array, {FLOAT: '<f4', BYTE: 'u1', SHORT: '<u2', INT: '<u4'}[kind])
        width = 1 if array.ndim == 1 else int(np.prod(array.shape[1:]))
        entry = {'bufferView': self.view(array, target) if view is None else view, 'componentType': kind,
                 'count': len(array), 'type': KINDS[width]}
        if offset:
            entry['byteOffset'] = offset
        if normalized:
            entry['normalized'] = True
        if bounds:
            entry['min'] = np.atleast_1d(array.min(0)).tolist()
            entry['max'] = np.atleast_1d(array.max(0)).tolist()
        self.accessors.append(entry)
        return len(self.accessors) - 1


def rounded(values):
    return [round(float(v), 6) for v in values]


def write(path, name, skeleton, objects, materials, clips=(), hidden=()):
    """objects: name -> pieces. materials: name -> (colour, roughness, metal, glow, opacity). clips: see clips.Clip.

    hidden: objects the game shows only when they are worn; their node's extras say so.
    """
    out = File()
    names = skeleton.names
    material_names = []
    meshes, nodes = [], [{'name': name, 'children': []}]
    first_joint = 1
    for n in names:
        parent = skeleton.parents[n]
        node = {'name': n}
        offset = skeleton.positions[n] - (skeleton.positions[parent] if parent else 0)
        if parent:
            offset = skeleton.turns[parent].T @ offset
        node['translation'] = rounded(AXES @ offset)
        if not np.allclose(skeleton.turns[n], np.eye(3)):
            node['rotation'] = rounded(quaternion(turned(skeleton.turns[n])))
        nodes.append(node)
        above = nodes[first_joint + names.index(parent)] if parent else nodes[0]
        above.setdefault('children', []).append(len(nodes) - 1)
    inverse = np.zeros((len(names), 4, 4))
    for i, n in enumerate(names):
        m = np.eye(4)
        m[:3, :3] = turned(skeleton.turns[n])
        m[:3, 3] = AXES @ skeleton.positions[n]
        inverse[i] = np.linalg.inv(m).T
    skin = {'name': name, 'joints': [first_joint + i for i in range(len(names))], 'skeleton': first_joint,
            'inverseBindMatrices': out.accessor(inverse.reshape(-1, 16), FLOAT)}
    for object_name, pieces in objects.items():
        primitives = []
        for material in dict.fromkeys(p.material for p in pieces):
            group = [p for p in pieces if p.material == material]
            starts = np.cumsum([0] + [len(p.points) for p in group])
            triangles = np.concatenate([p.triangles + s for p, s in zip(group, starts)]).ravel()
            points = np.concatenate([p.points for p in group])
            weights = np.concatenate([p.weights for p in group])
            steps = np.round(weights * 255).astype(int)
            steps[np.arange(len(steps)), steps.argmax(1)] += 255 - steps.sum(1)
            colors = np.concatenate([np.concatenate([p.colors, np.ones((len(p.colors), 1))], 1) for p in group])
            if material not in material_names:
                material_names.append(material)
            primitive = {
                'attributes': {
                    'POSITION': out.accessor(points @ AXES.T, FLOAT, 34962, bounds=True),
                    'NORMAL': out.accessor(np.concatenate([p.normals for p in group]) @ AXES.T, FLOAT, 34962),
                    'COLOR_0': out.accessor(np.round(colors * 255), BYTE, 34962, normalized=True),
                    'JOINTS_0': out.accessor(np.concatenate([p.joints for p in group]), BYTE, 34962),
                    'WEIGHTS_0': out.accessor(steps, BYTE, 34962, normalized=True)},
                'indices': out.accessor(triangles, SHORT, 34963),
                'material': material_names.index(material)}
            if all(p.uv is not None for p in group):
                primitive['attributes']['TEXCOORD_0'] = out.accessor(np.concatenate([p.uv for p in group]), FLOAT, 34962)
            primitives.append(primitive)
        meshes.append({'name': object_name, 'primitives': primitives})
        nodes.append({'name': object_name, 'mesh': len(meshes) - 1, 'skin': 0})
        if object_name in hidden:
            nodes[-1]['extras'] = {'hidden': True}
        nodes[0]['children'].append(len(nodes) - 1)
    animations = [animation(out, clip, names, first_joint) for clip in clips]
    document = {
        'asset': {'version': '2.0', 'generator': 'Sixfold art'}, 'scene': 0, 'scenes': [{'nodes': [0]}],
        'nodes': nodes, 'meshes': meshes, 'skins': [skin],
        'materials': [material_entry(m, *materials[m]) for m in material_names],
        'accessors': out.accessors, 'bufferViews': out.views, 'buffers': [{'byteLength': len(out.data)}]}
    if animations:
        document['animations'] = animations
    # A list in a glTF has something in it.
    document = {key: value for key, value in document.items() if value != []}
    text = json.dumps(document, separators=(',', ':')).encode()
    text += b' ' * (-len(text) % 4)
    out.data += b'\0' * (-len(out.data) % 4)
    with open(path, 'wb') as f:
        f.write(struct.pack('<4sII', b'glTF', 2, 28 + len(text) + len(out.data)))
        f.write(struct.pack('<I4s', len(text), b'JSON') + text)
        f.write(struct.pack('<I4s', len(out.data), b'BIN\0') + out.data)
    count = {o: sum(len(p.triangles) for p in ps) for o, ps in objects.items()}
    print(f'{path}: {28 + len(text) + len(out.data)} bytes, triangles {count}, {len(clips)} clips')


def material_entry(name, color, roughness=0.8, metal=0.0, glow=None, alpha=1, side=1):
    """side: how much of a side's colour it takes on in a match, see `GEAR` of `fabrics.py`. What is solid tells it by its opacity."""
    entry = {'name': name, 'pbrMetallicRoughness': {
        'baseColorFactor': rounded(linear(color)) + [alpha * side], 'metallicFactor': metal, 'roughnessFactor': roughness}}
    if glow:
        entry['emissiveFactor'] = rounded(linear(glow))
    if alpha < 1:
        entry['alphaMode'] = 'BLEND'
    return entry


def animation(out, clip, names, first_joint):
    """A joint that keeps still has one key; all others share the clip's frames."""
    times = np.array(clip.times, '<f4')
    still = out.accessor(times[:1], FLOAT, bounds=True)
    moving = out.accessor(times, FLOAT, bounds=True)
    tracks, outputs, offset = [], [], 0
    for joint, path, values in clip.tracks():
        if path == 'rotation':
            values = quaternion(AXES @ values @ AXES.T)
            for i in range(1, len(values)):
                if values[i] @ values[i - 1] < 0:
                    values[i] *= -1
        else:
            values = values @ AXES.T
        if np.abs(values - values[0]).max() < 1e-4:
            values = values[:1]
        values = values.astype('<f4')
        tracks.append((joint, path, values, offset))
        outputs.append(values.tobytes())
        offset += values.nbytes
    view = out.view(np.frombuffer(b''.join(outputs), 'u1'))
    samplers, channels = [], []
    for joint, path, values, offset in tracks:
        samplers.append({'input': moving if len(values) > 1 else still,
                         'output': out.accessor(values, FLOAT, view=view, offset=offset)})
        channels.append({'sampler': len(samplers) - 1, 'target': {'node': first_joint + names.index(joint), 'path': path}})
    entry = {'name': clip.name, 'samplers': samplers, 'channels': channels}
    if clip.marks:
        entry['extras'] = {'marks': {k: round(t, 3) for k, t in clip.marks.items()}}
    return entry
