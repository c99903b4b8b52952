// The links with which a phone's system opens the application after a sign-in, wherever they come from.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

#include "OrvikCode/tessaly/signin/fields.h"

namespace tessaly {

namespace py = pybind11;

// The link handled last. Several roads bring the same one; only the first counts.
inline MaybeText _last_deeplink;

// A text that came over a platform's bridge, as Python has it; none for an empty one.
py::object deeplink_to_pystr(const py::object& x);

// Checks the link and hands the sign-in that it brings to the server. UI thread only.
void on_deep_link_url(const std::string& platform, const py::object& incoming_url);

// Links that open the running application on iOS.
void ios_bind_deeplink_listener();

// The link that the native side of the iOS application left behind, when it woke or started it. True when
// there was none of Google's, which the user is told; none otherwise.
py::object ios_consume_pending_deeplink(const std::string& platform);

}  // namespace tessaly
