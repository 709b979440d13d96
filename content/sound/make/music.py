"""The game's music. A song is a melody with chords, written in steps of its key; an arrangement turns it into sound.
Every piece goes round without a seam: what still sounds at its end is heard at its beginning."""
from functools import lru_cache

import numpy as np

from synth import RATE, bass, bell, drum, flute, harp, lute, marimba, pad, rng, room, seconds, shaped_noise, tick

MAJOR, MINOR, DORIAN, MIXOLYDIAN = (0, 2, 4, 5, 7, 9, 11), (0, 2, 3, 5, 7, 8, 10), (0, 2, 3, 5, 7, 9, 10), (0, 2, 4, 5, 7, 9, 10)


class Song:
    """Melody: bars separated by "|", each note as step:beats; 8 is the octave above 1, "-" a rest. Chords: one or two steps a bar."""

    def __init__(self, key, scale, beats, tempo, leads, **sections):
        self.key, self.scale, self.beats, self.tempo, self.leads = key, scale, beats, tempo, leads
        self.sections = {name: ([bar.split() for bar in melody.split('|')], [bar.split('/') for bar in chords.split()]) for name, (melody, chords) in sections.items()}
        for name, (melody, chords) in self.sections.items():
            assert len(melody) == len(chords), name
            for bar in melody:
                assert abs(sum(float(n.split(':')[1]) for n in bar) - beats) < 0.01, (name, bar)

    def pitch(self, step, octave=0):
        n = int(step) - 1
        return 440 * 2 ** ((self.key + self.scale[n % 7] + 12 * (n // 7 + octave)) / 12)

    def chord(self, step, octave=0):
        return [self.pitch(int(step) + i, octave) for i in (0, 2, 4)]


HOME = Song(3, MAJOR, 4, 100, (flute, harp),
            a=('3:1 5:1 6:1 5:1 | 3:1.5 2:.5 1:2 | 2:1 4:1 6:1 4:1 | 2:3 -:1 | 3:1 5:1 6:1 8:1 | 6:1.5 5:.5 3:2 | 2:1 3:.5 2:.5 0:1 -2:1 | 1:3 -:1', '1 6 2 5 1 6 5 1'),
            b=('6:1.5 5:.5 4:1 6:1 | 5:2 3:2 | 4:1.5 3:.5 2:1 4:1 | 2:2 5:2 | 6:1.5 8:.5 6:1 4:1 | 5:1 7:1 5:2 | 4:1 6:1 9:1 8:1 | 7:2 5:2', '4 1 2 5 4 3 2 5'))
FOREST = Song(-2, MAJOR, 3, 112, (flute, marimba),
              a=('5:2 3:1 | 4:1 3:1 2:1 | 3:2 1:1 | -2:2 -:1 | 5:2 8:1 | 6:1 5:1 3:1 | 4:1 3:1 2:1 | 1:2 -:1', '1 5 6 5 1 4 5 1'),
              b=('6:2 5:1 | 6:1 8:1 6:1 | 5:2 3:1 | 5:2 -:1 | 4:2 3:1 | 4:1 6:1 4:1 | 3:1 2:1 3:1 | 2:2 5:1', '4 4 1 1 2 2 1 5'))
TUNDRA = Song(0, MINOR, 4, 76, (bell, flute),
              a=('5:2 8:1 7:1 | 5:3 -:1 | 4:2 5:1 4:1 | 3:3 -:1 | 1:1 3:1 6:2 | 6:2 4:2 | 4:1 3:1 2:2 | 1:3 -:1', '1 3 4 1 6 4 5 1'),
              b=('8:2 7:1 5:1 | 6:2 3:2 | 4:2 6:1 5:1 | 3:3 -:1 | 8:2 10:1 9:1 | 10:2 7:2 | 6:1 5:1 4:2 | 5:3 -:1', '1 6 4 1 6 3 4 5'))
VOLCANO = Song(-7, MINOR, 4, 92, (marimba, lute),
               a=('1:1 1:.5 3:.5 5:1 3:1 | 4:1.5 3:.5 1:2 | 1:1 1:.5 3:.5 5:1 7:1 | 6:1.5 5:.5 3:2 | 8:1 7:.5 6:.5 5:1 3:1 | 4:1 3:.5 4:.5 6:2 | 2:1 3:1 2:1 0:1 | 1:3 -:1', '1 4 1 6 1 4 5 1'),
               b=('5:1.5 6:.5 5:1 3:1 | 7:2 4:2 | 4:1.5 5:.5 4:1 2:1 | 3:2 1:2 | 6:1.5 5:.5 8:1 7:1 | 6:2 4:2 | 5:1 4:1 2:1 2:1 | 2:2 5:2', '3 7 4 1 6 4 5 5'))
WILD = Song(3, MIXOLYDIAN, 4, 108, (lute, flute),
            a=('1:1 3:.5 5:.5 6:1 5:1 | 5:.5 6:.5 3:1 5:2 | 4:1 6:.5 4:.5 3:1 1:1 | 2:2 -:2 | 1:1 3:.5 5:.5 6:1 8:1 | 7:.5 6:.5 5:1 7:2 | 4:1 3:.5 2:.5 3:1 2:1 | 1:3 -:1', '1 1 4 7 1 7 4 1'),
            b=('8:1 8:.5 7:.5 6:1 5:1 | 7:1 6:1 5:2 | 6:1 6:.5 5:.5 4:1 3:1 | 5:2 -:2 | 8:1 8:.5 9:.5 11:1 8:1 | 7:1 9:1 7:2 | 6:1 5:1 4:1 3:1 | 2:2 5:2', '4 5 4 1 4 7 4 5'))
SWAMP = Song(-7, DORIAN, 4, 88, (marimba, flute),
             a=('5:.5 -:.5 5:.5 4:.5 3:1 1:1 | 4:.5 -:.5 2:.5 3:.5 4:2 | 5:.5 -:.5 5:.5 6:.5 7:1 5:1 | 4:3 -:1 | 8:.5 -:.5 7:.5 6:.5 5:1 3:1 | 4:.5 -:.5 4:.5 5:.5 6:2 | 5:1 4:.5 3:.5 2:1 0:1 | 1:3 -:1', '1 4 3 4 1 4 5 1'),
             b=('3:2 5:1 4:1 | 3:1 2:1 1:2 | 4:2 6:1 5:1 | 4:1 3:1 2:2 | 5:2 7:1 6:1 | 5:1 4:1 3:2 | 4:1 3:1 2:1 4:1 | 5:3 -:1', '3 1 4 2 3 1 4 5'))
BOSS = Song(-5, MINOR, 4, 120, (flute, lute),
            a=('1:1.5 2:.5 3:1 5:1 | 4:1.5 3:.5 1:2 | 3:1.5 4:.5 5:1 8:1 | 7:3 -:1 | 8:1.5 7:.5 6:1 5:1 | 6:1.5 5:.5 4:2 | 2:1 4:1 2:1 0:1 | 1:3 -:1', '1 4 3 5 6 4 5 1'),
            b=('5:1 5:.5 5:.5 6:1 5:1 | 7:2 5:2 | 4:1 4:.5 4:.5 5:1 4:1 | 7:2 4:2 | 3:1 5:1 8:1 10:1 | 8:1.5 9:.5 6:2 | 7:1 5:1 4:1 2:1 | 5:3 -:1', '1 3 4 7 1 4 5 5'))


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


# Blown notes stay up where plucked ones fade, so they need less.
LEAD_VOLUME = {flute: 0.55, bell: 0.9, marimba: 1.25, harp: 1.5, lute: 1.3}


def arrange(song, order, tempo, accompany, melody_volume=0.5, octave=0):
    beat = round(60 / tempo * RATE / 64) * 64 / RATE  # a whole number of small blocks, which the echo works through much faster
    tape = Tape(sum(len(song.sections[name][0]) for name in order) * song.beats * beat)
    time = 0
    for turn, name in enumerate(order):
        melody, chords = song.sections[name]
        lead = song.leads[turn % len(song.leads)]
        for bar, (notes, steps) in enumerate(zip(melody, chords)):
            accompany(tape, song, steps, time, beat, turn, bar)
            at = time
            for text in notes:
                step, beats = text.split(':')
                length = float(beats) * beat
                if step != '-':
                    strong = 1 if (at - time) < 0.01 else 0.86
                    tape.lay(at, play(lead, song.pitch(step, octave), round(length * 0.92, 3)), melody_volume * LEAD_VOLUME[lead] * strong, -0.12)
                    if turn % 3 == 2:
                        tape.lay(at, play(bell, song.pitch(step, octave + 1), 0.3), melody_volume * 0.16, 0.3)
                at += length
            time += song.beats * beat
    return tape


def calm(tape, song, steps, time, beat, turn, bar):
    """For places to stay: a harp goes up and down the chord over soft strings."""
    share = song.beats / len(steps)
    for i, step in enumerate(steps):
        start = time + i * share * beat
        low, chord = song.pitch(step, -2), song.chord(step, -1)
        tape.lay(start, play(bass, low, round(share * beat * 0.8, 3)), 0.34)
        for n, tone in enumerate(chord):
            tape.lay(start, play(pad, tone, round(share * beat, 3)), 0.10, (-0.5, 0.5, 0.1)[n])
        pattern = (0, 1, 2, 3, 2, 1, 2, 1)[:int(share * 2)]
        for n, tone in enumerate(pattern):
            tape.lay(start + n * beat / 2, play(harp, (chord + [chord[0] * 2])[tone], 0.3), 0.17 if n else 0.22, 0.35)
    if turn:
        for n in range(song.beats):
            tape.lay(time + (n + 0.5) * beat, play(tick, 5200, 0.1), 0.05, 0.5)


def sparse(tape, song, steps, time, beat, turn, bar):
    """For cold and wide places: long strings, single low notes."""
    for i, step in enumerate(steps):
        start = time + i * song.beats / len(steps) * beat
        tape.lay(start, play(bass, song.pitch(step, -2), round(2 * beat, 3)), 0.3)
        for n, tone in enumerate(song.chord(step, -1)):
            tape.lay(start, play(pad, tone, round(song.beats * beat / len(steps), 3)), 0.15, (-0.5, 0.5, 0.1)[n])
        if turn:
            for n, tone in enumerate(song.chord(step, 0)):
                tape.lay(start + (1 + n) * beat, play(harp, tone, 0.3), 0.13, 0.4)


def earthy(tape, song, steps, time, beat, turn, bar):
    """For hot and wet places: hand drums and a plucked bass."""
    for i, step in enumerate(steps):
        start = time + i * song.beats / len(steps) * beat
        for at, tone in ((0, 1), (1.5, 5), (2, 8), (3, 5)):
            if at < song.beats / len(steps):
                tape.lay(start + at * beat, play(bass, song.pitch(int(step) + tone - 1, -2), 0.25), 0.32)
        for n, tone in enumerate(song.chord(step, -1)):
            tape.lay(start + beat, play(lute, tone, 0.3), 0.1, 0.3)
            tape.lay(start + 3 * beat, play(lute, tone, 0.3), 0.08, 0.3)
    for at, pitch, volume in ((0, 78, 0.3), (1.5, 104, 0.18), (2.5, 104, 0.2), (3, 78, 0.16), (3.5, 118, 0.14)):
        tape.lay(time + at * beat, play(drum, pitch, 0.3), volume, -0.2)


def fight(tape, song, steps, time, beat, turn, bar):
    """Drums, a running bass and short chords: awake, but never in the way of the board's sounds."""
    share = song.beats / len(steps)
    for i, step in enumerate(steps):
        start = time + i * share * beat
        for n in range(int(share * 2)):
            tape.lay(start + n * beat / 2, play(bass, song.pitch(int(step) + (0, 0, 7, 0, 4, 0, 7, 4)[n % 8], -2), 0.16), 0.3 if n % 2 == 0 else 0.22)
        for n, tone in enumerate(song.chord(step, -1)):
            for at in np.arange(0.5, share, 1):
                tape.lay(start + at * beat, play(lute, tone, 0.2), 0.075, 0.35)
            tape.lay(start, play(pad, tone, round(share * beat, 3)), 0.08, (-0.5, 0.5, 0.1)[n])
    beats = np.arange(0, song.beats, 0.5)
    for at in beats:
        tape.lay(time + at * beat, play(tick, 4600, 0.1), 0.07 if at % 1 else 0.045, 0.45)
        if at % 2 == 0:
            tape.lay(time + at * beat, play(drum, 72, 0.3), 0.42)
        elif at % 2 == 1:
            tape.lay(time + at * beat, play(drum, 128, 0.3), 0.22, -0.2)
    if bar % 4 == 3:
        for n in range(4):
            tape.lay(time + (song.beats - 1 + n / 4) * beat, play(drum, 150 - 14 * n, 0.2), 0.2, -0.4 + 0.25 * n)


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
            pitch = 1150 + 320 * np.sin(np.pi * u / 0.34) - 60 * n
            p = 2 * np.pi * np.cumsum(pitch) / RATE
            tape.lay(start + n * 0.46, (np.sin(p) + 0.5 * np.sin(2 * p) + 0.2 * np.sin(3 * p)) * np.sin(np.pi * u / 0.34) ** 1.5, 0.028, pan)
    return tape.channels(1.6, 0.35)


def piece(song, style, order='aba', tempo=1.0, **how):
    return lambda: arrange(song, order, song.tempo * tempo, style, **how).channels(1.5, 0.22)


PIECES = [
    ('music/home', piece(HOME, calm), True),
    ('music/harbour', harbour, True),
    ('music/forest', piece(FOREST, calm), True),
    ('music/tundra', piece(TUNDRA, sparse, 'ab'), True),
    ('music/volcano', piece(VOLCANO, earthy), True),
    ('music/wild', piece(WILD, calm), True),
    ('music/swamp', piece(SWAMP, earthy, 'ab'), True),
    ('music/battle_forest', piece(FOREST, fight, 'abab', 1.42), True),
    ('music/battle_tundra', piece(TUNDRA, fight, 'ab', 1.5), True),
    ('music/battle_volcano', piece(VOLCANO, fight, 'ab', 1.3), True),
    ('music/battle_wild', piece(WILD, fight, 'aba', 1.18), True),
    ('music/battle_swamp', piece(SWAMP, fight, 'ab', 1.34), True),
    ('music/boss', piece(BOSS, fight, 'aba', 1.06), True),
    ('music/alpha', piece(BOSS, fight, 'aab', 1.2, octave=-1, melody_volume=0.6), True),
]
