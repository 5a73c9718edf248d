#pragma once

#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/home/battles/BattleLineCollectable.h"

namespace Zemlo {

// Wire the button of a line to EnterBattle, which opens the line's battle screen.
class BattleLineEnterButton : public BattleLineCollectable {
 protected:
  virtual void EnterBattle();
  void SetupLine(const BattlePtr&, std::int32_t, bool) override {}

 private:
  friend struct BattleLineEnterButtonType;
};

// The enter button of a line that first has to be selected, unless it is the line to play. Hidden until the battle
// begins.
class BattleLineTwoStatesEnterButton : public ListeningTo<BattleLineEnterButton, BattleLineShowEnterButtonEventData> {
 public:
  using BattleLineEnterButton::OnEvent;
  void OnEvent(BattleLineShowEnterButtonEventData& event) override;

 protected:
  void OnDisable() override;
  void ScheduleMoments() override;
  // Also runs when the line to play may have changed.
  void SetupLine(const BattlePtr&, std::int32_t, bool) override { Refresh(); }

 private:
  friend struct BattleLineTwoStatesEnterButtonType;

  void Refresh();
  void ShowEnterButton();

  bool IsActive();
  bool IsLineToPlay();
  bool IsLineFinished();

  Moment _change;  // of the line to play
  Ref<MultiSwitch> _enterButtonSwitch;
  std::optional<std::int32_t> _activeButtonIndex;  // the selected line
};

}  // namespace Zemlo
