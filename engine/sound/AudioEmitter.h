#pragma once

#include <string_view>

#include "engine/scene/Component.h"
#include "engine/sound/AudioRuntime.h"

namespace Engine {

// Plays one event, as often as it is asked to. What loops or is a snapshot ends with its object.
class AudioEmitter : public Component {
 public:
  AudioEventId EventId() const { return _event; }
  void SetEventId(AudioEventId event) { _event = event; }

  // From its beginning; what it played before stops.
  void Play();
  // One more beside it, which nobody stops.
  void PlayOneShot();
  void Stop();
  bool IsPlaying() const { return _playing.IsPlaying(); }
  AudioInstance Playing() const { return _playing; }
  double Seconds() const { return AudioRuntime::SecondsOf(_event); }

  // For what plays now and later.
  void SetVolume(float volume);
  void SetPitch(float pitch);
  void SetPan(float pan);

 protected:
  void OnDestroy() override;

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
