// Invitations, requests to join, and the end of a session that was begun elsewhere.
#include "OrvikCode/tessaly/account/session.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/channels.h"
#include "OrvikCode/tessaly/online/handlers.h"
#include "OrvikCode/tessaly/online/online_table.h"
#include "OrvikCode/tessaly/online/place_wait.h"
#include "OrvikCode/tessaly/online/question.h"
#include "OrvikCode/tessaly/online/stay.h"
#include "OrvikCode/tessaly/online/table_dialogs.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {
namespace {

// A missing field reads as an empty text, so both cases get the substitute.
std::string name_or(const EventData& event, const char* field, const char* otherwise) {
    const auto name = event.get<std::string>(field);
    return name.empty() ? otherwise : name;
}

// Nobody is taken away from another table, where he may be in the middle of a round.
void post_entering(const py::object& table_id, const std::string& news) {
    kit::post("enter table", [table_id, news] {
        // A place has been found, so the waiting ends even if the user is then only told about it.
        // Someone already at this very table passes the check below and enters again, which
        // on_enter_table handles without giving up the seat.
        end_wait_for_place();
        if (is_at_table() && !table_id.equal(table_ws.attr("table_id"))) {
            return show_news(tr("另一张牌桌有空位了，离开这里后可以加入。",
                                "There is a place for you at another table. Leave this one to join it."));
        }
        status_line(news);
        on_enter_table(table_id);
    });
}

}  // namespace

void invitation(const EventData& event) {
    // The fields are taken out before posting: the event is a temporary of the channel's thread
    // and is gone when the task runs.
    kit::post("invitation",
              [host = event.raw("host_id"), name = name_or(event, "host_name", "Host"),
               table = event.raw("table_id")] { on_table_invite_popup(host, py::str(name), table); });
}

void invitation_declined(const EventData& event) {
    show_status(event.get<std::string>("user_nickname") +
                tr(" 选择这次不加入牌桌。", " chooses not to join this time."));
}

void join_request(const EventData& event) {
    const py::object request = event.raw("request_id");
    // Without an id there is no request that an answer could name, so no dialog is opened.
    if (!py::bool_(request)) return;
    post_for_stay("join request", [request, name = name_or(event, "requester_nickname", "Requester")] {
        on_join_request_popup(request, py::str(name));
    });
}

// An approval alone doesn't mean a seat. With status "approved" the table is entered at once; with
// another status the user waits for a place, and join_ready may bring him in later. A decision
// other than these two is ignored.
void join_answer(const EventData& event) {
    const auto decision = event.get<std::string>("decision"), host = event.get<std::string>("host_nickname");
    if (decision == "reject")
        return show_status(host + tr(" 拒绝了您的加入请求。", " rejected your join request."));
    if (decision != "approve") return;
    if (event.get<std::string>("status") == "approved") {
        return post_entering(event.raw("table_id"),
                             host + tr(" 接受了您的加入请求。", " accepted your join request."));
    }
    kit::post("wait for a place", wait_for_place);
}

void join_ready(const EventData& event) {
    // post_entering also ends the wait that join_answer may have begun.
    post_entering(event.raw("table_id"), tr("加入牌桌 。。。", "Joining table ..."));
}

namespace {

// What this device has may be older than what another one has sent.
void sign_out(const kit::Text& title, const kit::Text& reason) {
    on_logout_success(LastUpload::no);
    open_warning_popup(tr(title), tr(reason));
}

}  // namespace

void on_sign_in_lost() {
    // Reached from a refused status of the user's channel as well as from Python, so it may be
    // called more than once. When nobody is signed in there is nothing to end.
    if (!IS_LOGGED_IN) return;
    // The task runs later, so it asks again whether the user it was meant for is still there.
    // Leaving the table is guarded: if it fails, signing out still follows.
    kit::post("sign-in lost", [user = Asker()] {
        if (user.is_gone()) return;
        // A round at home goes on.
        if (my_seat_no && !table_ws.is_none()) kit::guarded("Leaving the table", on_leave_table);
        sign_out({"登录失效", "Signed Out"},
                 {"服务器不再接受此次登录，\n请重新登录。",
                  "The server no longer accepts this sign-in. \nPlease sign in again."});
    });
}

void on_ws_kicked() {
    // The table is left in a task of its own, posted first, so the seat is given up before the
    // sign-out and the warning lies over the table that is shown afterwards.
    kit::post("leave table", on_leave_table);
    kit::post("signed in elsewhere", [] {
        sign_out({"多次登录", "Multiple Login"},
                 {"你已被登出,因为你 \n已在其他设备或浏览器上登录。",
                  "You have been logged out due to \nlatest login from another device or browser."});
    });
}

}  // namespace tessaly
