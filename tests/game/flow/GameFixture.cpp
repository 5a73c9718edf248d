#include "tests/game/flow/GameFixture.h"

#include <thread>

#include "engine/app/Application.h"
#include "engine/app/Preferences.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTree.h"
#include "framework/core/IDevTools.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "game/flow/start/GameActions.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/battle/IBattleLogic.h"
#include "services/platform/CredentialStore.h"

namespace Zemlo {

namespace {

struct SeasonBattles : IBattleLogic {
  std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) override {
    return std::make_unique<BattleActions>(battle);
  }
  std::optional<std::int64_t> GetBattleToUseAttackPoints() override { return {}; }
};

struct Tools : IDevTools {
  explicit Tools(bool enabled) : IsEnabled(enabled) {}
  bool Enabled() const override { return IsEnabled; }
  const bool IsEnabled;
};

}  // namespace

void PlainGame::AddMessageParamsLogged(NetworkMessage& message) {
  AddMessageParamsUnLogged(message);
  message.Add("token", message.Name() == RefusedRequest ? "" : LocalData->Token->Get());
}

PlainShell::PlainShell(Game& game) : _game(game) {
  Services::Core()->EventsHub->Subscribe<GameStateEventData>(this);
  Services::Core()->EventsHub->Subscribe<RefreshDataEventData>(this);
}

void PlainShell::ShowLoadingScreen() {
  _game.AfterInitialized().Then(this, [this] {
    _game.Gameplay->GameActions->GetStartupConfig([this](bool isSuccess) {
      if (isSuccess) _game.LocalData->FirstGameStartEver->Set(false);
      _game.Gameplay->GameActions->Start();
    });
  });
}

void PlainShell::OnEvent(GameStateEventData& event) {
  std::string name(ShortTypeName(typeid(*event.State)));
  States.push_back(name.substr(std::string("GameState").size()));
  if (event.Is<GameStateStartup>()) ShowLoadingScreen();
  if (event.Is<GameStatePlayerCreated>()) _game.Gameplay->GameActions->CreateOrLoginPlayer();
}

std::string PlainShell::TakeStates() {
  std::string all;
  for (const std::string& state : std::exchange(States, {})) all += (all.empty() ? "" : " ") + state;
  return all;
}

std::shared_ptr<ServiceLocator> GameTest::MakeCore(Run& run) {
  Application::Start({.DataFolder = Folder.Path()});
  auto callDelayer = std::make_shared<CallDelayer>();
  DeviceDescription device;
  device.IsProdBuild = !IsDeveloper;
  auto core = ServiceLocator::Create({.FileStorage = std::make_shared<FileStorage>(Folder.Path()),
                                      .ApplicationController = run.Application,
                                      .CallDelayer = callDelayer,
                                      .DevTools = std::make_shared<Tools>(IsDeveloper),
                                      .GameVersion = "1.0.0",
                                      .Device = device,
                                      .EngineFrame = Time::FrameCount,
                                      .Clock = Clock});
  auto& runner = SceneObject::Create("Services").AddComponent<CoroutineRunner>();
  core->AddSceneService<ICoroutineRunner>(&runner);
  callDelayer->Initialize(&runner, core->MainThreadChecker, core->Dispatcher, core->Logger);
  core->AddService<IBattleLogic>(std::make_shared<SeasonBattles>());
  return core;
}

GameTest::Run::Run(GameTest& test) : Core(test.MakeCore(*this)), Game(test.Settings) {
  Game.CreateData(JsonFileLocalDataStorage::Create(*Core, LocalDataManager::StorePrefix, LocalDataManager::StorePath),
                  std::make_shared<CredentialStore>(Core->FileStorage, test.Folder / "key"));
  Game.Initialize();
}

GameTest::Run::~Run() {
  Application->Quit();
  Core->Shutdown();
  Services::SetServiceLocator(nullptr);
  SceneTree::DestroyAll();
  Sequences::Clear();
}

GameTest::GameTest() {
  Application::Start({.DataFolder = Folder.Path()});
  ServerContent = Application::ContentFolder();
  Preferences::DeleteAll();
  StartServer();
}

GameTest::~GameTest() {
  EndGame();
}

void GameTest::StartServer(std::uint16_t port) {
  Server::Options options{.Port = port, .WorldFile = Folder / "world.json", .Content = ServerContent};
  options.Developer = true;
  options.Clock = [clock = Clock] { return clock->GetUnixTimeMilliseconds() * 1'000'000; };
  Server = nullptr;  // writes the world that the next one reads
  Server = std::make_unique<Server::GameServer>(options);
  Settings->Servers.clear();
  for (const char* type : {"prod", "dev"}) {
    Settings->Servers.push_back({type, "ws://127.0.0.1:" + std::to_string(Server->Port()), ""});
  }
}

void GameTest::StartGame() {
  Phone = std::make_unique<Run>(*this);
  Phone->Shell.ShowLoadingScreen();
}

void GameTest::EndGame() {
  Phone = nullptr;
}

void GameTest::LogIn() {
  StartGame();
  ASSERT_TRUE(FramesUntil([&] { return IsLoggedIn(); })) << Phone->Shell.TakeStates();
  Frame();
  Phone->Shell.States.clear();
}

void GameTest::Frame(double seconds) {
  Clock->Step(seconds);
  Phone->Core->Tick();
  FrameLoop::Step(seconds);
  std::this_thread::sleep_for(std::chrono::microseconds(50));
}

void GameTest::Pass(double seconds) {
  for (double passed = 0; passed < seconds; passed += 0.25) Frame(0.25);
}

}  // namespace Zemlo
