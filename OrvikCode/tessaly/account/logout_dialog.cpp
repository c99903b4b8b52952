#include "OrvikCode/tessaly/account/logout_dialog.h"

#include "OrvikCode/tessaly/account/session.h"
#include "OrvikCode/tessaly/common/choice_bar.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"

namespace tessaly {

void open_logout_dialog() {
    const parts::Look look = current_look();
    const py::object content = parts::column(look);
    const py::object dialog =
        parts::dialog(look, tr("登出游戏", "Log out"), {0.5, DEVICE_TYPE == "phone" ? 0.5 : 0.4}, content);
    const auto log_out = [close = closer(dialog)] {
        on_logout_success();
        close();
    };
    const std::string question = tr("你已经登录，你现在要登出游戏吗？\n登出后将无法访问服务器数据。",
                                    "You are logged in. Do you want to log out? \n"
                                    "You will lose access to data on the server.");
    kit::tree(content, {
                           parts::label(look, question, {1, 0.65}),
                           choice_bar(look, {0.6, 0.35},
                                      {
                                          {{"是", "Yes"}, log_out, 0.5},
                                          {{"否", "No"}, closer(dialog), 0},
                                      }),
                       });
    dialog.attr("open")();
}

}  // namespace tessaly
