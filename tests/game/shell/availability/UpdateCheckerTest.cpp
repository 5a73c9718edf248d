/*
 * Tests how versions are compared and when the update popup is offered. The fixture logs in first,
 * each popup test sets the server's answer or refusal, and Opens turns the checker's callback into
 * a plain result.
 */
#include "game/shell/availability/UpdateChecker.h"
#include "game/shell/contracts/PanelType.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// The version compared with is 2.0.9.15. Parts compare as numbers, so 2.0.10 is newer, though not
// as text. A lone "3" and a number beyond 32 bits do not count as newer.
TEST(UpdateCheckerVersions, OnlyAHigherVersionIsNewer) {
  const std::pair<const char*, bool> cases[] = {
      {"2.1.0", true}, {"2.0.9.16", true}, {"2.0.10", true},  {"2.0.9", false}, {"2.0.9.15", false},
      {"1.9", false},  {"", false},        {"latest", false}, {"3", false},     {"99999999999.0", false}};
  for (const auto& [latest, isNewer] : cases) {
    EXPECT_EQ(UpdateChecker::IsNewer(latest, {{2, 0, 9, 15}}), isNewer) << latest;
  }
}

class UpdateCheckerTest : public ShellTest {
 protected:
  UpdateCheckerTest() { LogIn(); }

  // The answer comes through a callback, so frames run until it is there. The second callback
  // counts closings of the popup.
  bool Opens() {
    std::optional<bool> answer;
    Checker.OpenPopup([&](bool isOpened) { answer = isOpened; }, [this] { ++Closings; });
    EXPECT_TRUE(FramesUntil([&] { return answer.has_value(); }));
    return answer.value_or(false);
  }

  UpdateChecker Checker;
  int Closings = 0;
};

TEST_F(UpdateCheckerTest, AsksTheServerOnceADay) {
  Server->Faults.AnswerWith("getlatestclientversion", {{"version_latest", "0.0"}});
  EXPECT_FALSE(Opens());
  EXPECT_FALSE(Opens());
  EXPECT_EQ(CountRequests("getlatestclientversion"), 1);
  Skip(UpdateChecker::DAY_IN_SECONDS);
  EXPECT_FALSE(Opens());
  EXPECT_EQ(CountRequests("getlatestclientversion"), 2);
}

TEST_F(UpdateCheckerTest, AFailedRequestOpensNothingAndKeepsTheOffer) {
  Server->Faults.Refuse("getlatestclientversion", "No");
  EXPECT_FALSE(Opens());
  Server->Faults.AnswerWith("getlatestclientversion", {{"version_latest", "9.0"}});
  EXPECT_TRUE(Opens());
  WaitForPanel(PanelType::UpdateAvailable);
  Press("UpdateAvailable/later");
  EXPECT_EQ(Closings, 1);
}

TEST_F(UpdateCheckerTest, APopupThatTheStackRefusesIsNotReportedAsOpened) {
  Server->Faults.AnswerWith("getlatestclientversion", {{"version_latest", "9.0"}});
  Open(PanelType::UpdateAvailable);
  // The popup is already open, so the stack refuses a second one, and no time for a next reminder
  // may be stored.
  EXPECT_FALSE(Opens());
  EXPECT_EQ(Phone->Game.LocalData->NextUpdateReminderTs->Get(), 0);
}

}  // namespace
}  // namespace Zemlo
