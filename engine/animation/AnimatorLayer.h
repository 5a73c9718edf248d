#pragma once

#include <cmath>
#include <cstdint>
#include <limits>
#include <memory>
#include <string>

#include "engine/animation/BoundClip.h"

namespace Engine {

// The playback state of one layer of an animator.
struct AnimatorLayer {
  static constexpr double Tolerance = 1e-6;  // absorbs rounding in accumulated frame times

  const AnimationLayer* Data = nullptr;
  const std::string* Name = nullptr;
  const AnimationState* State = nullptr;
  std::shared_ptr<BoundClip> Clip;  // null if the state has no clip
  double At = 0;                    // normalized time
  std::size_t NextCall = 0;
  double Round = 0;  // loop iteration of the next call
  bool HasEnded = false;
  float Fade = 0;
  double Faded = 0;        // seconds
  std::uint32_t Stay = 0;  // incremented on each state change
  std::uint32_t Bit = 1;
  bool IsShownToEnd = false;
  bool IsOver = false;  // the animator was disabled or rebound

  double Seconds() const { return !Clip ? 1 : Clip->Clip().Seconds; }
  bool IsFading() const { return Faded < Fade - Tolerance; }
  bool IsLooping() const { return Clip && Clip->Clip().IsLooping; }
  double NextCallAt() const {
    const bool isOver = !Clip || NextCall == Clip->Calls.size();
    return isOver ? std::numeric_limits<double>::infinity() : Round + Clip->Calls[NextCall].At;
  }
  // Seeks to the first call at or after `At`.
  void FindNextCall() {
    Round = IsLooping() ? std::floor(At) : 0;
    NextCall = 0;
    while (NextCallAt() < At - Tolerance) PassCall();
  }
  void PassCall() {
    ++NextCall;
    if (NextCall < Clip->Calls.size() || !IsLooping()) return;
    NextCall = 0;
    ++Round;
  }
};

}  // namespace Engine
