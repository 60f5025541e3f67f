"""What zombies let out: a throat of folds and formants, and feet that drag.

Their groans lie on notes of the game's music, an octave or two below speech, so that a crowd hums instead of
quarrelling. Run: python3 zombies.py [part of a name ...]
"""

import sys
from multiprocessing import Pool

from dsp import *
from match import VALLEY, cloth, strike
from ui import air

GROAN, FAR, SNARL, BLOW, PAIN, END, STEP = -23, -24, -19, -20, -21, -20, -25

# The first four resonances of a mouth, in hertz: long, with a heavy jaw. The last two bare their teeth.
OO, UH, AH, EH, RR = (320, 720, 2050, 2900), (470, 980, 2150, 3000), (680, 1080, 2250, 3100), (520, 1560, 2300, 3200), (430, 1120, 1580, 2900)
AE, EE = (740, 1620, 2450, 3300), (360, 1880, 2550, 3350)


def along(points, n):
    """A line through values at shares of the length."""
    at, values = zip(*points)
    return np.interp(np.linspace(0, 1, n), at, values)


def wander(n, per_second, seed):
    """Slow chance, about 1 strong."""
    knots = rng(seed).standard_normal(int(n / RATE * per_second) + 4)
    x = np.linspace(0, len(knots) - 1.001, n)
    i, part = x.astype(int), x % 1
    part = part * part * (3 - 2 * part)
    return knots[i] * (1 - part) + knots[np.minimum(i + 1, len(knots) - 1)] * part


def throat(seconds, pitch, mouth, rough=0.5, breath=0.25, seed=1, size=1.0):
    """pitch: (share of the length, hertz) ...; mouth: (share, vowel) ...; rough: how unevenly the folds close; breath: how much air escapes beside the
    voice, or (share, how much) ...; size: of the head, where 1.1 is a tenth smaller."""
    n, r = int(seconds * RATE), rng(seed)
    f = along([(at, np.log(hertz)) for at, hertz in pitch], n)
    f = np.exp(f + 0.025 * wander(n, 7, seed) + 0.06 * rough * wander(n, 60, seed + 1))
    phase = np.cumsum(f) / RATE
    cycle, p = phase.astype(int), phase % 1
    open_, shut = 0.5, 0.56
    flow = np.where(p < open_, 0.5 - 0.5 * np.cos(np.pi * p / open_), np.where(p < shut, np.cos(np.pi / 2 * (p - open_) / (shut - open_)), 0))
    # Every other pulse is weaker: the growl an octave below.
    pulse = r.uniform(1 - 0.5 * rough, 1, cycle[-1] + 2) * np.where(np.arange(cycle[-1] + 2) % 2, 1 - 0.55 * rough, 1)
    voice = np.gradient(flow) * RATE / f * 0.25 * pulse[cycle]
    leak = (along(breath, n) if isinstance(breath, tuple) else breath) * (1 + 0.25 * wander(n, 25, seed + 3))
    hiss = leak * filt(noise(seconds, seed + 2)[:n], ("hp", 500, 0.6)) * (0.5 + 0.5 * flow)
    source = voice + 4 * filt(hiss, ("lp", 3600, 0.6))
    # Past the tongue and the teeth the air hisses by itself.
    teeth = filt(hiss, ("hp", 2600, 0.6), ("peak", 3900 * size, 2, 6), ("peak", 6800 * size, 2, 6), ("lp", 9500, 0.6))
    out = 0.2 * filt(voice, ("lp", 260, 0.7)) + 0.3 * teeth
    for k, (gain, q) in enumerate(((1.4, 5), (-0.85, 7), (0.6, 8), (-0.4, 8))):
        out = out + gain * sweep(source, "bp", size * along([(at, vowel[k]) for at, vowel in mouth], n), q)
    return drive(normal(out), 2)


def spit(seconds, count, seed):
    """Wet clicks at the back of the mouth."""
    r = rng(seed)
    return mix(*((r.uniform(0, seconds * 0.9), r.uniform(0.3, 1), glide(r.uniform(500, 900), r.uniform(1200, 2200), 0.018, 0.008) * hump(0.018, 0.3)) for _ in range(count)), seconds=seconds)


def groan(seed):
    r = rng(seed)
    note = hz(("D2", "F2", "A2")[seed % 3])
    length = r.uniform(1.05, 1.5)
    first, then, last, breath = (
        (OO, UH, OO, ((0, 0.6), (1, 1.3))), (UH, AE, UH, ((0, 1.3), (0.3, 0.7), (1, 1.2))), (RR, EH, RR, 0.9), (UH, RR, OO, ((0, 0.7), (0.5, 0.9), (1, 2))),
        (OO, AH, UH, ((0, 1.6), (0.35, 0.6), (1, 0.9))), (EE, EH, RR, 1.2), (AH, OO, UH, ((0, 0.8), (1, 1.5))), (EH, AE, AH, 0.7))[seed % 8]
    voice = throat(length, ((0, note * r.uniform(0.75, 0.95)), (0.3, note * r.uniform(1.0, 1.12)), (0.65, note), (1, note * r.uniform(0.5, 0.75))),
                   ((0, first), (r.uniform(0.3, 0.6), then), (1, last)), r.uniform(0.35, 0.7), breath, seed, r.uniform(0.92, 1.12)) * hump(length, r.uniform(0.2, 0.5), 1.2)
    out = air(900, 500, length * 0.5, seed + 5, 0.3, 1)
    return mix((0, 1, voice), (length * 0.1, 0.1, spit(length * 0.8, 5, seed)), (length * 0.8, 0.15, out))


def far_groan(seed):
    """Carried over the square from somewhere behind the houses."""
    r = rng(seed)
    note = hz(("D2", "A2", "F2", "D3")[seed % 4])
    length = r.uniform(1.7, 2.3)
    voice = throat(length, ((0, note * 0.9), (0.35, note * 1.06), (0.7, note), (1, note * 0.8)), ((0, OO), (0.4, AH), (1, OO)), 0.35, 0.2, seed) * hump(length, 0.45, 1.4)
    voice = filt(voice, ("hp", 110, 0.7), ("lp", 1700, 0.6))
    return mix((0, 0.8, voice), (0, 0.8, normal(convolve(voice, VALLEY)) * 0.8))


def snarl(seed):
    """It has found somebody: the jaw opens, the pitch climbs."""
    r = rng(seed)
    length, top = r.uniform(0.75, 1), r.uniform(165, 210)
    pitch, mouth, breath, swell = (
        (((0, 82), (0.35, top), (0.7, top * 0.94), (1, 95)), ((0, RR), (0.4, AH), (1, EH)), 0.6, ((0, 0), (0.4, 1), (1, 0))),
        # Air through the teeth first, then the voice breaks in.
        (((0, 110), (0.45, 120), (0.6, top * 1.25), (1, top * 0.8)), ((0, EE), (0.5, EH), (0.7, AE), (1, EH)), ((0, 2.2), (0.45, 1.6), (0.65, 0.5), (1, 0.9)), ((0, 0), (0.12, 0.55), (0.4, 0.6), (0.65, 1), (1, 0))),
        # It catches its breath and begins anew, higher.
        (((0, 95), (0.2, 135), (0.3, 100), (0.55, top * 1.1), (1, 120)), ((0, UH), (0.25, RR), (0.5, AE), (1, AH)), 0.8, ((0, 0), (0.12, 0.8), (0.27, 0.15), (0.5, 1), (0.75, 0.8), (1, 0))),
        # A rattle that tightens.
        (((0, 62), (0.3, 90), (0.6, top), (1, top * 1.15)), ((0, OO), (0.3, RR), (0.7, AE), (1, EE)), ((0, 0.35), (1, 1.3)), ((0, 0), (0.15, 0.6), (0.7, 1), (1, 0))))[seed % 4]
    shake = 1 - 0.35 * (0.5 + 0.5 * np.sin(2 * np.pi * r.uniform(24, 34) * times(length)))
    voice = throat(length, pitch, mouth, r.uniform(0.7, 0.95), breath, seed, r.uniform(0.92, 1.12)) * shake * along(swell, len(shake))
    return mix((0, 1, voice), (0, 0.08, spit(0.3, 4, seed)))


def blow(seed):
    """A bark at the arm's swing. The hands land half a second after it began."""
    r = rng(seed)
    length, top = r.uniform(0.4, 0.5), r.uniform(170, 205)
    pitch, mouth, breath = (
        (((0, 120), (0.3, top), (1, 105)), ((0, UH), (0.3, AH), (1, RR)), 0.7), (((0, 150), (0.2, top * 1.3), (1, 130)), ((0, EH), (0.3, AE), (1, EH)), ((0, 1.2), (0.3, 0.6), (1, 1.4))),
        (((0, 90), (0.25, top * 0.75), (1, 70)), ((0, OO), (0.3, UH), (1, OO)), ((0, 0.4), (1, 1))), (((0, 135), (0.4, top * 1.1), (1, 90)), ((0, RR), (0.5, EH), (1, EE)), 1.1))[seed % 4]
    voice = throat(length, pitch, mouth, r.uniform(0.7, 0.95), breath, seed, r.uniform(0.92, 1.12)) * hump(length, r.uniform(0.15, 0.35), 0.8)
    return mix((0.08, 1, voice), (0.3, 0.55, air(420, 1500, 0.22, seed + 3, 0.6, 0.9)))


def pain(seed):
    r = rng(seed)
    length, start = r.uniform(0.2, 0.31), r.uniform(180, 215)
    first, then, high, breath = ((UH, OO, 1.1, 0.5), (EH, UH, 1.4, 0.9), (AH, UH, 1.25, 0.6), (RR, EH, 1.15, 1.3), (AE, RR, 1.65, 0.7))[seed % 5]
    return throat(length, ((0, start * high), (1, start * high * 0.55)), ((0, first), (1, then)), r.uniform(0.7, 1), breath, seed, r.uniform(0.92, 1.12)) * hump(length, r.uniform(0.1, 0.25), 0.9)


def end(seed):
    """The last breath, the knees, then the whole weight."""
    r = rng(seed)
    length, start = r.uniform(0.85, 1.25), r.uniform(120, 150)
    pitch, mouth, breath, swell = (
        (((0, start), (0.25, start * 0.85), (1, 42)), ((0, AH), (0.5, UH), (1, OO)), ((0, 0.4), (1, 1.2)), ((0, 0), (0.1, 1), (1, 0))),
        # A cry that loses its voice.
        (((0, start * 1.5), (0.2, start * 1.7), (0.5, start), (1, 60)), ((0, AE), (0.4, EH), (1, UH)), ((0, 0.5), (0.4, 0.8), (0.7, 2.2), (1, 2.5)), ((0, 0), (0.07, 1), (0.5, 0.6), (1, 0))),
        # Choked twice.
        (((0, start * 1.1), (0.3, 80), (0.4, start * 0.9), (1, 45)), ((0, RR), (0.35, EH), (0.5, RR), (1, OO)), 0.8, ((0, 0), (0.08, 1), (0.28, 0.12), (0.4, 0.75), (1, 0))),
        # It runs dry, pulse by pulse.
        (((0, start * 0.8), (0.4, 62), (1, 24)), ((0, UH), (0.5, AH), (1, EH)), ((0, 0.6), (1, 0.35)), ((0, 0), (0.12, 1), (0.6, 0.7), (1, 0))))[seed % 4]
    voice = throat(length, pitch, mouth, r.uniform(0.6, 0.9), breath, seed, r.uniform(0.92, 1.12))
    weight = r.uniform(0.33, 0.42)
    fall = mix((0, 0.5, strike(r.uniform(80, 100), 0.14, seed, 600)), (0.02, 0.5, cloth(0.24, seed)), (weight, 1.3, strike(r.uniform(58, 72), 0.22, seed + 1, 450)), (weight + 0.04, 0.6, cloth(0.2, seed + 2)))
    return mix((0, 1, voice * along(swell, len(voice))), (0.4, 0.9, fall))


def step(seed):
    """A bare foot that slaps the ground: the weight alone is below what small loudspeakers play, and who fires wouldn't hear who is behind him."""
    r = rng(seed)
    slap = filt(noise(0.06, seed + 1) * decay(0.06, 0.011, 0.0008), ("bp", r.uniform(1000, 1500), 0.6))
    return mix((0, 0.5, filt(strike(r.uniform(68, 80), 0.1, seed, 480), ("lp", 1000, 0.7))), (0, 4, slap), (0.01, 0.35, cloth(0.1, seed)))


def drag(seed):
    """The bare foot is pulled after the other."""
    r = rng(seed)
    scrape = sweep(noise(0.3, seed), "bp", np.geomspace(r.uniform(500, 700), r.uniform(1300, 1700), int(0.3 * RATE)), 0.8) * hump(0.3, 0.5, 1.1)
    return mix((0, 0.9, scrape), (0.02, 0.5, grains(0.26, 260, 1200, 4800, seed, 0.006) * hump(0.26, 0.5)), (0.24, 0.5, strike(84, 0.08, seed, 500)))


SOUNDS = {f"{name}{i}": (lambda make=make, loud=loud, i=i: (loud, make(7 * i + 20))) for name, make, loud, count in (
    ("Groan", groan, GROAN, 8), ("FarGroan", far_groan, FAR, 5), ("Snarl", snarl, SNARL, 4), ("Blow", blow, BLOW, 4),
    ("Pain", pain, PAIN, 5), ("End", end, END, 4), ("Step", step, STEP, 4), ("Drag", drag, STEP - 1, 4)) for i in range(1, count + 1)}


def make(name):
    target, sound = SOUNDS[name]()
    save("Sounds/Match/Zombies/" + name, finish(filt(sound, ("hp", 45, 0.7), ("lp", 8500, 0.6)), target, 0.03), 4)


if __name__ == "__main__":
    wanted = [n for n in SOUNDS if not sys.argv[1:] or any(a in n for a in sys.argv[1:])]
    with Pool(4) as pool:
        pool.map(make, wanted, 2)
