#pragma once

namespace Parts {

// The module's panels. The host supplies a template for each.
enum class HomeRollPanelType {
  Unknown = 0,
  Sabotage = 1,
  PickyClient = 2,
  PickyClientResult = 3,
  Raid = 4,
  RaidWin = 5,
  RaidLose = 6,
};

}  // namespace Parts
