#pragma once

#include <cstdint>

namespace Parts::ClickerMiniGames {

enum class StageType : std::int32_t {
  Null,
  RepeatingClick,
  OneClick,
  TapAndHold,
  RepeatingClickZones,
  StageOneClickZones,
};

// What a stage looks like.
enum class VisualizationType : std::int32_t { Null, ReadingBook, Slicing, PanCooking };

// The kind of a zone on a stage's bar.
enum class ProgressBarActionElementType : std::int32_t { Bad, Ok, Good, Awesome };

enum class StageGameEndResult : std::int32_t { None, Success, Interrupted };

}  // namespace Parts::ClickerMiniGames
