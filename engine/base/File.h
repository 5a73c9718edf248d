#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

// Returns the file's contents, or nullopt if it does not exist. Throws std::system_error on a read error.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Replaces the file atomically, even across a crash or on a full disk. Throws std::system_error on failure and leaves
// the old file intact. Concurrent writes to the same file are not supported. With `survivesPowerCut` it calls fsync,
// which can take longer than a frame.
void ReplaceFile(const std::filesystem::path& file, std::string_view content, bool survivesPowerCut = true);

}  // namespace Engine
