/*
 * Scores a computer player's legal follows and keeps the best of those offered. HandValue reads
 * the hand's suits, pairs and tractors once, so that many plays can be judged against the same
 * facts. Evaluator adds up what a play does to the trick, what its cards cost and what it leaves
 * behind in the hand. Plays go in through offer, which scores them and sorts them into a short
 * ranking, and choose then answers the front one. Offering must come before choosing, and equal
 * scores are settled by StableKey.
 */
#include "OrvikCode/rulecraft/evaluator.h"

#include <algorithm>
#include <stdexcept>

namespace rulecraft {
namespace {

// Two copies of every code there is.
constexpr std::size_t most_cards = std::size_t{2} * Card::codes;

// Both tests are needed: the callers below read lead_cards[0] once this has answered true.
bool is_single_lead(const FollowContext& context) {
    return context.lead_pattern == Pattern::single && context.lead_cards.size() == 1;
}

int highest_value(CardSpan cards, const Trump& trump) {
    if (cards.empty()) throw std::invalid_argument("no highest card among none");
    int value = 0;
    for (const Card card : cards) value = std::max(value, trump.value(card));
    return value;
}

// Keys that compare like the lists of (value, card text), lowest card first.
struct StableKey {
    // The text order stays between 0 and 3, so multiplying by 4 lets it decide only between equal
    // values. With value 10, suit index 1 gives 42 and suit index 2 gives 41. The array has room
    // for two copies of every code; plays reach this point only after scoring has refused a third
    // copy.
    StableKey(CardSpan play, const Trump& trump) : size(play.size()) {
        constexpr std::array text_order{0, 2, 1, 3, 0, 0, 0, 0};  // ♠ ♣ ♥ ♦ as texts
        std::ranges::transform(play, keys.begin(), [&](Card card) {
            return trump.value(card) * 4 + text_order[static_cast<std::size_t>(card.suit())];
        });
        std::ranges::sort(cards());
    }
    std::span<int> cards() { return {keys.data(), size}; }
    // Swapping the operands turns "less" into "greater". The keys are sorted upwards, so the
    // weakest cards are compared first.
    bool operator>(StableKey& other) { return std::ranges::lexicographical_compare(other.cards(), cards()); }

    std::array<int, most_cards> keys;
    std::size_t size;
};

}  // namespace

// Pairs and tractor cards are kept as bits as well as in a list: the bits answer questions about
// one card quickly, while the list keeps the order needed to search for tractors again.
HandValue::HandValue(CardSpan hand, const Trump& trump)
    : trump_(trump), hand_(hand), size_(static_cast<int>(hand.size())) {
    for (const Card card : hand) ++suit_counts_[static_cast<std::size_t>(trump.suit_of(card))];
    const Structure structure(hand, trump);
    pairs_.assign(structure.pairs().begin(), structure.pairs().end());
    tractor_pairs_ = static_cast<int>(structure.pairs_in_tractors());
    for (std::size_t i = 0; i < structure.tractor_count(); ++i)
        for (const Card card : structure.tractor(i)) in_tractors_ |= card.bit();
}

// Counts pairs, not cards. The untouched hand takes the stored number; for a reduced set the
// surviving pairs are searched afresh, since taking one pair out of a tractor can shorten it,
// split it or end it.
int HandValue::pairs_in_tractors(std::uint64_t pairs) const {
    if (pairs == hand_.twice) return tractor_pairs_;
    std::array<Card, Card::codes> left;
    std::size_t count = 0;
    for (const Card card : pairs_)
        if (pairs & card.bit()) left[count++] = card;
    int inside = 0;
    each_tractor(CardSpan(left.data(), count), trump_,
                 [&](std::size_t, std::size_t length) { inside += static_cast<int>(length); });
    return inside;
}

// The last term takes one card off for each pair, so the second card of a pair still counts as a
// loose card. Six cards with a tractor of two pairs and one loose pair give 2 * 30 + 1 * 10 + (6 -
// 3) = 73.
double HandValue::structure_value(std::uint64_t pairs, int size) const {
    const int in_tractors = pairs_in_tractors(pairs);
    const int loose = std::popcount(pairs) - in_tractors;
    return in_tractors * 30.0 + loose * 10.0 + std::max(size - in_tractors - loose, 0) * 1.0;
}

// CardSets records at most two copies, so a third copy makes the sizes differ and is refused, as
// is a card or a second copy that the hand lacks.
CardSets HandValue::taken_from_hand(CardSpan play) const {
    const CardSets taken(play);
    if (taken.size() != play.size() || !hand_.includes(taken))
        throw std::invalid_argument("the hand does not hold the play");
    return taken;
}

double HandValue::structure_preservation(CardSpan play) const {
    const CardSets taken = taken_from_hand(play);
    const int played = static_cast<int>(play.size());
    // Playing even one copy ends a pair, so the mask uses the cards held in the play, not those it
    // holds twice.
    const std::uint64_t left = hand_.twice & ~taken.held;
    double score = structure_value(left, size_ - played) - structure_value();
    // Tractor pairs that vanish beyond the number of cards played count as collateral damage.
    // Playing the whole of a four-card tractor breaks 2 - 0 - 4, which is held at 0. If that is
    // the entire hand, the result is -62 for the lost structure plus 16 for two whole pairs, so
    // -46.
    const int broken = tractor_pairs_ - pairs_in_tractors(left) - played;
    score -= std::max(broken, 0) * 35.0;
    return score + 8.0 * std::popcount(taken.twice);
}

// The filler is judged card by card against the full hand, so membership of a pair or tractor
// means what it was before the play. A tractor card is never also treated as a pair card.
double HandValue::junk_filler_preservation(CardSpan filler) const {
    const CardSets used(filler);
    double score = 0.0;
    // Each card once, in order of first appearance, with its number of copies.
    const auto each_card = [&](auto visit) {
        std::uint64_t seen = 0;
        for (const Card card : filler) {
            if (seen & card.bit()) continue;
            seen |= card.bit();
            const bool in_tractor = in_tractors_ & card.bit();
            visit(card, used.count(card), in_tractor, !in_tractor && (hand_.twice & card.bit()));
        }
    };
    const auto side_points = [&](Card card) { return is_point_card(card) && !trump_.is_trump(card); };

    each_card([&](Card card, int count, bool in_tractor, bool in_pair) {
        if (trump_.is_trump(card)) {
            // The order of the tests matters: an ace that is also of the trump rank costs 320, not
            // 260.
            double cost = card.rank() == Rank::red_joker     ? 1700.0
                          : card.rank() == Rank::black_joker ? 1400.0
                          : card.rank() == trump_.rank()     ? 320.0
                          : card.rank() == Rank::ace         ? 260.0
                                                             : 145.0 + trump_.value(card) * 0.3;
            if (in_tractor) cost += 260.0;
            else if (in_pair) cost += 100.0;
            score -= cost * count;
        } else if (in_tractor) {
            score -= 700.0 * count;
        } else if (in_pair) {
            score -= (side_points(card) ? 420.0 : 95.0) * count;
        } else {
            score += 35.0 * count;
            score -= trump_.value(card) * 0.06 * count;
        }
    });
    // Splitting a pair costs once more.
    each_card([&](Card card, int count, bool in_tractor, bool in_pair) {
        // An odd count means that one copy goes and the other stays. For a side pair without
        // points, one copy costs 95 + 110 = 205 but both cost only 190, so giving up the whole
        // pair is cheaper than splitting it. Cards without a twin pass through unchanged.
        if (count % 2 == 0) return;
        if (in_tractor) score -= 420.0;
        else if (in_pair) score -= side_points(card) ? 300.0 : 110.0;
    });
    return score;
}

double HandValue::shorter_suit_filler(CardSpan play, Suit lead_suit) const {
    // Called for its check alone, which also keeps the number of filler cards within the array.
    taken_from_hand(play);
    std::array<Card, most_cards> filler;
    std::size_t count = 0;
    for (const Card card : play)
        if (trump_.suit_of(card) != lead_suit) filler[count++] = card;
    // A hand that is short in the led suit must give up all it has there. With two such cards and
    // a play of four, exactly two must be of the led suit and the other two are scored as filler.
    if (static_cast<int>(play.size() - count) != suit_counts_[static_cast<std::size_t>(lead_suit)])
        throw std::invalid_argument("the play withholds cards of the led suit");
    return junk_filler_preservation({filler.data(), count});
}

double HandValue::hand_shape(CardSpan play) const {
    taken_from_hand(play);
    // A copy is counted down, so the stored counts stay valid for the next play. Playing the last
    // two cards of a side suit, both without a twin, gives 12 + 3 + 3 = 18; as a pair they give
    // only 12.
    std::array<int, 8> left = suit_counts_;
    double score = 0.0;
    for (const Card card : play) {
        const Suit suit = trump_.suit_of(card);
        if (--left[static_cast<std::size_t>(suit)] == 0 && suit != Suit::trump) score += 12.0;
        if (!(hand_.twice & card.bit())) score += 3.0;
    }
    return score;
}

double raw_card_cost(CardSpan play, const Trump& trump) {
    int cost = 0;
    for (const Card card : play) cost += trump.value(card);
    return cost * 0.12;
}

double winning_margin_penalty(CardSpan play, CardSpan winner_cards, const Trump& trump) {
    // Only overshoot is charged: 10 above the winner costs 3.5, level or below costs nothing.
    // Neither list may be empty.
    return std::max(highest_value(play, trump) - highest_value(winner_cards, trump), 0) * 0.35;
}

// Whether the play really takes the trick is not tested here; the caller combines this with its
// own winning test.
bool should_rescue_partner_ten_on_low_trump(const Seat& seat, const FollowContext& context, CardSpan play) {
    if (seat.is_partner(context.lead_player) || !is_single_lead(context)) return false;
    if (context.lead_suit != Suit::trump || play.size() != 1 || context.trick.size() < 2) return false;
    if (seat.trump.is_top(context.lead_cards[0])) return false;
    // The lead is skipped, which the size check above makes possible.
    const bool partner_fed_ten_points =
        std::ranges::any_of(std::span(context.trick).subspan(1), [&](const Played& played) {
            return seat.is_partner(played.player) && played.cards.size() == 1 &&
                   is_point_card(played.cards[0]);
        });
    return partner_fed_ten_points && seat.trump.is_top(play[0]);
}

// The hand is searched by effective suit, so a trump that shows the led suit on its face does not
// count as following. Leading the ace itself does not qualify, because the comparison is strict.
bool should_trump_partner_low_side_suit(const Seat& seat, const FollowContext& context, CardSpan play) {
    if (!context.partner_is_lead || !is_single_lead(context)) return false;
    if (context.lead_suit == Suit::trump || play.size() != 1) return false;
    const Trump& trump = seat.trump;
    for (const Card card : seat.hand)
        if (trump.suit_of(card) == context.lead_suit) return false;
    return trump.is_trump(play[0]) &&
           trump.value(context.lead_cards[0]) < trump.value(Card(Rank::ace, context.lead_suit));
}

// The ace is the dividing line and lies on neither side: a partner's ace is left alone, and an ace
// played over a lower trump is not rewarded.
bool should_take_over_low_partner_trump(const Seat& seat, const FollowContext& context, CardSpan play) {
    if (!context.partner_is_lead || !is_single_lead(context)) return false;
    if (context.lead_suit != Suit::trump || play.size() != 1) return false;
    const Trump& trump = seat.trump;
    // Without a trump suit any ace will do for the comparison.
    const Suit suit = trump.suit() <= Suit::diamonds ? trump.suit() : Suit::spades;
    const int ace = trump.value(Card(Rank::ace, suit));
    return trump.is_trump(play[0]) && trump.value(context.lead_cards[0]) < ace && trump.value(play[0]) > ace;
}

// With debug logging ten plays are kept for the log, otherwise one. The first place is the same
// either way.
Evaluator::Evaluator(const Seat& seat, const FollowContext& context)
    : seat_(seat),
      context_(context),
      standing_(context.trick, seat.trump),
      hand_(seat.hand, seat.trump),
      partner_winning_(seat.is_partner(context.current_winner)),
      ranking_(log_at(Level::debug) ? 10 : 1) {}

// Who wins, and whose points they are.
double Evaluator::trick_terms(CardSpan play, bool wins) const {
    // The branches go from the strongest claim to the weakest, and just one applies. The last
    // player's terms and the cheap-trick deduction come on top. As last player, with no partner
    // winning, 10 points on the table and 5 in the play, a win gives 35 + 37.5 + 25 + 30 = 127.5
    // and a loss gives -20 - 10 = -30.
    const int played_points = point_value(play);
    const int trick_points = context_.current_trick_score + played_points;
    double score = 0.0;
    if (context_.must_beat) {
        score += wins ? 1000.0 : -1000.0;
    } else if (wins && should_rescue_partner_ten_on_low_trump(seat_, context_, play)) {
        score += 320.0;
    } else if (partner_winning_) {
        if (wins && should_trump_partner_low_side_suit(seat_, context_, play)) {
            score += 220.0;
        } else if (wins && should_take_over_low_partner_trump(seat_, context_, play)) {
            score += 180.0;
        } else {
            // Overtaking a partner without one of the two reasons above is discouraged; staying
            // below is rewarded.
            score += wins ? -65.0 : 85.0;
            if (context_.partner_is_strong) score += played_points * 4.0;
        }
    } else if (wins) {
        score += 35.0;
        score += trick_points * 2.5;
        if (context_.is_last_player) score += 25.0;
    } else {
        score -= played_points * 4.0;
    }
    if (context_.is_last_player && !partner_winning_) {
        if (wins) score += trick_points * 2.0;
        else score -= played_points * 2.0;
    }
    // Only points already on the table count here, not those the play would add.
    const bool cheap = !context_.must_beat && context_.current_trick_score < 10 && !context_.has_strong_lead;
    if (wins && cheap) score -= 18.0;
    return score;
}

// The order of the terms decides exact ties.
double Evaluator::score(CardSpan play) const {
    const Trump& trump = seat_.trump;
    const bool wins = standing_.is_beaten_by(play);
    double score = trick_terms(play, wins);
    score -= raw_card_cost(play, trump);
    // The charges stack: a trump pays for its value, for being trump and again below if its rank
    // is special.
    score -=
        static_cast<int>(std::ranges::count_if(play, [&](Card card) { return trump.is_trump(card); })) * 10.0;
    for (const Card card : play) {
        if (card.rank() == Rank::red_joker) score -= 55.0;
        else if (card.rank() == Rank::black_joker) score -= 42.0;
        else if (card.rank() == trump.rank()) score -= 28.0;
        else if (card.rank() == Rank::ace) score -= 10.0;
    }
    if (wins && !partner_winning_)
        score -= winning_margin_penalty(play, context_.current_winner_cards, trump);
    score += hand_.structure_preservation(play);
    // Short in the led suit, only the cards beside it are filler. With none of it, a losing play
    // is filler as a whole, while a winning one escapes that charge. A hand that can follow in
    // full has no filler to judge.
    if (context_.matched_suit == Holding::shorter)
        score += hand_.shorter_suit_filler(play, context_.lead_suit);
    else if (context_.matched_suit == Holding::none && !wins) score += hand_.junk_filler_preservation(play);
    return score + hand_.hand_shape(play);
}

bool Evaluator::ranks_higher(CardSpan play, double score, const RankedPlay& other) const {
    // Scores are compared exactly, so the keys are built only for true ties.
    if (score != other.score) return score > other.score;
    StableKey key(play, seat_.trump);
    StableKey other_key(other.cards, seat_.trump);
    return key > other_key;
}

// A play that equals an earlier one in score and key stays behind it, so the order of offers
// decides the last ties.
void Evaluator::offer(CardSpan play) {
    const double value = score(play);
    std::size_t place = kept_;
    while (place > 0 && ranks_higher(play, value, ranking_[place - 1])) --place;
    // Reached only when the ranking is full and the play is below everything in it.
    if (place == ranking_.size()) return;
    // The last place is taken over, so that its cards need no new room.
    if (kept_ < ranking_.size()) ++kept_;
    const auto begin = ranking_.begin();
    // Moves the spare or weakest entry to the wanted place and shifts those between down by one.
    // With ten kept and place 3, entries 3 to 8 move to 4 to 9, and the old entry 9 is overwritten
    // at 3.
    std::rotate(begin + static_cast<std::ptrdiff_t>(place), begin + static_cast<std::ptrdiff_t>(kept_ - 1),
                begin + static_cast<std::ptrdiff_t>(kept_));
    ranking_[place].cards.assign(play.begin(), play.end());
    ranking_[place].score = value;
}

Cards Evaluator::choose() const {
    // Guards the front entry, which exists from the start but holds no play until one is offered.
    if (kept_ == 0) throw std::invalid_argument("StrategicEvaluator received no legal plays");
    if (Log* log = log_at(Level::debug))
        log->choices(seat_.player_id,
                     {ranking_.begin(), ranking_.begin() + static_cast<std::ptrdiff_t>(kept_)});
    return ranking_.front().cards;
}

}  // namespace rulecraft
