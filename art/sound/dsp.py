"""Building blocks of every sound: noise, struck bodies, filters, rooms and loudness.

All signals are float arrays at 44100 Hz; stereo ones have the shape (samples, 2).
Filters work on the spectrum. With loop=True they wrap around the end of the signal,
so a piece made that way repeats without a seam.
"""

import os
import subprocess
import tempfile
import wave

import numpy as np

RATE = 44100
NOTES = {"C": 0, "Db": 1, "D": 2, "Eb": 3, "E": 4, "F": 5, "Gb": 6, "G": 7, "Ab": 8, "A": 9, "Bb": 10, "B": 11}


def midi(name):
    """"A4" is 69."""
    return NOTES[name[:-1]] + 12 * (int(name[-1]) + 1)


def hz(note):
    return 440.0 * 2 ** (((midi(note) if isinstance(note, str) else note) - 69) / 12)


def rng(seed):
    return np.random.default_rng(seed)


def times(seconds):
    return np.arange(int(seconds * RATE)) / RATE


def decay(seconds, tau, attack=0.0005):
    """Falls to 1/e in tau, after a short rise that keeps the start from clicking."""
    t = times(seconds)
    return np.exp(-t / tau) * np.minimum(1, t / max(attack, 1e-6))


def hump(seconds, peak=0.4, power=1.5):
    """Rises to 1 at the given share of the length and falls back to 0."""
    x = np.linspace(0, 1, int(seconds * RATE))
    return np.where(x < peak, np.sin(x / peak * np.pi / 2), np.cos((x - peak) / (1 - peak) * np.pi / 2)) ** power


def noise(seconds, seed):
    return rng(seed).standard_normal(int(seconds * RATE)) * 0.35


def _response(kind, f, q, gain, n):
    w = 2 * np.pi * min(f, RATE * 0.49) / RATE
    alpha, c, a = np.sin(w) / (2 * q), np.cos(w), 10 ** (gain / 40)
    s = 2 * np.sqrt(a) * alpha
    b, d = {
        "lp": ([(1 - c) / 2, 1 - c, (1 - c) / 2], [1 + alpha, -2 * c, 1 - alpha]),
        "hp": ([(1 + c) / 2, -1 - c, (1 + c) / 2], [1 + alpha, -2 * c, 1 - alpha]),
        "bp": ([alpha, 0, -alpha], [1 + alpha, -2 * c, 1 - alpha]),
        "peak": ([1 + alpha * a, -2 * c, 1 - alpha * a], [1 + alpha / a, -2 * c, 1 - alpha / a]),
        "high": ([a * (a + 1 + (a - 1) * c + s), -2 * a * (a - 1 + (a + 1) * c), a * (a + 1 + (a - 1) * c - s)],
                 [a + 1 - (a - 1) * c + s, 2 * (a - 1 - (a + 1) * c), a + 1 - (a - 1) * c - s]),
        "low": ([a * (a + 1 - (a - 1) * c + s), 2 * a * (a - 1 - (a + 1) * c), a * (a + 1 - (a - 1) * c - s)],
                [a + 1 + (a - 1) * c + s, -2 * (a - 1 + (a + 1) * c), a + 1 + (a - 1) * c - s]),
    }[kind]
    z = np.exp(-2j * np.pi * np.arange(n // 2 + 1) / n)
    return (b[0] + b[1] * z + b[2] * z * z) / (d[0] + d[1] * z + d[2] * z * z)


def filt(x, *stages, loop=False):
    """Stages are (kind, hertz, q) or (kind, hertz, q, decibels); lp, hp, bp, peak, low and high shelves."""
    n = len(x) if loop else _fast(len(x) + 8192)
    h = 1
    for kind, f, q, *gain in stages:
        h = h * _response(kind, f, q, gain[0] if gain else 0, n)
    spectrum = np.fft.rfft(x, n, axis=0)
    return np.fft.irfft(spectrum * (h[:, None] if x.ndim == 2 else h), n, axis=0)[:len(x)]


def _fast(n):
    """The next length that the transform handles quickly."""
    best = 1 << (n - 1).bit_length()
    for odd in (3, 5, 9, 15):
        size = odd
        while size < n:
            size *= 2
        best = min(best, size)
    return best


def sweep(x, kind, f, q=0.7, steps=14, loop=False):
    """A filter whose frequency follows the array f: a row of fixed ones, faded into each other."""
    f = np.broadcast_to(f, x.shape[:1])
    grid = np.geomspace(f.min(), f.max() * 1.0001, steps)
    place = np.interp(np.log(f), np.log(grid), np.arange(steps))
    out = np.zeros_like(x)
    for i, centre in enumerate(grid):
        weight = np.clip(1 - np.abs(place - i), 0, 1)
        if weight.any():
            out += filt(x, (kind, centre, q), loop=loop) * (weight[:, None] if x.ndim == 2 else weight)
    return out


def glide(f0, f1, seconds, tau=None):
    """A sine that slides from f0 to f1."""
    t = times(seconds)
    f = f1 + (f0 - f1) * np.exp(-t / (tau or seconds / 4))
    return np.sin(2 * np.pi * np.cumsum(f) / RATE)


def body(modes, seconds, seed=None, spread=0.0, hardness=6000):
    """A struck thing: modes of (hertz, decay to 1/e in seconds, strength). A softer hammer wakes fewer high ones."""
    t, out, r = times(seconds), np.zeros(int(seconds * RATE)), rng(seed or 1)
    for f, tau, level in modes:
        f *= 1 + spread * r.uniform(-1, 1)
        if f < RATE * 0.45:
            level *= np.exp(-f / hardness) * (1 + 3 * spread * r.uniform(-1, 1))
            out += level * np.exp(-t / tau) * np.sin(2 * np.pi * f * t + r.uniform(0, 0.4))
    return out * np.minimum(1, t / 0.0003)


def plate(f, seconds, ring, seed, count=14, hardness=5000):
    """Metal: many modes that fit no scale, the high ones dying first."""
    r = rng(seed)
    ratios = np.sort(np.concatenate([[1], 1 + 9 * r.random(count) ** 1.3]))
    return body([(f * k, ring / (1 + 0.35 * k), 1 / (1 + 0.4 * i)) for i, k in enumerate(ratios)], seconds, seed, 0.01, hardness)


def grains(seconds, per_second, low, high, seed, length=0.004, shape=None):
    """Grit, splinters, gravel: many tiny bursts at random moments."""
    r, out = rng(seed), np.zeros(int(seconds * RATE))
    size = int(length * RATE)
    for at in r.random(max(1, int(seconds * per_second))) ** 1.4 * (len(out) - 2 * size):
        n = int(size * r.uniform(0.4, 1.6))
        grain = r.standard_normal(n) * np.exp(-np.arange(n) / (n / 5)) * r.uniform(0.1, 1) ** 2
        out[int(at):int(at) + n] += grain
    return filt(out, ("hp", low, 0.7), ("lp", high, 0.7)) * (1 if shape is None else shape)


def mix(*layers, seconds=None):
    """Layers are (start in seconds, gain, signal)."""
    n = max(int(at * RATE) + len(x) for at, _, x in layers)
    n = int(seconds * RATE) if seconds else n
    out = np.zeros((n,) + max((x.shape[1:] for _, _, x in layers), key=len))
    for at, gain, x in layers:
        start = int(at * RATE)
        x = x[:max(0, n - start)]
        out[start:start + len(x)] += gain * x
    return out


def drive(x, amount):
    """Overload that thickens and evens out, as a near microphone does to a loud sound."""
    return np.tanh(x * amount) / np.tanh(amount)


def normal(x, peak=1.0):
    return x * (peak / max(1e-9, np.abs(x).max()))


def room(seconds, bright=6000, seed=7, predelay=0.0, echoes=(), channels=1):
    """The answer of a place to one clap: echoes of (delay, gain), then a haze whose treble dies first."""
    t, r = times(seconds), rng(seed)
    out = np.zeros((len(t), channels))
    for c in range(channels):
        haze = sum(filt(r.standard_normal(len(t)), ("bp", f, 0.6)) * np.exp(-t * 6.9 / (seconds * share))
                   for f, share in ((180, 0.9), (600, 1.0), (2000, 0.75), (min(bright, 9000), 0.45)))
        haze = filt(haze, ("lp", bright, 0.7), ("hp", 90, 0.7))
        out[:, c] = haze / np.sqrt(np.sum(haze ** 2))
        for delay, gain in echoes:
            at = int((delay * (1 + 0.03 * c)) * RATE)
            clap = r.standard_normal(500) * np.exp(-np.arange(500) / 90.0)
            clap = filt(clap, ("lp", bright * np.exp(-delay * 3), 0.7))
            out[at:at + 500, c] += (gain * clap / np.sqrt(np.sum(clap ** 2)))[:len(t) - at]
    lead = np.zeros((int(predelay * RATE), channels))
    out = np.concatenate([lead, out])
    return out[:, 0] if channels == 1 else out


def convolve(x, answer, loop=False):
    if x.ndim == 1 and answer.ndim == 2:
        x = np.stack([x, x], 1)
    n = len(x) if loop else _fast(len(x) + len(answer))
    out = np.fft.irfft(np.fft.rfft(x, n, axis=0) * np.fft.rfft(answer, n, axis=0), n, axis=0)
    return out if loop else out[:len(x) + len(answer) - 1]


def weigh(x):
    """Mean power of each 50 ms, weighted as the ear does (ITU-R BS.1770)."""
    k = filt(x, ("high", 1500, 0.707, 4.0), ("hp", 38, 0.5))
    power = np.sum(k ** 2, axis=1) if x.ndim == 2 else k ** 2
    block = RATE // 20
    power = np.concatenate([power, np.zeros(-len(power) % block)])
    return power.reshape(-1, block).mean(1)


def loudness(x):
    """LUFS: of long pieces the gated mean, of short sounds their loudest 200 ms."""
    p = weigh(x)
    if len(x) > 4 * RATE:
        p = np.convolve(p, np.ones(8) / 8, "valid")[::2]
        p = p[p > 10 ** (-69.3 / 10)]
        p = p[p > p.mean() * 0.1]
        return -0.691 + 10 * np.log10(p.mean())
    p = np.convolve(np.concatenate([p, np.zeros(4)]), np.ones(4) / 4, "valid") if len(p) >= 4 else [p.sum() / 4]
    return -0.691 + 10 * np.log10(max(1e-12, np.max(p)))


def limit(x, ceiling=0.76, loop=False):
    """Turns down what would pass the ceiling, smoothly and a moment ahead."""
    level = np.abs(x).max(1) if x.ndim == 2 else np.abs(x)
    if level.max() <= ceiling:
        return x
    gain = np.minimum(1, ceiling / np.maximum(level, 1e-9))
    reach = 256
    held = gain.copy()
    step = 1
    while step <= reach:
        if loop:
            held = np.minimum(held, np.minimum(np.roll(held, step), np.roll(held, -step)))
        else:
            held = np.minimum(held, np.minimum(np.r_[held[step:], held[-1:].repeat(step)], np.r_[held[:1].repeat(step), held[:-step]]))
        step *= 2
    window = np.hanning(reach * 2 + 1)
    window /= window.sum()
    edge = np.r_[held[-reach:], held, held[:reach]] if loop else np.pad(held, reach, mode="edge")
    spectrum = _fast(len(edge) + len(window))
    smooth = np.fft.irfft(np.fft.rfft(edge, spectrum) * np.fft.rfft(window, spectrum), spectrum)[2 * reach:2 * reach + len(x)]
    return x * (smooth[:, None] if x.ndim == 2 else smooth)


def clip(x, ceiling=0.7, loop=False):
    """Rounds off each wave that would pass the ceiling. For blows: limit() turns down whole milliseconds, and their first ones are the crack.
    Coding adds up to 2 dB to such edges."""
    knee = ceiling * 0.6
    over = np.maximum(0, np.abs(x) - knee) / (ceiling - knee)
    return np.sign(x) * (np.minimum(np.abs(x), knee) + (ceiling - knee) * np.tanh(over))


def finish(x, target, fade=0.01, loop=False, hold=limit):
    """Cuts the silence at the end, ends softly and brings the sound to its loudness. Coding adds up to 1 dB to the peaks, so they are kept below -2.4 dB."""
    if not loop:
        loud = np.abs(x if x.ndim == 1 else x.max(1)) > np.abs(x).max() * 0.0015
        x = x[:len(x) - np.argmax(loud[::-1])]
        n = min(len(x), int(fade * RATE))
        ramp = np.cos(np.linspace(0, np.pi / 2, n)) ** 2
        x = x.copy()
        x[-n:] *= ramp[:, None] if x.ndim == 2 else ramp
    for _ in range(3):
        x = hold(x * 10 ** ((target - loudness(x)) / 20), loop=loop)
    return x


def write_wav(path, x):
    data = np.clip(x, -1, 1) * 32767 + rng(3).uniform(-0.5, 0.5, x.shape)
    with wave.open(path, "wb") as file:
        file.setnchannels(x.shape[1] if x.ndim == 2 else 1)
        file.setsampwidth(2)
        file.setframerate(RATE)
        file.writeframes(np.round(data).astype("<i2").tobytes())


def read_wav(path):
    with wave.open(path) as file:
        data = np.frombuffer(file.readframes(file.getnframes()), "<i2").astype(float) / 32768
        return data.reshape(-1, file.getnchannels()) if file.getnchannels() > 1 else data


def save(path, x, quality=4):
    """Writes content/<path>.ogg. The stream's number is fixed, so that the same sound gives the same file."""
    target = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "content", path + ".ogg")
    os.makedirs(os.path.dirname(target), exist_ok=True)
    with tempfile.TemporaryDirectory() as folder:
        source = os.path.join(folder, "x.wav")
        write_wav(source, x)
        subprocess.run(["oggenc", "-Q", "-s", "6", "-q", str(quality), "-o", target, source], check=True)
