"""What all pieces of music are made of: their chords, the sign's motif and the drums."""

from band import *

FACETS = (0, 0.75, 1.5, 2, 2.75, 3.5)

# chord: (bass, pad)
CHORDS = {
    "Dm9": ("D2", "D3 F3 A3 C4 E4"), "Bb": ("Bb1", "D3 F3 A3 D4"), "F": ("F2", "C3 F3 A3 G4"), "Csus": ("C2", "C3 F3 G3 D4"),
    "Gm9": ("G1", "D3 G3 Bb3 F4 A4"), "Am7": ("A1", "C3 E3 G3 C4"), "C": ("C2", "C3 E3 G3 D4"), "A7": ("A1", "A2 E3 G3 Db4"),
    "Asus": ("A1", "A2 D3 G3 D4"), "Dm": ("D2", "D3 A3 D4 F4"), "Eb": ("Eb2", "Eb3 G3 Bb3 D4"), "Bbmaj9": ("Bb1", "D3 F3 A3 C4"), "F/A": ("A1", "C3 F3 A3 C4"),
}


def motif(ring, beat, sixth):
    for i, (place, note) in enumerate(zip(FACETS, "D4 A4 F4 A4 G4".split())):
        ring.put("pluck", beat + place, pluck(note, 0.8, 1.15 if i in (0, 3) else 0.9), 1.0 if i in (0, 3) else 0.78)
    ring.put("bell", beat + FACETS[5], bell(sixth, 2.2), 1.0, 0.15)


def groove(ring, bar, hats=1.0, seed=0, fill=False):
    """Half time: the drum on one, the answer on three."""
    beat, r = bar * 4, rng(seed + bar)
    for place, hard in ((0, 1.0), (1.5, 0.7)) + (((2.75, 0.6),) if bar % 2 else ()):
        ring.put("kick", beat + place, kick(hard), hard)
    ring.put("snare", beat + 2, mix((0, 1, snare(bar % 3 + 1)), (0, 0.8, clap(bar % 3 + 1))))
    for i in range(16):
        accent = (0.9, 0.25, 0.5, 0.3)[i % 4] * r.uniform(0.8, 1.1)
        if i % 2 == 0 or r.random() < 0.5:
            ring.put("hat", beat + i / 4 + (0.02 if i % 2 else 0), hat(i + 1, 0.04 if i == 14 else 0.014), accent * hats, 0.25)
    if fill:
        for i, place in enumerate((3, 3.25, 3.5, 3.75)):
            ring.put("snare", beat + place, snare(i + 1), 0.25 + 0.12 * i, -0.2 + 0.15 * i)


def kicks(bars):
    return [bar * 4 + place for bar in bars for place in ((0, 1.5, 2.75) if bar % 2 else (0, 1.5))]


def name_of(note):
    return list(NOTES)[note % 12] + str(note // 12 - 1)
