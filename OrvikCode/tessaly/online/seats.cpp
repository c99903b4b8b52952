/*
 * Turns the server's seat numbers into player numbers by rotating them around the local user's
 * seat. Faces start from the empty seat's defaults, and a seated user's details replace those that
 * are present. changed_faces() combines both to list what has to be redrawn, while next_player()
 * works on player numbers alone.
 */
#include "OrvikCode/tessaly/online/seats.h"

#include <charconv>

namespace tessaly {
namespace {

// Text counts only if all of it is a number: "3" gives 3, while "3a" and empty text give nothing.
std::optional<int> number(const SeatNo& seat_no) {
    if (const int* seat = std::get_if<int>(&seat_no)) return *seat;
    const auto* text = std::get_if<std::string>(&seat_no);
    int seat = 0;
    if (!text || text->empty()) return {};
    const char* end = text->data() + text->size();
    const auto [rest, error] = std::from_chars(text->data(), end, seat);
    return error == std::errc() && rest == end ? std::optional(seat) : std::nullopt;
}

}  // namespace

bool is_taken(const SeatedUser& seat) { return !std::holds_alternative<std::monostate>(seat.user_id); }

std::optional<int> player_at(const SeatNo& seat_no, std::optional<int> my_seat) {
    const std::optional<int> seat = number(seat_no);
    if (!seat || *seat < 0 || *seat > 3 || !my_seat) return {};
    // Adding 4 lifts a negative remainder: seat 1 seen from seat 3 gives -2, then 2. The last
    // remainder turns 4 back into 0 for the user's own seat.
    return ((*seat - *my_seat) % 4 + 4) % 4;
}

Face empty_seat(int player, int my_seat) {
    return {player, "Player_" + std::to_string((player + my_seat) % 4),
            avatar_files_default[static_cast<std::size_t>(player)]};
}

Face face_of(int player, const SeatedUser& user, int my_seat) {
    Face face = empty_seat(player, my_seat);
    if (!is_taken(user)) return face;
    face.nickname = user.nickname.value_or(face.nickname);
    face.avatar = user.avatar.value_or(face.avatar);
    face.title_level = user.title_level.value_or(face.title_level);
    return face;
}

std::vector<Face> changed_faces(const TableSeats& before, const TableSeats& now, int my_seat) {
    std::vector<Face> faces;
    for (const auto& [seat, user] : now) {
        const std::optional<int> player = player_at(seat, my_seat);
        if (!player || *player == 0) continue;
        const auto old = before.find(seat);
        // An empty seat never counts as the same, so it is listed even if it was empty before.
        const bool is_same = is_taken(user) && old != before.end() && old->second.user_id == user.user_id;
        if (!is_same) faces.push_back(face_of(*player, user, my_seat));
    }
    return faces;
}

std::optional<int> next_player(const rulecraft::Trick& trick, const rulecraft::Trump& trump) {
    if (trick.empty()) return {};
    const int after_last = (trick.back().player + 1) % 4;
    // Once the turn has come round to the first player, the winner of four plays leads next; with
    // fewer plays the record has a gap and nobody can be named.
    if (after_last != trick.front().player) return after_last;
    return trick.size() == 4 ? std::optional(get_winner(trick, trump)) : std::nullopt;
}

}  // namespace tessaly
