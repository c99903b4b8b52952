/*
 * Presents the table to Python: a GameScreen class derived from Kivy's FloatLayout, and a few
 * functions and tables on the module. add_table() is the entry; it has make_class() collect the
 * shared state, the display methods and the button handlers, and keeps the finished class in
 * GameScreen::python_class. The state lives in static C++ members, which state() registers under
 * their own names. The wrappers convert arguments, fill in defaults and choose between C++
 * functions that share one Python name.
 */
#include "OrvikCode/tessaly/table/game_screen.h"

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/table/calling.h"
#include "OrvikCode/tessaly/table/card_widgets.h"
#include "OrvikCode/tessaly/table/hand_order.h"
#include "OrvikCode/tessaly/table/round_record.h"
#include "kit/attributes.h"
#include "kit/card_casters.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/worker.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

// Gives None while no app is set, so callers that may run then have to test for it. The cast gives
// both branches of the conditional a common type.
py::object GameScreen::root() { return game_app.is_none() ? py::object(py::none()) : game_app.attr("root"); }

namespace {

using S = GameScreen;

kit::Attributes state() {
    kit::Attributes show;
// The macro uses the variable's name twice: SHOW(scale) becomes add("scale", S::scale). Renaming a
// member in C++ therefore renames it for Python too.
#define SHOW(variable) add(#variable, S::variable)
    show.SHOW(font_size)
        .SHOW(card_width)
        .SHOW(card_height)
        .SHOW(overlap_step_width)
        .SHOW(overlap_step_height);
    show.SHOW(scale).SHOW(scale_x).SHOW(scale_y);
    show.SHOW(is_showing_bottom).SHOW(human_player).SHOW(host_player).SHOW(host_partner).SHOW(current_player);
    show.SHOW(trick_in_progress)
        .SHOW(deal_wait_time)
        .SHOW(game_app)
        .SHOW(game_state)
        .SHOW(total_attack_score);
    show.SHOW(is_called)
        .SHOW(called_suit)
        .SHOW(is_baguo)
        .SHOW(bottom_cards)
        .SHOW(trump_suit)
        .SHOW(other_trumps)
        .SHOW(trump_rank);
    show.SHOW(assign_bottom_msg).SHOW(flush_msg).SHOW(num_card_selected);
#undef SHOW
    return show;
}

// The seats as Python has them: computer players give their hands and get them back.
py::object anti_calling(const py::list& bots, int host_player, int round) {
    // These seats live on the stack, and the array below points to them. That is enough, as
    // anti_calling() runs to its end before this function returns.
    std::array<rulecraft::Seat, 4> computers;
    // Index 0 is the human player, and the other pointers are filled in by the loop. The index is
    // also the player's id, by which anti_calling() finds a seat.
    Seats seats{S::human_player.get()};
    for (std::size_t i = 1; i < seats.size(); ++i) {
        computers[i].player_id = static_cast<int>(i);
        // A converted copy: changes to this hand do not reach the Python object until they are
        // written back below.
        computers[i].hand = kit::to_cards(bots[i].attr("hand"));
        seats[i] = &computers[i];
    }
    const bool goes_on = S::anti_calling(seats, host_player, round);
    // Done before looking at the result, so that hands changed by an exchange get back to Python
    // even when the round was stopped later on.
    for (std::size_t i = 1; i < seats.size(); ++i) bots[i].attr("hand") = kit::to_python(computers[i].hand);
    // None tells the caller that the round does not go on or that nobody has called trump;
    // otherwise it gets the computer players and the current bottom.
    return goes_on ? py::object(py::make_tuple(bots, S::bottom_cards)) : py::none();
}

void update_trick_display(const Trick& trick, int player_id, std::optional<Card> called_card,
                          std::optional<int> card_status) {
    // With a called card the trick is ignored. A missing status becomes -1, for which
    // show_calling_card() shows no card and empties the seat's box.
    if (called_card) S::show_calling_card(player_id, *called_card, card_status.value_or(-1));
    else S::update_trick_display(trick, player_id);
}

void update_player_score(std::optional<std::array<int, 4>> scores, bool clear_score) {
    // Scores may be left out only together with clear_score=True; otherwise value() throws on the
    // missing list.
    if (clear_score) S::clear_player_score();
    else S::update_player_score(scores.value());
}

void add_display(kit::KivyClass& screen) {
    // The defaults are worked out here, once, while the class is built: the duration of
    // animate_pickup_bottom is 2 * DEAL_WAIT_TIME as it stands at that moment.
    screen.static_method("update_ui", &S::update_ui)
        .static_method("update_player_local_display", &S::update_player_local_display, "player_id"_a = 0,
                       "nickname"_a = py::none(), "avatar_file"_a = py::none(), "title_level"_a = py::none())
        .static_method("update_bottom_display", &S::update_bottom_display, "show_bottom"_a = 0)
        .static_method("update_hand_display", &S::update_hand_display)
        .static_method("clear_host_label", &S::clear_host_label, "is_multi"_a = false)
        .static_method("update_host_label", &S::update_host_label)
        .static_method("update_player_score", &update_player_score, "scores"_a = py::none(),
                       "clear_score"_a = false)
        .static_method("clear_trick_display", &S::clear_trick_display)
        .static_method("update_trick_display", &update_trick_display, "trick"_a, "player_id"_a,
                       "called_card"_a = py::none(), "card_status"_a = py::none())
        .static_method(
            "replay_tricks",
            [](const std::vector<Trick>& tricks, const std::optional<Trick>& now) {
                S::replay_tricks(tricks, now);
            },
            "trick_history"_a, "trick_in_progress"_a = py::none())
        .static_method("update_score_display", &S::update_score_display, "score"_a = py::none())
        .static_method("update_trump_display", &S::update_trump_display, "show_called"_a, "show_trump"_a)
        .static_method("animate_complete", &S::animate_complete, "widget"_a = py::none())
        .static_method("animate_pickup_bottom", &S::animate_pickup_bottom, "player_id"_a,
                       "duration"_a = 2 * DEAL_WAIT_TIME, "t_mode"_a = "in_back")
        .static_method("animate_assign_bottom", &S::animate_assign_bottom, "player_id"_a)
        .static_method(
            "screen_switch",
            [](py::object single_to_multiple) { S::screen_switch(py::bool_(single_to_multiple)); },
            "single_to_multiple"_a = true);
}

// Handlers of buttons get the widget or the table first and need neither. Their errors end nothing.
void add_actions(kit::KivyClass& screen) {
    // The handlers run under kit::guarded. anti_calling and check_baguo do not: they return a
    // result to Python code, which has to learn of an error.
    screen
        .method(
            "toggle_card_selection",
            [](const py::object&, const py::object& widget) {
                kit::guarded("toggle_card_selection", [&] { S::toggle_card_selection(widget); });
            },
            "widget"_a)
        .method(
            "calling_trump",
            [](const py::object&, int suit_ind) {
                kit::guarded("calling_trump", [=] { S::calling_trump(suit_ind); });
            },
            "suit_ind"_a)
        .method(
            "calling_trump_multi",
            [](const py::object&, int suit_ind) {
                kit::guarded("calling_trump_multi", [=] { S::calling_trump_multi(suit_ind); });
            },
            "suit_ind"_a)
        .method(
            "confirm_assign",
            [](const py::object&, const py::object&) { kit::guarded("confirm_assign", S::confirm_assign); },
            "instance"_a = py::none())
        .method(
            "confirm_play",
            [](const py::object&, const py::object&) { kit::guarded("confirm_play", S::confirm_play); },
            "instance"_a = py::none())
        .static_method("anti_calling", &anti_calling, "bots"_a, "host_player"_a, "round"_a = 1)
        .static_method(
            "check_baguo",
            [](const Cards& hand, Suit called_suit, Rank trump_rank) {
                return S::check_baguo(hand, called_suit, trump_rank);
            },
            "hand"_a, "called_suit"_a, "trump_rank"_a);
}

py::object make_class() {
    const py::object base = from("kivy.uix.floatlayout", "FloatLayout");
    kit::KivyClass screen("GameScreen", base, "OrvikCode.tessaly");
    // Declared as Kivy properties that start as None, so code can bind to them before there is a
    // widget to put in.
    for (const char* name :
         {"hand_layout", "play_button", "message_label", "score_label", "called_label", "trump_label"})
        screen.property(name, from("kivy.properties", "ObjectProperty")(py::none()));
    screen.property("translatable_widgets", py::list());
    add_display(screen);
    add_actions(screen);
    // The state belongs to the class and not to an instance, and Python lets a class intercept
    // access to its own attributes through its metaclass. That metaclass has to derive from the
    // one of the base, hence the type of base.
    return screen.make(state().metaclass(py::type::of(base)));
}

}  // namespace

void add_table(py::module_& module) {
    // C++ code and the module share this one class object.
    GameScreen::python_class = make_class();
    module.attr("GameScreen") = GameScreen::python_class;
    // Takes any Python object and goes by its truth value, so 0 and None count as false.
    module.def(
        "hideshow_assign_button",
        [](const py::object& to_hide) { hideshow_assign_button(py::bool_(to_hide)); }, "to_hide"_a = false);
    module.def("open_anticall_popup", &open_anticall_popup, "is_multi"_a = false);
    module.def("clear_game_state", &clear_game_state);
    module.def(
        "trump_rank_card_key", [](Card card) { return trump_rank_card_key(card, GameScreen::trump_suit); },
        "card"_a);
    module.def(
        "sort_trump_rank_in_hand",
        [](py::list hand, Rank trump_rank, Suit trump_suit) {
            // The sorting works on a converted copy of the list.
            Cards cards = kit::to_cards(hand);
            sort_trump_rank_in_hand(cards, trump_rank, trump_suit);
            // Assigns to hand[:], which changes the caller's own list in place. Code that holds a
            // reference to that list sees the new order as well as code that uses the return
            // value.
            hand[py::slice(py::none(), py::none(), py::none())] = kit::to_python(cards);
            return hand;
        },
        "hand"_a, "trump_rank"_a, "trump_suit"_a);

    py::dict index, icons;
    // The keys are Python's Suit objects, so Python can look up a suit directly.
    for (const Suit suit : rulecraft::suits) index[py::cast(suit)] = suit_digit(suit);
    for (const Suit suit : suit_and_jokers) icons[py::cast(suit)] = suit_icon(suit);
    // None is a key as well, so Python can ask for the icon while no suit is set and gets
    // "empty.png".
    icons[py::none()] = suit_icon(Suit::none);
    kit::Attributes().add("pace", kit::pace).show_on(module);
    module.attr("suit_index") = index;
    module.attr("suit_icons") = icons;
    // Python gets the order of the calling buttons from here; the suit_ind given to calling_trump
    // is an index into it, so 0 is spades and 5 the red joker.
    module.attr("suit_and_jokers") = suit_and_jokers;
}

}  // namespace tessaly
