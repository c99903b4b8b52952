// The links with which Android opens the application: they come as intents, to the starting activity or to
// the running one.
#pragma once

#include <pybind11/pybind11.h>

#include <functional>
#include <set>
#include <string>

#include "OrvikCode/tessaly/signin/fields.h"

namespace tessaly {

namespace py = pybind11;

// Must stay alive once it is bound.
class AndroidDeepLinkIntent {
  public:
    // Takes up the link that started the application, and those to come.
    void bind();

    MaybeText extract_url_from_intent(const py::object& intent) const;
    bool passes_allowlist(const std::string& url) const;
    void dispatch(const std::string& url) const;

    py::object on_url;                                     // called with each link, on the UI thread
    std::set<std::string> allowed_schemes, allowed_hosts;  // an empty one allows all
    bool debug = false;
    bool bound = false;
    py::object activity = py::none();

  private:
    void take_up(const py::object& intent) const;
    void note(const std::string& line) const;
};

}  // namespace tessaly
