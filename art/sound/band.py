"""The band that plays the music: instruments, a ring of time to play on, and the mixing desk.

Everything is laid on a ring as long as the piece: what rings past the end is heard at the start,
echoes and rooms included, so a loop has no seam.
"""

import os
import struct
import subprocess
import tempfile
from functools import lru_cache

from dsp import *
from ui import glass

SOUNDFONT = "/usr/share/sounds/sf2/FluidR3_GM.sf2"


class Ring:
    """Times are in beats. Stems are stereo and mixed at the end, each brought to its own loudness."""

    def __init__(self, tempo, beats):
        self.beat = 60 / tempo
        self.length = round(beats * self.beat * RATE)
        self.stems, self.scores = {}, {}

    def put(self, stem, beat, sound, gain=1.0, pan=0.0):
        track = self.stems.setdefault(stem, np.zeros((self.length, 2)))
        if sound.ndim == 1:
            angle = (pan + 1) * np.pi / 4
            sound = np.stack([sound * np.cos(angle), sound * np.sin(angle)], 1) * 1.414
        at = int(beat * self.beat * RATE) % self.length
        while len(sound):
            piece = sound[:self.length - at]
            track[at:at + len(piece)] += piece * gain
            sound, at = sound[len(piece):], 0

    def play(self, stem, program, beat, length, notes, velocity=80):
        """Notes for an instrument of the sound font, by its General MIDI number."""
        score = self.scores.setdefault(stem, (program, []))[1]
        for note in notes.split() if isinstance(notes, str) else notes:
            score.append((beat, length, midi(note) if isinstance(note, str) else note, velocity))

    def perform(self):
        for stem, (program, score) in self.scores.items():
            sound = render(program, score, self.beat)
            self.put(stem, 0, sound[:self.length])
            for start in range(self.length, len(sound), self.length):
                self.put(stem, 0, sound[start:start + self.length])
        self.scores = {}


def render(program, score, beat):
    r, events = rng(len(score)), []
    for start, length, note, velocity in score:
        at = max(0, start * beat + r.uniform(0, 0.008))
        hit = int(np.clip(velocity + r.uniform(-5, 5), 1, 127))
        events += [(at, 1, note, hit), (at + length * beat * 0.97, 0, note, 0)]
    events.sort()
    data, now = bytes([0, 0xC0, program]), 0
    for at, on, note, velocity in events:
        tick = round(at * 1000)
        data += variable(tick - now) + bytes([0x90 if on else 0x80, note, velocity])
        now = tick
    data += variable(5000) + b"\xff\x2f\x00"
    head = b"\x00\xff\x51\x03" + (1000000).to_bytes(3, "big")
    with tempfile.TemporaryDirectory() as folder:
        song, sound = os.path.join(folder, "x.mid"), os.path.join(folder, "x.wav")
        with open(song, "wb") as file:
            file.write(b"MThd" + struct.pack(">IHHH", 6, 0, 1, 1000) + b"MTrk" + struct.pack(">I", len(head + data)) + head + data)
        subprocess.run(["fluidsynth", "-niq", "-g", "0.5", "-R", "0", "-C", "0", "-r", str(RATE), "-F", sound, SOUNDFONT, song],
                       check=True, capture_output=True)
        return read_wav(sound)


def variable(value):
    out = bytes([value & 127])
    while value := value >> 7:
        out = bytes([value & 127 | 128]) + out
    return out


@lru_cache(None)
def _table(count, tilt):
    x = np.arange(8193) / 8192
    return sum(np.sin(2 * np.pi * k * x + k * k * 0.7) / k ** tilt for k in range(1, count + 1))


def string(f, n, tilt=1.2, phase=0.0, top=8000):
    """A rich steady tone without anything above the hearing's top."""
    table = _table(max(1, min(40, int(top / f))), tilt)
    place = ((phase + np.arange(n) * f / RATE) % 1) * 8192
    i = place.astype(int)
    return table[i] + (table[i + 1] - table[i]) * (place - i)


def pad(notes, seconds, rise=0.5, fall=0.9, tilt=1.35):
    """A wide, slow chord: three slightly different voices for each ear and note."""
    n = int((seconds + fall) * RATE)
    t = np.arange(n) / RATE
    shape = np.minimum(1, t / rise) ** 1.5 * np.clip((seconds + fall - t) / fall, 0, 1) ** 1.5
    out, r = np.zeros((n, 2)), rng(n)
    for note in notes.split():
        for ear in (0, 1):
            for cents in (-7, 1, 6):
                out[:, ear] += string(hz(note) * 2 ** ((cents + ear * 2.5 + r.uniform(-1, 1)) / 1200), n, tilt, r.random())
    return out * shape[:, None] * 0.06


def pluck(note, length=0.9, bright=1.0):
    """A short string, brighter when played harder."""
    f, t = hz(note), times(length)
    out = np.zeros((len(t), 2))
    for ear, detune in ((0, 0.9985), (1, 1.0015)):
        for k in range(1, 12):
            if f * k < 12000:
                out[:, ear] += np.sin(2 * np.pi * f * k * detune * t + k) * np.exp(-t * (3.2 + 2.2 * k / bright) / length) / k ** (1.7 - 0.5 * bright)
    return out * np.minimum(1, t / 0.002)[:, None] * np.clip((length - t) / 0.05, 0, 1)[:, None] * 0.4


def bell(note, length=2.4):
    """The sixth facet: the interface's own bell, an octave doubled."""
    return mix((0, 1, glass(note, length)), (0, 0.3, glass(midi(note) + 12, length * 0.6)))


def bass(note, length, accent=1.0):
    """A round low string; an accent opens it."""
    n = int((length + 0.06) * RATE)
    t, f = np.arange(n) / RATE, hz(note)
    tone = string(f, n, 1.0, 0, 1400)
    open_ = filt(tone, ("lp", 220 + 260 * accent, 0.9)) * np.exp(-t / 0.16) + 0.5 * filt(tone, ("lp", 180, 0.7))
    out = np.tanh(1.4 * (open_ * 0.45 + 0.8 * np.sin(2 * np.pi * f * t)))
    return out * np.minimum(1, t / 0.006) * np.clip((length + 0.06 - t) / 0.06, 0, 1) * (0.7 + 0.3 * accent)


def kick(hard=1.0):
    return mix((0, 1, glide(170, 47, 0.42, 0.028) * decay(0.42, 0.13, 0.001)), (0, 0.25 * hard, filt(noise(0.012, 3) * decay(0.012, 0.003), ("lp", 3500, 0.7))))


def snare(seed=1):
    rattle = filt(noise(0.28, seed) * (decay(0.28, 0.055) + 0.3 * decay(0.28, 0.012)), ("hp", 900, 0.7), ("peak", 1900, 0.8, 4), ("lp", 8000, 0.7))
    return mix((0, 1, rattle), (0, 0.5, glide(260, 180, 0.12, 0.02) * decay(0.12, 0.035)))


def clap(seed=1):
    hand = filt(noise(0.2, seed), ("bp", 1300, 0.9), ("hp", 600, 0.7))
    return mix(*((d, g, hand[:int(l * RATE)] * decay(l, tau)) for d, g, l, tau in ((0, 0.7, 0.02, 0.004), (0.011, 0.7, 0.02, 0.004), (0.023, 1, 0.19, 0.045))))


def hat(seed=1, tau=0.018):
    return filt(noise(tau * 7, seed) * decay(tau * 7, tau), ("hp", 7000, 0.8), ("peak", 9500, 1.5, 4))


def shaker(seed=1):
    return filt(noise(0.09, seed) * hump(0.09, 0.35), ("bp", 6200, 0.8))


def swell(seconds, seed=5, top=5000):
    """Air that rises into the next part."""
    return sweep(np.stack([noise(seconds, seed), noise(seconds, seed + 1)], 1), "bp", np.geomspace(250, top, int(seconds * RATE)), 0.9) * (np.linspace(0, 1, int(seconds * RATE)) ** 2.2)[:, None]


def duck(ring, hits, depth=0.5, tau=0.14):
    """Makes room for the drum: the others step back at every hit."""
    t = np.arange(ring.length) / RATE
    gain = np.ones(ring.length)
    for beat in hits:
        since = (t - beat * ring.beat) % (ring.length / RATE)
        gain = np.minimum(gain, 1 - depth * np.exp(-since / tau))
    return filt(gain, ("lp", 60, 0.6), loop=True)[:, None]


def echo(x, ring, beats=0.75, feedback=0.45, count=6):
    """Repeats that go from ear to ear and lose their treble."""
    out = np.zeros_like(x)
    for i in range(1, count + 1):
        copy = np.roll(x if i % 2 == 0 else x[:, ::-1], int(i * beats * ring.beat * RATE), axis=0)
        out += filt(copy, ("lp", 4500 * 0.82 ** i, 0.7), ("hp", 220, 0.7), loop=True) * feedback ** i
    return out


def master(ring, levels, target, room_seconds=2.6, ducked=(), hits=(), depth=0.45, tone=(), loop=True):
    """levels: stem -> (LUFS in the mix, share sent to the hall, share sent to the echo)."""
    ring.perform()
    hall = room(room_seconds, 6500, 31, 0.022, ((0.019, 0.15), (0.037, 0.12), (0.058, 0.1)), 2)
    answer = np.zeros((ring.length, 2))
    answer[:len(hall)] = hall[:ring.length]
    gain = duck(ring, hits, depth) if hits else 1
    total, sent, repeated = (np.zeros((ring.length, 2)) for _ in range(3))
    for stem, track in ring.stems.items():
        level, wet, repeat = levels[stem]
        track = track * 10 ** ((level - loudness(track)) / 20)
        if stem in ducked:
            track = track * gain
        total += track
        sent += wet * track
        if repeat:
            repeated += repeat * track
    if repeated.any():
        repeated = echo(repeated, ring)
        total += repeated
        sent += 0.4 * repeated
    total += 0.9 * convolve(filt(sent, ("hp", 180, 0.7), loop=True), answer, loop=True)
    total = filt(total, ("hp", 30, 0.7), *tone, loop=True)
    total *= 10 ** ((target - loudness(total)) / 20)
    total = np.tanh(total * 1.1) / 1.1
    return finish(total, target, 0.02, loop)
