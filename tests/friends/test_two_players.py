"""Two games on one server become friends and meet at a table, by touch."""
from urllib.parse import unquote

import pytest

from play.client import Client
from server.game_server import GameServer


@pytest.fixture
def mail(tmp_path, monkeypatch):
    """What the mail program was opened with."""
    opened, program = tmp_path / "mail", tmp_path / "program"
    program.write_text(f'#!/bin/sh\nprintf %s "$1" > {opened}\n')
    program.chmod(0o755)
    monkeypatch.setenv("BROWSER", str(program))
    return lambda: unquote(opened.read_text()) if opened.exists() else ""


def test_two_players(mail):
    with GameServer() as server:
        ling = server.accounts.first
        ling.profile["nickname"] = "C# & a+b 小明"
        robin = server.accounts.add("robin@example.org", "secret", "Robin")
        with Client(server, ling) as here, Client(server, robin, "CHN") as there:
            here.tap("Friends")
            here.sees("Loaded 0 records")
            here.write("Email", robin.email)
            here.tap("Add Friend")
            here.sees("Request sent to robin@example.org · Loaded 1 records")

            there.tap("好友")
            there.tap("接受", beside=ling.profile["nickname"])
            there.sees("你们现在是好友了。 · 已加载 1 行记录")
            here.tap("Cancel", beside="Robin")
            here.sees("This request is not there any more.")
            for game, friend in ((here, "Robin"), (there, ling.profile["nickname"])):
                assert game.ask("is_online", friend)

            here.tap("Refer Game")
            here.tap("Confirm")
            here.sees("Create Table")
            assert mail().startswith("mailto:robin@example.org?subject=Invitation from C# & a+b 小明&body=Hello! ")
            assert mail().endswith("\n--- Your friend: C# & a+b 小明") and server.url in mail()

            here.tick("Robin")
            here.sees("Inviting Robin to play together.")
            here.tap("Create Table")
            here.sees("Waiting for friends to join")
            there.sees(f"{ling.profile['nickname']} 邀请您一起玩")
