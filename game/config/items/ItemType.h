/*
 * Lists the item kinds and player genders used by the static item and skin definitions.
 */
#pragma once

#include "engine/base/Enum.h"

namespace Zemlo {

enum class ItemType {
  None = 0,
  Boost = 1,
  Card = 2,
  ChestKey = 3,
  Energy = 4,
  Gems = 5,
  Xp = 6,
  Skin = 7,
  Frame = 8,
  LotteryPoints = 9,
  JokerCard = 10,
  PredefinedItem = 11,
  CookingRecipe = 12,
};

enum class PlayerGender { Male = 0, Female = 1 };

}  // namespace Zemlo
