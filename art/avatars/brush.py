"""Soft flat shapes on a square of 100 by 100 units."""
import math
from contextlib import contextmanager

import cairo

INK = "#3a2a2a"


def rgb(colour):
    return tuple(int(colour[i:i + 2], 16) / 255 for i in (1, 3, 5))


def mix(colour, other, share):
    pairs = zip(rgb(colour), rgb(other))
    return "#" + "".join(f"{round(255 * (a + (b - a) * share)):02x}" for a, b in pairs)


class Brush:
    def __init__(self, size):
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, size, size)
        self.cr = cairo.Context(self.surface)
        self.cr.scale(size / 100, size / 100)
        self.cr.set_antialias(cairo.ANTIALIAS_BEST)
        self.cr.set_line_cap(cairo.LINE_CAP_ROUND)
        self.cr.set_line_join(cairo.LINE_JOIN_ROUND)

    def fill(self, colour, alpha=1.0):
        """Lit from above: a little lighter at the top of the shape, a little darker below."""
        _, top, _, bottom = self.cr.fill_extents()
        light = cairo.LinearGradient(0, top, 0, bottom)
        light.add_color_stop_rgba(0, *rgb(mix(colour, "#ffffff", 0.12)), alpha)
        light.add_color_stop_rgba(1, *rgb(mix(colour, "#402040", 0.10)), alpha)
        self.cr.set_source(light)
        self.cr.fill()

    def _oval_path(self, x, y, rx, ry, turn=0):
        self.cr.save()
        self.cr.translate(x, y)
        self.cr.rotate(math.radians(turn))
        self.cr.scale(rx, ry)
        self.cr.new_sub_path()
        self.cr.arc(0, 0, 1, 0, 2 * math.pi)
        self.cr.restore()

    def oval(self, x, y, rx, ry, colour, turn=0, alpha=1.0):
        self._oval_path(x, y, rx, ry, turn)
        self.fill(colour, alpha)

    def ovals(self, x, y, rx, ry, colour, turn=0, alpha=1.0):
        """The same oval left and right of the middle, x away from it."""
        self.oval(50 - x, y, rx, ry, colour, -turn, alpha)
        self.oval(50 + x, y, rx, ry, colour, turn, alpha)

    def _blob_path(self, points):
        """A closed smooth curve through the points."""
        count = len(points)
        self.cr.move_to(*points[0])
        for i in range(count):
            before, start, end, after = (points[(i + k) % count] for k in (-1, 0, 1, 2))
            self.cr.curve_to(start[0] + (end[0] - before[0]) / 6, start[1] + (end[1] - before[1]) / 6,
                             end[0] - (after[0] - start[0]) / 6, end[1] - (after[1] - start[1]) / 6, *end)
        self.cr.close_path()

    def blob(self, points, colour, alpha=1.0):
        self._blob_path(points)
        self.fill(colour, alpha)

    def blobs(self, points, colour, alpha=1.0):
        """The shape and its mirror image."""
        self.blob(points, colour, alpha)
        self.blob([(100 - x, y) for x, y in points], colour, alpha)

    def poly(self, points, colour, round_by=2.0):
        """A shape with straight sides and softened corners."""
        self.cr.move_to(*points[0])
        for point in points[1:]:
            self.cr.line_to(*point)
        self.cr.close_path()
        self.cr.set_source_rgb(*rgb(colour))
        self.cr.set_line_width(round_by)
        self.cr.stroke_preserve()
        self.fill(colour)

    def polys(self, points, colour, round_by=2.0):
        self.poly(points, colour, round_by)
        self.poly([(100 - x, y) for x, y in points], colour, round_by)

    def line(self, points, colour=INK, width=1.6):
        """A soft line: two points are straight, three bend, four are a curve with two handles."""
        start, *rest = points
        self.cr.move_to(*start)
        if len(rest) == 1:
            self.cr.line_to(*rest[0])
        elif len(rest) == 2:
            (hx, hy), end = rest
            self.cr.curve_to(start[0] + (hx - start[0]) * 2 / 3, start[1] + (hy - start[1]) * 2 / 3,
                             end[0] + (hx - end[0]) * 2 / 3, end[1] + (hy - end[1]) * 2 / 3, *end)
        else:
            self.cr.curve_to(*rest[0], *rest[1], *rest[2])
        self.cr.set_source_rgb(*rgb(colour))
        self.cr.set_line_width(width)
        self.cr.stroke()

    def lines(self, points, colour=INK, width=1.6):
        self.line(points, colour, width)
        self.line([(100 - x, y) for x, y in points], colour, width)

    def ring(self, x, y, r, colour, width):
        self._oval_path(x, y, r, r)
        self.cr.set_source_rgb(*rgb(colour))
        self.cr.set_line_width(width)
        self.cr.stroke()

    @contextmanager
    def within_oval(self, x, y, rx, ry):
        """What is drawn meanwhile stays inside the oval."""
        self.cr.save()
        self._oval_path(x, y, rx, ry)
        self.cr.clip()
        yield
        self.cr.restore()

    @contextmanager
    def tilted(self, degrees, x=50, y=78):
        """What is drawn meanwhile leans to one side around a point."""
        self.cr.save()
        self.cr.translate(x, y)
        self.cr.rotate(math.radians(degrees))
        self.cr.translate(-x, -y)
        yield
        self.cr.restore()
