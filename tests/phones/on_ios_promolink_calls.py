from kivy.clock import Clock

from fakes import phone
from OrvikCode import promolink

ads = promolink.TessalyAdMobBridge


def test_selectors_reach_the_helpers(monkeypatch):
    polls = []
    monkeypatch.setattr(Clock, "schedule_interval", lambda poll, interval: polls.append(poll))
    network, consent = phone.native["TessalyAdMobIOS"], phone.native["TessalyUMP"]
    consent.answers.update(isCompleted=True, canRequestAds=True)
    ads.initialize(debug_eea=1)
    assert consent.calls == [("requestConsentWithDebugEEA_testDeviceHash_", True, None)]
    assert polls.pop()(0) is False
    ads.preloadRewarded("unit")
    ads.showRewarded()
    assert ads.showPrivacyOptionsForm() is True
    assert network.calls == [("initializeAds",), ("preloadRewarded_", "unit"), ("showRewarded",)]
