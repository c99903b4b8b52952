/*
 * Builds the dialog that offers extra experience for an advertisement and acts on the choice.
 * Watching shows the advertisement and starts a repeated check for the reward. Declining raises
 * skipped_rewarded_ad, from which a later offer decides whether it can be declined at all.
 */
#include "OrvikCode/tessaly/help/ad_offer.h"

#include <string>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

constexpr double press_interval = 0.5;
constexpr double seconds_between_checks = 0.5;

void watch_ad() {
    if (AdMob.is_none()) return;
    // Reset before showing, or the checks could take the state of an earlier advertisement for
    // this one's.
    AdMob.attr("resetRewardState")();
    AdMob.attr("showRewarded")();
    // Kivy's clock repeats the check until it returns False or is unscheduled.
    kit::from("kivy.clock", "Clock").attr("schedule_interval")(check_ad_reward, seconds_between_checks);
}

std::string message() {
    const auto bonus = py::str(game_entry({"ad", "ad_bonus_exp"})).cast<std::string>();
    return tr("打开观看广告获取 +", "Watch a short ad to earn +") + bonus +
           tr(" 额外经验值？", " bonus EXP?");
}

// Every offer that cannot be declined starts the count anew.
bool may_decline() {
    // With a maximum of 3, counts 0, 1 and 2 leave the choice. At 3 the count returns to 0 at
    // once, before a button is pressed.
    if (skipped_rewarded_ad < MAX_SKIPPED_REWARDED_AD) return true;
    skipped_rewarded_ad = 0;
    return false;
}

}  // namespace

void open_ad_popup(const py::object&) {
    const parts::Look look = current_look();
    const py::object watch = parts::button(look, tr("打开广告", "Watch Ad"), {0.45, 1});
    const py::object decline = parts::button(look, tr("下次再说", "Not Now"), {0.45, 1});
    // Ask only once for each dialog, since the question itself can reset the count.
    decline.attr("disabled") = !may_decline();

    const py::object popup =
        parts::dialog(look, tr("获取额外经验值", "Earn Bonus Exp"), {0.5, 0.4},
                      kit::tree(parts::column(look), {
                                                         parts::label(look, message(), {1, 0.6}),
                                                         parts::row(look, {0.7, 0.4}, {watch, decline}),
                                                     }));
    popup.attr("pos_hint") = py::dict("center_x"_a = 0.5, "center_y"_a = 0.6);
    // A touch beside the dialog would otherwise close it without either button, and the count
    // would miss it.
    popup.attr("auto_dismiss") = false;

    const auto close = closer(popup);
    bind_debounced_once(
        watch, "on_release",
        [close] {
            kit::guarded("Showing a rewarded advertisement", watch_ad);
            close();
        },
        press_interval);
    bind_debounced_once(
        decline, "on_release",
        [close] {
            ++skipped_rewarded_ad;
            close();
        },
        press_interval);
    popup.attr("open")();
}

}  // namespace tessaly
