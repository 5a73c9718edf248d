/*
 * Plays, preloads and stops sounds by catalogue file id. A loaded bank is found in _loadedBanks
 * and its event is played by name; otherwise LoadRemoteSound starts an asset load and the waiting
 * play runs in its completion callback. LoadBank fills _loadedBanks, and the callback looks there
 * to learn whether the load succeeded.
 */
#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/audio/FMODAudioManager.h"
#include "framework/core/FindService.h"

// The audio manager's operations on sound banks of the catalogue.

namespace Halvik {

std::string LoadedBankInfo::ToString() const {
  std::string names;
  for (const std::string& name : EventNames) names += (names.empty() ? "" : ",") + name;
  return Format("FileId:{0}\n  FileName:{1}\n  EventNames:{2}", FileId, FileName, names);
}

std::string FMODAudioManager::DescribeLoadedBanks() const {
  std::string text = "current loaded banks:\n";
  for (const auto& [fileId, bank] : _loadedBanks) text += bank.ToString() + "\n";
  return text;
}

bool FMODAudioManager::LoadBank(std::span<const std::byte> bankData, const AssetInfo& assetInfo) {
  const std::string info = assetInfo.ToString();
  if (bankData.empty()) {
    Log->Warning("empty sound bank data", {info});
    return false;
  }
  const std::string data(reinterpret_cast<const char*>(bankData.data()), bankData.size());
  if (const AudioResult result = AudioRuntime::LoadBank(data); result != AudioResult::Ok) {
    Log->Warning(Format("unable to load sound bank, result:{0}", NameOf(result)),
                 {info + "\n\n" + DescribeLoadedBanks()});
    return false;
  }

  std::vector<std::string> events;
  std::vector<StringAudioResource> snapshots;
  // Snapshots do not count towards the one-event limit: a bank listing "event:/a" and
  // "snapshot:/b" is accepted, with the snapshot filed under "event:/a".
  for (const std::string& path : AudioRuntime::ListEvents(data)) {
    if (path.starts_with("snapshot:/")) {
      snapshots.emplace_back(path);
    } else if (path.starts_with("event:/")) {
      events.push_back(path);
    } else if (!path.empty()) {
      Log->Error("Unsupported handling FMOD event with path: " + path);
    }
  }
  if (events.size() != 1) {
    Log->Warning((events.empty() ? "no events in sound bank: " : "multiple event names in sound bank: ") + info);
    return false;
  }
  Log->Info(Format("adding loaded bank: {0}\nevent: {1}", info, events.front()));
  // This must precede the next statement, which moves the event list away along with the key used
  // here.
  _resourcesSnapshots[events.front()] = std::move(snapshots);
  _loadedBanks[assetInfo.ID] = {assetInfo.ID, assetInfo.FileName, std::move(events)};
  return true;
}

// Requests are numbered rather than keyed by file id, so two overlapping loads of one file each
// keep their own handle.
std::shared_ptr<AssetHandle> FMODAudioManager::LoadRemoteSound(std::uint64_t fileId, OnBankLoaded onFinish) {
  auto* loader = FindService<AssetsLoader>();
  ScopedAssetHandle handle = loader != nullptr ? loader->TryLoadAssetAsync(fileId) : ScopedAssetHandle();
  if (!handle) return nullptr;
  const std::shared_ptr<AssetHandle> watched = handle->shared_from_this();
  const std::uint32_t request = ++_lastBankRequest;
  // The handle is stored before the callback is attached, because the callback erases the entry by
  // its number.
  _bankRequests[request] = std::move(handle);
  _bankRequests[request].OnCompleted([this, request, fileId, onFinish = std::move(onFinish)](AssetHandle&) {
    _bankRequests.erase(request);
    if (onFinish) onFinish(HasSoundFile(fileId) ? _loadedBanks.at(fileId) : LoadedBankInfo());
  });
  return watched;
}

std::shared_ptr<AssetHandle> FMODAudioManager::PreloadSound(std::uint64_t fileId, const Object*) {
  return HasSoundFile(fileId) ? nullptr : LoadRemoteSound(fileId, {});
}

Promise<> FMODAudioManager::PlaySound(std::uint64_t fileId, const Object* context) {
  if (HasSoundFile(fileId)) return PlaySound(_loadedBanks.at(fileId).Resource().SoundName, context);
  const Promise<> ended;
  // The stop count is captured when the play is requested. If it was 0 and StopSound raises it to
  // 1 during the load, the counts differ and the promise resolves without a sound. A play
  // requested after that stop captures 1 and goes ahead.
  const auto play = [this, ended, fileId, stops = _soundStops[fileId]](const LoadedBankInfo& bank) {
    if (stops != _soundStops[fileId]) {
      ended.Resolve();
      return;
    }
    PlaySound(bank.Resource().SoundName).Then([ended] { ended.Resolve(); });
  };
  // A null handle means that the callback will not run, so returning the pending promise would
  // leave the caller waiting forever.
  return LoadRemoteSound(fileId, play) ? ended : Promise<>::Resolved();
}

void FMODAudioManager::PlayMusic(std::uint64_t fileId, const Object* context) {
  const auto play = [this, context = Ref<const Object>(context)](const LoadedBankInfo& bank) {
    const StringAudioResource music = bank.Resource();
    PlayMusic(&music, context.Get());
  };
  if (HasSoundFile(fileId)) {
    play(_loadedBanks.at(fileId));
  } else {
    LoadRemoteSound(fileId, play);
  }
}

void FMODAudioManager::StopSound(std::uint64_t fileId, const Object*) {
  // Counted even when the bank is not loaded yet, since this is what cancels a pending play.
  ++_soundStops[fileId];
  if (HasSoundFile(fileId)) StopByName(_loadedBanks.at(fileId).Resource().SoundName);
}

}  // namespace Halvik
