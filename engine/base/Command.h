#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Values.h"

// A developer console command: a static function with typed arguments whose result is displayed. Register commands in a
// .cpp file:
//
//   COMMANDS("shop.") {
//     Command("open", &ShopCommands::Open, "opens the shop", {"id of the offer"});
//   }
//
// The code that lists and runs commands restricts them to builds with developer tools.

namespace Engine {

struct CommandInfo {
  std::string Alias;  // including the prefix, e.g. "shop.open"
  std::string Description;
  std::vector<std::string> ArgsDescription;     // may be shorter than ArgTypes
  std::vector<const std::type_info*> ArgTypes;  // a trailing std::optional argument may be omitted

  // Parses the arguments and calls the function. Throws with a readable message if they are invalid.
  std::function<std::string(std::span<const std::string>)> Run;

  static const std::vector<CommandInfo>& All();
  static const CommandInfo* Find(std::string_view alias);
};

class CommandList {
 public:
  explicit CommandList(std::string_view prefix) : _prefix(prefix) {}

  template <class R, class... TArgs>
  void Command(std::string_view alias, R (*function)(TArgs...), std::string_view description = {},
               std::vector<std::string> argsDescription = {}) {
    Add({.Alias = _prefix + std::string(alias),
         .Description = std::string(description),
         .ArgsDescription = std::move(argsDescription),
         .ArgTypes = {&typeid(std::remove_cvref_t<TArgs>)...},
         .Run = [function](std::span<const std::string> words) {
           std::tuple<std::remove_cvref_t<TArgs>...> arguments;
           ReadAll(words, arguments, std::index_sequence_for<TArgs...>());
           if constexpr (std::is_void_v<R>) {
             std::apply(function, std::move(arguments));
             return std::string();
           } else {
             return std::string(std::apply(function, std::move(arguments)));
           }
         }});
  }

 private:
  template <class TTuple, std::size_t... I>
  static void ReadAll(std::span<const std::string> words, TTuple& arguments, std::index_sequence<I...>) {
    CheckCount(words.size(), sizeof...(I));
    (ReadOne(words, I, std::get<I>(arguments)), ...);
  }
  template <class T>
  static void ReadOne(std::span<const std::string> words, std::size_t index, T& argument) {
    if (index >= words.size()) {
      if (!Detail::IsOptional<T>) ThrowMissing(index, typeid(T));
      return;
    }
    if (!ReadTextForm(words[index], argument)) Detail::ThrowUnreadable(words[index], typeid(T));
  }
  static void CheckCount(std::size_t given, std::size_t taken);
  [[noreturn]] static void ThrowMissing(std::size_t index, const std::type_info& type);
  static void Add(CommandInfo command);

  std::string _prefix;
};

#define COMMANDS_AS(Table, Prefix)       \
  struct Table : ::Engine::CommandList { \
    Table() : CommandList(Prefix) {      \
      Build();                           \
    }                                    \
    void Build();                        \
  };                                     \
  static const Table Table##Registered;  \
  void Table::Build()
// The extra macro level expands __LINE__ before it is pasted into the table's name.
#define COMMANDS_IN_LINE(Line, Prefix) COMMANDS_AS(CommandsOfLine##Line, Prefix)
#define COMMANDS_EXPANDED(Line, Prefix) COMMANDS_IN_LINE(Line, Prefix)
#define COMMANDS(Prefix) COMMANDS_EXPANDED(__LINE__, Prefix)

}  // namespace Engine
