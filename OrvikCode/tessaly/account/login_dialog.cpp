// Every way into an account.
#include "OrvikCode/tessaly/account/login_dialog.h"

#include "OrvikCode/tessaly/account/login_actions.h"
#include "OrvikCode/tessaly/account/logout_dialog.h"
#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/dialog_button.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::Text;
using parts::Hint;

namespace {

constexpr Text invitation{"如果还不是会员，\n请先注册或用其他方式登录。",
                          "If not a member yet, please register first \n or sign in with other methods."};

struct WebPage {
    const char* path;
    bool is_in_both_languages;
    Text status;
};
constexpr WebPage rules = {"/how", true, {"打开网页 游戏规则", "Open webpage How to play"}};
constexpr WebPage terms = {"/terms", true, {"打开网页 游戏条款", "Open webpage Game Terms"}};
constexpr WebPage account = {
    "/account/login", false, {"打开网页 账号管理", "Open webpage Account Management"}};

// In the language that the dialog speaks.
auto open_page(const WebPage& page) {
    std::string address = SITE_BASE_URL + page.path;
    if (page.is_in_both_languages) address += "?lang=" + server_language(language);
    return [address, status = tr(page.status)](const py::object& dialog) {
        status_line(status);
        open_urls(address);
        dialog.attr("dismiss")();
    };
}

auto sign_in_with(const Provider& provider) {
    return [&provider](const py::object& dialog) { log_in_with(provider, dialog); };
}

py::object with_logo(const py::object& button, const char* logo) {
    kit::guarded("Finding a logo", [&] { button.attr("image_source") = must_find(img_path + "/" + logo); });
    return button;
}

py::object email_input(const parts::Look& look) {
    const py::object input = parts::input(look, "", {0.45, 1});
    input.attr("hint_text") = "email address";
    return input;
}

void open_login_form() {
    const parts::Look look = current_look();
    const py::object content = parts::column(look);
    const py::object dialog =
        parts::dialog(look, tr("登录/注册 保存游戏数据", "Login/Register to save game data"),
                      {0.7, DEVICE_TYPE == "phone" ? 0.85 : 0.6}, content);
    dialog.attr("pos_hint") = py::dict("center_x"_a = 0.5, "center_y"_a = 0.65);
    dialog.attr("preferred_language") = server_language(language);
    dialog.attr("email_input") = email_input(look);
    dialog.attr("pass_input") = parts::password(look, "", {0.4, 1});
    dialog.attr("msg_label") = parts::label(look, tr(invitation), {0.9, 0.2});
    dialog.attr("msg_label").attr("pos_hint") = py::dict("center_x"_a = 0.5);

    const auto button = [&](const Text& text, double share, std::function<void(const py::object&)> press,
                            double interval) {
        return dialog_button(look, text, share, dialog, std::move(press), interval);
    };
    const auto row = [&look](std::initializer_list<py::object> members) {
        return parts::row(look, {0.9, 0.2}, members);
    };
    kit::tree(
        content,
        {
            row({
                dialog.attr("email_input"),
                dialog.attr("pass_input"),
                button({"登录", "Sign In"}, 0.15, log_in, 2),
            }),
            dialog.attr("msg_label"),
            row({
                button({"验证码登录", "Login with code"}, 0.35, log_in_with_code, 5),
                button({"注册", "Register"}, 0.3, register_account, 5),
                button({"忘记密码", "Forgot password"}, 0.35, reset_password, 2),
            }),
            row({
                with_logo(button({"通过谷歌登录", "Sign in with Google"}, 0.45, sign_in_with(google), 5),
                          "logo_google.png"),
                with_logo(button({"通过Apple登录", "Sign in with Apple"}, 0.45, sign_in_with(apple), 5),
                          "logo_apple.png"),
            }),
            parts::widget("CustomDivider")("size_hint_y"_a = py::none(),
                                           "height"_a = dp(2 * GameScreen::scale)),
            row({
                button({"游戏规则", "How to play"}, 0.3, open_page(rules), 3),
                button({"游戏条款", "Game Terms"}, 0.3, open_page(terms), 3),
                button({"删除账号", "Delete Account"}, 0.3, open_page(account), 3),
                close_button(look, {"关闭", "Close"}, 0.2, dialog),
            }),
        });
    dialog.attr("open")();
    close_unless(dialog, [user = Asker()] { return !user.is_gone(); });
}

}  // namespace

void open_login_popup() {
    if (IS_LOGGED_IN) open_logout_dialog();
    else open_login_form();
}

}  // namespace tessaly
