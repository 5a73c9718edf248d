/*
 * Implements a file stream on a POSIX descriptor with a write buffer in memory. Writes collect in
 * _waiting until Flush passes them to the descriptor, while reads load the whole file in ReadAll.
 * One recursive lock guards the descriptor and the buffer, and a negative descriptor marks the
 * stream as closed. Dispose flushes and then closes, also when the destructor calls it.
 */
#include "framework/core/files/FileStream.h"

#include <system_error>

#include <fcntl.h>
#include <unistd.h>

#include "framework/core/util/StringExtensions.h"

namespace Halvik {

namespace {

constexpr int FlagsOf(FileMode mode) {
  switch (mode) {
    case FileMode::CreateNew:
      return O_CREAT | O_EXCL;
    case FileMode::Create:
      return O_CREAT | O_TRUNC;
    case FileMode::Open:
      return 0;
    case FileMode::OpenOrCreate:
      return O_CREAT;
    case FileMode::Truncate:
      return O_TRUNC;
    case FileMode::Append:
      return O_CREAT | O_APPEND;
  }
  return 0;
}

constexpr int FlagsOf(FileAccess access) {
  if (access == FileAccess::ReadWrite) return O_RDWR;
  return access == FileAccess::Read ? O_RDONLY : O_WRONLY;
}

// Reads errno, so call it right after the failed system call, before anything else can change it.
std::system_error Failure(const std::string& path) {
  return {errno, std::generic_category(), path};
}

}  // namespace

class FileStream::FileStreamFlusher : public IFileStreamFlusher {
 public:
  // Shared ownership keeps the stream from being destroyed while a caller still holds the flusher.
  explicit FileStreamFlusher(std::shared_ptr<FileStream> stream) : _stream(std::move(stream)) {}
  void Flush() override {
    std::scoped_lock guard(_stream->_syncLock);
    if (!_stream->IsClosed()) _stream->Flush();
  }

 private:
  std::shared_ptr<FileStream> _stream;
};

FileStream::FileStream(int descriptor, std::string path, OnWriteFailed onWriteFailed)
    : _descriptor(descriptor), _path(std::move(path)), _onWriteFailed(std::move(onWriteFailed)) {}

FileStream::~FileStream() {
  try {
    Dispose();
  } catch (const std::system_error&) {
    // The storage has been notified. Callers that need the error call Dispose explicitly.
  }
}

std::shared_ptr<FileStream> FileStream::Open(const std::string& absolutePath, FileMode fileMode, FileAccess access,
                                             OnWriteFailed onWriteFailed) {
  constexpr mode_t ownerOnly = 0600;
  const int descriptor = open(absolutePath.c_str(), FlagsOf(fileMode) | FlagsOf(access) | O_CLOEXEC, ownerOnly);
  if (descriptor < 0) throw Failure(absolutePath);
  return std::make_shared<FileStream>(descriptor, absolutePath, std::move(onWriteFailed));
}

template <class TBytes>
TBytes FileStream::ReadAll() {
  TBytes content;
  const off_t size = std::max<off_t>(lseek(_descriptor, 0, SEEK_END), 0);
  lseek(_descriptor, 0, SEEK_SET);
  // Allocate one extra byte so that the last read detects the end of the file.
  std::size_t length = 0;
  content.resize(size + 1);
  while (true) {
    const ssize_t count = read(_descriptor, content.data() + length, content.size() - length);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) throw Failure(_path);
    if (count == 0) break;
    length += count;
    // With a full buffer the next read would ask for 0 bytes, and its result of 0 would look like
    // the end of the file. A 10-byte file starts with 11 bytes, so it gets here only if it has
    // grown.
    if (length == content.size()) content.resize(2 * length);
  }
  content.resize(length);
  return content;
}

std::optional<std::string> FileStream::ReadString() {
  constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
  std::scoped_lock guard(_syncLock);
  if (IsClosed()) return std::nullopt;
  auto text = ReadAll<std::string>();
  if (text.starts_with(byteOrderMark)) text.erase(0, byteOrderMark.size());
  return text;
}

std::optional<std::vector<std::byte>> FileStream::ReadBytes() {
  std::scoped_lock guard(_syncLock);
  if (IsClosed()) return std::nullopt;
  return ReadAll<std::vector<std::byte>>();
}

std::vector<std::string> FileStream::ReadLines(std::uint32_t offset, std::uint32_t linesToRead) {
  std::vector<std::string> lines;
  std::uint32_t number = 0;
  ProcessLines([&](std::string_view line) {
    if (number++ >= offset && (linesToRead == 0 || lines.size() < linesToRead)) lines.emplace_back(line);
  });
  return lines;
}

bool FileStream::ProcessLines(FunctionRef<void(std::string_view line)> processSingleLineAction) {
  // ReadString takes the same lock again. Holding it here keeps other threads out until the last
  // callback returns.
  std::scoped_lock guard(_syncLock);
  const auto text = ReadString();
  if (text) ForEachLine(*text, processSingleLineAction);
  return text.has_value();
}

bool FileStream::Write(std::string_view content, bool flush, Flusher* flusher) {
  return !content.empty() && Append(content, flush, flusher);
}
bool FileStream::Write(std::span<const std::string> lines, bool flush, Flusher* flusher) {
  std::string content;
  for (const std::string& line : lines) {
    // Empty lines are dropped: "a", "" and "b" become "a\nb\n".
    if (!line.empty()) content += line + "\n";
  }
  return Append(content, flush, flusher);
}
bool FileStream::Write(std::span<const std::byte> data, bool flush, Flusher* flusher) {
  return Append({reinterpret_cast<const char*>(data.data()), data.size()}, flush, flusher);
}

bool FileStream::Append(std::string_view content, bool flush, Flusher* flusher) {
  std::scoped_lock guard(_syncLock);
  if (flusher != nullptr) *flusher = nullptr;
  if (IsClosed()) return false;
  _waiting += content;
  if (flush) {
    Flush();
  } else if (flusher != nullptr) {
    *flusher = std::make_shared<FileStreamFlusher>(shared_from_this());
  }
  return true;
}

void FileStream::Flush() {
  // Take the buffer first, so that data that failed to write is not retried.
  const std::string content = std::exchange(_waiting, {});
  for (std::size_t done = 0; done < content.size();) {
    // The system may take fewer bytes than asked: if it takes 4 of 10, the next call starts at
    // byte 4 with the other 6.
    const ssize_t count = write(_descriptor, content.data() + done, content.size() - done);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) {
      // Capture the error before calling the handler, which may change errno. The handler and the
      // caller get the same exception.
      auto error = std::make_exception_ptr(Failure(_path));
      if (_onWriteFailed) _onWriteFailed(error);
      std::rethrow_exception(error);
    }
    done += count;
  }
}

void FileStream::Dispose() {
  std::scoped_lock guard(_syncLock);
  if (IsClosed()) return;
  // Closes the descriptor when the scope ends, even if Flush throws. The exchange leaves -1, so a
  // second Dispose returns early and cannot close a number that the system has reused.
  struct Close {
    int& Descriptor;
    ~Close() { close(std::exchange(Descriptor, -1)); }
  } atEnd{_descriptor};
  Flush();
}

}  // namespace Halvik
