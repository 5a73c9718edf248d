#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Command.h"
#include "framework/core/ICustomService.h"
#include "framework/net/NetworkMessage.h"

namespace Halvik {

// Creates developer commands from request classes: "m.player_void" sends a PlayerVoidMessage. The command's arguments
// are the parameters of the request's constructor. Declare them with Add in COMMANDS("m."); they send through the
// creator that is registered as a service.
class NetworkCommandsCreator : public ICustomService {
 public:
  template <class TMessage>
  static void Add(CommandList& commands) {
    const std::string name = CommandName(ShortTypeName<TMessage>());
    commands.Command(name, &Create<TMessage>, Description(name));
  }
  // `suffix` distinguishes several constructors of one class.
  template <class TMessage, class... TArgs, std::size_t Count>
  static void Add(CommandList& commands, const CommandArg (&arguments)[Count], std::string_view suffix = {}) {
    const std::string name = CommandName(ShortTypeName<TMessage>());
    commands.Command(name + std::string(suffix), &Create<TMessage, TArgs...>, Description(name), arguments);
  }

  static bool IsNetworkCommand(const CommandInfo& command) { return command.Alias.starts_with("m."); }

  // Returns the commands of all declared requests.
  virtual std::vector<CommandInfo> Execute() const;
  virtual void SendMessage(std::shared_ptr<NetworkMessage> message) = 0;

 private:
  template <class TMessage, class... TArgs>
  static std::string Create(TArgs... arguments) {
    return SendThroughService(std::make_shared<TMessage>(std::move(arguments)...));
  }
  static std::string SendThroughService(std::shared_ptr<NetworkMessage> message);
  static std::string CommandName(std::string_view typeName);
  static std::string Description(const std::string& name);
};

}  // namespace Halvik
