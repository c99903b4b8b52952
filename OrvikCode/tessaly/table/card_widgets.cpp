/*
 * Makes the card and icon widgets of the table and keeps the pictures they need. Paths are found
 * once per card, and the images are put into Kivy's cache ahead of use: load_card_pictures()
 * spreads that over the frames, and finish_card_pictures() does the rest in one go. Both draw on
 * the same list of waiting cards, so they can follow each other in either order. Rows of cards
 * come with their places worked out; here they become widgets.
 */
#include "OrvikCode/tessaly/table/card_widgets.h"

#include <array>
#include <limits>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/hand_order.h"
#include "OrvikCode/widgetry/parts.h"
#include "kit/cards.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using rulecraft::Suit;

TableSizes table_sizes() {
    return {
        .window = kit::from("kivy.core.window", "Window").attr("size").cast<Point>(),
        .card = {GameScreen::card_width, GameScreen::card_height},
        .step = {GameScreen::overlap_step_width, GameScreen::overlap_step_height},
        .on_table = CARD_DISPLAY_SCALE,
        .is_mobile = IS_MOBILE,
    };
}

const std::string& card_picture(rulecraft::Card card) {
    // Looked up once: a hand is drawn often.
    static std::array<std::string, rulecraft::Card::codes> found;
    // A reference into the static array: assigning to it fills the entry, and returning it is
    // valid after the call. A failed search leaves the entry empty, so the next call searches
    // again.
    std::string& path = found[static_cast<std::size_t>(card.code())];
    if (!path.empty()) return path;
    if (!kit::guarded("No picture of a card",
                      [&] { path = must_find(card_path + "/" + picture_name(card)); }))
        return CARD_BACK;
    return path;
}

namespace {

rulecraft::Cards cards_without_picture = rulecraft::create_deck(1);

// Answers whether there are more.
bool load_next_picture() {
    if (cards_without_picture.empty()) return false;
    const rulecraft::Card card = cards_without_picture.back();
    // Taken off before loading, so a picture that fails is not tried again and
    // finish_card_pictures() is sure to end.
    cards_without_picture.pop_back();
    kit::guarded("Loading a card's picture", [card] {
        const std::string path = card_picture(card);
        const py::object image = kit::from("kivy.core.image", "Image")(path, "mipmap"_a = true);
        py::getattr(image, "texture");  // made when it is first asked for
        // Under the same key, but without Kivy's limit of a minute.
        kit::from("kivy.cache", "Cache")
            .attr("append")("kv.image", path + "|1|0", image.attr("image"),
                            std::numeric_limits<double>::infinity());
    });
    return true;
}

}  // namespace

void load_card_pictures() {
    // An interval of 0 means once a frame in Kivy. The false from load_next_picture() marks the
    // end of the work.
    kit::from("kivy.clock", "Clock")
        .attr("schedule_interval")(kit::repeat("load_card_pictures", load_next_picture), 0);
}

void finish_card_pictures() {
    while (load_next_picture()) {
    }
}

std::string suit_icon(Suit suit) {
    switch (suit) {
        case Suit::spades:
            return "spade.png";
        case Suit::hearts:
            return "heart.png";
        case Suit::clubs:
            return "club.png";
        case Suit::diamonds:
            return "diamond.png";
        case Suit::black_joker:
            return "BJ2.png";
        case Suit::red_joker:
            return "RJ2.png";
        default:
            return "empty.png";
    }
}

namespace {

py::object picture(const std::string& source, Point size, Point place) {
    return parts::widget("FitImage")("source"_a = source,
                                     "size_hint"_a = py::make_tuple(py::none(), py::none()), "size"_a = size,
                                     "pos"_a = place, "fit_mode"_a = "contain");
}

}  // namespace

void show_cards(const py::object& box, const CardRow& row, const std::vector<std::string>& pictures,
                const rulecraft::Cards& cards) {
    const py::object container = kit::from("kivy.uix.floatlayout", "FloatLayout")(
        "size_hint"_a = py::make_tuple(py::none(), py::none()), "size"_a = row.size);
    // row.places needs at least as many entries as pictures.
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const py::object image = picture(pictures[i], row.card, row.places[i]);
        // The list of cards may be shorter than the row or empty, as for the bottom lying face
        // down; such widgets get no card attribute.
        if (i < cards.size()) image.attr("card") = kit::to_python(cards[i]);
        container.attr("add_widget")(image);
    }
    // The new row is complete before the old one goes, so an error while making it leaves the box
    // as it was.
    box.attr("clear_widgets")();
    box.attr("add_widget")(container);
}

py::object flying_card(Point from) {
    const TableSizes table = table_sizes();
    // The same scale as for cards lying on the table; the size in the hand is table.card itself.
    const Point size{table.card[0] * table.on_table, table.card[1] * table.on_table};
    const py::object card = picture(CARD_BACK, size, from);
    GameScreen::root().attr("add_widget")(card);
    return card;
}

}  // namespace tessaly
