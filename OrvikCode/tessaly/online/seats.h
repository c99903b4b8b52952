// Seats as the server numbers them, and players as this table does: 0 is the local one, the others follow in
// order.
#pragma once

#include <array>
#include <vector>

#include "OrvikCode/rulecraft/trick.h"
#include "OrvikCode/tessaly/state/table_seats.h"

namespace tessaly {

// Nothing when there is no such seat, or the user has none.
std::optional<int> player_at(const SeatNo& seat_no, std::optional<int> my_seat);

template <class T>
std::array<T, 4> by_player(const std::array<T, 4>& by_seat, int my_seat) {
    std::array<T, 4> sorted;
    for (std::size_t player = 0; player < sorted.size(); ++player)
        sorted[player] = by_seat[(player + static_cast<std::size_t>(my_seat)) % by_seat.size()];
    return sorted;
}

bool is_taken(const SeatedUser& seat);

// What a seat of the table shows.
struct Face {
    int player = 0;
    std::string nickname, avatar;
    int title_level = 1;

    bool operator==(const Face&) const = default;
};
// Named by the server's number, so that everybody at the table calls it the same.
Face empty_seat(int player, int my_seat);
Face face_of(int player, const SeatedUser& user, int my_seat);

// The seats whose users are others than before. The user's own seat is none of them.
std::vector<Face> changed_faces(const TableSeats& before, const TableSeats& now, int my_seat);

// Who plays next, after what has been played in this trick; nothing when it can't be told.
std::optional<int> next_player(const rulecraft::Trick& trick, const rulecraft::Trump& trump);

}  // namespace tessaly
