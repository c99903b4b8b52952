"""Assets, taps, local files, the account service, and the ad bridge on a computer."""
import gc
import os
import subprocess
import sys
import time
import weakref
from pathlib import Path

import pytest
from kivy.event import EventDispatcher

from OrvikCode import diskkeep, promolink, resfinder
from OrvikCode.services import paygate
from OrvikCode.tapguard import bind_debounced_once


@pytest.mark.parametrize("name", ["diskkeep", "styleprime", "resfinder", "tapguard", "promolink",
                                  "services.keyward", "services.paygate", "services.companionsvc"])
def test_each_module_loads_alone(name):
    subprocess.run([sys.executable, "-c", f"import OrvikCode.{name}"], check=True, capture_output=True)


# Assets

@pytest.mark.parametrize("path, text", [
    (r" images\cards//a.png ", "images/cards/a.png"),
    (r"C:\Games\OrvikCode\images\a.png", "images/a.png"),
    ("/tmp/.mount_Ab12/usr/lib/calvora/_internal/OrvikCode/sound/s.ogg", "sound/s.ogg"),
    ("/home/u/pic.png", "home/u/pic.png"),
    ("C:/Users/pic.png", "C:/Users/pic.png"),
    ("/a/OrvikCode/b/OrvikCode/c.png", "b/OrvikCode/c.png"),
    ("/a/OrvikCode/", ""),
    ("OrvikCode/images/a.png", "OrvikCode/images/a.png"),
    ("https://x//a.png", "https://x//a.png"),
    (b"https://x//a.png", "https:/x/a.png"),
    (b"/x/\xff.png", "x/\udcff.png"),
    (Path("/x/a.png"), "x/a.png"),
])
def test_paths_are_made_relative_to_the_assets(path, text):
    assert resfinder._normalize(path) == text


def test_an_asset_is_found_or_the_error_tells_where_it_was_sought(tmp_path, monkeypatch):
    base = tmp_path / "OrvikCode"
    (base / "sound").mkdir(parents=True)
    for name in ("b.ogg", "a.ogg"):
        (base / "sound" / name).touch()
    (tmp_path / "beside.png").touch()
    monkeypatch.setattr(resfinder, "_BASE", base)
    assert resfinder.must_find("sound/a.ogg") == str(base / "sound/a.ogg")
    assert resfinder.must_find("beside.png") == str(tmp_path / "beside.png")
    with pytest.raises(FileNotFoundError) as error:
        resfinder.must_find("sound/x{}.ogg")
    assert str(error.value).split("\n") == [
        f"Asset not found: {base}/sound/x{{}}.ogg", f"Also tried: {tmp_path}/sound/x{{}}.ogg",
        f"Directory contents of {base}/sound:", "a.ogg, b.ogg"]


@pytest.mark.parametrize("program, assets", [
    ("game/tessaly", "game/_internal/OrvikCode"),
    ("X.app/Contents/MacOS/tessaly", "X.app/Contents/Resources/OrvikCode"),
    ("game/tessaly", "game/OrvikCode"),
])
def test_the_base_folder_in_each_layout(program, assets, tmp_path, monkeypatch):
    (tmp_path / assets).mkdir(parents=True)
    monkeypatch.setattr(sys, "executable", str(tmp_path / program))
    assert resfinder.get_base_dir() == tmp_path / assets


def test_an_appimage_is_searched_last(tmp_path, monkeypatch):
    monkeypatch.setenv("APPIMAGE", str(tmp_path / "App.AppImage"))
    installed = tmp_path / "usr/lib" / resfinder.APP_NAME
    assert resfinder._candidates()[-4:] == [installed / "_internal/OrvikCode", installed / "_internal", installed,
                                            tmp_path]


# Taps

class Button(EventDispatcher):
    __events__ = ("on_release", "on_press")

    def on_release(self, *_):
        pass

    on_press = on_release


def test_taps_too_close_together_count_once(monkeypatch):
    button, calls, now = Button(), [], [0.0]
    monkeypatch.setattr(time, "monotonic", lambda: now[0])

    def act(*arguments, **more):
        calls.append((now[0], arguments[1:], more))

    bound = bind_debounced_once(button, "on_release", act, 1, "own", key=1)
    assert bind_debounced_once(button, "on_release", act, 0) is bound
    assert bound.__name__ == "act" and bound.__wrapped__ is act
    bind_debounced_once(button, "on_press", act, 1)
    for now[0] in (0.0, 0.6, 1.2):
        button.dispatch("on_release")
    button.dispatch("on_press")
    assert calls == [(0.0, ("own",), {"key": 1}), (1.2, ("own",), {"key": 1}), (1.2, (), {})]


def test_nameless_callbacks_are_timed_apart_and_a_method_bound_twice_is_not():
    button, calls = Button(), []

    class Dialog:
        def close(self, _):
            calls.append("close")

    dialog = Dialog()
    for callback in (lambda _: calls.append(1), lambda _: calls.append(2), dialog.close, dialog.close):
        bind_debounced_once(button, "on_release", callback)
    button.dispatch("on_release")
    assert sorted(map(str, calls)) == ["1", "2", "close"]


def test_a_bound_widget_can_go():
    button = Button()
    bind_debounced_once(button, "on_release", lambda _: button)
    gone = weakref.ref(button)
    del button
    gc.collect()
    assert gone() is None


# Local files

def test_records_come_back_and_broken_ones_are_kept(home):
    settings = {"music_file": Path("/m/♠.ogg"), "music_on": False, "avatar_files": ["a", None]}
    assert diskkeep.save_params(settings) is True
    assert diskkeep.load_params() == {**settings, "music_file": "/m/♠.ogg"}

    file = Path(diskkeep.params_path())
    assert file.is_relative_to(home / "data")
    for n, broken in enumerate((b'{"a": ', b"[]", b"\xff\xfe", b"")):
        file.write_bytes(broken)
        assert diskkeep.load_params() == {}
        assert len(list(file.parent.glob("settings.json.broken*"))) == n + 1

    diskkeep.save_params({"a": 1})
    loop = {}
    loop["self"] = loop
    assert diskkeep.save_params(loop) is False
    assert diskkeep.load_params() == {"a": 1}


def test_a_file_that_cannot_be_opened_for_a_moment_is_left_alone(home):
    diskkeep.save_params({"a": 1})
    file = Path(diskkeep.params_path())
    aside = file.rename(file.with_name("away"))
    file.symlink_to(file)  # which nobody can open, not even root
    assert diskkeep.load_params() == {} and diskkeep.save_params({"a": 2}) is False
    aside.replace(file)
    assert diskkeep.load_params() == {"a": 1} and diskkeep.save_params({"a": 2}) is True
    assert not list(file.parent.glob("*.broken*"))


def test_a_saved_game(home):
    assert diskkeep.load_game_state() is None
    diskkeep.save_game_state({"trump_suit": "♠", "saved_hands": [[("7", "♠")]], "called_suit": None})
    assert diskkeep.load_game_state() == {"trump_suit": "♠", "saved_hands": [[["7", "♠"]]], "called_suit": None}


@pytest.mark.parametrize("first", ["import kivy.logger", "pass"])
def test_every_logger_reaches_the_file(first, home):
    code = f"""{first}
import logging
from OrvikCode import diskkeep
diskkeep.setup_file_logging()
diskkeep.setup_file_logging()
open(diskkeep.log_file_path(), "w").write("--- start ---\\n")
logging.getLogger().info("from the root")
logging.getLogger("tessaly").info("from 牌桌")
"""
    subprocess.run([sys.executable, "-c", code], check=True, env=os.environ, capture_output=True)
    lines = Path(diskkeep.log_file_path()).read_text("utf-8").splitlines()
    assert [line.rpartition("INFO ")[2] for line in lines] == ["--- start ---", "from the root", "from 牌桌"]


def test_a_full_disk_does_not_stop_the_start(home):
    Path(diskkeep.log_file_path()).symlink_to("/dev/full")
    subprocess.run([sys.executable, "-c", "from OrvikCode import tessaly"], check=True, env=os.environ,
                   capture_output=True)


# The account service

def test_account_deletion(monkeypatch, log):
    import requests

    sent = []

    def post(url, **request):
        assert request["allow_redirects"] is False
        sent.append((url, request["json"], request["headers"]["Authorization"]))
        answer = requests.Response()
        answer.status_code, answer._content, *kind = replies.pop(0)
        answer.headers["Content-Type"] = kind[0] if kind else "application/json"
        return answer

    monkeypatch.setattr(requests, "post", post)
    replies = [(204, b""), (404, b"50% {gone}")]
    client = paygate.Paygate("http://x/api", "tok")
    assert client.cancel_account() == "Account deleted." and log == []
    assert client.cancel_account("r", "linux", "2", "zh-hans") == "Error cancel failed: 50% {gone}" == client.status
    assert log == [("ERROR", client.status)]
    assert sent == [
        ("http://x/api/account/cancel/",
         {"reason": reason, "platform": platform, "app_version": version, "locale": language}, "Bearer tok")
        for reason, platform, version, language in (("no_reason", "unknown", "1.0", "en"),
                                                    ("r", "linux", "2", "zh-hans"))]
    replies = [(200, b"Welcome to the hotel", "text/html; charset=utf-8"), (302, b"elsewhere")]
    assert [client.cancel_account() for _ in range(2)] == [
        "Error cancel failed: Welcome to the hotel", "Error cancel failed: elsewhere"]
    assert client.cancel_account().startswith("Error cancel: ")


# The ad bridge

def test_a_computer_has_no_ads():
    ads, ready = promolink.TessalyAdMobBridge, []
    ads.initialize(ready.append)
    ads.preloadRewarded("unit")
    ads.showRewarded()
    assert ready == [True] and ads.canRequestAds() is True
    assert (ads.isAnyAdShowing(), ads.getRewardAmount(), ads.getRewardType()) == (False, 0, "")
