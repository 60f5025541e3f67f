"""Lists length, loudness, peak and brightness of sounds and draws their spectrograms side by side.

Run: python3 look.py OUT.png content/Sounds/Ui/*.ogg
"""

import os
import subprocess
import sys
import tempfile

from dsp import *


def look(out, files, columns=6):
    with tempfile.TemporaryDirectory() as folder:
        pictures = []
        for i, file in enumerate(files):
            name = "/".join(os.path.splitext(file)[0].split("/")[-2:])
            wav, picture = (os.path.join(folder, f"{i:03}{end}") for end in (".wav", ".png"))
            subprocess.run(["sox", file, wav], check=True)
            x = read_wav(wav)
            mono = x if x.ndim == 1 else x.mean(1)
            spectrum = np.abs(np.fft.rfft(mono)) ** 2
            centre = np.sum(spectrum * np.fft.rfftfreq(len(mono), 1 / RATE)) / spectrum.sum()
            print(f"{name:28} {len(x) / RATE:7.3f} s {loudness(x):6.1f} LUFS {20 * np.log10(np.abs(x).max() + 1e-9):6.1f} dB {centre:6.0f} Hz")
            subprocess.run(["sox", wav, "-n", "remix", "1", "spectrogram", "-x", "300", "-y", "129", "-z", "70", "-r", "-o", picture], check=True)
            pictures += ["-label", name, picture]
        font = subprocess.run(["fc-match", "-f", "%{file}", "sans"], capture_output=True, text=True, check=True).stdout
        subprocess.run(["montage", "-font", font, "-pointsize", "13", *pictures, "-tile", f"{columns}x", "-geometry", "+4+4", "-background", "#0E1726", "-fill", "white", out], check=True)


if __name__ == "__main__":
    look(sys.argv[1], sys.argv[2:])
