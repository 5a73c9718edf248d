/*
 * Keeps the world in a file as a snapshot line followed by change records. Commit appends a record
 * as long as `_saved` mirrors the file, and otherwise falls back to WriteSnapshot, which replaces
 * the file. Load leaves `_saved` unset, so the first commit after it writes a snapshot.
 */
#include "server/game/WorldStore.h"

#include <fstream>

#include <fmt/format.h>

#include "server/base/DurableFile.h"

namespace Server {

namespace {

constexpr int WorldFormat = 2;

World ReadWorld(std::istream& in) {
  std::string line;
  std::getline(in, line);
  Json snapshot = Json::parse(line);
  // A missing "Format" reads as null and is refused too.
  if (!snapshot.is_object() || snapshot["Format"] != WorldFormat)
    throw std::runtime_error("it was written by another version of the server");
  World world = Load(snapshot);
  while (std::getline(in, line)) {
    // A crash can leave the last record incomplete. Its request was never answered, so it is safe to drop.
    bool isLast = in.peek() == EOF;
    if (isLast && !Json::accept(line)) break;
    ApplyChanges(world, Json::parse(line));
  }
  // The loop ends the same way at a read error as at the end of the file.
  if (in.bad()) throw std::runtime_error("read error");
  return world;
}

}  // namespace

std::optional<World> WorldStore::Load() {
  if (_file.empty() || !std::filesystem::exists(_file) || std::filesystem::file_size(_file) == 0) return {};
  std::ifstream in(_file, std::ios::binary);
  if (!in) throw std::runtime_error(fmt::format("cannot open the world file {}", _file.string()));
  try {
    World world = ReadWorld(in);
    _savedNextPlayer = world.NextPlayer;
    return world;
  } catch (const std::exception& error) {
    throw std::runtime_error(fmt::format("cannot load the world file {}: {}. Delete it to start a new world.",
                                         _file.string(), error.what()));
  }
}

bool WorldStore::Commit(const World& world) {
  if (!_saved || _journalSize > _journalLimit) return WriteSnapshot(world);
  try {
    // This updates `_saved` before the record is on the disk. If appending fails, the copy is
    // ahead of the file, so only a full snapshot can bring them together again.
    Json changes = RecordChanges(*_saved, world);
    if (changes.empty()) return true;
    std::string record = changes.dump() + '\n';
    AppendToFileDurably(_file, record);
    _journalSize += record.size();
    _savedNextPlayer = world.NextPlayer;
    return true;
  } catch (const std::exception&) {  // the file may be gone, or end with a partial record
    return WriteSnapshot(world);
  }
}

bool WorldStore::WriteSnapshot(const World& world) {
  if (_file.empty()) return true;
  // Unset until the write succeeds, so that after a failure the next Commit tries a snapshot
  // again.
  _saved.reset();
  try {
    Json snapshot = Save(world);
    snapshot["Format"] = WorldFormat;
    ReplaceFileDurably(_file, snapshot.dump() + '\n');
  } catch (const std::exception& error) {
    fmt::print(stderr, "the world was not saved: {}\n", error.what());
    return false;
  }
  _saved = world;
  _savedNextPlayer = world.NextPlayer;
  _journalSize = 0;
  return true;
}

}  // namespace Server
