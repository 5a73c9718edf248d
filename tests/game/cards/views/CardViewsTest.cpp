/*
 * Checks how cards and sets are shown: a single card's look, leafing through set panels, marks on
 * past event sets, the popup for a finished set, and the lists offered for trading. The fixture
 * opens the first sets through experience and fills the collection with server commands. Most
 * state comes from the server, either by command or as a pushed message, and the tests then read
 * the shown objects or the data providers.
 */
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/views/card/CollectibleBehaviour.h"
#include "game/cards/views/pickers/CollectiblesDataProviders.h"
#include "game/cards/views/pickers/CollectiblesFilters.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/CollectiblesSetViewPanelConfig.h"
#include "tests/game/cards/CardIds.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

constexpr std::uint64_t Road = 1, Kitchen = 2, Beasts = 3;  // sets
constexpr std::uint64_t Spoon = 3021, Apron = 3026;         // cards of the second one

class CardViewsTest : public ShellTest {
 protected:
  // The gifts panel is needed merely as a place on the stack, so a blank one stands in for it.
  CardViewsTest() { UseBlankPanel(PanelType::Gifts, {"_isFullScreen"}); }

  void OnSceneCreated(SceneObject& canvas) override {
    Canvas = &canvas;
    Templates::Create("CardServices", &canvas);
    Templates::Create("ItemViews", &canvas);
  }
  void LogIn() {
    ShellTest::LogIn();
    ServerCommand("addxp 2000");  // opens the first three sets
  }
  void Give(std::uint64_t card, int copies = 1) {
    ServerCommand("additem " + std::to_string(card) + " " + std::to_string(copies));
  }

  Ref<SceneObject> Canvas;
};

TEST_F(CardViewsTest, ShowsWhatThePlayerHasOfACard) {
  LogIn();
  auto& card = *Templates::Create("Card", Canvas.Get()).GetComponent<CollectibleBehaviour>();
  // Sets up the same card object again on each call, so leftovers of the previous look would be
  // noticed.
  const auto show = [&](std::int64_t amount, std::shared_ptr<ICollectibleLock> lock = nullptr) {
    CollectibleBehaviour::CollectibleConfig config(MilkCart, amount, lock);
    card.Setup(config);
    Frame();
  };
  show(0);
  EXPECT_TRUE(IsShown("Card/missing"));
  EXPECT_FALSE(IsShown("Card/edge"));
  show(1);
  EXPECT_TRUE(IsShown("Card/edge"));
  EXPECT_FALSE(IsShown("Card/duplicates"));
  show(5);
  // The badge counts copies beyond the first: 5 - 1 = 4. A single copy has no badge at all.
  EXPECT_EQ(TextAt("Card/duplicates"), "+4");
  show(5, std::make_shared<LevelCollectibleLock>(12));
  EXPECT_EQ(TextAt("Card/reason"), "Level 12");

  ItemConfig key(101, 1);
  // Setting up from an item config must lead to the same card as setting up with the card's id.
  card.Setup(key);
  EXPECT_EQ(card.CardId(), MilkCart);
}

TEST_F(CardViewsTest, LeafsThroughTheSets) {
  LogIn();
  Give(Signpost);
  Give(Spoon);
  const auto isNew = [&](std::uint64_t card) { return Play().PlayerInventory->IsItNewItem(card); };
  // The last argument marks a preview. It is true for another player's album, and viewing that
  // must not clear the player's own "new" marks.
  const auto open = [&](std::int64_t player) {
    Open(CollectiblesPanelType::CollectiblesSetViewPanel,
         std::make_shared<CollectiblesSetViewPanelConfig>(Road, std::vector{Road, Kitchen, Beasts}, player,
                                                          player != MyId()));
  };
  open(MyId() + 1);
  PressBack();
  EXPECT_TRUE(isNew(Signpost));  // it was another player's album

  open(MyId());
  EXPECT_TRUE(IsShown("next"));
  EXPECT_FALSE(IsShown("previous"));
  Press("next");
  // Signpost belongs to the first set. Its mark is gone by the time the player leaves that page,
  // and the same holds for Spoon on the second page.
  EXPECT_FALSE(isNew(Signpost));
  Pass(1);
  EXPECT_TRUE(IsShown("next") && IsShown("previous"));
  Press("next");
  EXPECT_FALSE(isNew(Spoon));
  Pass(1);
  // Beasts is the last of the three sets, so there is nothing further to leaf to.
  EXPECT_FALSE(IsShown("next"));
}

TEST_F(CardViewsTest, MarksTheSetsOfPastEvents) {
  constexpr std::uint64_t Deep = 6, Masks = 7;
  LogIn();
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // One event that began 9 seconds ago and runs for another 999. Doubled braces are literal ones
  // for Format.
  Push(Format(R"({{"season":{{"card_events":[{{"id":1,"s":{0},"e":{1}}}]}}}})", now - 9, now + 999));
  for (const auto& [set, isOver] : {std::pair{Deep, false}, {Masks, true}}) {
    Open(CollectiblesPanelType::EventCollectibleSetViewPanel,
         std::make_shared<CollectiblesSetViewPanelConfig>(set, std::vector{set}, MyId(), /*isPreview=*/false));
    EXPECT_EQ(IsShown("EventCollectibleSetViewPanel/over"), isOver) << set;
    PressBack();
    // Both turns open the same panel, so the closing one has to be gone before the next is looked
    // up by its path.
    FinishAnimations();
  }
}

TEST_F(CardViewsTest, CelebratesAFinishedSetOnce) {
  LogIn();
  Open(PanelType::Gifts);
  // Two gifts come from deck 1 and one from deck 2. The same message is pushed several times, so
  // repeats must not start the celebration again.
  const char* gifts = R"({"gifts":{"901":{"layout":"CardDeck","deck":1,"ts":1800000000},
                                   "902":{"layout":"CardDeck","deck":1,"ts":1800000001},
                                   "903":{"layout":"CardDeck","deck":2,"ts":1800000002}}})";
  Push(gifts);
  Pass(1);
  EXPECT_EQ(Stack(), "Main Gifts");  // the cards have been given away again
  // Relies on the first set's cards having consecutive ids from Signpost to House.
  for (std::uint64_t card = Signpost; card <= House; ++card) Give(card);
  Push(gifts);
  WaitForPanel(CollectiblesPanelType::CollectiblesSetFinishedPopup);
  // Repeated once while the popup is open and once after it has closed; neither may bring up a
  // second popup.
  Push(gifts);
  PressBack();
  Push(gifts);
  Pass(1);
  EXPECT_EQ(Stack(), "Main Gifts");
}

TEST_F(CardViewsTest, ListsWhatCanBeTraded) {
  LogIn();
  Give(MilkCart, 3);
  Give(TollBridge, 2);  // two stars
  Give(Apron, 2);       // two stars, of a later set
  Give(Spoon, 2);
  Give(House, 5);  // can only be traded during an event
  Give(Signpost);
  const auto cards = [](CollectibleDuplicatesDataProvider&& provider) {
    std::vector<std::uint64_t> ids;
    for (const auto& card : provider.GetData()) ids.push_back(card->GetId());
    return ids;
  };
  using Ids = std::vector<std::uint64_t>;
  // Fewer stars come first and House comes last. Signpost is missing because there is just one
  // copy.
  EXPECT_EQ(cards(CampaignDuplicatesDataProvider()), (Ids{MilkCart, Spoon, TollBridge, Apron, House}));
  // Here the later set leads, and the stars count within a set. House drops out as no event is
  // running.
  EXPECT_EQ(cards(SendableDuplicatesDataProvider()), (Ids{Spoon, Apron, MilkCart, TollBridge}));
  EXPECT_EQ(cards(DuplicatesFromPreviousEventsDataProvider()), Ids{});

  auto& filter = Canvas->AddComponent<OwnedCollectiblesFilter>();
  // The provider keeps using this filter, so later changes to the filter show up in its next data.
  RequestableCollectiblesDataProvider requestable(filter.AsFilter());
  const auto missing = [&](std::uint64_t set) {
    requestable.GetData();
    const auto group = std::dynamic_pointer_cast<GroupedCollectibleData>(requestable.GetData(set));
    // A set without a group counts as having no cards, which is what the event filter yields
    // below.
    return group ? group->CollectibleIds().size() : 0;
  };
  // The first set has nine cards, and four are owned: Signpost, MilkCart, TollBridge and House.
  // That leaves five.
  EXPECT_EQ(missing(Road), 5u);
  filter.SetExchangeOption(ExchangeOption::ExchangeEventOnly);
  EXPECT_EQ(missing(Road), 0u);
  filter.ToggleFilter(false);
  // With the filter for owned cards off, House is listed although the player has it. It is the one
  // event card of this set.
  EXPECT_EQ(missing(Road), 1u);
}

}  // namespace
}  // namespace Zemlo
