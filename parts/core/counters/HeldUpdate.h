#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

#include "engine/math/Vector2.h"
#include "framework/core/ServiceLocator.h"

namespace Parts {

// Delays one update until it is released or destroyed, so counters catch up however the view ends.
//
//   _energy = HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute>(move.UpdateNumber());
//   ...
//   _energy.Release(rewardPosition);
template <class TDelay, class TExecute>
class HeldUpdate {
 public:
  HeldUpdate() = default;
  template <class... TArgs>
  explicit HeldUpdate(std::int32_t updateNumber, TArgs&&... args) : _updateNumber(updateNumber) {
    Services::Core()->EventsHub->Rise(std::make_shared<TDelay>(updateNumber, std::forward<TArgs>(args)...));
  }
  HeldUpdate(HeldUpdate&& other) noexcept : _updateNumber(std::exchange(other._updateNumber, std::nullopt)) {}
  HeldUpdate& operator=(HeldUpdate other) noexcept {
    std::swap(_updateNumber, other._updateNumber);
    return *this;
  }
  ~HeldUpdate() { Release(); }

  bool IsHeld() const { return _updateNumber.has_value(); }
  void Release(std::optional<Vector2> animationStart = {}) {
    const auto number = std::exchange(_updateNumber, std::nullopt);
    if (!number || !Services::Initialized()) return;
    Services::Core()->EventsHub->Rise(std::make_shared<TExecute>(*number, animationStart));
  }

 private:
  std::optional<std::int32_t> _updateNumber;
};

}  // namespace Parts
