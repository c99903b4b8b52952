// The interstitial and the rewarded ad. The native helper does the work; the bridge keeps no state of them.
#include <string>

#include "OrvikCode/promolink/promolink.h"
#include "kit/type_check.h"

namespace promolink {
namespace {

// What the caller in Python gets back; for nothing, the native result is dropped and None
// returned.
enum class Answer { nothing, flag, number, text };

struct Operation {
    const char* name;
    Answer answer = Answer::nothing;
};

// Operations without arguments. Each name is both the Python method and the native one, so it must
// match the helpers on both platforms.
constexpr Operation plain_operations[] = {
    {"isInterstitialReady", Answer::flag},
    {"isInterstitialShowing", Answer::flag},
    {"clearInterstitial"},
    {"isRewardedReady", Answer::flag},
    {"isRewardedShowing", Answer::flag},
    {"wasRewardEarned", Answer::flag},
    {"getRewardAmount", Answer::number},
    {"getRewardType", Answer::text},
    {"resetRewardState"},
    {"clearRewarded"},
    {"isAnyAdShowing", Answer::flag},
    {"clearAll"},
};

py::object ask(const Operation& operation) {
    py::object answer = py::none();
    if (on_android()) answer = global("AndroidAdMob").attr(operation.name)();
    if (on_ios()) answer = global("IOSAdMob").attr(operation.name)();
    // Without a native helper the answer is still None. As a truth value that is already False,
    // but int would reject it and str would make the text "None", so these two need a neutral
    // value of their own.
    const bool native = on_android() || on_ios();
    switch (operation.answer) {
        case Answer::flag:
            return py::bool_(answer);
        case Answer::number:
            return native ? py::int_(answer) : py::int_(0);
        case Answer::text:
            return native ? py::str(answer) : py::str("");
        case Answer::nothing:
            break;
    }
    return py::none();
}

// The id is checked at once, so a wrong type fails in the caller. The native call itself waits for
// the consent answer and is dropped if ads are refused.
void preload(const char* name, const py::object& unit_id) {
    kit::require(unit_id, PyUnicode_Type, "ad_unit_id");
    bridge().attr("_run_when_ready")(py::cpp_function(
        [name, unit_id] {
            // The platform is asked when the action runs, not when it is queued, because the
            // native side may have been given up in between.
            if (on_android()) global("AndroidAdMob").attr(name)(global("_activity"), unit_id);
            // The Objective-C bridge spells the colon of a selector as an underscore.
            if (on_ios()) global("IOSAdMob").attr((std::string(name) + "_").c_str())(unit_id);
        },
        py::name(name)));
}

// Unlike preload, this does not wait: if ads may not be requested at this moment, the call ends
// without showing anything or raising an error.
void show(const char* name) {
    if (!py::bool_(bridge().attr("canRequestAds")())) return;
    if (on_android()) global("AndroidAdMob").attr(name)(global("_activity"));
    if (on_ios()) global("IOSAdMob").attr(name)();
}

}  // namespace

void add_ads(kit::KivyClass& bridge_class) {
    // The lambdas keep a reference to the table entry, which is valid because the table lives as
    // long as the program. The names in the loops below are literals, so keeping the bare pointer
    // is enough.
    for (const Operation& operation : plain_operations)
        bridge_class.static_method(operation.name, [&operation] { return ask(operation); });
    for (const char* name : {"preloadInterstitial", "preloadRewarded"})
        bridge_class.static_method(
            name, [name](const py::object& unit_id) { preload(name, unit_id); }, "ad_unit_id"_a);
    for (const char* name : {"showInterstitial", "showRewarded"})
        bridge_class.static_method(name, [name] { show(name); });
}

}  // namespace promolink
