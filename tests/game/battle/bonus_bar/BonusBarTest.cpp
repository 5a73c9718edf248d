/*
 * Tests the timing bar of critical hits without a server: where its cursor stands at a given time,
 * how its fields are laid out and which press counts. The fixture hands the controller a clock
 * that reads Milliseconds, so a test sets the time by assignment and then calls Tick or presses
 * the view. Settings can be changed after the controller exists, but fields have to be filled in
 * before Play sets the bar up. Results come back through Hits and Finished.
 */
#include "engine/controls/Pointer.h"
#include "engine/template/Templates.h"
#include "game/battle/bonus_bar/BonusBarController.h"
#include "game/battle/bonus_bar/BonusBarPaths.h"
#include "game/battle/bonus_bar/CritBonusBarController.h"
#include "tests/game/battle/BattleLogicFixture.h"

namespace Zemlo {
namespace {

// In nanoseconds, while the test clock counts milliseconds: a start of 100 * Second is 100'000 on
// that clock.
constexpr std::uint64_t Second = 1'000'000'000;

struct FieldsSettings : IFieldsBarSettings {
  std::vector<IFieldSetting> StaticFields() const override { return Fields; }
  std::vector<IFieldSetting> Fields;
};

// The bar of the crit panels, with a period of two seconds and a clock that the test sets.
struct BonusBarTest : BattleLogicTest, Tracked {
  BonusBarTest() {
    Settings->AnimationTime = 2;
    InitData->StartNanoSeconds = 100 * Second;
    View = &Templates::Create<BonusBarView>("CritBar", &SceneObject::Create("Screen"));
    Controller = std::make_shared<FieldsBonusBarController>(*View, InitData, Settings, [this] { return Milliseconds; });
    Controller->OnResultIndexChanged.Subscribe(this, &BonusBarTest::OnHit);
  }
  // Collects the indices in order, so that a second hit would show up in the text.
  void OnHit(const std::int32_t index) { Hits += std::to_string(index) + " "; }
  void Play() {
    Controller->Setup([this] { ++Finished; });
  }
  // Sets the clock without a Tick, so it tells the ratio but does not move the cursor on the
  // screen.
  float RatioAt(std::int64_t milliseconds) {
    Milliseconds = milliseconds;
    return Controller->CurrentRatio();
  }
  // The distance of an object from the left end of the bar, as a share of its length.
  float PlaceOf(const SceneObject& object) {
    const float left = At("start").WorldPosition().X, right = At("end").WorldPosition().X;
    return (object.Rect().WorldPosition().X - left) / (right - left);
  }
  RectTransform& At(const std::string& name) { return View->Host().Find("lane/" + name)->Rect(); }
  std::vector<const SceneObject*> Fields() {
    std::vector<const SceneObject*> fields;
    for (const auto& field : View->Host().Find("lane/fields")->Children()) {
      // Objects that are already destroyed can still be among the children, and would be counted
      // along with the new fields after a second setup.
      if (!field->IsDestroyed()) fields.push_back(field.get());
    }
    return fields;
  }

  std::shared_ptr<IBonusBarInitData> InitData = std::make_shared<IBonusBarInitData>();
  std::shared_ptr<FieldsSettings> Settings = std::make_shared<FieldsSettings>();
  std::int64_t Milliseconds = 0;
  Ref<BonusBarView> View;
  std::shared_ptr<FieldsBonusBarController> Controller;
  std::string Hits;
  int Finished = 0;
};

TEST_F(BonusBarTest, TheCursorDependsOnlyOnTheTime) {
  InitData->Start = 0.75f;
  EXPECT_FLOAT_EQ(RatioAt(100'000), 0.75f);
  // One second is half the period: 0.75 + 0.5 wraps around to 0.25. Half a second before the start
  // takes away a quarter, which gives the 0.5 below.
  EXPECT_FLOAT_EQ(RatioAt(101'000), 0.25f);
  EXPECT_FLOAT_EQ(RatioAt(102'000), 0.75f);
  EXPECT_NEAR(RatioAt(100'000 + 86'400'000 + 500), 0, 1e-5) << "after a day";
  EXPECT_FLOAT_EQ(RatioAt(99'500), 0.5f) << "the client's clock is behind the start";
  // A start far outside the range of the clock must still give a ratio between 0 and 1.
  InitData->StartNanoSeconds = UINT64_MAX;
  const float ratio = RatioAt(100'000);
  EXPECT_TRUE(ratio >= 0 && ratio <= 1) << ratio;
  // A period of zero leaves the cursor at its start.
  Settings->AnimationTime = 0;
  EXPECT_EQ(RatioAt(5), 0.75f);
}

TEST_F(BonusBarTest, ABouncingBarReturnsInTheSecondHalf) {
  Settings->Bouncing = true;
  Settings->Fields = {{0.1f, 0.2f}, {0.4f, 0.55f}};
  Play();
  const auto fields = Fields();
  ASSERT_EQ(fields.size(), 2u);
  const float length = At("end").WorldPosition().X - At("start").WorldPosition().X;
  // A bouncing cursor crosses the bar in half a period, so shares of time count double as places:
  // 0.1 to 0.2 becomes 0.2 to 0.4, with a length of 0.2 and its middle at 0.3.
  EXPECT_NEAR(fields[0]->Rect().Height() / length, 0.2f, 1e-4);
  EXPECT_NEAR(PlaceOf(*fields[0]), 0.3f, 1e-4);
  // The cursor turns around inside this field.
  EXPECT_NEAR(fields[1]->Rect().Height() / length, 0.2f, 1e-4);
  // The field from 0.4 to 0.55 is cut off at 0.5, where the cursor turns. It covers 0.8 to 1 of
  // the bar, so its middle is at 0.9.
  EXPECT_NEAR(PlaceOf(*fields[1]), 0.9f, 1e-4);

  Milliseconds = 100'000 + 1500;  // the ratio is 0.75
  Controller->Tick();
  // On the way back the place is 2 * (1 - 0.75) = 0.5.
  EXPECT_NEAR(PlaceOf(*View->Host().Find("lane/cursor")), 0.5f, 1e-4);
  Play();
  // A second setup replaces the fields and does not add to them.
  EXPECT_EQ(Fields().size(), 2u);
}

TEST_F(BonusBarTest, OnlyTheFirstPressCounts) {
  Settings->Bouncing = true;
  Settings->Fields = {{0.5f, 0.6f}, {0.2f, 0.35f}, {0.7f, 0.8f}};
  Play();
  Milliseconds = 100'000 + 1400;  // 0.7, and 0.3 on the way back
  Pointer pointer;
  View->OnPointerDown(pointer);
  View->OnPointerDown(pointer);
  // The index is that of the field from 0.2 to 0.35, which holds the mirrored 0.3. The second
  // press adds nothing.
  EXPECT_EQ(Hits, "1 ");
  const float place = PlaceOf(*View->Host().Find("lane/cursor"));
  Milliseconds += 300;
  Controller->Tick();
  // After the press the cursor stands still, although the clock has moved on.
  EXPECT_EQ(PlaceOf(*View->Host().Find("lane/cursor")), place);
  EXPECT_EQ(Finished, 0);
  // The end is reported only after a pause, not at the press itself.
  Pass(2);
  EXPECT_EQ(Finished, 1);

  Play();
  // 1300 of 2000 milliseconds are 0.65, or 0.35 on the way back, which is exactly the upper bound
  // of a field and lies outside it.
  Milliseconds = 100'000 + 1300;  // at the end of the first field, which no longer counts
  View->OnPointerDown(pointer);
  EXPECT_EQ(Hits, "1 ");
}

TEST_F(BonusBarTest, ACriticalHitHasOneFieldOrAll) {
  struct TwoFields : ICritBonusBarInitData {
    std::vector<IFieldSetting> FieldSettings() const override { return {{0.1f, 0.2f}, {0.5f, 0.7f}}; }
  };
  const auto clock = [] { return 0; };
  CritBonusBarController one(*View, std::make_shared<TwoFields>(), Settings, nullptr, clock);
  one.Setup(11, {});
  EXPECT_EQ(Fields().size(), 1u);
  MultiFieldCritBonusBarController all(*View, std::make_shared<TwoFields>(), Settings, nullptr, clock);
  all.Setup(11, {});
  // Both controllers draw into the same view, so the count is 2 only if the single field of the
  // first one is gone.
  EXPECT_EQ(Fields().size(), 2u);
}

TEST_F(BonusBarTest, AnArcRunsClockwiseAtTheDistanceOfItsStart) {
  auto& arc = SceneObject::Create("Arc").AddComponent<ArcPositioner>();
  // Creates a point and assigns it to the field of that name through the engine's type
  // information.
  const auto place = [&](const char* field, Vector2 position) {
    SceneObject& point = SceneObject::Create(field, &arc.Host());
    point.Rect().SetWorldPosition(position);
    const FieldInfo* info = Type::Of<ArcPositioner>().FindField(field);
    info->Value->Refer(info->In(static_cast<void*>(&arc)), &point);
  };
  place("_pivot", {50, 0});
  place("_positionMin", {50, 100});
  place("_positionMax", {250, 0});
  EXPECT_NEAR(arc.GetPosition(0).Y, 100, 1e-3);
  // The radius is 100, the distance from the pivot to the start. Halfway between up and right is
  // 45 degrees, so both offsets are 100 * 0.7071. The end point gives only the direction, since it
  // is 200 away.
  EXPECT_NEAR(arc.GetPosition(0.5f).X, 50 + 70.71f, 0.01f);
  EXPECT_NEAR(arc.GetPosition(0.5f).Y, 70.71f, 0.01f);
  // Ratios above 1 are held at the end of the arc: 50 + 100 = 150.
  EXPECT_NEAR(arc.GetPosition(2).X, 150, 1e-3);
}

}  // namespace
}  // namespace Zemlo
