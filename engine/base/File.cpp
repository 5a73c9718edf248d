/*
 * Reads whole files, and writes them either in place or by filling a sibling file and renaming it
 * over the original. Writing goes through Descriptor, which owns a POSIX descriptor and turns
 * failed calls into exceptions. ReserveReplacement and ReplaceFile share the sibling's name, which
 * is how space reserved by one reaches the other. Growth is charged to SimulatedDisk before the
 * real call is made.
 */
#include "engine/base/File.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <memory>
#include <system_error>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace Engine {
namespace {

class Descriptor {
 public:
  Descriptor(const std::filesystem::path& path, int flags) : _path(path), _number(::open(path.c_str(), flags, 0600)) {
    Check(_number >= 0, "open");
  }
  ~Descriptor() {
    if (_number >= 0) ::close(_number);
  }
  Descriptor(const Descriptor&) = delete;

  void Write(std::string_view content) {
    // The content's size is taken as the file's end, so Write must start at offset 0 and be called
    // once per descriptor.
    Check(SimulatedDisk::Grow(_number, std::ssize(content)), "write");
    // The system may accept only part of the data, so the loop goes on with the rest, and it
    // retries after a signal.
    while (!content.empty()) {
      const ssize_t written = ::write(_number, content.data(), content.size());
      if (written < 0 && errno == EINTR) continue;
      Check(written >= 0, "write");
      content.remove_prefix(static_cast<std::size_t>(written));
    }
  }
  void Allocate(std::size_t size) {
    const auto end = static_cast<off_t>(size);
    Check(SimulatedDisk::Grow(_number, end), "allocate");
    // posix_fallocate returns its error instead of setting errno, where Check looks for it.
    errno = ::posix_fallocate(_number, 0, end);
    Check(errno == 0, "allocate");
  }
  void CutAt(std::size_t size) { Check(::ftruncate(_number, static_cast<off_t>(size)) == 0, "truncate"); }
  void Flush() { Check(::fsync(_number) == 0, "flush"); }

 private:
  void Check(bool isFine, const char* what) const {
    if (!isFine) throw std::system_error(errno, std::generic_category(), std::string(what) + " " + _path.string());
  }

  // Only a reference, so the path must outlive the descriptor.
  const std::filesystem::path& _path;
  int _number;
};

[[noreturn]] void ThrowUnreadable(const std::filesystem::path& file) {
  throw std::system_error(errno, std::generic_category(), "read " + file.string());
}

std::filesystem::path ReplacementOf(std::filesystem::path file) {
  // Staying in the same directory keeps the later rename within one file system.
  return file += ".new";
}

}  // namespace

std::optional<std::string> ReadFile(const std::filesystem::path& file) {
  std::unique_ptr<std::FILE, int (*)(std::FILE*)> opened(std::fopen(file.c_str(), "rbe"), std::fclose);
  if (!opened) {
    // ENOTDIR means that a parent in the path is not a directory, so the file cannot exist either.
    if (errno == ENOENT || errno == ENOTDIR) return {};
    ThrowUnreadable(file);
  }
  std::string content;
  struct stat status{};
  // The size is only a hint for the allocation. The loop below reads to the end whatever it says.
  if (::fstat(::fileno(opened.get()), &status) == 0) content.reserve(static_cast<std::size_t>(status.st_size));
  char part[65536];
  while (std::size_t size = std::fread(part, 1, sizeof(part), opened.get())) content.append(part, size);
  // fread returns 0 both at the end and on an error, and only ferror tells them apart.
  if (std::ferror(opened.get())) ThrowUnreadable(file);
  return content;
}

void OverwriteFile(const std::filesystem::path& file, std::string_view content, bool survivesPowerCut) {
  // Without O_TRUNC the old blocks stay allocated and can be reused. If 60 bytes replace 100,
  // CutAt then drops the last 40.
  Descriptor written(file, O_WRONLY | O_CREAT | O_CLOEXEC);
  written.Write(content);
  written.CutAt(content.size());
  if (survivesPowerCut) written.Flush();
}

void ReplaceFile(const std::filesystem::path& file, std::string_view content, bool survivesPowerCut) {
  const std::filesystem::path next = ReplacementOf(file);
  try {
    // This keeps the space that ReserveReplacement has allocated. Without fsync, a power cut after the rename could
    // leave an empty file.
    OverwriteFile(next, content, survivesPowerCut);
  } catch (...) {
    // The error_code overload does not throw, so a failed cleanup cannot hide the original
    // exception.
    std::error_code ignored;
    std::filesystem::remove(next, ignored);
    throw;
  }
  std::filesystem::rename(next, file);
  if (!survivesPowerCut) return;
  // Flushing the directory makes the rename itself durable. A bare file name has an empty parent,
  // hence ".".
  Descriptor(file.parent_path().empty() ? "." : file.parent_path(), O_RDONLY | O_DIRECTORY | O_CLOEXEC).Flush();
}

void ReserveReplacement(const std::filesystem::path& file, std::size_t size) {
  Descriptor(ReplacementOf(file), O_WRONLY | O_CREAT | O_CLOEXEC).Allocate(size);
}

std::int64_t FreeSpace(const std::filesystem::path& path) {
  std::error_code unknown;
  const auto free = static_cast<std::int64_t>(std::filesystem::space(path, unknown).available);
  // If the query fails, the space counts as unlimited, so an unknown disk is not mistaken for a
  // full one.
  return std::min<std::int64_t>(unknown ? INT64_MAX : free, SimulatedDisk::FreeBytes);
}

bool SimulatedDisk::Grow(int descriptor, std::int64_t end) {
  if (FreeBytes == Unlimited) return true;
  struct stat file{};
  ::fstat(descriptor, &file);
  // Only growth costs space: with 60 bytes free, taking a 100-byte file to 150 leaves 10, and
  // rewriting its first 80 costs nothing.
  const std::int64_t growth = std::max<std::int64_t>(end - file.st_size, 0);
  if (growth > FreeBytes) {
    errno = ENOSPC;
    return false;
  }
  FreeBytes -= growth;
  return true;
}

}  // namespace Engine
