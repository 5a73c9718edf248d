/*
 * Writes files with POSIX calls and syncs them before returning. Replacing goes through a synced
 * temporary file, a rename and a sync of the folder, in that order; appending writes in place.
 */
#include "server/base/DurableFile.h"

#include <cerrno>
#include <system_error>

#include <fcntl.h>
#include <unistd.h>

namespace Server {

namespace {

// Owns one open descriptor; a copy would close it twice.
class OpenFile {
 public:
  OpenFile(const std::filesystem::path& path, int flags)
      : _path(path), _descriptor(::open(path.c_str(), flags | O_CLOEXEC, 0666)) {
    if (_descriptor < 0) Fail("open");
  }
  OpenFile(const OpenFile&) = delete;
  OpenFile& operator=(const OpenFile&) = delete;
  ~OpenFile() { ::close(_descriptor); }

  void WriteAndSync(std::string_view content) const {
    while (!content.empty()) {
      // A write may take only a part: if 4 of 10 bytes are written, the loop goes on with 6. An
      // interrupted one is retried.
      ssize_t written = ::write(_descriptor, content.data(), content.size());
      if (written < 0 && errno != EINTR) Fail("write");
      if (written > 0) content.remove_prefix(static_cast<std::size_t>(written));
    }
    Sync();
  }

  void Sync() const {
    if (::fsync(_descriptor) != 0) Fail("sync");
  }

 private:
  [[noreturn]] void Fail(const char* action) const {
    // Saved first, because building the message may change errno.
    int error = errno;
    throw std::system_error(error, std::generic_category(), std::string("cannot ") + action + " " + _path.string());
  }

  std::filesystem::path _path;
  int _descriptor;
};

}  // namespace

void ReplaceFileDurably(const std::filesystem::path& file, std::string_view content) {
  auto temporary = file;
  // Stays in the same folder, since a rename cannot cross file systems.
  temporary += ".new";
  OpenFile output(temporary, O_WRONLY | O_CREAT | O_TRUNC);
  try {
    output.WriteAndSync(content);
    std::filesystem::rename(temporary, file);
  } catch (const std::system_error&) {
    ::unlink(temporary.c_str());
    throw;
  }
  OpenFile(std::filesystem::absolute(file).parent_path(), O_RDONLY | O_DIRECTORY).Sync();  // persists the rename
}

void AppendToFileDurably(const std::filesystem::path& file, std::string_view content) {
  // Without O_CREAT, a missing file is an error.
  OpenFile(file, O_WRONLY | O_APPEND).WriteAndSync(content);
}

}  // namespace Server
