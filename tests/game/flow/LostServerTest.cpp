/*
 * Checks that the client gets back in step with a server that disappears at an awkward moment. The
 * fixture keeps the world in a file, so a new server continues where the old one stopped.
 * DieDuring leaves a chosen request unanswered and then replaces the server, while WithWorld reads
 * or edits the server's data directly. After the client has reconnected, the tests compare its
 * model with that data.
 */
#include "engine/base/Format.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/chat/ChatActions.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/SocialActions.h"
#include "game/flow/shop/ShopActions.h"
#include "game/flow/start/GameActions.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/guilds/Guilds.h"
#include "game/net/StartRequests.h"
#include "parts/core/gifts/Gifts.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/World.h"
#include "tests/game/flow/GameFixture.h"
#include "tests/server/ClientFixture.h"

namespace Zemlo {
namespace {

// Restarts the server in the middle of various operations.
struct LostServerTest : GameTest {
  LostServerTest() { KeepWorldAcrossRestarts(); }

  // Restarts the server while the given request is pending.
  void DieDuring(const std::string& task) {
    // The fault belongs to this server object, so the one started below answers the request
    // normally.
    Server->Faults.NeverAnswer(task);
    ASSERT_TRUE(FramesUntil([&] {
      const auto& requests = Phone->Game.Requests;
      // Recorded names lack the first part of the task: "logged/player/init" matches
      // "player/init". The slash prevents a match in the middle of a word.
      return Play().RequestsInProgressCount() > 0 && task.ends_with("/" + requests.back().Name);
    })) << task;
    // Cleared before the restart, so a following WaitForState sees just the states of the
    // recovery. A failed assertion leaves only this function, hence the ASSERT_NO_FATAL_FAILURE
    // around the calls.
    Phone->Shell.States.clear();
    StartServer();
  }

  // Waits until the server has received the player's latest request.
  void WaitUntilReceived() {
    ASSERT_TRUE(FramesUntil([&] {
      std::int64_t lastSeen = 0;
      Server->WithWorld([&](Server::World& world) { lastSeen = world.Players[MyId()].LastSeen; });
      // Works only if the clock has moved since the player's previous request, because otherwise
      // LastSeen already equals the current second. The caller ensures this with Skip(1).
      return lastSeen == Clock->GetUnixTimeSeconds();
    }));
  }

  void GiveGift(std::int64_t id) {
    Server->WithWorld([&](Server::World& world) {
      Server::GiftsOf(world.Players[MyId()])[id] = {{"ts", 1}, {"expts", 0}, {"type", "Gems"}, {"cnt", 3}};
    });
    // The gift was written behind the client's back, so the client has to ask for it.
    ASSERT_TRUE(IsAnswered(Play().GuildActions->GetGifts()));
  }

  void ExpectToAgreeWithServer() {
    constexpr const char* Facts = "energy {0}, gems {1}, guild {2}, gifts {3}";
    const Player& me = *Live().Player;
    Server->WithWorld([&](Server::World& world) {
      Server::Player& real = world.Players[me.GetId()];
      // Comparing whole sentences shows all four values when one of them differs.
      EXPECT_EQ(Format(Facts, me.Energy.Value(), me.Gems.Value(), me.GuildId.Value(), Live().Gifts->Value().size()),
                Format(Facts, real.Energy, real.Gems, real.Guild, Server::GiftsOf(real).size()));
    });
  }
};

TEST_F(LostServerTest, RecoversAtEachStepOfTheFirstStart) {
  StartGame();
  // The tasks stand in the order in which the startup sends them. Each DieDuring also proves that
  // the step before it has recovered, because the next request would not come otherwise.
  for (const char* task : {"unlogged/getpreconfig", "unlogged/nop", "unlogged/getstaticdata", "unlogged/createplayer",
                           "unlogged/getstaticdataab", "logged/player/init"}) {
    ASSERT_NO_FATAL_FAILURE(DieDuring(task));
    EXPECT_FALSE(IsLoggedIn());
  }
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(MyId(), Phone->Game.LocalData->PlayerId->Get());
  EXPECT_TRUE(Play().ServerActions->IsStaticDataUpToDate());

  const std::int64_t me = MyId();
  // The second start finds the stored account, so the player must keep the ID and not be created
  // anew.
  EndGame();
  StartGame();
  ASSERT_NO_FATAL_FAILURE(DieDuring("logged/player/init"));
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(MyId(), me);
}

TEST_F(LostServerTest, ResyncsWhetherOrNotTheRequestWasProcessed) {
  LogIn();
  GiveGift(77);
  // Makes the daily reward available, so that claiming it has an effect to check.
  Server->WithWorld([&](Server::World& world) { world.Players[MyId()].DailyTaken = 0; });
  const std::int64_t next = AnotherGuild();
  // The order matters: the chat message needs the player's first guild, and leaving comes after
  // joining, so that the player ends up without a guild.
  const struct {
    std::string Task;
    std::function<void(Finished)> Do;
  } actions[] = {
      {"logged/battle/move",
       [&](Finished onFinished) {
         const Logic::BattleActions::Roll roll{.Line = MyBattle()->LinesCount.Value() - 1,
                                               .BattleId = MyBattle()->Id,
                                               .ForcedMove = RollSlotType::Attack};
         Play().BattleActions->BattleRollDices(roll, Yes(onFinished), No(onFinished));
       }},
      {"logged/chat/addchat",
       [&](Finished onFinished) { Play().ChatActions->SendGuildChat("Hello", nullptr).Catch(No(onFinished)); }},
      {"logged/player/collectdailyreward",
       [&](Finished onFinished) { Play().PlayerActions->ClaimDailyRewards(onFinished); }},
      {"logged/player/collectgift",
       [&](Finished onFinished) {
         Play().GuildActions->CollectGift(77, Yes(onFinished));
         Play().ServerActions->Ping().Catch(No(onFinished));  // fails along with the previous request
       }},
      {"logged/player/shopbuy", [&](Finished onFinished) { Play().ShopActions->BuyShopProduct(1, onFinished); }},
      {"logged/guild/join", [&](Finished onFinished) { Play().GuildActions->JoinGuild(next, {}, false, onFinished); }},
      {"logged/guild/removemember",
       [&](Finished onFinished) { Play().GuildActions->RemoveGuildMember(MyId(), 0, onFinished); }},
  };
  std::string result;
  const Finished onFinished = [&](bool isSuccess) { result += isSuccess ? "+" : "-"; };
  // Each interrupted action must have reported exactly one failure by the time of the refresh: for
  // 7 actions the text is "-------". The exchange empties it for the next round.
  const auto comeBack = [&](std::size_t failures) {
    Phone->Shell.States.clear();
    StartServer();
    WaitForState("Refresh");
    EXPECT_EQ(std::exchange(result, ""), std::string(failures, '-'));
    ExpectToAgreeWithServer();
  };
  // In the first round there is no server, so no action can take effect, and the gift must still
  // be there afterwards.
  StopServer();
  for (const auto& action : actions) action.Do(onFinished);
  Settle();
  comeBack(std::size(actions));
  EXPECT_NE(Live().Gifts->Get(77), nullptr);

  for (const auto& action : actions) {
    SCOPED_TRACE(action.Task);
    // Starts a new second, by which WaitUntilReceived recognizes the request.
    Skip(1);
    Server->Faults.NeverAnswer(action.Task);
    action.Do(onFinished);
    // In this round the request reaches the server and just the answer is missing. The client is
    // told of a failure, yet after the refresh it must show what the server has done.
    WaitUntilReceived();
    ASSERT_NO_FATAL_FAILURE(comeBack(1));
  }
  // These are the effects of actions that the client saw fail.
  EXPECT_TRUE(Live().Player->DailyRewardTaken.Value());
  EXPECT_EQ(Live().Gifts->Get(77), nullptr);
  EXPECT_EQ(Live().Player->GuildId.Value(), 0);
}

TEST_F(LostServerTest, PicksUpLineEndAndLanguageChange) {
  LogIn();
  const auto battle = MyBattle();
  const std::int32_t line = battle->FinishedLinesCount.Value();
  ClientStrings& strings = *Phone->Game.DataProvider->StaticData->ClientStrings;
  StopServer();
  Phone->Game.LocalData->PreferredLanguage->Set("pl");
  // Moves the clock to the end of the current line while the server is down, so the client can
  // learn the outcome only after the restart.
  Skip(static_cast<double>(battle->Actions()->GetLineTimestamps(line).End - Clock->GetUnixTimeSeconds()));
  StartServer();
  WaitForState("Refresh");
  EXPECT_EQ(battle->FinishedLinesCount.Value(), line + 1);
  EXPECT_EQ(strings.Translate("T_NOW"), "przed chwilą");
  Server->WithWorld([&](Server::World& world) { EXPECT_EQ(world.Players[MyId()].Language, "pl"); });
}

TEST_F(LostServerTest, RecoversDuringBackgroundRestoreAndReload) {
  LogIn();
  GiveGift(77);
  Phone->Application->NotifyApplicationPaused(true);
  Skip(60);
  Phone->Application->NotifyApplicationPaused(false);
  // The first restart hits the restore request after the pause, the others hit the connection and
  // the reload that follow.
  for (const char* task : {"logged/player/backgroundrestore", "unlogged/nop", "logged/player/init"}) {
    ASSERT_NO_FATAL_FAILURE(DieDuring(task));
  }
  WaitForState("Refresh");
  // The player must get a refresh and not a full start.
  EXPECT_EQ(std::ranges::count(Phone->Shell.States, "Startup"), 0);
  ExpectToAgreeWithServer();
}

TEST_F(LostServerTest, KeepsAccountsSeparateDuringASwitch) {
  LogIn();
  GiveGift(77);
  // A second client creates the account that the game then switches to, and links it to the ID
  // used for the login.
  Server::Tests::Client ann(Server->Port());
  ann.Login();
  ann.Ask("logged/player/setplatformid", {{"google_id", "ann"}});
  ASSERT_TRUE(Succeeds(
      [&](Finished onFinished) { Play().SocialActions->LoginByPlatformId({.GooglePlayId = "ann"}, onFinished); }));

  StopServer();
  Play().GameActions->Restart();
  // States still holds everything since LogIn, so this waits for a second reload.
  ASSERT_TRUE(FramesUntil([&] { return std::ranges::count(Phone->Shell.States, "SoftReloadStarted") > 1; }));
  StartServer();
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(MyId(), ann.Id);
  EXPECT_EQ(Live().Gifts->Get(77), nullptr) << "the gift belongs to the previous account";
}

}  // namespace
}  // namespace Zemlo
