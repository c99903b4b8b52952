/*
 * Lets the user choose a picture, starts its processing and shows it at once from the local path,
 * both in the dashboard and at the table. The picker reports the choice through its on_choose
 * event, and the handler reads the path from the picker before dismissing it.
 */
#include "OrvikCode/tessaly/account/avatar_upload.h"

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/dashboard/actions.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

constexpr kit::Text title = {"选择图片文件", "Select Image File"};

// The image may have gone with its dashboard, and is then none. The reload reads the file again
// even if the path is the one already set.
void show_picture(const py::object& image, const std::string& path) {
    if (image.is_none()) return;
    image.attr("source") = path;
    image.attr("reload")();
}

}  // namespace

void upload_avatar(const DashboardContext& dashboard, const py::object& avatar_img) {
    const parts::Look look = current_look();
    const py::object picker = parts::widget("AvatarPicker")(
        "start_path"_a = must_find(avatar_path), "title"_a = dashboard.tr(title),
        "language"_a = dashboard.language, "title_color"_a = look.window_text, "title_align"_a = "center",
        "title_font"_a = look.bold_font, "background"_a = "", "background_color"_a = look.window,
        "separator_color"_a = look.button, "btn_bg_color"_a = look.button,
        "btn_text_color"_a = look.button_text, "title_size"_a = look.font_size,
        "font_size"_a = look.font_size, "size_hint"_a = parts::Hint{0.6, 0.8});
    // The picker owns this callback, so it is held by a bare handle: an owning reference would
    // close a ring and keep it alive. The handle is good here because the picker exists while its
    // own event runs.
    const auto take = [picker = py::handle(picker), avatar_img = py::weakref(avatar_img)] {
        const auto path = picker.attr("chosen").cast<std::string>();
        start_avatar_processing(path);
        show_picture(avatar_img(), path);
        show_picture(GameScreen::root().attr("player0_img"), path);
        picker.attr("dismiss")();
    };
    bind_debounced_once(picker, "on_choose", take, 2);
    picker.attr("open")();
}

}  // namespace tessaly
