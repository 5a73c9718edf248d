#pragma once

#include <string_view>

#include "engine/scene/Component.h"
#include "engine/sound/AudioRuntime.h"

namespace Engine {

// Plays an audio event on demand. Loops and snapshots stop when the emitter is destroyed.
class AudioEmitter : public Component {
 public:
  AudioEventId EventId() const { return _event; }
  void SetEventId(AudioEventId event) { _event = event; }

  // Restarts the event, stopping the previous playback.
  void Play();
  // Starts an additional playback that the emitter does not track.
  void PlayOneShot();
  void Stop();
  bool IsPlaying() const { return _playing.IsPlaying(); }
  AudioInstance Playing() const { return _playing; }
  double Seconds() const { return AudioRuntime::SecondsOf(_event); }

  // These apply to the current and future playbacks.
  void SetVolume(float volume);
  void SetPitch(float pitch);
  void SetPan(float pan);

 protected:
  void OnDestroy() override;
  // Lets the current playback run out on its own, so that the next Play does not cut it off.
  void Detach() { _playing = {}; }

 private:
  friend struct AudioEmitterType;
  AudioInstance StartInstance() const;

  AudioEventId _event;
  float _volume = 1;
  float _pitch = 1;
  float _pan = 0;
  AudioInstance _playing;
};

}  // namespace Engine
