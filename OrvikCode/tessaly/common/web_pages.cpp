/*
 * Opens a web address outside the application, by whatever means the platform has. open_urls picks
 * the way: the system's own classes on iOS and Android, xdg-open on Linux, and Python's webbrowser
 * elsewhere or when xdg-open could not be started. Programs started through xdg-open get a cleaned
 * copy of the environment. Python errors on these ways are turned into an answer, and logs name
 * just the site or the page without its query.
 */
#include "OrvikCode/tessaly/common/web_pages.h"

#include <cstdlib>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

// Looked up each time, so that a test can put its own in the place of what starts a program.
py::object current(const char* module, const char* name) { return py::module_::import(module).attr(name); }

// The two nones and dictionaries are what the call demands: no options and nobody to tell when it
// is done. Errors go up to open_urls, which answers False for them.
void open_on_ios(const std::string& url) {
    const py::object autoclass = from("pyobjus", "autoclass");
    const py::object address = autoclass("NSURL").attr("URLWithString_")(url);
    const py::object application = autoclass("UIApplication").attr("sharedApplication")();
    const py::object options = autoclass("NSDictionary").attr("dictionary")();
    application.attr("openURL_options_completionHandler_")(address, options, py::none());
}

// The intent is started from the running activity, so it needs no flag for a task of its own.
void open_on_android(const std::string& url) {
    const py::object autoclass = from("jnius", "autoclass");
    const py::object Intent = autoclass("android.content.Intent");
    const py::object intent =
        Intent(Intent.attr("ACTION_VIEW"), autoclass("android.net.Uri").attr("parse")(url));
    autoclass("org.kivy.android.PythonActivity").attr("mActivity").attr("startActivity")(intent);
}

// Answers whether there was something to open it with.
bool open_on_linux(const std::string& url) {
    const py::object opener = current("shutil", "which")("xdg-open");
    if (opener.is_none()) return false;
    kit::log_info("Using xdg-open at " + opener.cast<std::string>());
    const py::object nowhere = from("subprocess", "DEVNULL");
    // Popen does not wait for the program. True therefore means that the opener was started, not
    // that a page is showing.
    current("subprocess", "Popen")(py::make_tuple(opener, url), "env"_a = clean_env_for_external_gui(),
                                   "stdout"_a = nowhere, "stderr"_a = nowhere);
    return true;
}

// None stands for success, a text for what went wrong.
py::object open_in_browser(const std::string& url) {
    py::object opened;
    // Cuts the query and the fragment off for the log: "page?id=7#top" becomes "page". Without
    // either sign find_first_of gives npos and the whole address is kept.
    const std::string page = url.substr(0, url.find_first_of("?#"));
    const bool came_through = kit::guarded(("webbrowser.open failed for " + page).c_str(),
                                           [&] { opened = current("webbrowser", "open")(url, "new"_a = 1); });
    if (!came_through) return py::str("Failed to open browser.");
    // webbrowser.open can also fail without raising, by answering False.
    if (!py::bool_(opened)) return py::str("Could not open browser automatically.");
    return py::none();
}

}  // namespace

std::string site_of(const std::string& url) {
    try {
        const py::object parts = from("urllib.parse", "urlsplit")(url);
        return py::str("{}://{}").format(parts.attr("scheme"), parts.attr("netloc")).cast<std::string>();
    } catch (const py::error_already_set&) {
        return "an unreadable address";
    }
}

py::dict clean_env_for_external_gui() {
    // A new dict, so the removals below leave this process's own environment as it is.
    py::dict environment(from("os", "environ"));
    constexpr const char* overrides[] = {
        "LD_LIBRARY_PATH",
        "LD_PRELOAD",
        "LD_ASSUME_KERNEL",
        "LD_AUDIT",
        "LD_DEBUG",
        "GIO_EXTRA_MODULES",
        "GTK_PATH",
        "GI_TYPELIB_PATH",
        "GDK_PIXBUF_MODULE_FILE",
        "GDK_PIXBUF_MODULEDIR",
    };
    // The None is the default for a name that is not set; without it pop would raise a KeyError.
    for (const char* name : overrides) environment.attr("pop")(name, py::none());
    // PATH and HOME are filled in only where they are missing; values already set stay.
    environment.attr("setdefault")("PATH", "/usr/bin:/bin");
    environment.attr("setdefault")("HOME", from("os.path", "expanduser")("~"));
    return environment;
}

// The answer depends on the way taken. Success is True from iOS, Android and xdg-open but None
// from webbrowser; failure is False on the two mobile systems and a text elsewhere. A caller that
// tests just for truth would take the None for a failure.
py::object open_urls(const std::string& web_url) {
    kit::log_info("Opening webpage: " + site_of(web_url));
    if (IS_IOS) {
        try {
            open_on_ios(web_url);
            return py::bool_(true);
        } catch (const py::error_already_set&) {
            return py::bool_(false);
        }
    }
    if (IS_ANDROID) {
        return py::bool_(kit::guarded("Android open_url failed", [&] { open_on_android(web_url); }));
    }
    // Stays false when xdg-open is not installed or starting it raises, and webbrowser then gets
    // its turn.
    bool is_open = false;
    if (PLAT_FORM == "linux") kit::guarded("xdg-open failed", [&] { is_open = open_on_linux(web_url); });
    return is_open ? py::object(py::bool_(true)) : open_in_browser(web_url);
}

}  // namespace tessaly
