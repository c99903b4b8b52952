/*
 * Builds the Python module: it looks up the native classes, then assembles TessalyAdMobBridge from
 * the consent and ad methods and publishes it under that name.
 */
#include "OrvikCode/promolink/promolink.h"

PYBIND11_MODULE(promolink, m) {
    using namespace promolink;
    kit::remember_module(m);
    m.doc() = "The bridge to the ad network.";
    find_native_classes(m);

    kit::KivyClass bridge_class("TessalyAdMobBridge", kit::from("builtins", "object"), "OrvikCode.promolink");
    add_consent(bridge_class);
    add_ads(bridge_class);
    m.attr("TessalyAdMobBridge") = bridge_class.make();
}
