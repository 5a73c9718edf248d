/*
 * Runs controllers and counter handlers in a small scene against the live game model and checks
 * when counters show a change. In the counter cases, Play delivers a server message, _energy and
 * _items hold the resulting difference, and frames let it through to the counter. A delay event
 * raised with the current update number keeps the difference back until an execute event with the
 * same number arrives.
 */
#include "parts/core/controller/GameBridges.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/InventoryDataHandler.h"
#include "parts/core/counters/InventoryUpdates.h"
#include "parts/core/counters/PlayerDataHandler.h"
#include "parts/core/counters/PlayerDataUpdates.h"
#include "tests/game/flow/EconomyFixture.h"
#include "tests/game/model/FeaturesFixture.h"

namespace Zemlo {
namespace {

struct WheelController : PartController<GameModel, NoStaticModel> {
  using PartController::GameplayModel;
  using PartController::GetCurrentTimestamp;
  using PartController::Log;
};
struct ChestController : PartController<IBattleLogic, NoStaticModel> {
  using PartController::GameplayModel;
};

// Two features in a PartsContainer. Energy counter updates are recorded as "-1 -2@ ", where @ marks an animated one.
class FeaturesTest : public EconomyTest, public Tracked {
 protected:
  FeaturesTest() {
    // The tree stays inactive until the Adapter and the controllers are in place, because the
    // container looks for its controllers on activation and reports an error if it finds none.
    Host = &SceneObject::Create("Features", nullptr, false);
    Container = &Host->AddComponent<PartsContainer>();
    Container->Adapter = &Features;
    Host->AddComponent<PlayerDataHandler>();
    SceneObject& below = SceneObject::Create("Below", Host);
    below.AddComponent<WheelController>();
    below.AddComponent<ChestController>();
    below.AddComponent<InventoryDataHandler>();
    Host->SetActive(true);
    _energy.OnStateUpdatedEvent().Subscribe(this, &FeaturesTest::Show);
  }
  // Gift::GetAllRewards is static and outlives the fixture, so a value set during one test would
  // otherwise carry over into the next.
  ~FeaturesTest() override { Gift::GetAllRewards = {}; }

  std::string Shown() { return std::exchange(_shown, {}); }
  template <class T, class... TArgs>
  void Rise(TArgs&&... args) {
    Core->EventsHub->Rise(std::make_shared<T>(std::forward<TArgs>(args)...));
  }

  Adapter Features{*Live, *Data};
  SceneObject* Host;
  PartsContainer* Container;
  PlayerEnergyUpdatesProcessor _energy{Core->Logger};
  PlayerInventoryUpdatesProcessor _items{Core->Logger};

 private:
  void Show(StateUpdate<NumericalDiff>& update) {
    _shown += Format("{0}{1} ", update.Diff.Value, update.AnimationStart ? "@" : "");
  }
  std::string _shown;
};

TEST_F(FeaturesTest, ControllersAccessTheGameThroughTheContainer) {
  Play(R"({"ts":1000})");
  auto* wheel = PartsContainer::Get<WheelController>();
  ASSERT_NE(wheel, nullptr);
  EXPECT_EQ(&wheel->GameplayModel()->Live, Live.get());
  EXPECT_EQ(PartsContainer::Get<ChestController>()->GameplayModel(), nullptr)
      << "the game does not fulfil that contract";
  EXPECT_EQ(wheel->GetCurrentTimestamp(), 1000);
  EXPECT_EQ(PartsContainer::GetCurrentTimestamp(), 1000);
  Logged();
  wheel->Log().Info("turns");
  EXPECT_NE(Logged().find("[WHEEL_CONTROLLER] turns"), std::string::npos);
  EXPECT_EQ(Localize("T_TAG"), "");

  SceneTree::DestroyAll();
  EXPECT_EQ(PartsContainer::Get<WheelController>(), nullptr);
  EXPECT_THROW(PartsContainer::GetModelAdapter(), std::logic_error);
}

TEST_F(FeaturesTest, ContainerWithoutControllersReportsAnError) {
  SceneTree::DestroyAll();
  SceneObject& host = SceneObject::Create("Empty", nullptr, false);
  host.AddComponent<PartsContainer>().Adapter = &Features;
  std::string said;
  Console::SetListeners([&](const ConsoleMessage& message) { said += message.Text; }, {});
  host.SetActive(true);
  Console::SetListeners({}, {});
  EXPECT_NE(said.find("Controllers array not assigned in PartsContainer"), std::string::npos) << said;
  EXPECT_EQ(Core->TryGetService<PartsContainer>(), nullptr);
}

TEST_F(FeaturesTest, CounterWaitsForItsAnimation) {
  Play(R"({"player":{"id":1,"en":50,"gems":5}})");
  for (int frame = 0; frame < 4; ++frame) Frame();
  EXPECT_EQ(Shown(), "50 ");

  Play(R"({"player":{"en":47}})");  // not delayed by any view
  EXPECT_EQ(_energy.GetDelayedValue(), -3);
  for (int frame = 0; frame < 4; ++frame) Frame();
  EXPECT_EQ(Shown(), "-3 ");
  EXPECT_EQ(_energy.GetDelayedValue(), 0);

  // Energy falls from 47 to 44, a difference of -3. The delay event lets -1 through and holds the
  // other -2, which survives five frames until the execute event releases it as an animated
  // update.
  Play(R"({"player":{"en":44}})");
  const std::int32_t number = Live->UpdateNumber();
  Rise<EnergyUpdateDelay>(number, NumericalDiff{-1});
  for (int frame = 0; frame < 5; ++frame) Frame();
  EXPECT_EQ(Shown(), "-1 ");
  EXPECT_EQ(_energy.GetDelayedValue(), -2);
  Rise<EnergyUpdateExecute>(number, Vector2{3, 4});
  Frame();
  EXPECT_EQ(Shown(), "-2@ ");
  EXPECT_EQ(_energy.GetDelayedValue(), 0);
}

TEST_F(FeaturesTest, HeldUpdateIsReleasedOnEveryPath) {
  using HeldEnergy = HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute>;
  static_assert(!std::is_constructible_v<HeldEnergy, std::int32_t>, "a bare number may be that of a later message");
  // Runs one way of ending a hold. The energy sent is the previous update number plus 10, so the
  // calls send 10, 11 and 12 and each leaves a nonzero difference. Four frames are enough for an
  // unheld update to go through, so a value still delayed after them shows that the hold works.
  const auto after = [&](auto&& end) {
    Play(Format(R"({{"player":{{"id":1,"en":{0}}}}})", Live->UpdateNumber() + 10));
    auto held = std::make_unique<HeldEnergy>(ServerAnswer(Live->UpdateNumber()));
    for (int frame = 0; frame < 4; ++frame) Frame();
    EXPECT_NE(_energy.GetDelayedValue(), 0);
    end(held);
    Frame();
    EXPECT_EQ(_energy.GetDelayedValue(), 0);
  };
  // The hold object outlives the last check inside the helper, so in the first and third case its
  // destructor cannot be what releases the update. Release and the assignment of an empty hold
  // must do it themselves.
  after([](auto& held) { held->Release(Vector2{3, 4}); });
  after([](auto& held) { held.reset(); });
  after([](auto& held) { *held = HeldEnergy(); });
}

TEST_F(FeaturesTest, FeatureCanAddItsOwnCounter) {
  struct CoinsUpdated : PlayerStatUpdatedEventData {
    using PlayerStatUpdatedEventData::PlayerStatUpdatedEventData;
  };
  Counter<CoinsUpdated> coins;
  Host->GetComponent<PlayerDataHandler>()->AddUpdate(
      std::make_shared<PlayerStatUpdate<&IPlayer::SoftCurrency, CoinsUpdated>>());
  Play(R"({"player":{"id":1,"softc":9}})");
  Play(R"({"player":{"en":3}})");
  EXPECT_EQ(coins.Take(), 1);
}

TEST_F(FeaturesTest, RestartDoesNotChangeCounters) {
  Play(R"({"player":{"id":1,"en":50},"player_items":{"1":{"id":7,"c":3}}})");
  for (int frame = 0; frame < 4; ++frame) Frame();
  Shown();
  // After the model is emptied, the next player message is still compared with the values known
  // before: energy 50 to 51 shows as 1 rather than 51, and item 7 stays at 3, a difference of 0.
  Live->Clear();
  Play(R"({"ts":1000})");
  Play(R"({"player":{"id":1,"en":51},"player_items":{"1":{"id":7,"c":3}}})");
  EXPECT_EQ(_items.GetDelayedAmount(7), 0);
  for (int frame = 0; frame < 4; ++frame) Frame();
  EXPECT_EQ(Shown(), "1 ");
}

TEST_F(FeaturesTest, ItemAmountsCanBeDelayed) {
  Play(R"({"player":{"id":1},"player_items":{"1":{"id":7,"c":2},"2":{"id":7,"c":1},"3":{"id":8,"c":4}}})");
  // Amounts are summed per item id, not per inventory entry: entries 1 and 2 both hold item 7,
  // giving 2 + 1 = 3.
  EXPECT_EQ(_items.GetDelayedAmount(7), 3);
  for (int frame = 0; frame < 4; ++frame) Frame();
  EXPECT_EQ(_items.GetDelayedAmount(7), 0);

  // Entry 2 is not mentioned and keeps its 1, so item 7 goes from 3 to 4 + 1 = 5, a difference of
  // 2. Deleting entry 3 takes away all 4 of item 8.
  Play(R"({"player_items":{"1":{"id":7,"c":4},"3":{"del":1},"4":{"id":9,"c":1}}})");
  const std::int32_t number = Live->UpdateNumber();
  Rise<InventoryUpdateDelay>(number);
  for (int frame = 0; frame < 5; ++frame) Frame();
  EXPECT_EQ(_items.GetDelayedAmount(7), 2);
  EXPECT_EQ(_items.GetDelayedAmount(8), -4);
  EXPECT_EQ(_items.GetDelayedAmount(9), 1);
  EXPECT_EQ(_items.GetDelayedAmount(10), 0);
  Rise<InventoryUpdateExecute>(number);
  Frame();
  EXPECT_EQ(_items.GetDelayedAmount(7), 0);
}

TEST(InventoryDiffTest, MergesAndReverses) {
  const InventoryDiff gained{{{7, 2}, {9, 0}}};
  // Merge drops item 9, which is zero on both sides, but keeps item 7 with 2 - 2 = 0. IsEmpty goes
  // by the amounts, so a diff with only zero entries still counts as empty.
  EXPECT_EQ(gained.Merge(gained.Reversed()).ItemDiffs, (std::map<std::uint64_t, std::int64_t>{{7, 0}}));
  EXPECT_TRUE(gained.Merge(gained.Reversed()).IsEmpty());
  EXPECT_TRUE(InventoryDiff::CreateSingleItemDiff(5, 0).IsEmpty());
  EXPECT_EQ(gained.ToString(), "\titemId: 7, diff: 2\n\titemId: 9, diff: 0");
}

}  // namespace
}  // namespace Zemlo
