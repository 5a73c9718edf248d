/*
 * Tests how deep links are collected, joined and sent. Links go to the server once the player is
 * logged in and there is no maintenance; TakeSent runs the game until it settles and returns the
 * codes that went out. A semicolon joins codes within one request, a space separates requests.
 */
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/Root.h"
#include "game/shell/boot/DeepLinks.h"
#include "tests/game/flow/GameFixture.h"

namespace Zemlo {
namespace {

class DeepLinksTest : public GameTest {
 protected:
  DeepLinksTest() { LogIn(); }

  // Returns the codes of the requests since the last call, e.g. "a;b c".
  std::string TakeSent() {
    Settle();
    std::string codes;
    for (const auto& request : std::exchange(Phone->Game.Requests, {})) {
      if (request.Name != "player/usedeeplink") continue;
      // Eight is the length of `"code":"`, so start points at the code itself, which ends at the
      // next quote. The request must contain that key.
      const std::size_t start = request.Json.find(R"("code":")") + 8;
      codes += (codes.empty() ? "" : " ") + request.Json.substr(start, request.Json.find('"', start) - start);
    }
    return codes;
  }

  DeepLinks Links;
};

TEST_F(DeepLinksTest, LinksWaitForTheLoginAndAreSentOnce) {
  for (const char* link : {"a", "", "a"}) Links.Add("test", link);
  EXPECT_EQ(TakeSent(), "");
  Links.SetLoggedIn(true);
  EXPECT_EQ(TakeSent(), "a");
  Links.Add("test", "a");
  // Codes are case-sensitive: "a" was sent before and is dropped, while "A" counts as new.
  Links.Add("test", "A");
  EXPECT_EQ(TakeSent(), "A");
}

TEST_F(DeepLinksTest, LinksWaitDuringMaintenance) {
  Links.SetLoggedIn(true);
  Live().MaintenanceOn.Update(60);
  Links.Add("test", "a");
  EXPECT_EQ(TakeSent(), "");
  Live().MaintenanceOn.Clear();
  Links.SendDeepLinks();
  EXPECT_EQ(TakeSent(), "a");
}

TEST_F(DeepLinksTest, ALinkAddedDuringARequestGetsItsOwn) {
  Links.SetLoggedIn(true);
  Links.Add("test", "a");
  Links.Add("test", "b");
  EXPECT_EQ(TakeSent(), "a b");
  EXPECT_EQ(Links.LinksCount(), 0u);
}

TEST_F(DeepLinksTest, RefusedLinksGoOutWithTheNextOne) {
  Links.SetLoggedIn(true);
  // In the second round the refused code is added again and must go out once, not as "a;a".
  for (const auto& [next, sent] : {std::pair("b", "a;b"), {"a", "a"}}) {
    Phone->Game.RefusedRequest = "player/usedeeplink";
    Links.Add("test", "a");
    EXPECT_EQ(TakeSent(), "a");
    Phone->Game.RefusedRequest.clear();
    Links.Add("test", next);
    EXPECT_EQ(TakeSent(), sent);
    Links = {};
    Links.SetLoggedIn(true);
  }
}

TEST_F(DeepLinksTest, ALinkThatCameTooEarlyCanBeOpenedAgain) {
  Links.Add("test", "welcome");
  // The code welcome goes out in the first round and is not repeated, while veteran, which the
  // player's level does not yet allow, is sent again whenever it is added again.
  for (const char* sent : {"welcome;veteran", "veteran", "veteran"}) {  // the server gives it from level 10
    Links.Add("test", "veteran");
    Links.SetLoggedIn(true);
    EXPECT_EQ(TakeSent(), sent);
    EXPECT_EQ(Links.LinksCount(), 0u);
  }
}

TEST_F(DeepLinksTest, EachPlayerCanRedeemALink) {
  Links.SetLoggedIn(true);
  Links.Add("test", "welcome");
  EXPECT_EQ(TakeSent(), "welcome");

  const std::int64_t first = MyPlayerId();
  // Without its token the restarted game logs in as a new player, for whom the used code is open
  // again.
  GameServices::LocalData()->Token->Set("");
  Links.SetLoggedIn(false);
  Phone->Game.Restart();
  Links.Add("test", "welcome");
  ASSERT_TRUE(FramesUntil([&] { return IsLoggedIn() && MyPlayerId() > 0 && MyPlayerId() != first; }));
  Links.SetLoggedIn(true);
  EXPECT_EQ(TakeSent(), "welcome");
}

}  // namespace
}  // namespace Zemlo
