/*
 * Tests the panels of a critical hit and of the penalty shot: aiming, shields, sound, closing and
 * the events they send. The fixtures open a panel with a prepared result, press or drag, run
 * frames and then read the state of the scene's animator, where "goal" or "save" is followed by
 * the target, 0 for the left one to 2 for the right. CritEvents records what the panel announces.
 * Loops over several cases destroy the panel after each of them, so that the next one is found by
 * name without doubt.
 */
#include "engine/animation/Animator.h"
#include "engine/sound/AudioMixer.h"
#include "framework/audio/FMODAudioManager.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/panels/penalty/PenaltyShotFinished.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/shell/contracts/ShellUpdateEvents.h"
#include "game/shell/settings/ProductLocalData.h"
#include "parts/core/counters/PlayerStats.h"
#include "tests/game/battle/crit/CritTestBase.h"

namespace Zemlo {
namespace {

struct CritEvents : Tracked,
                    IEventListener<XpUpdateDelay>,
                    IEventListener<XpUpdateExecute>,
                    IEventListener<ScoreUpdateExecute>,
                    IEventListener<SkipHeroAttackEventData>,
                    IEventListener<PenaltyShotFinished> {
  // Writes the events into one text with their numbers, so a comparison covers their order and
  // shows repeated ones. Finished shots are counted apart.
  explicit CritEvents(EventsHub& hub) {
    hub.Subscribe<XpUpdateDelay>(this);
    hub.Subscribe<XpUpdateExecute>(this);
    hub.Subscribe<ScoreUpdateExecute>(this);
    hub.Subscribe<SkipHeroAttackEventData>(this);
    hub.Subscribe<PenaltyShotFinished>(this);
  }
  void OnEvent(XpUpdateDelay& xp) override { Add("hold", xp.UpdateNumbers.front()); }
  void OnEvent(XpUpdateExecute& xp) override { Add("xp", xp.UpdateNumbers.front()); }
  void OnEvent(ScoreUpdateExecute& score) override { Add("score", score.Amount); }
  void OnEvent(SkipHeroAttackEventData& attack) override { Add("skip", attack.AttackerId); }
  void OnEvent(PenaltyShotFinished&) override { ++FinishedShots; }
  void Add(std::string_view what, std::int64_t number) { Log += std::string(what) + std::to_string(number) + " "; }

  std::string Log;
  int FinishedShots = 0;
};

// An audio manager with default settings, enough to put one into the scene.
class PlainAudio : public Halvik::FMODAudioManager {
  const Halvik::FMODAudioSettings& Settings() const override { return _settings; }

  Halvik::FMODAudioSettings _settings;
};

class CritPanelsTest : public CritTestBase {
 protected:
  // A hit worth 50 points and 10 XP. The shields are those that the opponent has left after the
  // hit, which matters when it is blocked.
  static std::shared_ptr<CritResult> Hit(bool isBlocked = false, std::int32_t shields = 0) {
    auto result = std::make_shared<CritResult>();
    result->OpponentId = 1;
    result->Score = 50;
    result->Xp = 10;
    result->Blocked = isBlocked;
    result->OpponentShieldsLeft = shields;
    return result;
  }
  static std::string Shot() { return OnScreen::Get("shot/scene").GetComponent<Animator>()->CurrentState(); }

  // Core belongs to a base class and so exists already. The listener is in place before a panel
  // can open.
  CritEvents Events{*Core->EventsHub};
};

TEST_F(CritPanelsTest, EveryExitReleasesTheCountersOnce) {
  for (const bool isCollected : {true, false}) {
    Events.Log.clear();
    Closed = 0;
    auto& panel = Open("CritAttack", Hit());
    // Opening holds back the XP under update number 7, and nothing has been released yet.
    EXPECT_EQ(Events.Log, "hold7 ");
    EXPECT_EQ(OnScreen::TextOf(OnScreen::Get("opponent/name")), "Ida");
    Press("aim/leftTarget");
    Frames(2);
    ASSERT_TRUE(IsShown("collect"));
    // The two ways out: the button, or a panel that is simply switched off.
    isCollected ? Press("collect") : panel.Host().SetActive(false);
    Frames(0.1);
    // Both ways release the XP, the score and the attack exactly once, but only the button counts
    // as closing.
    EXPECT_EQ(Events.Log, "hold7 xp7 score50 skip2 ");
    EXPECT_EQ(Closed, isCollected ? 1 : 0);
    panel.Host().Destroy();
    Frames(0.1);
  }
}

TEST_F(CritPanelsTest, ShieldsCoverTheTargets) {
  struct Case {
    bool IsBlocked;
    std::int32_t Shields;
    std::string Expected;
    std::string Shot;
  };
  // Expected gives the left, middle and right shields. The ball always goes to the middle, so a
  // goal needs a gap there: two shields stand at the sides, 101. A save needs a shield there, and
  // the one that is lost with it still counts: two left make three, 111, and none left make one,
  // 010.
  for (const Case& at : {Case{false, 2, "101", "goal1"},
                         {true, 2, "111", "save1"},
                         {true, 0, "010", "save1"},
                         {false, 1, "100", "goal1"}}) {
    auto& panel = Open("CritAttack", Hit(at.IsBlocked, at.Shields));
    Press("aim/middleTarget");
    Frames(0.1);
    std::string shields;
    for (const char* shield : {"scene/leftShield", "scene/middleShield", "scene/rightShield"}) {
      shields += std::to_string(OnScreen::Get(shield).GetComponent<MultiSwitch>()->State());
    }
    EXPECT_EQ(shields, at.Expected);
    EXPECT_EQ(Shot(), at.Shot);
    panel.Host().Destroy();
    Frames(0.1);
  }
}

TEST_F(CritPanelsTest, AShieldIsLostWithTheSave) {
  struct Case {
    bool IsBlocked;
    std::int32_t Left;
    int Before;
  };
  // Before is what the player sees first: the shields left, plus the one that a blocked shot will
  // cost. A goal costs none.
  for (const Case& at : {Case{true, 0, 1}, {true, 2, 3}, {false, 2, 2}, {false, 0, 0}}) {
    auto& panel = Open("CritAttack", Hit(at.IsBlocked, at.Left));
    const auto shields = [] {
      int count = 0;
      for (int index = 0; index < 5; ++index) {
        count += OnScreen::Get("shield" + std::to_string(index)).GetComponent<MultiSwitch>()->State();
      }
      return count;
    };
    EXPECT_EQ(shields(), at.Before);
    Press("aim/middleTarget");
    Frames(0.5);
    // Half a second after the shot the shield is still there; it goes only once the ball has been
    // stopped.
    EXPECT_EQ(shields(), at.Before);
    Frames(1.5);
    EXPECT_EQ(shields(), at.Left);
    panel.Host().Destroy();
    Frames(0.1);
  }
}

TEST_F(CritPanelsTest, TheBattleBelowIsSilent) {
  SceneObject::Create("audio").AddComponent<PlainAudio>();
  // Plays a cheer, mixes a stretch of sound and looks for a sample above 0.001 in either
  // direction. The cheer is stopped each time, so that it cannot be heard in the next check.
  const auto isCheerHeard = [&] {
    const AudioInstance cheer = AudioRuntime::Play("event:/pitch/cheer");
    Frames(0.1);
    std::vector<float> samples(AudioMixer::Rate);
    AudioRuntime::Mix(samples);
    cheer.Stop(false);
    return std::ranges::any_of(samples, [](float sample) { return std::abs(sample) > 0.001f; });
  };
  // Proves that the cheer can be heard at all; otherwise the silence below would mean nothing.
  EXPECT_TRUE(isCheerHeard());
  auto& panel = Open("CritAttack", Hit());
  // Leaves time for the change of volume, here and after the panel is switched off.
  Frames(0.3);
  EXPECT_FALSE(isCheerHeard());
  panel.Host().SetActive(false);
  Frames(0.3);
  EXPECT_TRUE(isCheerHeard());
}

TEST_F(CritPanelsTest, AReusedPanelCanBePlayedAgain) {
  auto& panel = Open("CritAttack", Hit());
  Press("aim/leftTarget");
  Frames(2);
  Press("collect");
  // The same panel gets a blocked hit after a goal, so a leftover of the first game would show as
  // a visible button or a wrong shot.
  panel.Setup(std::make_shared<CritAttackConfig>(Hit(true), false, 8, 11, 1, nullptr), 0);
  panel.Host().SetActive(true);
  Frames(0.1);
  EXPECT_FALSE(IsShown("collect"));
  Press("aim/rightTarget");
  Frames(0.1);
  EXPECT_EQ(Shot(), "save2");
}

// --- Aiming

TEST_F(CritPanelsTest, TheFingerAimsTheBall) {
  constexpr Vector2 Ball{0, -430};
  struct Case {
    const char* What;
    Vector2 End;
    std::string Shot;
  };
  // A pull backwards is reversed: from the ball to {320, -800} is down and to the right, so the
  // shot goes up and to the left, to target 0. The weak drag moves only 30 and 60 units and does
  // not shoot.
  for (const Case& at : {Case{"towards the goal", {310, 300}, "goal2"},
                         {"pulled back, as in a slingshot", {320, -800}, "goal0"},
                         {"between the targets", {0, 200}, "goal1"},
                         {"far outside", {-530, 500}, "goal1"},
                         {"too weak", {30, -490}, "ready"},
                         {"let go over the title", {0, 900}, "ready"}}) {
    auto& panel = Open("CritAttack", Hit());
    Drag({Ball, Lerp(Ball, at.End, 0.5f), at.End});
    Frames(0.2);
    EXPECT_EQ(Shot(), at.Shot) << at.What;
    if (at.Shot == "ready") {
      // A cancelled drag must leave the panel ready for another try.
      Press("aim/leftTarget");
      Frames(0.1);
      EXPECT_EQ(Shot(), "goal0") << "after a cancelled shot";
    }
    panel.Host().Destroy();
    Frames(0.1);
  }
}

// --- The penalty

class PenaltyShotTest : public CritPanelsTest {
 protected:
  PenaltyShotTest() {
    // The flag for a shot in progress is part of the product's local data, so that manager takes
    // the place of the plain one before a panel opens.
    Core->RemoveService<LocalDataManager>();
    Product = std::make_shared<ProductLocalDataManager>(
        nullptr, JsonFileLocalDataStorage::Create(*Core, "penalty", "penalty"), nullptr, nullptr);
    Core->AddService<LocalDataManager>(Product);
  }
  void EndLine(int result) {
    // Ends the second line of battle 11: EndLine(-2) sends the results [0,-2].
    Receive(R"({"battle_log":{"11":{"finline":2,"line_res":[0,)" + std::to_string(result) + "]}}}");
    Frames(0.1);
  }

  std::shared_ptr<ProductLocalDataManager> Product;
};

TEST_F(PenaltyShotTest, TheLineDecidesTheShot) {
  struct Case {
    int Result;  // negative: guild 9 has won
    std::string Shot;
  };
  for (const Case& at : {Case{-2, "goal2"}, {2, "save2"}, {0, "save2"}}) {
    // Puts the battle back to one finished line, because the case before has ended the second.
    Receive(R"({"battle_log":{"11":{"finline":1}}})");
    auto& panel = Open("PenaltyShot");
    EXPECT_TRUE(Product->PenaltyShotInProgress);
    Press("aim/rightTarget");
    Frames(0.1);
    // The choice alone does not shoot. The panel waits for the result of the line, which decides
    // between goal and save.
    EXPECT_EQ(Shot(), "whistle");
    EndLine(at.Result);
    EXPECT_EQ(Shot(), at.Shot);
    Frames(0.5);
    EndLine(at.Result);  // another update does not repeat the shot
    Frames(1.2);
    EXPECT_TRUE(IsShown("collect"));
    EXPECT_FALSE(Product->PenaltyShotInProgress);
    // Reads the count and resets it in one step, so each case has to finish exactly one shot of
    // its own.
    EXPECT_EQ(std::exchange(Events.FinishedShots, 0), 1);
    panel.Host().Destroy();
    Frames(0.1);
    Events.FinishedShots = 0;
  }
}

TEST_F(PenaltyShotTest, WithoutAChoiceTheBallFliesWhenTheLineEnds) {
  Open("PenaltyShot");
  // At 2198 the panel still waits, and by 2203 the ball has to be on its way without a choice by
  // the player.
  SetTime(2197);
  Pass(1);
  EXPECT_EQ(Shot(), "ready");
  Pass(5);
  EXPECT_NE(Shot(), "ready");
  // Once the ball flies, a target can no longer be chosen.
  EXPECT_TRUE(OnScreen::Find("aim/leftTarget").empty());
  EndLine(-2);
  // Only the beginning is compared, because the player has not picked a target.
  EXPECT_TRUE(Shot().starts_with("goal")) << Shot();
}

TEST_F(PenaltyShotTest, ClosingItEndsTheShot) {
  auto& panel = Open("PenaltyShot");
  panel.Close();
  Frames(0.1);
  EXPECT_FALSE(Product->PenaltyShotInProgress);
  // Closing without a shot still reports the end once, so whoever waits for it can go on.
  EXPECT_EQ(Events.FinishedShots, 1);
  // Well past the time at which an open panel would have shot by itself.
  SetTime(2300);
  Pass(3);  // nothing is shot any more
}

}  // namespace
}  // namespace Zemlo
