"""What all picture generators share: the house colours, the suit shapes and a few drawing strokes.

Needs the packages python3-cairo, python3-pil and fonts-urw-base35.
"""
import io
import math
from contextlib import contextmanager
from pathlib import Path

import cairo
from PIL import Image

ASSETS = Path(__file__).resolve().parent.parent / "OrvikCode"

IVORY = "#fcf7ea"
CREAM = "#f3e6c8"
SAND = "#e9d6ab"
GOLD = "#cf9a36"
GOLD_LIGHT = "#f2d07c"
GOLD_DARK = "#8d6119"
INK = "#1b252d"
RED = "#c81e2b"
TEAL = "#14534f"
TEAL_DARK = "#0b3533"
TEAL_LIGHT = "#2c7b72"

SUITS = ("spade", "heart", "club", "diamond")
SUIT_COLOR = {"spade": INK, "heart": RED, "club": INK, "diamond": RED}


def rgba(color, alpha=1.0):
    """A colour written "#rrggbb" as cairo takes it."""
    return (*(int(color[i:i + 2], 16) / 255 for i in (1, 3, 5)), alpha)


def mix(a, b, share):
    """The colour that lies `share` of the way from a to b."""
    pairs = zip(rgba(a)[:3], rgba(b)[:3])
    return "#" + "".join(f"{round(255 * (x + (y - x) * share)):02x}" for x, y in pairs)


def canvas(width, height):
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, width, height)
    ctx = cairo.Context(surface)
    ctx.set_antialias(cairo.ANTIALIAS_BEST)
    ctx.set_line_join(cairo.LINE_JOIN_ROUND)
    ctx.set_line_cap(cairo.LINE_CAP_ROUND)
    return surface, ctx


def picture(surface):
    """The surface as a Pillow image (straight alpha)."""
    data = io.BytesIO()
    surface.write_to_png(data)
    return Image.open(data).convert("RGBA")


def save(surface, path):
    path.parent.mkdir(parents=True, exist_ok=True)
    picture(surface).save(path, optimize=True)


@contextmanager
def placed(ctx, x=0.0, y=0.0, scale=1.0, turn=0.0):
    """Draw around (x, y), scaled and turned (degrees)."""
    ctx.save()
    ctx.translate(x, y)
    ctx.rotate(math.radians(turn))
    ctx.scale(scale, scale)
    yield
    ctx.restore()


def paint(ctx, fill=None, line=None, width=2.5):
    """Fill and outline the current path; the line keeps its width under any scale."""
    if fill is not None:
        if isinstance(fill, str):
            ctx.set_source_rgba(*rgba(fill))
        elif isinstance(fill, tuple):
            ctx.set_source_rgba(*fill)
        else:
            ctx.set_source(fill)
        ctx.fill_preserve()
    if line is not None:
        ctx.set_source_rgba(*(rgba(line) if isinstance(line, str) else line))
        ctx.save()
        ctx.identity_matrix()
        ctx.set_line_width(width)
        ctx.stroke_preserve()
        ctx.restore()
    ctx.new_path()


def polygon(ctx, points):
    ctx.move_to(*points[0])
    for point in points[1:]:
        ctx.line_to(*point)
    ctx.close_path()


def mirrored(ctx, start, curves):
    """A shape symmetric about x = 0: `curves` run down its right side from `start`, then back up the left."""
    ctx.move_to(*start)
    ends = [start]
    for curve in curves:
        ctx.curve_to(*curve)
        ends.append(curve[4:])
    for curve, end in zip(reversed(curves), reversed(ends[:-1])):
        ctx.curve_to(-curve[2], curve[3], -curve[0], curve[1], -end[0], end[1])
    ctx.close_path()


def disc(ctx, x, y, radius):
    ctx.new_sub_path()
    ctx.arc(x, y, radius, 0, 2 * math.pi)
    ctx.close_path()


def oval(ctx, x, y, rx, ry):
    ctx.save()
    ctx.translate(x, y)
    ctx.scale(rx, ry)
    disc(ctx, 0, 0, 1)
    ctx.restore()


def rounded(ctx, x, y, width, height, radius):
    ctx.new_sub_path()
    ctx.arc(x + width - radius, y + radius, radius, -math.pi / 2, 0)
    ctx.arc(x + width - radius, y + height - radius, radius, 0, math.pi / 2)
    ctx.arc(x + radius, y + height - radius, radius, math.pi / 2, math.pi)
    ctx.arc(x + radius, y + radius, radius, math.pi, 1.5 * math.pi)
    ctx.close_path()


def star(ctx, x, y, outer, inner, points=5, turn=-90):
    corners = []
    for i in range(2 * points):
        radius = inner if i % 2 else outer
        angle = math.radians(turn + 180 * i / points)
        corners.append((x + radius * math.cos(angle), y + radius * math.sin(angle)))
    polygon(ctx, corners)


def rays(ctx, x, y, radius, count, turn=0.0, share=0.5):
    """Wedges of a sunburst; `share` of the circle is covered."""
    for i in range(count):
        start = math.radians(turn + 360 * i / count)
        ctx.move_to(x, y)
        ctx.arc(x, y, radius, start, start + 2 * math.pi * share / count)
        ctx.close_path()


def gradient(y0, y1, *colors, alpha=1.0):
    """A vertical run through the colours."""
    run = cairo.LinearGradient(0, y0, 0, y1)
    for i, color in enumerate(colors):
        run.add_color_stop_rgba(i / (len(colors) - 1), *rgba(color, alpha))
    return run


def glow(x, y, radius, color, alpha):
    """Light that fades out from (x, y)."""
    run = cairo.RadialGradient(x, y, 0, x, y, radius)
    run.add_color_stop_rgba(0, *rgba(color, alpha))
    run.add_color_stop_rgba(1, *rgba(color, 0))
    return run


def suit(ctx, name, x, y, size):
    """The path of a suit, `size` high, centred on (x, y)."""
    ctx.save()
    ctx.translate(x, y)
    ctx.scale(size / 2, size / 2)
    if name == "heart":
        mirrored(ctx, (0, -0.56), [(0.08, -0.82, 0.27, -0.95, 0.50, -0.95),
                                   (0.78, -0.95, 1.00, -0.72, 1.00, -0.40),
                                   (1.00, 0.14, 0.34, 0.52, 0.00, 1.00)])
    elif name == "diamond":
        mirrored(ctx, (0, -1), [(0.20, -0.66, 0.50, -0.28, 0.76, 0.00),
                                (0.50, 0.28, 0.20, 0.66, 0.00, 1.00)])
    elif name == "spade":
        mirrored(ctx, (0, -1), [(0.26, -0.58, 0.94, -0.22, 0.94, 0.26),
                                (0.94, 0.54, 0.74, 0.71, 0.50, 0.71),
                                (0.33, 0.71, 0.17, 0.63, 0.09, 0.48),
                                (0.11, 0.74, 0.20, 0.90, 0.36, 1.00),
                                (0.20, 1.00, 0.10, 1.00, 0.00, 1.00)])
    else:
        for cx, cy in ((0, -0.54), (-0.52, 0.20), (0.52, 0.20)):
            disc(ctx, cx, cy, 0.455)
        polygon(ctx, [(-0.24, -0.30), (0.24, -0.30), (0.30, 0.25), (-0.30, 0.25)])
        mirrored(ctx, (0, 0), [(0.04, 0.0, 0.07, 0.0, 0.10, 0.10),
                               (0.11, 0.70, 0.20, 0.90, 0.36, 1.00),
                               (0.20, 1.00, 0.10, 1.00, 0.00, 1.00)])
    ctx.restore()


def lettering(ctx, text, family, x, y, height, width=None, bold=True, spacing=0.0):
    """The path of a text whose capitals are `height` high, centred on (x, y); narrowed to `width` if wider."""
    weight = cairo.FONT_WEIGHT_BOLD if bold else cairo.FONT_WEIGHT_NORMAL
    ctx.select_font_face(family, cairo.FONT_SLANT_NORMAL, weight)
    ctx.set_font_size(100)
    capital = ctx.text_extents("H").height
    extents = ctx.text_extents(text)
    tall = height / capital
    wide = min(tall, width / extents.width) if width else tall
    ctx.save()
    ctx.translate(x, y)
    ctx.scale(wide, tall)
    ctx.move_to(-extents.width / 2 - extents.x_bearing, capital / 2)
    ctx.text_path(text)
    ctx.restore()


def jester(ctx, main, second, line=INK, width=3.0):
    """A jester's cap with three bells in the box from -1 to 1: the sign of a joker."""
    for side in (-1, 1):
        ctx.move_to(side * 0.06, 0.50)
        ctx.line_to(side * 0.60, 0.50)
        ctx.curve_to(side * 0.60, 0.18, side * 0.70, 0.02, side * 0.86, 0.12)
        ctx.curve_to(side * 0.98, -0.48, side * 0.30, -0.72, side * 0.02, -0.16)
        ctx.close_path()
        paint(ctx, main, line, width)
    mirrored(ctx, (0, -0.78), [(0.20, -0.42, 0.40, -0.10, 0.36, 0.50), (0.2, 0.5, 0.1, 0.5, 0, 0.5)])
    paint(ctx, second, line, width)
    for x, y in ((0, -0.80), (-0.84, 0.20), (0.84, 0.20)):
        disc(ctx, x, y, 0.155)
        paint(ctx, GOLD_LIGHT, line, width)
    rounded(ctx, -0.68, 0.46, 1.36, 0.34, 0.12)
    paint(ctx, GOLD, line, width)
