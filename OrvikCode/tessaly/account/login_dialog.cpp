#include "OrvikCode/tessaly/account/login_dialog.h"

namespace tessaly {

void open_login_popup() {}

}  // namespace tessaly
