/*
 * Puts together the panel's two dialogs: the notice that someone is not registered, and the letter
 * that invites a friend. Both read fonts and colours from the panel while being built, and nothing
 * binds them to it, so a later change of the panel's look is not passed on to an open dialog. In
 * the letter, the address and the text stay in their input fields until the confirm button is
 * pressed; only then does the handler read them back through the popup and pass them to
 * send_email.
 */
#include "OrvikCode/buddyview/mail.h"
#include "OrvikCode/buddyview/panel.h"
#include "OrvikCode/widgetry/style.h"
#include "kit/log.h"
#include "kit/module_names.h"

namespace buddy {
namespace {

// The colours may be none.
py::object dialog(const py::object& self, const char* title, Hint size_hint, py::object content) {
    const py::object popup =
        widget("DialogFrame")("title"_a = title, "title_align"_a = "center",
                              "title_size"_a = self.attr("font_sp"), "title_font"_a = self.attr("font_name"),
                              "background"_a = "", "background_color"_a = self.attr("list_bg_color"),
                              "size_hint"_a = size_hint, "content"_a = std::move(content));
    // With no colour chosen the frame keeps the separator colour it came with.
    if (!self.attr("btn_bg_color").is_none()) popup.attr("separator_color") = self.attr("btn_bg_color");
    return popup;
}

// Unlike button(), this takes text already chosen for the language and reads the panel's colours
// once, without binding to them.
py::object dialog_button(const py::object& self, const char* text, Hint size_hint) {
    const py::object made = widget("RoundedButtonImg")(
        "text"_a = text, "size_hint"_a = size_hint, "font_size"_a = self.attr("font_sp"),
        "color"_a = self.attr("btn_text_color"),
        "pos_hint"_a = py::dict("center_x"_a = 0.5, "center_y"_a = 0.5));
    made.attr("set_bg_color")(self.attr("btn_bg_color"));
    return made;
}

// The type is four fifths of the panel's size, so 20 gives 16. The content must not name
// size_hint, font_size or font_name again, since a keyword given twice is an error.
py::object field(const py::object& self, double height, const py::dict& content) {
    return widget("RoundedInput")("size_hint"_a = Hint{1, height},
                                  "font_size"_a = self.attr("font_sp").cast<double>() * 0.8,
                                  "font_name"_a = self.attr("font_name"), **content);
}

}  // namespace

void open_invite_popup(const py::object& self, const std::string& email, const std::string& language) {
    const std::string message =
        Text{"用户 ", "User "}.in(language) + email +
        Text{" 还没有注册。\n请先邀请他加入游戏。", " has not registered yet.\nPlease send invitation first."}
            .in(language);
    // A Kivy widget can have just one parent, so each gap needs a label of its own.
    const auto spacer = [] { return from("kivy.uix.label", "Label")("size_hint"_a = Hint{1, 0.1}); };
    const py::object ok = dialog_button(self, Text{"确定", "OK"}.in(language), {0.4, 0.3});
    // The heights 0.1, 0.4, 0.1 and 0.3 add up to 0.9. The box shares out its room in that ratio,
    // so the message gets four ninths of it.
    const py::object popup = dialog(
        self, Text{"邀请好友", "Invite Friend"}.in(language), {0.4, 0.4},
        tree(box("vertical", {1, 1}, 6),
             {
                 spacer(),
                 widget("RoundedLabel")("text"_a = message, "font_size"_a = self.attr("font_sp"),
                                        "font_name"_a = self.attr("font_name"), "size_hint"_a = Hint{1, 0.4},
                                        "padding"_a = py::make_tuple(0, 0)),
                 spacer(),
                 ok,
             }));
    if (!self.attr("btn_text_color").is_none()) popup.attr("title_color") = self.attr("btn_text_color");
    ok.attr("bind")("on_release"_a = popup.attr("dismiss"));
    popup.attr("open")();
}

void refer_friends(const py::object& self, const std::string& language, const std::string& my_nickname) {
    const std::string typed = typed_email(self);
    const Invitation letter = invitation(language, my_nickname, py::str(kit::global("web_address")));
    // An address already typed in the panel is taken over as text. Otherwise the field starts
    // empty and shows a hint, which does not count as its text when the handler reads it.
    const py::object refer_input = field(
        self, 0.15,
        typed.empty()
            ? py::dict("hint_text"_a =
                           Text{"请输入好友的电子邮件", "Please enter your friend's email"}.in(language))
            : py::dict("text"_a = typed));
    const py::object message_input = field(self, 0.7, py::dict("text"_a = letter.body, "multiline"_a = true));
    const py::object button_yes = dialog_button(self, Text{"确定", "Confirm"}.in(language), {0.4, 1});
    const py::object button_no = dialog_button(self, Text{"取消", "Cancel"}.in(language), {0.4, 1});
    const py::object button_bar = tree(box("horizontal", {0.6, 0.15}, 2), {button_yes, button_no});
    button_bar.attr("pos_hint") = py::dict("center_x"_a = 0.5, "center_y"_a = 0.5);
    const py::object popup =
        dialog(self, Text{"推荐好友", "Refer Friends"}.in(language), {0.4, 0.5},
               tree(box("vertical", {1, 1}, 10), {refer_input, message_input, button_bar}));

    // The handler finds them there; one that held them itself would keep the dialog for ever.
    popup.attr("refer_input") = refer_input;
    // The handler looks both fields up by these attribute names, so they have to be in place
    // before the dialog opens.
    popup.attr("message_input") = message_input;
    // The popup comes in as an argument and hides the outer variable of that name. The handler
    // itself holds just the subject, which the user is not given to edit.
    const py::cpp_function on_refer(
        [subject = letter.subject](const py::object&, const py::object& popup) {
            kit::guarded("on_refer", [&] {
                const auto typed = [&](const char* field) {
                    return popup.attr(field).attr("text").attr("strip")();
                };
                // Looked up by name, so that it can be replaced.
                kit::global("send_email")(typed("refer_input"), subject, typed("message_input"));
            });
            // What send_email() returns is not looked at: the dialog closes for false as it does
            // for true.
            popup.attr("dismiss")();
        },
        py::name("on_refer"));
    from("OrvikCode.tapguard", "bind_debounced_once")(button_yes, "on_release", on_refer, 0.3, popup);
    button_no.attr("bind")("on_release"_a = popup.attr("dismiss"));
    popup.attr("open")();
}

}  // namespace buddy
