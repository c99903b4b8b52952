#include "OrvikCode/tessaly/account/avatar_upload.h"

namespace tessaly {

void start_avatar_processing(const std::string&) {}

}  // namespace tessaly
