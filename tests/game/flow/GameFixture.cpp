/*
 * Drives the whole game in a test, frame by frame, against a server in the same process. GameTest
 * owns the server, the connection settings and a stepped clock that both sides read; StartGame
 * builds a Run, which holds the core services, the game and the shell that reacts to its states.
 * Waiting goes through FramesUntil, which steps frames of zero seconds, except for reconnection
 * delays, until a condition holds, and uses IdleWatch to give up early. A restarted server gets a
 * new port, which is written into the settings object that the game also holds.
 */
#include "tests/game/flow/GameFixture.h"

#include <iostream>
#include <thread>

#include "engine/app/Application.h"
#include "engine/app/Preferences.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTree.h"
#include "engine/stepping/SocketTraffic.h"
#include "framework/core/IDevTools.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "framework/net/HttpClient.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/start/GameActions.h"
#include "game/model/Root.h"
#include "game/model/guilds/Guilds.h"
#include "game/net/StartRequests.h"
#include "services/platform/CredentialStore.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/model/NeutralBattleLogic.h"

namespace Zemlo {

namespace {

struct Tools : IDevTools {
  explicit Tools(bool enabled) : IsEnabled(enabled) {}
  bool Enabled() const override { return IsEnabled; }
  const bool IsEnabled;
};

// Measures how long nothing has been under way that could still fulfil a condition: no request or download, no
// background action, and no message in transit. The clock stands still while a test waits, so timers cannot either.
class IdleWatch {
 public:
  using Duration = std::chrono::steady_clock::duration;

  // Call it in each frame. `server` is null while it is stopped.
  Duration IdleTime(const GameNetworkClient& client, const ServiceLocator& core, Server::GameServer* server) {
    const auto now = std::chrono::steady_clock::now();
    // Between checks the result is zero, so the caller has to compare it in each frame and cannot
    // sample it once at the end.
    if (now < _nextCheck) return {};
    _nextCheck = now + CheckInterval;
    const std::optional<std::int64_t> messages = CountMessagesAtRest(client, core, server);
    // Both activity and a changed message count restart the measurement. The first check always
    // ends up here, because _messages starts empty, so _since is set before it is read.
    if (!messages || messages != _messages) {
      _messages = messages;
      _since = now;
      _checks = 0;
    }
    // A slow machine gets as many chances as a fast one.
    return ++_checks > MinimumChecks ? now - _since : Duration();
  }

 private:
  static constexpr std::chrono::milliseconds CheckInterval{100};
  // At 100 ms a check, 40 checks take about 4 s, less than the 5 s that FramesUntil allows, so on
  // a fast machine the time decides. If a frame takes 1 s, 5 s pass after 5 checks, but the result
  // stays zero until the 41st.
  static constexpr int MinimumChecks = 40;

  // Returns the number of messages exchanged so far, or nothing if something is under way.
  std::optional<std::int64_t> CountMessagesAtRest(const GameNetworkClient& client, const ServiceLocator& core,
                                                  Server::GameServer* server) const {
    const bool isConnecting = client.IsConnectionCreated() && !client.IsConnected();
    const auto* http = core.TryGetService<HttpClient>();
    const bool isDownloading = http != nullptr && http->PendingCount() > 0;
    if (client.ScheduledMessagesCount() > 0 || isConnecting || isDownloading || IsAnyThreadRunning(core)) return {};
    std::int64_t count = 0;
    // Adding sent minus received over both ends gives the messages still on their way in either
    // direction. If the client has sent 5 and received 3 while the server has received 4 and sent
    // 3, the sum is 2 - 1 = 1, so one message has not arrived yet.
    std::int64_t inTransit = 0;
    for (const auto& socket : SocketTraffic::OfOpenSockets()) {
      count += socket->Sent + socket->Received;
      inTransit += socket->Sent - socket->Received;
    }
    // Without a server there is no other end to compare with, so the client's count alone shows
    // whether anything changes.
    if (server == nullptr) return count;
    // This happens in the very check that could first report idle time. Messages that it sets off
    // change the count or the transit sum and so restart the measurement.
    if (_checks == MinimumChecks) server->CatchUp();  // in case its thread has not run for a while
    for (const Server::ConnectionTraffic& traffic : server->Traffic()) {
      if (traffic.IsBusy) return {};
      inTransit += traffic.Sent - traffic.Received;
    }
    return inTransit == 0 ? std::optional(count) : std::nullopt;
  }

  static bool IsAnyThreadRunning(const ServiceLocator& core) {
    IThreadPoolInfo::Threads free, inUse;
    core.ThreadPoolInfo->GetThreadsInfo(free, inUse);
    // A thread can be in use without running anything, so its status decides.
    return std::ranges::any_of(inUse, [](const auto& thread) { return thread->Status() == ThreadStatus::Running; });
  }

  std::chrono::steady_clock::time_point _nextCheck = std::chrono::steady_clock::now() + CheckInterval;
  std::chrono::steady_clock::time_point _since;
  std::optional<std::int64_t> _messages;
  int _checks = 0;
};

// Returns true if there were any.
bool ReportUnexpectedErrors() {
  // Taking the errors removes them, so each is reported once. ADD_FAILURE does not leave the test,
  // which is why FramesUntil needs the result to stop waiting.
  const std::string errors = TestLog::TakeUnexpectedErrors();
  if (!errors.empty()) ADD_FAILURE() << "unexpected error:\n" << errors;
  return !errors.empty();
}

}  // namespace

std::string PlainGame::LastJsonOf(std::string_view name) const {
  // Searches backwards, so that the latest of several requests with the same name is found. The
  // result is empty if there was none.
  const auto found = std::ranges::find(Requests.rbegin(), Requests.rend(), name, &Request::Name);
  return found == Requests.rend() ? "" : found->Json;
}

void PlainGame::AddMessageParamsUnLogged(NetworkMessage& message) {
  message.Add("version", VersionString());
  // The request is recorded after the version is added but before AddMessageParamsLogged adds the
  // token, so the recorded JSON has the former and not the latter.
  Requests.push_back({std::string(message.Name()), message.Get().Bytes});
}

void PlainGame::AddMessageParamsLogged(NetworkMessage& message) {
  AddMessageParamsUnLogged(message);
  message.Add("token", message.Name() == RefusedRequest ? "" : LocalData->Token->Get());
}

PlainShell::PlainShell(Game& game) : _game(game) {
  // Needs the service locator to be in place. Run guarantees that by declaring Core before Shell.
  Services::Core()->EventsHub->Subscribe<GameStateEventData>(this);
  Services::Core()->EventsHub->Subscribe<RefreshDataEventData>(this);
  Services::Core()->EventsHub->Subscribe<WebSocketClientRecreateEventData>(this);
}

void PlainShell::ShowLoadingScreen() {
  _game.AfterInitialized().Then(this, [this] {
    _game.Gameplay->GameActions->GetStartupConfig([this](bool isSuccess) {
      // The first-start flag survives a failed configuration request, but the game starts in
      // either case.
      if (isSuccess) _game.LocalData->FirstGameStartEver->Set(false);
      _game.Gameplay->GameActions->Start();
    });
  });
}

void PlainShell::OnEvent(GameStateEventData& event) {
  std::string name(ShortTypeName(typeid(*event.State)));
  // Cuts off the prefix, so GameStatePlayerCreated is recorded as "PlayerCreated". The names
  // passed to WaitForState must have this short form.
  States.push_back(name.substr(std::string("GameState").size()));
  if (event.Is<GameStateStartup>()) ShowLoadingScreen();
  if (LogsInCreatedPlayer && event.Is<GameStatePlayerCreated>()) _game.Gameplay->GameActions->CreateOrLoginPlayer();
}

std::string PlainShell::TakeStates() {
  std::string all;
  // Empties States while joining them, so a second call returns just what came in between.
  for (const std::string& state : std::exchange(States, {})) all += (all.empty() ? "" : " ") + state;
  return all;
}

// Runs while `run` is still being constructed. It may use run.Application, because that member is
// declared before Core, but not the game or the shell. IsDeveloper is read here, so a test has to
// set it before StartGame.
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
  // The delayer goes into the locator first and is initialized afterwards, because it needs
  // services of the finished core as well as the runner.
  callDelayer->Initialize(&runner, core->MainThreadChecker, core->Dispatcher, core->Logger);
  core->AddService<IBattleLogic>(std::make_shared<NeutralBattleLogic>());
  return core;
}

GameTest::Run::Run(GameTest& test) : Core(test.MakeCore(*this)), Game(test.Settings) {
  // The shell is a member and thus already subscribed here, so it sees the states that Initialize
  // raises. The data has to exist before that call.
  Game.CreateData(JsonFileLocalDataStorage::Create(*Core, LocalDataManager::StorePrefix, LocalDataManager::StorePath),
                  CredentialStore::Create(*Core, test.Folder / "key"));
  Game.Initialize();
}

GameTest::Run::~Run() {
  // The members are destroyed after this body, so the game and the shell still exist while the
  // application quits and the core shuts down. The locator and the scene are global and have to be
  // cleared before the next Run.
  Application->Quit();
  Core->Shutdown();
  Services::SetServiceLocator(nullptr);
  SceneTree::DestroyAll();
  Sequences::Clear();
}

GameTest::GameTest(bool hasBots) : HasBots(hasBots) {
  TestLog::Start();
  // The socket measures these in real time.
  Settings->WebClientConfig.ConnectionTimeoutSec = Settings->WebClientConfig.TimeoutSec = Patience.count();
  Application::Start({.DataFolder = Folder.Path()});
  ServerContent = Application::ContentFolder();
  Preferences::DeleteAll();
  StartServer();
}

GameTest::~GameTest() {
  // The game goes first, while its server still exists. Errors are collected after both have
  // ended, so those logged during shutdown count too.
  EndGame();
  StopServer();
  ReportUnexpectedErrors();
  EXPECT_EQ(TestLog::FindMissingError(), "") << "the announced error never came";
}

void GameTest::KeepWorldAcrossRestarts() {
  _savesWorld = true;
  // The constructor has already started a server without a world file, so it is replaced by one
  // that has it.
  StartServer();
}

// Uses a new port each time, because another process may have taken the previous one.
void GameTest::StartServer() {
  Server::Options options{.Content = ServerContent};
  if (_savesWorld) options.WorldFile = Folder / "world.json";
  options.Speed = HasBots ? 1 : 1e-5;
  options.Developer = true;
  options.OnError = [](const std::string& message) { TestLog::Add("server", LogType::Error, message); };
  // Converts milliseconds to nanoseconds: 1,800,000,000 s become 1.8e18, which fits into 64 signed
  // bits (about 9.2e18). The lambda shares ownership of the clock, so the server can read it as
  // long as it lives.
  options.Clock = [clock = Clock] { return clock->GetUnixTimeMilliseconds() * 1'000'000; };
  StopServer();  // saves the world for the new server
  Server = std::make_unique<Server::GameServer>(options);
  SetServerPort(Server->Port());
}

void GameTest::StopServer() {
  Server = nullptr;
  // Leads reconnection attempts away from the old port, which may by now belong to another
  // process.
  SetServerPort(1);
}

void GameTest::SetServerPort(std::uint16_t port) {
  const std::string address = "ws://127.0.0.1:" + std::to_string(port);
  // Both entries get the same address, so the choice between them makes no difference to a test.
  Settings->Servers = {{"prod", address, ""}, {"dev", address, ""}};
}

void GameTest::StartGame() {
  // Call EndGame first if a game is running. Otherwise the new Run is built before the old one is
  // destroyed, and the old destructor then clears the locator and the scene of the new one.
  Phone = std::make_unique<Run>(*this);
  Phone->Shell.ShowLoadingScreen();
}

void GameTest::EndGame() {
  Phone = nullptr;
}

void GameTest::LogIn() {
  StartGame();
  ASSERT_TRUE(FramesUntil([&] { return IsLoggedIn(); })) << Phone->Shell.TakeStates();
  Settle();
  // Drops the states of the login, so that a later WaitForState is not satisfied by them.
  Phone->Shell.States.clear();
}

void GameTest::Frame(double seconds) {
  // The clock moves first, so that everything that runs in this frame sees the new time.
  Clock->Step(seconds);
  Phone->Core->Tick();
  FrameLoop::Step(seconds);
}

// Gives up when an unexpected error is logged, or when nothing changes any more.
bool GameTest::FramesUntil(const std::function<bool()>& condition) {
  constexpr std::chrono::seconds patienceWhenIdle{5};
  const auto end = std::chrono::steady_clock::now() + Patience;
  IdleWatch watch;
  // The condition is tested before the first frame, so nothing advances if it already holds.
  while (!condition()) {
    if (ReportUnexpectedErrors()) return false;
    const bool isIdle = watch.IdleTime(*Phone->Game.Client, *Phone->Core, Server.get()) > patienceWhenIdle;
    if (isIdle || std::chrono::steady_clock::now() > end) {
      std::cerr << "Nothing changes any more. The last warnings, errors and refusals:\n" << TestLog::Problems();
      return false;
    }
    // The shell sets the flag from the second connection on. It is consumed here, so each
    // reconnection moves the clock by one second at most, which lets its delay pass.
    const bool waits = std::exchange(Phone->Shell.WaitsToConnect, false) && !Phone->Game.Client->IsConnected();
    Frame(waits ? 1 : 0);
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
  return true;
}

void GameTest::WaitForState(std::string_view state) {
  // A state recorded earlier counts as well, so clear States first when waiting for a new
  // occurrence.
  ASSERT_TRUE(FramesUntil([&] { return std::ranges::count(Phone->Shell.States, state) > 0; }))
      << "no " << state << " after " << Phone->Shell.TakeStates();
}

void GameTest::Settle() {
  const auto isQuiet = [&] { return Phone->Game.Client->ScheduledMessagesCount() == 0; };
  do {
    ASSERT_TRUE(FramesUntil(isQuiet)) << "no response to " << Phone->Game.Requests.back().Name;
    // Delivers the events of the last response. Their handlers may send further requests, in which
    // case the loop goes round again.
    Frame();
  } while (!isQuiet());
}

void GameTest::Skip(double seconds) {
  // A pending request could time out if the clock jumped, so all of them finish first.
  Settle();
  Frame(seconds);
}

void GameTest::Pass(double seconds) {
  // 2.5 seconds become frames of 1, 1 and 0.5 seconds, each preceded by Settle.
  for (; seconds > 0; --seconds) Skip(std::min(seconds, 1.0));
}

void GameTest::RunOutOfTime() {
  ASSERT_TRUE(FramesUntil([&] { return Play().RequestsInProgressCount() > 0; }));
  // The constructor sets the timeout to 90 s, so the clock jumps by 93 s in one frame.
  Frame(Settings->WebClientConfig.TimeoutSec + 3);
}

// The response to the no-op request arrives after the push.
void GameTest::Push(const std::string& message) {
  Server->Faults.Push(message);
  Phone->Game.Client->Send(Messages::NoopMessage());
  Settle();
}

bool GameTest::Succeeds(const std::function<void(Finished)>& action) {
  // Shared with the callback, which may still come after the wait was given up and this function
  // has returned.
  const auto outcome = std::make_shared<std::optional<bool>>();
  action([outcome](bool isSuccess) { *outcome = isSuccess; });
  EXPECT_TRUE(FramesUntil([&] { return outcome->has_value(); })) << "the callback was not called";
  Frame();
  return outcome->value_or(false);
}

std::int64_t GameTest::MyId() const {
  return Live().Player->GetId();
}

std::shared_ptr<Guild> GameTest::MyGuild() const {
  return Live().Guilds->GetGuild(Live().Player->GuildId.Value());
}

std::shared_ptr<Battle> GameTest::MyBattle() const {
  for (const auto& battle : Live().BattleLog->GetAllBattles()) {
    // A battle with 2 of 3 lines finished is in progress, one with 3 of 3 is over. If no battle
    // qualifies, the result is null.
    const bool isOver = battle->FinishedLinesCount.Value() >= battle->LinesCount.Value();
    if (battle->Actions()->IsMyBattle() && !isOver) return battle;
  }
  return nullptr;
}

std::int64_t GameTest::AnotherGuild() {
  Play().GuildActions->GuildsSearch("", "");
  // The search result is filled in by the response, so it must not be read earlier.
  Settle();
  const Player& me = *Live().Player;
  for (std::int64_t id : Live().GuildSearchResult->Value()) {
    // A guild that requires exactly the player's level qualifies. The result is 0 if no guild
    // does.
    if (id != me.GuildId.Value() && Live().Guilds->GetGuild(id)->ReqLevel.Value() <= me.Level.Value()) return id;
  }
  return 0;
}

}  // namespace Zemlo
