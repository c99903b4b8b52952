/*
 * Reads and writes addresses and makes random values through Python's standard library, so callers
 * must hold the interpreter lock.
 */
#include "OrvikCode/tessaly/signin/web_address.h"

#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

Redirect read_parts(const py::object& parts) {
    Redirect redirect{.scheme = parts.attr("scheme").cast<std::string>(),
                      .path = parts.attr("path").cast<std::string>(),
                      .query = {}};
    // parse_qs gives a list for each name and drops empty values: "a=1&a=2&b=" ends as a=1, with
    // no b.
    const py::dict query = from("urllib.parse", "parse_qs")(parts.attr("query"));
    for (const auto& [name, values] : query)
        redirect.query[name.cast<std::string>()] = values[py::int_(0)].cast<std::string>();
    return redirect;
}

Redirect read_address(const py::object& url) {
    try {
        return read_parts(from("urllib.parse", "urlsplit")(url));
    } catch (const py::error_already_set&) {
        return {};
    }
}

std::string with_query(const std::string& page, const Fields& query) {
    return page + "?" + from("urllib.parse", "urlencode")(py::cast(query)).cast<std::string>();
}

std::string b64url(const py::bytes& data) {
    return from("base64", "urlsafe_b64encode")(data)
        .attr("rstrip")(py::bytes("="))
        .attr("decode")("ascii")
        .cast<std::string>();
}

// 16 random bytes become 22 characters once the padding is gone.
std::string make_state() { return b64url(from("os", "urandom")(16)); }

// The challenge hashes the verifier's 43 characters of text, not the 32 random bytes behind them,
// and encodes the raw digest rather than its hex form.
Pkce make_pkce() {
    const std::string verifier = b64url(from("os", "urandom")(32));
    return {verifier, b64url(from("hashlib", "sha256")(py::bytes(verifier)).attr("digest")())};
}

}  // namespace tessaly
