"""Lays finished pictures out on one sheet, to judge them together: sheet.py cards|fan|images|frames OUT.png"""
import sys
import zipfile

from PIL import Image

import brush as b

FELT = (20, 83, 79, 255)


def load(path, size):
    return Image.open(path).convert("RGBA").resize(size, Image.LANCZOS)


def sampled(path, size):
    """As a graphics card without mipmaps shrinks it: four texels a pixel, the rest is skipped."""
    picture = Image.open(path).convert("RGBa")
    steps = (picture.width / size[0], 0, 0, 0, picture.height / size[1], 0)
    return picture.transform(size, Image.AFFINE, steps, Image.BILINEAR).convert("RGBA")


def cards():
    page = Image.new("RGBA", (13 * 136 + 6, 5 * 156 + 6), FELT)
    names = [[f"{r}{d}" for r in (*range(2, 11), *"JQKA")] for d in range(1, 5)]
    for row, line in enumerate(names + [["BJ", "RJ"]]):
        for column, name in enumerate(line):
            card = load(b.ASSETS / "cards" / f"{name}.png", (130, 150))
            page.alpha_composite(card, (6 + column * 136, 6 + row * 156))
    for i, name in enumerate(("spade", "heart", "club", "diamond", "BJ2", "RJ2")):
        for shade, dy in (((115, 89, 64, 255), 0), ((230, 230, 230, 255), 75)):
            tile = Image.new("RGBA", (70, 70), shade)
            tile.alpha_composite(load(b.ASSETS / "cards" / f"{name}.png", (60, 60)), (5, 5))
            page.alpha_composite(tile, (300 + i * 80, 630 + dy))
    back = b.ASSETS / "images" / "cardback.png"
    if back.exists():
        page.alpha_composite(load(back, (130, 150)), (800, 630))
    return page


def fan():
    """A hand of 25 in an 800 by 600 window, the cards as wide apart as the table lays them, and a column of a trick."""
    page = Image.new("RGBA", (900, 600), FELT)
    hand = "RJ BJ 71 72 A1 K1 Q1 101 91 61 51 41 A2 K2 K2 J2 102 82 22 A3 Q3 J3 103 A4 Q4".split()
    for i, name in enumerate(hand):
        page.alpha_composite(load(b.ASSETS / "cards" / f"{name}.png", (130, 150)), (20 + i * 30, 440))
        page.alpha_composite(load(b.ASSETS / "cards" / f"{name}.png", (65, 75)), (20 + i * 15, 350))
        page.alpha_composite(sampled(b.ASSETS / "cards" / f"{name}.png", (65, 75)), (460 + i * 15, 350))
        if i < 12:
            page.alpha_composite(sampled(b.ASSETS / "cards" / f"{name}.png", (130, 150)), (440 + i * 30, 180))
    for i, name in enumerate("K3 K3 Q3 Q3 104 RJ".split()):
        page.alpha_composite(load(b.ASSETS / "cards" / f"{name}.png", (104, 120)), (100, 10 + i * 36))
        page.alpha_composite(load(b.ASSETS / "cards" / f"{name}.png", (104, 120)), (300 + i * 24, 20))
    return page


def images():
    page = Image.new("RGBA", (1400, 900), FELT)
    x = y = 10
    for path in sorted((b.ASSETS / "images").glob("*.png")):
        picture = Image.open(path).convert("RGBA")
        picture.thumbnail((190, 190), Image.LANCZOS)
        if x + 200 > 1400:
            x, y = 10, y + 200
        page.alpha_composite(picture, (x, y))
        x += 200
    return page


def frames():
    """The frames of the animations, one animation a line."""
    page = Image.new("RGBA", (10 * 180, 3 * 180), FELT)
    for row, name in enumerate(("icon_l", "level_up", "title_up")):
        with zipfile.ZipFile(b.ASSETS / "images" / f"{name}.zip") as archive:
            for column, frame in enumerate(sorted(archive.namelist())):
                page.alpha_composite(load(archive.open(frame), (180, 180)), (column * 180, row * 180))
    return page


if __name__ == "__main__":
    {"cards": cards, "fan": fan, "images": images, "frames": frames}[sys.argv[1]]().save(sys.argv[2])
