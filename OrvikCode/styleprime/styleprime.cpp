// How Kivy looks and feels in this application, set before its window opens.
#include "kit/kivy.h"
#include "kit/log.h"

namespace {

namespace py = pybind11;

// Thin, rounded scroll bars that can be seen on dark and on light panels.
constexpr auto style = R"(
<ScrollView>:
    bar_width: dp(5)
    bar_margin: dp(2)
    bar_color: .5, .56, .62, .9
    bar_inactive_color: .5, .56, .62, .45
)";

void apply() {
    kit::guarded("Setting the style", [] {
        // A right click is a click: without this, Kivy leaves a red dot there as a second finger.
        kit::from("kivy.config", "Config").attr("set")("input", "mouse", "mouse,disable_multitouch");
        kit::from("kivy.lang", "Builder").attr("load_string")(style, py::arg("filename") = "styleprime");
    });
}

}  // namespace

PYBIND11_MODULE(styleprime, m) {
    m.doc() = "The application's basic style.";
    m.def("apply", &apply);
}
