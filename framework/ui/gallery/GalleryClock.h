#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"

namespace Halvik {

class TextSetter;

// Gives the gallery's page about numbers and times something to show.
class GalleryClock : public Component {
 protected:
  void Start() override;

 private:
  friend struct GalleryClockType;
  void SetAmount(std::int64_t amount);
  void SetTimers(int seconds);  // all below it

  std::vector<Ref<TextSetter>> _amounts;
  Ref<TextSetter> _ago;  // as long ago as the timers have to go
};

}  // namespace Halvik
