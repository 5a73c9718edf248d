/*
 * Keeps the recipe of the piece it is notified of, or none for a null piece, and then refreshes
 * the view.
 */
#include "parts/dormant/cooking/view/recipes/PlayerRecipeComponent.h"

#include "engine/base/Type.h"

namespace Parts {

TYPE(PlayerRecipeComponent, Component) {
  Handler("OnPieceChanged", &PlayerRecipeComponent::OnPieceChanged);
}

void PlayerRecipeComponent::OnPieceChanged(const Ref<PlayerRecipePiece>& piece) {
  RecipeData = piece ? piece->Value() : std::nullopt;
  RefreshData();
}

}  // namespace Parts
