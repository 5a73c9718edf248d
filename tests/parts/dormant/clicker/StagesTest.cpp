/*
 * Builds mini-game stages from JSON text, plays them with simulated clicks and fixed time steps,
 * and compares cursor, score, bonus and end result. Stage joins a common bar with the members of
 * one stage type and sends the text through the controller's parser and the factory; Started also
 * begins the game. A tap alone takes no game time, because the clock advances through Tick. The
 * last tests leave play aside and check which configs are refused, how bonuses become percentages
 * and which settings entry wins.
 */
#include <gtest/gtest.h>

#include "framework/data/Json.h"
#include "parts/dormant/clicker/model/config/StageConfigs.h"
#include "parts/dormant/clicker/model/controller/ClickerMiniGamesController.h"
#include "parts/dormant/clicker/model/controller/FactoryCollectionOfStages.h"
#include "parts/dormant/clicker/model/kinds/StageCaches.h"
#include "parts/dormant/clicker/model/settings/ClickerMiniGamesConfig.h"

namespace Parts::ClickerMiniGames {

namespace {

using enum ProgressBarActionElementType;

// Four zones of equal size, so each covers a quarter of the bar: Bad up to 0.25, Awesome up to
// 0.5, Good up to 0.75 and Awesome up to 1. The positions used in the tests depend on these
// borders. The text has no outer braces because Stage puts it between the type and the other
// members.
constexpr const char* FourZones =
    R"("ProgressBarActionConfig": {"Elements": [{"Size": 1, "Type": "Bad"}, {"Size": 1, "Type": "Awesome", "RatingValue": 3},
       {"Size": 1, "Type": "Good", "RatingValue": 1}, {"Size": 1, "Type": "Awesome", "RatingValue": 3}]},
       "GameDuration": 10, "MaxScoreModifier": 1)";

// The members are the inside of a JSON object, without braces or a leading comma. The result is
// null when the factory refuses the config, which some tests expect.
std::shared_ptr<IStageGameBase> Stage(const std::string& type, const std::string& members) {
  const std::string text = R"({"StageType": ")" + type + "\", " + FourZones + ", " + members + "}";
  return FactoryCollectionOfStages::GetGame(
      ClickerMiniGamesController::DeserializeConfig(text, VisualizationType::Slicing));
}

// Uses the stage without a null check, so the members must describe one that the factory accepts.
std::shared_ptr<IStageGameBase> Started(const std::string& type, const std::string& members) {
  auto stage = Stage(type, members);
  stage->StartGame();
  return stage;
}

// There is no tick between press and release, so both happen at the same cursor position.
void Tap(IStageGameBase& stage) {
  stage.ClickStart();
  stage.ClickEnd();
}

// Ticks until the cursor has reached the position.
void RunTo(IStageGameBase& stage, float position) {
  // The limit of 1000 ticks is 10 seconds of play, so a cursor that never arrives cannot hang the
  // test. The cursor may stop up to one tick past the position, which is 0.005 at a speed of 0.5,
  // so a target should not lie right before a zone border.
  for (int tick = 0; tick < 1000 && stage.IsInProgress() && stage.ActionCursorPosition() < position; ++tick) {
    stage.Tick(0.01f);
  }
}

}  // namespace

TEST(ClickerStages, OneClickTakesTheBonusOfTheZoneUnderTheCursor) {
  const std::string members =
      R"("MovePerSeconds": 0.5, "ListBonusAmount": {"Bonuses": [{"Type": "Awesome", "Bonus": 1}, {"Type": "Good", "Bonus": 0.5}]})";
  // 0.1 lies in the Bad zone, which has no entry in the bonus list and gives 0; 0.4 is Awesome and
  // gives 1; 0.6 is Good and gives 0.5. A click without a bonus still ends the stage with Success.
  const std::pair<float, float> cases[] = {{0.1f, 0}, {0.4f, 1}, {0.6f, 0.5f}};
  for (const auto& [position, bonus] : cases) {
    const auto stage = Started("OneClick", members);
    RunTo(*stage, position);
    Tap(*stage);
    EXPECT_EQ(stage->EndGameResult(), StageGameEndResult::Success);
    EXPECT_EQ(stage->Bonus(), bonus) << position;
    const float time = stage->TotalTime();
    // A tick after the end must not add to the time played.
    stage->Tick(1);
    EXPECT_EQ(stage->TotalTime(), time);
  }
}

TEST(ClickerStages, OneClickZonesCountsEveryHitButEachZoneOnce) {
  const auto stage = Started("StageOneClickZones", R"("MovePerSeconds": 0.5, "EndGameWhenBonusFull": 1)");
  RunTo(*stage, 0.3f);
  // Both taps fall into the first Awesome zone, and the second adds nothing: the score stays 1 and
  // the bonus stays at half.
  Tap(*stage);
  Tap(*stage);
  EXPECT_EQ(stage->Score(), 1);
  EXPECT_EQ(stage->Bonus(), 0.5f);
  // 0.8 is in the second Awesome zone. Its half fills the bonus to 1 although the Good zone in
  // between was never hit.
  RunTo(*stage, 0.8f);
  Tap(*stage);
  stage->Tick(0.01f);
  EXPECT_EQ(stage->EndGameResult(), StageGameEndResult::Success);
  EXPECT_EQ(stage->Bonus(), 1) << "the last hit counts";
}

TEST(ClickerStages, OneClickZonesSpendsATryOnABadZone) {
  // Without EndGameWhenBonusFull the stage has to end for another reason. The tap at 0.1 hits the
  // Bad zone and the one at 0.3 an Awesome zone, so two taps are used up for half the bonus, long
  // before the 10 seconds are over.
  const auto stage = Started("StageOneClickZones", R"("MovePerSeconds": 0.5)");
  RunTo(*stage, 0.1f);
  Tap(*stage);
  RunTo(*stage, 0.3f);
  Tap(*stage);
  stage->Tick(0.01f);
  EXPECT_TRUE(stage->IsEnded());
  EXPECT_EQ(stage->Bonus(), 0.5f);
}

TEST(ClickerStages, RepeatingClickIsWonAtTheEndOfTheBar) {
  const std::string members =
      R"("TapAddAmount": 0.3, "SubtractProgressPerSeconds": -0.1, "FinishGameWhenReachMaxProgress": "true")";
  const auto won = Started("RepeatingClick", members);
  // Three taps would reach 0.9, the fourth goes past the end of the bar at 1. With no ticks in
  // between, the loss of 0.1 per second cannot eat into the progress.
  for (int tap = 0; tap < 4; ++tap) Tap(*won);
  won->Tick(0.01f);
  EXPECT_TRUE(won->IsEnded());
  EXPECT_EQ(won->Bonus(), 1);

  const auto lost = Started("RepeatingClick", members);
  // Eleven seconds outlast the GameDuration of 10. Running out of time counts as Success too, so a
  // loss shows in the bonus of 0 and not in the end result.
  for (int tick = 0; tick < 11; ++tick) lost->Tick(1);
  EXPECT_EQ(lost->EndGameResult(), StageGameEndResult::Success);
  EXPECT_EQ(lost->Bonus(), 0);
}

TEST(ClickerStages, RepeatingClickZonesScoresEachTapAndTurnsAtTheEnds) {
  const auto stage = Started("RepeatingClickZones", R"("MovePerSeconds": 0.5, "CursorBackXTimes": 2)");
  float positions[7] = {};
  for (float& position : positions) {
    // 100 ticks of 0.01 at a speed of 0.5 move the cursor by half the bar between two taps. The
    // seven rounds take 7 seconds and stay within the game time.
    for (int tick = 0; tick < 100; ++tick) stage->Tick(0.01f);
    position = stage->ActionCursorPosition();
    Tap(*stage);
  }
  // The cursor turns at the right end and again at the left end, which uses up both turns of
  // CursorBackXTimes. On reaching the right end once more it stays there, hence the repeated 1.
  const float expected[] = {0.5f, 1, 0.5f, 0, 0.5f, 1, 1};
  for (int at = 0; at < 7; ++at) EXPECT_NEAR(positions[at], expected[at], 0.05f) << at;
  // Three taps in the last zone give 3 points each. The check is for at least 9 because the taps
  // near 0.5 lie on the border of two scoring zones and can add more.
  EXPECT_GE(stage->Score(), 9) << "three taps at the right end";
}

TEST(ClickerStages, TapAndHoldFollowsTheButton) {
  const auto stage = Started("TapAndHold", R"("MoveCursorPerSecondWhenTap": 0.5, "GlobalChangeProgressPerSeconds": -0.1,
      "ChangeProgress": {"ChangeProgressTime": 0.5})");
  stage->ClickStart();
  stage->Tick(1);
  // While the button is held both speeds apply: 0.5 - 0.1 = 0.4 after one second. That is inside
  // the first Awesome zone, whose RatingValue of 3 is the expected score.
  EXPECT_NEAR(stage->ActionCursorPosition(), 0.4f, 0.001f);
  EXPECT_NEAR(stage->Score(), 3, 0.001f);
  stage->ClickEnd();
  stage->Tick(1);
  // After the release just the global change is left, so the cursor falls from 0.4 to 0.3.
  EXPECT_NEAR(stage->ActionCursorPosition(), 0.3f, 0.001f);
}

// The last step used to throw the cursor to the end of the bar at some frame rates.
TEST(ClickerStages, APullNeverMovesTheCursorPastItsTarget) {
  const auto pull = Json::Deserialize<ChangeProgressConfigs>(
      R"({"ChangeProgressTime": 0.5, "ChangeProgress": [{"TimeSeconds": 0.2, "ChangeProgress": 0.6}]})");
  // Different rates place the ticks differently against the start and the end of the pull. At 20 a
  // tick lasts 0.05 seconds, at 120 about 0.008.
  for (const int rate : {20, 30, 60, 90, 120}) {
    // A new cache for each rate keeps the progress of one run out of the next.
    ChangeProgressCache cache(*pull);
    const float step = 1 / static_cast<float>(rate);
    float cursor = 0.2f;
    for (int tick = 1; tick <= rate; ++tick) {
      // The returned value is the cursor of the next call, as in a running game, so an error in
      // one step carries on into the following ones.
      const float next = cache.GetChangeValue(static_cast<float>(tick) * step, step, cursor);
      ASSERT_GE(next, cursor) << rate;
      // The extra 0.0001 leaves room for float rounding. Together with the check above, the cursor
      // may neither fall back nor pass 0.6.
      ASSERT_LE(next, 0.6001f) << rate;
      cursor = next;
    }
    EXPECT_NEAR(cursor, 0.6f, 0.001f) << rate;
  }
}

TEST(ClickerStages, StayingOnAForbiddenZoneInterruptsEveryKindUnlessTheTimeIsOver) {
  // The speeds are so low, or depend on taps that never come, that the cursor stays in the Bad
  // zone: at 0.01 per second it is at 0.11 after 11 seconds, and the zone reaches to 0.25.
  const std::pair<const char*, std::string> kinds[] = {
      {"OneClick", R"("MovePerSeconds": 0.01, "ListBonusAmount": {"Bonuses": [{"Type": "Awesome", "Bonus": 1}]})"},
      {"StageOneClickZones", R"("MovePerSeconds": 0.01)"},
      {"RepeatingClick", R"("TapAddAmount": 0.3)"},
      {"RepeatingClickZones", R"("MovePerSeconds": 0.01, "CursorBackXTimes": 2)"},
      {"TapAndHold", R"("MoveCursorPerSecondWhenTap": 0.5, "ChangeProgress": {"ChangeProgressTime": 0.5})"}};
  // Left open at the end so that the loop can append the duration and the closing brace.
  const std::string rule = R"(, "LostByTooLongStayAtBar": {"BarType": "Bad", "DurationOnBarType": )";
  for (const auto& [kind, members] : kinds) {
    const auto lost = Started(kind, members + rule + "3}");
    // Three seconds on the zone equal the limit of 3 and are still allowed; the fourth exceeds it
    // and interrupts the stage.
    for (int tick = 0; tick < 3; ++tick) lost->Tick(1);
    EXPECT_TRUE(lost->IsInProgress()) << kind;
    lost->Tick(1);
    EXPECT_EQ(lost->EndGameResult(), StageGameEndResult::Interrupted) << kind;

    // With a limit of 11 the game time of 10 runs out first, so the stage ends normally although
    // the cursor never left the forbidden zone.
    const auto over = Started(kind, members + rule + "11}");
    for (int tick = 0; tick < 11; ++tick) over->Tick(1);
    EXPECT_EQ(over->EndGameResult(), StageGameEndResult::Success) << kind;
  }
}

TEST(ClickerStages, FindsTheZoneUnderThePointer) {
  const auto stage = Stage("RepeatingClick", "\"TapAddAmount\": 0.1");
  const auto& bar = stage->ProgressBarActionCache();
  // A border belongs to the zone on its left: 0.25 is still Bad and 0.75 still Good. The two ends
  // of the bar, 0 and 1, must find a zone as well.
  const std::pair<float, ProgressBarActionElementType> cases[] = {
      {0, Bad}, {0.25f, Bad}, {0.26f, Awesome}, {0.75f, Good}, {1, Awesome}};
  for (const auto& [position, type] : cases) EXPECT_EQ(bar.GetType(position), type) << position;
  EXPECT_EQ(bar.GetScore(0.3f), 3);
}

TEST(ClickerStages, LeavesOutWhatCannotBePlayed) {
  const auto parse = [](const std::string& text) {
    return ClickerMiniGamesController::DeserializeConfig(text, VisualizationType::PanCooking);
  };
  // Empty text, a missing type, the type Null and an unknown type all give no config instead of an
  // error.
  for (const char* text : {"", "{}", R"({"StageType": "Null"})", R"({"StageType": "Juggling"})"}) {
    EXPECT_EQ(parse(text), nullptr) << text;
  }
  // The text asks for Slicing, but the value passed to the parser wins.
  const auto config = parse(R"({"StageType": "OneClick", "VisualizationType": "Slicing"})");
  ASSERT_NE(config, nullptr);
  EXPECT_EQ(config->VisualizationType(), VisualizationType::PanCooking);
  EXPECT_EQ(FactoryCollectionOfStages::GetGame(config), nullptr) << "it has no bar";
  // Stage adds the bar, so these two are refused for what their own type lacks. The parser
  // accepting a config does not mean that the factory will build it.
  EXPECT_EQ(Stage("OneClick", "\"MovePerSeconds\": 1"), nullptr) << "it has no bonuses";
  EXPECT_EQ(Stage("TapAndHold", "\"MoveCursorPerSecondWhenTap\": 1"), nullptr) << "it has no pulls";
}

TEST(ClickerStages, ReportsTheBonusOfEachStageInPercent) {
  const std::string members =
      "\"MovePerSeconds\": 0.5, \"ListBonusAmount\": {\"Bonuses\": [{\"Type\": \"Bad\", \"Bonus\": ";
  // The bonuses 0.999 and 1 show that percentages are cut off and not rounded: 99.9 becomes 99.
  const CollectionOfStages stages({Stage("OneClick", members + "0.999}]}"), Stage("OneClick", members + "1}]}"),
                                   Stage("OneClick", members + "1}]}")});
  // The third stage is left unplayed and must appear with 0 in the list.
  for (int played = 0; played < 2; ++played) {
    const auto stage = stages.GetStage(played);
    stage->StartGame();
    // Moves the cursor to 0.05, inside the Bad zone, which is the one with a bonus here.
    stage->Tick(0.1f);
    Tap(*stage);
  }
  EXPECT_EQ(stages.GetBonuses(), (std::vector<std::int32_t>{99, 100, 0}));
  // (99 + 100 + 0) / 3 is 66.3 and is cut to 66, so an unplayed stage lowers the average.
  EXPECT_EQ(stages.GetBonusAvg(), 66);
}

TEST(ClickerStages, SettingsChooseStagesByIdThenQualityThenDefault) {
  ModelSettingsAssets::ClickerMiniGamesConfig config;
  // The OneClick stage gets a bar because the factory is asked to build it further down and
  // refuses stages without one.
  const std::string bar = R"("_progressBarActionConfig": {"_elements": [{}]})";
  ASSERT_TRUE(FromJson(R"({
      "_defaultStages": {"_stages": [{"_type": "TapAndHold"}]},
      "_stagesPerQuality": {"_perQuality": [{"_quality": 3, "_stages": [{"_type": "OneClick", "_oneClick": {)" +
                           bar + R"(}}]}]},
      "_stagesPerId": {"_perId": [{"_id": 7, "_stages": [{"_type": "RepeatingClick"}, {"_type": "Null"}]}, {"_id": 8}]}})",
                       config, Json::LogError));
  // Dereferences the result and takes its first stage, so it suits just those lookups that find at
  // least one stage.
  const auto typeOf = [&](std::uint64_t id, std::int32_t quality) {
    return config.Get(id, quality)->front()->StageType();
  };
  // Both the id 7 and the quality 3 have entries, and the id goes first. Its Null stage is
  // dropped, which leaves one of two.
  EXPECT_EQ(typeOf(7, 3), StageType::RepeatingClick);
  EXPECT_EQ(config.Get(7, 3)->size(), 1u);
  EXPECT_EQ(typeOf(8, 3), StageType::OneClick) << "the entry of the id has no stages";
  // Neither the id 9 nor the quality 1 is listed, so the default stages are used.
  EXPECT_EQ(typeOf(9, 1), StageType::TapAndHold);
  EXPECT_EQ(FactoryCollectionOfStages::GetCollectionOfStages(*config.Get(8, 3))->StagesCount(), 1);
  EXPECT_EQ(config.Get(7, 3)->front()->LostByTooLongStayAtBar(), nullptr) << "the rule is not enabled";
}

}  // namespace Parts::ClickerMiniGames
