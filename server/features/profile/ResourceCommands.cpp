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

const FeatureRegistration ResourcesFeature({.Name = "resources",
                                            .Commands = {
                                                {"additem", "Gives an item", {"id", "[count]"}, AddItemCommand},
                                                {"addenergy", "Gives energy", {"count"}, AddEnergyCommand},
                                                {"addgems", "Gives gems", {"count"}, AddGemsCommand},
                                                {"addxp", "Gives experience", {"count"}, AddXpCommand}}});

}  // namespace

}  // namespace Server
