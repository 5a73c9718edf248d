#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "framework/assets/handles/ScopedAssetHandle.h"
#include "framework/audio/FMODAudioSettings.h"
#include "framework/audio/IAudioManager.h"
#include "framework/audio/ResettableStudioEventEmitter.h"
#include "framework/core/util/ObjectsPool.h"

namespace Halvik {

// A sound bank of the catalogue that has been loaded. Banks are never unloaded.
struct LoadedBankInfo {
  std::uint64_t FileId = 0;
  std::string FileName;
  std::vector<std::string> EventNames;

  StringAudioResource Resource() const { return StringAudioResource(EventNames.empty() ? "" : EventNames.front()); }
  std::string ToString() const;
};

// The IAudioManager service. The game derives from it to supply the settings and choose the music.
class FMODAudioManager : public Component, public IAudioManager {
 public:
  static constexpr char MUSIC_TAG[] = "fmod_audio_music_enabled";
  static constexpr char SOUND_TAG[] = "fmod_audio_sound_enabled";

  bool Enabled() const override { return _enabled; }
  void SetEnabled(bool isEnabled) override;  // the master switch, not the component's flag
  bool MusicEnabled() const override { return _musicEnabled; }
  void SetMusicEnabled(bool isEnabled) override;
  bool SoundsEffectsEnabled() const override { return _soundsEffectsEnabled; }
  void SetSoundsEffectsEnabled(bool isEnabled) override;

  Promise<> PlaySound(const IAudioResource* source, const Object* context = nullptr) override;
  Promise<> PlaySound(const std::string& soundName, const Object* context = nullptr) override;
  void StopSound(const IAudioResource* source, const Object* context = nullptr) override;
  bool HasSound(const std::string& soundName) const override;
  void PlayMusic(const IAudioResource* audioSource, const Object* context = nullptr) override;
  void StopCurrentMusic() override;
  bool TryGenerateAudioResources(std::span<const Ref<AudioEmitter>> resources,
                                 AudioResources& audioResources) const override;

  Promise<> PlaySound(std::uint64_t fileId, const Object* context = nullptr) override;
  void StopSound(std::uint64_t fileId, const Object* context = nullptr) override;
  void PlayMusic(std::uint64_t fileId, const Object* context = nullptr) override;
  std::shared_ptr<AssetHandle> PreloadSound(std::uint64_t fileId, const Object* context = nullptr) override;
  bool HasSoundFile(std::uint64_t fileId) const override { return _loadedBanks.contains(fileId); }

  // Returns false, with a warning, unless the bank is valid, new and has exactly one event.
  bool LoadBank(std::span<const std::byte> bankData, const AssetInfo& assetInfo);

 protected:
  FMODAudioManager();

  void Awake() override;
  void OnDestroy() override { _bankRequests.clear(); }

  virtual const FMODAudioSettings& Settings() const = 0;

  void PlayMusic(AudioEventId eventName, const Object* context = nullptr);
  // Empty if no music is playing.
  AudioEventId CurrentMusicName() const { return _currentMusicEmitter ? _currentMusicName : AudioEventId(); }
  // Sets a global parameter of the audio events.
  void TriggerParameter(const std::string& key, float value);
  // Returns false after logging "play <what> exception: ...".
  bool TryPlay(AudioEmitter& emitter, std::string_view what, const Object* context) const;

  const std::shared_ptr<ILogger> Log = LoggerFor("AUDIO");

 private:
  friend struct FMODAudioManagerType;
  using PooledEmitter = Ref<ResettableStudioEventEmitter>;
  using OnBankLoaded = std::function<void(const LoadedBankInfo& bank)>;

  void ApplyVolume(const std::string& group, bool isOn) const;
  Promise<> PlayEmitter(const Ref<AudioEmitter>& emitter, const Object* context);
  void StopEmitter(const Ref<AudioEmitter>& emitter, const Object* context);
  void StopByName(const std::string& soundName);
  std::vector<StringAudioResource> SnapshotsOf(const std::string& soundName) const;
  void StartMusic(AudioEmitter& emitter, const Object* context);

  // Calls `onFinish` when the load ends, with an empty record if it failed. Returns null, without calling it, if the
  // load cannot start.
  std::shared_ptr<AssetHandle> LoadRemoteSound(std::uint64_t fileId, OnBankLoaded onFinish);
  std::string DescribeLoadedBanks() const;

  Ref<ResettableStudioEventEmitter> _musicEmitter;

  ObjectsPool<PooledEmitter> _pool;
  bool _enabled = true;
  bool _musicEnabled = true;
  bool _soundsEffectsEnabled = true;
  AudioEventId _currentMusicName;
  Ref<AudioEmitter> _currentMusicEmitter;

  std::map<std::uint64_t, LoadedBankInfo> _loadedBanks;
  std::map<std::string, std::vector<StringAudioResource>> _resourcesSnapshots;  // by the event that they accompany
  std::map<std::uint32_t, ScopedAssetHandle> _bankRequests;                     // by request number
  std::uint32_t _lastBankRequest = 0;
  std::map<std::uint64_t, std::uint32_t>
      _soundStops;  // by file id; a sound that is stopped while it loads is not played
};

}  // namespace Halvik
