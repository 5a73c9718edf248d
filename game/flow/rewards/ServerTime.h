#pragma once

#include "game/model/DataProvider.h"
#include "game/model/Root.h"

namespace Zemlo {

// In seconds; 0 until the server has told its time, and again after a restart.
inline std::int64_t ServerTime(const DataProvider& data) {
  const auto& clock = data.Root->ServerTimestamp;
  return clock.Value() > 0 ? clock.GetCurrentTimestamp() : 0;
}

}  // namespace Zemlo
