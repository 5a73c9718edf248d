#pragma once

#include <filesystem>
#include <optional>

#include "server/game/World.h"

namespace Server {

// Keeps the world in one file. The first line is a snapshot and every further line is a record of changes, so a commit
// writes only what has changed. Changes are found by comparing the world with a copy of the saved one; features do not
// have to report them.
class WorldStore {
 public:
  static constexpr std::size_t DefaultJournalLimit = 8 * 1024 * 1024;

  // An empty path turns saving off. Once the records exceed `journalLimit` bytes, a new snapshot replaces them.
  explicit WorldStore(std::filesystem::path file, std::size_t journalLimit = DefaultJournalLimit)
      : _file(std::move(file)), _journalLimit(journalLimit) {}

  // Returns nullopt if the file is missing or empty. Throws if it is unreadable, damaged or in another format.
  std::optional<World> Load();

  // Both return true once the world is on the disk. After a failure, which they log, the next commit saves everything.
  bool Commit(const World& world);
  bool WriteSnapshot(const World& world);

  bool HasSavedPlayer(Int id) const { return _file.empty() || id < _savedNextPlayer; }

 private:
  std::filesystem::path _file;
  std::size_t _journalLimit;
  std::size_t _journalSize = 0;
  std::optional<World> _saved;  // unset while the file cannot be appended to
  Int _savedNextPlayer = 0;
};

}  // namespace Server
