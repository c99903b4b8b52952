/*
 * Brings links from a phone's system into the sign-in. deeplink_to_pystr makes a Python text of
 * whatever the bridge delivered; on_deep_link_url drops a repeat, has mobile_oauth read the
 * address, and posts login_with if the result names a provider. On iOS a link arrives by a window
 * event or waits in NSUserDefaults, and both roads lead to on_deep_link_url, where _last_deeplink
 * is the state they share.
 */
#include "OrvikCode/tessaly/signin/deep_link.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/signin/exchange.h"
#include "OrvikCode/tessaly/signin/google_scheme.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

constexpr const char* pending_link_key = "kivy_pending_deeplink_url";

bool is_bytes(const py::object& x) { return PyBytes_Check(x.ptr()) || PyByteArray_Check(x.ptr()); }

py::object decoded(const py::object& bytes) { return bytes.attr("decode")("utf-8", "replace"); }

// b'...' with its escapes, as Python prints bytes.
py::object unprinted(const py::object& text) {
    // Cuts off b' in front and ' at the end, so "b'abc'" leaves abc. If the escapes in it cannot
    // be resolved, this inner text is used as it stands.
    const py::object inner = text[py::slice(2, -1, 1)];
    try {
        return inner.attr("encode")("utf-8").attr("decode")("unicode_escape");
    } catch (const py::error_already_set&) {
        return inner;
    }
}

}  // namespace

py::object deeplink_to_pystr(const py::object& x) {
    if (!py::bool_(x)) return py::none();
    if (is_bytes(x)) return decoded(x);
    // An Objective-C string answers UTF8String; a Python text has no such attribute, and the
    // exception leads on to str() below.
    try {
        const py::object utf8 = x.attr("UTF8String")();
        return is_bytes(utf8) ? decoded(utf8) : py::str(utf8);
    } catch (const py::error_already_set&) {
        // No native text.
    }
    const py::str text(x);
    const bool is_printed = py::bool_(text.attr("startswith")("b'")) && py::bool_(text.attr("endswith")("'"));
    return is_printed ? unprinted(text) : py::object(text);
}

void on_deep_link_url(const std::string& platform, const py::object& incoming_url) {
    const py::object url = deeplink_to_pystr(incoming_url);
    // Before the first link _last_deeplink is empty and becomes None, which equals no text. Only
    // one link is remembered: A, A, B, A is handled as A, B, A.
    if (!py::bool_(url) || url.equal(py::cast(_last_deeplink))) return;
    // Recorded before the link is handled, so one that fails further on is not tried again when
    // another road delivers it.
    _last_deeplink = url.cast<std::string>();

    const py::dict result = mobile_oauth.attr("handle_redirect_url")(url);
    const py::object provider = result.attr("get")("provider");
    if (provider.is_none()) return;
    kit::post(
        "login_with", [=] { login_with(provider.cast<std::string>(), platform, result); }, 0.1);
}

void ios_bind_deeplink_listener() {
    const py::object listener = py::cpp_function(
        [](const py::object&, const py::object& url) {
            kit::guarded("Taking up a link", [&] { on_deep_link_url("ios", url); });
        },
        py::name("ios_message"));
    from("kivy.core.window", "Window").attr("bind")("on_dropfile"_a = listener);
}

py::object ios_consume_pending_deeplink(const std::string& platform) {
    if (platform != "ios") return py::none();
    const py::object defaults = from("pyobjus", "autoclass")("NSUserDefaults").attr("standardUserDefaults")();
    const py::object link = deeplink_to_pystr(defaults.attr("stringForKey_")(pending_link_key));
    if (link.is_none() || !py::bool_(link.attr("startswith")(google_scheme_start))) {
        status_line(tr("登录取消了或失败了。您可以继续游戏或再试一次。",
                       "Sign in is canceled or failed. You can continue the game or try again."));
        return py::bool_(true);
    }
    // Taken out of the defaults before it is handled, so that the next wake does not find the same
    // link.
    defaults.attr("removeObjectForKey_")(pending_link_key);
    defaults.attr("synchronize")();
    on_deep_link_url(platform, link);
    return py::none();
}

}  // namespace tessaly
