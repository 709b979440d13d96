"""Every sound effect of the game. What code asks for by category and name lies in events/. They all use the notes C, D, E, G and A, so that any two sound well together and over the music."""
from synth import *

SCALE = ['C', 'D', 'E', 'G', 'A']


def step(n, octave=5):
    """The n-th note of the common scale, counted from C of an octave."""
    return note(SCALE[n % 5] + str(octave + n // 5))


def run(instrument, steps, gap=0.07, octave=5, fall=0.0):
    """Notes one after the other, each a little softer or louder than the last."""
    return mix(*[(i * gap, instrument(step(n, octave)), 1 - fall * i) for i, n in enumerate(steps)])


def chord(instrument, steps, octave=5, spread=0.012):
    return mix(*[(i * spread, instrument(step(n, octave)), 0.7) for i, n in enumerate(steps)])


def whoosh(length, low, high, peak=0.5):
    """Air that passes by: the noise moves from one height to the other and is loudest at `peak`."""
    t = seconds(length)
    slow, fast = shaped_noise(length, low * 0.6, low * 1.5), shaped_noise(length, high * 0.6, high * 1.5)
    blend = t / length
    x = np.where(blend < peak, blend / peak, (1 - blend) / (1 - peak))
    return (slow * (1 - blend) + fast * blend) * x ** 2


def thud(f, length=0.4, grit=0.3):
    t = seconds(length)
    return np.sin(phase(glide(t, f * 2.2, f, 0.07))) * ramp(t, 0.003, length) + grit * shaped_noise(length, 150, 1400) * ramp(t, 0.002, length * 0.4)


def firm(sound):
    """Rounds off the peaks of a blow, so that it can be loud without towering over everything else."""
    return np.tanh(2.5 * sound / np.max(np.abs(sound)))


def sparkle(count, length, octave=6, seed=1):
    """Small bells at random, thinning out."""
    r = np.random.default_rng(seed)
    return mix(*[(length * x ** 1.4, bell(step(int(r.integers(0, 9)), octave)), 0.35 * (1 - 0.7 * x)) for x in np.sort(r.random(count))])


def drop(f=700, length=0.16):
    """A drop of water."""
    t = seconds(length)
    return np.sin(phase(glide(t, f * 0.7, f * 1.5, length, 0.6))) * ramp(t, 0.006, length)


def pop(number=0):
    """A gem that bursts."""
    return mix((0, touch(2500 + 300 * number, 10000, 0.05, 0.5)), (0.012, tick(5200 - 400 * number), 0.4))


def fire(length):
    t = seconds(length)
    crackle = shaped_noise(length, 900, 5000) * (np.abs(shaped_noise(length, 4, 30)) > 0.35) * 0.35
    return (shaped_noise(length, 90, 700) * (1 + 0.5 * shaped_noise(length, 2, 12)) + crackle) * hold(t, length * 0.55, length * 0.15, length * 0.4)


class Throat:
    """What makes a dragon's voice its own. Sizes above 1 are those of larger dragons: deeper, slower, and with a wider mouth."""

    def __init__(self, pitch=1.0, rough=1.0, breath=1.0, trill=0.0, size=1.0):
        self.pitch, self.rough, self.breath, self.trill, self.size = pitch, rough, breath, trill, size

    def grown(self, size):
        return Throat(self.pitch, self.rough, self.breath, self.trill, size)

    def sing(self, length, pitches, mouth, rough, low=500, high=5200):
        """Pitches and the opening of the mouth are spread over the length."""
        length *= self.size ** 0.6
        t = seconds(length)
        x = t / length
        pitch = np.interp(x, *pitches) * self.pitch / self.size * (1 + self.trill * np.sin(2 * np.pi * 19 * t / self.size ** 0.5))
        opening = np.interp(x, np.linspace(0, 1, len(mouth)), mouth)
        air = shaped_noise(length, low, high)[:len(t)] * 0.3 * self.breath
        return (voice(pitch, opening, t, rough * self.rough, self.size ** 0.4) + air * (0.15 + opening)) * hold(t, length * 0.5, length * 0.12, length * 0.45)


PLAIN = Throat()
VOICES = {
    'bright': Throat(1.12, 0.6, 0.8),
    'soft': Throat(0.95, 0.4, 2.2, 0.05),
    'gruff': Throat(0.78, 1.8, 1.1),
    'wet': Throat(0.92, 0.8, 0.9, 0.14),
    'great': Throat(0.6, 1.5, 1.5, 0.02),
}


def growl(length, low, high, opening=(0.1, 0.9, 0.2), rough=1.0, throat=PLAIN):
    """Rises, opens the mouth and falls again."""
    return throat.sing(length, ([0, 0.3, 1], [low, high, low * 0.8]), opening, rough)


def chirp(notes, gap=0.14, length=0.16, rough=0.15, throat=PLAIN):
    """Short happy calls; each note is a pair of frequencies to glide between."""
    return mix(*[(i * gap * throat.size ** 0.6, throat.sing(length, ([0, 1], pair), (0.2, 0.8, 0.3), rough, 1200, 7000)) for i, pair in enumerate(notes)])


def bleat(length=0.5):
    """A small sheep, whose voice trembles."""
    sound = Throat(breath=0.3).sing(length, ([0, 0.15, 1], [430, 500, 410]), (0.2, 0.9, 0.8, 0.3), 0.1)
    return sound * (0.65 + 0.35 * np.sin(2 * np.pi * 11 * seconds(length)))


def purr(length, throat=PLAIN):
    """Breathes in and out once, so that it can go round. The overtones are what small speakers play of it."""
    t = seconds(length)
    breath = 0.65 + 0.35 * np.cos(2 * np.pi * t / length)
    beat = 0.5 + 0.5 * np.cos(2 * np.pi * round(24 / throat.size ** 0.5) * t)
    pitch = round(96 * throat.pitch / throat.size ** 0.7)
    tone = sum(np.sin(2 * np.pi * pitch * n * t + n * n) / n ** 0.75 for n in range(1, 25) if pitch * n < 3500)
    return (tone + throat.breath * loop_noise(length, 500, 4500)) * (0.2 + beat ** 3) * breath


def loop_noise(length, low, high):
    """Noise whose end meets its beginning: it is made in one turn."""
    return shaped_noise(length, low, high)


def variants(name, count, make):
    """Several recordings of a sound that is heard all the time. The game takes another one each time."""
    for number in range(count):
        yield name + (f'~{number + 1}' if number else ''), make(number)


def battle():
    specials = {'Base': [0], 'Row': [0, 2, 4], 'Column': [4, 2, 5], 'Bomb': [0, 3, 5], 'Color': [0, 2, 3, 5, 7]}
    for name, steps in specials.items():
        yield f'events/Battle/CreateSpecial_{name}', mix((0, run(marimba, steps, 0.055)), (0.04, sparkle(4 + len(steps), 0.4, seed=len(steps)), 0.5))
    yield 'events/Battle/TapSpecial_Base', run(marimba, [2])
    yield 'events/Battle/TapSpecial_Row', mix((0, whoosh(0.5, 500, 2600, 0.3), 0.8), (0.02, run(bell, [5, 7, 9], 0.05), 0.5))
    yield 'events/Battle/TapSpecial_Column', mix((0, whoosh(0.5, 2400, 600, 0.3), 0.8), (0.02, run(bell, [9, 7, 5], 0.05), 0.5))
    yield 'events/Battle/TapSpecial_Bomb', mix((0, firm(thud(52, 1.0, 0.9))), (0.02, thud(104, 0.3, 0.8), 0.5), (0.03, whoosh(0.9, 1400, 200, 0.1), 0.5))
    yield 'events/Battle/TapSpecial_Color', mix((0, run(bell, [0, 2, 4, 5, 7, 9, 10], 0.06), 0.7), (0.1, whoosh(0.8, 700, 4000, 0.6), 0.5), (0.3, sparkle(12, 0.8, seed=9), 0.8))
    for number in range(1, 13):
        # The first note climbs with the cascade, whatever the second one does.
        def fall(variant, top=number - 1):
            second = (2, 1, 3, 2)[variant]
            return mix((0, marimba(step(top, 4)), 0.9), (0.05 + 0.02 * (variant == 3), marimba(step(top + second, 4)), 0.8), (0.05, bell(step(top, 5)), 0.16 + 0.02 * number), (0, pop(variant), 0.5))
        yield from variants(f'events/Battle/Cascade_{number}', 4 if number < 3 else 2 if number < 6 else 1, fall)
    yield 'events/Battle/SpiritMax', mix((0, run(harp, [0, 2, 3, 5, 7], 0.06), 0.8), (0.28, chord(bell, [5, 7, 10], 5), 0.6))
    yield 'events/Battle/AbilityCharge', mix((0, whoosh(0.7, 400, 3000, 0.85), 0.6), (0, run(harp, [0, 1, 2, 3, 4, 5, 6], 0.085), 0.5))
    yield 'events/Battle/NextWave', mix((0, drum(80), 0.9), (0.18, drum(80), 0.8), (0.36, drum(110), 1), (0.36, chord(flute, [0, 2, 3], 4), 0.4))
    yield from variants('battle/swipe', 3, lambda n: mix((0, whoosh(0.16, 900 + 150 * n, 3400 - 300 * n, 0.5), 0.7), (0.03, marimba(step((2, 1, 3)[n], 5)), 0.22)))
    yield 'battle/hint', run(bell, [4, 7], 0.1)
    yield from variants('battle/projectile', 3, lambda n: whoosh(0.36 + 0.03 * n, 700 + 120 * n, 3600 - 400 * n, 0.4))
    for number, name in enumerate(('weak', 'normal', 'strong', 'critical')):
        def hit(variant, number=number):
            parts = [(0, firm(thud((150 - 28 * number) * (1, 0.93, 1.08, 0.97)[variant], (0.34, 0.36, 0.46, 0.56)[number], 0.45 + 0.15 * number)), 0.8),
                     (0, crack(2400 - 200 * number, 3, 0.05, 30 + variant), 0.9)]
            if number > 1:
                parts.append((0.02, chord(marimba, ([0, 3, 5], [0, 2, 5], [1, 3, 5], [0, 3, 4])[variant], 4), 0.5))
            if number > 2:
                parts.append((0.04, sparkle(6, 0.5, seed=4 + variant), 0.7))
            return mix(*parts)
        yield from variants(f'battle/hit_{name}', (4, 4, 3, 3)[number], hit)
    yield 'battle/victory', mix((0, run(harp, [0, 2, 3, 5], 0.11, 4), 0.8), (0.44, chord(flute, [5, 7, 8], 4, 0), 0.45), (0.44, chord(bell, [5, 7, 8, 10], 5, 0.04), 0.6), (0.44, drum(82), 0.8), (0.9, sparkle(14, 1.2, seed=3), 0.6))
    yield 'battle/defeat', mix(*[(i * 0.3, flute(f, 0.34), 0.7) for i, f in enumerate(map(note, ('A4', 'G4', 'E4')))], (0.9, flute(note('D4'), 0.9), 0.7), (0.9, chord(pad, [1, 4], 3), 0.4))


def crack(f, count=5, length=0.3, seed=1):
    """Something that splinters: a few ticks of falling strength."""
    chance = np.random.default_rng(seed)
    return mix(*[(length * (i / count) ** 1.5, tick(f * chance.uniform(0.7, 1.4)), 1 - 0.7 * i / count) for i in range(count)])


def zap(length, f=900):
    """A spark that jumps: a buzz that cannot keep its height."""
    t = seconds(length)
    return np.tanh(3 * np.sin(phase(f * (1 + 0.4 * np.sin(t * 190) * np.sin(t * 67))))) * ramp(t, 0.004, length / 4) * 0.4


def abilities():
    """Each colour has a stuff of its own, which is heard when it flies, strikes and sweeps the field."""
    stuffs = {
        'blue': lambda length: mix((0, crack(5200, 7, length)), (0, sparkle(6, length, seed=2), 0.6), (0.02, drop(620), 0.6)),
        'green': lambda length: mix((0, whoosh(length, 3000, 5200, 0.3), 0.6), (0, crack(1300, 5, length, 3), 0.8), (0, marimba(step(0, 3)), 0.6)),
        'purple': lambda length: mix((0, run(bell, [7, 4, 1], length / 5, 4), 0.6), (0, pad(step(1, 3), length), 0.7)),
        'red': fire,
        'yellow': lambda length: mix((0, zap(length)), (0, crack(3600, 6, length, 5), 0.6)),
    }
    for color, stuff in stuffs.items():
        yield f'battle/shot_{color}', mix((0, whoosh(0.32, 500, 2400, 0.75)), (0, stuff(0.3), 0.4))
        yield f'battle/impact_{color}', mix((0, firm(thud(70, 0.55, 0.6)), 0.8), (0.01, stuff(0.55), 0.8))
        yield f'battle/sweep_{color}', mix((0, whoosh(1.0, 250, 1500, 0.4)), (0.25, stuff(0.75), 0.8), (0.38, thud(55, 0.7, 0.5), 0.9))
    yield 'battle/heal', mix((0, run(harp, [0, 2, 4, 5], 0.07), 0.8), (0.2, chord(flute, [2, 5], 5, 0), 0.25))
    yield 'battle/shield', mix((0, whoosh(0.22, 2600, 700, 0.8), 0.5), (0.2, thud(170, 0.2, 0.1), 0.7), (0.2, chord(bell, [0, 3], 4), 0.8))
    yield 'battle/shield_bust', mix((0, thud(120, 0.3, 0.6)), (0, crack(4200, 8, 0.4, 7), 0.8), (0.02, run(bell, [6, 3, 1], 0.05), 0.4))
    yield 'battle/buff', mix((0, run(marimba, [0, 3, 5], 0.07, 4)), (0, whoosh(0.4, 600, 2600, 0.7), 0.35))
    yield 'battle/debuff', mix((0, run(lute, [4, 1, -1], 0.09, 3)), (0, whoosh(0.45, 1500, 300, 0.3), 0.35))
    yield 'battle/cleanse', mix(*[(i * 0.06, drop(520 + 130 * i), 0.7) for i in range(5)], (0.2, sparkle(5, 0.4, seed=6), 0.5))
    yield 'battle/purge', mix((0, whoosh(0.5, 3200, 500, 0.25)), *[(0.05 + i * 0.07, drop(900 - 160 * i), 0.5) for i in range(4)])
    yield 'battle/revive', mix((0, run(harp, [0, 2, 3, 5, 7, 8], 0.065, 4), 0.7), (0.4, chord(flute, [5, 7, 8], 4, 0), 0.4), (0.42, sparkle(9, 0.7, seed=8), 0.6))
    yield 'battle/stun', mix((0, thud(140, 0.2, 0.2)), (0.08, run(bell, [9, 7, 9, 7, 9], 0.08, fall=0.12), 0.5))
    yield 'battle/burn', fire(0.5)
    yield 'battle/taunt', mix((0, drum(90)), (0.14, drum(120)), (0.14, lute(step(0, 3)), 0.6))
    yield 'battle/counter', mix((0, whoosh(0.2, 900, 3600, 0.8), 0.6), (0.03, chord(bell, [7, 8], 5), 0.7))
    yield 'battle/drain', mix((0, whoosh(0.5, 1800, 400, 0.6), 0.6), *[(0.15 + i * 0.1, drop(420 + 90 * i), 0.7) for i in range(3)])
    yield 'battle/steal', mix((0, whoosh(0.3, 2800, 900, 0.7), 0.5), (0.1, run(lute, [2, 4, 7], 0.08, 4)), (0.38, bell(step(9)), 0.4))
    yield 'battle/claw', mix(*[(i * 0.035, whoosh(0.13, 4200, 1300, 0.2), 0.7) for i in range(3)], (0.03, firm(thud(115, 0.26, 0.4))))
    yield 'battle/bite', mix((0, whoosh(0.1, 700, 1800, 0.8), 0.5), (0.08, crack(1700, 3, 0.06, 9)), (0.09, firm(thud(100, 0.26, 0.5))))
    yield 'battle/fall', mix((0, thud(85, 0.35, 0.3), 0.8), (0.02, whoosh(0.4, 1400, 350, 0.15), 0.7), (0.08, run(marimba, [5, 3, 0], 0.07, 4), 0.4))
    yield 'battle/boss', mix((0, drum(58)), (0.3, thud(48, 0.9, 0.6)), (0.4, growl(1.1, 62, 105), 0.8))
    yield 'battle/bolt', zap(0.25, 1300)
    yield 'battle/no_match', mix((0, marimba(step(1, 3)), 0.7), (0.1, marimba(step(0, 3)), 0.5))
    yield 'battle/shuffle', mix((0, whoosh(0.45, 700, 2000), 0.5), (0, run(marimba, [0, 4, 1, 5, 2, 6], 0.06, 4), 0.7))
    yield 'battle/loot', mix((0, drop(760), 0.7), (0.06, run(bell, [5, 8], 0.07), 0.5))
    yield 'battle/bag', mix((0, thud(210, 0.12, 0.2), 0.8), (0.02, sparkle(4, 0.2, seed=11), 0.5))
    yield 'battle/ice', mix((0, crack(5600, 9, 0.35, 12), 0.7), (0.05, chord(bell, [8, 9], 5), 0.4))
    yield 'battle/ice_break', mix((0, crack(4600, 10, 0.35, 13)), (0, sparkle(7, 0.4, seed=14), 0.6), (0, thud(190, 0.12), 0.5))
    yield 'battle/chip', mix((0, crack(1900, 4, 0.12, 15)), (0, thud(420, 0.14), 0.5))
    yield 'battle/keg', mix((0, thud(165, 0.16, 0.2)), (0.1, whoosh(0.35, 5000, 6500, 0.2), 0.35))
    yield 'battle/fuse', mix((0, whoosh(0.3, 5000, 6500, 0.2), 0.6), (0, tick(1900), 0.6))
    yield 'battle/keg_blast', mix((0, thud(52, 0.8, 0.9)), (0.02, fire(0.5), 0.5), (0.05, crack(1200, 6, 0.35, 16), 0.5))
    yield 'battle/gas', mix((0, whoosh(0.5, 2400, 900, 0.25), 0.6), *[(i * 0.09, drop(260 + 50 * (i % 2)), 0.7) for i in range(4)])
    yield 'battle/thorns', mix((0, crack(900, 8, 0.3, 17)), (0, whoosh(0.3, 1500, 3400, 0.6), 0.4))
    yield 'battle/wood_break', mix((0, crack(1100, 6, 0.2, 18)), (0, thud(180, 0.14, 0.5), 0.7))
    yield 'battle/lock', mix((0, tick(2300)), (0.07, tick(1500)), (0.07, chord(bell, [0, 1], 4), 0.4), (0.07, thud(150, 0.12, 0.1), 0.6))
    yield 'battle/iron_break', mix((0, chord(bell, [0, 1, 6], 4), 0.7), (0, crack(2600, 6, 0.3, 19), 0.8), (0, thud(110, 0.25, 0.5)))


def exploration():
    yield 'events/Exploration/NodeActive', mix((0, drop(520), 0.5), (0.04, run(marimba, [2, 4], 0.08)))
    yield 'events/Exploration/NodeComplete', mix((0, run(marimba, [0, 2, 3, 5], 0.07)), (0.22, chord(bell, [5, 7], 5), 0.5))
    yield 'events/Exploration/NodeActiveReward', mix((0, run(marimba, [2, 4], 0.08)), (0.12, sparkle(7, 0.5, seed=5), 0.8))
    yield 'events/Exploration/NodeCollectReward', mix((0, run(bell, [5, 7, 9], 0.06), 0.7), (0.1, sparkle(9, 0.6, seed=6), 0.8))
    yield 'events/Exploration/SnakePath', mix(*[(i * 0.11, drop(420 + 45 * i, 0.14), 0.6) for i in range(12)], *[(i * 0.11, marimba(step(i % 5 + i // 4, 4)), 0.35) for i in range(12)])
    yield 'events/Exploration/OpenDialogue', mix((0, whoosh(0.18, 500, 1500), 0.4), (0.05, run(marimba, [0, 3], 0.07), 0.8))
    yield 'exploration/node_tap', run(marimba, [3, 2], 0.05)
    yield 'events/Exploration/Transition_HomeToChapter', mix((0, whoosh(1.3, 250, 1600, 0.5)), (0.15, run(harp, [0, 2, 3, 5, 7, 8], 0.1), 0.5))
    yield 'events/Exploration/Transition_ChapterToChapter', mix((0, whoosh(1.0, 350, 1300, 0.5)), (0.1, run(harp, [5, 3, 5, 7], 0.12), 0.5))
    yield 'events/Exploration/Transition_ChapterToBattle', mix((0, whoosh(1.1, 1500, 250, 0.6)), (0.2, drum(70), 0.8), (0.45, drum(70), 0.8), (0.7, drum(92), 1), (0.7, chord(flute, [0, 3], 4), 0.35))
    yield 'exploration/sheep', bleat()


def interface():
    yield from variants('ui/click', 3, lambda n: mix((0, marimba(step(1, 5)), 0.8), (0, tick(2600 + 500 * n), 0.3 - 0.04 * n)))
    yield 'ui/select', run(marimba, [1, 3], 0.05)
    yield 'ui/deselect', run(marimba, [3, 1], 0.05)
    yield 'ui/page', mix((0, whoosh(0.22, 800, 2200, 0.45), 0.7), (0.05, marimba(step(0, 5)), 0.25))
    yield 'ui/popup', mix((0, whoosh(0.2, 400, 1400, 0.6), 0.4), (0.04, chord(marimba, [0, 2], 5), 0.6))
    yield 'ui/close', mix((0, whoosh(0.2, 1400, 400, 0.4), 0.4), (0.02, marimba(step(0, 5)), 0.5))
    yield 'ui/refused', mix((0, lute(note('E3')), 0.8), (0.1, lute(note('D3')), 0.8))
    yield 'ui/bar', whoosh(0.55, 500, 1900, 0.7)
    yield 'ui/tick', mix((0, tick(3800), 0.6), (0, marimba(step(5, 5)), 0.3))
    yield 'ui/tick_last', mix((0, chord(bell, [5, 8], 5), 0.8), (0, tick(3000), 0.4))


def village():
    yield 'events/Miscellaneous/BuildingUpgraded', mix((0, thud(190, 0.14), 0.6), (0.17, thud(200, 0.14), 0.6), (0.34, thud(190, 0.14), 0.6), (0.52, run(harp, [0, 2, 3, 5], 0.07)), (0.75, chord(bell, [5, 7, 8], 5), 0.5))
    yield 'events/Miscellaneous/SpeedUp', mix(*[(0.30 * (1 - 0.84 ** i) / 0.5, tick(2600 + 200 * i), 0.5) for i in range(9)], (0.52, chord(bell, [5, 7], 5), 0.7))
    yield from variants('village/collect', 3, lambda n: mix(*[(i * 0.055, bell(step(5 + (i + n) % 3 * 2, 5)), 0.5) for i in range(4)], (0, drop(600 + 60 * n), 0.3)))
    yield 'village/activate', mix((0, thud(150, 0.2), 0.6), (0.06, run(marimba, [0, 3], 0.07)))
    yield 'events/Miscellaneous/Hatchery_SpotUnlocked', mix((0, tick(1500), 0.8), (0.09, tick(2100), 0.7), (0.16, run(harp, [0, 3, 5, 7], 0.07)))
    yield 'village/hatch', mix((0, tick(1200), 0.9), (0.2, tick(1500), 0.8), (0.33, tick(1900), 0.9), (0.45, chirp([(520, 760), (600, 900)], 0.15), 0.4), (0.5, sparkle(10, 0.8, seed=8), 0.7))
    n = int(2.4 * RATE)
    heart = np.zeros(n)
    for start in (0.0, 0.28, 1.2, 1.48):
        beat = mix((0, drum(66), 0.7), (0, thud(132, 0.25, 0.5), 0.6), (0.01, thud(215, 0.16, 0.3), 0.25))
        index = (np.arange(len(beat)) + int(start * RATE)) % n
        heart[index] += beat * (0.9 if start % 1.2 == 0 else 0.6)
    yield 'village/breeding_loop', heart + 0.10 * loop_noise(2.4, 200, 900)
    warm = loop_noise(3.0, 120, 600) * (1 + 0.3 * np.cos(2 * np.pi * np.arange(int(3 * RATE)) / RATE / 1.5))
    yield 'village/hatching_loop', warm


def rewards():
    yield 'events/Rewards/Reveal', mix((0, whoosh(0.5, 400, 2600, 0.8), 0.5), (0.32, chord(bell, [5, 7, 8], 5), 0.8), (0.4, sparkle(8, 0.7, seed=11), 0.6))
    yield 'events/Rewards/Dismiss', mix((0, whoosh(0.25, 1800, 600, 0.3), 0.6), (0.03, run(marimba, [5, 3], 0.05), 0.5))
    for stars in range(1, 6):
        steps = [0, 2, 3, 5, 7, 8, 10][:stars + 2]
        yield f'events/Rewards/DragonCard_{stars}Star', mix((0, run(harp, steps, 0.08), 0.8), (0.08 * len(steps), chord(bell, [5, 7, 8, 10][:1 + stars // 2 + 1], 5, 0.03), 0.6), (0.08 * len(steps), sparkle(3 * stars, 0.25 * stars + 0.2, seed=20 + stars), 0.6))
    yield 'events/Miscellaneous/Popup_LevelUpPlayer', mix((0, run(harp, [0, 2, 3, 5, 7, 8], 0.08)), (0.5, chord(flute, [5, 7, 8], 4, 0), 0.4), (0.5, chord(bell, [5, 8, 10], 5), 0.6))
    yield 'events/Miscellaneous/Reward_LevelUpPlayer', mix((0, run(bell, [3, 5, 7], 0.08), 0.8), (0.16, sparkle(8, 0.6, seed=13), 0.7))
    yield 'events/Miscellaneous/Popup_LevelUpDragon', mix((0, run(harp, [0, 3, 5, 7], 0.08)), (0.3, chirp([(420, 640), (500, 800)], 0.16), 0.3), (0.34, chord(bell, [5, 8], 5), 0.6))
    yield 'events/Miscellaneous/Rankup_Ability', mix((0, run(harp, [2, 4, 5, 7, 9], 0.07)), (0.35, chord(bell, [7, 9], 5), 0.7))
    yield 'rewards/new_star', mix((0, bell(step(7, 5)), 0.9), (0.05, sparkle(6, 0.4, seed=14), 0.8))
    yield 'events/BookOfDragons/Collect_Runes', mix(*[(i * 0.05, bell(step(4 + i, 5)), 0.45) for i in range(6)], (0.3, sparkle(6, 0.5, seed=15), 0.7))
    yield 'rewards/claim', mix((0, run(marimba, [3, 5], 0.06)), (0.1, sparkle(5, 0.4, seed=16), 0.8))
    yield 'rewards/claim_full', mix((0, run(marimba, [3, 5, 7], 0.06)), (0.15, thud(120, 0.25), 0.6), (0.2, chord(bell, [5, 8], 5), 0.6))
    yield 'rewards/reroll', mix(*[(i * 0.05, marimba(step([0, 3, 1, 4, 2, 5][i], 5)), 0.5) for i in range(6)])
    yield 'rewards/key', mix((0, tick(4200), 0.5), (0.05, bell(step(8, 5)), 0.8), (0.13, bell(step(10, 5)), 0.6))
    yield 'rewards/chest_ready', mix((0, thud(140, 0.22), 0.6), (0.1, run(harp, [0, 3, 5], 0.07)), (0.3, sparkle(7, 0.5, seed=17), 0.8))
    yield 'events/Vip/Subscribed', mix((0, run(harp, [0, 2, 3, 5, 7, 8, 10], 0.07)), (0.55, chord(flute, [5, 7, 10], 4, 0), 0.4), (0.55, sparkle(14, 1.0, seed=18), 0.7))


def together():
    yield 'events/Guild/Guild_Created', mix((0, drum(78), 0.9), (0.2, drum(78), 0.7), (0.4, chord(flute, [0, 2, 3], 4, 0), 0.5), (0.4, run(harp, [5, 7, 8], 0.08)))
    yield 'social/guild_unlocked', mix((0, tick(1500), 0.7), (0.1, run(harp, [0, 2, 5], 0.08)), (0.3, chord(bell, [5, 7], 5), 0.5))
    yield 'social/arena_unlocked', mix((0, drum(74), 0.9), (0.25, drum(74), 0.8), (0.5, run(harp, [0, 3, 5, 8], 0.07)), (0.7, chord(bell, [5, 8], 5), 0.5))
    yield 'social/streak_up', mix((0, run(marimba, [0, 2, 4, 5], 0.06)), (0.2, bell(step(7, 5)), 0.5))
    yield 'social/streak_down', run(marimba, [5, 3, 1], 0.1)
    yield 'social/trophy_step', mix((0, run(marimba, [2, 5], 0.07)), (0.1, chord(bell, [5, 7, 9], 5), 0.5))
    yield 'social/boss_defeated', mix((0, thud(56, 0.9, 0.6)), (0.35, run(harp, [0, 2, 3, 5, 7], 0.08)), (0.75, chord(flute, [5, 7, 8], 4, 0), 0.5))
    yield 'social/boss_escaped', mix((0, whoosh(0.9, 300, 1800, 0.35)), (0.35, flute(note('A4'), 0.25), 0.5), (0.62, flute(note('E4'), 0.6), 0.5))


def dragons():
    """Each species has one of the voices. Its young squeak, and what has grown old rumbles."""
    for voice_name, throat in VOICES.items():
        yield f'dragon/roar/{voice_name}', growl(1.1, 130, 230, (0.1, 1, 0.8, 0.1), 1.3, throat)
        yield f'dragon/basic/{voice_name}', mix((0, growl(0.34, 190, 290, rough=0.6, throat=throat), 0.8), (0.05, whoosh(0.4, 500, 3000, 0.3), 0.6))
        yield f'dragon/special/{voice_name}', mix((0, growl(0.6, 150, 280, (0.1, 1, 0.4), 1.1, throat), 0.8), (0.16, fire(1.2), 0.8))
        for size, form in ((0.72, '_small'), (1, ''), (1.5, '_large')):
            sized, name = throat.grown(size), voice_name + form
            yield f'dragon/idle/{name}', growl(0.7, 165, 190, (0.0, 0.15, 0.0), 0.3, sized)
            yield f'dragon/idle_break/{name}', chirp([(300, 380), (360, 300)], 0.2, 0.2, throat=sized)
            yield f'dragon/care_in/{name}', chirp([(320, 520), (420, 640)], 0.18, throat=sized)
            yield f'dragon/care_out/{name}', chirp([(460, 330)], 0.2, 0.32, throat=sized)
            yield f'dragon/petting_intro/{name}', chirp([(300, 420)], 0.2, 0.26, throat=sized)
            yield f'dragon/petting_loop/{name}', purr(2.0, sized)
            yield f'dragon/petting_outro/{name}', growl(0.6, 210, 250, (0.1, 0.3, 0.0), 0.2, sized)
            yield f'dragon/tap_react/{name}', chirp([(480, 720)], 0.2, 0.14, throat=sized)
            yield f'dragon/training/{name}', mix((0, chirp([(380, 560), (440, 640), (520, 820)], 0.14, throat=sized), 0.8), (0.2, sparkle(6, 0.5, seed=19), 0.5))


LOOPS = ('village/breeding_loop', 'village/hatching_loop', 'dragon/petting_loop/')
DRY = ('ui/click', 'ui/tick', 'battle/swipe')


def all_effects():
    for group in (battle, abilities, exploration, interface, village, rewards, together, dragons):
        reseed(group.__name__)
        for name, sound in group():
            if name.startswith(LOOPS):
                yield name, sound, True
            else:
                yield name, finish(sound if name.startswith(DRY) else room(sound, 0.7, 0.16)), False
