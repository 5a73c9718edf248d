/*
 * Shows a picky client's order and, once the dish is cooked, how it turned out. Cook closes the
 * order panel, sends the order through HomeRollController and opens the result panel when the
 * answer comes. The two panels share no state: the result travels only in the config that
 * ShowResult builds.
 */
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"
#include "parts/dormant/cooking/view/recipes/CookingRecipeUpgradeResultPanel.h"
#include "parts/dormant/homeroll/HomeRollController.h"
#include "parts/dormant/homeroll/HomeRollPanelType.h"
#include "parts/dormant/homeroll/PickyClientMiniGame.h"
#include "parts/dormant/homeroll/panels/PickyClientPanelConfig.h"

namespace Parts {

// How a picky client's dish has turned out.
class PickyClientResultPanel : public CookingRecipeUpgradeResultPanelBase<PickyClientMiniGameResult> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    CookingRecipeUpgradeResultPanelBase::Setup(config, tabIndex);
    // Resets the counter, so that a panel shown again doesn't start from the multiplier of the
    // previous dish.
    if (_multiplier) _multiplier->ForceSetValue(0);
  }

 protected:
  void PlayCountersAnimation() override {
    CookingRecipeUpgradeResultPanelBase::PlayCountersAnimation();
    if (_multiplier) _multiplier->SetValue(Result() == nullptr ? 0 : Result()->Multiplier);
  }

 private:
  friend struct PickyClientResultPanelType;
  Ref<GenericAnimatedValue> _multiplier;
};

// The order of a picky client. The player cooks it or leaves it for later.
class PickyClientPanel : public GamePanel<PartsPanelSettings> {
 public:
  using Config = PickyClientPanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void Cook();
  void Skip() { ForceClose(); }

 private:
  friend struct PickyClientPanelType;

  static void ShowResult(const PickyClientMiniGameResult& result);

  Ref<RecipeSlot> _recipe;
  std::shared_ptr<const Config> _config;
};

TYPE(PickyClientResultPanel, DishResultPanel) {
  Field("_multiplier", &PickyClientResultPanel::_multiplier).Optional();
}
TYPE(PickyClientPanel, GamePanel<PartsPanelSettings>) {
  // Not Optional, unlike _multiplier above: Setup uses it without a test.
  Field("_recipe", &PickyClientPanel::_recipe);
  Handler("Cook", &PickyClientPanel::Cook);
  Handler("Skip", &PickyClientPanel::Skip);
}

void PickyClientPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  _config = std::dynamic_pointer_cast<const Config>(config);
  const auto* cooking = PartsContainer::Get<CookingRecipesController>();
  // Without a config or an order the id is 0, and GetRecipe is still asked for it.
  const std::uint64_t recipe = _config && _config->PickySlot ? _config->PickySlot->RecipeId : 0;
  _recipe->Setup(cooking == nullptr ? std::nullopt : cooking->GetRecipe(recipe), /*isSelected=*/false);
}

void PickyClientPanel::Cook() {
  // Holds the config itself, so that the order stays readable whatever closing does to the panel's
  // own pointer.
  const auto config = _config;
  ForceClose();
  auto* controller = PartsContainer::Get<HomeRollController>();
  const auto order = config ? config->PickySlot : nullptr;
  // An order is over at its expiry time itself: with ExpireTimestamp 1000 it is still sent at 999
  // but not at 1000.
  if (controller == nullptr || !order || order->ExpireTimestamp <= PartsContainer::GetCurrentTimestamp()) return;
  // The answer may come after the panel is gone, so the callback captures nothing and ShowResult
  // is static.
  controller->PickyClientPrepareDish(order->RecipeId, config->SlotId, order->Multiplier)
      .Then([](const PickyClientMiniGameResult& result) { ShowResult(result); });
}

void PickyClientPanel::ShowResult(const PickyClientMiniGameResult& result) {
  if (auto* panels = FindService<IPanelsManager>()) {
    panels->ShowPanel(HomeRollPanelType::PickyClientResult, std::make_shared<PickyClientResultPanel::Config>(result));
  }
}

}  // namespace Parts
