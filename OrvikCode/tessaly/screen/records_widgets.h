#pragma once

#include "OrvikCode/tessaly/screen/table_widgets.h"

namespace tessaly {

// What the records popup shows after a round: it borrows these each time, the table itself never shows them.
void make_records_widgets(const Table& table);

}  // namespace tessaly
