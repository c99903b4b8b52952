#!/usr/bin/python3
"""Make the game's fonts from the system's Noto Sans CJK collection: make_fonts.py OUTDIR

Takes the Simplified Chinese face out of each collection and writes it as a font of its own.
A font that is newer than its collection and this script is left alone.
"""
import os
import sys
from pathlib import Path

from fontTools.ttLib import TTCollection, TTFont

SYSTEM_FONTS = Path("/usr/share/fonts")
FACE = "Noto Sans CJK SC"
SCRIPT = Path(__file__).resolve()


def collection(weight):
    name = f"NotoSansCJK-{weight}.ttc"
    found = next(SYSTEM_FONTS.rglob(name), None)
    if found is None:
        sys.exit(f"{name} not found below {SYSTEM_FONTS}: install the package fonts-noto-cjk")
    return found


def face_number(path):
    with TTCollection(str(path), lazy=True) as faces:
        for number, font in enumerate(faces):
            if font["name"].getBestFamilyName() == FACE:
                return number
    sys.exit(f"{path} has no face {FACE}")


def up_to_date(target, source):
    return target.is_file() and target.stat().st_mtime >= max(source.stat().st_mtime, SCRIPT.stat().st_mtime)


def make(weight, folder):
    source, target = collection(weight), folder / f"NotoSansSC-{weight}.ttf"
    if up_to_date(target, source):
        return
    unfinished = target.with_suffix(".part")
    with TTFont(str(source), fontNumber=face_number(source), lazy=True, recalcTimestamp=False) as font:
        font.save(str(unfinished), reorderTables=None)
    os.replace(unfinished, target)


if __name__ == "__main__":
    if len(sys.argv) != 2:
        sys.exit(__doc__)
    out = Path(sys.argv[1])
    out.mkdir(parents=True, exist_ok=True)
    for each in ("Regular", "Bold"):
        make(each, out)
