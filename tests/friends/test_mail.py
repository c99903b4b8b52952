"""Invitations on their way to the mail program of each platform."""
import sys
import webbrowser
from unittest.mock import MagicMock, call
from urllib.parse import parse_qsl, urlsplit

import pytest

from OrvikCode import tessaly  # noqa: F401 (prepares Kivy's environment, so it comes first)

from OrvikCode import buddyview

SUBJECT, BODY = "Invitation from C# & a+b 小明", "Hello? 100% \n--- Your friend: C# & a+b 小明"


def content(address):
    """What a mail program reads: a plus is a plus there."""
    parts = urlsplit(address)
    return parts.path, dict(parse_qsl(parts.query.replace("+", "%2B")))


@pytest.mark.parametrize("text, encoded", [
    ("Game night?", "Game night%3F"), ("a=b&c d", "a%3Db%26c d"), ("x#y+z", "x#y+z"), ("\t\n%", "%09\n%25"),
    ("你好", "%E4%BD%A0%E5%A5%BD"), ("", ""),
])
def test_relaxed_encoding(text, encoded):
    assert buddyview.quote_relaxed(text) == encoded


@pytest.mark.parametrize("answer", [True, False, OSError()])
def test_on_a_computer(monkeypatch, answer):
    opened = MagicMock(side_effect=[answer])
    monkeypatch.setattr(webbrowser, "open", opened)
    assert buddyview.send_email("ann@example.org", SUBJECT, BODY) is (answer is True)
    [address] = opened.call_args.args
    assert " " not in address
    assert content(address) == ("ann@example.org", {"subject": SUBJECT, "body": BODY})


def test_on_ios(monkeypatch):
    bridge = MagicMock(NSString=str)
    monkeypatch.setattr(buddyview, "PLAT_FORM", "ios")
    monkeypatch.setitem(sys.modules, "pyobjus", bridge)
    assert buddyview.send_email("ann@example.org", SUBJECT, BODY)
    assert [each.args[0] for each in bridge.autoclass.call_args_list] == ["NSURL", "UIApplication", "NSDictionary"]
    native = bridge.autoclass.return_value
    assert content(native.URLWithString_.call_args.args[0]) == ("ann@example.org", {"subject": SUBJECT, "body": BODY})
    opening = native.sharedApplication.return_value.openURL_options_completionHandler_
    assert opening.call_args.args[::2] == (native.URLWithString_.return_value, None)
    native.URLWithString_.return_value = None
    assert not buddyview.send_email("no address", SUBJECT, BODY)


@pytest.mark.parametrize("handled, action", [("SENDTO", "SENDTO"), ("SEND", "SEND"), (None, None)])
def test_on_android(monkeypatch, handled, action):
    class Intent(MagicMock):
        ACTION_SENDTO, ACTION_SEND = "SENDTO", "SEND"
        EXTRA_EMAIL, EXTRA_SUBJECT, EXTRA_TEXT = "to", "subject", "text"

    made = []

    def intent(action):
        made.append(MagicMock(action=action))
        made[-1].resolveActivity.return_value = "a program" if action == handled else None
        return made[-1]

    intents = Intent(side_effect=intent)
    classes = {"android.content.Intent": intents, "java.lang.String": str}
    activity = MagicMock()
    monkeypatch.setattr(buddyview, "PLAT_FORM", "android")
    monkeypatch.setitem(sys.modules, "jnius", MagicMock(
        autoclass=lambda name: classes.get(name, MagicMock()), cast=lambda _name, _object: activity))
    monkeypatch.setitem(sys.modules, "android", MagicMock())
    monkeypatch.setitem(sys.modules, "android.runnable", MagicMock(run_on_ui_thread=lambda task: task))
    assert buddyview.send_email("ann@example.org", SUBJECT, BODY)
    assert activity.startActivity.called == (action is not None)
    if action:
        chosen, title = intents.createChooser.call_args.args
        assert (chosen.action, title) == (action, "Send email with")
        address = [call("to", ["ann@example.org"])] if action == "SEND" else []
        assert chosen.putExtra.call_args_list == [*address, call("subject", SUBJECT), call("text", BODY)]
