/*
 * Feeds the asset pipeline from the game's services. File ids and names are converted through the
 * catalogue in the static data; server addresses, the timestamp and the installed version come
 * from the services that hold them. These are looked up at each call and not kept, so the getters
 * can be called early: they give an empty string, 0 or a placeholder until the service is there.
 * Start lets the base class go first, then adds a loader for sound banks and registers the asset
 * actions.
 */
#include "game/shell/assets/AssetsLoaderGenerator.h"

#include "engine/base/Type.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/catalogue/GraphicFilesExtensions.h"
#include "framework/assets/cleaning/AssetsCleaner.h"
#include "framework/assets/loaders/FileLoadersProvider.h"
#include "framework/assets/loading/IAssetProvider.h"
#include "framework/assets/preload/InitialAssetsPreloader.h"
#include "framework/audio/SoundBankFileLoader.h"
#include "framework/core/FindService.h"
#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/start/PlatformServices.h"
#include "game/flow/start/ServerActions.h"

namespace Zemlo {

TYPE(AssetsLoaderGenerator, Halvik::AssetsLoaderGenerator) {}

namespace {

const GraphicFiles* FindCatalogue() {
  const StaticData* data = GameServices::StaticData();
  return data != nullptr ? data->GraphicFiles.get() : nullptr;
}

const ServerActions* FindServerActions() {
  const Gameplay* game = FindService<Gameplay>();
  return game != nullptr ? game->ServerActions.get() : nullptr;
}

class StaticFilesConverter : public IFileIdToAssetConverter {
  std::optional<AssetInfo> Convert(std::uint64_t fileId, bool raiseErrorOnFail) const override {
    return GraphicFilesExtensions::Convert(FindCatalogue(), RunningVersion(), fileId, raiseErrorOnFail);
  }
  AssetInfo Convert(std::string_view name) const override {
    return GraphicFilesExtensions::Convert(FindCatalogue(), RunningVersion(), name);
  }

  // Returns a reference, so the fallback has to be a static object: a temporary would be gone
  // before the caller could read it.
  static const Version& RunningVersion() {
    static const Version unknown;
    return Services::Initialized() ? Services::Core()->Version : unknown;
  }
};

class StartAssets : public IStartAssets {
  void Preload() override {
    const auto* loader = FindService<AssetsLoader>();
    // A damaged file would never be downloaded again.
    if (loader != nullptr && !std::exchange(_areFilesChecked, true)) loader->Cleaner->RemoveAssetWithWrongHashes();
    if (auto* preloader = FindService<Halvik::InitialAssetsPreloader>()) preloader->PreloadAssets();
  }
  void ForceWebRequestKind(WebRequestApiType kind) override {
    if (auto* loader = FindService<AssetsLoader>()) loader->AssetProvider->SetForcedApiType(kind);
  }
  void RemoveUnknownFiles() override {
    const auto* loader = FindService<AssetsLoader>();
    const GraphicFiles* catalogue = FindCatalogue();
    // Without a catalogue there is no list of names to keep, so nothing is cleaned then.
    if (loader != nullptr && catalogue != nullptr) loader->Cleaner->CleanOldAssets(catalogue->GetAllNames());
  }

 private:
  // Set by the first Preload that finds a loader, and the hash check is skipped from then on. The
  // loader is tested before the flag is exchanged, so a call without one does not use up the
  // check.
  bool _areFilesChecked = false;
};

}  // namespace

void AssetsLoaderGenerator::Start() {
  Halvik::AssetsLoaderGenerator::Start();
  // Without a provider, IStartAssets is not registered either.
  if (!FileLoadersProvider) return;
  ServiceLocator& core = *Services::Core();
  FileLoadersProvider->Add(
      std::make_shared<SoundBankFileLoader>(core.FileStorage, core.Dispatcher, core.Logger->GetWrapper("AUDIO")));
  core.AddService<IStartAssets>(std::make_shared<StartAssets>());
}

std::shared_ptr<IFileIdToAssetConverter> AssetsLoaderGenerator::GetConverter() {
  return std::make_shared<StaticFilesConverter>();
}

// A missing service and a missing address both give an empty string, so the caller cannot tell
// them apart.
std::string AssetsLoaderGenerator::GetAssetsServerUrl() const {
  const ServerActions* server = FindServerActions();
  return server != nullptr ? server->GetGraphicsServerUrl().value_or("") : "";
}

std::string AssetsLoaderGenerator::GetStatsServerUrl() const {
  const ServerActions* server = FindServerActions();
  // An empty address is treated like a missing service: both end as the placeholder below.
  const std::string url = server != nullptr ? server->GetServerUrl() : "";
  return url.empty() ? "<missing>" : url;
}

std::int64_t AssetsLoaderGenerator::GetFilesUpdatedTimestamp() const {
  const StaticData* data = GameServices::StaticData();
  return data != nullptr ? data->CurrentStaticDataTimestamp() : 0;
}

std::string AssetsLoaderGenerator::StreamingAssetsInstalledVersion() const {
  const auto* localData = FindService<LocalDataManager>();
  return localData != nullptr ? localData->StreamingAssetsInstalledVersion->Get() : "";
}

// Without local data the version is not stored, and the getter gives an empty string in that
// state.
void AssetsLoaderGenerator::SetStreamingAssetsInstalledVersion(const std::string& version) {
  if (auto* localData = FindService<LocalDataManager>()) localData->StreamingAssetsInstalledVersion->Set(version);
}

}  // namespace Zemlo
