"""The application module, loaded and not run."""
import copy
import threading
import types

import pytest


@pytest.fixture(scope="module")
def game():
    from OrvikCode import tessaly
    return tessaly


@pytest.fixture
def keep(game):
    """Sets module attributes for one test."""
    former = {}

    def put(**values):
        for name, value in values.items():
            former.setdefault(name, getattr(game, name))
            setattr(game, name, value)

    yield put
    for name, value in former.items():
        setattr(game, name, value)


class Client:
    """Records the profile fields that the server is told."""

    def __init__(self, params=None):
        self.params, self.told = params, []

    def get_game_params(self):
        return self.params

    def update_profile_settings(self, **fields):
        self.told.append(fields)


LIMITS = ("EXP_ADDITIONAL_MAX", "NUM_TRICKS_TO_SHOW", "EXP_BONUS", "MAX_LOAD_COUNT", "BASE_LEVEL_EXP",
          "REGISTER_REMINDER_ROUNDS", "MAX_SKIPPED_REWARDED_AD")


@pytest.mark.parametrize("change, limits", [
    ({}, (900, 20, 200, 3, 200, 4, 3)),
    ({"base_level_exp": -5, "exp_bonus_premium": "many"}, (900, 20, 0, 3, 200, 4, 3)),
    (None, (1000, 0, 0, 1, 200, 4, 3)),
])
def test_game_parameters_from_the_server(game, keep, change, limits):
    keep(game_params=game.game_params, num_tricks_chosen=0, **dict(zip(LIMITS, (1000, 0, 0, 1, 200, 4, 3))))
    table = copy.deepcopy(game.game_params)
    if change is None:
        del table["game"], table["ad"]
    else:
        table["game"].update({"exp_additional_max": 900, **change})
    game.set_game_parameters(apiclient=Client(table))
    assert tuple(getattr(game, name) for name in LIMITS) == limits
    assert game.num_tricks_chosen == game.NUM_TRICKS_TO_SHOW
    assert game.game_params["ad"]["ad_bonus_exp"] == 300 and game.game_params["game"]["max_rooms"] == 200


@pytest.mark.parametrize("avatar, kept, told", [
    (None, "avatar_22.zip", ["avatar_22.zip"]),
    ("/a/b/avatar_5.zip", "avatar_5.zip", ["avatar_5.zip"]),
    ("https://example.org/me.png", "https://example.org/me.png", []),
])
def test_the_profile_goes_into_the_settings(game, keep, home, avatar, kept, told):
    keep(params={"avatar_files": ["avatar_22.zip", "a", "b", "c"]}, avatar_files=game.avatar_files,
         language="ENG", preferred_language="en")
    client = Client()
    game.update_local_params({"language": "zh-hans", "avatar": avatar}, client)
    assert (game.language, game.preferred_language) == ("CHN", "zh-hans")
    assert game.params["avatar_files"][0] == game.avatar_files[0] == kept
    assert game.params["avatar_files"][1:] == ["a", "b", "c"] and game.params["nickname"] == "Player"
    assert [fields["avatar"] for fields in client.told] == told


@pytest.mark.parametrize("body, healthy", [
    ({"status": "ok"}, True), ({"status": "OK"}, False), ({}, False), ("ok", False), (ValueError(), False)])
def test_the_server_is_there_only_when_it_says_so(game, monkeypatch, body, healthy):
    def json():
        if isinstance(body, Exception):
            raise body
        return body
    monkeypatch.setattr("requests.get", lambda url, timeout: types.SimpleNamespace(status_code=200, json=json))
    assert game.is_connected() is healthy


@pytest.mark.parametrize("variables, language", [
    ({"LC_ALL": "C", "LANG": "zh_CN.UTF-8"}, "CHN"), ({"LC_ALL": "ZH_tw"}, "CHN"), ({"LANG": ""}, "ENG")])
def test_the_system_language(game, monkeypatch, variables, language):
    for name in ("LC_ALL", "LANG"):
        monkeypatch.delenv(name, raising=False)
    for name, value in variables.items():
        monkeypatch.setenv(name, value)
    assert game.detect_default_language() == language


def test_a_switch_of_language_leaves_the_captions_to_the_screens(game, keep):
    keep(language=game.language, preferred_language=game.preferred_language)
    english = game.play_message_0, game.new_button_text
    game.set_gui_language("CHN")
    assert game.play_message_0 != english[0] and game.new_button_text == english[1]
    game.set_gui_language("FRA", True)
    assert (game.language, game.play_message_0, game.new_button_text) == ("ENG", *english)


def test_web_pages_open_in_the_systems_own_environment(game, monkeypatch, log):
    started = []
    monkeypatch.setenv("LD_PRELOAD", "")
    monkeypatch.setenv("GTK_PATH", "/bundle")
    monkeypatch.setattr("shutil.which", lambda name: "/usr/bin/" + name)
    monkeypatch.setattr("subprocess.Popen", lambda command, env, **_: started.append((command, env)))
    assert game.open_urls("https://example.org/login?state=secret") is True
    (command, environment), = started
    assert list(command) == ["/usr/bin/xdg-open", "https://example.org/login?state=secret"]
    assert "GTK_PATH" not in environment and "LD_PRELOAD" not in environment and environment["PATH"]
    assert not any("secret" in text for _, text in log)


def test_a_page_that_does_not_open_is_named_without_its_secrets(game, monkeypatch, log):
    def refuse(*_, **__):
        raise OSError("no browser")
    monkeypatch.setattr("shutil.which", lambda name: None)
    monkeypatch.setattr("webbrowser.open", refuse)
    assert game.open_urls("https://example.org/login?state=secret") == "Failed to open browser."
    assert ("ERROR", "webbrowser.open failed for https://example.org/login: no browser") in log
    assert not any("secret" in text for _, text in log)


def test_threads_reach_the_application_while_its_import_lasts(game, keep):
    import importlib._bootstrap as importing
    keep(IS_IOS=True, mobile_oauth=types.SimpleNamespace(_oauth_in_progress=True))
    game.__spec__._initializing = True
    with importing._ModuleLockManager("OrvikCode.tessaly"):
        waking = threading.Thread(target=game.AmbrelApp().on_resume, daemon=True)
        waking.start()
        waking.join(10)
        assert not waking.is_alive()
    game.__spec__._initializing = False


def test_both_channels_try_at_once_when_the_application_is_back(game, keep):
    steps = []
    keep(ws_mgr=types.SimpleNamespace(start=lambda: steps.append("own")),
         table_ws=types.SimpleNamespace(try_now=lambda: steps.append("table")))
    assert game.AmbrelApp().on_resume() and sorted(steps) == ["own", "table"]


def test_the_goodbye_leaves_the_table(game, keep):
    steps = []
    keep(table_ws=types.SimpleNamespace(table_id=7, disconnect=lambda: steps.append("disconnected")),
         api_client=types.SimpleNamespace(leave_game_table=lambda table_id: steps.append(table_id)))
    game.AmbrelApp().on_stop()
    assert steps == [7, "disconnected"] and game.table_ws is None and game.shutdown_flag.is_set()
    game.shutdown_flag.clear()
