// What the server has told of the round, beyond what the table shows. It repeats nothing that was lost in an
// outage: who has read this far can tell the rest.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "OrvikCode/rulecraft/trick.h"
#include "OrvikCode/tessaly/online/trump_clues.h"

namespace tessaly {

struct Outcome {
    int total;  // of the attackers
    bool host_wins;
};

// Players go by their numbers, 0 being the local one.
class RoundSheet {
  public:
    void note_new_trick(const Trump& trump);
    // Answers whether it belongs to a new trick of which nothing was told.
    bool note_play(const rulecraft::Played& play, int leader);
    // At the local player's turn. A hand that has grown since the last one is of another round.
    bool is_of_this_round(const Cards& hand) const {
        return !hands_ || hand.size() <= hands_->front().size();
    }
    // Whether all that was played before this turn has been told.
    bool holds_all_before(const std::array<Cards, 4>& hands, const Trick& trick) const;
    void note_hands(const std::array<Cards, 4>& hands, const Trick& trick);
    // The table can be slower than the player's turn, which shows all that was played before it: whether it
    // has yet to tell some of that, and whether this play, which it tells now, is of that kind.
    bool lacks_known_plays() const { return cards_to_be_told_ > 0; }
    bool is_known_play(const Cards& cards);
    // The table falls silent: what it tells next is new, and something may have been lost before.
    void note_outage();
    void note_scores(const std::array<int, 4>& scores);
    void note_total(int total);  // the last one counts the bottom
    void note_bottom_shown() { is_bottom_shown_ = true; }

    // Who defends: as the server has told, or as the hands show. They show it before the others may know.
    void note_defense(std::vector<int> defense) { defense_ = std::move(defense); }
    void find_defense(int host, Card called_card, int last_counter_caller);
    const std::vector<int>& defense() const { return defense_; }  // the host first; empty when unknown
    // Whether the card that tells everybody of the defense has been played.
    bool is_defense_out(Card called_card) const;

    // How the round ended, if it can have been played to its end: in the last trick everybody lays all that
    // is left.
    std::optional<Outcome> outcome(const Trump& trump) const;

    bool is_trump_settled = false;
    bool is_trump_told = false;  // no counter-call can have been missed
    bool may_lack_news = false;  // of what every seat is told
    TrumpClues trump_clues;

    const Trick& trick() const { return trick_; }  // on the table, until the next one begins
    std::optional<int> leader() const { return leader_; }

  private:
    void finish_trick();
    void note_leader(int leader);
    std::array<Cards, 4> held() const;  // the hands with what they have laid into the trick

    std::optional<std::array<Cards, 4>> hands_;  // as last told, less what was played since
    Trick trick_;
    std::size_t cards_to_be_told_ = 0;
    bool may_lack_plays_ = false;
    std::optional<int> leader_;
    bool is_trick_counted_ = false;
    std::array<int, 4> scores_{};
    std::optional<int> attackers_score_;  // once it is known who they are
    std::optional<int> bottom_score_;
    bool is_bottom_shown_ = false, is_total_final_ = false;
    std::vector<int> defense_;
};

// Of the round in progress.
inline RoundSheet round_sheet;

}  // namespace tessaly
