/*
 * Shows the real battle screen on a canvas and checks its scores, controls and sounds. A change
 * takes two steps, as in play: Receive updates the battle log, then an event tells the panel about
 * it. The panel holds back the player's own points until the dice have shown them, and
 * DelayedScore is the part still held. Frames moves both the core and the scene, so nothing on
 * screen changes before it has run.
 */
#include "engine/app/Application.h"
#include "engine/controls/Button.h"
#include "engine/driver/OnScreen.h"
#include "engine/frame/FrameLoop.h"
#include "engine/sound/AudioEmitter.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Theme.h"
#include "game/battle/panels/line/BattlePanel.h"
#include "game/battle/panels/penalty/BattlePenaltyLogs.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"
#include "tests/game/battle/BattleLogicFixture.h"

namespace Zemlo {
namespace {

// The screen of line 1 of battle 11. The player, 2, fights on the right.
class BattlePanelTest : public BattleLogicTest {
 protected:
  BattlePanelTest() {
    Set("change_sides_in_battle,true");
    Receive(R"({"ts":1700,"player":{"id":2,"name":"Ola","guild":9,"is_tut":false},"setup":{"lines_count":3},
                "battle_log":{"11":{"typ":"battle","guild1":5,"guild2":9,"side1":"Left","side2":"Right",
                  "livets":1000,"linesec":600,"linescnt":3,"fighters":{
                    "0":[],"1":[{"id":1,"tm":1,"sc":300,"ow":1},{"id":2,"tm":2,"sc":100,"ow":1}],"2":[]}}}})");
    Theme::Load(Application::ContentFolder() / "theme.json");
    Screen::SetSize({1080, 1920});
    SceneObject& canvas = SceneObject::Create("Canvas");
    canvas.AddComponent<Canvas>();
    // Keeps the panel from becoming active before Setup has given it its battle and line.
    canvas.SetActive(false);
    Panel = Templates::Create("Battle", &canvas).GetComponent<BattlePanel>();
    Panel->Setup(std::make_shared<BattlePanelConfig>(11, 1), 0);
    canvas.SetActive(true);
    Frames(0.5);
  }

  void Frames(double seconds) {
    constexpr double Frame = 1.0 / 30;
    for (int left = static_cast<int>(std::round(seconds / Frame)); left > 0; --left) {
      Core->Tick();
      FrameLoop::Step(Frame);
    }
  }

  // The server has raised a fighter's score.
  struct Gain {
    std::int64_t Id = 0;
    std::int64_t Points = 0;
    bool IsForced = false;
    std::int32_t Line = 1;
  };
  void Score(Gain gain) {
    const auto fighter = Fight()->Actions()->GetFighterAtLine(gain.Id, 1);
    // Has to be read before Receive overwrites it, because the event carries both the old and the
    // new score.
    const std::int64_t before = fighter->Score.Value();
    const std::int64_t now = before + gain.Points;
    const std::string id = std::to_string(gain.Id);
    Receive(R"({"battle_log":{"11":{"fighters":{"1":[{"id":)" + id + R"(,"sc":)" + std::to_string(now) + "}]}}}}");
    auto data = std::make_shared<BattleData>();
    data->BattleId = 11;
    data->LineIndex = gain.Line;
    data->IsMyPlayerData = gain.Id == 2;
    const BattleData::Fighter changed{
        .Id = gain.Id, .BattleId = 11, .LineIndex = gain.Line, .CurrentScore = now, .PreviousScore = before};
    // Player 2 is in team 2 and any other id is put into team 1, so only fighters 1 and 2 fit
    // here.
    BattleData::Line line{.LineIndex = gain.Line};
    (gain.Id == 2 ? line.FightersTeam2 : line.FightersTeam1) = {changed};
    data->Lines = {line};
    Core->EventsHub->Rise(std::make_shared<BattleActionEventData>(std::move(data), gain.IsForced));
    Frames(1);
  }
  // Reports that the dice have shown these points, which lets the panel add what it has held back.
  void ShowRoll(std::int64_t points) {
    Core->EventsHub->Rise(std::make_shared<ScoreUpdateExecute>(1, Vector2{500, 500}, points));
    Frames(2);
  }
  std::string Scores() const {
    return *OnScreen::TextOf(OnScreen::Get("leftTeam/score")) + " : " +
           *OnScreen::TextOf(OnScreen::Get("rightTeam/score"));
  }

  BattlePanel* Panel = nullptr;
};

TEST_F(BattlePanelTest, TheOwnRollCountsWhenTheDiceHaveShownIt) {
  EXPECT_EQ(Scores(), "300 : 100");
  // The log now says 150 but the screen stays at 100, with 50 held. The later 20 are added to the
  // held points, so a single report of 70 brings the screen to 170.
  Score({.Id = 2, .Points = 50});
  EXPECT_EQ(Panel->DelayedScore(), 50);
  EXPECT_EQ(Scores(), "300 : 100");

  Score({.Id = 1, .Points = 7});
  EXPECT_EQ(Scores(), "307 : 100") << "another player's attack";

  Score({.Id = 2, .Points = 20});
  EXPECT_EQ(Panel->DelayedScore(), 70) << "the bonus of a critical hit";
  EXPECT_EQ(Scores(), "307 : 100");

  ShowRoll(70);
  EXPECT_EQ(Panel->DelayedScore(), 0);
  EXPECT_EQ(Scores(), "307 : 170");
}

TEST_F(BattlePanelTest, AForcedUpdateShowsAtOnce) {
  Score({.Id = 2, .Points = 50, .IsForced = true});
  EXPECT_EQ(Panel->DelayedScore(), 0);
  EXPECT_EQ(Scores(), "300 : 150");
}

TEST_F(BattlePanelTest, IgnoresOtherLines) {
  Score({.Id = 2, .Points = 50, .Line = 0});
  EXPECT_EQ(Panel->DelayedScore(), 0);
}

TEST_F(BattlePanelTest, HidingTheScreenReleasesTheRoll) {
  Score({.Id = 2, .Points = 50});
  // No dice will report to a hidden panel, so the held points are dropped and the full 150 appears
  // when it is shown again. Keeping the screen awake ends and returns with the panel as well.
  Panel->Host().SetActive(false);
  EXPECT_EQ(Panel->DelayedScore(), 0);
  EXPECT_FALSE(Screen::IsKeptAwake());
  Panel->Host().SetActive(true);
  Frames(0.5);
  EXPECT_EQ(Scores(), "300 : 150");
  EXPECT_TRUE(Screen::IsKeptAwake());
}

// A restart clears the settings.
TEST_F(BattlePanelTest, TheBackButtonReturnsAfterAGiftEvenWithoutSettings) {
  const auto& back = *OnScreen::Get("controls/back").GetComponent<Button>();
  const auto move = std::make_shared<BattleMove>();
  move->Type.Update(RollSlotType::Gift);
  Set("block_back_button,true");
  Core->EventsHub->RiseAs(move);
  Frames(0.1);
  EXPECT_FALSE(back.IsInteractable());
  // The setting is switched off between the block and the end of the dice. The button must be
  // released all the same, or it would stay locked.
  Set("block_back_button,false");
  Core->EventsHub->Rise(std::make_shared<DiceAnimationFinishedEventData>(move));
  Frames(0.1);
  EXPECT_TRUE(back.IsInteractable());
}

TEST_F(BattlePanelTest, ShowsWhatThePlayerCanDoOnTheLine) {
  EXPECT_EQ(OnScreen::Find("dock/dice/button").size(), 1U);
  SetTime(2200);
  Receive(R"({"battle_log":{"11":{"finline":2,"r2":1}}})");
  Frames(2);
  EXPECT_TRUE(OnScreen::Find("dock/dice/button").empty());
  EXPECT_EQ(OnScreen::Find("dock/end").size(), 1U);
  EXPECT_TRUE(OnScreen::Find("clock/time").empty());
}

// The last line, which ends at 2800 with a penalty.
class LastLineTest : public BattlePanelTest {
 protected:
  void Show(std::int64_t now) {
    Set("penalty_seconds_before_end,30");
    SetTime(now);
    Panel->Host().SetActive(false);
    Panel->Setup(std::make_shared<BattlePanelConfig>(11, 2), 0);
    Panel->Host().SetActive(true);
    Frames(2);
  }
  // Sends only the result. The caller sets the time first, as the sounds depend on how long ago
  // the line ended.
  void Win() {
    Receive(R"({"battle_log":{"11":{"finline":3,"line_res":[0,0,-2],"r2":2}}})");
    Frames(2);
  }
  // Lists each emitter that has been given a sound, in the fixed order of the names and not in the
  // order of playing. Earlier sounds stay in the list, so it grows from step to step.
  static std::string Heard() {
    std::string sounds;
    for (const std::string sound : {"whistleSound", "net", "cheer", "victory", "defeat"}) {
      const auto* emitter = OnScreen::Get("end/" + sound).GetComponent<AudioEmitter>();
      if (emitter->Playing() != AudioInstance()) sounds += sound + " ";
    }
    return sounds;
  }
};

TEST_F(LastLineTest, ItsEndIsHeardWhenItHappens) {
  // The line ends at 2800 and its window opens at 2770, so the screen is open one second before
  // the whistle. The result at 2802 brings net and cheer, and victory has followed by 2809.
  Show(2769);
  SetTime(2771);
  Frames(2);
  EXPECT_EQ(Heard(), "whistleSound ");
  SetTime(2802);
  Win();
  EXPECT_EQ(Heard(), "whistleSound net cheer ");
  SetTime(2809);
  Frames(2);
  EXPECT_EQ(Heard(), "whistleSound net cheer victory ");
}

TEST_F(LastLineTest, WhoComesLaterHearsNothing) {
  SetTime(3000);
  // The result is in the log before the screen turns to this line, so there is no change to play a
  // sound for.
  Win();
  Show(3000);
  EXPECT_EQ(Heard(), "");
}

TEST(BattlePenaltyLogsTest, TheEntriesShareTheWindow) {
  // The step is the window divided by the gaps between entries: 30 / 3 = 10. Halves go to the even
  // number, so 30 / 4 = 7.5 gives 8 and 25 / 2 = 12.5 gives 12. A single entry has no gap, and the
  // step is 0 instead of a division by zero.
  EXPECT_EQ(BattlePenaltyLogs::StepOf(30, 4), 10);
  EXPECT_EQ(BattlePenaltyLogs::StepOf(30, 5), 8);
  EXPECT_EQ(BattlePenaltyLogs::StepOf(25, 3), 12);
  EXPECT_EQ(BattlePenaltyLogs::StepOf(30, 1), 0);
}

}  // namespace
}  // namespace Zemlo
