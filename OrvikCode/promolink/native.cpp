/*
 * Finds out the platform and stores its Java or Objective-C classes as attributes of the module,
 * where the rest of the bridge looks them up by name. If loading them fails, _native_works turns
 * false, and on_android and on_ios then both say no, which keeps callers away from classes that
 * were never set.
 */
#include <string>
#include <utility>

#include "OrvikCode/promolink/promolink.h"
#include "kit/log.h"

namespace promolink {
namespace {

const std::string java_package = "org.orvik.tessaly";

void find_on_android(py::module_& m) {
    const py::object find = py::module_::import("jnius").attr("autoclass");
    m.attr("run_on_ui_thread") = py::module_::import("android.runnable").attr("run_on_ui_thread");
    m.attr("PythonActivity") = find("org.kivy.android.PythonActivity");
    m.attr("_activity") = m.attr("PythonActivity").attr("mActivity");
    m.attr("AndroidAdMob") = find(java_package + ".ads.TessalyAdMob");
    m.attr("AndroidUMP") = find(java_package + ".ads.TessalyUMP");
}

void find_on_ios(py::module_& m) {
    const py::object find = py::module_::import("pyobjus").attr("autoclass");
    m.attr("IOSAdMob") = find("TessalyAdMobIOS");
    m.attr("IOSUMP") = find("TessalyUMP");
}

}  // namespace

void find_native_classes(py::module_& m) {
    const auto platform = py::str(py::module_::import("kivy.utils").attr("platform")).cast<std::string>();
    m.attr("IS_ANDROID") = platform == "android";
    m.attr("IS_IOS") = platform == "ios";
    // On other platforms neither branch runs and this becomes true; there the two platform flags
    // alone keep the answers false.
    m.attr("_native_works") = kit::guarded("Finding the ad classes", [&] {
        if (platform == "android") find_on_android(m);
        if (platform == "ios") find_on_ios(m);
    });
}

// Both values are read afresh at each call, so clearing _native_works later takes effect at once.
bool on_android() { return py::bool_(global("IS_ANDROID")) && py::bool_(global("_native_works")); }
bool on_ios() { return py::bool_(global("IS_IOS")) && py::bool_(global("_native_works")); }

void post_to_android(const char* name, std::function<void()> task) {
    // run_on_ui_thread is a decorator: the first call wraps the task, and the empty parentheses at
    // the end post it.
    global("run_on_ui_thread")(py::cpp_function(std::move(task), py::name(name)))();
}

}  // namespace promolink
