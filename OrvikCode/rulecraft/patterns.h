// The shape of a play, and which plays answer a lead exactly.
#pragma once

#include "OrvikCode/rulecraft/structure.h"

namespace rulecraft {

enum class Pattern : std::uint8_t {
    invalid,
    single,
    junk,
    pairs,
    tractor,
    flush_singles_only,
    flush_singles_pairs,
    flush_singles_tractors,
    flush_singles_pairs_tractors,
    flush_pairs_only,
    flush_tractors_only,
    flush_pairs_tractors,
};

// A flush: several parts of one suit played at once.
constexpr bool is_flush(Pattern pattern) { return pattern >= Pattern::flush_singles_only; }
bool has_singles(Pattern flush);
bool has_pairs(Pattern flush);
bool has_tractors(Pattern flush);

// "flush_singles_pairs" and the like; an unknown text is `invalid`.
std::string_view text(Pattern pattern);
Pattern pattern_from(std::string_view text);

Pattern detect_pattern(CardSpan cards, const Trump& trump);

// Any shape but "invalid" and "junk" may be led.
bool is_valid_lead(CardSpan cards, const Trump& trump);

// A lead, looked at once and then compared with many follows.
class Lead {
  public:
    Lead(CardSpan cards, const Trump& trump);
    Lead(Pattern pattern, CardSpan cards, const Trump& trump);

    Pattern pattern() const { return pattern_; }
    Suit suit() const { return suit_; }
    std::size_t size() const { return size_; }

    // Same size, wholly in the led suit or in trumps, with a structure that covers the lead's.
    bool is_answered_by(CardSpan response) const;
    // What a play of this shape is worth: its highest tractor, pair or card, as the lead's shape asks.
    int value_of(CardSpan play) const;

  private:
    Pattern pattern_;
    Suit suit_;
    std::size_t size_;
    Structure structure_;
    Trump trump_;
};

bool is_exact_pattern_match(Pattern lead_pattern, CardSpan lead_cards, CardSpan response_cards,
                            const Trump& trump);

// What becomes of a flush lead when the other hands are looked at.
enum class FlushLead : std::uint8_t { success, fail_single, fail_pair, fail_tractor };
std::string_view text(FlushLead status);  // "success", "fail_single", ...

struct FlushVerdict {
    Cards cards;  // the lead itself, or the weakest part that the leader is held to
    FlushLead status;
};
// `hands` by seat number; the leader's own is not looked at.
FlushVerdict is_valid_flush_lead(Pattern flush_pattern, CardSpan lead_cards, int player_id,
                                 std::span<const Cards> hands, const Trump& trump);

}  // namespace rulecraft
