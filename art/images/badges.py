"""The two animations at the end of a round: a new level and a new title."""
import math

import brush as b
import emblems

SIZE = 360
FRAMES = 8

SPARKS = ((58, 92, 0), (300, 74, 3), (318, 214, 5), (44, 226, 6), (108, 36, 2), (262, 318, 1), (92, 310, 4))


def light(ctx, frame, color):
    """Turning rays that fade towards the rim; the last frame leads into the first."""
    step = 360 / 12 / FRAMES
    for share, alpha in ((0.5, 0.55), (0.25, 0.55)):
        ctx.save()
        b.rays(ctx, 180, 180, 178, 12, frame * step - 360 / 12 * share / 2, share)
        ctx.clip()
        ctx.set_source(b.glow(180, 180, 178, color, alpha + 0.3))
        ctx.paint()
        ctx.restore()


def sparks(ctx, frame):
    for x, y, phase in SPARKS:
        shine = math.sin(math.pi * ((frame + phase) % FRAMES) / FRAMES) ** 2
        emblems.sparkle(ctx, x, y, 8 + 16 * shine, shine)


def pulse(frame):
    return 1 + 0.04 * math.sin(2 * math.pi * frame / FRAMES)


def level_up(frame):
    surface, ctx = b.canvas(SIZE, SIZE)
    light(ctx, frame, b.GOLD_LIGHT)
    with b.placed(ctx, 180, 180, pulse(frame)):
        b.disc(ctx, 0, 0, 104)
        b.paint(ctx, b.gradient(-104, 104, b.TEAL_LIGHT, b.TEAL_DARK), b.GOLD, 10)
        b.disc(ctx, 0, 0, 92)
        b.paint(ctx, None, b.GOLD_LIGHT, 2.5)
        emblems.gold_star(ctx, 0, -24, 60)
        # chevrons light up from below, one after another
        for i in range(3):
            lit = (frame // 2) % 4 == 3 - i or (frame // 2) % 4 == 0
            y = 26 + 15 * i
            half = 38 - 6 * i
            b.polygon(ctx, [(0, y), (half, y + 18), (half, y + 28), (0, y + 10), (-half, y + 28), (-half, y + 18)])
            b.paint(ctx, "#fff3c9" if lit else b.GOLD, b.TEAL_DARK, 3)
    sparks(ctx, frame)
    return surface


def title_up(frame):
    surface, ctx = b.canvas(SIZE, SIZE)
    light(ctx, frame, "#ffd9a0")
    with b.placed(ctx, 180, 176, pulse(frame)):
        b.disc(ctx, 0, 0, 86)
        b.paint(ctx, b.gradient(-86, 86, "#d8343f", "#7a1420"), b.GOLD, 9)
        b.disc(ctx, 0, 0, 76)
        b.paint(ctx, None, b.GOLD_LIGHT, 2.5)
        emblems.laurel(ctx, 0, 4, 104)
        emblems.crown(ctx, 0, -4, 104, b.TEAL_LIGHT)
        # ribbon under the wreath
        for side in (-1, 1):
            b.polygon(ctx, [(side * 40, 92), (side * 104, 84), (side * 90, 104), (side * 106, 122), (side * 40, 124)])
            b.paint(ctx, b.TEAL_DARK, b.GOLD_DARK, 3)
        b.rounded(ctx, -68, 86, 136, 36, 8)
        b.paint(ctx, b.TEAL, b.GOLD, 4)
        for x in (-40, 0, 40):
            emblems.gold_star(ctx, x, 105, 13, 1.5)
    sparks(ctx, frame)
    return surface
