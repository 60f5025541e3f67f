"""Makes the icon that the program's file bears on Windows, from the game's sign.

Run: python3 art/signs/make_icon.py
"""

import pathlib
import re
import struct
import subprocess

ROOT = pathlib.Path(__file__).resolve().parents[2]
SIZES = (16, 24, 32, 48, 64, 256)


def picture(size):
    sign = (ROOT / "content/Textures/Ui/Logo.svg").read_text()
    draw = "scale 4,4 " + " ".join(f"fill {fill} polygon {points}" for points, fill in re.findall(r'<polygon points="([^"]+)" fill="([^"]+)"', sign))
    return subprocess.run(["convert", "-size", "1024x1024", "xc:none", "-draw", draw, "-resize", f"{size}x{size}", "-strip", "png32:-"], check=True, capture_output=True).stdout


pictures = [picture(size) for size in SIZES]
icon = struct.pack("<3H", 0, 1, len(SIZES))
start = len(icon) + 16 * len(SIZES)
for size, data in zip(SIZES, pictures):
    # 0 stands for 256.
    icon += struct.pack("<4B2H2I", size % 256, size % 256, 0, 0, 1, 32, len(data), start)
    start += len(data)
(ROOT / "src/Desktop/Sixfold.ico").write_bytes(icon + b"".join(pictures))
