"""The golden emblems of the records and the animations: star, crown, laurel, belt."""
import math

import brush as b


def gold_star(ctx, x, y, radius, width=4.0):
    """A star cut like a jewel: each point has a light and a dark side."""
    corners = []
    for i in range(10):
        reach = radius * (0.47 if i % 2 else 1)
        angle = math.radians(-90 + 36 * i)
        corners.append((x + reach * math.cos(angle), y + reach * math.sin(angle)))
    b.polygon(ctx, corners)
    b.paint(ctx, b.GOLD, b.GOLD_DARK, 2 * width)
    for i in range(10):
        b.polygon(ctx, [(x, y), corners[i], corners[(i + 1) % 10]])
        b.paint(ctx, ("#fbe3a0", "#dba23a")[i % 2])
    b.polygon(ctx, corners)
    b.paint(ctx, None, b.GOLD_DARK, width)


def crown(ctx, x, y, size, jewel=b.RED, width=3.0):
    with b.placed(ctx, x, y, size / 2):
        b.polygon(ctx, [(-0.78, 0.55), (-1, -0.42), (-0.48, -0.02), (0, -0.72),
                        (0.48, -0.02), (1, -0.42), (0.78, 0.55)])
        b.paint(ctx, b.gradient(-0.7, 0.6, "#fbe3a0", b.GOLD), b.GOLD_DARK, width)
        for px, py in ((-1, -0.46), (0, -0.78), (1, -0.46)):
            b.disc(ctx, px, py, 0.13)
            b.paint(ctx, jewel, b.GOLD_DARK, width * 0.8)
        b.rounded(ctx, -0.84, 0.48, 1.68, 0.30, 0.08)
        b.paint(ctx, b.GOLD_LIGHT, b.GOLD_DARK, width)
        for px in (-0.5, 0, 0.5):
            b.polygon(ctx, [(px - 0.14, 0.63), (px, 0.54), (px + 0.14, 0.63), (px, 0.72)])
            b.paint(ctx, jewel)


def laurel(ctx, x, y, radius, leaf=b.GOLD, width=2.5):
    """Two branches that meet below and open above."""
    for side in (-1, 1):
        ctx.new_sub_path()
        for step in range(19):
            angle = math.radians(90 - side * (6 + 7.2 * step))
            ctx.line_to(x + radius * math.cos(angle), y + radius * math.sin(angle))
        b.paint(ctx, None, b.GOLD_DARK, width * 1.6)
        for step in range(8):
            turn = 16 + 17 * step
            angle = math.radians(90 - side * turn)
            for lean, shade in ((34, "#fbe3a0"), (-34, leaf)):
                with b.placed(ctx, x + radius * math.cos(angle), y + radius * math.sin(angle),
                              radius * 0.30, -side * (turn - 90 + lean)):
                    b.mirrored(ctx, (0, -1), [(0.34, -0.6, 0.30, -0.15, 0, 0)])
                    b.paint(ctx, shade, b.GOLD_DARK, width)


def sparkle(ctx, x, y, size, alpha=1.0):
    b.star(ctx, x, y, size, size * 0.16, 4)
    b.paint(ctx, b.rgba("#fffbe8", alpha))


def clasp(ctx, x, y, radius, plate, rim, width=4.0):
    """An eight-sided plate with a stepped rim."""
    for reach, color in ((radius, rim), (radius * 0.84, plate)):
        b.polygon(ctx, [(x + reach * math.cos(math.radians(22.5 + 45 * i)),
                         y + reach * math.sin(math.radians(22.5 + 45 * i))) for i in range(8)])
        b.paint(ctx, color, b.INK, width)
