// The course of a round, as every seat is told about it.
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/course.h"
#include "OrvikCode/tessaly/online/handlers.h"
#include "OrvikCode/tessaly/online/question.h"
#include "OrvikCode/tessaly/online/results.h"
#include "OrvikCode/tessaly/online/round_facts.h"
#include "OrvikCode/tessaly/online/round_sheet.h"
#include "OrvikCode/tessaly/online/table_texts.h"
#include "OrvikCode/tessaly/round/round.h"
#include "OrvikCode/tessaly/table/calling.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"

namespace tessaly {
namespace {

// Suit::trump is refused, as it can't be the suit of a called card; the throw comes before the
// callers have changed anything on the table.
Suit need_suit(const EventData& event, const char* name) {
    const auto suit = event.need<Suit>(name);
    if (suit == Suit::trump) throw BadEvent(name);
    return suit;
}

}  // namespace

void table_started(const EventData&) {
    round_begins();
    show_news(tr("新一局开始了！", "A new round has started!"));
}

void table_not_ready(const EventData&) { show_news(tr("牌桌还没有准备好...", "Table is not ready yet ...")); }

void game_crashed(const EventData&) {
    round_is_over();
    show_news(tr("牌桌发生错误，请重新开始。", "An error occurred on the table. Please restart."));
}

void round_ended(const EventData& event) {
    const auto reason = event.get<std::string>("reason");
    const auto bottom = event.get<Cards>("bottom_cards");
    // Only this ending lays the bottom open, and only if its cards were sent; they are stored
    // first because show_bottom is given nothing but the way they lie.
    if (reason == "baguo" && !bottom.empty()) {
        GameScreen::bottom_cards = bottom;
        show_bottom(bottom_face_up);
    }
    round_is_over();
    show_news(round_end_text(reason));
    clear_tricks(0.5);
}

void deal_started(const EventData&) {
    show_news(tr("正在发牌...", "Dealing cards..."));
    rest(1);
    // Asked after the rest, not before: within that second the deal may have ended, and the sound
    // would start too late.
    if (is_dealing()) start_deal_sound();
}

namespace {

void host_found(const EventData& event, bool is_assigned) {
    // Suit and host are read before anything is changed, so that an event refused here leaves the
    // open call as it was.
    const Suit suit = need_suit(event, "called_suit");
    const int host = event.player("host_player");
    GameScreen::is_called = true;  // first: a card that is dealt just now offers no call any more
    // Ends the user's own chance to call, and with it an answer that still waits for the
    // connection: hold_answer lets it go only under the same step number.
    end_step(Step::call);
    suit_is_called(suit);
    play_sound(sound_call);
    show_news(host_text(host == 0, is_assigned, event.get<std::string>("nickname"), suit_name(suit)));
    host_is(host);
    rest(0.2);
    // Only a host sees the suit at this point. For everybody the card itself lies face down until
    // called_card_revealed turns it up.
    if (host == 0) post_for_round("show called suit", [] { GameScreen::update_trump_display(true, false); });
    GameScreen::show_calling_card(host, calling_card(suit), card_face_down);
    rest(0.1);
}

}  // namespace

// A call made by a player and one assigned by the server run the same course; they differ only in
// the text that is shown.
void card_called(const EventData& event) { host_found(event, false); }
void card_assigned(const EventData& event) { host_found(event, true); }

void deal_finished(const EventData& event) {
    const int host = event.player("host_player");
    rest(1);
    host_is(host);
    // Bottom_laid compares this state with bottom_face_down to tell whether the user's own bottom
    // is on show, so it can't keep the value of an earlier round.
    GameScreen::is_showing_bottom = bottom_hidden;
    show_whose_turn(host);
    // Posted ahead of the animation, so the old display is gone before the host takes the cards
    // up.
    post_for_round("clear bottom", GameScreen::clear_bottom_display);
    post_for_round("take up bottom",
                   [host] { GameScreen::animate_pickup_bottom(host, GameScreen::deal_wait_time, "linear"); });
}

void bottom_laid(const EventData& event) {
    const int host = event.player("host_player");
    host_is(host);
    // No player is lit now, unless the local one is being asked something: then show_whose_turn
    // keeps the user's seat lit.
    show_whose_turn({});
    // The user's own bottom was shown when it was sent.
    if (host != 0 || GameScreen::is_showing_bottom != bottom_face_down) show_bottom_laid(host);
}

void anti_called(const EventData& event) {
    const int player = event.player("player");
    // Own_anti_call shows the user's own anti-call, with the new hand; doing it here too would
    // show it twice.
    if (player == 0) return;  // told over the user's own channel
    const Suit suit = need_suit(event, "anti_called_trump");
    // Both are set together, as in own_anti_call: the trump in force, and the record that it came
    // from an anti-call.
    GameScreen::trump_suit = anti_called_trump = suit;
    last_anti_called_player = player;
    play_sound(sound_anti_call);
    show_news(event.get<std::string>("nickname") + tr(" 反主了 ", " anti-called trump suit: ") +
              suit_name(suit) + tr("。", "."));
    GameScreen::show_calling_card(player, calling_card(suit), card_pair);
    show_whose_turn(player);
    rest(0.5);
    // The rests around this hold the channel's thread, so the pair, the taking and the laying of
    // the bottom are seen one after the other.
    show_bottom_taken(player);
    rest(0.5);
    // In truth the player still chooses: the seat stays lit until the table goes on.
    show_bottom_laid(player);
    rest(0.5);
}

void anti_call_waiting(const EventData&) {
    show_whose_turn({});
    show_news(texts.wait_anti_call_message);
}

void anti_call_none(const EventData&) {
    // That nobody anti-called settles something about trump as well, so it is marked as told, just
    // as when the called card is turned up.
    round_sheet.is_trump_told = true;
    show_news(tr("没有玩家反主。", "No player anti-called."));
}

void called_card_revealed(const EventData& event) {
    const Suit suit = need_suit(event, "called_suit");
    // An event without a trump suit is taken as Suit::none.
    const Suit trump = event.get("trump_suit", Suit::none);
    const int host = event.player("host_player");
    suit_is_called(suit);
    host_is(host);
    round_sheet.is_trump_told = true;
    show_whose_turn({});
    GameScreen::show_calling_card(host, calling_card(suit), card_face_up);
    // The host has known the called suit since host_found, so only the others are told in words.
    if (host != 0) show_news(texts.reveal_called_card_message + suit_name(suit) + " .");
    trump_is(trump);
    // What was counted before may rest on another trump; own_turn counts anew.
    GameScreen::other_trumps.clear();
}

void trick_started(const EventData&) {
    // The user's channel can run ahead and have own_turn note plays that this channel has still to
    // bring. While the sheet lacks them, a new trick is not begun.
    if (round_sheet.lacks_known_plays()) return;
    settle_trump();
    round_sheet.note_new_trick(GameScreen::trump());
    // Read after the new trick was noted. If the sheet names no leader, the host is lit.
    const auto leader = round_sheet.leader() ? round_sheet.leader() : GameScreen::host_player;
    clear_tricks(0);
    // An empty text clears the status line, or, while the player is asked, the news held for
    // later.
    show_news("");
    show_whose_turn(leader);
}

void card_played(const EventData& event) {
    const int player = event.player("player");
    const auto cards = event.need<Cards>("played_cards");
    // Plays that own_turn has put on the sheet come again over this channel; noting them twice
    // would spoil the trick.
    if (cards.empty() || round_sheet.is_known_play(cards)) return;
    const int leader = event.player("trick_leader");
    settle_trump();
    // A true answer means that the old trick has to go from the table before this play is drawn.
    if (round_sheet.note_play({player, cards}, leader)) clear_tricks(0);
    GameScreen::update_trick_display({{player, cards}}, player);
    play_sound_of(cards, player == leader);
    // Worked out after the play was noted, so that the trick already includes it.
    show_whose_turn(next_player(round_sheet.trick(), GameScreen::trump()));

    const auto seat = GameScreen::human_player;
    // From here on it concerns the user's own cards alone; the plays of others end with the
    // display.
    if (player != 0 || !seat) return;
    // The step ends before the hand changes, so that nobody waiting for a choice acts on cards
    // that are gone.
    end_step(Step::play);  // maybe the server has played in the user's place
    remove_once(seat->hand, cards);
    lower_cards(*seat);
}

void partner_revealed(const EventData& event) {
    const bool is_1v3 = event.get<bool>("is_1v3");
    // Alone, the host is the whole defense, a list of one. Otherwise the list has two entries, and
    // expect_result tells 1v3 by that length.
    const int named = event.player(is_1v3 ? "host_player" : "player");
    show_news(texts.partner_revealed_message);
    // A host who is alone has no partner to name.
    defense_is(is_1v3 ? std::vector{named} : std::vector{GameScreen::host_player.value_or(named), named});
}

void total_score(const EventData& event) { show_total(event.need<int>("total_attack_score")); }

void seat_scores(const EventData& event) {
    const auto by_seat = event.need<std::array<int, 4>>("scores");
    if (!my_seat_no) throw BadEvent("scores, without a seat of one's own");
    // The scores come by seat; they are turned so that index 0 is the local player, which the
    // sheet and the display both use.
    const auto scores = by_player(by_seat, *my_seat_no);
    round_sheet.note_scores(scores);
    post_for_round("scores", [scores] { GameScreen::update_player_score(scores); });
}

void bottom_shown(const EventData& event) {
    // Stored before show_bottom, which gets no cards of its own and is told only to lay them face
    // up.
    GameScreen::bottom_cards = event.get<Cards>("bottom_cards");
    round_sheet.note_bottom_shown();
    show_bottom(bottom_face_up);
}

void round_winner(const EventData& event) {
    const bool host_wins = event.get<bool>("host_wins");
    // Goes before the end of the round: it takes the sheet, trump and the round's flag as they
    // stand, and the server's word on the winner counts above the sheet's.
    expect_result(host_wins);
    round_is_over();
    show_news(host_wins ? texts.protect_host_message_s : texts.protect_host_message_f);
}

}  // namespace tessaly
