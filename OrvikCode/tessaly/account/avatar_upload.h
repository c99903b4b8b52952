#pragma once

#include <string>

namespace tessaly {

// Makes the picture an avatar and sends it to the account; a problem is said on the status line. UI thread
// only.
void process_avatar_now(const std::string& file_path);

// The same a moment later.
void start_avatar_processing(const std::string& file_path);

}  // namespace tessaly
