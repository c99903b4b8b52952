"""The people: one way to draw a head, and a table of who wears what."""
from brush import mix
from soft_brush import INK
from face import cheeks, eyes, mouth

FAIR, ROSY, TAN, BROWN, DARK = "#ffe0c7", "#fbd0b0", "#eeb88c", "#b97a52", "#8a563b"
BLACK, CHESTNUT, GOLD, RED, GREY, SILVER = "#352c35", "#6e4430", "#e9b450", "#c35a33", "#b9bcc6", "#e6e8ef"


def hair_behind(b, style, hair):
    if style == "long":
        b.blob([(50, 20), (74, 28), (80, 52), (79, 80), (68, 90), (32, 90), (21, 80), (20, 52), (26, 28)], hair)
    elif style == "bob":
        b.blob([(50, 20), (73, 28), (80, 50), (78, 70), (68, 74), (32, 74), (22, 70), (20, 50), (27, 28)], hair)
    elif style == "buns":
        b.ovals(20, 26, 9.5, 9.5, hair)
        b.lines([(26, 32), (31, 34), (35, 29)], "#e2504f", 2.4)
    elif style == "bun":
        b.oval(50, 18, 11, 9.5, hair)
        b.line([(38, 14), (62, 20)], "#e2504f", 2.2)
    elif style == "braids":
        for y in (62, 70, 78, 86):
            b.ovals(28, y, 6, 5.4, hair)
        b.ovals(28, 90, 4, 2.4, "#e2504f")
    elif style == "tail":
        b.blob([(60, 24), (78, 24), (89, 38), (88, 58), (80, 72), (77, 56), (70, 40)], hair)
    elif style == "curls":
        for x, y in ((27, 36), (24, 48), (26, 60), (34, 27), (45, 22), (56, 22), (66, 27), (73, 36), (76, 48),
                     (74, 60)):
            b.oval(x, y, 10, 10, hair)


def fringe(b, style, hair):
    if style == "parted":
        b.blob([(50, 25), (66, 28), (75, 42), (76, 54), (70, 45), (60, 41), (47, 33), (39, 42), (29, 46), (24, 54),
                (25, 42), (34, 28)], hair)
    elif style == "straight":
        b.blob([(50, 23), (67, 27), (76, 41), (75, 50), (68, 45.5), (50, 44.5), (32, 45.5), (25, 50), (24, 41),
                (33, 27)], hair)
    elif style == "swept":
        b.blob([(46, 21), (64, 23), (76, 37), (76, 51), (71, 43), (57, 41), (39, 34), (31, 43), (24, 51), (23, 40),
                (30, 27)], hair)
    elif style == "spiky":
        b.poly([(25, 48), (22, 33), (29, 34), (29, 22), (39, 26), (45, 15), (53, 24), (64, 16), (66, 26), (76, 25),
                (73, 35), (79, 40), (75, 49), (68, 39), (60, 43), (53, 37), (45, 43), (39, 37), (31, 42)], hair, 2.4)
    elif style == "short":
        b.blob([(50, 23), (68, 27), (76, 41), (75.5, 52), (71.5, 43), (64, 36.5), (50, 35), (36, 36.5), (28.5, 43),
                (24.5, 52), (24, 41), (32, 27)], hair)
    elif style == "sides":
        b.blobs([(26, 37), (21, 45), (23, 58), (27, 58), (28, 46)], hair)


def glasses(b, colour="#3c4660"):
    b.ring(38.5, 53, 8, colour, 1.7)
    b.ring(61.5, 53, 8, colour, 1.7)
    b.line([(46.5, 52), (50, 50.5), (53.5, 52)], colour, 1.7)


def dark_glasses(b):
    b.blobs([(28, 47.5), (47, 47.5), (46, 57), (38, 59.5), (30, 57)], "#2b2f42")
    b.line([(44, 49), (56, 49)], "#2b2f42", 2.4)
    b.line([(33, 55), (38, 49.5)], "#8d96b8", 1.5)
    b.line([(58, 55), (63, 49.5)], "#8d96b8", 1.5)


def headphones(b):
    b.line([(22, 50), (22, 12), (78, 12), (78, 50)], "#3d4a66", 4)
    b.ovals(28.5, 53, 5.6, 9.5, "#e5564f")


def cap(b, colour="#d9483f"):
    b.blob([(50, 15), (69, 20), (77, 38), (50, 35.5), (23, 38), (31, 20)], colour)
    b.blob([(24, 37), (50, 33.5), (76, 37), (84, 42), (50, 39.5), (16, 42)], mix(colour, "#000000", 0.2))
    b.oval(50, 26, 4.6, 4.6, "#ffffff")


def beret(b, colour="#b8404c"):
    b.blob([(26, 35), (19, 27), (30, 16), (54, 12), (76, 20), (80, 31), (72, 36), (50, 31)], colour)
    b.line([(53, 13), (55, 8.5)], colour, 2.4)


def straw_hat(b):
    b.blob([(50, 10), (66, 16), (72, 33), (50, 36), (28, 33), (34, 16)], "#f0cf7c")
    b.oval(50, 34, 40, 6.4, "#e8c067")
    b.line([(30, 30), (50, 34.5), (70, 30)], "#cf4b45", 3.4)


def flower(b):
    for x, y in ((72, 27), (78, 31), (76, 38), (68, 38), (66, 31)):
        b.oval(x, y, 4, 4, "#f77f9a")
    b.oval(72, 33, 3, 3, "#ffe07a")


def crown(b):
    b.poly([(33, 31), (30, 14), (40, 22), (50, 10), (60, 22), (70, 14), (67, 31)], "#f6c445", 2.6)
    b.oval(50, 25, 2.8, 3.2, "#e04a5a")
    b.ovals(11, 26, 1.9, 2.2, "#4f9fdc")


def hairband(b, colour="#f2b630"):
    b.line([(26, 38), (38, 23), (62, 23), (74, 38)], colour, 3.6)


def beard(b, colour):
    b.blob([(27, 58), (33, 63), (42, 61.5), (50, 62.5), (58, 61.5), (67, 63), (73, 58), (70, 73), (60, 83), (50, 86),
            (40, 83), (30, 73)], colour)


def long_beard(b, colour):
    b.blob([(29, 62), (40, 64), (50, 66), (60, 64), (71, 62), (66, 78), (57, 91), (50, 98), (43, 91), (34, 78)], colour)


def moustache(b, colour=GREY):
    b.blobs([(50, 61), (43, 60.4), (36, 65), (43, 66), (50, 64)], colour)


def person(b, mood, skin, hair, back, front, extras=()):
    hair_behind(b, back, hair)
    b.oval(50, 78, 8, 10, mix(skin, "#a04a3a", 0.22))
    b.ovals(26, 54, 4.6, 5.6, skin)
    b.blob([(50, 27), (69, 33), (75.5, 50), (71, 66), (60, 76.5), (50, 79), (40, 76.5), (29, 66), (24.5, 50), (31, 33)],
           skin)
    bearded = [extra for extra in extras if extra in (beard, long_beard)]
    for extra in bearded:
        extra(b, hair)
    fringe(b, front, hair)
    brow = mix(hair, INK, 0.45)
    b.lines([(33.5, 45.6), (38, 43.2), (42.5, 45)], brow, 1.7)
    eyes(b, mood, 11.5, 53, 3.9)
    b.line([(48.8, 60), (50.2, 61), (51.4, 60)], mix(skin, "#8a3a2a", 0.5), 1.4)
    cheeks(b, 18.5, 61.5)
    if bearded:
        b.oval(50, 68.6, 7.4, 3.9, mix(skin, "#c05a50", 0.25))
    mouth(b, mood, 67.5, 5)
    for extra in extras:
        if extra not in bearded:
            extra(b)


# Skin, hair, hair behind, hair in front, extras, then the jacket and the colour behind.
PEOPLE = {
    31: (FAIR, BLACK, "buns", "straight", (), "#d6413f", "#ffe2a6"),
    32: (ROSY, BLACK, None, "spiky", (), "#3c78b8", "#cdeec4"),
    33: (TAN, CHESTNUT, "long", "parted", (flower,), "#3f9a8c", "#ffd9cf"),
    34: (ROSY, GREY, None, "sides", (glasses, moustache), "#6b5a8c", "#d8e6c4"),
    35: (FAIR, GREY, "bun", "parted", (glasses,), "#a84c6b", "#f4dcef"),
    36: (DARK, BLACK, "curls", "short", (), "#f0a531", "#bfe4ee"),
    37: (FAIR, GOLD, "braids", "parted", (straw_hat,), "#5c93cf", "#d5efbd"),
    38: (TAN, BLACK, None, "short", (headphones,), "#4a4f74", "#f9d98f"),
    39: (FAIR, RED, "curls", "parted", (), "#3d8a5c", "#fbe6b5"),
    40: (BROWN, BLACK, None, "short", (beard,), "#c75a3a", "#cfe3f7"),
    41: (ROSY, CHESTNUT, "bob", "straight", (beret,), "#39456e", "#f4d0c4"),
    42: (TAN, BLACK, None, "short", (cap,), "#3f6fb0", "#cff0e4"),
    43: (ROSY, SILVER, "bun", "short", (long_beard,), "#34617f", "#cfc08f"),
    44: (BROWN, BLACK, "long", "parted", (hairband,), "#d6557a", "#d9d3f7"),
    45: (FAIR, GOLD, None, "swept", (dark_glasses,), "#2f3a55", "#a9dcf0"),
    46: (FAIR, BLACK, "long", "straight", (crown,), "#7c4fa8", "#fbd6e6"),
    47: (ROSY, CHESTNUT, None, "swept", (), "#2f8f7b", "#ffe09a"),
    48: (FAIR, BLACK, "tail", "swept", (hairband,), "#e0604c", "#c2e4f5"),
}
