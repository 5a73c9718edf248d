#pragma once

#include <optional>

#include "engine/math/Vector2.h"
#include "engine/scene/Sequence.h"

namespace Halvik {

enum class UpdateState : std::uint32_t {
  Delayed = 1,    // a view requested a delay
  Processed = 2,  // the server's difference is known
  Executed = 4,   // may be shown
};

// A difference to show, and where on the screen it starts.
template <class TDiff>
struct StateUpdate {
  TDiff Diff;
  std::optional<Vector2> AnimationStart;
};

// The state of one numbered update until it has been shown. The destructor cancels its scheduled calls, which could
// otherwise affect a later update with the same number.
template <class TDiff>
class UpdateData {
 public:
  explicit UpdateData(std::int32_t updateNumber) : UpdateNumber(updateNumber) {}
  UpdateData(const UpdateData&) = delete;
  UpdateData& operator=(const UpdateData&) = delete;
  ~UpdateData() {
    Sequences::Stop(_scheduledExecute);
    Sequences::Stop(_scheduledUpdate);
  }

  const std::int32_t UpdateNumber;

  bool Is(UpdateState state) const { return (_updateState & static_cast<std::uint32_t>(state)) != 0; }
  bool IsReleased() const { return Is(UpdateState::Processed) && Is(UpdateState::Executed); }

  void OnUpdate(const TDiff& serverDiff) {
    _serverDiff = serverDiff;
    Mark(UpdateState::Processed);
    Sequences::Stop(_scheduledUpdate);
  }
  // Several views may delay the same update. The release corrects what has been shown, so that substitute stays.
  void OnDelay(const TDiff& substituteDiff) {
    if (!_substituteConsumed || _substituteDiff.IsEmpty()) {
      _substituteDiff = substituteDiff;
      _substituteConsumed = false;
    }
    Mark(UpdateState::Delayed);
    Sequences::Stop(_scheduledExecute);
  }
  void MarkForExecute(std::optional<Vector2> animationStartPoint) {
    Mark(UpdateState::Executed);
    if (animationStartPoint) _executeData = animationStartPoint;
  }

  void AddScheduledExecute(SequenceHandle handle) { KeepEarlier(_scheduledExecute, handle); }
  void AddScheduledUpdate(SequenceHandle handle) { KeepEarlier(_scheduledUpdate, handle); }

  // Returns how far the displayed value lags behind the model.
  TDiff GetDiff() const { return IsReleased() ? TDiff() : Remainder(); }
  // Returns the diff to show now. Must not be called again once the record is released.
  StateUpdate<TDiff> GetAndConsumePendingDiff() {
    if (IsReleased()) return {_substituteConsumed ? Remainder() : _serverDiff, _executeData};
    if (!Is(UpdateState::Delayed) || std::exchange(_substituteConsumed, true)) return {};
    return {_substituteDiff, std::nullopt};
  }

 private:
  void Mark(UpdateState state) { _updateState |= static_cast<std::uint32_t>(state); }
  TDiff Remainder() const { return _serverDiff.Merge(_substituteDiff.Reversed()); }
  static void KeepEarlier(SequenceHandle& kept, SequenceHandle added) {
    if (kept.IsRunning()) {
      Sequences::Stop(added);
    } else {
      kept = added;
    }
  }

  std::uint32_t _updateState = 0;
  TDiff _serverDiff{};
  TDiff _substituteDiff{};
  SequenceHandle _scheduledExecute;
  SequenceHandle _scheduledUpdate;
  std::optional<Vector2> _executeData;
  bool _substituteConsumed = false;
};

}  // namespace Halvik
