#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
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

// Overwrites the file in place, which needs no free space if the content is not longer. A crash meanwhile can leave a
// damaged file, so use it only where ReplaceFile finds the disk full.
void OverwriteFile(const std::filesystem::path& file, std::string_view content, bool survivesPowerCut = true);

// Allocates the space for the next ReplaceFile, so that it succeeds on a full disk if its content has at most `size`
// bytes. Throws std::system_error if there is not enough.
void ReserveReplacement(const std::filesystem::path& file, std::size_t size);

// Returns the free space of the disk that holds the path, in bytes.
std::int64_t FreeSpace(const std::filesystem::path& path);

// Set by tests to simulate a disk that is almost full. A file that would grow by more than FreeBytes cannot be written.
struct SimulatedDisk {
  static constexpr std::int64_t Unlimited = INT64_MAX;
  static inline std::atomic<std::int64_t> FreeBytes = Unlimited;

  // Takes the space from FreeBytes. Returns false and sets errno if there is not enough.
  static bool Grow(int descriptor, std::int64_t end);
};

}  // namespace Engine
