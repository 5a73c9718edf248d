/*
 * Keeps a label in step with the controller's multiplier and shows a timed hint about a higher
 * one. Next() only asks the controller for a change; the label follows when the controller reports
 * back through OnMultiplierChanged(). The same report refreshes the tooltip.
 */
#include "parts/dormant/homeroll/button/MultiplierButton.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/homeroll/HomeRollController.h"

namespace Parts {

TYPE(MultiplierButton, Component) {
  Field("_value", &MultiplierButton::_value);
  Field("_tooltipSwitch", &MultiplierButton::_tooltipSwitch);
  Field("_tooltip", &MultiplierButton::_tooltip);
  Handler("Next", &MultiplierButton::Next);
}

namespace {

constexpr float TooltipSeconds = 3;

}  // namespace

void MultiplierButton::OnEnable() {
  auto* controller = PartsContainer::Get<HomeRollController>();
  if (controller == nullptr) return;
  // The event tells only of later changes, so the current value is shown first. This also sets the
  // tooltip switch afresh, which OnDisable() may have left on by stopping its timer.
  OnMultiplierChanged(controller->Multiplier());
  controller->OnMultiplierChanged().Subscribe(this, &MultiplierButton::OnMultiplierChanged);
}

void MultiplierButton::OnDisable() {
  StopSequence(_tooltipRoutine);
  if (auto* controller = PartsContainer::Get<HomeRollController>()) {
    controller->OnMultiplierChanged().Unsubscribe(this, &MultiplierButton::OnMultiplierChanged);
  }
}

void MultiplierButton::Next() {
  if (auto* controller = PartsContainer::Get<HomeRollController>()) controller->NextMultiplier();
}

void MultiplierButton::OnMultiplierChanged(std::int32_t multiplier) {
  SetupTooltip(multiplier);
  _value->SetText(multiplier);
}

void MultiplierButton::SetupTooltip(std::int32_t multiplier) {
  const std::int32_t highest = PartsContainer::Get<HomeRollController>()->GetMaxMultiplier();
  // The remembered value is replaced on each call, even if no tooltip appears. With 0 remembered,
  // a highest of 5 and a multiplier of 1, both 0 < 5 and 1 < 5 hold and "x5" is shown; the next
  // call finds 5 < 5 false and hides it.
  const bool isHigher = std::exchange(_showedMultiplier, highest) < highest;
  StopSequence(_tooltipRoutine);
  _tooltipSwitch = isHigher && multiplier < highest;
  if (!_tooltipSwitch) return;
  _tooltip->SetText(Format("\nx{0}", highest));
  _tooltipRoutine = StartSequence(HideTooltip());
}

Sequence MultiplierButton::HideTooltip() {
  co_await Seconds(TooltipSeconds);
  _tooltipSwitch = false;
}

}  // namespace Parts
