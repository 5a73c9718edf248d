/*
 * Checks how commands get into the console: client and network commands through Load, and server
 * commands from a JSON help text through AddServerCommands. RecordingCreators notes what a command
 * would send and RecordedOutput what the console prints. The counts of added commands are printed
 * by a later core tick, so tests tick before they read them.
 */
#include "framework/diagnostics/console/CommandsStorage.h"
#include "framework/diagnostics/console/Console.h"
#include "tests/framework/core/CoreFixture.h"
#include "tests/framework/diagnostics/console/RecordedOutput.h"

namespace Halvik::DevConsole {
namespace {

struct StoreProbeMessage : LoggedMessage {
  explicit StoreProbeMessage(int depth) : LoggedMessage("probe") { Add("depth", depth); }
};

// The command's name comes from the prefix and the message type: "m.store_probe 3" creates a
// StoreProbeMessage with depth 3.
COMMANDS_AS(StorageTestCommands, "m.") {
  NetworkCommandsCreator::Add<StoreProbeMessage, int>(*this, {"depth"});
}

// Plays both creator roles, so everything sent lands in one list in order. The using declaration
// is needed because the override of Execute would otherwise hide the inherited one.
struct RecordingCreators : NetworkCommandsCreator, ServerCommandsCreator {
  using NetworkCommandsCreator::Execute;
  void SendMessage(std::shared_ptr<NetworkMessage> message) override { Sent.push_back(message->GetFullMessageName()); }
  void Execute(const std::string& message) override { Sent.push_back(message); }
  std::vector<std::string> Sent;
};

class CommandsStorageTest : public CoreTest {
 protected:
  CommandsStorageTest() { Core->AddService(Service); }
  std::size_t CommandCount() const { return Service->CommandGatherer().GetAllCommands().size(); }

  // Passed to nothing, yet it decides that commands are loaded; the player build test overrides it
  // by constructing another.
  DeviceInfo Developer{true, {.IsProdBuild = false}};
  std::shared_ptr<RecordedOutput> Output = std::make_shared<RecordedOutput>();
  std::shared_ptr<Console> Service = std::make_shared<Console>(Core->Logger, Output, nullptr);
  std::shared_ptr<RecordingCreators> Creators = std::make_shared<RecordingCreators>();
  CommandsStorage Store{Creators, Creators};
};

TEST_F(CommandsStorageTest, LoadsClientAndNetworkCommandsOnce) {
  Store.Load();
  // A second load must add nothing, or the counts below would be wrong.
  Store.Load();
  EXPECT_EQ(Output->Take(), "[info] type <i>h</i> for help[debug] built-in commands: 3");
  Core->Tick();
  EXPECT_EQ(Output->Take(),
            Format("[debug] client commands added: {0}[debug] network commands added: 1", CommandCount() - 4));
  EXPECT_NE(Service->CommandGatherer().GetCommand("network.log"), nullptr);
  Service->Shell()->Execute("m.store_probe 3");
  EXPECT_EQ(Creators->Sent, std::vector<std::string>{"logged/probe"});
}

TEST_F(CommandsStorageTest, PlayerBuildsGetNoCommands) {
  for (const bool isPublicTest : {false, true}) {
    // Covers a production build and then a public test build that is not a production one.
    const DeviceInfo device(true, {.IsProdBuild = !isPublicTest, .IsPTR = isPublicTest});
    Store.Load();
    Store.AddServerCommands(R"({"ping": {}})");
    Core->Tick();
    EXPECT_EQ(CommandCount(), 3u);
    EXPECT_EQ(Output->Take(), "");
  }
}

TEST_F(CommandsStorageTest, ServerCommandsSendTheTypedLine) {
  // The 7 is not a string and is skipped, so "[count]" becomes the second argument, named "arg1"
  // after its index; its brackets make it optional. A command whose value is plain text takes no
  // arguments.
  Store.AddServerCommands(R"({"give": {"desc": "Gives", "args": ["id", 7, "[count]"]}, "ping": "text",
                              "tick": {"desc": null, "args": []}})");
  Core->Tick();
  EXPECT_EQ(Output->Take(), "[debug] server commands added: 3");
  // The last two lines send nothing: .give lacks its required argument and .ping takes none.
  for (const char* line : {".give 4", ".give 4 2", ".ping", ".tick", ".give", ".ping 1"}) {
    Service->Shell()->Execute(line);
  }
  EXPECT_EQ(Creators->Sent, (std::vector<std::string>{".give 4", ".give 4 2", ".ping", ".tick"}));
  const Command& give = *Service->CommandGatherer().GetCommand(".give");
  EXPECT_EQ(give.Description, "Gives");
  EXPECT_EQ(give.Arguments.at(1).Name, "arg1");
  EXPECT_EQ(give.Arguments.at(1).Description, "[count]");
}

TEST_F(CommandsStorageTest, BadServerHelpAddsNothing) {
  // The last text breaks off inside "b", and the complete "a" before it must not be added either.
  for (const char* help : {"", "null", "[]", "done", R"({"a": {}, "b": {"desc": "cut)"}) {
    Store.AddServerCommands(help);
    EXPECT_NE(Logged().find("cannot parse server commands help"), std::string::npos) << help;
  }
  CommandsStorage(nullptr, nullptr).AddServerCommands(R"({"a": {}})");
  EXPECT_NE(Logged().find("missing server commands creator"), std::string::npos);
  EXPECT_EQ(CommandCount(), 3u);
}

}  // namespace
}  // namespace Halvik::DevConsole
