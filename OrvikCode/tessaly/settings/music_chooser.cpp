// The music files of the application, or any other on this device.
#include <string>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/settings/choices.h"
#include "OrvikCode/tessaly/settings/settings_dialog.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

py::list labels_in(const py::object& tree) {
    const py::object type = from("kivy.uix.label", "Label");
    py::list labels;
    for (const py::handle widget : tree.attr("walk")()) {
        if (py::isinstance(widget, type)) labels.append(widget);
    }
    return labels;
}

void color_texts(const py::object& tree) {
    for (const py::handle label : labels_in(tree)) label.attr("color") = window_text_color;
}

// Kivy has them in English.
void name_columns(const py::object& files) {
    for (const py::handle label : labels_in(files)) {
        const auto name = label.attr("text").cast<std::string>();
        if (name == "Name") label.attr("text") = tr("文件名", "Name");
        if (name == "Size") label.attr("text") = tr("大小", "Size");
    }
}

// Kivy's list of files in the colours of the theme, where one tap on a file is enough.
const py::object& MusicList() {
    static const py::object base = from("kivy.uix.filechooser", "FileChooserListView");
    static const auto* type = new py::object(
        kit::KivyClass("MusicList", base, "OrvikCode.tessaly")
            .init([](const py::object& self, const py::kwargs& keywords) {
                base.attr("__init__")(self, **keywords);
                color_texts(self);
                name_columns(self);
            })
            .method("on_entry_added",
                    [](const py::object& self, const py::object& entry, const py::args& place) {
                        color_texts(entry);
                        base.attr("on_entry_added")(self, entry, *place);
                    })
            .method("entry_released",
                    [](const py::object& self, const py::object& entry, const py::object& touch) {
                        base.attr("entry_released")(self, entry, touch);
                        const py::object selection = self.attr("selection");
                        if (selection.contains(entry.attr("path")) && !touch.attr("is_double_tap").cast<bool>())
                            self.attr("dispatch")("on_submit", selection, touch);
                    })
            .make());
    return *type;
}

}  // namespace

void choose_music(const py::object&) {
    const py::object files = MusicList()("path"_a = must_find(bgmusic_path),
                                         "filters"_a = std::vector<std::string>{"*.ogg", "*.wav", "*.mp3"});
    const py::object popup = parts::dialog(current_look(), tr(music_button_text), {0.9, 0.9}, files);
    bind_debounced_once(
        files, "on_submit",
        [files = py::handle(files), popup = py::weakref(popup)] {
            const py::list selection = files.attr("selection");
            if (selection.empty()) return;
            selected_music = selection[0].cast<std::string>();
            popup().attr("dismiss")();
        },
        1);
    popup.attr("open")();
}

}  // namespace tessaly
