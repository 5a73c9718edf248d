/*
 * Checks which server the connection settings select, which socket log entries each kind of build
 * keeps, and how the client starts without its settings. The first test reads the shipped JSON
 * from a path relative to the working directory, so it has to run from the folder that contains
 * content. The others build what they need in place and judge the outcome by the log.
 */
#include <fstream>
#include <sstream>

#include "framework/core/device/DeviceInfo.h"
#include "framework/data/Json.h"
#include "framework/net/ConnectionSettings.h"
#include "framework/net/GameNetworkClient.h"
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
  // NetworkSettings keeps the server it has looked up, so a changed choice has no effect before
  // Reset. An unknown choice then gives an empty address and an error in the log.
  chosen = "nowhere";
  EXPECT_NE(network.GetWebSocketsUrl(), "") << "the selection applies after Reset";
  network.Reset();
  EXPECT_EQ(network.GetWebSocketsUrl(), "");
  EXPECT_NE(Logged().find("unknown server type nowhere when getting server config"), std::string::npos);
}

TEST_F(ConnectionSettingsTest, ABuildKeepsTheSocketLogFromItsOwnLevel) {
  struct Case {
    bool IsProdBuild;
    bool IsEngineEditor;
    std::string Kept;
  };
  std::size_t read = 0;
  // Returns the first letters of the entries added since the last call, such as "we" for a warning
  // and an error. The offset in read keeps the entries of earlier cases out.
  const auto newLines = [&] {
    const std::string log = Core->LogReader->ReadCurrent().value_or("").substr(read);
    read += log.size();
    std::string kept;
    for (const std::string_view entry : {"information", "warning", "error"}) {
      if (log.find("[WEB_SOCKET] " + std::string(entry)) != log.npos) kept += entry.substr(0, 1);
    }
    return kept;
  };
  Core->Shutdown();  // writes each line at once
  // Being a production build outweighs being the editor: with both set, only errors are kept.
  for (const Case& with : {Case{true, true, "e"}, Case{false, false, "we"}, Case{false, true, "iwe"}}) {
    // Not used by name, but it has to exist before GetLogLevel is called, which depends on the
    // kind of build described here.
    const DeviceInfo device(false, {.IsEngineEditor = with.IsEngineEditor, .IsProdBuild = with.IsProdBuild});
    const HalvikLogFileOutput output(Core->Logger, WebClientLoggingOptions().GetLogLevel());
    output.Write(LogLevel::Information, "information");
    output.Write(LogLevel::Warning, "warning");
    output.Write(LogLevel::Error, "error");
    EXPECT_EQ(newLines(), with.Kept);
  }
}

TEST_F(ConnectionSettingsTest, AGameWithoutItsSettingsFileStartsOffline) {
  const auto client = ConnectionClientFactory::Create([] {});
  EXPECT_NE(Logged().find("cannot get ConnectionSettings from: Halvik/ConnectionSettings"), std::string::npos);
  EXPECT_FALSE(client->IsConnectionCreated());
}

}  // namespace
}  // namespace Halvik
