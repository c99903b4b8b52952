/*
 * Registers the card rules as functions of a Python module. A typical wrapper reads cards, suit
 * and rank into native values, calls the native rule and turns the answer back into Python
 * objects. Tractor groups and player ids are carried through as the caller's own objects instead.
 * add_rules is the entry point: it sets the constants first, then registers the functions, using
 * two local helpers for the signatures that end in the trump suit and rank.
 */
#include <pybind11/stl.h>

#include "OrvikCode/rulecraft/bottom.h"
#include "OrvikCode/rulecraft/calls.h"
#include "OrvikCode/rulecraft/face.h"

namespace rulecraft::face {
namespace {

using Object = py::object;
using Groups = std::vector<std::vector<Object>>;

// Gives a tuple for Python's ascending sort: trumps come first, then the side suits in the order
// of their suit numbers. Values are negated so that high cards lead their group: 9 and 5 become -9
// and -5, and -9 sorts first.
py::tuple sort_key(const Object& card, const Object& trump_suit, const Object& trump_rank) {
    const Card read = Reader().card(card);
    const Trump trump = trump_from(trump_suit, trump_rank);
    const int value = trump.value(read);
    if (trump.is_trump(read)) return py::make_tuple(0, -1, -value);
    // Taking 4 from the suit number shifts all suits alike, so it leaves their order as it is.
    return py::make_tuple(1, static_cast<int>(read.suit()) - 4, -value);
}

// Turns cards that are lists into tuples, which can serve as dict keys or set members if their
// items can. Other cards pass through as the same objects, and the outer container returned is
// still a list.
py::list freeze_cards(const Object& cards) {
    py::list frozen;
    for (const py::handle card : cards)
        frozen.append(PyList_Check(card.ptr()) ? Object(py::tuple(py::reinterpret_borrow<Object>(card)))
                                               : py::reinterpret_borrow<Object>(card));
    return frozen;
}

// Copies the grouping but keeps the items as Python objects, without reading them as cards.
// to_lists can therefore hand back the very objects that came in. Just the outer value must be a
// list; a group may be anything iterable.
Groups groups_from(const Object& lists, const char* argument) {
    require_list(lists, argument);
    Groups groups;
    for (const py::handle list : lists) {
        std::vector<Object>& group = groups.emplace_back();
        for (const py::handle item : list) group.push_back(py::reinterpret_borrow<Object>(item));
    }
    return groups;
}

// The lists are new on each call, so a caller may change them without touching the groups; the
// items in them are shared.
py::list to_lists(const Groups& groups) {
    py::list lists;
    for (const auto& group : groups) {
        py::list list;
        for (const Object& item : group) list.append(item);
        lists.append(list);
    }
    return lists;
}

py::list split_tractor_by_lengths(const Object& response_tractors, const Object& lengths) {
    const Groups groups = groups_from(response_tractors, "response_tractors");
    require_list(lengths, "lengths");
    std::vector<std::size_t> wanted;
    // A negative length cannot be cast to an unsigned size and raises here, before the search
    // starts.
    for (const py::handle length : lengths) wanted.push_back(length.cast<std::size_t>());
    py::list ways;
    Groups way;
    auto add = [&](const Groups& found) {
        // The way found is copied into fresh lists at once, since `way` is working storage that
        // the search goes on using.
        ways.append(to_lists(found));
        return false;
    };
    each_cut(groups, std::span<const std::size_t>(wanted), way, add);
    return ways;
}

py::tuple flush_lead(const std::string& flush_pattern, const Object& lead_cards, int player_id,
                     const Object& hands, const Object& trump_suit, const Object& trump_rank) {
    kit::log_rules();
    Reader reader;
    std::vector<Cards> others(4);
    // Seats are looked up by the numbers 0 to 3, so `hands` can be a list or a dict with integer
    // keys. The leader's own hand is not read and its place stays empty.
    for (int seat = 0; seat < 4; ++seat)
        if (seat != player_id) others[static_cast<std::size_t>(seat)] = reader.cards(hands[py::int_(seat)]);
    const FlushVerdict verdict = is_valid_flush_lead(pattern_from(flush_pattern), reader.cards(lead_cards),
                                                     player_id, others, trump_from(trump_suit, trump_rank));
    const bool stands = verdict.status == FlushLead::success;
    // A lead that stands is returned as the caller's own object; otherwise the verdict's cards
    // take its place. The second item tells the caller which case it is.
    return py::make_tuple(stands ? lead_cards : reader.python(CardSpan(verdict.cards)),
                          str(text(verdict.status)));
}

// Player ids may be anything here, so the places in the trick stand for them.
Object winner(const Object& trick, const Object& trump_suit, const Object& trump_rank) {
    Reader reader;
    Trick places;
    std::vector<Object> players;
    for (const py::handle entry : trick) {
        const auto [player, play] = entry_of(entry);
        places.push_back({static_cast<int>(players.size()), reader.cards(play)});
        players.push_back(player);
    }
    // The winning place is turned back into the player's object: with players "x" and "y", place 1
    // gives "y". `at` checks the range, so a place outside the trick raises IndexError.
    return players.at(static_cast<std::size_t>(get_winner(places, trump_from(trump_suit, trump_rank))));
}

// Adds up the points of each play in the trick, whoever made it. No trump is needed, and an empty
// trick scores 0.
int score_of(const Object& trick) {
    int score = 0;
    for (const py::handle entry : trick) score += points_of_all(entry_of(entry).second);
    return score;
}

py::tuple obligation(const Object& hand, const Object& lead_cards, const Object& trump_suit,
                     const Object& trump_rank) {
    Reader reader;
    const Cards held = reader.cards(hand);
    const Cards lead = reader.cards(lead_cards);
    const Trump trump = trump_from(trump_suit, trump_rank);
    // Hand, lead and trump are native copies by now, so the search itself touches no Python
    // object.
    const Obligation found = released([&] { return find_matching_pattern(held, lead, trump); });
    // The pattern is converted together with the suit because its meaning depends on it: under
    // `shorter` it is a number of cards, otherwise a yes or no.
    return py::make_tuple(matched_suit(found.matched_suit),
                          matched_pattern(found.matched_suit, found.matched_pattern),
                          reader.python(CardSpan(found.candidate)));
}

py::tuple discard(const Object& hand, const Object& trump_suit, const Object& trump_rank, bool is_baguo,
                  const Object& called_suit) {
    // The called suit is demanded before any card is read.
    if (is_baguo && called_suit.is_none())
        throw py::value_error("called_suit must be provided when is_baguo is True");
    Reader reader;
    // Without is_baguo a called suit that was passed is ignored, and the discard gets no such suit
    // at all.
    const auto alone_with = is_baguo ? std::optional(suit_from(text_or_empty(called_suit))) : std::nullopt;
    const Discard result = discard_bottom(reader.cards(hand), trump_from(trump_suit, trump_rank), alone_with);
    return py::make_tuple(reader.python(CardSpan(result.hand)), reader.python(CardSpan(result.bottom)));
}

py::str hand_strength(const Object& hand, const Object& trump_rank) {
    require_list(hand, "hand");
    // A rank that is not a string, None included, is refused with the name of its type.
    if (!py::isinstance<py::str>(trump_rank))
        throw py::type_error(std::string("trump_rank must be a str, not ") +
                             Py_TYPE(trump_rank.ptr())->tp_name);
    return str(text(evaluate_hand_strength(Reader().cards(hand), rank_from(text_or_empty(trump_rank)))));
}

py::tuple trump_choice(const Object& bots_hands) {
    require_list(bots_hands, "bots_hands");
    const std::vector<Cards> hands = Reader().lists(bots_hands);
    const auto call = choose_trump(hands);
    // With no call from any hand, the answer is seat 0 with a suit drawn at random.
    if (!call) return py::make_tuple(0, str(text(suits[static_cast<std::size_t>(random_below(4))])), "7");
    // The inner list check applies to the chosen owner's hand alone; the other hands just had to
    // be readable as cards.
    require_list(bots_hands[py::int_(call->owner)], "hand");
    return py::make_tuple(call->owner, str(text(call->suit)), "7");
}

// Works out the sides from the bots' hands and writes each result back as `partner_id`. All hands
// are read before the first write, so a hand that cannot be read leaves the bots unchanged. `bots`
// must allow both iteration and integer indexing, and the same object is returned.
py::tuple partners(const Object& bots, const Object& called_card) {
    Reader reader;
    std::vector<Cards> hands;
    for (const py::handle bot : bots) hands.push_back(reader.cards(bot.attr("hand")));
    const Sides sides = find_partners(hands, reader.card(called_card));
    for (std::size_t seat = 0; seat < hands.size(); ++seat)
        bots[py::int_(seat)].attr("partner_id") = py::cast(sides.partners[seat]);
    return py::make_tuple(bots, sides.defense, sides.attack);
}

// A value of 0 marks a suit that cannot be a counter-call; it raises KeyError with the name as
// given.
Suit counter_call(py::handle name) {
    const Suit call = suit_from(text_or_empty(name));
    if (anti_call_value(call) == 0) throw py::key_error(std::string(py::str(name)));
    return call;
}

py::tuple anti_call(const Object& anti_suits, const Object& hand, const Object& anti_called_trump,
                    const Object& is_user) {
    std::vector<Suit> calls;
    for (const py::handle call : anti_suits) calls.push_back(counter_call(call));
    const Suit in_force = suit_from(text_or_empty(anti_called_trump));
    // The call in force is checked just when there are calls to weigh against it. None means that
    // nothing has been called yet, and an empty `anti_suits` lets any text pass.
    if (!calls.empty() && !anti_called_trump.is_none() && anti_call_value(in_force) == 0)
        throw py::type_error("anti_called_trump is no counter-call");
    // Python's truth test applies, so `is_user` need not be a real bool. For a user the hand is
    // not read, and the check gets an empty one.
    const bool user = py::bool_(is_user);
    py::list answer;
    for (const Suit call : check_anti_call(calls, user ? Cards{} : Reader().cards(hand), in_force, user))
        answer.append(str(text(call)));
    // The first item is the short form of the second: whether any counter-call is left.
    return py::make_tuple(!answer.empty(), answer);
}

void add_constants(py::module_ module) {
    const auto texts = [](const auto&... values) {
        py::list list;
        (list.append(str(text(values))), ...);
        return list;
    };
    module.attr("logger") = logger();
    py::list ranks;
    // RANKS follows the numbering of the Rank enum, so reordering the enum reorders the Python
    // list too.
    for (int rank = 0; rank < rank_count; ++rank) ranks.append(str(text(static_cast<Rank>(rank))));
    module.attr("RANKS") = ranks;
    module.attr("SUITS") = texts(Suit::spades, Suit::hearts, Suit::clubs, Suit::diamonds);
    module.attr("JOKERS") = texts(Rank::black_joker, Rank::red_joker);
    module.attr("LEAD_RANK") = str(text(lead_rank));
    module.attr("POINT_CARDS") = texts(Rank::king, Rank::ten);
    // The table is filled from the same function that counter_call asks, so Python code and the
    // check agree on which calls count.
    py::dict values;
    for (const Suit call :
         {Suit::spades, Suit::hearts, Suit::clubs, Suit::diamonds, Suit::black_joker, Suit::red_joker})
        values[str(text(call))] = anti_call_value(call);
    module.attr("ANTI_CALL_SUIT_VALUE") = values;
}

}  // namespace

void add_rules(py::module_ module) {
    add_constants(module);
    // Most functions end in the two game parameters.
    const auto def = [&](const char* name, auto function, auto... arguments) {
        // A function's own arguments come first and the trump suit and rank last, and the lambda's
        // parameters must follow that order. Both are required here, so functions that default
        // them to None are registered directly.
        module.def(name, function, arguments..., "trump_suit"_a, "trump_rank"_a);
    };
    // ... and many turn one list of cards into another value.
    const auto def_cards = [&](const char* name, auto function) {
        def(
            name,
            [function](const Object& cards, const Object& suit, const Object& rank) {
                Reader reader;
                // None stands for no cards. The reader that read the cards is also handed on, so
                // that the function can turn its result back with it.
                const Cards read = cards.is_none() ? Cards{} : reader.cards(cards);
                return function(reader, read, trump_from(suit, rank));
            },
            "cards"_a);
    };

    module.def(
        "create_deck", [](int num_decks) { return kit::to_python(CardSpan(create_deck(num_decks))); },
        "num_decks"_a = 2);
    def(
        "card_value",
        [](const Object& card, const Object& suit, const Object& rank) {
            return trump_from(suit, rank).value(Reader().card(card));
        },
        "card"_a);
    module.def(
        "point_value", [](const Object& card) { return points_of(card); }, "card"_a);
    def(
        "is_trump",
        [](const Object& card, const Object& suit, const Object& rank) {
            return trump_from(suit, rank).is_trump(Reader().card(card));
        },
        "card"_a);
    def(
        "get_card_suit",
        [](const Object& card, const Object& suit, const Object& rank) {
            return str(text(trump_from(suit, rank).suit_of(Reader().card(card))));
        },
        "card"_a);
    // Mind the names: Python's `suit` is `wanted` in the lambda, while the lambda's `suit` is
    // Python's `trump_suit`. The wanted suit is compared under the trump in force, not by what is
    // printed on the card.
    def(
        "get_cards_of_suit",
        [](const Object& cards, const Object& wanted, const Object& suit, const Object& rank) {
            Reader reader;
            return reader.python(CardSpan(get_cards_of_suit(
                reader.cards(cards), suit_from(text_or_empty(wanted)), trump_from(suit, rank))));
        },
        "cards"_a, "suit"_a);
    def("card_sort_key", sort_key, "card"_a);
    module.def("freeze_cards", freeze_cards, "cards"_a);

    def_cards("get_pairs", [](Reader& reader, const Cards& cards, const Trump& trump) {
        return reader.python(CardSpan(get_pairs(cards, trump)));
    });
    def_cards("get_pairs_duplicated", [](Reader& reader, const Cards& cards, const Trump& trump) {
        return reader.python(CardSpan(get_pairs_duplicated(cards, trump)));
    });
    def_cards("get_pairs_tractors", [](Reader& reader, const Cards& cards, const Trump& trump) {
        const auto [pairs, tractors] = get_pairs_tractors(cards, trump);
        // Pairs come back as one flat list, tractors as a list with one list for each.
        return py::make_tuple(reader.python(CardSpan(pairs)), reader.python(tractors));
    });
    def_cards("detect_pattern", [](Reader&, const Cards& cards, const Trump& trump) {
        return str(text(detect_pattern(cards, trump)));
    });
    module.def("split_tractor_by_lengths", split_tractor_by_lengths, "response_tractors"_a, "lengths"_a);
    module.def(
        "find_tractor_follow_response",
        [](const Object& lead, const Object& candidates) {
            // Both arguments stay groups of Python objects, so the response is made of the
            // caller's own candidate items.
            return to_lists(find_tractor_follow_response(groups_from(lead, "lead_tractors"),
                                                         groups_from(candidates, "candidate_tractors")));
        },
        "lead_tractors"_a, "candidate_tractors"_a);

    def(
        "is_exact_pattern_match",
        [](const std::string& pattern, const Object& lead, const Object& response, const Object& suit,
           const Object& rank) {
            Reader reader;
            return is_exact_pattern_match(pattern_from(pattern), reader.cards(lead), reader.cards(response),
                                          trump_from(suit, rank));
        },
        "lead_pattern"_a, "lead_cards"_a, "response_cards"_a);
    def_cards("is_valid_lead",
              [](Reader&, const Cards& cards, const Trump& trump) { return is_valid_lead(cards, trump); });
    def("is_valid_flush_lead", flush_lead, "flush_pattern"_a, "lead_cards"_a, "player_id"_a, "hands"_a);
    module.def("calculate_score", score_of, "trick"_a);
    module.def("calculate_total_score", calculate_total_score, "table_score"_a, "bottom_score"_a,
               "last_trick_length"_a);
    def("get_winner", winner, "trick"_a);
    def("find_matching_pattern", obligation, "hand"_a, "lead_cards"_a);

    module.def(
        "pickup_bottom",
        [](const Object& hand, const Object& bottom, const Object& suit, const Object& rank) {
            Reader reader;
            const Cards held = reader.cards(hand);
            // The result is a pair whose second item is a new empty list on each call.
            return py::make_tuple(
                reader.python(CardSpan(pickup_bottom(held, reader.cards(bottom), trump_from(suit, rank)))),
                py::list());
        },
        "current_hand"_a, "bottom_cards"_a, "trump_suit"_a = py::none(), "trump_rank"_a = py::none());
    module.def("discard_bottom", discard, "hand"_a, "trump_suit"_a = py::none(), "trump_rank"_a = py::none(),
               "is_baguo"_a = false, "called_suit"_a = py::none());
    module.def("evaluate_hand_strength", hand_strength, "hand"_a, "trump_rank"_a);
    module.def("choose_trump", trump_choice, "bots_hands"_a);
    module.def("find_partners", partners, "bots"_a, "called_card"_a);
    module.def("check_anti_call", anti_call, "anti_suits"_a, "hand"_a, "anti_called_trump"_a = py::none(),
               "is_user"_a = false);

    // These are names for type annotations: a card may be anything, and a play is a list of such
    // cards.
    module.attr("Card") = kit::from("typing", "Any");
    module.attr("Play") = kit::from("typing", "List")[kit::from("typing", "Any")];
}

}  // namespace rulecraft::face
