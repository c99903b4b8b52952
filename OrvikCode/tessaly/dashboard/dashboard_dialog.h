#pragma once

#include "OrvikCode/tessaly/dashboard/dashboard.h"

namespace tessaly {

// Opens the dialog with the settings and records in force.
void show_dashboard(DashboardContext dashboard);

}  // namespace tessaly
