#pragma once

#include <functional>
#include <typeinfo>

#include "engine/base/Ref.h"

namespace Zemlo {

// Turns a burst of events into one reaction.
struct EventThrottler {
  // Runs the action in the next frame, if the owner still lives then. Of all calls for one owner and kind of event in
  // one frame only the last one's action runs. Main thread only.
  template <class TEvent, class TOwner>
  static void OncePerFrame(std::function<void()> action, const TOwner* owner) {
    OncePerFrame(typeid(TEvent), std::move(action), owner, Life(owner));
  }

 private:
  static void OncePerFrame(const std::type_info& event, std::function<void()> action, const void* owner, Life life);
};

}  // namespace Zemlo
