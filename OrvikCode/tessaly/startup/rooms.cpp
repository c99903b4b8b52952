#include "OrvikCode/tessaly/rooms.h"

#include "OrvikCode/tessaly/startup/room_call.h"
#include "OrvikCode/tessaly/startup/steps.h"

namespace tessaly {

// Rooms that are still being built are passed over.
__attribute__((weak)) void add_online(py::module_&);

void add_rooms(py::module_& module) {
    for (const auto add : {&add_help, &add_settings, &add_account, &add_signin, &add_dashboard, &add_friends,
                           &add_table, &add_screen, &add_round, &add_online, &add_tour, &add_startup}) {
        if (add) add(module);
    }
}

}  // namespace tessaly
