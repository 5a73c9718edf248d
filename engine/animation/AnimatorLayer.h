#pragma once

#include <cmath>
#include <cstdint>
#include <limits>
#include <memory>
#include <string>

#include "engine/animation/BoundClip.h"

namespace Engine {

// Where an animator is in one of its state machines.
struct AnimatorLayer {
  static constexpr double Tolerance = 1e-6;  // steps of a frame do not add up exactly

  const AnimationLayer* Data = nullptr;
  const std::string* Name = nullptr;
  const AnimationState* State = nullptr;
  std::shared_ptr<BoundClip> Clip;  // none: the state has no clip
  double At = 0;                    // how often the clip was played
  std::size_t NextCall = 0;
  double Round = 0;  // of the next call
  bool HasEnded = false;
  float Fade = 0;
  double Faded = 0;        // seconds
  std::uint32_t Stay = 0;  // another one after each change of state
  std::uint32_t Bit = 1;
  bool IsShownToEnd = false;
  bool IsOver = false;  // the animator was switched off or bound anew

  double Seconds() const { return !Clip ? 1 : Clip->Clip().Seconds; }
  bool IsFading() const { return Faded < Fade - Tolerance; }
  bool IsLooping() const { return Clip && Clip->Clip().IsLooping; }
  double NextCallAt() const {
    const bool isOver = !Clip || NextCall == Clip->Calls.size();
    return isOver ? std::numeric_limits<double>::infinity() : Round + Clip->Calls[NextCall].At;
  }
  // The first call that stands at `At` or after it.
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
