from kivy.clock import Clock

from fakes import phone

# The build lacks the ad network's class.
phone.missing.add("TessalyAdMobIOS")


def test_a_missing_helper_leaves_neutral_answers(log, monkeypatch):
    monkeypatch.setattr(Clock, "schedule_interval", None)
    from OrvikCode import promolink

    ads, ready = promolink.TessalyAdMobBridge, []
    assert log[0][0] == "ERROR" and "TessalyAdMobIOS" in log[0][1]
    ads.initialize(ready.append)
    ads.showRewarded()
    assert ready == [True]
    assert (ads.isRewardedReady(), ads.getRewardAmount(), ads.getRewardType()) == (False, 0, "")
    assert ads.showPrivacyOptionsForm() is False
