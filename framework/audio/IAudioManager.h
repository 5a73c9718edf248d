#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "engine/base/Promise.h"
#include "framework/audio/AudioResources.h"
#include "framework/core/ICustomService.h"

namespace Halvik {

class AssetHandle;

// Plays the game's sounds and music. A sound's promise resolves when it ends, is stopped or cannot be played; it is
// never rejected. `context` is the object that log lines refer to. Main thread only.
class IAudioManager : public ICustomService {
 public:
  // A switch only changes the volume: sounds still start and end at the same times. The music and effects switches are
  // stored on the device.
  virtual bool Enabled() const = 0;
  virtual void SetEnabled(bool isEnabled) = 0;
  virtual bool MusicEnabled() const = 0;
  virtual void SetMusicEnabled(bool isEnabled) = 0;
  virtual bool SoundsEffectsEnabled() const = 0;
  virtual void SetSoundsEffectsEnabled(bool isEnabled) = 0;

  virtual Promise<> PlaySound(const IAudioResource* source, const Object* context = nullptr) = 0;
  virtual Promise<> PlaySound(const std::string& soundName, const Object* context = nullptr) = 0;
  virtual void StopSound(const IAudioResource* source, const Object* context = nullptr) = 0;
  virtual bool HasSound(const std::string& soundName) const = 0;

  // Replaces the current music, unless it is the same event.
  virtual void PlayMusic(const IAudioResource* audioSource, const Object* context = nullptr) = 0;
  virtual void StopCurrentMusic() = 0;

  // Fails, leaving the result empty, if there are no emitters or one of them is null.
  virtual bool TryGenerateAudioResources(std::span<const Ref<AudioEmitter>> resources,
                                         AudioResources& audioResources) const = 0;

  // --- Sound banks of the catalogue, which are loaded on first use

  virtual Promise<> PlaySound(std::uint64_t fileId, const Object* context = nullptr) = 0;
  virtual void StopSound(std::uint64_t fileId, const Object* context = nullptr) = 0;
  virtual void PlayMusic(std::uint64_t fileId, const Object* context = nullptr) = 0;
  // Returns the handle to watch, or null if the bank is already loaded or unknown. The caller must not release it.
  virtual std::shared_ptr<AssetHandle> PreloadSound(std::uint64_t fileId, const Object* context = nullptr) = 0;
  virtual bool HasSoundFile(std::uint64_t fileId) const = 0;  // true once the bank is loaded
};

}  // namespace Halvik
