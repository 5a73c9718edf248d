#include "engine/base/Command.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

namespace Engine {
namespace {

std::vector<CommandInfo>& RegisteredCommands() {
  static std::vector<CommandInfo> commands;
  return commands;
}

}  // namespace

std::vector<std::string> Detail::EnumNamesByValue(const EnumTable& table) {
  auto entries = table.Names();
  std::stable_sort(entries.begin(), entries.end(), [](const auto& a, const auto& b) { return a.second < b.second; });
  std::vector<std::string> names;
  for (const auto& [name, value] : entries) names.emplace_back(name);
  return names;
}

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

std::optional<std::string> CommandInfo::Validate(std::span<const std::string> words) const {
  const auto required = static_cast<std::size_t>(std::ranges::count(Arguments, true, &CommandArg::IsRequired));
  if (words.size() < required || words.size() > Arguments.size()) {
    return "wrong number of arguments, expected " + std::to_string(Arguments.size()) + ", current " +
           (words.empty() ? "" : std::to_string(words.size()));
  }
  for (std::size_t index = 0; index < words.size(); ++index) {
    const CommandArg& argument = Arguments[index];
    if (!argument.ValueType->CanParse(words[index])) {
      return "wrong argument " + argument.Name + ": " + words[index] + "\n" + argument.Description;
    }
  }
  return std::nullopt;
}

std::string CommandInfo::Run(std::span<const std::string> words) const {
  if (const std::optional<std::string> error = Validate(words)) throw std::invalid_argument(*error);
  std::vector<const std::string*> values;
  for (const std::string& word : words) values.push_back(&word);
  for (const CommandArg& omitted : std::span(Arguments).subspan(words.size())) {
    values.push_back(omitted.DefaultValue ? &*omitted.DefaultValue : nullptr);
  }
  return Execute(values);
}

const std::vector<CommandInfo>& CommandInfo::All() {
  return RegisteredCommands();
}

const CommandInfo* CommandInfo::Find(std::string_view alias) {
  for (const CommandInfo& command : All()) {
    if (command.Alias == alias) return &command;
  }
  return nullptr;
}

void CommandList::Register(std::string_view alias, std::string_view description, std::vector<CommandArg> arguments,
                           CommandFunction execute) const {
  // Words are matched by position, so only trailing arguments can be left out.
  for (std::size_t index = arguments.size(); index > 1; --index) {
    if (arguments[index - 1].IsRequired) arguments[index - 2].IsRequired = true;
  }
  RegisteredCommands().push_back({.Alias = _prefix + std::string(alias),
                                  .Description = std::string(description),
                                  .Arguments = std::move(arguments),
                                  .Execute = std::move(execute)});
}

}  // namespace Engine
