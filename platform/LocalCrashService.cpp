/*
 * Saves crash events as JSON files in a storage folder. Initialize removes the oldest files and
 * then opens the service; before that, or without a storage, Capture drops its events.
 */
#include "platform/LocalCrashService.h"

#include <algorithm>

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "framework/core/files/FileStorageExtensions.h"

namespace Halvik {

void LocalCrashService::Initialize(ErrorLogger::CrashServiceOptions options) {
  constexpr std::size_t EventsToKeep = 100;
  if (!_storage) return;
  if (_storage->DirectoryExists(Folder)) {
    auto files = _storage->GetAllFilesInDirectory(Folder, false).value_or(std::vector<std::string>());
    _number = files.size();  // keeps the names apart if the last run ended within this second
    // Names begin with the Unix time, so descending order puts the newest seconds first. With 103
    // files, those at index 100 to 102 are removed.
    std::ranges::sort(files, std::greater());
    for (std::size_t index = EventsToKeep; index < files.size(); ++index) _storage->RemoveFile(files[index]);
  }
  _options = std::move(options);
  _isOpen = true;
}

void LocalCrashService::Capture(ErrorLogger::CrashEvent event) {
  // An unset BeforeSend lets events through; one that returns false discards the event.
  if (!_isOpen || (_options.BeforeSend && !_options.BeforeSend(event))) return;
  JsonWriter json(true);
  const auto write = [&json](std::string_view key, const auto& value) {
    json.Key(key);
    WriteValue(json, value);
  };
  json.BeginObject();
  write("message", event.Message);
  // An event without a level is saved as an error.
  write("level", std::string(Engine::NameOf(event.Level.value_or(ErrorLogger::CrashEventLevel::Error))));
  write("environment", _options.Environment);
  write("release", event.Release);
  write("user_id", event.UserId);
  write("server_name", event.ServerName);
  write("fingerprint", event.Fingerprint);
  write("tags", event.Tags);
  write("extra", event.Extra);
  json.EndObject();
  // If 3 files were found at the start, the first name ends in "-4.json". The counter separates
  // events captured within the same second.
  SaveFile(*_storage, Format("{0}/{1}-{2}.json", Folder, _clock->GetUnixTimeSeconds(), ++_number), json.Take());
}

}  // namespace Halvik
