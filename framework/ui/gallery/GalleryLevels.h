#pragma once

#include "framework/ui/progress/DynamicProgressBar.h"

namespace Halvik {

// Brings the bars that take their time to a number of levels. Some show all three, others the one that is under way.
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
