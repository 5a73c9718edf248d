#pragma once

#include "framework/core/ICustomService.h"
#include "game/battle/logic/BattleLogicModule.h"
#include "game/seasons/tournaments/logic/BattleOvertimeTracker.h"
#include "game/seasons/tournaments/logic/TournamentsPanelType.h"
#include "game/seasons/tournaments/model/Tournaments.h"

namespace Zemlo {

// Where a tournament stands for the player.
enum class TournamentCompetitionState {
  None,
  Starts,
  Stage,  // the player takes part
  NotQualifiedForTournament,
  WaitingForGroupPhaseToFinish,  // the player's guild will be in the play-offs
  NotQualifiedForPlayoffs,
  Finished,
};

// The battles of tournaments, and the service that tells how a tournament is going. A tournament is named by its static
// id. All times are server times, and all states follow from them and the calendar.
class TournamentsBattleLogicModule : public BattleLogicModule, public ICustomService {
 public:
  using HeroTrophies = std::vector<std::shared_ptr<IHeroTrophy>>;

  // --- Battles

  BattleType Type() const override { return BattleType::Tournament; }
  GiftGroup RewardGiftType() const override { return GiftGroup::BattleTournament; }
  std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) const override;
  BattleList GetBattlesOrder(std::int64_t guildId, std::int64_t now, bool includeFinished) const override;
  bool IsScheduledForPlayer(std::int64_t battleId) const override;

  void OpenBattlePanel(const BattlePtr& battle, std::int32_t lineIndex) const override;
  Halvik::PanelType PreviewPanelType() const override;
  Component* GetHomeBattleSlot() const override { return _homeSlot.Get(); }
  Component* GetHomeBattleRewardSlot() const override { return _rewardSlot.Get(); }
  void SetupHomeBattle(const BattlePtr& battle, Component& slot) const override;
  std::vector<Halvik::PanelType> GetPanelsToPreload() const override;

  void ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) const override;

  std::vector<IBattleLogic::CompetitionPtr> GetCompetitions() const override;
  bool CanHandle(const ICompetition& competition) const override;
  Component* GetCompetitionSlot() const override { return _competitionSlot.Get(); }

  // --- Tournaments

  TournamentCompetitionState GetCompetitionState(std::int64_t tournamentId) const;
  TournamentCompetitionState GetCompetitionState(const Tournament* tournament) const;
  bool IsPlayerParticipate(std::int64_t tournamentId) const;
  bool IsPlayerParticipate(std::int64_t tournamentId, const ScheduledTournamentBattle* battle) const;

  bool HasGroupPhase(std::int64_t tournamentId) const;
  bool IsGroupPhaseFinished(std::int64_t tournamentId) const;
  bool IsTournamentFinished(std::int64_t tournamentId) const;
  std::int32_t GetCurrentStage(std::int64_t tournamentId) const;  // 0: the group phase
  std::int32_t GetCurrentStageRound(std::int64_t tournamentId, std::int32_t stage) const;
  bool IsStageActive(std::int64_t tournamentId, std::int32_t stage) const;  // it or an earlier one has been drawn
  std::string GetCurrentStageBannerName(std::int64_t tournamentId) const;   // a translation tag

  bool AreMetRequirementsForShowCalendarIcon(const Tournament* tournament) const;
  // A match of the player in the running continental tournament. Null if there is none.
  std::shared_ptr<ScheduledTournamentBattle> FindContinentalBattle(std::int64_t now) const;
  // The key of the player's national chat, if there is one.
  std::optional<std::int64_t> GetTournamentChatKeyForContinental(std::int64_t now) const;
  // Tournaments have no chat with the opponent's guild.
  std::optional<std::int64_t> GetTournamentGuildIdForChatTab(std::int64_t /*now*/) const { return {}; }

  std::int64_t GetBattle() const;  // the nearest tournament battle; 0 if there is none

  // --- Trophies of a player. What the player has not won is included as a missing trophy.

  HeroTrophies GetHeroTrophiesByType(std::int64_t heroId) const;  // the best one of each type
  HeroTrophies GetHeroTrophiesByType(std::int64_t heroId, const std::string& tournamentType) const;  // by season
  HeroTrophies GetHeroTrophiesBySeason(std::int64_t heroId, std::int32_t seasonNo) const;            // by type

 protected:
  RollSettings GetRollSettings(const BattlePtr& battle) const override;
  std::string RollMultiplierSaveKey(const BattlePtr& battle) const override;
  bool HasSkirmishEnergy() const override;

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct TournamentsBattleLogicModuleType;

  std::optional<TournamentCompetitionState> StateAfterGroupPhase(std::int64_t tournamentId) const;
  static void OvertimeStarted(std::int64_t battleId);

  // Templates of the lists that show these battles.
  Ref<Component> _homeSlot;
  Ref<Component> _rewardSlot;
  Ref<Component> _competitionSlot;

  std::unique_ptr<BattleOvertimeTracker> _tournamentBattleOvertimeTracker;  // created when first enabled
};

}  // namespace Zemlo
