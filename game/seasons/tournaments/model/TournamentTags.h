#pragma once

#include <algorithm>
#include <cctype>
#include <string>

// The tags of texts that depend on a tournament.
namespace Zemlo::TournamentTags {

inline std::string TrophyTooltip(std::string type) {
  std::ranges::transform(type, type.begin(), [](unsigned char c) { return static_cast<char>(std::toupper(c)); });
  return "T_TOURNAMENT_TROPHY_TOOLTIP_" + type;
}

inline std::string StageBanner(std::int32_t stage) {
  return "T_TOURNAMENT_STAGE_" + std::to_string(stage) + "_BANNER";
}

}  // namespace Zemlo::TournamentTags
