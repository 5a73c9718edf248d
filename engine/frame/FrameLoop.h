#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Namespaces.h"

namespace Engine {

// The steps of a frame, in their order. Components, sequences and destruction have theirs built in; what lies above the
// scene joins in with a FrameHook.
enum class FramePhase : std::uint8_t {
  Input,
  Update,
  Sequences,
  Animation,  // tweens and clips
  LateUpdate,
  Layout,
  Draw,
  EndOfFrame,
  Destruction,
};

// Runs a function once a frame for as long as this object lives. Hooks run before what is built into their phase; lower
// orders first, then older ones.
class FrameHook {
 public:
  FrameHook(FramePhase phase, std::function<void()> action, int order = 0);
  ~FrameHook();
  FrameHook(const FrameHook&) = delete;
  FrameHook& operator=(const FrameHook&) = delete;

 private:
  std::uint32_t _id;
};

class FrameLoop {
 public:
  // One frame that lasts this long, on whatever clock: tests and runs without a window step by hand.
  static void Step(double seconds = 1.0 / 60);

  // Frames in real time until the application quits; then ends it in order.
  static void Run();

  // Frames a second; 0 does not wait between frames, for when drawing does.
  static void SetTargetRate(int framesPerSecond);
  static int TargetRate();
};

}  // namespace Engine
