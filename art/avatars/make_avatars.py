#!/usr/bin/python3
"""Draw the avatars: make_avatars.py [OUTDIR]

Every avatar is a zip of frames, one a mood, in the order in which they are shown. With a second argument a
contact sheet of all of them is written there. Needs python3-cairo and python3-pil.
"""
import io
import sys
import zipfile
from pathlib import Path

from PIL import Image

sys.path.insert(0, str(Path(__file__).resolve().parent.parent))
from animals import ANIMALS
from brush import ASSETS, mix, picture
from face import MOODS, TILT
from people import PEOPLE, person
from soft_brush import SoftBrush

SIZE = 256
FOLDER = ASSETS / "avatars"


def jacket(b, colour):
    b.blob([(50, 76), (68, 79), (84, 88), (90, 110), (10, 110), (16, 88), (32, 79)], colour)
    b.polys([(50, 91), (38, 80), (33, 86), (43, 95)], mix(colour, "#ffffff", 0.55), 2)
    b.oval(50, 96, 1.5, 1.5, mix(colour, "#ffffff", 0.75))


def draw(number, mood):
    b = SoftBrush(SIZE)
    *who, cloth, behind = ANIMALS.get(number) or PEOPLE[number]
    b.oval(50, 50, 49, 49, behind)
    with b.within_oval(50, 50, 48.9, 48.9):
        b.oval(50, 44, 38, 38, "#ffffff", alpha=0.28)
        if number in ANIMALS:
            jacket(b, cloth)
            with b.tilted(TILT[mood]):
                who[0](b, mood)
        else:
            skin, hair, back, front, extras = who
            with b.tilted(TILT[mood]):
                person(b, mood, skin, hair, back, front, extras)
            jacket(b, cloth)
    b.ring(50, 50, 48, mix(behind, "#6a4a5a", 0.45), 1.8)
    return picture(b.surface)


def write_avatar(number, frames, folder):
    with zipfile.ZipFile(folder / f"avatar_{number}.zip", "w", zipfile.ZIP_STORED) as pack:
        for position, frame in enumerate(frames):
            data = io.BytesIO()
            frame.save(data, "PNG", optimize=True)
            pack.writestr(zipfile.ZipInfo(f"{position:02}.png", (2020, 1, 1, 0, 0, 0)), data.getvalue())


def main(folder, sheet=None):
    folder.mkdir(parents=True, exist_ok=True)
    numbers = sorted([*ANIMALS, *PEOPLE])
    contact = Image.new("RGBA", (8 * 200, (len(numbers) + 7) // 8 * 200), "#2d4a45")
    for place, number in enumerate(numbers):
        frames = [draw(number, mood) for mood in MOODS]
        write_avatar(number, frames, folder)
        if sheet:
            small = frames[place % len(frames) if sheet.stem == "moods" else 0].resize((190, 190), Image.LANCZOS)
            contact.alpha_composite(small, (place % 8 * 200 + 5, place // 8 * 200 + 5))
    if sheet:
        contact.save(sheet)


if __name__ == "__main__":
    main(Path(sys.argv[1]) if len(sys.argv) > 1 else FOLDER, Path(sys.argv[2]) if len(sys.argv) > 2 else None)
