#pragma once

#include <atomic>
#include <map>
#include <mutex>

#include "framework/core/IMainThreadTicker.h"
#include "framework/core/files/ILocalDataStorage.h"

namespace Halvik {

class IFileStorage;
class IUnixTimeProvider;
class ServiceLocator;

// A thread-safe store backed by the JSON file "halvik/<file path>", which maps prefix + tag to the serialized value.
// The file is written in the frame after a change.
class JsonFileLocalDataStorage : public ILocalDataStorage, public IMainThreadTicker, public Tracked {
 public:
  // Creates a store that saves automatically, at the latest when the application quits.
  static std::shared_ptr<JsonFileLocalDataStorage> Create(ServiceLocator& services, std::string prefix,
                                                          const std::string& filePath);
  JsonFileLocalDataStorage(const std::shared_ptr<ILogger>& logger, std::shared_ptr<IFileStorage> fileStorage,
                           std::shared_ptr<IUnixTimeProvider> unixTimeProvider, std::string prefix,
                           const std::string& filePath);

  void Delete(const std::string& tag) override;
  void Write() override;
  void LoadBackupFile(const std::string& prefix, std::string_view tags = {}) override;
  bool HasBackupFile(const std::string& prefix) const override;
  void MakeBackupFile(const std::string& prefix) override;

  // Writes the file if anything changed. Retries a few seconds after a failure.
  void Tick() override;

 protected:
  void SaveText(const std::string& tag, const std::string& text) override;
  std::optional<std::string> LoadText(const std::string& tag) override;
  void ReportUnreadable(const std::string& tag, const std::type_info& type) override;

 private:
  using Texts = std::map<std::string, std::string>;

  // Parses the file. Logs an error and returns nullopt if it is unreadable.
  std::optional<Texts> Read(const std::string& path);
  void BackUpUnreadableFile(const std::string& path, std::string_view why, std::string_view cause);
  std::string BackupPath(const std::string& prefix) const;
  void MarkChanged();
  void OnApplicationQuit();

  const std::string _prefix;
  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IFileStorage> _fileStorage;
  const std::shared_ptr<IUnixTimeProvider> _unixTimeProvider;
  const std::string _filePath;

  std::recursive_mutex _sync;
  Texts _dataSerialized;
  std::atomic<bool> _delayedSave{false};
  std::optional<std::int64_t> _failedAt;      // in Unix seconds
  std::optional<std::string> _pendingBackup;  // an unreadable file must be moved here before it is overwritten
  bool _hasQuit = false;
};

}  // namespace Halvik
