#pragma once

#include "game/home/battles/BattleLineCollectable.h"

namespace Zemlo {

// Wire the button of a line to EnterBattle, which opens the line's battle screen.
class BattleLineEnterButton : public BattleLineCollectable {
 protected:
  virtual void EnterBattle();
  void SetupLine(const BattlePtr&, std::int32_t, bool, bool) override {}

 private:
  friend struct BattleLineEnterButtonType;
};

}  // namespace Zemlo
