/*
 * Runs a NotificationScheduler in simulated time against a device that only records. Requests
 * collect in the scheduler until enough time has passed or the application is left; then the
 * device's list is cancelled and sent again as a whole. Pass moves the clock and the frame loop,
 * and OnDevice prints the outcome as text. The push token takes a separate path: it goes to the
 * send callback once CanSend is true and the device has a token, and the test answers through the
 * saved callback.
 */
#include "engine/base/Format.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "services/notifications/NotificationScheduler.h"
#include "services/notifications/device/MockedNotificationManger.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik {
namespace {

struct RecordingDevice : MockedNotificationManger {
  std::string DeviceNotificationToken() const override { return Token; }
  void SendNotification(const NotificationData& data) override { Scheduled.push_back(data); }
  // The scheduler clears the device before it sends a list anew, so counting these calls counts
  // the rebuilds.
  void CancelAll() override {
    Scheduled.clear();
    ++Rebuilds;
  }

  std::string Token = "push-secret";
  std::vector<NotificationData> Scheduled;
  int Rebuilds = 0;
};

struct PlainReminder : LocalNotification {
  PlainReminder(std::string name, bool isEnabled, bool hasBadge)
      : LocalNotification(nullptr), Name(std::move(name)), IsEnabled(isEnabled), HasBadge(hasBadge) {}
  std::string Type() const override { return Name; }
  bool InitiallyEnabled() const override { return IsEnabled; }
  bool BadgeNumberIncrease() const override { return HasBadge; }
  void Refresh() override {}

  std::string Name;
  bool IsEnabled;
  bool HasBadge;
};

class NotificationSchedulerTest : public SceneCoreTest {
 protected:
  NotificationSchedulerTest() {
    Core->AddSceneService<ICoroutineRunner>(&SceneObject::Create("runner").AddComponent<CoroutineRunner>());
    const auto send = [this](const std::string&, TokenHandler::OnFinished onFinished) { Sends.push_back(onFinished); };
    Scheduler = NotificationScheduler::Create(*Core, {Device, Settings, send, [this] { return CanSend; }});
    Scheduler->Initialize(
        {{std::make_shared<PlainReminder>("energy", true, true), std::make_shared<PlainReminder>("chest", true, false),
          std::make_shared<PlainReminder>("kick", true, true), std::make_shared<PlainReminder>("offer", false, false)},
         [](const std::string& tag) { return "<" + tag + ">"; }});
    Tokens().AskForToken();
  }

  INotificationTokenHandler& Tokens() { return *Core->GetService<INotificationTokenHandler>(); }

  void Pass(double seconds) {
    // 0.125 is exact in binary, so the countdown reaches zero without a rounding error: Pass(0.75)
    // makes exactly six steps. The clock moves first, so a frame sees the new time.
    for (; seconds > 0; seconds -= 0.125) {
      Clock->Step(0.125);
      FrameLoop::Step(0.125f);
    }
  }

  // Returns "type:seconds left:badge" for each notification on the device.
  std::string OnDevice() const {
    std::string text;
    for (const NotificationData& data : Device->Scheduled) {
      const auto left = std::chrono::system_clock::to_time_t(data.FireDate) - Clock->GetUnixTimeSeconds();
      text += Format("{0}:{1}:{2} ", data.Type, left, data.BadgeNumber);
    }
    return text;
  }

  LocalDataGroup Group{Core->Logger, "test", JsonFileLocalDataStorage::Create(*Core, "", "settings.dat")};
  NotificationStorage Settings{Group.Create<bool>("asked"), Group.Create<std::vector<NotificationData>>("scheduled"),
                               Group.Create<bool>("use", true), Group.Create<std::map<std::string, bool>>("types")};
  std::shared_ptr<RecordingDevice> Device = std::make_shared<RecordingDevice>();
  std::shared_ptr<NotificationScheduler> Scheduler;
  std::vector<TokenHandler::OnFinished> Sends;
  bool CanSend = false;
};

TEST_F(NotificationSchedulerTest, FoldsABurstOfChangesIntoOneRebuild) {
  // The last call for a type wins: 500 gives way to 10, and 0 seconds removes chest again. A type
  // that was not given to Initialize is ignored.
  Scheduler->Schedule("energy", 500);
  Scheduler->Schedule("energy", 10);
  Scheduler->Schedule("chest", 50);
  Scheduler->Schedule("chest", 0);
  Scheduler->Schedule("unknown", 50);
  Pass(0.75);
  EXPECT_EQ(Device->Rebuilds, 0);
  Pass(2.25);

  EXPECT_EQ(Device->Rebuilds, 1);
  // The 10 seconds asked for become 11 on the device, of which Pass has used 0.75 + 2.25 = 3, so 8
  // are left.
  ASSERT_EQ(OnDevice(), "energy:8:0 ");
  EXPECT_EQ(Device->Scheduled[0].Title, "<T_NOTIFICATION_TITLE_ENERGY>");
  EXPECT_EQ(Device->Scheduled[0].Message, "<T_NOTIFICATION_MESSAGE_ENERGY>");
  EXPECT_TRUE(Scheduler->HasScheduledNotification("energy"));
  Clock->Step(8);
  EXPECT_FALSE(Scheduler->HasScheduledNotification("energy"));
}

TEST_F(NotificationSchedulerTest, LeavingTheForegroundRebuildsOnlyIfSomethingChanged) {
  Scheduler->Schedule("energy", 1);
  Scheduler->Schedule("chest", 3);
  // Gaining focus does not rebuild, but the pause does, at once. Energy, due in 1 second, is too
  // close to be sent, while chest gets 3 + 1 = 4.
  Application->NotifyApplicationFocused(true);
  EXPECT_EQ(Device->Rebuilds, 0);
  Application->NotifyApplicationPaused(true);
  EXPECT_EQ(OnDevice(), "chest:4:0 ");
  Pass(2);
  Application->NotifyApplicationFocused(false);
  EXPECT_EQ(Device->Rebuilds, 1);

  Scheduler->CancelScheduledNotification("chest");
  Application->Quit();
  EXPECT_EQ(OnDevice(), "");
}

TEST_F(NotificationSchedulerTest, NumbersBadgesByDateOutsideAndroid) {
  // On this platform a badge is the number of badge-raising reminders due by then: energy makes 1,
  // chest raises nothing and stays at 1, kick makes 2. The order of the Schedule calls plays no
  // part.
  const DeviceInfo phone(false, {.Platform = Platform::IOS});
  Scheduler->Schedule("kick", 30);
  Scheduler->Schedule("energy", 10);
  Scheduler->Schedule("chest", 20);
  Scheduler->ForceScheduleDelayedNotifications();
  EXPECT_EQ(OnDevice(), "energy:11:1 chest:21:1 kick:31:2 ");
}

TEST_F(NotificationSchedulerTest, RespectsThePlayersChoices) {
  const auto rebuilt = [&] {
    Scheduler->RescheduleAll();
    Scheduler->ForceScheduleDelayedNotifications();
    return OnDevice();
  };
  Scheduler->Schedule("energy", 10);
  Scheduler->Schedule("offer", 20);
  EXPECT_EQ(rebuilt(), "energy:11:0 ");
  // A stored choice overrides InitiallyEnabled in both directions: energy goes away, and offer
  // appears although it was scheduled before it was allowed.
  Settings.EnabledNotificationTypes->Set({{"energy", false}, {"offer", true}});
  EXPECT_EQ(rebuilt(), "offer:21:0 ");
  // Either switch alone empties the device, but the requests survive: offer returns once the
  // switch is on again.
  for (const auto& setting : {Settings.AskedForNotifications, Settings.UseLocalNotifications}) {
    setting->Set(false);
    EXPECT_EQ(rebuilt(), "");
    setting->Set(true);
    EXPECT_EQ(rebuilt(), "offer:21:0 ");
  }
}

TEST_F(NotificationSchedulerTest, ADamagedStoredMemberLosesNothingElse) {
  Scheduler->Schedule("energy", INT64_MAX);
  const std::string good = ToJson(Settings.ScheduledNotifications->Get().at(0));
  std::vector<NotificationData> read;
  // Each member of the wrong kind falls back to its default while Type is kept, and the next entry
  // is read whole. None of this may reach the fault callback, which fails the test.
  FromJson(R"([{"BadgeNumber":[],"FireDate":"soon","Title":null,"Type":"chest"},)" + good + "]", read,
           [](JsonFault fault, std::string_view) { ADD_FAILURE() << fault.Message; });
  EXPECT_EQ(read, (std::vector{NotificationData{.Type = "chest"}, Settings.ScheduledNotifications->Get().at(0)}));
}

TEST_F(NotificationSchedulerTest, SendsTheTokenWhenPossibleAndRetriesAfterAPause) {
  Pass(5);
  CanSend = true;
  Device->Token = "";
  Pass(5);
  EXPECT_EQ(Sends.size(), 0u);
  Device->Token = "push-secret";
  Pass(5);
  ASSERT_EQ(Sends.size(), 1u);

  // A failed sending is tried again after a pause: not yet at 1.5 seconds, but by 2.5.
  Sends[0](false);
  Pass(1.5);
  EXPECT_EQ(Sends.size(), 1u);
  Pass(1);
  ASSERT_EQ(Sends.size(), 2u);
  Sends[1](true);
  Pass(10);
  EXPECT_EQ(Sends.size(), 2u);
  EXPECT_EQ(Logged().find("push-secret"), std::string::npos);
}

TEST_F(NotificationSchedulerTest, AnAnswerForThePreviousAccountDoesNotCount) {
  CanSend = true;
  Pass(2);
  // The first sending is still unanswered, so no second one starts beside it. Its late success
  // does not settle the new request, and the token goes out again.
  Tokens().ResendNotificationToken();
  Pass(2);
  ASSERT_EQ(Sends.size(), 1u);
  Sends[0](true);
  Pass(1);
  EXPECT_EQ(Sends.size(), 2u);
}

}  // namespace
}  // namespace Halvik
