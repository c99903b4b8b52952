/*
 * Makes the application's C++ variables visible as attributes of the Python module. The functions
 * for each subject gather names and variables in one kit::Attributes, which is then shown on the
 * module as a whole. Constants take another way: they are converted and set on the module
 * directly.
 */
#include "OrvikCode/tessaly/globals.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/rooms.h"
#include "kit/attributes.h"

namespace tessaly {
namespace {

// Adds variables under their own names.
#define SHOW(variable) add(#variable, variable)

// SHOW uses its argument twice: show.SHOW(DEBUG) becomes show.add("DEBUG", DEBUG). The Python name
// therefore cannot differ from the C++ one, and renaming a variable also renames the attribute
// that scripts look up.
void show_app(kit::Attributes& show) {
    show.SHOW(DEBUG).SHOW(install_meta).SHOW(INSTALL_ID).SHOW(APP_VERSION);
    show.SHOW(LOG_FILE).SHOW(PLAYER_RECORD_PATH);
    show.SHOW(card_path).SHOW(img_path).SHOW(avatar_path).SHOW(sound_path).SHOW(bgmusic_path);
    show.SHOW(language_file).SHOW(language_file_eng).SHOW(language_file_chn);
    show.SHOW(icon_file).SHOW(EMPTY_IMAGE).SHOW(CARD_BACK).SHOW(font_regular).SHOW(font_bold);
}

void show_platform(kit::Attributes& show) {
    show.SHOW(PLAT_FORM)
        .SHOW(IS_MOBILE)
        .SHOW(IS_ANDROID)
        .SHOW(IS_IOS)
        .SHOW(DEVICE_TYPE)
        .SHOW(NO_AUDIO_DRIVER);
    show.SHOW(DESIRED_WINDOW_SIZE).SHOW(INITIAL_WINDOW_SIZE).SHOW(RUNNING_WINDOW_SIZE).SHOW(SIZE_SCALE);
    show.SHOW(CARD_DISPLAY_SCALE).SHOW(SPACING_SIZE).SHOW(FONT_SIZE).SHOW(CARD_WIDTH).SHOW(CARD_HEIGHT);
    show.SHOW(overlap_step_width).SHOW(overlap_step_height);
}

void show_settings(kit::Attributes& show) {
    show.SHOW(params).SHOW(params_default).SHOW(IS_FIRST_TIME_RUN).SHOW(avatar_files);
    show.SHOW(music_file).SHOW(music_on).SHOW(sound_effect_on);
    show.SHOW(language).SHOW(preferred_language);
    show.SHOW(theme_main).SHOW(background_theme).SHOW(background_color);
    show.SHOW(window_text_color).SHOW(input_bg_color).SHOW(input_text_color);
    show.SHOW(button_color).SHOW(bn_text_color);
}

void show_game(kit::Attributes& show) {
    show.SHOW(player_records).SHOW(IS_LOGGED_IN).SHOW(LOGGED_IN_METHOD);
    show.SHOW(game_params).SHOW(NUM_TRICKS_TO_SHOW).SHOW(num_tricks_chosen).SHOW(EXP_BONUS);
    show.SHOW(MAX_LOAD_COUNT).SHOW(EXP_ADDITIONAL_MAX).SHOW(BASE_LEVEL_EXP);
    show.SHOW(REGISTER_REMINDER_ROUNDS).SHOW(MAX_SKIPPED_REWARDED_AD);
    show.SHOW(register_reminder_count).SHOW(skipped_rewarded_ad).SHOW(AD_BONUS_EXP).SHOW(AdMob);
}

void show_objects(kit::Attributes& show) {
    show.SHOW(SITE_BASE_URL).SHOW(API_BASE_URL).SHOW(APP_VERSION_URL);
    show.SHOW(isConnected).SHOW(app_version_msg).SHOW(exp_award_msg);
    show.SHOW(token_manager)
        .SHOW(api_client)
        .SHOW(ws_mgr)
        .SHOW(table_ws)
        .SHOW(my_seat_no)
        .SHOW(is_table_host)
        .SHOW(table_seats)
        .SHOW(mobile_oauth)
        .SHOW(apple_oauth);
    show.SHOW(warning_popup_OK).SHOW(records_popup);
    show.SHOW(bg_music).SHOW(sound_deal_cards).SHOW(sound_call).SHOW(sound_anti_call).SHOW(sound_won);
    show.SHOW(sound_lost).SHOW(sound_level_up).SHOW(sound_tractor).SHOW(sound_flush).SHOW(sound_play_card);
}

#undef SHOW

void show_texts(kit::Attributes& show) {
    // Takes each text by reference, so that show.add gets the field itself and not a copy that
    // ends with the call. The macro is of no use here, because the name arrives as a string at run
    // time.
    const auto add = [&show](const char* name, auto& text) { show.add(name, text); };
    Texts::fields(texts, add);
    Captions::fields(captions, add);
}

// Gives a dict of dicts, {name: {"button_bg": ..., "bn_text_color": ...}}. The name is the key, so
// of two themes with the same name only the later would remain.
py::dict themes() {
    py::dict map;
    for (const ButtonTheme& theme : THEMES) {
        map[theme.name] =
            py::dict(py::arg("button_bg") = theme.button_bg, py::arg("bn_text_color") = theme.bn_text_color);
    }
    return map;
}

// The keys are case-sensitive: "Dark" finds a colour, "dark" raises a KeyError.
py::dict by_theme(const DarkLight& pair) {
    return py::dict(py::arg("Dark") = pair.dark, py::arg("Light") = pair.light);
}

// Each value is converted once, here, so it must be final when add_globals runs. Assigning to one
// of these attributes from Python rebinds only the attribute; the C++ constant stays as it is.
void add_constants(py::module_& module) {
    module.attr("APP_NAME") = APP_NAME;
    module.attr("NUM_DECKS") = NUM_DECKS;
    module.attr("NUM_DEAL_ROUNDS") = NUM_DEAL_ROUNDS;
    module.attr("LOGIN_REMINDER_LEVEL") = LOGIN_REMINDER_LEVEL;
    module.attr("SOUND_FILE_EXT") = SOUND_FILE_EXT;
    module.attr("int_id_str") = int_id_str;
    module.attr("rwd_id_str") = rwd_id_str;
    module.attr("avatar_files_default") = avatar_files_default;
    module.attr("player_records_default") = player_records_default;
    module.attr("table_seats_default") = table_seats_default;
    module.attr("THEMES") = themes();
    module.attr("window_text_color_both") = by_theme(window_text_color_both);
    module.attr("input_bg_color_both") = by_theme(input_bg_color_both);
    module.attr("input_text_color_both") = by_theme(input_text_color_both);
    module.attr("flat_img_disabled_color") = flat_img_disabled_color;
    module.attr("score_label_color") = score_label_color;
}

}  // namespace

// Module start-up calls this first, before settings are loaded and services connected. What is
// shown must therefore follow the variables: copies taken now would keep their early values.
void add_globals(py::module_& module) {
    kit::Attributes show;
    show_app(show);
    show_platform(show);
    show_settings(show);
    show_game(show);
    show_objects(show);
    show_texts(show);
    show.show_on(module);
    add_constants(module);
}

}  // namespace tessaly
