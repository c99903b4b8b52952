/*
 * Keeps the game's parameters in one nested Python dict, game_params, and hands out single values
 * from it. set_up_game_params must run first and fills it with the built-in table. When the server
 * answers, set_game_parameters merges the answer over the table in force and copies some numbers
 * into globals. The lookups at the end try game_params and then the built-in table, so they work
 * before and after that answer.
 */
#include "OrvikCode/tessaly/state/game_params.h"

#include <cstdlib>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/startup/server_settings.h"
#include "OrvikCode/tessaly/startup/steps.h"
#include "kit/kivy.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

std::string built_in_web_base() {
    const char* chosen = std::getenv("TESSALY_WEB_BASE");
    std::string base = chosen && *chosen ? chosen : server_settings::web_base;
    while (base.ends_with('/')) base.pop_back();
    return base;
}

namespace {

py::dict ad_units(const server_settings::AdUnits& units) {
    return py::dict("int_id_test"_a = units.interstitial_test, "rwd_id_test"_a = units.rewarded_test,
                    "int_id_real"_a = units.interstitial, "rwd_id_real"_a = units.rewarded);
}

py::dict videos(const char* language_path) {
    py::dict links;
    for (const char* which : {"demo_1", "demo_2", "demo_3", "demo_4", "more"}) {
        // For language_path "zh" the key "demo_1" gets the web base followed by
        // "/videos/zh/demo_1".
        links[which] = built_in_web_base() + "/videos/" + language_path + "/" + which;
    }
    return links;
}

py::dict built_in_params() {
    const std::string web_base = built_in_web_base();
    const std::string ws_base = "ws" + web_base.substr(web_base.starts_with("http") ? 4 : 0);
    return py::dict(
        "game"_a = py::dict("max_rooms"_a = 200, "reconnect_grace_seconds"_a = 90,
                            "max_load_count_premium"_a = 3, "num_tricks_to_show_premium"_a = 20,
                            "base_level_exp"_a = 200, "exp_bonus_premium"_a = 200),
        "network"_a = py::dict("web_base"_a = web_base, "ws_base"_a = ws_base),
        "ui"_a = py::dict("banner_text_en"_a = "Welcome to Tessaly v1.0!",
                          "banner_text_zh"_a = "欢迎使用岚棋 v1.0！", "num_leaderboard_entries"_a = 20),
        "ad"_a = py::dict("android"_a = ad_units(server_settings::android_ads),
                          "ios"_a = ad_units(server_settings::ios_ads), "ad_bonus_exp"_a = 300,
                          "register_reminder_rounds"_a = 4, "max_skipped_rewarded_ad"_a = 3),
        "video"_a = py::dict("chn"_a = videos("zh"), "eng"_a = videos("en")));
}

// In Python bool is a subclass of int, so a plain type test would let True pass for a number. With
// a former value of 200, True is refused by the first line, 3.0 and "3" by the second, and 150 is
// accepted.
bool is_usable(py::handle value, py::handle former) {
    if (py::isinstance<py::bool_>(value)) return py::isinstance<py::bool_>(former);
    if (py::isinstance<py::int_>(former)) return py::isinstance<py::int_>(value);
    return py::isinstance(value, py::type::of(former));
}

// The server's table, completed from the one in force.
py::dict completed(const py::dict& table, const py::dict& former) {
    // A shallow copy is enough: nested dicts are replaced by new ones below and not changed in
    // place, so the server's answer stays as it was.
    const py::dict result = table.attr("copy")();
    // Keys that only the server knows are kept. A missing entry, or one of another kind, takes the
    // former value: {"max_rooms": "many"} against a former 200 gives 200. Nested dicts are
    // completed entry by entry, so one bad number does not discard its whole section.
    for (const auto& [key, value] : former) {
        const bool usable = table.contains(key) && is_usable(table[key], value);
        if (!usable) {
            result[key] = value;
        } else if (py::isinstance<py::dict>(value)) {
            result[key] = completed(table[key].cast<py::dict>(), value.cast<py::dict>());
        }
    }
    return result;
}

// None when there is no such entry.
py::object entry_at(py::object table, std::initializer_list<const char*> path) {
    for (const char* key : path) {
        // `get` gives None for a missing key, and the next round stops on it here, as it does on a
        // path that leads through a plain value.
        if (!py::isinstance<py::dict>(table)) return py::none();
        table = table.attr("get")(key);
    }
    return table;
}

// Leaves `limit` alone when the server names no number for it.
void take_limit(int& limit, const py::dict& section, const char* key) {
    if (section.contains(key)) kit::read(section[key], limit);
}

py::dict section_of(const py::dict& table, const char* name) {
    return table.contains(name) && py::isinstance<py::dict>(table[name]) ? table[name].cast<py::dict>()
                                                                         : py::dict();
}

// Repeated by the clock once a rewarded advertisement was asked for.
bool is_ad_still_showing() {
    if (AdMob.is_none()) return false;
    if (AdMob.attr("isRewardedShowing")().cast<bool>()) return true;
    // The bonus is noted before the reward state is reset, so an error while reading the number
    // leaves the reward to be found again.
    if (AdMob.attr("wasRewardEarned")().cast<bool>()) {
        AD_BONUS_EXP = game_number("ad", "ad_bonus_exp");
        AdMob.attr("resetRewardState")();
    }
    return false;
}

}  // namespace

void set_up_game_params() {
    game_params = built_in_params();
    check_ad_reward = kit::repeat("check_ad_reward", is_ad_still_showing);
    // On a desktop no bridge is made, which is why is_ad_still_showing tests AdMob for none before
    // it uses it.
    if (IS_MOBILE) {
        AdMob = kit::from("OrvikCode.promolink", "TessalyAdMobBridge");
        AdMob.attr("initialize")("debug_eea"_a = false);
    }
}

void set_game_parameters(py::object apiclient) {
    const py::object answer = apiclient.attr("get_game_params")();
    // An answer that is not a dict leaves the parameters and all the limits as they are.
    if (!py::isinstance<py::dict>(answer)) return;
    const auto table = answer.cast<py::dict>();
    // The limits come from the server's own sections and not from the completed table, where an
    // entry filled in from the former one could not be told from one that was sent.
    const py::dict game = section_of(table, "game"), ad = section_of(table, "ad");
    game_params = completed(table, game_params.cast<py::dict>());

    // A missing section says nothing, a missing entry of these stands for a fixed value.
    if (!game.empty() && !game.contains("base_level_exp")) BASE_LEVEL_EXP = 200;
    if (!ad.empty() && !ad.contains("register_reminder_rounds")) REGISTER_REMINDER_ROUNDS = 5;
    if (!ad.empty() && !ad.contains("max_skipped_rewarded_ad")) MAX_SKIPPED_REWARDED_AD = 3;

    take_limit(EXP_ADDITIONAL_MAX, game, "exp_additional_max");
    take_limit(NUM_TRICKS_TO_SHOW, game, "num_tricks_to_show_premium");
    take_limit(EXP_BONUS, game, "exp_bonus_premium");
    take_limit(MAX_LOAD_COUNT, game, "max_load_count_premium");
    // Set anew after each usable answer, even if the server named no limit, so an earlier choice
    // does not outlast it.
    num_tricks_chosen = NUM_TRICKS_TO_SHOW;

    // Read into a local first, so that zero or a negative number cannot reach BASE_LEVEL_EXP. If
    // 250 is sent it becomes 250; if 0 or -5 is sent it keeps its value.
    int base_level_exp = 0;
    take_limit(base_level_exp, game, "base_level_exp");
    if (base_level_exp > 0) BASE_LEVEL_EXP = base_level_exp;

    take_limit(REGISTER_REMINDER_ROUNDS, ad, "register_reminder_rounds");
    take_limit(MAX_SKIPPED_REWARDED_AD, ad, "max_skipped_rewarded_ad");
}

py::object game_entry(std::initializer_list<const char*> path) {
    const py::object found = entry_at(game_params, path);
    // An entry that is present but None counts as missing. If the built-in table lacks the path as
    // well, the result is None.
    return found.is_none() ? entry_at(built_in_params(), path) : found;
}

int game_number(const char* section, const char* key) {
    // Converts as Python's int does: 3.7 becomes 3. A path that neither table knows raises, since
    // None is no number.
    return py::int_(game_entry({section, key})).cast<int>();
}

std::string ad_unit(const std::string& kind) {
    // `kind` has to be one of the keys made by ad_units, such as "rwd_id_real"; for another one
    // the cast of None throws. Whatever is not Android uses the "ios" units, a desktop included.
    return game_entry({"ad", IS_ANDROID ? "android" : "ios", kind.c_str()}).cast<std::string>();
}

std::string video_link(const char* which, const std::string& in_language) {
    return game_entry({"video", in_language == "CHN" ? "chn" : "eng", which}).cast<std::string>();
}

}  // namespace tessaly
