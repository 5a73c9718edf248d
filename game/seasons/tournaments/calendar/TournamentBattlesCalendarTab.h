#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Component.h"

namespace Engine {
class Label;
}
namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

// The tab of a stage, for layouts that set up their tabs themselves.
class TournamentBattlesCalendarTab : public Component {
 public:
  using OnClicked = std::function<void(std::int32_t stage)>;

  void Setup(std::int64_t tournamentId, std::int32_t stage, std::int32_t selectedStage, OnClicked onClick);
  void OnClick();

 private:
  friend struct TournamentBattlesCalendarTabType;

  Ref<Label> _date;
  Ref<MultiSwitch> _activeSwitch;
  Ref<MultiSwitch> _selectedSwitch;
  Ref<MultiSwitch> _incomingSwitch;

  std::int32_t _stage = 0;
  OnClicked _onClick;
};

}  // namespace Zemlo
