/*
 * Builds text tags from fixed parts, an upper-case tournament type and a stage number. The result
 * is only a key, and nothing here checks that a text exists for it.
 */
#include "game/seasons/tournaments/model/TournamentTags.h"

#include <algorithm>
#include <cctype>

namespace Zemlo {

namespace {

// The character is taken as unsigned because std::toupper is undefined for negative values other
// than EOF.
std::string UpperCase(std::string type) {
  std::ranges::transform(type, type.begin(), [](unsigned char c) { return static_cast<char>(std::toupper(c)); });
  return type;
}

}  // namespace

// "global" gives "T_TOURNAMENT_GLOBAL". An empty type gets the general tag, without a trailing
// underscore.
std::string TournamentTags::NameOfType(const std::string& type) {
  return type.empty() ? "T_TOURNAMENT" : "T_TOURNAMENT_" + UpperCase(type);
}
std::string TournamentTags::HelpOfType(const std::string& type) {
  return "Q_TOURNAMENT_" + UpperCase(type);
}
std::string TournamentTags::RewardsOfType(const std::string& type) {
  return "T_TOURNAMENT_" + UpperCase(type) + "_REWARDS";
}
std::string TournamentTags::TrophiesOfType(const std::string& type) {
  return "T_TOURNAMENT_TROPHIES_" + UpperCase(type);
}
std::string TournamentTags::TrophyTooltip(const std::string& type) {
  return "T_TOURNAMENT_TROPHY_TOOLTIP_" + UpperCase(type);
}

std::string TournamentTags::StageBanner(std::int32_t stage) {
  return "T_TOURNAMENT_STAGE_" + std::to_string(stage) + "_BANNER";
}
// The battle for third place has its own banner, whatever its stage.
std::string TournamentTags::BattleBanner(TournamentBattleType type, std::int32_t stage) {
  return type == TournamentBattleType::ThirdPlace ? "T_TOURNAMENT_BATTLE_FOR_3RD_BANNER" : StageBanner(stage);
}
// A stage that was not sent also counts as 1.
std::string TournamentTags::BattleBanner(const ScheduledTournamentBattle* battle) {
  if (battle == nullptr) return StageBanner(1);
  return BattleBanner(battle->Type.Value(), battle->Stage.IsSent() ? battle->Stage.Value() : 1);
}

}  // namespace Zemlo
