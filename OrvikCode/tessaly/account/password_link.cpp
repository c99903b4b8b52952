/*
 * Posts a JSON request through Python's requests and waits for the answer.
 */
#include "OrvikCode/tessaly/account/password_link.h"

#include "OrvikCode/tessaly/globals.h"

namespace tessaly {

using namespace pybind11::literals;

// requests counts this for connecting and for each wait on data, not for the whole exchange.
constexpr int time_out = 5;  // seconds

py::object ask_for_password_link(const py::object& email, const py::object& server_language) {
    return py::module_::import("requests")
        .attr("post")(SITE_BASE_URL + "/auth/password-reset/",
                      "json"_a = py::dict("email"_a = email, "language"_a = server_language),
                      "timeout"_a = time_out);
}

}  // namespace tessaly
