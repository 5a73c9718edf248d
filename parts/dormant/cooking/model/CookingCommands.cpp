/*
 * Registers the cooking requests as commands under one prefix, so that they can be created from
 * plain arguments. The types after each message follow its constructor's parameters, and the names
 * in braces keep the same order, so a change to a constructor has to be repeated here.
 */
#include "framework/net/NetworkCommandsCreator.h"
#include "parts/dormant/cooking/model/CookingRequests.h"

namespace Parts {

COMMANDS("m.") {
  using Creator = NetworkCommandsCreator;
  Creator::Add<BattleSetRecipeMessage, std::uint64_t, std::int32_t, std::int64_t>(*this,
                                                                                  {"templateId", "line", "battleId"});
  Creator::Add<CookingLevelUpRecipeMessage, std::uint64_t>(*this, {"templateId"});
  Creator::Add<CookingCollectIdleMessage, std::string>(*this, {"type"});
  Creator::Add<CookingGetIdleMessage>(*this);
  Creator::Add<CookingSetIdleRecipeMessage, std::int32_t, std::uint64_t>(*this, {"slotNumber", "recipeId"});
  Creator::Add<CookingGetStartingItemsMessage>(*this);
  Creator::Add<CookingRecipeMiniGameBeginMessage, std::uint64_t>(*this, {"recipeTemplateId"});
  Creator::Add<CookingMiniGameEndMessage, bool, std::vector<std::int32_t>>(*this, {"failed", "miniGameBonuses"});
}

}  // namespace Parts
