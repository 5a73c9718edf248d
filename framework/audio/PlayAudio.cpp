/*
 * Turns lifecycle moments, or direct calls to Play and Stop, into audio manager requests for the
 * attached emitters. Both convert the emitters to resources afresh on each call, and do nothing
 * without an audio manager.
 */
#include "framework/audio/PlayAudio.h"

#include "engine/base/Enum.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/audio/IAudioManager.h"
#include "framework/core/FindService.h"

namespace Halvik {

ENUM(PlayGroup, Sound, Music);
ENUM(PlayMoment, Custom, Awake, Start, OnEnable, OnDisable);

TYPE(PlayAudio, Component) {
  // These strings are the attribute names used in markup, so renaming one breaks existing scenes.
  Field("_group", &PlayAudio::_group);
  Field("_emitters", &PlayAudio::_emitters);
  Field("_moment", &PlayAudio::_moment);
  Field("_stopMoment", &PlayAudio::_stopMoment);
  Handler("Play", &PlayAudio::Play);
  Handler("Stop", &PlayAudio::Stop);
}

void PlayAudio::Play() {
  auto* audio = FindService<IAudioManager>();
  if (audio == nullptr) return;
  for (const auto& resource : GetResources(*audio)) {
    if (_group == PlayGroup::Music) {
      audio->PlayMusic(resource.get(), &Host());
    } else {
      audio->PlaySound(resource.get(), &Host());
    }
  }
}

void PlayAudio::Stop() {
  auto* audio = FindService<IAudioManager>();
  if (audio == nullptr) return;
  for (const auto& resource : GetResources(*audio)) audio->StopSound(resource.get());
}

// Custom is not passed by the lifecycle methods, so it leaves playback to explicit calls. If both
// moments are equal, Play runs first and Stop follows.
void PlayAudio::Reach(PlayMoment moment) {
  if (_moment == moment) Play();
  if (_stopMoment == moment) Stop();
}

AudioResources PlayAudio::GetResources(const IAudioManager& audio) const {
  AudioResources resources;
  if (!audio.TryGenerateAudioResources(_emitters, resources)) {
    Services::Log()->Warning("no sounds attached", {}, &Host());
  }
  return resources;
}

}  // namespace Halvik
