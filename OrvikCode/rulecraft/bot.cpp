/*
 * Chooses the cards a computer player puts down. For a lead it asks choose_lead. To follow,
 * look_at_trick describes the trick, look_at_hand adds what the hand can do to the same context
 * and returns a candidate, and choose_follow lets an Evaluator pick among the legal plays. A flush
 * lead leaves this path early and goes to answer_flush. The order is fixed, as each step reads
 * fields that the one before has filled.
 */
#include "OrvikCode/rulecraft/bot.h"

#include <algorithm>

#include "OrvikCode/rulecraft/follow_plays.h"
#include "OrvikCode/rulecraft/lists.h"

namespace rulecraft {
namespace {

// The points that decide a round for the attackers.
constexpr int deciding_score = 80;

// A tractor, a single ace, or a pair of aces or kings outside the trumps.
bool holds_strong_lead(const Seat& seat) {
    const Cards side_cards = keep(seat.hand, [&](Card card) { return !seat.trump.is_trump(card); });
    const CardSets sets(side_cards);
    return Structure(side_cards, seat.trump).tractor_count() > 0 ||
           std::ranges::any_of(side_cards, [&](Card card) {
               return card.rank() == Rank::ace || (card.rank() == Rank::king && sets.count(card) == 2);
           });
}

bool has_rank(CardSpan cards, Rank rank) {
    return std::ranges::find(cards, rank, &Card::rank) != cards.end();
}

}  // namespace

Cards bot_play(const Seat& seat, const Trick& trick) {
    if (trick.empty())
        if (Cards lead = choose_lead(seat); !lead.empty()) return lead;
    Situation situation = look_at_trick(seat, trick);
    if (is_flush(situation.context.lead_pattern)) return answer_flush(seat, situation);
    // Besides returning the candidate, this call writes to the context that the next line passes
    // on.
    const Cards candidate = look_at_hand(seat, situation.context);
    return choose_follow(seat, situation.context, candidate);
}

// Judges a lead by its pattern and by the value of its first card; patterns not named here count
// as weak.
bool lead_strong_cards(CardSpan cards, const Trump& trump) {
    switch (detect_pattern(cards, trump)) {
        case Pattern::tractor:
            return true;
        case Pattern::pairs: {
            const int value = trump.value(cards[0]);
            // Values up to 100 and those above have separate limits: a pair valued 11 is strong
            // and one valued 10 is not, while above 100 a pair needs 111, so 105 is weak.
            return value > 100 ? value >= 111 : value >= 11;
        }
        case Pattern::single: {
            const int value = trump.value(cards[0]);
            // A single card must clear a higher bar than a pair: 12 is strong, and so is 112 or
            // more, but 11 and 111 are not.
            return value >= 112 || value == 12;
        }
        default:
            return false;
    }
}

// The trick must hold at least one play, because the lead is read from its front.
Situation look_at_trick(const Seat& seat, const Trick& trick) {
    const Standing standing(trick, seat.trump);
    Situation situation;
    FollowContext& context = situation.context;
    context.trick = trick;
    context.lead_player = trick.front().player;
    context.lead_cards = trick.front().cards;
    context.lead_pattern = standing.lead().pattern();
    context.lead_suit = standing.lead().suit();
    context.required_count = static_cast<int>(context.lead_cards.size());
    // Four play in a trick, so three plays on the table leave just this one.
    context.is_last_player = trick.size() == 3;
    context.partner_is_lead = seat.is_partner(context.lead_player);
    context.current_winner = standing.winner();
    context.current_trick_score = calculate_score(trick);
    // True when the points now on the table would take the attackers over the line: 65 with 15 in
    // the trick makes 80, while 60 with 15 does not. At 80 or more already, nothing is left to
    // force.
    context.must_beat = seat.in_attack_team && seat.total_attack_score < deciding_score &&
                        seat.total_attack_score + context.current_trick_score >= deciding_score;
    write(Level::debug, "Current trick winner: ", context.current_winner,
          ", lead player: ", context.lead_player, ", partner_id: ", seat.partner_id);

    const bool partner_led_ace =
        trick.size() == 1 && context.partner_is_lead && has_rank(context.lead_cards, Rank::ace);
    // From the second play on, the current winner decides. A partner who led an ace and was beaten
    // no longer holds this player back.
    situation.not_to_beat = partner_led_ace || (trick.size() >= 2 && seat.is_partner(context.current_winner));
    // This says more than its name: a strong lead counts only for the last player of a trick that
    // is worth taking, and the hand is not examined otherwise.
    context.has_strong_lead = context.is_last_player && !situation.not_to_beat && holds_strong_lead(seat);
    return situation;
}

Cards look_at_hand(const Seat& seat, FollowContext& context) {
    Obligation obligation = find_matching_pattern(seat.hand, context.lead_cards, seat.trump);
    context.matched_suit = obligation.matched_suit;
    context.matched_pattern = obligation.matched_pattern;
    // The pattern field has two meanings: with a shorter holding it is a count, otherwise a yes or
    // no, and the log prints it accordingly.
    const bool is_count = context.matched_suit == Holding::shorter;
    write(Level::debug, "Player ", seat.player_id,
          " matched suit: ", context.matched_suit == Holding::none ? "None" : text(context.matched_suit),
          ", pattern: ", is_count ? to_text(context.matched_pattern) : to_text(context.matched_pattern != 0),
          ", candidate: ", obligation.candidate);

    const auto winner = std::ranges::find(context.trick, context.current_winner, &Played::player);
    // If the winner is not found in the trick, the cards stay empty and strong_cards below is
    // false.
    context.current_winner_cards = winner == context.trick.end() ? Cards{} : winner->cards;
    const bool strong_lead = context.partner_is_lead && lead_strong_cards(context.lead_cards, seat.trump);
    const bool strong_cards = std::ranges::any_of(context.current_winner_cards, [&](Card card) {
        return seat.trump.is_top(card) || card.rank() == Rank::ace;
    });
    // The partner must be winning now; a strong lead alone is not enough. For the last player any
    // such win counts, since no opponent plays afterwards.
    context.partner_is_strong =
        seat.is_partner(context.current_winner) && (strong_lead || context.is_last_player || strong_cards);
    write(Level::debug, "Player ", seat.player_id, " partner_is_strong: ", context.partner_is_strong,
          ", current_winner: ", context.current_winner);
    // The candidate is a member of a local object, which a plain return would copy, hence the
    // move. It comes last because the log above still reads it.
    return std::move(obligation.candidate);
}

Cards choose_follow(const Seat& seat, const FollowContext& context, CardSpan candidate) {
    // The evaluator is offered the legal plays one by one and asked for its choice only after the
    // last of them.
    Evaluator evaluator(seat, context);
    each_legal_follow(seat.hand, seat.trump, context, candidate, most_combinations,
                      [&](CardSpan play) { evaluator.offer(play); });
    if (evaluator.has_choice()) return evaluator.choose();
    write(Level::error, "No generated legal follow plays for player ", seat.player_id,
          "; falling back to the old candidate trimming behavior.");
    // With no play to choose from, the candidate is cut to the size of the lead, so that the bot
    // can still answer.
    return last(candidate, static_cast<std::size_t>(context.required_count));
}

}  // namespace rulecraft
