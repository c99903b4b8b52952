#pragma once

#include "OrvikCode/tessaly/screen/table_widgets.h"

namespace tessaly {

// The status line of the table, across its whole width.
py::object message_bar(const Table& table);

}  // namespace tessaly
