/*
 * Lets the user write to the makers of the game, in a dialog filled in beforehand with a subject
 * and a greeting. A press on the confirming button runs confirm, which has submit check and send
 * the text and then either closes the dialog or shows the problem in it. The dialog carries its
 * input fields and its error label as attributes, so the callback needs just one weak reference to
 * reach them.
 */
#include "OrvikCode/tessaly/common/choice_bar.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/dashboard/actions.h"
#include "OrvikCode/tessaly/dashboard/problems.h"
#include "OrvikCode/tessaly/globals.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

constexpr kit::Text greeting = {"您好！我对岚棋扑克牌游戏有一些反馈意见。\n",
                                "Hello! I have some feedback regarding the Tessaly poker card game.\n"};

constexpr kit::Text incomplete = {"主题和内容不能为空。", "Subject and message cannot be empty."};

// Without the blanks at both ends, so that a field of spaces counts as empty.
py::str typed(const py::object& input) { return input.attr("text").attr("strip")(); }

// Empty once the server has the feedback, else what the user reads.
std::string submit(const py::object& dialog, const std::string& in_language) {
    const py::str subject = typed(dialog.attr("subject_input"));
    const py::str message = typed(dialog.attr("message_input"));
    // Ends before the server is asked.
    if (py::len(subject) == 0 || py::len(message) == 0) return incomplete.in(in_language);
    // The server is told the preferred language, while the problems shown here are in the
    // dashboard's language; the two can differ.
    const py::dict answer = api_client.attr("send_feedback")(
        "language"_a = preferred_language, "subject"_a = subject, "message"_a = message,
        "app_ver"_a = APP_VERSION, "platform"_a = PLAT_FORM);
    // An answer without a message is a refusal, and its reason is put into words for the user.
    // With one, the server's own words go to the status line.
    if (!says(answer, "message")) return refusal(answer, in_language);
    status_line(py::str(answer["message"]));
    return "";
}

// The dialog stays, with what was typed, until the server has it.
void confirm(const py::object& dialog, const std::string& in_language) {
    // Sending happens within this call, so the dialog does not react until the server has
    // answered.
    const std::string problem = submit(dialog, in_language);
    if (problem.empty()) return (void)dialog.attr("dismiss")();
    // Shown in the dialog and on the status line; a further try overwrites both.
    dialog.attr("error_label").attr("text") = problem;
    status_line(problem);
}

}  // namespace

// The dashboard closes first and is not opened again after sending or cancelling.
void send_feedback(const DashboardContext& dashboard) {
    dashboard.close();
    const parts::Look look = current_look();
    // The name stands between two texts because Chinese needs words on both sides of it. In
    // English the second is empty: player7 gives "Feedback from player7".
    const std::string subject =
        dashboard.tr({"来自", "Feedback from "}) + dashboard.nickname + dashboard.tr({"的反馈", ""});
    const py::object content = parts::column(look);
    const py::object dialog = parts::dialog(look, dashboard.tr({"反馈意见", "Send Feedback"}),
                                            {0.4, DEVICE_TYPE == "phone" ? 0.8 : 0.56}, content);
    dialog.attr("pos_hint") = py::dict("center_x"_a = 0.5, "center_y"_a = 0.68);
    // Kept on the dialog under the names that submit and confirm look up; a renamed one has to
    // change there too.
    dialog.attr("subject_input") = parts::input(look, subject, {1, 0.18});
    dialog.attr("message_input") = parts::input(look, dashboard.tr(greeting), {1, 0.5}, true);

    dialog.attr("error_label") = problem_label(look, 0.12);

    // The language is copied on its own, as nothing else of the context is needed after the
    // dashboard has closed.
    const auto press = [dialog = py::weakref(dialog), in_language = dashboard.language] {
        confirm(dialog(), in_language);
    };
    kit::tree(content,
              {
                  dialog.attr("subject_input"),
                  dialog.attr("message_input"),
                  dialog.attr("error_label"),
                  choice_bar(look, {0.6, 0.2}, {{confirm_text, press, 2}, {cancel_text, closer(dialog)}},
                             dashboard.language),
              });
    dialog.attr("open")();
}

}  // namespace tessaly
