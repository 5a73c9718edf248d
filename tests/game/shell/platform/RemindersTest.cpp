/*
 * Runs the notification setup inside a logged-in game. The reminder tests change the player's
 * values, call Reschedule and ask the scheduler what is planned; the token test counts requests on
 * the server across logins.
 */
#include "engine/scene/SceneObject.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/shell/platform/NotificationsInitializer.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class RemindersTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override { canvas.AddComponent<NotificationsInitializer>().Setup(); }

  // The count is the total since the test began, not the number of new requests. The wait comes
  // first so that an unwanted extra request has time to arrive.
  void PassUntilTokensSent(int count) {
    Pass(3);
    Settle();
    EXPECT_EQ(CountRequests("player/setnotificationtoken"), count);
  }
};

TEST_F(RemindersTest, WarnsSixHoursBeforeAKickUnlessThatIsTooLate) {
  LogIn();
  Settle();
  struct Case {
    std::int64_t SecondsToKick;
    std::int64_t KickedFrom;
    bool IsScheduled;
  };
  INotificationScheduler* scheduler = GameServices::GetService<INotificationScheduler>();
  // Six hours are 21600 seconds. With 21602 the warning is due in 2 seconds and is planned; with
  // 21601 only 1 second is left, which is too late. A KickedFrom other than 0 rules the warning
  // out however much time remains.
  for (const Case& each : {Case{21602, 0, true}, {21601, 0, false}, {90000, 0, true}, {90000, 7, false}}) {
    Live().Player->PredictedKickTimestamp.Update(GameServices::GetCurrentTimestamp() + each.SecondsToKick);
    Live().Player->KickedFromGuild.Update(each.KickedFrom);
    // The same key is used in every round, so a false case after a true one also proves that the
    // earlier reminder was removed.
    scheduler->Reschedule("soon_to_be_kicked");
    EXPECT_EQ(scheduler->HasScheduledNotification("soon_to_be_kicked"), each.IsScheduled) << each.SecondsToKick;
  }
}

TEST_F(RemindersTest, ALogoutCancelsThem) {
  LogIn();
  Settle();
  INotificationScheduler* scheduler = GameServices::GetService<INotificationScheduler>();
  const auto isScheduled = [&] { return scheduler->HasScheduledNotification("soon_to_be_kicked"); };
  Live().Player->KickedFromGuild.Update(0);
  Live().Player->PredictedKickTimestamp.Update(GameServices::GetCurrentTimestamp() + 90000);
  scheduler->Reschedule("soon_to_be_kicked");
  ASSERT_TRUE(isScheduled());
  GameServices::LocalData()->Token->Set("");
  Phone->Game.Restart();
  // Stops at the moment when no player is logged in, since the reminder must be gone by then and
  // not only after the next login.
  ASSERT_TRUE(FramesUntil([] { return MyPlayerId() == 0; }));
  EXPECT_FALSE(isScheduled()) << "before somebody else plays";
}

TEST_F(RemindersTest, SendsTheTokenAgainForAnotherAccount) {
  LogIn();
  PassUntilTokensSent(1);
  // Entering the logged-in state again with the same account must not send the token a second
  // time.
  EnterGameState<GameStatePlayerLoggedIn>();
  PassUntilTokensSent(1);

  const std::int64_t first = MyId();
  GameServices::LocalData()->Token->Set("");
  Phone->Game.Restart();
  // An id of 0 means that nobody is logged in yet, so the new id has to be above 0 as well as
  // different from the first.
  ASSERT_TRUE(FramesUntil([&] { return IsLoggedIn() && MyPlayerId() > 0 && MyPlayerId() != first; }));
  PassUntilTokensSent(2);
}

}  // namespace
}  // namespace Zemlo
