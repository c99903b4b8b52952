// Lets pybind11 convert cards, suits and plays by itself, alone or inside lists and maps: in attributes, in
// bound functions and in py::cast.
//   Card    ("10", "♥"); read from a list as well     Suit    "♥", "BJ", "TRUMP"; None for none
//   Played  (player number, list of cards)            Rank    "7"; None for none
#pragma once

#include <pybind11/pybind11.h>
#include <pybind11/stl.h>

#include "OrvikCode/rulecraft/trick.h"
#include "kit/cards.h"

namespace pybind11::detail {

template <>
struct type_caster<rulecraft::Card> {
    PYBIND11_TYPE_CASTER(rulecraft::Card, const_name("tuple[str, str]"));

    bool load(handle source, bool) {
        const auto card = kit::find_card(source);
        if (card) value = *card;
        return card.has_value();
    }
    static handle cast(rulecraft::Card card, return_value_policy, handle) {
        return kit::to_python(card).release();
    }
};

// Suits and ranks are texts; `from_text` answers `none` for an unknown one.
template <class T, T (*from_text)(std::string_view)>
struct named_caster {
    PYBIND11_TYPE_CASTER(T, const_name("str | None"));

    bool load(handle source, bool) {
        value = T::none;
        if (source.is_none()) return true;
        if (!isinstance<str>(source)) return false;
        value = from_text(source.cast<std::string>());
        return value != T::none;
    }
    static handle cast(T named, return_value_policy, handle) {
        if (named == T::none) return none().release();
        return str(std::string(rulecraft::text(named))).release();
    }
};
template <>
struct type_caster<rulecraft::Suit> : named_caster<rulecraft::Suit, rulecraft::suit_from> {};
template <>
struct type_caster<rulecraft::Rank> : named_caster<rulecraft::Rank, rulecraft::rank_from> {};

template <>
struct type_caster<rulecraft::Played> {
    PYBIND11_TYPE_CASTER(rulecraft::Played, const_name("tuple[int, list]"));

    bool load(handle source, bool convert) {
        if (!isinstance<sequence>(source) || len(source) != 2) return false;
        make_caster<int> player;
        make_caster<rulecraft::Cards> cards;
        if (!player.load(source[int_(0)], convert) || !cards.load(source[int_(1)], convert)) return false;
        value = {cast_op<int>(player), cast_op<rulecraft::Cards&&>(std::move(cards))};
        return true;
    }
    static handle cast(const rulecraft::Played& play, return_value_policy, handle) {
        return make_tuple(play.player, kit::to_python(play.cards)).release();
    }
};

}  // namespace pybind11::detail
