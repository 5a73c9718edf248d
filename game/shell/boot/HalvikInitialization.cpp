/*
 * Sets up the shared services and the game, then starts the game once its texts have loaded.
 * Initialize fills the service locator and leaves two things for Start: the _game pointer and the
 * _textsLoaded promise. Start sets the frame rate, subscribes to changes of the texts and chains
 * the game's own initialization to that promise. If CreateGame gives nothing, the other services
 * are still registered, but no texts are preloaded and no game is initialized.
 */
#include "game/shell/boot/HalvikInitialization.h"

#include "engine/app/Application.h"
#include "engine/app/Preferences.h"
#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "engine/frame/FrameLoop.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "framework/ui/base/PrefabsPools.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameSettings.h"
#include "game/shell/performance/GamePerformanceManager.h"
#include "services/platform/CredentialStore.h"
#include "services/platform/location/IpStackLocale.h"

namespace Zemlo {

TYPE(HalvikInitialization, Component) {
  Field("_gameSettings", &HalvikInitialization::_gameSettings);
}

namespace {

constexpr int TargetFrameRate = 60;
constexpr std::string_view VerboseLogPreference = "bf_log_verbose";

bool IsVerboseLogWanted() {
  // A production build ignores the preference. Elsewhere a stored 1 turns verbose logging on; with
  // nothing stored, the editor defaults to 1 and a device to 0.
  if (DeviceInfo::IsProdBuild()) return false;
  return Preferences::GetInt(VerboseLogPreference, DeviceInfo::IsEngineEditor() ? 1 : 0) == 1;
}

}  // namespace

void HalvikInitialization::Initialize() {
  HalvikInitializer::Initialize();
  ServiceLocator& core = *Services::Core();
  // Comes before the text loading below, which tests and reads the _game pointer set here.
  CreateGameAndData();
  core.Logger->IsVerboseMode = IsVerboseLogWanted();
  core.AddService(Resources::Load<GameSettings>(_gameSettings));
  if (_game) {
    const auto& texts = _game->DataProvider->StaticData->ClientStrings;
    core.AddService<ILocalization>(texts);
    // The scene's labels translate their texts as soon as they wake, which is before the first frame.
    _textsLoaded = texts->Preload();
  }
  core.AddService(std::make_shared<PrefabsPools>(core.Logger));
  GamePerformanceManager::Create();
  core.DeviceInfo->SetLocaleProvider(std::make_shared<IpStackLocale>(core, IpStackSettings::Get().get()));
}

void HalvikInitialization::CreateGameAndData() {
  ServiceLocator& core = *Services::Core();
  const std::shared_ptr<Game> game = CreateGame();
  // Leaves _game null, which the later steps test before they use it.
  if (!game) return;
  core.AddService(game);  // owned by the locator, so that it outlives the scene during shutdown
  _game = game.get();
  game->CreateData(JsonFileLocalDataStorage::Create(core, LocalDataManager::StorePrefix, LocalDataManager::StorePath),
                   CredentialStore::Create(core, CredentialStore::UserKeyFile(Application::ProductName())));
}

void HalvikInitialization::Start() {
  FrameLoop::SetTargetRate(TargetFrameRate);
  GameServices::Subscribe<ClientStrings>(this);
  // Catch stands before Then, so a failed load is logged and the game is initialized all the same.
  // The promise starts out resolved, so the callback also runs without a game.
  _textsLoaded.Catch([](const std::exception_ptr& error) { Services::Log()->Exception(error); }).Then(this, [this] {
    AfterLocalizationLoaded();
  });
}

void HalvikInitialization::AfterLocalizationLoaded() {
  if (!_game) return;
  _game->Initialize().Then([log = Services::Log()->GetWrapper("INIT")] { log->Info("game initialization finished"); });
}

void HalvikInitialization::OnEvent(ClientStrings& strings) {
  Services::Core()->EventsHub->Rise(std::make_shared<LocalizationChangedEvent>(strings.CurrentLang()));
}

}  // namespace Zemlo
