/*
 * Shows one number of levels on four progress bars at once, splitting it into a share of all
 * levels, a count of whole levels and points within the current one.
 */
#include "demos/gallery/pages/GalleryLevels.h"

#include <cmath>

#include "engine/base/Type.h"

namespace Halvik {

TYPE(GalleryLevels, Component) {
  Field("_gliding", &GalleryLevels::_gliding);
  Field("_looping", &GalleryLevels::_looping);
  Field("_whole", &GalleryLevels::_whole);
  Field("_level", &GalleryLevels::_level);
  Handler("Reach", &GalleryLevels::Reach);
}

// The first value is not animated.
void GalleryLevels::Start() {
  Reach(0);
}

void GalleryLevels::Reach(float levels) {
  constexpr std::uint16_t Levels = 3;
  constexpr std::uint32_t PointsOfALevel = 100;
  // A negative value means that the bar has not been set yet.
  const bool animate = _whole->CurrentValue() >= 0;
  _gliding->SetValue(levels / Levels);
  _looping->SetValue(levels);
  _whole->SetupValue(levels / Levels, animate);
  // For 2.25 this gives 2 whole levels and 25 of 100 points, while the bars over all levels stand
  // at 0.75.
  _level->Setup(static_cast<std::uint16_t>(levels), Levels, std::lround(std::fmod(levels, 1.f) * PointsOfALevel),
                {PointsOfALevel}, animate, {});
}

}  // namespace Halvik
