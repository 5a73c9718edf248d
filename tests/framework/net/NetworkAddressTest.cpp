/*
 * Checks how server URLs are split and which servers may be sent secrets: those with an encrypted
 * scheme or on the local machine, with an exception for development.
 */
#include "framework/core/device/DeviceInfo.h"
#include "framework/net/NetworkAddress.h"
#include "framework/net/WebSocketClient.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

using NetworkAddressTest = CoreTest;

TEST_F(NetworkAddressTest, SplitsAUrl) {
  const auto parts = [](const std::string& url) {
    const auto address = NetworkAddress::Parse(url);
    return address.Host + " " + address.Port + " " + address.HostHeader + " " + address.Target;
  };
  // A default port is filled in but kept out of the host header. User info and fragment are
  // dropped, and IPv6 brackets stay only in the header.
  EXPECT_EQ(parts("ws://127.0.0.1:8765"), "127.0.0.1 8765 127.0.0.1:8765 /");
  EXPECT_EQ(parts("wss://a.example/b?c=%20#d"), "a.example 443 a.example /b?c=%20");
  EXPECT_EQ(parts("http://me:secret@[::1]/"), "::1 80 [::1] /");
}

TEST_F(NetworkAddressTest, SecretsLeaveTheMachineOnlyEncrypted) {
  const struct {
    const char* Url;
    bool IsSafe;
  } cases[] = {
      {"https://game.example/", true},
      {"wss://game.example/", true},
      {"ws://127.0.0.1:8765/", true},
      {"http://localhost:80/", true},
      {"http://[::1]/", true},
      {"ws://game.example/", false},
      {"http://192.168.0.2/", false},
      {"http://127.0.0.1:80@other.example/", false},
      {"http://127.0.0.1.other.example/", false},
      {"http://localhost.other.example/", false},
      {"http://0.0.0.0/", false},
      {"ftp://127.0.0.1/", false},
      {"127.0.0.1", false},
      {"", false},
  };
  for (const auto& c : cases) EXPECT_EQ(IsSafeForSecrets(c.Url), c.IsSafe) << c.Url;
  // Constructing this is enough to allow the URL that the loop expects to be refused, so it has to
  // come after the loop.
  const DeviceInfo development(false, {.IsProdBuild = false});
  EXPECT_TRUE(IsSafeForSecrets("ws://game.example/"));
}

TEST_F(NetworkAddressTest, TheSocketRefusesAnUnsafeServer) {
  const auto client = std::make_shared<WebSocketClient>("ws://192.0.2.1/", Core->Logger, Core->BackgroundWorker,
                                                        nullptr, WebClientConfig(), [](const auto&) {});
  bool hasFailed = false;
  client->Connect({}, {}, [&] { hasFailed = true; });
  Core->Tick();
  EXPECT_TRUE(hasFailed);
  EXPECT_NE(Logged().find("the login token may not be sent unencrypted"), std::string::npos);
}

}  // namespace
}  // namespace Halvik
