#include "services/platform/CredentialStore.h"
#include "services/yurt/google/GmailLoginSettings.h"
#include "services/yurt/model/YurtLocalData.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

using YurtSettingsTest = CoreTest;

TEST_F(YurtSettingsTest, ValuesWaitForThePlayerId) {
  Core->AddService(CredentialStore::Create(*Core, Folder / "key"));
  YurtLocalData data(Core->Logger);
  data.SetYurtToken(0, "secret");
  data.SetEmail(0, "a@b.pl");
  data.SaveData(0);
  EXPECT_EQ(data.GetYurtToken(0) + data.GetYurtToken(42), "secret");
  data.SaveData(42);
  data.SaveData(7);
  EXPECT_EQ(data.GetYurtToken(42) + " " + data.GetEmail(42), "secret a@b.pl");
  EXPECT_EQ(data.GetYurtToken(0) + data.GetEmail(0) + data.GetYurtToken(7) + data.GetEmail(7), "");
}

TEST_F(YurtSettingsTest, TheGoogleClientIdDependsOnPlatformAndBuild) {
  GmailLoginSettings settings;
  settings.SetSettings("android", "ios.apps.googleusercontent.com", "android-dev", "ios-dev");
  const auto on = [&](Platform platform, bool isProd) {
    const DeviceInfo device(false, {.Platform = platform, .IsProdBuild = isProd});
    return settings.AuthClientId() + " " + settings.ReversedAuthClientId();
  };
  EXPECT_EQ(on(Platform::IOS, true), "ios.apps.googleusercontent.com com.googleusercontent.apps.ios");
  EXPECT_EQ(on(Platform::Android, false), "android-dev com.googleusercontent.apps.android-dev");
  EXPECT_EQ(on(Platform::Standalone, true), " ");
  EXPECT_NE(Logged().find("Missing Gmail login auth client id for platform $Standalone"), std::string::npos);
}

}  // namespace
}  // namespace Halvik
