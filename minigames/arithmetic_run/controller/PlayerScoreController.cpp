/*
 * Changes the player's score by adding, multiplying or dividing, and passes each real change on to
 * the views. All three operations compute a raw value and go through Apply, which limits it,
 * stores it in the model and returns the difference. The score itself lives in the model, not
 * here.
 */
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/model/Numbers.h"

namespace Zemlo::ArithmeticRun {

TYPE(PlayerScoreController, ArithmeticRunController) {}

void PlayerScoreController::Init(Controller::Game& /*game*/) {
  ServiceLocator& services = *Services::Core();
  if (!services.HasService<PlayerScoreController>()) services.AddSceneService<PlayerScoreController>(this);
  // Gives the views the starting score without an animation.
  _scoreChanges.ApplyChange({Score(), Score(), 0});
}

void PlayerScoreController::OnDestroy() {
  ArithmeticRunController::OnDestroy();
  if (FindService<PlayerScoreController>() == this) Services::Core()->RemoveService<PlayerScoreController>(this);
}

std::int32_t PlayerScoreController::TryAddScore(std::int32_t score, float animationDuration) {
  // Adding as double avoids an integer overflow when both numbers are large.
  return Apply(static_cast<double>(Score()) + score, animationDuration);
}
std::int32_t PlayerScoreController::TryMultiplyScore(float factor, float animationDuration) {
  return Apply(static_cast<float>(Score()) * factor, animationDuration);
}
std::int32_t PlayerScoreController::TryDivideScore(float divisor, float animationDuration) {
  return divisor == 0 ? 0 : Apply(static_cast<float>(Score()) / divisor, animationDuration);
}

std::int32_t PlayerScoreController::GetScore(double newScore) const {
  const std::int32_t score = Truncate(newScore);
  const std::int32_t highest = StaticLevel()->Player()->MaxPlayerScore();
  // A negative maximum means that there is no upper limit.
  return highest < 0 ? score : std::min(score, highest);
}

std::int32_t PlayerScoreController::Apply(double newScore, float animationDuration) {
  if (Data() == nullptr) return 0;
  const std::int32_t before = Score();
  Data()->Player()->SetScore(GetScore(newScore));
  // Read back from the model, so the result is what was really stored: with a maximum of 100,
  // adding 10 to 95 returns 5.
  const std::int32_t now = Score();
  if (now != before) _scoreChanges.ApplyChange({now, before, animationDuration});
  return now - before;
}

}  // namespace Zemlo::ArithmeticRun
