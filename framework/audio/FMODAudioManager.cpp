/*
 * Plays sounds and music through FMOD emitters and keeps the switches for music and effects in the
 * preferences. A sound given by name borrows an emitter from a pool, and its stop callback gives
 * the emitter back; a sound given as a scene emitter plays on that emitter itself. Music has one
 * current emitter and event id, which PlayMusic compares before it stops the old track and starts
 * the new one. Exceptions from starting an emitter are logged and do not reach the caller.
 */
#include "framework/audio/FMODAudioManager.h"

#include <utility>

#include "engine/app/Preferences.h"
#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {

TYPE(FMODAudioSettings, void) {
  Member("_masterVcaName", &FMODAudioSettings::MasterVcaName);
  Member("_sfxVcaName", &FMODAudioSettings::SfxVcaName);
  Member("_msxVcaName", &FMODAudioSettings::MsxVcaName);
  Member("_onVolume", &FMODAudioSettings::OnVolume);
  Member("_offVolume", &FMODAudioSettings::OffVolume);
}

TYPE(FMODAudioManager, Component) {
  Field("_musicEmitter", &FMODAudioManager::_musicEmitter);
}

namespace {

// Dropping the callback also releases the emitter reference and the promise that it captured in
// PlaySound.
void ClearEmitter(const Ref<ResettableStudioEventEmitter>& emitter) {
  emitter->SetEventId({});
  emitter->OnStopPlayingOnce = nullptr;
  emitter->SetEnabled(false);
}

}  // namespace

// Pooled emitters are components on the manager's own host, so Validate rejects those whose host
// has been destroyed.
FMODAudioManager::FMODAudioManager()
    : _pool(nullptr, {.Create = [this] { return PooledEmitter(&Host().AddComponent<ResettableStudioEventEmitter>()); },
                      .Destroy = ClearEmitter,
                      .Validate = [](const PooledEmitter& emitter) { return !emitter->Host().IsDestroyed(); },
                      .BeforeReturn = ClearEmitter}) {}

void FMODAudioManager::Awake() {
  if (Services::Initialized()) Services::Core()->AddSceneService<IAudioManager>(this);
  Log->Info(Format("initializing {0}", ShortTypeName(typeid(*this))));
  // Without a master group there is no volume to set, so the stored switches are not read either.
  if (Settings().MasterVcaName.empty()) return;
  // The default of 1 turns music on when nothing has been stored yet. The setter writes the value
  // back.
  SetMusicEnabled(Preferences::GetInt(MUSIC_TAG, 1) == 1);
  SetSoundsEffectsEnabled(Preferences::GetInt(SOUND_TAG, 1) == 1);
  SetEnabled(_enabled);
}

// --- Switches and parameters

void FMODAudioManager::SetEnabled(bool isEnabled) {
  _enabled = isEnabled;
  ApplyVolume(Settings().MasterVcaName, isEnabled);
}

void FMODAudioManager::SetMusicEnabled(bool isEnabled) {
  _musicEnabled = isEnabled;
  ApplyVolume(Settings().MsxVcaName, isEnabled);
  Preferences::SetInt(MUSIC_TAG, isEnabled ? 1 : 0);
}

void FMODAudioManager::SetSoundsEffectsEnabled(bool isEnabled) {
  _soundsEffectsEnabled = isEnabled;
  ApplyVolume(Settings().SfxVcaName, isEnabled);
  Preferences::SetInt(SOUND_TAG, isEnabled ? 1 : 0);
}

void FMODAudioManager::ApplyVolume(const std::string& group, bool isOn) const {
  const FMODAudioSettings& settings = Settings();
  // The empty master name turns off volume control for all groups, not just the master; the
  // callers still keep their switch.
  if (!settings.MasterVcaName.empty()) AudioRuntime::SetVolume(group, isOn ? settings.OnVolume : settings.OffVolume);
}

void FMODAudioManager::TriggerParameter(const std::string& key, float value) {
  if (key.empty()) {
    Log->Warning("trying to trigger empty parameter");
    return;
  }
  if (!AudioRuntime::Parameter(key)) {
    Log->Warning("cannot find FMOD parameter: " + key);
    return;
  }
  Log->Info(Format("setting parameter: {0} = {1}", key, value));
  if (const AudioResult result = AudioRuntime::SetParameter(key, value); result != AudioResult::Ok) {
    Log->Error(Format("StudioGlobalParameterTrigger failed to set parameter {0} : result = {1}", key, NameOf(result)));
  }
}

// --- Sounds

bool FMODAudioManager::TryPlay(AudioEmitter& emitter, std::string_view what, const Object* context) const {
  // Reports failure as false, so that callers can return a resolved promise instead of one that
  // waits for an end that will not come.
  try {
    emitter.Play();
    return true;
  } catch (const std::exception& error) {
    Log->Warning(Format("play {0} exception: {1}", what, error.what()), {}, context);
    return false;
  }
}

Promise<> FMODAudioManager::PlaySound(const IAudioResource* source, const Object* context) {
  if (const auto* attached = dynamic_cast<const FMODAudioResource*>(source)) {
    return PlayEmitter(attached->Emitter, context);
  }
  if (const auto* named = dynamic_cast<const StringAudioResource*>(source)) return PlaySound(named->SoundName, context);
  // A null source fails both casts and gets here too; it is skipped without a warning. The
  // resolved promise lets waiting callers go on.
  if (source != nullptr) Log->Warning(Format("Unsupported audio resource type: {0}", ShortTypeName(typeid(*source))));
  return Promise<>::Resolved();
}

Promise<> FMODAudioManager::PlayEmitter(const Ref<AudioEmitter>& emitter, const Object* context) {
  if (!emitter) return Promise<>::Resolved();
  Log->Info(Format("playing sound: {0}", WriteText(emitter->EventId())), context);
  return TryPlay(*emitter, "sound", context) ? emitter->Playing().Ended() : Promise<>::Resolved();
}

Promise<> FMODAudioManager::PlaySound(const std::string& soundName, const Object* context) {
  if (soundName.empty()) return Promise<>::Resolved();
  const AudioEventId event = AudioRuntime::Find(soundName);
  if (!event) {
    Log->Warning("unable to play sound, event reference is null, sound name: " + soundName);
    return Promise<>::Resolved();
  }
  const PooledEmitter emitter = _pool.GetOrCreate();
  if (!emitter || emitter->Host().IsDestroyed()) {
    Log->Warning("cannot get sound emitter from pool, sound will not play: " + soundName, {}, context);
    return Promise<>::Resolved();
  }
  emitter->SetEventId(event);
  emitter->Reset();
  emitter->SetEnabled(true);
  Log->Info("playing sound: " + soundName, context);

  const Promise<> ended;
  // Set before playing, so that even a sound that ends at once is noticed. The name is captured by
  // value because the caller's string may be gone by then. The emitter goes back before the
  // promise resolves, so code that waits for the end can already reuse it.
  emitter->OnStopPlayingOnce = [this, emitter, soundName, ended] {
    _pool.Return(emitter);
    for (const StringAudioResource& snapshot : SnapshotsOf(soundName)) StopByName(snapshot.SoundName);
    ended.Resolve();
  };
  if (!TryPlay(*emitter, "sound", context)) return Promise<>::Resolved();
  // Each snapshot takes an emitter of its own and starts its own snapshots in turn, so the entries
  // in _resourcesSnapshots must not lead back to the same sound.
  for (const StringAudioResource& snapshot : SnapshotsOf(soundName)) PlaySound(snapshot.SoundName);
  return ended;
}

std::vector<StringAudioResource> FMODAudioManager::SnapshotsOf(const std::string& soundName) const {
  const auto found = _resourcesSnapshots.find(soundName);
  return found == _resourcesSnapshots.end() ? std::vector<StringAudioResource>() : found->second;
}

void FMODAudioManager::StopSound(const IAudioResource* source, const Object* context) {
  if (source == nullptr) {
    Log->Info("not stopping sound, source is null", context);
  } else if (const auto* attached = dynamic_cast<const FMODAudioResource*>(source)) {
    StopEmitter(attached->Emitter, context);
  } else if (const auto* named = dynamic_cast<const StringAudioResource*>(source)) {
    StopByName(named->SoundName);
  }
}

void FMODAudioManager::StopEmitter(const Ref<AudioEmitter>& emitter, const Object* context) {
  if (!emitter) return;
  Log->Info(Format("stopping sound: {0}", WriteText(emitter->EventId())), context);
  if (emitter == _currentMusicEmitter) _currentMusicName = {};  // so that the same music can be played again
  emitter->Stop();
}

// Stops the first pooled emitter that plays the event. If the same sound was started twice, one
// call ends one of them.
void FMODAudioManager::StopByName(const std::string& soundName) {
  const AudioEventId event = AudioRuntime::Find(soundName);
  for (const PooledEmitter& emitter : _pool.GetDispatchedObjects()) {
    if (!emitter || emitter->EventId() != event) continue;
    emitter->Stop();
    // The callback is moved out before it runs, because it returns the emitter to the pool, where
    // ClearEmitter empties this field and would destroy the function during its own call. If the
    // field is already empty, nothing is finished twice.
    if (const auto finish = std::exchange(emitter->OnStopPlayingOnce, nullptr)) finish();
    // The callback has changed the pool, so the loop must not go on.
    return;
  }
}

bool FMODAudioManager::HasSound(const std::string& soundName) const {
  return static_cast<bool>(AudioRuntime::Find(soundName));
}

bool FMODAudioManager::TryGenerateAudioResources(std::span<const Ref<AudioEmitter>> resources,
                                                 AudioResources& audioResources) const {
  audioResources.clear();
  // All or nothing: with three emitters of which the second is null, the result is false and the
  // list stays empty. An empty input gives false as well.
  if (std::ranges::any_of(resources, [](const auto& emitter) { return !emitter; })) return false;
  for (const auto& emitter : resources) audioResources.push_back(std::make_shared<FMODAudioResource>(emitter));
  return !audioResources.empty();
}

// --- Music

void FMODAudioManager::PlayMusic(const IAudioResource* audioSource, const Object* context) {
  if (const auto* attached = dynamic_cast<const FMODAudioResource*>(audioSource)) {
    // A request for the music that is already current is ignored, so the track goes on instead of
    // starting again.
    if (!attached->Emitter || attached->Emitter->EventId() == CurrentMusicName()) return;
    StopCurrentMusic();
    StartMusic(*attached->Emitter, context);
  } else if (const auto* named = dynamic_cast<const StringAudioResource*>(audioSource)) {
    if (!named->SoundName.empty()) PlayMusic(AudioRuntime::Find(named->SoundName), context);
  } else {
    const std::string source(audioSource == nullptr ? "" : ShortTypeName(typeid(*audioSource)));
    Log->Warning(Format("play music, unknown audio source: {0}", source), {}, context);
  }
}

void FMODAudioManager::PlayMusic(AudioEventId eventName, const Object* context) {
  if (eventName == CurrentMusicName() || !_musicEmitter) return;
  // Has to come before SetEventId, since the old track may be playing on this same emitter.
  StopCurrentMusic();
  _musicEmitter->SetEventId(eventName);
  _musicEmitter->Reset();
  StartMusic(*_musicEmitter, context);
}

void FMODAudioManager::StartMusic(AudioEmitter& emitter, const Object* context) {
  // Recorded so that StopCurrentMusic knows what to stop and PlayMusic can recognise a repeated
  // request.
  _currentMusicEmitter = &emitter;
  _currentMusicName = emitter.EventId();
  Log->Info(Format("playing music: {0}", WriteText(_currentMusicName)), context);
  TryPlay(emitter, "music", context);
}

void FMODAudioManager::StopCurrentMusic() {
  if (!_currentMusicEmitter) return;
  Log->Info(Format("stopping music: {0}", WriteText(_currentMusicName)));
  // With the id cleared, PlayMusic no longer takes the old track for the current one. The emitter
  // reference is kept.
  _currentMusicName = {};
  _currentMusicEmitter->Stop();
}

}  // namespace Halvik
