/*
 * Works out which cards a hand may use to follow a lead. find_matching_pattern sorts the hand into
 * one of three cases: enough of the led suit, too few, or none, where trumps may answer a side
 * suit. The candidate it returns is a pool for the later choice of a play, not a play itself.
 */
#include "OrvikCode/rulecraft/follow.h"

#include "OrvikCode/rulecraft/choices.h"
#include "OrvikCode/rulecraft/lists.h"
#include "OrvikCode/rulecraft/log.h"

namespace rulecraft {
namespace {

// Every choice of cards that answers the lead exactly, one after another.
Cards exact_answers(CardSpan cards, const Lead& lead, const Trump& trump) {
    // A lead of whole pairs is answered by whole pairs only.
    const bool pairs_only = lead.size() > 1 && !has_singles(lead.pattern());
    const Cards pairs = pairs_only ? get_pairs(cards, trump) : Cards{};
    const Cards pool = keep(cards, [&](Card card) { return !pairs_only || contains(pairs, card); });
    Cards answers;
    each_choice(pool, lead.size(), [&](CardSpan choice) {
        // Answers are laid end to end without separators; each is as long as the lead.
        if (lead.is_answered_by(choice)) answers.insert(answers.end(), choice.begin(), choice.end());
        return false;
    });
    return answers;
}

// What makes up the number beside the cards of the led suit.
Cards spare_cards(CardSpan hand, CardSpan led_suit, std::size_t required, bool spare_structures,
                  const Trump& trump) {
    Cards spare = without(hand, led_suit);
    if (!spare_structures) return spare;

    // The caller comes here with fewer led cards than required, so this cannot wrap below zero.
    const std::size_t needed = required - led_suit.size();
    const auto [pairs, tractors] = get_pairs_tractors(spare, trump);
    // A tractor is held back while plenty remains. With 3 needed and a tractor of 4, 15 spare
    // cards exceed 11 and shrink to 11; a second such tractor then stays in.
    for (const Cards& tractor : tractors)
        if (spare.size() > needed + 2 * tractor.size()) spare = without(spare, tractor);
    if (spare.size() > needed + 5) spare = without(spare, pairs);
    return spare;
}

}  // namespace

std::string_view text(Holding holding) {
    constexpr std::array<std::string_view, 3> texts{"", "shorter", "enough"};
    return texts[static_cast<std::size_t>(holding)];
}

Holding holding_from(std::string_view text) {
    return text == "enough" ? Holding::enough : text == "shorter" ? Holding::shorter : Holding::none;
}

Obligation find_matching_pattern(CardSpan hand, CardSpan lead_cards, const Trump& trump) {
    const Lead lead(lead_cards, trump);
    const std::size_t required = lead.size();
    write(Level::debug, "Lead cards: ", lead_cards, ", Pattern: ", text(lead.pattern()),
          ", lead suit: ", text(lead.suit()));

    const Cards led_suit = keep(hand, [&](Card card) { return trump.suit_of(card) == lead.suit(); });
    const auto count = static_cast<int>(led_suit.size());
    const bool trump_led = lead.suit() == Suit::trump;

    if (led_suit.size() >= required) {
        Cards answers = exact_answers(led_suit, lead, trump);
        // No exact answer exists, so any of the led suit may be used.
        if (answers.empty()) return {Holding::enough, false, led_suit};
        return {Holding::enough, true, std::move(answers)};
    }
    if (!led_suit.empty() || trump_led) {
        Cards candidate = joined(spare_cards(hand, led_suit, required, trump_led, trump), led_suit);
        return {led_suit.empty() ? Holding::none : Holding::shorter, count, std::move(candidate)};
    }

    // Out of the led side suit: trumps may answer.
    const Cards trumps = keep(hand, [&](Card card) { return trump.is_trump(card); });
    const Cards answers = exact_answers(trumps, lead, trump);
    if (answers.empty()) return {Holding::none, false, {hand.begin(), hand.end()}};
    // Side cards are added because trumping is optional; trumps that belong to no exact answer are
    // left out.
    return {Holding::none, true,
            joined(answers, keep(hand, [&](Card card) { return !trump.is_trump(card); }))};
}

}  // namespace rulecraft
