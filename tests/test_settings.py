"""The settings in the real application; see play/settings.py."""
import json
import os
import subprocess
import sys
from types import SimpleNamespace

import pytest


def run(script):
    path = os.path.join(os.path.dirname(__file__), "play", "settings.py")
    # A sound device that plays into the void.
    sound = {"KIVY_AUDIO": "sdl2", "SDL_AUDIODRIVER": "disk", "SDL_DISKAUDIOFILE": os.devnull}
    done = subprocess.run([sys.executable, path, script], env={**os.environ, **sound}, stdout=subprocess.PIPE,
                          text=True, timeout=120, check=True)
    return json.loads(done.stdout.splitlines()[-1])


def test_settings_change_the_running_game_and_survive_a_restart(home):
    changed = run("change")
    assert changed["english again"] == changed["english"]
    assert changed["chinese again"] == changed["chinese"]
    assert all(one != other for one, other in zip(changed["english"], changed["chinese"]))
    assert changed["hidden table follows"]
    english, chinese, *again = changed["prompts"]
    assert english and chinese and english != chinese and again == [english, chinese]
    assert changed["colors"] == changed["hidden colors"] == [[0, 0, 0, 1], [0, 0, 0, 1], [0.2, 0.4, 0.7, 1]]

    before, chosen, unchanged = changed["avatars"]
    assert [seat for seat in range(4) if before[seat] != chosen[seat]] == [2]
    assert unchanged == chosen == changed["pictures"]
    assert changed["round undisturbed"]

    after = run("look")
    # Esc closes the settings, not what is on top of them, and without a dialog nothing.
    assert after.pop("keys") == [None, True, True, None]
    assert (after["language"], after["theme_main"], after["background_theme"]) == ("CHN", "Light", "Evening")
    assert (after["music_on"], after["sound_effect_on"], after["nickname"]) == (True, False, "阿明")
    assert after["music_file"].endswith("/river_at_night.ogg")
    assert {name: changed[name] for name in after} == after


@pytest.fixture
def settings(home, monkeypatch):
    """The open settings dialog of a signed-in user; `told` is what the server was told."""
    from kivy.core.window import Window
    from OrvikCode import tessaly as game

    told, label = [], SimpleNamespace(text="")
    client = SimpleNamespace(update_profile_settings=lambda **fields: told.append(fields))
    for name, value in {"params": {**game.params, "nickname": "Ming"}, "api_client": client, "IS_LOGGED_IN": True,
                        "NO_AUDIO_DRIVER": False, "avatar_files": game.avatar_files, "music_file": game.music_file,
                        "music_on": False, "sound_effect_on": True, "bg_music": None,
                        "selected_music": None}.items():
        monkeypatch.setattr(game, name, value)
    game.update_local_records(game.player_records)  # the account was read
    former, game.GameScreen.game_app = game.GameScreen.game_app, SimpleNamespace(
        root=SimpleNamespace(player0_nickname_label=label))
    game.open_settings_popup(None)
    dialog = Window.children[0]
    yield SimpleNamespace(game=game, dialog=dialog, told=told, label=label)
    dialog.dismiss(animation=False)
    game.GameScreen.game_app = former


def stored():
    from OrvikCode import diskkeep
    return diskkeep.load_params()


@pytest.mark.parametrize("typed, kept", [("", "Ming"), (" ", " ")])
def test_apply_stores_the_settings_and_tells_the_server(settings, typed, kept):
    settings.dialog.name_input.text = typed
    settings.game.selected_music = "/gone/since.ogg"
    settings.dialog.apply_button.dispatch("on_release")
    assert stored()["nickname"] == settings.label.text == kept
    assert stored()["music_file"] == settings.game.music_file != "/gone/since.ogg"
    assert settings.told == [{"language": "en", "avatar": settings.game.params["avatar_files"][0], "nickname": kept}]


def test_default_settings_leave_the_colors_until_the_next_start(settings):
    game = settings.game
    game.params = {**game.params, "avatar_files": ["avatar_1.zip"] * 4, "theme_main": "Light"}
    colors = game.theme_main, game.background_theme, game.button_color
    settings.dialog.default_button.dispatch("on_release")
    after = stored()
    assert (after["theme_main"], after["background_theme"], after["nickname"]) == ("dark", "Default", "Ming")
    assert (after["music_on"], after["sound_effect_on"]) == (False, False)
    assert after["avatar_files"] == game.avatar_files_default and after["music_file"].endswith("/bg_music.ogg")
    assert (game.theme_main, game.background_theme, game.button_color) == colors and settings.told == []
