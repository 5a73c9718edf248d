/*
 * Takes a shot from the choice of a target to the shown result. Attack starts the bonus bar if
 * there is one, and the bar's finish leads to AttackInternal; without a bar the shot is played at
 * once. The bar also sends a request of its own, which BeforeRequest and AfterRequest report to
 * the battle data and to the counters of the base class. The bar object lives until the next
 * showing or until the panel is disabled, because the won score includes its bonus.
 */
#include "game/battle/crit/panels/CritAttackPanel.h"

#include "engine/scene/SceneObject.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/battle/bonus_bar/CritBonusBarController.h"
#include "game/battle/panels/ShareInChat.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleDataHandler.h"
#include "game/flow/chat/ChatActions.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/session/Tutorial.h"

namespace Zemlo {

TYPE(CritAttackPanel, CritAttackPanelBase) {
  Field("_view", &CritAttackPanel::_view);
  Field("_bonusBarView", &CritAttackPanel::_bonusBarView).Optional();
  Handler("Attack", &CritAttackPanel::Attack);
  Handler("ShareInfo", &CritAttackPanel::ShareInfo);
  Handler("ShowResult", &CritAttackPanel::ShowResult);
}

void CritAttackPanel::Awake() {
  _view->TargetChosen.Add(this, &CritAttackPanel::Attack);
  _view->Shared.Add(this, &CritAttackPanel::ShareInfo);
}

void CritAttackPanel::OnSetup(const CritAttackConfig& config) {
  // Must go before SetupRewards, or the new showing would start with the bonus of the last one.
  _bonusBar = nullptr;
  if (_bonusBarView) _bonusBarView->Host().SetActive(false);
  _view->Reset();
  _view->ShowPlayers(config);
  // After a block with 1 shield left, 2 are shown here, and ShowResult brings it down to 1.
  _view->ShowShields(ShieldsLeft() + (AttackBlocked ? 1 : 0));  // the one that will block the shot is still there
  _view->ShowSuccess(!AttackBlocked);
  _view->SetShareable(config.BattleId && !IsAnyTutorialActive());
  SetupRewards();
}

std::int32_t CritAttackPanel::ShieldsLeft() const {
  const auto& result = CurrentConfig().CritResult;
  return result ? result->OpponentShieldsLeft : 0;
}

void CritAttackPanel::SetupRewards() {
  _view->ShowRewards(CurrentConfig(), _bonusBar ? _bonusBar->BonusAttackPoints() : 0,
                     _bonusBar ? _bonusBar->BonusXp() : 0);
}

std::int64_t CritAttackPanel::WonScore() const {
  return CritAttackPanelBase::WonScore() + (_bonusBar ? _bonusBar->BonusAttackPoints() : 0);
}

// --- The attack

void CritAttackPanel::Attack(std::int32_t index) {
  // A second choice, by the player or by a timer, ends here. The flag is cleared by the next Setup
  // or OnEnable.
  if (std::exchange(IsPerformingAttack, true)) return;
  // The result may be null, and the shot is then played without a bonus.
  if (_bonusBarView) _bonusBar = GameServices::BattleLogic()->CreateBonusBarController(*_bonusBarView);
  if (!_bonusBar) {
    AttackInternal(index);
    return;
  }
  // The chosen index travels with OnFinish, so the shot is played when the bar is done.
  _bonusBar->Setup(
      CurrentConfig().BattleId.value_or(0),
      {.OnFinish = WhileAlive(this, [this, index] { AttackInternal(index); }),
       .DelayAction = WhileAlive(this, [this](std::int32_t requestId) { BeforeRequest(requestId); }),
       .OnRequestFinished = WhileAlive(this, [this](const RequestOutcome& outcome) { AfterRequest(outcome); })});
}

void CritAttackPanel::Update() {
  if (_bonusBar) _bonusBar->Tick();
}

// The battle screen takes the answer for a part of the player's roll.
void CritAttackPanel::BeforeRequest(std::int32_t requestId) {
  // Kept so that ForgetRequest can name the request later.
  _requestId = requestId;
  if (auto* battles = FindService<BattleDataHandler>()) battles->BattleMoveSent(requestId);
}

void CritAttackPanel::AfterRequest(const RequestOutcome& outcome) {
  if (outcome) {
    // The bar's update joins those that the base class holds back, and is released together with
    // them.
    AddDelay(outcome.Answer->UpdateNumber());
  } else {
    ForgetRequest();
  }
}

void CritAttackPanel::ForgetRequest() const {
  if (auto* battles = FindService<BattleDataHandler>()) battles->BattleMoveFailed(_requestId);
}

// An answer that is still to come shows at once, because nothing would release it.
void CritAttackPanel::OnDisable() {
  // Comes first: it releases the counters with WonScore, which still needs the bar for the bonus
  // points.
  CritAttackPanelBase::OnDisable();
  _bonusBar = nullptr;
  ForgetRequest();
}

void CritAttackPanel::AttackInternal(std::int32_t index) {
  // The bar can finish when the panel is no longer running.
  if (!IsRunning()) return;
  if (_bonusBarView) _bonusBarView->Host().SetActive(false);
  // Shows the amounts again, now with what the bar has added.
  SetupRewards();
  _view->ShowShieldsOnHero(index, AttackBlocked, ShieldsLeft());
  _view->PlayShot(index, !AttackBlocked);
}

void CritAttackPanel::ShowResult() {
  _view->ShowShields(ShieldsLeft());
}

// --- Sharing

void CritAttackPanel::ShareInfo() {
  // Goes off before the message is sent, so that it isn't shared twice. The callback below can
  // turn it on again.
  _view->SetShareable(false);
  const CritAttackConfig& config = CurrentConfig();
  const std::int64_t battleId = config.BattleId.value_or(0);
  const auto shared = GameServices::Game()->ChatActions->ShareCritAttack(
      battleId, _view->OpponentGuildId(), config.LineIndex.value_or(0), _view->OpponentName(), ShieldsLeft(),
      ChatAbout(FindBattle(battleId)));
  ReportShared(shared, *this, [this] { _view->SetShareable(true); });
}

// --- The same shot at other moments, with templates of their own

class CritPenaltyPanel : public CritAttackPanel {};
class ReversedPassCritPanel : public CritAttackPanel {};
class ReversedPassAttackPanel : public CritAttackPanel {};

TYPE(CritPenaltyPanel, CritAttackPanel) {}
TYPE(ReversedPassCritPanel, CritAttackPanel) {}
TYPE(ReversedPassAttackPanel, CritAttackPanel) {}

}  // namespace Zemlo
