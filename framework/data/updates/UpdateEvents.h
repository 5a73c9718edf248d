#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/math/Vector2.h"
#include "framework/core/IEventData.h"

// What an updates processor hears of. Features derive events of their own from these, as listeners are found by type.

namespace Halvik {

// A server message has changed something by so much.
template <class TDiff>
struct IDataUpdate : IEventData {
  TDiff Diff;
  std::int32_t UpdateNumber = 0;

  IDataUpdate(TDiff diff, std::int32_t updateNumber) : Diff(std::move(diff)), UpdateNumber(updateNumber) {}
};

// A view will show these updates itself.
template <class TDiff>
struct IDataDelay : IEventData {
  std::vector<std::int32_t> UpdateNumbers;
  TDiff SubstituteDiff{};                     // shown at once, of each update
  std::optional<float> AutoExecuteDelayTime;  // seconds, after which they show anyway

  explicit IDataDelay(std::vector<std::int32_t> updateNumbers, TDiff substituteDiff = {},
                      std::optional<float> autoExecuteDelayTime = {})
      : UpdateNumbers(std::move(updateNumbers)),
        SubstituteDiff(std::move(substituteDiff)),
        AutoExecuteDelayTime(autoExecuteDelayTime) {}
};

// Now they may show.
struct IDataExecute : IEventData {
  std::vector<std::int32_t> UpdateNumbers;
  std::optional<Vector2> AnimationStart;  // on the screen: where rewards fly from
  bool ExecuteAll = false;                // whatever is held back

  explicit IDataExecute(std::vector<std::int32_t> updateNumbers, std::optional<Vector2> animationStart = {})
      : UpdateNumbers(std::move(updateNumbers)), AnimationStart(animationStart) {}
  IDataExecute() : ExecuteAll(true) {}
};

}  // namespace Halvik
