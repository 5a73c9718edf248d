#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {

class AudioMixer;

// The audio output device.
class AudioOutput {
 public:
  // Starts playing the mixer's output. Returns false if no device is available.
  static bool Open(AudioMixer& mixer);
  static void Close();
  static bool IsOpen();
  static void SetPaused(bool isPaused);
};

}  // namespace Engine
