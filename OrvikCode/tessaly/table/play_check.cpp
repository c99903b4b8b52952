/*
 * Decides whether a selection may be played, and under which trump. An empty trick leads to the
 * rules for leading, where a flush lead is also compared with the four hands; otherwise the first
 * play of the trick sets the count, suit and pattern to be answered. The tests run in a fixed
 * order and the first that fails gives the reason. Nothing is kept between calls. With several
 * possible trumps the whole check runs once for each and the verdicts are merged.
 */
#include "OrvikCode/tessaly/table/play_check.h"

#include "OrvikCode/rulecraft/follow.h"
#include "OrvikCode/rulecraft/log.h"
#include "OrvikCode/tessaly/table/selection_tests.h"

namespace tessaly {

using rulecraft::Card;
using rulecraft::Holding;
using rulecraft::Level;
using rulecraft::Pattern;
using rulecraft::Trump;
using rulecraft::write;

namespace {

PlayVerdict check_lead(int player, CardSpan selected, std::span<const Cards> hands, const Trump& trump) {
    if (!is_valid_lead(selected, trump)) return {Refusal::mixed_suits};
    const Pattern pattern = detect_pattern(selected, trump);
    // An empty verdict accepts the lead. It is also the answer to a flush lead when fewer than
    // four hands are given, as there is nothing to compare with.
    if (!is_flush(pattern) || hands.size() < 4) return {};
    write(Level::debug, "Detected pattern: ", text(pattern));
    auto verdict = is_valid_flush_lead(pattern, selected, player, hands, trump);
    write(Level::debug, "Flush candidate: ", verdict.cards, ", Message: ", text(verdict.status));
    // Not a refusal even if the flush can be beaten: the status and cards in the verdict tell the
    // caller what the seat is held to.
    return {Refusal::none, std::move(verdict)};
}

// What the parts of a flush lead ask for, beside what every lead does.
Refusal check_flush_follow(CardSpan hand, CardSpan selected, CardSpan lead, const Trump& trump) {
    const Cards same_suit = get_cards_of_suit(hand, trump.suit_of(lead.front()), trump);
    // With no more cards of the suit than were led, all of them must go. If four cards are led and
    // the hand has three of the suit, those three must be selected and the fourth is free here. A
    // hand without the suit passes, as there is nothing to miss.
    if (same_suit.size() <= lead.size()) {
        return lead_suit_all_selected(same_suit, selected) ? Refusal::none : Refusal::breaks_suit;
    }
    // From here on the hand has more of the suit than is needed, so no selected card may be of
    // another one.
    if (!selection_all_lead_suit(selected, same_suit)) return Refusal::breaks_suit;

    const auto [lead_pairs, lead_tractors] = get_pairs_tractors(lead, trump);
    const auto [pairs, tractors] = get_pairs_tractors(same_suit, trump);
    if (!lead_tractors.empty() &&
        !tractor_response_selected(find_tractor_follow_response(lead_tractors, tractors), selected)) {
        return Refusal::breaks_pattern;
    }
    // If the hand has no more pairs than were led, each of them must be in the selection;
    // otherwise any pairs will do if there are enough. Against two led pairs, a hand with one must
    // play that one, while a hand with three may choose two.
    const bool has_pairs = pairs.size() <= lead_pairs.size()
                               ? response_pairs_selected(pairs, selected)
                               : get_pairs(selected, trump).size() >= lead_pairs.size();
    return has_pairs ? Refusal::none : Refusal::breaks_pattern;
}

// A tractor is led and the hand has enough of its suit, but no tractor to answer with: its pairs must go.
Refusal check_tractor_follow(CardSpan selected, std::size_t required, CardSpan candidate,
                             const Trump& trump) {
    const Cards possible_pairs = get_pairs(candidate, trump);
    write(Level::debug, "Possible pairs: ", possible_pairs, ", required count: ", static_cast<int>(required));
    // `possible_pairs` has one entry for each pair, hence the factor two. For a tractor of four
    // cards, two pairs suffice (2 * 2 >= 4) and the selection may hold nothing but paired cards.
    // With one pair (2 < 4) that pair must go and two single cards fill up.
    if (2 * possible_pairs.size() >= required) {
        return selection_within_possible_pairs(selected, possible_pairs) ? Refusal::none
                                                                         : Refusal::breaks_pattern;
    }
    Cards singles(selected.begin(), selected.end());
    if (!possible_pairs.empty()) {
        const Cards selected_pairs = get_pairs(selected, trump);
        if (selected_pairs.size() != possible_pairs.size()) return Refusal::breaks_pattern;
        // Takes out both copies of each selected pair, so that only the filling cards are left to
        // be compared with the candidates.
        std::erase_if(singles, [&](Card card) { return contains(selected_pairs, card); });
    }
    return singles_within_candidate(singles, candidate) ? Refusal::none : Refusal::breaks_suit;
}

Refusal check_follow(CardSpan hand, CardSpan selected, const rulecraft::Played& led, const Trump& trump) {
    const Cards& lead = led.cards;
    const Pattern pattern = detect_pattern(lead, trump);
    write(Level::debug, "Lead player: ", led.player, ", lead cards: ", lead,
          ", lead suit: ", text(trump.suit_of(lead.front())), ", lead pattern: ", text(pattern));
    // Has to come first: the later tests compare the hand with the size of the lead and take the
    // selection to be just as large.
    if (selected.size() != lead.size()) return Refusal::wrong_count;
    // Passing the flush test is not enough; the general tests below still apply to the same
    // selection.
    if (is_flush(pattern)) {
        const Refusal refusal = check_flush_follow(hand, selected, lead, trump);
        if (refusal != Refusal::none) return refusal;
    }

    const auto [holding, matched, candidate] = find_matching_pattern(hand, lead, trump);
    write(Level::debug, "matched_suit: ", text(holding), ", matched_pattern: ", matched,
          ", candidate: ", candidate);
    const auto within_candidate = [&, &allowed = candidate] {
        return selection_within_candidate(selected, allowed) ? Refusal::none : Refusal::breaks_suit;
    };
    switch (holding) {
        case Holding::none:
            return Refusal::none;
        case Holding::shorter: {
            // The forced cards stand at the end of `candidate`, and `matched` says how many they
            // are: with six candidates and `matched` 2, the last two must be selected. `matched`
            // may not exceed the number of candidates.
            const CardSpan must_play = CardSpan(candidate).last(static_cast<std::size_t>(matched));
            write(Level::debug, "Must played cards: ", must_play, ", selected: ", selected);
            if (!must_play_cards_selected(must_play, selected)) return Refusal::breaks_suit;
            // The cards to fill up with may be too few; then any others do.
            return candidate.size() < lead.size() ? Refusal::none : within_candidate();
        }
        case Holding::enough:
            break;
    }
    // A `matched` other than zero means that the hand can answer the pattern itself, so the
    // selection has to repeat it and not merely stay among the candidates.
    if (matched != 0) {
        if (!is_exact_pattern_match(pattern, lead, selected, trump)) return Refusal::breaks_pattern;
        return within_candidate();
    }
    if (pattern == Pattern::tractor) return check_tractor_follow(selected, lead.size(), candidate, trump);
    return within_candidate();
}

}  // namespace

PlayVerdict check_play(int player, CardSpan hand, CardSpan selected, const rulecraft::Trick& trick,
                       std::span<const Cards> hands, const Trump& trump) {
    write(Level::debug, "Selected cards: ", selected);
    if (selected.empty()) return {Refusal::nothing_selected};
    if (trick.empty()) return check_lead(player, selected, hands, trump);
    return {check_follow(hand, selected, trick.front(), trump)};
}

PlayVerdict check_play(int player, CardSpan hand, CardSpan selected, const rulecraft::Trick& trick,
                       std::span<const Cards> hands, std::span<const Trump> trumps) {
    // `trumps` may not be empty. If every trump refuses, this first verdict stays and gives the
    // message.
    PlayVerdict best = check_play(player, hand, selected, trick, hands, trumps.front());
    for (const Trump& trump : trumps.subspan(1)) {
        PlayVerdict verdict = check_play(player, hand, selected, trick, hands, trump);
        const bool is_held = verdict.flush && verdict.flush->status != rulecraft::FlushLead::success;
        // An allowed verdict replaces a refusal, and a beatable flush replaces whatever came
        // before. Refused, then unbeaten, then beatable ends as beatable; a later unbeaten one
        // does not undo that.
        if (verdict.refusal == Refusal::none && (best.refusal != Refusal::none || is_held))
            best = std::move(verdict);
    }
    return best;
}

}  // namespace tessaly
