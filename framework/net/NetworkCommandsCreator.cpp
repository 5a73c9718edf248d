#include "framework/net/NetworkCommandsCreator.h"

#include "framework/core/ServiceLocator.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/net/INetworkClient.h"

namespace Halvik {

std::string NetworkCommandsCreator::SendMessage(std::shared_ptr<NetworkMessage> message) {
  auto* client = Services::Initialized() ? Services::Core()->GetService<INetworkClient>() : nullptr;
  if (client == nullptr) return "not connected to the game server";
  std::string name = message->GetFullMessageName();
  client->Send(std::move(message));
  return "sent " + name;
}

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
