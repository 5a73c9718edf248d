#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "server/GameServer.h"
#include "server/game/Rules.h"
#include "tests/server/ClientFixture.h"

namespace Server::Tests {
namespace {

class ShopTest : public testing::Test {
 protected:
  ShopTest() {
    Options options{.Content = Engine::Application::InstallFolder() / "content", .Developer = true};
    options.Clock = [this] { return Now.load() * NanosecondsPerSecond; };
    Server = std::make_unique<GameServer>(options);
    Client newcomer(Server->Port());
    newcomer.Login();
    _token = newcomer.Token;
    _id = newcomer.Id;
    newcomer.Ask("logged/player/console", {{"param", "levelup 14"}});
  }

  Json Login(const Json& parameters = Json::object()) {
    _phone = std::make_unique<Client>(Server->Port());
    _phone->Token = _token;
    return _phone->Ask("logged/player/init", parameters);
  }
  Json StartApp() { return Login({{"applaunch", "normal"}}); }
  // Returns false if the gems do not suffice.
  bool SpinWith(Int gems, const std::string& wheel, int times) {
    Server->WithWorld([&](World& world) { world.Players.at(_id).Gems = gems; });
    return !_phone->Ask("logged/player/openwheel", {{"chest_id", std::stoi(wheel)}, {"for_key", 0}, {"ntimes", times}})
                .contains("ymsg");
  }
  void TakeFreeOffer(Int id) { _phone->Ask("logged/offer/freeverify", {{"offer_id", id}}); }

  static constexpr Int Sunday = 1'750'550'400;  // 22 June 2025, with an offer
  std::atomic<Int> Now = Sunday;
  std::unique_ptr<GameServer> Server;

 private:
  std::string _token;
  Int _id = 0;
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

TEST_F(ShopTest, AWheelCostsWhatItShows) {
  for (const auto& [price, times] : {std::pair("next_p1", 1), std::pair("next_p10", 10), std::pair("next_p1", 1)}) {
    const Int shown = Login()["player_wheels"]["31"][price];
    EXPECT_FALSE(SpinWith(shown - 1, "31", times));
    EXPECT_TRUE(SpinWith(shown, "31", times)) << price;
  }
}

TEST_F(ShopTest, TheFirstPrizeIsTheBestOne) {
  const StaticData staticData(Engine::Application::InstallFolder() / "content");
  std::map<std::string, std::map<Int, Int>> gems;  // by list and place
  for (const auto& [id, row] : staticData.Entries("static_tournamentrewards"))
    gems[row["m"].get<std::string>() + row["sno"].dump()][row["no"]] = row["reward"].value("gems", Int{0});
  for (const char* group : {"static_hitthreeeventrewards", "static_lotteryeventrewards"})
    for (const auto& [id, row] : staticData.Entries(group)) {
      const Json column = row.value(Json::json_pointer("/reward_ranking/gems"), Json::array());
      for (std::size_t at = 0; at < column.size(); ++at) gems[group + id][static_cast<Int>(at)] = column[at];
    }
  EXPECT_GT(gems.size(), 4u);
  for (const auto& [list, places] : gems)
    for (auto next = std::next(places.begin()); next != places.end(); ++next)
      EXPECT_LE(next->second, std::prev(next)->second) << list << ", place " << next->first;
}

}  // namespace
}  // namespace Server::Tests
