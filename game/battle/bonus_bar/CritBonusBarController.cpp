/*
 * Has the tap on a crit bar judged through a request. Setup shows the fields, ShowResult builds
 * the message and sends it while input is blocked, and OnAnswer reads the result model and shows a
 * win or a loss. The bonus points and XP stay 0 until a request has succeeded with a win.
 * Subclasses can change which fields appear, which message is sent and what counts as a win.
 */
#include "game/battle/bonus_bar/CritBonusBarController.h"

#include "framework/core/InputBlock.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/net/BattleRequests.h"

namespace Zemlo {

void CritBonusBarController::Setup(std::int64_t battleId, Callbacks callbacks) {
  // Moves OnFinish into the base class before the other callbacks are stored, so call the
  // inherited OnFinish and not the one in _callbacks. This call also removes the old fields and
  // must therefore come before SetupBonuses.
  BonusBarController::Setup(std::move(callbacks.OnFinish));
  _battleId = battleId;
  _callbacks = std::move(callbacks);
  _isAnswered = false;
  SetupBonuses(_callbacks.CustomBonusViewSetup);
}

void CritBonusBarController::SetupBonuses(const BonusBarView::CustomBonusSetup& /*customBonusViewSetup*/) {
  const std::vector<IFieldSetting> fields = Fields();
  // Without any fields the whole bar is shown as one field.
  const IFieldSetting field = fields.empty() ? IFieldSetting{0, 1} : fields.front();
  View->SetBonus(field.Min, field.Max);
}

void MultiFieldCritBonusBarController::SetupBonuses(const BonusBarView::CustomBonusSetup& customBonusViewSetup) {
  for (const IFieldSetting& field : Fields()) View->SetBonus(field.Min, field.Max, customBonusViewSetup);
}

std::shared_ptr<LoggedMessage> CritBonusBarController::MakeMessage(std::uint64_t nanoSeconds, float ratio) {
  // A custom factory may be absent or return null; both lead to the usual message.
  auto message = _callbacks.CustomMessage ? _callbacks.CustomMessage(nanoSeconds, ratio) : nullptr;
  return message ? message : std::make_shared<Messages::CritGameMessage>(nanoSeconds, ratio);
}

// After a failure the bar counts as lost, because the panel that shows it must be able to go on.
void CritBonusBarController::ShowResult(std::uint64_t nanoSeconds) {
  const std::shared_ptr<LoggedMessage> message = MakeMessage(nanoSeconds, CurrentRatio());
  if (_callbacks.DelayAction) _callbacks.DelayAction(message->Id);
  AttachCallback(BlockInputUntil(SendRequest(message)),
                 WhileAlive(this, [this](const RequestOutcome& outcome) { OnAnswer(outcome); }));
}

void CritBonusBarController::OnAnswer(const RequestOutcome& outcome) {
  // The view can be gone when the answer comes. In that case neither OnRequestFinished nor
  // OnFinish is called.
  if (!View) return;
  // Set before the callback, so that OnRequestFinished can already read the bonus points and XP.
  _isAnswered = outcome;
  if (_callbacks.OnRequestFinished) _callbacks.OnRequestFinished(outcome);
  // An intensity of 0 would show a won bar as lost.
  const std::int32_t intensity = SuccessScore();
  // A failed request shows a loss even if the model holds a win. A win with a score of 0 is passed
  // without an intensity, and the view then uses 1.
  View->ShowResult(_isAnswered && IsWin(), intensity > 0 ? std::optional(intensity) : std::nullopt, OnFinish);
}

bool CritBonusBarController::IsWin() const {
  return Data() != nullptr && Data()->IsWin;
}

std::int64_t CritBonusBarController::BonusAttackPoints() const {
  return _isAnswered && Data() != nullptr && Data()->IsWin ? Data()->Score : 0;
}
std::int64_t CritBonusBarController::BonusXp() const {
  return _isAnswered && Data() != nullptr && Data()->IsWin ? Data()->Xp : 0;
}
std::int32_t CritBonusBarController::SuccessScore() const {
  return Data() == nullptr ? 0 : Data()->SuccessScore();
}

}  // namespace Zemlo
