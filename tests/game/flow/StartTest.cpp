#include <fstream>

#include "engine/app/Application.h"
#include "engine/base/Command.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/people/GuildActions.h"
#include "game/flow/people/PlayerActions.h"
#include "game/flow/people/SocialActions.h"
#include "game/flow/start/GameActions.h"
#include "game/flow/start/PlatformServices.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/session/Setup.h"
#include "game/net/StartRequests.h"
#include "tests/game/flow/GameFixture.h"

namespace Zemlo {
namespace {

struct StartTest : GameTest {
  void WaitForState(std::string_view state) {
    ASSERT_TRUE(FramesUntil([&] { return std::ranges::count(Phone->Shell.States, state) > 0; })) << state;
  }
};

TEST_F(StartTest, TheFirstStartMakesAPlayerAndTheSecondFindsHim) {
  StartGame();
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(Phone->Shell.TakeStates(), "StaticDataDownloading StaticDataDownloaded PlayerCreated PlayerLoggedIn");
  const std::int64_t id = Live().Player->GetId();
  EXPECT_GT(id, 0);

  EndGame();
  StartGame();
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(Phone->Shell.TakeStates(), "PlayerLoggedIn");
  EXPECT_EQ(Live().Player->GetId(), id);
}

TEST_F(StartTest, ALoginBringsTheConfigurationUpToDate) {
  LogIn();
  EndGame();
  ServerContent = Folder / "server";
  std::filesystem::create_directory(ServerContent);
  std::filesystem::copy(Application::ContentFolder() / "halvik", ServerContent / "halvik",
                        std::filesystem::copy_options::recursive);
  std::ofstream(ServerContent / "halvik/static_data/static_gamesettings.txt", std::ios::app)
      << "\ndice_roll_cooldown,7\n";
  std::ofstream(ServerContent / "halvik/static_data/staticdata_sent_ts.txt") << "1900000000\n";
  StartServer();
  StartGame();
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(Phone->Shell.TakeStates(), "StaticDataDownloading StaticDataDownloaded PlayerLoggedIn");
  EXPECT_EQ(Phone->Game.DataProvider->StaticData->GameSettings->DiceRollCooldown.Value(), 7);
}

TEST_F(StartTest, APauseEndsWithWhatHasChangedMeanwhile) {
  LogIn();
  const std::int64_t me = Live().Player->GetId();
  Phone->Application->NotifyApplicationPaused(true);
  Phone->Application->NotifyApplicationPaused(true);
  Pass(600);
  EXPECT_EQ(Phone->Shell.TakeStates(), "");
  const auto guild = Live().Guilds->GetGuild(Live().Player->GuildId.Value());
  Phone->Application->NotifyApplicationPaused(false);
  WaitForState("Refresh");
  EXPECT_EQ(Phone->Shell.TakeStates(),
            "BackgroundRestoreStarted BackgroundRestoreFinished BackgroundRestoreFinished Refresh");
  EXPECT_EQ(Live().Player->GetId(), me);
  EXPECT_EQ(Live().Guilds->GetGuild(guild->Id), guild) << "live objects stay the same ones";
}

TEST_F(StartTest, APauseBeforeTheLoginEndsWithAFullRestart) {
  StartGame();
  ASSERT_TRUE(FramesUntil([&] { return Phone->Game.Client->IsConnected(); }));
  Phone->Application->NotifyApplicationPaused(true);
  Phone->Application->NotifyApplicationPaused(false);
  WaitForState("PlayerLoggedIn");
  const std::string states = Phone->Shell.TakeStates();
  EXPECT_TRUE(states.find("HardReloadFinished Startup") != states.npos) << states;
  EXPECT_EQ(states.find("PlayerCreated"), states.rfind("PlayerCreated")) << "one player, however often it started";
}

TEST_F(StartTest, AServerThatGoesAndComesBackFindsThePlayerWhereHeWas) {
  LogIn();
  const std::int64_t me = Live().Player->GetId();
  const std::uint16_t port = Server->Port();
  Server = nullptr;
  WaitForState("SoftReloadStarted");
  Pass(3);
  StartServer(port);
  WaitForState("Refresh");
  EXPECT_TRUE(IsLoggedIn());
  EXPECT_EQ(Live().Player->GetId(), me);
}

TEST_F(StartTest, AForcedRestartClearsTheDataAndLogsInAgain) {
  LogIn();
  const auto player = Live().Player;
  Server->Mischief.Push(R"({"forceinit":2})");
  Server->Mischief.Push(R"({"forceinit":1})");
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(Phone->Shell.TakeStates(), "SoftReloadStarted HardReloadFinished Startup PlayerLoggedIn");
  EXPECT_EQ(Live().Player, player);
  EXPECT_GT(player->GetId(), 0);
}

TEST_F(StartTest, JoiningAGuildKeepsTheGameAndReloadsIt) {
  LogIn();
  const std::int64_t old = Live().Player->GuildId.Value();
  GuildActions& guilds = *Play().GuildActions;
  guilds.GuildsSearch("", "");
  ASSERT_TRUE(FramesUntil([&] { return Live().GuildSearchResult && !Live().GuildSearchResult->Value().empty(); }));
  std::int64_t next = 0;
  for (std::int64_t id : Live().GuildSearchResult->Value()) {
    if (id != old && Live().Guilds->GetGuild(id)->ReqLevel.Value() < 2) next = id;
  }
  std::string told;
  guilds.JoinGuild(next, {}, false, [&](bool isSuccess) { told += isSuccess ? "joined" : "refused"; });
  WaitForState("Refresh");
  EXPECT_EQ(told, "joined");
  EXPECT_EQ(Live().Player->GuildId.Value(), next);
  guilds.JoinGuild(0, {}, false, [&](bool isSuccess) { told = isSuccess ? "joined" : "refused"; });
  EXPECT_EQ(told, "refused");
}

TEST_F(StartTest, AnotherAccountAndBack) {
  LogIn();
  const std::int64_t ann = Live().Player->GetId();
  const Messages::PlatformIds google{.GooglePlayId = "ann"};
  const auto settled = [&](auto action) {
    std::optional<bool> told;
    action([&](bool isSuccess) { told = isSuccess; });
    FramesUntil([&] { return told.has_value(); });
    return told.value_or(false);
  };
  SocialActions& social = *Play().SocialActions;
  EXPECT_TRUE(settled([&](Finished told) { social.SetPlatformId(google, told); }));

  // A guest begins anew on the same phone, and his sign-in would take the account from Ann.
  Phone->Game.LocalData->ClearPlayer();
  Play().GameActions->Restart();
  WaitForState("PlayerLoggedIn");
  const std::int64_t guest = Live().Player->GetId();
  EXPECT_NE(guest, ann);
  EXPECT_FALSE(settled([&](Finished told) { social.SetPlatformId(google, told); })) << "nobody was asked";
  EXPECT_FALSE(
      settled([&](Finished told) { social.SetPlatformId(google, told, [](Finished answer) { answer(false); }); }));

  EXPECT_FALSE(settled([&](Finished told) { social.LoginByPlatformId({.FacebookToken = "only a token"}, told); }));
  EXPECT_TRUE(settled([&](Finished told) { social.LoginByPlatformId(google, told); }));
  Phone->Shell.States.clear();
  Play().GameActions->Restart();
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(Live().Player->GetId(), ann);
}

TEST_F(StartTest, AFailedSignInDoesNotBlockTheNextStart) {
  LogIn();
  Phone->Game.RefusedRequest = "player/init";
  EnterGameState<GameStateSocialLoggingStarted>();
  bool hasFinished = false;
  Play().GameActions->Start({}, [&] { hasFinished = true; });
  Frame();
  EXPECT_TRUE(Play().PlayerActions->IsLoggingBySocials());
  ASSERT_TRUE(FramesUntil([&] { return !Play().PlayerActions->IsLoggingBySocials(); }));
  EXPECT_FALSE(hasFinished);
  Phone->Game.RefusedRequest = "";
  Play().GameActions->Start({}, [&] { hasFinished = true; });
  EXPECT_TRUE(FramesUntil([&] { return hasFinished; }));
}

TEST_F(StartTest, ARefusedReloadStartsTheGameAnew) {
  LogIn();
  Phone->Game.RefusedRequest = "player/init";
  Phone->Game.Reload();
  WaitForState("Startup");
  Phone->Game.RefusedRequest = "";
  WaitForState("PlayerLoggedIn");
}

struct Phone : IStartAssets, INotificationScheduler {
  void Preload() override { Heard += "preload "; }
  void ForceWebRequestKind(std::int32_t) override {}
  void RemoveUnknownFiles() override { Heard += "clean "; }
  std::optional<bool> NotificationsEnabled() const override { return true; }
  std::string AppStartNotificationMessage() const override { return "Your line ends soon"; }
  std::string Heard;
};

TEST_F(StartTest, AssetsAreFetchedBesideTheLogin) {
  StartGame();
  const auto phone = std::make_shared<struct Phone>();
  Phone->Core->AddService<IStartAssets>(phone);
  Phone->Core->AddService<INotificationScheduler>(phone);
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(phone->Heard, "preload clean ");
}

struct Shell : IDeveloperConsole {
  void Print(bool isError, const std::string& text) override { Printed += (isError ? "error " : "") + text + "\n"; }
  void AddServerCommands(const std::string& help) override { Help = help; }
  std::string Printed, Help;
};

TEST_F(StartTest, ADeveloperCommandsGameAndServer) {
  IsDeveloper = true;
  StartGame();
  const auto shell = std::make_shared<Shell>();
  Phone->Core->AddService<IDeveloperConsole>(shell);
  WaitForState("PlayerLoggedIn");
  ASSERT_TRUE(FramesUntil([&] { return Play().ServerCommandsAdded; }));
  EXPECT_NE(shell->Help.find("addgems"), std::string::npos);
  shell->Printed.clear();
  ASSERT_TRUE(IsAnswered(Play().ServerActions->ExecuteServerCommand("addgems 5")));
  ASSERT_TRUE(IsAnswered(Play().ServerActions->ExecuteServerCommand("fly")));
  Frame();
  EXPECT_EQ(shell->Printed, "done\nerror unknown command\n");

  const auto run = [](std::string_view command, std::vector<std::string> words = {}) {
    return CommandInfo::Find(command)->Run(words);
  };
  const std::string printed = run("game.data_root.print");
  EXPECT_NE(printed.find(Live().Player->Name.Value()), std::string::npos);
  EXPECT_EQ(printed.find(Phone->Game.LocalData->Token->Get()), std::string::npos);
  EXPECT_EQ(run("game.ws.delay", {"500"}), "current delay: 500 [ms]");
  run("game.local_data.clear-all");
  EXPECT_EQ(Phone->Game.LocalData->Token->Get(), "");
}

TEST_F(StartTest, MaintenanceEndsWithARestart) {
  LogIn();
  Server->Mischief.StartMaintenance(std::chrono::seconds(600));
  WaitForState("Maintenance");
  Phone->Shell.States.clear();
  Play().ServerActions->CheckForMaintenance();
  ASSERT_TRUE(FramesUntil([&] { return Phone->Game.Client->ScheduledMessagesCount() == 0; }));
  Frame();
  EXPECT_EQ(Phone->Shell.TakeStates(), "Maintenance") << "it still goes on";
  Server->Mischief.EndMaintenance();
  Play().ServerActions->CheckForMaintenance();
  WaitForState("PlayerLoggedIn");
}

}  // namespace
}  // namespace Zemlo
