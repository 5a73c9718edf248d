#pragma once

#include <cstdint>
#include <functional>

#include "engine/math/Vector2.h"
#include "game/shell/binding/Property.h"

namespace Zemlo {

// Carries points from a screen position to the score that they add to.
class StatsAnimatorBase : public Collectable {
 public:
  virtual void Animate(Vector2 startScreenPosition, std::function<void()> onFinishOnce, std::int64_t amount) = 0;
};

}  // namespace Zemlo
