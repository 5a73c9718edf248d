#include "engine/base/Command.h"

#include <stdexcept>

#include "engine/base/TypeName.h"

namespace Engine {
namespace {

std::vector<CommandInfo>& Registered() {
  static std::vector<CommandInfo> commands;
  return commands;
}

}  // namespace

const std::vector<CommandInfo>& CommandInfo::All() {
  return Registered();
}

const CommandInfo* CommandInfo::Find(std::string_view alias) {
  for (const CommandInfo& command : All()) {
    if (command.Alias == alias) return &command;
  }
  return nullptr;
}

void CommandList::Add(CommandInfo command) {
  Registered().push_back(std::move(command));
}

void CommandList::CheckCount(std::size_t given, std::size_t taken) {
  if (given > taken) {
    throw std::invalid_argument("takes " + std::to_string(taken) + " arguments, not " + std::to_string(given));
  }
}

void CommandList::ThrowMissing(std::size_t index, const std::type_info& type) {
  throw std::invalid_argument("argument " + std::to_string(index + 1) +
                              " is missing: " + std::string(ShortTypeName(type)));
}

}  // namespace Engine
