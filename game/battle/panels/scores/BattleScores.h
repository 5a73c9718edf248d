#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Zemlo {

// The scores of a line's two teams. The first is on the left.
class BattleScores : public Component {
 public:
  virtual void SetScores(std::int64_t myTeamScore, std::int64_t enemyTeamScore, bool instant) = 0;
};

}  // namespace Zemlo
