/*
 * Keeps a map of prefixed tags to texts in memory and mirrors it to one JSON file. The constructor
 * loads the file; later changes edit the map and set _delayedSave, and Tick calls Write to save
 * the whole map. Once the quit handler has run, changes are written at once. A file that cannot be
 * parsed is moved aside before a new one replaces it. The lock is recursive because methods that
 * hold it call Write.
 */
#include "framework/core/files/JsonFileLocalDataStorage.h"

#include "engine/base/Console.h"
#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/StringExtensions.h"

namespace Halvik {

namespace {
constexpr std::int64_t SecondsBetweenTries = 5;

std::string PathOf(const std::string& filePath, ILogger& logger, const IUnixTimeProvider& clock) {
  if (!filePath.empty()) return "halvik/" + filePath;
  logger.Error("file path cannot be empty!, setting random file");
  return Format("halvik/{0}", clock.GetUnixTimeSeconds());
}
}  // namespace

std::shared_ptr<JsonFileLocalDataStorage> JsonFileLocalDataStorage::Create(ServiceLocator& services, std::string prefix,
                                                                           const std::string& filePath) {
  auto storage = std::make_shared<JsonFileLocalDataStorage>(services.Logger, services.FileStorage,
                                                            services.UnixTimeProvider, std::move(prefix), filePath);
  services.AddTicker(storage);
  if (services.ApplicationController) {
    services.ApplicationController->AddOnApplicationQuit({storage.get(), &JsonFileLocalDataStorage::OnApplicationQuit});
  }
  return storage;
}

// PathOf uses the logger and the clock, so both members must stay declared before _filePath.
JsonFileLocalDataStorage::JsonFileLocalDataStorage(const std::shared_ptr<ILogger>& logger,
                                                   std::shared_ptr<IFileStorage> fileStorage,
                                                   std::shared_ptr<IUnixTimeProvider> unixTimeProvider,
                                                   std::string prefix, const std::string& filePath)
    : _prefix(std::move(prefix)),
      _logger(logger->GetWrapper("JSON_STORAGE")),
      _fileStorage(std::move(fileStorage)),
      _unixTimeProvider(std::move(unixTimeProvider)),
      _filePath(PathOf(filePath, *_logger, *_unixTimeProvider)) {
  // A missing file leaves the store empty without complaint. Read would log it as an error and
  // schedule a save.
  if (!_fileStorage->FileExists(_filePath)) return;
  if (auto texts = Read(_filePath)) _dataSerialized = *std::move(texts);
}

std::optional<JsonFileLocalDataStorage::Texts> JsonFileLocalDataStorage::Read(const std::string& path) {
  std::exception_ptr readException;
  const std::optional<std::string> text = LoadFile(*_fileStorage, path, readException);
  if (!text) {
    BackUpUnreadableFile(
        path, "cannot read json storage: ", readException ? DescribeException(readException) : "cannot be opened");
    return {};
  }
  if (text->empty()) {
    _logger->Error("storage file is empty: " + path);
    return {};
  }

  Texts loaded;
  std::string error;
  JsonKind kind = JsonKind::Null;
  ReadJsonText(
      *text,
      [&](JsonReader& reader) {
        kind = reader.Kind();
        if (kind == JsonKind::Object) ReadValue(reader, loaded);
      },
      [&](std::string_view, std::string_view place) { error = Format("unreadable at \"{0}\"", place); });
  // Text that parses but holds an array or a number is rejected too, since values are read only
  // from an object.
  if (error.empty() && kind == JsonKind::Object) return loaded;
  const bool isNull = error.empty() && kind == JsonKind::Null;
  BackUpUnreadableFile(path, isNull ? "data deserialized, but it is null: " : "cannot deserialize json storage: ",
                       error.empty() ? "not a JSON object" : error);
  return {};
}

// The file may hold the player's account, so log the backup path but not the content.
void JsonFileLocalDataStorage::BackUpUnreadableFile(const std::string& path, std::string_view why,
                                                    std::string_view cause) {
  const std::string backup = BackupPath(Format("_backup_{0}", _unixTimeProvider->GetUnixTimeSeconds()));
  _logger->Error(std::string(why) + path, {cause, "kept as " + backup});
  // If the main file could not be moved, Write must try again before overwriting it. An unreadable
  // backup file needs no retry, because saving does not write there.
  if (!_fileStorage->MoveFile(path, backup, true) && path == _filePath) _pendingBackup = backup;
  _delayedSave = true;
}

std::string JsonFileLocalDataStorage::BackupPath(const std::string& prefix) const {
  // For "halvik/a.json" the slash is at 6 and the name starts at 7, so the prefix "old" gives
  // "halvik/old_a.json".
  const std::size_t name = _filePath.rfind('/') + 1;
  return _filePath.substr(0, name) + prefix + "_" + _filePath.substr(name);
}

void JsonFileLocalDataStorage::MakeBackupFile(const std::string& prefix) {
  // The copy is taken from the file on disk, so pending changes have to be written first.
  Write();
  _fileStorage->CopyFile(_filePath, BackupPath(prefix), true);
}
bool JsonFileLocalDataStorage::HasBackupFile(const std::string& prefix) const {
  return _fileStorage->FileExists(BackupPath(prefix));
}

void JsonFileLocalDataStorage::LoadBackupFile(const std::string& prefix, std::string_view tags) {
  if (!HasBackupFile(prefix)) return;
  auto texts = Read(BackupPath(prefix));
  if (!texts) return;
  // With _prefix "p_" and tags "sound" this selects the keys that start with "p_sound". Empty tags
  // select all keys with this store's prefix.
  const std::string chosen = _prefix + std::string(tags);
  const auto isOther = [&](const auto& entry) { return !entry.first.starts_with(chosen); };
  std::erase_if(*texts, isOther);
  std::scoped_lock guard(_sync);
  // merge does not replace existing keys, so the chosen ones must be erased first. This also drops
  // chosen values that the backup lacks.
  std::erase_if(_dataSerialized, [&](const auto& entry) { return !isOther(entry); });
  _dataSerialized.merge(*texts);
  MarkChanged();
}

void JsonFileLocalDataStorage::SaveText(const std::string& tag, const std::string& text) {
  std::scoped_lock guard(_sync);
  _dataSerialized.insert_or_assign(_prefix + tag, text);
  MarkChanged();
}
void JsonFileLocalDataStorage::Delete(const std::string& tag) {
  std::scoped_lock guard(_sync);
  _dataSerialized.erase(_prefix + tag);
  MarkChanged();
}

// Callers hold _sync. The flag must be set before Write, which returns at once when it is clear.
void JsonFileLocalDataStorage::MarkChanged() {
  _delayedSave = true;
  if (_hasQuit) Write();  // there are no more ticks, but quit handlers and scene teardown may still save
}

void JsonFileLocalDataStorage::OnApplicationQuit() {
  std::scoped_lock guard(_sync);
  _hasQuit = true;
  Write();
}
std::optional<std::string> JsonFileLocalDataStorage::LoadText(const std::string& tag) {
  if (tag.empty()) return std::nullopt;
  std::scoped_lock guard(_sync);
  auto at = _dataSerialized.find(_prefix + tag);
  return at == _dataSerialized.end() ? std::nullopt : std::optional(at->second);
}

void JsonFileLocalDataStorage::ReportUnreadable(const std::string& tag, const std::type_info& type) {
  _logger->Warning(Format("cannot load setting {0} of type {1}", _prefix + tag, FullTypeName(type)));
}

void JsonFileLocalDataStorage::Tick() {
  // The flag is atomic, so a frame without changes can return without taking the lock.
  if (!_delayedSave) return;
  // After a failure at second 100, a tick at 103 returns and one at 105 tries again. If the clock
  // goes back to 50, the difference is 50 and the tick also tries.
  std::scoped_lock guard(_sync);
  // The device clock may have been set back.
  if (_failedAt && std::abs(_unixTimeProvider->GetUnixTimeSeconds() - *_failedAt) < SecondsBetweenTries) return;
  Write();
}

void JsonFileLocalDataStorage::Write() {
  std::scoped_lock guard(_sync);
  if (!_delayedSave.exchange(false)) return;
  _logger->Info("saving json on current thread: " + _filePath);
  // An unreadable file that still exists must reach its backup first. Until then nothing is saved,
  // and the changes stay in memory.
  if (_pendingBackup &&
      (!_fileStorage->FileExists(_filePath) || _fileStorage->MoveFile(_filePath, *_pendingBackup, true))) {
    _pendingBackup.reset();
  }
  _failedAt.reset();
  // A single invalid UTF-8 value would make the whole file unreadable.
  if (!_pendingBackup && SaveFile(*_fileStorage, _filePath, GetUTF8OnlyString(ToJson(_dataSerialized, true)))) return;
  // The change stays pending. Tick waits for the retry interval, but a direct call to Write tries
  // at once.
  _failedAt = _unixTimeProvider->GetUnixTimeSeconds();
  _delayedSave = true;
}

}  // namespace Halvik
