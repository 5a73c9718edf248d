/*
 * Runs the hit-three event against a test server and checks what the client shows for it. The
 * scene parts are built first, then a test logs in at a chosen level, changes the event with
 * server commands such as "hunt" and "endhunt", and reads the panels, the gifts and the data
 * provider. LogInAtLevel has to come before OpenEvent, which hands the event running at that
 * moment to the panel. Where a state between request and answer matters, Server->Faults delays or
 * refuses the answer.
 */
#include <chrono>

#include "engine/template/Templates.h"
#include "game/events/hitthree/HitThreePanelType.h"
#include "game/events/hitthree/logic/HitThreeLogic.h"
#include "game/events/hitthree/model/HitThreeDataProvider.h"
#include "game/events/hitthree/model/HitThreeTimes.h"
#include "game/events/hitthree/panels/HitThreeConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/battle/BattleEvents.h"
#include "server/game/World.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class HitThreeTest : public ShellTest {
 protected:
  HitThreeTest() {
    IsDeveloper = true;
    TolerateError("cannot find service: Parts.PartsContainer");  // this scene has no rankings
  }
  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("ItemViews", &canvas);
    Templates::Create("IdentityServices", &canvas);
    Canvas = &canvas;
  }

  // The level is written straight into the server's world, which the client does not notice by
  // itself. Adding 0 gems changes nothing but brings an answer with the new player data. A failing
  // ASSERT here leaves this helper, not the test that called it.
  void LogInAtLevel(int level) {
    LogIn();
    Server->WithWorld([id = MyPlayerId(), level](Server::World& world) { world.Players[id].Level = level; });
    ServerCommand("addgems 0");
    ASSERT_EQ(Live().Player->Level.Value(), level);
  }
  void OpenEvent(HitThreeEventPanelConfig::TabType tab = HitThreeEventPanelConfig::TabType::Rewards) {
    Open(HitThreePanelType::HitThreeEventPanel,
         std::make_shared<HitThreeEventPanelConfig>(HitThreeDataProvider::RunningEvent(), tab));
    Settle();
    Frame();
  }
  // Live().Gifts can be null, which counts as no gifts.
  std::size_t CountGifts(GiftGroup group) { return Live().Gifts ? Live().Gifts->GetGifts(group).size() : 0; }
  // The event type is named by the caller and built from the arguments. The frame afterwards lets
  // listeners show their reaction before the test reads the screen.
  template <class TEvent, class... TArgs>
  void Raise(TArgs... arguments) {
    Services::Core()->EventsHub->Rise(std::make_shared<TEvent>(arguments...));
    Frame();
  }

  Ref<SceneObject> Canvas;
};

TEST_F(HitThreeTest, AMilestoneIsCollectedOnceAndComesBackAfterARefusal) {
  LogInAtLevel(5);
  ServerCommand("hunt 1");  // 10 to 25 points, which reach the first milestone only
  OpenEvent();
  const std::int64_t energy = Live().Player->Energy.Value();
  Server->Faults.Refuse("player/collectgift", "closed");
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the answer arrives after the next line
  Press("HitThreeRewardSlot[0]/collect");
  // The button goes away on the press itself, while the answer is still delayed, so a second press
  // cannot ask again. The refusal then has to bring it back.
  EXPECT_FALSE(IsShown("HitThreeRewardSlot[0]/collect"));
  Settle();
  Frame();
  EXPECT_TRUE(IsShown("HitThreeRewardSlot[0]/collect")) << "the reward was not given";
  Server->Faults.Clear();
  Press("HitThreeRewardSlot[0]/collect");
  Settle();
  Frame();
  EXPECT_FALSE(IsShown("HitThreeRewardSlot[0]/collect"));
  // The second milestone needs 30 points, more than the 25 that one hunt can give.
  EXPECT_FALSE(IsShown("HitThreeRewardSlot[1]/collect"));
  // The energy grows by 10 once, although two requests were made: the refused one counts as a
  // request but pays nothing.
  EXPECT_EQ(Live().Player->Energy.Value(), energy + 10);
  EXPECT_EQ(CountRequests("player/collectgift"), 2);
}

TEST_F(HitThreeTest, ARankingThatIsNotThereYetDoesNotLookEmpty) {
  LogInAtLevel(5);
  // The delay is set after the login, so it holds back the ranking. The panel is opened without
  // OpenEvent, whose Settle() would let the answer in before the loading state is checked.
  Server->Faults.DelayFrames(std::chrono::seconds(1));
  Open(HitThreePanelType::HitThreeEventPanel,
       std::make_shared<HitThreeEventPanelConfig>(HitThreeDataProvider::RunningEvent(),
                                                  HitThreeEventPanelConfig::TabType::Ranking));
  Frame();
  EXPECT_TRUE(IsShown("ranking/loading"));
  EXPECT_FALSE(IsShown("ranking/empty"));
  Settle();
  Frame();
  EXPECT_FALSE(IsShown("ranking/loading"));
  EXPECT_TRUE(IsShown("HitThreeRankingRow[0]/name"));
}

TEST_F(HitThreeTest, TheResultsOfAnEventAreSentOnce) {
  LogInAtLevel(5);
  ServerCommand("hunt 500");  // enough for a prize
  // Id, ranking kind and points are read while the event runs, because RunningEvent() is null once
  // it has ended.
  const std::uint64_t id = HitThreeDataProvider::RunningEvent()->Id.Value();
  const bool hasWorld = HitThreeDataProvider::StaticEvent(id)->HasGlobalRanking();
  const std::uint64_t points = HitThreeDataProvider::Points(id);
  OpenEvent(HitThreeEventPanelConfig::TabType::Ranking);
  EXPECT_TRUE(IsShown("HitThreeRankingRow[0]/name"));
  EXPECT_EQ(CountGifts(GiftGroup::HitThreeEventRanking), 0u);

  ServerCommand("endhunt 0");
  ASSERT_TRUE(FramesUntil([&] { return CountGifts(GiftGroup::HitThreeEventRanking) > 0; }));
  ASSERT_TRUE(FramesUntil([&] { return Stack() == "Main"; })) << "the screen closes with its event";
  // A hunt after the end must neither add points nor send a second gift. The global gift is
  // expected just for an event that has a global ranking.
  ServerCommand("hunt 5");
  EXPECT_EQ(HitThreeDataProvider::RunningEvent(), nullptr);
  EXPECT_EQ(HitThreeDataProvider::Points(id), points) << "the event is over";
  EXPECT_EQ(CountGifts(GiftGroup::HitThreeEventRanking), 1u);
  EXPECT_EQ(CountGifts(GiftGroup::HitThreeEventGlobal), hasWorld ? 1u : 0u);
}

TEST_F(HitThreeTest, AnEventThatEndsClosesItsScreenButNotAPopupAboveIt) {
  UseBlankPanel(PanelType::RewardsPopup);
  LogInAtLevel(5);
  OpenEvent();
  Open(PanelType::RewardsPopup);
  ServerCommand("endhunt 0");
  ASSERT_TRUE(FramesUntil([] { return HitThreeDataProvider::RunningEvent() == nullptr; }));
  // Gives the event's panel time to close wrongly. It has to stay in the stack under the popup,
  // and one press of back then removes both.
  Pass(2);
  EXPECT_EQ(Stack(), "Main HitThreeEventPanel RewardsPopup");
  PressBack();
  EXPECT_TRUE(FramesUntil([] { return Stack() == "Main"; }));
}

TEST_F(HitThreeTest, TheBarWaitsForTheDice) {
  LogInAtLevel(5);
  SceneObject& bar = Templates::Create("HitThreeProgressBar", Canvas.Get());
  Frame();
  EXPECT_EQ(TextAt("HitThreeProgressBar/count"), "0 / 10");
  // The roll starts before the points arrive, so the bar has to hold back a change that the model
  // already has.
  Raise<DiceRollEventData>(DiceRollEventData::ActionType::Start);
  ServerCommand("hunt 1");
  Pass(2);
  EXPECT_EQ(TextAt("HitThreeProgressBar/count"), "0 / 10") << "the dice are still rolling";
  Raise<RollResultEventData>();
  const std::uint64_t points = HitThreeDataProvider::Points(HitThreeDataProvider::RunningEvent()->Id.Value());
  // One hunt gives at least 10 points, so the bar passes its first goal and counts towards the
  // next: 12 points would read "12 / 30".
  EXPECT_TRUE(FramesUntil([&] { return TextAt("HitThreeProgressBar/count") == Format("{0} / 30", points); }));
  bar.Destroy();
}

TEST_F(HitThreeTest, NewcomersTakeNoPart) {
  LogInAtLevel(4);
  ServerCommand("hunt 1");
  EXPECT_TRUE(HitThreeLogic::IsLocked());
  EXPECT_EQ(HitThreeDataProvider::Event(HitThreeDataProvider::RunningEvent()->Id.Value()), nullptr);
  // Changes the client's model alone, without the server. The lock has to follow the live level: 4
  // is locked, 5 is not.
  Live().Player->Level.Update(5);
  EXPECT_FALSE(HitThreeLogic::IsLocked());
}

TEST_F(HitThreeTest, AMilestoneBelongsToItsEvent) {
  LogInAtLevel(5);
  Push(R"({"season":{"hit_three_events":[{"id":7,"s":100,"e":200},{"id":8,"s":200,"e":300}]},
           "gifts":{"901":{"layout":"HitThreeEventMilestone","ht_id":7,"th":10,"ts":150}}})");
  // The two events touch at 200. A start belongs to its event and an end does not, so 99 finds
  // nothing, 100 finds event 7 and 200 finds event 8 alone.
  const auto schedule = HitThreeDataProvider::SeasonHitThreeEvents();
  EXPECT_TRUE(schedule->GetCurrentEvents(99).empty());
  EXPECT_EQ(schedule->GetCurrentEvents(100).front()->Id.Value(), 7u);
  ASSERT_EQ(schedule->GetCurrentEvents(200).size(), 1u);
  EXPECT_EQ(schedule->GetCurrentEvents(200).front()->Id.Value(), 8u);

  // A gift is matched by event id and threshold together; either one being different gives null.
  EXPECT_NE(HitThreeLogic::GetMilestoneGift(7, 10), nullptr);
  EXPECT_EQ(HitThreeLogic::GetMilestoneGift(7, 30), nullptr);
  EXPECT_EQ(HitThreeLogic::GetMilestoneGift(8, 10), nullptr) << "another event with the same milestones";
  HitThreeEventTimedGiftsTimestampsProvider times;
  // The time comes from the end of event 7, which is 200, and not from the gift's own "ts" of 150.
  // A gift without an event gives 0.
  EXPECT_EQ(times.GetTimedGiftTimestamp(*HitThreeLogic::GetMilestoneGift(7, 10)), 200);
  EXPECT_EQ(times.GetTimedGiftTimestamp(Gift()), 0);
}

}  // namespace
}  // namespace Zemlo
