"""The two language files and the caption table, held against each other."""
import json
import re
from pathlib import Path

import pytest

LOCALES = Path(__file__).resolve().parent.parent / "OrvikCode" / "locales"


def load(name):
    return json.loads((LOCALES / name).read_text(encoding="utf-8"))


ENGLISH = load("language_eng.json")
CHINESE = load("language_chn.json")
CAPTIONS = load("language.json")

# Every caption that a table screen shows on a widget which the language switch relabels.
RELABELLED = [
    "call_label_text", "trump_label_text", "score_label_text", "help_label_text", "friend_label_text",
    "new_button_text", "load_button_text", "save_button_text", "settings_button_text", "history_button_text",
    "language_button_text", "login_button_text", "logout_button_text", "dashboard_button_text",
    "assign_button_text", "play_button_text", "auto_button_text", "manual_button_text", "game_menu_text",
    "start_button_text", "chat_button_text", "mute_button_text", "leave_button_text",
]


def shape(value):
    if isinstance(value, dict):
        return {key: shape(entry) for key, entry in value.items()}
    if isinstance(value, list):
        return [shape(entry) for entry in value]
    assert value.strip(), "an empty text"
    return type(value)


def test_both_languages_have_the_same_texts():
    assert shape(ENGLISH) == shape(CHINESE)
    assert len(ENGLISH) == 54
    assert len(ENGLISH["player_level_titles"]) == 13
    assert set(ENGLISH["suit_names"]) == {"♠", "♥", "♣", "♦", "BJ", "RJ"}


def test_each_file_speaks_its_own_language():
    han = re.compile("[\u4e00-\u9fff]")
    own_name = {"language_button_text"}  # offers the other language in its own words
    assert [k for k, v in ENGLISH.items() if han.search(str(v)) and k not in own_name] == []
    assert [k for k, v in CHINESE.items() if not han.search(str(v)) and k not in own_name] == []


@pytest.mark.parametrize("titles", [ENGLISH["player_level_titles"], CHINESE["player_level_titles"]])
def test_level_titles_differ(titles):
    assert len(set(titles)) == len(titles)


@pytest.mark.parametrize("key", RELABELLED)
def test_a_language_switch_relabels_there_and_back(key):
    assert CAPTIONS[ENGLISH[key]] == CHINESE[key]
    assert CAPTIONS[CHINESE[key]] == ENGLISH[key]
