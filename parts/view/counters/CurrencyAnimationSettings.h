#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Easing.h"

namespace Parts {

// How a currency's icons fly to their counter. Loaded from <content>/settings/currency/<name>.json. Lengths are in
// canvas units and times in seconds.
struct CurrencyAnimationSettings {
  // The number of icons for amounts up to `Amount`.
  struct Range {
    std::int64_t Amount = 0;
    std::int64_t SpawnCount = 1;
  };
  std::vector<Range> Ranges;  // ascending; amounts in the first range get one icon per unit

  std::string SpawnTemplate;  // may have an AssetImageLoader

  // Phase 1: the icons burst out from the start position.
  float SpawnRadiusMin = 0;
  float SpawnRadiusMax = 0;
  float SpawnDuration = 0;
  Ease SpawnEasing = Ease::Linear;
  float SpawnRate = 0;  // icons per second; 0 spawns all at once

  // Phase 2: the icons fly to the counter along slightly curved paths.
  float CollectDelay = 0;
  float CollectDuration = 0;  // also the counting time when no icons fly
  Ease CollectEasing = Ease::Linear;
  float CollectDeviation = 0;

  std::string CollectSoundName;
  std::string CollectMultipleSoundName;  // played once for three or more icons
  bool PlaySoundForEach = false;
};

}  // namespace Parts
