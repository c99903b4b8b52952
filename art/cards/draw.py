"""Draws the 54 card faces and the suit and joker icons into OrvikCode/cards."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parent.parent))
import brush as b
import courts

OUT = b.ASSETS / "cards"
WIDTH, HEIGHT = 390, 450
RANKS = ("2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K", "A")

# the index stands in the strip that stays visible in a fan
INDEX_X, INDEX_WIDTH = 47, 67
INDEX_FONT = "URW Gothic"

LEFT, MID, RIGHT = 134, 195, 256
PIPS = {
    "2": [(MID, 80)], "3": [(MID, 80)],
    "4": [(LEFT, 80), (RIGHT, 80)], "5": [(LEFT, 80), (RIGHT, 80)],
    "6": [(LEFT, 80), (RIGHT, 80)], "7": [(LEFT, 80), (RIGHT, 80)],
    "8": [(LEFT, 80), (RIGHT, 80), (MID, 152)],
    "9": [(LEFT, 72), (RIGHT, 72), (LEFT, 174), (RIGHT, 174)],
    "10": [(LEFT, 72), (RIGHT, 72), (LEFT, 174), (RIGHT, 174), (MID, 123)],
}
CENTRE_PIPS = {"3": [(MID, 225)], "5": [(MID, 225)], "6": [(LEFT, 225), (RIGHT, 225)],
               "7": [(LEFT, 225), (RIGHT, 225), (MID, 152)], "8": [(LEFT, 225), (RIGHT, 225)], "9": [(MID, 225)]}


def upside_down(ctx):
    ctx.translate(WIDTH, HEIGHT)
    ctx.rotate(3.141592653589793)


def blank():
    surface, ctx = b.canvas(WIDTH, HEIGHT)
    b.rounded(ctx, 1.5, 1.5, WIDTH - 3, HEIGHT - 3, 26)
    b.paint(ctx, b.IVORY, "#8c8470", 3)
    return surface, ctx


def both_ways(ctx, draw):
    for turned in (False, True):
        ctx.save()
        if turned:
            upside_down(ctx)
        draw()
        ctx.restore()


def index(ctx, rank, name):
    color = b.SUIT_COLOR[name]
    if rank == "Q":
        # the font's own tail closes up when the card is small
        b.lettering(ctx, "O", INDEX_FONT, INDEX_X, 49, 68, 62)
        b.paint(ctx, color, color, 4)
        ctx.move_to(INDEX_X + 8, 60)
        ctx.line_to(INDEX_X + 27, 80)
        b.paint(ctx, None, color, 14)
    else:
        b.lettering(ctx, rank, INDEX_FONT, INDEX_X, 49, 66, INDEX_WIDTH)
        b.paint(ctx, color, color, 4)
    b.suit(ctx, name, INDEX_X, 118, 58)
    b.paint(ctx, color)


def pips(ctx, rank, name):
    color = b.SUIT_COLOR[name]

    def half():
        for x, y in PIPS.get(rank, []):
            b.suit(ctx, name, x, y, 68)
            b.paint(ctx, color)
    both_ways(ctx, half)
    for x, y in CENTRE_PIPS.get(rank, []):
        b.suit(ctx, name, x, y, 68)
        b.paint(ctx, color)


def ace(ctx, name):
    color = b.SUIT_COLOR[name]
    for turn, shade in ((5.6, b.SAND), (-5.6, b.GOLD_LIGHT)):
        b.rays(ctx, MID, 225, 92, 16, turn)
        b.paint(ctx, shade)
    for radius, width in ((95, 4), (87, 1.6)):
        b.disc(ctx, MID, 225, radius)
        b.paint(ctx, None, b.GOLD, width)
    b.star(ctx, MID, 225, 84, 74, 16)
    b.paint(ctx, b.IVORY, b.GOLD, 2.5)
    b.suit(ctx, name, MID, 225, 118)
    b.paint(ctx, color)


def face_card(rank, name):
    surface, ctx = blank()
    if rank in courts.FIGURES:
        cloth, lining = courts.DRESS[name][:2]
        courts.panel(ctx, MID, HEIGHT / 2, lambda c: courts.court_half(c, rank, name), cloth, b.IVORY)
    elif rank == "A":
        ace(ctx, name)
    else:
        pips(ctx, rank, name)
    both_ways(ctx, lambda: index(ctx, rank, name))
    return surface


def joker(red):
    surface, ctx = blank()
    main, second = (b.RED, "#f0a92e") if red else (b.INK, "#8fa3a8")
    courts.panel(ctx, MID, HEIGHT / 2, lambda c: courts.joker_half(c, red), main, b.IVORY)

    def corner():
        with b.placed(ctx, INDEX_X, 54, 39):
            b.jester(ctx, main, second)
        for i, letter in enumerate("JOKER"):
            b.lettering(ctx, letter, INDEX_FONT, INDEX_X, 122 + 47 * i, 34, 38)
            b.paint(ctx, main, main, 2.5)
    both_ways(ctx, corner)
    return surface


def icon(draw):
    surface, ctx = b.canvas(256, 256)
    with b.placed(ctx, 128, 128):
        draw(ctx)
    return surface


def suit_icon(name):
    def draw(ctx):
        # a light rim keeps the dark suits readable on dark tables
        b.suit(ctx, name, 0, 0, 212)
        b.paint(ctx, None, b.IVORY, 22)
        b.suit(ctx, name, 0, 0, 212)
        b.paint(ctx, b.SUIT_COLOR[name])
    return icon(draw)


def joker_icon(red):
    main, second = (b.RED, "#f0a92e") if red else (b.INK, "#8fa3a8")

    def draw(ctx):
        with b.placed(ctx, 0, 10, 116):
            b.jester(ctx, main, second, b.IVORY, 22)
            b.jester(ctx, main, second, b.INK, 6)
    return icon(draw)


def main():
    for digit, name in enumerate(b.SUITS, 1):
        for rank in RANKS:
            b.save(face_card(rank, name), OUT / f"{rank}{digit}.png")
        b.save(suit_icon(name), OUT / f"{name}.png")
    for red, code in ((False, "BJ"), (True, "RJ")):
        b.save(joker(red), OUT / f"{code}.png")
        b.save(joker_icon(red), OUT / f"{code}2.png")
    b.save(b.canvas(64, 64)[0], OUT / "empty.png")


if __name__ == "__main__":
    main()
