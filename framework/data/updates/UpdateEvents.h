#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/math/Vector2.h"
#include "framework/core/IEventData.h"

// The events an updates processor handles. Features derive their own types, since listeners are matched by exact type.

namespace Halvik {

// Reports a change made by a server message.
template <class TDiff>
struct IDataUpdate : IEventData {
  TDiff Diff;
  std::int32_t UpdateNumber = 0;

  IDataUpdate(TDiff diff, std::int32_t updateNumber) : Diff(std::move(diff)), UpdateNumber(updateNumber) {}
};

// Holds back updates that a view will animate itself.
template <class TDiff>
struct IDataDelay : IEventData {
  std::vector<std::int32_t> UpdateNumbers;
  TDiff SubstituteDiff{};                     // shown immediately for each update
  std::optional<float> AutoExecuteDelayTime;  // seconds until automatic release

  explicit IDataDelay(std::vector<std::int32_t> updateNumbers, TDiff substituteDiff = {},
                      std::optional<float> autoExecuteDelayTime = {})
      : UpdateNumbers(std::move(updateNumbers)),
        SubstituteDiff(std::move(substituteDiff)),
        AutoExecuteDelayTime(autoExecuteDelayTime) {}
};

// Releases delayed updates.
struct IDataExecute : IEventData {
  std::vector<std::int32_t> UpdateNumbers;
  std::optional<Vector2> AnimationStart;  // screen position that rewards fly from
  bool ExecuteAll = false;                // release all delayed updates

  explicit IDataExecute(std::vector<std::int32_t> updateNumbers, std::optional<Vector2> animationStart = {})
      : UpdateNumbers(std::move(updateNumbers)), AnimationStart(animationStart) {}
  IDataExecute() : ExecuteAll(true) {}
};

}  // namespace Halvik
