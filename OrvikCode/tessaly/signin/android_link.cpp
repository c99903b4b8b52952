/*
 * Takes links out of Android intents and hands the allowed ones to on_url on the UI thread. bind()
 * registers a listener for new intents, then sends the activity's current intent down the same
 * path: take_up has the address extracted and checked against both lists, and dispatch posts the
 * call. An intent without a usable link ends quietly, with a line in the log at most when debug is
 * on.
 */
#include "OrvikCode/tessaly/signin/android_link.h"

#include "OrvikCode/tessaly/common/web_pages.h"
#include "OrvikCode/tessaly/globals.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

void AndroidDeepLinkIntent::note(const std::string& line) const {
    if (debug) kit::log_debug("[AndroidDeepLinkIntent] " + line);
}

void AndroidDeepLinkIntent::bind() {
    if (PLAT_FORM != "android") return note("Not android; bind() no-op.");
    if (bound) return note("Already bound; skipping.");
    activity = from("jnius", "autoclass")("org.kivy.android.PythonActivity").attr("mActivity");
    from("android.activity",
         "bind")("on_new_intent"_a = py::cpp_function([this](const py::object& intent) { take_up(intent); },
                                                      py::name("on_new_intent")));
    // Set only once the listener is registered, so that after an exception above bind() can be
    // called again.
    bound = true;
    take_up(activity.attr("getIntent")());
    note("Bound successfully.");
}

void AndroidDeepLinkIntent::take_up(const py::object& intent) const {
    if (const MaybeText url = extract_url_from_intent(intent)) dispatch(*url);
}

MaybeText AndroidDeepLinkIntent::extract_url_from_intent(const py::object& intent) const {
    if (intent.is_none()) return {};
    try {
        const py::object data = intent.attr("getData")();
        if (data.is_none()) return {};
        const auto url = data.attr("toString")().cast<std::string>();
        if (url.empty()) return {};
        if (passes_allowlist(url)) return url;
        note("URL rejected by allowlist: " + site_of(url));
    } catch (const std::exception& error) {
        note(std::string("Failed to extract URL: ") + error.what());
    }
    return {};
}

bool AndroidDeepLinkIntent::passes_allowlist(const std::string& url) const {
    const auto allows = [](const std::set<std::string>& list, const py::object& part) {
        return list.empty() || list.contains(part.cast<std::string>());
    };
    try {
        const py::object parts = from("urllib.parse", "urlsplit")(url);
        return allows(allowed_schemes, parts.attr("scheme")) && allows(allowed_hosts, parts.attr("netloc"));
    } catch (const py::error_already_set&) {
        return false;
    }
}

void AndroidDeepLinkIntent::dispatch(const std::string& url) const {
    note("Dispatch URL: " + site_of(url));
    // The posted call has its own copies of on_url and the address, so it needs nothing from this
    // object when it runs.
    kit::post("on_deep_link", [on_url = on_url, url] { on_url(url); });
}

}  // namespace tessaly
