#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/MapFromArray.h"
#include "parts/core/contracts/SeasonContracts.h"

namespace Zemlo {

class Season;

// A chest that is offered for a part of the season. `ChestKey` is the event key that buys an event chest.
class SeasonChest : public ISeasonChest {
 public:
  Primitive<std::int32_t> OpenForKeys;

  bool CanBeOpenedForKeys() const { return OpenForKeys.Value() > 0; }
  bool AreRequirementsMet(std::int64_t now) const;  // Unix seconds
};

class SeasonChestCollection : public MapFromArray<std::int64_t, SeasonChest>, public ISeasonChests {
 public:
  std::shared_ptr<ISeasonChest> GetChest(std::int64_t id) const override { return Get(id); }

 protected:
  std::int64_t GetKey(const SeasonChest& chest) const override { return chest.Id.Value(); }
};

namespace SeasonExtensions {

// Null if the season has no chests.
std::shared_ptr<SeasonChestCollection> Chests(const Season& season);

}  // namespace SeasonExtensions

}  // namespace Zemlo
