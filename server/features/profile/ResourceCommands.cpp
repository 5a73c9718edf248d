/*
 * Registers developer commands that change the calling player directly. Energy, gems and
 * experience share one path: the command names a reward key, GiveResource turns the count into a
 * reward, and GiveReward gets it along with the answer. Items go through AddItem instead, and the
 * daily reset just clears a field.
 */
#include <algorithm>

#include "server/game/Rules.h"

// Developer commands that give the calling player items and resources.

namespace Server {

namespace {

void AddItemCommand(Call& call, const CommandArguments& arguments) {
  if (arguments.Number(0) <= 0) throw Refusal("There is no such item");
  AddItem(call.Me, arguments.Number(0), arguments.Number(1, 1));
}

void GiveResource(Call& call, const char* rewardKey, const CommandArguments& arguments) {
  // A count of 100 stands in when none is given, and a negative one becomes 0, so these commands
  // can't take resources away.
  GiveReward(call.Game, call.Me, {{rewardKey, std::max<Int>(0, arguments.Number(0, 100))}}, call.Answer);
}

void AddEnergyCommand(Call& call, const CommandArguments& arguments) {
  GiveResource(call, "en", arguments);
}

void AddGemsCommand(Call& call, const CommandArguments& arguments) {
  GiveResource(call, "gems", arguments);
}

void AddXpCommand(Call& call, const CommandArguments& arguments) {
  GiveResource(call, "xp", arguments);
}

void LevelUpCommand(Call& call, const CommandArguments& arguments) {
  const Int level = std::min(MaxLevel, call.Me.Level + std::max<Int>(1, arguments.Number(0, 1)));
  // The level isn't set here; the player gets the missing experience. From level 5 with argument
  // 3, that is LevelStart(8) minus the current experience.
  GiveReward(call.Game, call.Me, {{"xp", std::max<Int>(0, LevelStart(level) - call.Me.Xp)}}, call.Answer);
}

void ResetDailyCommand(Call& call, const CommandArguments&) {
  call.Me.DailyTaken = 0;
}

const FeatureRegistration ResourcesFeature(
    {.Name = "resources",
     .Commands = {{"additem", "Gives an item", {"id", "[count]"}, AddItemCommand},
                  {"addenergy", "Gives energy", {"count"}, AddEnergyCommand},
                  {"addgems", "Gives gems", {"count"}, AddGemsCommand},
                  {"addxp", "Gives experience", {"count"}, AddXpCommand},
                  {"levelup", "Raises the level", {"[levels]"}, LevelUpCommand},
                  {"resetdaily", "Lets the player collect the next daily reward", {}, ResetDailyCommand}}});

}  // namespace

}  // namespace Server
