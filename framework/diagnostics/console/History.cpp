/*
 * Remembers typed lines in memory for the cursor and in a file for later runs. History loads the
 * stored lines once, at construction, and afterwards only appends to the storage. A storage whose
 * file fails drops it and goes on silently.
 */
#include "framework/diagnostics/console/History.h"

#include <system_error>

#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/diagnostics/console/ConsoleText.h"

namespace Halvik::DevConsole {

namespace {

std::vector<std::string> HistoryLines(const std::optional<std::string>& text) {
  if (!text) return {};
  const std::vector<std::string_view> lines = SplitByNewLine(*text);
  return {lines.begin(), lines.end()};
}

}  // namespace

HistoryStorage::HistoryStorage(IFileStorage* fileStorage, std::size_t maxHistoryStored) {
  if (fileStorage == nullptr) return;
  if (fileStorage->FileExists(Path)) {
    std::exception_ptr readError;
    const std::vector<std::string> lines = HistoryLines(LoadFile(*fileStorage, Path, readError));
    // The text after the final line break counts as a line. With a limit of 100, a file of 100
    // commands has 101 lines and loses its oldest command. The empty last line is kept, so the
    // next command starts on a line of its own.
    if (lines.size() > maxHistoryStored) {
      SaveFile(*fileStorage, Path, JoinTexts(std::span(lines).last(maxHistoryStored), "\n"));
    }
  }
  _file = fileStorage->GetFileStream(Path, FileMode::OpenOrCreate, FileAccess::ReadWrite);
}

void HistoryStorage::StoreCommand(const std::string& command) {
  if (!_file || command.empty()) return;
  try {
    _file->Write(command + "\n", true);
  } catch (const std::system_error&) {
    _file.reset();  // commands must still run on a full disk
  }
}

std::vector<std::string> HistoryStorage::Load() {
  if (!_file) return {};
  try {
    return HistoryLines(_file->ReadString());
  } catch (const std::system_error&) {
    _file.reset();
    return {};
  }
}

// Load must run before the storage is moved from. That order comes from the header, where _data is
// declared before _storage.
History::History(std::unique_ptr<IHistoryStorage> storage) : _data(storage->Load()), _storage(std::move(storage)) {
  std::erase(_data, "");
  ResetToLatest();
}

void History::Add(const std::string& command, bool isSecret) {
  if (command.empty()) return;
  _data.push_back(command);
  if (!isSecret) _storage->StoreCommand(command);
  ResetToLatest();
}

std::optional<std::string> History::GetCurrent() const {
  // An index equal to the size is the position after the newest line. With three lines the cursor
  // rests at 3, and one step back reaches index 2.
  if (_currentIndex >= _data.size()) return std::nullopt;
  return _data[_currentIndex];
}

void History::MoveToNext() {
  if (_currentIndex < _data.size()) ++_currentIndex;
}

void History::MoveToPrevious() {
  if (_currentIndex > 0) --_currentIndex;
}

}  // namespace Halvik::DevConsole
