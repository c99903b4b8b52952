#pragma once

#include <pybind11/pybind11.h>

#include <functional>
#include <optional>
#include <string>

#include "kit/language.h"

namespace tessaly {

namespace py = pybind11;

// One opening of the dashboard, as its buttons need it. It holds no widget, so that a closed one is given
// back.
struct DashboardContext {
    std::string language;  // of all its texts
    std::string nickname;
    bool has_password = true;
    py::object user_email = py::none(), my_user_id = py::none();
    std::function<void()> close = {};

    std::string tr(const kit::Text& text) const { return text.in(language); }
};

// The signed-in user's dashboard, with the profile that the server has now. It speaks the language in use,
// which may come with the profile, unless it is given one. UI thread only.
void open_dashboard_popup(const std::optional<std::string>& own_language = {});

// The same once the status line says that it is coming.
void initialize_dashboard();

}  // namespace tessaly
