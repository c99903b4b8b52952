/*
 * Opens a dialog for a short notice to the table and sends what was typed. open_chat_popup needs
 * an open table channel and keeps the input as an attribute of the dialog, where send finds it
 * again. An empty or overlong notice leaves the dialog open, while one that was handed to the
 * server closes it.
 */
#include "OrvikCode/tessaly/common/choice_bar.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/table_dialogs.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

constexpr std::size_t longest_notice = 100;  // in characters

constexpr kit::Text hint{"请输入您要发送的消息，限制100字以内。",
                         "Please enter your message, limited to 100 characters."};
constexpr kit::Text warning{
    "这个不是聊天窗口。\n"
    "请只发送重要消息给牌桌上的其他玩家！\n"
    "请使用礼貌、得体的语言。\n"
    "否则，牌桌管理员可以屏蔽你的消息。",
    "This is not a chat window! \n"
    "Please only send important notice to other playes in this table. \n"
    "Please use respectful and considerate language. \n"
    "Otherwise, the table host can mute your messages."};

void send(const py::object& popup, const py::object& table_id) {
    // Spaces and line breaks at the ends don't count, so a notice made of nothing else is empty.
    const py::str notice = popup.attr("notice").attr("text").attr("strip")();
    if (py::len(notice) == 0) return;
    // Python counts characters, not bytes, so a Chinese one counts as 1. Exactly 100 pass; with
    // 101 the text stays in the dialog to be shortened.
    if (py::len(notice) > longest_notice) {
        return status_line(
            tr("消息太长了，请限制在100字以内。", "Message is too long, please limit to 100 characters."));
    }
    const py::dict answer = api_client.attr("send_table_message")(
        "table_id"_a = table_id, "sender_nickname"_a = params.nickname, "message"_a = notice);
    // Only an explicit false is reported as a failure. The dialog closes either way.
    if (answer.attr("get")("ok").equal(py::bool_(false)))
        status_line(tr("消息发送失败了。", "Failed to send message."));
    popup.attr("dismiss")();
}

}  // namespace

void open_chat_popup() {
    if (table_ws.is_none()) return;
    const bool is_phone = DEVICE_TYPE == "phone";
    const parts::Look look = current_look();
    const py::object notice = parts::input(look, "", {1, 0.3}, true);
    notice.attr("hint_text") = tr(hint);
    const py::object content = parts::column(look);
    const py::object popup =
        parts::dialog(look, tr("发送消息", "Send a message"), {0.7, is_phone ? 0.8 : 0.6}, content);
    popup.attr("notice") = notice;
    // The table is fixed on opening, so the notice goes to the one it was written for. The dialog
    // is held weakly because its own button holds this function.
    const auto press_send = [popup = py::weakref(popup), table_id = table_ws.attr("table_id")] {
        send(popup(), table_id);
    };
    kit::tree(content, {
                           notice,
                           parts::label(look, tr(warning), {1, 0.5}),
                           choice_bar(look, {0.4, 0.2},
                                      {{{"发送", "Send"}, press_send, 2}, {cancel_text, closer(popup), 0}}),
                       });
    open_for_a_while(popup, is_phone ? 0.6 : 0.7, 30);  // its top within the window
}

}  // namespace tessaly
