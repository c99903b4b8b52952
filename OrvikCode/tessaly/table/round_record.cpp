/*
 * Treats the scattered variables of a round as one table: `each_variable` names each with its
 * starting value and its fate, and resetting, saving and restoring are passes over that table with
 * different functions. A variable added there is thus covered by all three. Checking a saved game
 * is separate and works on a `SavedRound` of its own, so it can be done before the round in
 * progress is touched.
 */
#include "OrvikCode/tessaly/table/round_record.h"

#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/saved_round.h"
#include "kit/card_casters.h"
#include "kit/record.h"
#include "kit/worker.h"

namespace tessaly {
namespace {

enum class Kept {
    nowhere,       // reset by a new game
    saved,         // ... and part of a saved game
    saved_always,  // part of a saved game, but left alone by a new one
};

// Every variable of the round: f(name, variable, value before any round, what becomes of it).
template <class F>
void each_variable(F f) {
    using enum Kept;
    // The names are the keys of the saved game. `SavedRound::fields` repeats those it checks, so a
    // name has to be changed in both places.
    f("is_called", GameScreen::is_called, false, saved);
    f("called_suit", called_suit, Suit::none, saved);
    f("host_player", GameScreen::host_player, std::optional<int>(), saved);
    f("is_anti_called", is_anti_called, false, saved);
    f("anti_called_trump", anti_called_trump, Suit::none, saved);
    f("bottom_cards", GameScreen::bottom_cards, Cards(), saved);
    // Trump rank and suit outlive a reset, but `restore_round` does overwrite them.
    f("trump_rank", GameScreen::trump_rank, rulecraft::lead_rank, saved_always);
    f("trump_suit", GameScreen::trump_suit, Suit::none, saved_always);
    f("saved_scores", saved_scores, std::array<int, 4>(), saved);
    f("saved_hands", saved_hands, std::optional<std::array<Cards, 4>>(), saved);
    f("saved_partners", saved_partners, std::array<std::vector<int>, 4>(), saved);
    f("saved_teams", saved_teams, std::array<std::vector<int>, 2>(), saved);
    f("saved_trick_winner", saved_trick_winner, std::optional<int>(), saved);
    f("trick_history", trick_history, std::vector<Trick>(), saved);
    f("is_partner_revealed", is_partner_revealed, false, saved);
    f("suit_empty_players", suit_empty_players, rulecraft::empty_void_map(), saved);

    // From here on nothing enters the record, and `restore_round` leaves these as they are; only
    // `reset_round` puts them back.
    f("is_game_over", is_game_over, false, nowhere);
    f("last_anti_called_player", last_anti_called_player, std::optional<int>(), nowhere);
    f("anti_called_trump_value", anti_called_trump_value, 0, nowhere);
    f("anti_player_able_list", anti_player_able_list, std::vector<AntiCaller>(), nowhere);
    f("total_attack_score", GameScreen::total_attack_score, 0, nowhere);
    f("current_player", GameScreen::current_player, std::optional<int>(), nowhere);
    f("trick_in_progress", GameScreen::trick_in_progress, Trick(), nowhere);
    f("other_trumps", GameScreen::other_trumps, std::vector<Suit>(), nowhere);
    f("flush_msg", GameScreen::flush_msg, std::string(), nowhere);
    f("assign_bottom_msg", GameScreen::assign_bottom_msg, std::string(), nowhere);
    f("deal_wait_time", GameScreen::deal_wait_time, DEAL_WAIT_TIME, nowhere);
}

}  // namespace

void reset_round() {
    // Comes first, so that workers and posts of the old round are outdated before the variables
    // change under them.
    next_round_number();
    each_variable([](const char*, auto& variable, auto before, Kept kept) {
        if (kept != Kept::saved_always) variable = std::move(before);
    });
    GameScreen::game_state = py::none();
    if (GameScreen::human_player) GameScreen::human_player->hand.clear();
    py::module_::import("gc").attr("collect")();  // what the last round has left; now nothing moves
}

void clear_game_state() {
    reset_round();
    // The new number has already outdated the round's own workers, and they stay so after the flag
    // is cleared. The flag is for threads that belong to no round and look at nothing else; they
    // have this one second to notice it.
    shutdown_flag.set();
    kit::pause(1);
    shutdown_flag.clear();
}

py::dict round_record() {
    py::dict record;
    each_variable([&record]<class T>(const char* name, const T& variable, const auto&, Kept kept) {
        // The lambda is compiled for the type of every variable, so a test at run time would still
        // need a conversion for `AntiCaller`. That list is marked `nowhere` and loses nothing by
        // being left out.
        if constexpr (!std::is_same_v<T, std::vector<AntiCaller>>) {
            if (kept != Kept::nowhere) record[name] = py::cast(variable);
        }
    });
    return record;
}

void restore_round(const py::dict& saved) {
    each_variable([&saved]<class T>(const char* name, T& variable, auto before, Kept kept) {
        if constexpr (!std::is_same_v<T, std::vector<AntiCaller>>) {
            if (kept == Kept::nowhere) return;
            // The starting value goes in before the entry is read, so a key that is missing from
            // the map does not leave the value of the last round behind.
            variable = std::move(before);
            if (saved.contains(name)) kit::read(saved[name], variable);
        }
    });
    if (!saved_trick_winner) saved_trick_winner = 0;  // somebody has to lead
}

bool is_playable_record(const py::dict& saved) {
    SavedRound round;
    kit::read_record(saved, round);
    return round.is_playable();
}

}  // namespace tessaly
