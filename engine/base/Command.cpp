/*
 * Stores the console commands and checks typed words against their declared arguments. The tables
 * made by COMMANDS call Register during static initialisation; later Find looks up a command, and
 * Validate or Run passes its words to ArgumentsParser::Parse. Parse yields pointers to words,
 * which the Execute delegate converts to the function's parameter types.
 */
#include "engine/base/Command.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

namespace Engine {
namespace {

// A local static is created on first use, so tables in other files can register regardless of the
// order in which files are initialised.
std::vector<CommandInfo>& RegisteredCommands() {
  static std::vector<CommandInfo> commands;
  return commands;
}

}  // namespace

std::vector<std::string> Detail::EnumNamesByValue(const EnumTable& table) {
  auto entries = table.Names();
  // A stable sort keeps names that share a value in their table order.
  std::stable_sort(entries.begin(), entries.end(), [](const auto& a, const auto& b) { return a.second < b.second; });
  std::vector<std::string> names;
  for (const auto& [name, value] : entries) names.emplace_back(name);
  return names;
}

// Lower-cases the word first, so that "True" and "TRUE" are read like "true".
bool Detail::ParseBoolArgument(std::string_view word, bool& value) {
  std::string lowerCase(word);
  for (char& letter : lowerCase) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  return ReadTextForm(lowerCase, value);
}

CommandArg CommandArg::Optional() && {
  IsRequired = false;
  return std::move(*this);
}

CommandArg CommandArg::Default(std::string word) && {
  DefaultValue = std::move(word);
  return std::move(*this).Optional();
}

// All words are checked before the first pointer is stored, so `parsed` stays empty on failure.
// For the arguments offerId, an optional currency and a count with default "1", the single word
// "sword" gives pointers to "sword", null and "1".
bool ArgumentsParser::Parse(std::span<const std::string> args, std::span<const CommandArg> argsDefinition,
                            std::vector<const std::string*>& parsed, std::string& error) {
  parsed.clear();
  const auto required = static_cast<std::size_t>(std::ranges::count(argsDefinition, true, &CommandArg::IsRequired));
  if (args.size() < required || args.size() > argsDefinition.size()) {
    // The expected number includes optional arguments, and the current one is left blank if no
    // words were given.
    error = "wrong number of arguments, expected " + std::to_string(argsDefinition.size()) + ", current " +
            (args.empty() ? "" : std::to_string(args.size()));
    return false;
  }
  for (std::size_t index = 0; index < args.size(); ++index) {
    const CommandArg& argument = argsDefinition[index];
    if (!argument.ValueType->CanParse(args[index])) {
      error = "wrong argument " + argument.Name + ": " + args[index] + "\n" + argument.Description;
      return false;
    }
  }
  for (const std::string& word : args) parsed.push_back(&word);
  for (const CommandArg& omitted : argsDefinition.subspan(args.size())) {
    // A default is not checked here; one that does not fit its type throws when the delegate
    // parses it.
    parsed.push_back(omitted.DefaultValue ? &*omitted.DefaultValue : nullptr);
  }
  return true;
}

std::optional<std::string> CommandInfo::Validate(std::span<const std::string> words) const {
  std::vector<const std::string*> values;
  std::string error;
  if (ArgumentsParser::Parse(words, Arguments, values, error)) return std::nullopt;
  return error;
}

// The values point into `words` and Arguments, so both must stay alive and unchanged until Execute
// returns.
std::string CommandInfo::Run(std::span<const std::string> words) const {
  std::vector<const std::string*> values;
  std::string error;
  if (!ArgumentsParser::Parse(words, Arguments, values, error)) throw std::invalid_argument(error);
  return Execute(values);
}

const std::vector<CommandInfo>& CommandInfo::All() {
  return RegisteredCommands();
}

// The match is exact, including case and prefix, and the first registered command wins if an alias
// occurs twice. A later Register may move the commands and invalidate the pointer.
const CommandInfo* CommandInfo::Find(std::string_view alias) {
  for (const CommandInfo& command : All()) {
    if (command.Alias == alias) return &command;
  }
  return nullptr;
}

void CommandList::Register(std::string_view alias, std::string_view description, std::vector<CommandArg> arguments,
                           CommandExecuteDelegate execute) const {
  // Words are matched by position, so only trailing arguments can be left out.
  for (std::size_t index = arguments.size(); index > 1; --index) {
    // Going backwards carries the requirement to the front: optional, required, optional becomes
    // required, required, optional.
    if (arguments[index - 1].IsRequired) arguments[index - 2].IsRequired = true;
  }
  RegisteredCommands().push_back({.Alias = _prefix + std::string(alias),
                                  .Description = std::string(description),
                                  .Arguments = std::move(arguments),
                                  .Execute = std::move(execute)});
}

}  // namespace Engine
