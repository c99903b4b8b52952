// Finished tricks once more, play by play.
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"

namespace tessaly {
namespace {

// Answers whether the replay may go on.
bool show_play(const Trick& trick, int player) {
    GameScreen::update_trick_display(trick, player);
    return pause(1);
}

}  // namespace

bool GameScreen::replay_tricks(const std::vector<Trick>& tricks, const std::optional<Trick>& in_progress) {
    // With nothing to replay, the table and the status line stay untouched.
    if (tricks.empty() && !in_progress) return !stopped();
    clear_tricks();
    for (const Trick& trick : tricks) {
        for (const rulecraft::Played& play : trick) {
            // A stop before a play and a pause that was broken off both end below, where the
            // half-shown trick is cleared away.
            if (!stopped()) {
                show_status(texts.show_trick_history_message);
                if (show_play(trick, play.player)) continue;
            }
            clear_tricks();
            return false;
        }
        clear_tricks();
    }
    if (in_progress) {
        // This trick is not cleared afterwards: it stays on the table, where play goes on.
        for (const rulecraft::Played& play : *in_progress)
            if (!show_play(*in_progress, play.player)) return false;
    }
    show_status(texts.complete_trick_history_message);
    return true;
}

}  // namespace tessaly
