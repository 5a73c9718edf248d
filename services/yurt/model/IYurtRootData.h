#pragma once

#include <cstdint>

#include "engine/base/Namespaces.h"

namespace Halvik {

class YurtRootData;

// The player as the account service sees them.
class IYurtPlayer {
 public:
  virtual std::int64_t GetId() const = 0;
  virtual std::int64_t GetYurtId() const = 0;  // 0 unless linked to an account

 protected:
  ~IYurtPlayer() = default;
};

// The parts of the game's live data that the account service reads. Both are null until the server has sent them.
class IYurtRootData {
 public:
  virtual const YurtRootData* Yurt() = 0;
  virtual const IYurtPlayer* YurtPlayer() = 0;

 protected:
  ~IYurtRootData() = default;
};

}  // namespace Halvik
