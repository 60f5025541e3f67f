"""What is heard in a match: steps, impacts, weapons, the body.

Families keep their distance in loudness: a step beside a shot is 5 LU softer, so that steps can be heard between shots and shots rule. The
game turns down one's own steps and those of friends, and lets each place answer by its own echoes: shots bring only the yard's nearest walls.
Run: python3 match.py [part of a name ...]
"""

import sys
from multiprocessing import Pool

from dsp import *
from ui import air, coin, glass, hum, latch, tap, thud

SHOT, BLAST, HIT, STEP, HANDLING, SIGNAL = -14.5, -11, -19, -19, -22, -18
YARD = room(1.5, 5200, 21, 0.03, ((0.06, 0.5), (0.11, 0.55), (0.19, 0.4), (0.31, 0.35), (0.47, 0.2)))
VALLEY = room(2.4, 4200, 22, 0.05, ((0.09, 0.4), (0.21, 0.5), (0.38, 0.5), (0.62, 0.4), (0.95, 0.3), (1.35, 0.2)))
CLOSE = room(0.6, 6000, 25, 0.01)
AROUND = room(0.2, 3500, 24, 0.006, ((0.007, 0.8), (0.016, 1.2), (0.029, 1.4), (0.047, 1.2)))


# Steps: heel, then sole; each ground answers in its own way.

def strike(f, length, seed, hard=900):
    return mix((0, 1, glide(f * 1.6, f, length, 0.012) * decay(length, length / 4.5, 0.001)),
               (0, 0.5, filt(noise(0.03, seed) * decay(0.03, 0.007, 0.0008), ("lp", hard, 0.7))))


def step_stone(seed):
    r = rng(seed)
    heel = mix((0, 0.8, strike(r.uniform(85, 105), 0.07, seed, 1400)),
               (0, 2.6, filt(noise(0.03, seed + 1) * decay(0.03, 0.005), ("bp", r.uniform(1300, 1900), 0.6))))
    grit = grains(0.12, 420, 1500, 6000, seed + 2) * hump(0.12, 0.3)
    return mix((0, 1, heel), (r.uniform(0.065, 0.085), 0.55, heel), (0.02, 0.5, grit))


def step_metal(seed):
    r = rng(seed)
    sheet = plate(r.uniform(230, 270), 0.4, 0.13, 40 + seed % 2, 22, 5000)
    heel = mix((0, 0.7, strike(r.uniform(95, 115), 0.07, seed)), (0, 0.35, sheet),
               (0, 1.8, filt(noise(0.02, seed) * decay(0.02, 0.004), ("bp", 2400, 0.7))))
    return mix((0, 1, heel), (r.uniform(0.07, 0.09), 0.45, heel))


def step_wood(seed):
    r = rng(seed)
    k = r.uniform(0.94, 1.07)
    board = body([(128 * k, 0.035, 0.7), (215 * k, 0.035, 1), (365 * k, 0.025, 1), (610 * k, 0.018, 0.8), (1020 * k, 0.01, 0.6)], 0.2, seed, 0.03, 4000)
    heel = mix((0, 1, board), (0, 2.4, filt(noise(0.025, seed) * decay(0.025, 0.005), ("bp", 1100, 0.6))))
    creak = grains(0.1, 250, 600, 2500, seed + 2, 0.007) * hump(0.1)
    return mix((0, 1, heel), (r.uniform(0.07, 0.09), 0.5, heel), (0.05, 0.25, creak))


def step_earth(seed):
    """The sole scuffs over blades and crumbs as it comes down: without that, the foot would only swell, and nobody could tell from where."""
    r = rng(seed)
    scuff = filt(noise(0.05, seed + 3) * decay(0.05, 0.018, 0.0004), ("bp", r.uniform(4000, 5000), 0.4))
    heel = mix((0, 1, filt(strike(r.uniform(62, 78), 0.09, seed, 420), ("lp", 900, 0.7))), (0, 0.8, scuff))
    rustle = grains(0.24, 1500, 1600, 6500, seed + 1, 0.006) * hump(0.24, 0.3)
    press = filt(noise(0.16, seed + 2), ("bp", 700, 0.6)) * hump(0.16, 0.25)
    return mix((0, 1.1, heel), (0.005, 0.35, press), (0.01, 0.55, rustle), (r.uniform(0.08, 0.1), 0.4, heel))


def clear(step):
    """Music, wind and the player's own feet fill the bottom: what tells of a foe lies above it."""
    return filt(step, ("hp", 75, 0.7), ("low", 170, 0.7, -6), ("peak", 2400, 0.5, 7), ("lp", 9000, 0.7))


# Impacts of bullets.

def hit_stone(seed):
    crack = filt(noise(0.05, seed) * decay(0.05, 0.006), ("hp", 500, 0.7), ("peak", 1900, 0.8, 8), ("lp", 6500, 0.7))
    rubble = grains(0.4, 160, 1500, 8000, seed + 1, 0.005) * decay(0.4, 0.13)
    return mix((0, 1.2, drive(crack * 3, 2)), (0, 0.7, strike(150, 0.08, seed, 1500)), (0.03, 0.8, rubble))


def hit_metal(seed):
    clang = plate(rng(seed).uniform(520, 760), 0.5, 0.17, seed, 16, 6500)
    sing = glide(3400, 1900, 0.3, 0.15) * hump(0.3, 0.1) if seed % 2 else np.zeros(10)
    return mix((0, 0.6, clang), (0, 1.2, filt(noise(0.02, seed) * decay(0.02, 0.003), ("hp", 1800, 0.7))), (0.02, 0.14, sing))


def hit_wood(seed):
    k = rng(seed).uniform(0.9, 1.12)
    knock = body([(240 * k, 0.035, 1), (430 * k, 0.025, 0.9), (790 * k, 0.014, 0.7), (1500 * k, 0.007, 0.6)], 0.2, seed, 0.04, 4000)
    return mix((0, 1, knock), (0, 1, filt(noise(0.02, seed) * decay(0.02, 0.003), ("bp", 2000, 0.7))),
               (0.01, 0.9, grains(0.16, 260, 1800, 7000, seed + 1, 0.004) * decay(0.16, 0.05)))


def hit_earth(seed):
    puff = filt(noise(0.14, seed) * decay(0.14, 0.028, 0.002), ("bp", 480, 0.5))
    return mix((0, 1.2, strike(80, 0.1, seed, 600)), (0, 0.9, puff), (0.03, 0.9, grains(0.3, 420, 1200, 5500, seed + 1, 0.005) * decay(0.3, 0.09)))


# Shots: the crack of the air, the body of the weapon, the ground and the shooter that throw it back at once, what the place sends back.

def shot(take, crack, bang, low, roll, tail, parts=()):
    """crack (hertz, decay, gain), bang (hertz, decay, gain, gain of its hiss), low (from hertz, to hertz, decay, gain), roll (hertz, decay, gain)
    that goes away over the land, tail (place, gain). From take to take each differs a little, as no powder burns twice alike."""
    n, r = 0.5, rng(900 + take)
    crack, bang, low, roll, tail = ([part[0], *(x * (1 + 0.15 * r.uniform(-1, 1) * (take > 0)) for x in part[1:])] for part in (crack, bang, low, roll, tail))
    snap = filt(noise(n, 11 + 100 * take) * decay(n, crack[1], 0.0001), ("hp", crack[0], 0.7))
    wave_length = 0.45 / bang[0]
    t = times(n)
    front = (1 - t / wave_length) * np.exp(-1.6 * t / wave_length)
    mass = filt(noise(n, 12 + 100 * take) * (0.75 * decay(n, bang[1], 0.0003) + 0.25 * decay(n, bang[1] * 3, 0.001)), ("bp", bang[0], 0.45), ("lp", bang[0] * 9, 0.7))
    spray = filt(noise(n, 13 + 100 * take) * decay(n, bang[1] * 1.6, 0.0005), ("hp", bang[0] * 2.2, 0.7), ("lp", 7500, 0.7))
    push = glide(low[0], low[1], n, low[2] / 2) * decay(n, low[2], 0.0012)
    blast = mix((0, crack[2], normal(snap)), (0, 0.9, front), (0, bang[2], normal(mass)), (0, bang[3], normal(spray)), (0, low[3], push))
    # What comes back within 50 ms is overloaded along with it: without those lumps, a shot is a clap of noise that fades.
    blast = drive(normal(mix((0, 1, blast), (0, 0.35, convolve(blast[:int(0.03 * RATE)], AROUND)), seconds=n)), 6.4)
    # Overload makes all of it equally loud. What falls from its first moment on hits harder, and leaves steps a gap before the next shot.
    blast *= np.exp(-t / 0.08) * (1 + 0.8 * np.exp(-t / 0.004))
    # Steps lie above what rolls away. It ends early, as quick guns would take up all voices.
    end = 4 * roll[1]
    away = filt(noise(end, 14 + 100 * take) * decay(end, roll[1], 0.03) * np.linspace(1, 0, int(end * RATE)), ("bp", roll[0], 0.5), ("lp", roll[0] * 3, 0.7))
    place, gain = tail
    wet = convolve(filt(blast, ("hp", 130, 0.7)), place)
    return filt(mix((0, 1, blast), *parts, (0.008, roll[2], normal(away)), (0, 0.45 * gain, normal(wet))),
                ("hp", 45, 0.7), ("low", 75, 0.7, -4), ("peak", 135, 0.7, 3.5), ("high", 2500, 0.7, 0.5))


def shoot_rifle(take=0):
    bolt = ((0.045, 0.23, latch(1.2, 51, 0.09)), (0.085, 0.16, latch(1.0, 57, 0.06)))
    return shot(take, (1500, 0.010, 0.9), (193, 0.066, 1.2, 0.41), (140, 55, 0.060, 0.5), (120, 0.05, 0.52), (CLOSE, 0.8), bolt)


def shoot_pistol(take=0):
    slide_back = ((0.038, 0.36, latch(0.8, 52)), (0.07, 0.27, latch(0.9, 53)))
    return shot(take, (4000, 0.012, 0.53), (353, 0.010, 1.6, 1.0), (185, 72, 0.045, 0.52), (380, 0.15, 0.24), (CLOSE, 0.9), slide_back)


def shoot_shotgun(take=0):
    return shot(take, (1200, 0.012, 0.47), (241, 0.076, 1.0, 0.87), (77, 31, 0.064, 1.2), (390, 0.3, 0.29), (YARD, 0.5))


def shoot_machine_gun(take=0):
    rattle = ((0.018, 0.43, plate(340, 0.18, 0.05, 54, 14, 3500)), (0.055, 0.32, latch(1.9, 55, 0.12)))
    return shot(take, (2700, 0.0025, 1.06), (333, 0.053, 0.53, 1.06), (170, 65, 0.060, 0.8), (141, 0.10, 0.6), (CLOSE, 0.16), rattle)


def shoot_sniper(take=0):
    return shot(take, (1730, 0.0024, 1.0), (356, 0.031, 0.87, 0.52), (80, 42, 0.055, 0.6), (188, 0.38, 0.58), (CLOSE, 0.9))


def shoot_heavy(take=0):
    tube = body([(92, 0.09, 0.8), (184, 0.08, 1), (276, 0.06, 0.9), (371, 0.05, 0.6), (560, 0.03, 0.5)], 0.5, 5 + take, 0.02 * (take > 0), 2000)
    rush = sweep(noise(0.75, 14 + 100 * take), "bp", np.geomspace(1500, 420, int(0.75 * RATE)), 0.8) * hump(0.75, 0.12, 1.2)
    puff = filt(noise(0.2, 15 + 100 * take) * decay(0.2, 0.03, 0.001), ("lp", 2200, 0.7))
    dry = mix((0, 1.2, drive(normal(mix((0, 1, tube), (0, 1.5, puff))), 2.5)), (0.05, 1.5, rush), (0, 0.3, latch(2.6, 56, 0.15)))
    return mix((0, 1, dry), (0, 0.2, normal(convolve(dry, YARD))))


def swing():
    return mix((0, 1, air(900, 5200, 0.17, 61, 0.65, 1.2)), (0.09, 0.16, body([(3100, 0.05, 1), (5230, 0.04, 0.6), (7700, 0.03, 0.4)], 0.2, 5, 0, 20000)))


def throw():
    lever = body([(2350, 0.06, 1), (3890, 0.05, 0.7), (6120, 0.03, 0.5)], 0.2, 6, 0, 20000)
    return mix((0, 0.4, lever), (0.03, 0.25, latch(0.8, 62)), (0.07, 1, air(420, 1700, 0.24, 63, 0.55, 0.9)))


def explosion(take=0):
    """The crack and the body carry it, as small loudspeakers play nothing below 200 hertz; the push is for the others."""
    n, at, r = 1.6, 100 * take, rng(950 + take)
    size = 1 + 0.15 * r.uniform(-1, 1) * (take > 0)
    crack = drive(normal(filt(noise(n, at + 70) * (decay(n, 0.012, 0.0001) + 0.25 * decay(n, 0.06, 0.001)), ("hp", 900, 0.7), ("peak", 2300, 0.6, 6), ("lp", 9000, 0.7))), 3)
    body = filt(noise(n, at + 73) * (decay(n, 0.07 * size, 0.0005) + 0.3 * decay(n, 0.24 * size, 0.01)), ("bp", 420 / size, 0.4), ("lp", 2600, 0.7))
    roar = sweep(noise(n, at + 71) * (decay(n, 0.09 * size, 0.0005) + 0.35 * decay(n, 0.4 * size, 0.02)), "lp", np.geomspace(7000, 260, int(n * RATE)), 0.6)
    push = glide(120 / size, 46 / size, n, 0.1) * decay(n, 0.2 * size, 0.002)
    blast = drive(normal(mix((0, 1, normal(body)), (0, 0.6, normal(filt(roar, ("hp", 110, 0.7)))), (0, 0.24, push))), 3)
    rubble = grains(1.5, 120, 900, 5500, at + 72, 0.008) * hump(1.5, 0.25)
    loud = mix((0, 0.95, crack), (0.004, 1, blast))
    return mix((0, 1, loud), (0, 0.35, normal(convolve(filt(loud, ("hp", 120, 0.7), ("lp", 3500, 0.7)), VALLEY))), (0.25, 0.5, rubble))


# Handling: every class has its own size and weight.

def slide(f0, f1, length, seed):
    """Metal that runs along metal: a narrow rush with teeth."""
    rough = 0.6 + 0.4 * np.sign(np.sin(2 * np.pi * 140 * times(length)))
    return mix((0, 0.7, air(f0, f1, length, seed, 0.6, 2.2) * rough), (length * 0.9, 0.4, latch(f0 and 2600 / f1, seed, 0.08)))


def cloth(length, seed):
    return grains(length, 1400, 900, 5000, seed, 0.008) * hump(length, 0.4) * 0.65


def clack(size, seed, weight=0.5):
    return mix((0, 1, latch(size, seed, 0.05 + 0.07 * size)), (0, weight, thud(170 / size, 0.05 + 0.04 * size)))


def gun_handling(size, seed, magazine=1.0):
    """The moves of a gun with a magazine and a bolt; size 1 is a pistol, 2 a heavy gun. Each begins as the hand does it: the magazine's
    click is the first thing heard of it."""
    return {
        "Equip": mix((0, 0.8, cloth(0.16, seed)), (0.1, 0.9, clack(size, seed)), (0.19, 0.5, clack(size * 0.8, seed + 1, 0.2))),
        "Unequip": mix((0, 0.6, clack(size * 0.9, seed + 2, 0.3)), (0.04, 0.9, cloth(0.18, seed + 1))),
        "ShutterOn": mix((0, 0.7, clack(size * 0.8, seed + 3, 0.2)), (0.02, 1, slide(1300 / size, 2600 / size, 0.11, seed)), (0.12, 0.9, clack(size, seed + 4, 0.4))),
        "DetachClip": mix((0, 0.9, clack(size * 0.7, seed + 5, 0.1)), (0.05, 0.9, slide(2000 / size, 1100 / size, 0.12 * magazine, seed + 1)), (0.16 * magazine, 0.4, cloth(0.09, seed))),
        "AttachClip": mix((0, 1.1, clack(size * 1.1, seed + 6, 0.8)), (0.01, 0.35, slide(1100 / size, 1900 / size, 0.05 * magazine, seed + 2)), (0.07 * magazine, 0.5, latch(size * 0.6, seed + 7))),
        "ShutterOff": mix((0, 0.7, slide(2600 / size, 1500 / size, 0.05, seed + 3)), (0.045, 1.2, clack(size, seed + 8, 0.7)), (0.05, 0.15, plate(900 / size, 0.2, 0.06, seed, 8))),
        "AimOn": mix((0, 0.8, cloth(0.11, seed + 2)), (0.07, 0.35, latch(size * 0.6, seed + 9))),
        "AimOff": mix((0, 0.7, cloth(0.12, seed + 3)), (0.02, 0.2, latch(size * 0.7, seed + 9))),
    }


def shotgun_handling():
    moves = gun_handling(1.6, 130)
    moves["AttachClip"] = mix((0, 0.8, clack(0.9, 132, 0.6)), (0.01, 0.5, slide(900, 1500, 0.06, 131)), (0.06, 0.4, thud(210, 0.05)))
    moves["ShutterOff"] = mix((0, 0.9, slide(800, 1300, 0.08, 133)), (0.07, 1, clack(1.8, 134)), (0.17, 0.9, slide(1300, 800, 0.07, 135)), (0.24, 1.1, clack(1.5, 136, 0.7)))
    return moves


def machine_gun_handling():
    moves = gun_handling(2.0, 150, 1.3)
    belt = [(i * 0.037, 0.35, latch(0.9, 151 + i)) for i in range(6)]
    moves["AttachClip"] = mix((0, 1.1, clack(2.2, 158, 0.9)), *((0.09 + at, g, x) for at, g, x in belt))
    moves["DetachClip"] = mix((0, 0.9, clack(1.8, 159, 0.4)), *((0.08 + at, g, x) for at, g, x in belt[:4]))
    return moves


def sniper_handling():
    moves = gun_handling(1.35, 170)
    moves["ShutterOn"] = mix((0, 0.9, clack(1.0, 171, 0.3)), (0.09, 0.9, slide(1100, 2400, 0.14, 172)), (0.23, 0.9, clack(1.4, 173)))
    moves["ShutterOff"] = mix((0, 0.9, slide(2400, 1100, 0.12, 174)), (0.12, 1, clack(1.4, 175, 0.6)), (0.21, 0.8, clack(0.9, 176, 0.4)))
    return moves


def knife_handling():
    ring = body([(2870, 0.12, 1), (4790, 0.09, 0.7), (7350, 0.05, 0.5)], 0.4, 5, 0, 20000)
    return {"Equip": mix((0, 1, air(2400, 6800, 0.16, 191, 0.75)), (0.12, 0.25, ring)),
            "Unequip": mix((0, 0.9, air(6000, 2200, 0.14, 192)), (0.12, 0.8, clack(0.9, 193)))}


def grenade_handling():
    pin = body([(3320, 0.07, 1), (5230, 0.05, 0.7), (8100, 0.03, 0.4)], 0.25, 6, 0, 20000)
    return {"Equip": mix((0, 0.7, cloth(0.13, 195)), (0.12, 0.5, latch(0.8, 196)), (0.16, 0.45, pin)), "Unequip": mix((0, 0.8, cloth(0.15, 197)), (0.1, 0.5, thud(160, 0.08)))}


# So many shots of each gun take turns. What fires fast needs more of them, or one is heard again within the same moment.
TAKES = {"AssaultRifle": 4, "Pistol": 4, "MachineGun": 4, "Shotgun": 3, "SniperRifle": 3, "Heavy": 3}

WEAPONS = {
    "AssaultRifle": (shoot_rifle, lambda: gun_handling(1.3, 100)),
    "Pistol": (shoot_pistol, lambda: gun_handling(0.85, 115, 0.8)),
    "Shotgun": (shoot_shotgun, shotgun_handling),
    "MachineGun": (shoot_machine_gun, machine_gun_handling),
    "SniperRifle": (shoot_sniper, sniper_handling),
    "Knife": (swing, knife_handling),
    "Heavy": (shoot_heavy, lambda: gun_handling(2.5, 180, 1.5)),
    "Grenade": (throw, grenade_handling),
}


# The body and the match.

def flesh(seed):
    """The slap carries it, as small loudspeakers play little of the blow."""
    slap = filt(noise(0.07, seed) * decay(0.07, 0.011, 0.001), ("bp", 1100, 0.6))
    return mix((0, 0.7, strike(rng(seed).uniform(105, 130), 0.11, seed, 700)), (0, 5, slap), (0.012, 0.4, cloth(0.09, seed)))


def armour(seed):
    return mix((0, 0.9, strike(140, 0.08, seed, 1200)), (0, 0.6, plate(rng(seed).uniform(820, 980), 0.3, 0.07, seed, 10, 4500)), (0, 0.7, latch(1.2, seed)))


def death(own):
    fall = mix((0, 0.8, cloth(0.3, 5)), (0.26, 1.2, strike(68, 0.2, 6, 500)), (0.4, 0.7, strike(84, 0.15, 7, 700)), (0.36, 0.5, cloth(0.2, 8)))
    if not own:
        return mix((0, 1, flesh(9)), (0.08, 1, fall))
    t = times(2.2)
    ring = np.sin(2 * np.pi * hz("D6") * t) * np.exp(-t / 0.5) * np.minimum(1, t / 0.05)
    drop = glide(hz("D3"), hz("D2"), 2.0, 0.5) * decay(2.0, 0.7, 0.01)
    return mix((0, 1.1, flesh(9)), (0, 0.9, thud(48, 0.6)), (0.02, 0.06, ring), (0.05, 0.5, drop), (0.25, 0.9, fall))


def heart(at):
    return [(at, 1, strike(58, 0.16, 3, 220)), (at + 0.17, 0.7, strike(52, 0.16, 4, 200))]


def hall(*layers, wet=0.5):
    dry = mix(*layers)
    return mix((0, 1, dry), (0, wet, convolve(dry, room(1.6, 6000, 9, 0.02))))


def event(notes, bright=0.9):
    """Badges of a fight climb the sign's notes: the more kills, the further."""
    names = notes.split()
    return hall(*((i * 0.06, 0.8 + 0.07 * i, glass(n, 0.5)) for i, n in enumerate(names)), (0, bright, thud(75, 0.22)), wet=0.3)


SOUNDS = {
    "GameStart": lambda: (SIGNAL + 2, hall((0, 1, thud(48, 0.7)), (0, 0.9, hum("D2", 2.0, 0.06)), (0, 0.7, hum("A2", 2.0, 0.08)), (0, 0.5, hum("D3", 1.8, 0.1)),
                                       *((0.15 * i, 0.5, tap(n, 0.2)) for i, n in enumerate("D4 F4 A4 C5 A4".split())), (0.75, 0.9, glass("D5", 1.2)))),
    "GameEndAnnouncer": lambda: (SIGNAL, hall((0, 0.9, glass("A5", 0.5)), (0.14, 1, glass("A5", 0.7)), (0, 0.6, thud(90, 0.2)), wet=0.3)),
    "PlayerDeath": lambda: (HIT, death(False)),
    "LocalPlayerDeath": lambda: (SIGNAL, death(True)),
    "Respawn": lambda: (SIGNAL - 2, hall((0, 0.7, air(250, 3000, 0.5, 5, 0.85)), (0.4, 0.7, thud(70, 0.25)), (0.4, 0.8, glass("A4", 0.7)), (0.46, 0.8, glass("D5", 0.8)), wet=0.3)),
    "Adrenalin": lambda: (SIGNAL - 1, mix((0, 0.5, latch(0.7, 5)), (0.03, 0.5, air(4200, 7500, 0.3, 6, 0.2)), *heart(0.2), *heart(0.62), *heart(0.98), (0.2, 0.5, air(300, 2400, 1.0, 7, 0.85)))),
    "HealEvent": lambda: (SIGNAL - 2, hall((0, 0.5, latch(0.7, 5)), (0.04, 0.35, air(5200, 3000, 0.35, 8, 0.15)), (0.1, 0.8, hum("F3", 0.8, 0.3)), (0.12, 0.5, glass("F4", 0.6)), (0.24, 0.5, glass("C5", 0.7)), wet=0.25)),
    "TakeShieldEvent": lambda: (SIGNAL - 2, mix((0, 0.9, cloth(0.2, 9)), (0.16, 1, clack(1.9, 41, 0.8)), (0.27, 0.8, clack(1.5, 42, 0.5)), (0.28, 0.3, glass("D5", 0.4)))),
    "killDialogShowed": lambda: (SIGNAL - 2, hall((0, 1, thud(55, 0.4)), (0, 0.6, hum("D2", 0.9, 0.05)), (0, 0.4, hum("F3", 0.9, 0.05)), wet=0.3)),
    "matchmakingRoulette": lambda: (-25, mix((0, 1, tap("D5", 0.045)))),
    "caseItemRoulette": lambda: (-25, mix((0, 1, tap("F5", 0.045)), (0, 0.3, latch(0.9, 3, 0.03)))),
    "HeadshotTick": lambda: (SIGNAL + 1, mix((0, 0.8, coin(3729, 4)), (0, 1, tap("D6", 0.06)), (0.045, 0.9, coin(4699, 5)))),
    # The own shot covers all of its first moments: what tells of the hit follows 45 ms later.
    "HitTick": lambda: (SIGNAL - 2, mix((0, 0.7, tap("D7", 0.06)), (0, 0.5, latch(0.55, 6, 0.03)), (0.045, 1, tap("D7", 0.07)), (0.045, 0.5, tap("D6", 0.06)))),
    **{f"Explosion{take + 1 if take else ''}": lambda take=take: (BLAST, explosion(take)) for take in range(4)},
    "GrenadeBounce": lambda: (HIT - 3, mix((0, 1, clack(1.1, 43, 0.7)), (0, 0.3, plate(700, 0.2, 0.06, 44, 9)))),
    "Events/Kill": lambda: (SIGNAL, event("D5", 1)),
    "Events/Headshot": lambda: (SIGNAL, hall((0, 0.9, glass("D5", 0.5)), (0.05, 0.9, coin(4699, 5)), (0.05, 0.5, glass("D6", 0.4)), (0, 1, thud(75, 0.22)), wet=0.3)),
    "Events/Assist": lambda: (SIGNAL - 2, event("A4", 0.3)),
    "Events/DoubleKill": lambda: (SIGNAL, event("D5 F5")),
    "Events/TripleKill": lambda: (SIGNAL, event("D5 F5 A5")),
    "Events/QuadKill": lambda: (SIGNAL, event("D5 F5 A5 C6")),
    "Events/Rampage": lambda: (SIGNAL + 1, event("D5 F5 A5 C6 A5 F6", 1.2)),
    "Events/KnifeKill": lambda: (SIGNAL, hall((0, 0.7, air(3000, 7000, 0.12, 6, 0.7)), (0.08, 1, glass("D5", 0.6)), (0.08, 0.9, thud(75, 0.2)), wet=0.3)),
    "Events/GrenadeKill": lambda: (SIGNAL, hall((0, 1.3, thud(50, 0.5)), (0.05, 1, glass("D5", 0.6)), wet=0.3)),
}
for ground, step, hit in (("Stone", step_stone, hit_stone), ("Metal", step_metal, hit_metal), ("Wood", step_wood, hit_wood), ("Earth", step_earth, hit_earth)):
    for i in range(1, 7):
        SOUNDS[f"Steps/{ground}{i}"] = lambda step=step, i=i: (STEP, clear(step(300 + 17 * i)))
    for i in range(1, 4):
        SOUNDS[f"Impacts/{ground}{i}"] = lambda hit=hit, i=i: (HIT, hit(400 + 17 * i))
for i in range(1, 4):
    SOUNDS[f"ReceiveFleshDamage{i}"] = lambda i=i: (HIT + 2, flesh(500 + i))
    SOUNDS[f"ReceiveArmourDamage{i}"] = lambda i=i: (HIT + 2, armour(510 + i))
for weapon, (use, handling) in WEAPONS.items():
    SOUNDS[f"Weapons/{weapon}/Use"] = lambda use=use, weapon=weapon: (loudness_of(weapon), use())
    for take in range(1, TAKES.get(weapon, 1)):
        SOUNDS[f"Weapons/{weapon}/Use{take + 1}"] = lambda use=use, weapon=weapon, take=take: (loudness_of(weapon), use(take))
    for move, sound in handling().items():
        SOUNDS[f"Weapons/{weapon}/{move}"] = lambda sound=sound, move=move: (HANDLING - (4 if move.startswith("Aim") else 0), sound)


# They live by their first moments.
BLOWS = ("Steps", "Impacts", "Receive", "Weapons", "PlayerDeath", "Explosion")


def loudness_of(weapon):
    return {"Knife": HIT, "Grenade": HIT - 1, "Pistol": SHOT - 1, "Shotgun": SHOT + 1.5, "SniperRifle": SHOT + 1.5, "Heavy": SHOT + 1.5}.get(weapon, SHOT)


def make(name):
    target, sound = SOUNDS[name]()
    save("Sounds/Match/" + name, finish(filt(sound, ("hp", 32, 0.7)), target, 0.03, hold=clip if name.startswith(BLOWS) else limit), 6 if target > -17 else 4)


if __name__ == "__main__":
    wanted = [n for n in SOUNDS if not sys.argv[1:] or any(a in n for a in sys.argv[1:])]
    with Pool(4) as pool:
        pool.map(make, wanted, 4)
