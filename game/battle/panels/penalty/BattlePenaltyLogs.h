#pragma once

#include <cstdint>
#include <functional>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/panels/penalty/PenaltyShotFinished.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/battles/BattleLineCollectable.h"

namespace Zemlo {

// One entry of the penalty window.
class BattlePenaltyLog : public Component {
 public:
  // Appears at `showTs` if the requirement is met; an empty one always is.
  void Setup(std::int64_t showTs, std::function<bool()> showRequirements);

 private:
  friend struct BattlePenaltyLogType;

  Sequence Wait();
  void Show();

  Ref<MultiSwitch> _switch;
  Event<> _onHappened;  // not raised if the entry is old when the player sees it
  std::int64_t _showTs = 0;
  std::function<bool()> _showRequirements;
  SequenceHandle _reveal;
};

// What happens in the penalty window, revealed step by step. The last entry follows the end of the line and the
// player's own shot.
class BattlePenaltyLogs : public ListeningTo<BattleLineCollectable, PenaltyShotFinished> {
 public:
  using BattleLineCollectable::OnEvent;
  void OnEvent(PenaltyShotFinished&) override { Refresh(); }

  // The seconds between the entries.
  static std::int64_t StepOf(std::int64_t windowSeconds, std::size_t logsCount);

 protected:
  void SetupLine(const BattlePtr&, std::int32_t, bool) override { Refresh(); }

 private:
  friend struct BattlePenaltyLogsType;

  void Refresh();
  bool IsLineCounted();

  Ref<MultiSwitch> _switch;
  Ref<MultiSwitch> _hasWindow;  // 0 if the line ends without a penalty
  std::vector<Ref<BattlePenaltyLog>> _logs;
};

}  // namespace Zemlo
