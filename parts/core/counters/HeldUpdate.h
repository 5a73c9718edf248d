#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

#include "engine/math/Vector2.h"
#include "framework/core/ServiceLocator.h"
#include "framework/data/Bridge.h"
#include "framework/data/updates/UpdateEvents.h"
#include "framework/net/ServerAnswer.h"

namespace Parts {

// Delays one update until it is released or destroyed, so counters catch up however the view ends.
//
//   _energy = HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute>(answer);
//   ...
//   _energy.Release(rewardPosition);
template <class TDelay, class TExecute>
class HeldUpdate {
 public:
  HeldUpdate() = default;
  // There is no constructor from a bare number: the live data's current number may belong to a later message.
  template <class... TArgs>
  explicit HeldUpdate(ServerAnswer answer, TArgs&&... args) {
    Hold(answer.UpdateNumber(), std::forward<TArgs>(args)...);
  }
  // For a change that the server pushed.
  template <class TDiff, class... TArgs>
  explicit HeldUpdate(const IDataUpdate<TDiff>& update, TArgs&&... args) {
    Hold(update.UpdateNumber, std::forward<TArgs>(args)...);
  }
  // For pushed data without an update event of its own. `data` must be a direct member of the live root. Use this in
  // the listener of its hub event, because a later message may change it again.
  template <class... TArgs>
  explicit HeldUpdate(const Bridge& data, TArgs&&... args) {
    Hold(data.UpdateNumber(), std::forward<TArgs>(args)...);
  }
  HeldUpdate(HeldUpdate&& other) noexcept : _updateNumber(std::exchange(other._updateNumber, std::nullopt)) {}
  HeldUpdate& operator=(HeldUpdate other) noexcept {
    std::swap(_updateNumber, other._updateNumber);
    return *this;
  }
  ~HeldUpdate() { Release(); }

  bool IsHeld() const { return _updateNumber.has_value(); }
  std::optional<std::int32_t> UpdateNumber() const { return _updateNumber; }
  void Release(std::optional<Vector2> animationStart = {}) {
    const auto number = std::exchange(_updateNumber, std::nullopt);
    if (!number || !Services::Initialized()) return;
    Services::Core()->EventsHub->Rise(std::make_shared<TExecute>(*number, animationStart));
  }
  // Leaves the release to another view that holds the same update.
  void HandOver() { _updateNumber.reset(); }

 private:
  template <class... TArgs>
  void Hold(std::int32_t updateNumber, TArgs&&... args) {
    _updateNumber = updateNumber;
    Services::Core()->EventsHub->Rise(std::make_shared<TDelay>(updateNumber, std::forward<TArgs>(args)...));
  }

  std::optional<std::int32_t> _updateNumber;
};

}  // namespace Parts
