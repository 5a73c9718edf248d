#pragma once

#include <memory>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/dormant/cooking/model/dishes/CookingMiniGamesWrapper.h"
#include "parts/dormant/cooking/view/recipes/RecipeSlot.h"
#include "parts/view/animated/GenericAnimatedValue.h"
#include "parts/view/panels/PartsPanelSettings.h"

namespace Parts {

// The part of CookingRecipeUpgradeResultPanelBase that does not depend on the type of the result. Name it as the base
// class in a panel's TYPE.
class DishResultPanel : public GamePanel<PartsPanelSettings> {
 protected:
  void OnDisable() override;
  void ShowStart(const CookingMiniGameResult* result);
  virtual const CookingMiniGameResult* Result() const = 0;  // null if the panel was shown without one
  // Called when the player has had a look at the start values.
  virtual void PlayCountersAnimation();

 private:
  friend struct DishResultPanelType;

  Ref<RecipeSlot> _slot;
  NumberMultiSwitchProperty _stars;
  Ref<GenericAnimatedValue> _score;
  Ref<GenericAnimatedValue> _bonus;  // percent
  Ref<TextSetter> _softCurrencyReward;
  BoolMultiSwitchProperty _isScoreGreaterThanPrevious;
  BoolMultiSwitchProperty _failed;
  float _delayBeforeCounterStartChangeSeconds = 1;
};

// Shows how a dish has turned out. T is CookingMiniGameResult or derived from it.
template <class T>
class CookingRecipeUpgradeResultPanelBase : public DishResultPanel {
 public:
  struct Config : PanelConfig {
    explicit Config(T miniGameResult) : MiniGameResult(std::move(miniGameResult)) {}
    T MiniGameResult;
  };

  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    DishResultPanel::Setup(config, tabIndex);
    ConfigInstance = std::dynamic_pointer_cast<const Config>(config);
    ShowStart(Result());
  }

 protected:
  const T* Result() const override { return ConfigInstance ? &ConfigInstance->MiniGameResult : nullptr; }

  std::shared_ptr<const Config> ConfigInstance;
};

class CookingRecipeUpgradeResultPanel : public CookingRecipeUpgradeResultPanelBase<CookingMiniGameResult> {};

}  // namespace Parts
