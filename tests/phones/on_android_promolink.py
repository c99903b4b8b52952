import pytest
from kivy.clock import Clock

from fakes import phone
from OrvikCode import promolink

ads = promolink.TessalyAdMobBridge
network, consent = phone.native["TessalyAdMob"], phone.native["TessalyUMP"]


class Ticks(list):
    """The polls that are scheduled; `tick` runs each once, as the clock does."""

    def tick(self):
        self[:] = [poll for poll in self if poll(0.25) is not False]


@pytest.fixture(autouse=True)
def clock(monkeypatch):
    polls = Ticks()
    monkeypatch.setattr(Clock, "schedule_interval", lambda poll, interval: polls.append(poll))
    monkeypatch.setattr(promolink, "_native_works", True)
    for native in (network, consent):
        native.calls.clear()
        native.answers.clear()
    phone.android_tasks.clear()
    ads.resetUMPForTesting()
    phone.android_tasks.clear()
    return polls


def settle(clock, allowed):
    consent.answers.update(isCompleted=True, canRequestAds=allowed)
    clock.tick()


def test_consent_then_network_then_what_waited(clock):
    ready = []
    ads.preloadInterstitial("one")
    ads.initialize(on_ready=lambda ok: ready.append("never called"))
    ads.initialize(on_ready=ready.append, test_device_hash="hash")
    ads.preloadRewarded("two")
    for task in phone.android_tasks:
        task()
    assert consent.calls == [("requestConsent", "the activity", False, ""),
                             ("requestConsent", "the activity", False, "hash")]
    clock.tick()
    assert ready == [] and network.calls == []

    settle(clock, True)
    clock.tick()
    assert ready == [True] and clock == []
    assert network.calls == [("initialize", "the activity"), ("preloadInterstitial", "the activity", "one"),
                             ("preloadRewarded", "the activity", "two")]


def test_without_consent_nothing_is_loaded_or_shown(clock):
    ready = []
    ads.initialize(ready.append)
    ads.preloadRewarded("unit")
    settle(clock, False)
    clock.tick()
    ads.showRewarded()
    assert ready == [False] and network.calls == [] and not ads.isInitialized()


def test_answers_take_the_expected_kind():
    network.answers.update(isRewardedReady=1, wasRewardEarned=0, getRewardAmount=3.0, getRewardType=5)
    assert ads.isRewardedReady() is True and ads.wasRewardEarned() is False
    assert ads.getRewardAmount() == 3 and ads.getRewardType() == "5"
    with pytest.raises(TypeError, match="ad_unit_id"):
        ads.preloadRewarded(None)


@pytest.mark.parametrize("native, method", [(network, "initialize"), (consent, "requestConsent"),
                                            (consent, "isCompleted"), (consent, "canRequestAds")])
def test_a_failing_native_side_leaves_a_game_without_ads(native, method, clock, log):
    ready = []
    consent.answers.update(isCompleted=True, canRequestAds=True)
    native.answers[method] = RuntimeError("no services here")
    ads.initialize(ready.append)
    for task in phone.android_tasks:
        task()
    clock.tick()
    assert clock == [] and len(ready) == 1
    assert [level for level, _ in log] == ["ERROR"] and "no services here" in log[0][1]

    network.calls.clear()
    network.answers["isRewardedReady"] = True
    ads.showInterstitial()
    assert ads.isRewardedReady() is False and ads.canRequestAds() is True and network.calls == []
