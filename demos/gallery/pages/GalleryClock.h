#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"

namespace Halvik {

class TextSetter;

// Supplies sample values to the gallery's numbers and times page.
class GalleryClock : public Component {
 protected:
  void Start() override;

 private:
  friend struct GalleryClockType;
  void SetAmount(std::int64_t amount);
  void SetTimers(int seconds);  // sets all descendant timers

  std::vector<Ref<TextSetter>> _amounts;
  Ref<TextSetter> _ago;  // shows the timers' duration as time elapsed
};

}  // namespace Halvik
