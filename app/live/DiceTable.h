#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/live/RollController.h"
#include "engine/controls/Button.h"
#include "framework/ui/base/TextSetter.h"
#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerStats.h"

namespace Engine {
class Image;
}

namespace Wavecrest {

class Die;

// Rolls the dice and shows the result. Counter updates are held until the result is shown.
class DiceTable : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct DiceTableType;

  // The stats that a roll can change.
  struct HeldStats {
    HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute> Energy;
    HeldUpdate<GemsUpdateDelay, GemsUpdateExecute> Gems;
    HeldUpdate<ShieldsUpdateDelay, ShieldsUpdateExecute> Shields;
    HeldUpdate<XpUpdateDelay, XpUpdateExecute> Xp;
  };

  void Roll();
  void ChooseMultiplier();
  void OnRolled(const std::optional<RollController::Outcome>& outcome);
  Sequence Play();
  Sequence ShowDice();
  void ShowResult(const BattleMove& move);
  void ShowCosts();
  void End();

  std::vector<Ref<Die>> _dice;
  Ref<Button> _rollButton;
  Ref<TextSetter> _cost;
  Ref<TextSetter> _multiplier;
  Ref<SceneObject> _result;
  Ref<Image> _resultPicture;
  Ref<TextSetter> _resultText;

  int _turn = 0;            // roll counter
  bool _isWaiting = false;  // waiting for the server
  bool _isRolling = false;
  std::shared_ptr<BattleMove> _move;  // null if the roll failed
  HeldStats _held;
};

}  // namespace Wavecrest
