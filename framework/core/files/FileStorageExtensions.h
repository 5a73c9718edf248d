#pragma once

#include "framework/core/files/IFileStorage.h"

// Functions that save and load whole files.

namespace Halvik {

// Replaces the file atomically.
bool SaveFile(IFileStorage& fileStorage, const std::string& path, std::span<const std::byte> bytes);
bool SaveFile(IFileStorage& fileStorage, const std::string& path, std::string_view text);

// Returns nullopt if the file cannot be opened or read.
std::optional<std::vector<std::byte>> LoadFile(IFileStorage& fileStorage, const std::string& path);
std::optional<std::string> LoadFile(IFileStorage& fileStorage, const std::string& path,
                                    std::exception_ptr& readException);

}  // namespace Halvik
