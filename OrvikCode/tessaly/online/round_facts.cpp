/*
 * Stores each fact of the round in the shared state and shows it on screen. A fact may be handed
 * in directly or be worked out from round_sheet, but the ways meet: settle_trump() and
 * other_trumps() finish in trump_is(), and look_for_defense() finishes in defense_is(). Looking
 * for the defense does nothing until the host and the called suit are both known.
 */
#include "OrvikCode/tessaly/online/round_facts.h"

#include <utility>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/round_sheet.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"

namespace tessaly {

void host_is(int player) {
    GameScreen::host_player = player;
    show_seat_caption(player, texts.player_host_text);
}

void suit_is_called(Suit suit) { called_suit = GameScreen::called_suit = suit; }

void trump_is(Suit suit) {
    GameScreen::trump_suit = suit;
    round_sheet.is_trump_settled = true;
    post_for_round("show trump", [] { GameScreen::update_trump_display(true, true); });
    if (const auto seat = GameScreen::human_player) {
        sort_hand(seat->hand, GameScreen::trump());
        redraw_hand();
    }
}

void settle_trump() {
    if (round_sheet.is_trump_settled) return;
    trump_is(anti_called_trump == Suit::none ? called_suit : anti_called_trump);
}

// With no trump set, every suit and the black joker start as candidates, and the clues strike out
// the impossible ones. If a single one survives, it becomes trump here and the caller gets an
// empty list.
std::vector<Suit> other_trumps() {
    const bool is_known = GameScreen::trump_suit != Suit::none;
    std::vector<Suit> others;
    if (!is_known) {
        others.assign(rulecraft::suits.begin(), rulecraft::suits.end());
        others.push_back(Suit::black_joker);
    } else if (round_sheet.may_lack_news && !round_sheet.is_trump_told) {
        others = round_sheet.trump_clues.better_calls(anti_called_trump);
    }
    const auto is_refuted = [](Suit suit) {
        return !round_sheet.trump_clues.could_be(Trump(suit, GameScreen::trump_rank));
    };
    std::erase_if(others, is_refuted);
    // A trump already set gives way only when the clues rule it out; a lone rival to a trump that
    // is still possible is returned, not adopted.
    if (others.size() == 1 && (!is_known || is_refuted(GameScreen::trump_suit)))
        trump_is(std::exchange(others, {}).front());
    return others;
}

void defense_is(const std::vector<int>& defense) {
    const bool is_alone = defense.size() == 1;
    const auto guessed = GameScreen::host_partner;
    // Takes back the caption of a wrong earlier guess, but leaves the host's own caption alone.
    // The list must not be empty: for a host who plays alone, back() is the host.
    if (guessed && guessed != GameScreen::host_player && guessed != defense.back())
        show_seat_caption(*guessed, "");
    GameScreen::host_partner = defense.back();
    round_sheet.note_defense(defense);
    show_seat_caption(defense.back(), is_alone ? texts.player_partner_text_2 : texts.player_partner_text_1);
}

void look_for_defense() {
    const auto host = GameScreen::host_player;
    if (!host || called_suit == Suit::none) return;
    const Card called_card(GameScreen::trump_rank, called_suit);
    // With no counter-call, the host stands in as the last caller.
    round_sheet.find_defense(*host, called_card, last_anti_called_player.value_or(*host));
    if (round_sheet.may_lack_news && !GameScreen::host_partner && round_sheet.is_defense_out(called_card))
        defense_is(std::vector(round_sheet.defense()));
}

void show_total(int total) {
    round_sheet.note_total(total);
    post_for_round("scores", [total] {
        GameScreen::update_score_display(py::int_(total));
        GameScreen::clear_player_score();
    });
}

}  // namespace tessaly
