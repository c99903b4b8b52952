/*
 * Lets Python deal a deck, play one round with its own bots, or run whole native games. For a
 * round, each bot is wrapped in a PythonPlayer, through which the native simulation reads and sets
 * the bot's hand and asks it for a play. The bot's attributes remain the one place where the hand
 * is kept.
 */
#include "OrvikCode/rulecraft/face.h"
#include "OrvikCode/rulecraft/selfplay.h"

namespace rulecraft::face {
namespace {

using Object = py::object;

py::tuple deal(const Object& deck) {
    // The shuffle works in place, so the caller's deck is reordered.
    kit::from("random", "shuffle")(deck);
    py::list hands;
    // Slices start at 0, 25, 50 and 75; whatever lies past card 100 is the bottom, 8 cards for a
    // deck of 108.
    for (int start = 0; start < 100; start += 25) hands.append(deck[py::slice(start, start + 25, 1)]);
    return py::make_tuple(hands, deck[py::slice(py::int_(100), py::none(), py::none())]);
}

// A seat that is a Python object.
class PythonPlayer : public Player {
  public:
    explicit PythonPlayer(Object bot) : bot_(std::move(bot)) {}
    Cards hand() const override { return kit::to_cards(bot_.attr("hand")); }
    void set_hand(Cards hand) override { bot_.attr("hand") = kit::to_python(CardSpan(hand)); }
    Cards play(const Trick& trick) override {
        py::list plays;
        for (const Played& played : trick)
            plays.append(py::make_tuple(played.player, kit::to_python(CardSpan(played.cards))));
        return kit::to_cards(bot_.attr("play")(plays));
    }

  private:
    Object bot_;
};

int round(const Object& bots, const Object& trump_suit, const Object& trump_rank, int starting_player,
          const Object& bottom_cards, int bottom_owner) {
    kit::log_rules();
    std::vector<PythonPlayer> seats;
    for (const py::handle bot : bots) seats.emplace_back(py::reinterpret_borrow<Object>(bot));
    std::vector<Player*> players;
    // Pointers are taken once `seats` is full, because a growing vector moves its elements.
    for (PythonPlayer& seat : seats) players.push_back(&seat);
    const auto is_seat = [](int number) { return number >= 0 && number < 4; };
    if (players.size() < 4 || !is_seat(starting_player) || !is_seat(bottom_owner))
        throw py::index_error("a round has the seats 0 to 3");
    return simulate_round(players, trump_from(trump_suit, trump_rank), starting_player,
                          kit::to_cards(bottom_cards), bottom_owner);
}

}  // namespace

void add_selfplay(py::module_ module) {
    module.def("deal_cards", deal, "deck"_a);
    module.def("simulate_round", round, "bots"_a, "trump_suit"_a, "trump_rank"_a, "starting_player"_a,
               "bottom_cards"_a, "bottom_owner"_a);
    module.def(
        "play_game", [](int rounds) { released([&] { play_game(rounds, random_below); }); }, "rounds"_a = 1);
}

}  // namespace rulecraft::face
