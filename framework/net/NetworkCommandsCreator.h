#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/base/Command.h"
#include "framework/net/NetworkMessage.h"

namespace Halvik {

// Creates developer commands from request classes: "m.player_void" sends a PlayerVoidMessage. The command's arguments
// are the parameters of the request's constructor.
struct NetworkCommandsCreator {
  template <class TMessage>
  static void Add(CommandList& commands) {
    const std::string name = CommandName(ShortTypeName<TMessage>());
    commands.Command(name, &Execute<TMessage>, Description(name));
  }
  // `suffix` distinguishes several constructors of one class.
  template <class TMessage, class... TArgs, std::size_t Count>
  static void Add(CommandList& commands, const CommandArg (&arguments)[Count], std::string_view suffix = {}) {
    const std::string name = CommandName(ShortTypeName<TMessage>());
    commands.Command(name + std::string(suffix), &Execute<TMessage, TArgs...>, Description(name), arguments);
  }

 private:
  template <class TMessage, class... TArgs>
  static std::string Execute(TArgs... arguments) {
    return SendMessage(std::make_shared<TMessage>(std::move(arguments)...));
  }
  static std::string SendMessage(std::shared_ptr<NetworkMessage> message);
  static std::string CommandName(std::string_view typeName);
  static std::string Description(const std::string& name);
};

}  // namespace Halvik
