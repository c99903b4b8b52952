// A tap is meant for what the finger saw when it set out. So what has just come up hears none for a moment,
// nor does what was uncovered; whatever else is on the window does.
#include <algorithm>
#include <chrono>
#include <optional>
#include <vector>

#include "OrvikCode/widgetry/family.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace widgetry {
namespace {

constexpr double double_tap = 0.4;  // seconds

// Put on touches of which the new hears nothing.
constexpr const char* mark = "meant_for_the_old";
void put_mark(py::handle touch) { touch.attr("ud")[mark] = true; }
bool has_mark(py::handle touch) { return touch.attr("ud").contains(mark); }

struct NewPlace {
    const PyObject* widget;  // for comparison alone
    int frame;               // of the change
    std::optional<double> seen_since = {};
    std::optional<Box> area = {};  // else all of the window
};

// The UI thread's own.
std::vector<NewPlace> new_places;
const PyObject* last_tapped = nullptr;  // the dialog or open list that heard the last tap

const py::object& clock() { return from("kivy.clock", "Clock"); }
const py::object& window() { return from("kivy.core.window", "Window"); }

double now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

Box box_in_window(py::handle widget) {
    const auto [x, y] = widget.attr("to_window")(*widget.attr("pos")).cast<std::pair<double, double>>();
    const Box own = box_of(widget);
    return {x, y, own.width, own.height};
}

bool contains(const Box& box, double x, double y) {
    return x >= box.x && x <= box.x + box.width && y >= box.y && y <= box.y + box.height;
}

// Dialogs and open lists take every tap, those beside them too.
bool takes_every_tap(py::handle widget) {
    return py::isinstance(widget, from("kivy.uix.modalview", "ModalView")) ||
           py::isinstance(widget, from("kivy.uix.dropdown", "DropDown"));
}

// After a tap into a dialog has closed it, what lay beside it is as it was. When it went by itself, or by a
// tap beside it, the next tap there may still be meant to close it.
std::optional<Box> area_of(const py::object& widget) {
    const bool was_closed_inside = widget.attr("parent").is_none() && widget.ptr() == last_tapped;
    if (takes_every_tap(widget) && !was_closed_inside) return {};
    return box_in_window(widget);
}

void first_frame_is_shown(const py::object& widget, int frame) {
    for (NewPlace& place : new_places) {
        if (place.widget != widget.ptr() || place.frame != frame) continue;
        place.seen_since = now();  // first, so that the place grows old even if its area can't be found
        place.area = area_of(widget);
    }
}

bool is_new_at(double x, double y, bool is_scrolling = false) {
    // A tap may have waited for as long as the last frame took.
    const double tapped_at = now() - clock().attr("frametime").cast<double>();
    std::erase_if(new_places, [&](const NewPlace& place) {
        return place.seen_since && tapped_at - *place.seen_since >= double_tap;
    });
    return std::ranges::any_of(new_places, [&](const NewPlace& place) {
        if (!place.area) return true;
        return !is_scrolling && contains(*place.area, x, y);
    });
}

void remember_tapped(double x, double y) {
    const py::list layers = window().attr("children");
    last_tapped = nullptr;
    if (layers.empty() || !takes_every_tap(layers[0])) return;
    if (contains(box_in_window(layers[0]), x, y)) last_tapped = layers[0].ptr();
}

// Answers whether the window is to hear nothing of it.
bool keep_from_window(const std::string& phase, const py::object& touch) {
    if (!touch.attr("is_touch").cast<bool>()) return false;
    if (phase != "begin") return has_mark(touch);

    touch.attr("push")();
    window().attr("transform_motion_event_2d")(touch);
    const auto [x, y] = touch.attr("pos").cast<std::pair<double, double>>();
    touch.attr("pop")();
    if (is_new_at(x, y, touch.attr("is_mouse_scrolling").cast<bool>())) {
        put_mark(touch);
        return true;
    }
    remember_tapped(x, y);
    return false;
}

void listen() {
    window().attr("bind")("on_motion"_a = py::cpp_function(
                              [](const py::object&, const std::string& phase, const py::object& touch) {
                                  bool is_kept = false;
                                  kit::guarded("a touch", [&] { is_kept = keep_from_window(phase, touch); });
                                  return is_kept;
                              },
                              py::name("keep_from_window")));
}

// Keeps taps from what the widget has just shown, covered or uncovered. It is bound to whatever tells of
// that: panel.bind(parent=shows_new).
void shows_new(const py::object& widget, const py::args&) {
    [[maybe_unused]] static const bool listens = (listen(), true);
    const int frame = clock().attr("frames").cast<int>();
    const auto known = std::ranges::find(new_places, widget.ptr(), &NewPlace::widget);
    if (known != new_places.end()) {
        if (known->frame == frame && !known->seen_since) return;
        new_places.erase(known);
    }
    new_places.push_back({widget.ptr(), frame});
    kit::post("first frame", [=] { first_frame_is_shown(widget, frame); });
}

// The same for a list whenever its rows change. A list that scrolls hands a touch on to its rows only after a
// while, when another row may have taken the place of the one that was touched.
void watch_rows(const py::object& rows, const py::object& list) {
    const auto renew = [list = py::weakref(list)](const py::args&) {
        for (py::handle touch : from("kivy.base", "EventLoop").attr("touches")) put_mark(touch);
        shows_new(list(), {});
    };
    const auto refuse = [](const py::object&, const py::object& touch) { return has_mark(touch); };
    rows.attr("bind")("children"_a = py::cpp_function(renew, py::name("renew_rows")),
                      "on_touch_down"_a = py::cpp_function(refuse, py::name("keep_from_rows")));
}

}  // namespace

void add_new_places(py::module_& m) {
    m.def("shows_new", &shows_new, "widget"_a);
    m.def("watch_rows", &watch_rows, "rows"_a, "list"_a);
    m.def(
        "is_new_at", [](double x, double y) { return is_new_at(x, y); }, "x"_a, "y"_a);
}

}  // namespace widgetry
