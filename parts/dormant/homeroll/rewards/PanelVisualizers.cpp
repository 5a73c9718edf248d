/*
 * Presents rewards that mostly need a panel of their own. ShowReward opens the panel with a config
 * whose callbacks resolve the returned promise; if the panel cannot be shown, the promise resolves
 * without a position, because the presenter waits for it. The gift visualizer keeps its promise in
 * a member instead, since several signals can end it. The farm robbery and picky client
 * visualizers open no panel and resolve at once.
 */
#include "parts/dormant/homeroll/rewards/PanelVisualizers.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "parts/dormant/homeroll/HomeRollPanelType.h"
#include "parts/dormant/homeroll/panels/RaidPanelConfig.h"
#include "parts/view/panels/PartsPanelSettings.h"

namespace Parts {

TYPE(RaidVisualizer, SimpleValueVisualizer) {}
TYPE(SabotageVisualizer, HomeRollRewardVisualizer) {
  Field("_amount", &SabotageVisualizer::_amount);
  Field("_hideAfterSeconds", &SabotageVisualizer::_hideAfterSeconds);
}
TYPE(GiftVisualizer, HomeRollRewardVisualizer) {}
TYPE(FarmRobberyVisualizer, HomeRollRewardVisualizer) {}
TYPE(PickyClientVisualizer, HomeRollRewardVisualizer) {}

namespace {

using Presented = Promise<std::optional<Vector2>>;

constexpr const char* GiftSendPanelName = "GiftSend";
constexpr float ShortShowSeconds = 1;

// A missing panels manager gives false as well, so callers have a single failure path.
bool ShowRewardPanel(const PanelType& type, PanelConfigPtr config) {
  auto* panels = FindService<IPanelsManager>();
  return panels != nullptr && panels->ShowPanel(type, std::move(config));
}

}  // namespace

Presented RaidVisualizer::ShowReward(const HomeRollResultEventData&) {
  const Presented presented;
  auto config = std::make_shared<RaidPanelConfig>();
  config->OnFinishAction = [presented](std::optional<Vector2> start) { presented.Resolve(start); };
  if (!ShowRewardPanel(HomeRollPanelType::Raid, std::move(config))) presented.Resolve(std::nullopt);
  return presented;
}

Presented SabotageVisualizer::ShowReward(const HomeRollResultEventData&) {
  const Presented presented;
  auto config = std::make_shared<SabotagePanelConfig>();
  // The visualizer may be gone by the time the panel reports, so it is held as a Ref and checked.
  // The promise is resolved either way.
  config->SuccessAction = [presented, self = Ref(this)](std::optional<Vector2> start,
                                                        std::shared_ptr<const SabotageResult> result) {
    presented.Resolve(start);
    if (self) self->ShowStolen(result.get());
  };
  config->FailedAction = [presented] { presented.Resolve(std::nullopt); };
  if (!ShowRewardPanel(HomeRollPanelType::Sabotage, std::move(config))) presented.Resolve(std::nullopt);
  return presented;
}

void SabotageVisualizer::ShowStolen(const SabotageResult* result) {
  ShowFor(_hideAfterSeconds);
  _amount->SetText(result == nullptr ? 0 : result->SoftCurrencyStolen);
}

// --- Gifts

// The panel resolves the promise of its config only once a gift was sent, so this also watches for its closing.
Presented GiftVisualizer::ShowReward(const HomeRollResultEventData&) {
  // Ends a presentation that is still open, whose promise would otherwise stay unresolved once
  // _presented is overwritten.
  Finish();
  const Presented presented;
  // Stored before the panel is shown, as Finish does nothing without it.
  _presented = presented;
  if (auto* panels = FindService<IPanelsManager>()) {
    panels->PanelClosedEvent().Subscribe(this, &GiftVisualizer::OnPanelClosed);
  }
  const Promise<> closed;
  closed.Then(this, [this] { Finish(); });
  if (!ShowRewardPanel(GiftSendPanelName, std::make_shared<OnPanelCloseConfig>(closed))) Finish();
  return presented;
}

void GiftVisualizer::OnPanelClosed(GamePanelBase& panel) {
  if (panel.Type() == PanelType(GiftSendPanelName)) Finish();
}

void GiftVisualizer::Finish() {
  // Taking the promise out first lets only one call act. The closing of the panel, the promise of
  // the config and a failed attempt to show can all lead here, and the later ones find nothing and
  // return.
  const auto presented = std::exchange(_presented, std::nullopt);
  if (!presented) return;
  if (auto* panels = FindService<IPanelsManager>()) {
    panels->PanelClosedEvent().Unsubscribe(this, &GiftVisualizer::OnPanelClosed);
  }
  presented->Resolve(std::nullopt);
  ShowFor(ShortShowSeconds);
}

// --- Others

Presented FarmRobberyVisualizer::ShowReward(const HomeRollResultEventData&) {
  ShowFor(ShortShowSeconds);
  return Presented::Resolved(std::nullopt);
}

Presented PickyClientVisualizer::ShowReward(const HomeRollResultEventData&) {
  return Presented::Resolved(std::nullopt);
}

}  // namespace Parts
