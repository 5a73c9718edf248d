#pragma once

#include "parts/dormant/cooking/model/recipes/PlayerRecipePiece.h"
#include "parts/dormant/cooking/view/CookingView.h"

namespace Parts {

// The base of views that show the recipe of a PlayerRecipePiece, which notifies OnPieceChanged.
class PlayerRecipeComponent : public CookingView<Component, &CookingRecipesController::OnPlayerRecipesChanged>,
                              public IPieceListener<PlayerRecipePiece> {
 public:
  void OnPieceChanged(const Ref<PlayerRecipePiece>& piece) override;

 protected:
  std::optional<Parts::RecipeData> RecipeData;
};

}  // namespace Parts
