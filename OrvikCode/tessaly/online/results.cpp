#include "OrvikCode/tessaly/online/results.h"

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/records/records_popup.h"
#include "OrvikCode/tessaly/records/update_records.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "kit/worker.h"

namespace tessaly {

void on_round_results(const RoundResult& result, bool ask_server) {
    kit::start_worker("round results", [=] {
        // Only what is shown depends on the table: the records count for a player who has left it, too.
        const ForCurrentRound work;
        const Asker user;
        const bool has_won = result.is_in_winning_team;
        post_for_round(
            "records popup", [has_won] { open_records_popup(has_won, language); }, 0.1);
        play_sound(has_won ? sound_won : sound_lost);
        const Award award = update_player_records(result, ask_server);
        if (pause(1)) {
            post_for_round(
                "refresh records",
                [award] { update_records_popup(award.is_level_up, award.is_title_level_up); }, 0.1);
            show_bottom(bottom_face_down);
            celebrate(award, has_won);
        }
        if (!user.is_gone()) upload_records();
    });
}

}  // namespace tessaly
