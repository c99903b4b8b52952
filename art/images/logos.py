"""The application's icon, still and moving, and the signs of the two sign-in services."""
import math

import cairo

import brush as b
import emblems

FAN = (("spade", -33), ("heart", -11), ("club", 11), ("diamond", 33))


def app_icon(size, raised=None):
    """Four aces in a hand; `raised` lifts one of them."""
    surface, ctx = b.canvas(size, size)
    ctx.scale(size / 512, size / 512)
    thin = size / 512
    b.rounded(ctx, 10, 10, 492, 492, 104)
    b.paint(ctx, b.gradient(0, 512, b.TEAL_LIGHT, b.TEAL, b.TEAL_DARK), b.GOLD, 14 * thin)
    ctx.save()
    b.rounded(ctx, 18, 18, 476, 476, 96)
    ctx.clip()
    b.rays(ctx, 256, 420, 560, 32, 2.8)
    b.paint(ctx, b.rgba(b.GOLD_LIGHT, 0.10))
    ctx.restore()
    for i, (name, turn) in enumerate(FAN):
        with b.placed(ctx, 256, 432, 0.86, turn):
            ctx.translate(0, -24 if i == raised else 0)
            b.rounded(ctx, -78, -362, 156, 226, 20)
            b.paint(ctx, b.rgba("#000000", 0.20), b.rgba("#000000", 0.10), 14 * thin)
            b.rounded(ctx, -78, -362, 156, 226, 20)
            b.paint(ctx, "#fffdf4" if i == raised else b.IVORY, b.GOLD if i == raised else "#8c8470", 5 * thin)
            b.suit(ctx, name, -22, -298, 88)
            b.paint(ctx, b.SUIT_COLOR[name])
    emblems.gold_star(ctx, 256, 396, 74, 5 * thin)
    return surface


def icon_frames(size=400):
    """The aces rise one after another and come back."""
    return [app_icon(size, card) for card in (None, 0, 1, 2, 3, None, 3, 2, 1, 0)]


def token(draw):
    surface, ctx = b.canvas(192, 192)
    b.disc(ctx, 96, 96, 92)
    b.paint(ctx, "#ffffff", "#c9c9c9", 3)
    draw(ctx)
    return surface


def google(ctx):
    ctx.set_line_cap(cairo.LINE_CAP_BUTT)
    for start, end, color in ((195, 318, "#ea4335"), (148, 196, "#fbbc05"), (44, 149, "#34a853"), (0, 45, "#4285f4")):
        ctx.new_sub_path()
        ctx.arc(96, 96, 46, math.radians(start), math.radians(end))
        b.paint(ctx, None, color, 21)
    ctx.rectangle(96, 86, 56, 20)
    b.paint(ctx, "#4285f4")


def apple(ctx):
    ctx.push_group()
    ctx.translate(94, 104)
    b.mirrored(ctx, (0, -32), [(14, -44, 50, -46, 50, -4), (50, 26, 30, 50, 16, 50), (10, 50, 8, 45, 0, 45)])
    b.paint(ctx, "#1d1d1f")
    ctx.set_operator(cairo.OPERATOR_CLEAR)
    b.disc(ctx, 56, -10, 19)
    ctx.fill()
    ctx.set_operator(cairo.OPERATOR_OVER)
    with b.placed(ctx, 10, -46, 1, 38):
        b.mirrored(ctx, (0, -22), [(13, -10, 11, 6, 0, 12)])
        b.paint(ctx, "#1d1d1f")
    ctx.pop_group_to_source()
    ctx.paint()
