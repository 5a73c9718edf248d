/*
 * Fills a panel with one slot per level reward, next to the player's current level. The panel
 * takes the sorted rewards from LevelUnlockController and passes each to a slot, which asks the
 * same controller whether it is unlocked. A slot can be set up repeatedly: it replaces its item
 * views each time and does not keep the pointer to the reward.
 */
#include "engine/base/Enum.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/levelunlock/LevelUnlockController.h"
#include "parts/dormant/levelunlock/LevelUnlockPanelType.h"
#include "parts/view/panels/PartsPanelSettings.h"
#include "parts/view/widgets/GameViews.h"

namespace Parts {

ENUM(LevelUnlockPanelType, LevelUnlock);

// One reward, and whether the player has reached its level.
class LevelUnlockSlot : public Component {
 public:
  void Setup(const FeatureReward* featureReward);

 private:
  friend struct LevelUnlockSlotType;

  void ShowItems(const FeatureReward* featureReward);

  Ref<SceneObject> _rewardsParent;
  // Cloned once for each item of a reward. Without it the slot shows no items.
  Ref<GenericItemSlot> _rewardTemplate;
  Ref<SceneObject> _featureIconParent;  // inactive if the feature has no icon
  Ref<AssetImage> _featureIcon;
  Ref<TextSetter> _requiredLevel;
  // True means locked.
  BoolMultiSwitchProperty _lockSwitch;

  // The views made by the last ShowItems, kept so that the next call can destroy them.
  std::vector<Ref<GenericItemSlot>> _createdRewards;
};

// Lists what opens with the player's level.
class LevelUnlockPanel : public GamePanel<PartsPanelSettings> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;

 private:
  friend struct LevelUnlockPanelTable;

  Ref<ScrolledSlots> _slots;
  Ref<TextSetter> _points;  // the player's level
};

TYPE_AS(LevelUnlockPanelTable, LevelUnlockPanel, GamePanel<PartsPanelSettings>) {
  Field("_slots", &LevelUnlockPanel::_slots).ListOf<LevelUnlockSlot>();
  Field("_points", &LevelUnlockPanel::_points);
}
TYPE(LevelUnlockSlot, Component) {
  Field("_rewardsParent", &LevelUnlockSlot::_rewardsParent);
  Field("_rewardTemplate", &LevelUnlockSlot::_rewardTemplate).Optional();
  Field("_featureIconParent", &LevelUnlockSlot::_featureIconParent);
  Field("_featureIcon", &LevelUnlockSlot::_featureIcon);
  Field("_requiredLevel", &LevelUnlockSlot::_requiredLevel);
  Field("_lockSwitch", &LevelUnlockSlot::_lockSwitch);
}

void LevelUnlockSlot::Setup(const FeatureReward* featureReward) {
  _requiredLevel->SetText(featureReward == nullptr ? 0 : featureReward->RequiredLevel);
  const auto* controller = PartsContainer::Get<LevelUnlockController>();
  // Locked is the fallback: a missing controller, a null reward or an unknown player all give
  // true.
  _lockSwitch = controller == nullptr || !controller->IsRewardUnlocked(featureReward);
  ShowItems(featureReward);
  const std::uint64_t icon = featureReward == nullptr ? 0 : featureReward->GetFeatureIconId();
  // The parent is switched in both directions, so a slot that is set up again does not keep
  // showing the icon of its previous reward.
  _featureIconParent->SetActive(icon != 0);
  if (icon != 0) _featureIcon->LoadAssetAsync(icon);
}

void LevelUnlockSlot::ShowItems(const FeatureReward* featureReward) {
  for (const Ref<GenericItemSlot>& reward : _createdRewards) {
    // A reference may be empty by now if its view was destroyed elsewhere.
    if (reward) ResourceManager::Destroy(reward->Host());
  }
  // The old views are removed before the early return, so a slot given no reward ends up empty
  // instead of showing stale items.
  _createdRewards.clear();
  if (featureReward == nullptr || !featureReward->Reward || !_rewardTemplate) return;
  for (const auto& item : featureReward->Reward->GetAllItems()) {
    // The copy starts inactive and is activated before Setup, so the view's activation comes first
    // and cannot undo what Setup fills in.
    SceneObject& object = ResourceManager::InstantiateInactive(_rewardTemplate->Host(), _rewardsParent.Get());
    auto* view = object.GetComponent<GenericItemSlot>();
    object.SetActive(true);
    view->Setup(item);
    _createdRewards.emplace_back(view);
  }
}

void LevelUnlockPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  const auto player = PartsContainer::GetModelAdapter().Gameplay().Player();
  if (player) {
    _points->SetText(player->Level);
  } else {
    // Clears the text when the player is unknown, so that no level from an earlier setup or the
    // template remains.
    _points->SetText("");
  }
  const auto* controller = PartsContainer::Get<LevelUnlockController>();
  const auto rewards =
      controller == nullptr ? std::vector<std::shared_ptr<FeatureReward>>() : controller->GetAllRewards();
  // The callback refers to the local list, so it must run before this method returns. The index
  // follows the list, which puts the lowest required level first.
  _slots->RebuildSlots<LevelUnlockSlot>(static_cast<int>(rewards.size()), [&](LevelUnlockSlot& slot, int index) {
    slot.Setup(rewards[static_cast<std::size_t>(index)].get());
  });
}

}  // namespace Parts
