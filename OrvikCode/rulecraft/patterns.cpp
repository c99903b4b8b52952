/*
 * Names the shape of some cards, compares follows with a lead, and holds a flush lead against the
 * other hands. All three rest on the pairs and tractors that `Structure` finds. `Lead` keeps the
 * shape and structure of the led cards, so that many follows can be tested with `is_answered_by`
 * and ranked with `value_of` without working them out again. `is_valid_flush_lead` needs no
 * `Lead`: it looks for a stronger single, pair or tractor in the led suit.
 */
#include "OrvikCode/rulecraft/patterns.h"

#include <algorithm>
#include <stdexcept>

#include "OrvikCode/rulecraft/lists.h"
#include "OrvikCode/rulecraft/log.h"

namespace rulecraft {
namespace {

// Indexed by the value of `Pattern`, so both must keep the same order. The wording counts too, as
// `has_singles`, `has_pairs` and `has_tractors` search it.
constexpr std::array<std::string_view, 12> pattern_texts{
    "invalid",
    "single",
    "junk",
    "pairs",
    "tractor",
    "flush_singles_only",
    "flush_singles_pairs",
    "flush_singles_tractors",
    "flush_singles_pairs_tractors",
    "flush_pairs_only",
    "flush_tractors_only",
    "flush_pairs_tractors",
};

// No cards give 0, so a hand without pairs yields 0 when its pairs are looked at.
int highest(CardSpan cards, const Trump& trump) {
    int value = 0;
    for (const Card card : cards) value = std::max(value, trump.value(card));
    return value;
}

// The first of the lowest; there must be one.
Card lowest(CardSpan cards, const Trump& trump) {
    if (cards.empty()) throw std::invalid_argument("the lead has no such part");
    return *std::ranges::min_element(cards, {}, [&](Card card) { return trump.value(card); });
}

}  // namespace

// The plural is searched for: `single` and `tractor` give false here, though `pairs` gives true in
// `has_pairs`.
bool has_singles(Pattern flush) { return text(flush).find("singles") != std::string_view::npos; }
bool has_pairs(Pattern flush) { return text(flush).find("pairs") != std::string_view::npos; }
bool has_tractors(Pattern flush) { return text(flush).find("tractors") != std::string_view::npos; }

std::string_view text(Pattern pattern) { return pattern_texts[static_cast<std::size_t>(pattern)]; }

Pattern pattern_from(std::string_view text) {
    const auto found = std::ranges::find(pattern_texts, text);
    return found == pattern_texts.end() ? Pattern::invalid
                                        : static_cast<Pattern>(found - pattern_texts.begin());
}

Pattern detect_pattern(CardSpan cards, const Trump& trump) {
    if (cards.empty()) return Pattern::invalid;
    if (cards.size() == 1) return Pattern::single;
    const Suit suit = trump.suit_of(cards[0]);
    for (const Card card : cards)
        if (trump.suit_of(card) != suit) return Pattern::junk;

    const Structure found(cards, trump);
    const std::size_t pairs = found.pairs().size();
    const std::size_t tractors = found.tractor_count();
    // `pairs()` also lists the pairs inside tractors, so a smaller count there means that one
    // stands alone. A run of four pairs is cut into a tractor of three and a lone pair: 3 < 4,
    // hence `flush_pairs_tractors`.
    const bool loose_pairs = found.pairs_in_tractors() < pairs;
    if (found.has_singles()) {
        if (pairs == 0) return Pattern::flush_singles_only;
        if (tractors == 0) return Pattern::flush_singles_pairs;
        return loose_pairs ? Pattern::flush_singles_pairs_tractors : Pattern::flush_singles_tractors;
    }
    // From here on there are no singles, so at least one pair was found.
    if (pairs == 1) return Pattern::pairs;
    if (tractors == 0) return Pattern::flush_pairs_only;
    if (loose_pairs) return Pattern::flush_pairs_tractors;
    return tractors == 1 ? Pattern::tractor : Pattern::flush_tractors_only;
}

bool is_valid_lead(CardSpan cards, const Trump& trump) {
    const Pattern pattern = detect_pattern(cards, trump);
    return pattern != Pattern::invalid && pattern != Pattern::junk;
}

Lead::Lead(CardSpan cards, const Trump& trump) : Lead(detect_pattern(cards, trump), cards, trump) {}

// The pattern is taken as given and not compared with the cards. An empty lead throws while
// `suit_` is set, before its first card would be read.
Lead::Lead(Pattern pattern, CardSpan cards, const Trump& trump)
    : pattern_(pattern),
      suit_(cards.empty() ? throw std::out_of_range("a lead has at least one card")
                          : trump.suit_of(cards[0])),
      size_(cards.size()),
      structure_(cards, trump),
      trump_(trump) {}

bool Lead::is_answered_by(CardSpan response) const {
    if (response.size() != size_) return false;
    const Suit suit = trump_.suit_of(response[0]);
    for (const Card card : response)
        if (trump_.suit_of(card) != suit) return false;
    // Trumps may answer a lead of any suit; another plain suit may not.
    if (suit != suit_ && suit != Suit::trump) return false;
    // Loose singles ask for nothing but size and suit, so even a pair answers two of them.
    if (pattern_ == Pattern::flush_singles_only) return true;

    const Pattern shape = detect_pattern(response, trump_);
    if (!is_flush(pattern_)) return shape == pattern_;
    // Two pairs that happen to be neighbours have the shape `tractor`, which is no flush, so they
    // must be let through before the next test.
    if (pattern_ == Pattern::flush_pairs_only && shape == Pattern::tractor) return true;
    if (!is_flush(shape)) return false;

    const Structure found(response, trump_);
    const bool enough_pairs = found.pairs().size() >= structure_.pairs().size();
    const bool tractors_covered = found.covers_tractors_of(structure_);
    // `covers_tractors_of` is false for a lead without tractors, so that case has to be let past
    // it.
    if (shape == pattern_) return enough_pairs && (structure_.tractor_count() == 0 || tractors_covered);
    switch (pattern_) {
        // Neither side has singles, so equal size already settles the number of pairs. A tractor
        // of two with two loose pairs is answered by two tractors of two.
        case Pattern::flush_pairs_tractors:
            return shape == Pattern::flush_tractors_only && tractors_covered;
        case Pattern::flush_pairs_only:
            return shape == Pattern::flush_pairs_tractors || shape == Pattern::flush_tractors_only;
        case Pattern::flush_singles_pairs_tractors:
            return (shape == Pattern::flush_singles_tractors || shape == Pattern::flush_tractors_only ||
                    shape == Pattern::flush_pairs_tractors) &&
                   enough_pairs && tractors_covered;
        // Surplus pairs may stand in for singles: two singles and a pair are answered by two loose
        // pairs, as 2 >= 1.
        case Pattern::flush_singles_pairs:
            return shape != Pattern::flush_singles_only && enough_pairs;
        default:
            return false;
    }
}

// Only the strongest kind of part in the lead's pattern counts. For `flush_singles_pairs`, a play
// with a pair worth 5 and a single worth 12 is worth 5.
int Lead::value_of(CardSpan play) const {
    if (!is_flush(pattern_) || pattern_ == Pattern::flush_singles_only) return highest(play, trump_);
    const Structure found(play, trump_);
    if (!has_tractors(pattern_)) return highest(found.pairs(), trump_);
    int value = 0;
    for (std::size_t i = 0; i < found.tractor_count(); ++i)
        value = std::max(value, highest(found.tractor(i), trump_));
    return value;
}

bool is_exact_pattern_match(Pattern lead_pattern, CardSpan lead_cards, CardSpan response_cards,
                            const Trump& trump) {
    return response_cards.size() == lead_cards.size() &&
           Lead(lead_pattern, lead_cards, trump).is_answered_by(response_cards);
}

std::string_view text(FlushLead status) {
    constexpr std::array<std::string_view, 4> texts{"success", "fail_single", "fail_pair", "fail_tractor"};
    return texts[static_cast<std::size_t>(status)];
}

FlushVerdict is_valid_flush_lead(Pattern flush_pattern, CardSpan lead_cards, int player_id,
                                 std::span<const Cards> hands, const Trump& trump) {
    // Just the first four hands are read, and a hand is left out only if its seat equals
    // `player_id`.
    if (lead_cards.empty() || hands.size() < 4) throw std::out_of_range("a lead and four hands are needed");
    const auto [pairs, tractors] = get_pairs_tractors(lead_cards, trump);

    const Suit lead_suit = trump.suit_of(lead_cards[0]);
    std::vector<Cards> others;
    for (std::size_t seat = 0; seat < 4; ++seat) {
        if (static_cast<int>(seat) == player_id) continue;
        Cards held = keep(hands[seat], [&](Card card) { return trump.suit_of(card) == lead_suit; });
        if (!held.empty()) others.push_back(std::move(held));
    }
    write(Level::debug, "Other players' cards of the same suit: ", others);

    // A part is beaten only by a strictly higher value; an equal one leaves it standing. The parts
    // are tested as singles, pairs, then tractors, and the first that fails decides the verdict.
    const auto beaten = [&](int threshold, auto best_of) {
        return std::ranges::any_of(others, [&](const Cards& held) { return best_of(held) > threshold; });
    };

    if (has_singles(flush_pattern)) {
        // `pairs` also holds the pairs inside tractors, and `without` drops each copy of them, so
        // only true singles remain.
        const Card weakest = lowest(without(lead_cards, pairs), trump);
        if (beaten(trump.value(weakest), [&](const Cards& held) { return highest(held, trump); }))
            return {{weakest}, FlushLead::fail_single};
    }
    if (has_pairs(flush_pattern)) {
        // Each pair is one card in both lists, so removing a tractor's cards once leaves just the
        // loose pairs.
        Cards loose = pairs;
        for (const Cards& tractor : tractors) remove_once(loose, tractor);
        const Card weakest = lowest(loose, trump);
        if (beaten(trump.value(weakest),
                   [&](const Cards& held) { return highest(get_pairs(held, trump), trump); }))
            return {{weakest, weakest}, FlushLead::fail_pair};
    }
    if (has_tractors(flush_pattern)) {
        if (tractors.empty()) throw std::invalid_argument("the lead has no such part");
        // The shortest, and among these the one with the lowest head.
        const Cards& weakest = *std::ranges::min_element(tractors, {}, [&](const Cards& tractor) {
            // Length is compared before the head: with heads 12, 9 and 7 and lengths 3, 2 and 2,
            // the one headed by 7 is chosen. The head comes first in a tractor because pairs run
            // from strong to weak.
            return std::pair(tractor.size(), trump.value(tractor[0]));
        });
        const auto best_head = [&](const Cards& held) {
            int value = 0;
            for (const Cards& tractor : get_pairs_tractors(held, trump).tractors)
                value = std::max(value, trump.value(tractor[0]));
            return value;
        };
        // A tractor lists one card for each pair, so joining it to itself gives the four or six
        // cards to be played.
        if (beaten(trump.value(weakest[0]), best_head))
            return {joined(weakest, weakest), FlushLead::fail_tractor};
    }
    return {{lead_cards.begin(), lead_cards.end()}, FlushLead::success};
}

}  // namespace rulecraft
