/*
 * Describes the league's battles to the battle service and presents the season as a competition.
 * The module fills in what its base class leaves open, and its slots are members set through the
 * type registration. The season object holds no data of its own and reads the live season when
 * asked.
 */
#pragma once

#include "game/battle/logic/BattleLogicModule.h"
#include "game/model/battle/ICompetition.h"

namespace Zemlo {

// The running season of the league.
class SeasonCompetition : public ICompetition {
 public:
  // The id stays 0 from season to season, so it cannot be used to tell two seasons apart.
  std::int64_t Id() const override { return 0; }
  std::int64_t StartTs() const override;
  std::int64_t EndTs() const override;
  bool Qualified() const override { return true; }
};

// The battles of the league.
class SeasonBattleLogicModule : public BattleLogicModule {
 public:
  BattleType Type() const override { return BattleType::Battle; }
  GiftGroup RewardGiftType() const override { return GiftGroup::Battle; }
  std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) const override;

  BattleList GetBattlesOrder(std::int64_t guildId, std::int64_t now, bool includeFinished) const override;
  bool IsScheduledForPlayer(std::int64_t battleId) const override;

  Component* GetHomeBattleSlot() const override { return _homeSlot.Get(); }
  Component* GetHomeBattleRewardSlot() const override { return _rewardSlot.Get(); }
  void SetupHomeBattle(const BattlePtr& battle, Component& slot) const override;

  void ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) const override;

  // Each call returns a new list with the same shared object, which therefore outlives the module
  // for as long as a caller keeps it.
  std::vector<IBattleLogic::CompetitionPtr> GetCompetitions() const override { return {_season}; }
  bool CanHandle(const ICompetition& competition) const override;
  Component* GetCompetitionSlot() const override { return _competitionSlot.Get(); }

 protected:
  RollSettings GetRollSettings(const BattlePtr& battle) const override;
  // The key does not depend on the battle, so a multiplier position chosen in one battle is also
  // the default in the next.
  std::string RollMultiplierSaveKey(const BattlePtr&) const override { return "season"; }
  bool HasSkirmishEnergy() const override;

 private:
  friend struct SeasonBattleLogicModuleType;

  // Templates of the lists that show these battles.
  Ref<Component> _homeSlot;
  Ref<Component> _rewardSlot;
  Ref<Component> _competitionSlot;

  const std::shared_ptr<const SeasonCompetition> _season = std::make_shared<SeasonCompetition>();
};

}  // namespace Zemlo
