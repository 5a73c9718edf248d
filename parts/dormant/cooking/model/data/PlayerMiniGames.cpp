/*
 * Maps the mini-game state, the waiting orders and the result of the last dish to their data keys.
 * PlayerMiniGames also accepts keys that are not declared here.
 */
#include "parts/dormant/cooking/model/data/PlayerMiniGames.h"

#include "engine/base/UndeclaredKeys.h"

namespace Parts {

// Other features read their own members from it.
static const bool acceptsFeatureMembers = UndeclaredKeys::Allow<PlayerMiniGames>();

TYPE(PickySlot, Bridge) {
  Member("r", &PickySlot::RecipeId);
  Member("e", &PickySlot::ExpireTimestamp);
  Member("rw", &PickySlot::RewardSoftCurrency);
  Member("mul", &PickySlot::Multiplier);
}
TYPE(PlayerMiniGames, Bridge) {
  Member("bonus_pct", &PlayerMiniGames::BonusPercent);
  Member("current_recipe", &PlayerMiniGames::CurrentRecipeId);
  Member("current_picky_no", &PlayerMiniGames::CurrentPickyNo);
  Member("base_ds", &PlayerMiniGames::BaseScore);
  Member("base_sc", &PlayerMiniGames::BaseSoftCurrency);
  Member("picky_slots", &PlayerMiniGames::PickySlots);
}
TYPE(PlayerMiniGameResult, Bridge) {
  // The "_game" suffix marks the values of the dish just cooked; the same key without it holds the
  // best for the recipe. Swapping a pair would still compile, since both are of the same type.
  Member("dish_score", &PlayerMiniGameResult::MaxScoreRecipe);
  Member("dish_score_game", &PlayerMiniGameResult::ScoreGame);
  Member("softc", &PlayerMiniGameResult::SoftCurrencyReward);
  Member("stars", &PlayerMiniGameResult::MaxStarsRecipe);
  Member("stars_game", &PlayerMiniGameResult::ScoreStars);
}

}  // namespace Parts
