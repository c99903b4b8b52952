"""The animals. Each function draws one head; the table at the end dresses them."""
import math

from brush import mix
from soft_brush import INK
from face import cheeks, eyes, mouth, nose, snout_mouth

WHITE, PINK, BLACK = "#fffaf2", "#f7a8ae", "#3b3440"


def head(b, fur, rx=30, ry=25, y=53):
    b.oval(50, y, rx, ry, fur)


def pointed_ears(b, fur, inner, spread=20, height=10, width=11):
    x = 50 - spread
    b.polys([(x - width * 0.75, 42), (x - width * 0.45, height + 4), (x + width, 33)], fur, 5)
    b.polys([(x - width * 0.35, 37), (x - width * 0.28, height + 12), (x + width * 0.45, 33)], inner, 3)


def round_ears(b, fur, inner, spread=23, y=31, r=9.5):
    b.ovals(spread, y, r, r, fur)
    b.ovals(spread, y + 1, r * 0.58, r * 0.58, inner)


def side_ears(b, fur, inner, y=43, turn=18, length=11):
    b.ovals(32, y, length, 5.6, fur, turn)
    b.ovals(32, y + 0.6, length * 0.65, 3, inner, turn)


def whiskers(b, colour=INK, y=61):
    b.lines([(27, y - 1), (17, y - 3)], colour, 0.9)
    b.lines([(27, y + 2), (17, y + 3)], colour, 0.9)


def cat(b, mood, fur="#f5a84c", stripe="#d97f2a", iris="#7cc25b"):
    pointed_ears(b, fur, PINK)
    head(b, fur)
    for x, length in ((50, 9), (43.5, 7), (56.5, 7)):
        b.line([(x, 30), (x, 30 + length)], stripe, 2.6)
    b.lines([(21.5, 50), (27, 51.5)], stripe, 2.4)
    b.lines([(21.8, 56), (26, 56)], stripe, 2.4)
    b.ovals(4.6, 64, 6.4, 5.2, WHITE)
    eyes(b, mood, 13, 52, 4.4, iris)
    nose(b, 60.2, 2.6, 1.9, "#e8717e")
    snout_mouth(b, mood, 64)
    whiskers(b, mix(fur, INK, 0.5))


def black_cat(b, mood):
    dark = "#443c4c"
    pointed_ears(b, dark, "#b56b86")
    head(b, dark)
    b.ovals(4.6, 64, 6.2, 5, "#5f566a")
    eyes(b, mood, 13, 52, 4.6, "#f6cf3e", "#f6e3b0")
    nose(b, 60.2, 2.6, 1.9, "#e8909c")
    snout_mouth(b, mood, 64, ink="#241d2c")
    whiskers(b, "#8f849c")


def dog(b, mood, fur="#e9c08a", ear="#9a6238"):
    head(b, fur, 28, 26)
    b.blobs([(32, 30), (22, 33), (15, 47), (17, 64), (24, 66), (28, 54), (31, 42)], ear)
    b.oval(62, 50, 8.5, 9.5, mix(fur, ear, 0.55), 12)
    b.oval(50, 65, 12, 9.5, WHITE)
    eyes(b, mood, 11.5, 50.5, 4)
    nose(b, 59.5, 4.2, 3)
    if mood == "glad":
        b.blob([(47, 69), (53, 69), (53.6, 75), (50, 78), (46.4, 75)], "#f2808a")
    snout_mouth(b, "calm", 66, 5)


def husky(b, mood):
    grey = "#6f7f96"
    pointed_ears(b, grey, "#e9e2e6", 19, 9)
    head(b, grey)
    b.blobs([(50, 44), (42, 39), (33, 43), (25, 56), (29, 68), (40, 76), (50, 78)], WHITE)
    b.blob([(50, 34), (47.5, 42), (50, 54), (52.5, 42)], grey)
    eyes(b, mood, 12, 52, 4.1, "#69bdf0")
    nose(b, 61, 3.8, 2.7)
    snout_mouth(b, mood, 66.5, 4.8)


def fox(b, mood):
    fur = "#ee7d3a"
    b.polys([(22, 42), (20, 10), (41, 32)], fur, 5)
    b.polys([(21.5, 22), (20, 10), (28, 18)], "#5a3a35", 4)
    b.polys([(26, 36), (24.5, 22), (35, 32)], WHITE, 2)
    b.blob([(50, 29), (70, 33), (82, 52), (72, 66), (50, 79), (28, 66), (18, 52), (30, 33)], fur)
    b.blobs([(50, 79), (29, 67), (18.5, 54), (30, 54), (42, 58), (50, 66)], WHITE)
    eyes(b, mood, 12, 52, 3.9)
    nose(b, 66, 3.4, 2.4)
    snout_mouth(b, mood, 71, 3.8)


def panda(b, mood):
    b.ovals(22, 31, 9.5, 9.5, BLACK)
    head(b, WHITE, 30, 26)
    b.ovals(12.5, 53, 7.4, 8.8, BLACK, 28)
    eyes(b, mood, 11.8, 52.5, 3.7, "#5b4a4a", "#ffffff")
    nose(b, 62, 3.4, 2.3)
    snout_mouth(b, mood, 66.5)
    cheeks(b, 21, 64)


def bear(b, mood, fur="#a8714a", inner="#e0b48d"):
    round_ears(b, fur, inner)
    head(b, fur)
    b.oval(50, 64, 11.5, 9, mix(fur, WHITE, 0.65))
    eyes(b, mood, 12.5, 52, 3.7)
    nose(b, 60, 3.8, 2.6)
    snout_mouth(b, mood, 65)
    cheeks(b, 21, 61)


def polar_bear(b, mood):
    fur = "#f4f7fb"
    round_ears(b, fur, "#c7d6e6")
    head(b, fur)
    b.oval(50, 64, 11.5, 9, "#dfe8f2")
    eyes(b, mood, 12.5, 52, 3.7)
    nose(b, 60, 3.8, 2.6, "#2c3444")
    snout_mouth(b, mood, 65)
    cheeks(b, 21, 61)


def koala(b, mood):
    fur = "#a3adba"
    b.ovals(28, 38, 13, 13, fur)
    b.ovals(28, 40, 8, 8, "#f3d7da")
    head(b, fur, 27, 25)
    eyes(b, mood, 12.5, 51, 3.7)
    b.oval(50, 58.5, 5, 7.6, "#42404c")
    b.oval(48.4, 54.5, 1.4, 2, "#ffffff", alpha=0.5)
    mouth(b, mood, 69, 4)
    cheeks(b, 18, 60)


def rabbit(b, mood, fur=WHITE):
    b.ovals(12, 20, 7, 20, fur, 8)
    b.ovals(12, 21, 3.5, 15, PINK, 8)
    head(b, fur, 27, 23.5, 55)
    eyes(b, mood, 11.5, 54, 4, "#d8596b")
    nose(b, 61, 2.4, 1.8, "#ee7f8d")
    snout_mouth(b, "calm", 65, 3.6)
    b.poly([(48.2, 67.2), (51.8, 67.2), (51.5, 71), (48.5, 71)], "#ffffff", 0.8)
    b.line([(50, 67.2), (50, 71)], "#c9bcc0", 0.6)
    cheeks(b, 18, 62)


def tiger(b, mood):
    fur = "#f7a63c"
    round_ears(b, fur, WHITE, 23, 32, 9)
    head(b, fur, 31, 26)
    b.blobs([(50, 78.5), (31, 74), (21, 62), (32, 60), (42, 63), (50, 61)], WHITE)
    for y, width in ((32, 8), (36.8, 6.5), (41.5, 5)):
        b.line([(50 - width, y), (50 + width, y)], BLACK, 2.3)
    b.line([(50, 30), (50, 44)], BLACK, 2.3)
    for y in (50, 56, 62):
        b.lines([(20.5, y), (26.5, y + 1.2)], BLACK, 2.3)
    eyes(b, mood, 12.5, 53, 4)
    nose(b, 61.5, 3.6, 2.5, "#e8717e")
    snout_mouth(b, mood, 66, 4.8)


def lion(b, mood):
    mane = "#b9602b"
    for i in range(14):
        turn = 2 * math.pi * i / 14
        b.oval(50 + 27 * math.cos(turn), 52 + 25 * math.sin(turn), 9.5, 9.5, mane)
    round_ears(b, "#f4bd5b", "#fbe0a8", 20, 34, 7)
    head(b, "#f4bd5b", 24.5, 23)
    b.ovals(4.6, 64, 6.4, 5.2, WHITE)
    eyes(b, mood, 10.5, 51, 3.7)
    nose(b, 59.5, 3.8, 2.6, "#7b3f2a")
    snout_mouth(b, mood, 64.5)


def monkey(b, mood):
    fur, skin = "#8b5a3c", "#f6cfa5"
    b.ovals(29, 52, 9.5, 10, fur)
    b.ovals(29, 52.5, 5.8, 6.4, skin)
    head(b, fur, 28, 26, 51)
    b.blob([(50, 43), (58, 38), (68, 43), (69, 53), (71, 64), (61, 74), (50, 75.5), (39, 74), (29, 64), (31, 53),
            (32, 43), (42, 38)], skin)
    b.blob([(50, 20), (54, 26), (46, 28)], fur)
    eyes(b, mood, 9.5, 51, 3.7)
    b.ovals(1.7, 59, 0.9, 0.7, "#8b5a3c")
    mouth(b, mood, 65, 7)
    cheeks(b, 16, 60)


def pig(b, mood):
    fur = "#f9b4bb"
    b.polys([(25, 40), (21, 23), (40, 32)], "#f095a1", 5)
    head(b, fur, 30, 25.5)
    b.oval(50, 60, 9.6, 7, "#f08b99")
    b.ovals(3.3, 60, 1.6, 2.5, "#a84a5c")
    eyes(b, mood, 14, 50, 3.7)
    mouth(b, mood, 70, 4.4)
    cheeks(b, 22, 61, "#ff6f83")


def ox(b, mood):
    fur = "#c98a5a"
    b.blobs([(33, 34), (22, 31), (16, 21), (18, 12), (22, 21), (30, 25), (38, 28)], "#b98f66")
    side_ears(b, fur, PINK, 42, -14)
    b.blob([(50, 27), (69, 32), (74, 50), (68, 68), (50, 78), (32, 68), (26, 50), (31, 32)], fur)
    b.blob([(50, 27), (56, 36), (53, 52), (47, 52), (44, 36)], WHITE)
    b.oval(50, 68, 17, 11, "#f6d3c0")
    b.ovals(6.5, 65, 2, 2.6, "#8d5141")
    eyes(b, mood, 13, 49, 3.8)
    mouth(b, mood, 71.5, 4.6)


def mouse(b, mood, fur="#b9bccb"):
    round_ears(b, fur, PINK, 25, 30, 14)
    b.blob([(50, 31), (70, 37), (76, 54), (64, 70), (50, 77), (36, 70), (24, 54), (30, 37)], fur)
    eyes(b, mood, 11, 53, 3.8)
    b.oval(50, 65, 3.2, 2.8, "#ee7f8d")
    mouth(b, mood, 70, 3)
    whiskers(b, "#7b7d90", 64)
    cheeks(b, 17, 62)


def hamster(b, mood):
    fur = "#f0b467"
    round_ears(b, fur, PINK, 21, 32, 7)
    b.blob([(50, 28), (68, 33), (78, 50), (82, 64), (68, 76), (50, 78), (32, 76), (18, 64), (22, 50), (32, 33)], fur)
    b.ovals(15, 65, 14, 11, WHITE)
    b.blob([(50, 30), (54, 48), (58, 70), (42, 70), (46, 48)], WHITE)
    eyes(b, mood, 12.5, 51, 4.1)
    nose(b, 59, 2.2, 1.6, "#e8717e")
    snout_mouth(b, mood, 63, 3.2)
    cheeks(b, 21, 63)


def goat(b, mood):
    wool, skin = "#fbf3e6", "#f1d2b4"
    for x, y in ((28, 38), (35, 30), (45, 25.5), (55, 25.5), (65, 30), (72, 38), (25, 48), (75, 48)):
        b.oval(x, y, 9, 9, wool)
    side_ears(b, skin, PINK, 50, 24, 10)
    b.blob([(50, 33), (66, 38), (70, 52), (62, 70), (50, 77), (38, 70), (30, 52), (34, 38)], skin)
    for x in (41, 50, 59):
        b.oval(x, 34, 7.5, 6.5, wool)
    eyes(b, mood, 11, 53, 3.7)
    nose(b, 63, 2.8, 2, "#b06a5c")
    snout_mouth(b, mood, 67.5, 3.6)
    cheeks(b, 15, 62)


def horse(b, mood):
    fur, mane = "#b5764a", "#5c3829"
    pointed_ears(b, fur, "#e8b898", 14, 12, 7)
    b.blob([(50, 25), (65, 30), (69, 47), (64, 66), (50, 79), (36, 66), (31, 47), (35, 30)], fur)
    b.blob([(50, 31), (54, 42), (52, 58), (48, 58), (46, 42)], WHITE)
    b.oval(50, 70, 14.5, 10, "#f0cfb2")
    b.ovals(5.5, 67, 1.6, 2.2, "#7a4a35")
    b.blob([(42, 15), (52, 12), (60, 20), (58, 32), (52, 40), (50, 31), (43, 33), (40, 24)], mane)
    eyes(b, mood, 13, 48, 4)
    mouth(b, mood, 73, 4.4)


def dragon(b, mood):
    skin, horn = "#4fb58b", "#f6cd62"
    b.blobs([(36, 33), (29, 25), (25, 11), (29, 10), (34, 19), (41, 28)], horn)
    b.blobs([(24, 48), (10, 40), (14, 51), (9, 58), (24, 60)], "#f08a4b")
    b.poly([(45, 30), (50, 16), (55, 30)], "#f08a4b", 4)
    head(b, skin, 28, 24)
    b.oval(50, 65, 17, 11, "#bfe8b6")
    b.ovals(5.5, 61, 1.5, 1.2, "#2f7a5c")
    eyes(b, mood, 13, 49, 4.2, "#f3b13c")
    mouth(b, mood, 67.5, 6.5)
    b.lines([(33, 64), (22, 68), (17, 62), (13, 68)], horn, 1.8)


def snake(b, mood):
    skin = "#9ccc5a"
    b.blob([(50, 28), (70, 34), (79, 52), (66, 70), (50, 76), (34, 70), (21, 52), (30, 34)], skin)
    b.blob([(50, 30), (56, 37), (50, 45), (44, 37)], "#e9e27a")
    b.ovals(13, 38, 4, 2.6, "#7bab3f", 20)
    b.oval(50, 68, 17, 7.5, "#eaf3bd")
    eyes(b, mood, 15, 51, 4.6, "#f0a83a")
    b.ovals(3, 60, 0.9, 1.1, "#55792a")
    if mood != "glad":
        b.line([(50, 70), (50, 78)], "#e2505a", 1.8)
        b.lines([(50, 78), (47.5, 81)], "#e2505a", 1.5)
    mouth(b, mood, 66, 7)
    cheeks(b, 21, 61)


def rooster(b, mood):
    red = "#e5484d"
    for x, y in ((41, 25), (50, 20), (59, 25)):
        b.oval(x, y, 6, 8.5, red)
    head(b, "#fff3d6", 27, 26, 52)
    b.ovals(4, 73, 4, 6.5, red)
    b.poly([(42, 59), (50, 54.5), (58, 59), (50, 67)], "#f7a325", 3)
    b.line([(42, 60), (50, 62.5), (58, 60)], "#c9741a", 1.3)
    eyes(b, mood, 13, 50, 3.9)
    cheeks(b, 19, 60)


def chick(b, mood):
    b.blob([(50, 28), (44, 20), (47, 15), (50, 20), (54, 14), (56, 21)], "#f5b82e")
    head(b, "#ffd95a", 29, 26, 53)
    b.poly([(45, 60), (50, 57), (55, 60), (50, 65)], "#f58a2c", 2.6)
    eyes(b, mood, 13, 52, 3.9)
    cheeks(b, 20, 61, "#ff7d5a")


def penguin(b, mood):
    dark = "#3e4c6d"
    head(b, dark, 29, 27, 52)
    b.blobs([(50, 46), (43, 39), (32, 42), (28, 55), (34, 70), (50, 77)], WHITE)
    b.poly([(44.5, 60), (50, 56.5), (55.5, 60), (50, 65.5)], "#f7a325", 2.6)
    eyes(b, mood, 11, 52, 3.9)
    cheeks(b, 16, 61)


def owl(b, mood):
    fur = "#8d6a55"
    b.polys([(26, 40), (21, 17), (43, 29)], fur, 5)
    head(b, fur, 29, 26)
    b.ovals(12, 51, 13, 13, "#f2ddc0")
    b.ovals(12, 51, 10, 10, "#fff7ea")
    eyes(b, mood, 12, 51, 5.4, "#f5a623")
    b.poly([(46.5, 58), (53.5, 58), (50, 66)], "#f08c2e", 2.4)
    for x, y in ((42, 72), (50, 74), (58, 72)):
        b.line([(x - 2.4, y - 1), (x, y + 2), (x + 2.4, y - 1)], "#c9a98c", 1.5)


def frog(b, mood):
    skin = "#77c159"
    b.ovals(16, 35, 11, 11, skin)
    b.blob([(50, 37), (70, 38), (82, 56), (70, 72), (50, 76), (30, 72), (18, 56), (30, 38)], skin)
    b.oval(50, 69, 21, 6.5, "#d3ecab")
    b.ovals(16, 34.5, 7.6, 7.6, "#ffffff")
    eyes(b, mood, 16, 34.5, 4.4)
    b.ovals(2.5, 52, 0.9, 0.7, "#3f7a34")
    mouth(b, mood, 59, 11 if mood != "glad" else 8)
    cheeks(b, 24, 57)


def red_panda(b, mood):
    fur = "#cf5f35"
    round_ears(b, "#fff1e0", fur, 23, 31, 10)
    head(b, fur, 31, 25)
    b.ovals(12, 43, 5.5, 3, WHITE, 14)
    b.blobs([(22, 54), (31, 58), (35, 68), (30, 71), (22, 66)], WHITE)
    b.oval(50, 65, 10.5, 8, WHITE)
    eyes(b, mood, 12.5, 52, 3.8)
    nose(b, 61, 3.4, 2.4)
    snout_mouth(b, mood, 66)


def raccoon(b, mood):
    fur = "#9aa1ad"
    round_ears(b, fur, "#f2eef0", 22, 31, 9)
    head(b, fur, 31, 25)
    b.ovals(14, 45, 9, 4.2, WHITE, 20)
    b.ovals(13.5, 54, 11, 7.4, "#4a4b5c", 24)
    b.oval(50, 66, 11, 8.5, WHITE)
    eyes(b, mood, 12, 53, 3.9, "#8a6a4a", "#ffffff")
    nose(b, 62, 3.6, 2.5)
    snout_mouth(b, mood, 67)


def deer(b, mood):
    fur, horn = "#d29a63", "#8c5d3c"
    b.lines([(39, 32), (33, 22), (31, 9)], horn, 3.2)
    b.lines([(34, 22), (27, 20), (23, 14)], horn, 2.8)
    side_ears(b, fur, "#f9dcc0", 38, -22, 11)
    b.blob([(50, 28), (68, 34), (72, 50), (62, 69), (50, 78), (38, 69), (28, 50), (32, 34)], fur)
    b.oval(50, 69, 11, 8, WHITE)
    for x, y in ((44, 37), (50, 34.5), (56, 37)):
        b.oval(x, y, 1.6, 1.6, WHITE)
    eyes(b, mood, 12, 52, 4.2)
    nose(b, 64, 3.6, 2.5)
    snout_mouth(b, mood, 69.5, 3.8)
    cheeks(b, 16, 61)


def elephant(b, mood):
    skin = "#9fb4cf"
    b.ovals(31, 49, 15, 19, skin, -8)
    b.ovals(31, 50, 10, 14, "#f2c6cf", -8)
    head(b, skin, 25, 25, 50)
    eyes(b, mood, 12, 49, 3.7)
    cheeks(b, 16, 57)
    b.blob([(44, 52), (56, 52), (56.5, 66), (58, 76), (64, 77), (65, 82), (56, 86), (47.5, 80), (45, 66)], "#abbfd8")
    for y in (60, 65, 70):
        b.line([(46.5, y), (50.5, y + 1.4), (54.5, y)], "#8297b4", 1.2)


# Who is drawn, the colour of the jacket, and the colour behind.
ANIMALS = {
    1: (mouse, "#e86a5e", "#ffe3a8"), 2: (ox, "#3f7d8c", "#d9efc9"), 3: (tiger, "#3b5ba5", "#bfe3f2"),
    4: (rabbit, "#5aa9a3", "#ffc9d1"), 5: (dragon, "#c9403f", "#ffe9a3"), 6: (snake, "#8d5bb5", "#f7d7ee"),
    7: (horse, "#d3483f", "#cfe6b8"), 8: (goat, "#5d86c9", "#bfe5d0"), 9: (monkey, "#f0b429", "#bfe0f5"),
    10: (rooster, "#2e8b74", "#ffcf9c"), 11: (dog, "#4c78c7", "#ffe1a0"), 12: (pig, "#6c9e4c", "#cfe8fa"),
    13: (cat, "#4a7fb5", "#c8ecdd"), 14: (black_cat, "#c2475c", "#e5c9f5"), 15: (husky, "#d9543f", "#cdeaf9"),
    16: (bear, "#3e8f6b", "#ffdca8"), 17: (polar_bear, "#d94f4a", "#8cc6ea"), 18: (koala, "#e39b3b", "#cfeabf"),
    19: (lion, "#3c6e9e", "#ffe49a"), 20: (hamster, "#5c8ed6", "#ffd3bf"), 21: (penguin, "#e05a4e", "#bfe9f2"),
    22: (fox, "#2f7f79", "#ffe7b8"), 23: (owl, "#56568f", "#c9c6f2"), 24: (frog, "#e2793a", "#f9f0a8"),
    25: (deer, "#a8443f", "#cfe6d3"), 26: (panda, "#d64541", "#bfe3b4"), 27: (red_panda, "#3d7a5a", "#f4e2b5"),
    28: (raccoon, "#c46a2f", "#d6e2f0"), 29: (elephant, "#d9833f", "#f6dce8"), 30: (chick, "#5f9ed1", "#d8f0c2"),
}
