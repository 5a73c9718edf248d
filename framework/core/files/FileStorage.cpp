/*
 * Reads, writes and manages files below one data folder, addressed by local paths. Most operations
 * run through Guarded, which takes the lock; inside it Resolve turns the local path into an
 * absolute one, and an exception becomes a report and a default result. Reports go to the log,
 * except for a full disk, which raises an event once and stays quiet until ReplaceFile has saved
 * enough again. Opened streams send their later disk-full errors to the same Report.
 */
#include "framework/core/files/FileStorage.h"

#include <system_error>

#include <fnmatch.h>
#include <sys/stat.h>

#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "framework/core/EventsHub.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/DiskIsFullEventData.h"
#include "framework/core/files/FileStream.h"

namespace Halvik {

ENUM(FileMode, CreateNew, Create, Open, OpenOrCreate, Truncate, Append);
ENUM(FileAccess, Read, Write, ReadWrite);

namespace fs = std::filesystem;

namespace {

// Folders are accessible to the owner only, because they hold account data.
bool MakeFolders(const fs::path& folder) {
  // An empty path or an existing folder ends the recursion that creates missing parents. The
  // result is true only if this call created the last folder itself.
  if (folder.empty() || fs::is_directory(folder)) return false;
  MakeFolders(folder.parent_path());
  if (mkdir(folder.c_str(), 0700) == 0) return true;
  // Another thread or process may create the folder between the check and mkdir, which is no
  // error.
  if (errno != EEXIST || !fs::is_directory(folder)) throw std::system_error(errno, std::generic_category(), folder);
  return false;
}

// Does not sync to disk, because settings are saved during a frame.
void Replace(const fs::path& file, std::string_view content) {
  MakeFolders(file.parent_path());
  Engine::ReplaceFile(file, content, false);
}

}  // namespace

FileStorage::FileStorage(const std::string& persistentDataPath)
    : _persistentDataPath(fs::absolute(persistentDataPath).lexically_normal()) {
  // Normalizing keeps a trailing slash: "/data/app/" must become "/data/app", because Resolve
  // expects a slash right after this prefix and List cuts one character more than its length.
  if (_persistentDataPath.ends_with('/')) _persistentDataPath.pop_back();
  MakeFolders(_persistentDataPath);
}

bool FileStorage::IsDiskFullException(const std::exception_ptr& e) {
  try {
    // Rethrowing is how the type of a stored exception is found. A null pointer falls through to
    // false, and an exceeded disk quota counts as a full disk.
    if (e) std::rethrow_exception(e);
  } catch (const std::system_error& error) {
    return error.code() == std::errc::no_space_on_device || error.code().value() == EDQUOT;
  } catch (...) {
  }
  return false;
}

void FileStorage::Report(const std::exception_ptr& error) {
  if (!IsDiskFullException(error)) {
    _logger->Exception(error);
    return;
  }
  // exchange returns the old value, so when several threads fail at once only one of them raises
  // the event.
  if (_isDiskFull.exchange(true) || !Services::Initialized()) return;
  Services::Core()->EventsHub->Rise(std::make_shared<DiskIsFullEventData>(error));
}

template <class F>
auto FileStorage::Guarded(F action, bool reportsFailure) -> decltype(action()) {
  try {
    // Declared inside the try block, so the lock is released before the handler runs. Otherwise a
    // logger or event listener that uses the storage would deadlock, as the mutex is not
    // recursive. For the same reason, actions must not call methods that use Guarded.
    std::scoped_lock guard(_sync);
    return action();
  } catch (...) {
    if (reportsFailure) Report(std::current_exception());
    // Gives false, a null stream or an empty optional, depending on the action.
    return {};
  }
}

FileStorage::Path FileStorage::Resolve(const std::string& localPath) const {
  // The system would read "..<NUL>x" as "..".
  if (localPath.find('\0') != std::string::npos) throw std::invalid_argument("path contains a null character");
  // Normalizing a path takes longer than asking the system for the file, and most paths do not need it.
  const bool isNormal = !localPath.empty() && !localPath.starts_with('/') && !localPath.starts_with('.') &&
                        !localPath.ends_with('/') && localPath.find("//") == std::string::npos &&
                        localPath.find("/.") == std::string::npos;
  // Without a leading dot or "/." there can be no "." or ".." component, so plain joining stays
  // inside the folder. Harmless names such as ".cache" just take the slower way below.
  if (isNormal) return _persistentDataPath + '/' + localPath;
  // An absolute local path replaces the data folder in this join, so it passes the check below
  // only if it already points inside.
  Path path = (Path(_persistentDataPath) / localPath).lexically_normal();
  if (path.has_relative_path() && !path.has_filename()) path = path.parent_path();  // "folder/"
  const std::string& text = path.native();
  // The character after the prefix matters: with the folder "/data/app", the path "../app2/x"
  // becomes "/data/app2/x", which starts with the same text but is outside.
  const bool isInside = text.starts_with(_persistentDataPath) &&
                        (text.size() == _persistentDataPath.size() || text[_persistentDataPath.size()] == '/');
  if (!isInside) throw std::invalid_argument("path leaves the data folder: " + localPath);
  return path;
}

std::string FileStorage::GetAbsolutePath(const std::string& localPath) const {
  return Resolve(localPath);
}

std::shared_ptr<IFileStream> FileStorage::GetFileStream(const std::string& localPath, FileMode fileMode,
                                                        FileAccess access, bool reportsFailure) {
  return Guarded(
      [&]() -> std::shared_ptr<IFileStream> {
        const Path path = Resolve(localPath);
        // Open and Truncate need an existing file, so creating folders for them would be
        // pointless.
        if (fileMode != FileMode::Open && fileMode != FileMode::Truncate) MakeFolders(path.parent_path());
        // The weak pointer keeps an open stream from extending the life of the storage. Of the
        // errors passed to this callback, only a full disk is reported.
        return FileStream::Open(path, fileMode, access, [storage = weak_from_this()](const std::exception_ptr& error) {
          auto self = storage.lock();
          if (self && IsDiskFullException(error)) self->Report(error);
        });
      },
      reportsFailure);
}

bool FileStorage::OpenFile(const std::string& localPath, FileMode fileMode, FileAccess access,
                           OnStreamOpened onStreamOpened) {
  const std::shared_ptr<IFileStream> stream = GetFileStream(localPath, fileMode, access, true);
  if (!stream) {
    if (Services::Initialized()) {
      Services::Log()->Warning("OpenFile IFileStream is null", {localPath, Format("{0} {1}", fileMode, access)});
    }
    return false;
  }
  // The lock was released after opening, so the callback may use the storage itself. Its result is
  // returned, so false can mean a failed open or a callback that returned false.
  const bool result = onStreamOpened(*stream);
  stream->Dispose();
  return result;
}

bool FileStorage::ReplaceFile(const std::string& localPath, std::span<const std::byte> content) {
  return Guarded([&] {
    const Path path = Resolve(localPath);
    try {
      Replace(path, {reinterpret_cast<const char*>(content.data()), content.size()});
    } catch (...) {
      // Remembers the largest content that could not be written, whatever the error was. An
      // invalid path throws before this block and does not count.
      _largestUnsaved = std::max(_largestUnsaved, content.size());
      throw;
    }
    // If 5000 bytes failed, a later save of 200 bytes succeeds without ending the disk-full state;
    // a save of 5000 or more ends it, and the next failure raises the event again.
    if (content.size() < _largestUnsaved) return true;  // small files still fit on an almost full disk
    _largestUnsaved = 0;
    _isDiskFull = false;
    return true;
  });
}

std::optional<std::vector<std::string>> FileStorage::List(const std::string& localPath, bool recursive,
                                                          const std::string& pattern, bool directories) {
  return Guarded([&]() -> std::optional<std::vector<std::string>> {
    std::vector<std::string> found;
    const Path folder = Resolve(localPath);
    // A missing folder gives an empty list, while an empty optional means that listing failed.
    if (!fs::is_directory(folder)) return found;
    auto take = [&](const fs::directory_entry& entry) {
      if (entry.is_directory() != directories) return;
      // The pattern is matched against the name alone, not the path. Without flags, "*" also
      // matches names that start with a dot.
      if (fnmatch(pattern.c_str(), entry.path().filename().c_str(), 0) != 0) return;
      // Relative to the data folder and not to the listed one, so results can be passed back to
      // the other methods: listing "saves" gives "saves/a.txt".
      found.push_back(entry.path().native().substr(_persistentDataPath.size() + 1));
    };
    if (recursive) {
      for (const auto& entry : fs::recursive_directory_iterator(folder)) take(entry);
    } else {
      for (const auto& entry : fs::directory_iterator(folder)) take(entry);
    }
    // Directory iteration has no defined order.
    std::ranges::sort(found);
    return found;
  });
}

std::optional<std::vector<std::string>> FileStorage::GetAllFilesInDirectory(const std::string& localDirectoryPath,
                                                                            bool recursive,
                                                                            const std::string& searchPattern) {
  return List(localDirectoryPath, recursive, searchPattern, false);
}
std::optional<std::vector<std::string>> FileStorage::GetAllDirectories(const std::string& localDirectoryPath,
                                                                       bool recursive,
                                                                       const std::string& searchPattern) {
  return List(localDirectoryPath, recursive, searchPattern, true);
}

bool FileStorage::RemoveFile(const std::string& localPath) {
  return Guarded([&] {
    const Path path = Resolve(localPath);
    // The directory check is needed because remove also deletes empty folders. A missing file
    // gives false without a report.
    return !fs::is_directory(path) && fs::remove(path);
  });
}
bool FileStorage::RemoveDirectory(const std::string& localPath, bool recursive) {
  return Guarded([&] {
    const Path path = Resolve(localPath);
    // Without `recursive`, a folder that still has content makes remove throw, which is reported
    // and returns false.
    return fs::is_directory(path) && (recursive ? fs::remove_all(path) > 0 : fs::remove(path));
  });
}
bool FileStorage::CreateDirectory(const std::string& localPath) {
  // Also false if the folder already exists.
  return Guarded([&] { return MakeFolders(Resolve(localPath)); });
}
// FileExists and GetFileSize take no lock, so that the main thread does not wait while a pool thread syncs a large
// file.
bool FileStorage::FileExists(const std::string& localPath) {
  try {
    const fs::file_status status = fs::status(Resolve(localPath));
    return fs::exists(status) && !fs::is_directory(status);
  } catch (...) {
    Report(std::current_exception());
    return false;
  }
}
bool FileStorage::DirectoryExists(const std::string& localPath) {
  return Guarded([&] { return fs::is_directory(Resolve(localPath)); });
}
std::int64_t FileStorage::GetFileSize(const std::string& localPath) {
  try {
    std::error_code missing;
    // With the error code, a missing file gives 0 without a report; Resolve can still throw for an
    // invalid path.
    const std::uintmax_t size = fs::file_size(Resolve(localPath), missing);
    return missing ? 0 : static_cast<std::int64_t>(size);
  } catch (...) {
    Report(std::current_exception());
    return 0;
  }
}

bool FileStorage::Transfer(const std::string& source, const std::string& destination, bool overwrite,
                           bool keepsSource) {
  return Guarded([&] {
    const Path from = Resolve(source);
    const Path to = Resolve(destination);
    if (!fs::exists(from) || fs::is_directory(from)) return false;
    // Nothing needs to be done for the same file, even when overwriting is not allowed.
    if (from == to) return true;
    if (fs::exists(to) && !overwrite) return false;
    MakeFolders(to.parent_path());
    if (keepsSource) {
      // The whole file is held in memory, so that the destination is written the same way as in
      // ReplaceFile.
      const auto content = FileStream::Open(from, FileMode::Open, FileAccess::Read)->ReadBytes();
      Replace(to, {reinterpret_cast<const char*>(content->data()), content->size()});
    } else {
      // Rename itself replaces an existing destination file, so there is no separate delete that
      // could lose it if the move fails.
      fs::rename(from, to);
    }
    return true;
  });
}
bool FileStorage::MoveFile(const std::string& source, const std::string& destination, bool overwrite) {
  return Transfer(source, destination, overwrite, false);
}
bool FileStorage::CopyFile(const std::string& source, const std::string& destination, bool overwrite) {
  return Transfer(source, destination, overwrite, true);
}

}  // namespace Halvik
