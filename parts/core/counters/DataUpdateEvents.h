#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/TypeName.h"
#include "framework/data/updates/UpdateEvents.h"

// Counters on the screen must not move before the animation that explains why. So each change is numbered by its
// update; a view that will show it raises a delay event with that number, and an execute event once its animation has
// reached the counter. A counter shows the model's value without what its processor holds back.
//
// Each kind of counter derives events of its own from these two.

namespace Parts {

template <class TDiff>
struct DataUpdateDelayEventData : IDataDelay<TDiff> {
  // The substitute shows at once, in the place of the change.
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
