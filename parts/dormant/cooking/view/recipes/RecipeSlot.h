#pragma once

#include <functional>
#include <optional>

#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/dormant/cooking/model/recipes/RecipeData.h"

namespace Parts {

class RecipeStars : public Component {
 public:
  void Setup(const std::optional<RecipeData>& recipe);

 private:
  friend struct RecipeStarsType;
  NumberMultiSwitchProperty _starsEnabled;  // the number of stars
};

// Shows one recipe. Its object is inactive without a recipe.
class RecipeSlot : public Component {
 public:
  enum class ProgressState { Normal = 0, Upgrade = 1, Max = 2 };  // Upgrade: there are enough copies for the next level
  using OnSelected = std::function<void(const RecipeData& recipe)>;

  void Setup(const std::optional<RecipeData>& recipe, bool isSelected, OnSelected onSelected = {});
  void Select();  // ignored if the player does not own the recipe

 private:
  friend struct RecipeSlotType;

  void ShowItem();
  void ShowProgress();

  Ref<AssetImage> _image;
  Ref<AssetImage> _duplicatesImage;
  Ref<Label> _name;
  Ref<Label> _kind;
  Ref<TextSetter> _level;
  Ref<TextSetter> _power;
  BoolMultiSwitchProperty _owned;
  BoolMultiSwitchProperty _selected;
  Ref<TextSetter> _quality;
  Ref<ProgressBarBase> _progress;
  Ref<TextSetter> _progressText;  // {0}: copies, {1}: copies needed for the next level
  NumberMultiSwitchProperty _qualitySwitch;
  EnumMultiSwitchProperty<ProgressState> _state;
  Ref<TextSetter> _softCurrencyRewardText;
  Ref<RecipeStars> _stars;

  std::optional<RecipeData> _recipe;
  OnSelected _onSelected;
};

}  // namespace Parts
