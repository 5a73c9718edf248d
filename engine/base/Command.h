#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Format.h"
#include "engine/base/Values.h"

// Developer console commands: static functions with typed parameters. A returned value is shown. In a .cpp:
//
//   COMMANDS("shop.") {
//     Command("close", &Close, "closes the shop");
//     Command("buy", &Buy, "buys an offer",
//             {"offerId", Arg("currency", "what to pay with").Optional(), Arg("count").Default("1")});
//   }
//
// Every parameter needs a name. Its type, and the values of an enumeration, come from the function's signature.
// Commands run only in builds with developer tools; the code that lists and runs them enforces that.

namespace Engine {

// The type of an argument. Queried on demand: an enumeration's names may be registered after the command.
struct CommandArgType {
  std::string (*Name)();                         // "Int32", "String", "Int64[]", or the enumeration's name
  std::vector<std::string> (*PossibleValues)();  // an enumeration's names by ascending value; otherwise empty
  bool (*CanParse)(std::string_view word);

  // std::optional<T> has the type of T.
  template <class T>
  static const CommandArgType& Of();
};

struct CommandArg {
  CommandArg(const char* name) : Name(name) {}  // implicit, so that a bare name declares an argument
  explicit CommandArg(std::string name, std::string description = {})
      : Name(std::move(name)), Description(std::move(description)) {}

  // The argument may be left out; the function then receives an empty value (zero, false, an empty string). A
  // std::optional parameter is optional without this. An argument that precedes a required one is always required.
  CommandArg Optional() &&;
  // The argument may be left out; `word` is then parsed in its place.
  CommandArg Default(std::string word) &&;

  std::vector<std::string> PossibleValues() const { return ValueType->PossibleValues(); }

  const CommandArgType* ValueType = &CommandArgType::Of<std::string>();
  std::string Name;
  std::string Description;
  bool IsRequired = true;
  std::optional<std::string> DefaultValue;
};

// One word for each declared argument: null where it was left out and has no default.
using CommandValues = std::span<const std::string* const>;
// Returns the text to show, if any.
using CommandExecuteDelegate = std::function<std::string(CommandValues values)>;

struct ArgumentsParser {
  // Matches typed words to declared arguments. On success `parsed` holds CommandValues that point into `args` and
  // `argsDefinition`; otherwise `error` holds the message to show.
  static bool Parse(std::span<const std::string> args, std::span<const CommandArg> argsDefinition,
                    std::vector<const std::string*>& parsed, std::string& error);
};

struct CommandInfo {
  std::string Alias;  // including the prefix, e.g. "shop.open"
  std::string Description;
  std::vector<CommandArg> Arguments;
  CommandExecuteDelegate Execute;

  // Returns the message to show if the words do not fit the arguments.
  std::optional<std::string> Validate(std::span<const std::string> words) const;
  // Runs the command and returns the text to show, if any. Throws std::invalid_argument if Validate fails.
  std::string Run(std::span<const std::string> words) const;

  static const std::vector<CommandInfo>& All();
  static const CommandInfo* Find(std::string_view alias);
};

namespace Detail {

std::vector<std::string> EnumNamesByValue(const EnumTable& table);
bool ParseBoolArgument(std::string_view word, bool& value);

template <class T>
bool ParseArgument(std::string_view word, T& value) {
  if constexpr (IsOptional<T>) {
    return ParseArgument(word, value.emplace());
  } else if constexpr (std::is_same_v<T, bool>) {
    return ParseBoolArgument(word, value);
  } else {
    return ReadTextForm(word, value);
  }
}

template <class T>
std::string ArgumentTypeName() {
  if constexpr (IsList<T>) {
    return ArgumentTypeName<typename T::value_type>() + "[]";
  } else if constexpr (std::is_same_v<T, bool>) {
    return "Boolean";
  } else if constexpr (std::is_floating_point_v<T>) {
    return std::is_same_v<T, float> ? "Single" : "Double";
  } else {
    return std::string(ShortTypeName<T>());
  }
}

template <class T>
std::vector<std::string> PossibleArgumentValues() {
  if constexpr (std::is_enum_v<T>) {
    return EnumNamesByValue(EnumTable::Of<T>());
  } else {
    return {};
  }
}

template <class T>
bool CanParseArgument(std::string_view word) {
  T value{};
  return ParseArgument(word, value);
}

}  // namespace Detail

template <class T>
const CommandArgType& CommandArgType::Of() {
  if constexpr (Detail::IsOptional<T>) {
    return Of<typename T::value_type>();
  } else {
    static constexpr CommandArgType Descriptor{Detail::ArgumentTypeName<T>, Detail::PossibleArgumentValues<T>,
                                               Detail::CanParseArgument<T>};
    return Descriptor;
  }
}

class CommandList {
 public:
  using Arg = CommandArg;

  explicit CommandList(std::string_view prefix) : _prefix(prefix) {}

  template <class R>
  void Command(std::string_view alias, R (*function)(), std::string_view description = {}) {
    Add(alias, function, description, {});
  }
  template <class R, class... TArgs, std::size_t Count>
  void Command(std::string_view alias, R (*function)(TArgs...), std::string_view description,
               const CommandArg (&arguments)[Count]) {
    static_assert(Count == sizeof...(TArgs), "declare one argument for each parameter of the function");
    Add(alias, function, description, {arguments, arguments + Count});
  }

 private:
  template <class R, class... TArgs>
  void Add(std::string_view alias, R (*function)(TArgs...), std::string_view description,
           std::vector<CommandArg> arguments) {
    [[maybe_unused]] auto argument = arguments.begin();
    (SetType<std::remove_cvref_t<TArgs>>(*argument++), ...);
    Register(alias, description, std::move(arguments), [function](CommandValues words) {
      std::tuple<std::remove_cvref_t<TArgs>...> values;
      auto word = words.begin();
      std::apply([&](auto&... value) { (Parse(*word++, value), ...); }, values);
      if constexpr (std::is_void_v<R>) {
        std::apply(function, std::move(values));
        return std::string();
      } else if constexpr (std::is_constructible_v<std::string, R>) {
        return std::string(std::apply(function, std::move(values)));
      } else {
        return Format("{0}", std::apply(function, std::move(values)));
      }
    });
  }
  template <class T>
  static void SetType(CommandArg& argument) {
    argument.ValueType = &CommandArgType::Of<T>();
    if (Detail::IsOptional<T>) argument.IsRequired = false;
  }
  template <class T>
  static void Parse(const std::string* word, T& value) {
    if (word != nullptr && !Detail::ParseArgument(*word, value)) Detail::ThrowUnreadable(*word, typeid(T));
  }
  void Register(std::string_view alias, std::string_view description, std::vector<CommandArg> arguments,
                CommandExecuteDelegate execute) const;

  std::string _prefix;
};

// A namespace and a counter keep the tables of different files apart.
#define COMMANDS_AS(Table, Prefix)       \
  namespace {                            \
  struct Table : ::Engine::CommandList { \
    Table() : CommandList(Prefix) {      \
      Build();                           \
    }                                    \
    void Build();                        \
  };                                     \
  const Table Table##Registered;         \
  }                                      \
  void Table::Build()
// The extra macro level expands __COUNTER__ before it is pasted into the table's name.
#define COMMANDS_NUMBERED(Number, Prefix) COMMANDS_AS(Commands##Number, Prefix)
#define COMMANDS_EXPANDED(Number, Prefix) COMMANDS_NUMBERED(Number, Prefix)
#define COMMANDS(Prefix) COMMANDS_EXPANDED(__COUNTER__, Prefix)

}  // namespace Engine
