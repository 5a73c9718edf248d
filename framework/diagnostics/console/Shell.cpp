/*
 * Turns typed lines into command calls and completions. Execute and AutoComplete both go through
 * FindCommands, which splits the line and looks up the first word, and then act on whether it
 * found none, one or several commands. WithoutSecrets works on the raw text instead, and Execute
 * uses its result to decide what may be stored or printed.
 */
#include "framework/diagnostics/console/Shell.h"

#include <algorithm>

#include "framework/diagnostics/console/BuildInCommands.h"
#include "framework/diagnostics/console/ConsoleText.h"

namespace Halvik::DevConsole {

namespace {

// Applied when the history file is opened, so the file can grow beyond this during a run.
constexpr std::size_t MaxHistoryStored = 100;

std::vector<std::string> CommandNames(const Commands& commands) {
  std::vector<std::string> names;
  for (const Command* command : commands) names.push_back(command->Alias);
  return names;
}

// Judges by the end of the argument's name, ignoring case, so authToken counts.
bool TakesToken(const Command& command) {
  return std::ranges::any_of(command.Arguments,
                             [](const CommandArg& argument) { return ToLowerCase(argument.Name).ends_with("token"); });
}

}  // namespace

Shell::Shell(const std::shared_ptr<ILogger>& logger, std::shared_ptr<ICommandGatherer> commandGatherer,
             std::shared_ptr<IConsoleOutput> consoleOutput, IFileStorage* fileStorage)
    : _history(std::make_unique<HistoryStorage>(fileStorage, MaxHistoryStored)),
      _logger(logger ? logger->GetWrapper("SHELL") : nullptr),
      _consoleOutput(std::move(consoleOutput)),
      _commandGatherer(std::move(commandGatherer)) {}

void Shell::Execute(const std::string& text) {
  const std::string shown = WithoutSecrets(text);
  // A masked form that differs from the text marks the line as secret. The line is added before
  // the lookup, so a mistyped or failing one can be recalled and corrected.
  _history.Add(text, shown != text);
  const std::optional<TypedLine> line = FindCommands(text);
  if (!line) return;
  if (line->Found.empty()) {
    Print(Priority::Error, "command not found: " + shown);
  } else if (line->Found.size() > 1) {
    Print(Priority::Info, JoinTexts(CommandNames(line->Found), "\n"));
  } else {
    Run(*line->Found.front(), *line);
  }
}

void Shell::Run(const Command& command, const TypedLine& line) {
  // A unique prefix is not enough to run a command.
  if (line.Name != command.Alias && !_commandGatherer->IsAlias(command.Alias, line.Name)) return;
  std::vector<const std::string*> values;
  std::string error;
  if (!ArgumentsParser::Parse(line.Arguments, command.Arguments, values, error)) {
    Print(Priority::Error, error);
    BuildInCommands::PrintHelp(*_commandGatherer, *_consoleOutput, line.Name);
    return;
  }
  // A command without a function counts as one that returns nothing.
  const std::string result = command.Execute ? command.Execute(values) : "";
  if (!result.empty()) Print(Priority::Info, result + "\n");
}

std::string Shell::AutoComplete(const std::string& text) {
  std::optional<TypedLine> line = FindCommands(text);
  if (!line || line->Found.empty()) return text;
  if (line->Found.size() > 1) {
    const std::vector<std::string> names = CommandNames(line->Found);
    Print(Priority::Info, JoinTexts(names, "\n"));
    return LongestCommonPrefix(names);
  }

  const Command& command = *line->Found.front();
  std::vector<std::string>& words = line->Arguments;
  // Replaces the name in place, so spaces or quotes around it stay. An alias becomes the full
  // name, and "he" becomes "help " if only help matches.
  if (words.empty()) return std::string(text).replace(text.find(line->Name), line->Name.size(), command.Alias) + " ";
  if (command.Alias == BuildInCommands::HelpName || command.Alias == BuildInCommands::SearchName) {
    // The words after help or search are completed as a line of their own, so "help gi" can become
    // "help give ". Each call has at least one word fewer, which ends the recursion.
    return line->Name + " " + AutoComplete(UserInputSplitter::Join(words));
  }
  // Words beyond the declared arguments are kept as typed.
  for (std::size_t index = 0; index < std::min(words.size(), command.Arguments.size()); ++index) {
    CompleteArgument(command.Arguments[index], words[index]);
  }
  return command.Alias + " " + UserInputSplitter::Join(words);
}

void Shell::CompleteArgument(const CommandArg& argument, std::string& word) {
  std::vector<std::string> values = argument.PossibleValues();
  if (values.empty()) return;
  const std::string typed = ToLowerCase(word);
  // Case is ignored for matching, but the result takes the spelling of the value: "tr" becomes
  // "True" if that is the only match.
  std::erase_if(values, [&](const std::string& value) { return !ToLowerCase(value).starts_with(typed); });
  if (values.empty()) {
    Print(Priority::Warning, "Not found possible argument starting with: " + word);
    return;
  }
  if (values.size() > 1) Print(Priority::Info, "Possible values for arg \"" + word + "\":\n" + JoinTexts(values, "\n"));
  word = LongestCommonPrefix(values);
}

// Does not use the splitter, so that a line with unbalanced quotes is masked too.
std::string Shell::WithoutSecrets(const std::string& text) const {
  const std::size_t begin = text.find_first_not_of(" \"");
  const std::size_t end = text.find_first_of(" \"", begin);
  // Returns a line without arguments unchanged. This also covers empty and blank text, where all
  // three searches end in npos.
  if (text.find_first_not_of(" \"", end) == text.npos) return text;
  const std::string name = text.substr(begin, end - begin);
  const Command* exact = _commandGatherer->GetCommand(name);
  // Uses the same lookup as FindCommands. For a partial name, one candidate that takes a token is
  // enough to mask the line: "logi abc" is shown as "logi ***" if login is such a command.
  const Commands meant = exact ? Commands{exact} : _commandGatherer->GetCommandStartingWith(name);
  const bool isSecret = std::ranges::any_of(meant, [](const Command* command) { return TakesToken(*command); });
  return isSecret ? name + " ***" : text;
}

std::optional<Shell::TypedLine> Shell::FindCommands(const std::string& text) const {
  if (text.empty()) return std::nullopt;
  const std::vector<std::string> words = UserInputSplitter::Split(text);
  if (words.empty()) {
    if (_logger) _logger->Warning("cannot split command string", {text});
    return std::nullopt;
  }
  // An exact match hides longer names. Without this, give could not be run beside giveall, because
  // both begin with the typed word.
  const Command* exact = _commandGatherer->GetCommand(words.front());
  return TypedLine{.Name = words.front(),
                   .Arguments = {words.begin() + 1, words.end()},
                   .Found = exact ? Commands{exact} : _commandGatherer->GetCommandStartingWith(words.front())};
}

}  // namespace Halvik::DevConsole
