"""Draws everything in OrvikCode/images."""
import io
import sys
import zipfile
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parent.parent))
import brush as b
import back
import badges
import belts
import emblems
import logos

OUT = b.ASSETS / "images"


def save_animation(surfaces, path):
    """A zip of frames, played by Kivy in the order of their names; its fixed dates keep it the same on every run."""
    with zipfile.ZipFile(path, "w", zipfile.ZIP_STORED) as archive:
        for number, surface in enumerate(surfaces):
            frame = io.BytesIO()
            b.picture(surface).save(frame, "PNG", optimize=True)
            archive.writestr(zipfile.ZipInfo(f"frame_{number:02d}.png"), frame.getvalue())


def level_star():
    surface, ctx = b.canvas(256, 256)
    emblems.gold_star(ctx, 128, 136, 118, 6)
    return surface


def main():
    b.save(b.canvas(64, 64)[0], OUT / "empty.png")
    b.save(back.card_back(), OUT / "cardback.png")
    b.save(level_star(), OUT / "level_star.png")
    b.save(logos.app_icon(256), OUT / "icon_l.png")
    b.save(logos.token(logos.google), OUT / "logo_google.png")
    b.save(logos.token(logos.apple), OUT / "logo_apple.png")
    for level in range(1, 14):
        b.save(belts.belt(level), OUT / f"title_belt_{level}.png")
    save_animation(logos.icon_frames(), OUT / "icon_l.zip")
    save_animation(map(badges.level_up, range(badges.FRAMES)), OUT / "level_up.zip")
    save_animation(map(badges.title_up, range(badges.FRAMES)), OUT / "title_up.zip")


if __name__ == "__main__":
    main()
