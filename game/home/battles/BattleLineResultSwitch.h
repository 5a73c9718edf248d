#pragma once

#include "framework/ui/switches/MultiSwitch.h"
#include "game/home/battles/BattleLineCollectable.h"

namespace Zemlo {

// Shows who has won a line, and who is ahead: 1 for team 1, 2 for a tie, 3 for team 2. The result is 0 until the line
// ends.
class BattleLineResultSwitch : public BattleLineCollectable {
 protected:
  virtual std::int64_t GetEndTimestamp(const BattlePtr& battle, std::int32_t lineIndex);

  void SetupLine(const BattlePtr&, std::int32_t, bool) override { Refresh(); }
  void OnDelayedScoreChanged() override { Refresh(); }

 private:
  friend struct BattleLineResultSwitchType;

  void Refresh();

  Ref<MultiSwitch> _result;
  Ref<MultiSwitch> _advantageSwitch;
};

}  // namespace Zemlo
