#pragma once

#include <cstdint>

#include "engine/math/Color.h"
#include "framework/core/IEventData.h"

namespace Zemlo {

enum class CoverType : std::int32_t { None = 0, InputBlock = 1, UI = 2, All = 3 };

// Shows or hides the covers of a type. See CoverEnabledBehaviour.
struct CoverEnabledEventData : IEventData {
  explicit CoverEnabledEventData(CoverType type, bool enabled, const Engine::Color& color = {0, 0, 0, 0},
                                 bool blockRaycast = false)
      : Type(type), Enabled(enabled), Color(color), BlockRaycast(blockRaycast) {}

  const CoverType Type;
  const bool Enabled;
  const Engine::Color Color;
  const bool BlockRaycast;  // the covers take the input
};

}  // namespace Zemlo
