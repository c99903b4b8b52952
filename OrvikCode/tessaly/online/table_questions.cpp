// Questions that other players ask: whether to join them, and whether they may join.
#include "OrvikCode/tessaly/common/choice_bar.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/online_table.h"
#include "OrvikCode/tessaly/online/table_dialogs.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// Both request texts open with a space, since ask() joins them to the player's name with nothing
// in between.
struct Question {
    kit::Text title, request;  // the request goes on from the player's name
    kit::Text yes, no;
    double seconds;  // until it closes unanswered
};

constexpr Question invitation{
    {"一起玩", "Play together"},
    {" 邀请您一起玩！\n您愿意加入吗？", " is inviting you to play together! \nDo you want to join?"},
    {"加入牌桌", "Join Table"},
    {"下次再说", "Next Time"},
    60};
constexpr Question join_request{
    {"请求加入牌桌", "Request to join"},
    {" 请求加入您的牌桌一起玩！\n您批准吗？", " requests to join your table! \nDo you approve?"},
    {"接受", "Accept"},
    {"拒绝", "Reject"},
    30};

// The column goes into the dialog while still empty. The buttons need a function that closes the
// dialog, so the dialog has to exist before its contents can be made.
void ask(const Question& question, const py::object& player, const std::function<void()>& on_yes,
         const std::function<void()>& on_no) {
    const parts::Look look = current_look();
    const py::object content = parts::column(look);
    const py::object popup =
        parts::dialog(look, tr(question.title), {0.5, DEVICE_TYPE == "phone" ? 0.4 : 0.3}, content);
    // The answer may take the server a while: the dialog is gone by then.
    const auto closing = [close = closer(popup)](const std::function<void()>& answer) {
        // Copies the answer instead of keeping the reference, because the button is pressed after
        // ask() has returned.
        return [=] {
            close();
            answer();
        };
    };
    kit::tree(content, {
                           parts::label(look, py::str(player).cast<std::string>() + tr(question.request)),
                           choice_bar(look, {1, 1},
                                      {{question.yes, closing(on_yes), 2}, {question.no, closing(on_no), 2}}),
                       });
    // Only the two buttons hold on_yes and on_no, so a question that runs out calls neither of
    // them.
    open_for_a_while(popup, 0.6, question.seconds);
}

// Success passes without a word. The caller supplies the failure text because it depends on the
// decision.
void answer_request(const py::object& request_id, const char* decision, const kit::Text& failure) {
    const py::dict answer =
        api_client.attr("respond_join_request")("request_id"_a = request_id, "decision"_a = decision);
    // A reply without "ok" gives None here, which counts as a failure just as False does.
    if (!py::bool_(answer.attr("get")("ok"))) status_line(tr(failure));
}

}  // namespace

void on_table_invite_popup(const py::object& host_id, const py::object& host_name,
                           const py::object& table_id) {
    // The copy holds its own reference to the Python object, so the id is still there when the
    // button is pressed.
    const auto join = [=] { on_enter_table(table_id); };
    // params is not captured: the nickname sent is the one in force when the button is pressed,
    // not when the invitation came.
    const auto decline = [=] {
        api_client.attr("decline_game_table")("table_id"_a = table_id, "host_id"_a = host_id,
                                              "user_nickname"_a = params.nickname);
    };
    ask(invitation, host_name, join, decline);
}

void on_join_request_popup(const py::object& request_id, const py::object& requester_nickname) {
    // The decision words sent to the server stay the same whatever language the buttons are in.
    const auto accept = [=] {
        answer_request(request_id, "approve", {"批准加入请求出错了。", "Failed to approve join request."});
    };
    const auto reject = [=] {
        answer_request(request_id, "reject", {"拒绝加入请求出错了。", "Failed to reject join request."});
    };
    ask(join_request, requester_nickname, accept, reject);
}

}  // namespace tessaly
