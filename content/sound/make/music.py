"""The game's music. A song is a handful of tunes with their chords, written in steps of its key. A piece strings them together as
turns, each with its own lead and its own company. Every piece goes round without a seam: what still sounds at its end is heard at
its beginning.

All places share the village's call, the first four notes of HOME. The tune "c" of every other song begins with it, wherever the
player has gone, and a region's battles are fought to the tunes of its map."""
from functools import lru_cache

import numpy as np

from synth import RATE, balance, bass, bell, brush, cymbal, drum, fiddle, flute, harp, horn, lute, marimba, pad, phase, reed, rng, room, seconds, shaker, shaped_noise, tick

MAJOR, MINOR, DORIAN, MIXOLYDIAN = (0, 2, 4, 5, 7, 9, 11), (0, 2, 3, 5, 7, 8, 10), (0, 2, 3, 5, 7, 9, 10), (0, 2, 4, 5, 7, 9, 10)


class Song:
    """Melody: bars separated by "|", each note as step:beats; 8 is the octave above 1, "#" raises a step, "-" is a rest.
    Chords: one or two steps a bar; "M" makes a chord major, which leads home in a minor key."""

    def __init__(self, key, scale, beats, tempo, **tunes):
        self.key, self.scale, self.beats, self.tempo = key, scale, beats, tempo
        self.tunes = {name: ([[(step, float(length)) for step, length in (n.split(':') for n in bar.split())] for bar in melody.split('|')],
                             [bar.split('/') for bar in chords.split()]) for name, (melody, chords) in tunes.items()}
        for name, (melody, chords) in self.tunes.items():
            assert len(melody) == len(chords) == 8, name
            for bar in melody:
                assert abs(sum(length for _, length in bar) - beats) < 0.01, (name, bar)

    def height(self, step):
        """Half tones above the song's first step."""
        n = int(str(step).rstrip('#')) - 1
        return self.scale[n % 7] + 12 * (n // 7) + str(step).count('#')

    def pitch(self, step, octave=0):
        return 440 * 2 ** ((self.key + self.height(step) + 12 * octave) / 12)

    def chord(self, name):
        """The three steps of a chord."""
        root = int(name.rstrip('M'))
        return [str(root), f'{root + 2}{"#" if name.endswith("M") else ""}', str(root + 4)]


HOME = Song(3, MAJOR, 4, 96,
            a=('3:1 5:1 6:1 5:1 | 3:1.5 2:.5 1:2 | 2:1 4:1 6:1 4:1 | 2:3 -:1 | 3:1 5:1 6:1 8:1 | 6:1.5 5:.5 3:2 | 2:1 3:.5 2:.5 0:1 -2:1 | 1:3 -:1', '1 6 2 5 1 6 5 1'),
            b=('6:1.5 5:.5 4:1 6:1 | 5:2 3:2 | 4:1.5 3:.5 2:1 4:1 | 2:2 5:2 | 6:1.5 8:.5 6:1 4:1 | 5:1 7:1 5:2 | 4:1 6:1 9:1 8:1 | 7:2 5:2', '4 1 2 5 4 3 2 5'),
            a2=('3:1 5:1 6:1 5:1 | 8:1.5 7:.5 6:2 | 6:1 5:.5 4:.5 3:1 4:1 | 5:3 -:1 | 3:1 5:1 6:1 5:1 | 8:1 9:.5 8:.5 6:2 | 5:1 3:1 4:.5 3:.5 2:1 | 1:3 -:1', '1 6 4/1 5 1 6 1/5 1'),
            c=('6:2 8:1 6:1 | 7:1 5:1 3:2 | 4:1.5 5:.5 6:1 4:1 | 3:3 -:1 | 6:2 8:1 9:1 | 10:1.5 9:.5 8:2 | 6:1 8:1 6:1 4:1 | 5:3 -:1', '6 3 4 1 6 1 4 5'),
            d=('5:3 6:1 | 3:4 | 4:3 3:1 | 2:3 -:1 | 3:3 5:1 | 8:4 | 6:2 4:2 | 5:3 -:1', '1 6 4 5 1 6 2 5'),
            e=('1:.5 2:.5 3:.5 5:.5 3:1 5:1 | 6:.5 5:.5 3:1 5:2 | 4:.5 3:.5 2:.5 4:.5 6:1 4:1 | 5:1 3:.5 2:.5 3:2 | 1:.5 2:.5 3:.5 5:.5 8:1 7:1 | 6:1 8:1 6:2 | 4:.5 5:.5 6:.5 4:.5 3:1 2:1 | 1:3 -:1', '1 1 2 1 1/6 4 2/5 1'),
            b2=('6:1.5 5:.5 4:1 6:1 | 8:2 5:2 | 4:1 3:.5 4:.5 5:1 6:1 | 5:3 -:1 | 6:1.5 8:.5 9:1 8:1 | 10:2 8:2 | 6:1 5:1 4:1 2:1 | 5:1 4:1 3:1 2:1', '4 1 2 5 4 1 2 5'),
            a3=('3:1 5:1 6:1 5:1 | 3:1.5 2:.5 1:2 | 2:1 4:1 6:1 8:1 | 7:2 5:2 | 3:1 5:1 6:1 8:1 | 10:1.5 9:.5 8:2 | 6:1 4:1 3:.5 2:.5 0:1 | 1:3 -:1', '1 6 2 5 1 6 2/5 1'))
FOREST = Song(-2, MAJOR, 3, 104,
              a=('5:2 3:1 | 4:1 3:1 2:1 | 3:2 1:1 | -2:2 -:1 | 5:2 8:1 | 6:1 5:1 3:1 | 4:1 3:1 2:1 | 1:2 -:1', '1 5 6 5 1 4 5 1'),
              a2=('5:2 3:1 | 4:1 3:1 2:1 | 3:1 4:1 5:1 | 6:2 -:1 | 8:2 7:1 | 5:1 6:1 3:1 | 4:1 2:1 0:1 | 1:2 -:1', '1 5 1 4 6 1 5 1'),
              b=('6:2 5:1 | 6:1 8:1 6:1 | 5:2 3:1 | 5:2 -:1 | 4:2 3:1 | 4:1 6:1 4:1 | 3:1 2:1 3:1 | 2:2 5:1', '4 4 1 1 2 2 1 5'),
              b2=('6:2 5:1 | 6:1 8:1 9:1 | 10:2 8:1 | 5:2 -:1 | 4:2 5:1 | 6:1 5:1 4:1 | 3:1 5:1 4:1 | 2:2 -:1', '4 4 1 1 2 2 1 5'),
              c=('3:1 5:1 6:1 | 5:2 3:1 | 2:1 4:1 6:1 | 4:2 2:1 | 3:1 5:1 6:1 | 8:2 6:1 | 5:1 4:1 2:1 | 1:2 -:1', '1 1 2 5 1 4 5 1'),
              c2=('3:1 5:1 6:1 | 8:2 7:1 | 6:1 4:1 6:1 | 5:2 -:1 | 10:1 9:1 8:1 | 6:2 8:1 | 7:1 6:1 7:1 | 5:2 -:1', '1 6 4 1 1 4 5 5'),
              d=('5:3 | 3:3 | 4:3 | 2:2 -:1 | 3:3 | 8:3 | 6:3 | 5:2 -:1', '1 6 4 5 1 6 2 5'),
              e=('6:2 7:1 | 8:1 7:1 6:1 | 5:2 6:1 | 3:2 -:1 | 4:2 5:1 | 6:1 5:1 4:1 | 3:2 2:1 | 3:2 -:1', '6 6 3 3 4 4 1 3'),
              e2=('6:2 7:1 | 8:1 9:1 10:1 | 9:2 7:1 | 5:2 -:1 | 6:1 8:1 6:1 | 4:1 6:1 4:1 | 3:1 2:1 1:1 | 2:2 -:1', '6 6 5 5 4 2 1 5'),
              a3=('5:2 3:1 | 4:1 3:1 2:1 | 3:2 1:1 | 5:2 -:1 | 5:2 8:1 | 10:1 9:1 8:1 | 4:1 2:1 0:1 | 1:2 -:1', '1 5 6 5 1 6 5 1'))
TUNDRA = Song(0, MINOR, 4, 76,
              a=('5:2 8:1 7:1 | 5:3 -:1 | 4:2 5:1 4:1 | 3:3 -:1 | 1:1 3:1 6:2 | 6:2 4:2 | 4:1 3:1 2:2 | 1:3 -:1', '1 3 4 1 6 4 5 1'),
              b=('8:2 7:1 5:1 | 6:2 3:2 | 4:2 6:1 5:1 | 3:3 -:1 | 8:2 10:1 9:1 | 10:2 7:2 | 6:1 5:1 4:2 | 5:3 -:1', '1 6 4 1 6 3 4 5'),
              c=('5:1 7:1 8:1 7:1 | 5:1.5 4:.5 3:2 | 4:1 6:1 8:1 6:1 | 7:3 -:1 | 5:1 7:1 8:1 10:1 | 8:2 6:2 | 4:1 5:1 4:1 2:1 | 3:3 -:1', '3 1 4 7 3 6 7 3'),
              d=('8:4 | 7:3 -:1 | 6:4 | 5:3 -:1 | 4:4 | 3:2 5:2 | 4:2 2:2 | 5:3 -:1', '1 3 4 1 7 3 5M 5M'),
              a2=('5:2 8:1 7:1 | 5:3 -:1 | 6:2 5:1 4:1 | 3:3 -:1 | 4:1 6:1 8:2 | 7:2 5:2 | 4:1.5 3:.5 2:1 0#:1 | 1:3 -:1', '1 3 4 1 4 3 5M 1'),
              b2=('8:2 7:1 5:1 | 6:2 8:2 | 8:2 6:1 4:1 | 7:3 -:1 | 10:2 9:1 8:1 | 7:2 5:2 | 6:1 4:1 2:1 0#:1 | 1:3 -:1', '1 6 4 3 6 3 4/5M 1'))
VOLCANO = Song(-7, MINOR, 4, 92,
               a=('1:1 1:.5 3:.5 5:1 3:1 | 4:1.5 3:.5 1:2 | 1:1 1:.5 3:.5 5:1 7:1 | 6:1.5 5:.5 3:2 | 8:1 7:.5 6:.5 5:1 3:1 | 4:1 5:.5 6:.5 4:2 | 2:1 3:1 2:1 0:1 | 1:3 -:1', '1 4 1 6 1 4 5 1'),
               b=('5:1.5 6:.5 5:1 3:1 | 7:2 4:2 | 4:1.5 5:.5 4:1 2:1 | 3:2 1:2 | 6:1.5 5:.5 8:1 7:1 | 6:2 4:2 | 5:1 4:1 2:1 2:1 | 2:2 5:2', '3 7 4 1 6 4 5 5'),
               c=('5:1 7:1 8:1 7:1 | 5:1.5 4:.5 3:2 | 4:1 6:1 8:1 6:1 | 5:3 -:1 | 5:1 7:1 8:1 10:1 | 9:1.5 8:.5 7:2 | 6:1 5:1 4:1 3:1 | 2:2 5:2', '3 3 4 1 3 7 4 5M'),
               d=('1:3 3:1 | 4:4 | 5:3 4:1 | 3:3 -:1 | 6:3 5:1 | 4:4 | 3:2 2:2 | 1:3 -:1', '1 4 1 6 6 4 1/5M 1'),
               e=('1:.5 1:.5 3:.5 1:.5 5:1 5:1 | 4:.5 5:.5 4:.5 3:.5 1:2 | 0:.5 0:.5 2:.5 0:.5 4:1 4:1 | 3:.5 4:.5 3:.5 2:.5 0:2 | 1:.5 1:.5 3:.5 5:.5 8:1 7:1 | 6:.5 7:.5 6:.5 5:.5 4:2 | 5:1 5:.5 4:.5 3:1 2:1 | 2:2 5:2', '1 4/1 7 3/7 1 4 1 5M'),
               a2=('1:1 1:.5 3:.5 5:1 3:1 | 4:1.5 3:.5 1:2 | 3:1 3:.5 5:.5 7:1 5:1 | 6:1.5 5:.5 6:2 | 8:1 7:.5 6:.5 5:1 4:1 | 4:1 5:.5 4:.5 6:2 | 5:1 4:1 2:1 0#:1 | 1:3 -:1', '1 4 3 6 1 4 5M 1'),
               b2=('5:1.5 6:.5 5:1 3:1 | 7:2 9:2 | 8:1.5 7:.5 6:1 4:1 | 5:2 3:2 | 6:1.5 5:.5 8:1 10:1 | 9:2 7:2 | 6:1 5:1 4:1 2:1 | 1:3 -:1', '3 7 4 1 6 7 4/5M 1'))
WILD = Song(3, MIXOLYDIAN, 4, 108,
            a=('1:1 3:.5 5:.5 6:1 5:1 | 5:.5 6:.5 3:1 5:2 | 4:1 6:.5 4:.5 3:1 1:1 | 2:2 -:2 | 1:1 3:.5 5:.5 6:1 8:1 | 7:.5 6:.5 5:1 7:2 | 4:1 3:.5 2:.5 3:1 2:1 | 1:3 -:1', '1 1 4 7 1 7 4 1'),
            b=('8:1 8:.5 7:.5 6:1 5:1 | 7:1 6:1 5:2 | 6:1 6:.5 5:.5 4:1 3:1 | 5:2 -:2 | 8:1 8:.5 9:.5 11:1 8:1 | 7:1 9:1 7:2 | 6:1 5:1 4:1 3:1 | 2:2 5:2', '4 5 4 1 4 7 4 5'),
            a2=('1:1 3:.5 5:.5 6:1 5:1 | 8:.5 7:.5 5:1 6:2 | 4:1 6:.5 8:.5 6:1 4:1 | 5:2 -:2 | 1:1 3:.5 5:.5 6:1 8:1 | 9:.5 8:.5 7:1 4:2 | 3:1 5:.5 3:.5 2:1 0:1 | 1:3 -:1', '1 4 4 1 1 7 1/5 1'),
            c=('3:1 5:1 6:1 5:1 | 3:1.5 2:.5 1:2 | 6:1 5:.5 4:.5 3:1 4:1 | 5:3 -:1 | 3:1 5:1 6:1 8:1 | 9:1.5 8:.5 6:2 | 7:1 6:1 4:1 2:1 | 5:3 -:1', '1 6 4 1 1 2 7 5'),
            d=('5:4 | 4:2 2:2 | 6:4 | 5:3 -:1 | 8:4 | 7:2 4:2 | 6:2 4:2 | 2:3 -:1', '1 7 4 1 6 7 4 5'),
            e=('5:.5 6:.5 5:.5 3:.5 1:1 3:1 | 5:.5 6:.5 8:1 6:2 | 4:.5 5:.5 4:.5 2:.5 0:1 2:1 | 4:.5 5:.5 7:1 5:2 | 5:.5 6:.5 5:.5 3:.5 1:1 5:1 | 8:.5 9:.5 8:.5 6:.5 4:2 | 6:.5 5:.5 4:.5 3:.5 2:1 4:1 | 5:3 -:1', '1 4 7 5 1 4 2 5'),
            b2=('8:1 8:.5 7:.5 6:1 5:1 | 6:1 8:1 6:2 | 4:1 4:.5 5:.5 6:1 8:1 | 7:2 -:2 | 8:1 8:.5 9:.5 11:1 10:1 | 9:1 7:1 9:2 | 8:1 6:1 5:1 3:1 | 2:2 -:2', '4 6 4 7 4 7 6/1 5'),
            a3=('1:1 3:.5 5:.5 6:1 5:1 | 5:.5 6:.5 3:1 5:2 | 4:1 6:.5 8:.5 9:1 8:1 | 7:2 -:2 | 8:1 7:.5 5:.5 6:1 5:1 | 4:.5 5:.5 4:1 2:2 | 4:1 3:.5 2:.5 3:1 2:1 | 1:3 -:1', '1 1 4 7 1 7 4/1 1'))
SWAMP = Song(-7, DORIAN, 4, 88,
             a=('5:.5 -:.5 5:.5 4:.5 3:1 1:1 | 4:.5 -:.5 2:.5 3:.5 4:2 | 5:.5 -:.5 5:.5 6:.5 7:1 5:1 | 4:3 -:1 | 8:.5 -:.5 7:.5 6:.5 5:1 3:1 | 4:.5 -:.5 4:.5 5:.5 6:2 | 5:1 4:.5 3:.5 2:1 0:1 | 1:3 -:1', '1 4 3 4 1 4 5 1'),
             b=('3:2 5:1 4:1 | 3:1 2:1 1:2 | 4:2 6:1 5:1 | 4:1 3:1 2:2 | 5:2 7:1 6:1 | 5:1 4:1 3:2 | 4:1 3:1 2:1 4:1 | 5:3 -:1', '3 1 4 2 3 1 4 5'),
             c=('5:1 7:1 8:1 7:1 | 5:1 4:1 3:2 | 2:1 4:1 7:1 4:1 | 5:3 -:1 | 5:1 7:1 8:1 10:1 | 9:1 7:1 9:2 | 8:1 6:1 4:1 3:1 | 2:3 -:1', '3 3 7 1 3 7 4 5'),
             d=('1:2 -:2 | 4:2 -:2 | 3:2 -:2 | 4:3 -:1 | 5:2 -:2 | 6:2 -:2 | 4:2 2:2 | 1:3 -:1', '1 4 3 4 1 4 7 1'),
             e=('1:.5 2:.5 3:.5 -:.5 5:.5 -:.5 3:1 | 4:.5 3:.5 2:.5 -:.5 0:2 | 1:.5 2:.5 4:.5 -:.5 6:.5 -:.5 4:1 | 5:2 -:2 | 8:.5 7:.5 5:.5 -:.5 3:.5 -:.5 5:1 | 6:.5 5:.5 4:.5 -:.5 4:2 | 3:1 4:1 2:1 0:1 | 1:3 -:1', '1 7 4 1 1 4 3/7 1'),
             a2=('5:.5 -:.5 5:.5 4:.5 3:1 1:1 | 4:.5 -:.5 2:.5 3:.5 4:2 | 6:.5 -:.5 6:.5 5:.5 4:1 6:1 | 5:3 -:1 | 8:.5 -:.5 7:.5 6:.5 5:1 7:1 | 6:.5 -:.5 6:.5 5:.5 4:2 | 2:1 3:.5 2:.5 0:1 2:1 | 1:3 -:1', '1 4 4 1 1 4 7 1'),
             b2=('3:2 5:1 7:1 | 8:1 7:1 5:2 | 4:2 6:1 8:1 | 9:1 8:1 7:2 | 5:2 7:1 6:1 | 5:1 4:1 3:2 | 4:1 3:1 2:1 4:1 | 1:3 -:1', '3 1 4 7 3 1 7 1'))
BOSS = Song(-5, MINOR, 4, 126,
            a=('1:1.5 2:.5 3:1 5:1 | 4:1.5 3:.5 1:2 | 3:1.5 4:.5 5:1 8:1 | 7:3 -:1 | 8:1.5 7:.5 6:1 5:1 | 6:1.5 5:.5 4:2 | 2:1 4:1 2:1 0#:1 | 1:3 -:1', '1 4 3 5 6 4 5M 1'),
            b=('5:1 5:.5 5:.5 6:1 5:1 | 7:2 5:2 | 4:1 4:.5 4:.5 5:1 4:1 | 7:2 4:2 | 3:1 5:1 8:1 10:1 | 8:1.5 7:.5 6:2 | 7:1 5:1 4:1 2:1 | 5:3 -:1', '1/4 3 4/5 7 1 4 5 5'),
            a2=('1:1.5 2:.5 3:1 5:1 | 6:1.5 5:.5 4:2 | 5:1.5 6:.5 7:1 9:1 | 8:3 -:1 | 10:1.5 9:.5 8:1 7:1 | 6:1.5 7:.5 8:2 | 7#:1 5:1 4:1 2:1 | 1:3 -:1', '1 4 5 6 1 4 5M 1'),
            c=('5:1 7:1 8:1 7:1 | 5:1.5 4:.5 3:2 | 4:1 6:1 8:1 6:1 | 7:3 -:1 | 5:1 7:1 8:1 10:1 | 9:1.5 8:.5 7:2 | 6:1 8:1 6:1 4:1 | 5:3 -:1', '3 3 4 7 3 7 4 5M'),
            d=('1:4 | 1:2 3:2 | 3:4 | 2:3 -:1 | 5:4 | 4:2 6:2 | 5:2 4:2 | 2:3 -:1', '1 6 3 5 1 4 5M 5M'),
            e=('1:.5 1:.5 1:.5 2:.5 3:1 1:1 | 4:.5 4:.5 4:.5 3:.5 1:2 | 3:.5 3:.5 3:.5 4:.5 5:1 3:1 | 7:.5 7:.5 6:.5 5:.5 4:2 | 8:.5 8:.5 8:.5 7:.5 6:1 8:1 | 9:.5 9:.5 8:.5 7:.5 9:2 | 8:1 6:1 4:1 6:1 | 5:2 7#:2', '1 4 3 7 6 7 4 5M'),
            b2=('8:1 8:.5 7:.5 8:1 5:1 | 7:2 5:2 | 6:1 6:.5 5:.5 6:1 8:1 | 9:2 7:2 | 10:1 9:1 8:1 5:1 | 6:1.5 7:.5 8:2 | 7#:1 8:1 7#:1 5:1 | 8:3 -:1', '1 3 4 7 1 4 5M 1'),
            a3=('1:1.5 2:.5 3:1 5:1 | 4:1.5 3:.5 1:2 | 3:1.5 4:.5 5:1 8:1 | 7:2 9:2 | 10:1.5 9:.5 8:1 5:1 | 6:1 5:.5 4:.5 6:2 | 5:1 4:1 2:1 0#:1 | 1:3 -:1', '1 4 3 5 1 4 5M 1'))


class Tape:
    """Two channels that go round: what is laid over the end continues at the beginning."""

    def __init__(self, length):
        self.left, self.right = np.zeros((2, int(length * RATE)))

    def lay(self, start, sound, volume=1.0, pan=0.0):
        n = len(self.left)
        a = int((start + 0.006 * rng.random()) * RATE) % n
        while len(sound):
            part, sound = sound[:n - a], sound[n - a:]
            self.left[a:a + len(part)] += part * volume * min(1, 1 - pan)
            self.right[a:a + len(part)] += part * volume * min(1, 1 + pan)
            a = 0

    def channels(self, size, amount):
        return [room(channel, size, amount, loops=True) for channel in (self.left, self.right)]


@lru_cache(maxsize=None)
def play(instrument, frequency, length):
    return instrument(frequency, length)


class Bar:
    """What the company of a tune needs to know of the bar that it plays."""

    def __init__(self, tape, song, chords, following, time, beat, number, volume):
        self.tape, self.song, self.time, self.beat, self.number, self.volume = tape, song, time, beat, number, volume
        self.beats, self.last = song.beats, number == 7
        share = song.beats / len(chords)
        self.chords = [(i * share, share, name) for i, name in enumerate(chords)]
        self.following = following

    def lay(self, at, instrument, frequency, length, volume, pan=0.0):
        """Where a bar is played again and again, no two strokes are quite as strong."""
        if at < self.beats:
            self.tape.lay(self.time + at * self.beat, play(instrument, round(frequency, 3), round(length * self.beat, 3)), self.volume * volume * (0.9 + 0.2 * rng.random()), pan)

    def low(self, step, lowest=46):
        """The step where basses play it."""
        return fold(self.song.pitch(step), lowest)

    def close(self, chord, lowest=185):
        """The chord's notes within one octave, so that the voices move little from one chord to the next."""
        return sorted(fold(self.song.pitch(step), lowest) for step in self.song.chord(chord))


def fold(frequency, lowest):
    return frequency / 2 ** np.floor(np.log2(frequency / lowest))


# ---------------------------------------------------------------- company: each plays one bar of its part
def strings(bar):
    for at, share, chord in bar.chords:
        for n, tone in enumerate(bar.close(chord)):
            bar.lay(at, pad, tone, share, 0.085, (-0.5, 0.1, 0.5)[n])


def high_strings(bar):
    for at, share, chord in bar.chords:
        for n, tone in enumerate(bar.close(chord, 370)):
            bar.lay(at, pad, tone, share, 0.055, (0.6, -0.6, 0.0)[n])


def long_bass(bar):
    for at, share, chord in bar.chords:
        bar.lay(at, bass, bar.low(bar.song.chord(chord)[0]), share * 0.6, 0.36)
        if share > 3:
            bar.lay(at + share - 1, bass, bar.low(bar.song.chord(chord)[2]), 0.8, 0.24)


def walking_bass(bar):
    """Goes through the chord and, on the last beat, steps towards the next."""
    for at, share, chord in bar.chords:
        root, third, fifth = bar.song.chord(chord)
        for n, step in enumerate((root, third, fifth, root)[:int(share)]):
            bar.lay(at + n, bass, bar.low(step), 0.75, 0.34 if n == 0 else 0.26)
    target = int(bar.following.rstrip('M'))
    bar.lay(bar.beats - 0.5, bass, bar.low(target + (1 if bar.number % 2 else -1)), 0.4, 0.16)


def dancing_bass(bar):
    for at, share, chord in bar.chords:
        root, _, fifth = bar.song.chord(chord)
        for place, step, volume in ((0, root, 0.36), (1.5, fifth, 0.24), (2, root, 0.28), (3, fifth, 0.26)):
            if place < share:
                bar.lay(at + place, bass, bar.low(step), 0.5, volume)


def running_bass(bar):
    for at, share, chord in bar.chords:
        root, _, fifth = bar.song.chord(chord)
        for n in range(int(share * 2)):
            step = (root, root, fifth, root, root, root, fifth, root)[n % 8]
            bar.lay(at + n / 2, bass, bar.low(step) * (2 if n % 4 == 3 else 1), 0.36, 0.34 if n % 2 == 0 else 0.22)


def harp_waves(bar):
    """Up and down the chord, the other way round in every second bar."""
    for at, share, chord in bar.chords:
        tones = bar.close(chord, 165)
        tones += [2 * tone for tone in tones]
        pattern = ((0, 1, 2, 3, 4, 3, 2, 1), (0, 2, 1, 3, 2, 4, 3, 5))[bar.number % 2][:int(share * 2)]
        for n, tone in enumerate(pattern):
            bar.lay(at + n / 2, harp, tones[tone], 0.3, 0.16 if n else 0.2, 0.35)


def plucked(bar):
    """A lute strums between the beats."""
    for at, share, chord in bar.chords:
        for place in range(1, int(share), 1 if bar.beats == 3 else 2):
            for n, tone in enumerate(bar.close(chord, 210)):
                bar.lay(at + place + n * 0.02, lute, tone, 0.3, 0.12, 0.3)
        if share > 3 and bar.number % 2:
            for tone in bar.close(chord, 210):
                bar.lay(at + 3.5, lute, tone, 0.3, 0.07, 0.3)


def drops(bar):
    """Single high notes, far apart."""
    tones = bar.close(bar.chords[0][2], 740)
    bar.lay(1 + bar.number % 2, bell, tones[bar.number % 3], 0.3, 0.1, 0.6 if bar.number % 2 else -0.6)
    bar.lay(bar.beats - 0.5, harp, tones[(bar.number + 1) % 3], 0.3, 0.09, -0.4)


def wooden_pattern(bar):
    """A marimba that keeps turning round three notes, against the beat."""
    for at, share, chord in bar.chords:
        tones = bar.close(chord, 330)
        for n in range(int(share * 2)):
            bar.lay(at + n / 2, marimba, tones[(n + bar.number) % 3], 0.3, 0.12 if n % 3 else 0.17, -0.45)


def shakers(bar):
    for n in range(bar.beats * 2):
        bar.lay(n / 2, shaker, 6500, 0.1, 0.17 if n % 2 else 0.1, 0.45)


def brushes(bar):
    for place in (1, 2) if bar.beats == 3 else (1, 3):
        bar.lay(place, brush, 2800, 0.2, 0.16, -0.3)
    bar.lay(bar.beats - 0.5, brush, 4200, 0.2, 0.06, -0.3)


def hand_drums(bar):
    patterns = (((0, 78, 0.34), (1.5, 104, 0.2), (2.5, 104, 0.22), (3, 78, 0.18), (3.5, 118, 0.16)),
                ((0, 78, 0.34), (1, 118, 0.14), (1.5, 104, 0.22), (2.5, 118, 0.2), (3.25, 104, 0.12), (3.5, 104, 0.16)))
    for at, pitch, volume in patterns[bar.number % 2]:
        bar.lay(at, drum, pitch, 0.3, volume, -0.2)


def war_drums(bar):
    heavy, light = ((0,), (1, 2)) if bar.beats == 3 else ((0, 2), (1, 3))
    for place in heavy:
        bar.lay(place, drum, 64, 0.3, 0.5)
    for place in light:
        bar.lay(place, drum, 128, 0.3, 0.16, -0.2)
        bar.lay(place, brush, 2400, 0.2, 0.3, 0.1)
    if bar.number % 2:
        bar.lay(bar.beats - 0.5, drum, 64, 0.3, 0.26)


def pulse(bar):
    for n in range(bar.beats * 4):
        bar.lay(n / 4, tick, 6200, 0.1, (0.13, 0.05, 0.1, 0.05)[n % 4], 0.45)


def chopped(bar):
    """Short chords between the beats."""
    for at, share, chord in bar.chords:
        for place in np.arange(0.5, share, 1):
            for tone in bar.close(chord, 210):
                bar.lay(at + place, lute, tone, 0.2, 0.085, 0.35)


def horns(bar):
    for at, share, chord in bar.chords:
        for n, tone in enumerate(bar.close(chord, 175)):
            bar.lay(at, horn, tone, share * 0.85, 0.1, (-0.3, 0.3, 0.0)[n])


def wind(bar):
    if bar.number % 4 == 0:
        bar.lay(0, gust, 900 + 200 * (bar.number % 8), bar.beats * 4, 0.1, 0.5 - bar.number / 4)


def gust(f, length):
    t = seconds(length)
    return (shaped_noise(length, f * 0.6, f * 2.2) + 0.5 * shaped_noise(length, 3000, 9000))[:len(t)] * np.sin(np.pi * t / length) ** 2


# ---------------------------------------------------------------- a second voice
def second_voice(song, melody, chords):
    """A slow voice below the tune, out of the chords' notes: it would rather step than leap, go against the tune than with it,
    and keep away from it. While the tune holds a note, it walks on. Gives (place, step, beats) for each bar."""
    held, former, former_tune = [], 1, 3
    for number, (notes, names) in enumerate(zip(melody, chords)):
        places = np.cumsum([0] + [length for _, length in notes])
        for at in ((0, 2) if song.beats == 4 else (0,)):
            tune = next((int(step.rstrip('#')) for (step, _), start in reversed(list(zip(notes, places))) if start <= at and step != '-'), former_tune)
            chord = [int(step) for step in song.chord(names[int(at * len(names) / song.beats)]) if '#' not in step]
            choices = sorted({step + octave for step in chord for octave in (-14, -7, 0, 7) if -4 <= step + octave <= 6})
            def cost(step):
                against = (step - former) * (tune - former_tune) <= 0
                return abs(step - former) + 2.5 * (step == former) + 4 * ((tune - step) % 7 == 0) + 9 * (tune - step < 2) + (0 if against else 1.5)
            chosen = min(choices, key=cost)
            busy = sum(at < start < at + 2 for start in places[:-1])
            held.append([number, at, chosen, 2 if song.beats == 4 else 3, busy])
            former, former_tune = chosen, tune
    for entry, following in zip(held, held[1:] + held[:1]):
        if entry[:1] + entry[2:3] == following[:1] + following[2:3]:
            following[1], following[3] = entry[1], entry[3] + following[3]  # one long note instead of two alike
            continue

        number, at, step, length, busy = entry
        between = following[2] - step
        if abs(between) == 2 and not busy:
            yield number, at, step, length - 1
            yield number, at + length - 1, step + between // 2, 1  # through the note between
        else:
            yield number, at, step, length


# ---------------------------------------------------------------- pieces
# Blown notes stay up where plucked ones fade, so they need less.
LEAD_VOLUME = {flute: 0.5, reed: 0.5, fiddle: 0.62, horn: 0.62, bell: 0.8, marimba: 1.15, harp: 1.1, lute: 1.15}


class Turn:
    """One time through a tune. Without a lead, only its company plays. It ends with a fill that leads on, or takes a breath.
    A lead that stands forward is louder than usual, for company that would drown it."""

    def __init__(self, tune, lead, *company, second=None, volume=1.0, forward=1.0, octave=0, breath=False, double=None):
        self.tune, self.lead, self.company, self.second = tune, lead, company, second
        self.volume, self.forward, self.octave, self.breath, self.double = volume, forward, octave, breath, double


def fill(bar, drummed):
    """The last beats of a turn hurry towards the next."""
    if drummed:
        for n in range(6):
            bar.lay(bar.beats - 1.5 + n / 4, drum, 150 - 12 * n, 0.2, 0.16 + 0.03 * n, -0.5 + 0.2 * n)
    else:
        first = int(bar.following.rstrip('M')) - 4
        for n in range(4):
            up = bar.song.pitch(first + n) / bar.song.pitch(first)
            bar.lay(bar.beats - 1 + n / 4, harp, fold(bar.song.pitch(first), 330) * up, 0.3, 0.1 + 0.02 * n, 0.3)
        bar.lay(bar.beats - 0.5, brush, 4200, 0.2, 0.08, -0.3)
    bar.lay(0, cymbal, 6000, bar.beats, 0.13 if drummed else 0.05, 0.2)


def arrange(song, turns, tempo=1.0):
    beat = round(60 / song.tempo / tempo * RATE / 64) * 64 / RATE  # a whole number of small blocks, which the echo works through much faster
    tape = Tape(len(turns) * 8 * song.beats * beat)
    length = song.beats * beat
    for place, turn in enumerate(turns):
        melody, chords = song.tunes[turn.tune]
        next_chords = song.tunes[turns[(place + 1) % len(turns)].tune][1]
        start = 0.03 + place * 8 * length  # it goes round in the rest before the first note
        drummed = war_drums in turn.company or hand_drums in turn.company
        for number, names in enumerate(chords):
            bar = Bar(tape, song, names, (chords[number + 1] if number < 7 else next_chords[0])[0], start + number * length, beat, number, turn.volume)
            if number == 7 and turn.breath:
                bar.beats = 2  # nobody but the echo fills the rest
            for part in turn.company:
                part(bar)
            if number == 7 and not turn.breath:
                fill(bar, drummed)
            if turn.lead:
                sing(bar, turn, melody[number])
        if turn.second:
            for number, at, step, beats in second_voice(song, melody, chords):
                if not (turn.breath and number == 7 and at):
                    pitch = fold(song.pitch(step), 165) if turn.lead is None else song.pitch(step, turn.octave)
                    tape.lay(start + number * length + at * beat, play(turn.second, pitch, round(beats * beat * 0.95, 3)), 0.24 * turn.volume * LEAD_VOLUME[turn.second], 0.4)
    return tape


def sing(bar, turn, notes):
    at = 0
    for step, beats in notes:
        if step != '-':
            strong = 1 if at == 0 else 0.86
            bar.tape.lay(bar.time + at * bar.beat, play(turn.lead, bar.song.pitch(step, turn.octave), round(beats * bar.beat * 0.94, 3)), 0.5 * turn.volume * turn.forward * LEAD_VOLUME[turn.lead] * strong, -0.12)
            if turn.double:
                bar.tape.lay(bar.time + at * bar.beat, play(turn.double, bar.song.pitch(step, turn.octave + 1), 0.3), 0.1 * turn.volume * LEAD_VOLUME[turn.double], 0.3)
        at += beats


def harbour():
    """Waves that come and go, and a gull now and then."""
    length = 24.0
    tape = Tape(length)
    t = seconds(length)
    for slow, low, high, pan in ((3, 90, 480, -0.3), (4, 140, 900, 0.35), (5, 300, 2200, 0.0)):
        swell = (0.5 + 0.5 * np.sin(2 * np.pi * slow * t / length + slow)) ** 2
        tape.lay(0, shaped_noise(length, low, high) * (0.25 + swell) * (0.5 if high > 2000 else 1), 0.4, pan)
    for start, calls, pan in ((4.2, 3, -0.6), (13.5, 2, 0.5), (19.0, 4, 0.1)):
        for n in range(calls):
            u = seconds(0.34)
            p = phase(1150 + 320 * np.sin(np.pi * u / 0.34) - 60 * n)
            tape.lay(start + n * 0.46, (np.sin(p) + 0.5 * np.sin(2 * p) + 0.2 * np.sin(3 * p)) * np.sin(np.pi * u / 0.34) ** 1.5, 0.028, pan)
    return tape.channels(1.6, 0.35)


CALM = (strings, long_bass, harp_waves)
STROLL = (strings, walking_bass, plucked, shakers, brushes)
DANCE = (dancing_bass, plucked, wooden_pattern, shakers, hand_drums)
AIRY = (high_strings, drops)
EARTHY = (strings, dancing_bass, plucked, hand_drums, shakers)
MARCH = (strings, running_bass, chopped, pulse, hand_drums)
FIGHT = (strings, running_bass, chopped, pulse, war_drums)
STORM = (horns, running_bass, wooden_pattern, chopped, pulse, war_drums)

VILLAGE = (
    Turn('a', flute, *CALM),
    Turn('b', harp, *CALM, shakers),
    Turn('a2', reed, *STROLL, breath=True),
    Turn('c', fiddle, strings, long_bass, plucked, brushes),
    Turn('d', bell, *AIRY, long_bass, volume=1.05),
    Turn('e', lute, *DANCE),
    Turn('b2', flute, *STROLL, second=reed),
    Turn('a3', flute, *CALM, shakers, brushes, second=fiddle, double=bell, breath=True))
GLADE = (
    Turn('a', flute, *CALM),
    Turn('a2', marimba, *CALM, shakers),
    Turn('b', reed, *STROLL),
    Turn('c', flute, long_bass, plucked, wooden_pattern, shakers, breath=True),
    Turn('e', fiddle, strings, long_bass, harp_waves),
    Turn('e2', reed, strings, walking_bass, harp_waves, brushes),
    Turn('d', bell, *AIRY, long_bass, volume=1.05),
    Turn('c2', marimba, long_bass, plucked, brushes, shakers),
    Turn('b2', flute, *STROLL, second=reed),
    Turn('a3', flute, *CALM, shakers, brushes, second=fiddle, double=bell, breath=True))
ICE = (
    Turn('a', bell, high_strings, long_bass, wind),
    Turn('b', flute, *CALM, wind),
    Turn('c', reed, strings, walking_bass, plucked, brushes, breath=True),
    Turn('d', bell, *AIRY, wind, volume=1.05),
    Turn('a2', flute, strings, walking_bass, harp_waves, shakers, second=fiddle),
    Turn('b2', fiddle, strings, long_bass, harp_waves, shakers, brushes, second=reed, double=bell, breath=True))
EMBERS = (
    Turn('a', marimba, strings, dancing_bass, hand_drums),
    Turn('b', lute, *EARTHY),
    Turn('c', reed, strings, long_bass, harp_waves, shakers, breath=True),
    Turn('e', lute, *DANCE),
    Turn('d', flute, high_strings, drops, hand_drums, volume=0.8),
    Turn('a2', marimba, *EARTHY, second=fiddle),
    Turn('b2', flute, *DANCE, second=reed, double=marimba, breath=True))
PLAINS = (
    Turn('a', lute, strings, walking_bass, shakers, brushes),
    Turn('b', flute, *STROLL),
    Turn('a2', lute, *EARTHY, second=reed, breath=True),
    Turn('c', fiddle, *CALM),
    Turn('d', flute, *AIRY, wind, volume=1.05),
    Turn('e', lute, *DANCE),
    Turn('b2', flute, *EARTHY, second=fiddle),
    Turn('a3', fiddle, *STROLL, second=reed, double=harp, breath=True))
MIST = (
    Turn('a', marimba, dancing_bass, hand_drums, shakers),
    Turn('b', flute, strings, long_bass, drops, hand_drums),
    Turn('e', lute, walking_bass, brushes, shakers, drops, breath=True),
    Turn('c', reed, *CALM),
    Turn('d', marimba, *AIRY, long_bass, volume=1.05),
    Turn('a2', marimba, *EARTHY, second=reed),
    Turn('b2', flute, *EARTHY, second=fiddle, double=bell, breath=True))


def battle(leads, *tunes, heavy=False):
    """It grows as the waves do: drums and a bass alone, then more players with every tune. Once it holds its breath, and ends with all of them."""
    yield Turn(tunes[0], None, running_bass, pulse, hand_drums, second=horn if heavy else reed, volume=0.9)
    for number, tune in enumerate(tunes):
        lead, late = leads[number % len(leads)], number > len(tunes) // 2
        if tune == 'd':
            yield Turn(tune, lead, high_strings, running_bass, pulse, volume=0.85)
        else:
            yield Turn(tune, lead, *(MARCH if number == 0 and not heavy else STORM if late or heavy and number % 2 else FIGHT),
                       second=(horn if heavy else fiddle) if late else None, double=bell if late else None, forward=1.3, breath=number == len(tunes) - 1)


def piece(song, turns, tempo=1.0):
    turns = tuple(turns)

    def make():
        play.cache_clear()  # a piece is the same, whichever was made before it
        return balance(arrange(song, turns, tempo).channels(1.5, 0.2))
    return make


PIECES = [
    ('music/home', piece(HOME, VILLAGE), True),
    ('music/harbour', harbour, True),
    ('music/forest', piece(FOREST, GLADE), True),
    ('music/tundra', piece(TUNDRA, ICE), True),
    ('music/volcano', piece(VOLCANO, EMBERS), True),
    ('music/wild', piece(WILD, PLAINS), True),
    ('music/swamp', piece(SWAMP, MIST), True),
    ('music/battle_forest', piece(FOREST, battle((flute, marimba), 'a', 'b', 'a2', 'c', 'e', 'd', 'c2', 'e2', 'b2', 'a3'), 1.25), True),
    ('music/battle_tundra', piece(TUNDRA, battle((fiddle, flute), 'a', 'b', 'c', 'd', 'a2', 'b2'), 1.45), True),
    ('music/battle_volcano', piece(VOLCANO, battle((marimba, lute), 'a', 'e', 'b', 'c', 'd', 'b2', 'a2'), 1.3), True),
    ('music/battle_wild', piece(WILD, battle((lute, flute), 'a', 'b', 'a2', 'e', 'c', 'd', 'b2', 'a3'), 1.18), True),
    ('music/battle_swamp', piece(SWAMP, battle((marimba, flute), 'a', 'e', 'b', 'd', 'c', 'b2', 'a2'), 1.34), True),
    ('music/boss', piece(BOSS, battle((fiddle, flute), 'a', 'b', 'a2', 'c', 'd', 'e', 'b2', 'a3')), True),
    ('music/alpha', piece(BOSS, battle((horn, fiddle), 'e', 'a', 'b', 'c', 'd', 'a2', 'b2', 'a3', heavy=True), 0.92), True),
]
