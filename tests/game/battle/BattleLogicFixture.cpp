/*
 * Sets up the battle logic with the services it works with, and takes everything down again after
 * each test. The order in the constructor matters: the services are registered first, then any
 * earlier IBattleLogic is removed, and only then does the template bring in the one that the tests
 * use. Pass moves the clock, the core and the frame loop forward together.
 */
#include "tests/game/battle/BattleLogicFixture.h"

#include "engine/app/Application.h"
#include "engine/frame/FrameLoop.h"
#include "engine/template/Templates.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "game/flow/Gameplay.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "services/platform/CredentialStore.h"

namespace Zemlo {

BattleLogicTest::BattleLogicTest() {
  Engine::Application::Start({.DataFolder = Folder.Path()});
  LocalData = std::make_shared<LocalDataManager>(
      nullptr, JsonFileLocalDataStorage::Create(*Core, LocalDataManager::StorePrefix, LocalDataManager::StorePath),
      CredentialStore::Create(*Core, Folder / "key"), nullptr);
  Core->AddService<LocalDataManager>(LocalData);
  Offline.LocalData = LocalData;
  Offline.DataProvider = std::make_shared<DataProvider>(Live, Data);
  Offline.Gameplay->GiftsInventory =
      std::make_shared<GiftsInventory>(Offline.DataProvider, Core->EventsHub, GiftsInventory::TimestampsProviders());
  Core->AddService<Gameplay>(Offline.Gameplay);
  Core->AddSceneService<ICoroutineRunner>(&SceneObject::Create("Services").AddComponent<CoroutineRunner>());
  Data->GameSettings->AddExtension(std::make_shared<StaticGameSettingsExtensions>());
  Core->RemoveService<IBattleLogic>();
  Templates::Create("BattleLogic");
  Logic = Core->GetService<IBattleLogic>();
  Logged();
}

// Scene objects, sequences and templates are shared by the whole process, so leftovers would reach
// the next test.
BattleLogicTest::~BattleLogicTest() {
  SceneTree::DestroyAll();
  Sequences::Clear();
  Templates::Forget();
}

void BattleLogicTest::Pass(double seconds) {
  // Passing 2.5 seconds takes steps of 1, 1 and 0.5; zero or less does nothing. The clock moves
  // first, so that the core and the frame see the new time.
  for (; seconds > 0; --seconds) {
    Clock->Step(std::min(seconds, 1.0));
    Core->Tick();
    FrameLoop::Step(std::min(seconds, 1.0));
  }
}

}  // namespace Zemlo
