"""Makes the game's sound files again: python3 build.py [effects] [music] [name...]. Needs numpy and oggenc (vorbis-tools).
The files are kept beside their source, so that building the game needs neither. Every run gives the same files."""
import subprocess
import sys
import wave
from pathlib import Path

import numpy as np

import effects
import music
from synth import RATE, level, loudness, reseed

HERE = Path(__file__).resolve().parent
TARGET = HERE.parent


def save(name, channels, quality):
    samples = (np.stack(channels, 1) * 32767).round().astype('<i2')
    path = TARGET / f'{name}.ogg'
    path.parent.mkdir(parents=True, exist_ok=True)
    process = subprocess.Popen(['oggenc', '-Q', '--serial', '1', '--raw', '--raw-rate', str(RATE), '--raw-chan', str(len(channels)),
                                '-q', str(quality), '-o', str(path), '-'], stdin=subprocess.PIPE)
    process.communicate(samples.tobytes())


def start_at_rest(channels, reach):
    """Turns a loop round by up to `reach` seconds, so that it begins where it is quiet and its first start does not click."""
    loud = sum(np.abs(c) + np.abs(np.roll(c, -1)) for c in channels)[:int(reach * RATE)]
    return [np.roll(c, -int(np.argmin(loud))) for c in channels]


def report(name, channels, loops):
    """What can be checked without ears: length, loudness, highest peak and, for loops, the step from the end to the beginning."""
    peak = max(np.max(np.abs(c)) for c in channels)
    seam = max(abs(c[0] - c[-1]) / (np.max(np.abs(np.diff(c))) + 1e-9) for c in channels) if loops else 0
    print(f'{name:36} {len(channels[0]) / RATE:6.2f} s {loudness(channels):6.1f} dB  peak {peak:4.2f}' + (f'  seam {seam:4.2f}' if loops else ''))


def main(wanted):
    chosen = [w for w in wanted if w not in ('effects', 'music')]
    if not wanted or 'effects' in wanted or chosen:
        for name, sound, loops in effects.all_effects():
            if not chosen or name in chosen:
                channels = level(start_at_rest([sound], 1) if loops else [sound], -30 if loops else -23, 0.6)
                report(name, channels, loops)
                save(name, channels, 2)
    if not wanted or 'music' in wanted or chosen:
        for name, make, loops in music.PIECES:
            if not chosen or name in chosen:
                reseed(name)
                channels = level(start_at_rest(make(), 0.02), -27, 0.7)
                report(name, channels, loops)
                save(name, channels, 1)


if __name__ == '__main__':
    main(sys.argv[1:])
