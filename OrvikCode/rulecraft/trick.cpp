#include "OrvikCode/rulecraft/trick.h"

#include <stdexcept>

namespace rulecraft {
namespace {

const Played& lead_of(const Trick& trick) {
    if (trick.empty()) throw std::out_of_range("the trick has no lead");
    return trick.front();
}

}  // namespace

Standing::Standing(const Trick& trick, const Trump& trump)
    : lead_(lead_of(trick).cards, trump),
      winner_(trick.front().player),
      value_(lead_.value_of(trick.front().cards)) {
    for (const Played& played : std::span(trick).subspan(1)) {
        if (!is_beaten_by(played.cards)) continue;
        winner_ = played.player;
        value_ = lead_.value_of(played.cards);
    }
}

int get_winner(const Trick& trick, const Trump& trump) { return Standing(trick, trump).winner(); }

int calculate_score(const Trick& trick) {
    int points = 0;
    for (const Played& played : trick) points += point_value(played.cards);
    return points;
}

int calculate_total_score(int table_score, int bottom_score, int last_trick_length) {
    return table_score + bottom_score * (1 << last_trick_length);
}

}  // namespace rulecraft
