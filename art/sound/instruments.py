"""Instruments made of sine waves and a little noise. Each gives one note as a mono signal."""
from functools import lru_cache

import numpy as np

from studio import RATE, band, seconds


def pitch(midi):
    return 440.0 * 2 ** ((midi - 69) / 12)


def _partials(frequency, t, strengths, decays, stretch=0.0, bend=None):
    """Sum of partials, each with its own decay; `bend` is a factor on the frequency over time."""
    phase = 2 * np.pi * np.cumsum(bend if bend is not None else np.ones_like(t)) / RATE
    sound = np.zeros_like(t)
    for k, (strength, decay) in enumerate(zip(strengths, decays), 1):
        ratio = k * np.sqrt(1 + stretch * k * k)
        if frequency * ratio > 15000:
            break
        sound += strength * np.exp(-t * decay) * np.sin(phase * frequency * ratio)
    return sound


def _attack(sound, time):
    count = round(time * RATE)
    sound[:count] *= np.sin(np.linspace(0, np.pi / 2, count)) ** 2
    return sound


def _release(sound, time=0.06):
    count = round(time * RATE)
    sound[-count:] *= np.linspace(1, 0, count)
    return sound


def _noise(length, seed):
    return np.random.default_rng(seed).standard_normal(length)


@lru_cache(maxsize=None)
def zither(midi, force=0.7, sing=False):
    """A plucked silk string, brighter when plucked harder; it may sing with a slow waver after the pluck."""
    frequency = pitch(midi)
    t = seconds(min(4.5, 3.0 * (330 / frequency) ** 0.35))
    k = np.arange(1, 25)
    strengths = np.abs(np.sin(k * np.pi * 0.17)) / k ** (1.95 - 0.75 * force)
    decays = 1.3 * (frequency / 330) ** 0.45 * (1 + 0.42 * (k - 1) ** 1.1)
    bend = 1 + 0.0022 * np.exp(-t * 30)
    if sing:
        bend = bend + 0.0042 * np.sin(2 * np.pi * 5.1 * t) * np.clip((t - 0.25) * 2.5, 0, 1) * np.exp(-t * 0.8)
    sound = _partials(frequency, t, strengths, decays, 0.00006, bend)
    nail = band(_noise(len(t), midi), 1200, 5000) * np.exp(-t * 260) * 0.10 * force
    return _release(_attack(sound + nail, 0.0015), 0.3)


@lru_cache(maxsize=None)
def lute(midi, force=0.7):
    """Short, round and woody."""
    frequency = pitch(midi)
    t = seconds(1.5)
    k = np.arange(1, 19)
    strengths = np.abs(np.sin(k * np.pi * 0.27)) / k ** (1.9 - 0.5 * force)
    sound = _partials(frequency, t, strengths, 3.2 * (1 + 0.5 * (k - 1)), 0.0001)
    knock = band(_noise(len(t), midi + 1), 300, 1400) * np.exp(-t * 130) * 0.16 * force
    return _release(_attack(sound + knock, 0.002), 0.2)


@lru_cache(maxsize=None)
def piano(midi, force=0.6):
    """Felt on the hammers: soft, two strings a little apart."""
    frequency = pitch(midi)
    t = seconds(5.0)
    k = np.arange(1, 15)
    strengths = 1 / k ** (2.3 - 0.7 * force)
    decays = 0.75 * (frequency / 260) ** 0.5 * (1 + 0.38 * (k - 1))
    sound = _partials(frequency * 0.9997, t, strengths, decays, 0.0003) + _partials(frequency * 1.0004, t, strengths, decays * 1.5, 0.0003)
    felt = band(_noise(len(t), midi + 2), 120, 700) * np.exp(-t * 70) * 0.12
    return _release(_attack(sound * 0.5 + felt, 0.004), 0.5)


@lru_cache(maxsize=None)
def flute(midi, length, force=0.6):
    """A bamboo flute: breath first, the waver comes late."""
    frequency = pitch(midi)
    t = seconds(length + 0.22)
    waver = np.clip((t - 0.35) * 1.6, 0, 1) * np.sin(2 * np.pi * 4.7 * t)
    bend = 1 + 0.0035 * waver - 0.012 * np.exp(-t * 28)
    sound = _partials(frequency, t, [1, 0.30 * force + 0.08, 0.16 * force, 0.05, 0.02], [0] * 5, 0, bend)
    breath = band(_noise(len(t), midi + 3), frequency * 0.9, frequency * 2.6) * (0.035 + 0.10 * np.exp(-t * 18))
    swell = (0.82 + 0.18 * np.sin(np.pi * np.clip(t / length, 0, 1))) * (1 + 0.10 * waver)
    return _release(_attack((sound + breath) * swell, 0.07), 0.2)


@lru_cache(maxsize=None)
def pad(midi, length):
    """Bowed strings far away."""
    t = seconds(length + 1.6)
    sound = np.zeros_like(t)
    for i, detune in enumerate((-0.0022, 0.0004, 0.0025)):
        drift = 1 + detune + 0.0008 * np.sin(2 * np.pi * (0.17 + 0.05 * i) * t + i)
        sound += _partials(pitch(midi), t, [1, 0.42, 0.20, 0.10, 0.05, 0.03], [0] * 6, 0, drift)
    return _release(_attack(sound / 3, 1.2), 1.6)


@lru_cache(maxsize=None)
def bell(midi, force=0.6, length=2.6):
    """A small bronze bell, its upper tones gone at once."""
    t = seconds(length)
    sound = np.zeros_like(t)
    for ratio, strength, decay in ((1, 1, 1.7), (2.0, 0.42, 2.6), (2.76, 0.30 * force, 5), (5.4, 0.16 * force, 9)):
        if pitch(midi) * ratio < 14000:
            sound += strength * np.exp(-t * decay) * np.sin(2 * np.pi * pitch(midi) * ratio * t)
    return _release(_attack(sound, 0.003), 0.4)


@lru_cache(maxsize=None)
def woodblock(midi, force=0.6):
    t = seconds(0.25)
    tone = np.sin(2 * np.pi * pitch(midi) * t) * np.exp(-t * 42) + 0.5 * np.sin(2 * np.pi * pitch(midi) * 2.37 * t) * np.exp(-t * 75)
    return _release(_attack(tone + band(_noise(len(t), midi), 500, 3000) * np.exp(-t * 300) * 0.3 * force, 0.001), 0.05)
