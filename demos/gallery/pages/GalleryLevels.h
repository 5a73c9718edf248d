#pragma once

#include "framework/ui/progress/DynamicProgressBar.h"

namespace Halvik {

// Drives the animated progress bars to a level. Some bars span all three levels, others only the current one.
class GalleryLevels : public Component {
 protected:
  void Start() override;

 private:
  friend struct GalleryLevelsType;
  void Reach(float levels);

  Ref<ProgressBarBase> _gliding;
  Ref<ProgressBarBase> _looping;
  Ref<DynamicProgressBar> _whole;
  Ref<DynamicProgressBarWithThresholds> _level;
};

}  // namespace Halvik
