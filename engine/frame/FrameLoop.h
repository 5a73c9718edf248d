#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Namespaces.h"

namespace Engine {

// The phases of a frame, in order. Component updates, sequences and destruction are built in; higher layers add their
// work with a FrameHook.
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

// Runs a function every frame while this object lives. Hooks run before their phase's built-in work, sorted by order
// and then by creation.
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
  // Runs one frame of the given simulated duration. For tests and headless runs.
  static void Step(double seconds = 1.0 / 60);
  // The same, but a long frame advances game time only a little, as a stall does in Run.
  static void StepAsInRealTime(double seconds);

  // Runs frames in real time until the application quits, then shuts it down.
  static void Run();

  // 0 disables frame pacing, e.g. when vsync already provides it.
  static void SetTargetRate(int framesPerSecond);
};

}  // namespace Engine
