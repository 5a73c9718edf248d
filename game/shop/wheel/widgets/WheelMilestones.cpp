/*
 * Draws the spin milestones of the current wheel and the number of spins made on it.
 * WheelMilestoneRewardsContainer gets its wheel and its refresh calls from WheelComponent and
 * builds one WheelMilestoneSlot per milestone, passing each the same spin count. A slot compares
 * that count with its threshold, fills its rewards and starts loading the icon. From the start of
 * a roll until its animation ends or the roll fails, the container ignores refreshes, then reads
 * the data once more.
 */
#include "framework/assets/views/ResourceLoader.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/shop/wheel/logic/WheelController.h"
#include "game/shop/wheel/widgets/WheelComponent.h"
#include "parts/view/tooltips/TooltipsManager.h"
#include "parts/view/widgets/GameViews.h"

// The rewards for certain numbers of spins.

namespace Zemlo {

// The root of a bundle with a milestone's icon.
class WheelMilestoneIcon : public Component {};

// The base class does the loading; this one tells it which file belongs to a milestone.
// SetupBundle is empty because nothing of the milestone is written into the loaded icon.
class WheelMilestoneBundleLoader : public BundleLoader<Milestone, WheelMilestoneIcon> {
 protected:
  std::uint64_t GetFileId(const Milestone& milestone) const override { return milestone.IconId; }
  void SetupBundle(const std::shared_ptr<Milestone>&, WheelMilestoneIcon&) override {}
};

TYPE(WheelMilestoneIcon, Component) {}
TYPE(WheelMilestoneBundleLoader, ObjectLoader) {}

class WheelMilestoneSlot : public Component {
 public:
  void Setup(const std::shared_ptr<Milestone>& milestone, std::int32_t spins) {
    _required->SetText(milestone->Threshold);
    // The sign is tested before the cast, because a negative count would turn into a huge unsigned
    // number and pass. With a threshold of 10, 9 spins leave the switch off and 10 turn it on.
    _reached = spins >= 0 && static_cast<std::uint64_t>(spins) >= milestone->Threshold;
    const Configs rewards = milestone->GetRewards(false);
    // Kept in a member because the tooltip handler needs the rewards after Setup has returned,
    // even where no reward list is wired.
    _rewardsData.assign(rewards.begin(), rewards.end());
    if (_rewards) {
      _rewards->RebuildSlots<GenericItemSlot>(static_cast<int>(rewards.size()), [&](GenericItemSlot& slot, int index) {
        slot.Setup(_rewardsData[static_cast<std::size_t>(index)]);
      });
    }
    if (milestone->IconId == 0) return;
    // Made for the first milestone that has an icon and kept when the slot is set up again.
    if (!_iconLoader) _iconLoader.emplace(_bundleLoader, _icon, this, nullptr);
    _iconLoader->LoadResourceAsync(milestone->IconId, {}, milestone);
  }

 private:
  friend struct WheelMilestoneSlotType;

  void OpenRewardsTooltip() {
    const auto* tooltips = FindService<TooltipsManager>();
    if (_rewardsData.empty() || tooltips == nullptr) return;
    const SceneObject& position = _itemsTooltipSpawnPosition ? *_itemsTooltipSpawnPosition : Host();
    tooltips->ItemsTooltipOpener()->OpenTooltipAtCurrentPanel(position.Rect().WorldPosition(), _rewardsData,
                                                              _itemsTooltipAlignment.Get());
  }

  Ref<TextSetter> _required;
  BoolMultiSwitchProperty _reached;
  Ref<AssetImageLoaderHalvik> _icon;
  Ref<WheelMilestoneBundleLoader> _bundleLoader;
  Ref<Slots> _rewards;
  Ref<SceneObject> _itemsTooltipSpawnPosition;
  Ref<SceneObject> _itemsTooltipAlignment;

  ItemConfigs _rewardsData;
  std::optional<ResourceLoader<Milestone, WheelMilestoneIcon>> _iconLoader;
};

TYPE(WheelMilestoneSlot, Component) {
  Field("_required", &WheelMilestoneSlot::_required);
  Field("_reached", &WheelMilestoneSlot::_reached);
  Field("_icon", &WheelMilestoneSlot::_icon);
  Field("_bundleLoader", &WheelMilestoneSlot::_bundleLoader);
  Field("_rewards", &WheelMilestoneSlot::_rewards).Optional().ListOf<GenericItemSlot>();
  Field("_itemsTooltipSpawnPosition", &WheelMilestoneSlot::_itemsTooltipSpawnPosition).Optional();
  Field("_itemsTooltipAlignment", &WheelMilestoneSlot::_itemsTooltipAlignment).Optional();
  Handler("OpenRewardsTooltip", &WheelMilestoneSlot::OpenRewardsTooltip);
}

// The milestones of the wheel on the screen. They stay as they are during a spin.
class WheelMilestoneRewardsContainer : public WheelComponent {
  friend struct WheelMilestoneRewardsContainerType;

  void OnEnable() override {
    // Cleared before the base call, which refreshes at once and would be ignored while the flag is
    // set. A container disabled in mid-roll has unsubscribed and missed the end of that roll.
    _isRolling = false;
    WheelComponent::OnEnable();
    WheelController* controller = Controller();
    if (controller == nullptr) return;
    controller->OnRollStarted.Subscribe(this, &WheelMilestoneRewardsContainer::OnRollStarted);
    controller->OnRollAnimationFinished.Subscribe(this, &WheelMilestoneRewardsContainer::OnRollFinished);
    controller->OnRollFailed.Subscribe(this, &WheelMilestoneRewardsContainer::OnRollEnded);
  }
  void OnDisable() override {
    WheelComponent::OnDisable();
    WheelController* controller = Controller();
    if (controller == nullptr) return;
    controller->OnRollStarted.Unsubscribe(this, &WheelMilestoneRewardsContainer::OnRollStarted);
    controller->OnRollAnimationFinished.Unsubscribe(this, &WheelMilestoneRewardsContainer::OnRollFinished);
    controller->OnRollFailed.Unsubscribe(this, &WheelMilestoneRewardsContainer::OnRollEnded);
  }

  void OnRollStarted() { _isRolling = true; }
  void OnRollFinished(WheelAnimationFinishedEventArgs&) { OnRollEnded(); }
  void OnRollEnded() {
    // The flag must fall before RefreshData, which would otherwise return without drawing.
    // OnPieceChanged stores a new wheel even during a roll, so this shows the latest one.
    _isRolling = false;
    RefreshData();
  }

  void RefreshData() override {
    if (_isRolling) return;
    const std::int32_t spins = Wheel().PlayerWheel ? Wheel().PlayerWheel->OpenCnt.Value() : 0;
    _drawsNo->SetText(spins);
    const auto milestones = Controller()->GetMilestone(Wheel());
    // Without milestones the count is 0, so the list is emptied and the lambda has nothing to
    // dereference.
    _milestones->RebuildSlots<WheelMilestoneSlot>(
        milestones ? milestones->GetMilestonesCount() : 0,
        [&](WheelMilestoneSlot& slot, int index) { slot.Setup(milestones->GetMilestone(index), spins); });
  }

  Ref<Slots> _milestones;
  Ref<TextSetter> _drawsNo;

  bool _isRolling = false;
};

TYPE(WheelMilestoneRewardsContainer, WheelComponent) {
  Field("_milestones", &WheelMilestoneRewardsContainer::_milestones).ListOf<WheelMilestoneSlot>();
  Field("_drawsNo", &WheelMilestoneRewardsContainer::_drawsNo);
}

}  // namespace Zemlo
