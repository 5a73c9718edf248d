/*
 * Compares recipes by owned item id and template id, ignoring amount and level.
 */
#include "parts/dormant/cooking/model/recipes/PlayerRecipePiece.h"

namespace Parts {

TYPE(PlayerRecipePiece, PieceBase) {}

namespace {

// Empty for a recipe that the player does not own, so gaining it counts as a change.
std::optional<std::uint64_t> OwnedId(const RecipeData& recipe) {
  return recipe.Item ? std::optional(recipe.Item->StaticItemId()) : std::nullopt;
}

}  // namespace

bool PlayerRecipePiece::IsSame(const RecipeData& first, const RecipeData& second) const {
  return OwnedId(first) == OwnedId(second) && first.TemplateId() == second.TemplateId();
}

}  // namespace Parts
