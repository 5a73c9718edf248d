#pragma once

#include <type_traits>
#include <utility>

#include "engine/base/Ref.h"

namespace Halvik {

// Wraps a callback so that it does nothing after `owner` is destroyed:
//   GetTimer()->SetTimer(clock, end, WhileAlive(this, [this] { Refresh(); }));
template <class F>
auto WhileAlive(const Tracked* owner, F action) {
  return [life = Life(owner), action = std::move(action)](auto&&... arguments) mutable
    requires std::is_invocable_v<F&, decltype(arguments)...>
  {
    if (!life.IsOver()) action(std::forward<decltype(arguments)>(arguments)...);
  };
}

}  // namespace Halvik
