/*
 * Saves and loads whole files through IFileStorage, rejecting an empty path before the storage is
 * called.
 */
#include "framework/core/files/FileStorageExtensions.h"

namespace Halvik {

bool SaveFile(IFileStorage& fileStorage, const std::string& path, std::span<const std::byte> bytes) {
  return !path.empty() && fileStorage.ReplaceFile(path, bytes);
}
bool SaveFile(IFileStorage& fileStorage, const std::string& path, std::string_view text) {
  return SaveFile(fileStorage, path, std::as_bytes(std::span(text)));
}

// The bytes leave the callback through the captured optional, so it stays empty when the file does
// not open or the stream is already closed.
std::optional<std::vector<std::byte>> LoadFile(IFileStorage& fileStorage, const std::string& path) {
  std::optional<std::vector<std::byte>> bytes;
  if (path.empty()) return bytes;
  fileStorage.OpenFile(path, FileMode::Open, FileAccess::Read, [&](IFileStream& stream) {
    bytes = stream.ReadBytes();
    return true;
  });
  return bytes;
}

// An exception from reading is caught inside the callback and handed over in readException. No
// text and a null readException mean that no read threw.
std::optional<std::string> LoadFile(IFileStorage& fileStorage, const std::string& path,
                                    std::exception_ptr& readException) {
  std::optional<std::string> text;
  readException = nullptr;
  if (path.empty()) return text;
  fileStorage.OpenFile(path, FileMode::Open, FileAccess::Read, [&](IFileStream& stream) {
    try {
      text = stream.ReadString();
    } catch (...) {
      readException = std::current_exception();
    }
    return text.has_value();
  });
  return text;
}

}  // namespace Halvik
