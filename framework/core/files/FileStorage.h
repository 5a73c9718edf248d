/*
 * Confines file operations to one data folder and turns their failures into return values.
 * Operations that use _sync run one at a time, but an opened stream is used outside the lock, so
 * its reads and writes are not ordered with them. _isDiskFull and _largestUnsaved together decide
 * when a full disk is announced again.
 */
#pragma once

#include <atomic>
#include <filesystem>
#include <mutex>

#include "framework/core/ILogger.h"
#include "framework/core/files/IFileStorage.h"

namespace Halvik {

// Must be owned by a shared_ptr: streams get a weak pointer to the storage, and without an owner
// it would be empty and their disk-full errors would be dropped.
class FileStorage : public IFileStorage, public std::enable_shared_from_this<FileStorage> {
 public:
  // Creates the data folder if it is missing.
  explicit FileStorage(const std::string& persistentDataPath);

  static bool IsDiskFullException(const std::exception_ptr& e);

  const std::string& PersistentDataPath() const override { return _persistentDataPath; }

  bool OpenFile(const std::string& localPath, FileMode fileMode, FileAccess access,
                OnStreamOpened onStreamOpened) override;
  // Returns null on failure; with `reportsFailure` false, a failed open is neither logged nor
  // announced.
  std::shared_ptr<IFileStream> GetFileStream(const std::string& localPath, FileMode fileMode, FileAccess access,
                                             bool reportsFailure) override;
  // Success is also what ends the disk-full state, if the content is at least as large as the
  // largest that failed.
  bool ReplaceFile(const std::string& localPath, std::span<const std::byte> content) override;

  // An empty optional means failure; a missing folder gives an empty list.
  std::optional<std::vector<std::string>> GetAllFilesInDirectory(const std::string& localDirectoryPath, bool recursive,
                                                                 const std::string& searchPattern) override;
  std::optional<std::vector<std::string>> GetAllDirectories(const std::string& localDirectoryPath, bool recursive,
                                                            const std::string& searchPattern) override;

  bool RemoveFile(const std::string& localPath) override;
  bool RemoveDirectory(const std::string& localPath, bool recursive) override;
  bool CreateDirectory(const std::string& localPath) override;
  bool FileExists(const std::string& localPath) override;
  std::int64_t GetFileSize(const std::string& localPath) override;
  // Also true for a file that is missing or whose size cannot be read, since GetFileSize returns 0
  // for these.
  bool IsFileEmpty(const std::string& localPath) override { return GetFileSize(localPath) < 1; }
  bool DirectoryExists(const std::string& localPath) override;
  bool MoveFile(const std::string& source, const std::string& destination, bool overwrite) override;
  using IFileStorage::GetAbsolutePath;
  // Does not go through Guarded, so an invalid path throws to the caller.
  std::string GetAbsolutePath(const std::string& localPath) const override;
  bool CopyFile(const std::string& source, const std::string& destination, bool overwrite) override;

 private:
  using Path = std::filesystem::path;

  // Throws when the path leaves the data folder.
  Path Resolve(const std::string& localPath) const;
  // Runs the action under the lock. On an exception, reports it after unlocking and returns a default value.
  template <class F>
  auto Guarded(F action, bool reportsFailure = true) -> decltype(action());
  std::optional<std::vector<std::string>> List(const std::string& localPath, bool recursive, const std::string& pattern,
                                               bool directories);
  // Shared by MoveFile and CopyFile. Returns false if the source is missing or a folder, or if the
  // destination exists and `overwrite` is false.
  bool Transfer(const std::string& source, const std::string& destination, bool overwrite, bool keepsSource);
  // Must be called without holding _sync, because it runs logger and event code.
  void Report(const std::exception_ptr& error);

  // Absolute, normalized and without a trailing slash. Not changed after construction, so it is
  // read without the lock.
  std::string _persistentDataPath;
  std::mutex _sync;
  // Avoids an ownership cycle: the services' logger owns this storage.
  const std::shared_ptr<ILogger> _logger = LoggerFor("FILE_STORAGE");
  // Atomic because Report sets it outside the lock.
  std::atomic<bool> _isDiskFull{false};
  // Size in bytes, or 0 if no write has failed since the last reset.
  std::size_t _largestUnsaved = 0;  // guarded by _sync
};

}  // namespace Halvik
