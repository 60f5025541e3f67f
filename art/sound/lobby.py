"""The lobby's music: nearly three minutes in nine parts over one house of chords, so that it can be heard for an hour.

It opens quietly, brings the motif, sings its theme three times in different voices with rests between them, the last time with
everything at once, and sinks back into its beginning.
"""

from phrases import *

VERSE = "Dm9 Bb F Csus Dm9 Bb Gm9 Csus"
BELLS = "E5 F5 A5 G5 E5 F5 A5 G5".split()

# (beat, length, note)
THEME = [(0, 2, "A4"), (2, 1, "F4"), (3, 1, "G4"), (4, 3, "A4"), (7, 1, "D5"), (8, 2, "C5"), (10, 2, "A4"), (12, 4, "G4"),
         (16, 2, "A4"), (18, 1, "C5"), (19, 1, "D5"), (20, 3, "F5"), (23, 1, "D5"), (24, 2, "D5"), (26, 2, "Bb4"), (28, 2, "C5"), (30, 2, "G4")]
# The same, told by somebody who knows it: he comes early and adds a turn.
THEME_TOLD_AGAIN = [(0, 1.5, "A4"), (1.5, 0.5, "G4"), (2, 1, "F4"), (3, 0.75, "G4"), (3.75, 2.75, "A4"), (6.5, 0.5, "C5"), (7, 0.75, "D5"), (7.75, 1.25, "C5"),
                    (9, 0.5, "Bb4"), (9.5, 2, "A4"), (12, 1.5, "G4"), (13.5, 0.5, "F4"), (14, 2, "G4"), (16, 1.5, "A4"), (17.5, 1, "C5"), (18.5, 1, "D5"),
                    (19.5, 2.5, "F5"), (22, 0.5, "E5"), (22.5, 1.25, "D5"), (23.75, 2, "D5"), (26, 1, "C5"), (27, 1, "Bb4"), (28, 2.5, "C5"), (30.5, 1.5, "G4")]
BRIDGE = [(0, 2, "D5"), (2, 1, "F5"), (3, 1, "D5"), (4, 3, "E5"), (7, 1, "D5"), (8, 2, "C5"), (10, 1, "E5"), (11, 1, "C5"), (12, 3, "A4"), (15, 1, "A4"),
          (16, 1, "Bb4"), (17, 1, "C5"), (18, 2, "D5"), (20, 2, "E5"), (22, 1, "G5"), (23, 1, "E5"), (24, 3, "F5"), (27, 1, "C5"), (28, 2, "E5"), (30, 2, "Db5")]
# Low voices that lead from chord to chord.
GUIDE = "F3 D3 A3 G3 F3 F3 Bb3 G3".split()
ANSWERS = ((1.5, "C5"), (2, "D5"), (2.75, "F5"), (3.5, "A5")), ((2, "F5"), (2.5, "D5"), (3.5, "C5"))


def sing(ring, stem, program, bar, tune, velocity, shift=0, hold=1.0):
    for beat, length, note in tune:
        ring.play(stem, program, bar * 4 + beat, length * hold, [midi(note) + shift], velocity + (6 if beat % 4 == 0 else 0))


def steady_bass(ring, bar, low):
    for i in range(8):
        ring.put("bass", bar * 4 + i / 2, bass(low, ring.beat * 0.42, (1, 0.3, 0.5, 0.8, 0.6, 0.8, 0.4, 0.7)[i]))


def keys(ring, bar, notes, velocity=64):
    """An electric piano that leaves the first beat to the others."""
    for beat, length, softer in ((0, 1.25, 8), (1.5, 1, 0), (2.75, 1.1, 4)):
        ring.play("keys", 4, bar * 4 + beat, length, notes[-3:], velocity - softer)


def opening(ring, bar, i, low, notes):
    ring.put("pad", bar * 4, pad(" ".join(notes), 4 * ring.beat, 0.9, 1.4))
    ring.put("bass", bar * 4, bass(low, ring.beat * 3.8, 0.15), 0.8)
    for k, place in enumerate(FACETS):
        ring.play("piano", 0, bar * 4 + place, 1.8, [midi(notes[(0, 2, 1, 3, 2, 1)[k] % len(notes)]) + (12 if k else 0)], 66 - 4 * (k % 3))
    if i % 2:
        ring.put("bell", bar * 4 + 3.5, bell("A5" if i % 4 == 1 else "G5", 2.6), 0.8, 0.2)
    if i >= 4:
        for k in range(8):
            ring.put("hat", bar * 4 + k / 2, hat(k + 1), (0.2 + 0.07 * (i - 4)) * (1 if k % 2 else 0.6), 0.25)


def first(ring, bar, i, low, notes):
    ring.put("pad", bar * 4, pad(" ".join(notes), 4 * ring.beat, 0.35))
    motif(ring, bar * 4, BELLS[i])
    groove(ring, bar, fill=i == 7)
    steady_bass(ring, bar, low)


def breath(ring, bar, i, low, notes):
    opening(ring, bar, i, low, notes)
    ring.play("strings", 48, bar * 4, 4, "Bb4 C5 D5 E5 D5 E5 F5 E5".split()[i], 56)
    if i >= 4:
        ring.put("kick", bar * 4, kick(0.6), 0.7)


def stroll(ring, bar, i, low, notes):
    """Light feet: the bass walks, the drums only hint, a vibraphone answers itself."""
    ring.put("pad", bar * 4, pad(" ".join(notes[:3]), 4 * ring.beat, 0.6), 0.6)
    keys(ring, bar, notes)
    root = midi(low)
    for beat, step, accent in ((0, 0, 0.9), (1.5, 0, 0.4), (2, 7, 0.6), (3, 12, 0.5), (3.5, 10, 0.4)):
        ring.put("bass", bar * 4 + beat, bass(root + step, ring.beat * (0.9 if beat in (0, 2) else 0.42), accent))
    ring.put("kick", bar * 4, kick(0.7), 0.8)
    ring.put("kick", bar * 4 + 2.5, kick(0.5), 0.5)
    for k in range(8):
        ring.put("hat", bar * 4 + k / 2, shaker(k + 1), 0.9 if k % 2 else 0.5, 0.3)
    ring.put("snare", bar * 4 + 2, clap(i % 3 + 1), 0.35)
    if i % 2:
        for k, (beat, note) in enumerate(ANSWERS[i // 2 % 2]):
            ring.play("vibes", 11, bar * 4 + beat, 1.2, note, 74 - 5 * k)


def bridge(ring, bar, i, low, notes):
    ring.put("pad", bar * 4, pad(" ".join(notes), 4 * ring.beat, 0.6))
    ring.put("bass", bar * 4, bass(low, ring.beat * 1.9, 0.5))
    ring.put("bass", bar * 4 + 2, bass(midi(low) + 7, ring.beat * 1.8, 0.3))
    rise = [midi(n) + 12 for n in notes[:4]]
    for k, note in enumerate(rise + rise[-2:0:-1] + rise[:2]):
        ring.play("harp", 46, bar * 4 + k / 2, 1.5, [note], 62 if k % 4 else 74)
    ring.put("kick", bar * 4, kick(0.6), 0.6 + 0.05 * i)
    if i >= 4:
        ring.put("kick", bar * 4 + 2.5, kick(0.5), 0.6)
        ring.put("snare", bar * 4 + 2, clap(i % 3 + 1), 0.2 + 0.1 * (i - 4))
        for k in range(16):
            ring.put("hat", bar * 4 + k / 4, hat(k + 1), (0.16 + 0.05 * (i - 4)) * (1 if k % 4 == 2 else 0.5), 0.25)


PARTS = [(opening, "Bbmaj9 Am7 Gm9 Csus Bbmaj9 Am7 Gm9 A7"), (first, VERSE), (first, VERSE), (breath, "Gm9 Am7 Bb C Gm9 Am7 Bb A7"),
         (stroll, "Dm9 F/A Bbmaj9 F Gm9 Dm9 Bb Csus"), (first, VERSE), (bridge, "Bb C Am7 Dm9 Gm9 C F A7"), (first, VERSE), (opening, "Bbmaj9 Am7 Gm9 Csus")]


def lobby():
    bars = sum(len(chords.split()) for _, chords in PARTS)
    ring, bar, starts = Ring(96, bars * 4), 0, []
    for part, chords in PARTS:
        starts.append(bar)
        for i, name in enumerate(chords.split()):
            low, chord = CHORDS[name]
            part(ring, bar, i, low, chord.split())
            bar += 1
    _, _, song, _, walk, again, over, last, _ = starts
    sing(ring, "cello", 42, song, THEME, 78)
    sing(ring, "strings", 48, song, THEME, 56, 12)
    sing(ring, "reed", 71, walk, [(at, length, note) for at, length, note in THEME if 16 <= at < 28], 62)
    sing(ring, "reed", 71, again, THEME_TOLD_AGAIN, 72)
    sing(ring, "cello", 42, again, [(i * 4, 4, note) for i, note in enumerate(GUIDE)], 66)
    sing(ring, "strings", 48, over, BRIDGE, 70)
    sing(ring, "cello", 42, over, BRIDGE, 70, -12)
    sing(ring, "strings", 48, last, THEME, 74, 12)
    sing(ring, "horn", 60, last, THEME, 72)
    sing(ring, "cello", 42, last, [(i * 4, 4, note) for i, note in enumerate(GUIDE)], 74)
    for i, name in enumerate(VERSE.split()):
        keys(ring, last + i, CHORDS[name][1].split(), 58)
        keys(ring, again + i, CHORDS[name][1].split(), 52)
    for at, length, strength in ((song, 2, 0.6), (starts[1], 4, 0.8), (again, 2, 0.6), (last, 4, 1)):
        ring.put("air", at * 4 - length, swell(length * ring.beat, 5 + at), strength)
    full = [b for s in (starts[1], song, again, last) for b in range(s, s + 8)]
    return ring, dict(levels={
        "pad": (-23.5, 0.35, 0), "bass": (-22, 0, 0), "kick": (-22.5, 0.02, 0), "snare": (-27, 0.2, 0), "hat": (-34, 0.08, 0), "pluck": (-24.5, 0.3, 0.35),
        "bell": (-28, 0.6, 0.4), "piano": (-22, 0.35, 0.15), "keys": (-27, 0.3, 0.1), "harp": (-25, 0.4, 0.1), "vibes": (-26, 0.45, 0.3), "cello": (-25, 0.45, 0),
        "reed": (-25, 0.45, 0.1), "horn": (-27, 0.5, 0), "strings": (-27, 0.5, 0), "air": (-37, 0.3, 0)},
        ducked=("pad", "bass", "strings"), hits=kicks(full), tone=(("high", 3500, 0.7, 2),))
