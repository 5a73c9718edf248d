/*
 * Checks rules that the server enforces: promotion times, deep link rewards, web purchases, bans,
 * install ids and maintenance. The helpers in the fixture send a request, wait for its outcome and
 * reduce it to a simple value, and the tests compare that with the live model. Time is moved by
 * stepping the clock. Several tests end the game and log in again, to show that a result comes
 * from the server and not from the client's memory.
 */
#include "game/config/shop/StaticShops.h"
#include "game/flow/player/SocialActions.h"
#include "game/flow/shop/ShopActions.h"
#include "game/flow/start/GameActions.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"
#include "game/net/ShopRequests.h"
#include "server/features/seasons/Seasons.h"
#include "tests/game/flow/GameFixture.h"

namespace Zemlo {
namespace {

// In seconds, the unit of the clock step and of Skip.
constexpr std::int64_t Hour = 3600;

// Server-side rules, observed through the live model.
class ServerRulesTest : public GameTest {
 protected:
  bool Buys(std::int64_t product) {
    return Succeeds([&](Finished onFinished) { Play().ShopActions->BuyShopProduct(product, onFinished); });
  }
  bool Orders(const std::string& command) { return IsAnswered(Play().ServerActions->ExecuteServerCommand(command)); }
  // Sends one link or several separated by semicolons, waits for the answer and returns the status
  // that the live model then holds.
  std::string Opens(const std::string& links) {
    Play().SocialActions->SendDeepLinks(links, {});
    Settle();
    return Live().DeepLinkStatus.Value();
  }
  void LogInAgain() {
    EndGame();
    LogIn();
  }
  std::int64_t Gems() const { return Live().Player->Gems.Value(); }
};

TEST_F(ServerRulesTest, PromotionsRotateAndSellOnlyWhileActive) {
  constexpr std::int64_t Barrel = 3, CheapBarrel = 11, CheapLake = 12;
  // Steps to the next multiple of three hours. At 4000 seconds into a period the step is 10800 -
  // 4000 = 6800; exactly on a boundary it is a full period, which also ends on a boundary.
  Clock->Step(3 * Hour - Clock->GetUnixTimeMilliseconds() / 1000 % (3 * Hour));  // start of the first promotion
  LogIn();
  ASSERT_TRUE(Orders("addgems 1000"));
  auto& energy = Play().PlayerOffers->EnergyOffers;
  // One hour for each promotion and one without any, written as 0. The fourth round shows that the
  // cycle starts over.
  for (std::int64_t running : {CheapBarrel, CheapLake, std::int64_t{0}, CheapBarrel}) {
    SCOPED_TRACE(running);
    const auto promotion = energy.GetPromoOffer();
    EXPECT_EQ(promotion ? promotion->Product->Id.Value() : 0, running);
    // The regular barrel is missing from the offers just while its cheaper version is running.
    EXPECT_EQ(energy.GetOffer(Barrel) == nullptr, running == CheapBarrel);
    // Both products are tried in each round, so the server has to refuse the one whose promotion
    // is not running.
    for (std::int64_t product : {CheapBarrel, CheapLake}) EXPECT_EQ(Buys(product), product == running);
    Skip(Hour);
    // The promotion changes on the server as time passes. This request gives the client an answer
    // from the new hour before the next round looks at the offers.
    Play().ServerActions->VoidMessage();
    Settle();
  }
}

TEST_F(ServerRulesTest, DeepLinkRewardsEligiblePlayersOnce) {
  LogIn();
  // The finale link is expected to be too early, which requires that the season has not reached
  // its last day.
  Server->WithWorld([](Server::World& world) { ASSERT_LT(world.Season.Day, Server::SeasonDays); });
  const std::int64_t gems = Gems();
  EXPECT_EQ(Opens("https://play.example.com/long-ago"), "expired");
  EXPECT_EQ(Opens("https://play.example.com/finale"), "before_activation");
  EXPECT_EQ(Opens("https://play.example.com/veteran"), "too_low_level");
  EXPECT_EQ(Live().DeepLinkAvailableLevel.Value(), 10);
  EXPECT_EQ(Gems(), gems);

  Server->WithWorld([id = MyId()](Server::World& world) { world.Players[id].Level = 10; });
  // The repeated link counts once and the one that is not active yet adds nothing, but neither
  // spoils the status of the others. The valid links are worth 110 gems together.
  EXPECT_EQ(Opens("welcome;veteran;welcome;finale"), "ok");
  ASSERT_TRUE(Live().DeepLinkReward);
  EXPECT_EQ(Live().DeepLinkReward->Gems.Value(), 110u);
  // The reward is remembered, so a later attempt changes the status and leaves the gems alone.
  EXPECT_EQ(Opens("welcome"), "used");
  EXPECT_EQ(Gems(), gems + 110);
}

TEST_F(ServerRulesTest, WebPurchaseIsCollectedOnce) {
  LogIn();
  const std::int64_t gems = Gems();
  ASSERT_TRUE(Orders("buyonweb 102"));
  // Paying on the web grants nothing yet; the gems come with the collecting request.
  EXPECT_EQ(Gems(), gems);
  struct Collect : Messages::Request<"player/collectstorepurchase"> {};
  // The second request is answered as well, but the total below must contain the 450 gems once.
  for (int times = 0; times < 2; ++times) ASSERT_TRUE(IsAnswered(Phone->Game.Client->Send(Collect())));
  ASSERT_TRUE(Live().ExternalShopOffer);
  EXPECT_EQ(Live().ExternalShopOffer->Reward->Gems.Value(), 450u);
  EXPECT_EQ(Gems(), gems + 450);
}

TEST_F(ServerRulesTest, BanIsReportedAndBlocksActionsUntilItExpires) {
  LogIn();
  EXPECT_FALSE(Live().Banned.Value());
  ASSERT_TRUE(Orders("ban " + std::to_string(MyId()) + " 600"));
  EXPECT_TRUE(Live().Banned.Value());
  LogInAgain();
  EXPECT_TRUE(Live().Banned.Value());
  EXPECT_NE(Live().BanMessage.Value(), "");
  EXPECT_EQ(std::int64_t(Live().BanExpirationTs.Value()), Live().ServerTimestamp.Value() + 600);
  EXPECT_FALSE(Buys(1));

  // Moves exactly to the end of the 600 seconds, so the ban must already be over in that second.
  Skip(600);
  LogInAgain();
  EXPECT_FALSE(Live().Banned.Value());
  EXPECT_TRUE(Buys(1));

  // Without a duration there is no end to report, so the field has to be absent rather than merely
  // zero.
  ASSERT_TRUE(Orders("ban " + std::to_string(MyId())));
  EXPECT_TRUE(Live().Banned.Value());
  EXPECT_FALSE(Live().BanExpirationTs.IsSent()) << "permanent ban";
}

TEST_F(ServerRulesTest, LoginSendsFlagsAndKnownInstallIds) {
  LogIn();
  EXPECT_TRUE(Live().GuildMembersCountVisibility.Value());
  EXPECT_EQ(Live().SkipTutorialButtonEnabled.Value(), 1);
  // The repeated id must not appear twice, and the list keeps the order in which the ids first
  // came.
  for (const char* id : {"phone", "tablet", "phone"})
    ASSERT_TRUE(Succeeds([&](Finished onFinished) { Play().ServerActions->SendAppsFlyerData(id, onFinished); }));
  const std::vector<std::string> known = {"phone", "tablet"};
  EXPECT_EQ(Live().AppsflyerIds->Value(), known);
  LogInAgain();
  EXPECT_EQ(Live().AppsflyerIds->Value(), known);
}

TEST_F(ServerRulesTest, RequestsFailDuringMaintenance) {
  LogIn();
  const std::int64_t id = MyId(), gems = Gems();
  Server->Faults.StartMaintenance(std::chrono::seconds(600));
  EXPECT_FALSE(Buys(1));
  EXPECT_TRUE(IsAnswered(Phone->Game.Client->Send(NoOpMessage()))) << "keep-alive requests still succeed";

  EnterGameState<GameStateSocialLoggingStarted>();  // a sign-in reports the end of a failed start
  Play().GameActions->CreateOrLoginPlayer();
  WaitForState("SocialLoggingFinished");
  // The sign-in has finished, but without a login. Waiting for the end first makes this count
  // meaningful.
  EXPECT_EQ(std::ranges::count(Phone->Shell.States, "PlayerLoggedIn"), 0);

  // The same rule for a game that starts during maintenance: it reports the maintenance, ends the
  // sign-in and stays logged out.
  EndGame();
  StartGame();
  EnterGameState<GameStateSocialLoggingStarted>();
  WaitForState("Maintenance");
  WaitForState("SocialLoggingFinished");
  EXPECT_FALSE(IsLoggedIn());

  Server->Faults.EndMaintenance();
  Play().ServerActions->CheckForMaintenance();
  WaitForState("PlayerLoggedIn");
  // The waiting game must return to the existing player instead of creating a new one.
  EXPECT_EQ(MyId(), id);
  EXPECT_EQ(Gems(), gems);
}

}  // namespace
}  // namespace Zemlo
