// The tricks of a round: four turns each, then the settlement.
#include <algorithm>
#include <ctime>

#include "OrvikCode/rulecraft/patterns.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/round/human_seat.h"
#include "OrvikCode/tessaly/round/round.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/round_record.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "OrvikCode/tessaly/table/turn.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

using rulecraft::Played;

// What Save stores.
void keep_record() {
    // The id goes in first and the round's fields are merged over it, so a field of the same name
    // in round_record() would replace it.
    py::dict record("game_state_id"_a =
                        "Orvik-" + params.nickname + "-" + std::to_string(std::time(nullptr)));
    record.attr("update")(round_record());
    // A new dict takes the old one's place instead of changing it. A save that already holds the
    // earlier record therefore keeps consistent contents while the round goes on.
    GameScreen::game_state = record;
}

// A request made while a computer player is on turn; the local player's own turn looks after itself.
void serve_history_request(HumanPlayer& human, const Trick& trick) {
    // The flag is raised by the history dialog and looked at here between turns. It is cleared
    // only after the replay, so pressing again meanwhile does not queue a second one.
    if (!human.ready_to_show_trick_history.is_set()) return;
    go_on(replay_as_requested(trick));
    rest(2);
    show_status("");
    human.ready_to_show_trick_history.clear();
    rest(3);
}

Cards cards_of_turn(Round& round, int player, const Trick& trick) {
    if (player == round.human->player_id) return play(round.human, trick);
    serve_history_request(*round.human, trick);
    return computer_play(round.seat(player), trick);
}

void tidy_after_own_play(HumanPlayer& human) {
    lower_cards(human);
    // Taking the message empties it, so it is shown once. An empty message just blanks the status
    // line, without the pause.
    const std::string message = std::exchange(GameScreen::flush_msg, "");
    show_status(message);
    if (!message.empty()) rest(0.3);
}

// Every play has as many cards as the lead.
void check_count(Played& play, const Trick& trick) {
    // The lead itself sets the count and is not checked. After a lead of two cards, a play of
    // three is logged and cut to its first two.
    if (trick.empty() || play.cards.size() == trick.front().cards.size()) return;
    const std::size_t expected = trick.front().cards.size();
    kit::log_error("Error: Player " + std::to_string(play.player) + " played " +
                   std::to_string(play.cards.size()) + " cards, expected " + std::to_string(expected) + ".");
    if (play.cards.size() > expected) play.cards.resize(expected);
}

// Must be called after the play has left the hand, since reveal_of judges by the cards that
// remain. The first reveal sets is_partner_revealed, so later plays in the round are not examined.
void watch_for_reveal(const Round& round, const Played& play) {
    if (is_partner_revealed) return;
    const Card card = called_card();
    const Cards& hand_left = round.bots[static_cast<std::size_t>(play.player)]->hand;
    const Reveal reveal = reveal_of(play, hand_left, {*GameScreen::host_player, round.is_1v3, card});
    if (reveal == Reveal::none) return;
    is_partner_revealed = true;
    show_status(texts.partner_revealed_message);
    const std::string who = "Player " + std::to_string(play.player);
    const std::string what = rulecraft::text(card);
    kit::log_info(reveal == Reveal::both_cards ? who + " revealed both called cards " + what + ", 1-v-3"
                  : reveal == Reveal::by_partner
                      ? who + " revealed the called card " + what + ", partner revealed"
                      : who + " revealed the second called card " + what + ", 1-v-3");
}

void take_turn(Round& round, int player, Trick& trick) {
    GameScreen::current_player = player;
    show_turn(player);
    rulecraft::Seat& seat = round.seat(player);
    kit::log_debug("Player " + std::to_string(player) +
                   "'s hand before playing: " + rulecraft::text(seat.hand));
    // Gives the seat the voids noted so far before it chooses its cards.
    seat.suit_empty_players = suit_empty_players;
    Played play{player, cards_of_turn(round, player, trick)};
    // Waiting for the cards can take long, so a stop is looked for again here, before the hand or
    // the trick changes.
    go_on(!stopped());
    kit::log_debug("Player " + std::to_string(player) + " played: " + rulecraft::text(play.cards));
    rulecraft::remove_once(seat.hand, play.cards);
    if (player == round.human->player_id) tidy_after_own_play(*round.human);

    check_count(play, trick);
    // The sound, the count check and note_void all need the trick as it was before this play: it
    // is empty only for the lead. They must stay above push_back.
    play_sound_of(play.cards, trick.empty());
    note_void(suit_empty_players, trick, play, GameScreen::trump());
    trick.push_back(play);
    GameScreen::trick_in_progress = trick;
    GameScreen::update_trick_display(trick, player);
    watch_for_reveal(round, play);
    rest(1);
}

void settle(Round& round, const Trick& trick) {
    trick_history.push_back(trick);
    // The trick is in the history now; left here as well, it would count as both finished and
    // running.
    GameScreen::trick_in_progress.clear();
    const int points = rulecraft::calculate_score(trick);
    const int winner = rulecraft::get_winner(trick, GameScreen::trump());
    round.leader = winner;
    round.seat(winner).score += points;
    // The winner's seat gets the points in any case, the attackers' total only if the winner
    // attacks. A trick of 15 points won by a defender adds 15 to that seat and nothing to the
    // total.
    if (round.is_attacker(winner)) GameScreen::total_attack_score += points;
    for (std::size_t player = 0; player < round.bots.size(); ++player) {
        saved_scores[player] = round.bots[player]->score;
        round.bots[player]->total_attack_score = GameScreen::total_attack_score;
    }
    // Hands, scores, winner and history must all be up to date before keep_record, or the record
    // would mix two tricks.
    saved_hands = round.hands();
    saved_trick_winner = winner;
    keep_record();  // at once: a game saved from here on must not play this trick again
    show_scores();
}

}  // namespace

// A flush is heard only when it leads; a flush that follows makes no sound. take_turn tells the
// two apart by whether the trick is still empty.
void play_sound_of(const Cards& cards, bool is_lead) {
    const rulecraft::Pattern pattern = rulecraft::detect_pattern(cards, GameScreen::trump());
    if (rulecraft::is_flush(pattern)) {
        if (is_lead) play_sound(sound_flush);
    } else {
        play_sound(pattern == rulecraft::Pattern::tractor ? sound_tractor : sound_play_card);
    }
}

// Ends as soon as one hand is empty. The playing order is fixed when a trick begins, so the leader
// that settle stores takes effect with the next trick.
void play_tricks(Round& round) {
    while (all_hold_cards(round.bots)) {
        go_on(!stopped());
        // Gives Save something to store even before the first trick is finished.
        keep_record();
        enable({"auto_play_button"});
        show_status("");
        Trick trick;
        for (const int player : order_from(round.leader)) take_turn(round, player, trick);
        settle(round, trick);
        rest(1);
        clear_tricks();
    }
    go_on(!stopped());
    show_turn({});
}

}  // namespace tessaly
