#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {

class AudioMixer;

// The machine's loudspeakers.
class AudioOutput {
 public:
  // Takes its samples from the mixer from now on. False when there is no device that plays.
  static bool Open(AudioMixer& mixer);
  static void Close();
  static bool IsOpen();
  static void SetPaused(bool isPaused);
};

}  // namespace Engine
