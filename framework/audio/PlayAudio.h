#pragma once

#include <vector>

#include "framework/audio/AudioResources.h"

namespace Halvik {

class IAudioManager;

enum class PlayGroup { Sound = 0, Music = 1 };
enum class PlayMoment { Custom = 0, Awake = 1, Start = 2, OnEnable = 3, OnDisable = 4 };

// Plays emitters through the audio manager at one moment of its life, and stops them at another:
//
//   <AudioEmitter id="fanfare" event="event:/player/win"/>
//   <PlayAudio _emitters="#fanfare" _moment="OnEnable" _stopMoment="OnDisable"/>
class PlayAudio : public Component {
 public:
  void Play();
  void Stop();

  void SetEmitters(std::vector<Ref<AudioEmitter>> emitters) { _emitters = std::move(emitters); }
  void SetEmitter(Ref<AudioEmitter> emitter) { SetEmitters({std::move(emitter)}); }

 protected:
  void Awake() override { Reach(PlayMoment::Awake); }
  void Start() override { Reach(PlayMoment::Start); }
  void OnEnable() override { Reach(PlayMoment::OnEnable); }
  void OnDisable() override { Reach(PlayMoment::OnDisable); }

 private:
  friend struct PlayAudioType;

  void Reach(PlayMoment moment);
  AudioResources GetResources(const IAudioManager& audio) const;

  PlayGroup _group = PlayGroup::Sound;
  std::vector<Ref<AudioEmitter>> _emitters;
  PlayMoment _moment = PlayMoment::Custom;
  PlayMoment _stopMoment = PlayMoment::Custom;
};

}  // namespace Halvik
