"""What is heard of a place when nobody shoots: loops without a seam.

They lie far below steps. Run: python3 places.py [part of a name ...]
"""

import sys
from multiprocessing import Pool

from dsp import *

LENGTH, LOUDNESS = 32, -34


class Place:
    """A ring of time: what sounds past its end is heard at its start."""

    def __init__(self, seed, length=LENGTH):
        self.length, self.sound, self.chance = length, np.zeros((round(length * RATE), 2)), rng(seed)

    def bed(self, seed, gain, *stages, swing=0.0, rounds=3):
        """Steady noise that swells and sinks so many times."""
        hiss = np.stack([filt(rng(seed + i).standard_normal(len(self.sound)) * 0.35, *stages, loop=True) for i in range(2)], 1)
        t = np.linspace(0, 2 * np.pi, len(self.sound), endpoint=False)
        wave_ = 1 + swing * (np.sin(rounds * t + seed) * 0.6 + np.sin((rounds * 2 + 1) * t + 1) * 0.4)
        self.sound += gain * hiss / np.sqrt(np.mean(hiss ** 2)) * 0.1 * wave_[:, None]
        return self

    def hum(self, gain, *hertz):
        """A machine that runs all the time. Whole numbers of waves close the ring."""
        t = np.arange(len(self.sound)) / RATE
        for i, f in enumerate(hertz):
            for ear in range(2):
                self.sound[:, ear] += gain * 0.1 / (i + 1) * np.sin(2 * np.pi * (f * t + 0.3 * ear + 0.02 * np.sin(2 * np.pi * 3 * t / self.length)))
        return self

    def now_and_then(self, count, gain, make):
        """Something that happens so many times, somewhere to the left or right."""
        for i in range(count):
            self.put((i + self.chance.uniform(0.1, 0.9)) * self.length / count, 2 * gain * self.chance.uniform(0.5, 1), make(int(self.chance.integers(1, 10 ** 6))), self.chance.uniform(-0.8, 0.8))
        return self

    def beat(self, seconds, gain, make):
        """Something that happens again and again after so many seconds."""
        for i in range(round(self.length / seconds)):
            self.put(i * seconds, gain, make(i))
        return self

    def put(self, at, gain, sound, pan=0.0):
        angle = (pan + 1) * np.pi / 4
        spots = (int(at * RATE) + np.arange(len(sound))) % len(self.sound)
        np.add.at(self.sound, spots, gain * np.stack([sound * np.cos(angle), sound * np.sin(angle)], 1))

    def around(self, seconds, bright, wet):
        answer = np.zeros((len(self.sound), 2))
        hall = room(seconds, bright, 12, 0.03, ((0.07, 0.3), (0.16, 0.25)), 2)
        answer[:len(hall)] = hall
        self.sound = self.sound + wet * convolve(self.sound, answer, loop=True)
        return self


def bird(seed):
    """A few notes, each a quick bend."""
    r, out, at = rng(seed), [], 0.0
    low = r.uniform(2300, 3600)
    for _ in range(r.integers(2, 6)):
        length = r.uniform(0.06, 0.16)
        out.append((at, r.uniform(0.5, 1), glide(low * r.uniform(0.9, 1.5), low * r.uniform(0.8, 1.3), length, length / 3) * hump(length, 0.4)))
        at += length + r.uniform(0.03, 0.14)
    return mix(*out)


def cricket(seed):
    f, t = rng(seed).uniform(4100, 4700), times(1.6)
    return np.sin(2 * np.pi * f * t) * np.clip(np.sin(2 * np.pi * 31 * t), 0, 1) * (np.sin(2 * np.pi * 2.6 * t) > 0) * hump(1.6, 0.5)


def creak(seed):
    """Wood under a slow load."""
    r, t = rng(seed), times(0.9)
    pulses = (np.cumsum(r.uniform(28, 60) * (1 + 0.5 * np.sin(t * 5))) / RATE) % 1 < 0.04
    return filt(pulses * r.standard_normal(len(t)), ("bp", r.uniform(380, 620), 3.0), ("peak", 1500, 2, 6)) * hump(0.9, 0.5)


def knock(seed):
    """A woodpecker."""
    return mix(*((i * 0.055, 1 - 0.05 * i, body([(920, 0.012, 1), (1900, 0.006, 0.5)], 0.05, seed)) for i in range(11)))


def bubble(seed):
    r = rng(seed)
    f, length = r.uniform(380, 1300), r.uniform(0.03, 0.09)
    return glide(f, f * r.uniform(1.3, 1.9), length, length / 2) * hump(length, 0.25)


def drop(seed):
    f = rng(seed).uniform(900, 1500)
    return mix((0, 1, glide(f, f * 1.5, 0.07, 0.03) * hump(0.07, 0.2)))


def train(seed):
    """In another tunnel: it rolls over the joints of its rails and brakes."""
    length, r = 11, rng(seed)
    near, wheels, at = hump(length, 0.55, 1.6), np.zeros(length * RATE), 0.5
    while at < length - 2:
        for later in (0, 0.16):
            joint = strike(int((at + later) * 1000))
            start = int((at + later) * RATE)
            wheels[start:start + len(joint)] += joint
        at += 0.62 + 0.012 * at ** 1.5
    roll = filt(noise(length, seed), ("lp", 110, 0.7), ("peak", 58, 1.5, 8))
    brake = sum(np.sin(2 * np.pi * f * times(3) * (1 - 0.004 * times(3))) for f in (1870, 2310, 3120)) * hump(3, 0.4) * (0.8 + 0.2 * np.sin(2 * np.pi * 11 * times(3)))
    return mix((0, 1, roll * near), (0, 0.5, wheels * near), (length - 4 + r.uniform(-0.5, 0.5), 0.012, brake))


def strike(seed):
    return filt(noise(0.12, seed) * decay(0.12, 0.022, 0.002), ("bp", 190, 0.9)) * 2


def mill(seed):
    """Its sails turn: wood that takes the load and hands it on."""
    return mix(*((i * 1.32, (1, 0.6, 0.8, 0.5)[i % 4], creak(seed + i % 4)) for i in range(4)))


def leaves(seed):
    """A gust that runs through the corn, blade by blade."""
    length = rng(seed).uniform(2.5, 4.5)
    return filt(grains(length, 900, 2500, 9000, seed, 0.012), ("bp", 5200, 0.5)) * hump(length, 0.35, 1.3)


def relay(seed):
    """The cooler switches itself on or off."""
    return mix((0, 1, body([(310, 0.02, 1), (730, 0.012, 0.6)], 0.1, seed)), (0.02, 0.5, filt(noise(1.6, seed), ("lp", 240, 0.7)) * hump(1.6, 0.1, 2)))


def chime(seed):
    return body([(392, 2.2, 1), (788, 1.5, 0.5), (1180, 0.9, 0.35), (2090, 0.4, 0.2)], 4.5, seed)


def car(seed):
    return filt(noise(6, seed), ("bp", 240, 0.6), ("lp", 900, 0.7)) * hump(6, 0.5, 2.2)


def scratch(seed):
    """A pencil on paper."""
    r, out, at = rng(seed), [], 0.0
    for _ in range(r.integers(3, 8)):
        length = r.uniform(0.07, 0.22)
        out.append((at, r.uniform(0.5, 1), filt(noise(length, int(r.integers(1, 9999))), ("bp", r.uniform(2600, 3800), 0.9)) * hump(length, 0.3)))
        at += length * r.uniform(0.9, 1.5)
    return mix(*out)


def howl(seed):
    """A dog that nobody feeds any more, far away."""
    r, t = rng(seed), times(2.6)
    f = r.uniform(330, 420) * (1 + 0.35 * np.minimum(1, t / 0.5) - 0.12 * np.clip(t - 1.4, 0, 2)) * (1 + 0.008 * np.sin(2 * np.pi * 5 * t))
    tone = sum(np.sin(2 * np.pi * k * np.cumsum(f) / RATE) / k ** 1.6 for k in (1, 2, 3, 4))
    return filt(tone, ("lp", 1100, 0.7)) * hump(2.6, 0.35)


def clock(place):
    for i in range(LENGTH):
        place.put(i, 0.10 if i % 2 else 0.13, body([(2300 if i % 2 else 1900, 0.006, 1), (5200, 0.002, 0.6)], 0.04, 3), 0.35)
    return place


def swallow(seed):
    """Quick chatter overhead."""
    r = rng(seed)
    return mix(*((i * r.uniform(0.05, 0.075), r.uniform(0.4, 1), glide(r.uniform(4200, 5600), r.uniform(3000, 3900), 0.045, 0.02) * hump(0.045, 0.3)) for i in range(r.integers(5, 14))))


def canvas(seed):
    """An awning or a flag that takes a breath of wind."""
    r = rng(seed)
    return mix(*((r.uniform(0, 1.1), r.uniform(0.3, 1), filt(noise(0.22, int(r.integers(1, 9999))), ("bp", r.uniform(260, 520), 0.9)) * hump(0.22, 0.25)) for _ in range(7)))


def snap(seed):
    """Sap that bursts in the embers."""
    r = rng(seed)
    return filt(noise(0.03, seed) * decay(0.03, r.uniform(0.001, 0.005)), ("bp", r.uniform(1100, 4500), 0.8)) * r.uniform(0.2, 1) ** 3 * 4


def escapement(i):
    """The time lock of a vault."""
    return body([(1700 if i % 2 else 2050, 0.005, 1), (3900, 0.003, 0.6), (640, 0.014, 0.5)], 0.06, 5)


def bearing(seed):
    """Heavy gold on a dry axle."""
    r, t = rng(seed), times(2.2)
    f = r.uniform(610, 700) * (1 + 0.06 * np.sin(t * 1.9) + 0.004 * np.sin(t * 43))
    return sum(np.sin(2 * np.pi * k * np.cumsum(f) / RATE) / k ** 1.3 for k in (1, 2, 3, 5)) * hump(2.2, 0.6, 2.5) * (0.7 + 0.3 * np.sin(t * 77))


def valve(seed):
    """The brakes of a standing train let go of a little air."""
    return filt(noise(0.9, seed), ("bp", 3300, 0.8)) * decay(0.9, 0.16, 0.02)


def second(i):
    """A big hand that moves by jerks."""
    return body([(880 if i % 2 else 960, 0.022, 1), (2350, 0.009, 0.7), (4700, 0.003, 0.4)], 0.15, 6)


def clink(seed):
    """Bottles that touch while the cooler shakes them."""
    f = rng(seed).uniform(2300, 3100)
    return mix(*((i * 0.043, 0.6 ** i, body([(f, 0.05, 1), (f * 2.32, 0.02, 0.5)], 0.2, seed + i)) for i in range(4)))


def balls(i):
    """Steel meets steel, and the row between passes the blow on."""
    return mix((0, 1, body([(2900, 0.03, 1), (4650, 0.02, 0.8), (7100, 0.01, 0.5)], 0.2, 7 + i)), (0.012, 0.4, body([(3150, 0.02, 1), (5200, 0.01, 0.6)], 0.1, 9 + i)))


def rustle(seed):
    """Folded paper that turns in a draught."""
    length = rng(seed).uniform(0.9, 1.8)
    return grains(length, 260, 900, 6500, seed, 0.014) * hump(length, 0.4, 1.2)


def blade(i):
    """One of a propeller's two."""
    return filt(noise(0.2, i % 2 + 3), ("bp", 1250 if i % 2 else 1100, 0.9)) * hump(0.2, 0.4, 2)


PLACES = {
    "Lobby": lambda: Place(7).bed(71, 0.35, ("bp", 380, 0.5), ("lp", 1300, 0.7), swing=0.5, rounds=2).now_and_then(14, 0.035, cricket).now_and_then(5, 0.03, swallow).now_and_then(6, 0.12, canvas)
                             .now_and_then(2, 0.05, creak).now_and_then(1, 0.035, chime).around(1.4, 4500, 0.3),
    "Tutorial": lambda: Place(8).bed(81, 0.4, ("bp", 520, 0.4), ("lp", 1900, 0.7), swing=0.5).now_and_then(17, 0.05, bird).now_and_then(8, 0.035, swallow).now_and_then(5, 0.12, canvas)
                                .now_and_then(1, 0.05, chime).around(1.1, 5000, 0.25),
    "Farm": lambda: Place(1).bed(11, 0.5, ("bp", 380, 0.4), ("lp", 1500, 0.7), swing=0.6).now_and_then(9, 0.13, leaves).now_and_then(13, 0.07, bird).now_and_then(5, 0.03, cricket)
                            .around(1.2, 4500, 0.15),
    "Forest": lambda: Place(2).bed(21, 0.35, ("bp", 1500, 0.4), ("lp", 4500, 0.7), swing=0.6, rounds=2).bed(24, 0.25, ("bp", 700, 0.8)).now_and_then(420, 0.05, bubble)
                              .now_and_then(11, 0.07, bird).now_and_then(2, 0.12, knock).around(1.8, 4000, 0.3),
    "Subwaystation": lambda: Place(3).bed(31, 0.22, ("lp", 160, 0.7), swing=0.2).bed(34, 0.12, ("bp", 900, 0.5), swing=0.15).hum(0.35, 100, 200, 300, 500).now_and_then(2, 2.4, train).now_and_then(7, 0.07, drop)
                                     .now_and_then(1, 0.05, chime).around(3.2, 5000, 0.6),
    "Bank": lambda: Place(4).bed(41, 0.3, ("bp", 260, 0.4), ("lp", 900, 0.7), swing=0.4).bed(44, 0.3, ("bp", 520, 0.9), ("lp", 1400, 0.7), swing=0.05).hum(0.3, 120, 240, 360)
                            .now_and_then(2, 0.12, relay).now_and_then(3, 0.35, car).now_and_then(9, 0.025, cricket).now_and_then(2, 0.05, chime).around(1.6, 4500, 0.3),
    "Blueprint": lambda: clock(Place(5).bed(51, 0.22, ("lp", 260, 0.7), swing=0.2).now_and_then(6, 0.14, scratch)).around(0.7, 6000, 0.25),
    "Quarantine": lambda: Place(6).bed(61, 0.5, ("bp", 320, 1.6), swing=0.8, rounds=4).bed(64, 0.35, ("lp", 110, 0.8), swing=0.5).now_and_then(3, 0.10, creak).now_and_then(2, 0.07, howl).around(3.0, 3000, 0.5),
}

# Heard from where they stand: how much louder than the place, beside them, and what.
THINGS = {
    "Campfire": (8, lambda: Place(21).bed(211, 0.3, ("bp", 210, 0.5), ("lp", 700, 0.7), swing=0.4, rounds=7).now_and_then(330, 0.5, snap)),
    "Windmill": (8, lambda: Place(22).bed(221, 0.25, ("bp", 300, 0.7), ("lp", 800, 0.7), swing=0.9, rounds=6).now_and_then(6, 0.3, mill)),
    # It turns once in 6.6 seconds.
    "Coin": (-6, lambda: Place(23, 13.2).bed(231, 0.1, ("bp", 1700, 1.5), swing=0.6, rounds=2).beat(6.6, 0.05, bearing)),
    "Vault": (0, lambda: Place(24, 4).beat(0.5, 0.3, escapement)),
    "Tree": (-8, lambda: Place(25, 12).bed(251, 0.2, ("bp", 3400, 0.6), swing=0.8, rounds=2).now_and_then(4, 0.3, leaves)),
    "Train": (-2, lambda: Place(26, 14).bed(261, 0.3, ("bp", 620, 1.4), ("lp", 2500, 0.7), swing=0.1).hum(0.2, 140, 280, 420).now_and_then(1, 0.2, valve)),
    "Clock": (0, lambda: Place(27, 4).beat(1, 0.3, second)),
    "Kiosk": (-2, lambda: Place(28, 12).bed(281, 0.2, ("bp", 340, 1.2)).hum(0.3, 150, 300, 450, 750).now_and_then(2, 0.05, clink)),
    # Its balls meet every 2.2 seconds.
    "Cradle": (0, lambda: Place(29, 4.4).beat(2.2, 0.3, balls)),
    "Pencil": (-4, lambda: Place(31, 16).now_and_then(5, 0.2, scratch)),
    "Cranes": (-6, lambda: Place(32, 14).now_and_then(6, 0.2, rustle)),
    "Plane": (-6, lambda: Place(33, 9).beat(0.225, 0.2, blade).hum(0.1, 80, 160, 240, 400)),
}


def make(name):
    if name in THINGS:
        louder, sound = THINGS[name]
        save("Sounds/Places/" + name, finish(filt(sound().sound.mean(1), ("hp", 60, 0.7), loop=True), LOUDNESS + louder, loop=True), 2)
        return
    save("Sounds/Places/" + name, finish(filt(PLACES[name]().sound, ("hp", 35, 0.7), loop=True), LOUDNESS, loop=True), 3)


if __name__ == "__main__":
    with Pool(2) as pool:
        pool.map(make, [n for n in (*PLACES, *THINGS) if not sys.argv[1:] or any(a in n for a in sys.argv[1:])], 1)
