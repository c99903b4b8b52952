"""The start-up on a tablet whose language is Chinese."""
import gc
import types

from fakes import phone

phone.with_window()


class Activity(phone.Activity):
    def getIntent(self):
        raise RuntimeError("no intent")


phone.native["PythonActivity"].mActivity = Activity(width=500)
phone.native["Locale"] = types.SimpleNamespace(
    getDefault=lambda: types.SimpleNamespace(getLanguage=lambda: "zh"))

from OrvikCode import tessaly


def test_the_device_decides_the_sizes():
    assert (tessaly.PLAT_FORM, tessaly.IS_MOBILE, tessaly.DEVICE_TYPE) == ("android", True, "tablet")
    assert tessaly.SIZE_SCALE == 0.9 and not tessaly.NO_AUDIO_DRIVER
    assert tessaly.detect_default_language() == "CHN"


def test_a_watched_advertisement_earns_experience():
    ads = phone.native["TessalyAdMob"]
    ads.answers.update(isRewardedShowing=True, wasRewardEarned=True)
    assert tessaly.check_ad_reward(0.5) is True and tessaly.AD_BONUS_EXP == 0
    ads.answers["isRewardedShowing"] = False
    assert tessaly.check_ad_reward(0.5) is False and tessaly.AD_BONUS_EXP == 300


def test_links_come_in_after_the_launching_one_could_not_be_read():
    gc.collect()
    phone.new_intent_listeners[0](phone.Intent("tessaly://sign-in/appleauth"))
    phone.let_time_pass()
    assert tessaly._last_deeplink == "tessaly://sign-in/appleauth"
