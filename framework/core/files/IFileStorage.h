#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/FunctionRef.h"

namespace Halvik {

enum class FileMode { CreateNew, Create, Open, OpenOrCreate, Truncate, Append };
enum class FileAccess { Read, Write, ReadWrite };

// Flushes the data that a write left buffered.
class IFileStreamFlusher {
 public:
  virtual ~IFileStreamFlusher() = default;
  virtual void Flush() = 0;
};

// An open file, closed on destruction. Reads start at the beginning and leave the position at the end, where writes
// continue. Thread-safe. Failures throw std::system_error.
class IFileStream {
 public:
  using Flusher = std::shared_ptr<IFileStreamFlusher>;

  virtual ~IFileStream() = default;

  virtual std::optional<std::string> ReadString() = 0;
  virtual std::optional<std::vector<std::byte>> ReadBytes() = 0;
  virtual std::vector<std::string> ReadLines(std::uint32_t offset = 0, std::uint32_t linesToRead = 0) = 0;
  virtual bool ProcessLines(FunctionRef<void(std::string_view line)> processSingleLineAction) = 0;

  // Without `flush`, the content stays buffered until the flusher runs, the next flush, or Dispose.
  virtual bool Write(std::string_view content, bool flush, Flusher* flusher = nullptr) = 0;
  virtual bool Write(std::span<const std::string> lines, bool flush, Flusher* flusher = nullptr) = 0;
  virtual bool Write(std::span<const std::byte> data, bool flush, Flusher* flusher = nullptr) = 0;

  // Flushes and closes the file. Later reads return nothing and writes return false.
  virtual void Dispose() = 0;
};

// Thread-safe access to the player's files. Paths are relative to the data folder and cannot leave it. Most failures
// are logged and return null, nullopt or false; a full disk publishes DiskIsFullEventData.
class IFileStorage {
 public:
  using OnStreamOpened = FunctionRef<bool(IFileStream& stream)>;

  virtual ~IFileStorage() = default;

  virtual const std::string& PersistentDataPath() const = 0;

  // Returns the callback's result, or false if the file cannot be opened.
  virtual bool OpenFile(const std::string& localPath, FileMode fileMode, FileAccess access,
                        OnStreamOpened onStreamOpened) = 0;
  // Pass false for `reportsFailure` when retrying, to avoid flooding the log.
  virtual std::shared_ptr<IFileStream> GetFileStream(const std::string& localPath, FileMode fileMode, FileAccess access,
                                                     bool reportsFailure = true) = 0;
  // Replaces the file's content atomically.
  virtual bool ReplaceFile(const std::string& localPath, std::span<const std::byte> content) = 0;

  // Returns relative paths, or nullopt on failure.
  virtual std::optional<std::vector<std::string>> GetAllFilesInDirectory(const std::string& localDirectoryPath,
                                                                         bool recursive,
                                                                         const std::string& searchPattern = "*") = 0;
  virtual std::optional<std::vector<std::string>> GetAllDirectories(const std::string& localDirectoryPath,
                                                                    bool recursive,
                                                                    const std::string& searchPattern = "*") = 0;

  virtual bool RemoveFile(const std::string& localPath) = 0;
  virtual bool RemoveDirectory(const std::string& localPath, bool recursive) = 0;
  virtual bool CreateDirectory(const std::string& localPath) = 0;
  virtual bool FileExists(const std::string& localPath) = 0;
  virtual std::int64_t GetFileSize(const std::string& localPath) = 0;
  virtual bool IsFileEmpty(const std::string& localPath) = 0;
  virtual bool DirectoryExists(const std::string& localPath) = 0;
  virtual bool MoveFile(const std::string& source, const std::string& destination, bool overwrite) = 0;
  // Throws std::invalid_argument when the path leaves the data folder.
  virtual std::string GetAbsolutePath(const std::string& localPath = {}) const = 0;
  // Joins the parts, skipping empty ones.
  template <class... TParts>
  std::string GetAbsolutePath(const std::string& first, const std::string& second, const TParts&... others) const {
    const bool needsSeparator = !first.empty() && !second.empty();
    return GetAbsolutePath(second.starts_with('/') ? second : first + (needsSeparator ? "/" : "") + second, others...);
  }
  virtual bool CopyFile(const std::string& source, const std::string& destination, bool overwrite) = 0;
};

}  // namespace Halvik
