"""The shots of guns that don't sound like the first of their class. Needs sox. Run: python3 art/weapons/shots.py"""

import pathlib
import subprocess

SOUNDS = pathlib.Path(__file__).resolve().parents[2] / "content" / "Sounds" / "Match" / "Weapons"

# gun, its class, change of pitch in hundredths of a half tone, bass and treble in decibels, tail in hundredths, further effects
SHOTS = [
    ("Harrier", "AssaultRifle", -400, 6, -1, 30), ("Goshawk", "AssaultRifle", 320, -2, 3, 0), ("Condor", "AssaultRifle", -120, 4, -14, 10, "lowpass", "1900"),
    ("Wren", "Pistol", 340, 2, -6, 0), ("Finch", "Pistol", 760, -9, 3, 0), ("Raven", "Pistol", -700, 9, -5, 60),
    ("Lovebirds", "Pistol", 60, -14, 7, 0, "echo", "0.8", "0.7", "38", "0.7"),
    ("Magpie", "Shotgun", 330, 0, 4, 0), ("Bittern", "Shotgun", -330, 6, -2, 45),
    ("Swift", "MachineGun", 480, -4, 4, 0), ("Plover", "MachineGun", 120, -9, -5, 75, "overdrive", "8"), ("Osprey", "MachineGun", -460, 6, -1, 20),
    ("Merlin", "SniperRifle", 360, -2, 4, 15), ("Albatross", "SniperRifle", -420, 7, 0, 60),
    ("Cyclone", "Heavy", 380, -3, 4, 0), ("Behemoth", "Heavy", -420, 7, -1, 25),
]

if __name__ == "__main__":
    for gun, kind, pitch, bass, treble, tail, *more in SHOTS:
        subprocess.run(["sox", "-R", SOUNDS / kind / "Use.ogg", "-C", "5", SOUNDS / kind / f"{gun}.ogg", "gain", "-6", "speed", str(2 ** (pitch / 1200)), "rate", "44100",
                        "bass", str(bass), "treble", str(treble), "reverb", str(tail), *more, "gain", "-n", "-1"], check=True)
