/*
 * Tests the console shell by running typed lines and comparing the exact text printed, completed
 * or stored. Restart replaces the console but keeps the storage and the recorded output, so
 * history written by one console can be read by the next. Previous and Next move through the
 * history before they read its current entry. Some expected texts are made by running the help
 * command, which ties the two outputs together.
 */
#include "engine/base/File.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/diagnostics/console/Console.h"
#include "framework/diagnostics/console/ConsoleText.h"
#include "framework/diagnostics/console/History.h"
#include "tests/framework/core/CoreFixture.h"
#include "tests/framework/diagnostics/console/RecordedOutput.h"

namespace Halvik::DevConsole {
namespace {

// Silver and Silicon share the start "Sil", which the completion test relies on.
enum class Metal { Gold, Silver, Silicon };
ENUM(Metal, Gold, Silver, Silicon);

// Omitted optional arguments arrive as an empty string and 0, so "smith.forge Gold" gives
// "Gold||0".
std::string Forge(Metal metal, const std::string& name, int count) {
  return Format("{0}|{1}|{2}", metal, name, count);
}
void TakeToken(const std::string&) {}

// One name is the start of the other. Running "smith.forge" must still pick the exact match, while
// completing "sm" has to stop at the part both share.
COMMANDS_AS(ShellTestCommands, "smith.") {
  Command("forge", &Forge, "makes a Sword", {"metal", Arg("name").Optional(), Arg("count", "how many").Optional()});
  Command("forget", &TakeToken, "signs in", {"token"});
}

class ShellTest : public CoreTest {
 protected:
  ShellTest() { Restart(); }

  void Restart() {
    // The old console is gone before the new one is made, so the two never use the storage at the
    // same time.
    Service.reset();
    Service = std::make_unique<Console>(Core->Logger, Output, Storage.get());
    Service->CommandGatherer().AddCommands({*CommandInfo::Find("smith.forge"), *CommandInfo::Find("smith.forget")});
    // Discards what was logged during the start, so tests see only their own lines.
    Logged();
  }
  IShell& Shell() const { return *Service->Shell(); }
  std::string Run(const std::string& line) const {
    Shell().Execute(line);
    return Output->Take();
  }
  std::string Previous() const {
    Shell().History().MoveToPrevious();
    return Shell().History().GetCurrent().value_or("<none>");
  }
  std::string Next() const {
    Shell().History().MoveToNext();
    return Shell().History().GetCurrent().value_or("<none>");
  }
  std::string HistoryFile() const { return ReadFile(Storage->GetAbsolutePath(HistoryStorage::Path)).value(); }

  std::shared_ptr<RecordedOutput> Output = std::make_shared<RecordedOutput>();
  std::unique_ptr<Console> Service;
};

TEST(UserInputSplitterTest, SplitsAtSpacesOutsideQuotes) {
  // Quotes are removed only when they enclose a whole word. Inside a word they keep the space but
  // stay in the text, an unclosed quote takes the rest of the line, and a tab does not separate
  // words.
  const std::pair<const char*, std::vector<std::string>> cases[] = {{"  help   me ", {"help", "me"}},
                                                                    {R"(s "clear text" x)", {"s", "clear text", "x"}},
                                                                    {R"(a "" b)", {"a", "", "b"}},
                                                                    {R"(a b"c d"e)", {"a", R"(b"c d"e)"}},
                                                                    {R"(a "b c)", {R"(a "b c)"}},
                                                                    {"a\tb", {"a\tb"}},
                                                                    {"   ", {}}};
  for (const auto& [line, words] : cases) EXPECT_EQ(UserInputSplitter::Split(line), words) << line;
}

TEST_F(ShellTest, RunsOnlyExactNamesAndAliases) {
  // An incomplete name never runs: "hel" prints nothing, "smith." lists both matches, and a name
  // that matches nothing is an error.
  const std::pair<const char*, const char*> cases[] = {
      {R"( smith.forge silver "long blade" 3 )", "[info] Silver|long blade|3\n"},
      {"smith.forge Gold", "[info] Gold||0\n"},
      {"hel", ""},
      {"smith.", "[info] smith.forge\nsmith.forget"},
      {"fly away", "[error] command not found: fly away"},
      {R"(help "me)", R"([error] command not found: help "me)"},
      {R"("")", R"([error] command not found: "")"},
      {"help nothing", ""},
      {"", ""}};
  for (const auto& [line, printed] : cases) EXPECT_EQ(Run(line), printed) << line;
  // A line of spaces has no words to run; this is logged but not printed.
  EXPECT_EQ(Run("  "), "");
  EXPECT_NE(Logged().find("[CONSOLE] [SHELL] cannot split command string"), std::string::npos);
}

TEST_F(ShellTest, ArgumentErrorsAreFollowedByTheCommandsHelp) {
  // Each Run takes its own output, so it does not matter which side of the comparison is evaluated
  // first.
  EXPECT_EQ(Run("s"), "[error] wrong number of arguments, expected 1, current " + Run("help search"));
  EXPECT_EQ(Run("clear all"), "[error] wrong number of arguments, expected 0, current 1" + Run("? c"));
  // "many" is not a number, so the argument's own description, "how many", is printed before the
  // help.
  EXPECT_EQ(Run("smith.forge gold a many"), "[error] wrong argument count: many\nhow many" + Run("h smith.forge"));
}

TEST_F(ShellTest, DescribesCommands) {
  EXPECT_EQ(Run("help he"),
            "[info] <color=#C0FFFD>help</color>, <color=#C0FFFD>h</color>, <color=#C0FFFD>?</color> "
            "<indent=15em>print info about all available commands<indent=0em>\n"
            "<color=#AEAEAE>usage:</color> <b>help</b> <color=#FFF4CC>[command]</color>\n"
            "  <color=#FFF4CC>command</color> (String) <indent=15em>(optional) <i></i>help for specific command"
            "<indent=0em>\n");
  EXPECT_NE(Run("help smith.forge").find("(Metal) <indent=15em><i>{Gold, Silver, Silicon}\n</i>"), std::string::npos);
  // The count of 5 is three built-in commands plus the two added by Restart.
  EXPECT_TRUE(Run(" help ").starts_with("[info] number of commands: 5\n\n<color=#C0FFFD>clear</color>, "));
  EXPECT_TRUE(Run("help smith").starts_with("[info] number of commands: 2\n"));
}

TEST_F(ShellTest, SearchesNamesDescriptionsAndArguments) {
  EXPECT_TRUE(Run("search CONSOLE").starts_with("[info] <color=#C0FFFD>clear</color> <indent")) << "without aliases";
  // A single hit prints the full help of that command and several print a list. The search ignores
  // case and covers the descriptions of commands and arguments.
  EXPECT_EQ(Run("! sword"), Run("help smith.forge"));
  EXPECT_EQ(Run(R"(s "how many")"), Run("help smith.forge"));
  EXPECT_TRUE(Run("s FORGE").starts_with("[info] number of commands: 2\n"));
  EXPECT_EQ(Run("s dragon"), "");
}

TEST_F(ShellTest, CompletesNamesAndEnumArguments) {
  // A single match is completed, and a command name also gets a space. Several matches stop at
  // their common start and are listed: "s" becomes "Sil" for Silver and Silicon. Completing a
  // command name drops the words after it, while completing an argument keeps the others.
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"hel", "help ", ""},
      {"c", "clear ", ""},
      {"h se", "h search ", ""},
      {"sm dropped", "smith.forge", "[info] smith.forge\nsmith.forget"},
      {R"(smith.forge g "long blade" 1 extra)", R"(smith.forge Gold "long blade" 1 extra)", ""},
      {"smith.forge s", "smith.forge Sil", "[info] Possible values for arg \"s\":\nSilver\nSilicon"},
      {"smith.forge tin", "smith.forge tin", "[warning] Not found possible argument starting with: tin"},
      {"fly", "fly", ""},
      {"", "", ""}};
  for (const auto& [typed, completed, printed] : cases) {
    EXPECT_EQ(Shell().AutoComplete(typed), completed) << typed;
    EXPECT_EQ(Output->Take(), printed) << typed;
  }
}

TEST_F(ShellTest, RegistryRefusesDuplicatesAndDanglingAliases) {
  ICommandGatherer& registry = Service->CommandGatherer();
  const Command* help = registry.GetCommand("?");
  // Refused first because it has no name, and then, with Alias set to "help", because that name is
  // taken.
  Command impostor;
  registry.AddCommand(impostor);
  impostor.Alias = "help";
  registry.AddCommand(impostor);
  // Three bad aliases: "h" is already in use, "fly" is not a command, and the last alias is empty.
  registry.AddAlias("clear", "h");
  registry.AddAlias("fly", "f");
  registry.AddAlias("help", "");
  const std::string log = Logged();
  for (const char* warning : {"[PARSER] trying to add command without name", "name that already exists, neglecting",
                              "command alias already exists", "alias: h", "cannot add alias to not existing command",
                              "wrong command alias data"}) {
    EXPECT_NE(log.find(warning), std::string::npos) << warning;
  }
  EXPECT_EQ(registry.GetCommand("h")->Description, "print info about all available commands");
  EXPECT_EQ(registry.GetCommand("f"), nullptr);
  // The command matches both as "help" and as "h".
  EXPECT_EQ(registry.GetCommandStartingWith("h"), Commands{help}) << "found by two keys, listed once";
  registry.AddAlias("help", "manual");
  EXPECT_EQ(registry.GetCommandStartingWith("man"), Commands{help});
}

TEST_F(ShellTest, HistorySurvivesARestart) {
  // The empty line must not be stored.
  for (const char* line : {"a", "", "b"}) Run(line);
  Restart();
  Run("d");
  EXPECT_EQ(Previous(), "d");
  EXPECT_EQ(Previous(), "b");
  EXPECT_EQ(Previous(), "a");
  // Stepping back stops at the oldest entry. Stepping forward past the newest gives no entry and
  // stays there, so the next step back returns "d" again.
  EXPECT_EQ(Previous(), "a");
  EXPECT_EQ(Next(), "b");
  EXPECT_EQ(Next(), "d");
  EXPECT_EQ(Next(), "<none>");
  EXPECT_EQ(Next(), "<none>");
  EXPECT_EQ(Previous(), "d");
  EXPECT_EQ(HistoryFile(), "a\nb\nd\n");
}

TEST_F(ShellTest, HistoryFileIsCutAtStart) {
  std::string lines;
  for (int line = 1; line <= 150; ++line) lines += std::to_string(line) + "\n";
  SaveFile(*Storage, HistoryStorage::Path, lines);
  Restart();
  Run("next");
  EXPECT_EQ(HistoryFile(), lines.substr(lines.find("\n52\n") + 1) + "next\n");
}

TEST_F(ShellTest, TokensAreNeitherStoredNorPrinted) {
  // Includes an unclosed quote, a quoted command name and a surplus argument, as the token must be
  // recognised in malformed lines too. The history in memory still returns the line as typed; only
  // the file leaves it out.
  for (const char* line : {"smith.forget s3cret", R"( smith.forget "s3cret)", R"("smith.forget" s3cret more)"}) {
    EXPECT_EQ(Run(line).find("s3cret"), std::string::npos) << line;
    EXPECT_EQ(Previous(), line);
  }
  Run("smith.forge Gold");
  EXPECT_EQ(HistoryFile(), "smith.forge Gold\n");
}

}  // namespace
}  // namespace Halvik::DevConsole
