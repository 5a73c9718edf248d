/*
 * Declares the one object that callers ask about battles, whatever their type. Many calls concern
 * a single battle, type or reward type and are handed on inline to the module that ModuleOf picks.
 * ModuleOf returns a reference in every case, so these calls need no check for a missing module.
 * Calls that join several modules or add steps of their own are implemented in the source file.
 */
#pragma once

#include "game/battle/logic/BattleLinesOrder.h"
#include "game/battle/logic/BattleLogicModule.h"
#include "game/model/Live.h"

namespace Zemlo {

// The battle service. Each type of battle has a module that answers for its battles.
class BattleLogic : public Component, public IBattleLogic {
 public:
  bool TakesPart(std::int64_t battleId) override;
  std::optional<std::int32_t> GetLineToPlay(const BattlePtr& battle) override {
    return ModuleOf(battle).GetLineToPlay(battle);
  }

  std::optional<std::int64_t> GetBattleToUseAttackPoints() override;
  // True for every negative battle id, whatever the line.
  bool ShowAttackPoints(std::int64_t battleId, std::int32_t lineIndex) override;
  std::uint32_t GetBattleLocationPreview(std::int64_t battleId) override;
  // 0 if none of the battles qualifies.
  std::int64_t GetTheNearestBattleByTs(const Battles& battles) override;
  std::int32_t GetTotalMatchesCount() override;

  void ShowBattlePreview(const BattlePtr& battle) override;
  // A null battle opens nothing, since the neutral module overrides this with an empty body.
  void OpenBattlePanel(const BattlePtr& battle, std::int32_t lineIndex) override {
    ModuleOf(battle).OpenBattlePanel(battle, lineIndex);
  }

  std::int32_t GetBattleState(const BattlePtr& battle) override { return ModuleOf(battle).GetBattleState(battle); }
  std::optional<std::int32_t> GetBattleStateForBattlePanel(const BattlePtr& battle, std::int32_t lineIndex,
                                                           bool isItMyBattle) override;
  std::vector<std::int32_t> GetLinesOrder(std::int64_t battleId) override;

  // Returns the id of the battle whose energy is ready, or nothing if there is none.
  std::optional<std::int64_t> CanSkirmishEnergyBeCollected() override;
  // onFinish is not called if there is nothing to collect, so callers must not wait for it.
  void ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) override;
  // Asks about one line of a given battle, while the overload below searches for a battle of the
  // player's guild and hands it back.
  bool IsSkirmishActive(const BattlePtr& battle, std::int32_t lineIndex) override {
    return ModuleOf(battle).IsSkirmishActive(battle, lineIndex);
  }
  bool IsSkirmishActive(std::int64_t now, BattlePtr& activeBattle) override;
  float CalculateSkirmishBonus(const BattlePtr& battle) override;
  // Unlike the search above, this can answer false and still set activeBattle, to a season battle
  // whose skirmish has yet to begin.
  bool IsSeasonBattleSkirmishActive(std::int64_t now, BattlePtr& activeBattle) override;

  Battles GetActiveSeasonBattles(std::int64_t now) override { return GetActiveBattles(now, BattleType::Battle); }
  // A type without a module gets the running season battles, through the fallback in ModuleOf.
  Battles GetActiveBattles(std::int64_t now, BattleType type) override {
    return ModuleOf(type).GetBattles(MyGuildId(), now).Running;
  }
  // Replaces the contents of both lists.
  void GetHomeBattles(std::int64_t now, Battles& running, Battles& finished) override;
  // The caller owns the result. It is null if the neutral module has to answer.
  std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) override {
    return ModuleOf(battle.Type()).GetBattleAction(battle);
  }
  Battles GetAllBattles(BattleType type) override { return ModuleOf(type).GetAllBattles(); }
  // Tab 0 has the guild id 0, which differs from an empty result: that means the tab has no chat.
  std::optional<std::int64_t> GetGuildIdForChatTab(std::int32_t tab, std::int64_t now) override;

  Component* GetHomeBattleSlot(BattleType type) override { return ModuleOf(type).GetHomeBattleSlot(); }
  Component* GetHomeBattleRewardSlot(GiftGroup rewardType) override {
    return ModuleOf(rewardType).GetHomeBattleRewardSlot();
  }
  // Picks the module by the battle's type, so a slot that was asked for with that same type comes
  // from the same module.
  void SetupHomeBattle(const BattlePtr& battle, Component& slot) override {
    ModuleOf(battle).SetupHomeBattle(battle, slot);
  }

  bool ShouldKeepScreen(const Halvik::PanelType& type) override;
  std::vector<Halvik::PanelType> GetPanelsToPreload() override;

  bool CanRoll(const BattlePtr& battle, std::int32_t lineIndex) override {
    return ModuleOf(battle).CanRoll(battle, lineIndex);
  }
  std::int64_t GetLastRollTimestamp(const BattlePtr& battle, std::int32_t lineIndex) override {
    return ModuleOf(battle).GetLastRollTimestamp(battle, lineIndex);
  }
  std::shared_ptr<CritBonusBarController> CreateBonusBarController(BonusBarView& view) override;

  std::vector<CompetitionPtr> GetCompetitions() override;
  Component* GetCompetitionSlot(const ICompetition& competition) override;

  std::int32_t GetMultiplierByIndex(const BattlePtr& battle, std::int32_t multiplierIndex) override {
    // 0 is kept for a null battle; the shared module code never goes below 1.
    return battle ? ModuleOf(battle).GetMultiplierByIndex(battle, multiplierIndex) : 0;
  }
  // Returns an index into the multiplier table, to be turned into the multiplier itself by
  // GetMultiplierByIndex.
  std::int32_t GetMaxMultiplierIndexByEnergy(const BattlePtr& battle, std::int64_t playerEnergy) override {
    return ModuleOf(battle).GetMaxMultiplierIndexByEnergy(battle, playerEnergy);
  }
  std::int32_t GetNextMultiplierIndex(const BattlePtr& battle, std::int32_t currentIndex,
                                      std::int64_t playerEnergy) override {
    return ModuleOf(battle).GetNextMultiplierIndex(battle, currentIndex, playerEnergy);
  }
  std::int32_t GetDefaultMultiplierIndex(const BattlePtr& battle) override {
    return ModuleOf(battle).GetDefaultMultiplierIndex(battle);
  }
  void SaveDefaultMultiplierIndex(const BattlePtr& battle, std::int32_t index) override {
    ModuleOf(battle).SaveDefaultMultiplierIndex(battle, index);
  }

 protected:
  void Awake() override;

 private:
  friend struct BattleLogicTable;

  // The pointers belong to the references below, so use them at once and don't store them.
  std::vector<BattleLogicModule*> Modules() const;  // season, tournament, boss event; only those present
  // The season module answers for the types without one.
  const BattleLogicModule& ModuleOf(BattleType type) const;
  const BattleLogicModule& ModuleOf(GiftGroup rewardType) const;
  const BattleLogicModule& ModuleOf(const BattlePtr& battle) const;  // a neutral one for a null battle

  // Checked before use as well: without it ModuleOf ends at the neutral module, and
  // GetGuildIdForChatTab knows only tab 0.
  Ref<BattleLogicModule> _seasonModule;
  Ref<BattleLogicModule> _tournamentModule;
  Ref<BattleLogicModule> _bossEventModule;
  Ref<BattleLinesOrder> _linesOrder;
};

}  // namespace Zemlo
