/*
 * Composes the panel's texts from plain values, without touching Python or any widget. Each
 * function takes the language and returns finished strings, so callers only have to display or
 * send them. Table texts rely on a level that title_level has already brought into range.
 */
#include "OrvikCode/buddyview/texts.h"

#include <algorithm>
#include <iterator>

namespace buddy {

// Clamps before converting, so even a huge number fits an int. 0 gives 1, 2.7 gives 2 and 20 gives
// 13.
int title_level(double level) {
    return static_cast<int>(std::clamp<double>(level, 1, std::size(level_titles)));
}

// The address only decides whether the level is shown: level 3 turns Lee into "Lee (Level: 3)".
std::string name_with_level(std::string_view language, const std::string& name, const std::string& email,
                            const std::string& level) {
    if (email.empty()) return name;
    return name + Text{" (等级: ", " (Level: "}.in(language) + level + ")";
}

TableTexts table_texts(std::string_view language, const std::string& host, int title_level,
                       std::string_view status) {
    // There is no range check here, so title_level must be from 1 to 13.
    const Text& title = level_titles[title_level - 1];
    // Any status but "started" reads as waiting, unknown ones included.
    const Text state = status == "started" ? Text{"已开局", "Started"} : Text{"等待中", "Waiting"};
    return {
        Text{"牌桌管理员：", "Table host: "}.in(language) + host + " ",
        std::string(Text{"管理员称号：", "Host title: "}.in(language)) + title.in(language) + " ",
        std::string(Text{"牌桌状态：", "Table status: "}.in(language)) + state.in(language),
    };
}

std::string loaded_text(std::string_view language, const std::vector<std::string>& notes, int rows) {
    std::string text;
    // The search covers only the notes before this one, so the first of several equal notes stays.
    // "Offline", "" and "Offline" with 0 rows give "Offline · Loaded 0 records".
    for (auto note = notes.begin(); note != notes.end(); ++note) {
        // Without a connection all lists fail for the same reason.
        if (!note->empty() && std::find(notes.begin(), note, *note) == note) text += *note + " · ";
    }
    return text + Text{"已加载 ", "Loaded "}.in(language) + std::to_string(rows) +
           Text{" 行记录", " records"}.in(language);
}

Invitation invitation(std::string_view language, const std::string& nickname,
                      const std::string& web_address) {
    // Any language but CHN gets the English letter. The Chinese one appends a path to web_address,
    // which should therefore not end in a slash.
    if (language == "CHN") {
        return {"来自" + nickname + "的邀请",
                "您好！我正在玩岚棋扑克牌游戏，想邀请您一起玩。\n去这个网站下载游戏: " + web_address +
                    "/?lang=zh-hans。\n注册后可以加我为好友。期待您的加入!\n--- 您的朋友： " + nickname};
    }
    return {"Invitation from " + nickname,
            "Hello! I'm playing the Tessaly poker card game and would like to invite you to join me. \n"
            "Download the game at: " +
                web_address +
                ". \nAfter registering, you can add me as a friend. Looking forward to your joining!\n"
                "--- Your friend: " +
                nickname};
}

}  // namespace buddy
