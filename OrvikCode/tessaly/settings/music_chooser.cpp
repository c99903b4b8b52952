// The music files of the application, or any other on this device.
#include <string>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/settings/choices.h"
#include "OrvikCode/tessaly/settings/settings_dialog.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

// Kivy's rows are white, English and always of one size.
void dress_row(const py::object& row) {
    const double font_size = GameScreen::font_size;
    row.attr("height") = 2 * font_size;
    const py::object type = from("kivy.uix.label", "Label");
    for (const py::handle label : kit::all_within(row)) {
        if (!py::isinstance(label, type)) continue;
        label.attr("color") = window_text_color;
        label.attr("font_size") = font_size;
        // A size_hint_x of None means in Kivy that the width is set by hand, so it has to grow
        // with the font: at a font size of 20 the row is 40 high and such a label 140 wide.
        if (label.attr("size_hint_x").is_none()) label.attr("width") = 7 * font_size;
        const auto text = label.attr("text").cast<std::string>();
        if (text == "Name") label.attr("text") = tr("文件名", "Name");
        if (text == "Size") label.attr("text") = tr("大小", "Size");
    }
}

// The row with the names of the columns.
py::object heading(const py::object& files) {
    // Kivy puts a new child at the front of `children`, so index -1 is the one that was added
    // first: the heading at the top.
    const py::object box = files.attr("layout").attr("children")[py::int_(0)];
    return box.attr("children")[py::int_(-1)];
}

// Kivy's list of files in the colours of the theme, where one tap on a file is enough.
const py::object& MusicList() {
    static const py::object& base = from("kivy.uix.filechooser", "FileChooserListView");
    // Made on the first call and held by a pointer that is never deleted, so no destructor touches
    // the class after Python has shut down.
    static const auto* type = new py::object(
        kit::KivyClass("MusicList", base, "OrvikCode.tessaly")
            .init([](const py::object& self, const py::kwargs& keywords) {
                // The base's __init__ has to come first, because it builds the layout in which
                // heading() looks.
                base.attr("__init__")(self, **keywords);
                dress_row(heading(self));
                self.attr("bind")("files"_a = parts::widget("shows_new"));
            })
            .method("on_entry_added",
                    [](const py::object& self, const py::object& entry, const py::args& place) {
                        dress_row(entry);
                        base.attr("on_entry_added")(self, entry, *place);
                    })
            .method("entry_released",
                    [](const py::object& self, const py::object& entry, const py::object& touch) {
                        // Kivy's own method submits a double tap itself, so only a single tap is
                        // submitted below; otherwise a double tap would count twice. A tap on a
                        // folder opens it and does not select it, which is why the selection is
                        // checked.
                        base.attr("entry_released")(self, entry, touch);
                        const py::object selection = self.attr("selection");
                        if (selection.contains(entry.attr("path")) &&
                            !touch.attr("is_double_tap").cast<bool>())
                            self.attr("dispatch")("on_submit", selection, touch);
                    })
            .make());
    return *type;
}

}  // namespace

// The picked file is only remembered in selected_music. It is loaded and played when
// apply_settings() runs.
void choose_music(const py::object&) {
    const py::object files = MusicList()("path"_a = must_find(bgmusic_path),
                                         "filters"_a = std::vector<std::string>{"*.ogg", "*.wav", "*.mp3"});
    const py::object popup = parts::dialog(current_look(), tr(music_button_text), {0.9, 0.9}, files);
    bind_debounced_once(
        files, "on_submit",
        [files = py::handle(files), popup = py::weakref(popup)] {
            const py::list selection = files.attr("selection");
            // A submit can come with nothing selected, and selection[0] would then raise an error.
            if (selection.empty()) return;
            selected_music = selection[0].cast<std::string>();
            popup().attr("dismiss")();
        },
        1);
    popup.attr("open")();
}

}  // namespace tessaly
