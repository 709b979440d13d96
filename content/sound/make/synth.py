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
def marimba(f, length=0.3):
    t = seconds(1.1)
    return np.sin(2 * np.pi * f * t) * ramp(t, 0.004, 0.9) + 0.22 * np.sin(2 * np.pi * f * 3.93 * t) * ramp(t, 0.002, 0.16) \
        + 0.05 * np.sin(2 * np.pi * f * 9.2 * t) * ramp(t, 0.002, 0.05)


def bell(f, length=0.3):
    t = seconds(2.2)
    parts = ((1, 1, 2.1), (2.0, 0.35, 1.4), (3.01, 0.2, 0.8), (4.2, 0.09, 0.4), (5.4, 0.05, 0.25))
    return sum(a * np.sin(2 * np.pi * f * k * t) * ramp(t, 0.004, d) for k, a, d in parts if f * k < 15000)


def harp(f, length=0.3):
    t = seconds(1.8)
    parts = ((n, 1 / n ** 1.7, 1.7 / (1 + 0.35 * n)) for n in range(1, 9) if f * n < 12000)
    return sum(a * np.sin(2 * np.pi * f * n * t + n) * ramp(t, 0.005, d) for n, a, d in parts)


def lute(f, length=0.3):
    t = seconds(1.2)
    parts = ((n, np.sin(n * 0.9) / n ** 1.25, 1.1 / (1 + 0.3 * n)) for n in range(1, 11) if f * n < 9000)
    return 1.1 * sum(a * np.sin(2 * np.pi * f * n * (1 + 0.0002 * n * n) * t) * ramp(t, 0.004, d) for n, a, d in parts)


def flute(f, length=0.5):
    t = seconds(length + 0.25)
    sway = 1 + 0.004 * np.sin(2 * np.pi * 5.1 * t) * np.clip(t / 0.4 - 0.4, 0, 1)
    p = phase(f * sway * np.ones_like(t))
    tone = np.sin(p) + 0.22 * np.sin(2 * p) + 0.08 * np.sin(3 * p)
    breath = shaped_noise(length + 0.25, f * 1.5, f * 4)[:len(t)] * 0.05
    return 0.8 * (tone + breath) * hold(t, length, 0.07, 0.2)


def pad(f, length=2.0):
    """Soft strings: many slightly different voices."""
    t = seconds(length + 0.9)
    voices = 0
    for cents, shift in ((-7, 0.3), (0, 1.7), (6, 2.9)):
        p = 2 * np.pi * f * 2 ** (cents / 1200) * t + shift
        voices = voices + sum(np.sin(p * n + shift * n) / n ** 2.1 for n in range(1, 6))
    return 0.4 * voices * hold(t, length, 0.5, 0.9)


def bass(f, length=0.4):
    t = seconds(length + 0.4)
    p = 2 * np.pi * f * t
    return (np.sin(p) + 0.35 * np.sin(2 * p) * np.exp(-t * 6) + 0.12 * np.sin(3 * p) * np.exp(-t * 9)) * ramp(t, 0.012, 1.3) * hold(t, length, 0.001, 0.4)


def drum(f=95, length=0.3):
    t = seconds(0.5)
    return np.sin(phase(glide(t, f * 1.7, f, 0.06))) * ramp(t, 0.004, 0.38) + 0.07 * shaped_noise(0.5, 300, 1800) * ramp(t, 0.002, 0.05)


def tick(f=5000, length=0.1):
    t = seconds(0.12)
    return 0.5 * shaped_noise(0.12, f * 0.8, f * 1.8) * ramp(t, 0.004, 0.09)


def voice(pitch, opening, t, rough=0.0):
    """An animal's voice. pitch in hertz and opening of the mouth from 0 to 1 are arrays over time."""
    wobble = 1 + rough * 0.05 * np.interp(t, np.arange(0, t[-1] + 0.1, 0.012), rng.standard_normal(int((t[-1] + 0.1) / 0.012) + 1))
    p = phase(pitch * wobble)
    first, second = 350 + 650 * opening, 1100 + 900 * opening
    sound = np.zeros_like(t)
    for n in range(1, 28):
        f = pitch * n
        loudness = np.exp(-((f - first) / 260) ** 2) + 0.4 * np.exp(-((f - second) / 380) ** 2) + 0.35 / n ** 1.6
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
    echo = rng.standard_normal(tail) * np.exp(-t * 6.9 / size) * np.clip(t / 0.012, 0, 1)
    echo = np.convolve(echo, np.ones(6) / 6, 'same')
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


def level(channels, wanted, highest=0.82):
    """Brings sounds to one loudness; where peaks would grow too high, they stay a little quieter.
    Knocks and cracks are nearly all peak and would stay far too quiet, so their peaks are rounded off."""
    gain = 10 ** ((wanted - loudness(channels)) / 20)
    room = highest / max(np.max(np.abs(sound)) for sound in channels)
    if gain > room * 1.18:
        return level([np.tanh(sound * room / highest) for sound in channels], wanted, highest)
    return [sound * min(gain, room) for sound in channels]


def finish(sound, fade=0.03):
    """Cuts silence at the end and fades the rest out, so that nothing clicks."""
    loud = np.nonzero(np.abs(sound) > np.max(np.abs(sound)) / 700)[0]
    sound = sound[:loud[-1] + 1].copy()
    n = min(len(sound) // 3, int(fade * RATE))
    sound[-n:] *= np.linspace(1, 0, n) ** 1.5
    sound[:32] *= np.linspace(0, 1, 32)
    return sound
