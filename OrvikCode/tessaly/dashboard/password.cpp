/*
 * Changes the password of an account that has one, through a form, or has the server send a link
 * by e-mail to an account that has none. The form's button runs confirm, which shows what submit
 * complains about or, on success, closes the form. Both ways end in signing the user out once the
 * server has agreed, since the new password is to be used for the next sign-in. After a failure
 * the user stays signed in and can try again.
 */
#include "OrvikCode/tessaly/account/password_link.h"
#include "OrvikCode/tessaly/account/session.h"
#include "OrvikCode/tessaly/common/choice_bar.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/dashboard/actions.h"
#include "OrvikCode/tessaly/dashboard/problems.h"
#include "OrvikCode/tessaly/globals.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

constexpr kit::Text close_text = {"关闭", "Close"};

constexpr kit::Text signed_out = {"您已登出，重新登录后才能用此功能。",
                                  "You have been logged out. \nPlease log in again to use this feature."};
constexpr kit::Text incomplete = {"所有字段均不能为空。", "All fields are required."};
constexpr kit::Text different = {"新密码和确认密码不匹配。", "New password and confirmation do not match."};
constexpr kit::Text changed = {"密码修改成功，请重新登录。",
                               "Password changed successfully. Please log in again."};

// One input of the form, with the name it goes by in the code and the caption beside it.
struct Field {
    const char* name;
    kit::Text caption;
};
// Each name is used three times: as the attribute of the dialog that holds the input, as the key
// in submit, and as the keyword argument of the client's change_password. The order is that of the
// rows, and of the check for empty fields.
constexpr Field fields[] = {
    {"current_password", {"当前密码", "Current:"}},
    {"new_password", {"新密码", "New:"}},
    {"confirm_password", {"确认密码", "Confirm:"}},
};

// Empty once the server has taken the new password, else what the user reads. The passwords stay Python's.
std::string submit(const py::object& dialog, const std::string& in_language) {
    // The session can end while the form is open, so this is asked at each press.
    if (!IS_LOGGED_IN) return signed_out.in(in_language);
    py::dict typed;
    for (const Field& field : fields) {
        // Blanks at both ends are not part of a password here. The text goes from the input into
        // the dict as a Python object, without a C++ copy.
        typed[field.name] = dialog.attr(field.name).attr("text").attr("strip")();
        if (py::len(typed[field.name]) == 0) return incomplete.in(in_language);
    }
    // Compared here, before the server is troubled with a mistyped password.
    if (!typed["new_password"].equal(typed["confirm_password"])) return different.in(in_language);
    // The dict is spread into keyword arguments, so it must hold exactly the names that the
    // client's method takes.
    const py::dict answer = api_client.attr("change_password")(**typed).attr("json")();
    return says(answer, "message") ? "" : refusal(answer, in_language);
}

void confirm(const py::object& dialog, const std::string& in_language) {
    const std::string problem = submit(dialog, in_language);
    // Written on success too, when it is empty, which clears the problem of an earlier try.
    dialog.attr("error_label").attr("text") = problem;
    if (!problem.empty()) return;
    dialog.attr("dismiss")();
    // The form is closed before the sign-out, and the status text comes after it, so that the user
    // reads why a new sign-in is needed.
    on_logout_success();
    status_line(changed.in(in_language));
}

// Whether the server sends the link.
bool request_link(const py::object& email) {
    // A Python error while asking, such as a lost connection, is logged and counts like a refusal:
    // the caller learns only that no link is coming.
    try {
        const py::object answer = ask_for_password_link(email, py::str(preferred_language));
        const int status = answer.attr("status_code").cast<int>();
        // Any other status is a failure, even another one from the 200s.
        if (status == 200) return true;
        kit::log_warning("Email for setting password failed: " + std::to_string(status) + " " +
                         answer.attr("text").cast<std::string>());
    } catch (const py::error_already_set& error) {
        kit::log_error("Error: " + py::str(error.value()).cast<std::string>());
    }
    return false;
}

void open_form(const DashboardContext& dashboard) {
    dashboard.close();
    const parts::Look look = current_look();
    const py::object content = parts::column(look);
    const py::object dialog = parts::dialog(look, dashboard.tr({"修改密码", "Change Password"}),
                                            {0.5, DEVICE_TYPE == "phone" ? 0.8 : 0.55}, content);
    dialog.attr("pos_hint") = py::dict("center_x"_a = 0.5, "center_y"_a = 0.65);

    const py::object form = parts::stack(look, {1, 0.66}, {});
    // One row for each field, in the order of the table: a quarter of the width for the caption,
    // the rest for the input. The input is also hung on the dialog, where submit finds it by the
    // field's name.
    for (const Field& field : fields) {
        const py::object input = parts::password(look, "", {0.75, 1});
        dialog.attr(field.name) = input;
        form.attr("add_widget")(parts::row(
            look, {1, 1}, {parts::label(look, dashboard.tr(field.caption), {0.25, 1}, "left"), input}));
    }
    dialog.attr("error_label") = problem_label(look, 0.18);

    // Held weakly, because the dialog owns the button and the button owns this callback.
    const auto press = [dialog = py::weakref(dialog), in_language = dashboard.language] {
        confirm(dialog(), in_language);
    };
    kit::tree(content,
              {
                  form,
                  dialog.attr("error_label"),
                  choice_bar(look, {0.6, 0.2}, {{confirm_text, press, 2}, {close_text, closer(dialog)}},
                             dashboard.language),
              });
    dialog.attr("open")();
}

// For an account without a password. The link is asked for first; closing the dashboard and
// signing out follow only if it is on its way, so that a failure leaves the user where they were.
void send_link(const DashboardContext& dashboard) {
    const bool is_sent = request_link(dashboard.user_email);
    if (is_sent) {
        dashboard.close();
        on_logout_success();
        kit::log_info("Email for setting password sent successfully");
    }
    // Comes in both cases, and a moment later, when a dashboard closed above is out of the way.
    // The texts are taken from the context, which outlives the dialog.
    warn_soon(
        dashboard.tr({"设置密码", "Set Password"}),
        dashboard.tr(is_sent ? kit::Text{"设置密码的链接已经发送到您的邮件。请设置并用新密码重新登录。",
                                         "A link to set your password has been sent to your email. \nPlease "
                                         "set and log in with your new password."}
                             : kit::Text{"暂时无法发送设置密码的邮件。请稍后再试。",
                                         "Failed to send email for setting password. \n Please try again "
                                         "later."}));
}

}  // namespace

// The flag comes from the profile fetched when the dashboard was opened, so a password set since
// then is noticed at the next opening.
void change_password(const DashboardContext& dashboard) {
    kit::log_info("Changing password for : " + py::str(dashboard.user_email).cast<std::string>());
    if (dashboard.has_password) open_form(dashboard);
    else send_link(dashboard);
}

}  // namespace tessaly
