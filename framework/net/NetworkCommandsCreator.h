#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Command.h"
#include "framework/net/NetworkMessage.h"

namespace Halvik {

// Creates developer commands from request classes: "m.player_void" sends a PlayerVoidMessage. The command's arguments
// go to the constructor; omitted ones become nullopt or default values.
struct NetworkCommandsCreator {
  // `suffix` distinguishes several constructors of one class.
  template <class TMessage, class... TArgs>
  static void Add(CommandList& commands, std::vector<std::string> argumentNames = {}, std::string_view suffix = {}) {
    std::string name = CommandName(ShortTypeName<TMessage>());
    commands.Command(name + std::string(suffix), &Execute<TMessage, TArgs...>, Description(name),
                     std::move(argumentNames));
  }

 private:
  template <class T>
  struct Typed {  // the command parameter type for a constructor argument
    using Type = std::optional<T>;
    static T ToArgument(const Type& typed) { return typed.value_or(T()); }
  };
  template <class T>
  struct Typed<std::optional<T>> {
    using Type = std::optional<T>;
    static const Type& ToArgument(const Type& typed) { return typed; }
  };

  template <class TMessage, class... TArgs>
  static std::string Execute(typename Typed<TArgs>::Type... typed) {
    return SendMessage(std::make_shared<TMessage>(Typed<TArgs>::ToArgument(typed)...));
  }
  static std::string SendMessage(std::shared_ptr<NetworkMessage> message);
  static std::string CommandName(std::string_view typeName);
  static std::string Description(const std::string& name);
};

}  // namespace Halvik
