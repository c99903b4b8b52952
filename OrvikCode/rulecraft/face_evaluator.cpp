/*
 * Builds the Python classes FollowContext and StrategicEvaluator on top of the native scoring
 * code. A StrategicEvaluator stores just its bot; a method that needs the hand or trump reads it
 * from that bot at the time of the call, so a changed hand counts at once. Two adapters, hand_term
 * and trick_term, do the conversion for most scoring methods: Python cards go in through a Reader,
 * a native term runs, and its number goes back. Choosing a play uses one native evaluator for the
 * whole list of legal plays.
 */
#include "OrvikCode/rulecraft/evaluator.h"
#include "OrvikCode/rulecraft/face.h"

namespace rulecraft::face {
namespace {

using Object = py::object;

// An immutable record whose fields are all required.
Object follow_context_class() {
    py::list fields;
    // The order of these names is the order of the constructor's positional arguments, so a new
    // field in the middle shifts the ones behind it.
    for (const char* name :
         {"trick", "lead_player", "lead_cards", "lead_pattern", "lead_suit", "required_count", "matched_suit",
          "matched_pattern", "current_winner", "current_winner_cards", "current_trick_score",
          "is_last_player", "partner_is_strong", "partner_is_lead", "has_strong_lead", "must_beat"})
        fields.append(name);
    // The namespace entry sets the class's `__module__`, which pickling uses to find the class
    // again by name.
    return kit::from("dataclasses", "make_dataclass")(
        "FollowContext", fields, "frozen"_a = true,
        "namespace"_a = py::dict("__module__"_a = "OrvikCode.rulecraft"));
}

Object choose(const Object& self, const Object& legal_plays, const Object& context) {
    Reader reader;
    const std::vector<Cards> plays = reader.lists(legal_plays);
    if (plays.empty()) throw py::value_error("StrategicEvaluator received no legal plays");
    const Seat seat = reader.seat(self.attr("bot"));
    const FollowContext situation = reader.context(context);
    // The lambda given to `released` works on native values alone: plays, seat and situation are
    // read before it, and the result becomes Python cards after it. Keep Python objects out of it.
    return reader.python(CardSpan(released([&] {
        Evaluator evaluator(seat, situation);
        for (const Cards& play : plays) evaluator.offer(play);
        return evaluator.choose();
    })));
}

// A list without one copy of each of the others.
py::list remove_cards_once(const Object& cards, const Object& removed) {
    py::list left;
    for (const py::handle card : cards) left.append(card);
    // Python's `list.remove` takes out the first equal item and raises ValueError if there is
    // none. [a, b, a] without [a] gives [b, a]; the caller's list is untouched because `left` is a
    // copy.
    for (const py::handle card : removed) left.attr("remove")(card);
    return left;
}

// Opens lists of any depth; a card stays whole.
py::list flatten(const Object& value) {
    py::list flat;
    if (value.is_none()) return flat;
    // Anything but a list counts as one card, so a card held as a tuple is not opened. [[a, [b]],
    // c] becomes [a, b, c], and a None inside a list disappears.
    if (!PyList_Check(value.ptr())) {
        flat.append(value);
        return flat;
    }
    for (const py::handle item : value)
        for (const py::handle card : flatten(py::reinterpret_borrow<Object>(item))) flat.append(card);
    return flat;
}

py::tuple stable_play_key(const Object& self, const Object& play) {
    Reader reader;
    const Trump trump = trump_of(self.attr("bot"));
    py::list key;
    for (const Card card : reader.cards(play)) key.append(py::make_tuple(trump.value(card), text(card)));
    // Sorting makes the key independent of the order in which the play lists its cards; the text
    // separates cards of equal value.
    key.attr("sort")();
    return py::tuple(key);
}

// A term that looks at the hand: read afresh on every call.
template <class Term>
auto hand_term(Term term) {
    return [term](const Object& self, const Object& cards) {
        Reader reader;
        const Seat seat = reader.seat(self.attr("bot"));
        // `term` is a pointer to a HandValue member, applied to a value built from the bot's whole
        // hand, with the argument as the cards to judge.
        return (HandValue(seat.hand, seat.trump).*term)(reader.cards(cards));
    };
}

// A term that looks at the trick.
template <class Term>
auto trick_term(Term term) {
    return [term](const Object& self, const Object& play, const Object& context) {
        Reader reader;
        const Seat seat = reader.seat(self.attr("bot"));
        // The context and the play are read in no fixed order, so neither reading may rely on the
        // other having happened.
        return term(seat, reader.context(context), reader.cards(play));
    };
}

}  // namespace

void add_evaluator(py::module_ module) {
    module.attr("FollowContext") = follow_context_class();

    // One callable serves three of the Python methods below, so a change to it alters all three
    // scores.
    const auto junk = hand_term(&HandValue::junk_filler_preservation);
    module.attr("StrategicEvaluator") =
        kit::KivyClass("StrategicEvaluator", kit::from("builtins", "object"), "OrvikCode.rulecraft")
            .init([](const Object& self, const Object& bot) { self.attr("bot") = bot; }, "bot"_a)
            .method("choose", choose, "legal_plays"_a, "context"_a)
            .method("score",
                    trick_term([](const Seat& seat, const FollowContext& context, const Cards& play) {
                        // This evaluator judges a single play and is then dropped, while `choose`
                        // offers all plays to the same one.
                        return Evaluator(seat, context).score(play);
                    }),
                    "play"_a, "context"_a)
            .method("_should_rescue_partner_ten_on_low_trump",
                    trick_term(should_rescue_partner_ten_on_low_trump), "play"_a, "context"_a)
            .method("_should_trump_partner_low_side_suit", trick_term(should_trump_partner_low_side_suit),
                    "play"_a, "context"_a)
            .method("_should_take_over_low_partner_trump", trick_term(should_take_over_low_partner_trump),
                    "play"_a, "context"_a)
            .method("_wins_current_trick",
                    trick_term([](const Seat& seat, const FollowContext& context, const Cards& play) {
                        return Standing(context.trick, seat.trump).is_beaten_by(play);
                    }),
                    "play"_a, "context"_a)
            .method(
                "_raw_card_cost",
                [](const Object& self, const Object& play) {
                    return raw_card_cost(Reader().cards(play), trump_of(self.attr("bot")));
                },
                "play"_a)
            .method("_winning_margin_penalty",
                    trick_term([](const Seat& seat, const FollowContext& context, const Cards& play) {
                        // The winning cards come from the context's own field, whereas
                        // `_wins_current_trick` works from the context's trick; a hand-built
                        // context must keep the two in agreement.
                        return winning_margin_penalty(play, context.current_winner_cards, seat.trump);
                    }),
                    "play"_a, "context"_a)
            .method("_structure_preservation_score", hand_term(&HandValue::structure_preservation), "play"_a)
            .method(
                "_hand_structure_value",
                [](const Object& self, const Object& cards) {
                    // Here the argument itself is the hand to be valued, not a play out of the
                    // bot's hand.
                    return HandValue(Reader().cards(cards), trump_of(self.attr("bot"))).structure_value();
                },
                "cards"_a)
            .static_method("_flatten_structure_cards", flatten, "value"_a)
            .method("_shorter_suit_filler_score", junk, "filler_cards"_a)
            .method(
                "_junk_trump_avoidance_score",
                [junk](const Object& self, const Object& filler, const Object&) {
                    // The keyword `context` is accepted for the sake of the signature and has no
                    // effect on the score.
                    return junk(self, filler);
                },
                "filler_cards"_a, py::kw_only(), "context"_a)
            .method("_junk_filler_preservation_score", junk, "filler_cards"_a)
            .method("_hand_shape_score", hand_term(&HandValue::hand_shape), "play"_a)
            .static_method(
                "_card_points", [](const Object& cards) { return points_of_all(cards); }, "cards"_a)
            .static_method("_remove_cards_once", remove_cards_once, "cards"_a, "removed"_a)
            .method("_stable_play_key", stable_play_key, "play"_a)
            .make();
}

}  // namespace rulecraft::face
