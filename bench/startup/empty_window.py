"""The least that a Kivy application with our fonts can do: a window with one line of text."""
import os
import sys

os.environ.update(KIVY_NO_FILELOG="1", KIVY_NO_CONSOLELOG="1", KIVY_IMAGE="sdl2", KIVY_AUDIO="sdl2")

from kivy.app import App
from kivy.core.text import LabelBase
from kivy.core.window import Window
from kivy.uix.label import Label

LabelBase.register("Roboto", f"{sys.argv[1]}/NotoSansSC-Regular.ttf", fn_bold=f"{sys.argv[1]}/NotoSansSC-Bold.ttf")


class Empty(App):
    def build(self):
        Window.size = 800, 600
        return Label(text="Tessaly 岚棋")


Empty().run()
