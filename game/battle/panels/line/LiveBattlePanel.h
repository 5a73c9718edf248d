#pragma once

#include "framework/core/IEventListener.h"
#include "game/battle/panels/line/BattleBasePanel.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/shell/contracts/ShellUpdateEvents.h"

namespace Engine {
class Button;
}

namespace Zemlo {

// The base of the screens that follow a battle on the server while they are open.
class LiveBattlePanel : public BattleBasePanel,
                        public IEventListener<ScoreUpdateExecute>,
                        public IEventListener<BattleActionEventData>,
                        public IEventListener<BattleLog> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void RequestRefreshedData() override;
  // Does nothing while the button on the screen is blocked.
  void OnAndroidBackButton() override;

  // Shows the result of the player's own roll.
  void OnEvent(ScoreUpdateExecute& score) override = 0;
  void OnEvent(BattleActionEventData& action) override;
  void OnEvent(BattleLog& battles) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

  virtual void StartOpening();
  // Shows what is known and asks the server for the rest.
  virtual void LoadBattle() = 0;
  // The live data of battles has changed.
  virtual void Refresh() = 0;
  virtual void UpdateBattleData(const BattleData& data, bool updateHeroes) = 0;

  // For a request that the server refuses because it no longer knows the battle.
  std::function<void()> CloseIfUnknown();

  // Until the panel is hidden.
  static void KeepScreenAwake();

 private:
  friend struct LiveBattlePanelType;

  Sequence Open();

  Ref<Button> _backButton;
  SequenceHandle _opening;
};

}  // namespace Zemlo
