#pragma once

#include <functional>
#include <mutex>

#include "framework/core/files/IFileStorage.h"

namespace Halvik {

class FileStream : public IFileStream, public std::enable_shared_from_this<FileStream> {
 public:
  // Called before the exception propagates to the writer.
  using OnWriteFailed = std::function<void(const std::exception_ptr& error)>;

  FileStream(int descriptor, std::string path, OnWriteFailed onWriteFailed = {});
  ~FileStream() override;

  // Throws std::system_error. New files are accessible to the owner only, because they may hold account data.
  static std::shared_ptr<FileStream> Open(const std::string& absolutePath, FileMode fileMode, FileAccess access,
                                          OnWriteFailed onWriteFailed = {});

  std::optional<std::string> ReadString() override;
  std::optional<std::vector<std::byte>> ReadBytes() override;
  std::vector<std::string> ReadLines(std::uint32_t offset, std::uint32_t linesToRead) override;
  bool ProcessLines(FunctionRef<void(std::string_view line)> processSingleLineAction) override;

  bool Write(std::string_view content, bool flush, Flusher* flusher) override;
  bool Write(std::span<const std::string> lines, bool flush, Flusher* flusher) override;
  bool Write(std::span<const std::byte> data, bool flush, Flusher* flusher) override;

  void Dispose() override;

 private:
  class FileStreamFlusher;

  bool IsClosed() const { return _descriptor < 0; }
  template <class TBytes>
  TBytes ReadAll();
  bool Append(std::string_view content, bool flush, Flusher* flusher);
  void Flush();

  std::recursive_mutex _syncLock;  // the ProcessLines callback may use the stream
  int _descriptor;
  const std::string _path;
  const OnWriteFailed _onWriteFailed;
  std::string _waiting;
};

}  // namespace Halvik
