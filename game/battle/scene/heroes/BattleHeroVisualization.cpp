/*
 * Lets callers put off an action until the view has loaded: it runs within the call if nothing is
 * loading, otherwise from a sequence that waits for IsLoading() to turn false.
 */
#include "game/battle/scene/heroes/BattleHeroVisualization.h"

namespace Zemlo {

TYPE(BattleHeroVisualization, Collectable) {
  Field("_attackSpot", &BattleHeroVisualization::_attackSpot).Optional();
  Field("_followData", &BattleHeroVisualization::_followData).Optional();
}

void BattleHeroVisualization::AfterLoading(std::function<void()> action) {
  if (IsLoading()) {
    StartSequence(WaitForLoading(std::move(action)));
  } else if (action) {
    action();
  }
}

Sequence BattleHeroVisualization::WaitForLoading(std::function<void()> action) {
  co_await Until([this] { return !IsLoading(); });
  if (action) action();
}

}  // namespace Zemlo
