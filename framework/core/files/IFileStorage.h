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

// Writes out later what one write left in memory.
class IFileStreamFlusher {
 public:
  virtual ~IFileStreamFlusher() = default;
  virtual void Flush() = 0;
};

// An open file; closed with its last owner. Reads begin at the start of the file and leave the position at its end,
// where writes go on. Safe on any thread. Failures throw std::system_error.
class IFileStream {
 public:
  using Flusher = std::shared_ptr<IFileStreamFlusher>;

  virtual ~IFileStream() = default;

  virtual std::optional<std::string> ReadString() = 0;
  virtual std::optional<std::vector<std::byte>> ReadBytes() = 0;
  virtual std::vector<std::string> ReadLines(std::uint32_t offset = 0, std::uint32_t linesToRead = 0) = 0;
  virtual bool ProcessLines(FunctionRef<void(std::string_view line)> processSingleLineAction) = 0;

  // With `flush` the content is written at once, else it waits for the flusher, the next flush or the end.
  virtual bool Write(std::string_view content, bool flush, Flusher* flusher = nullptr) = 0;
  virtual bool Write(std::span<const std::string> lines, bool flush, Flusher* flusher = nullptr) = 0;
  virtual bool Write(std::span<const std::byte> data, bool flush, Flusher* flusher = nullptr) = 0;

  // Flushes and closes; from then on reads give nothing and writes false.
  virtual void Dispose() = 0;
};

// The only way to the player's files. Paths are relative to the data folder and never leave it. Most failures are
// logged and answered with none or false; a full disk is announced as DiskIsFullEventData. Safe on any thread.
class IFileStorage {
 public:
  using OnStreamOpened = FunctionRef<bool(IFileStream& stream)>;

  virtual ~IFileStorage() = default;

  virtual const std::string& PersistentDataPath() const = 0;

  // What the callback answers; false when the file cannot be opened.
  virtual bool OpenFile(const std::string& localPath, FileMode fileMode, FileAccess access,
                        OnStreamOpened onStreamOpened) = 0;
  // For who tries again and again, `reportsFailure` keeps the log from filling with it.
  virtual std::shared_ptr<IFileStream> GetFileStream(const std::string& localPath, FileMode fileMode, FileAccess access,
                                                     bool reportsFailure = true) = 0;
  // Puts the content in the place of the file: whatever happens meanwhile, the file holds the old or the new one whole.
  virtual bool ReplaceFile(const std::string& localPath, std::span<const std::byte> content) = 0;

  // Relative paths; none after a failure.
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
  // Joined from several parts; empty ones are left out.
  template <class... TParts>
  std::string GetAbsolutePath(const std::string& first, const std::string& second, const TParts&... others) const {
    const bool needsSeparator = !first.empty() && !second.empty();
    return GetAbsolutePath(second.starts_with('/') ? second : first + (needsSeparator ? "/" : "") + second, others...);
  }
  virtual bool CopyFile(const std::string& source, const std::string& destination, bool overwrite) = 0;
};

}  // namespace Halvik
