/*
 * Converts cards to pairs of Python texts and back. Outward, the card's code picks a ready tuple
 * from a table; inward, find_card() checks the shape of the pair, and to_card() turns a miss into
 * a ValueError. All of it handles Python objects, so the interpreter lock must be held.
 */
#include "kit/cards.h"

#include <array>
#include <string>

namespace kit {
namespace {

using rulecraft::Card;

// The view points into the Python string and is valid only while that string lives. Anything but a
// string, or one that has no UTF-8 form, gives an empty view, and the Python error is cleared so
// that it does not surface later.
std::string_view view(py::handle text) {
    Py_ssize_t size = 0;
    const char* data = PyUnicode_Check(text.ptr()) ? PyUnicode_AsUTF8AndSize(text.ptr(), &size) : nullptr;
    if (!data) {
        PyErr_Clear();
        return {};
    }
    return {data, static_cast<std::size_t>(size)};
}

}  // namespace

py::tuple to_python(Card card) {
    // Made once and never freed: the interpreter is gone when the program's statics are destroyed.
    static const auto* pairs = [] {
        auto* made = new std::array<py::tuple, Card::kinds>;
        for (int code = 0; code < Card::kinds; ++code) {
            const Card known = Card::from_code(code);
            (*made)[static_cast<std::size_t>(code)] =
                py::make_tuple(rulecraft::text(known.rank()), rulecraft::text(known.suit()));
        }
        return made;
    }();
    return pairs->at(static_cast<std::size_t>(card.code()));
}

py::list to_python(rulecraft::CardSpan cards) {
    py::list list(cards.size());
    for (std::size_t i = 0; i < cards.size(); ++i) list[i] = to_python(cards[i]);
    return list;
}

std::optional<Card> find_card(py::handle pair) {
    // The PySequence_Fast macros below do no checking of their own and work on tuples and lists
    // only.
    if (!PyTuple_Check(pair.ptr()) && !PyList_Check(pair.ptr())) return std::nullopt;
    if (PySequence_Fast_GET_SIZE(pair.ptr()) != 2) return std::nullopt;
    PyObject** items = PySequence_Fast_ITEMS(pair.ptr());
    return rulecraft::card_from(view(items[0]), view(items[1]));
}

Card to_card(py::handle pair) {
    if (const auto card = find_card(pair)) return *card;
    throw py::value_error("not a card: " + std::string(py::repr(pair)));
}

rulecraft::Cards to_cards(py::handle cards) {
    rulecraft::Cards list;
    for (const py::handle pair : cards) list.push_back(to_card(pair));
    return list;
}

}  // namespace kit
