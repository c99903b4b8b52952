#pragma once

#include "OrvikCode/widgetry/parts.h"

namespace tessaly {

// The colours and sizes in force, for a dialog that is about to open.
parts::Look current_look();

}  // namespace tessaly
