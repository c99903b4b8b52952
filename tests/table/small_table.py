"""A table with all the widgets that GameScreen works on, and nothing more."""

from types import SimpleNamespace

from kivy.core.window import Window
from kivy.graphics import Color, Rectangle
from kivy.uix.floatlayout import FloatLayout
from kivy.uix.label import Label
from kivy.uix.widget import Widget

from OrvikCode import tessaly, widgetry


def small_table():
    table = tessaly.GameScreen(size=Window.size)
    with table.canvas.before:
        Color(0.10, 0.32, 0.22, 1)
        Rectangle(size=(4000, 4000))

    def place(widget, x, y, width, height):
        widget.size_hint = (width, height)
        widget.pos_hint = {"x": x, "y": y}
        table.add_widget(widget)
        return widget

    def button(x, y, width=0.08):
        return place(widgetry.RoundedButtonImg(disabled=True), x, y, width, 0.06)

    table.top_bar = place(Widget(), 0, 0.92, 1, 0.08)
    table.bottom_card_box = place(FloatLayout(), 0.35, 0.5, 0.3, 0.2)
    table.player_trick_box = [place(FloatLayout(), 0.3, 0.3, 0.4, 0.15) for _ in range(4)]
    table.player2_trick_box = table.player_trick_box[2]
    table.bottom_bar = place(Widget(), 0, 0, 1, 0.2)
    table.hand_layout = place(FloatLayout(), 0.15, 0, 0.7, 0.2)

    table.message_label = place(Label(), 0, 0.26, 1, 0.05)
    table.score_label_2 = button(0, 0.8)
    table.called_img, table.trump_img = button(0.1, 0.8), button(0.2, 0.8)
    table.calling_buttons = [button(0.1 + 0.09 * i, 0.21) for i in range(6)]
    table.assign_button, table.play_button = button(0.7, 0.21, 0.1), button(0.82, 0.21, 0.1)
    table.save_button, table.history_button, table.auto_play_button = (button(0.5 + i / 10, 0.93) for i in range(3))
    seats = [(0.01, 0.03), (0.88, 0.45), (0.45, 0.8), (0.02, 0.45)]
    for name in ("player_name_label", "player_title_label", "player_host_label"):
        setattr(table, name, [Label(size_hint=(None, None)) for _ in seats])
    table.player_img = [place(widgetry.RobustImage(), x, y, 0.1, 0.12) for x, y in seats]
    table.player1_img, table.player2_img, table.player3_img = table.player_img[1:]
    table.deck_img = place(widgetry.FitImage(source=tessaly.EMPTY_IMAGE), 0.4, 0.5, None, None)
    table.translatable_widgets = [table.play_button]

    Window.add_widget(table)
    tessaly.GameScreen.game_app = SimpleNamespace(root=table)
    return table
