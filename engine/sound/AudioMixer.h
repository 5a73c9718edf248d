#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/sound/Sound.h"

namespace Engine {

// Mixes the playing voices. The game thread controls them and the audio thread calls Mix.
class AudioMixer {
 public:
  static constexpr int Rate = 48'000;
  using Voice = std::uint32_t;

  struct Loudness {
    float Left = 1;
    float Right = 1;
    bool operator==(const Loudness&) const = default;
  };

  // The voice is removed automatically when it ends.
  Voice Play(std::shared_ptr<const Sound> sound, Loudness loudness, float pitch, bool isLooping);
  void Change(Voice voice, Loudness loudness, float pitch);
  void Pause(Voice voice, bool isPaused);
  void Stop(Voice voice);
  void Remove(Voice voice);  // immediately, without a fade; for when there is no output device

  // Fills `output` with interleaved stereo samples. Volume changes are ramped over the buffer to avoid clicks.
  void Mix(std::span<float> output);

 private:
  struct Playing {
    Voice Id = 0;
    std::shared_ptr<const Sound> What;
    Loudness Now;
    Loudness Next;
    double Place = 0;  // playback position in sample frames
    float Pitch = 1;
    bool IsLooping = false;
    bool IsPaused = false;
    bool IsStopping = false;
  };
  static bool Add(Playing& playing, std::span<float> output);
  template <class F>
  void With(Voice voice, F change);

  std::mutex _mutex;
  std::vector<Playing> _playing;
  Voice _last = 0;
};

}  // namespace Engine
