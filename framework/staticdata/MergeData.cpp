#include "framework/staticdata/MergeData.h"

#include "engine/app/Preferences.h"
#include "engine/base/Format.h"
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

std::shared_ptr<ILogger> Log() {
  return LoggerFor("STATIC_DATA")->GetWrapper("STORAGE");
}

// "+static_items|2|109"
struct Header {
  std::string_view Name;      // empty when it is no name of a group, and so of no file
  std::string_view DataInfo;  // "|2|109"

  static Header Parse(std::string_view line) {
    line.remove_prefix(1);
    const std::size_t bar = std::min(line.find('|'), line.size());
    const std::string_view name = line.substr(0, bar);
    const bool isName = std::ranges::all_of(name, [](char c) {
      return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
    });
    return {isName ? name : std::string_view(), line.substr(bar)};
  }
};

// One group's part of a frame, put into its stored file.
class Block {
 public:
  Block(const Header& header, IFileStorage& fileStorage, StaticData* staticData)
      : _name(header.Name),
        _dataInfo(header.DataInfo),
        _counts(GroupFile::DataInfo::Parse(header.DataInfo)),
        _fileStorage(fileStorage),
        _group(staticData == nullptr ? nullptr : staticData->GetByName(_name)) {
    if (_group != nullptr && !_dataInfo.empty()) _group->ProcessLine(_dataInfo);
    ReadStored();
  }

  IStaticDataEntry* Group() const { return _group; }

  void Add(std::string_view line) {
    Keep(line);
    if (_group != nullptr) _group->ProcessLine(line);
  }

  bool Finish() {
    if (!_stored) return false;  // what cannot be read must not be replaced by the changes alone
    if (_group != nullptr && _counts.TotalCount && *_counts.TotalCount != CountStored()) {
      ReportWrongCount();
      return false;
    }
    if (_group != nullptr && _counts.IndexCount) _group->SetIndexesCount(*_counts.IndexCount);
    return SaveFile(_fileStorage, GroupFile::PathOf(_name), Text());
  }

 private:
  void ReadStored() {
    const std::string path = GroupFile::PathOf(_name);
    std::exception_ptr error;
    _stored = _fileStorage.FileExists(path) ? LoadFile(_fileStorage, path, error) : std::string();
    if (!_stored) return;
    ForEachLine(*_stored, [&](std::string_view line) {
      if (!line.starts_with('|')) return Keep(line);
      // Without it the next load would take index columns for JSON.
      if (_dataInfo.empty()) _dataInfo = line.substr(0, line.find_first_not_of(Digits, 1));
    });
  }

  // A line takes the place of the older one with its key.
  void Keep(std::string_view line) {
    const std::string_view key = GroupFile::GetId(line);
    if (!key.empty()) _lines.Set(std::string(key), line);
  }

  // Of what is to be stored: in memory there may be entries of a test, or nothing yet.
  std::int32_t CountStored() const {
    return static_cast<std::int32_t>(std::ranges::count_if(_lines, [](const auto& stored) {
      return !GroupFile::IsDeleted(stored.second.substr(stored.first.size() + 1));
    }));
  }

  std::string Text() const {
    std::string text(_dataInfo);
    for (const auto& [key, line] : _lines) {
      if (!text.empty()) text += '\n';
      text += line;
    }
    return text;
  }

  void ReportWrongCount() const {
    const std::int32_t local = CountStored();
    const std::int32_t remote = *_counts.TotalCount;
    Log()->Warning(Format("static data entries differ, local: {0} server: {1}\n"
                          "will reset static data on next app startup",
                          local, remote),
                   {_name});
    Preferences::Delete(InstalledVersionKey);
    Preferences::Save();
    if (Services::Initialized()) {
      Services::Core()->EventsHub->Rise(std::make_shared<StaticDataCountError>(std::string(_name), local, remote));
    }
  }

  const std::string_view _name;
  std::string_view _dataInfo;
  const GroupFile::DataInfo _counts;
  IFileStorage& _fileStorage;
  IStaticDataEntry* const _group;
  std::optional<std::string> _stored;
  KeyTable<std::string, std::string_view> _lines;
};

}  // namespace

bool MergeData(std::string_view rawData, IFileStorage& fileStorage, StaticData* staticData) {
  if (rawData.empty()) return false;
  std::string_view timestamp;
  std::optional<Block> block;
  std::vector<IStaticDataEntry*> updated;
  bool isFine = true;
  auto finishBlock = [&] {
    if (block) isFine = block->Finish();
    block.reset();
  };

  ForEachLine(rawData, [&](std::string_view line) {
    if (line.empty() || !isFine) return;
    if (timestamp.empty()) {
      const std::size_t start = line.find(StartTag);
      if (start != std::string_view::npos) timestamp = line.substr(start + StartTag.size());
      timestamp = timestamp.substr(0, timestamp.find_first_not_of(Digits));
      isFine = !timestamp.empty();
      if (!isFine) Log()->Error("start not found");
    } else if (line.starts_with('+')) {
      finishBlock();
      const Header header = Header::Parse(line);
      if (!isFine) return;
      if (header.Name.empty()) return Log()->Warning("not the name of a group", {line});
      block.emplace(header, fileStorage, staticData);
      if (block->Group() != nullptr) updated.push_back(block->Group());
    } else if (block) {
      block->Add(line);
    }
  });
  if (isFine) finishBlock();
  if (!isFine) return false;
  if (timestamp.empty()) return true;

  if (!SaveFile(fileStorage, SentTimestampFile, timestamp)) return false;
  if (staticData != nullptr) staticData->UpdateTimestamp(timestamp);
  for (IStaticDataEntry* group : updated) group->Publish();
  return true;
}

void ApplyAbTest(std::string_view data, StaticData& staticData) {
  Log()->Info(Format("applying AB test data (length: {0})", data.size()));
  IStaticDataEntry* group = nullptr;
  ForEachLine(data, [&](std::string_view line) {
    if (line.empty() || line.starts_with(AbTestTag)) return;
    if (line.starts_with('+')) {
      group = staticData.GetByName(Header::Parse(line).Name);
    } else if (group == nullptr) {
      Log()->Info(Format("processing AB test line, but entry not found: {0}", line));
    } else if (group->ProcessLine(line)) {
      Log()->Info("updated AB test data in: " + group->Name());
    } else {
      Log()->Info(Format("error processing AB test line for group:{0}: {1}", group->Name(), line));
    }
  });
}

}  // namespace Halvik::Data
