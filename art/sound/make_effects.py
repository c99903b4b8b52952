#!/usr/bin/python3
"""Make the sounds of the table: make_effects.py [OUTDIR]. Needs python3-scipy and ffmpeg."""
import sys
from pathlib import Path

import numpy as np

from instruments import bell, lute, woodblock, zither
from studio import Tape, band, room, save, seconds

FOLDER = Path(__file__).resolve().parents[2] / "OrvikCode" / "sound"
LOUDNESS = -19


def flick(seed, force=0.6):
    """A card slides off the pack and lands: a short hiss that swells, then a soft slap."""
    rng = np.random.default_rng(seed)
    t = seconds(0.16)
    slide = band(rng.standard_normal(len(t)), 1100, 3800, 3) * np.exp(-((t - 0.030) / 0.018) ** 2)
    after = np.clip(t - 0.052, 0, None)
    landed = t > 0.052
    slap = band(rng.standard_normal(len(t)) * landed * np.exp(-after * 130), 300, 2200, 3)
    thump = np.sin(2 * np.pi * (150 + rng.uniform(-12, 12)) * after) * np.exp(-after * 60) * landed
    return (0.4 * slide + 1.3 * force * slap + 0.55 * force * thump) * np.minimum(1, (0.16 - t) / 0.02)


def notes(tape, instrument, start, gap, pitches, gain=0.6, force=0.6, wet=0.35):
    for i, pitch in enumerate(pitches):
        tape.add(instrument(pitch, force), start + i * gap, gain, (i / max(1, len(pitches) - 1) - 0.5) * 0.4, wet)


def deal():
    """One card every fifth of a second, round and round."""
    tape = Tape(1.6, loop=True)
    for i in range(8):
        tape.add(flick(20 + i, 0.45 + 0.05 * (i % 3)), 0.02 + i * 0.2, 0.8, (-0.3, 0.2, 0.3, -0.1)[i % 4], 0.12)
    return tape


def play_card():
    tape = Tape(0.5, loop=False)
    tape.add(flick(3, 1.0), 0, 1.0, 0, 0.15)
    return tape


def call():
    tape = Tape(1.5, loop=False)
    notes(tape, zither, 0, 0.12, (69, 74, 78), 0.6)
    tape.add(bell(86, 0.4), 0.24, 0.16, 0.2, 0.5)
    return tape


def anti_call():
    tape = Tape(1.6, loop=False)
    tape.add(woodblock(72), 0, 0.5, -0.2)
    tape.add(woodblock(76), 0.11, 0.5, 0.2)
    notes(tape, zither, 0.22, 0.10, (81, 76, 78, 83), 0.6, 0.7)
    return tape


def tractor():
    """Wheels that roll up and a pair of strings on top."""
    tape = Tape(1.4, loop=False)
    for i in range(6):
        tape.add(woodblock(60 + 2 * (i % 2), 0.5), i * 0.085, 0.30 + 0.03 * i, -0.5 + 0.2 * i, 0.2)
    for start, pair in ((0, (62, 69)), (0.17, (66, 74)), (0.34, (69, 78)), (0.51, (74, 81))):
        notes(tape, lute, start, 0.0, pair, 0.36)
    return tape


def flush():
    """A hand of cards thrown down, and a run over all the strings."""
    tape = Tape(1.8, loop=False)
    for i in range(5):
        tape.add(flick(40 + i, 0.8), i * 0.055, 0.55, -0.4 + 0.2 * i, 0.15)
    notes(tape, zither, 0.08, 0.045, (62, 64, 66, 69, 71, 74, 76, 78, 81, 83, 86), 0.34, 0.6)
    return tape


def won():
    tape = Tape(3.0, loop=False)
    notes(tape, zither, 0, 0.15, (62, 66, 69, 74), 0.5, 0.7)
    notes(tape, zither, 0.68, 0.15, (76, 78), 0.5, 0.7)
    for pitch in (62, 69, 74, 78, 81):
        tape.add(zither(pitch, 0.7, True), 1.0 + (pitch - 62) * 0.003, 0.32, 0, 0.4)
    notes(tape, bell, 1.0, 0.09, (86, 90, 93), 0.14, 0.4, 0.6)
    return tape


def lost():
    tape = Tape(2.8, loop=False)
    notes(tape, zither, 0, 0.26, (74, 71, 69), 0.5, 0.4)
    notes(tape, zither, 0.84, 0.3, (66, 64), 0.5, 0.4)
    for pitch in (47, 59, 62):
        tape.add(zither(pitch, 0.3, True), 1.44, 0.34, 0, 0.5)
    return tape


def level_up():
    tape = Tape(2.8, loop=False)
    notes(tape, bell, 0, 0.085, (74, 78, 81, 86, 90, 93), 0.26, 0.5, 0.5)
    notes(tape, zither, 0, 0.085, (62, 66, 69, 74, 78, 81), 0.34, 0.6)
    for pitch in (74, 81, 86):
        tape.add(bell(pitch, 0.4), 0.62, 0.24, 0, 0.5)
    return tape


EFFECTS = (deal, call, anti_call, play_card, tractor, flush, won, lost, level_up)

if __name__ == "__main__":
    out = Path(sys.argv[1]) if len(sys.argv) > 1 else FOLDER
    for effect in EFFECTS:
        save(effect().mixed(room(1.1)), out / f"{effect.__name__}.ogg", LOUDNESS, short=True, quality=4)
