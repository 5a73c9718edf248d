/*
 * Tests the board of daily rewards and the opener that offers it on the home screen. ShowAfterDay
 * pushes the last claimed day and opens the panel; Board then reduces the seven days to a string
 * such as "ccctlll". Closings counts the calls of the callback given to the panel, which shows
 * whether each board has reported its end. The end of the day and the flag for a taken reward are
 * pushed separately, so the tests can reach the moments between two days.
 */
#include "engine/base/Format.h"
#include "engine/template/Templates.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shell/panels/HomePopup.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class DailyRewardsTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override { Templates::Create("ItemViews", &canvas); }
  // Shows the board to a player whose last reward was that of the given day.
  void ShowAfterDay(int day, bool isTakenToday = false) {
    // Doubled braces come out as single ones; {0} and {1} take the day and the flag.
    Push(Format(R"({{"player":{{"last_claimed_rew_day":{0},"dailyreward_tkn":{1}}}}})", day,
                isTakenToday ? "true" : "false"));
    PanelsManager::Show(PanelType::DailyRewards, std::make_shared<HomePopupConfig>([this] { ++Closings; }));
    Settle();
    Pass(2);
  }
  // One letter for each day: collected, today's or still locked.
  static std::string Board() {
    std::string board;
    for (int day = 1; day <= 7; ++day) {
      const std::string path = "DailyRewards/day" + std::to_string(day);
      // The stamp is checked first, so a day that showed both stamp and rays would count as
      // collected.
      board += IsShown(path + "/taken/stamp") ? 'c' : IsShown(path + "/rays") ? 't' : 'l';
    }
    return board;
  }

  int Closings = 0;
};

TEST_F(DailyRewardsTest, TheBoardShowsTheWeekOfTheNextReward) {
  LogIn();
  struct Case {
    int LastDay;
    bool IsTaken;
    std::string Board;
    std::string LastReward;
  };
  // The board shows the week that holds the day after the last one. After day 9 comes day 10, the
  // third of its week, hence "cctllll"; if today's reward is taken, that day is still locked,
  // hence "cclllll". After day 14 a new week begins, and its last reward is 25 again.
  for (const auto& [lastDay, isTaken, board, lastReward] :
       {Case{0, false, "tllllll", "25"},  //
        Case{6, false, "cccccct", "25"}, Case{7, false, "tllllll", "50"}, Case{9, false, "cctllll", "50"},
        Case{9, true, "cclllll", "50"}, Case{14, false, "tllllll", "25"}}) {
    ShowAfterDay(lastDay, isTaken);
    EXPECT_EQ(Board(), board) << lastDay;
    EXPECT_EQ(TextAt("day7/GemItem"), lastReward);
    EXPECT_EQ(TextAt("day3/day"), "Day 3");
    PressBack();
  }
  // Each of the six cases has closed its board once.
  EXPECT_EQ(Closings, 6);
  ExpectError("Wrong lastBonusNo: 99");
  ShowAfterDay(99);
  EXPECT_EQ(Stack(), "Main") << "the configuration has no such day";
  // The callback runs even though the board could not stay open.
  EXPECT_EQ(Closings, 7);
}

TEST_F(DailyRewardsTest, ARewardIsCollectedOnce) {
  IsDeveloper = true;
  LogIn();
  ServerCommand("resetdaily");
  ShowAfterDay(0);
  // After day 0 only day 1 can be collected, so a press on day 2 must send nothing.
  Press("DailyRewards/day2");
  EXPECT_EQ(CountRequests("player/collectdailyreward"), 0);
  Press("DailyRewards/day1");
  // The press on the day and this one must together lead to a single request.
  Press("DailyRewards/collect");
  Settle();
  EXPECT_EQ(CountRequests("player/collectdailyreward"), 1);
  EXPECT_EQ(Stack(), "Main DailyRewards");
  // Gives the board up to 120 frames of 0.05 seconds, 6 seconds in all, to close by itself.
  for (int frame = 0; frame < 120 && Closings == 0; ++frame) Frame(0.05);
  EXPECT_EQ(Closings, 1);
  EXPECT_TRUE(Live().Player->DailyRewardTaken.Value());
}

TEST_F(DailyRewardsTest, ANewDayBeginsOnTheOpenBoard) {
  LogIn();
  ShowAfterDay(3, /*isTakenToday=*/true);
  EXPECT_EQ(Board(), "cccllll");
  Press("DailyRewards/day4");
  Settle();
  EXPECT_EQ(Stack(), "Main DailyRewards") << "the next day has not come yet";
  // The last claimed day stays 3; the flag alone turns day 4 from locked into today's.
  Push(R"({"player":{"dailyreward_tkn":false}})");
  Pass(2);
  EXPECT_EQ(Board(), "ccctlll");
  EXPECT_TRUE(IsShown("DailyRewards/collect"));
  PressBack();

  const auto endDay = [&](std::int64_t seconds) {
    Push(Format(R"({{"player":{{"nj_ts":{0}}}}})", GameServices::GetCurrentTimestamp() + seconds));
  };
  endDay(1);
  ShowAfterDay(3);
  // Keeps the text for a day that ends in one second, to compare it with the text for a full day.
  const std::string ending = TextAt("DailyRewards/next");
  endDay(86400);
  EXPECT_NE(TextAt("DailyRewards/next"), ending) << "the reward was not taken on the day before";
  PressBack();
}

TEST_F(DailyRewardsTest, TheOfferWaitsUntilTheNewDayIsKnown) {
  LogIn();
  ShowAfterDay(3, /*isTakenToday=*/true);
  PressBack();
  SceneObject& object = SceneObject::Create("opener");
  // The opener is found by its type name; the cast to a reference throws if the type does not fit.
  auto& opener =
      dynamic_cast<HomePopupOpener&>(object.AddComponent(*Type::Find("DailyRewardsOpener", Type::Of<Component>())));
  // Has three states: empty while the opener has not answered, false for no popup, true for an
  // open one. EXPECT_FALSE(isOpened) therefore checks that no answer has come, and
  // EXPECT_EQ(isOpened, false) that the answer was no.
  std::optional<bool> isOpened;
  const auto ask = [&] {
    isOpened.reset();
    opener.OpenPopup([&](bool isOpen) { isOpened = isOpen; }, [] {});
  };
  ask();
  EXPECT_EQ(isOpened, false);

  const auto endDay = [&](int seconds) {
    Push(Format(R"({{"player":{{"nj_ts":{0}}}}})", GameServices::GetCurrentTimestamp() + seconds));
  };
  endDay(0);
  ask();
  Pass(2);
  EXPECT_FALSE(isOpened) << "the server has not sent the new day yet";
  Push(R"({"player":{"dailyreward_tkn":false}})");
  endDay(86400);
  Pass(2);
  EXPECT_EQ(isOpened, true);
  EXPECT_EQ(Stack(), "Main DailyRewards");
  PressBack();

  // The day is over but the flag still says taken, so the opener waits at first and answers no
  // within 15 seconds.
  endDay(-1);
  Push(R"({"player":{"dailyreward_tkn":true}})");
  ask();
  EXPECT_FALSE(isOpened);
  Pass(15);
  EXPECT_EQ(isOpened, false) << "a silent server does not hold back the other popups";
  // For the same end of the day the opener does not wait a second time but answers at once.
  ask();
  EXPECT_EQ(isOpened, false);

  // This end is later than the last one pushed, as 15 seconds have passed, so the opener waits
  // again.
  endDay(-1);
  ask();
  EXPECT_FALSE(isOpened);
  // Switching the opener off must answer the open question, or its caller would wait on.
  object.SetActive(false);
  EXPECT_EQ(isOpened, false) << "the player has left the home screen";
}

TEST_F(DailyRewardsTest, ARefusalClosesTheBoard) {
  LogIn();
  // Unlike ARewardIsCollectedOnce, this test does not reset the day on the server, so the
  // collection is refused.
  ShowAfterDay(0);  // the server knows better
  Press("DailyRewards/collect");
  Settle();
  FinishAnimations();
  EXPECT_EQ(Stack(), "Main");
  EXPECT_EQ(Closings, 1);
}

}  // namespace
}  // namespace Zemlo
