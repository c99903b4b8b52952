/*
 * Picks the sentence, in the user's language, for a called card, a round's end or a change of
 * seats. The functions only build and return text; showing it is left to the caller.
 */
#include "OrvikCode/tessaly/online/table_texts.h"

#include "OrvikCode/tessaly/state/settings.h"
#include "OrvikCode/tessaly/state/texts.h"

namespace tessaly {

// For another player's call the first return ends it, so is_assigned has no effect there.
std::string host_text(bool is_local, bool is_assigned, const std::string& nickname, const std::string& suit) {
    if (!is_local)
        return nickname + tr(" 亮牌了，是本轮的庄家。", " called card, is the host of this round.");
    return (is_assigned ? tr("你被分配亮牌 ", "You are assigned to call ")
                        : tr("你亮了 ", "You called card ")) +
           suit + tr("，是本轮的庄家。", ", is the host of this round.");
}

// A reason not listed here falls through to the general sentence, so a new one from the server
// still gives a usable text.
std::string round_end_text(const std::string& reason) {
    if (reason == "no_call")
        return tr("这一轮没有玩家亮牌，牌局结束。", "No player called card, round ended.");
    if (reason == "baguo") return texts.baguo_message;
    if (reason == "invalid_play")
        return tr("有无效出牌,此轮牌局结束。", "The current round has ended due to an invalid play.");
    return tr("这一轮牌局结束了！", "The current round has ended!");
}

std::string seat_update_text(const std::string& nickname, const std::string& action,
                             bool makes_user_manager) {
    if (action == "joined") return nickname + tr(" 加入了牌桌。", " joined the table.");
    if (action != "left") return "";
    const std::string left = nickname + tr(" 离开了牌桌。", " left the table.");
    // makes_user_manager counts only when somebody left; a join has returned before this.
    return makes_user_manager ? left + tr(" 你成为了牌桌管理员。", " You become the table manager.") : left;
}

}  // namespace tessaly
