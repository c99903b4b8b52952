"""Uses the settings by touch in the running application, and prints as JSON what came of it.

    settings.py change   changes every setting in the middle of a round
    settings.py look     starts again, presses keys and changes nothing
"""
import json
import os
import sys

os.environ["TESSALY_WEB_BASE"] = "http://127.0.0.1:9"
import OrvikCode.tessaly as game  # noqa: E402
from kivy.clock import Clock  # noqa: E402
from kivy.core.window import Window  # noqa: E402
from kivy.uix.modalview import ModalView  # noqa: E402

from OrvikCode.widgetry import is_new_at  # noqa: E402

SETTINGS = ("language", "theme_main", "background_theme", "avatar_files", "music_file", "music_on", "sound_effect_on")


def tap(widget):
    x, y = widget.to_window(*widget.center)
    while is_new_at(x, y):
        yield 0.1
    for event in ("on_mouse_down", "on_mouse_up"):
        Window.dispatch(event, x, Window.height - y, "left", [])


def dialog():
    return next((widget for widget in Window.children if isinstance(widget, ModalView)), None)


def shown(text):
    """The widget of the topmost list or dialog with this text."""
    return next((widget for widget in Window.children[0].walk(restrict=True)
                 if getattr(widget, "text", None) == text), None)


def tap_text(text):
    while not shown(text):
        yield 0.1
    yield from tap(shown(text))
    yield 0.3


def choose(chooser, value):
    yield from tap(chooser)
    yield 0.3
    yield from tap_text(value)


def table():
    return game.GameScreen.game_app.root


def captions(root):
    return [widget.text for widget in root.translatable_widgets]


def colors(root):
    return [list(root.message_label.color), list(root.player_name_label[2].color), list(root.play_button.bg_color)]


def round_in_progress():
    screen = game.GameScreen
    return [screen.trump_suit, screen.host_player, game.trick_history, game.saved_hands, table().play_button.disabled]


def change(app):
    app.multi_player_screen = hidden = game.SinglePlayerScreen(name="hidden")
    root, seen = table(), {}
    game.start_new_game(root.new_button)
    game.pace = 0.05
    while root.play_button.disabled and root.assign_button.disabled:  # until the tricks begin or the user has the bottom
        if root.message_label.text in (game.baguo_message, game.no_call_message):
            game.start_new_game(root.new_button)  # that round ended before its first trick
        yield 0.1
    game.pace = 1
    yield 1
    if dialog():
        dialog().dismiss()  # the question about a counter-call
        yield 0.5
    while not root.message_label.text:  # others may lead
        yield 0.1
    before = round_in_progress()

    english, prompts = captions(root), [root.message_label.text]
    for name in ("chinese", "english again", "chinese again"):
        yield from tap(root.language_button)
        yield 1.1
        seen[name] = captions(root)
        prompts.append(root.message_label.text)
        seen["hidden table follows"] = captions(hidden.root) == captions(root)
    seen["english"], seen["prompts"] = english, prompts

    yield from tap(root.settings_button)
    yield 0.5
    settings = dialog()
    yield from choose(settings.theme_main_spinner, "Light")
    yield from choose(settings.theme_spinner, "Noon")
    yield from choose(settings.theme_spinner, "Evening")
    yield 2  # what is chosen in quick succession takes effect a little later
    seen["colors"], seen["hidden colors"] = colors(root), colors(hidden.root)

    seen["avatars"] = [list(game.avatar_files)]
    for seat in (2, 3):  # for the latter nothing is chosen
        yield 1
        yield from choose(settings.avatar_spinner, f"玩家 {seat}")
        if seat == 2:
            tiles = dialog().content.children[1].children
            yield from tap(next(tile for tile in tiles if os.path.basename(tile.source) not in game.avatar_files))
        yield from tap_text("确定")
        yield 0.2
        seen["avatars"].append(list(game.avatar_files))

    yield from tap(settings.music_button)
    yield from tap_text("river_at_night.ogg")
    while dialog() is not settings:
        yield 0.1
    yield from tap(settings.music_toggle_switch)
    yield from tap(settings.sound_effect_toggle_switch)
    settings.name_input.text = "阿明"
    yield from tap(settings.apply_button)
    while dialog():
        yield 0.1
    seen["round undisturbed"] = round_in_progress() == before
    yield seen


def press(key):
    if not Window.dispatch("on_key_down", key, 0, "", []):
        Window.dispatch("on_keyboard", key, 0, "", [])


def look(_app):
    escape, f1 = 27, 282
    press(escape)
    press(f1)
    seen = [dialog()]
    game.open_settings_popup(None)
    settings = dialog()
    game.open_warning_popup("Wait", "a moment", True)
    warning = dialog()
    yield 0.3
    press(escape)
    yield 0.3
    seen += [dialog() is warning, settings in Window.children]
    warning.dismiss()
    yield 0.3
    press(escape)
    yield 0.3
    yield {"keys": [*seen, dialog()]}


def main(script):
    app, result = game.AmbrelApp(), {}

    def go_on(_dt):
        if game.GameScreen.game_app is None or not table().player_img[0].texture:
            return Clock.schedule_once(go_on, 0.1)
        if dialog() and not result.get("started"):
            dialog().dismiss()  # a warning of the start
            return Clock.schedule_once(go_on, 0.5)
        result["started"] = True
        app.tour_overlay.hide()
        step = next(steps)
        if not isinstance(step, dict):
            return Clock.schedule_once(go_on, step)
        result.update(step, nickname=table().player0_nickname_label.text,
                      pictures=[os.path.basename(image.source) for image in table().player_img],
                      **{name: getattr(game, name) for name in SETTINGS})
        app.stop()

    steps = script(app)
    Clock.schedule_once(go_on, 1)
    app.run()
    print(json.dumps(result))


if __name__ == "__main__":
    main({"change": change, "look": look}[sys.argv[1]])
    sys.stdout.flush()
    os._exit(0)
