#pragma once

#include <cstdint>

#include "engine/base/Namespaces.h"

namespace Engine {

// Frame timing. Game time is multiplied by the time scale; unscaled time is not.
struct Time {
  static std::int32_t FrameCount();  // 1 in the first frame

  static double Now();  // game seconds at the start of this frame
  static float DeltaTime();
  static double UnscaledNow();
  static float UnscaledDeltaTime();

  static float TimeScale();
  static void SetTimeScale(float scale);

  // Also advances during a frame, unless frames are stepped manually.
  static double RealtimeSinceStartup();
};

}  // namespace Engine
