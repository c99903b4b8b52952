/*
 * Keeps a running account of the round: a play moves cards from hands_ into trick_, and
 * note_hands() replaces both at the local player's turn. A full trick stays in trick_ until a
 * later play, a new-trick notice or new hands clear it, so its winner can still be found. The
 * defenders are derived from hands and trick together, and outcome() needs hands, defenders and
 * leader unless the final total has been told.
 */
#include "OrvikCode/tessaly/online/round_sheet.h"

#include <algorithm>
#include <numeric>

#include "OrvikCode/tessaly/round/round_rules.h"

namespace tessaly {

using rulecraft::Played;

namespace {

constexpr int points_of_deck = 200;

const Played* play_of(int player, const Trick& trick) {
    const auto play = std::ranges::find(trick, player, &Played::player);
    return play == trick.end() ? nullptr : &*play;
}

std::size_t count(const std::array<Cards, 4>& hands) {
    return std::accumulate(hands.begin(), hands.end(), std::size_t{0},
                           [](std::size_t sum, const Cards& cards) { return sum + cards.size(); });
}

Cards& of(std::array<Cards, 4>& hands, int player) { return hands[static_cast<std::size_t>(player)]; }

}  // namespace

void RoundSheet::note_new_trick(const Trump& trump) {
    // The winner has to be read before finish_trick() empties the trick. With fewer than four
    // plays there is no winner to take, and the old leader stays.
    if (trick_.size() == 4) leader_ = get_winner(trick_, trump);
    finish_trick();
}

void RoundSheet::finish_trick() {
    trump_clues.note_end(trick_);
    trick_.clear();
}

void RoundSheet::note_leader(int leader) {
    leader_ = leader;
    trump_clues.note_leader(leader);
}

bool RoundSheet::note_play(const Played& play, int leader) {
    const Played* before = play_of(play.player, trick_);
    // The same play again in an unfinished trick is dropped, or its cards would be laid twice.
    if (before && trick_.size() < 4 && *before == play) return false;  // known from the hands
    // A new trick shows itself when four plays already lie there, when the leader differs, or when
    // this player has already laid something else. With plays of 1 and 2 under leader 1, a play
    // under leader 3 starts a new one. The first play on an empty table does not count as new.
    const bool is_new = !trick_.empty() && (trick_.size() == 4 || leader != leader_ || before);
    if (is_new) finish_trick();
    note_leader(leader);
    trick_.push_back(play);
    is_trick_counted_ = false;
    if (hands_) remove_once(of(*hands_, play.player), play.cards);
    return is_new;
}

bool RoundSheet::holds_all_before(const std::array<Cards, 4>& hands, const Trick& trick) const {
    // An empty table looks the same before a trick and after it: the hands don't.
    if (hands_) return std::ranges::equal(*hands_, hands, {}, &Cards::size, &Cards::size);
    return std::ranges::equal(trick_, trick, {}, &Played::player, &Played::player);
}

void RoundSheet::note_hands(const std::array<Cards, 4>& hands, const Trick& trick) {
    // Cards missing since the last record are plays the table has yet to tell: 60 recorded and 57
    // now adds 3. This must come before hands_ is overwritten. After an outage the difference is
    // not counted, as those plays may never be told.
    if (hands_ && !may_lack_plays_ && count(*hands_) > count(hands))
        cards_to_be_told_ += count(*hands_) - count(hands);
    may_lack_plays_ = false;
    hands_ = hands;
    if (trick_.size() == 4) finish_trick();
    trick_ = trick;
    // An empty trick at the local player's turn means that player 0 leads.
    note_leader(trick.empty() ? 0 : trick.front().player);
    is_trick_counted_ = false;
    trump_clues.note_hands(held(), trick);
    // The bottom's points are worked out once, as what neither the scores nor the cards held
    // account for: 60 scored and 125 held leave 200 - 185 = 15. The floor of 0 keeps them from
    // going negative.
    if (bottom_score_ || attackers_score_) return;
    int seen = std::accumulate(scores_.begin(), scores_.end(), 0);
    for (const Cards& cards : held()) seen += rulecraft::point_value(cards);
    bottom_score_ = std::max(points_of_deck - seen, 0);
}

bool RoundSheet::is_known_play(const Cards& cards) {
    // Asked before the count drops, so the play that brings it to zero still counts as known. The
    // std::min() keeps the unsigned count from wrapping: 1 outstanding and a play of 2 gives 0.
    const bool is_known = lacks_known_plays();
    cards_to_be_told_ -= std::min(cards_to_be_told_, cards.size());
    return is_known;
}

void RoundSheet::note_outage() {
    cards_to_be_told_ = 0;
    may_lack_news = may_lack_plays_ = true;
    trump_clues.note_outage();
}

void RoundSheet::note_scores(const std::array<int, 4>& scores) {
    scores_ = scores;
    is_trick_counted_ = true;
}

void RoundSheet::note_total(int total) {
    attackers_score_ = total;
    is_trick_counted_ = true;
    // The total is final only if note_bottom_shown() was called before it.
    is_total_final_ = is_bottom_shown_;
}

void RoundSheet::find_defense(int host, Card called_card, int last_counter_caller) {
    if (!hands_ || !defense_.empty()) return;
    // Cards in the current trick are counted with their player, so a called card just laid still
    // points to its holder.
    const std::array<Cards, 4> all = held();
    auto defense = sides_of(all, host, called_card, last_counter_caller).defense;
    // A card that is nowhere lies in the bottom, or went in a trick that was missed.
    const bool is_nothing_gone =
        std::ranges::all_of(all, [](const Cards& cards) { return cards.size() == 25; });
    // A single defender is believed only while all four players still account for 25 cards each.
    // Otherwise the partner's card may be out of sight, and defense_ stays empty so that a later
    // call can try again.
    if (defense.size() < 2 && !is_nothing_gone) return;
    // The host goes first, which makes back() the partner, or the host when nobody else defends.
    std::ranges::stable_partition(defense, [host](int player) { return player == host; });
    defense_ = std::move(defense);
}

bool RoundSheet::is_defense_out(Card called_card) const {
    if (!hands_ || defense_.empty()) return false;
    // hands_ no longer holds what was played, so a called card missing from the last defender's
    // hand has been laid.
    return !rulecraft::contains((*hands_)[static_cast<std::size_t>(defense_.back())], called_card);
}

std::optional<Outcome> RoundSheet::outcome(const Trump& trump) const {
    if (is_total_final_) return Outcome{*attackers_score_, *attackers_score_ < ATTACKERS_WIN_AT};
    if (!hands_ || defense_.empty() || !leader_) return {};
    const bool is_last = std::ranges::all_of(*hands_, [](const Cards& hand) { return hand.empty(); });
    // Four plays on the table with cards still in hand mean that this trick is over. What remains
    // in the hands is then tried as the last trick, led by the winner of this one.
    const bool is_next_unseen = trick_.size() == 4 && !is_last;
    const Trick seen = is_next_unseen ? Trick() : trick_;
    const int leader = is_next_unseen ? get_winner(trick_, trump) : *leader_;

    Trick last;
    for (const int player : order_from(leader)) {
        const Cards& hand = (*hands_)[static_cast<std::size_t>(player)];
        const Played* play = play_of(player, seen);
        // Somebody who has played and still holds cards shows that this is not the last trick.
        if (play && !hand.empty()) return {};
        last.push_back({player, play ? play->cards : hand});
    }
    const std::size_t length = last.front().cards.size();
    const auto is_complete = [length](const Played& play) { return play.cards.size() == length; };
    // Two or more cards each with nothing laid could be one play or several tricks, so no outcome
    // is given. Unequal lengths mean that the record is incomplete.
    if (length == 0 || (seen.empty() && length > 1) || !std::ranges::all_of(last, is_complete)) return {};

    const auto attacks = [this](int player) { return std::ranges::count(defense_, player) == 0; };
    int total = attackers_score_.value_or(0);
    for (int player = 0; player < 4 && !attackers_score_; ++player)
        if (attacks(player)) total += scores_[static_cast<std::size_t>(player)];
    if (attacks(get_winner(last, trump))) {
        // The trick's points are added unless all four plays were seen and the scores already
        // include them. If the defenders win the trick, the total stays as it is.
        if (seen.size() < 4 || !is_trick_counted_) total += calculate_score(last);
        total = rulecraft::calculate_total_score(total, bottom_score_.value_or(0), static_cast<int>(length));
    }
    return Outcome{total, total < ATTACKERS_WIN_AT};
}

std::array<Cards, 4> RoundSheet::held() const {
    std::array<Cards, 4> cards = hands_.value_or(std::array<Cards, 4>());
    for (const Played& play : trick_) {
        Cards& hand = of(cards, play.player);
        hand.insert(hand.end(), play.cards.begin(), play.cards.end());
    }
    return cards;
}

}  // namespace tessaly
