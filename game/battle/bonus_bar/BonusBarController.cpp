/*
 * Computes a cursor position from a clock and runs one round of the bar. Setup arms the round,
 * Tick moves the cursor, and the first click stops the view and passes the time to ShowResult. The
 * position is not stored but computed anew from the clock, the start data and the period. The
 * variant with fields finds the hit field itself and raises its index before the view shows the
 * result.
 */
#include "game/battle/bonus_bar/BonusBarController.h"

#include "engine/scene/SceneObject.h"

namespace Zemlo {

BonusBarController::BonusBarController(BonusBarView& view, std::shared_ptr<const IBonusBarInitData> initData,
                                       std::shared_ptr<const IBonusBarSettings> settings, Clock serverTime)
    : View(&view), InitData(std::move(initData)), Settings(std::move(settings)), _serverTime(std::move(serverTime)) {
  view.OnUserClicked.Subscribe(this, &BonusBarController::OnUserClicked);
}

std::uint64_t BonusBarController::CurrentNanoSeconds() const {
  // The clock counts milliseconds and the start data nanoseconds. Without a clock the time stays 0
  // and the cursor stands still.
  return _serverTime ? static_cast<std::uint64_t>(_serverTime()) * 1'000'000 : 0;
}

float BonusBarController::CurrentRatio() const {
  const double period = static_cast<double>(Settings->AnimationTime) * 1e9;
  // Written as a negation so that a NaN period is caught too, not only 0 or less. The cursor then
  // rests at its start.
  if (!(period > 0)) return InitData->Start;
  // The difference is negative while the client's clock is behind the start.
  const auto elapsed = static_cast<std::int64_t>(CurrentNanoSeconds() - InitData->StartNanoSeconds);
  const double ratio = static_cast<double>(elapsed) / period + InitData->Start;
  // Subtracting the floor also wraps negative ratios: with a period of 2 s, a start of 0 and an
  // elapsed time of -0.5 s, the ratio is -0.25 and the result 0.75.
  return static_cast<float>(ratio - std::floor(ratio));
}

void BonusBarController::Setup(std::function<void()> onFinish) {
  OnFinish = std::move(onFinish);
  _isFinished = false;
  View->StartPlaying();
  // Set this before adding fields, because SetBonus converts their limits with it.
  View->Bouncing = Settings->Bouncing;
  View->Host().SetActive(true);
  View->ClearBonuses();
}

void BonusBarController::Tick() {
  if (!_isFinished && View) View->SetValue(CurrentRatio());
}

void BonusBarController::OnUserClicked() {
  // The flag is set before the view and ShowResult run, so a further click returns here until the
  // next Setup.
  if (std::exchange(_isFinished, true)) return;
  View->Stop(CurrentRatio());
  ShowResult(CurrentNanoSeconds());
}

// --- FieldsBonusBarController

void FieldsBonusBarController::Setup(std::function<void()> onFinish,
                                     const BonusBarView::CustomBonusSetup& customBonusViewSetup) {
  BonusBarController::Setup(std::move(onFinish));
  for (const IFieldSetting& field : _fields->StaticFields()) {
    View->SetBonus(field.Min, field.Max, customBonusViewSetup);
  }
}

void FieldsBonusBarController::ShowResult(std::uint64_t /*nanoSeconds*/) {
  const float ratio = CurrentRatio();
  const auto isIn = [](const IFieldSetting& field, float at) { return field.Min <= at && at < field.Max; };
  const std::vector<IFieldSetting> fields = _fields->StaticFields();
  const auto hit = std::ranges::find_if(fields, [&](const IFieldSetting& field) {
    // A bouncing cursor passes a place twice, at r and at 1 - r. A field from 0.1 to 0.2 is
    // therefore also hit at 0.85, which mirrors to 0.15.
    return isIn(field, ratio) || (Settings->Bouncing && isIn(field, 1 - ratio));
  });
  // Where fields overlap, the first one counts. A miss raises nothing.
  if (hit != fields.end()) OnResultIndexChanged.Raise(static_cast<std::int32_t>(hit - fields.begin()));
  View->ShowResult(true, {}, OnFinish);
}

}  // namespace Zemlo
