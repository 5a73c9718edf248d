/*
 * Holds what a bonus bar shows: a playing switch, an outcome switch and the field views made from
 * a template. StartPlaying resets both switches, SetBonus adds fields, Stop ends the movement and
 * ShowResult sets the outcome and schedules the callback. Subclasses place the cursor and can
 * override how a field is positioned.
 */
#include "game/battle/bonus_bar/BonusBarView.h"

#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/ResourceManager.h"

namespace Zemlo {

TYPE(BonusSize, Component) {}
TYPE(BonusSizeHeight, BonusSize) {}
TYPE(BonusView, Component) {
  Field("_bonusSize", &BonusView::_bonusSize).Optional();
}
TYPE(BonusBarView, Component) {
  Field("_isPlaying", &BonusBarView::_isPlaying);
  Field("_successSwitch", &BonusBarView::_successSwitch);
  Field("_template", &BonusBarView::_template);
  Field("_bonusViewParent", &BonusBarView::_bonusViewParent);
  Field("_animationDelaySeconds", &BonusBarView::_animationDelaySeconds);
  Handler("OnClick", &BonusBarView::OnClick);
}

void BonusSizeHeight::Setup(float min, float max) {
  RectTransform& rect = Host().Rect();
  const SceneObject* parent = Host().Parent();
  // A field from 0.2 to 0.5 in a parent 200 high becomes 60 high. Without a parent the height is
  // left as it is.
  if (parent != nullptr) rect.SetHeight(std::abs(max - min) * parent->Rect().Height());
}

void BonusView::SetupRange(float min, float max) {
  if (_bonusSize) _bonusSize->Setup(min, max);
}

float BonusBarView::CalculateRatio(float ratio, bool bounce) {
  if (!bounce) return ratio;
  // The position rises to 1 at half the period and falls again: 0.25 and 0.75 both give 0.5.
  return ratio > 0.5f ? 2 - 2 * ratio : 2 * ratio;
}

void BonusBarView::StartPlaying() {
  _isPlaying = true;
  _successSwitch = -1;
}

void BonusBarView::Stop(float /*ratio*/) {
  _isPlaying = false;
}

void BonusBarView::SetBonus(float min, float max, const CustomBonusSetup& customSetup) {
  float from = ToPosition(min), to = ToPosition(max);
  // On the way back the order flips: 0.6 and 0.8 become 0.8 and 0.4.
  if (from > to) std::swap(from, to);
  // A field from 0.4 to 0.7 has its limits at 0.8 and 0.6, but the cursor also covers the stretch
  // up to 1 in between, so the field must span 0.6 to 1.
  if (Bouncing && min < 0.5f && max > 0.5f) to = 1;  // the cursor turns around inside the field

  auto& bonus = ResourceManager::Instantiate(*_template, _bonusViewParent.Get());
  bonus.SetupRange(from, to);
  // The view joins the list only below, so the index is the number of fields added since
  // ClearBonuses.
  if (customSetup) customSetup(static_cast<std::int32_t>(_bonusViews.size()), bonus);
  SetupBonusPosition(bonus, (from + to) / 2);
  bonus.Host().SetActive(true);
  _bonusViews.emplace_back(&bonus);
}

void BonusBarView::ClearBonuses() {
  for (const Ref<BonusView>& bonus : _bonusViews) {
    if (bonus) ResourceManager::Destroy(bonus->Host());
  }
  _bonusViews.clear();
}

void BonusBarView::ShowResult(bool isWin, std::optional<std::int32_t> winIntensity, std::function<void()> onFinish) {
  _successSwitch = isWin ? winIntensity.value_or(1) : 0;
  if (!onFinish) return;
  // With no delay or no runner the callback is called at once, inside this call, so that the
  // caller can still go on.
  auto* runner = _animationDelaySeconds > 0 ? FindService<ICoroutineRunner>() : nullptr;
  if (runner == nullptr) {
    onFinish();
    return;
  }
  runner->ScheduleWithSeconds(std::move(onFinish), _animationDelaySeconds);
}

}  // namespace Zemlo
