/*
 * Finds out what device the game runs on and derives the sizes of text, cards and overlaps from
 * it. detect_device sets SIZE_SCALE, set_sizes turns that into base constants, and
 * on_window_resize multiplies those by the window's scale into GameScreen. They depend on that
 * order, since each reads globals that the one before has set.
 */
#include <algorithm>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/startup/log.h"
#include "OrvikCode/tessaly/startup/steps.h"
#include "OrvikCode/tessaly/startup/window_scale.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/kivy.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

double dp(double size) { return from("kivy.metrics", "dp")(size).cast<double>(); }
double sp(double size) { return from("kivy.metrics", "sp")(size).cast<double>(); }

namespace {

bool is_android_tablet() {
    const py::object activity =
        from("jnius", "autoclass")("org.kivy.android.PythonActivity").attr("mActivity");
    const py::object configuration = activity.attr("getResources")().attr("getConfiguration")();
    // The smallest width stays the same when the device is turned, so a phone held sideways does
    // not pass for a tablet.
    return configuration.attr("smallestScreenWidthDp").cast<int>() >= 500;
}

bool is_ipad() {
    const py::object device = from("pyobjus", "autoclass")("UIDevice").attr("currentDevice")();
    // The idiom may come as a value or as a method to call, and both are handled. A missing
    // attribute counts as 0, which means no iPad.
    py::object idiom = py::getattr(device, "userInterfaceIdiom", py::int_(0));
    if (PyCallable_Check(idiom.ptr())) idiom = idiom();
    return idiom.equal(py::int_(1));
}

}  // namespace

void detect_device() {
    DESIRED_WINDOW_SIZE = {dp(1600), dp(1200)};
    INITIAL_WINDOW_SIZE = {dp(800), dp(600)};
    // The dp factor cancels out, so this is 800 / 1600 = 0.5 on any screen density.
    SIZE_SCALE = INITIAL_WINDOW_SIZE[0] / DESIRED_WINDOW_SIZE[0];
    if (IS_MOBILE) {
        NO_AUDIO_DRIVER = false;
        DEVICE_TYPE = (IS_ANDROID ? is_android_tablet() : is_ipad()) ? "tablet" : "phone";
    }
    // Must come after the device type is known, and replaces the 0.5 above.
    if (DEVICE_TYPE == "tablet") SIZE_SCALE = 0.9;
    log_banner("Device type: " + DEVICE_TYPE + ", Mobile: " + (IS_MOBILE ? "True" : "False") +
               ", Scale factor: " + py::repr(py::float_(SIZE_SCALE)).cast<std::string>());
}

// At a scale of 0.5 a card is 65 dp wide and 75 dp high, or 60 dp high on a phone; at a tablet's
// 0.9 it is 117 by 135.
void set_sizes() {
    SPACING_SIZE = 20 * SIZE_SCALE;
    FONT_SIZE = sp(25 * SIZE_SCALE);
    CARD_WIDTH = dp(130 * SIZE_SCALE);
    CARD_HEIGHT = dp(150 * SIZE_SCALE) * (DEVICE_TYPE == "phone" ? 0.8 : 1);
    overlap_step_width = dp(30 * SIZE_SCALE);
    overlap_step_height = dp(45 * SIZE_SCALE);

    GameScreen::font_size = FONT_SIZE;
    GameScreen::card_width = CARD_WIDTH;
    GameScreen::card_height = CARD_HEIGHT;
    GameScreen::overlap_step_width = overlap_step_width;
    GameScreen::overlap_step_height = overlap_step_height;
}

namespace {

// The sizes follow from the constants each time, so that repeated resizes do not add up.
void on_window_resize() {
    const Size window = from("kivy.core.window", "Window").attr("size").cast<Size>();
    const WindowScale scale = window_scale(window, INITIAL_WINDOW_SIZE);
    GameScreen::scale_x = scale.x;
    GameScreen::scale_y = scale.y;
    GameScreen::scale = scale.overall;
    // A tablet's sizes are made for its large window already; its text would grow twice.
    const double usual_scale = INITIAL_WINDOW_SIZE[0] / DESIRED_WINDOW_SIZE[0];
    // The last factor is 0.5 / 0.5 = 1 except on a tablet, where 0.5 / 0.9 shrinks the text to
    // about 0.56 of what it would be.
    GameScreen::font_size = FONT_SIZE * scale.overall * (usual_scale / SIZE_SCALE);
    GameScreen::card_width = CARD_WIDTH * scale.x;
    GameScreen::card_height = CARD_HEIGHT * scale.y;
    GameScreen::overlap_step_width = overlap_step_width * scale.x;
    GameScreen::overlap_step_height = overlap_step_height * scale.y;
    kit::post(
        "update_ui", [] { GameScreen::update_ui(); }, 0.1);
}

}  // namespace

void follow_window_size(py::module_& module) {
    const py::object handler = kit::callback("on_window_resize", on_window_resize);
    module.attr("on_window_resize") = handler;
    const py::object window = from("kivy.core.window", "Window");
    // `size` changes on every platform; the event on_resize comes when the system has resized the window.
    window.attr("bind")("size"_a = handler);
    // On the desktop one resize can reach the handler through both bindings, which is harmless
    // because it computes from the constants.
    if (!IS_MOBILE) window.attr("bind")("on_resize"_a = handler);
}

}  // namespace tessaly
