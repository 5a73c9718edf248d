/*
 * Drives a roll animator with three pots through start and result events and compares the pots'
 * state names at chosen moments. The pots share one controller, whose transitions pick a state by
 * trigger, pot index and result type, while a listener counts finished rolls. Times add up from
 * the start event: a second of cooking, a second of showing, then a merge or the end. The count
 * runs on through a test, so a second roll raises it to two.
 */
#include "engine/animation/Animator.h"
#include "parts/dormant/homeroll/roll/RollAnimationSwitcher.h"
#include "parts/dormant/homeroll/roll/RollAnimator.h"
#include "tests/parts/view/SmallGame.h"

namespace Parts {
namespace {

// Each state lasts one second.
constexpr std::string_view PotController = R"({
  "parameters": {"start": "trigger", "show_result": "trigger", "show_merge": "trigger", "end": "trigger",
                 "repeat": "trigger", "pot_index": 0, "result_type": 0, "fast": false},
  "start": "wait",
  "states": {"wait": {}, "cooking": {}, "show_normal": {}, "show_normal_pot_2": {}, "show_almost": {},
             "merge_pot_0": {}, "merge_pot_1": {}, "merge_pot_2": {}, "end": {}, "end_merged": {}},
  "transitions": [
    {"to": "cooking", "when": ["start"]},
    {"to": "show_normal", "when": ["show_result", "pot_index < 2"]},
    {"to": "show_normal_pot_2", "when": ["show_result", "pot_index == 2", "result_type == 0"]},
    {"to": "show_almost", "when": ["show_result", "pot_index == 2", "result_type > 0"]},
    {"to": "merge_pot_0", "when": ["show_merge", "pot_index == 0"]},
    {"to": "merge_pot_1", "when": ["show_merge", "pot_index == 1"]},
    {"to": "merge_pot_2", "when": ["show_merge", "pot_index == 2"]},
    {"from": "merge_pot_0", "to": "end_merged", "when": ["end"]},
    {"from": "merge_pot_1", "to": "end_merged", "when": ["end"]},
    {"from": "merge_pot_2", "to": "end_merged", "when": ["end"]},
    {"to": "end", "when": ["end"]},
    {"to": "wait", "when": ["repeat"]}]})";

struct FinishedRolls : Tracked, IEventListener<DicesRollAnimationFinishedEvent> {
  void OnEvent(DicesRollAnimationFinishedEvent&) override { ++Count; }
  int Count = 0;
};

class RollAnimatorTest : public SmallGame {
 protected:
  RollAnimatorTest() {
    std::vector<std::string> errors;
    const auto controller = AnimationController::Read(PotController, errors);
    // errors.front() is evaluated only when the expectation fails, so an empty list is not
    // accessed.
    EXPECT_TRUE(errors.empty()) << errors.front();
    // Created inactive and switched on after the references are filled, so the animator does not
    // start with unset fields.
    SceneObject& object = SceneObject::Create("pots", Root, false);
    Rolls = &object.AddComponent<RollAnimator>();
    for (const std::string number : {"1", "2", "3"}) {
      auto& pot = *Pots.emplace_back(&Add<Animator>("pot" + number));
      pot.SetController(controller);
      Refer(*Rolls, ("_pot" + number + "Animator").c_str(), pot);
      Refer(*Rolls, ("_switcher" + number).c_str(), pot.Host().AddComponent<RollAnimationSwitcher>());
    }
    for (const char* sound : {"_flameAudio", "_boilingAudio", "_lostSound"}) {
      Refer(*Rolls, sound, SceneObject::Create(sound, Root, false));
    }
    object.SetActive(true);
    Core->EventsHub->Subscribe<DicesRollAnimationFinishedEvent>(&Finished);
  }
  void Cook() { Rise<DicesStartRollingEvent>(); }
  // Takes one symbol per pot, in pot order; an empty list stands for a failed roll.
  void Answer(std::vector<std::int32_t> symbols) { Rise<DicesShowRollingResultEvent>(std::move(symbols)); }
  std::string States() const {
    std::string states;
    for (const Animator* pot : Pots) states += (states.empty() ? "" : " ") + pot->CurrentState();
    return states;
  }

  RollAnimator* Rolls;
  std::vector<Animator*> Pots;
  FinishedRolls Finished;
};

TEST_F(RollAnimatorTest, RevealsWhenBothTheDishAndTheAnswerAreReady) {
  Cook();
  Play(0.5);
  Answer({5, 1, 3});
  // At 0.8 seconds the dish still cooks, so the answer has to be kept; at 1.2 seconds cooking is
  // over and it shows.
  Play(0.3);
  EXPECT_EQ(States(), "cooking cooking cooking") << "the answer came first";
  Play(0.4);
  EXPECT_EQ(States(), "show_normal show_normal show_normal_pot_2");
  Play(3);
  EXPECT_EQ(Finished.Count, 1);

  Cook();
  Play(2);
  EXPECT_EQ(States(), "cooking cooking cooking") << "the answer is late";
  // The first two symbols match, so the third pot gets a result_type above 0 and plays
  // show_almost. With 5, 1, 3 it stayed at 0.
  Answer({5, 5, 3});
  Play(0.1);
  EXPECT_EQ(States(), "show_normal show_normal show_almost");
  Play(3);
  EXPECT_EQ(Finished.Count, 2);
}

TEST_F(RollAnimatorTest, MergesThreeEqualSymbols) {
  Cook();
  Answer({6, 6, 6});
  // One second of cooking and one of showing put 2.3 seconds into the merge; at 3.3 seconds the
  // merge is over.
  Play(2.3);
  EXPECT_EQ(States(), "merge_pot_0 merge_pot_1 merge_pot_2");
  Play(1);
  EXPECT_EQ(States(), "end_merged end_merged end_merged");
  Play(1.2);
  EXPECT_EQ(Finished.Count, 1);

  Cook();
  Answer({});
  Play(2.3);
  EXPECT_EQ(States(), "end end end") << "a failed roll is no win";
}

TEST_F(RollAnimatorTest, ShowsAnAnswerThatComesAfterAPause) {
  Cook();
  Play(0.5);
  // The pause throws the pots back to wait while the roll is still open, so the answer shows at
  // once instead of after the remaining cooking time.
  Application::SetPaused(true);
  Application::SetPaused(false);
  EXPECT_EQ(States(), "wait wait wait");
  Answer({5, 1, 3});
  Play(0.1);
  EXPECT_EQ(States(), "show_normal show_normal show_normal_pot_2");
}

}  // namespace
}  // namespace Parts
