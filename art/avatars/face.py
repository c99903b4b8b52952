"""Eyes, mouths and cheeks, in the moods that an avatar goes through."""
from soft_brush import INK

MOODS = ("calm", "glad", "wink")
TILT = {"calm": 0, "glad": -4, "wink": 5}


def open_eye(b, x, y, size, iris=None):
    if iris:
        b.oval(x, y, size * 1.25, size * 1.35, "#ffffff")
        b.oval(x, y, size * 1.0, size * 1.1, iris)
        b.oval(x, y, size * 0.62, size * 0.72, "#1f1a24")
    else:
        b.oval(x, y, size * 0.92, size * 1.15, "#2a2028")
    b.oval(x - size * 0.28, y - size * 0.42, size * 0.34, size * 0.38, "#ffffff")
    b.oval(x + size * 0.3, y + size * 0.45, size * 0.16, size * 0.16, "#ffffff")


def shut_eye(b, x, y, size, colour=INK):
    b.line([(x - size, y + size * 0.45), (x, y - size * 1.25), (x + size, y + size * 0.45)], colour, 1.9)


def eyes(b, mood, gap=12, y=52, size=3.9, iris=None, ink=INK):
    for side in (-1, 1):
        if mood == "glad" or (mood == "wink" and side > 0):
            shut_eye(b, 50 + side * gap, y, size, ink)
        else:
            open_eye(b, 50 + side * gap, y, size, iris)


def cheeks(b, gap=18, y=60, colour="#ff8f8f", alpha=0.45):
    b.ovals(gap, y, 4.2, 2.8, colour, alpha=alpha)


def mouth(b, mood, y=63, width=5, ink=INK):
    if mood == "glad":
        b.cr.move_to(50 - width, y - 0.6)
        b.cr.curve_to(50 - width * 0.9, y + width * 1.45, 50 + width * 0.9, y + width * 1.45, 50 + width, y - 0.6)
        b.cr.close_path()
        b.fill("#8c2f3a")
        b.oval(50, y + width * 0.72, width * 0.5, width * 0.26, "#f58a8f")
    else:
        b.line([(50 - width, y - 0.4), (50, y + width * 0.95), (50 + width, y - 0.4)], ink, 1.7)


def snout_mouth(b, mood, y, width=4.2, ink=INK):
    """Two small bows below a nose, as cats and dogs have them."""
    if mood == "glad":
        mouth(b, mood, y + 0.6, width)
    b.lines([(50, y - 2), (50 - width * 0.15, y + 2.2), (50 - width, y + 1.2)], ink, 1.6)


def nose(b, y, rx=3.2, ry=2.3, colour="#3a2a2a"):
    b.blob([(50 - rx, y - ry * 0.5), (50, y - ry), (50 + rx, y - ry * 0.5), (50 + rx * 0.35, y + ry * 0.8),
            (50, y + ry), (50 - rx * 0.35, y + ry * 0.8)], colour)
    b.oval(50 - rx * 0.3, y - ry * 0.45, rx * 0.28, ry * 0.2, "#ffffff", alpha=0.6)
