#pragma once

#include <cstdint>

namespace Parts {

// The module's panels. The host supplies a template for each.
enum class LevelUnlockPanelType : std::int32_t { LevelUnlock = 0 };

}  // namespace Parts
