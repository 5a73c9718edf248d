/*
 * Maps the scores of two teams to a horizontal position. The ratio is the share of team 1, shifted
 * towards one end in a skirmish, then clamped and spread over a range that is symmetric around 0.
 * CameraMovementSettings passes its calls on to the provider wired to it.
 */
#include "game/battle/scene/camera/CameraMovementSettings.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

TYPE(CameraMovementPositionProvider, Component) {}
TYPE(CameraMovementVuderi, CameraMovementPositionProvider) {
  Field("_range", &CameraMovementVuderi::_range);
  Field("_clamp", &CameraMovementVuderi::_clamp);
}
TYPE(CameraMovementSettings, Component) {
  Field("_moveTarget", &CameraMovementSettings::_moveTarget);
  Field("_duration", &CameraMovementSettings::_duration);
  Field("_provider", &CameraMovementSettings::_provider).Optional();
}

float CameraMovementVuderi::GetRatio(std::int64_t score1, std::int64_t score2, bool isSkirmish) const {
  const std::int64_t total = score1 + score2;
  if (total < 1) return 0;
  const auto share = [&](std::int64_t score) { return static_cast<float>(score) / static_cast<float>(total); };
  if (!isSkirmish) return share(score1);
  // A skirmish is played close to one of the goals.
  constexpr float Ahead = 0.65f;
  constexpr float Rest = 1 - Ahead;
  // With 60 to 40 this gives 0.65 + 0.35 * 0.6 = 0.86, with 40 to 60 it gives 0.35 - 0.35 * 0.6 =
  // 0.14.
  return score1 > score2 ? Ahead + Rest * share(score1) : Rest - Rest * share(score2);
}

float CameraMovementVuderi::GetPosition(std::int64_t score1, std::int64_t score2, bool isSkirmish) const {
  const float ratio = std::min(std::max(GetRatio(score1, score2, isSkirmish), _clamp), 1 - _clamp);
  // A ratio of 0.5 gives 0. With a range of 100, a ratio of 0.75 gives -50, and a clamp of 0.1
  // limits the result to 80 in each direction.
  return _range - 2 * _range * ratio;
}

float CameraMovementSettings::GetPosition(std::int64_t score1, std::int64_t score2, bool isSkirmish) const {
  return _provider ? _provider->GetPosition(score1, score2, isSkirmish) : 0;
}
float CameraMovementSettings::GetRatio(std::int64_t score1, std::int64_t score2, bool isSkirmish) const {
  return _provider ? _provider->GetRatio(score1, score2, isSkirmish) : 0;
}

}  // namespace Zemlo
