/*
 * Registers two commands and checks how words become typed arguments. A command is found by its
 * alias, prefix included; Validate returns a message for words that do not fit, and Run converts
 * the words, calls the function and returns its result as text. The descriptions in Arguments come
 * from the function's signature together with the names and options given at registration.
 */
#include <stdexcept>

#include <gtest/gtest.h>

#include "engine/base/Command.h"

namespace Engine {
namespace {

// Neither this order nor the one in ENUM follows the values, yet the possible values are expected
// as Free, Coins, Gems, sorted from -1 to 2.
enum class Payment { Gems = 2, Free = -1, Coins = 1 };

std::string BuyItem(int amount, std::optional<Payment> payment, bool isGift, const std::string& item) {
  return Format("{0} {1} for {2}{3}", amount, item, payment ? NameOf(*payment) : "nothing", isGift ? " as a gift" : "");
}
int CountIds(std::optional<std::vector<std::int64_t>> ids, float) {
  return static_cast<int>(ids->size());
}

COMMANDS("command-test.") {
  // The names match the function's parameters by position. Payment needs no option to be omitted,
  // as its parameter is a std::optional; an omitted gift becomes false and an omitted item becomes
  // keys.
  Command("buy", &BuyItem, "buys an item",
          {Arg("amount", "how many"), "payment", Arg("gift").Optional(), Arg("item").Default("keys")});
  Command("count", &CountIds, {}, {"ids", "weight"});
}
// Registered after the command on purpose: static initialization across files has no order.
ENUM(Payment, Gems, Free, Coins);

using CommandWords = std::vector<std::string>;

TEST(Command, ParsesWordsAndFillsInOmittedArguments) {
  // Enum names and booleans are read without regard to case, and a word may contain spaces, as in
  // red hats.
  const std::pair<CommandWords, std::string> cases[] = {
      {{"5"}, "5 keys for nothing"},
      {{"5", "gEMS"}, "5 keys for Gems"},
      {{"-1", "Free", "True", "red hats"}, "-1 red hats for Free as a gift"},
  };
  for (const auto& [words, expected] : cases) EXPECT_EQ(CommandInfo::Find("command-test.buy")->Run(words), expected);
  EXPECT_EQ(CommandInfo::Find("command-test.count")->Run(CommandWords{"4,5,6", "0.5"}), "3");
}

TEST(Command, RejectsWordsThatDoNotFit) {
  const CommandInfo& buy = *CommandInfo::Find("command-test.buy");
  // Just the first bad word is reported: with Gold and maybe, the message names Gold. The
  // argument's description follows on a second line, which stays empty for payment because it has
  // none. 99999999999 is a number but does not fit into an int.
  const std::pair<CommandWords, std::string> cases[] = {
      {{}, "wrong number of arguments, expected 4, current "},
      {{"1", "Free", "true", "hats", "more"}, "wrong number of arguments, expected 4, current 5"},
      {{"five"}, "wrong argument amount: five\nhow many"},
      {{"99999999999"}, "wrong argument amount: 99999999999\nhow many"},
      {{"5", "Gold", "maybe"}, "wrong argument payment: Gold\n"},
  };
  for (const auto& [words, expected] : cases) {
    EXPECT_EQ(buy.Validate(words), expected);
    EXPECT_THROW(buy.Run(words), std::invalid_argument);
  }
}

TEST(Command, DescribesItsArguments) {
  // Writes each argument as name, then a colon or ?: if it may be omitted, then the type, the
  // possible values after bars and the default after an equals sign.
  const auto usage = [](std::string_view alias) {
    std::string text;
    for (const CommandArg& argument : CommandInfo::Find(alias)->Arguments) {
      text += argument.Name + (argument.IsRequired ? ":" : "?:") + argument.ValueType->Name();
      for (const std::string& value : argument.PossibleValues()) text += "|" + value;
      text += argument.DefaultValue ? "=" + *argument.DefaultValue + " " : " ";
    }
    return text;
  };
  EXPECT_EQ(usage("command-test.buy"),
            "amount:Int32 payment?:Payment|Free|Coins|Gems gift?:Boolean item?:String=keys ");
  // The ids are a std::optional too but count as required here, where the required weight comes
  // after them.
  EXPECT_EQ(usage("command-test.count"), "ids:Int64[] weight:Single ");
}

}  // namespace
}  // namespace Engine
