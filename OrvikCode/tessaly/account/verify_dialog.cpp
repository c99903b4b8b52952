/*
 * Takes the emailed code and turns it into a session. The popup puts its label and code field on
 * the dialog as attributes, and the button handlers find them there again, so they need only the
 * dialog and the address. A complete code goes to the server through ask_server, and
 * finish_sign_in shows the reply and hands any tokens to on_login_success. The dialog goes away
 * when the signed-in user changes, after a time limit, or by its cancel button.
 */
#include "OrvikCode/tessaly/account/verify_dialog.h"

#include "OrvikCode/tessaly/account/session.h"
#include "OrvikCode/tessaly/common/dialog_button.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/common/server_answer.h"
#include "OrvikCode/tessaly/globals.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::Text;
using parts::Hint;

namespace {

constexpr double seconds_open = 120;

// The wording for a new or an existing account; the requests are the same for both.
struct Purpose {
    Text title, instruction, confirm;
};
constexpr Purpose activate_account = {
    {"验证码 激活", "Verify code"},
    {"请输入/粘贴 验证码 激活账号并登录。", "Type/paste verification code to activate account and sign in."},
    {"验证", "Verify"}};
constexpr Purpose sign_in = {{"验证码 登录", "Verify code"},
                             {"请输入/粘贴 验证码 登录。", "Type/paste verification code to sign in."},
                             {"登录", "Sign In"}};

constexpr Text incomplete{"验证码不全", "Code is not complete."};

py::object code_input(const parts::Look& look) {
    return parts::widget("VerificationCodeInput")(
        "size_hint"_a = Hint{0.6, 0.45}, "pos_hint"_a = py::dict("center_x"_a = 0.5, "center_y"_a = 0.5),
        "font_size"_a = 1.5 * look.font_size, "box_spacing"_a = look.spacing, "bg_color"_a = look.input,
        "text_color"_a = look.input_text);
}

void verify(const py::object& dialog, const std::string& email) {
    const py::object label = dialog.attr("msg_label"), input = dialog.attr("verification_input");
    // An incomplete code is not sent to the server.
    if (!input.attr("is_complete")().cast<bool>()) {
        label.attr("text") = tr(incomplete);
        return;
    }
    // ask_server runs this before it returns, so the captured references still hold.
    ask_server("Verifying a code", label, [&] {
        finish_sign_in(dialog, api_client.attr("verify_email_code")(
                                   "email"_a = email, "code"_a = input.attr("get_code")(),
                                   "language"_a = preferred_language, "install_id"_a = INSTALL_ID));
    });
}

void resend(const py::object& dialog, const std::string& email) {
    const py::object label = dialog.attr("msg_label");
    ask_server("Sending another code", label, [&] {
        label.attr("text") = reply_text(api_client.attr("resend_email_code")("email"_a = email));
    });
}

}  // namespace

void finish_sign_in(const py::object& dialog, const py::dict& answer) {
    const py::object label = dialog.attr("msg_label");
    label.attr("text") = reply_text(answer);
    // An error counts even beside a token, and a reply without a token, such as a plain message,
    // just stays on the label.
    if (says(answer, "error") || !says(answer, "access_token")) return;
    // False when the refresh token is missing.
    if (!on_login_success(answer)) label.attr("text") = tr(sign_in_failed);
}

void open_verify_code_popup(const std::string& user_email, bool is_new_account) {
    const Purpose& purpose = is_new_account ? activate_account : sign_in;
    const parts::Look look = current_look();
    const py::object content = parts::column(look);
    const py::object dialog =
        parts::dialog(look, tr(purpose.title), {0.5, DEVICE_TYPE == "phone" ? 0.5 : 0.4}, content);
    dialog.attr("pos_hint") = py::dict("center_x"_a = 0.5, "center_y"_a = 0.6);
    // Both go on the dialog before it opens, since verify, resend and finish_sign_in read them
    // from it.
    dialog.attr("msg_label") = parts::label(look, tr(purpose.instruction), {1, 0.2});
    dialog.attr("verification_input") = code_input(look);

    // The address is copied into the handler, which outlives this call; the dialog comes back
    // through dialog_button's weak reference.
    const auto button = [&](const Text& text, double share,
                            void (*press)(const py::object&, const std::string&)) {
        return dialog_button(
            look, text, share, dialog,
            [press, user_email](const py::object& open) { press(open, user_email); }, 0.5);
    };
    kit::tree(content, {
                           dialog.attr("msg_label"),
                           dialog.attr("verification_input"),
                           parts::row(look, {0.8, 0.35},
                                      {
                                          button(purpose.confirm, 0.2, verify),
                                          button({"重发验证码", "Resend Code"}, 0.4, resend),
                                          close_button(look, {"取消", "Cancel"}, 0.2, dialog),
                                      }),
                       });
    dialog.attr("open")();
    // Asker notes the user now, so the sign-in that this dialog brings about closes it too.
    close_unless(dialog, [user = Asker()] { return !user.is_gone(); });
    // Counted from the opening; sending another code does not extend it.
    kit::post("close the code dialog", closer(dialog), seconds_open);
}

}  // namespace tessaly
