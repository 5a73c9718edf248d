/*
 * Plays the lottery event from its board of chests to the exchange of leftover keys, and checks
 * its key offers and stage rules apart from the screen. OpenBoard logs in, stores the active
 * event's id in Id and opens the board, so the board tests begin with it. OpenChest then sets the
 * content on the server and presses a slot. The amount in the model changes with the answer while
 * the amount on screen follows the animation, so tests compare Keys() with ShownKeys() and wait
 * with SoonIs.
 */
#include "engine/template/Templates.h"
#include "game/events/lottery/LotteryEventsPanelType.h"
#include "game/events/lottery/header/LotteryRewards.h"
#include "game/events/lottery/keys/LotteryEventKeysOffers.h"
#include "game/events/lottery/logic/LotteryEventLogic.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/events/lottery/panels/LotteryPanelConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/player/PlayerItems.h"
#include "game/model/shop/Offers.h"
#include "game/seasons/rankings/events/UniversalRankingsController.h"
#include "game/shell/boot/FerrowModelAdapter.h"
#include "game/shell/panels/HomePopup.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/core/counters/InventoryDataHandler.h"
#include "server/game/World.h"
#include "tests/game/flow/EconomyFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Gives the adapter the live player's items, so that the inventory code counts the same keys as
// the rest of the client. There is no chest result to offer.
class LotteryGameplay : public ZemloGameplayModel {
 public:
  std::shared_ptr<IChestResult> ChestResult() const override { return nullptr; }
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override { return Live().PlayerItems; }
};
class LotteryStatics : public ZemloStaticModel {
 public:
  IStaticChests* Chests() const override { return nullptr; }
  IStaticItems* Items() const override { return nullptr; }
};
class LotteryAdapter : public FerrowModelAdapter<LotteryGameplay, LotteryStatics> {};

class LotteryEventsTest : public ShellTest {
 protected:
  // The item id of the keys. Commands and chest contents in the tests repeat it as text, so both
  // have to change together.
  static constexpr std::uint64_t Key = 105;
  static constexpr int EnergyFlask = 302;

  LotteryEventsTest() { IsDeveloper = true; }
  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("ItemViews", &canvas);
    Templates::Create("IdentityServices", &canvas);
    // The object is created inactive and switched on last, when PartsContainer already has its
    // Adapter. Activating it earlier would start the components without one.
    SceneObject& features = SceneObject::Create("Features", nullptr, false);
    auto& adapter = features.AddComponent<LotteryAdapter>();
    features.AddComponent<InventoryDataHandler>();
    features.AddComponent<LotteryEventLogic>();
    features.AddComponent<UniversalRankingsController>();
    features.AddComponent<PartsContainer>().Adapter = &adapter;
    features.SetActive(true);
  }

  // Raises the level on the server and fetches it with a command that adds nothing. Id can be read
  // after that, and the assertion stops the helper if the player has no record of the event,
  // before the panel is opened.
  void OpenBoard() {
    LogIn();
    Server->WithWorld([id = MyPlayerId()](Server::World& world) { world.Players[id].Level = 15; });
    ServerCommand("addgems 0");
    Id = LotteryEventsDataProvider::ActiveEventId();
    ASSERT_NE(LotteryEventsDataProvider::PlayerEvent(Id), nullptr);
    Open(LotteryEventsPanelType::LotteryEvent);
    Settle();
    Frame();
  }
  // The command goes first, so that the server knows the content by the time the press asks for
  // it. Settle() waits for the answer but not for the chest's animation.
  void OpenChest(int chest, const std::string& content) {
    ServerCommand("treasure " + content);
    Press(Format("LotteryChestSlot[{0}]", chest));
    Settle();
  }
  // Lets time pass until the condition holds.
  bool SoonIs(const std::function<bool()>& condition) {
    // At most 100 steps of 0.1, so about 10 seconds of game time. The condition is tested before
    // each step and once more at the end, which also counts a change made by the last frame.
    for (int step = 0; step < 100 && !condition(); ++step) Frame(0.1);
    return condition();
  }
  static std::int64_t Keys() { return LotteryEventsDataProvider::KeysAmount(Key); }
  static std::string ShownKeys() { return TextAt("LotteryEvent/keysAmount"); }
  std::size_t CountGifts(GiftGroup group) { return Live().Gifts ? Live().Gifts->GetGifts(group).size() : 0; }

  std::uint32_t Id = 0;
};

TEST_F(LotteryEventsTest, KeysFromAChestAreCountedWhenTheyLand) {
  OpenBoard();
  EXPECT_EQ(ShownKeys(), "×5");
  OpenChest(0, "105");
  // Opening costs one key and this chest holds two: 5 - 1 + 2 = 6. The screen shows the cost
  // first, as 4, and goes to 6 when the new keys land.
  EXPECT_EQ(Keys(), 6);
  Pass(1);
  EXPECT_EQ(ShownKeys(), "×4") << "the chest is still opening";
  EXPECT_TRUE(SoonIs([] { return ShownKeys() == "×6"; }));

  Press("LotteryChestSlot[0]");
  Settle();
  EXPECT_EQ(CountRequests("player/openlottery"), 1) << "the chest is already open";
}

TEST_F(LotteryEventsTest, ARefusedOrInterruptedOpeningLeavesTheBoardUsable) {
  OpenBoard();
  Server->Faults.Refuse("player/openlottery", "closed");
  OpenChest(0, "302");
  Server->Faults.Clear();
  EXPECT_EQ(ShownKeys(), "×5");
  // The progress holds one flag for each chest, by its index. After a refusal the flag is still
  // unset and the key is not lost, so the same chest can be opened again.
  EXPECT_FALSE(LotteryEventsDataProvider::PlayerEvent(Id)->Progress.GetValueAt(0));
  OpenChest(0, "302");
  EXPECT_TRUE(LotteryEventsDataProvider::PlayerEvent(Id)->Progress.GetValueAt(0));
  EXPECT_TRUE(SoonIs([] { return ShownKeys() == "×4"; }));
}

TEST_F(LotteryEventsTest, TheTreasureLeadsToTheNextStageAndItsRewardsAreShownOnLeaving) {
  OpenBoard();
  const std::int64_t gems = Live().Player->Gems.Value();
  OpenChest(1, "");
  ASSERT_TRUE(SoonIs([] { return Stack() == "Main LotteryEvent LotteryEventStageRewards"; }));
  // The reward is already in the model while the popup is still showing it.
  EXPECT_EQ(Live().Player->Gems.Value(), gems + 10);
  EXPECT_FALSE(IsShown("LotteryChestSlot[5]")) << "the next stage appears after the popup";
  FinishAnimations();
  PressBack();
  // Slot 5 was not on the first stage's board, so its appearance shows that the next stage has
  // been built.
  EXPECT_TRUE(SoonIs([] { return IsShown("LotteryChestSlot[5]"); }));
  Pass(2);
  PressBack();
  EXPECT_TRUE(SoonIs([] { return Stack() == "Main RewardsPopup"; }));
}

TEST_F(LotteryEventsTest, WithoutKeysAChestLeadsToTheirShop) {
  OpenBoard();
  // Takes away the five keys the player starts with.
  ServerCommand("additem 105 -5");
  ASSERT_EQ(Keys(), 0);
  OpenChest(0, "302");
  FinishAnimations();
  EXPECT_EQ(Stack(), "Main LotteryEvent LotteryEventKeysOffers");
  // The client itself sees that there are no keys and sends no request.
  EXPECT_EQ(CountRequests("player/openlottery"), 0);
}

TEST_F(LotteryEventsTest, TheResultsAreSentOnceAndTheBoardCloses) {
  OpenBoard();
  OpenChest(0, "411");
  // Read after the chest was opened, so its content does not disturb the comparison further down.
  const std::int64_t energy = Live().Player->Energy.Value();
  ServerCommand("endtreasure 0");
  ASSERT_TRUE(FramesUntil([&] { return CountGifts(GiftGroup::Lottery) > 0; }));
  ASSERT_TRUE(SoonIs([] { return Stack() == "Main"; }));
  EXPECT_EQ(Keys(), 0);
  EXPECT_EQ(LotteryEventsDataProvider::ActiveEvent(), nullptr);
  const auto gift = Live().Gifts->GetGifts(GiftGroup::Lottery).front();
  // Five keys less the one spent on the chest leave four. They are gone from the inventory and
  // their number travels in the gift.
  EXPECT_EQ(GiftExtensions::LotteryEventKeysExchanged(*gift), 4);
  EXPECT_EQ(GiftExtensions::LotteryEventId(*gift), Id);

  Open(LotteryEventsPanelType::LotteryEventFinished, std::make_shared<LotteryGiftPanelConfig>(gift->Id));
  Server->Faults.Refuse("player/collectgift", "closed");
  Press("LotteryEventFinished/collect");
  Settle();
  EXPECT_EQ(Stack(), "Main LotteryEventFinished") << "the player can try again";
  Server->Faults.Clear();
  Press("LotteryEventFinished/collect");
  Settle();
  EXPECT_TRUE(SoonIs([] { return Stack() == "Main"; }));
  // Four keys at 10 energy each give 40, paid once although the first attempt was refused.
  EXPECT_EQ(Live().Player->Energy.Value(), energy + 40);
  // A command without effect brings fresh player data, so that the collected gift is gone from the
  // list before it is counted.
  ServerCommand("addgems 0");
  EXPECT_EQ(CountGifts(GiftGroup::Lottery), 0u);
  EXPECT_EQ(CountGifts(GiftGroup::LotteryEventGlobal), 0u) << "a place without a prize is no news";
}

TEST_F(LotteryEventsTest, ABoardWhoseEventEndsStaysUntilThePopupAboveItCloses) {
  UseBlankPanel(PanelType::RewardsPopup);
  OpenBoard();
  Open(PanelType::RewardsPopup);
  ServerCommand("endtreasure 0");
  ASSERT_TRUE(FramesUntil([] { return LotteryEventsDataProvider::ActiveEvent() == nullptr; }));
  // The board has time to close here, but must not do so from under the popup.
  Pass(2);
  EXPECT_EQ(Stack(), "Main LotteryEvent RewardsPopup");
  PressBack();
  EXPECT_TRUE(SoonIs([] { return Stack() == "Main"; }));
}

TEST_F(LotteryEventsTest, AnEventIsPresentedOnceToThosePlayingItsStages) {
  OpenBoard();
  PressBack();
  SceneObject& object = SceneObject::Create("opener");
  // The opener is looked up by its type name. The cast to a reference throws if the component
  // found is not a HomePopupOpener.
  auto& opener = dynamic_cast<HomePopupOpener&>(
      object.AddComponent(*Type::Find("LotteryEventInfoPanelOpener", Type::Of<Component>())));
  // Moves the player to a stage and reports whether the popup opened. The answer is read right
  // after the call, so it counts just when the opener calls back at once.
  const auto isPresented = [&](std::uint16_t stage) {
    LotteryEventsDataProvider::PlayerEvent(Id)->CurrentStage.Update(stage);
    bool isOpened = false;
    opener.OpenPopup([&](bool isShown) { isOpened = isShown; }, {});
    return isOpened;
  };
  const auto event = LotteryEventsDataProvider::StaticEvent(Id);
  event->IsUnlimited = true;
  // Stages count from 1, so this number is also the last stage, and one more is the first
  // repetition.
  const auto stages = static_cast<std::uint16_t>(event->StagesCount());
  EXPECT_FALSE(isPresented(stages + 1)) << "the last stage repeats";
  // Another event's id in the list does not hold this one back. Showing the popup then replaces
  // the list, so the old id drops out.
  GameServices::LocalData()->SeenLotteryEventInfoPopups->Set({Id + 100});
  EXPECT_TRUE(isPresented(stages));
  EXPECT_EQ(GameServices::LocalData()->SeenLotteryEventInfoPopups->Get(), std::vector<std::uint32_t>{Id});
  EXPECT_FALSE(isPresented(stages));
  // The same id was turned down one line earlier. Changing the stored run is enough to have it
  // presented again.
  GameServices::LocalData()->AnnouncedLotteryRun->Set(1);
  EXPECT_TRUE(isPresented(stages)) << "a later run is announced again";
}

class LotteryEventKeysOffersTest : public EconomyTest {};

TEST_F(LotteryEventKeysOffersTest, ListsTheRunningOffersOfKeys) {
  LotteryEventKeysOffers offers(Provider, Local, Core->EventsHub);
  EXPECT_TRUE(offers.Get().empty());
  // At time 1000 the first offer still runs, the second is of another type, the third ended at 900
  // and the fourth has a type that merely begins alike.
  Play(R"({"ts":1000,"offers":{"1":{"typ":"LotteryKey","exp":1010,"lim":1,"cnt":1}, "2":{"typ":"Gem"},
                               "3":{"typ":"LotteryKey","exp":900}, "4":{"typ":"LotteryKeys"}}})");
  Frame();
  ASSERT_EQ(offers.Get().size(), 1u);
  EXPECT_EQ(offers.Get().front()->Id(), 1) << "sold out, but still shown";
  // An offer that is sold out stays in the list but does not count as news.
  EXPECT_FALSE(offers.IsSomethingNew());
}

std::shared_ptr<StaticLotteryEvent> EventFrom(std::string_view json) {
  return Json::Deserialize<StaticLotteryEvent>(json);
}

// Stage 0 comes before the first one and has no chests. With two stages, stage 3 is past the end
// and completes a limited event, while an unlimited one answers stage 7 with the 3 chests of its
// last stage. An event without stages is complete at stage 1.
TEST(LotteryStages, AnUnlimitedEventRepeatsItsLastStage) {
  struct Case {
    const char* Event;
    int Stage;
    int Chests;  // 0: no stage
    bool IsCompleted;
  };
  for (const auto& [json, stage, chests, isCompleted] : {
           Case{R"({"s":[{"c":2},{"c":3}]})", 0, 0, false},
           Case{R"({"s":[{"c":2},{"c":3}]})", 2, 3, false},
           Case{R"({"s":[{"c":2},{"c":3}]})", 3, 0, true},
           Case{R"({"s":[{"c":2},{"c":3}],"is_un":"1"})", 7, 3, false},
           Case{R"({})", 1, 0, true},
       }) {
    const auto event = EventFrom(json);
    const auto shown = event->GetStage(stage);
    EXPECT_EQ(shown ? shown->ChestsAmount : 0, chests) << json << " " << stage;
    PlayerLotteryEvent player;
    player.CurrentStage.Update(static_cast<std::uint16_t>(stage));
    EXPECT_EQ(player.IsCompleted(event.get()), isCompleted) << json << " " << stage;
  }
}

}  // namespace
}  // namespace Zemlo
