// From the dealt cards, or a saved game, to the first trick.
#include <algorithm>

#include "OrvikCode/rulecraft/bottom.h"
#include "OrvikCode/rulecraft/calls.h"
#include "OrvikCode/rulecraft/log.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/round/deal_rules.h"
#include "OrvikCode/tessaly/round/round.h"
#include "OrvikCode/tessaly/startup/room_call.h"
#include "OrvikCode/tessaly/table/calling.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "OrvikCode/tessaly/table/turn.h"
#include "kit/log.h"

namespace tessaly {
namespace {

// The flags are captured by value, because the update runs later, when the caller's locals are
// gone.
void post_trump_display(bool show_called, bool show_trump) {
    post_for_round("show trump", [=] { GameScreen::update_trump_display(show_called, show_trump); });
}

// Laying the bottom.

void lay_own_bottom(Round& round) {
    HumanPlayer& human = *round.human;
    redraw_hand();
    go_on(ask_for_bottom(human));
    // Holding both called cards is not enough for the human host: the flag set by lay_bottom
    // survives only if one of them is really among the cards laid down.
    round.is_baguo = round.is_baguo && rulecraft::contains(GameScreen::bottom_cards, called_card());
    rulecraft::remove_once(human.hand, GameScreen::bottom_cards);
    lower_cards(human);
}

// Cards leave the host's hand only through discard_bottom, which returns the remaining hand and
// the bottom together, so both must be stored or cards would be lost or doubled.
void lay_computer_bottom(Round& round) {
    rulecraft::Seat& host = round.host();
    if (round.is_baguo) {
        const Cards trumps = possible_trumps(host.hand, called_card());
        kit::log_debug("Possible trump cards for player " + std::to_string(host.player_id) + ": " +
                       rulecraft::text(trumps));
        // With 14 possible trumps the host still buries a called card and plays alone; with 15 the
        // flag falls and it keeps both.
        round.is_baguo = trumps.size() < TOO_MANY_TO_BURY;
    }
    // Read after the trump count may have cleared the flag. The called suit is passed only to a
    // host who still plays alone; otherwise discard_bottom gets no suit.
    const auto alone_with = round.is_baguo ? std::optional(called_suit) : std::nullopt;
    auto laid = rulecraft::discard_bottom(host.hand, GameScreen::trump(), alone_with);
    host.hand = std::move(laid.hand);
    GameScreen::bottom_cards = std::move(laid.bottom);
}

// Counter-calls.

void counter_call_round(Round& round, int number) {
    const std::string which = std::to_string(number);
    const py::str able(application_module().attr("anti_player_able_list"));
    kit::log_debug("Anti player able list for round " + which + ": " + std::string(able));
    go_on(GameScreen::anti_calling(round.bots, *GameScreen::host_player, number));
    kit::log_debug("After possible anti-calling " + which +
                   ", bottom cards: " + rulecraft::text(GameScreen::bottom_cards));
}

// Nobody stood up against a host who would play alone: the round is over.
void end_without_play() {
    show_turn({});
    GameScreen::show_calling_card(*GameScreen::host_player, called_card(), card_pair);
    show_status(texts.baguo_message);
    enable({"login_button", "new_button"});
    play_sound(sound_lost);
    rest(2);
}

// Without a counter-call the trump stays as called. Otherwise the counter-called suit replaces it,
// and if that is the called suit itself, the host plays alone. The partner question is then
// settled, so setting is_partner_revealed keeps watch_for_reveal from announcing anything during
// the tricks.
void announce_trump() {
    if (!is_anti_called) return show_status(texts.no_anti_call_message);
    GameScreen::trump_suit = anti_called_trump;
    const bool is_called_suit = called_suit == anti_called_trump;
    if (is_called_suit) {
        is_partner_revealed = true;
        show_status(tr("庄家 1-v-3", "Host plays 1-v-3."));
    }
    post_trump_display(is_called_suit, true);
    rest(1);
}

void reveal_called_card() {
    GameScreen::show_calling_card(*GameScreen::host_player, called_card(), card_face_up);
    show_status(texts.reveal_called_card_message + suit_name(called_suit) + " .");
    rest(1);
    post_trump_display(true, true);
    show_status("");
    clear_tricks();
    rest(1);
}

}  // namespace

// Must run before lay_bottom, which looks for both called cards in the hand together with the
// bottom.
void pick_up_bottom(Round& round, const Cards& bottom) {
    // Taken before the bottom joins the host's hand, so this copy holds the hands without it.
    // form_sides replaces it once the bottom is laid.
    saved_hands = round.hands();
    GameScreen::current_player = GameScreen::host_player;
    show_turn(GameScreen::host_player);
    rulecraft::Seat& host = round.host();
    for (const Card card : bottom) count_calling_card(host.calling_card_counts, card);
    host.hand = rulecraft::pickup_bottom(host.hand, bottom, GameScreen::trump());
    // Cleared only after the last use of the parameter, which is a reference and would be emptied
    // too if the caller passed this very list.
    GameScreen::bottom_cards.clear();
    show_bottom_taken(host.player_id);
    rest(1);
}

void lay_bottom(Round& round) {
    rulecraft::Seat& host = round.host();
    // Asked while the bottom is still in the hand. Either branch below may turn the flag off
    // again, but neither turns it on.
    round.is_baguo = holds_both(host.hand, called_card());
    if (host.player_id == round.human->player_id) {
        lay_own_bottom(round);
    } else {
        lay_computer_bottom(round);
    }
    // A host who plays alone has put one of its two called cards into the bottom, so its count for
    // that suit drops by one. This must follow the laying, which gives the flag its final value.
    if (round.is_baguo) --host.calling_card_counts[called_suit];
    show_bottom_laid(host.player_id);
    rest(0.5);
}

// Returns false when the round ends here because nobody counter-called a host who would play
// alone. On true, the trump is final and the human's hand is sorted by it.
bool settle_trump(Round& round) {
    show_status(texts.wait_anti_call_message);
    rest(2);
    // If a counter-call already stands on entry, the existing list of possible callers is kept
    // instead of being worked out again.
    if (!is_anti_called) {
        anti_player_able_list = counter_calls(round.bots, *GameScreen::host_player, GameScreen::bottom_cards);
    }
    if (!anti_player_able_list.empty()) counter_call_round(round, 1);
    if (round.is_baguo && !is_anti_called) {
        end_without_play();
        return false;
    }
    // A second round takes place only after a successful counter-call and while somebody can still
    // answer it, so there are two rounds at most.
    if (is_anti_called && !anti_player_able_list.empty()) {
        is_anti_called = false;
        counter_call_round(round, 2);
        // Raised again whatever the second round brought, since the first counter-call still
        // stands. Otherwise announce_trump would report that there was none, and form_sides would
        // pass the wrong value to the seats.
        is_anti_called = true;
    }
    announce_trump();
    reveal_called_card();
    // The trump suit may have changed in announce_trump, so sorting has to wait until here.
    rulecraft::sort_hand(round.human->hand, GameScreen::trump());
    redraw_hand();
    rest(1);
    return true;
}

// Needs the final trump and the laid bottom, so it belongs after settle_trump has returned true.
// Without a counter-caller, the host itself is passed as the last one.
void form_sides(Round& round) {
    enable({"new_button", "login_button"});
    const int host = *GameScreen::host_player;
    rulecraft::Sides sides =
        sides_of(round.hands(), host, called_card(), last_anti_called_player.value_or(host));
    defense_team = std::move(sides.defense);
    attack_team = std::move(sides.attack);
    for (std::size_t player = 0; player < round.bots.size(); ++player) {
        rulecraft::Seat& seat = *round.bots[player];
        seat.partner_id = std::move(sides.partners[player]);
        // Set before the sorting below, which reads the seat's own trump.
        seat.trump = GameScreen::trump();
        seat.is_anti_called = is_anti_called;
        rulecraft::sort_hand(seat.hand, seat.trump);
        kit::log_debug("Player " + std::to_string(player) + " hand: " + rulecraft::text(seat.hand));
    }
    saved_hands = round.hands();
    // No trick has been won yet. Naming the host as winner makes make_table_ready choose it as the
    // first leader.
    saved_trick_winner = GameScreen::host_player;
    trick_history.clear();
    if (IS_LOGGED_IN) enable({"save_button", "load_button"});
}

// saved_hands must be set before the call. Returns false, with a message and the start buttons
// enabled, if one of the saved hands is empty or no host is known; the seats are still untouched
// then.
bool take_up_saved_round(Round& round) {
    kit::log_info("------ Starting from saved game state. ------");
    if (std::ranges::any_of(*saved_hands, &Cards::empty) || !GameScreen::host_player) {
        show_status(tr("没有存档资料.", "No saved game state found."));
        enable({"new_button", "login_button"});
        return false;
    }
    post_for_round("clear labels", [] { GameScreen::clear_host_label(); });
    post_for_round("clear bottom", GameScreen::clear_bottom_display);
    clear_tricks();
    disable_calling_buttons();
    GameScreen::human_player = round.human;
    for (std::size_t player = 0; player < round.bots.size(); ++player) {
        rulecraft::Seat& seat = *round.bots[player];
        seat.score = saved_scores[player];
        seat.hand = (*saved_hands)[player];
        seat.partner_id = saved_partners[player];
        seat.is_anti_called = is_anti_called;
    }
    // The order matches the one in which make_table_ready stores the teams: defenders first,
    // attackers second.
    defense_team = saved_teams[0];
    attack_team = saved_teams[1];
    redraw_hand();
    show_bottom(bottom_face_down);
    post_for_round("show host", GameScreen::update_host_label);
    post_trump_display(true, true);
    rest(0.4);

    show_scores();
    if (!trick_history.empty()) go_on(GameScreen::replay_tricks(trick_history));
    rest(2);
    return true;
}

void make_table_ready(Round& round) {
    // Without a saved winner, player 0 leads.
    round.leader = saved_trick_winner.value_or(0);
    if (NUM_TRICKS_TO_SHOW > 0) enable({"history_button"});
    HumanPlayer& human = *round.human;
    // A request left over from before would otherwise start a replay at the first computer turn.
    human.ready_to_show_trick_history.clear();
    for (std::size_t player = 0; player < round.bots.size(); ++player) {
        saved_partners[player] = round.bots[player]->partner_id;
        rulecraft::sort_hand(round.bots[player]->hand, GameScreen::trump());
    }
    saved_teams = {defense_team, attack_team};
    // Must come before is_1v3 is worked out, which reads this mark on the human's seat.
    for (const int player : attack_team) round.seat(player).in_attack_team = true;
    kit::log_debug("Defense team: " + rulecraft::to_text(defense_team) +
                   ", Attack team: " + rulecraft::to_text(attack_team));
    // Seen from the local player: true only if the defence is one player and the human is not an
    // attacker. With a defence of player 2 alone and the human attacking, it is false.
    round.is_1v3 = defense_team.size() == 1 && !human.in_attack_team;
    if (!human.selected_cards.empty()) lower_cards(human);
}

}  // namespace tessaly
