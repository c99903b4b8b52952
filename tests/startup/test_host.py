"""The program as players start it: the table comes up each time, and the log tells the truth."""
import json
import signal
import socket

import pytest

from server.game_server import GameServer
from startup.host import TABLE, Host

GREETING = "--- Starting the game GUI ---"


def test_the_first_run_detects_the_language_and_the_second_keeps_it(home):
    with Host(home, LANG="zh_CN.UTF-8") as first:
        log = first.wait_for(TABLE)
        assert "Cannot connect to server." in log and "Set game language to CHN." in log
        assert "ERROR" not in log
        assert first.close() == 0
        assert first.log().rstrip().endswith("==== Ambrel has exited. ====")
        assert first.settings()["language"] == "CHN" and not first.settings()["first_time_run"]

    with Host(home, LANG="en_US.UTF-8") as second:
        log = second.wait_for(TABLE)
        assert log.startswith(GREETING) and log.count("starting...") == 1
        assert "First time run" not in log
        assert second.settings()["language"] == "CHN"
        assert second.close(signal.SIGINT) == 0  # Ctrl-C
        assert "Traceback" not in second.complaints() and "==== Bye! See you next time! ====" in second.log()


@pytest.mark.parametrize("stored", [
    "{ cut off",
    json.dumps({"nickname": "\n\0" + "W" * 1_000_000}),
    '{"theme_main": "Purple", "avatar_files": [null], "nickname": 7, "music_file": false, "language": []}',
], ids=["cut off", "endless name", "wrong kinds"])
def test_unusable_settings_stop_no_start(home, stored):
    folder = home / "data" / "Tessaly"
    folder.mkdir(parents=True)
    (folder / "settings.json").write_text(stored)
    with Host(home) as host:
        host.wait_for(TABLE)
        assert host.settings()["language"] == "ENG" and len(host.settings()["avatar_files"]) == 4


def test_sounds_load_when_there_is_a_device(home):
    with Host(home, SDL_AUDIODRIVER="disk", SDL_DISKAUDIOFILE=str(home / "sound.raw")) as host:
        log = host.wait_for(TABLE)
        assert "Start loading sounds" in log and "Loading a sound" not in log


def test_a_server_that_answers_hears_of_the_installation(home):
    with GameServer() as server, Host(home, TESSALY_WEB_BASE=server.url) as host:
        log = host.wait_for(TABLE)
        assert "顺利连接到服务器." in log and "Install meta Pinged successfully." in log
        assert len(server.sent("/ping/")[0]["install_id"]) == 36


def test_a_server_that_never_answers_delays_the_start_only(home):
    with socket.create_server(("127.0.0.1", 0)) as silent:
        with Host(home, TESSALY_WEB_BASE=f"http://127.0.0.1:{silent.getsockname()[1]}") as host:
            assert "Cannot connect to server." in host.wait_for(TABLE)
