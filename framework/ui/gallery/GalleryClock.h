#pragma once

#include "engine/scene/Component.h"

namespace Halvik {

// Sets all timers below it, for the gallery's page about times.
class GalleryClock : public Component {
 private:
  friend struct GalleryClockType;
  void SetTimers(int seconds);
};

}  // namespace Halvik
