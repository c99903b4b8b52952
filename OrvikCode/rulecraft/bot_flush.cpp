// How a computer player answers a flush.

#include "OrvikCode/rulecraft/bot.h"
#include "OrvikCode/rulecraft/lists.h"
#include "OrvikCode/rulecraft/log.h"

namespace rulecraft {
namespace {

Cards strongest_first(Cards cards, const Trump& trump) {
    sort_descending(cards, trump);
    return cards;
}

// The pair cards, and then all of them once more.
Cards doubled(CardSpan pair_cards) { return joined(pair_cards, pair_cards); }

Cards flat(const Tractors& tractors) {
    Cards cards;
    for (const Cards& tractor : tractors) cards = joined(cards, tractor);
    return cards;
}

struct FlushLeadParts {
    std::size_t size;
    Suit suit;
    Cards pairs;
    Tractors tractors;
};

// Puts the lowest of the other cards in front until the play has the lead's size.
Cards filled_up(const Cards& play, CardSpan cards, std::size_t size, const Trump& trump) {
    if (play.size() >= size) return play;
    return joined(last(strongest_first(without(cards, play), trump), size - play.size()), play);
}

// The runs that answer the lead's tractors, and the lowest other pairs for the pairs they leave open.
Cards matching_pairs(const FlushLeadParts& lead, const Tractors& runs, const Cards& pairs,
                     const Trump& trump) {
    return filled_up(flat(runs), pairs, lead.pairs.size(), trump);
}

// More cards of the led suit than were led: the lead's structure as far as it goes, else the lowest cards.
Cards answer_in_suit(const FlushLeadParts& lead, const Cards& suit_cards, const Trump& trump) {
    const auto [pairs, tractors] = get_pairs_tractors(suit_cards, trump);
    if (!lead.pairs.empty()) {
        Cards chosen = pairs;
        if (pairs.size() >= lead.pairs.size())
            chosen =
                matching_pairs(lead, find_tractor_follow_response(lead.tractors, tractors), pairs, trump);
        return filled_up(doubled(chosen), suit_cards, lead.size, trump);
    }
    // Single cards were led: single aces and kings go last, then the pairs.
    const Cards high = keep(suit_cards, [&](Card card) {
        return (card.rank() == Rank::ace || card.rank() == Rank::king) && !contains(pairs, card);
    });
    const Cards others = without(without(suit_cards, high), pairs);
    const Cards order =
        joined(joined(high, strongest_first(doubled(pairs), trump)), strongest_first(others, trump));
    return last(order, lead.size);
}

// Some cards of the led suit, but too few: all of them, and cards that are missed least.
Cards answer_short(const Seat& seat, const FlushLeadParts& lead, const Cards& suit_cards, bool partner_wins) {
    const Trump& trump = seat.trump;
    const std::size_t needed = lead.size - suit_cards.size();
    const Cards others = without(seat.hand, suit_cards);
    const Cards top = keep(others, [&](Card card) { return trump.is_top(card); });
    Cards pool = without(others, top);
    if (pool.size() < needed) {
        pool = joined(last(strongest_first(top, trump), needed - pool.size()), pool);
    } else if (pool.size() > needed) {
        const auto [pairs, tractors] = get_pairs_tractors(pool, trump);
        for (const Cards& tractor : tractors)
            if (pool.size() > needed + 2 * tractor.size()) pool = without(pool, tractor);
        for (const Card pair : pairs)
            if (pool.size() > needed + 2) pool = without(pool, {&pair, 1});
        const Cards points = keep(pool, is_point_card);
        const Cards rest = strongest_first(without(pool, points), trump);
        pool = partner_wins ? joined(rest, points) : joined(points, rest);
    }
    return joined(last(pool, needed), suit_cards);
}

// Trumps that cover the lead's pairs and tractors; nothing when there are none, or nothing to cover.
Cards trump_answer(const Seat& seat, const FlushLeadParts& lead) {
    const Trump& trump = seat.trump;
    const Cards trumps = keep(seat.hand, [&](Card card) { return trump.is_trump(card); });
    if (lead.suit == Suit::trump || lead.pairs.empty() || trumps.size() < lead.size) return {};
    auto [pairs, tractors] = get_pairs_tractors(trumps, trump);
    if (pairs.size() < lead.pairs.size()) return {};

    Tractors runs;
    if (!lead.tractors.empty()) {
        std::ranges::stable_sort(tractors, {}, [&](const Cards& tractor) {
            return std::pair(tractor.size(), -trump.value(tractor[0]));
        });
        runs = find_tractor_follow_response(lead.tractors, tractors);
        if (runs.empty()) return {};
    }
    return filled_up(doubled(matching_pairs(lead, runs, pairs, trump)), trumps, lead.size, trump);
}

// No card of the led suit: points for a winning partner, else trumps that can win, else the lowest cards.
Cards answer_void(const Seat& seat, const FlushLeadParts& lead, bool not_to_beat) {
    const Trump& trump = seat.trump;
    const Cards points = keep(seat.hand, is_point_card);
    if (not_to_beat) {
        const Cards order = joined(strongest_first(without(seat.hand, points), trump), points);
        write(Level::debug, "Player ", seat.player_id, " not to beat, giving point cards: ", order);
        return last(order, lead.size);
    }
    if (const Cards play = trump_answer(seat, lead); !play.empty()) {
        write(Level::debug, "Player ", seat.player_id, " can beat flush lead with trump cards: ", play);
        return last(play, lead.size);
    }
    const Cards top = keep(seat.hand, [&](Card card) { return trump.is_top(card); });
    const Cards rest = strongest_first(without(without(seat.hand, top), points), trump);
    const Cards order = joined(joined(top, points), rest);
    write(Level::debug, "Player ", seat.player_id,
          " cannot beat flush lead, giving low-value cards first: ", order);
    return last(order, lead.size);
}

}  // namespace

Cards answer_flush(const Seat& seat, const Situation& situation) {
    const FollowContext& context = situation.context;
    const Trump& trump = seat.trump;
    const auto [pairs, tractors] = get_pairs_tractors(context.lead_cards, trump);
    const FlushLeadParts lead{context.lead_cards.size(), context.lead_suit, pairs, tractors};
    write(Level::debug, "leads flush pattern: ", text(context.lead_pattern), ", pairs: ", pairs,
          ", tractors: ", tractors);

    const Cards suit_cards = get_cards_of_suit(seat.hand, lead.suit, trump);
    Cards play = suit_cards;
    if (suit_cards.size() > lead.size) play = answer_in_suit(lead, suit_cards, trump);
    else if (suit_cards.empty()) play = answer_void(seat, lead, situation.not_to_beat);
    else if (suit_cards.size() < lead.size)
        play = answer_short(seat, lead, suit_cards, seat.is_partner(context.current_winner));

    play = filled_up(play, seat.hand, lead.size, trump);
    if (play.size() == lead.size) return play;
    write(Level::error, "Candidate cards length mismatch: expected ", context.required_count, ", got ",
          static_cast<int>(play.size()));
    return last(play, lead.size);
}

}  // namespace rulecraft
