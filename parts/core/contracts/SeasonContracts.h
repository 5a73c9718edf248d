#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Bridge.h"

namespace Parts {

// A chest that can be opened during a part of the season.
class ISeasonChest : public Bridge {
 public:
  Primitive<std::int64_t> Id;
  Primitive<std::int64_t> StartTimestamp;
  Primitive<std::int64_t> EndTimestamp;
  Primitive<std::uint64_t> ChestKey;  // the item that opens it
};

class ISeasonChests {
 public:
  virtual ~ISeasonChests() = default;
  virtual std::shared_ptr<ISeasonChest> GetChest(std::int64_t id) const = 0;
};

class ISeason {
 public:
  virtual ~ISeason() = default;
  virtual std::shared_ptr<ISeasonChests> SeasonChests() = 0;
};

class ISetup {
 public:
  virtual ~ISetup() = default;
  virtual std::int32_t GetEnergyLimit(bool hasPass) const = 0;
};

}  // namespace Parts
