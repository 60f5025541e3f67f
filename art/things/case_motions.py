"""Makes content/Models/Cases/Motions.glb: how every case falls, waits and opens. Run: python3 art/things/case_motions.py

Only the parts' turns are told, never their places, so the same movement fits cases of all shapes. "Case" holds the
whole, "Lid" turns on its hinge, "Latch" sits on the lid. What happens at which moment stands in content/Animation/Case.xml.
"""

import json
import math
import struct
from pathlib import Path

OUT = Path(__file__).resolve().parents[2] / "content" / "Models" / "Cases" / "Motions.glb"
RATE = 30
EASE = dict(line=lambda t: t, slow=lambda t: t * t, fast=lambda t: 1 - (1 - t) ** 2, soft=lambda t: t * t * (3 - 2 * t))

# Part: field: (seconds, value, how it gets there). Degrees, metres, shares of the size.
CLIPS = dict(
    Wait=dict(Case=dict(up=[(0, 2.6), (0.1, 2.6, "line")])),
    Fall=dict(
        Case=dict(
            up=[(0, 2.6), (0.42, 0, "slow"), (0.56, 0.10, "fast"), (0.70, 0, "slow"), (1.0, 0, "line")],
            high=[(0, 1.06), (0.42, 1.06, "line"), (0.47, 0.84, "fast"), (0.58, 1.05, "soft"), (0.72, 0.95, "soft"), (0.84, 1, "soft"), (1.0, 1, "line")],
            lean=[(0, 7), (0.42, 0, "soft"), (0.56, -3, "soft"), (0.72, 0, "soft")]),
        Lid=dict(open=[(0, 0), (0.42, 0, "line"), (0.50, 11, "fast"), (0.66, 0, "slow"), (0.74, 3, "fast"), (0.82, 0, "slow")])),
    # Whatever is inside wants out, now and then.
    Rest=dict(
        Case=dict(up=[(0, 0), (3.6, 0, "line")], high=[(0, 1), (2.6, 1, "line"), (2.72, 0.95, "soft"), (2.84, 1.03, "soft"), (3.0, 1, "soft"), (3.6, 1, "line")],
                  lean=[(0, 0), (2.7, 0, "line"), (2.78, 2.4, "soft"), (2.88, -2.4, "soft"), (2.98, 1.4, "soft"), (3.08, 0, "soft"), (3.6, 0, "line")]),
        Lid=dict(open=[(0, 0), (2.74, 0, "line"), (2.82, 5, "fast"), (2.92, 0, "slow"), (3.6, 0, "line")])),
    Open=dict(
        Latch=dict(turn=[(0, 0), (0.14, 60, "fast"), (0.24, 60, "line"), (0.38, 120, "fast"), (0.48, 120, "line"), (0.62, 180, "fast"), (2.2, 180, "line")]),
        Case=dict(
            up=[(0, 0), (0.94, 0, "line"), (1.06, 0.08, "fast"), (1.20, 0, "slow"), (2.2, 0, "line")],
            high=[(0, 1), (0.62, 1, "line"), (0.92, 0.86, "soft"), (1.04, 1.12, "fast"), (1.22, 0.96, "soft"), (1.36, 1, "soft"), (2.2, 1, "line")],
            lean=[(0, 0), (0.66, 0, "line"), (0.72, 1.5, "soft"), (0.78, -1.5, "soft"), (0.84, 1.5, "soft"), (0.90, 0, "soft"), (2.2, 0, "line")]),
        Lid=dict(open=[(0, 0), (0.94, 0, "line"), (1.14, 122, "fast"), (1.34, 104, "soft"), (1.52, 112, "soft"), (1.7, 109, "soft"), (2.2, 109, "line")])),
)


def at(keys, time):
    for (start, a, *_), (end, b, how) in zip(keys, keys[1:]):
        if time <= end:
            return a + (b - a) * EASE[how](max(0, time - start) / (end - start))
    return keys[-1][1]


def turn(axis, degrees):
    half = math.radians(degrees) / 2
    return [math.sin(half) * (i == axis) for i in range(3)] + [math.cos(half)]


def tracks(part, fields, times):
    """What the file tells of a part: its field's name there, and a row for each time."""
    def values(field, rest):
        return [at(fields[field], t) if field in fields else rest for t in times]

    if part == "Case":
        yield "translation", [[0, up, 0] for up in values("up", 0)]
        # It keeps its volume: what it loses in height it gains around.
        yield "scale", [[high ** -0.5, high, high ** -0.5] for high in values("high", 1)]
        yield "rotation", [turn(2, lean) for lean in values("lean", 0)]
    elif part == "Lid":
        yield "rotation", [turn(0, angle) for angle in values("open", 0)]
    else:
        yield "rotation", [turn(2, -angle) for angle in values("turn", 0)]


def main():
    parts, data, views, accessors, animations = ["Case", "Lid", "Latch"], b"", [], [], []

    def accessor(rows, kind):
        nonlocal data
        flat = [number for row in rows for number in row]
        views.append(dict(buffer=0, byteOffset=len(data), byteLength=len(flat) * 4))
        data += struct.pack(f"<{len(flat)}f", *flat)
        accessors.append(dict(bufferView=len(views) - 1, componentType=5126, count=len(rows), type=kind, min=[min(c) for c in zip(*rows)], max=[max(c) for c in zip(*rows)]))
        return len(accessors) - 1

    for name, moved in CLIPS.items():
        length = max(keys[-1][0] for fields in moved.values() for keys in fields.values())
        times = [i / RATE for i in range(round(length * RATE) + 1)]
        clock, samplers, channels = accessor([[t] for t in times], "SCALAR"), [], []
        for part in parts:
            for path, rows in tracks(part, moved.get(part, {}), times):
                samplers.append(dict(input=clock, output=accessor(rows, "VEC4" if path == "rotation" else "VEC3")))
                channels.append(dict(sampler=len(samplers) - 1, target=dict(node=parts.index(part), path=path)))
        animations.append(dict(name=name, samplers=samplers, channels=channels))

    text = json.dumps(dict(
        asset=dict(version="2.0", generator="Sixfold art"), scene=0, scenes=[dict(nodes=[0])],
        nodes=[dict(name="Case", children=[1]), dict(name="Lid", children=[2]), dict(name="Latch")],
        animations=animations, accessors=accessors, bufferViews=views, buffers=[dict(byteLength=len(data))]), separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    OUT.write_bytes(struct.pack("<4sII", b"glTF", 2, 28 + len(text) + len(data)) + struct.pack("<I4s", len(text), b"JSON") + text
                    + struct.pack("<I4s", len(data), b"BIN\0") + data)


if __name__ == "__main__":
    main()
