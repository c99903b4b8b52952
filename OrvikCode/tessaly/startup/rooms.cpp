#include "OrvikCode/tessaly/rooms.h"

#include "OrvikCode/tessaly/startup/steps.h"

namespace tessaly {

void add_rooms(py::module_& module) {
    for (const auto add : {&add_help, &add_settings, &add_account, &add_signin, &add_dashboard, &add_friends,
                           &add_table, &add_screen, &add_round, &add_online, &add_tour, &add_startup}) {
        add(module);
    }
}

}  // namespace tessaly
