/*
 * Drives the tutorial runner inside a running game with scripts that write their starts and ends
 * into a log, so a test can compare one string with the order it expects. A step that has to last
 * calls Hold from its start action; Release then lets the runner go on until the next hold or the
 * end of the script. Other tests watch the scene: which object takes a tap, whether the hand is
 * shown, what sorting order a lifted canvas has. The last part builds savable tutorials and checks
 * where they resume and what they change.
 */
#include "engine/controls/Button.h"
#include "engine/driver/OnScreen.h"
#include "engine/frame/Time.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/graphic/Image.h"
#include "framework/core/FindService.h"
#include "game/shell/contracts/configs/ConfirmPanelConfig.h"
#include "game/shop/offers/home/FlashOfferOpenerRequirement.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/runner/TutorialUtils.h"
#include "game/tutorial/runner/savable/SavableTutorial.h"
#include "game/tutorial/runner/targets/TutorialTag.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// A tutorial that logs what happens: "+" when a step starts and "-" when it ends.
struct LoggedTutorial : Tutorial {
  std::int32_t Version() const override { return 7; }
  std::int32_t InitStep() const override { return FirstStep; }
  std::string Type() const override { return Name; }
  bool IsCompleted() const override { return IsDone; }
  const StepList& Steps() const override { return List; }
  void OnStart() override {
    Log += "start ";
    if (Starting) Starting();
  }
  void OnFinish() override { Log += "finish "; }

  // The callbacks keep a plain pointer to the script, so it has to outlive them. The returned
  // reference stays valid while List grows, because the step itself lives behind a shared pointer.
  TutorialStep& Add(const std::string& name, const std::function<void()>& onStart = {}) {
    const auto step = std::make_shared<TutorialStep>();
    step->Name = name;
    step->OnStart = [this, name, onStart] {
      Log += name + "+ ";
      if (onStart) onStart();
    };
    step->OnFinish = [this, name] { Log += name + "- "; };
    List.push_back(step);
    return *step;
  }
  std::string TakeLog() { return std::exchange(Log, ""); }

  std::string Name = "Test";
  StepList List;
  std::int32_t FirstStep = 0;
  bool IsDone = false;
  std::function<void()> Starting;
  std::string Log;
};

class TutorialManagerTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override { Templates::Create("Tutorial", &canvas); }

  static TutorialManager& Runner() { return *Ref(FindService<TutorialManager>()); }
  static void Hold() { Runner().SetShouldWait(true); }
  static void Release() { Runner().SetShouldWait(false); }
  bool Start() { return Runner().StartTutorial(Script); }

  // Adds a button with a tag above the home screen.
  static Button& AddTarget(const std::string& name, Vector2 position) {
    SceneObject& object = SceneObject::Create(name, &Panels().FindCurrentPanel(PanelType::Main)->Host(), false);
    object.Rect().SetAnchoredPosition(position);
    object.AddComponent<Image>();
    auto& button = object.AddComponent<Button>();
    auto& tag = object.AddComponent<TutorialTag>();
    tag.SetupTag(name);
    button.Clicked.Add(&tag, &TutorialTag::OnClick);
    object.SetActive(true);
    return button;
  }
  // The name of the object that takes a tap in the middle of another one.
  static std::string TappedAt(const Component& target) {
    const auto hits = Canvas::GraphicsAt(target.Host().Rect().WorldPosition());
    return hits.empty() ? "" : hits.front()->Host().Name();
  }

  const std::shared_ptr<LoggedTutorial> Script = std::make_shared<LoggedTutorial>();
};

// Steps a and c end at once and are the two that count; b and d hold. The step number is therefore
// not the index: at b, index 1, it is 1, but at d, index 3, it is 2, the number of SendToBI steps
// passed so far. The same two account for the two save requests at the end.
TEST_F(TutorialManagerTest, PlaysTheStepsInOrderAndSavesThoseThatCount) {
  LogIn();
  Script->Add("a").SendToBI = true;
  Script->Add("b", Hold).ReturnToStep = 1;
  Script->Add("c").SendToBI = true;
  // Replaces the callback that Add has set, so it writes "b- " itself. It holds the runner again
  // after b has ended: the first Release gives only "b- ", and the second goes on with c and d
  // without ending b twice.
  Script->List[1]->OnFinish = [&] {
    Script->Log += "b- ";
    if (Runner().ShouldWait()) return;
    Hold();  // the step is over, but the next one waits
  };
  Script->Add("d", Hold);
  ASSERT_TRUE(Start());
  EXPECT_EQ(Script->TakeLog(), "start a+ a- b+ ");
  EXPECT_EQ(Runner().GetCurrentStepNo(), 1);
  EXPECT_EQ(Runner().CurrentStepReport()->ReturnToStep, 1);
  EXPECT_FALSE(Runner().StartTutorial(std::make_shared<LoggedTutorial>())) << "one is running";

  Release();
  EXPECT_EQ(Script->TakeLog(), "b- ");
  Release();
  EXPECT_EQ(Script->TakeLog(), "c+ c- d+ ");
  EXPECT_EQ(Runner().GetCurrentStepNo(), 2);
  Runner().SkipStep();
  EXPECT_EQ(Script->TakeLog(), "d- finish ") << "what the step has opened is closed";
  EXPECT_FALSE(Runner().IsAnyTutorialActive());
  EXPECT_EQ(Runner().CurrentStepReport(), std::nullopt);
  Settle();
  EXPECT_EQ(CountRequests("player/savetutorial"), 2);

  Script->IsDone = true;
  EXPECT_FALSE(Start());
  EXPECT_FALSE(Runner().StartTutorial(nullptr));
}

// The rule is met when no tutorial runs, and during one only at a step with
// CanShowEnergyInfoOnHome. The holds stop the script at each step in turn, which gives no, yes, no
// and, once c has ended, yes.
TEST_F(TutorialManagerTest, FlashOffersOpenOnlyAtStepsThatAllowThem) {
  LogIn();
  const Type* type = Type::Find("FlashOfferOpenerDuringTutorialRequirement", Type::Of<FlashOfferOpenerRequirement>());
  auto* rule = dynamic_cast<FlashOfferOpenerRequirement*>(&Panels().Host().AddComponent(*type));
  EXPECT_TRUE(rule->IsMet());
  Script->Add("a", Hold);
  Script->Add("b", Hold).CanShowEnergyInfoOnHome = true;
  Script->Add("c", Hold);
  ASSERT_TRUE(Start());
  EXPECT_FALSE(rule->IsMet());
  Release();
  EXPECT_TRUE(rule->IsMet());
  Release();
  EXPECT_FALSE(rule->IsMet());
  Release();
  EXPECT_TRUE(rule->IsMet()) << "the tutorial is over";
}

TEST_F(TutorialManagerTest, AHeldStartPlaysTheFirstStepAfterwards) {
  LogIn();
  Script->Add("a");
  Script->Add("b", Hold);
  Script->FirstStep = 1;
  Script->Starting = Hold;
  ASSERT_TRUE(Start());
  EXPECT_EQ(Script->TakeLog(), "start ");
  EXPECT_FALSE(IsShown("blocker/blocked"));
  Release();
  EXPECT_EQ(Script->TakeLog(), "b+ ");
  Runner().StopTutorial();

  // With two steps in List, -1 lies before the first and 2 just behind the last. Start still
  // succeeds, but no step runs and OnFinish follows at once. The log is emptied first because
  // StopTutorial above has written to it.
  for (const std::int32_t outside : {-1, 2}) {
    Script->TakeLog();
    Script->FirstStep = outside;
    Script->Starting = nullptr;
    EXPECT_TRUE(Start());
    EXPECT_EQ(Script->TakeLog(), "start finish ") << outside;
  }
}

TEST_F(TutorialManagerTest, AFailingOrStoppingActionLocksNobodyIn) {
  ExpectError("a step failed");
  LogIn();
  // The action holds and then throws, so the error has to undo the hold; otherwise the runner
  // would wait for a Release that never comes. The step is ended and the next one starts.
  Script
      ->Add("fails",
            [] {
              Hold();
              throw std::runtime_error("a step failed");
            })
      .BlockInput = true;
  // Stopping from inside a start action ends the tutorial at once: the log has no "stops- ", and
  // the step after it never starts.
  Script->Add("stops", [] { Runner().StopTutorial(); }).BlockInput = true;
  Script->Add("never");
  ASSERT_TRUE(Start());
  EXPECT_EQ(Script->TakeLog(), "start fails+ fails- stops+ finish ");
  Frame();
  EXPECT_FALSE(IsShown("blocker/blocked"));

  Script->List.clear();
  Script->Add("again", Hold);
  ASSERT_TRUE(Start());
  EXPECT_EQ(Script->TakeLog(), "start again+ ");
}

TEST_F(TutorialManagerTest, OnlyTheTargetTakesTaps) {
  LogIn();
  Button& first = AddTarget("first", {0, 0});
  Button& second = AddTarget("second", {200, 0});
  // Step a lets only the button with its tag through the blocker. Step b blocks without a tag, so
  // later the same button is covered too.
  TutorialStep& step = Script->Add("a", Hold);
  step.Tag = "first";
  step.BlockInput = step.ShowHand = true;
  Script->Add("b", Hold).BlockInput = true;
  ASSERT_TRUE(Start());
  Frame();
  Frame();
  EXPECT_EQ(TappedAt(first), "first");
  EXPECT_EQ(TappedAt(second), "blocked");
  EXPECT_TRUE(IsShown("below/hand"));
  second.Press();
  EXPECT_EQ(Script->TakeLog(), "start a+ ") << "another element ends nothing";

  first.Host().Parent()->SetActive(false);
  Frame();
  EXPECT_FALSE(IsShown("below/hand"));
  first.Host().Parent()->SetActive(true);
  Frame();
  EXPECT_TRUE(IsShown("below/hand"));
  first.SetInteractable(false);
  Frame();
  EXPECT_FALSE(IsShown("below/hand")) << "it points at a disabled button";
  first.SetInteractable(true);

  first.Press();
  EXPECT_EQ(Script->TakeLog(), "a- b+ ");
  Frame();
  EXPECT_EQ(TappedAt(first), "blocked");
  // The target had no canvas before it was lifted above the blocker, so none may remain. A canvas
  // of its own would be kept and set back.
  EXPECT_EQ(first.Host().GetComponent<Canvas>(), nullptr);
  EXPECT_FALSE(IsShown("hand"));

  Runner().StopTutorial();
  Frame();
  EXPECT_EQ(TappedAt(first), "first");
}

// A blocker with no target to tap could not be passed, so it stays away until the tag appears. The
// step goes on looking: one frame after AddTarget the blocker is there.
TEST_F(TutorialManagerTest, ATargetThatIsNotOnTheScreenLocksNobodyIn) {
  LogIn();
  TutorialStep& step = Script->Add("a", Hold);
  step.Tag = "target";
  step.BlockInput = true;
  ASSERT_TRUE(Start());
  Frame();
  Frame();
  EXPECT_FALSE(IsShown("blocker/blocked"));
  AddTarget("target", {0, 0});
  Frame();
  EXPECT_TRUE(IsShown("blocker/blocked"));
}

TEST_F(TutorialManagerTest, ALiftedCanvasGetsItsOwnValuesBack) {
  LogIn();
  Button& target = AddTarget("target", {0, 0});
  auto& canvas = target.Host().AddComponent<Canvas>();
  canvas.SetSortingOrder(3);
  Script->Add("a", Hold).Tag = "target";
  ASSERT_TRUE(Start());
  Frame();
  Frame();
  EXPECT_TRUE(canvas.OverridesSorting());
  EXPECT_GT(canvas.SortingOrder(), 100);
  target.Press();
  EXPECT_FALSE(canvas.OverridesSorting());
  EXPECT_EQ(canvas.SortingOrder(), 3);
}

// Each script has the explanation at another place.
TEST_F(TutorialManagerTest, AnObjectStaysLiftedWhileAnyLiftLasts) {
  LogIn();
  SceneObject& object = SceneObject::Create("object", &Panels().FindCurrentPanel(PanelType::Main)->Host());
  const auto order = [&] {
    const auto* canvas = object.GetComponent<Canvas>();
    return canvas != nullptr && canvas->OverridesSorting() ? canvas->SortingOrder() : 0;
  };
  // Two lifts hold one object at the same time, tip at 105 and target at the default, which comes
  // out as 110. Dropping one must leave the order of the other in place; the canvas goes with the
  // last lift.
  CanvasLift tip, target;
  tip.Lift(object, {.SortingOrder = 105});
  target.Lift(object, {});
  EXPECT_EQ(order(), 110);
  tip.Drop();
  EXPECT_EQ(order(), 110);
  // The latest lift decides, not the highest: lifted again, tip brings the order down from 110 to
  // 105, and its drop brings 110 back.
  tip.Lift(object, {.SortingOrder = 105});
  EXPECT_EQ(order(), 105);
  tip.Drop();
  EXPECT_EQ(order(), 110);
  target.Drop();
  EXPECT_EQ(object.GetComponent<Canvas>(), nullptr);
}

TEST_F(TutorialManagerTest, TheScoreStandsOutWhileTheCoachExplainsAttacks) {
  LogIn();
  SceneObject& board = Templates::Create("TrainingBoard", &Panels().FindCurrentPanel(PanelType::Main)->Host());
  Script->Name = "Initial_WV";
  // Two steps share the name "close dialogue", but only the one after the attack dialogue lifts
  // the board. The name of a step alone therefore does not decide.
  for (const char* name : {"show dialogue - exp", "close dialogue", "show dialogue - attack", "close dialogue"}) {
    Script->Add(name, Hold);
  }
  ASSERT_TRUE(Start());
  std::string lifted;
  for (int i = 0; i < 4; ++i, Release()) {
    Frame();
    lifted += board.GetComponent<Canvas>() == nullptr ? '-' : '+';
  }
  EXPECT_EQ(lifted, "---+");
}

TEST_F(TutorialManagerTest, ARestartOfTheGameEndsTheTutorialAndItsWaits) {
  LogIn();
  int calls = 0;
  const auto count = [&] { ++calls; };
  // Three waits are left pending. After the restart a panel is opened and six frames pass, one
  // more than the five asked for, so a wait that survived would raise calls.
  TutorialUtils::WaitForPanelOpened(PanelType::Confirm, count);
  TutorialUtils::WaitForPanelOpened<GamePanelBase>(count);
  TutorialUtils::WaitFrames(5, count);
  Script->Add("a", Hold);
  ASSERT_TRUE(Start());
  Time::SetTimeScale(0);
  Phone->Game.StopTutorial();
  Frame();
  EXPECT_FALSE(Runner().IsAnyTutorialActive());
  EXPECT_EQ(Time::TimeScale(), 1);
  Open(PanelType::Confirm, std::make_shared<ConfirmPanelConfig>(nullptr, "T_EXIT_GAME_WARNING"));
  for (int frame = 0; frame < 6; ++frame) Frame();
  EXPECT_EQ(calls, 0);
}

TEST_F(TutorialManagerTest, WaitsForPanelsAndConditions) {
  LogIn();
  std::string log;
  const auto ask = [&] {
    Open(PanelType::Confirm, std::make_shared<ConfirmPanelConfig>(nullptr, "T_EXIT_GAME_WARNING"));
    Press("Confirm/no");
  };
  // A wait is used up by its first call, so this one registers itself anew from inside its own
  // callback. The wait for closing is not renewed, so two rounds of ask give "closed " only once.
  const std::function<void()> waitAgain = [&] {
    log += "opened ";
    TutorialUtils::WaitForPanelOpened(PanelType::Confirm, waitAgain);
  };
  TutorialUtils::WaitForPanelOpened(PanelType::Confirm, waitAgain);
  TutorialUtils::WaitForPanelOpened<BlankPanel>([&] { log += "blank "; });
  TutorialUtils::WaitForPanelClosed<GamePanel>([&] { log += "closed "; });
  ask();
  ask();
  EXPECT_EQ(log, "opened closed opened ");

  log.clear();
  bool isMet = true;
  TutorialUtils::WaitUntil([&] { return isMet; }, [&] { log += "met "; });
  TutorialUtils::WaitSeconds(0, [&] { log += "never "; });
  EXPECT_EQ(log, "") << "a step must not be released while it starts";
  Frame();
  Frame();
  EXPECT_EQ(log, "met ");
  // The renewed panel wait refers to locals of this test, so it must not outlive them.
  TutorialUtils::ClearAll();
}

// --- Savable tutorials

struct NamedTutorial : SavableTutorial {
  std::int32_t Version() const override { return 4; }
  std::string Type() const override { return "Named"; }
  std::int32_t ReturnToStep() const override { return Step; }
  std::int32_t SavedVersion() const override { return Saved; }
  // The three steps described here become four, the last one completing the tutorial. They refer
  // to each other by name: "count" returns to "question", and "question" lists "count" as a step
  // to repeat when it is resumed.
  CreatedSteps GetSteps() const override {
    return {Create("first").ShowPanel(PanelType::Main).SaveAs("home"),
            Create("question").DelayFrames(30).SaveAs("question", PanelType::Confirm, Question, {"count"}),
            Create("count").NameAs("count").RestoreTo("question").Execute([this] {
              ++Calls;
              return Promise<>();
            })};
  }

  const std::shared_ptr<ConfirmPanelConfig> Question =
      std::make_shared<ConfirmPanelConfig>(nullptr, "T_EXIT_GAME_WARNING");
  std::int32_t Step = 0;
  std::int32_t Saved = 0;
  mutable int Calls = 0;
};

TEST_F(TutorialManagerTest, ASavableTutorialResumesAtANamedStep) {
  LogIn();
  const auto tutorial = std::make_shared<NamedTutorial>();
  std::vector<std::optional<std::int32_t>> returns;
  for (const auto& step : tutorial->Steps()) returns.push_back(step->ReturnToStep);
  // Entry i is the step to go back to after a stop at step i. The third, "count", gives 1 rather
  // than 2 because of RestoreTo, and the last gives 4, the number of steps, which means done.
  EXPECT_EQ(returns, (std::vector<std::optional<std::int32_t>>{0, 1, 1, 4}));

  // Version is 4 and there are 4 steps. With 0 saved the tutorial is open even at step 4; with
  // version 4 it is done once the step reaches 4; with version 3 it is done even at step 0.
  const struct {
    std::int32_t Saved, Step;
    bool IsCompleted;
  } cases[] = {{0, 4, false}, {4, 3, false}, {4, 4, true}, {3, 0, true}};
  for (const auto& [saved, step, isCompleted] : cases) {
    tutorial->Saved = saved;
    tutorial->Step = step;
    EXPECT_EQ(tutorial->IsCompleted(), isCompleted) << saved << " " << step;
  }

  tutorial->Saved = 4;
  // Resuming at "question" runs "count" once on the way, and reaching "count" as a step runs it a
  // second time. Only then does its promise, which nobody settles, hold the runner.
  tutorial->Step = 1;
  ASSERT_TRUE(Runner().StartTutorial(tutorial));
  WaitForPanel(PanelType::Confirm);
  EXPECT_EQ(tutorial->Calls, 1) << "repeated, but without a hold";
  ASSERT_TRUE(FramesUntil([&] { return Runner().CurrentStepIndex() == 2; }));
  EXPECT_EQ(tutorial->Calls, 2);
  EXPECT_TRUE(Runner().ShouldWait()) << "the promise is pending";
}

struct ScreenTutorial : NamedTutorial {
  CreatedSteps GetSteps() const override {
    return {Create("ask").ShowPanel(PanelType::Confirm, Question),
            Create("dim").SetAlpha("dimmed", 0.25f),
            Create("close").ClosePanel(PanelType::Confirm).DisableBI(),
            Create("wait").WaitForPanelClosed(PanelType::Confirm).SaveWithEndpoint("battle/move"),
            Create("talk").ShowDialogue(/*id=*/-1, /*closeOnFinish=*/true),
            Create("rest").DelaySeconds(0.5f)};
  }
};

TEST_F(TutorialManagerTest, TheStepsOfASavableTutorialChangeTheScreen) {
  LogIn();
  auto& dimmed = SceneObject::Create("dimmed").AddComponent<CanvasGroup>();
  TutorialUtils::CacheTutorialObject("dimmed", &dimmed.Host());
  ASSERT_TRUE(Runner().StartTutorial(std::make_shared<ScreenTutorial>()));
  WaitForPanel(PanelType::Confirm);
  ASSERT_TRUE(FramesUntil([&] { return Stack() == "Main"; }));
  EXPECT_EQ(dimmed.Alpha(), 0.25f);
  ASSERT_TRUE(FramesUntil([&] { return Runner().CurrentStepIndex() == 5; })) << "no step waits for something missing";
  Pass(2);
  EXPECT_FALSE(Runner().IsAnyTutorialActive());
  // The six steps and the completing one make seven. "close" has DisableBI and "wait" is saved
  // with battle/move, so neither sends this request, which leaves five.
  EXPECT_EQ(CountRequests("player/savetutorial"), 5) << "with the last step, which completes the tutorial";
}

}  // namespace
}  // namespace Zemlo
