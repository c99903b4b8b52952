// The game table: the state of the round in progress, what shows it, and what the local player does.
//
// Python has the class GameScreen, a Kivy layout; each table screen holds one as its `root` and fills it with
// widgets. The state and the operations below belong to the class: they act on the table on show.
#pragma once

#include <pybind11/pybind11.h>

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "OrvikCode/rulecraft/trick.h"
#include "OrvikCode/tessaly/state/round_state.h"
#include "OrvikCode/tessaly/table/human_player.h"
#include "kit/kept.h"

namespace tessaly {

namespace py = pybind11;
using rulecraft::Rank;

// What the bottom area shows.
enum ShowBottom { bottom_hidden = 0, bottom_face_down = 1, bottom_face_up = 2 };

// How a calling card is shown at a seat.
enum CardStatus { card_face_down = 0, card_face_up = 1, card_pair = 2 };

struct GameScreen {
    // Sizes in pixels; they follow the window.
    inline static double font_size = 0, card_width = 0, card_height = 0;
    inline static double overlap_step_width = 0, overlap_step_height = 0;
    inline static double scale = 1, scale_x = 1, scale_y = 1;

    // The round in progress. Players go by their numbers, 0 being the local one.
    inline static int is_showing_bottom = bottom_face_down;
    inline static std::shared_ptr<HumanPlayer>& human_player = *new std::shared_ptr<HumanPlayer>;
    inline static std::optional<int> host_player, host_partner, current_player;
    inline static Trick trick_in_progress;
    inline static double deal_wait_time = DEAL_WAIT_TIME;
    inline static py::object& game_app = kit::kept();    // the table screen on show; its `root` is the table
    inline static py::object& game_state = kit::kept();  // the map that Save stores, or none
    inline static int total_attack_score = 0;
    inline static bool is_called = false;
    inline static Suit called_suit = Suit::none;  // as the multiplayer table reports it; see round_state.h
    inline static bool is_baguo = false;          // the host plays alone against three
    inline static Cards bottom_cards;
    inline static Suit trump_suit = Suit::none;
    inline static std::vector<Suit> other_trumps;  // what may be trump as well, for want of news
    inline static Rank trump_rank = rulecraft::lead_rank;
    inline static rulecraft::Trump trump() { return rulecraft::Trump(trump_suit, trump_rank); }

    // Messages left for whoever waits for the local player.
    inline static std::string assign_bottom_msg, flush_msg;
    inline static int num_card_selected = 0;

    // The widgets of the table on show; none before the first table.
    static py::object root();

    // What shows the round. UI thread only, but for update_trick_display and replay_tricks.
    static void update_ui();
    static void update_player_local_display(int player_id = 0, std::optional<std::string> nickname = {},
                                            std::optional<std::string> avatar_file = {},
                                            std::optional<int> title_level = {});
    static void show_user();  // as the settings and the records have it
    static void update_bottom_display(int show_bottom = bottom_hidden);
    static void update_hand_display();
    // The same, and the selected cards are still selected, and raised.
    static void redraw_hand_keep_selection();
    static void clear_host_label(bool is_multi = false);
    static void update_host_label();
    static void update_player_score(const std::array<int, 4>& scores);
    static void update_partner_label();  // once it is known who plays with the host
    static void clear_player_score();    // of the attackers, once the partner is known
    static void clear_trick_display();
    static void update_score_display(const py::object& score = py::none());  // none: total_attack_score
    static void update_trump_display(bool show_called, bool show_trump);
    static void clear_bottom_display();

    // Any thread; one change of the table. What `player_id` has put into the trick, or a calling card at that
    // seat.
    static void update_trick_display(const Trick& trick, int player_id);
    static void show_calling_card(int player_id, Card called_card, int card_status);

    // On a worker: shows finished tricks play by play, a second each, then the one in progress again.
    // Answers whether the caller may go on.
    static bool replay_tricks(const std::vector<Trick>& tricks, const std::optional<Trick>& in_progress = {});

    // One card back flies between the deck and a seat.
    static void animate_pickup_bottom(int player_id, double duration = 2 * DEAL_WAIT_TIME,
                                      const std::string& t_mode = "in_back");
    static void animate_assign_bottom(int player_id);
    static void animate_complete(const py::object& widget);

    // To the multiplayer table or back; ends the round in progress.
    static void screen_switch(bool single_to_multiple = true);

    // What the local player does.
    static void toggle_card_selection(const py::object& card_widget);
    static void calling_trump(int suit_ind);
    static void calling_trump_multi(int suit_ind);
    static void confirm_assign();
    static void confirm_play();

    // On the round's worker: one round of counter-calls, with the exchanges of the bottom that follow.
    // The seats' hands, the trump suit and bottom_cards change. Answers whether the caller may go on.
    [[nodiscard]] static bool anti_calling(const Seats& bots, int host_player, int round = 1);

    // Whether the cards hold both called cards.
    static bool check_baguo(rulecraft::CardSpan hand, Suit called_suit, Rank trump_rank);

    // The class as Python knows it.
    inline static py::object& python_class = kit::kept();
};

// Shows Play, still disabled, in place of Assign; or Assign, ready for use, in place of Play. Any thread.
void hideshow_assign_button(bool to_hide = false);
// The same at once; one takes the other's place. UI thread only.
void show_play_button(bool is_lit);
void show_assign_button();

// Asks whether the local player passes over the counter-call. UI thread.
void open_anticall_popup(bool is_multi = false);

}  // namespace tessaly
