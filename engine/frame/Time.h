#pragma once

#include <cstdint>

#include "engine/base/Namespaces.h"

namespace Engine {

// The clock of the frames. Game time runs by the time scale and stands still at 0; real time does not care.
struct Time {
  static std::int32_t FrameCount();  // 1 in the first frame

  static double Now();  // game seconds at the start of this frame
  static float DeltaTime();
  static double UnscaledNow();
  static float UnscaledDeltaTime();

  static float TimeScale();
  static void SetTimeScale(float scale);

  // Goes on within a frame too, unless frames are stepped by hand.
  static double RealtimeSinceStartup();
};

}  // namespace Engine
