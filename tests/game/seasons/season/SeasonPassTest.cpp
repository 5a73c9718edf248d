/*
 * Tests the season pass, its purchase, the season's rankings and the popups for season results.
 * The fixture replaces the store with one that the test controls, so a purchase stays open until
 * the test resolves or rejects it, and other events can be placed in between. Most steps press
 * objects by path, let the server answer and compare the screen, the stack of panels and the
 * number of requests. Results reach the player as pushed gifts, and the last tests check smaller
 * rules on their own.
 */
#include <chrono>

#include "engine/app/Application.h"
#include "engine/base/Format.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "framework/ui/switches/MultiSwitchSprite.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/seasons/season/league/LeagueSlots.h"
#include "game/seasons/season/results/SeasonResultPopups.h"
#include "game/shell/contracts/configs/SeasonPassBuyPanelConfig.h"
#include "services/payments/IStoreClient.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Sells one product. The test decides how the purchase ends.
class PassStore : public IStoreClient {
 public:
  // Also called by a test to announce that the product has become available.
  void Initialize() override { _initialized.Raise(); }
  IWeakObservable<>& InitializedEvent() override { return _initialized; }
  // While the store is closed there is no product, and therefore no price to show.
  const StoreProduct* GetProduct(const std::string&) override { return IsOpen ? &Product : nullptr; }
  Promise<PaymentStatusPtr> Buy(std::shared_ptr<const IOffer>) override {
    ++Purchases;
    // Each purchase starts a new promise. The caller gets a copy of the one kept here, so settling
    // Purchase decides the latest purchase.
    return Purchase = {};
  }
  void CheckUnverifiedTransactions() override {}
  void ConfirmAllTransactions() override {}
  void SetHasAccount(std::int64_t, bool) override {}
  void RestoreTransactions(std::function<void(bool success)>) override {}
  bool SendVerificationRequest() const override { return true; }
  void SetSendVerificationRequest(bool) override {}
  bool UseFakeBuy() const override { return false; }
  void SetUseFakeBuy(bool) override {}
  std::string CurrencyCode() const override { return ""; }
  std::string CurrencyParamName() const override { return ""; }

  StoreProduct Product{.FormattedPrice = "$9.99"};
  bool IsOpen = false;
  int Purchases = 0;
  Promise<PaymentStatusPtr> Purchase;

 private:
  WeakEvent<> _initialized;
};

class SeasonPassTest : public ShellTest {
 protected:
  SeasonPassTest() { IsDeveloper = true; }
  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("ItemViews", &canvas);
    Templates::Create("IdentityServices", &canvas);
    // The store that is already registered has to go before this one takes its place.
    Phone->Core->RemoveService<IStoreClient>();
    Phone->Core->AddService<IStoreClient>(Store);
  }
  // The points are added before the panel opens, so it shows the reached tiers from the start.
  void OpenPass(const std::string& points) {
    LogIn();
    ServerCommand("addseasonpoints " + points);
    Open(PanelType::SeasonPassPanel);
    Settle();
    Frame();
  }
  // Slot(1, "free/collect") is "SeasonPassTierSlot[1]/free/collect". The index counts from 0.
  static std::string Slot(int index, const std::string& path) {
    return "SeasonPassTierSlot[" + std::to_string(index) + "]/" + path;
  }

  std::shared_ptr<PassStore> Store = std::make_shared<PassStore>();
};

TEST_F(SeasonPassTest, ARewardIsCollectedOnceAndComesBackAfterARefusal) {
  OpenPass("60");
  // Taken before both attempts. The final +10 is a single reward, so the refused attempt added
  // nothing.
  const std::int64_t energy = Live().Player->Energy.Value();
  Server->Faults.Refuse("player/collectseasonpass", "closed");
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the answer arrives after the next line
  Press(Slot(0, "free/collect"));
  // The button goes away before the server has answered, and the refusal brings it back.
  EXPECT_FALSE(IsShown(Slot(0, "free/collect")));
  Settle();
  Frame();
  EXPECT_TRUE(IsShown(Slot(0, "free/collect"))) << "the reward was not given";
  // Removes the delay as well as the refusal.
  Server->Faults.Clear();
  Press(Slot(0, "free/collect"));
  Settle();
  EXPECT_FALSE(IsShown(Slot(0, "free/collect")));
  // 60 points reach the first two tiers, so collecting one leaves the other on offer.
  EXPECT_TRUE(IsShown(Slot(1, "free/collect")));
  EXPECT_FALSE(IsShown(Slot(2, "free/collect"))) << "120 points";
  EXPECT_EQ(Live().Player->Energy.Value(), energy + 10);
  EXPECT_EQ(CountRequests("player/collectseasonpass"), 2);
}

TEST_F(SeasonPassTest, TheLastTierCanBeCollectedAgainAndAgain) {
  OpenPass("7600");  // 6500, 7000 and 7500
  // The last tier is reached again every 500 points. 7600 is past 6500, 7000 and 7500, so three
  // rewards wait in one slot.
  EXPECT_EQ(TextAt(Slot(30, "free/collect/times")), "3");
  // left is what remains after each press: 2, 1 and 0. The button stays until the third press, and
  // each press sends one request.
  for (int left = 2; left >= 0; --left) {
    Press(Slot(30, "free/collect"));
    Settle();
    Frame();
    EXPECT_EQ(IsShown(Slot(30, "free/collect")), left > 0) << left;
  }
  EXPECT_EQ(CountRequests("player/collectseasonpass"), 3);
}

TEST_F(SeasonPassTest, TheRankingPresentsItsFirstRewardOnce) {
  OpenPass("60");
  Press("SeasonPassPanel/toRanking");
  Settle();
  EXPECT_TRUE(IsShown("PlayerSeasonRankingSlot[0]/reward")) << "also after the server's answer";
  EXPECT_FALSE(IsShown("PlayerSeasonRankingSlot[1]/reward"));
  // Showing the reward of one row closes that of the other.
  Press("PlayerSeasonRankingSlot[1]/row");
  EXPECT_FALSE(IsShown("PlayerSeasonRankingSlot[0]/reward"));
  EXPECT_TRUE(IsShown("PlayerSeasonRankingSlot[1]/reward"));
  Press("SeasonPassPanel/toRewards");
  Press("SeasonPassPanel/toRanking");
  Settle();
  // Coming back to the ranking does not open the first reward again. That happens on the first
  // visit alone.
  EXPECT_FALSE(IsShown("PlayerSeasonRankingSlot[0]/reward"));
}

TEST_F(SeasonPassTest, ARankingThatIsRefusedCanBeLoadedAgain) {
  OpenPass("60");
  // Set after the panel has opened, because the ranking is loaded only when its tab is pressed.
  Server->Faults.Refuse("player/getindividualseasonranking", "closed");
  Press("SeasonPassPanel/toRanking");
  Settle();
  Server->Faults.Clear();
  Press("SeasonPassPanel/ranking/failed/buttons/retry");
  Settle();
  EXPECT_TRUE(IsShown("PlayerSeasonRankingSlot[0]/row"));
  EXPECT_FALSE(IsShown("SeasonPassPanel/ranking/failed"));
}

TEST_F(SeasonPassTest, EnergyDoesNotRebuildTheList) {
  OpenPass("60");
  Press(Slot(0, "free/collect"));
  Settle();
  int rebuilt = 0;
  auto& tiers = *OnScreen::Get("SeasonPassTierSlot[0]").GetComponentInParent<ScrolledSlots>();
  // Added after the reward has been collected, so rebuilding caused by that is not counted.
  tiers.SlotsRebuiltEvent.Add(&tiers, [&] { ++rebuilt; });
  Push(R"({"player":{"en":77}})");
  Frame();
  EXPECT_EQ(rebuilt, 0);
  // Season points change what the tiers show, so this update must rebuild the list, and exactly
  // once. 130 points also reach the third tier, which needs 120.
  Push(R"({"player":{"spass":{"pts":130}}})");
  Frame();
  EXPECT_EQ(rebuilt, 1);
}

TEST_F(SeasonPassTest, TheBadgeTellsWhatOnlyThePassWouldGive) {
  TolerateError("cannot find service: Parts.PartsContainer");  // this scene has no runner
  OpenPass("60");
  GameServices::LocalData()->SeenSeasonPlayerRankingRewards->Set(true);
  Templates::Create("HomeIconsLeft", &Panels().Host());
  // Looks the icon up on each call, so it reads the current state. State 1 means that the rewards
  // left over need the pass.
  const auto needsPass = [] { return OnScreen::Get("seasonPass").GetComponent<MultiSwitchSprite>()->State() == 1; };
  EXPECT_EQ(TextAt("seasonPass/news"), "5");
  EXPECT_FALSE(needsPass());
  for (int tier : {0, 1}) {
    Press(Slot(tier, "free/collect"));
    Settle();
  }
  // Both free rewards are gone, which takes the number from 5 to 3. The icon changes only now,
  // because before this there was still something to collect without the pass.
  EXPECT_EQ(TextAt("seasonPass/news"), "3");
  EXPECT_TRUE(needsPass());
}

TEST_F(SeasonPassTest, APurchaseThatFailsLeavesTheOfferOpen) {
  OpenPass("60");
  const auto config = std::make_shared<SeasonPassBuyPanelConfig>();
  int bought = 0, closed = 0;
  config->OnBought = [&] { ++bought; };
  config->OnClose = [&] { ++closed; };
  Open(PanelType::SeasonPassBuyPanel, config);
  Press("SeasonPassBuyPanel/buy");
  EXPECT_EQ(Store->Purchases, 0) << "the price is not known yet";
  Store->IsOpen = true;
  // Raises the store's event. The panel is already open and has to pick up the price without being
  // opened again.
  Store->Initialize();
  EXPECT_EQ(TextAt("SeasonPassBuyPanel/buy/price"), "$9.99");

  Press("SeasonPassBuyPanel/buy");
  // The second press falls into a running payment and must not start another.
  Press("SeasonPassBuyPanel/buy");
  EXPECT_EQ(Store->Purchases, 1);
  // A rejected payment keeps the panel on the stack and makes the button usable again.
  Store->Purchase.Reject("cancelled");
  Frame();
  EXPECT_EQ(Stack(), "Main SeasonPassPanel SeasonPassBuyPanel");
  Press("SeasonPassBuyPanel/buy");
  // The server grants the pass and withdraws the offer before the store reports success. The
  // purchase must still be recognised when the promise resolves.
  ServerCommand("buyoffer 140");
  Push(R"({"offers":{"140":{"del":1}}})");  // withdrawn during the payment
  Store->Purchase.Resolve(PaymentStatus::Of(PaymentTransactionResult::Ok));
  FinishAnimations();
  EXPECT_EQ(bought, 1);
  EXPECT_EQ(closed, 0) << "only for a player who has not bought the pass";

  // After the purchase the panel comes back in another form, with a celebration and a claim button
  // in place of the buy button.
  WaitForPanel(PanelType::SeasonPassBuyPanel);
  EXPECT_TRUE(IsShown("SeasonPassBuyPanel/party"));
  EXPECT_FALSE(IsShown("SeasonPassBuyPanel/buy"));
  Press("SeasonPassBuyPanel/claim");
  Settle();
  EXPECT_EQ(Stack(), "Main SeasonPassPanel");
  EXPECT_EQ(CountRequests("player/collectseasonpass"), 2) << "both steps that were reached";
  // Claiming collected the reached rewards, so the second tier offers nothing more.
  EXPECT_FALSE(IsShown(Slot(1, "premium/collect")));
}

TEST_F(SeasonPassTest, OnlyAPlayerWhoClosesTheOfferHasDeclinedIt) {
  OpenPass("60");
  Store->IsOpen = true;
  int closed = 0;
  // Each call opens the panel with a new config, but all of them count in the same variable.
  const auto offer = [&] {
    const auto config = std::make_shared<SeasonPassBuyPanelConfig>();
    config->OnClose = [&] { ++closed; };
    Open(PanelType::SeasonPassBuyPanel, config);
  };
  offer();
  Open(PanelType::Hero);
  EXPECT_EQ(closed, 0) << "another screen has replaced it";
  offer();
  Press("SeasonPassBuyPanel/buy");
  // The store has not answered yet, so leaving now does not count as declining.
  PressBack();
  FinishAnimations();
  EXPECT_EQ(closed, 0) << "the purchase is still under way";
  offer();
  // No purchase was started from this third panel, so going back counts, although the payment from
  // the second is still open.
  PressBack();
  FinishAnimations();
  EXPECT_EQ(closed, 1);
}

// Another screen would end the loading one, and the game would never get home.
TEST_F(SeasonPassTest, APurchaseThatEndsDuringARestartOpensNoScreen) {
  OpenPass("60");
  Store->IsOpen = true;
  const auto config = std::make_shared<SeasonPassBuyPanelConfig>();
  int bought = 0;
  config->OnBought = [&] { ++bought; };
  Open(PanelType::SeasonPassBuyPanel, config);
  Press("SeasonPassBuyPanel/buy");
  EXPECT_EQ(Store->Purchases, 1);
  // The restart takes the panel away while its payment is still pending, so the promise outlives
  // the screen that waits for it.
  EnterGameState<GameStateStartup>();
  Frame();
  EXPECT_EQ(Stack(), "Loading");
  // The payment succeeds, but with the loading screen up the callback that would open the next
  // panel must not run.
  Store->Purchase.Resolve(PaymentStatus::Of(PaymentTransactionResult::Ok));
  EXPECT_EQ(bought, 0);
}

TEST_F(SeasonPassTest, AResultThatWasNotCollectedIsOfferedOnTheNextVisit) {
  LogIn();
  Application::AddContentFolder("tests/game/seasons/content");
  Templates::Forget();
  SceneObject& home = Templates::Create("SeasonPopups", &Panels().Host());
  home.SetActive(true);
  // The text stops inside the value of layout, and each use below completes it, with League for
  // the first gift and GTrophy for the second. Both appear in one popup.
  const std::string gift = R"({"ts":1,"expts":0,"season_no":3,"rank":2,"type":"Gems","cnt":100,"layout":")";
  Push(R"({"gifts":{"901":)" + gift + R"(League"},"902":)" + gift + R"(GTrophy"}}})");
  WaitForPanel(PanelType::SeasonGuildTrophyAndRewards);
  EXPECT_EQ(TextAt("SeasonGuildTrophyAndRewards/place"), "Place 2");
  PressBack();
  FinishAnimations();
  // Gives the popup time to return by itself, which it must not do during the same visit.
  Pass(3);
  EXPECT_EQ(Stack(), "Main");
  // Switching the object off and on stands for leaving and coming back.
  home.SetActive(false);
  home.SetActive(true);
  WaitForPanel(PanelType::SeasonGuildTrophyAndRewards);
  // An empty answer is enough, since the gifts were pushed by the test and the server does not
  // hold them.
  Server->Faults.AnswerWith("player/collectgift", Server::Json::object());
  Press("SeasonGuildTrophyAndRewards/collect");
  // Both gifts leave the model as soon as the button is pressed, before the answer.
  EXPECT_FALSE(Live().Gifts->Has(901) || Live().Gifts->Has(902));
  Settle();
  // One popup covers two gifts, but each is collected with its own request.
  EXPECT_EQ(CountRequests("player/collectgift"), 2);
}

TEST_F(SeasonPassTest, RewardsAndTrophiesCanHavePopupsOfTheirOwn) {
  LogIn();
  Application::AddContentFolder("tests/game/seasons/content");
  Templates::Forget();
  Templates::Create("SeparateSeasonPopups", &Panels().Host());
  // Doubled braces are literal ones for Format. {0} is the gift's id and {1} its layout, which
  // decides the popup.
  const auto gift = [](int id, std::string_view group) {
    return Format(R"("{0}":{{"ts":1,"expts":0,"season_no":3,"rank":2,"type":"Gems","cnt":100,"layout":"{1}"}})", id,
                  group);
  };
  Push(Format(R"({{"gifts":{{{0},{1},{2},{3}}}}})", gift(901, "League"), gift(902, "GTrophy"), gift(903, "SeasonRank"),
              gift(904, "PTrophy")));
  Server->Faults.AnswerWith("player/collectgift", Server::Json::object());  // it does not know these gifts
  // The ids run from 901 to 904 in the same order as the panels, so id always names the gift
  // behind the current one.
  std::int64_t id = 901;
  for (const Halvik::PanelType panel : {PanelType::SeasonGuildReward, PanelType::SeasonGuildTrophy,
                                        PanelType::SeasonIndividualReward, PanelType::SeasonIndividualTrophy}) {
    WaitForPanel(panel);
    // Showing a popup must not collect its gift. It stays in the model until the button is
    // pressed.
    EXPECT_TRUE(Live().Gifts->Has(id)) << id;
    Press(panel.Name() + "/collect");
    EXPECT_FALSE(Live().Gifts->Has(id++));
  }
}

TEST(SeasonRewardsTest, LikeAmountsAreJoinedAfterTheItems) {
  // The two gem amounts become one, 100 + 50 = 150. The item moves to the front, and the attack
  // points do not appear in the result.
  const auto joined = SeasonPassRewardsPopup::JoinItemConfigs(
      {std::make_shared<GemConfig>(100), std::make_shared<AttackPointsConfig>(9), std::make_shared<XpConfig>(5),
       std::make_shared<ItemConfig>(7, 2), std::make_shared<GemConfig>(50)});
  // ASSERT protects the indexing below from a list that is too short.
  ASSERT_EQ(joined.size(), 3u);
  EXPECT_EQ(dynamic_cast<const ItemConfig&>(*joined[0]).Id, 7u);
  EXPECT_EQ(dynamic_cast<const GemConfig&>(*joined[1]).Amount, 150u);
  EXPECT_EQ(dynamic_cast<const XpConfig&>(*joined[2]).Amount, 5u);
}

TEST_F(SeasonPassTest, TheTableShowsWhoChangesTheDivision) {
  using enum DivisionChangeIcon::Change;
  LogIn();
  // In division 2 the first 3 places are promoted and the last 4 demoted. With 16 places the
  // demotion starts at 16 - 4 + 1 = 13.
  Push(R"({"setup":{"div_prom":{"2":[3,4]}}})");
  for (const auto& [place, change] : std::initializer_list<std::pair<int, DivisionChangeIcon::Change>>{
           {0, None}, {1, Promoted}, {3, Promoted}, {4, Stays}, {12, Stays}, {13, Demoted}, {16, Demoted}}) {
    EXPECT_EQ(DivisionChangeIcon::ChangeOf(2, place), change) << place;
  }
  // Division 9 has no numbers in the setup, so even first place shows no change. Place 0 gives the
  // same result in a known division.
  EXPECT_EQ(DivisionChangeIcon::ChangeOf(9, 1), None);
}

TEST_F(SeasonPassTest, TheTableCountsWonBattlesUnlessLinesDecide) {
  LogIn();
  auto& row = Templates::Create<SeasonRankingSlot>("SeasonRankingSlot", &Panels().Host());
  for (const bool areLinesDecisive : {true, false}) {
    // The setting is changed before Setup, which decides then which columns to show.
    Phone->Game.DataProvider->StaticData->GameSettings->ProcessLine(
        Format("season_rank_by_towers,{0}", areLinesDecisive ? "true" : "false"));
    // The same row is set up twice, so the second pass also proves that a column hidden earlier is
    // shown again.
    row.Setup(MyGuild(), /*isMine=*/true, nullptr, nullptr);
    EXPECT_EQ(IsShown("SeasonRankingSlot/won"), !areLinesDecisive);
    EXPECT_TRUE(IsShown("SeasonRankingSlot/lines"));
  }
}

}  // namespace
}  // namespace Zemlo
