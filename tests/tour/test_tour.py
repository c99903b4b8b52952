"""The tour of the table in a real window, button by button."""
import pytest

from OrvikCode import tessaly  # prepares Kivy's environment, so it comes first

from kivy.core.window import Window
from kivy.uix.button import Button
from kivy.uix.floatlayout import FloatLayout

from window import frames, tap, until


@pytest.fixture(scope="module")
def screen():
    return tessaly.SinglePlayerScreen(name="single_player")


@pytest.fixture
def window(screen):
    """A table with the hidden overlay above it."""
    layout, overlay = FloatLayout(), tessaly.TourOverlay()
    layout.add_widget(screen)
    layout.add_widget(overlay)
    overlay.hide()
    Window.add_widget(layout)
    tessaly.GameScreen.game_app = screen
    frames()
    yield overlay
    Window.remove_widget(layout)
    tessaly.GameScreen.game_app = None
    layout.clear_widgets()


def inside(widget, frame):
    x, y = widget.to_window(*widget.pos)
    return frame.x <= x and frame.y <= y and x + widget.width <= frame.right and y + widget.height <= frame.top


@pytest.mark.parametrize("language, done, last_text", [
    ("ENG", "Done", "Let the AI automatically select and play cards for you."),
    ("CHN", "完成", "交给AI系统帮你自动选牌和打牌。"),
])
def test_every_stop_is_framed_and_its_panel_holds_everything(window, screen, language, done, last_text):
    tessaly.start_single_player_tour(window, screen, language=language)
    assert not window.visible
    seen = []
    while not seen or window.visible:
        assert until(lambda: window.visible and window.text not in seen)
        frames()
        seen.append(window.text)
        for part in (window.msg, window.btn_skip, window.btn_next):
            assert inside(part, window.panel), seen[-1]
        assert window.msg.texture_size[1] <= window.msg.height
        x, y, width, height = window.target_rect
        assert 0 <= x and 0 <= y and x + width <= Window.width and y + height <= Window.height
        assert window.panel.top < y or window.panel.y > y + height, "the panel covers what it explains"
        is_last = window.btn_next.text == done
        window.btn_next.dispatch("on_release")
        window.btn_next._last_ts_on_release__handle_next = 0  # no waiting for the next press
        if is_last:
            break
    assert len(seen) == 13 and seen[-1] == last_text
    assert not window.visible


def test_the_frame_follows_a_table_that_settles_late(window, screen):
    tessaly.start_single_player_tour(window, screen)
    assert until(lambda: window.visible)
    button = screen.root.language_button
    Window.dispatch("on_resize", *Window.size)
    button.width, button.size_hint_x = 33, None  # the table takes its new sizes after the window's event
    assert until(lambda: window.target_rect[2] == 33, 2)
    button.size_hint_x = 1


def test_touches_reach_only_the_tours_own_buttons(window):
    pressed = []
    beneath = Button(size_hint=(1, 1))
    beneath.bind(on_press=lambda *_: pressed.append("beneath"))
    window.parent.add_widget(beneath, index=1)
    tour = tessaly.TourController(window)
    tour.start([{"get_widget": lambda: beneath, "text": "one"}, {"get_widget": lambda: beneath}])
    assert until(lambda: window.visible)
    frames()
    tap(window.msg)
    tap(beneath)
    assert (pressed, tour.i) == ([], 0)
    tap(window.btn_next)
    assert tour.i == 1
    tap(window.btn_skip)
    assert not window.visible and tour.i == -1
    tap(beneath)
    assert pressed == ["beneath"]


def test_a_step_waits_for_its_target(window):
    places = iter([None, (0, 0, 1, 50), (10, 20, 30, 40)])
    tour = tessaly.TourController(window)
    tour.start([{"get_rect": lambda: next(places), "get_widget": lambda: window, "text": "here", "location": "top"}])
    assert until(lambda: window.visible)
    assert (window.target_rect, window.panel_location, window.btn_next.text) == ([10, 20, 30, 40], "top", "Done")
    tour.next()
    assert not window.visible
    tour.refresh()
    assert not window.visible


def test_the_frame_of_a_group_goes_around_all_of_it():
    def widget(*place):
        return Button(pos=place[:2], size=place[2:])

    assert tessaly.group_window_rect([]) is tessaly.group_window_rect([None]) is None
    assert tessaly.group_window_rect([widget(10, 20, 30, 40), None], 6) == (4, 14, 42, 52)
    assert tessaly.group_window_rect([widget(0, 0, 0, 0), widget(100, 100, 50, 20)], pad=0) == (0, 0, 150, 120)
