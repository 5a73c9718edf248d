#pragma once

#include <cstdint>
#include <memory>

#include "game/battle/crit/panels/CritAttackPanelBase.h"
#include "game/battle/crit/panels/CritAttackView.h"
#include "game/flow/Actions.h"

namespace Zemlo {

class BonusBarView;
class CritBonusBarController;

// A shot at the goal: the player chooses a target and then stops the timing bar, if the roll came with one. The server
// has already decided whether the shot is blocked; the bar only adds a bonus.
class CritAttackPanel : public CritAttackPanelBase {
 public:
  // The player has chosen a target. Only the first choice of a showing counts.
  void Attack(std::int32_t index);
  void ShareInfo();

 protected:
  void OnSetup(const CritAttackConfig& config) override;
  std::int64_t WonScore() const override;

  // Plays the attack.
  virtual void AttackInternal(std::int32_t index);
  // Called by the clip when the result is to be seen.
  virtual void ShowResult();

  void SetupSuccessfulSwitch(bool isSuccessful) { _view->ShowSuccess(isSuccessful); }

  void Awake() override;
  void Update() override;
  void OnDisable() override;

 private:
  friend struct CritAttackPanelType;

  void SetupRewards();
  void BeforeRequest(std::int32_t requestId);
  void AfterRequest(const RequestOutcome& outcome);
  void ForgetRequest() const;  // for the answer to the bar's request
  std::int32_t ShieldsLeft() const;

  Ref<CritAttackView> _view;
  Ref<BonusBarView> _bonusBarView;

  std::shared_ptr<CritBonusBarController> _bonusBar;
  std::int32_t _requestId = 0;
};

}  // namespace Zemlo
