#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Easing.h"

namespace Parts {

// How the icons of one currency fly to their counter: <content>/settings/currency/<name>.json. Lengths are units of the
// canvas, times are seconds.
struct CurrencyAnimationSettings {
  // So many icons fly for amounts up to this one.
  struct Range {
    std::int64_t Amount = 0;
    std::int64_t SpawnCount = 1;
  };
  std::vector<Range> Ranges;  // the lowest first; up to its amount each unit has an icon of its own

  std::string SpawnTemplate;  // may have an AssetImageLoader

  // First they burst out of the start ...
  float SpawnRadiusMin = 0;
  float SpawnRadiusMax = 0;
  float SpawnDuration = 0;
  Ease SpawnEasing = Ease::Linear;
  float SpawnRate = 0;  // icons a second; 0: all at once

  // ... then they fly to the counter, each a little aside of the straight way.
  float CollectDelay = 0;
  float CollectDuration = 0;  // also the time in which the counter moves when nothing flies
  Ease CollectEasing = Ease::Linear;
  float CollectDeviation = 0;

  std::string CollectSoundName;
  std::string CollectMultipleSoundName;  // once for three icons and more
  bool PlaySoundForEach = false;
};

}  // namespace Parts
