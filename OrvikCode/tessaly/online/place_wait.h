#pragma once

namespace tessaly {

// The user may join once the round in progress there is over. A game begun at home now would be cut short, so
// there is none for a while: until the place is ready, the user signs out or sits down elsewhere, but not for
// long, as the server says nothing when it comes to nothing. UI thread only.
void wait_for_place();
void end_wait_for_place();

}  // namespace tessaly
