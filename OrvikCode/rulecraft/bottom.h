// The eight bottom cards: taken up by the host, and laid back by a computer player.
#pragma once

#include <optional>

#include "OrvikCode/rulecraft/structure.h"

namespace rulecraft {

// The hand with the bottom, in display order.
Cards pickup_bottom(CardSpan hand, CardSpan bottom, const Trump& trump);

struct Discard {
    Cards hand;    // what is kept, in display order
    Cards bottom;  // what is laid back
};
// `hand` as pickup_bottom gives it. `alone_with` is the called suit when the host holds both called cards and
// so plays alone against three.
Discard discard_bottom(CardSpan hand, const Trump& trump, std::optional<Suit> alone_with = std::nullopt);

}  // namespace rulecraft
