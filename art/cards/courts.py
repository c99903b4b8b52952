"""The court figures and the jokers: busts built from plain shapes, drawn once and once more upside down.

A figure stands in the upper half of its panel: x from -100 to 100, y from -190 (top) to 0 (the sash in the middle).
"""
import math

import brush as b

WIDE, TALL = 100, 192
LINE = b.INK

# cloth, lining, jewel and hair of each suit
DRESS = {
    "spade": ("#234b63", "#9fb9bf", "#3f86a0", "#33302f"),
    "heart": ("#b8202c", "#f0c9a8", "#e0555a", "#8a4a22"),
    "club": ("#1f5b45", "#b9cba6", "#4c9a6c", "#4a372a"),
    "diamond": ("#c4521f", "#f3d3a0", "#e88a3c", "#b9792b"),
}
SKIN, SHADE = "#f6dcbd", "#ebc59b"


def face(ctx, top, chin, wide, lips):
    """An oval face, one half in shade, with calm lowered eyes and one line for brow and nose."""
    mid = top + (chin - top) * 0.5

    def outline():
        b.mirrored(ctx, (0, top), [(wide * 0.7, top, wide, top + 8, wide, mid - 4),
                                   (wide, mid + 16, wide * 0.5, chin, 0, chin)])
    outline()
    b.paint(ctx, SKIN)
    ctx.save()
    outline()
    ctx.clip()
    ctx.rectangle(0, top - 5, wide + 5, chin - top + 10)
    b.paint(ctx, SHADE)
    ctx.restore()
    outline()
    b.paint(ctx, None, LINE, 2.6)

    eye = mid - 1
    for side in (-1, 1):
        ctx.move_to(side * 6, eye)
        ctx.curve_to(side * 10, eye - 6, side * 17, eye - 6, side * 21, eye)
        ctx.curve_to(side * 17, eye + 4, side * 10, eye + 4, side * 6, eye)
        b.paint(ctx, b.IVORY, LINE, 1.6)
        b.disc(ctx, side * 13.5, eye - 0.5, 3.1)
        b.paint(ctx, LINE)
        ctx.move_to(side * 5, eye - 2)
        ctx.curve_to(side * 10, eye - 7, side * 17, eye - 7, side * 22, eye - 1)
        b.paint(ctx, None, LINE, 2.6)
    ctx.move_to(-22, eye - 10)
    ctx.curve_to(-16, eye - 16, -8, eye - 14, -4, eye - 9)
    b.paint(ctx, None, LINE, 2.6)
    ctx.move_to(22, eye - 10)
    ctx.curve_to(16, eye - 16, 8, eye - 14, 4, eye - 9)
    ctx.line_to(4, eye + 11)
    ctx.line_to(-4, eye + 13)
    b.paint(ctx, None, LINE, 2.2)
    mouth = chin - 10
    ctx.move_to(-8, mouth)
    ctx.curve_to(-4, mouth - 4, -2, mouth - 4, 0, mouth - 2)
    ctx.curve_to(2, mouth - 4, 4, mouth - 4, 8, mouth)
    ctx.curve_to(4, mouth + 5, -4, mouth + 5, -8, mouth)
    b.paint(ctx, lips)


def robe(ctx, cloth, lining):
    """Shoulders and chest with a stepped chevron front."""
    ctx.move_to(-WIDE - 5, 5)
    ctx.line_to(-WIDE - 5, -34)
    ctx.curve_to(-84, -62, -50, -68, -24, -72)
    ctx.line_to(24, -72)
    ctx.curve_to(50, -68, 84, -62, WIDE + 5, -34)
    ctx.line_to(WIDE + 5, 5)
    ctx.close_path()
    b.paint(ctx, cloth, LINE, 3)
    for half, color in ((40, b.GOLD), (32, lining), (20, cloth), (12, b.GOLD_LIGHT)):
        b.polygon(ctx, [(-half, -74), (half, -74), (half * 0.42, 6), (-half * 0.42, 6)])
        b.paint(ctx, color, LINE, 1.8)
    for side in (-1, 1):
        for step in range(3):
            x = side * (54 + 17 * step)
            ctx.move_to(x, -56 + 7 * step)
            ctx.line_to(x - side * 10, 4)
            b.paint(ctx, None, b.GOLD_LIGHT, 2.6)


def hand(ctx, x, y, cuff):
    b.polygon(ctx, [(x - 15, y + 28), (x + 15, y + 28), (x + 11, y + 9), (x - 11, y + 9)])
    b.paint(ctx, cuff, LINE, 2.2)
    b.rounded(ctx, x - 11, y - 9, 22, 20, 7)
    b.paint(ctx, SKIN, LINE, 2.4)
    for step in (-3, 3):
        ctx.move_to(x - 10, y + step + 1)
        ctx.line_to(x + 3, y + step + 1)
        b.paint(ctx, None, LINE, 1.5)


def rod(ctx, x, top, color=b.GOLD, half=3.5):
    ctx.rectangle(x - half, top, 2 * half, 10 - top)
    b.paint(ctx, color, LINE, 2)


def emblem(ctx, rank, name, x, jewel):
    """What the figure holds: a king arms, a queen a flower, a jack a staff; each suit its own."""
    top = -142
    if rank == "K" and name == "spade":
        b.polygon(ctx, [(x - 7, -64), (x - 7, top - 12), (x, top - 28), (x + 7, top - 12), (x + 7, -64)])
        b.paint(ctx, "#dfe6e6", LINE, 2.2)
        ctx.move_to(x, -66)
        ctx.line_to(x, top - 14)
        b.paint(ctx, None, "#7d9499", 2)
        b.rounded(ctx, x - 19, -67, 38, 9, 4)
        b.paint(ctx, b.GOLD, LINE, 2.2)
        rod(ctx, x, -58)
    elif rank == "K" and name == "heart":
        rod(ctx, x, top + 12)
        b.disc(ctx, x, top, 17)
        b.paint(ctx, b.GOLD_LIGHT, LINE, 2.4)
        b.suit(ctx, "heart", x, top + 1, 20)
        b.paint(ctx, jewel, LINE, 1.6)
        b.rounded(ctx, x - 9, top + 17, 18, 8, 3)
        b.paint(ctx, b.GOLD, LINE, 2)
    elif rank == "K" and name == "club":
        rod(ctx, x, top + 16)
        b.disc(ctx, x, top + 4, 17)
        b.paint(ctx, jewel, LINE, 2.4)
        b.rounded(ctx, x - 17, top, 34, 8, 3)
        b.paint(ctx, b.GOLD_LIGHT, LINE, 2)
        b.polygon(ctx, [(x - 3, top - 13), (x - 3, top - 19), (x - 9, top - 19), (x - 9, top - 24), (x - 3, top - 24),
                        (x - 3, top - 31), (x + 3, top - 31), (x + 3, top - 24), (x + 9, top - 24), (x + 9, top - 19),
                        (x + 3, top - 19), (x + 3, top - 13)])
        b.paint(ctx, b.GOLD_LIGHT, LINE, 1.8)
    elif rank == "K":
        rod(ctx, x, top - 20)
        ctx.move_to(x + 4, top + 2)
        ctx.curve_to(x - 8, top + 4, x - 14, top + 16, x - 24, top + 20)
        ctx.curve_to(x - 30, top, x - 30, top - 14, x - 24, top - 30)
        ctx.curve_to(x - 14, top - 26, x - 8, top - 14, x + 4, top - 12)
        ctx.close_path()
        b.paint(ctx, "#dfe6e6", LINE, 2.4)
    elif rank == "Q":
        flower(ctx, name, x, top + 8, jewel)
    else:
        rod(ctx, x, top + 14, "#8a5a2c")
        b.polygon(ctx, [(x, top - 30), (x + 15, top - 6), (x + 6, top + 12), (x - 6, top + 12), (x - 15, top - 6)])
        b.paint(ctx, b.GOLD_LIGHT, LINE, 2.4)
        b.suit(ctx, name, x, top - 6, 19)
        b.paint(ctx, b.SUIT_COLOR[name])
        b.rounded(ctx, x - 11, top + 11, 22, 8, 3)
        b.paint(ctx, jewel, LINE, 2)


def flower(ctx, name, x, y, jewel):
    ctx.move_to(x, y + 10)
    ctx.curve_to(x + 4, y + 50, x - 4, y + 80, x, 8)
    b.paint(ctx, None, "#2f6b4c", 5)
    for side, drop in ((-1, 44), (1, 60)):
        ctx.move_to(x, y + drop + 10)
        ctx.curve_to(x + side * 6, y + drop - 8, x + side * 18, y + drop - 10, x + side * 20, y + drop - 12)
        ctx.curve_to(x + side * 20, y + drop + 4, x + side * 10, y + drop + 10, x, y + drop + 10)
        b.paint(ctx, "#4d8d62", LINE, 1.8)
    petals = {"spade": 3, "heart": 8, "club": 5, "diamond": 6}[name]
    if name == "spade":
        for turn in (-34, 34, 0):
            with b.placed(ctx, x, y + 12, 1, turn):
                b.mirrored(ctx, (0, -36), [(13, -22, 12, -2, 0, 2)])
                b.paint(ctx, jewel if turn else b.mix(jewel, b.IVORY, 0.45), LINE, 2)
        return
    for i in range(petals):
        with b.placed(ctx, x, y, 1, 360 * i / petals):
            b.mirrored(ctx, (0, -22), [(13, -20, 10, -4, 0, 0)])
            b.paint(ctx, jewel if i % 2 == 0 or petals % 2 else b.mix(jewel, b.IVORY, 0.4), LINE, 2)
    b.disc(ctx, x, y, 6.5)
    b.paint(ctx, b.GOLD_LIGHT, LINE, 2)


def king(ctx, name):
    cloth, lining, jewel, hair = DRESS[name]
    for side in (-1, 1):
        ctx.move_to(side * 20, -140)
        ctx.curve_to(side * 48, -140, side * 40, -104, side * 52, -78)
        ctx.curve_to(side * 40, -66, side * 28, -72, side * 18, -82)
        ctx.close_path()
        b.paint(ctx, hair, LINE, 2.6)
        ctx.move_to(side * 35, -126)
        ctx.curve_to(side * 38, -104, side * 36, -92, side * 44, -78)
        b.paint(ctx, None, b.mix(hair, b.IVORY, 0.35), 2)
    face(ctx, -144, -76, 30, "#a63b34")
    b.mirrored(ctx, (0, -97), [(10, -104, 20, -98, 30, -112), (32, -84, 18, -58, 0, -46)])
    b.paint(ctx, hair, LINE, 2.6)
    for x, drop in ((-14, -70), (-7, -60), (0, -55), (7, -60), (14, -70)):
        ctx.move_to(x * 0.9, -84)
        ctx.line_to(x * 0.7, drop)
        b.paint(ctx, None, b.mix(hair, b.IVORY, 0.35), 1.8)
    ctx.move_to(-7, -90)
    ctx.curve_to(-3, -86, 3, -86, 7, -90)
    b.paint(ctx, None, "#d9776a", 4)
    b.polygon(ctx, [(-33, -136), (-42, -172), (-24, -158), (-14, -178), (0, -160), (14, -178), (24, -158), (42, -172),
                    (33, -136)])
    b.paint(ctx, b.gradient(-178, -136, b.GOLD_LIGHT, b.GOLD), LINE, 2.8)
    for x, y in ((-42, -173), (-14, -179), (14, -179), (42, -173)):
        b.disc(ctx, x, y, 4.5)
        b.paint(ctx, jewel, LINE, 2)
    b.rounded(ctx, -35, -143, 70, 12, 4)
    b.paint(ctx, cloth, LINE, 2.6)
    for x in (-22, 0, 22):
        b.polygon(ctx, [(x - 6, -137), (x, -141), (x + 6, -137), (x, -133)])
        b.paint(ctx, b.GOLD_LIGHT)


def queen(ctx, name):
    cloth, lining, jewel, hair = DRESS[name]
    # a pleated collar stands like a fan behind the head
    for i in range(13):
        with b.placed(ctx, 0, -74, 1, -84 + 14 * i):
            b.polygon(ctx, [(-7, -58), (0, -64), (7, -58), (2, 0), (-2, 0)])
            b.paint(ctx, b.IVORY if i % 2 == 0 else lining, LINE, 1.8)
    b.mirrored(ctx, (0, -160), [(34, -160, 46, -138, 43, -112), (42, -98, 46, -88, 34, -78),
                               (20, -72, 10, -72, 0, -72)])
    b.paint(ctx, hair, LINE, 2.6)
    b.polygon(ctx, [(-11, -88), (11, -88), (13, -64), (0, -52), (-13, -64)])
    b.paint(ctx, SHADE, LINE, 2.4)
    face(ctx, -146, -80, 27, "#c3262f")
    for side in (-1, 1):
        ctx.move_to(0, -150)
        ctx.curve_to(side * 10, -132, side * 26, -132, side * 30, -108)
        ctx.curve_to(side * 36, -124, side * 32, -150, 0, -152)
        b.paint(ctx, hair, LINE, 2.2)
        for drop in (0, 1):
            ctx.move_to(side * (33 + 4 * drop), -126 + 6 * drop)
            ctx.curve_to(side * 38, -108, side * 34, -98, side * (34 + 2 * drop), -86)
            b.paint(ctx, None, b.mix(hair, b.IVORY, 0.35), 1.8)
        b.polygon(ctx, [(side * 31, -92), (side * 35, -83), (side * 31, -74), (side * 27, -83)])
        b.paint(ctx, b.GOLD_LIGHT, LINE, 1.8)
    ctx.move_to(-32, -146)
    ctx.curve_to(-38, -158, -36, -166, -34, -172)
    ctx.line_to(-19, -161)
    ctx.line_to(0, -184)
    ctx.line_to(19, -161)
    ctx.line_to(34, -172)
    ctx.curve_to(36, -166, 38, -158, 32, -146)
    ctx.curve_to(14, -153, -14, -153, -32, -146)
    ctx.close_path()
    b.paint(ctx, b.gradient(-184, -146, b.GOLD_LIGHT, b.GOLD), LINE, 2.6)
    b.suit(ctx, name, 0, -164, 14)
    b.paint(ctx, cloth)
    for x, y in ((-34, -173), (34, -173)):
        b.disc(ctx, x, y, 4)
        b.paint(ctx, jewel, LINE, 2)
    for i in range(-2, 3):
        b.disc(ctx, i * 8, -58 + 5 - abs(i) * 3, 4.2)
        b.paint(ctx, b.IVORY, LINE, 1.5)


def jack(ctx, name):
    cloth, lining, jewel, hair = DRESS[name]
    b.mirrored(ctx, (0, -150), [(34, -150, 40, -130, 40, -84), (30, -78, 12, -80, 0, -80)])
    b.paint(ctx, hair, LINE, 2.6)
    b.polygon(ctx, [(-12, -88), (12, -88), (14, -66), (0, -54), (-14, -66)])
    b.paint(ctx, SHADE, LINE, 2.4)
    face(ctx, -146, -79, 28, "#b2443a")
    for side in (-1, 1):
        ctx.move_to(side * 4, -142)
        ctx.line_to(side * 29, -142)
        ctx.curve_to(side * 32, -126, side * 30, -112, side * 27, -102)
        ctx.curve_to(side * 24, -122, side * 14, -128, side * 4, -130)
        ctx.close_path()
        b.paint(ctx, hair, LINE, 2.2)
        ctx.move_to(side * 35, -120)
        ctx.line_to(side * 35, -88)
        b.paint(ctx, None, b.mix(hair, b.IVORY, 0.35), 1.8)
    # collar points
    for side in (-1, 1):
        b.polygon(ctx, [(side * 3, -58), (side * 15, -72), (side * 40, -62), (side * 24, -44)])
        b.paint(ctx, b.IVORY, LINE, 2.2)
    # feather, then the soft cap over its root
    ctx.move_to(-22, -152)
    ctx.curve_to(-20, -190, 20, -192, 58, -170)
    ctx.curve_to(40, -166, 40, -160, 46, -154)
    ctx.curve_to(20, -156, -2, -158, -22, -146)
    ctx.close_path()
    b.paint(ctx, b.IVORY, LINE, 2.4)
    ctx.move_to(-18, -156)
    ctx.curve_to(0, -176, 24, -176, 48, -168)
    b.paint(ctx, None, jewel, 2.4)
    ctx.move_to(-36, -142)
    ctx.curve_to(-52, -156, -40, -174, -14, -168)
    ctx.curve_to(14, -164, 36, -160, 37, -142)
    ctx.close_path()
    b.paint(ctx, cloth, LINE, 2.8)
    b.rounded(ctx, -38, -146, 76, 11, 5)
    b.paint(ctx, b.GOLD, LINE, 2.4)
    b.disc(ctx, -22, -153, 7)
    b.paint(ctx, b.GOLD_LIGHT, LINE, 2.2)


FIGURES = {"K": king, "Q": queen, "J": jack}


def court_half(ctx, rank, name):
    cloth, lining, jewel, _ = DRESS[name]
    b.rays(ctx, 0, -100, 260, 18, 5)
    b.paint(ctx, b.mix(lining, b.IVORY, 0.45))
    if rank == "Q":
        FIGURES[rank](ctx, name)
        robe_below(ctx, cloth, lining)
    else:
        robe(ctx, cloth, lining)
        FIGURES[rank](ctx, name)
    emblem(ctx, rank, name, 76, jewel)
    hand(ctx, 76, -40, b.GOLD_LIGHT)
    b.suit(ctx, name, -73, -161, 36)
    b.paint(ctx, b.SUIT_COLOR[name])


def robe_below(ctx, cloth, lining):
    """A gown with an open neck, put on after the queen's head."""
    ctx.move_to(-WIDE - 5, 5)
    ctx.line_to(-WIDE - 5, -30)
    ctx.curve_to(-84, -58, -60, -66, -32, -68)
    ctx.curve_to(-28, -48, -14, -40, 0, -38)
    ctx.curve_to(14, -40, 28, -48, 32, -68)
    ctx.curve_to(60, -66, 84, -58, WIDE + 5, -30)
    ctx.line_to(WIDE + 5, 5)
    ctx.close_path()
    b.paint(ctx, cloth, LINE, 3)
    for half, color in ((26, b.GOLD), (18, lining), (9, cloth)):
        b.polygon(ctx, [(0, -36), (half, -10), (half * 0.6, 6), (-half * 0.6, 6), (-half, -10)])
        b.paint(ctx, color, LINE, 1.8)
    for side in (-1, 1):
        ctx.move_to(side * 32, -66)
        ctx.curve_to(side * 28, -46, side * 14, -38, 0, -36)
        b.paint(ctx, None, b.GOLD_LIGHT, 4)
        for radius in (16, 26, 36):
            ctx.new_sub_path()
            ctx.arc(side * 68, 4, radius, math.pi, 2 * math.pi)
            b.paint(ctx, None, b.GOLD_LIGHT, 2.4)


def joker_half(ctx, red):
    main, second, pale = ((b.RED, "#f0a92e", "#f7d9c4") if red else ("#2a3a45", "#8fa3a8", "#dfe4df"))
    b.rays(ctx, 0, -100, 260, 20, 4.5)
    b.paint(ctx, b.mix(pale, b.IVORY, 0.3))
    # harlequin coat
    ctx.save()
    ctx.move_to(-WIDE - 5, 5)
    ctx.line_to(-WIDE - 5, -22)
    ctx.curve_to(-80, -60, -50, -66, 0, -66)
    ctx.curve_to(50, -66, 80, -60, WIDE + 5, -22)
    ctx.line_to(WIDE + 5, 5)
    ctx.close_path()
    shape = ctx.copy_path()
    ctx.clip()
    ctx.rectangle(-120, -80, 240, 90)
    b.paint(ctx, main)
    for row in range(-3, 2):
        for column in range(-4, 5):
            x, y = column * 30 + (row % 2) * 15, row * 24 + 0
            b.polygon(ctx, [(x, y - 24), (x + 15, y), (x, y + 24), (x - 15, y)])
            if row % 2 == 0:
                b.paint(ctx, second, LINE, 1.6)
            else:
                b.paint(ctx, None, LINE, 1.6)
    ctx.restore()
    ctx.append_path(shape)
    b.paint(ctx, None, LINE, 3)
    # ruff with bells
    for i in range(7):
        x = -54 + 18 * i
        y = -48 + 10 * (1 - (x / 54) ** 2)
        b.polygon(ctx, [(x - 11, -72), (x + 11, -72), (x * 1.15, y)])
        b.paint(ctx, b.IVORY if i % 2 == 0 else second, LINE, 2)
        b.disc(ctx, x * 1.15, y + 2, 4.4)
        b.paint(ctx, b.GOLD_LIGHT, LINE, 1.8)
    face(ctx, -140, -68, 31, "#b8262c")
    ctx.move_to(-15, -82)
    ctx.curve_to(-8, -72, 8, -72, 15, -82)
    b.paint(ctx, None, "#b8262c", 3.6)
    for side in (-1, 1):
        b.polygon(ctx, [(side * 21, -98), (side * 25.5, -92), (side * 21, -86), (side * 16.5, -92)])
        b.paint(ctx, main if red else "#56707a")
    # cap: two drooping horns, one upright
    for side, color in ((-1, main), (1, second)):
        ctx.move_to(0, -126)
        ctx.line_to(side * 36, -124)
        ctx.curve_to(side * 42, -142, side * 60, -142, side * 70, -116)
        ctx.curve_to(side * 86, -168, side * 34, -186, 0, -160)
        ctx.close_path()
        b.paint(ctx, color, LINE, 2.8)
        b.disc(ctx, side * 71, -108, 8.5)
        b.paint(ctx, b.GOLD_LIGHT, LINE, 2.4)
    b.mirrored(ctx, (0, -184), [(12, -168, 24, -150, 22, -126), (12, -126, 6, -126, 0, -126)])
    b.paint(ctx, pale, LINE, 2.6)
    b.disc(ctx, 0, -181, 8)
    b.paint(ctx, b.GOLD_LIGHT, LINE, 2.4)
    b.rounded(ctx, -38, -134, 76, 13, 5)
    b.paint(ctx, b.GOLD, LINE, 2.6)
    for x in (-24, -8, 8, 24):
        b.disc(ctx, x, -127.5, 2.6)
        b.paint(ctx, LINE)


def panel(ctx, x, y, half, accent, ground):
    """A framed panel around (x, y) with the half figure twice, joined by a sash."""
    ctx.save()
    ctx.translate(x, y)
    b.rounded(ctx, -WIDE, -TALL, 2 * WIDE, 2 * TALL, 10)
    b.paint(ctx, ground)
    for turn in (0, 180):
        ctx.save()
        b.rounded(ctx, -WIDE, -TALL, 2 * WIDE, 2 * TALL, 10)
        ctx.clip()
        ctx.rotate(math.radians(turn))
        ctx.rectangle(-WIDE, -TALL, 2 * WIDE, TALL)
        ctx.clip()
        half(ctx)
        ctx.restore()
    ctx.rectangle(-WIDE, -9, 2 * WIDE, 18)
    b.paint(ctx, b.GOLD, LINE, 2.4)
    for i in range(-4, 5):
        b.polygon(ctx, [(i * 22 - 8, 0), (i * 22, -5.5), (i * 22 + 8, 0), (i * 22, 5.5)])
        b.paint(ctx, accent if i % 2 == 0 else b.IVORY)
    b.rounded(ctx, -WIDE, -TALL, 2 * WIDE, 2 * TALL, 10)
    b.paint(ctx, None, accent, 5)
    b.rounded(ctx, -WIDE + 4, -TALL + 4, 2 * WIDE - 8, 2 * TALL - 8, 7)
    b.paint(ctx, None, b.GOLD_LIGHT, 2)
    ctx.restore()
