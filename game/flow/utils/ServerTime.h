#pragma once

#include "game/model/DataProvider.h"
#include "game/model/Root.h"

namespace Zemlo {

// Returns the server time in seconds, or 0 if it has not been received since the last restart.
inline std::int64_t ServerTime(const DataProvider& data) {
  const auto& clock = data.Root->ServerTimestamp;
  return clock.Value() > 0 ? clock.GetCurrentTimestamp() : 0;
}

}  // namespace Zemlo
