#pragma once

#include "game/model/DataProvider.h"
#include "game/model/Root.h"

namespace Zemlo {

// In seconds; 0 until the server has told its time.
inline std::int64_t ServerTime(const DataProvider& data) {
  const auto& clock = data.Root->ServerTimestamp;
  return clock.IsSent() ? clock.GetCurrentTimestamp() : 0;
}

}  // namespace Zemlo
