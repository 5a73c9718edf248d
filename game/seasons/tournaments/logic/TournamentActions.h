#pragma once

#include "game/model/battle/BattleActions.h"

namespace Zemlo {

class ScheduledTournamentBattle;

// Queries on a tournament battle. The teams of a continental tournament are countries, which are known from the
// calendar.
class TournamentActions : public BattleActions {
 public:
  using BattleActions::BattleActions;

  bool IsContinentalTournament() const;

  bool IsMyBattle() override;
  std::int64_t GetPlayerTeamId() override;
  std::int64_t GetTeam1Id(bool checkSides) override;
  std::int64_t GetTeam2Id(bool checkSides) override;
  BattleGuildSide GetTeam1Side() override;
  BattleGuildSide GetTeam2Side() override;
  std::optional<bool> IsTeam1HomeSide() override;
  std::optional<bool> IsTeam2HomeSide() override;
  bool ShouldSwapSide() override;

  BattleTeams GetBattleTeams() override;
  void GetTeamPowers(std::function<void(std::int64_t left, std::int64_t right)> onFinish) override;
  std::unique_ptr<ChatConfig> GetChatConfigToShareInfo() override;

 private:
  std::shared_ptr<ScheduledTournamentBattle> Scheduled() const;  // may be null
  std::pair<std::string, std::string> Countries() const;         // the left and the right one; empty for guilds
  bool IsHost(const std::string& countryCode) const;
};

}  // namespace Zemlo
