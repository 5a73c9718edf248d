#pragma once

#include "game/battle/logic/BattleLinesOrder.h"
#include "game/battle/logic/BattleLogicModule.h"

namespace Zemlo {

// The battle service. Each type of battle has a module that answers for its battles; the season module also answers for
// the types without one.
class BattleLogic : public Component, public IBattleLogic {
 public:
  bool TakesPart(std::int64_t battleId) override;
  std::optional<std::int32_t> GetLineToPlay(const BattlePtr& battle) override;

  std::optional<std::int64_t> GetBattleToUseAttackPoints() override;
  bool ShowAttackPoints(std::int64_t battleId, std::int32_t lineIndex) override;
  std::uint32_t GetBattleLocationPreview(std::int64_t battleId) override;
  std::int64_t GetTheNearestBattleByTs(const Battles& battles) override;
  std::int32_t GetTotalMatchesCount() override;

  void ShowBattlePreview(const BattlePtr& battle) override;
  void OpenBattlePanel(const BattlePtr& battle, std::int32_t lineIndex) override;

  std::int32_t GetBattleState(const BattlePtr& battle) override;
  std::optional<std::int32_t> GetBattleStateForBattlePanel(const BattlePtr& battle, std::int32_t lineIndex,
                                                           bool isItMyBattle) override;
  std::vector<std::int32_t> GetLinesOrder(std::int64_t battleId) override;

  std::optional<std::int64_t> CanSkirmishEnergyBeCollected() override;
  void ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) override;
  bool IsSkirmishActive(const BattlePtr& battle, std::int32_t lineIndex) override;
  bool IsSkirmishActive(std::int64_t now, BattlePtr& activeBattle) override;
  float CalculateSkirmishBonus(const BattlePtr& battle) override;
  bool IsSeasonBattleSkirmishActive(std::int64_t now, BattlePtr& activeBattle) override;

  Battles GetActiveSeasonBattles(std::int64_t now) override;
  Battles GetActiveBattles(std::int64_t now, BattleType type) override;
  void GetHomeBattles(std::int64_t now, Battles& running, Battles& finished) override;
  std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) override;
  Battles GetAllBattles(BattleType type) override;
  std::optional<std::int64_t> GetGuildIdForChatTab(std::int32_t tab, std::int64_t now) override;

  Component* GetHomeBattleSlot(BattleType type) override;
  Component* GetHomeBattleRewardSlot(GiftGroup rewardType) override;
  void SetupHomeBattle(const BattlePtr& battle, Component& slot) override;

  bool ShouldKeepScreen(const Halvik::PanelType& type) override;
  std::vector<Halvik::PanelType> GetPanelsToPreload() override;

  bool CanRoll(const BattlePtr& battle, std::int32_t lineIndex) override;
  std::int64_t GetLastRollTimestamp(const BattlePtr& battle, std::int32_t lineIndex) override;
  std::shared_ptr<CritBonusBarController> CreateBonusBarController(BonusBarView& view) override;

  std::vector<CompetitionPtr> GetCompetitions() override;
  Component* GetCompetitionSlot(const ICompetition& competition) override;

  std::int32_t GetMultiplierByIndex(const BattlePtr& battle, std::int32_t multiplierIndex) override;
  std::int32_t GetMaxMultiplierIndexByEnergy(const BattlePtr& battle, std::int64_t playerEnergy) override;
  std::int32_t GetNextMultiplierIndex(const BattlePtr& battle, std::int32_t currentIndex,
                                      std::int64_t playerEnergy) override;
  std::int32_t GetDefaultMultiplierIndex(const BattlePtr& battle) override;
  void SaveDefaultMultiplierIndex(const BattlePtr& battle, std::int32_t index) override;

 protected:
  void Awake() override;

 private:
  friend struct BattleLogicTable;

  std::vector<BattleLogicModule*> Modules() const;  // season, tournament, boss event; only those present
  BattleLogicModule* FindModule(BattleType type) const;
  BattleLogicModule* FindModule(const BattlePtr& battle) const;  // null for a null battle
  BattleLogicModule* FindModule(GiftGroup rewardType) const;
  BattleLogicModule* FindModule(const ICompetition& competition) const;  // without a fallback

  Ref<BattleLogicModule> _seasonModule;
  Ref<BattleLogicModule> _tournamentModule;
  Ref<BattleLogicModule> _bossEventModule;
  Ref<BattleLinesOrder> _linesOrder;
};

}  // namespace Zemlo
