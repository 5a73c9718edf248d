/*
 * Tests packs that open by themselves when their key arrives, and the panels that trade spare
 * cards for such packs. A test logs in with chosen cards, changes what the player holds or how the
 * server answers, and lets time pass. It then compares the counted requests with the items held
 * and the texts on screen. An opening has to be closed before the next pack can start, which is
 * why WatchOpening and CloseOpening alternate.
 */
#include <chrono>

#include "engine/app/Application.h"
#include "engine/controls/Button.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "framework/core/FindService.h"
#include "framework/core/InputBlock.h"
#include "game/cards/chests/AutoOpenChestsService.h"
#include "game/cards/chests/SelectDuplicatesForExchangePanelConfig.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shop/chests/ChestsPanelType.h"
#include "server/game/World.h"
#include "tests/game/cards/CardIds.h"
#include "tests/game/shop/ChestsFixture.h"

namespace Zemlo {
namespace {

// The small pack's key starts an opening by itself, while the silver key waits for the player.
// Several tests rely on this difference.
constexpr std::uint64_t SilverKey = 102, SmallPackKey = 107;
constexpr std::uint64_t Anchor = 3061;
constexpr std::int64_t WoodenChest = 1, SmallPack = 11;

class CardChestsTest : public ChestsTest {
 protected:
  // Adds the folder and forgets the templates before the base class builds its scene, so that the
  // scene is made with this folder's templates.
  void OnSceneCreated(SceneObject& canvas) override {
    Application::AddContentFolder("tests/game/cards/content");
    Templates::Forget();
    ChestsTest::OnSceneCreated(canvas);
  }
  std::string_view FeaturesTemplate() const override { return "CardFeatures"; }

  void OpenPacks() {
    Open(CollectiblesPanelType::CollectiblePointsExchangePanel);
    // A failed ASSERT leaves only this helper, and the calling test goes on.
    ASSERT_TRUE(IsShown("offer[1]"));
  }
  // Waits for the automatic choice.
  void OpenDuplicates(std::int64_t pack = SmallPack) {
    // The wait ends when the clear button appears, which needs a card to choose. The test without
    // spare cards therefore opens the panel directly.
    Open(CollectiblesPanelType::SelectDuplicatesForExchangePanel,
         std::make_shared<SelectDuplicatesForExchangePanelConfig>(pack));
    ASSERT_TRUE(FramesUntil([] { return IsShown("clear"); }));
  }
  static bool CanTrade() { return OnScreen::Find("act").at(0)->GetComponent<Button>()->IsInteractable(); }
  // Gives the chosen and the spare copies, such as "3/3" for a card held four times: one copy is
  // always kept.
  static std::string Chosen(std::string_view section, int card = 0) {
    return TextAt(Format("{0}/DuplicateCard[{1}]/amount", section, card));
  }
};

TEST_F(CardChestsTest, OpensThePacksThatArriveOneByOne) {
  LogInWith({});
  const Ref<AutoOpenChestsService> service = FindService<AutoOpenChestsService>();
  Receive(SilverKey, 1);
  Pass(1);
  EXPECT_EQ(CountRequests("player/openchest"), 0) << "this chest waits for the player";

  Receive(SmallPackKey, 3);
  // The key is spent as soon as its opening shows: 2, 1 and then 0 are left. The next request
  // waits for CloseOpening.
  for (int opened = 1; opened <= 3; ++opened) {
    WatchOpening();
    EXPECT_EQ(CountRequests("player/openchest"), opened);
    EXPECT_EQ(Held(SmallPackKey), 3 - opened);
    CloseOpening();
  }
  // Leaves time for a fourth request, which must not come.
  Pass(2);
  EXPECT_FALSE(service->IsOpening());
  EXPECT_EQ(CountRequests("player/openchest"), 3);
}

TEST_F(CardChestsTest, APackThatArrivesDuringAnOpeningWaitsForItsEnd) {
  LogInWith({});
  Preview(WoodenChest);
  Press("ChestPreviewPanel/open10");
  WaitForPanel(ChestsPanelType::ChestOpeningPanel);
  Receive(SmallPackKey, 1);
  WatchOpening();
  // This one request is the player's own. The pack that arrived meanwhile adds the second after
  // the first opening is closed.
  EXPECT_EQ(CountRequests("player/openchest"), 1);
  CloseOpening();
  WatchOpening();
  EXPECT_EQ(CountRequests("player/openchest"), 2);
  EXPECT_EQ(Held(SmallPackKey), 0);
}

TEST_F(CardChestsTest, DoesNotRepeatARefusedOpeningAtOnce) {
  LogInWith({});
  Server->Faults.Refuse("player/openchest", "Not now");
  Receive(SmallPackKey, 1);
  Pass(20);
  EXPECT_EQ(CountRequests("player/openchest"), 1);
  Server->Faults.Clear();
  // The silver key opens nothing. Its arrival is the change that lets the refused pack be tried
  // again.
  Receive(SilverKey, 1);
  WatchOpening();
  EXPECT_EQ(Held(SmallPackKey), 0);
}

TEST_F(CardChestsTest, ShowsTheStarsThatAPackAdds) {
  LogInWith({{Signpost, 3}});
  // Changes the server's world directly, so the client learns of the key only from the update that
  // follows.
  Server->WithWorld([&](Server::World& world) { world.Players[MyId()].Items[SmallPackKey] = 1; });
  Phone->Game.UpdatePlayerData();
  WatchOpening();
  Pass(4);
  EXPECT_EQ(TextAt("ChestOpeningPanel/gain/before"), "2");
  const Player& me = *Live().Player;
  // The cards in the pack are not fixed, so the expected gain comes from the player's new total.
  // Three Signposts give 2 points before; a total of 5, for example, must show "+3".
  EXPECT_EQ(TextAt("ChestOpeningPanel/gain/added"),
            Format("+{0}", PlayerExtensions::CollectibleDuplicatesPoints(me) - 2));
}

TEST_F(CardChestsTest, AsksForTheLevelAndForThePriceOfTheCooldown) {
  LogInWith({{Signpost, 30}}, /*gems=*/19, /*level=*/2);
  OpenPacks();
  EXPECT_TRUE(IsShown("offer[0]/level"));
  EXPECT_FALSE(IsShown("offer[0]/trade"));

  Push(R"({"player":{"lvl":9}})");
  const std::int64_t end = GameServices::GetCurrentTimestamp() + 90;
  // Doubled braces come out as single ones, and {0} becomes the end of the cooldown.
  Push(Format(R"({{"player_exchange_duplicates":{{"11":{{"id":11,"next":{0}}}}}}})", end));
  Frame();
  ASSERT_TRUE(IsShown("offer[0]/skip"));
  Press("offer[0]/skip");
  // 19 gems are refused without a request and 20 are accepted, which pins the price at exactly 20.
  EXPECT_EQ(Alert(), Translated("I_NOT_ENOUGH_GEMS"));
  EXPECT_EQ(CountRequests("cards/resetexchangetimer"), 0);
  Push(R"({"player":{"gems":20}})");
  // Holds the answer back, so the input block can be seen while the request is under way.
  Server->Faults.DelayFrames(std::chrono::seconds(2));
  Press("offer[0]/skip");
  EXPECT_EQ(CountRequests("cards/resetexchangetimer"), 1);
  EXPECT_TRUE(InputBlock::IsAnyActive()) << "a second tap would send a second request";
  Server->Faults.DelayFrames(std::chrono::seconds(0));
  Settle();
  EXPECT_FALSE(InputBlock::IsAnyActive());
  // Goes one second past the cooldown of 90 seconds.
  Pass(91);
  EXPECT_TRUE(IsShown("offer[0]/trade"));
}

TEST_F(CardChestsTest, ChoosesDuplicatesAndLetsThePlayerChangeThem) {
  LogInWith({{Anchor, 4}, {Signpost, 5}, {MilkCart, 3}, {TollBridge, 3}});
  OpenDuplicates();
  EXPECT_EQ(TextAt("points"), "10 / 10");
  // The texts are 3/3, 4/4, 1/2 and 1/2. Anchor and Signpost cards count one point each, and the
  // other two cards one and two, so 3 + 4 + 1 + 2 = 10.
  EXPECT_EQ(Chosen("past") + Chosen("campaign") + Chosen("campaign", 1) + Chosen("campaign", 2), "3/34/41/21/2");

  Press("campaign/DuplicateCard[1]/add");  // the price is reached
  EXPECT_EQ(TextAt("points"), "10 / 10");
  Press("campaign/DuplicateCard[0]/remove");
  EXPECT_TRUE(IsShown("choose"));
  // Taking a Signpost away leaves 9 points, and a two-point card then makes 11. Going over the
  // price is allowed but marked.
  Press("campaign/DuplicateCard[2]/add");
  EXPECT_EQ(TextAt("points"), "11 / 10");
  EXPECT_TRUE(IsShown("tooMuch"));

  Press("campaign/toggle");
  EXPECT_EQ(TextAt("points"), "3 / 10");
  EXPECT_FALSE(CanTrade());
  // The second toggle brings back the player's earlier choice. Taking all copies would give 3 + 4
  // + 2 + 4 = 13 points.
  Press("campaign/toggle");
  EXPECT_EQ(TextAt("points"), "11 / 10");
  Press("choose");
  ASSERT_TRUE(FramesUntil([] { return IsShown("clear"); }));
  EXPECT_EQ(TextAt("points"), "10 / 10");
  Press("clear");
  EXPECT_EQ(TextAt("points"), "0 / 10");
}

TEST_F(CardChestsTest, TradesTheChosenCopiesForAPackThatOpens) {
  LogInWith({{Signpost, 11}, {MilkCart, 2}});
  OpenDuplicates();
  Press("act");
  WatchOpening();
  EXPECT_EQ(CountRequests("cards/exchangeduplicates"), 1);
  // Ten spare Signposts pay the whole price, so one stays and the MilkCarts are untouched. The
  // checks say "at least" because the opened pack may add copies.
  EXPECT_GE(Held(Signpost), 1);
  EXPECT_GE(Held(MilkCart), 2);
  EXPECT_EQ(Held(SmallPackKey), 0);
}

TEST_F(CardChestsTest, SaysThatThereIsNothingToTrade) {
  LogInWith({{Signpost, 1}});
  Open(CollectiblesPanelType::SelectDuplicatesForExchangePanel,
       std::make_shared<SelectDuplicatesForExchangePanelConfig>(SmallPack));
  EXPECT_TRUE(IsShown("nothingSpare"));
  EXPECT_FALSE(CanTrade());
}

}  // namespace
}  // namespace Zemlo
