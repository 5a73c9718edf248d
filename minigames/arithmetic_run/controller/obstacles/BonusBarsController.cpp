/*
 * Halts the player at a bonus bar, waits for the resolver to deliver an index and adds the value
 * of that bonus to the score. The choice arrives later through a promise, so the callbacks first
 * check that the level is still the same. Movement is restored whether or not a bonus was chosen.
 */
#include "minigames/arithmetic_run/controller/obstacles/BonusBarsController.h"

#include "engine/base/Type.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"
#include "minigames/arithmetic_run/controller/analytics/AnalyticsController.h"
#include "minigames/arithmetic_run/view/obstacles/ObstacleViews.h"

namespace Zemlo::ArithmeticRun {

TYPE(BonusBarResolver, Component) {}
TYPE(BonusBarsController, ObstaclesControllerBase) {
  // Without a resolver the bars have no effect and the player runs on.
  Field("_bonusBarResolver", &BonusBarsController::_bonusBarResolver).Optional();
}

void BonusBarsController::ResolveCollision(const BonusBarObstacleBehaviour& barView) {
  const std::shared_ptr<BonusBarObstacle> bar = GetData(barView);
  // TryStart comes last, so a bar is not started when nobody could resolve it.
  if (bar == nullptr || !_bonusBarResolver || !bar->TryStart()) return;
  PlayerPosition().SetPlayerMovement(std::make_shared<StopMovement>());
  const std::shared_ptr<IRoot> root = Root();
  const auto isSameLevel = [this, data = root->Data()] { return Root()->Data() == data; };
  _bonusBarResolver->Resolve(bar)
      .Then(this,
            [=, this](std::int32_t index) {
              if (isSameLevel()) Collect(*bar, index);
            })
      .Finally(this,
               [=, this] {
                 if (isSameLevel()) PlayerPosition().SetDefaultMovement();
               })
      .Catch([](std::exception_ptr) {});  // no bonus was chosen
}

void BonusBarsController::Collect(BonusBarObstacle& bar, std::int32_t index) {
  // The range is checked first, so with three bonuses an index of 3 is neither recorded nor used
  // for access.
  if (index >= static_cast<std::int32_t>(bar.Bonuses().size()) || !bar.TryAddSelectedIndex(index)) return;
  Score().TryAddScore(bar.Bonuses()[static_cast<std::size_t>(index)]->Value());
  if (auto* analytics = Analytics())
    analytics->AddEvent(Controller::Analytics::BonusBarObstacleAnalyticsEvent(bar, Score().Score()));
}

}  // namespace Zemlo::ArithmeticRun
