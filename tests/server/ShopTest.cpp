#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/game/Rules.h"
#include "tests/server/ClientFixture.h"

namespace Server::Tests {
namespace {

class ShopTest : public testing::Test {
 protected:
  ShopTest() {
    Options options{.Developer = true};
    options.Clock = [this] { return Now.load() * NanosecondsPerSecond; };
    Server = std::make_unique<GameServer>(options);
    Client newcomer(Server->Port());
    newcomer.Login();
    _token = newcomer.Token;
    newcomer.Ask("logged/player/console", {{"param", "levelup 14"}});
  }

  Json Login(const Json& parameters = Json::object()) {
    _phone = std::make_unique<Client>(Server->Port());
    _phone->Token = _token;
    return _phone->Ask("logged/player/init", parameters);
  }
  Json StartApp() { return Login({{"applaunch", "normal"}}); }
  void TakeFreeOffer(Int id) { _phone->Ask("logged/offer/freeverify", {{"offer_id", id}}); }

  static constexpr Int Sunday = 1'750'550'400;  // 22 June 2025, with an offer
  std::atomic<Int> Now = Sunday;
  std::unique_ptr<GameServer> Server;

 private:
  std::string _token;
  std::unique_ptr<Client> _phone;
};

TEST_F(ShopTest, AnOfferOpensItsPopupAtTheFirstStartOfItsDay) {
  const auto isPromoted = [](const Json& login) { return login["offers"]["120"].contains("prm"); };
  EXPECT_TRUE(isPromoted(StartApp()));
  EXPECT_FALSE(isPromoted(StartApp()));
  Now += SecondsPerDay;
  EXPECT_FALSE(isPromoted(StartApp()));
  Now = Sunday + 14 * SecondsPerDay;
  EXPECT_TRUE(isPromoted(StartApp()));
}

TEST_F(ShopTest, AGroupOfOffersReturnsWhileItsNextOneIsFree) {
  Now = Sunday + 3 * SecondsPerDay;
  const auto isPromoted = [](const Json& login) {
    const Json groups = login["multioffer_groups"];
    return groups.contains("1") && !groups["1"].contains("del");
  };
  EXPECT_TRUE(isPromoted(StartApp()));
  EXPECT_TRUE(isPromoted(StartApp()));
  TakeFreeOffer(131);
  EXPECT_TRUE(isPromoted(Login())) << "after a reconnection";
  EXPECT_FALSE(isPromoted(StartApp()));
}

}  // namespace
}  // namespace Server::Tests
