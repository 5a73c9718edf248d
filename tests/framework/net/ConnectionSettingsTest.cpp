#include <fstream>
#include <sstream>

#include "framework/data/Json.h"
#include "framework/net/ConnectionSettings.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

using ConnectionSettingsTest = CoreTest;

TEST_F(ConnectionSettingsTest, ShippedSettingsDefineTheSelectableServers) {
  std::stringstream text;
  text << std::ifstream("content/settings/Halvik/ConnectionSettings.json").rdbuf();
  auto settings = std::make_shared<ConnectionSettings>(Json::Deserialize<ConnectionSettings>(text.str()));
  EXPECT_EQ(Logged(), "");

  std::string chosen = "dev";
  NetworkSettings network(settings, [&] { return chosen; });
  EXPECT_TRUE(network.GetWebSocketsUrl().starts_with("ws://"));
  EXPECT_TRUE(network.GetHttpUrl().ends_with("/"));
  Logged();
  chosen = "nowhere";
  EXPECT_NE(network.GetWebSocketsUrl(), "") << "the selection applies after Reset";
  network.Reset();
  EXPECT_EQ(network.GetWebSocketsUrl(), "");
  EXPECT_NE(Logged().find("unknown server type nowhere when getting server config"), std::string::npos);
}

}  // namespace
}  // namespace Halvik
