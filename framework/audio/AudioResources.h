#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/sound/AudioEmitter.h"

namespace Halvik {

// Anything that the audio manager can play.
class IAudioResource {
 public:
  virtual ~IAudioResource() = default;
};

using AudioResources = std::vector<std::shared_ptr<const IAudioResource>>;

// The event of an emitter in the scene.
struct FMODAudioResource : IAudioResource {
  explicit FMODAudioResource(Ref<AudioEmitter> emitter) : Emitter(std::move(emitter)) {}

  Ref<AudioEmitter> Emitter;
};

// An event by its path, such as "event:/ui/click".
struct StringAudioResource : IAudioResource {
  explicit StringAudioResource(std::string soundName) : SoundName(std::move(soundName)) {}

  std::string SoundName;
};

}  // namespace Halvik
