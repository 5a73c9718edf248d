/*
 * Supplies the battle logic service with fixed replies, so the model can be tested without real
 * battle rules. Queries return the empty value of their type, and commands do nothing.
 * GetBattleAction is the exception: it builds a real BattleActions, which tests need in order to
 * read a battle's teams.
 */
#pragma once

#include "game/model/battle/BattleActions.h"
#include "game/model/battle/IBattleLogic.h"

namespace Zemlo {

// Treats every battle as a season battle and answers every other question neutrally.
class NeutralBattleLogic : public IBattleLogic {
 public:
  // Here and below, {} gives the declared return type's empty value: false, zero, an empty list,
  // an empty optional or a null pointer.
  bool TakesPart(std::int64_t) override { return {}; }
  std::optional<std::int32_t> GetLineToPlay(const BattlePtr&) override { return {}; }
  std::optional<std::int64_t> GetBattleToUseAttackPoints() override { return {}; }
  bool ShowAttackPoints(std::int64_t, std::int32_t) override { return {}; }
  std::uint32_t GetBattleLocationPreview(std::int64_t) override { return {}; }
  std::int64_t GetTheNearestBattleByTs(const Battles&) override { return {}; }
  std::int32_t GetTotalMatchesCount() override { return {}; }
  void ShowBattlePreview(const BattlePtr&) override {}
  void OpenBattlePanel(const BattlePtr&, std::int32_t) override {}
  std::int32_t GetBattleState(const BattlePtr&) override { return {}; }
  std::optional<std::int32_t> GetBattleStateForBattlePanel(const BattlePtr&, std::int32_t, bool) override { return {}; }
  std::vector<std::int32_t> GetLinesOrder(std::int64_t) override { return {}; }
  std::optional<std::int64_t> CanSkirmishEnergyBeCollected() override { return {}; }
  // The callback is dropped without being called, so a test that waits for a ServerAnswer from
  // here would get none.
  void ClaimSkirmishEnergy(std::function<void(ServerAnswer)>) override {}
  bool IsSkirmishActive(const BattlePtr&, std::int32_t) override { return {}; }
  // The battle passed by reference is left as the caller set it, so it must not be read as a
  // result when this returns false.
  bool IsSkirmishActive(std::int64_t, BattlePtr&) override { return {}; }
  float CalculateSkirmishBonus(const BattlePtr&) override { return {}; }
  bool IsSeasonBattleSkirmishActive(std::int64_t, BattlePtr&) override { return {}; }
  Battles GetActiveSeasonBattles(std::int64_t) override { return {}; }
  Battles GetActiveBattles(std::int64_t, BattleType) override { return {}; }
  // Neither list is cleared or filled; entries the caller already put there remain.
  void GetHomeBattles(std::int64_t, Battles&, Battles&) override {}
  // Every battle gets the same kind of actions whatever its type, so GetActions<BattleActions>()
  // finds the type it asks for. The caller owns the new object.
  std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) override {
    return std::make_unique<BattleActions>(battle);
  }
  Battles GetAllBattles(BattleType) override { return {}; }
  std::optional<std::int64_t> GetGuildIdForChatTab(std::int32_t, std::int64_t) override { return {}; }
  // Slots are null here, so code under test must cope with having no component to place things in.
  Component* GetHomeBattleSlot(BattleType) override { return {}; }
  Component* GetHomeBattleRewardSlot(GiftGroup) override { return {}; }
  void SetupHomeBattle(const BattlePtr&, Component&) override {}
  bool ShouldKeepScreen(const Halvik::PanelType&) override { return {}; }
  std::vector<Halvik::PanelType> GetPanelsToPreload() override { return {}; }
  bool CanRoll(const BattlePtr&, std::int32_t) override { return {}; }
  std::int64_t GetLastRollTimestamp(const BattlePtr&, std::int32_t) override { return {}; }
  std::shared_ptr<CritBonusBarController> CreateBonusBarController(BonusBarView&) override { return {}; }
  std::vector<CompetitionPtr> GetCompetitions() override { return {}; }
  Component* GetCompetitionSlot(const ICompetition&) override { return {}; }
  std::int32_t GetMultiplierByIndex(const BattlePtr&, std::int32_t) override { return {}; }
  std::int32_t GetMaxMultiplierIndexByEnergy(const BattlePtr&, std::int64_t) override { return {}; }
  std::int32_t GetNextMultiplierIndex(const BattlePtr&, std::int32_t, std::int64_t) override { return {}; }
  std::int32_t GetDefaultMultiplierIndex(const BattlePtr&) override { return {}; }
  void SaveDefaultMultiplierIndex(const BattlePtr&, std::int32_t) override {}
};

}  // namespace Zemlo
