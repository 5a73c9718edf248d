/*
 * Follows the client through its starts: first start and login, full disk, pause and resume, lost
 * connection, forced restart, account switching, timeouts and maintenance. A typical test triggers
 * an event, waits for a named game state and then compares the whole sequence of states, so an
 * extra or missing transition also fails. TakeStates hands over the states collected so far and
 * empties the list, which lets a later check see new ones only. Requests recorded by the game show
 * what was really sent. The small types near the end replace services of the device and the
 * developer console.
 */
#include <fstream>
#include <random>

#include "engine/app/Application.h"
#include "engine/base/Command.h"
#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "framework/diagnostics/console/CommandsStorage.h"
#include "framework/diagnostics/console/Console.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/SocialActions.h"
#include "game/flow/start/GameActions.h"
#include "game/flow/start/PlatformServices.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/session/Setup.h"
#include "game/net/StartRequests.h"
#include "services/notifications/INotificationScheduler.h"
#include "tests/game/flow/GameFixture.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/server/ClientFixture.h"

namespace Zemlo {
namespace {

using testing::IsSubstring;

using StartTest = GameTest;

TEST_F(StartTest, FirstStartCreatesAPlayerAndSecondLogsIn) {
  StartGame();
  WaitForState("PlayerLoggedIn");
  // A device without data fetches the static data and creates a player. The second start needs
  // neither step, because both results were kept on the device.
  EXPECT_EQ(Phone->Shell.TakeStates(), "StaticDataDownloading StaticDataDownloaded PlayerCreated PlayerLoggedIn");
  const std::int64_t id = Live().Player->GetId();
  EXPECT_GT(id, 0);

  EndGame();
  StartGame();
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(Phone->Shell.TakeStates(), "PlayerLoggedIn");
  EXPECT_EQ(Live().Player->GetId(), id);
}

// Has to be called before the disk fills up, since both messages are expected from then on.
void TolerateFullDisk() {
  TolerateError("cannot write ");
  TolerateError("No space left on device");
}

// The disk fills up at any moment of the first start and stays full until the game has ended. `./check --full-disk`
// tries more moments.
TEST_F(StartTest, AFullDiskLosesNoPlayer) {
  TolerateFullDisk();
  const char* wanted = std::getenv("FULL_DISK_STARTS");
  // Eight starts unless the environment asks for another number. At least two are needed, because
  // the last check wants a start that waits and one that does not.
  const int starts = wanted == nullptr ? 8 : std::stoi(wanted);
  constexpr int mostFreeBytes = 20'000;  // more than what is written until the login
  // A fixed seed, so that a failing start can be repeated.
  std::mt19937 random(1);
  int waited = 0;
  // Counts the requests of the current game only; a restarted game begins with an empty list. The
  // loop therefore adds up the counts from before and after the restart.
  const auto created = [&] {
    return std::ranges::count(Phone->Game.Requests, "createplayer", &PlainGame::Request::Name);
  };
  for (int start = 0; start < starts && !HasFailure(); ++start) {
    // The first start has no space at all and the second one enough.
    const int chosen = std::uniform_int_distribution(0, mostFreeBytes)(random);
    // Start 0 gets nothing and start 1 gets 100 * 20000 = 2000000 bytes. Later starts get a random
    // amount from 0 to 20000, so the disk fills up somewhere on the way to the login.
    const int freeBytes = start == 0 ? 0 : start == 1 ? 100 * mostFreeBytes : chosen;
    SCOPED_TRACE(Format("start {0} with {1} free bytes", start, freeBytes));
    SimulatedDisk::FreeBytes = freeBytes;
    StartGame();
    const auto isWaiting = [&] { return std::ranges::count(Phone->Shell.States, "DiskIsFull") > 0; };
    EXPECT_TRUE(FramesUntil([&] { return IsLoggedIn() || isWaiting(); }));
    // Zero means that the game is waiting for space and has no player yet.
    const std::int64_t player = IsLoggedIn() ? MyId() : 0;
    auto players = created();
    // While the game waits it must not ask for a player, because the player's data could not be
    // stored on the device.
    EXPECT_EQ(players, player == 0 ? 0 : 1);
    waited += player == 0;
    EndGame();

    // With space again, the second game either finds the stored player or creates the first one.
    // Both ways lead to exactly one creation over the two games.
    SimulatedDisk::FreeBytes = SimulatedDisk::Unlimited;
    LogIn();
    players += created();
    EXPECT_EQ(players, 1);
    if (player != 0) EXPECT_EQ(MyId(), player);
    EndGame();
    // Empties the folder, so that the next round is a first start again.
    for (const auto& entry : std::filesystem::directory_iterator(Folder.Path())) remove_all(entry.path());
  }
  // Start 0 always waits and start 1 never does, so these two checks confirm that both paths were
  // taken.
  EXPECT_GT(waited, 0);
  EXPECT_LT(waited, starts);
}

TEST_F(StartTest, ANewPlayerWaitsForSpaceOnTheDisk) {
  TolerateFullDisk();
  SimulatedDisk::FreeBytes = 0;
  StartGame();
  WaitForState("DiskIsFull");
  // Time passes with a full disk to show that the game neither gives up nor creates the player
  // early.
  Pass(5);
  EXPECT_EQ(Phone->Game.LastJsonOf("createplayer"), "");
  SimulatedDisk::FreeBytes = SimulatedDisk::Unlimited;
  // The game notices the free space by itself; no restart or input is needed.
  Pass(1);
  WaitForState("PlayerLoggedIn");
}

TEST_F(StartTest, LoginUpdatesStaticData) {
  // The restarted server must still know the player, or the final sequence would contain
  // PlayerCreated.
  KeepWorldAcrossRestarts();
  LogIn();
  EndGame();
  // The server gets its own copy of the content, so the original files stay unchanged.
  ServerContent = Folder / "server";
  std::filesystem::create_directory(ServerContent);
  std::filesystem::copy(Application::ContentFolder() / "halvik", ServerContent / "halvik",
                        std::filesystem::copy_options::recursive);
  // Starts with a line break, so that the new setting gets its own line even if the file does not
  // end with one.
  std::ofstream(ServerContent / "halvik/static_data/static_gamesettings.txt", std::ios::app)
      << "\ndice_roll_cooldown,7\n";
  // Replaces the whole file, unlike the appended setting above. The newer time is what makes the
  // client download the data again.
  std::ofstream(ServerContent / "halvik/static_data/staticdata_sent_ts.txt") << "1900000000\n";
  StartServer();
  StartGame();
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(Phone->Shell.TakeStates(), "StaticDataDownloading StaticDataDownloaded PlayerLoggedIn");
  EXPECT_EQ(Phone->Game.DataProvider->StaticData->GameSettings->DiceRollCooldown.Value(), 7);
}

TEST_F(StartTest, ResumeTriggersBackgroundRestore) {
  LogIn();
  const std::int64_t me = Live().Player->GetId();
  Phone->Application->NotifyApplicationPaused(true);
  // A repeated pause must change nothing, which the empty list of states below confirms.
  Phone->Application->NotifyApplicationPaused(true);
  Skip(600);
  EXPECT_EQ(Phone->Shell.TakeStates(), "");
  const auto guild = Live().Guilds->GetGuild(Live().Player->GuildId.Value());
  // Taken before the resume, because the request has to describe the battle as the client knew it
  // while paused.
  const std::string battle = Format("{0},{1}", MyBattle()->Id, MyBattle()->MessageId.Value());
  Phone->Application->NotifyApplicationPaused(false);
  WaitForState("Refresh");
  EXPECT_EQ(Phone->Shell.TakeStates(),
            "BackgroundRestoreStarted BackgroundRestoreFinished BackgroundRestoreFinished Refresh");
  EXPECT_EQ(Live().Player->GetId(), me);
  // Compares pointers: the restore has to update the existing guild object, since others may still
  // hold it.
  EXPECT_EQ(Live().Guilds->GetGuild(guild->Id), guild) << "live objects keep their identity";
  const std::string request = Phone->Game.LastJsonOf("player/backgroundrestore");
  // The client sends its member list and its battle position along, so the server can tell what it
  // already has.
  EXPECT_PRED_FORMAT2(IsSubstring, Format("\"checkmembers_csv\":\"{0}\"", guild->GetMembersCsv()), request);
  EXPECT_PRED_FORMAT2(IsSubstring, battle, request);
}

TEST_F(StartTest, ResumeBeforeLoginTriggersFullRestart) {
  StartGame();
  // Connected but not logged in yet is the moment under test; there is no player that a background
  // restore could refresh.
  ASSERT_TRUE(FramesUntil([&] { return Phone->Game.Client->IsConnected(); }));
  Phone->Application->NotifyApplicationPaused(true);
  Phone->Application->NotifyApplicationPaused(false);
  WaitForState("PlayerLoggedIn");
  const std::string states = Phone->Shell.TakeStates();
  EXPECT_TRUE(states.find("HardReloadFinished Startup") != states.npos) << states;
  // The first and the last occurrence are the same, so the word cannot appear twice even though
  // the start was interrupted.
  EXPECT_EQ(states.find("PlayerCreated"), states.rfind("PlayerCreated")) << "only one player is created";
}

TEST_F(StartTest, ReconnectKeepsThePlayerLoggedIn) {
  KeepWorldAcrossRestarts();
  LogIn();
  const std::int64_t me = Live().Player->GetId();
  StopServer();
  WaitForState("SoftReloadStarted");
  // Keeps the server away for a while, so the client has to go on trying until it returns.
  Pass(3);
  StartServer();
  WaitForState("Refresh");
  EXPECT_TRUE(IsLoggedIn());
  EXPECT_EQ(Live().Player->GetId(), me);
}

TEST_F(StartTest, ForcedRestartClearsDataAndLogsInAgain) {
  LogIn();
  const auto player = Live().Player;
  // The value 2 begins a soft reload. The value 1 arrives while that is under way and turns it
  // into a full restart, which is why no SoftReloadFinished follows.
  Push(R"({"forceinit":2})");
  Server->Faults.Push(R"({"forceinit":1})");
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(Phone->Shell.TakeStates(), "SoftReloadStarted HardReloadFinished Startup PlayerLoggedIn");
  // The player object stays the same; its contents are cleared and filled again.
  EXPECT_EQ(Live().Player, player);
  EXPECT_GT(player->GetId(), 0);
}

TEST_F(StartTest, JoiningAGuildTriggersSoftReload) {
  LogIn();
  const std::int64_t next = AnotherGuild();
  std::string result;
  // Appends instead of assigning, so a callback that runs twice would give "joinedjoined" and fail
  // the check below.
  Play().GuildActions->JoinGuild(next, {}, false, [&](bool isSuccess) { result += isSuccess ? "joined" : "refused"; });
  WaitForState("Refresh");
  EXPECT_EQ(result, "joined");
  EXPECT_EQ(Live().Player->GuildId.Value(), next);
  EXPECT_EQ(Phone->Shell.TakeStates(), "SoftReloadStarted SoftReloadFinished SoftReloadFinished Refresh");
}

TEST_F(StartTest, PauseDoesNotCancelAReload) {
  LogIn();
  bool isReloading = false;
  Phone->Game.Reload([&] { isReloading = true; });
  Phone->Application->NotifyApplicationPaused(true);
  Skip(5);
  // Cleared during the pause, so the init request found at the end must have been sent after the
  // resume.
  Phone->Game.Requests.clear();
  Phone->Application->NotifyApplicationPaused(false);
  WaitForState("Refresh");
  EXPECT_TRUE(isReloading);
  EXPECT_NE(Phone->Game.LastJsonOf("player/init"), "");
}

TEST_F(StartTest, SwitchesToAnotherAccountAndBack) {
  LogIn();
  const std::int64_t ann = Live().Player->GetId();
  const Messages::PlatformIds google{.GooglePlayId = "ann"};
  SocialActions& social = *Play().SocialActions;
  // Ann's player is linked first; without this the guest's attempts below would meet no conflict.
  EXPECT_TRUE(Succeeds([&](Finished onFinished) { social.SetPlatformId(google, onFinished); }));

  // A new guest on the same device tries to link Ann's account.
  Phone->Game.LocalData->ClearPlayer();
  // With the stored player cleared, the restart has nobody to log in and creates a new guest.
  Play().GameActions->Restart();
  WaitForState("PlayerLoggedIn");
  const std::int64_t guest = Live().Player->GetId();
  EXPECT_NE(guest, ann);
  EXPECT_FALSE(Succeeds([&](Finished onFinished) { social.SetPlatformId(google, onFinished); }))
      << "no confirmation callback";
  // The player is asked and says no, which counts as a failure just like having no way to ask.
  EXPECT_FALSE(Succeeds(
      [&](Finished onFinished) { social.SetPlatformId(google, onFinished, [](Finished answer) { answer(false); }); }));

  // Neither refusal may have sent a confirmed request, since that could take the account away from
  // Ann.
  EXPECT_EQ(Phone->Game.LastJsonOf("player/setplatformid").find("confirm"), std::string::npos);
  // Logging in by the platform id selects Ann's player; the restart below then loads it.
  EXPECT_TRUE(Succeeds([&](Finished onFinished) { social.LoginByPlatformId(google, onFinished); }));
  // The guest's login is still in the list and would satisfy the wait at once.
  Phone->Shell.States.clear();
  Play().GameActions->Restart();
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(Live().Player->GetId(), ann);
}

TEST_F(StartTest, LinkingAnotherPlayersAccountRequiresConfirmation) {
  LogIn();
  // Tries to link the id "ann" to this player. The ask function is called when the server wants a
  // confirmation and answers with yes or no.
  const auto link = [&](SocialActions::NeedConfirm ask) {
    return Succeeds(
        [&](Finished onFinished) { Play().SocialActions->SetPlatformId({.AppleId = "ann"}, onFinished, ask); });
  };
  // A second client on the same server owns the id before the player tries to link it.
  Server::Tests::Client ann(Server->Port());
  ann.Login();
  ann.Ask("logged/player/setplatformid", {{"apple_id", "ann"}});
  EXPECT_FALSE(link([&](Finished answer) {
    // Set before answering, so that the server stays silent and the test can answer the confirmed
    // request itself.
    Server->Faults.NeverAnswer("logged/player/setplatformid");
    answer(true);
    // The pushed answer needs the id of the confirmed request, which is the last one sent;
    // otherwise the client could not match the two.
    const auto request = Server::Json::parse(Phone->Game.Requests.back().Json);
    Server->Faults.Push(Server::Json{{"req_id", request["req_id"]}, {"set_platform_id", "need-confirm"}}.dump());
  })) << "a second confirmation request means linking failed";
  ASSERT_TRUE(IsAnswered(Play().ServerActions->Ping()));
  // Ann links the id once more, with confirmation. Whatever the server did with the player's
  // confirmed request, the next attempt meets a conflict again.
  ann.Ask("logged/player/setplatformid", {{"apple_id", "ann"}, {"confirm", 1}});
  EXPECT_TRUE(link([](Finished answer) { answer(true); }));
  EXPECT_PRED_FORMAT2(IsSubstring, R"("confirm":1)", Phone->Game.LastJsonOf("player/setplatformid"));
}

TEST_F(StartTest, SkipsLoggedInStateWhenRepeatedOrAccountIsBeingDeleted) {
  LogIn();
  EXPECT_TRUE(Succeeds([&](Finished onFinished) { Play().GameActions->Start({}, Yes(onFinished)); }));
  // A start while already logged in succeeds without reporting the login a second time.
  EXPECT_EQ(Phone->Shell.TakeStates(), "");
  Push(R"({"account_marked_to_delete":1})");
  // Without this the next start would count as a repetition, and the deletion would not be
  // reported.
  Play().PlayerLoggedIn = false;
  EXPECT_TRUE(Succeeds([&](Finished onFinished) { Play().GameActions->Start({}, Yes(onFinished)); }));
  EXPECT_EQ(Phone->Shell.TakeStates(), "AccountDeletion");
}

TEST_F(StartTest, StartFailsOnTimeout) {
  LogIn();
  // The start needs this answer and never gets it, so only the time limit can end it.
  Server->Faults.NeverAnswer("unlogged/nop");
  EnterGameState<GameStateSocialLoggingStarted>();
  const Promise<> start = Play().GameActions->Start();
  RunOutOfTime();
  WaitForState("PlayerLoggedIn");
  // The promise of the timed-out start stays rejected, although the game has logged in again in
  // the meantime.
  EXPECT_TRUE(start.IsRejected());
  EXPECT_FALSE(Play().LoggingBySocials);
}

TEST_F(StartTest, FailedSignInDoesNotBlockTheNextStart) {
  LogIn();
  Phone->Game.RefusedRequest = "player/init";
  EnterGameState<GameStateSocialLoggingStarted>();
  bool hasFinished = false;
  Play().GameActions->Start({}, [&] { hasFinished = true; });
  // One frame is enough to begin the sign-in but not to receive the refusal, so the flag is still
  // set here.
  Frame();
  EXPECT_TRUE(Play().PlayerActions->IsLoggingBySocials());
  ASSERT_TRUE(FramesUntil([&] { return !Play().PlayerActions->IsLoggingBySocials(); }));
  // The finishing callback is for success only; the failed start must not call it.
  EXPECT_FALSE(hasFinished);
  Phone->Game.RefusedRequest = "";
  Play().GameActions->Start({}, [&] { hasFinished = true; });
  EXPECT_TRUE(FramesUntil([&] { return hasFinished; }));
}

TEST_F(StartTest, ASignInThatIsAbandonedAtOnceDoesNotBlockTheNextStart) {
  LogIn();
  Play().GameActions->StartBySocials();
  // Abandoned before a single frame has run. The sign-in has already been announced, so its end
  // must be reported too.
  Play().GameActions->Abandon();
  Settle();
  EXPECT_FALSE(Play().PlayerActions->IsLoggingBySocials());
  EXPECT_EQ(Phone->Shell.TakeStates(), "SocialLoggingStarted SocialLoggingFinished");
}

TEST_F(StartTest, AnAbandonedStartDoesNotFinishASignInThatNeverBegan) {
  LogIn();
  const Promise<> start = Play().GameActions->Start();
  Play().GameActions->Abandon();
  Settle();
  EXPECT_TRUE(start.IsRejected());
  // No sign-in was under way, so nothing may be announced as finished.
  EXPECT_EQ(Phone->Shell.TakeStates(), "");
}

TEST_F(StartTest, RejectedReloadRestartsTheGame) {
  LogIn();
  Phone->Game.RefusedRequest = "player/init";
  Phone->Game.Reload();
  WaitForState("Startup");
  // Lifted only after the restart has begun. Earlier, the reload could have succeeded; later, the
  // new start would be refused as well.
  Phone->Game.RefusedRequest = "";
  WaitForState("PlayerLoggedIn");
}

// Acts as asset loader and notification scheduler at once. Received collects the asset calls in
// order; the scheduling methods do nothing.
struct Phone : IStartAssets, INotificationScheduler {
  void Preload() override { Received += "preload "; }
  void ForceWebRequestKind(WebRequestApiType) override {}
  void RemoveUnknownFiles() override { Received += "clean "; }
  std::optional<bool> NotificationsEnabled() const override { return true; }
  std::string AppStartNotificationMessage() const override { return "Your line ends soon"; }
  std::string AppStartNotificationTitle() const override { return {}; }
  void Schedule(const std::string&, std::int64_t) override {}
  void CancelScheduledNotification(const std::string&) override {}
  void Reschedule(const std::string&) override {}
  bool HasScheduledNotification(const std::string&) const override { return false; }
  void ForceScheduleDelayedNotifications() override {}
  void RescheduleAll() override {}
  void ScheduleTestNotification(const std::string&, const std::string&, std::int64_t, std::int32_t) override {}
  void DisablePushNotifications(std::function<void(bool)>) override {}
  std::string Received;
};

TEST_F(StartTest, LoginPreloadsAssetsAndReportsNotifications) {
  StartGame();
  // The keyword struct is required, because inside a test the plain name Phone means the fixture's
  // member.
  const auto phone = std::make_shared<struct Phone>();
  // The services can be added only once the game exists, and must be there before the login uses
  // them.
  Phone->Core->AddService<IStartAssets>(phone);
  Phone->Core->AddService<INotificationScheduler>(phone);
  WaitForState("PlayerLoggedIn");
  // Preloading has to come before the cleaning, and both happen once.
  EXPECT_EQ(phone->Received, "preload clean ");
  // The message of the notification that opened the game is sent in the field for its title.
  EXPECT_PRED_FORMAT2(IsSubstring, R"("applaunch":"notification","notification_title":"Your line ends soon")",
                      Phone->Game.LastJsonOf("player/init"));
  EXPECT_NE(Phone->Game.LastJsonOf("player/setnotificationenabled"), "");

  // Leaves only the requests of the reload, which must repeat neither the launch report nor the
  // notification setting.
  Phone->Game.Requests.clear();
  Phone->Game.Reload();
  WaitForState("Refresh");
  EXPECT_EQ(Phone->Game.LastJsonOf("player/init").find("applaunch"), std::string::npos) << "it was launched once";
  EXPECT_EQ(Phone->Game.LastJsonOf("player/setnotificationenabled"), "");
}

// Collects console output and passes server commands on. Errors get the prefix "error ", so one
// string comparison covers text, order and priority.
struct RecordedConsole : DevConsole::IConsoleOutput, DevConsole::ServerCommandsCreator {
  void Print(Priority priority, const std::string& text) override {
    Printed += (priority == Priority::Error ? "error " : "") + text + "\n";
  }
  void Execute(const std::string& message) override {
    // Goes through the running game, so a command typed in the console takes the same way as one
    // sent by the game.
    Game::Instance()->Gameplay->ServerActions->ExecuteServerCommand(message);
  }
  std::string Printed;
};

// Drops messages, because this test sends its server commands through RecordedConsole.
struct SilentNetworkCommands : NetworkCommandsCreator {
  void SendMessage(std::shared_ptr<NetworkMessage>) override {}
};

TEST_F(StartTest, RunsDeveloperCommandsOnGameAndServer) {
  // Set before the start, since the developer commands depend on it.
  IsDeveloper = true;
  StartGame();
  const auto output = std::make_shared<RecordedConsole>();
  const auto console = std::make_shared<DevConsole::Console>(nullptr, output, nullptr);
  Phone->Core->AddService(console);
  Phone->Core->AddService(
      std::make_shared<DevConsole::CommandsStorage>(std::make_shared<SilentNetworkCommands>(), output));
  // Needs the console and the storage registered above. The game's own commands exist right away,
  // while those of the server are added later.
  Play().GameActions->SetupCommands(console->Shell());
  EXPECT_NE(console->CommandGatherer().GetCommand("game.reconnect"), nullptr);
  WaitForState("PlayerLoggedIn");
  ASSERT_TRUE(FramesUntil([&] { return Play().ServerCommandsAdded; }));
  Settle();
  // Removes whatever was printed during the start, so the comparison covers just the three
  // commands below.
  output->Printed.clear();
  // The same command twice, to show that a repetition is executed again and reported again.
  for (int count = 0; count < 2; ++count) {
    console->Shell()->Execute(".addgems 5");
    Settle();
  }
  // An unknown command is still answered; the failure shows up as an error line in the console.
  ASSERT_TRUE(IsAnswered(Play().ServerActions->ExecuteServerCommand("fly")));
  Frame();
  EXPECT_EQ(output->Printed, "done\ndone\nerror unknown command\n");

  // Runs a command directly and returns its text. The name must belong to a registered command,
  // because the result of Find is used without a check.
  const auto run = [](std::string_view command, std::vector<std::string> words = {}) {
    return CommandInfo::Find(command)->Run(words);
  };
  const std::string printed = run("game.data_root.print");
  EXPECT_NE(printed.find(Live().Player->Name.Value()), std::string::npos);
  // The printed data contains the player's name but must not reveal the login token.
  EXPECT_EQ(printed.find(Phone->Game.LocalData->Token->Get()), std::string::npos);
  EXPECT_EQ(run("game.ws.delay", {"500"}), "current delay: 500 [ms]");
  run("game.local_data.clear-all");
  EXPECT_EQ(Phone->Game.LocalData->Token->Get(), "");
}

TEST_F(StartTest, RestartsWhenMaintenanceEnds) {
  LogIn();
  Server->Faults.StartMaintenance(std::chrono::seconds(600));
  WaitForState("Maintenance");
  Phone->Shell.States.clear();
  // Asking too early reports the maintenance again instead of starting the game.
  Play().ServerActions->CheckForMaintenance();
  Settle();
  EXPECT_EQ(Phone->Shell.TakeStates(), "Maintenance") << "maintenance is still in progress";
  Server->Faults.EndMaintenance();
  // The same call after the end leads to a login without any further step.
  Play().ServerActions->CheckForMaintenance();
  WaitForState("PlayerLoggedIn");
}

}  // namespace
}  // namespace Zemlo
