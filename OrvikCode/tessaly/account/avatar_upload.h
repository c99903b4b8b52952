#pragma once

#include <string>

namespace tessaly {

// Makes the picture an avatar and sends it to the account. UI thread only.
void start_avatar_processing(const std::string& file_path);

}  // namespace tessaly
