"""The back of the cards: a golden fan pattern on green, the same both ways up."""
import math

import brush as b

WIDTH, HEIGHT = 390, 450


def scales(ctx):
    """Rows of overlapping fans."""
    radius = 362 / 8
    for row in range(-1, 12):
        for column in range(-1, 6):
            x = 14 + column * 2 * radius + (row % 2) * radius
            y = row * radius / 2 + 20
            for part, color in ((1, b.GOLD), (0.91, b.TEAL_DARK), (0.62, b.GOLD), (0.53, b.TEAL)):
                b.disc(ctx, x, y, radius * part)
                b.paint(ctx, b.mix(color, b.TEAL, 0.25))


def card_back():
    surface, ctx = b.canvas(WIDTH, HEIGHT)
    b.rounded(ctx, 1.5, 1.5, WIDTH - 3, HEIGHT - 3, 26)
    b.paint(ctx, b.IVORY, "#8c8470", 3)
    b.rounded(ctx, 17, 17, WIDTH - 34, HEIGHT - 34, 16)
    b.paint(ctx, b.TEAL_DARK)
    ctx.save()
    for turn in (0, 180):
        ctx.save()
        ctx.translate(WIDTH / 2, HEIGHT / 2)
        ctx.rotate(math.radians(turn))
        ctx.translate(-WIDTH / 2, -HEIGHT / 2)
        ctx.rectangle(0, 0, WIDTH, HEIGHT / 2)
        ctx.clip()
        b.rounded(ctx, 28, 28, WIDTH - 56, HEIGHT - 56, 10)
        ctx.clip()
        scales(ctx)
        ctx.restore()
    ctx.restore()
    b.rounded(ctx, 28, 28, WIDTH - 56, HEIGHT - 56, 10)
    b.paint(ctx, None, b.GOLD_LIGHT, 4)

    with b.placed(ctx, WIDTH / 2, HEIGHT / 2):
        for reach, fill, line in ((134, b.TEAL_DARK, b.GOLD_LIGHT), (122, b.TEAL, b.GOLD)):
            b.polygon(ctx, [(0, -reach), (reach * 0.82, 0), (0, reach), (-reach * 0.82, 0)])
            b.paint(ctx, fill, line, 4)
        b.star(ctx, 0, 0, 74, 30, 8)
        b.paint(ctx, b.GOLD, b.GOLD_LIGHT, 3)
        b.disc(ctx, 0, 0, 34)
        b.paint(ctx, b.TEAL_DARK, b.GOLD_LIGHT, 3)
        b.star(ctx, 0, 0, 25, 9, 4)
        b.paint(ctx, b.GOLD_LIGHT)
    return surface
