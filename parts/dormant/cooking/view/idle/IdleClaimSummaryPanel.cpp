/*
 * Collects the home production as soon as the panel is set up, then shows the summary when the
 * controller answers. The claim button does not collect anything: it closes the panel and gives
 * the flying soft currency its start point. Until then _isHeldBack records that the counters still
 * have to be told, which Present does by raising CollectHomeIdlePresented. Closing the panel in
 * another way ends in OnDisable, which raises the event without a start point.
 */
#include <utility>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"
#include "parts/view/panels/PartsPanelSettings.h"
#include "parts/view/widgets/GameViews.h"

namespace Parts {

// Collects what the recipes at home have produced, and shows it.
class IdleClaimSummaryPanel : public GamePanel<PartsPanelSettings> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void Close() override;
  void OnClickClaim();

 protected:
  void OnDisable() override;

 private:
  friend struct IdleClaimSummaryPanelType;

  void RefreshUI(const IdleClaimSummaryData& summary);
  static void ShowItems(const Ref<Slots>& slots, const ItemConfigs& items);
  // Lets the counters show the collected soft currency, once for each collection.
  void Present(std::optional<Vector2> animationStart);

  Ref<TextSetter> _time;
  Ref<TextSetter> _totalScore;
  Ref<TextSetter> _totalDishCollected;
  Ref<Slots> _rewardsItemsSlots;
  Ref<Slots> _collectedDishesSlots;
  BoolMultiSwitchProperty _isLoading;
  Ref<SceneObject> _claimButton;  // the soft currency flies from here

  ItemConfigs _rewardsItems;
  ItemConfigs _collectedDishes;
  // Set by a click on the claim button, so that Close() passes on the button's position.
  bool _claimed = false;
  // True from the arrival of the summary until Present has run.
  bool _isHeldBack = false;
};

TYPE(IdleClaimSummaryPanel, GamePanel<PartsPanelSettings>) {
  Field("_time", &IdleClaimSummaryPanel::_time).Optional();
  Field("_totalScore", &IdleClaimSummaryPanel::_totalScore).Optional();
  Field("_totalDishCollected", &IdleClaimSummaryPanel::_totalDishCollected).Optional();
  Field("_rewardsItemsSlots", &IdleClaimSummaryPanel::_rewardsItemsSlots).Optional().ListOf<GenericItemSlot>();
  Field("_collectedDishesSlots", &IdleClaimSummaryPanel::_collectedDishesSlots).Optional().ListOf<GenericItemSlot>();
  Field("_isLoading", &IdleClaimSummaryPanel::_isLoading);
  Field("_claimButton", &IdleClaimSummaryPanel::_claimButton).Optional();
  Handler("OnClickClaim", &IdleClaimSummaryPanel::OnClickClaim);
}

void IdleClaimSummaryPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  // Stays on until the answer is shown. The callback below also reads it to tell whether the panel
  // still waits.
  _isLoading = true;
  _claimed = false;
  auto* controller = PartsContainer::Get<CookingRecipesController>();
  if (controller == nullptr || !controller->HasHomeIdleToCollect()) {
    ForceClose();
    return;
  }
  const auto answer = controller->CollectHomeIdleAndReturnSummary();
  // Not bound to the panel, because a collection must reach the counters even if the panel has
  // gone. The Ref is tested before it is used.
  answer.Then([panel = Ref(this)](const std::optional<IdleClaimSummaryData>& summary) {
    if (panel && panel->_isLoading) {
      // An answer without a summary leaves nothing to show, so the panel closes.
      summary ? panel->RefreshUI(*summary) : panel->ForceClose();
    } else if (summary) {  // closed in the meantime
      Services::Core()->EventsHub->Rise(std::make_shared<CollectHomeIdlePresented>());
    }
  });
  answer.Catch(this, [this] { ForceClose(); });
}

void IdleClaimSummaryPanel::RefreshUI(const IdleClaimSummaryData& summary) {
  // From here on OnDisable makes up for a claim that never comes.
  _isHeldBack = true;
  _rewardsItems = summary.RewardItems;
  _collectedDishes = summary.DishCollected;
  if (_time) _time->SetText(summary.GetFormattedTime());
  if (_totalScore) _totalScore->SetText(summary.TotalScore);
  if (_totalDishCollected) _totalDishCollected->SetText(summary.TotalDishCollected);
  // ShowItems captures its list by reference, so it gets the panel's own copies, which outlive
  // this call.
  ShowItems(_collectedDishesSlots, _collectedDishes);
  ShowItems(_rewardsItemsSlots, _rewardsItems);
  _isLoading = false;
}

void IdleClaimSummaryPanel::ShowItems(const Ref<Slots>& slots, const ItemConfigs& items) {
  if (!slots) return;
  slots->RebuildSlots<GenericItemSlot>(static_cast<int>(items.size()), [&](GenericItemSlot& slot, int index) {
    slot.Setup(items[static_cast<std::size_t>(index)]);
  });
}

void IdleClaimSummaryPanel::OnClickClaim() {
  if (_isLoading || _claimed) return;
  _claimed = true;
  Close();
}

void IdleClaimSummaryPanel::Close() {
  // Comes before GamePanel::Close(). If closing disables the panel first, OnDisable would raise
  // the event without the button's position.
  if (_claimed) Present(_claimButton ? std::optional(_claimButton->Rect().WorldPosition()) : std::nullopt);
  GamePanel::Close();
}

void IdleClaimSummaryPanel::OnDisable() {
  // Makes an answer that arrives later take the branch for a closed panel.
  _isLoading = false;
  // Does nothing after a claim, since Close() has already cleared _isHeldBack.
  Present({});
}

void IdleClaimSummaryPanel::Present(std::optional<Vector2> animationStart) {
  // The exchange clears the flag as it reads it, so a second call returns here. With a claim,
  // Close() raises the event and OnDisable finds false.
  if (!std::exchange(_isHeldBack, false) || !Services::Initialized()) return;
  Services::Core()->EventsHub->Rise(std::make_shared<CollectHomeIdlePresented>(animationStart));
}

}  // namespace Parts
