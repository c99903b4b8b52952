"""Fingers on the window, and frames going by."""
import time

from kivy.base import EventLoop
from kivy.core.window import Window
from kivy.input.motionevent import MotionEvent

from OrvikCode.widgetry import is_new_at


class Finger(MotionEvent):
    def __init__(self, x, y):
        super().__init__("test", 1, {"x": x / Window.width, "y": y / Window.height}, is_touch=True, type_id="touch")

    def depack(self, place):
        self.sx, self.sy = place["x"], place["y"]
        self.profile = ["pos"]
        super().depack(place)


def frames(count=4):
    for _ in range(count):
        EventLoop.idle()


def until(condition, seconds=10):
    end = time.monotonic() + seconds
    while not condition() and time.monotonic() < end:
        frames(1)
    return condition()


def tap(widget):
    """As soon as it can be heard: what has just come up hears nothing for a moment."""
    assert until(lambda: not is_new_at(*widget.to_window(*widget.center)))
    tap_at_once(widget)
    frames()


def tap_at_once(widget):
    finger = Finger(*widget.to_window(*widget.center))
    for kind in ("begin", "end"):
        EventLoop.post_dispatch_input(kind, finger)
        frames(1)
