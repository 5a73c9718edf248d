/*
 * Checks counters that hold back a change until reward icons have flown to them, and the animator
 * that flies those icons. The fixture writes currency settings and an icon template to the content
 * folder, then points the animator at them. Counter tests change the model first and then raise
 * the update event with its number; a delay event holds that number and an execute event sends the
 * icons off. Expected times follow from the settings: an icon lands 0.5 seconds after its start,
 * and the next one 0.1 seconds later.
 */
#include "engine/template/Templates.h"
#include "framework/audio/FMODAudioManager.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/progress/ProgressBar.h"
#include "parts/view/counters/CurrencyAnimator.h"
#include "parts/view/counters/InventoryItemAmountWithAnimation.h"
#include "parts/view/counters/PlayerStatWithAnimation.h"
#include "tests/parts/view/SmallGame.h"

namespace Parts {
namespace {

class KeyCounter : public InventoryItemAmountWithAnimation {
  std::uint64_t ItemId() const override { return 7; }
};
TYPE(KeyCounter, InventoryItemAmountWithAnimation) {}

// Serves as both the inventory and its single item. GetItem returns a new object with the same
// amount for id 7 and null for other ids.
struct Keys : IPlayerInventory, IPlayerItem {
  explicit Keys(std::int64_t amount) : Amount(amount) {}
  std::shared_ptr<IPlayerItem> GetItem(std::uint64_t id) const override {
    return id == 7 ? std::make_shared<Keys>(Amount) : nullptr;
  }
  std::vector<std::shared_ptr<IPlayerItem>> GetAllItems() const override { return {}; }
  std::uint64_t StaticItemId() const override { return 7; }
  std::int64_t ItemAmount() const override { return Amount; }
  std::int64_t Amount;
};

struct SoundList : FMODAudioManager {
  const FMODAudioSettings& Settings() const override { return NoMixer; }
  // Records names instead of playing them, each followed by a space, so two single sounds read
  // "one one ".
  Promise<> PlaySound(const std::string& soundName, const Object*) override {
    Played += soundName + " ";
    return Promise<>::Resolved();
  }
  FMODAudioSettings NoMixer;
  std::string Played;
};

// Each icon bursts for 0.1 s, waits 0.1 s and flies for 0.3 s. Ten icons spawn per second.
class CountersTest : public SmallGame {
 protected:
  CountersTest() {
    const auto content = Application::ContentFolder();
    std::filesystem::create_directories(content / "settings" / "currency");
    std::filesystem::create_directories(content / "templates");
    std::ofstream(content / "templates" / "FlyingCoin.xml") << R"(<template name="FlyingCoin" size="10 10"/>)";
    std::ofstream(content / "settings" / "currency" / "coins.json") << R"({
      "Ranges": [{"Amount": 5, "SpawnCount": 5}, {"Amount": 100, "SpawnCount": 8}, {"Amount": 1000, "SpawnCount": 12}],
      "SpawnTemplate": "FlyingCoin", "SpawnRadiusMin": 20, "SpawnRadiusMax": 40, "SpawnDuration": 0.1, "SpawnRate": 10,
      "CollectDelay": 0.1, "CollectDuration": 0.3, "CollectEasing": "InQuad", "CollectDeviation": 30,
      "CollectSoundName": "one", "CollectMultipleSoundName": "many"})";
    Templates::Forget();

    // Comes after the settings file is written, since the name "coins" refers to it.
    Write(Animator, "_settings", "coins");
    Text.Host().AddComponent<TextSetter>();
  }
  // The counter is returned inactive, so a test can fill further references before it switches the
  // counter on.
  template <class T>
  T& AddCounter() {
    SceneObject& object = SceneObject::Create("counter", Root, false);
    T& counter = object.AddComponent<T>();
    Refer(counter, "_value", *Text.Host().GetComponent<TextSetter>());
    Refer(counter, "_animator", Animator);
    return counter;
  }
  // Flying icons are children of the animator's object, so their number is the child count.
  std::size_t Icons() const { return Animator.Host().Children().size(); }

  SoundList* Sounds = &Add<SoundList>("audio");
  Label& Text = Add<Label>("text");
  CurrencyAnimator& Animator = Add<CurrencyAnimator>("icon");
};

TEST_F(CountersTest, IconCountDependsOnAmount) {
  struct Case {
    std::int64_t Amount;
    std::size_t Icons;
    std::string_view Sounds;
  };
  // The amount picks the first range that reaches it: 50 falls under 100 and gives 8 icons, and
  // 5000 lies above the last range and gives its 12. Small amounts get no more icons than units,
  // so 3 gives 3, not 5. Up to two icons sound singly; more share one sound.
  for (const auto& [amount, icons, sounds] :
       {Case{-3, 0, ""}, Case{0, 0, ""}, Case{1, 1, "one "}, Case{2, 2, "one one "}, Case{3, 3, "many "},
        Case{50, 8, "many "}, Case{5000, 12, "many "}}) {
    // -1 marks a callback that has not been invoked yet.
    float seconds = -1;
    Animator.Animate({300, 100}, [&](float time) { seconds = time; }, amount);
    EXPECT_EQ(Icons(), icons) << amount;
    // The callback receives the time between the first and the last landing: 8 icons give 7 / 10 =
    // 0.7 seconds. With no icons it receives 0.3.
    const float landing = amount <= 0 ? 0.3f : static_cast<float>(icons - 1) / 10;
    // The first icon lands at 0.5 seconds, so the callback must still be due at 0.45 and done at
    // 0.55. Without icons it has already come.
    Play(0.45);
    EXPECT_FLOAT_EQ(seconds, amount <= 0 ? landing : -1) << amount;
    Play(0.1);
    EXPECT_FLOAT_EQ(seconds, landing) << amount;
    Play(1.5);
    EXPECT_EQ(Icons(), 0u) << amount;
    EXPECT_EQ(std::exchange(Sounds->Played, {}), sounds) << amount;
  }
}

TEST_F(CountersTest, InterruptionRemovesIconsAndInvokesTheCallback) {
  int calls = 0;
  const auto count = [&](float) { ++calls; };
  Animator.Animate({300, 100}, count, 3);
  Animator.Animate({300, 100}, count, 3);
  Play(0.05);
  EXPECT_TRUE(CurrencyAnimator::IsAnyFlying());
  EXPECT_EQ(calls, 0);
  // Switching the animator off must invoke both outstanding callbacks, or whoever waits for them
  // would never go on.
  Animator.Host().SetActive(false);
  EXPECT_EQ(calls, 2);
  EXPECT_FALSE(CurrencyAnimator::IsAnyFlying());
  Play(0.05);
  EXPECT_EQ(Icons(), 0u);
}

TEST_F(CountersTest, IconsFlyOnWhenTheNextRewardSetsOff) {
  std::string landed;
  Animator.Animate({300, 100}, [&](float) { landed += "first "; }, 1);
  Play(0.3);
  // The first icon lands at 0.5 seconds. The second reward starts at 0.3, so its two icons land at
  // 0.8 and 0.9, after the check at 0.55.
  Animator.Animate({300, 100}, [&](float) { landed += "second "; }, 2);
  EXPECT_EQ(Icons(), 3u);
  Play(0.25);
  EXPECT_EQ(landed, "first ");
  EXPECT_EQ(Icons(), 2u);
  EXPECT_TRUE(CurrencyAnimator::IsAnyFlying());
  Play(0.5);
  EXPECT_EQ(landed, "first second ");
  EXPECT_FALSE(CurrencyAnimator::IsAnyFlying());
}

TEST_F(CountersTest, EnergyCountsUpWhenItsRewardArrives) {
  Model->ThePlayer->Energy.Update(100);
  auto& counter = AddCounter<EnergyStatWithAnimation>();
  auto& bar = Add<ProgressBar>("bar");
  Refer(bar, "_foregroundTransform", SceneObject::Create("fill", &bar.Host()));
  Refer(counter, "_progress", bar);
  counter.Host().SetActive(true);
  Play(0.1);
  EXPECT_EQ(Text.Text(), "100 100");
  EXPECT_EQ(bar.Value(), 1);

  Model->ThePlayer->Energy.Update(120);
  Rise<PlayerEnergyUpdatedEventData>(20, 9);
  // Update 9 raised energy from 100 to 120. While it is held, the counter leaves out its 20 and
  // adds the substitute 5, hence 105.
  Rise<EnergyUpdateDelay>(9, NumericalDiff{5});
  Play(0.5);
  EXPECT_NE(Text.Text(), "100 100");
  Play(2);
  EXPECT_EQ(Text.Text(), "105 100") << "only the substitute diff is shown";

  // The release sends icons off, and the count to 120 begins when the first one lands, after 0.5
  // seconds.
  Rise<EnergyUpdateExecute>(9, Vector2{300, 100});
  Play(0.45);
  EXPECT_EQ(Text.Text(), "105 100") << "still flying";
  Play(1);
  EXPECT_NE(Text.Text(), "105 100");
  Play(0.5);
  EXPECT_EQ(Text.Text(), "120 100");

  // A maximum of zero must give an empty bar. Switching the counter off and on makes it read the
  // model again without animation.
  Model->TheSetup->Energy = 0;
  counter.SetEnabled(false);
  counter.SetEnabled(true);
  EXPECT_EQ(Text.Text(), "120 0");
  EXPECT_EQ(bar.Value(), 0);
}

TEST_F(CountersTest, LandingIconsDoNotUndoLaterChanges) {
  Model->ThePlayer->Energy.Update(50);
  AddCounter<EnergyStatWithAnimation>().Host().SetActive(true);
  Play(0.1);
  Model->ThePlayer->Energy.Update(70);
  Rise<PlayerEnergyUpdatedEventData>(20, 9);
  Rise<EnergyUpdateDelay>(9);
  Play(0.1);
  Rise<EnergyUpdateExecute>(9, Vector2{300, 100});
  Play(0.1);
  ASSERT_GT(Icons(), 0u);
  // Energy drops from 70 to 67 while icons for the earlier gain are in the air. Their landing must
  // not bring back 70.
  Model->ThePlayer->Energy.Update(67);
  Rise<PlayerEnergyUpdatedEventData>(-3, 10);
  Play(3);
  EXPECT_EQ(Text.Text(), "67 100");
}

TEST_F(CountersTest, IconsSurviveAnEmptyAnimationAndFollowTheCounter) {
  Animator.Animate({300, 100}, {}, 1);
  Play(0.1);
  // An amount of zero spawns nothing and must leave the icon in flight alone. The callback may be
  // empty.
  Animator.Animate({300, 100}, {}, 0);
  Animator.Host().Rect().SetAnchoredPosition({-150, 300});
  // At 0.485 seconds the icon has used 0.285 of its 0.3 seconds of flight. InQuad turns 0.95 of
  // the time into about 0.90 of the way, so it is close to the counter's new place, from which its
  // local position is measured.
  Play(0.385);
  ASSERT_EQ(Icons(), 1u);
  EXPECT_LT(Animator.Host().Children()[0]->Rect().LocalPosition().Length(), 60);
}

TEST_F(CountersTest, NewCountReplacesTheRunningOne) {
  Model->Inventory = std::make_shared<Keys>(10);
  AddCounter<KeyCounter>().Host().SetActive(true);
  EXPECT_EQ(Text.Text(), "10");
  Play(0.1);
  Model->Inventory = std::make_shared<Keys>(20);
  Rise<InventoryUpdatedEventData>(InventoryDiff::CreateSingleItemDiff(7, 10), 3);
  Play(0.5);
  // The count from 10 to 20 may still be running when the amount falls to 15, so the later target
  // has to win.
  Model->Inventory = std::make_shared<Keys>(15);
  Rise<InventoryUpdatedEventData>(InventoryDiff::CreateSingleItemDiff(7, -5), 4);
  Play(2);
  EXPECT_EQ(Text.Text(), "15");
}

}  // namespace
}  // namespace Parts
