#pragma once

#include <functional>

#include "engine/sound/AudioEmitter.h"

namespace Halvik {

// An emitter that is reused for different events.
class ResettableStudioEventEmitter : public AudioEmitter {
 public:
  // Call after changing the event. The previous event, if it is fading out, is left to finish.
  void Reset() { Detach(); }

  // Called and cleared in the first frame in which the emitter is idle.
  std::function<void()> OnStopPlayingOnce;

 protected:
  void Update() override;
};

}  // namespace Halvik
