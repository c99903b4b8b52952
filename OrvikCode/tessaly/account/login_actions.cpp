#include "OrvikCode/tessaly/account/login_actions.h"

#include "OrvikCode/tessaly/account/credentials.h"
#include "OrvikCode/tessaly/account/password_link.h"
#include "OrvikCode/tessaly/account/verify_dialog.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/server_answer.h"
#include "OrvikCode/tessaly/globals.h"
#include "kit/kivy.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::Text;

namespace {

constexpr double moment = 0.1;  // in seconds: a text is drawn before the server is asked
constexpr double time_to_read = 0.5;

std::string typed(const py::object& field) { return field.attr("text").attr("strip")().cast<std::string>(); }

void tell(const py::object& dialog, const std::string& text) { dialog.attr("msg_label").attr("text") = text; }

// Checks what was typed, then sends it.
void send_credentials(const py::object& dialog, const Text& waiting,
                      void (*send)(const py::object& dialog, const Credentials&)) {
    const Credentials credentials{typed(dialog.attr("email_input")), typed(dialog.attr("pass_input"))};
    if (const Text* fault = fault_of(credentials)) return tell(dialog, tr(*fault));
    tell(dialog, tr(waiting));
    kit::post(
        "send credentials",
        [=] { ask_server("Signing in", dialog.attr("msg_label"), [&] { send(dialog, credentials); }); },
        moment);
}

void open_code_dialog_soon(const std::string& email, bool is_new_account) {
    kit::post(
        "open the code dialog", [=] { open_verify_code_popup(email, is_new_account); }, moment);
}

void send_login(const py::object& dialog, const Credentials& user) {
    const py::object response =
        api_client.attr("login")(user.email, user.password, "language"_a = dialog.attr("preferred_language"),
                                 "install_id"_a = INSTALL_ID);
    finish_sign_in(dialog, response.attr("json")());
}

// The first complaint about the address, and about the password.
std::string refusal(const py::dict& answer) {
    if (!py::isinstance<py::dict>(answer["error"])) return said(answer, "error");
    const py::dict complaints = answer["error"];
    std::string text;
    for (const char* field : {"email", "password"}) {
        if (!says(complaints, field)) continue;
        const py::object complaint = complaints[field];
        text += py::str(py::isinstance<py::str>(complaint) ? complaint : complaint[py::int_(0)]);
    }
    return text;
}

void send_registration(const py::object& dialog, const Credentials& user) {
    const py::object response = api_client.attr("register")(
        user.email, user.password, "nickname"_a = name_for(user.email, params.nickname),
        "app_name"_a = APP_NAME, "language"_a = dialog.attr("preferred_language"));
    const py::dict answer = response.attr("json")();
    if (says(answer, "error")) {
        const std::string text = refusal(answer);
        tell(dialog, text);
        return kit::log_warning(text);
    }
    tell(dialog, answer.contains("message")
                     ? said(answer, "message")
                     : "Error " + py::str(response.attr("status_code")).cast<std::string>());
    open_code_dialog_soon(user.email, true);
    enable_warning_button();
}

// The server says no more than that a code is under way, even to an unknown address; only a request that
// failed altogether keeps the user here.
void go_on_with_code(const py::object& dialog, const std::string& email, const py::dict& answer) {
    const bool has_failed = answer.contains("ok") && !says(answer, "ok");
    if (has_failed) return tell(dialog, reply_text(answer));
    if (says(answer, "message")) tell(dialog, said(answer, "message"));
    open_code_dialog_soon(email, false);
    kit::pause(time_to_read);
    dialog.attr("dismiss")();
}

}  // namespace

void log_in(const py::object& dialog) {
    send_credentials(dialog, {"登录中，请稍候...", "Logging in, please wait..."}, send_login);
}

void register_account(const py::object& dialog) {
    send_credentials(dialog, {"注册中，请稍候...", "Registering, please wait..."}, send_registration);
}

// On a worker: the dialog stays usable meanwhile.
void log_in_with_code(const py::object& dialog) {
    const std::string email = typed(dialog.attr("email_input"));
    if (!is_email(email)) return tell(dialog, tr(invalid_email));
    tell(dialog, tr("正在发送验证码到您的电子邮件。", "Sending verification code to your email."));
    kit::start_worker("send a code", [=, user = Asker()] {
        py::dict answer;
        const bool is_answered = kit::guarded("Sending a code", [&] {
            answer = api_client.attr("resend_email_code")("email"_a = email).cast<py::dict>();
        });
        kit::post("code sent", [=] {
            if (user.is_gone()) return;
            if (is_answered) go_on_with_code(dialog, email, answer);
            else tell_failure(dialog.attr("msg_label"));
        });
    });
}

// Says the same whether or not the address has an account.
void reset_password(const py::object& dialog) {
    const std::string email = typed(dialog.attr("email_input"));
    if (!is_email(email)) return tell(dialog, tr("请输入有效的电子邮件", "Please enter a valid email"));
    tell(dialog, tr("如果已注册，\n请查收重置密码的邮件。",
                    "If registered, \ncheck the email to reset your password."));
    try {
        const py::object answer = ask_for_password_link(py::str(email), dialog.attr("preferred_language"));
        const py::object status = answer.attr("status_code");
        if (status.equal(py::int_(200))) {
            kit::log_info(py::str("Password reset email sent: {}").format(answer.attr("json")()));
        } else {
            kit::log_warning(py::str("Password reset failed: {} {}").format(status, answer.attr("text")));
        }
    } catch (py::error_already_set& error) {
        kit::log_error("Error: " + py::str(error.value()).cast<std::string>());
    }
}

}  // namespace tessaly
