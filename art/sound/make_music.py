#!/usr/bin/python3
"""Play the background music into Ogg files: make_music.py [OUTDIR]

Tunes are written in numbered notation. Bars are parted by "|", beats by blanks; the notes of one beat share it
evenly. 1 to 7 are the steps of the scale, ' is an octave up, a comma one down, - holds the note, 0 is a rest.
Chords stand one a bar, named by the step on which they are built.
Needs python3-scipy and ffmpeg.
"""
import re
import sys
from concurrent.futures import ProcessPoolExecutor
from dataclasses import dataclass, field
from pathlib import Path

import numpy as np

from instruments import bell, flute, lute, pad, piano, woodblock, zither
from studio import Tape, room, save

FOLDER = Path(__file__).resolve().parents[2] / "OrvikCode" / "bgmusic"
LOUDNESS = -23
MAJOR = (0, 2, 4, 5, 7, 9, 11)
PENTATONIC = (0, 2, 4, 7, 9)

# Root, the two steps above it and the one on top: open chords that leave room for a five-tone tune.
CHORDS = {1: (1, 3, 5, 8), 2: (2, 5, 6, 9), 3: (3, 5, 8, 10), 4: (4, 6, 8, 12), 5: (5, 7, 9, 12), 6: (6, 8, 10, 13)}


@dataclass
class Section:
    chords: str
    tune: str = ""
    lead: str = "zither"
    backing: str = "ripple"
    force: float = 0.6
    graces: bool = False
    echo: bool = False
    strings: float = 1.0


@dataclass
class Piece:
    name: str
    key: int
    tempo: float
    beats: int
    sections: list = field(default_factory=list)


def step(key, degree):
    octave, place = divmod(degree - 1, 7)
    return key + 12 * octave + MAJOR[place]


def read_tune(tune, key):
    """The notes as (beat, length in beats, pitch)."""
    notes = []
    for beat, written in enumerate(tune.replace("|", " ").split()):
        slots = re.findall(r"[0-7]['),]*|-", written)
        for place, slot in enumerate(slots):
            share = 1 / len(slots)
            if slot == "-":
                if notes:
                    notes[-1][1] += share
            elif slot[0] == "0":
                notes.append([beat + place * share, share, None])
            else:
                octave = slot.count("'") - slot.count(",")
                notes.append([beat + place * share, share, step(key, int(slot[0])) + 12 * octave])
    return [tuple(note) for note in notes if note[2] is not None]


class Band:
    def __init__(self, piece):
        self.piece = piece
        self.beat = 60 / piece.tempo
        bars = sum(len(section.chords.split()) for section in piece.sections)
        self.tape = Tape(bars * piece.beats * self.beat, loop=True)
        self.rng = np.random.default_rng(piece.key * 1000 + int(piece.tempo))

    def hit(self, sound, beat, gain, pan=0.0, wet=0.3):
        """Nobody plays like a clock."""
        late = max(0.0, self.rng.normal(0.008, 0.006))
        self.tape.add(sound, beat * self.beat + late, gain * self.rng.uniform(0.9, 1.06), pan, wet)

    def lead(self, instrument, beat, length, note, force, gain=1.0):
        force = round(force, 1)
        if instrument == "flute":
            self.hit(flute(note, round(length * self.beat * 0.96, 2), force), beat, 0.30 * gain, 0.12, 0.55)
        elif instrument == "piano":
            self.hit(piano(note, force), beat, 0.60 * gain, 0.08, 0.35)
        elif instrument == "lute":
            self.hit(lute(note, force), beat, 0.72 * gain, 0.14, 0.35)
        elif instrument == "bell":
            self.hit(bell(note, force), beat, 0.26 * gain, -0.2, 0.6)
        else:
            self.hit(zither(note, force, length >= 1.5), beat, 0.62 * gain, 0.14, 0.4)

    def melody(self, section, start):
        notes = read_tune(section.tune, self.piece.key + 12)
        for beat, length, note in notes:
            strong = 0.1 if beat % self.piece.beats == 0 else 0.0
            self.lead(section.lead, start + beat, length, note, section.force + strong)
            if section.graces and length >= 1.5:
                self.lead(section.lead, start + beat - 0.11, 0.2, self.neighbour(note, -1), 0.3, 0.45)
            if section.echo and length >= 2:
                for i in range(3):
                    self.lead("bell", start + beat + 1 + i * 0.5, 0.5, self.neighbour(note, i) + 12, 0.3, 0.5 - 0.1 * i)

    def neighbour(self, note, steps):
        """The note so many steps away on the five-tone scale."""
        scale = [p for p in range(24, 108) if (p - self.piece.key) % 12 in PENTATONIC]
        nearest = min(range(len(scale)), key=lambda i: abs(scale[i] - note))
        return scale[nearest + steps]

    def bar(self, section, chord, beat, fade):
        piece = self.piece
        lower = 12 if chord >= 5 else 0
        root, third, fifth, top = (step(piece.key, degree) - lower for degree in CHORDS[chord])
        length = piece.beats * self.beat
        if section.strings:
            for note, pan in ((root, -0.4), (fifth, 0.4), (third + 12, 0.0)):
                self.tape.add(pad(note, round(length, 3)), beat * self.beat, 0.052 * section.strings * fade, pan, 0.6)
        getattr(self, section.backing)(beat, (root - 12, root, fifth, top, third + 12, fifth + 12), fade)

    def ripple(self, beat, notes, fade):
        """Eighths that climb the chord and come back."""
        low, _, fifth, top, third, high = notes
        climb = (low, fifth, top, third, high, third, top, fifth)[:2 * self.piece.beats]
        for i, note in enumerate(climb):
            self.hit(zither(note, 0.3 if i else 0.4), beat + i / 2, (0.36 if i == 0 else 0.21) * fade, -0.25 + 0.06 * i)

    def sparse(self, beat, notes, fade):
        """A low note and two that answer it."""
        low, _, fifth, top, third, high = notes
        self.hit(zither(low, 0.3), beat, 0.42 * fade, -0.1)
        self.hit(zither(top, 0.3), beat + 1.5, 0.20 * fade, -0.3, 0.5)
        self.hit(zither(third, 0.3), beat + 2, 0.20 * fade, 0.3, 0.5)

    def broken(self, beat, notes, fade):
        """The left hand of a piano."""
        low, _, fifth, top, third, high = notes
        for i, note in enumerate((low, fifth, top, third, fifth + 12, third, top, fifth)):
            if i in (0, 1, 2, 3, 4, 6):
                self.hit(piano(note, 0.3), beat + i / 2, (0.36 if i == 0 else 0.19) * fade, -0.2, 0.35)

    def stroll(self, beat, notes, fade):
        """Bass on one and three, light chords between, a soft tap of wood."""
        low, _, fifth, top, third, high = notes
        self.hit(lute(low, 0.3), beat, 0.50 * fade, -0.1, 0.25)
        self.hit(lute(fifth - 12, 0.3), beat + 2, 0.40 * fade, -0.1, 0.25)
        for off in (1, 3):
            for i, note in enumerate((top, third, high)):
                self.hit(zither(note, 0.3), beat + off + i * 0.03, 0.13 * fade, -0.35 + 0.1 * i)
        for off, gain in ((1.5, 0.045), (3, 0.06), (3.5, 0.035)):
            self.hit(woodblock(79, 0.3), beat + off, gain * fade, 0.4, 0.5)

    def play(self):
        beat, count = 0, len(self.piece.sections)
        for number, section in enumerate(self.piece.sections):
            chords = [int(chord) for chord in section.chords.split()]
            self.melody(section, beat)
            for place, chord in enumerate(chords):
                fade = 1.25 if section.tune else 2.2
                if number == count - 1:
                    fade *= 1 - 0.7 * place / (len(chords) - 1)
                self.bar(section, chord, beat, fade)
                beat += self.piece.beats
        return self.tape.mixed(room())


def tea_house():
    a = "3 - 5 65 | 1' - 65 3 | 6 - 56 1' | 5 - - 0 | 3 - 23 5 | 6, 1 23 1 | 2 - 35 2 | 1 - - 0"
    a2 = "3 - 56 1' | 2' 1' 65 3 | 6 1' 56 1' | 5 - - 0 | 35 32 1 2 | 3 5 6 53 | 2 - 35 2 | 1 - - 0"
    b = "6 - 1' 2' | 3' - 2'1' 6 | 5 - 61' 5 | 3 - - 0 | 6 - 1' 65 | 3 5 6 3 | 2 3 5 65 | 5 - - 0"
    home, away = "1 6 4 5 1 6 5 1", "4 6 1 6 4 3 2 5"
    return Piece("bg_music", 50, 68, 4, [
        Section("1 6 4 5"), Section(home, a, force=0.5), Section(home, a2, force=0.6, graces=True),
        Section(away, b, lead="flute", force=0.5), Section(home, a2, force=0.5, graces=True, echo=True),
        Section("4 1 5 1", "6 - 1' - | 5 - 3 - | 2 - - 3 | 1 - - -", backing="sparse", force=0.4)])


def bamboo_wind():
    a = "5 - 3 | 5 - 6 | 1' - 65 | 3 - - | 2 - 3 | 5 - 32 | 1 - 2 | 3 - 0"
    a2 = "5 - 3 | 5 - 6 | 1' - 65 | 3 - - | 2 - 3 | 5 - 6 | 6, - 2 | 1 - -"
    b = "6 - 1' | 2' - 1' | 6 - 56 | 5 - - | 3 - 5 | 6 - 53 | 2 - 32 | 5, - -"
    ask, close, away = "1 6 4 1 2 5 6 3", "1 6 4 1 2 5 5 1", "4 2 6 1 6 4 2 5"
    return Piece("bamboo_wind", 55, 82, 3, [
        Section("1 6 4 5"), Section(ask, a, "flute", force=0.5), Section(close, a2, "flute", force=0.5),
        Section(away, b, "zither", force=0.6, graces=True), Section(close, a2, "flute", force=0.6, graces=True),
        Section(ask, a, "zither", force=0.5, echo=True), Section(away, b, "flute", force=0.5),
        Section(close, a2, "flute", force=0.4), Section("4 1 5 1", "6 - 5 | 3 - - | 2 - - | 1 - -", "zither", force=0.3)])


def rain_on_the_eaves():
    a = "6, - 1 3 | 2 - 1 6, | 1 - 2 3 | 5 - 3 - | 6 - 5 3 | 2 - 3 5 | 3 - 21 6, | 6, - - 0"
    b = "3' - 2' 1' | 6 - 1' 6 | 5 - 6 3 | 2 - - - | 1 2 3 5 | 6 - 5 6 | 1' - 65 3 | 6 - - 0"
    home = "6 4 1 5 4 2 3 6"
    return Piece("rain_on_the_eaves", 53, 66, 4, [
        Section("6 4 1 5", backing="broken"), Section(home, a, "piano", "broken", 0.5),
        Section(home, b, "piano", "broken", 0.5, echo=True), Section(home, a, "flute", "broken", 0.4),
        Section(home, b, "piano", "broken", 0.6, graces=True),
        Section("4 5 6 6", "6 - 1' - | 5 - 3 - | 6, - - - | - - - -", "piano", "sparse", 0.3)])


def lantern_street():
    a = "5 35 6 5 | 3 23 5 - | 61' 65 35 3 | 2 - 0 0 | 3 23 5 6 | 1' 65 3 - | 23 52 3 2 | 1 - 0 0"
    b = "1' 6 1' 2' | 3'2' 1'6 5 - | 6 56 1' 6 | 5 - 0 0 | 3 35 6 1' | 65 3 5 - | 2 35 32 1 | 5, - 0 0"
    home, away = "1 6 4 5 1 6 5 1", "4 1 4 1 6 1 2 5"
    return Piece("lantern_street", 48, 94, 4, [
        Section("1 6 4 5", backing="stroll"), Section(home, a, "lute", "stroll", 0.5),
        Section(home, a, "zither", "stroll", 0.5, graces=True), Section(away, b, "flute", "stroll", 0.5),
        Section(home, a, "lute", "stroll", 0.6, echo=True), Section(away, b, "zither", "stroll", 0.6),
        Section(home, a, "flute", "stroll", 0.5), Section("4 1 5 1", "6 - 5 - | 3 - 5 - | 2 - 3 2 | 1 - - -", "lute", "sparse", 0.4)])


def river_at_night():
    a = "1 - - 2 | 3 - 5 - | 6 - - 5 | 3 - - - | 2 - - 3 | 5 - 3 2 | 6, - 1 2 | 1 - - -"
    b = "5 - 6 - | 1' - - 6 | 2' - 1' 6 | 5 - - - | 3 - 5 - | 6 - 5 3 | 2 - 3 5 | 2 - - -"
    home, away = "1 6 4 1 2 5 4 1", "6 4 2 1 6 4 2 5"
    return Piece("river_at_night", 52, 58, 4, [
        Section("1 4", backing="sparse", strings=1.6), Section(home, a, "zither", "sparse", 0.6, echo=True, strings=1.8),
        Section(away, b, "flute", "ripple", 0.4, strings=1.5), Section(home, a, "flute", "ripple", 0.4, echo=True, strings=1.5),
        Section("4 1 4 1", "6 - 5 - | 3 - - - | 6, - - 2 | 1 - - -", "zither", "sparse", 0.5, strings=1.4)])


PIECES = (tea_house, bamboo_wind, rain_on_the_eaves, lantern_street, river_at_night)


def record(number, folder):
    piece = PIECES[number]()
    save(Band(piece).play(), folder / f"{piece.name}.ogg", LOUDNESS, short=False, quality=2)


if __name__ == "__main__":
    out = Path(sys.argv[1]) if len(sys.argv) > 1 else FOLDER
    with ProcessPoolExecutor(3) as pool:
        for done in [pool.submit(record, number, out) for number in range(len(PIECES))]:
            done.result()
