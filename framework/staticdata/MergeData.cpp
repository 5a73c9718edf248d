/*
 * Merges a frame of server changes into the stored group files and into the groups in memory. The
 * frame begins with a tag and timestamp; then each '+' header opens a Block, which collects lines
 * until the next header or the end of the frame. Finishing a block compares its entry count with
 * the server's and saves the file. The timestamp is stored after the groups, and only if they were
 * all saved, so it never runs ahead of the files. A/B test lines take a shorter path that changes
 * groups in memory and writes no files.
 */
#include "framework/staticdata/MergeData.h"

#include "engine/app/Preferences.h"
#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/data/KeyTable.h"
#include "framework/staticdata/GroupFile.h"
#include "framework/staticdata/StaticData.h"

namespace Halvik::Data {

namespace {

constexpr std::string_view StartTag = "###STATICDATA###";
constexpr std::string_view AbTestTag = "###STATICDATA_AB###";
constexpr std::string_view Digits = "0123456789";

std::shared_ptr<ILogger> MergeLog() {
  return LoggerFor("STATIC_DATA")->GetWrapper("STORAGE");
}

// "+static_items|2|109"
struct Header {
  std::string_view Name;      // empty if it is not a valid group or file name
  std::string_view DataInfo;  // "|2|109"

  // Expects a line that starts with '+'. "+static_items|2|109" gives the name "static_items" and
  // the info "|2|109"; without a '|' the info is empty. The name becomes part of a file path, and
  // ending it at the first character outside the set keeps dots and slashes out.
  static Header Parse(std::string_view line) {
    constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-";
    line.remove_prefix(1);
    return {line.substr(0, line.find_first_not_of(letters)), line.substr(std::min(line.find('|'), line.size()))};
  }
};

// Merges one group's section of a frame into its stored file.
class Block {
 public:
  Block(const Header& header, IFileStorage& fileStorage, StaticData* staticData)
      : _name(header.Name),
        _counts(GroupFile::DataInfo::Parse(header.DataInfo)),
        _dataInfo(_counts.IndexCount ? header.DataInfo : std::string_view()),
        _fileStorage(fileStorage),
        _group(staticData == nullptr ? nullptr : staticData->GetByName(_name)),
        _map(dynamic_cast<IStaticDataEntryWithIndexes*>(_group)) {
    // The group must know the column count before it receives lines, or it could not tell where
    // their JSON starts.
    if (_group != nullptr && !_dataInfo.empty()) _group->ProcessLine(_dataInfo);
    ReadStored();
    // Noted before the frame's lines are added, because Text uses it to choose between merged and
    // received lines.
    _hadEntries = !_lines.empty();
  }

  IStaticDataEntry* Group() const { return _group; }

  // The group in memory changes at once, while the file waits for Finish. Lines are held as views,
  // so the frame must outlive the block.
  void Add(std::string_view line) {
    Keep(line);
    _plainLines.push_back(line);
    if (_group != nullptr) _group->ProcessLine(line);
  }

  enum class Result { Saved, NotSaved, WrongCount };

  Result Finish() {
    if (!_stored) return Result::NotSaved;  // do not replace an unreadable file with only the changes
    // If the server has sent the whole group, the stored entries that it left out are gone.
    const bool isWrong = !IsCountRight();
    const auto isEntry = [](std::string_view line) {
      const std::string_view key = GroupFile::GetId(line);
      return !key.empty() && !GroupFile::IsDeleted(line.substr(key.size() + 1));
    };
    // Suppose keys 1 to 5 are stored, the server reports 3 entries and the frame brings 3, 4 and
    // 6. Merging gives 6 entries, which is wrong, but the frame alone has exactly 3, so it is
    // taken as the whole group. A wrong count implies that TotalCount has a value.
    const bool isReplaced =
        isWrong && *_counts.TotalCount > 0 && std::ranges::count_if(_plainLines, isEntry) == *_counts.TotalCount;
    if (isWrong && !isReplaced) {
      ReportWrongCount();
      return Result::WrongCount;
    }
    // Makes Text write the received lines instead of the merged ones.
    if (isReplaced) _hadEntries = false;
    if (_map != nullptr && _counts.IndexCount) _map->SetIndexesCount(*_counts.IndexCount);
    if (!SaveFile(_fileStorage, GroupFile::PathOf(_name), Text())) return Result::NotSaved;
    // Reloading drops the entries that the new file no longer has. The group cannot be null here,
    // since without one the count is accepted as right.
    if (isReplaced) _group->Load();
    return Result::Saved;
  }

 private:
  void ReadStored() {
    const std::string path = GroupFile::PathOf(_name);
    std::exception_ptr error;
    // A missing file counts as empty text, so a new group can be created. A file that fails to
    // load leaves no value, and Finish then refuses to save.
    _stored = _fileStorage.FileExists(path) ? LoadFile(_fileStorage, path, error) : std::string();
    if (!_stored) return;
    ForEachLine(*_stored, [&](std::string_view line) {
      if (!line.starts_with('|')) {
        Keep(line);
        return;
      }
      // Keep the column count, or the next load would parse index columns as JSON.
      if (_dataInfo.empty()) _dataInfo = line.substr(0, line.find_first_not_of(Digits, 1));
    });
  }

  // A line replaces any earlier line with the same key.
  void Keep(std::string_view line) {
    const std::string_view key = GroupFile::GetId(line);
    if (!key.empty()) _lines.Set(std::string(key), line);
  }

  // For named values the server may send either the real count or 0.
  bool IsCountRight() const {
    if (_group == nullptr || !_counts.TotalCount) return true;
    return *_counts.TotalCount == CountStored() || (_map == nullptr && *_counts.TotalCount == 0);
  }

  // Counts the stored entries. The loaded group may contain A/B test entries or not be loaded yet.
  std::int32_t CountStored() const {
    return static_cast<std::int32_t>(std::ranges::count_if(_lines, [&](const auto& stored) {
      const auto& [key, line] = stored;
      // Deletion lines stay in the merged lines and are written to the file, but they are not
      // entries. Neither are lines whose key the group would refuse.
      return !GroupFile::IsDeleted(line.substr(key.size() + 1)) && (_map == nullptr || _map->HasReadableKey(line));
    }));
  }

  std::string Text() const {
    std::string text(_dataInfo);
    // The newline goes between lines only, so a text without a header line does not start with an
    // empty one.
    const auto append = [&](std::string_view line) { text.append(text.empty() ? "" : "\n").append(line); };
    if (_hadEntries) {
      for (const auto& [key, line] : _lines) append(line);
    } else {
      std::ranges::for_each(_plainLines, append);
    }
    return text;
  }

  void ReportWrongCount() const {
    const std::int32_t local = CountStored();
    const std::int32_t remote = *_counts.TotalCount;
    MergeLog()->Warning(Format("static data entries differ, local: {0} server: {1}\n"
                               "will reset static data on next app startup",
                               local, remote),
                        {_name});
    ForgetInstalledVersion();
    if (Services::Initialized()) {
      Services::Core()->EventsHub->Rise(std::make_shared<StaticDataCountError>(std::string(_name), local, remote));
    }
  }

  // Members are initialised in this order, and it matters: _dataInfo depends on _counts, and _map
  // on _group.
  const std::string_view _name;
  const GroupFile::DataInfo _counts;
  std::string_view _dataInfo;
  IFileStorage& _fileStorage;
  IStaticDataEntry* const _group;
  IStaticDataEntryWithIndexes* const _map;  // _group, or null for a group of named values
  std::optional<std::string> _stored;
  KeyTable<std::string, std::string_view> _lines;
  bool _hadEntries = false;
  std::vector<std::string_view> _plainLines;  // as received; written unchanged if no other entries remain
};

}  // namespace

void ForgetInstalledVersion() {
  Preferences::Delete(InstalledVersionKey);
  Preferences::Save();
}

// Returns false for an empty frame, a missing start tag or timestamp, a wrong count or a failed
// save. A wrong count ends the merge: later lines are skipped, nothing is published and the
// timestamp stays as it was, though groups finished earlier remain saved.
bool MergeData(std::string_view rawData, IFileStorage& fileStorage, StaticData* staticData) {
  if (rawData.empty()) return false;
  std::string_view timestamp;
  std::optional<Block> block;
  std::vector<IStaticDataEntry*> updated;
  bool isFine = true;
  bool isSaved = true;
  auto finishBlock = [&] {
    if (!block) return;
    const Block::Result result = block->Finish();
    isFine = result != Block::Result::WrongCount;
    // A failed save does not stop the merge. Later groups are still processed, but the timestamp
    // will not be stored.
    isSaved = isSaved && result == Block::Result::Saved;
    block.reset();
  };

  ForEachLine(rawData, [&](std::string_view line) {
    if (line.empty() || !isFine) return;
    // An empty timestamp means that the start has not been seen, so the first line with content
    // must contain the tag. "###STATICDATA###1700 x" yields "1700".
    if (timestamp.empty()) {
      const std::size_t start = line.find(StartTag);
      if (start != std::string_view::npos) timestamp = line.substr(start + StartTag.size());
      timestamp = timestamp.substr(0, timestamp.find_first_not_of(Digits));
      isFine = !timestamp.empty();
      if (!isFine) MergeLog()->Error("start not found");
    } else if (line.starts_with('+')) {
      finishBlock();
      const Header header = Header::Parse(line);
      // Finishing the previous block may just have failed, in which case no new one may start.
      if (!isFine) return;
      if (header.Name.empty()) {
        // No block is open at this point, so the lines of this section are ignored until the next
        // header.
        MergeLog()->Warning("invalid group name", {line});
        return;
      }
      block.emplace(header, fileStorage, staticData);
      if (block->Group() != nullptr) updated.push_back(block->Group());
    } else if (block) {
      block->Add(line);
    }
  });
  // The last block has no header after it to finish it.
  if (isFine) finishBlock();
  if (!isFine) return false;
  // Reached only if the frame consisted of empty lines, which leaves nothing to store.
  if (timestamp.empty()) return true;

  isSaved = isSaved && SaveFile(fileStorage, SentTimestampFile, timestamp);
  if (isSaved && staticData != nullptr) staticData->UpdateTimestamp(timestamp);
  // Groups are published even if a save failed, because their contents in memory have already
  // changed.
  for (IStaticDataEntry* group : updated) group->Publish();
  return isSaved;
}

void ApplyAbTest(std::string_view data, StaticData& staticData) {
  MergeLog()->Info(Format("applying AB test data (length: {0})", Utf8::Utf16Length(data)));
  IStaticDataEntry* group = nullptr;
  std::vector<IStaticDataEntry*> updated;
  ForEachLine(data, [&](std::string_view line) {
    if (line.empty() || line.starts_with(AbTestTag)) return;
    if (line.starts_with('+')) {
      // An unknown name gives null, and the lines that follow are then logged and dropped until
      // the next header.
      group = staticData.GetByName(Header::Parse(line).Name);
    } else if (group == nullptr) {
      MergeLog()->Info("processing AB test line, but entry not found");
    } else if (group->ProcessLine(line)) {
      // A group is listed once however many lines change it, so it is published a single time
      // after all lines are in.
      if (std::ranges::count(updated, group) == 0) updated.push_back(group);
      MergeLog()->Info("updated AB test data in: " + group->Name());
    } else {
      MergeLog()->Info("error processing AB test line for group:" + group->Name());
    }
  });
  for (IStaticDataEntry* changed : updated) changed->Publish();
}

}  // namespace Halvik::Data
