// The state of the application, by subject. Python sees every variable as an attribute of the module,
// under the same name. Whoever reads or writes it holds the interpreter lock.
#pragma once

#include "OrvikCode/tessaly/state/app.h"
#include "OrvikCode/tessaly/state/game_params.h"
#include "OrvikCode/tessaly/state/platform.h"
#include "OrvikCode/tessaly/state/records.h"
#include "OrvikCode/tessaly/state/services.h"
#include "OrvikCode/tessaly/state/settings.h"
#include "OrvikCode/tessaly/state/sounds.h"
#include "OrvikCode/tessaly/state/table_seats.h"
#include "OrvikCode/tessaly/state/texts.h"
#include "OrvikCode/tessaly/state/theme.h"
