#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/files/IFileStorage.h"
#include "framework/diagnostics/console/IShell.h"

namespace Halvik::DevConsole {

class IHistoryStorage {
 public:
  virtual ~IHistoryStorage() = default;
  virtual void StoreCommand(const std::string& command) = 0;
  virtual std::vector<std::string> Load() = 0;  // oldest first; may contain empty lines
};

// Keeps typed lines in a file. Without a storage, or if the file fails, it keeps nothing.
class HistoryStorage final : public IHistoryStorage {
 public:
  static constexpr const char* Path = "halvik/console/history";

  // Cuts the file to its last `maxHistoryStored` lines, counting the empty one at its end.
  HistoryStorage(IFileStorage* fileStorage, std::size_t maxHistoryStored);

  void StoreCommand(const std::string& command) override;
  std::vector<std::string> Load() override;

 private:
  std::shared_ptr<IFileStream> _file;
};

class History final : public IHistory {
 public:
  explicit History(std::unique_ptr<IHistoryStorage> storage);

  // Ignores an empty line. A secret line can be recalled in this run, but is not stored.
  void Add(const std::string& command, bool isSecret = false);
  void ResetToLatest() { _currentIndex = _data.size(); }

  std::optional<std::string> GetCurrent() const override;
  void MoveToNext() override;
  void MoveToPrevious() override;

 private:
  std::vector<std::string> _data;  // oldest first
  std::size_t _currentIndex = 0;
  const std::unique_ptr<IHistoryStorage> _storage;
};

}  // namespace Halvik::DevConsole
