/*
 * Checks the country lookup against a server inside the test and a clock moved by hand. Launch
 * builds a fresh locale on the same Core and Settings, so an answer that a later launch knows from
 * the start must have been stored by an earlier one.
 */
#include <thread>

#include "server/GameServer.h"
#include "services/platform/location/IpStackLocale.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

class IpStackLocaleTest : public CoreTest {
 protected:
  // Starts a locale as a new run would, waits for the log line and returns "country before>country after".
  std::string Launch(std::string_view expectedLine) {
    const IpStackLocale locale(*Core, &Settings);
    const std::string before = locale.CountryCode();
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(90);
    std::string log;
    do {
      Core->Tick();
      log += Logged();
      std::this_thread::yield();
    } while (log.find(expectedLine) == log.npos && std::chrono::steady_clock::now() < end);
    EXPECT_NE(log.find(expectedLine), log.npos) << log;
    EXPECT_EQ(log.find(Settings.AccessKey), log.npos);
    Core->Tick();  // saves
    return before + ">" + locale.CountryCode();
  }

  // Members initialise in this order: Host needs the port of the running Service, and Settings
  // needs Host.
  Server::GameServer Service{{}};
  const std::string Host = "http://127.0.0.1:" + std::to_string(Service.Port());
  IpStackSettings Settings{.IsEnabled = true, .AccessKey = "geo-key", .ExpirationDays = 7, .Address = Host + "/geo"};
  const std::string DeviceCountry = Core->DeviceInfo->Locale()->CountryCode();
};

TEST_F(IpStackLocaleTest, AsksAgainOnlyAfterExpiryAndKeepsTheOldAnswerMeanwhile) {
  EXPECT_EQ(Launch("raw data"), DeviceCountry + ">PL");
  // Exactly seven days, 604800 seconds, still count as fresh; the extra second below is what makes
  // the answer expire.
  Clock->Step(7 * 86400);
  EXPECT_EQ(Launch("data ready"), "PL>PL");
  Clock->Step(1);
  Settings.Address = Host + "/missing";
  EXPECT_EQ(Launch("cannot download data"), "PL>PL");
  // The stored answer is past seven days by now, yet 0 makes it ready again, so 0 stands for no
  // expiry.
  Settings.ExpirationDays = 0;
  EXPECT_EQ(Launch("data ready"), "PL>PL");
}

TEST_F(IpStackLocaleTest, FallsBackToTheDevice) {
  const std::string unchanged = DeviceCountry + ">" + DeviceCountry;
  Service.Faults.FailHttp("/geo", 200);  // a body that is not JSON
  EXPECT_EQ(Launch("cannot deserialize"), unchanged);
  Settings.IsEnabled = false;
  EXPECT_EQ(Launch("not getting"), unchanged);
  EXPECT_EQ(IpStackLocale(*Core, nullptr).CountryCode(), DeviceCountry);
}

}  // namespace
}  // namespace Halvik
