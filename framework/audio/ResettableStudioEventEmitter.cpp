/*
 * Polls each frame; once idle, runs the one-shot callback, emptied beforehand so that the callback
 * can set another.
 */
#include "framework/audio/ResettableStudioEventEmitter.h"

#include <utility>

#include "engine/base/Type.h"

namespace Halvik {

TYPE(ResettableStudioEventEmitter, AudioEmitter) {}

void ResettableStudioEventEmitter::Update() {
  if (IsPlaying() && EventId()) return;
  if (const auto action = std::exchange(OnStopPlayingOnce, nullptr)) action();
}

}  // namespace Halvik
