// The texts of the language file in use, under their names in the file.
#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

namespace tessaly {

// A new text takes two edits: the member here and its line in fields(). Without that line the code
// still compiles, but a visitor never gets to see the member, and it stays empty unless something
// else sets it.
struct Texts {
    std::string window_title, player_host_text, player_name_text, player_partner_text_1,
        player_partner_text_2, baguo_message, assign_message, play_message_0, play_message_1, play_message_2,
        play_message_3, play_message_4, play_message_5, play_message_6, flush_message_1, flush_message_2,
        flush_message_3, flush_message_S, protect_host_message_s, protect_host_message_f, no_call_message,
        wait_anti_call_message, ask_anti_call_message, wait_assign_bottom_message, no_anti_call_message,
        reveal_called_card_message, partner_revealed_message, show_trick_history_message,
        complete_trick_history_message, history_button_text, auto_button_text, manual_button_text,
        login_button_text, logout_button_text, start_button_text, chat_button_text, mute_button_text,
        leave_button_text, game_menu_text;
    // title_text() indexes this from 0 and clamps the level, so the list may be shorter than the
    // range of levels.
    std::vector<std::string> player_level_titles;   // by title level
    // The keys are what text(suit) gives. suit_name() looks them up with find(), so a suit that is
    // absent reads as an empty name and adds no entry.
    std::map<std::string, std::string> suit_names;  // by suit: "♠"

    // Calls f once for each member with its name and a reference to it. Self is deduced, so one
    // list serves both a const object, for reading, and a mutable one, for filling. f is taken by
    // value: a visitor that gathers results has to keep them behind a reference.
    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("window_title", self.window_title);
        f("player_host_text", self.player_host_text);
        f("player_name_text", self.player_name_text);
        f("player_partner_text_1", self.player_partner_text_1);
        f("player_partner_text_2", self.player_partner_text_2);
        // This member is a vector and suit_names a map, so f must accept these two types as well
        // as std::string; a generic lambda or a set of overloads does.
        f("player_level_titles", self.player_level_titles);
        f("baguo_message", self.baguo_message);
        f("suit_names", self.suit_names);
        f("assign_message", self.assign_message);
        f("play_message_0", self.play_message_0);
        f("play_message_1", self.play_message_1);
        f("play_message_2", self.play_message_2);
        f("play_message_3", self.play_message_3);
        f("play_message_4", self.play_message_4);
        f("play_message_5", self.play_message_5);
        f("play_message_6", self.play_message_6);
        f("flush_message_1", self.flush_message_1);
        f("flush_message_2", self.flush_message_2);
        f("flush_message_3", self.flush_message_3);
        f("flush_message_S", self.flush_message_S);
        f("protect_host_message_s", self.protect_host_message_s);
        f("protect_host_message_f", self.protect_host_message_f);
        f("no_call_message", self.no_call_message);
        f("wait_anti_call_message", self.wait_anti_call_message);
        f("ask_anti_call_message", self.ask_anti_call_message);
        f("wait_assign_bottom_message", self.wait_assign_bottom_message);
        f("no_anti_call_message", self.no_anti_call_message);
        f("reveal_called_card_message", self.reveal_called_card_message);
        f("partner_revealed_message", self.partner_revealed_message);
        f("show_trick_history_message", self.show_trick_history_message);
        f("complete_trick_history_message", self.complete_trick_history_message);
        f("history_button_text", self.history_button_text);
        f("auto_button_text", self.auto_button_text);
        f("manual_button_text", self.manual_button_text);
        f("login_button_text", self.login_button_text);
        f("logout_button_text", self.logout_button_text);
        f("start_button_text", self.start_button_text);
        f("chat_button_text", self.chat_button_text);
        f("mute_button_text", self.mute_button_text);
        f("leave_button_text", self.leave_button_text);
        f("game_menu_text", self.game_menu_text);
    }
};

// The captions of the table screens. They are read when a screen is built; a later change of language
// re-labels the widgets themselves.
struct Captions {
    std::string call_label_text, trump_label_text, score_label_text, help_label_text, friend_label_text,
        new_button_text, save_button_text, load_button_text, settings_button_text, dashboard_button_text,
        language_button_text, assign_button_text, play_button_text;

    // The same scheme as in Texts, but each member here is a plain string, so a visitor for
    // std::string alone is enough.
    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("call_label_text", self.call_label_text);
        f("trump_label_text", self.trump_label_text);
        f("score_label_text", self.score_label_text);
        f("help_label_text", self.help_label_text);
        f("friend_label_text", self.friend_label_text);
        f("new_button_text", self.new_button_text);
        f("save_button_text", self.save_button_text);
        f("load_button_text", self.load_button_text);
        f("settings_button_text", self.settings_button_text);
        f("dashboard_button_text", self.dashboard_button_text);
        f("language_button_text", self.language_button_text);
        f("assign_button_text", self.assign_button_text);
        f("play_button_text", self.play_button_text);
    }
};

// Being inline, this is one object for all sources that include the header. title_text() and
// suit_name() read it at the time of the call, so they follow a change of language without being
// told.
inline Texts texts;
inline Captions captions;

// The name of a title level; of the nearest one when there is none.
inline std::string title_text(int title_level) {
    const std::vector<std::string>& titles = texts.player_level_titles;
    // This has to come before the clamp: for an empty list the upper bound would be -1, below the
    // lower bound 0, which std::clamp does not allow.
    if (titles.empty()) return "";
    // With five titles, level 7 gives titles[4] and level -2 gives titles[0]. The size is cast to
    // int so that a negative level is compared as a signed number. The result is a copy and
    // outlives a reload of the texts.
    return titles[static_cast<std::size_t>(std::clamp(title_level, 0, static_cast<int>(titles.size()) - 1))];
}

// Takes the language and loads its texts; the captions only for screens that are yet to be built.
// Tells the server when the user is signed in.
void set_gui_language(const std::string& to_language, bool is_initialization = false);

// "CHN" when the system speaks Chinese, else "ENG".
std::string detect_default_language();

}  // namespace tessaly
