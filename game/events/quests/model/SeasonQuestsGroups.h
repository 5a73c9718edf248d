#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/data/MapFromArray.h"

namespace Zemlo {

class Season;

// A time in which a quest group runs. Times are Unix seconds; 0 means no bound.
class SeasonQuestsGroup : public Bridge {
 public:
  Primitive<std::uint64_t> Id;
  Primitive<std::int64_t> StartTimestamp;
  Primitive<std::int64_t> EndTimestamp;

  bool AreMetRequirements(std::int64_t now) const;
};

// The quest groups of a season.
class SeasonQuestsGroups : public MapFromArray<std::uint64_t, SeasonQuestsGroup> {
 public:
  std::vector<std::shared_ptr<SeasonQuestsGroup>> GetAllActive(std::int64_t now) const;
  std::optional<std::int64_t> GetNextStart(std::int64_t now) const;

 protected:
  std::uint64_t GetKey(const SeasonQuestsGroup& group) const override { return group.Id.Value(); }
};

namespace SeasonExtensions {

// The season may be null. Returns null if it has no quests.
std::shared_ptr<SeasonQuestsGroups> QuestsGroups(const Season* season);

}  // namespace SeasonExtensions

}  // namespace Zemlo
