#pragma once

#include "framework/ui/widgets/Piece.h"
#include "parts/dormant/cooking/model/recipes/RecipeData.h"

namespace Parts {

// Hands a recipe to its listeners when it becomes another one, but not when its amount or level changes.
class PlayerRecipePiece : public Piece<RecipeData> {
 protected:
  bool IsSame(const RecipeData& first, const RecipeData& second) const override;
};

}  // namespace Parts
