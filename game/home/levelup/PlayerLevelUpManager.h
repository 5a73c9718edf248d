#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "game/home/levelup/LevelUpPanelConfig.h"
#include "game/shell/contracts/services/ILevelUps.h"
#include "game/shell/utils/ItemConfigsComposer.h"
#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerStats.h"

namespace Zemlo {

class LevelUpRewards;

// Shows the level-up panel when the experience counter reaches the new level. That can be later than the server's
// message: after a roll, for example, when the dice have landed. The energy and gems of the level-up are held back
// until the player collects them.
class PlayerLevelUpManager : public Component,
                             public ILevelUps,
                             public IEventListener<LevelUpRewards>,
                             public IEventListener<GameStateEventData> {
 public:
  Promise<> LevelUpFinished() const override { return _levelUpFinished; }
  bool Holds(std::int32_t updateNumber) const override;

  void OnEvent(LevelUpRewards& rewards) override;
  void OnEvent(GameStateEventData& state) override;

 protected:
  void Awake() override;

 private:
  friend struct PlayerLevelUpManagerType;

  struct HeldLevelUp {
    std::int32_t Level = 0;
    HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute> Energy;
    HeldUpdate<GemsUpdateDelay, GemsUpdateExecute> Gems;
  };
  using HeldLevelUps = std::vector<HeldLevelUp>;

  bool IsHeld(std::int32_t updateNumber) const;
  void OnPlayerXpUpdated(StateUpdate<NumericalDiff>& update);
  // The level without this much of the experience.
  std::int32_t LevelWithout(std::int64_t delayedXp) const;
  void StartLevelUp();
  void ShowLevelUp(std::optional<int> priority);
  void OnLevelUpPanelClosed(Vector2 position);
  void CheckLevelUpFinishedStatus();

  bool _useOnlyLevelUpRewards = false;  // shows the panel as soon as the rewards arrive

  std::shared_ptr<ILogger> _logger;
  std::shared_ptr<PlayerXpUpdatesProcessor> _xpUpdatesProcessor;
  std::optional<std::int32_t> _displayedLevel;
  std::optional<std::int32_t> _lastReceived;  // the number of the last update that brought rewards
  Promise<> _levelUpFinished = Promise<>::Resolved();

  // Level-ups that no panel shows yet.
  ItemConfigsComposer _levelUpRewards;
  std::optional<StatChange> _attackValueChange;
  std::optional<StatChange> _critValueChange;
  HeldLevelUps _delayedUpdates;

  std::optional<HeldLevelUps> _shown;  // set while the panel is shown or queued
  bool _isNextDue = false;             // the displayed level has risen again meanwhile
};

}  // namespace Zemlo
