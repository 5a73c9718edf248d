#pragma once

#include "framework/core/files/IFileStorage.h"

// Whole files at once.

namespace Halvik {

// Whatever happens meanwhile, the file holds the old or the new content.
bool SaveFile(IFileStorage& fileStorage, const std::string& path, std::span<const std::byte> bytes);
bool SaveFile(IFileStorage& fileStorage, const std::string& path, std::string_view text);

// None when the file cannot be opened or read.
std::optional<std::vector<std::byte>> LoadFile(IFileStorage& fileStorage, const std::string& path);
std::optional<std::string> LoadFile(IFileStorage& fileStorage, const std::string& path,
                                    std::exception_ptr& readException);

}  // namespace Halvik
