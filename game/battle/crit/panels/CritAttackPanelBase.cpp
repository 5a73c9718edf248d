/*
 * Holds back the experience and score updates of a critical hit while its panel is shown, and
 * releases them once. Setup takes the config, starts the delay for its update number and calls
 * OnSetup of the derived panel. Collect runs the close action, releases the counters and closes;
 * OnDisable releases whatever is still held if the panel goes away otherwise.
 */
#include "game/battle/crit/panels/CritAttackPanelBase.h"

#include "engine/scene/SceneObject.h"
#include "game/battle/roll/RaiseEvent.h"
#include "game/flow/GameServices.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/shell/contracts/ShellUpdateEvents.h"
#include "game/shell/contracts/services/ILevelUps.h"
#include "parts/core/counters/PlayerStats.h"

namespace Zemlo {

TYPE(CritAttackPanelBase, GamePanel) {
  Field("_configProperty", &CritAttackPanelBase::_configProperty).Optional();
  Field("_xpAnimationStart", &CritAttackPanelBase::_xpAnimationStart);
  Field("_scoreAnimationStart", &CritAttackPanelBase::_scoreAnimationStart);
  Handler("Collect", &CritAttackPanelBase::Collect);
}

void CritAttackPanelBase::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  if (_isSetUp && config == _shownConfig) return;  // it is on top again
  // Must run before _config is replaced, since the score that it sends is read from the former
  // config.
  ReleaseCounters();
  _isSetUp = true;
  _shownConfig = config;
  _config = std::dynamic_pointer_cast<const CritAttackConfig>(config);
  // CurrentConfig dereferences the pointer without a check, so there has to be an object even for
  // a missing or foreign config.
  if (!_config) _config = std::make_shared<CritAttackConfig>(nullptr, false, 0, std::nullopt, std::nullopt, nullptr);
  IsPerformingAttack = false;
  AttackBlocked = _config->CritResult && _config->CritResult->Blocked == 1;
  _onClose = _config->OnClose;
  AddDelay(_config->UpdateNumber);
  if (_configProperty) _configProperty->SetValue(_config);
  OnSetup(*_config);
}

std::int64_t CritAttackPanelBase::WonScore() const {
  return _config && _config->CritResult ? _config->CritResult->Score : 0;
}

void CritAttackPanelBase::AddDelay(std::int32_t updateNumber) {
  _updateNumbers.push_back(updateNumber);
  RaiseEvent<XpUpdateDelay>(updateNumber);
}

void CritAttackPanelBase::Collect() {
  if (!_isSetUp) return;
  RunCloseAction();
  ReleaseCounters();
  ForceClose();
}

// After a level-up, the action waits until the player has seen it.
void CritAttackPanelBase::RunCloseAction() {
  if (!_onClose) return;
  // The exchange lets the action run once, even if Collect is called again. The score is taken
  // now, because after a level-up the action may run when the panel has already dropped its bonus.
  const auto action = [onClose = std::exchange(_onClose, nullptr), score = WonScore()] { onClose(score); };
  if (!_config->WasLevelUp) {
    action();
  } else if (const auto* levelUps = FindService<ILevelUps>()) {
    levelUps->LevelUpFinished().Then(action);
  }
}

void CritAttackPanelBase::ReleaseCounters() {
  // After Collect the list is empty, so the OnDisable that follows raises nothing a second time.
  if (_updateNumbers.empty()) return;
  const Vector2 xpStart = _xpAnimationStart->Rect().WorldPosition();
  const Vector2 scoreStart = _scoreAnimationStart->Rect().WorldPosition();
  // The list is emptied before the first event, so a handler that gets back here finds nothing to
  // release.
  for (const std::int32_t number : std::exchange(_updateNumbers, {})) {
    RaiseEvent<XpUpdateExecute>(number, xpStart);
    RaiseEvent<ScoreUpdateExecute>(number, scoreStart, WonScore());
  }
  // The panel has shown the player's attack, so the battle scene leaves it out.
  RaiseEvent<SkipHeroAttackEventData>(MyPlayerId());
}

void CritAttackPanelBase::OnDisable() {
  ReleaseCounters();
  _isSetUp = false;
  _shownConfig = nullptr;
}

}  // namespace Zemlo
