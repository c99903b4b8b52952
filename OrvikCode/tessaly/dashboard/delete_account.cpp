/*
 * Deletes the user's account after a dialog that asks for a reason. The dialog runs on the UI
 * thread, the request to the server on a worker, and the outcome is posted back to the UI thread.
 * An Asker made at the moment of confirming goes along, and its is_gone is asked before the token
 * is used and before the outcome is shown, so that a change of user in between does not hit the
 * wrong one. Only a deletion that the server confirmed signs the user out.
 */
#include <algorithm>

#include "OrvikCode/tessaly/account/session.h"
#include "OrvikCode/tessaly/common/choice_bar.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/dashboard/actions.h"
#include "OrvikCode/tessaly/globals.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// The key goes to the server and is the same in each language; the text is what the chooser shows.
struct Reason {
    const char* key;  // for the server
    kit::Text text;
};
// The first entry has two more roles: it is chosen when the dialog opens, and key_of falls back on
// it. It has to stay first.
constexpr Reason reasons[] = {
    {"no_reason", {"未填写", "No reason"}},
    {"not_interested", {"不感兴趣", "Not interested"}},
    {"boring_ui", {"界面乏味", "Boring UI"}},
    {"lack_features", {"功能不足", "Lack of features"}},
    {"poor_performance", {"性能较差", "Poor performance"}},
    {"too_expensive", {"太贵了", "Too expensive"}},
    {"privacy_concern", {"隐私担忧", "Privacy concerns"}},
    {"other_reasons", {"其他原因", "Other reasons"}},
};

constexpr kit::Text title = {"删除账号", "Delete account"};
constexpr kit::Text question = {"你确定要删除账号吗？\n删除后将丢失所有数据。\n请选择一个原因:",
                                "Do you really want to delete your account? \nYou will lose all your "
                                "data.\nPlease choose a reason below:"};

// Goes back from the shown text to the key, so in_language must be the language the chooser was
// filled in. "Too expensive" gives "too_expensive"; a text that matches no entry gives
// "no_reason". The pointer is to a literal of the table and stays valid on the worker.
const char* key_of(const std::string& chosen, const std::string& in_language) {
    const auto* reason =
        std::ranges::find(reasons, chosen, [&](const Reason& known) { return known.text.in(in_language); });
    return reason == std::end(reasons) ? reasons[0].key : reason->key;
}

// Waits for the server's answer: whether the account is gone.
bool cancel_account(const Asker& user, const char* reason) {
    if (IS_IOS) {
        const py::dict answer =
            api_client.attr("cancel_account")(reason, "ios", APP_VERSION, preferred_language);
        return !answer.contains("ok") || py::bool_(answer["ok"]);
    }
    // A token about to run out is renewed first, as the service below is built with the token's
    // value at that moment. The renewal can take a while, which is why the user is checked after
    // it and not before.
    token_manager.attr("refresh_if_needed")();
    if (user.is_gone()) return false;  // the token is another user's by now
    const py::object service =
        kit::from("OrvikCode.services.paygate", "Paygate")(API_BASE_URL, token_manager.attr("access_token"));
    // Success is this one exact text; every other answer counts as not deleted.
    return service.attr("cancel_account")(reason, PLAT_FORM, APP_VERSION, preferred_language)
        .equal(py::str("Account deleted."));
}

// Runs on the UI thread. After a failure the user is still signed in, and the status line is
// cleared of the text about the running deletion.
void finish(const DashboardContext& dashboard, bool is_deleted) {
    if (!is_deleted) {
        status_line("");
        return open_warning_popup(dashboard.tr(title),
                                  dashboard.tr({"账号未能删除，请稍后再试。",
                                                "The account was not deleted.\nPlease try again later."}));
    }
    // The account no longer exists on the server, hence LastUpload::no here, where signing out
    // after a change of password takes the default.
    on_logout_success(LastUpload::no);
    status_line(dashboard.tr({"账号已删除...", "Account deleted..."}));
}

// The user stays signed in until the server has agreed.
void request_deletion(const DashboardContext& dashboard, const char* reason) {
    dashboard.close();
    status_line(dashboard.tr({"正在删除账号...", "Deleting account..."}));
    // The Asker is made now, on the calling thread, and not when the worker gets its turn; it
    // therefore stands for the user who confirmed.
    kit::start_worker("delete_account", [=, user = Asker()] {
        bool is_deleted = false;
        // An exception leaves is_deleted false, so a lost connection is reported like a refusal.
        kit::guarded("Deleting the account", [&] { is_deleted = cancel_account(user, reason); });
        // Widgets may be touched on the UI thread only. If another user has signed in meanwhile,
        // the outcome is dropped without a word.
        kit::post("account_deleted", [=] {
            if (!user.is_gone()) finish(dashboard, is_deleted);
        });
    });
}

}  // namespace

// Opens over the dashboard, which stays until the deletion is confirmed; cancelling leads back to
// it.
void delete_account(const DashboardContext& dashboard) {
    const parts::Look look = current_look();
    std::vector<std::string> texts;
    for (const Reason& reason : reasons) texts.push_back(dashboard.tr(reason.text));
    const py::object chooser = parts::chooser(look, texts[0], texts, {0.5, 0.2});
    chooser.attr("pos_hint") = py::dict("center_x"_a = 0.5);

    const py::object content = parts::column(look);
    const py::object popup =
        parts::dialog(look, dashboard.tr(title), {0.5, DEVICE_TYPE == "phone" ? 0.7 : 0.5}, content);
    popup.attr("pos_hint") = py::dict("center_x"_a = 0.5, "center_y"_a = 0.675);
    // The chooser is held weakly, as it sits in the same popup as the button that owns this
    // callback.
    const auto confirm = [dashboard, chooser = py::weakref(chooser), close = closer(popup)] {
        // Read before close(), since the chooser may be freed along with the popup.
        const char* reason = key_of(chooser().attr("text").cast<std::string>(), dashboard.language);
        close();
        request_deletion(dashboard, reason);
    };
    kit::tree(content,
              {
                  parts::label(look, dashboard.tr(question), {1, 0.5}),
                  chooser,
                  choice_bar(look, {0.6, 0.3}, {{confirm_text, confirm, 2}, {cancel_text, closer(popup)}},
                             dashboard.language),
              });
    popup.attr("open")();
}

}  // namespace tessaly
