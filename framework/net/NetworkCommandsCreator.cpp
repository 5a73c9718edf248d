/*
 * Lets developer commands send requests: the handler of a command builds a message and passes it
 * to SendThroughService, which hands it to the registered creator and returns a text for the
 * outcome.
 */
#include "framework/net/NetworkCommandsCreator.h"

#include <algorithm>
#include <iterator>

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/util/StringExtensions.h"

namespace Halvik {

TYPE(NetworkCommandsCreator, void) {}

std::vector<CommandInfo> NetworkCommandsCreator::Execute() const {
  std::vector<CommandInfo> commands;
  std::ranges::copy_if(CommandInfo::All(), std::back_inserter(commands), IsNetworkCommand);
  return commands;
}

std::string NetworkCommandsCreator::SendThroughService(std::shared_ptr<NetworkMessage> message) {
  auto* creator = FindService<NetworkCommandsCreator>();
  if (creator == nullptr) return "not connected to the game server";
  // Read before the move below, which leaves the pointer empty.
  const std::string name = message->GetFullMessageName();
  creator->SendMessage(std::move(message));
  return "sent " + name;
}

// Removes the marker wherever it occurs, not just at the end: "chat_message_read_message" becomes
// "chat_read".
std::string NetworkCommandsCreator::CommandName(std::string_view typeName) {
  std::string name = ToUnderscore(typeName);
  constexpr std::string_view message = "_message";
  for (std::size_t at; (at = name.find(message)) != name.npos;) name.erase(at, message.size());
  return name;
}

std::string NetworkCommandsCreator::Description(const std::string& name) {
  return "(auto generated) " + name + " network message";
}

}  // namespace Halvik
