/*
 * Translates between Python objects and the rule types, so that the rules themselves never touch
 * Python. A Reader turns lists, seats and contexts into C++ values and turns cards back
 * afterwards. It remembers objects that are no cards of the deck and gives them spare codes, which
 * only that Reader can resolve; one call must therefore use one Reader for both directions. The
 * free functions cover trick entries, trump, points, argument checks, the logger and random
 * numbers.
 */
#include "OrvikCode/rulecraft/face.h"

namespace rulecraft::face {
namespace {

// A missing attribute and one that is None both leave the default in place.
template <class T>
void read(py::handle object, const char* name, T& value) {
    const py::object found = py::getattr(object, name, py::none());
    if (!found.is_none()) value = found.cast<T>();
}

// Takes the truth of any object. Unlike the template above, an attribute that is present but None
// becomes false instead of keeping the default.
void read(py::handle object, const char* name, bool& value) {
    value = py::bool_(py::getattr(object, name, py::bool_(value)));
}

std::vector<int> numbers(py::handle list) {
    std::vector<int> values;
    for (const py::handle value : list) values.push_back(value.cast<int>());
    return values;
}

}  // namespace

Card Reader::card(py::handle pair) {
    if (const auto known = kit::find_card(pair)) return *known;
    // Strangers are matched by Python equality, so two equal objects share a code and can count as
    // copies of one card. The first gets the code Card::kinds, the next one more, until the codes
    // run out and UnknownCard is thrown.
    std::size_t i = 0;
    while (i < strangers_.size() && !strangers_[i].equal(pair)) ++i;
    if (i == strangers_.size()) strangers_.push_back(py::reinterpret_borrow<py::object>(pair));
    const int code = Card::kinds + static_cast<int>(i);
    if (code >= Card::codes) throw UnknownCard("not a card of the deck");
    return Card::from_code(code);
}

Cards Reader::cards(py::handle list) {
    Cards cards;
    for (const py::handle pair : list) cards.push_back(card(pair));
    return cards;
}

std::vector<Cards> Reader::lists(py::handle list) {
    std::vector<Cards> lists;
    for (const py::handle part : list) lists.push_back(cards(part));
    return lists;
}

Trick Reader::trick(py::handle trick) {
    Trick read;
    for (const py::handle entry : trick) {
        const auto [player, play] = entry_of(entry);
        read.push_back({player.cast<int>(), cards(play)});
    }
    return read;
}

py::object Reader::python(Card card) const {
    if (card.code() < Card::kinds) return kit::to_python(card);
    // Hands back the very object that was read. A code from another Reader would give a different
    // object or throw.
    return strangers_.at(static_cast<std::size_t>(card.code() - Card::kinds));
}

py::list Reader::python(CardSpan cards) const {
    py::list list;
    for (const Card card : cards) list.append(python(card));
    return list;
}

py::list Reader::python(const std::vector<Cards>& lists) const {
    py::list list;
    for (const Cards& cards : lists) list.append(python(CardSpan(cards)));
    return list;
}

// The result is a snapshot: later changes to the Python hand or void map do not reach it, and
// nothing is written back.
Seat Reader::seat(py::handle bot) {
    Seat seat;
    seat.trump = trump_of(bot);
    read(bot, "player_id", seat.player_id);
    read(bot, "in_attack_team", seat.in_attack_team);
    read(bot, "total_attack_score", seat.total_attack_score);
    seat.partner_id = numbers(py::getattr(bot, "partner_id", py::list()));
    seat.hand = cards(py::getattr(bot, "hand", py::list()));
    const py::object voids = py::getattr(bot, "suit_empty_players", py::dict());
    // Keys that are not text are looked up as empty text.
    for (const auto& [suit, players] : voids.cast<py::dict>())
        seat.suit_empty_players[suit_from(text_or_empty(suit))] = numbers(players);
    return seat;
}

FollowContext Reader::context(py::handle from) {
    FollowContext context;
    context.trick = trick(py::getattr(from, "trick", py::list()));
    context.lead_cards = cards(py::getattr(from, "lead_cards", py::list()));
    context.current_winner_cards = cards(py::getattr(from, "current_winner_cards", py::list()));
    context.lead_pattern = pattern_from(text_or_empty(py::getattr(from, "lead_pattern", py::none())));
    context.lead_suit = suit_from(text_or_empty(py::getattr(from, "lead_suit", py::none())));
    context.matched_suit = holding_from(text_or_empty(py::getattr(from, "matched_suit", py::none())));
    // Only the truth is kept, so a count of 3 cards arrives as 1.
    context.matched_pattern = py::bool_(py::getattr(from, "matched_pattern", py::none()));
    read(from, "lead_player", context.lead_player);
    read(from, "required_count", context.required_count);
    read(from, "current_winner", context.current_winner);
    read(from, "current_trick_score", context.current_trick_score);
    read(from, "is_last_player", context.is_last_player);
    read(from, "partner_is_strong", context.partner_is_strong);
    read(from, "partner_is_lead", context.partner_is_lead);
    read(from, "has_strong_lead", context.has_strong_lead);
    read(from, "must_beat", context.must_beat);
    return context;
}

std::pair<py::object, py::object> entry_of(py::handle trick_entry) {
    // Converting to a tuple lets a list of two serve as an entry too.
    const py::tuple entry(py::reinterpret_borrow<py::object>(trick_entry));
    if (entry.size() != 2) throw py::value_error("a trick entry is a pair (player id, play)");
    return {entry[0], entry[1]};
}

py::object matched_suit(Holding holding) {
    if (holding == Holding::none) return py::none();
    return str(text(holding));
}

py::object matched_pattern(Holding holding, int pattern) {
    // The value changes its type with the holding: a short hand reports its number of cards, the
    // others report yes or no.
    if (holding == Holding::shorter) return py::int_(pattern);
    return py::bool_(pattern != 0);
}

std::string text_or_empty(py::handle text) {
    return py::isinstance<py::str>(text) ? text.cast<std::string>() : std::string();
}

Trump trump_from(py::handle suit, py::handle rank) {
    return Trump(suit_from(text_or_empty(suit)), rank_from(text_or_empty(rank)));
}

Trump trump_of(py::handle bot) {
    return trump_from(py::getattr(bot, "trump_suit", py::none()), py::getattr(bot, "trump_rank", py::none()));
}

int points_of(py::handle card) {
    const py::object rank = card[py::int_(0)];
    // The suit is a filler, so points depend on the rank alone. Only the first element of the card
    // is read.
    return point_value(Card(rank_from(text_or_empty(rank)), Suit::spades));
}

int points_of_all(py::handle cards) {
    int points = 0;
    for (const py::handle card : cards) points += points_of(card);
    return points;
}

void require_list(py::handle value, const char* argument) {
    // Subclasses of list pass, but tuples and other sequences do not.
    if (PyList_Check(value.ptr())) return;
    throw py::type_error(std::string(argument) + " must be a list, not " + Py_TYPE(value.ptr())->tp_name);
}

py::object logger() { return kit::from("logging", "getLogger")("tessaly"); }

int random_below(int limit) {
    // Callers may be inside a calculation that has released the interpreter lock, so it is taken
    // here; taking it twice is harmless. Python's shared generator is used, so seeding it governs
    // these numbers. A limit of 4 gives 0 to 3, and a limit of 0 raises ValueError.
    py::gil_scoped_acquire locked;
    return kit::from("random", "randrange")(limit).cast<int>();
}

}  // namespace rulecraft::face
