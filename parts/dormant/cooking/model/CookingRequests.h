/*
 * Defines the requests of the cooking feature, each a message whose constructor names the endpoint
 * and adds the parameters. Those that must hold up input derive from the blocking base; reading
 * the idle state, setting an idle recipe and asking for the starting items do not. The keys are
 * part of the protocol and differ in places from the C++ names, so renaming a parameter must leave
 * its key alone.
 */
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "framework/net/NetworkMessage.h"

namespace Parts {

// Input is blocked until the request has been answered.
class BlockingCookingMessage : public LoggedMessage {
 protected:
  explicit BlockingCookingMessage(std::string_view name) : LoggedMessage(name) { IsBlocking = true; }
};

// Equips a recipe on a line of a battle. Template 0 takes it off.
struct BattleSetRecipeMessage : BlockingCookingMessage {
  BattleSetRecipeMessage(std::uint64_t templateId, std::int32_t line, std::int64_t battleId)
      : BlockingCookingMessage("battle/setrecipe") {
    // Added even when it is 0, because that value is what asks for the recipe to be taken off.
    Add("tpl_id", templateId);
    Add("line", line);
    Add("battle_id", battleId);
  }
};

struct CookingLevelUpRecipeMessage : BlockingCookingMessage {
  explicit CookingLevelUpRecipeMessage(std::uint64_t templateId) : BlockingCookingMessage("cooking/leveluprecipe") {
    Add("tpl_id", templateId);
  }
};

struct CookingCollectIdleMessage : BlockingCookingMessage {
  // `type` is "home" or "battle".
  explicit CookingCollectIdleMessage(std::string_view type) : BlockingCookingMessage("cooking/collectidle") {
    Add("what", type);
  }
};

struct CookingGetIdleMessage : LoggedMessage {
  CookingGetIdleMessage() : LoggedMessage("cooking/getidle") {}
};

struct CookingSetIdleRecipeMessage : LoggedMessage {
  CookingSetIdleRecipeMessage(std::int32_t slotNumber, std::uint64_t recipeId)
      : LoggedMessage("cooking/setidlerecipe") {
    // The number goes out as given; no conversion from an index happens here.
    Add("slot_no", slotNumber);
    Add("tpl_id", recipeId);
  }
};

struct CookingGetStartingItemsMessage : LoggedMessage {
  CookingGetStartingItemsMessage() : LoggedMessage("cooking/getstartingitems") {}
};

struct CookingRecipeMiniGameBeginMessage : BlockingCookingMessage {
  explicit CookingRecipeMiniGameBeginMessage(std::uint64_t recipeTemplateId)
      : BlockingCookingMessage("cooking/minigamebegin") {
    // This request has its own key for the recipe, unlike the others, which use "tpl_id".
    Add("recipe_id", recipeTemplateId);
  }
};

struct CookingMiniGameEndMessage : BlockingCookingMessage {
  CookingMiniGameEndMessage(bool failed, const std::vector<std::int32_t>& miniGameBonuses)
      : BlockingCookingMessage("cooking/minigameend") {
    // Added whatever the flag says, so a failed game also sends its list, which may be empty.
    AddList("result_csv", miniGameBonuses);
    AddFlag("failed", failed);
  }
};

}  // namespace Parts
