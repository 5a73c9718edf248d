/*
 * Checks which Google client id is chosen for a platform and build kind, and how its reversed form
 * is made. A platform without an id yields empty strings and a log line.
 */
#include "services/yurt/google/GmailLoginSettings.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

using YurtSettingsTest = CoreTest;

TEST_F(YurtSettingsTest, TheGoogleClientIdDependsOnPlatformAndBuild) {
  GmailLoginSettings settings;
  settings.SetSettings("android", "ios.apps.googleusercontent.com", "android-dev", "ios-dev");
  const auto on = [&](Platform platform, bool isProd) {
    // Not passed on, yet it matters: the settings read the current device, so this object must
    // live until both ids are read.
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
