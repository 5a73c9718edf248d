#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

// The whole file; none when there is no such file. Throws std::system_error when it is there but cannot be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Puts `content` in place of the file, which is the old or the new one as a whole at any moment, also after a crash or
// on a full disk. Throws std::system_error when it could not; the old file is still there then. Not for several threads
// that write the same file at once. To survive a power cut too it waits for the disk, which can take longer than a frame.
void ReplaceFile(const std::filesystem::path& file, std::string_view content, bool survivesPowerCut = true);

}  // namespace Engine
