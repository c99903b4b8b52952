"""Redrawing a hand of 33 cards, against what Kivy needs for the same widgets.

    PYTHONPATH=build:tests/table xvfb-run -a /usr/bin/python3 bench/table/hand_fan.py
"""

import gc
import sys
import time

from OrvikCode import tessaly, widgetry

from kivy.uix.floatlayout import FloatLayout
from kivy.uix.relativelayout import RelativeLayout

from small_table import small_table

Game = tessaly.GameScreen
ALLOWED = 1.2


def plain_kivy(root):
    """The widgets alone, with pictures and places known beforehand."""
    places = [(100 + 15 * i, 24) for i in range(33)]
    pictures = [slot.children[0].source for slot in reversed(root.hand_layout.children[0].children)]

    def draw():
        root.hand_layout.clear_widgets()
        fan = FloatLayout(size_hint=(None, None), size=(545, 75), pos=places[0])
        for picture, place in zip(pictures, places):
            card = widgetry.ImageButton(source=picture, size_hint=(1, 1), fit_mode="fill")
            card.bind(on_release=root.toggle_card_selection)
            slot = RelativeLayout(size_hint=(None, None), size=(65, 75), pos=place)
            slot.add_widget(card)
            fan.add_widget(slot)
        root.hand_layout.add_widget(fan)

    return draw


def milliseconds(draw):
    gc.collect()
    start = time.perf_counter()
    draw()
    return 1000 * (time.perf_counter() - start)


def main():
    root = small_table()
    Game.human_player = tessaly.HumanPlayer(0, "♥", "7")
    Game.human_player.hand = [(rank, suit) for suit in "♠♥♣" for rank in "2 3 4 5 6 8 9 10 J Q K".split()]
    Game.update_hand_display()
    kivy = plain_kivy(root)
    # In turns, so that both meet the same load on the machine; the least disturbed runs count.
    times = [(milliseconds(kivy), milliseconds(Game.update_hand_display)) for _ in range(60)]
    theirs, ours = (sorted(column)[len(times) // 4] for column in zip(*times))
    print(f"33 cards: {ours:.1f} ms, Kivy alone {theirs:.1f} ms: {ours / theirs:.2f} (at most {ALLOWED})")
    sys.exit(ours / theirs > ALLOWED)


main()
