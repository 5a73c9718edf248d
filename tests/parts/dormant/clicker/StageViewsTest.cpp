/*
 * Connects the clicker's view components to each other and to small test components, then raises
 * stage events and looks at what arrives at the far end. Fields and events are set by name through
 * the type registry, as content would do it, so components can be wired without access to their
 * private members. Events raised on the hub reach the listeners through Deliver, and effects that
 * depend on time need a step of the frame loop. A single stage of type RepeatingClick with the
 * Slicing look serves as the source of the events.
 */
#include "engine/controls/Pointer.h"
#include "framework/ui/progress/InertProgressBar.h"
#include "parts/dormant/clicker/model/config/StageConfigs.h"
#include "parts/dormant/clicker/model/controller/ClickerMiniGamesController.h"
#include "parts/dormant/clicker/model/controller/FactoryCollectionOfStages.h"
#include "parts/dormant/clicker/view/components/ActionButtonBehaviour.h"
#include "parts/dormant/clicker/view/components/ProgressBarBonusBehaviour.h"
#include "parts/dormant/clicker/view/components/ShowScoreOnEndStage.h"
#include "parts/dormant/clicker/view/listeners/StageGameListeners.h"
#include "parts/dormant/clicker/view/messages/FloatingMessagesListeners.h"
#include "tests/framework/ui/ViewTest.h"

namespace Parts::ClickerMiniGames {

class ClickerCallCounter : public Component {
 public:
  void Count() { ++Calls; }
  int Calls = 0;
};

// The name registered here is the one that Wire looks up, so the two have to match.
TYPE(ClickerCallCounter, Component) {
  Handler("Count", &ClickerCallCounter::Count);
}

// Takes over a value at once, so any smoothing seen in a test comes from the bar in front of it.
class ClickerTestBar : public ProgressBarBase {
 public:
  float Value() const override { return _value; }
  void SetValue(float value) override { _value = value; }

 private:
  float _value = 0;
};

TYPE(ClickerTestBar, ProgressBarBase) {}

class ClickerViews : public ViewTest {
 protected:
  // Looks up the field in the actual type of the object, not in Component. The cast to void
  // pointer gives the start of the complete object, which is what the field access expects even if
  // Component is not its first base.
  static void Refer(Component& owner, std::string_view field, Object& target) {
    const auto* member = Type::Of(typeid(owner)).FindField(field);
    ASSERT_TRUE(member->Value->Refer(member->In(dynamic_cast<void*>(&owner)), &target));
  }

  static void Wire(Component& from, std::string_view event, Component& to, std::string_view handler) {
    Type::Of(typeid(from)).FindEvent(event)->In(dynamic_cast<void*>(&from)).Wire(to, handler);
  }

  // The type and the look matter to the filter tests: a filter for another type or for PanCooking
  // must stop this stage.
  const std::shared_ptr<IStageGameBase> Stage =
      FactoryCollectionOfStages::GetGame(ClickerMiniGamesController::DeserializeConfig(
          R"({"StageType": "RepeatingClick", "GameDuration": 9, "MaxScoreModifier": 1, "TapAddAmount": 0.1,
              "ProgressBarActionConfig": {"Elements": [{"Size": 1, "Type": "Good", "RatingValue": 1}]}})",
          VisualizationType::Slicing));
};

TEST_F(ClickerViews, TheButtonPairsPressesWithReleases) {
  std::string calls;
  bool isInProgress = true;
  auto& button = Add<ActionButtonBehaviour>();
  // The first callback is asked whether the game is running, the others record a press as + and a
  // release as -.
  button.Setup([&] { return isInProgress; }, [&] { calls += "+"; }, [&] { calls += "-"; });
  Pointer pointer;
  // Plays one letter per pointer event: d presses, u releases, x leaves the button, and R presses
  // with another mouse button.
  const auto play = [&](const std::string& script) {
    calls.clear();
    for (const char step : script) {
      pointer.Button = step == 'R' ? 2 : 0;
      if (step == 'd' || step == 'R') button.OnPointerDown(pointer);
      if (step == 'u') button.OnPointerUp(pointer);
      if (step == 'x') button.OnPointerExit(pointer);
    }
    return calls;
  };
  EXPECT_EQ(play("du"), "+-");
  // The second press is ignored while the first is held. Leaving the button counts as the release,
  // so the u that follows has nothing left to end.
  EXPECT_EQ(play("ddxu"), "+-");
  EXPECT_EQ(play("R"), "");
  isInProgress = false;
  EXPECT_EQ(play("du"), "");
}

TEST_F(ClickerViews, SplitsTheScoreIntoNearlyEqualShares) {
  // The remainder goes to the first shares, one each: 100 / 3 is 33 with 1 left over, and 10 / 4
  // is 2 with 2 left over. The shares always add up to the total, except that zero shares give an
  // empty list.
  EXPECT_EQ(ShowScoreOnEndStage::Split(100, 3), (std::vector<std::int32_t>{34, 33, 33}));
  EXPECT_EQ(ShowScoreOnEndStage::Split(10, 4), (std::vector<std::int32_t>{3, 3, 2, 2}));
  EXPECT_EQ(ShowScoreOnEndStage::Split(10, 0), std::vector<std::int32_t>());
}

TEST_F(ClickerViews, AListenerPassesOnStagesOfItsTypes) {
  auto& listener = Add<StageGameOnButtonActionListener>("listener");
  auto& throttle = Add<ThrottleEventStageGame>("throttle");
  auto& counter = Add<ClickerCallCounter>("counter");
  // The event runs from the listener through the throttle to the counter, so a tap is counted only
  // if both let it pass.
  Wire(listener, "_onEventWithData", throttle, "InvokeEvent");
  Wire(throttle, "_onEvent", counter, "Count");
  Stage->StartGame();
  const auto tap = [&] {
    Stage->ClickEnd();
    Deliver();
    return counter.Calls;
  };
  EXPECT_EQ(tap(), 1);
  EXPECT_EQ(tap(), 1) << "too soon";
  // Switches the throttle off before the filter is tested. Otherwise the last tap could be held
  // back by the throttle, and the check would prove nothing about types.
  Write(throttle, "_throttleTime", "0");
  FrameLoop::Step();
  Write(listener, "_filterStageType", "Null OneClick");
  EXPECT_EQ(tap(), 1) << "another type";
}

TEST_F(ClickerViews, AFilterPassesOnStagesWithItsLook) {
  auto& listener = Add<StageGameEndedListener>("listener");
  auto& filter = Add<FilterStageGameByVisualization>("filter");
  auto& counter = Add<ClickerCallCounter>("counter");
  Wire(listener, "_onEventWithData", filter, "InvokeEvent");
  Wire(filter, "_onEvent", counter, "Count");
  // Raises the same stage twice and changes only the look that the filter wants, so the difference
  // in the count comes from the filter alone.
  const auto callsAfterEnd = [&](const char* look) {
    Write(filter, "_visualizationType", look);
    Core->EventsHub->Rise(std::make_shared<StageEndedEvent>(Stage));
    Deliver();
    return counter.Calls;
  };
  EXPECT_EQ(callsAfterEnd("PanCooking"), 0);
  EXPECT_EQ(callsAfterEnd("Slicing"), 1);
}

TEST_F(ClickerViews, AMessageNamesTheZoneThatTheCursorEnters) {
  auto& listener = Add<CurrentProgressBarTypeListener>("listener");
  auto& counter = Add<ClickerCallCounter>("counter");
  auto& type = Add<MultiSwitchBroadcast>("type");
  // The listener writes the zone's type into the switch of its message template and then fires its
  // event, so both are checked.
  Refer(listener, "_template", Add<FloatingMessage>("message"));
  Refer(listener, "_templateCurrentBarTypeSwitch", type);
  Wire(listener, "_event", counter, "Count");
  Core->EventsHub->Rise(std::make_shared<CurrentProgressBarTypeEvent>(Stage, ProgressBarActionElementType::Good));
  Deliver();
  EXPECT_EQ(type.State(), static_cast<int>(ProgressBarActionElementType::Good));
  EXPECT_EQ(counter.Calls, 1);
}

TEST_F(ClickerViews, ShowsHowMuchTheBonusHasChanged) {
  auto& listener = Add<BonusChangedListener>("listener");
  auto& messages = Add<FloatingMessages>("messages");
  SceneObject& place = SceneObject::Create("place", Root);
  // Created inactive because it serves as a template: the listener writes the text into its label,
  // and the messages that appear under the place are separate objects.
  SceneObject& source = SceneObject::Create("source", Root, false);
  source.AddComponent<FloatingMessage>();
  auto& label = source.AddComponent<Label>();
  Refer(listener, "_template", *source.GetComponent<FloatingMessage>());
  Refer(listener, "_templateText", label);
  Refer(messages, "_spawnPosition", place);
  Wire(listener, "_event", messages, "Show");

  const auto textAfter = [&](float bonus) {
    Core->EventsHub->Rise(std::make_shared<BonusChangedEvent>(Stage, bonus, 1.0f));
    Deliver();
    return label.Text();
  };
  // The text shows the change since the last event, times 1000: from 0 to 0.25 is +250, from 0.25
  // to 0.75 is +500, and from 0.75 to 0.5 is -250. It is updated even when no message can be
  // shown.
  EXPECT_EQ(textAfter(0.25f), "+250");
  EXPECT_EQ(textAfter(0.75f), "+500");
  EXPECT_EQ(textAfter(0.5f), "-250");
  EXPECT_EQ(place.Children().size(), 1u) << "the later messages came too soon";
  // The end of the animation releases the message, and the place is checked only after the next
  // frame has run.
  place.Children().front()->GetComponent<FloatingMessage>()->OnFinishAnimation();
  FrameLoop::Step();
  EXPECT_TRUE(place.Children().empty());
}

TEST_F(ClickerViews, TheBonusBarFollowsAValueThatChangesInEveryFrame) {
  auto& view = Add<ProgressBarBonusBehaviour>("view");
  auto& smooth = Add<InertProgressBar>("smooth");
  auto& bar = Add<ClickerTestBar>("bar");
  // The bonus passes from the view to the smoothing bar and from there to the test bar, which
  // shows how far the smoothing has come.
  Refer(view, "_progressBar", smooth);
  Refer(smooth, "_progressBar", bar);
  const auto bonus = std::make_shared<WeakEvent<float>>();
  view.Setup(bonus);
  // The target moves in each of the 60 frames and never rests, yet the bar has to make progress
  // behind it. Only the 120 quiet frames afterwards let it reach exactly 1.
  for (int frame = 1; frame <= 60; ++frame) {
    bonus->Raise(static_cast<float>(frame) / 60);
    FrameLoop::Step();
  }
  EXPECT_GT(bar.Value(), 0.3f);
  for (int frame = 0; frame < 120; ++frame) FrameLoop::Step();
  EXPECT_FLOAT_EQ(bar.Value(), 1);
  // Without a bonus to follow, the view hides its whole object.
  view.Setup(nullptr);
  EXPECT_FALSE(view.Host().IsActive());
}

}  // namespace Parts::ClickerMiniGames
