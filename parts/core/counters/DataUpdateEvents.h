#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/TypeName.h"
#include "framework/data/updates/UpdateEvents.h"

// On-screen counters must not change before the animation that explains the change. Each change carries its update
// number. A view raises a delay event with that number, then an execute event when its animation reaches the counter. A
// counter shows the model's value minus the delayed changes.
//
// Each counter type derives its own events from these two.

namespace Parts {

template <class TDiff>
struct DataUpdateDelayEventData : IDataDelay<TDiff> {
  // `substituteDiff` is shown immediately in place of the delayed change.
  explicit DataUpdateDelayEventData(std::int32_t updateNumber, std::optional<float> autoExecuteDelayTime = {},
                                    TDiff substituteDiff = {})
      : IDataDelay<TDiff>({updateNumber}, std::move(substituteDiff), autoExecuteDelayTime) {}
  explicit DataUpdateDelayEventData(std::vector<std::int32_t> updateNumbers,
                                    std::optional<float> autoExecuteDelayTime = {})
      : IDataDelay<TDiff>(std::move(updateNumbers), {}, autoExecuteDelayTime) {}

  std::string ToString() const {
    std::string numbers;
    for (std::int32_t number : this->UpdateNumbers) numbers += (numbers.empty() ? "" : ",") + std::to_string(number);
    return std::string(FullTypeName(typeid(*this))) + " UpdateNumber: " + numbers;
  }
};

struct DataUpdateExecute : IDataExecute {
  explicit DataUpdateExecute(std::int32_t updateNumber, std::optional<Vector2> animationStart = {})
      : IDataExecute({updateNumber}, animationStart) {}
  explicit DataUpdateExecute(std::vector<std::int32_t> updateNumbers, std::optional<Vector2> animationStart = {})
      : IDataExecute(std::move(updateNumbers), animationStart) {}
};

}  // namespace Parts
