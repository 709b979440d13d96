"""Instruments, rooms and levels. A sound is a numpy array of samples at RATE; a piece of music is two of them, left and right."""
import numpy as np

RATE = 44100
rng = np.random.default_rng(7)


def reseed(name):
    """Makes the chance in a sound depend on its name alone, so that it stays the same when others change."""
    rng.bit_generator.state = np.random.default_rng(list(name.encode())).bit_generator.state


def seconds(length):
    return np.arange(int(length * RATE)) / RATE


def note(name):
    """Frequency of a note such as "A4" or "F#3"."""
    step = {'C': 0, 'D': 2, 'E': 4, 'F': 5, 'G': 7, 'A': 9, 'B': 11}[name[0]] + name.count('#') - name[1:].count('b')
    return 440 * 2 ** ((step - 9) / 12 + int(name[-1]) - 4)


def ramp(t, attack, decay):
    """Rises softly, then dies away to a thousandth in `decay` seconds."""
    return (1 - np.exp(-t * 5 / attack)) * np.exp(-t * 6.9 / decay)


def hold(t, length, attack, release):
    """Stays up for `length` seconds, with soft ends."""
    return np.clip(t / attack, 0, 1) ** 0.7 * np.clip((length + release - t) / release, 0, 1) ** 1.5


def glide(t, start, end, length, bend=1.0):
    """A pitch that moves from one frequency to another."""
    return start * (end / start) ** (np.clip(t / length, 0, 1) ** bend)


def phase(frequency):
    return 2 * np.pi * np.cumsum(frequency) / RATE


def shaped_noise(length, low, high):
    """Noise of one band with soft shoulders, of even loudness."""
    n = int(length * RATE)
    spectrum = np.fft.rfft(rng.standard_normal(n))
    f = np.fft.rfftfreq(n, 1 / RATE) + 1e-9
    spectrum *= 1 / (1 + (low / f) ** 4) / (1 + (f / high) ** 4)
    sound = np.fft.irfft(spectrum, n)
    return sound / (np.std(sound) * 3 + 1e-9)


# ---------------------------------------------------------------- instruments: frequency, length of the note -> sound
def struck(f, length, parts):
    """A string, bar or bell: each part is how many times higher it sounds than the note, its strength, and the seconds in which it dies away."""
    t = seconds(length)
    return sum(a * np.sin(2 * np.pi * f * k * t + 3 * k) * ramp(t, 0.003, decay) for k, a, decay in parts if f * k < 16000)


def touch(low, high, length, volume):
    """The noise of a finger, a mallet or a pick. Without it, notes sound as if they came from next door."""
    return volume * shaped_noise(length, low, high) * ramp(seconds(length), 0.0015, length)


def marimba(f, length=0.3):
    return mix((0, struck(f, 1.1, ((1, 1, 0.9), (3.93, 0.26, 0.2), (9.2, 0.11, 0.09), (15.5, 0.05, 0.05)))), (0, touch(2500, 9000, 0.03, 0.16)))


def bell(f, length=0.3):
    return struck(f, 2.2, ((1, 1, 2.1), (2.0, 0.36, 1.4), (3.01, 0.24, 0.9), (4.2, 0.14, 0.6), (5.4, 0.1, 0.4), (8.1, 0.06, 0.25)))


def harp(f, length=0.3):
    return mix((0, struck(f, 1.8, [(n, 1 / n ** 1.4, 1.7 / (1 + 0.26 * n)) for n in range(1, 15)])), (0, touch(3000, 9000, 0.02, 0.1)))


def lute(f, length=0.3):
    return 1.1 * mix((0, struck(f, 1.2, [(n * (1 + 0.0002 * n * n), np.sin(n * 0.9) / n ** 1.05, 1.1 / (1 + 0.22 * n)) for n in range(1, 18)])), (0, touch(2500, 9000, 0.025, 0.16)))


def flute(f, length=0.5):
    t = seconds(length + 0.25)
    sway = 1 + 0.004 * np.sin(2 * np.pi * 5.1 * t) * np.clip(t / 0.4 - 0.4, 0, 1)
    p = phase(f * sway * np.ones_like(t))
    tone = sum(a * np.sin(n * p) for n, a in ((1, 1), (2, 0.28), (3, 0.13), (4, 0.05), (5, 0.03)))
    breath = shaped_noise(length + 0.25, f * 2, 9000)[:len(t)] * (0.05 + 0.12 * np.exp(-t / 0.04))
    return 0.8 * (tone + breath) * hold(t, length, 0.06, 0.2)


def reed(f, length=0.5):
    """A warm wooden pipe with a reed: mostly the odd overtones."""
    t = seconds(length + 0.2)
    sway = 1 + 0.003 * np.sin(2 * np.pi * 4.7 * t + 1) * np.clip(t / 0.5 - 0.4, 0, 1)
    p = phase(f * sway * np.ones_like(t))
    opening = 0.6 + 0.4 * np.clip(t / 0.12, 0, 1)
    tone = sum(a * np.sin(n * p) * opening ** n for n, a in ((1, 1), (2, 0.1), (3, 0.42), (4, 0.08), (5, 0.24), (7, 0.12), (9, 0.06), (11, 0.04)) if n * f < 14000)
    return 0.7 * tone * hold(t, length, 0.05, 0.17)


def bowed(f, length, attack, release, bite=0.0):
    """A few strings or horns that are never quite in tune with each other. Their bite is how bright the beginning of a note is."""
    t = seconds(length + release)
    sound = 0
    for cents, shift in ((-7, 0.3), (0, 1.7), (6, 2.9)):
        p = 2 * np.pi * f * 2 ** (cents / 1200) * t + shift + 0.02 * np.sin(2 * np.pi * 5.3 * t + shift)
        sound = sound + sum(np.sin(p * n + shift * n) / n ** 1.65 * (1 + bite * np.exp(-t / 0.12)) ** (n - 1) for n in range(1, 13) if f * n < 13000)
    return 0.33 * sound * hold(t, length, attack, release)


def pad(f, length=2.0):
    """Soft strings that take their time."""
    return bowed(f, length, 0.45, 0.9)


def fiddle(f, length=0.5):
    return bowed(f, length, 0.07, 0.22)


def horn(f, length=0.5):
    return bowed(f, length, 0.05, 0.25, 0.12)


def bass(f, length=0.4):
    """Its overtones are what small speakers play of it."""
    t = seconds(length + 0.4)
    parts = ((1, 0.8, 1.6), (2, 0.6, 1.0), (3, 0.3, 0.7), (4, 0.16, 0.5), (5, 0.1, 0.35), (7, 0.05, 0.2))
    return mix((0, sum(a * np.sin(2 * np.pi * f * n * t) * ramp(t, 0.008, d) for n, a, d in parts) * hold(t, length, 0.001, 0.3)), (0, touch(900, 3500, 0.03, 0.06)))


def drum(f=95, length=0.3):
    t = seconds(0.5)
    return np.sin(phase(glide(t, f * 1.7, f, 0.06))) * ramp(t, 0.004, 0.38) + 0.12 * shaped_noise(0.5, 300, 4500) * ramp(t, 0.002, 0.05)


def tick(f=5000, length=0.1):
    t = seconds(0.12)
    return 0.5 * shaped_noise(0.12, f * 0.8, f * 2.4) * ramp(t, 0.003, 0.09)


def shaker(f=6500, length=0.1):
    """Grains that swing forward, then stop."""
    t = seconds(0.14)
    return 0.5 * shaped_noise(0.14, f * 0.8, 14000) * np.clip(t / 0.03, 0, 1) ** 2 * np.exp(-np.maximum(0, t - 0.03) * 45)


def brush(f=2800, length=0.2):
    """A wire brush on a skin."""
    t = seconds(0.3)
    return 0.5 * shaped_noise(0.3, f * 0.5, 11000) * ramp(t, 0.006, 0.26) + 0.3 * np.sin(2 * np.pi * 190 * t) * ramp(t, 0.003, 0.12)


def cymbal(f=6000, length=2.0):
    """Grows out of nothing until the next part begins, and rings on a little."""
    t = seconds(length + 1.2)
    return 0.5 * shaped_noise(length + 1.2, f * 0.6, 14000)[:len(t)] * np.where(t < length, (t / length) ** 3, np.exp(-(t - length) * 5))


def voice(pitch, opening, t, rough=0.0, size=1.0):
    """An animal's voice. pitch in hertz and opening of the mouth from 0 to 1 are arrays over time. A larger head sounds deeper."""
    wobble = 1 + rough * 0.05 * np.interp(t, np.arange(0, t[-1] + 0.1, 0.012), rng.standard_normal(int((t[-1] + 0.1) / 0.012) + 1))
    p = phase(pitch * wobble)
    first, second, third = (350 + 650 * opening) / size, (1100 + 900 * opening) / size, 3400 / size
    sound = np.zeros_like(t)
    for n in range(1, 40):
        f = pitch * n
        loudness = np.exp(-((f - first) / 260) ** 2) + 0.45 * np.exp(-((f - second) / 380) ** 2) + 0.22 * np.exp(-((f - third) / 700) ** 2) + 0.35 / n ** 1.5
        sound += loudness / n ** 0.4 * np.sin(p * n + n * n * 0.4) * (f < 9000)
    return sound


# ---------------------------------------------------------------- putting together
def mix(*parts, length=None):
    """Adds sounds that start at given seconds: (start, sound) or (start, sound, volume)."""
    end = max(int(start * RATE) + len(sound) for start, sound, *_ in parts)
    out = np.zeros(int(length * RATE) if length else end)
    for start, sound, *volume in parts:
        a = int(start * RATE)
        b = min(len(out), a + len(sound))
        out[a:b] += sound[:b - a] * (volume[0] if volume else 1)
    return out


def room(sound, size=0.9, amount=0.2, loops=False):
    """Adds the echo of a soft room. In a loop the echo of the end falls into the beginning."""
    tail = int(size * RATE)
    t = np.arange(tail) / RATE
    air = rng.standard_normal(tail) * np.clip(t / 0.012, 0, 1)
    echo = np.convolve(air, np.ones(6) / 6, 'same') * np.exp(-t * 6.9 / size) + 0.25 * air * np.exp(-t * 20 / size)  # walls swallow the high tones first
    echo /= np.sqrt(np.sum(echo ** 2))
    n = len(sound) if loops else len(sound) + tail
    if loops and tail > n:
        echo = echo[:n]
    wet = np.fft.irfft(np.fft.rfft(sound, n) * np.fft.rfft(echo, n), n)
    return np.concatenate([sound, np.zeros(n - len(sound))]) + amount * wet


# ---------------------------------------------------------------- levels
def loudness(channels):
    """Perceived loudness in decibels: the ear's weighting, over the louder stretches of 0.4 s."""
    power = 0
    for sound in channels:
        f = np.fft.rfftfreq(len(sound), 1 / RATE)
        weight = (f / 38) ** 2 / (1 + (f / 38) ** 2) * 10 ** (4 / 20 * (f / 1500) ** 2 / (1 + (f / 1500) ** 2))
        power = power + np.fft.irfft(np.fft.rfft(sound) * weight, len(sound)) ** 2
    block = int(0.4 * RATE)
    if len(power) < block:
        power = np.concatenate([power, np.zeros(block - len(power))])
    steps = range(0, len(power) - block + 1, block // 4)
    blocks = np.array([np.mean(power[a:a + block]) for a in steps])
    loud = blocks[blocks > np.max(blocks) / 100]
    return -0.691 + 10 * np.log10(np.mean(loud) + 1e-12)


# How loud each octave of a whole piece should be, in decibels, from 31 Hz upwards; the fourth is the measure.
TONE = (-9, -2, -2, 0, 0, -5, -11, -17, -23)


def balance(channels, most=8):
    """Leads the octaves of a piece to those of TONE, so that all pieces sound as if they came from one room."""
    spectra = [np.fft.rfft(sound) for sound in channels]
    f = np.fft.rfftfreq(len(channels[0]), 1 / RATE)
    octave = np.log2(np.maximum(f, 1) / 31.25)
    power = sum(np.abs(s) ** 2 for s in spectra)
    found = np.array([10 * np.log10(np.sum(power[(octave >= n) & (octave < n + 1)]) + 1e-12) for n in range(len(TONE))])
    gain = np.clip(np.array(TONE) - (found - found[3]), -most, most)
    curve = 10 ** (np.interp(octave, np.arange(len(TONE)) + 0.5, gain) / 20)
    return [np.fft.irfft(s * curve, len(sound)) for s, sound in zip(spectra, channels)]


def level(channels, wanted, highest=0.82):
    """Brings sounds to one loudness; where peaks would grow too high, they stay a little quieter.
    Knocks and cracks are nearly all peak and would stay far too quiet, so their peaks are rounded off."""
    gain = 10 ** ((wanted - loudness(channels)) / 20)
    room = highest / max(np.max(np.abs(sound)) for sound in channels)
    if gain > room * 1.18:
        return level([np.tanh(sound * room / highest) for sound in channels], wanted, highest)
    return [sound * min(gain, room) for sound in channels]


def finish(sound, fade=0.08):
    """Cuts off what nobody hears, which would only keep other sounds waiting, and fades the rest out, so that nothing clicks."""
    loud = np.nonzero(np.abs(sound) > np.max(np.abs(sound)) / 100)[0]
    sound = sound[:loud[-1] + 1].copy()
    n = min(len(sound) // 3, int(fade * RATE))
    sound[-n:] *= np.linspace(1, 0, n) ** 1.5
    sound[:32] *= np.linspace(0, 1, 32)
    return np.concatenate([np.zeros(200), sound])  # packing smears a sharp beginning, which needs room before it
