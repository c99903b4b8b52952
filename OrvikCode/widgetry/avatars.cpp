// Choosing a picture of one's own, and making it ready for the server.
#include <algorithm>
#include <filesystem>
#include <string>
#include <vector>

#include "OrvikCode/widgetry/family.h"
#include "kit/language.h"
#include "kit/log.h"

namespace widgetry {
namespace {

namespace fs = std::filesystem;

constexpr double tile_side = 84;
constexpr int avatar_side = 256;
// In bytes, 20 * 1048576 = 20971520. The limit holds for the file on disk and again for a picture
// unpacked from an archive.
constexpr std::uintmax_t largest_file = 20u << 20;
// Width times height: 8000 by 8000 is just allowed.
constexpr double most_pixels = 64e6;

// Judges by the name alone, in any case: "Me.JPG" passes and a name without an ending does not.
// Archives are listed because an animated avatar may come as a zip; open_picture() looks inside.
bool is_picture(const fs::path& path) {
    std::string ending = path.extension().string();
    std::transform(ending.begin(), ending.end(), ending.begin(), ::tolower);
    static const std::vector<std::string> known{".png", ".jpg", ".jpeg", ".gif", ".bmp", ".webp", ".zip"};
    return std::find(known.begin(), known.end(), ending) != known.end();
}

struct Folder {
    std::vector<fs::path> folders, pictures;
};

// What can be read of a folder; hidden files are left out.
Folder read_folder(const fs::path& path) {
    Folder found;
    std::error_code error;
    // Errors go into a code instead of being thrown. A folder that cannot be opened gives an empty
    // result, and a failure halfway ends the loop with what was found so far.
    for (fs::directory_iterator it(path, fs::directory_options::skip_permission_denied, error), end;
         !error && it != end; it.increment(error)) {
        if (it->path().filename().string().starts_with('.')) continue;
        std::error_code unreadable;
        // Folders are tested first, so a folder named "old.png" is still one to open. An entry
        // whose kind cannot be read counts as no folder and is judged by its name.
        if (it->is_directory(unreadable)) found.folders.push_back(it->path());
        else if (is_picture(it->path())) found.pictures.push_back(it->path());
    }
    // The file system promises no order, so the lists are sorted to look the same at each visit.
    std::sort(found.folders.begin(), found.folders.end());
    std::sort(found.pictures.begin(), found.pictures.end());
    return found;
}

constexpr kit::Text choose_text = {"选择", "Choose"};
constexpr kit::Text cancel_text = {"取消", "Cancel"};
constexpr kit::Text above_text = {"上一级", "Up"};

// A button in the picker's own colours.
py::object picker_button(const py::object& button, py::handle picker, const std::string& text) {
    return button("text"_a = text, "font_size"_a = picker.attr("font_size"),
                  "bg_color"_a = picker.attr("btn_bg_color"), "color"_a = picker.attr("btn_text_color"));
}

// Thumbnails of a folder's pictures, to be tapped and confirmed.
py::object make_picker(const py::object& dialog, const py::object& button, const py::object& picture) {
    const py::object box = from("kivy.uix.boxlayout", "BoxLayout");
    // The choice runs through the methods in turn: show_folder() lays out the tiles, load_next()
    // fills in the pictures, mark() notes the one tapped, and confirm_choice() sends its path with
    // on_choose. Kivy requires a handler of that name for each event listed in __events__, which
    // is why an empty on_choose exists.
    return KivyClass("AvatarPicker", dialog, module_name)
        .property("__events__", py::make_tuple("on_choose"))
        .property("start_path", kivy_property("StringProperty", py::str("")))
        .property("language", kivy_property("StringProperty", py::str("ENG")))
        .property("font_size", kivy_property("NumericProperty", py::float_(style::type_normal)))
        .property("btn_bg_color", colour_property({0.26, 0.32, 0.61, 1}))
        .property("btn_text_color", colour_property({0.9, 0.9, 0.9, 1}))
        .property("chosen", kivy_property("StringProperty", py::str("")))
        .init([dialog, button, box](py::object self, py::kwargs keywords) {
            // A path object is as good as a text.
            if (keywords.contains("start_path")) keywords["start_path"] = py::str(keywords["start_path"]);
            // This must come first, as it sets the properties from the keywords and the lines
            // below read them. The two bottom buttons are made once and do not follow a later
            // change of language or font size.
            dialog.attr("__init__")(self, **keywords);
            const auto language = self.attr("language").cast<std::string>();
            const double gap = style::dp(style::gap_medium);
            const double line =
                std::max(style::dp(style::touch_height), 2 * self.attr("font_size").cast<double>());
            // The method is named by text and looked up on the picker, so a misspelt name shows up
            // as an error when the picker is made.
            const auto make = [&](const char* text, const char* method) {
                py::object made = picker_button(button, self, text);
                made.attr("bind")("on_release"_a = self.attr(method));
                return made;
            };
            const py::object grid = from("kivy.uix.gridlayout", "GridLayout")(
                "cols"_a = 4, "spacing"_a = gap, "padding"_a = gap, "size_hint_y"_a = py::none());
            grid.attr("bind")("minimum_height"_a = grid.attr("setter")("height"));
            const py::object scroll = from("kivy.uix.scrollview", "ScrollView")("do_scroll_x"_a = false);
            // The number of columns follows the width, rounded down and never below two. The grid
            // is held weakly because it already refers to the scroll view as its parent, and a
            // strong hold here would close a circle.
            scroll.attr("bind")("width"_a = py::cpp_function(
                                    [grid = py::weakref(grid)](py::object, double width) {
                                        const double tile = style::dp(tile_side + 2 * style::gap_medium);
                                        grid().attr("cols") = std::max(2, static_cast<int>(width / tile));
                                    },
                                    py::name("fill_width")));
            self.attr("grid") = grid;
            self.attr("scroll") = scroll;
            from(module_name, "watch_rows")(grid, scroll);
            self.attr("confirm") = make(choose_text.in(language), "confirm_choice");
            self.attr("content") =
                kit::tree(box("orientation"_a = "vertical", "spacing"_a = gap, "padding"_a = gap),
                          {kit::tree(scroll, {grid}),
                           kit::tree(box("size_hint_y"_a = py::none(), "height"_a = line, "spacing"_a = gap),
                                     {self.attr("confirm"), make(cancel_text.in(language), "dismiss")})});
            // Comes last because show_folder() needs grid, scroll and confirm to be in place.
            self.attr("show_folder")(self.attr("start_path"));
        })
        .method("show_folder",
                [button, picture](py::object self, const std::string& folder) {
                    const py::object grid = self.attr("grid");
                    grid.attr("clear_widgets")();
                    self.attr("scroll").attr("scroll_y") = 1;
                    // The earlier choice is dropped and the button locked, or confirming could
                    // send a picture from a folder no longer shown.
                    self.attr("chosen") = "";
                    self.attr("confirm").attr("disabled") = true;
                    const double side = style::dp(tile_side);
                    const auto place = [&](const fs::path& path, const std::string& name) {
                        const py::object tile = picker_button(button, self, name);
                        tile.attr("size_hint_y") = py::none();
                        tile.attr("height") = side;
                        // The path is copied into the callback, since the loop's own goes away.
                        // The picker is held weakly, because it owns the tile through its grid and
                        // the two would otherwise keep each other alive.
                        tile.attr("bind")("on_release"_a = py::cpp_function(
                                              [picker = py::weakref(self), path](py::object) {
                                                  picker().attr("show_folder")(path.string());
                                              },
                                              py::name("open_folder")));
                        grid.attr("add_widget")(tile);
                    };
                    const fs::path here = fs::absolute(folder).lexically_normal();
                    // A path with a slash at its end has no file name, and its first parent is the
                    // same folder: "/home/a/" gives "/home/a", and only the next step gives
                    // "/home". At the root the parent equals the folder itself, so no button for
                    // going up is placed.
                    const fs::path above = (here.has_filename() ? here : here.parent_path()).parent_path();
                    const Folder found = read_folder(here);
                    if (above != here) place(above, above_text.in(self.attr("language").cast<std::string>()));
                    for (const fs::path& path : found.folders) place(path, path.filename().string());
                    for (const fs::path& path : found.pictures) {
                        // The tile is made without its source and only remembers the path, so
                        // nothing is decoded yet. The delay of -1 keeps animated pictures still.
                        const py::object tile = picture("size_hint_y"_a = py::none(), "height"_a = side,
                                                        "fit_mode"_a = "contain", "anim_delay"_a = -1);
                        tile.attr("picture_path") = path.string();
                        tile.attr("bind")("on_release"_a = self.attr("mark"));
                        grid.attr("add_widget")(tile);
                    }
                    // Kivy puts the newest child first, so popping from the end takes the tiles in
                    // the order they were added. The copy matters: popping from the grid's own
                    // list would take tiles out of the grid.
                    self.attr("_waiting") = py::list(grid.attr("children")).attr("copy")();
                    // An interval of 0 calls load_next() once a frame until it returns false.
                    from("kivy.clock", "Clock").attr("schedule_interval")(self.attr("load_next"), 0);
                })
        // One picture a frame, so that a full folder opens at once.
        .method("load_next",
                [](py::object self, py::args) {
                    // The list is fetched anew at each call. If another folder is opened during
                    // loading, a timer still running works on the new list, and it too stops once
                    // that is empty.
                    const py::list waiting = self.attr("_waiting");
                    while (!waiting.empty()) {
                        const py::object tile = waiting.attr("pop")();
                        // Buttons for folders have no picture_path and are passed over within the
                        // same frame, so each call loads at most one picture.
                        if (!py::hasattr(tile, "picture_path")) continue;
                        tile.attr("source") = tile.attr("picture_path");
                        break;
                    }
                    return !waiting.empty();
                })
        .method("mark",
                [](py::object self, py::object chosen) {
                    self.attr("chosen") = chosen.attr("picture_path");
                    self.attr("confirm").attr("disabled") = false;
                    // The other pictures are dimmed and the tapped one is brought back to full
                    // strength. Folder buttons stay as they are, since they cannot be chosen.
                    for (py::handle tile : self.attr("grid").attr("children"))
                        tile.attr("opacity") =
                            tile.is(chosen) || !py::hasattr(tile, "picture_path") ? 1.0 : 0.45;
                })
        .method("confirm_choice",
                [](py::object self, py::args) { self.attr("dispatch")("on_choose", self.attr("chosen")); })
        .method("on_choose", [](py::object, py::args) {})
        .make();
}

// The first picture of an animated avatar, else the file itself.
py::object open_picture(const std::string& path) {
    const py::object open = from("PIL.Image", "open");
    // Decided by the file's content, not its ending, so an archive under a picture's name is still
    // unpacked.
    if (!from("zipfile", "is_zipfile")(path).cast<bool>()) return open(path);
    const py::object archive = from("zipfile", "ZipFile")(path);
    // Sorted as text, so "frame_10.png" comes before "frame_2.png"; the first picture is the first
    // in this order.
    const py::list names = from("builtins", "sorted")(archive.attr("namelist")());
    for (py::handle name : names) {
        if (!is_picture(name.cast<std::string>())) continue;
        // The unpacked size is read from the archive's directory before anything is unpacked. A
        // first picture that is too large ends the search, and the caller gets None instead of a
        // later picture.
        if (archive.attr("getinfo")(name).attr("file_size").cast<std::uintmax_t>() > largest_file) break;
        return open(from("io", "BytesIO")(archive.attr("read")(name)));
    }
    return py::none();
}

// A square PNG, turned upright and cut to its middle.
py::object square_png(py::object picture) {
    const py::object operations = py::module_::import("PIL.ImageOps");
    // Turning comes before cutting, because a quarter turn swaps width and height. RGBA gives
    // every kind of picture the same form and keeps transparency.
    picture = operations.attr("exif_transpose")(picture).attr("convert")("RGBA");
    // The picture fills the square and the overhang is cut evenly: of 800 by 600 the middle 600 by
    // 600 remains, scaled to 256 by 256.
    picture = operations.attr("fit")(picture, py::make_tuple(avatar_side, avatar_side));
    const py::object buffer = from("io", "BytesIO")();
    picture.attr("save")(buffer, "PNG");
    return buffer.attr("getvalue")();
}

py::object make_upload(const py::object& error) {
    // Does not return: it sets the Python error and throws, so the code after a call can rely on
    // the test having passed.
    const auto refuse = [error](const char* why) {
        PyErr_SetString(error.ptr(), why);
        throw py::error_already_set();
    };
    return KivyClass("AvatarImageUpload", from("builtins", "object"), module_name)
        .static_method(
            "avatar_to_image_bytes",
            [refuse](const py::object& file_path) {
                const fs::path path = py::str(file_path).cast<std::string>();
                std::error_code missing;
                const std::uintmax_t size = fs::file_size(path, missing);
                // Must come before the size test, because a failed file_size() returns the largest
                // number and would be reported as a file too large.
                if (missing) refuse("The picture file cannot be read.");
                if (size > largest_file) refuse("The picture file is too large.");
                py::object bytes;
                // Kept outside the try block, so that the refusals can follow after it. Thrown
                // inside, they would be caught as unreadable pictures and only logged.
                double pixels = 0;
                try {
                    const py::object picture = open_picture(path.string());
                    if (!picture.is_none()) {
                        // Pillow knows the size from the header before it decodes the pixels. The
                        // costly work in square_png() therefore starts only once the limit is met.
                        const auto [width, height] = picture.attr("size").cast<std::pair<double, double>>();
                        pixels = width * height;
                        if (pixels <= most_pixels) bytes = square_png(picture);
                    }
                } catch (const py::error_already_set& unreadable) {
                    kit::log_warning(std::string("Avatar picture refused: ") + unreadable.what());
                }
                if (pixels > most_pixels) refuse("The picture is too large.");
                // The object stays null when Pillow failed or the archive held no usable picture;
                // both end in this one message.
                if (!bytes) refuse("This file is not a picture that can be used.");
                // Name, type and content, in that order. Only the last ending is replaced:
                // "me.old.jpg" becomes "me.old.png".
                return py::make_tuple(path.stem().string() + ".png", "image/png", bytes);
            },
            "file_path"_a)
        .make();
}

}  // namespace

// DialogFrame, RoundedButtonImg and AvatarImageButton must already be on the module when this is
// called. The error class is made before the upload class, which keeps it to raise later.
void add_avatars(py::module_& m) {
    const py::object error =
        from("builtins", "type")("AvatarImageError", py::make_tuple(from("builtins", "Exception")),
                                 py::dict("__module__"_a = module_name));
    m.attr("AvatarImageError") = error;
    m.attr("AvatarImageUpload") = make_upload(error);
    m.attr("AvatarPicker") =
        make_picker(m.attr("DialogFrame"), m.attr("RoundedButtonImg"), m.attr("AvatarImageButton"));
}

}  // namespace widgetry
