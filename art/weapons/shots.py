"""The shots of guns that don't sound like the first of their class. Needs sox. Run: python3 art/weapons/shots.py [name ...]"""

import pathlib
import subprocess
import sys
import tempfile

sys.path.append(str(pathlib.Path(__file__).resolve().parents[1] / "sound"))

from dsp import clip, filt, finish, normal, read_wav, save, write_wav
from match import TAKES, WEAPONS, loudness_of

# gun, its class, change of pitch in hundredths of a half tone, bass and treble in decibels, tail in hundredths, further effects
SHOTS = [
    ("Harrier", "AssaultRifle", -400, 6, -1, 30), ("Goshawk", "AssaultRifle", 320, -2, 3, 0), ("Condor", "AssaultRifle", -120, 4, -14, 10, "lowpass", "1900"),
    ("Wren", "Pistol", 340, 2, -6, 0), ("Finch", "Pistol", 760, -9, 3, 0), ("Raven", "Pistol", -700, 9, -5, 35),
    ("Lovebirds", "Pistol", 60, -14, 7, 0, "echo", "0.8", "0.7", "38", "0.7"),
    ("Magpie", "Shotgun", 330, 0, 4, 0), ("Bittern", "Shotgun", -330, 6, -2, 45),
    ("Swift", "MachineGun", 480, -4, 4, 0), ("Plover", "MachineGun", 120, -9, -5, 20, "overdrive", "14"), ("Osprey", "MachineGun", -460, 6, -1, 20),
    ("Merlin", "SniperRifle", 360, -2, 4, 15), ("Albatross", "SniperRifle", -420, 7, 0, 30),
    ("Cyclone", "Heavy", 380, -3, 4, 0), ("Behemoth", "Heavy", -420, 7, -1, 25),
]


def change(sound, *effects):
    with tempfile.TemporaryDirectory() as folder:
        before, after = f"{folder}/before.wav", f"{folder}/after.wav"
        write_wav(before, normal(sound, 0.25))
        subprocess.run(["sox", "-R", before, after, *map(str, effects)], check=True)
        return read_wav(after)


if __name__ == "__main__":
    for gun, kind, pitch, bass, treble, tail, *more in SHOTS:
        if sys.argv[1:] and gun not in sys.argv[1:]:
            continue
        for take in range(TAKES[kind]):
            # What rings on needs room to end.
            sound = change(WEAPONS[kind][0](take), "speed", 2 ** (pitch / 1200), "rate", 44100, "bass", bass, "treble", treble, *more, "pad", 0, 0.8, "reverb", tail)
            save(f"Sounds/Match/Weapons/{kind}/{gun}{take + 1 if take else ''}", finish(filt(sound, ("hp", 35, 0.7)), loudness_of(kind), 0.1, hold=clip), 5)
