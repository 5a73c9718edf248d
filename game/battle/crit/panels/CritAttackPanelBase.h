#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "game/shell/binding/BattleProperties.h"
#include "game/shell/contracts/configs/CritAttackConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// The base of the panels that show a critical hit. The experience and the score that it has won reach their counters
// when the player collects them, or when the panel goes away.
class CritAttackPanelBase : public GamePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) final;
  void Close() override { Collect(); }

 protected:
  // Called once for each showing, with an empty config if the panel was shown without one.
  virtual void OnSetup(const CritAttackConfig& config) = 0;
  // The points that the player has won.
  virtual std::int64_t WonScore() const;

  // Releases the counters, runs the config's close action and closes the panel.
  void Collect();
  // Holds back the experience of an update until the panel releases it.
  void AddDelay(std::int32_t updateNumber);

  const CritAttackConfig& CurrentConfig() const { return *_config; }

  void OnEnable() override { IsPerformingAttack = false; }
  void OnDisable() override;

  bool AttackBlocked = false;
  bool IsPerformingAttack = false;  // the attack of this showing has been started

 private:
  friend struct CritAttackPanelBaseType;

  void RunCloseAction();
  void ReleaseCounters();

  Ref<CritAttackConfigProperty> _configProperty;
  Ref<SceneObject> _xpAnimationStart;
  Ref<SceneObject> _scoreAnimationStart;

  std::shared_ptr<const CritAttackConfig> _config;
  PanelConfigPtr _shownConfig;
  bool _isSetUp = false;
  CritAttackConfig::CloseAction _onClose;
  std::vector<std::int32_t> _updateNumbers;
};

}  // namespace Zemlo
