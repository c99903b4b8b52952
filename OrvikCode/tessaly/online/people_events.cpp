// Who sits at the table, and what they say.
#include <algorithm>
#include <utility>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/course.h"
#include "OrvikCode/tessaly/online/handlers.h"
#include "OrvikCode/tessaly/online/online_table.h"
#include "OrvikCode/tessaly/online/question.h"
#include "OrvikCode/tessaly/online/stay.h"
#include "OrvikCode/tessaly/online/table_texts.h"

namespace tessaly {
namespace {

void manage_table(bool is_manager) {
    is_table_host = is_manager;
    show_table_buttons();
}

}  // namespace

void table_state(const EventData& event) {
    const auto seats = event.need<TableSeats>("seats");
    // Seats can be turned into players only from one's own, so without it nothing below could be
    // worked out.
    if (!my_seat_no) throw BadEvent("seats, without a seat of one's own");
    // Compares the seats known so far with the new ones, which is why table_seats is replaced only
    // near the end.
    for (const Face& face : changed_faces(table_seats, seats, *my_seat_no)) post_face(face);
    // Someone has left if a taken seat is missing now or has another user id: "a" before and "b"
    // now counts, an empty seat before does not.
    const auto has_left = [&seats](const auto& before) {
        const auto now = seats.find(before.first);
        return is_taken(before.second) &&
               (now == seats.end() || now->second.user_id != before.second.user_id);
    };
    const auto others = [](const auto& seat) {
        return is_taken(seat.second) && player_at(seat.first, my_seat_no) != 0;
    };
    // A new manager is named only once. Whoever may have missed that can try: the server takes a start from
    // its manager alone.
    const bool is_after_outage = std::exchange(may_have_left_unseen, false);
    // The buttons are given on two grounds: somebody went unseen during an outage, or nobody but
    // the user is seated.
    if ((is_after_outage && std::ranges::any_of(table_seats, has_left)) ||
        std::ranges::none_of(seats, others))
        manage_table(true);
    table_seats = seats;
    look_for_round();
}

void game_state(const EventData& event) {
    if (event.says("started")) round_still_runs();
}

void seat_update(const EventData& event) {
    const int player = event.player("seat_no");
    const auto nickname = event.get<std::string>("nickname");
    const auto action = event.get<std::string>("action");
    const auto manager = player_at(event.get<SeatNo>("new_host_seat_no"), my_seat_no);
    // False also when no manager could be made out, as an empty optional is not equal to 0.
    const bool becomes_manager = action == "left" && manager == 0;
    // A change told this way alters only the drawn face; table_seats waits for the next full
    // state.
    if (action == "joined") {
        post_face(face_of(player,
                          {.user_id = "joined",
                           .nickname = nickname,
                           .avatar = event.get<std::optional<std::string>>("avatar"),
                           .title_level = event.get<std::optional<int>>("title_level")},
                          *my_seat_no));
    } else if (action == "left") {
        if (player != 0) post_face(empty_seat(player, *my_seat_no));
    } else {
        // Any other action brings neither news nor a new manager.
        return;
    }
    show_news(seat_update_text(nickname, action, becomes_manager));
    // Asks whether a manager was named, not whether the number is other than zero: player 0 is the
    // user and gets the buttons, player 2 takes them away.
    if (action == "left" && manager) manage_table(becomes_manager);
}

void table_dissolved(const EventData&) {
    if (!table_ws.is_none()) table_ws.attr("stop_game")();
    lose_seat(tr("牌桌已解散。", "Table has been dissolved."));
}

void chat_message(const EventData& event) {
    // While the player is asked, only the newest news is held, so a message can take the place of
    // an earlier one.
    show_news(event.get<std::string>("sender_name") + tr(" 说: ", " says: ") +
              event.get<std::string>("message"));
}

void mute_message(const EventData& event) {
    show_news(tr("玩家 ", "Player ") + event.get<std::string>("muted_name") +
              tr(" 已被禁言。", " has been muted."));
}

}  // namespace tessaly
