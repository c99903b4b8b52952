/*
 * Builds the Python class RuleBasedBot, whose state lives in Python attributes and whose decisions
 * are made by the C++ rules. A call to play reads the seat and the trick, answers a lead or a
 * flush directly, and otherwise passes the situation to _choose_follow_play. That generates the
 * legal follows and lets the strategic evaluator choose among them. These steps call each other
 * through Python attributes, so an override in a subclass takes effect. Seats are read anew for
 * each call, because callers may have changed them in between.
 */
#include "OrvikCode/rulecraft/bot.h"
#include "OrvikCode/rulecraft/face.h"
#include "OrvikCode/rulecraft/follow_plays.h"
#include "OrvikCode/rulecraft/lists.h"
#include "OrvikCode/rulecraft/log.h"

// Every attribute of a seat is an ordinary Python attribute: callers change the hand, the partners and the
// shared void map in place.

namespace rulecraft::face {
namespace {

using Object = py::object;

// The lists and dicts are made fresh here, so no two bots share them unless a caller makes them do
// so. The keys of both dicts are suit texts, the form in which Reader::seat looks them up.
void init(const Object& self, const Object& player_id, const Object& trump_suit, const Object& trump_rank) {
    self.attr("player_id") = player_id;
    self.attr("partner_id") = py::list();
    self.attr("hand") = py::list();
    py::dict calling_cards;
    for (const auto& [suit, count] : empty_calling_cards()) calling_cards[str(text(suit))] = count;
    self.attr("calling_card_counts") = calling_cards;
    self.attr("trump_suit") = trump_suit;
    self.attr("trump_rank") = trump_rank;
    self.attr("score") = 0;
    py::dict voids;
    for (const auto& [suit, players] : empty_void_map()) voids[str(text(suit))] = py::list();
    self.attr("suit_empty_players") = voids;
    self.attr("is_flush_failed") = false;
    self.attr("flush_failed_cards") = py::list();
    self.attr("is_anti_called") = false;
    self.attr("in_attack_team") = false;
    self.attr("total_attack_score") = 0;
}

Object strategic_evaluator(const Object& self) {
    // Made on first use and then kept on the bot. The default None covers a bot on which the
    // attribute was never set, as init does not set it.
    if (py::getattr(self, "_evaluator", py::none()).is_none())
        self.attr("_evaluator") = py::module_::import("OrvikCode.rulecraft").attr("StrategicEvaluator")(self);
    return self.attr("_evaluator");
}

// Takes the keywords that play passes and reshapes them for FollowContext: the candidates are
// taken out, and current_trick_winner becomes current_winner. What remains goes to the constructor
// as it is, so a new keyword in play must also be known there.
Object choose_follow_play(const Object& self, const py::kwargs& situation) {
    // The popping below works on a copy and leaves the caller's keywords intact.
    py::dict fields = situation.attr("copy")();
    const py::list candidate(fields.attr("pop")("candidate"));
    fields["current_winner"] = fields.attr("pop")("current_trick_winner");
    const Object context = py::module_::import("OrvikCode.rulecraft").attr("FollowContext")(**fields);

    // The generator gets its own copy of the list, so an override that changes it cannot disturb
    // the fallback below.
    const Object plays = self.attr("_generate_legal_follow_plays")(
        "candidate_pool"_a = candidate.attr("copy")(), "context"_a = context);
    if (py::len(plays) > 0) return self.attr("_strategic_evaluator")().attr("choose")(plays, context);
    logger().attr("error")(
        "No generated legal follow plays for player %s; falling back to the old candidate trimming behavior.",
        self.attr("player_id"));
    const auto size = static_cast<py::ssize_t>(candidate.size());
    // The fallback takes the last cards of the candidates. Of five candidates with two required it
    // answers those at 3 and 4; with fewer candidates than required it answers them all, and the
    // minimum keeps the start from going below zero.
    const auto count = std::min(size, fields["required_count"].cast<py::ssize_t>());
    return candidate[py::slice(size - count, size, 1)];
}

// Everything is read from Python before the lock is released, and the plays become Python lists
// only after it is held again. Between the two, the callback may touch C++ values only.
py::list generate_legal_follow_plays(const Object& self, const Object& candidate_pool, const Object& context,
                                     long long max_combinations) {
    Reader reader;
    const Seat seat = reader.seat(self);
    const FollowContext situation = reader.context(context);
    const Cards pool = reader.cards(candidate_pool);
    std::vector<Cards> plays;
    released([&] {
        each_legal_follow(seat.hand, seat.trump, situation, pool, max_combinations,
                          [&](CardSpan play) { plays.emplace_back(play.begin(), play.end()); });
    });
    return reader.python(plays);
}

bool is_generated_follow_play_legal(const Object& self, const Object& play, const Object& context,
                                    const Object& candidate_pool) {
    // One Reader serves the hand, the context, the pool and the play, so an object unknown to the
    // deck has the same code in each and can be compared.
    Reader reader;
    const Seat seat = reader.seat(self);
    const FollowTest test(seat.hand, seat.trump, reader.context(context), reader.cards(candidate_pool));
    return test.admits(reader.cards(play));
}

py::list cards_not_already_in(const Object& self, const Object& selected) {
    Reader reader;
    // Works on a copy, so the bot's own hand stays as it is.
    Cards rest = reader.cards(self.attr("hand"));
    remove_once(rest, reader.cards(selected));
    return reader.python(CardSpan(rest));
}

py::tuple multiset_play_key(const Object&, const Object& play) {
    // Counting by printed form makes the key independent of order, since the map sorts its texts.
    // A play of a, b, a gives the same key as a, a, b: a twice and b once. The tuple of pairs can
    // serve as a dict key or set member. Equal cards of different types, such as a list and a
    // tuple, print differently and count apart.
    std::map<std::string, int> counts;
    for (const py::handle card : play) ++counts[py::repr(card)];
    py::list key;
    for (const auto& [card, count] : counts) key.append(py::make_tuple(card, count));
    return py::tuple(key);
}

Object play(const Object& self, const Object& trick) {
    Reader reader;
    const Seat seat = reader.seat(self);
    const Trick so_far = reader.trick(trick);
    // On an empty trick the bot leads. Only if no lead is found does control go on to the code for
    // following.
    if (so_far.empty()) {
        const Cards lead = released([&] { return choose_lead(seat); });
        if (!lead.empty()) return reader.python(CardSpan(lead));
    }
    Situation situation;
    Cards answer;  // to a flush, else what to choose from
    released([&] {
        // The trick must be looked at first: the pattern found there decides which rule runs, and
        // both rules read the situation.
        situation = look_at_trick(seat, so_far);
        answer = is_flush(situation.context.lead_pattern) ? answer_flush(seat, situation)
                                                          : look_at_hand(seat, situation.context);
    });
    const FollowContext& context = situation.context;
    // For a flush the answer is already the final play; in the other case it is only the pool to
    // choose from.
    if (is_flush(context.lead_pattern)) return reader.python(CardSpan(answer));

    // Taken from the caller's trick and not converted back, so the method receives the original
    // object.
    const Object lead_cards = entry_of(trick[py::int_(0)]).second;
    // The names must match what _choose_follow_play expects; it takes out "candidate" and
    // "current_trick_winner" by name. Suits, patterns and holdings travel as texts or None, the
    // form that Reader::context reads back.
    return self.attr("_choose_follow_play")(
        "trick"_a = trick, "lead_player"_a = context.lead_player, "lead_cards"_a = lead_cards,
        "lead_pattern"_a = str(text(context.lead_pattern)), "lead_suit"_a = str(text(context.lead_suit)),
        "required_count"_a = context.required_count, "matched_suit"_a = matched_suit(context.matched_suit),
        "matched_pattern"_a = matched_pattern(context.matched_suit, context.matched_pattern),
        "candidate"_a = reader.python(CardSpan(answer)), "current_trick_winner"_a = context.current_winner,
        "current_winner_cards"_a = reader.python(CardSpan(context.current_winner_cards)),
        "current_trick_score"_a = context.current_trick_score, "is_last_player"_a = context.is_last_player,
        "partner_is_strong"_a = context.partner_is_strong, "partner_is_lead"_a = context.partner_is_lead,
        "has_strong_lead"_a = context.has_strong_lead, "must_beat"_a = context.must_beat);
}

}  // namespace

void add_bot(py::module_ module) {
    // The names with a leading underscore are more than labels: the functions above find each
    // other by them, so a renamed method must be renamed in those calls too.
    module.attr("RuleBasedBot") =
        kit::KivyClass("RuleBasedBot", kit::from("builtins", "object"), "OrvikCode.rulecraft")
            .init(init, "player_id"_a, "trump_suit"_a, "trump_rank"_a)
            .method(
                "is_partner",
                [](const Object& self, const Object& player) {
                    // Asks the live Python list, so partners added after construction count at
                    // once, and ids are compared by Python equality.
                    return self.attr("partner_id").contains(player);
                },
                "player"_a)
            .method(
                "lead_strong_cards",
                [](const Object& self, const Object& cards) {
                    return lead_strong_cards(Reader().cards(cards), trump_of(self));
                },
                "cards"_a)
            .method("_strategic_evaluator", strategic_evaluator)
            .method("_choose_follow_play", choose_follow_play)
            .method("_generate_legal_follow_plays", generate_legal_follow_plays, "candidate_pool"_a,
                    "context"_a, "max_combinations"_a = most_combinations)
            .method("_is_generated_follow_play_legal", is_generated_follow_play_legal, "play"_a, "context"_a,
                    "candidate_pool"_a)
            .method(
                "_bounded_candidate_subsets",
                [](const Object& self, const Object& pool, std::size_t required) {
                    // Kept in a variable because the same Reader must turn the subsets back into
                    // the objects it read.
                    Reader reader;
                    return reader.python(
                        bounded_candidate_subsets(reader.cards(pool), required, trump_of(self)));
                },
                "pool"_a, "required"_a)
            .method("_cards_not_already_in", cards_not_already_in, "selected"_a)
            .method("_multiset_play_key", multiset_play_key, "play"_a)
            .method("play", play, "trick"_a)
            .make();
}

}  // namespace rulecraft::face
