"""The music. One motif holds it together: the sign's six facets are six notes in a bar, on the
sixteenths 0 3 6 8 11 14; five in one colour and the sixth a bell that changes with the chord.

All pieces stand in D minor, whose notes the interface uses too. Run: python3 music.py [name ...]
"""

import sys
from multiprocessing import Pool

from lobby import lobby
from phrases import *

# A phrase for the end stands out from what is heard all the time.
LOUDNESS, PHRASE = -17, -14

# The bell's note over each chord, and what a low figure plays where its own notes would rub.
SIXTH = {"Dm9": "E5", "Dm": "A5", "Bb": "F5", "F": "A5", "Csus": "G5", "Gm9": "A5", "Asus": "D5", "A7": "E5", "Eb": "G5", "Am7": "E5", "C": "G5"}
LEADING = {"Asus": "A3 A3 D4 A3 G3", "A7": "A3 A3 E4 A3 G3"}


def missions():
    """The lobby's sister: the same house, with its sleeves rolled up."""
    ring = Ring(96, 64)
    chords = "Dm9 F Csus Gm9 Dm9 F Bb Csus Dm9 F Csus Gm9 Bb Csus Asus A7".split()
    bells = "A5 C6 G5 A5 A5 C6 F5 G5 A5 C6 G5 A5 F5 G5 A5".split() + [None]
    for bar, name in enumerate(chords):
        low, chord = CHORDS[name]
        beat, notes = bar * 4, chord.split()
        ring.put("pad", beat, pad(chord, 4 * ring.beat, 0.2))
        groove(ring, bar, hats=1.2, seed=40, fill=bar % 8 == 7)
        for i, place in enumerate(FACETS):
            ring.put("bass", beat + place, bass(low, ring.beat * 0.55, (1, 0.6, 0.7, 0.9, 0.6, 0.8)[i]))
        for i in range(16):
            step = (0, 1, 2, 3, 2, 1)[i % 6] % len(notes)
            ring.put("pluck", beat + i / 4, pluck(midi(notes[step]) + 12, 0.35, 0.7 + 0.3 * np.sin(2 * np.pi * bar / 16)), 1 if i * 0.25 in FACETS else 0.5)
        if bells[bar]:
            ring.put("bell", beat + 3.5, bell(bells[bar]), 1, 0.2)
        if bar >= 8:
            ring.play("strings", 48, beat, 4, [midi(notes[-1]) + 12, midi(notes[-2]) + 12], 60)
    ring.put("air", 60, swell(4 * ring.beat))
    return ring, dict(levels={
        "pad": (-24, 0.3, 0), "bass": (-21, 0, 0), "kick": (-21, 0.02, 0), "snare": (-25.5, 0.18, 0), "hat": (-32, 0.08, 0),
        "pluck": (-24, 0.25, 0.25), "bell": (-27, 0.6, 0.4), "strings": (-27, 0.5, 0), "air": (-36, 0.3, 0)},
        ducked=("pad", "bass", "pluck"), hits=kicks(range(16)), depth=0.5, tone=(("high", 3500, 0.7, 2),))


def battle(tempo, chords, seed, shift=0, figure="D3 D3 A3 D3 F3", lead=28, up=0):
    """For a fight: a low pulse and a high ticking, and little between them, where steps are heard. `lead` plays the figure, by its
    General MIDI number, so many half tones up."""
    bars = 2 * len(chords)
    ring, r = Ring(tempo, bars * 4), rng(seed)
    move = lambda notes: " ".join(name_of(midi(n) + shift) for n in notes.split())
    for bar, name in enumerate(chords * 2):
        low, chord = CHORDS[name]
        # The second time the same parts come in another order.
        beat, part, again = bar * 4, (0, 1, 2, 3, 2, 1, 0, 3)[bar * 8 // bars], bar >= bars // 2
        same = chords[(bar ^ 1) % len(chords)] == name
        # It holds its breath and grows, or the ear would soon stop listening.
        force = (0.4, 0.65, 0.85, 1)[part]
        if bar % 2 == 0 or not same:
            ring.put("pad", beat, pad(move(chord), (8 if same else 4) * ring.beat, 1.0, 1.6, 1.5), force)
        for i in range(8):
            if part or i % 3 == 0:
                ring.put("bass", beat + i / 2, bass(move(low), ring.beat * 0.36, (1, 0.2, 0.35, 0.75, 0.4, 0.3, 0.65, 0.25)[i]), force)
        ring.put("kick", beat, kick(0.5), 1)
        if part:
            ring.put("kick", beat + 2.5, kick(0.4), 0.6)
        for i in range(16):
            if i * 0.25 in FACETS or r.random() < 0.2 * part:
                ring.put("hat", beat + i / 4, shaker(i + seed) if i % 3 else hat(i + seed), 0.5 + 0.4 * r.random(), -0.4 if i % 2 else 0.4)
        if part in (1, 3) or bar % 4 == 3:
            for i, (place, note) in enumerate(zip(FACETS, move(LEADING.get(name, figure)).split())):
                ring.play("guitar", lead, beat + place, 0.3, [midi(note) + up], 84 if i in (0, 3) else 62)
        elif again and bar % 4 == 1:
            for i, (place, note) in enumerate(zip(FACETS, reversed(move(LEADING.get(name, figure)).split()))):
                ring.play("keys", 4, beat + place, 1, [midi(note) + 12], 70 - 4 * i)
        if bar % 4 == 3:
            ring.put("bell", beat + 3.5, bell(move(SIXTH[name]), 3.0), 0.8, r.uniform(-0.4, 0.4))
        if part == 2 or bar % 8 == 7:
            for place, hard in ((0, 96), (0.75, 62), (1.5, 80), (3, 58), (3.5, 74)):
                ring.play("drum", 116, beat + place, 0.5, [45 if hard > 70 else 50], hard)
        if part >= 2 and (bar % 2 == 0 or not same):
            ring.play("strings", 44, beat, 7.6 if same else 3.8, [midi(n) + shift + 12 for n in chord.split()[-2:]], 62)
    ring.put("air", bars * 4 - 4, swell(4 * ring.beat, 5, 2500))
    return ring, dict(levels={
        "pad": (-23, 0.4, 0), "bass": (-21.5, 0, 0), "kick": (-23, 0.03, 0), "hat": (-33, 0.15, 0), "guitar": (-25, 0.35, 0.4), "keys": (-27, 0.4, 0.4), "bell": (-27, 0.7, 0.5),
        "drum": (-25, 0.3, 0), "strings": (-27, 0.5, 0), "air": (-38, 0.3, 0)},
        ducked=("pad", "bass", "strings"), hits=[b * 4 for b in range(bars)], depth=0.35, tone=(("peak", 2200, 0.4, -5), ("high", 6000, 0.7, 2)))


def zombies():
    """A heart, a clock and a music box that has lost its last note. Then the box forgets its tune and only follows the chords, under it a cello.
    What groans in the dark has the middle for itself."""
    chords = ("Dm Dm Bb Bb Dm Dm Eb Eb Dm Dm Gm9 Gm9 Bb Bb Asus Asus Dm Dm Eb Eb Gm9 Gm9 Asus A7 "
              "Gm9 Gm9 Dm Dm Bb Bb Eb Eb F F Csus Csus Gm9 Gm9 Eb Eb Dm Dm Bb Bb Eb Eb Asus A7").split()
    cello = "C4 A3 D4 C4 D4 Bb3 Bb3 G3 A3 F3 A3 D4 Bb3 G3 A3 Db4".split()
    ring, r = Ring(92, len(chords) * 4), rng(21)
    for bar, name in enumerate(chords):
        low, chord = CHORDS[name]
        beat, part, again = bar * 4, bar // 8 % 3, bar >= 24
        top = chord.split()[-2:]
        if bar % 2 == 0:
            ring.put("pad", beat, pad(" ".join(name_of(midi(n) - 12) for n in chord.split()[:3]), 8 * ring.beat, 2.2, 2, 1.6))
            ring.put("bass", beat, bass(low, ring.beat * 7.6, 0.1))
        for place, hard in ((0, 0.5), (0.45, 0.3)) + (((2, 0.4), (2.45, 0.25)) if part else ()):
            ring.put("kick", beat + place, kick(hard), 0.5 + hard)
        ticks = (2 if again else 4, 4, 8)[part]
        for i in range(ticks):
            ring.put("hat", beat + i * 4 / ticks, hat(i % 2 + 1, 0.009), 0.8 if i % 2 else 0.5, 0.5 if i % 2 else -0.5)
        # The motif at half its pace, over two bars; the sixth facet stays away until the last part.
        if bar % 4 == 0 or part == 2 and bar % 2 == 0:
            tones = chord.split()[-3:]
            for i, (place, note) in enumerate(zip(FACETS, [tones[k] for k in (2, 0, 1, 0, 2)] if again else "D4 A4 F4 A4 G4".split())):
                ring.play("box", 10, beat + place * 2 + r.uniform(-0.04, 0.06), 1.5, [midi(note) + 24], 84 - 5 * i)
            if part == 2:
                ring.put("bell", beat + 7, bell(SIXTH[name], 3.5), 0.7, r.uniform(-0.5, 0.5))
        if part and bar % 2 == 0:
            ring.play("strings", 44, beat, 7.8, [midi(n) + 12 for n in top], 50 + 8 * part)
        if again and part:
            ring.play("cello", 42, beat, 3.9, cello[bar - 32], 66 + 6 * part)
        if bar % 8 == 7:
            for i in range(8):
                ring.play("drum", 47, beat + 2 + i * 0.25, 0.3, "D2", 36 + 7 * i)
        if bar % 8 == 0:
            ring.play("toll", 14, beat, 6, "D3", 92)
        if bar % 24 == 23:
            ring.put("air", beat - 2, swell(6 * ring.beat, 9, 1800))
    return ring, dict(levels={
        "pad": (-24, 0.4, 0), "bass": (-21, 0, 0), "kick": (-20.5, 0.05, 0), "hat": (-34, 0.2, 0), "box": (-26, 0.6, 0.3), "bell": (-28, 0.7, 0.5),
        "strings": (-28, 0.6, 0), "cello": (-32, 0.5, 0), "drum": (-27, 0.3, 0), "toll": (-25, 0.8, 0), "air": (-38, 0.4, 0)}, room_seconds=3.6, tone=(("peak", 700, 0.5, -4),))


def last_seconds():
    """The last half minute of a match: a clock, a low pulse that doubles, strings that climb, and a chord that lets go."""
    ring = Ring(116, 60 + 12)
    climb = "Dm Dm Eb Eb Dm Dm Gm9 Gm9 Bb Bb Csus Csus Asus Asus A7".split()
    top = "D4 F4 G4 G4 A4 A4 Bb4 Bb4 D5 D5 F5 F5 G5 G5 A5".split()
    for bar, name in enumerate(climb):
        low, chord = CHORDS[name]
        beat, part = bar * 4, bar // 5
        if bar % 2 == 0:
            ring.put("pad", beat, pad(chord, (8 if bar < 14 else 4) * ring.beat, 0.4, 0.5, 1.5))
        for i in range(8 if part < 2 else 16):
            step = 0.5 if part < 2 else 0.25
            ring.put("bass", beat + i * step, bass(low, ring.beat * step * 0.75, 0.9 if i % (4 if part < 2 else 8) == 0 else 0.35))
        for i in range(4):
            ring.put("kick", beat + i, kick(0.5), 1 if i % 2 == 0 else 0.4 + 0.2 * part)
            ring.play("clock", 115, beat + i, 0.2, [76 if i % 2 else 81], 70 + 8 * part)
        for i in range(16 if part else 8):
            ring.put("hat", beat + i / (4 if part else 2), shaker(i + 1) if i % 2 else hat(i + 1), 0.5 + 0.15 * part, 0.4 if i % 2 else -0.4)
        ring.play("strings", 44, beat, 3.9, [top[bar], chord.split()[-1]], 52 + 3 * bar)
        if part == 2:
            for place in FACETS:
                ring.play("drum", 116, beat + place, 0.4, [45], 70 + 4 * (bar - 10))
    ring.put("air", 52, swell(8 * ring.beat, 5, 6000))
    ring.put("calm", 60, pad("D3 F3 A3 C4 E4", 4 * ring.beat, 0.1, 2.5))
    ring.put("calm", 60, bass("D2", ring.beat * 6, 0.2), 0.3)
    ring.put("calm", 60, kick(0.5), 0.5)
    return ring, dict(levels={
        "pad": (-24, 0.35, 0), "bass": (-20.5, 0, 0), "kick": (-21, 0.03, 0), "clock": (-29, 0.3, 0.2), "hat": (-32, 0.15, 0), "strings": (-24, 0.45, 0),
        "drum": (-24, 0.3, 0), "air": (-32, 0.3, 0), "calm": (-24, 0.5, 0)},
        tone=(("peak", 1400, 0.5, -3), ("high", 4000, 0.7, 2)), loop=False)


def win():
    """Played over the fight's music: a rise while it fades in, the blow after one second, a chord that stays."""
    ring = Ring(96, 17)
    ring.put("air", 0, swell(1.6 * ring.beat, 5, 6000))
    for i in range(12):
        ring.play("drum", 47, i * 0.125, 0.3, "C2", 40 + 5 * i)
    for at, length, low, chord in ((1.6, 2, "Bb1", "D3 F3 Bb3 D4"), (3.6, 2, "C2", "E3 G3 C4 E4"), (5.6, 7, "F1", "C3 F3 A3 C4 G4")):
        ring.put("pad", at, pad(chord, length * ring.beat, 0.08, 1.8 if length > 2 else 0.5))
        ring.put("bass", at, bass(low, length * ring.beat * 0.95, 0.8))
        ring.put("kick", at, kick(), 1)
        ring.play("horn", 61, at, length * 0.95, chord.split()[1:4], 92)
        ring.play("strings", 48, at, length, [midi(n) + 12 for n in chord.split()[-3:]], 84)
        ring.play("drum", 47, at, 1, low[:-1] + "2", 110)
    for place, note in zip(FACETS, "F4 A4 C5 D5 C5".split()):
        ring.put("pluck", 1.6 + place, pluck(note, 0.9, 1.2))
        ring.play("horn", 56, 1.6 + place, 0.6, note, 88)
        ring.put("snare", 1.6 + place, snare(2), 0.6)
    ring.put("bell", 5.6, bell("F5", 3.5))
    ring.play("horn", 56, 5.6, 5, "F5", 92)
    for i, place in enumerate(FACETS):
        ring.put("bell", 5.6 + place + 0.5, bell("A5 C6 G5 C6 A5 F6".split()[i], 2.5), 0.35, -0.5 + 0.2 * i)
    return ring, dict(levels={"air": (-32, 0.3, 0), "drum": (-22, 0.3, 0), "pad": (-23, 0.3, 0), "bass": (-21, 0, 0), "kick": (-22, 0, 0), "horn": (-20, 0.35, 0),
                              "strings": (-22, 0.4, 0), "pluck": (-25, 0.3, 0), "snare": (-27, 0.3, 0), "bell": (-24, 0.5, 0.2)}, target=PHRASE, loop=False)


def lose():
    """The same six notes, going down and left without their bell."""
    ring = Ring(84, 14)
    ring.put("air", 0, swell(1.4 * ring.beat, 5, 1200))
    for at, length, low, chord in ((1.4, 4, "D2", "A3 D4 F4"), (5.4, 2, "Bb1", "F3 Bb3 D4"), (7.4, 4, "D2", "D3 A3 D4")):
        ring.put("pad", at, pad(chord, length * ring.beat, 0.3, 1.4, 1.6))
        ring.put("bass", at, bass(low, length * ring.beat * 0.95, 0.3))
        ring.play("strings", 48, at, length, chord, 66)
        ring.play("piano", 0, at, length, [midi(low), midi(low) + 12], 76)
    for place, note in zip(FACETS, "A4 G4 F4 E4 D4".split()):
        ring.play("piano", 0, 1.4 + place, 1.6, note, 74)
        ring.play("cello", 42, 1.4 + place, 0.8, [midi(note) - 12], 70)
    ring.play("piano", 0, 5.4, 2, "F4 Bb4", 60)
    ring.play("piano", 0, 7.4, 4, "D4 A4", 56)
    ring.put("kick", 1.4, kick(0.5), 1)
    ring.put("kick", 7.4, kick(0.4), 0.8)
    return ring, dict(levels={"air": (-36, 0.3, 0), "pad": (-24, 0.3, 0), "bass": (-23, 0, 0), "strings": (-22, 0.4, 0), "piano": (-19, 0.35, 0.1), "cello": (-24, 0.4, 0),
                              "kick": (-25, 0.1, 0)}, target=PHRASE, loop=False)


PIECES = {
    "lobbyDefaultMusic": lobby,
    "lobbyMissionsMusic": missions,
    "mapMusic_Farm": lambda: battle(120, "Dm9 Dm9 Dm9 Dm9 Bb Bb Csus Csus Dm9 Dm9 Dm9 Dm9 Gm9 Gm9 Asus Asus Dm9 Dm9 F F Bb Bb Csus Csus Gm9 Gm9 Dm9 Dm9 Eb Eb Asus A7".split(), 3),
    "mapMusic_Forest": lambda: battle(104, "Dm9 Dm9 F F Gm9 Gm9 Am7 Am7 Dm9 Dm9 Bb Bb Csus Csus Asus Asus F F Csus Csus Gm9 Gm9 Dm9 Dm9 Bb Bb F F Gm9 Gm9 Asus A7".split(), 5, 0, "D3 A3 F3 A3 G3", 12, 12),
    "mapMusic_SubwayStation": lambda: battle(126, "Dm Dm Dm Dm Eb Eb Dm Dm Dm Dm Bb Bb Gm9 Gm9 Asus Asus Dm Dm Dm Dm Eb Eb Csus Csus Dm Dm Bb Bb Eb Eb Asus A7".split(), 7, -3, "D3 D3 D4 D3 A3", 81),
    "mapMusic_Bank": lambda: battle(112, "Dm9 Dm9 Bb Bb Gm9 Gm9 Asus Asus Dm9 Dm9 Csus Csus F F Asus Asus Bb Bb Csus Csus Dm9 Dm9 Gm9 Gm9 Bb Bb Gm9 Gm9 Eb Eb Asus A7".split(), 11, 1, "D3 F3 A3 F3 E3", 45, 12),
    "mapMusic_Blueprint": lambda: battle(132, "F F Csus Csus Dm9 Dm9 Bb Bb F F Am7 Am7 Bb Bb Csus Csus Dm9 Dm9 Csus Csus Bb Bb F F Gm9 Gm9 Am7 Am7 Bb Bb Csus C".split(), 13, 0, "F3 C4 A3 C4 G3", 13, 12),
    "mapMusic_Zombie": zombies,
    "battleMusic": lambda: battle(108, "Dm Dm Dm Dm Gm9 Gm9 Dm Dm Bb Bb Csus Csus Dm Dm Dm Dm F F Csus Csus Gm9 Gm9 Asus A7".split(), 9, -2, "D3 A3 D3 G3 F3"),
    "lastSeconds": last_seconds,
    "winMusic": win,
    "loseMusic": lose,
}


def make(name):
    ring, desk = PIECES[name]()
    save("Music/" + name, master(ring, **{"target": LOUDNESS, **desk}), 2)


if __name__ == "__main__":
    with Pool(3) as pool:
        pool.map(make, sys.argv[1:] or PIECES, 1)
