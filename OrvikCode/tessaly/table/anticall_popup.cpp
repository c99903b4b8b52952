#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

void skip(HumanPlayer& seat, bool is_multi) {
    if (!is_multi) seat.skip_anti_call = true;
    else if (!table_ws.is_none()) table_ws.attr("anti_call")(py::none());
}

}  // namespace

void open_anticall_popup(bool is_multi) {
    const std::shared_ptr<HumanPlayer> seat = GameScreen::human_player;
    if (!seat || seat->has_anti_called) return;

    const parts::Look look = current_look();
    const py::object skip_button = parts::button(look, tr("跳过反主", "Skip Anti-call"), {0.5, 1});
    const py::object close_button = parts::button(look, tr("关闭窗口", "Close window"), {0.5, 1});
    const py::object popup = parts::dialog(
        look, tr("反主", "Anti-call"), {0.4, DEVICE_TYPE == "phone" ? 0.4 : 0.3},
        kit::tree(parts::column(look),
                  {
                      parts::label(look, tr("你想跳过反主吗（不反主）？", "Do you want to skip anti-call?"),
                                   {1, 0.4}),
                      parts::row(look, {1, 0.6}, {skip_button, close_button}),
                  }));
    popup.attr("pos_hint") = py::dict("center_x"_a = 0.5, "center_y"_a = 0.6);

    bind_debounced_once(
        skip_button, "on_release", [=] { skip(*seat, is_multi); }, 0.5);
    for (const py::object& button : {skip_button, close_button})
        button.attr("bind")("on_release"_a = popup.attr("dismiss"));
    popup.attr("open")();
    kit::from("kivy.clock", "Clock").attr("schedule_once")(popup.attr("dismiss"), 10);
}

}  // namespace tessaly
