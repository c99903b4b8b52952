// The addresses and advertising units that an installation is built with.
#pragma once

#include <string>

namespace tessaly {

namespace server_settings {

// Used when the environment variable TESSALY_WEB_BASE names no game server: one on this machine.
inline constexpr const char* web_base = "http://127.0.0.1:8000";

struct AdUnits {
    const char *interstitial_test, *rewarded_test;
    const char *interstitial, *rewarded;
};

// The advertising network's public test units. An installation that earns money puts its own in place of
// the last two.
inline constexpr AdUnits android_ads = {
    "ca-app-pub-3940256099942544/1033173712",
    "ca-app-pub-3940256099942544/5224354917",
    "ca-app-pub-3940256099942544/1033173712",
    "ca-app-pub-3940256099942544/5224354917",
};
inline constexpr AdUnits ios_ads = {
    "ca-app-pub-3940256099942544/4411468910",
    "ca-app-pub-3940256099942544/1712485313",
    "ca-app-pub-3940256099942544/4411468910",
    "ca-app-pub-3940256099942544/1712485313",
};

}  // namespace server_settings

// The web base that this run starts with, without "/" at its end.
std::string built_in_web_base();

}  // namespace tessaly
