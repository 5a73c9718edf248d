#pragma once

#include <optional>

#include "engine/math/Vector2.h"
#include "engine/scene/Sequence.h"

namespace Halvik {

// What is known of one numbered update until it has been shown.
template <class TDiff>
struct UpdateData {
  std::int32_t UpdateNumber = 0;

  bool IsDelayed = false;    // a view asked for time
  bool IsProcessed = false;  // the server's difference is known
  bool IsExecuted = false;   // it may show
  TDiff ServerDiff{};
  TDiff SubstituteDiff{};
  bool IsSubstituteShown = false;
  std::optional<Vector2> AnimationStart;

  SequenceHandle ScheduledExecute;
  SequenceHandle ScheduledUpdate;

  bool IsReleased() const { return IsProcessed && IsExecuted; }

  // By how much the screen lags behind the model.
  TDiff Held() const { return IsReleased() ? TDiff() : ServerDiff.Merge(SubstituteDiff.Reversed()); }

  // What there is to show now.
  TDiff TakePending() {
    if (IsReleased()) return IsSubstituteShown ? ServerDiff.Merge(SubstituteDiff.Reversed()) : ServerDiff;
    if (!IsDelayed || std::exchange(IsSubstituteShown, true)) return {};
    return SubstituteDiff;
  }
};

}  // namespace Halvik
