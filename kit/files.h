// Files that are always whole: whoever reads one sees the old content or the new, never a part of it,
// wherever the writer was stopped. They belong to the user alone (mode 0600).
// Failures are Python's OSError.
#pragma once

#include <string>

namespace kit {

// Writes the file anew, replacing what was there.
void write_file(const std::string& path, const std::string& content);

// Writes the file unless there is one already; answers whether this call made it.
bool create_file(const std::string& path, const std::string& content);

std::string read_file(const std::string& path);

// For a file that is read first and saved over later: one that is there but could not be opened holds what
// nobody has seen. check_seen() fails for it until it has been read.
std::string read_before_saving(const std::string& path);
void check_seen(const std::string& path);

}  // namespace kit
