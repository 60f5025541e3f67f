"""Takes the pictures by which players choose and remember maps, from within the maps themselves.
Run: python3 art/kit/pictures.py [MAP...]"""

import pathlib
import subprocess
import sys
import tempfile

ROOT = pathlib.Path(__file__).resolve().parents[2]

# From where, and towards what.
VIEWS = dict(
    Farm=("-2.2,1.6,8.6", "4.2,5,0"), Forest=("13,1.5,17", "4,5.6,2"), Subwaystation=("-9.2,2.6,13", "-4.5,4.4,0"), Bank=("4.6,1.6,16", "0.2,5.4,6"),
    BlueprintA=("0.8,1.6,8.6", "0.8,5,-3"), BlueprintB=("-8.2,1.7,-8.4", "5,5.2,1.6"), BlueprintD=("-4,1.6,9", "1.6,4.6,-1"), Zombie=("-0.8,1.6,18.4", "6.4,4,0"),
)


def take(name):
    eye, look = VIEWS[name]
    # The quarantined square has no scene of its own.
    scene = "Match/Quarantine" if name == "Zombie" else f"Scenes/{name}"
    pictures = ROOT / "content" / "Textures"
    file = "Zombie.png" if name == "Zombie" else f"Map{name}.png"
    icon, backdrop = pictures / "MapIcon" / file, pictures / "Maps" / file
    with tempfile.TemporaryDirectory() as folder:
        shot = f"{folder}/shot.png"
        # A moment later the fires burn.
        subprocess.run([ROOT / "tools" / "shot", scene, shot, "--size", "1600x900", "--time", "1.5", "--eye", eye, "--look", look], check=True)
        subprocess.run(["convert", shot, "-resize", "1280x720", "-dither", "FloydSteinberg", "-colors", "255", "-strip", "-define", "png:compression-level=9", icon], check=True)
    # Behind the fighters after a match it is out of focus, so that they stand out.
    subprocess.run(["convert", icon, "-resize", "160x90", "-blur", "0x1.2", "-strip", "-define", "png:compression-level=9", f"PNG24:{backdrop}"], check=True)


if __name__ == "__main__":
    for wanted in sys.argv[1:] or VIEWS:
        take(wanted)
