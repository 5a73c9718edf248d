/*
 * Checks that sharing opens a mail link, or goes to the fallback when no opener is set, by
 * recording the requested URL in Opened.
 */
#include "engine/app/SystemLinks.h"
#include "framework/ui/device/SharingUtils.h"
#include "platform/LocalPlatform.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

class LocalPlatformTest : public CoreTest {
 protected:
  LocalPlatformTest() {
    AddLocalPlatform(*Core);
    SystemLinks::SetOpener([this](const std::string& url) { Opened = url; });
  }
  // The opener captures this and must not outlast the fixture.
  ~LocalPlatformTest() override { SystemLinks::SetOpener({}); }

  std::string Opened;
};

TEST_F(LocalPlatformTest, SharesByMail) {
  SharingUtils::Share("Join us", "50% off & more");
  // Escaping keeps the & of the text from starting another mail field. An empty text opens
  // nothing.
  EXPECT_EQ(Opened, "mailto:?subject=Join%20us&body=50%25%20off%20%26%20more");
  Opened.clear();
  SharingUtils::Share("Join us", "");
  EXPECT_EQ(Opened, "");

  SystemLinks::SetOpener({});
  SystemLinks::SetFallback([this](const std::string& url) { Opened = url; });
  SharingUtils::Share("Join us", "https://example.com/join?from=7");
  EXPECT_EQ(Opened, "https://example.com/join?from=7") << "the game shows it";
  SystemLinks::SetFallback({});
}

}  // namespace
}  // namespace Halvik
