/*
 * Builds the list of groups on first use, loads them in slices over several frames and reports how
 * long that took. GetAll joins the game's own groups with the registered ones and fills the index
 * by class, so the other methods go through it first. The stored timestamp is read only after the
 * last group has been handled.
 */
#include "framework/staticdata/StaticData.h"

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/Converter.h"
#include "framework/core/util/FloatExtensions.h"
#include "framework/staticdata/MergeData.h"
#include "framework/staticdata/RunInSteps.h"
#include "framework/staticdata/Stopwatch.h"

namespace Halvik::Data {

namespace {

// Features register from static objects in other .cpp files, possibly before this file's statics
// exist, so the list is created on first use.
std::vector<StaticData::MakeGroup>& Registered() {
  static std::vector<StaticData::MakeGroup> groups;
  return groups;
}

std::shared_ptr<ILogger> Log() {
  return LoggerFor("STATIC_DATA");
}

}  // namespace

void StaticData::Register(MakeGroup make) {
  Registered().push_back(std::move(make));
}

void StaticData::ThrowUnregistered(const std::type_info& type) {
  throw std::logic_error(Format("{0} is not registered as a group of static data", FullTypeName(type)));
}

const StaticData::Groups& StaticData::GetAll() {
  // An empty list counts as not built yet. Once it has entries it stays fixed, so a group
  // registered later is not picked up.
  if (!_groups.empty()) return _groups;
  _groups = CacheEntries();
  Groups features;
  for (const MakeGroup& make : Registered()) features.push_back(make());
  // Sort by name, because static initialization order is unspecified.
  std::ranges::sort(features, {}, [](const auto& group) { return group->Name(); });
  _groups.insert(_groups.end(), features.begin(), features.end());
  for (const auto& group : _groups) {
    const IStaticDataEntry& made = *group;
    // The key is the object's exact class, so Get finds nothing for a base class. If two groups
    // share a class, the first one is kept, so the game's own group wins over a feature's.
    _groupsByType.emplace(typeid(made), group.get());
  }
  return _groups;
}

IStaticDataEntry* StaticData::GetByName(std::string_view name) {
  if (name.empty()) return nullptr;
  for (const auto& group : GetAll()) {
    if (group->Name() == name) return group.get();
  }
  Log()->Info(Format("entry not found: {0}", name));
  return nullptr;
}

Promise<> StaticData::LoadAsync(std::set<std::string> except) {
  constexpr double mostMillisecondsAFrame = 500;
  Log()->Info("load started...");
  auto loadSlice = [self = Ref(this), except = std::move(except), total = Stopwatch(),
                    next = std::size_t(0)]() mutable {
    const Stopwatch slice;
    // This copy shares ownership, so the groups stay alive for the whole slice.
    const Groups groups = self->GetAll();
    while (next < groups.size()) {
      IStaticDataEntry& group = *groups[next++];
      if (except.contains(group.Name())) continue;
      group.Load();
      // The time is checked after a load, so a slow group cannot stall the sequence. Groups taking
      // 300, 250 and 100 ms need two frames: the first stops at 550 ms, the second loads the last
      // group and finishes.
      if (slice.Ms() >= mostMillisecondsAFrame) return true;
    }
    std::exception_ptr error;
    IFileStorage& storage = *Services::Core()->FileStorage;
    const bool hasTimestamp = storage.FileExists(SentTimestampFile);
    // A missing file and one that yields no content are treated alike, as empty text.
    self->UpdateTimestamp(hasTimestamp ? LoadFile(storage, SentTimestampFile, error).value_or("") : "");
    Log()->Info("load finished duration: " + Round(total.Ms()) + " [ms]");
    return false;
  };
  return RunInSteps(std::move(loadSlice));
}

void StaticData::Clear() {
  const Stopwatch stopwatch;
  for (const auto& group : GetAll()) group->Clear();
  Log()->Info("cleared, duration: " + Round(stopwatch.Ms()) + " [ms]");
}

void StaticData::UpdateTimestamp(std::string_view text) {
  _timestamp = Converter::ConvertToObject<std::int64_t>(text);
}

std::string StaticData::ParsingTimes() {
  struct Column {
    std::string_view Title;
    std::int32_t (ILazyInfo::*Count)() const;
    double (ILazyInfo::*Time)() const;
  };
  constexpr Column columns[] = {{"LOADING total: ", &ILazyInfo::LoadCount, &ILazyInfo::LoadDurationMs},
                                {"\nPARSING total: ", &ILazyInfo::ParsingCounts, &ILazyInfo::ParsingTimeMs}};
  std::vector<const ILazyInfo*> groups;
  for (const auto& group : GetAll()) groups.push_back(group.get());
  std::string report;
  for (const Column& column : columns) {
    // The sort is stable and reuses the list, so in the second table groups with equal parsing
    // times stay in order of loading time.
    std::ranges::stable_sort(groups, std::greater(), column.Time);
    double total = 0;
    std::string lines;
    for (const ILazyInfo* group : groups) {
      const double time = std::invoke(column.Time, group);
      total += time;
      lines += Format("{0} => count: {1} time: {2} [ms]\n", ShortTypeName(typeid(*group)),
                      std::invoke(column.Count, group), Round(time));
    }
    report.append(column.Title).append(Round(total)).append(" [ms]\n\n").append(lines);
  }
  return report;
}

}  // namespace Halvik::Data
