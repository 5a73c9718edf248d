#pragma once

#include <filesystem>
#include <string_view>

namespace Server {

// Both functions return once the data is on the disk, and throw std::system_error on failure.

// Creates or replaces a file atomically: after a crash it has either the old or the new content.
void ReplaceFileDurably(const std::filesystem::path& file, std::string_view content);

// Appends to an existing file. After a crash or a failure the file may end with only a part of `content`.
void AppendToFileDurably(const std::filesystem::path& file, std::string_view content);

}  // namespace Server
