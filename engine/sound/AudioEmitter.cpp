/*
 * Lets a scene component play one event through AudioRuntime. The emitter keeps volume, pitch and
 * pan, applies them to each playback it starts, and passes later changes on to the one playback it
 * tracks.
 */
#include "engine/sound/AudioEmitter.h"

#include "engine/base/Type.h"

namespace Engine {

TYPE(AudioEmitter, Component) {
  Field("event", &AudioEmitter::_event);
  Field("volume", &AudioEmitter::_volume);
  Field("pitch", &AudioEmitter::_pitch);
  Field("pan", &AudioEmitter::_pan);
  Handler("Play", &AudioEmitter::Play);
  Handler("PlayOneShot", &AudioEmitter::PlayOneShot);
  Handler("Stop", &AudioEmitter::Stop);
  Handler("SetVolume", &AudioEmitter::SetVolume);
}

// The settings are copied at the start, so later changes do not reach a playback whose handle is
// dropped, as in PlayOneShot.
AudioInstance AudioEmitter::StartInstance() const {
  const AudioInstance started = AudioRuntime::Play(_event);
  started.SetVolume(_volume);
  started.SetPitch(_pitch);
  started.SetPan(_pan);
  return started;
}

void AudioEmitter::Play() {
  _playing.Stop(false);
  _playing = StartInstance();
}
void AudioEmitter::PlayOneShot() {
  StartInstance();
}
void AudioEmitter::Stop() {
  _playing.Stop();
}

void AudioEmitter::SetVolume(float volume) {
  _volume = volume;
  _playing.SetVolume(volume);
}
void AudioEmitter::SetPitch(float pitch) {
  _pitch = pitch;
  _playing.SetPitch(pitch);
}
void AudioEmitter::SetPan(float pan) {
  _pan = pan;
  _playing.SetPan(pan);
}

// A playback that is not looping is left to finish after the emitter is gone.
void AudioEmitter::OnDestroy() {
  if (IsPlaying() && AudioRuntime::IsLooping(_event)) Stop();
}

}  // namespace Engine
