"""The help dialog, its links, and the offer of a rewarded advertisement."""
import pytest

from OrvikCode import tessaly  # prepares Kivy's environment, so it comes first

from kivy.clock import Clock
from kivy.core.window import Window

from window import frames, tap, until


@pytest.fixture
def opened_pages(tmp_path, monkeypatch):
    """The pages that a browser was asked for."""
    pages = tmp_path / "pages"
    pages.touch()
    browser = tmp_path / "xdg-open"
    browser.write_text(f'#!/bin/sh\necho "$1" >> {pages}\n')
    browser.chmod(0o755)
    monkeypatch.setenv("PATH", str(tmp_path), prepend=":")
    return lambda: pages.read_text().split()


def within(widget, kind):
    return [found for found in widget.walk() if isinstance(found, kind)]


def button(dialog, text):
    return next(found for found in within(dialog, tessaly.RoundedButtonImg) if found.text == text)


@pytest.mark.parametrize("language, press, page", [
    ("ENG", "Game Rules", "/how?lang=en"),
    ("CHN", "游戏规则", "/how?lang=zh-hans"),
    ("ENG", "More videos", "/videos/en/more"),
    ("CHN", 1, "/videos/zh/demo_2"),
    ("ENG", 3, "/videos/en/demo_4"),
])
def test_links_close_the_dialog_and_open_their_page(opened_pages, monkeypatch, language, press, page):
    monkeypatch.setattr(tessaly, "language", language)
    monkeypatch.setattr(tessaly, "game_params", {"video": {}})  # what a server left out is built in
    frames(1)  # Kivy counts a delay from the last frame, which may be a long time ago here
    dialog = tessaly.open_help_popup(None)
    frames(40)
    tap(within(dialog, tessaly.VideoCard)[press] if isinstance(press, int) else button(dialog, press))
    assert until(opened_pages)
    assert opened_pages() == [tessaly.SITE_BASE_URL + page]
    assert until(lambda: dialog not in Window.children)


def test_a_card_opens_the_address_that_it_has_by_then(opened_pages):
    card = tessaly.VideoCard(title="", subtitle="", url="https://example.org/old")
    card.dispatch("on_release")
    card.url = "https://example.org/new"
    assert until(opened_pages) and opened_pages() == [card.url]


def test_the_lines_of_a_card_keep_apart_in_a_low_window(monkeypatch):
    monkeypatch.setattr(tessaly, "language", "ENG")
    dialog = tessaly.open_help_popup(None)
    dialog.size_hint_y = 0.45
    frames()
    for card in within(dialog, tessaly.VideoCard):
        lines = card.title_lbl, card.subtitle_lbl
        distance = card.title_lbl.center_y - card.subtitle_lbl.center_y
        assert distance > 0.65 * sum(line.texture_size[1] for line in lines) / 2
    dialog.dismiss(animation=False)


class Advertisements:
    """Stands in for the bridge to the phone's advertisements."""

    def __init__(self, ending="earned"):
        self.ending = ending

    def resetRewardState(self):
        self.earned = False

    def showRewarded(self):
        if self.ending == "broken":
            raise RuntimeError("no bridge")
        self.earned = self.ending == "earned"

    def isRewardedShowing(self):
        return False

    def wasRewardEarned(self):
        return self.earned


def open_offer():
    tessaly.open_ad_popup(None)
    frames(40)
    return Window.children[0]


@pytest.mark.parametrize("bridge, bonus", [
    (Advertisements(), 300),
    (Advertisements("closed early"), 0),
    (Advertisements("broken"), 0),
    (None, 0),
])
def test_watching_closes_the_offer_and_grants_what_was_earned(monkeypatch, bridge, bonus):
    monkeypatch.setattr(tessaly, "language", "ENG")
    monkeypatch.setattr(tessaly, "AdMob", bridge)
    monkeypatch.setattr(tessaly, "AD_BONUS_EXP", 0)
    offer = open_offer()
    tap(button(offer, "Watch Ad"))
    assert until(lambda: offer not in Window.children)
    until(lambda: tessaly.AD_BONUS_EXP, 0.8)
    assert tessaly.AD_BONUS_EXP == bonus
    assert tessaly.check_ad_reward not in [event.get_callback() for event in Clock.get_events()]


def test_every_fourth_offer_in_a_row_must_be_taken(monkeypatch):
    monkeypatch.setattr(tessaly, "language", "CHN")
    monkeypatch.setattr(tessaly, "skipped_rewarded_ad", 0)
    may_decline = []
    for _ in range(5):
        offer = open_offer()
        decline = button(offer, "下次再说")
        may_decline.append(not decline.disabled)
        tap(decline)
        if decline.disabled:
            offer.dismiss()
        assert until(lambda: offer not in Window.children)
    assert may_decline == [True, True, True, False, True]
