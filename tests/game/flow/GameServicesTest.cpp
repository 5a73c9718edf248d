/*
 * Tests the static functions of GameServices, which reach services, events and the time through
 * the current service locator. The cases cover a locator that is absent, one without game data and
 * one with it. Bell and BellRang are empty types that serve as a service and an event, and
 * BellListener counts deliveries.
 */
#include "framework/data/Json.h"
#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "tests/framework/core/CoreFixture.h"

namespace Zemlo {
namespace {

struct IBell : ICustomService {};
struct Bell : IBell {};
struct BellRang : IEventData {};
struct BellListener : Tracked, IEventListener<BellRang> {
  void OnEvent(BellRang&) override { ++Count; }
  int Count = 0;
};

using GameServicesTest = CoreTest;

TEST_F(GameServicesTest, ReturnsNeutralValuesWithoutALocator) {
  Services::SetServiceLocator(nullptr);
  BellListener listener;
  GameServices::AddService(std::make_shared<Bell>());
  GameServices::Subscribe<BellRang>(&listener);
  GameServices::Unsubscribe<BellRang>(&listener);
  GameServices::RemoveService<Bell>();
  EXPECT_EQ(GameServices::GetService<Bell>(), nullptr);
  EXPECT_EQ(GameServices::TryGetService<Bell>(), nullptr);
  EXPECT_EQ(GameServices::Data(), nullptr);
  EXPECT_EQ(GameServices::StaticData(), nullptr);
  EXPECT_EQ(GameServices::Game(), nullptr);
  EXPECT_EQ(GameServices::LocalData(), nullptr);
  EXPECT_EQ(MyPlayerId(), 0);
  // Taken before the call, so the comparison also holds if a second passes in between.
  const std::int64_t before = std::time(nullptr);
  EXPECT_GE(GameServices::GetCurrentTimestamp(), before);
}

TEST_F(GameServicesTest, UsesTheDeviceClockUntilTheServerSendsItsTime) {
  // Discards earlier output, so that the message found below comes from the call in between.
  Logged();
  EXPECT_EQ(GameServices::GetCurrentTimestamp(), Clock->GetUnixTimeSeconds());
  EXPECT_NE(Logged().find("cannot find service"), std::string::npos);

  const auto root = std::make_shared<Root>();
  GameServices::AddService(std::make_shared<DataProvider>(root, nullptr));
  EXPECT_EQ(MyPlayerId(), 0);
  root->Update(*Json::Deserialize<Root>(R"({"ts":1800000000,"player":{"id":7}})"));
  // The server's time is carried on by the local clock: 1,800,000,000 plus a step of 5.
  Clock->Step(5);
  EXPECT_EQ(GameServices::GetCurrentTimestamp(), 1'800'000'005);
  EXPECT_EQ(MyPlayerId(), 7);
}

TEST_F(GameServicesTest, KeepsTheFirstServiceOfATypeUntilItIsRemoved) {
  const auto first = std::make_shared<Bell>();
  GameServices::AddService<Bell, IBell>(first);
  GameServices::AddService<IBell>(std::make_shared<Bell>());
  // Neither the second registration nor a removal that names another instance, here null, may
  // displace the first service.
  GameServices::RemoveService<IBell>(nullptr);
  EXPECT_EQ(GameServices::GetService<IBell>(), first.get());

  GameServices::RemoveService<IBell>(first.get());
  Logged();
  EXPECT_EQ(GameServices::TryGetService<IBell>(), nullptr);
  EXPECT_EQ(Logged(), "");
}

TEST_F(GameServicesTest, DeliversEventsWhileSubscribed) {
  BellListener listener;
  GameServices::Subscribe<BellRang>(&listener);
  Core->EventsHub->Rise(std::make_shared<BellRang>());
  // The event is delivered before the listener unsubscribes. The second one is raised afterwards,
  // so the count stays at 1.
  Core->Tick();
  GameServices::Unsubscribe<BellRang>(&listener);
  Core->EventsHub->Rise(std::make_shared<BellRang>());
  Core->Tick();
  EXPECT_EQ(listener.Count, 1);
}

}  // namespace
}  // namespace Zemlo
