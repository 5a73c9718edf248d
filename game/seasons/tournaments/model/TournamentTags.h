#pragma once

#include <string>

#include "game/seasons/tournaments/model/ScheduledTournamentBattles.h"

// The tags of texts that depend on a tournament.
namespace Zemlo::TournamentTags {

std::string NameOfType(const std::string& type);  // also for an empty type
std::string HelpOfType(const std::string& type);
std::string RewardsOfType(const std::string& type);
std::string TrophiesOfType(const std::string& type);
std::string TrophyTooltip(const std::string& type);

std::string StageBanner(std::int32_t stage);
std::string BattleBanner(TournamentBattleType type, std::int32_t stage);
std::string BattleBanner(const ScheduledTournamentBattle* battle);  // null counts as the first stage

}  // namespace Zemlo::TournamentTags
