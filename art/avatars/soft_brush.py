"""Soft flat shapes on a square of 100 by 100 units."""
import math
from contextlib import contextmanager

from brush import canvas, gradient, mix, oval, polygon, rgba

INK = "#3a2a2a"


class SoftBrush:
    def __init__(self, size):
        self.surface, self.cr = canvas(size, size)
        self.cr.scale(size / 100, size / 100)

    def fill(self, colour, alpha=1.0):
        """Lit from above: a little lighter at the top of the shape, a little darker below."""
        _, top, _, bottom = self.cr.fill_extents()
        self.cr.set_source(gradient(top, bottom, mix(colour, "#ffffff", 0.12), mix(colour, "#402040", 0.10), alpha=alpha))
        self.cr.fill()

    def _oval_path(self, x, y, rx, ry, turn=0):
        self.cr.save()
        self.cr.translate(x, y)
        self.cr.rotate(math.radians(turn))
        oval(self.cr, 0, 0, rx, ry)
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
        polygon(self.cr, points)
        self.cr.set_source_rgba(*rgba(colour))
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
        self.cr.set_source_rgba(*rgba(colour))
        self.cr.set_line_width(width)
        self.cr.stroke()

    def lines(self, points, colour=INK, width=1.6):
        self.line(points, colour, width)
        self.line([(100 - x, y) for x, y in points], colour, width)

    def ring(self, x, y, r, colour, width):
        self._oval_path(x, y, r, r)
        self.cr.set_source_rgba(*rgba(colour))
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
