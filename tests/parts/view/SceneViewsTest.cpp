/*
 * Checks layouts, followers, a battle zone and automatic button presses on a small scene tree with
 * simulated frames. The layout tests build boxes under Root, set fields by name, run frames and
 * compare positions. The zone test answers battle queries from objects in memory and reads the
 * result as a string of active places. The auto action tests share a screen that stays inactive
 * until its flows are wired, and collect presses in Clicks, which Play returns and empties.
 */
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/scene/Scenes.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "framework/realm/RealmManager.h"
#include "framework/ui/progress/ProgressBar.h"
#include "framework/ui/switches/MultiSwitchSceneObjectActive.h"
#include "parts/view/autoaction/AutoActionFlow.h"
#include "parts/view/autoaction/AutoActionSettings.h"
#include "parts/view/autoaction/AutoActionSettingsSlider.h"
#include "parts/view/layout/AnimatedVerticalLayoutGroup.h"
#include "parts/view/layout/Followers.h"
#include "parts/view/layout/RadialLayout.h"
#include "parts/view/scene/ZoneLocation.h"
#include "tests/parts/view/SmallGame.h"

namespace Parts {
namespace {

class SceneViewsTest : public SmallGame {
 protected:
  static SceneObject& Box(SceneObject& parent, Vector2 size, const std::string& name = "box") {
    SceneObject& box = SceneObject::Create(name, &parent);
    box.Rect().SetSizeDelta(size);
    return box;
  }
};

TEST_F(SceneViewsTest, StackAnimatesToNewPositions) {
  SceneObject& stack = Box(*Root, {200, 400});
  SceneObject& first = Box(stack, {10, 40});
  SceneObject& last = Box(stack, {10, 60});
  auto& group = stack.AddComponent<AnimatedVerticalLayoutGroup>();
  // The 5.9 takes effect as 5. The stack grows upwards from there: last is at 5, and first at 5 +
  // 60 + a gap of 10 = 75.
  Write(group, "_paddingBottom", "5.9");
  group.RefreshLayout(false);
  const auto y = [](const SceneObject& object) { return object.Rect().AnchoredPosition().Y; };
  EXPECT_EQ(y(last), 5);
  EXPECT_EQ(y(first), 75);
  EXPECT_EQ(first.Rect().Width(), 200);

  SceneObject& added = Box(*Root, {10, 20});
  // The new box goes in at the bottom and slides in from x 300. It takes up 20 + 10, so first
  // moves from 75 to 105, but not before frames run.
  group.AddElement(added, false);
  EXPECT_EQ(added.Rect().AnchoredPosition(), Vector2(300, 5));
  EXPECT_EQ(y(first), 75);
  Play(0.6);
  EXPECT_EQ(added.Rect().AnchoredPosition(), Vector2(0, 5));
  EXPECT_EQ(y(first), 105);

  // An inactive box gives up its place: first heads for 5 + 20 + 10 = 35. Destroying added during
  // that move must send it on to 5.
  last.SetActive(false);
  Play(0.1);
  EXPECT_LT(y(first), 105);
  added.Destroy();
  Play(0.7);
  EXPECT_EQ(y(first), 5);
}

TEST_F(SceneViewsTest, RadialLayoutBeginsAtStartAngle) {
  SceneObject& circle = Box(*Root, {300, 300});
  for (int child = 0; child < 3; ++child) Box(circle, {10, 10});
  auto& layout = circle.AddComponent<RadialLayout>();
  for (const auto& [field, value] : {std::pair("FDistance", "100"), {"StartAngle", "90"}, {"MaxAngle", "180"}}) {
    Set(layout, field, value);
  }
  const auto check = [&](std::vector<Vector2> places) {
    FrameLoop::Step();
    for (std::size_t child = 0; child < places.size(); ++child) {
      EXPECT_NEAR(Distance(circle.Children()[child]->Rect().LocalPosition(), places[child]), 0, 1e-3f) << child;
    }
  };
  // The arc of 180 is divided by the two gaps between three boxes, which gives the angles 90, 180
  // and 270.
  check({{0, 100}, {-100, 0}, {0, -100}});
  circle.Children()[0]->SetActive(false);
  circle.Children()[1]->SetActive(false);
  // The inactive boxes keep their old places and are not counted. The one active box has no gap to
  // divide by and stands at the start angle.
  check({{0, 100}, {-100, 0}, {0, 100}});
}

TEST_F(SceneViewsTest, FollowersTrackTheirTargets) {
  SceneObject& target = Box(*Root, {100, 40});
  SceneObject& scaled = Box(*Root, {100, 100});
  scaled.Rect().SetScale(2);

  SceneObject& beside = Box(*Root, {10, 10});
  Refer(beside.AddComponent<AttachToRectRightSide>(), "_targetRect", target);
  SceneObject& same = Box(scaled, {10, 10});
  Refer(same.AddComponent<ExactFollowTransform>(), "_transform", target);
  SceneObject& over = Box(scaled, {10, 10});
  auto& follower = over.AddComponent<RectTransformFollower>();
  Refer(follower, "_target", target);
  Write(follower, "_followY", "false");
  Write(follower, "_offset", "5 7");

  target.Rect().SetWorldPosition({120, 300});
  target.Rect().SetRotation(30);
  FrameLoop::Step();
  // Both boxes are 100 wide once beside has taken the target's size, so the centres are 50 + 50 =
  // 100 apart along the target's axis, turned by 30.
  EXPECT_NEAR(Distance(beside.Rect().WorldPosition(), target.Rect().ToWorld().Point({100, 0})), 0, 1e-3f);
  EXPECT_EQ(beside.Rect().Size(), Vector2(100, 40));
  EXPECT_EQ(same.Rect().WorldPosition(), Vector2(120, 300));
  EXPECT_NEAR(same.Rect().WorldRotation(), 30, 1e-3f);
  // X is 120 + 5 in world units, whatever the parent's scale. With _followY off, y stays at 400
  // and the offset of 7 is not applied either.
  EXPECT_EQ(over.Rect().WorldPosition(), Vector2(125, 400)) << "only sideways";
}

TEST_F(SceneViewsTest, OffsetIsAFractionOfTheWidth) {
  SceneObject& box = Box(*Root, {80, 20});
  auto& offset = box.AddComponent<LeftOffsetNormalized>();
  const auto x = [&] { return box.Rect().AnchoredPosition().X; };
  // The fraction is clamped to 0..1: 1.5 moves the box left by its full width of 80, and -0.2
  // leaves it at 0.
  offset.SetNormalizedOffset(1.5f);
  EXPECT_EQ(x(), -80);
  offset.SetNormalizedOffset(-0.2f);
  EXPECT_EQ(x(), 0);
  offset.AnimateOffset(0.5f, 1, Ease::Linear);
  // The second animation replaces the first. Play runs past the end of both, so a surviving first
  // one would leave x at -40 instead of -0.25 * 80 = -20.
  offset.AnimateOffset(0.25f, 0.5f, Ease::Linear);
  Play(1.1);
  EXPECT_EQ(x(), -20);
  box.Rect().SetSizeDelta({200, 50});
  Play(0.1);
  EXPECT_EQ(x(), -50) << "the fraction of the new width";
}

struct Fighter : IFighterLog {
  Fighter(std::int64_t id, std::int32_t team) : Id(id), Team(team) {}
  std::int64_t GetId() const override { return Id; }
  std::int32_t GetTeamNumber() const override { return Team; }
  bool IsLineOwner() const override { return false; }
  std::int64_t Id;
  std::int32_t Team;
};
// A battle with id 7 and one line.
struct OneBattle : IBattleLog, IBattle, IBattleLines, IFighters, std::enable_shared_from_this<OneBattle> {
  std::vector<std::shared_ptr<IBattle>> GetBattles() const override { return {}; }
  std::shared_ptr<IBattle> GetBattleById(std::int64_t id) const override { return id == 7 ? Self() : nullptr; }
  std::int64_t GetId() const override { return 7; }
  std::shared_ptr<IBattleLines> GetBattleLines() const override { return Self(); }
  std::vector<std::string> GetBattleTags(std::int32_t) const override { return {}; }
  std::shared_ptr<IFighters> GetFighters(std::int32_t line) const override { return line == 0 ? Self() : nullptr; }
  std::map<std::int64_t, std::shared_ptr<IFighterLog>> GetAllFighters() const override { return Fighters; }
  // One object answers for the battle, its lines and its fighters. In a const method
  // shared_from_this gives a pointer to const, hence the cast. The object must already be owned by
  // a shared_ptr, or shared_from_this throws.
  std::shared_ptr<OneBattle> Self() const { return std::const_pointer_cast<OneBattle>(shared_from_this()); }
  std::map<std::int64_t, std::shared_ptr<IFighterLog>> Fighters;
};

TEST_F(SceneViewsTest, ZoneShowsAHeroForEachFighter) {
  auto battle = std::make_shared<OneBattle>();
  // Team 1 has three fighters for the two _team1 places below, while teams 2 and 0 have one
  // fighter each. Five fighters thus give four active places, 11110.
  for (const auto& [id, team] : {std::pair(1, 1), {2, 2}, {3, 1}, {4, 0}, {5, 1}}) {
    battle->Fighters[id] = std::make_shared<Fighter>(id, team);
  }
  Model->Battles = battle;
  Scenes::Register("StadiumZone", [](SceneObject&) {});
  SceneObject& zone = Scenes::Add("StadiumZone");
  auto& location = SceneObject::Create("stadium", &zone).AddComponent<ZoneLocation>();
  for (const char* team : {"_team1", "_team1", "_team2", "_team2", "_team2"}) {
    Refer(location, team, SceneObject::Create(team, &location.Host()));
  }
  Add<RealmManager>("realm");
  auto& view = Add<ZoneUI>("view");
  Write(view, "_zoneScene", "StadiumZone");
  auto& provider = Add<ZoneLocationBundleProvider>("provider");
  Refer(provider, "_zoneUI", view);
  IBattleLocation* found = nullptr;
  provider.Get(nullptr, 0, [&](IBattleLocation& loaded) { found = &loaded; });
  FrameLoop::Step();
  ASSERT_NE(found, nullptr);

  const auto shown = [&](std::int64_t id, std::int32_t line) {
    found->Setup(id, line);
    std::string text;
    for (const auto& place : location.Host().Children()) text += place->IsActive() ? '1' : '0';
    return text;
  };
  EXPECT_EQ(shown(7, 0), "11110");
  EXPECT_EQ(shown(7, 1), "00000");
  EXPECT_EQ(shown(7, 0), "11110");
  EXPECT_EQ(shown(8, 0), "00000");
}

// A screen with two consecutive flows of two buttons each.
class AutoActionTest : public SceneViewsTest {
 protected:
  AutoActionTest() {
    // The screen is inactive while it is wired, so no flow starts before its buttons, next flow
    // and controller are set.
    Screen.SetActive(false);
    First = &AddFlow("a");
    Second = &AddFlow("b");
    // Steps of the second flow get no next flow, so the sequence ends there. Passing true includes
    // the steps of the inactive screen.
    for (AutoActionStep* step : Screen.GetComponentsInChildren<AutoActionStep>(true)) {
      if (step->Host().Name()[0] == 'a') Refer(*step, "_nextFlow", *Second);
    }
    Refer(Screen.AddComponent<AutoActionController>(), "_init", *First);
  }
  AutoActionFlow& AddFlow(const std::string& name) {
    SceneObject& object = SceneObject::Create(name, &Screen);
    auto& flow = object.AddComponent<AutoActionFlow>();
    Write(flow, "_autoActionDelay", "3");
    for (const char* number : {"1", "2"}) {
      SceneObject& place = SceneObject::Create(name + number, &object);
      auto& button = place.AddComponent<Button>();
      button.Clicked.Add(&button, [this, name] { Clicks += name; });
      auto& step = place.AddComponent<AutoActionStep>();
      Refer(step, "_button", button);
      Refer(flow, "_buttons", step);
    }
    return flow;
  }
  void Allow(bool byServer, bool byPlayer) {
    Settings->AutoActionFlowEnabled.Clear();
    if (byServer) Settings->AutoActionFlowEnabled.SetData("x,true", 2);
    Settings->SetAutoActionLocalDataEnabled(byPlayer);
  }
  // Hides the inherited Play. The result also contains clicks made between the previous call and
  // this one.
  std::string Play(double seconds) {
    SmallGame::Play(seconds);
    return std::exchange(Clicks, {});
  }
  void ClickFirst(char flow) {
    for (Button* button : Screen.GetComponentsInChildren<Button>()) {
      if (button->Host().Name()[0] == flow) return button->Press();
    }
  }

  std::shared_ptr<ILocalDataStorage> Storage = std::make_shared<JsonFileLocalDataStorage>(
      Core->Logger, Core->FileStorage, Core->UnixTimeProvider, "test", "storage.dat");
  std::shared_ptr<AutoActionGameSettingsExtensions> Settings = std::make_shared<AutoActionGameSettingsExtensions>(
      std::make_shared<LocalDataSetting<bool>>(Storage, "auto_action"));
  SceneObject& Screen = SceneObject::Create("screen", Root);
  AutoActionFlow* First;
  AutoActionFlow* Second;
  std::string Clicks;
};

TEST_F(AutoActionTest, PressesAButtonWhenThePlayerDoesNot) {
  Allow(true, true);
  Screen.SetActive(true);
  EXPECT_EQ(Play(2.9), "");
  EXPECT_EQ(Play(0.2), "a");
  // The second flow starts its own 3 seconds when the first is pressed at about 3.0, so it is due
  // at about 6.0: nothing by 5.8, b by 6.1.
  EXPECT_EQ(Play(2.7), "");
  EXPECT_EQ(Play(0.3), "b");
  EXPECT_EQ(Play(9), "");
}

TEST_F(AutoActionTest, ManualClickOrClosingCancelsThePendingPress) {
  Allow(true, true);
  Screen.SetActive(true);
  Play(1);
  ClickFirst('a');
  ClickFirst('a');
  // The time is 3.9 after these frames. The press of the first flow was due at 3 and must not
  // come; the second flow, started by the click at 1, is due at 4.
  EXPECT_EQ(Play(2.9), "aa") << "the flow is over, and the next one has just begun";
  Screen.SetActive(false);
  EXPECT_EQ(Play(5), "");
  Screen.SetActive(true);
  EXPECT_EQ(Play(2.9), "");
  EXPECT_EQ(Play(0.2), "a") << "from the start again";
}

TEST_F(AutoActionTest, OnePressAdvancesOneFlow) {
  auto& only = SceneObject::Create("only", &Screen).AddComponent<AutoActionFlow>();
  AutoActionStep& step = *Screen.GetComponentInChildren<AutoActionStep>(true);
  Refer(only, "_buttons", step);
  Screen.SetActive(true);
  int rounds = 0;
  // The callback starts the flow again while the click that ended it is still being handled. If
  // the new round took that same click, it would end at once and rounds would keep rising.
  std::function<void(AutoActionFlow*)> again = [&](AutoActionFlow*) {
    ++rounds;
    only.Play(again);
  };
  only.Play(again);
  step.InvokeUserClick();
  EXPECT_EQ(Clicks, "a");
  EXPECT_EQ(rounds, 1) << "the next flow needs a separate press";
}

TEST_F(AutoActionTest, RequiresServerAndPlayerSettings) {
  SceneObject& control = SceneObject::Create("control", Root, false);
  auto& look = control.AddComponent<MultiSwitchSceneObjectActive>();
  auto& slider = control.AddComponent<Slider>();
  auto& settings = control.AddComponent<AutoActionSettingsSlider>();
  Refer(settings, "_switch", look);
  Refer(settings, "_slider", slider);
  slider.ValueChanged.Wire(settings, "OnValueChanged");
  for (const auto& [server, player] : {std::pair(false, true), {true, false}}) {
    Allow(server, player);
    Screen.SetActive(true);
    control.SetActive(true);
    EXPECT_EQ(Play(4), "");
    // The switch follows the server setting alone, while a press needs both settings: neither
    // round sees one in 4 seconds, though the delay is 3.
    EXPECT_EQ(look.State(), server);
    Screen.SetActive(false);
    control.SetActive(false);
  }
  // The last round left the server setting on, so the slider decides alone. Only a value above 0.5
  // counts as on.
  slider.SetValue(0.51f);
  EXPECT_TRUE(Settings->AutoActionEnabled());
  slider.SetValue(0.5f);
  EXPECT_FALSE(Settings->AutoActionEnabled());
}

}  // namespace
}  // namespace Parts
