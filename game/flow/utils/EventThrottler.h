#pragma once

#include <functional>
#include <typeinfo>

#include "engine/base/Ref.h"

namespace Zemlo {

// Coalesces a burst of events into one action.
struct EventThrottler {
  // Runs the action in the next frame if the owner is still alive. Within a frame, only the last action per owner and
  // event type is kept. Main thread only.
  template <class TEvent, class TOwner>
  static void OncePerFrame(std::function<void()> action, const TOwner* owner) {
    OncePerFrame(typeid(TEvent), std::move(action), owner, Life(owner));
  }

 private:
  static void OncePerFrame(const std::type_info& event, std::function<void()> action, const void* owner, Life life);
};

}  // namespace Zemlo
