#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/ICustomService.h"
#include "framework/net/ServerAnswer.h"
#include "framework/ui/panels/PanelType.h"
#include "game/model/battle/Battle.h"
#include "game/model/battle/BattleState.h"
#include "parts/core/gifts/GiftTypes.h"

namespace Engine {
class Component;
}

namespace Zemlo {

class BattleActionsBase;
class BonusBarView;
class CritBonusBarController;
class ICompetition;

// A slot of the home screen's battle list.
class IHomeBattleSlot {
 public:
  virtual void Setup(const std::shared_ptr<Battle>& battle) = 0;

 protected:
  ~IHomeBattleSlot() = default;
};

// Answers questions about battles of every type. A null battle gives a neutral answer. Times are Unix seconds.
class IBattleLogic : public ICustomService {
 public:
  using BattlePtr = std::shared_ptr<Battle>;
  using Battles = std::vector<BattlePtr>;
  using CompetitionPtr = std::shared_ptr<const ICompetition>;

  // Returns true if the player fights in the battle, and false if the player can only watch it. A battle that has not
  // been downloaded is looked up in the calendars.
  virtual bool TakesPart(std::int64_t battleId) = 0;
  // The line that the player should play now: the own one until it is over, then the running one while it takes rolls.
  virtual std::optional<std::int32_t> GetLineToPlay(const BattlePtr& battle) = 0;

  // The battle that receives attack points claimed outside a battle.
  virtual std::optional<std::int64_t> GetBattleToUseAttackPoints() = 0;
  virtual bool ShowAttackPoints(std::int64_t battleId, std::int32_t lineIndex) = 0;
  virtual std::uint32_t GetBattleLocationPreview(std::int64_t battleId) = 0;  // a file id, 0 for none
  virtual std::int64_t GetTheNearestBattleByTs(const Battles& battles) = 0;   // a battle id, 0 for none
  virtual std::int32_t GetTotalMatchesCount() = 0;                            // in a season

  virtual void ShowBattlePreview(const BattlePtr& battle) = 0;
  virtual void OpenBattlePanel(const BattlePtr& battle, std::int32_t lineIndex) = 0;

  // The state for a switch: a BattleState, or a value of the battle type's own enumeration.
  virtual std::int32_t GetBattleState(const BattlePtr& battle) = 0;
  // A BattleStateForBattlePanel or a value that continues it; nullopt without a battle.
  virtual std::optional<std::int32_t> GetBattleStateForBattlePanel(const BattlePtr& battle, std::int32_t lineIndex,
                                                                   bool isItMyBattle) = 0;
  virtual std::vector<std::int32_t> GetLinesOrder(std::int64_t battleId) = 0;  // as listed on screen

  // Returns the battle whose skirmish energy the player can claim.
  virtual std::optional<std::int64_t> CanSkirmishEnergyBeCollected() = 0;
  virtual void ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) = 0;
  virtual bool IsSkirmishActive(const BattlePtr& battle, std::int32_t lineIndex) = 0;
  // `activeBattle` may also receive a battle whose skirmish has not begun; the result is then false.
  virtual bool IsSkirmishActive(std::int64_t now, BattlePtr& activeBattle) = 0;
  virtual float CalculateSkirmishBonus(const BattlePtr& battle) = 0;  // per cent
  virtual bool IsSeasonBattleSkirmishActive(std::int64_t now, BattlePtr& activeBattle) = 0;

  virtual Battles GetActiveSeasonBattles(std::int64_t now) = 0;
  virtual Battles GetActiveBattles(std::int64_t now, BattleType type) = 0;
  // The battles on the home screen, earliest end first.
  virtual void GetHomeBattles(std::int64_t now, Battles& running, Battles& finished) = 0;
  virtual std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) = 0;
  virtual Battles GetAllBattles(BattleType type) = 0;
  // The guild whose chat a tab shows: 0 for the player's own, nullopt if the tab has none.
  virtual std::optional<std::int64_t> GetGuildIdForChatTab(std::int32_t tab, std::int64_t now) = 0;

  // Slot templates of the home screen, owned by the battle's module. They may be null. SetupHomeBattle fills a copy.
  virtual Component* GetHomeBattleSlot(BattleType type) = 0;
  virtual Component* GetHomeBattleRewardSlot(GiftGroup rewardType) = 0;
  virtual void SetupHomeBattle(const BattlePtr& battle, Component& slot) = 0;

  // The screens that the battle modules want in memory, such as the battle screen of a running event.
  virtual bool ShouldKeepScreen(const Halvik::PanelType& type) = 0;
  virtual std::vector<Halvik::PanelType> GetPanelsToPreload() = 0;

  virtual bool CanRoll(const BattlePtr& battle, std::int32_t lineIndex) = 0;
  // The moment from which nobody can roll on the line any more. It may come before the line's end.
  virtual std::int64_t GetLastRollTimestamp(const BattlePtr& battle, std::int32_t lineIndex) = 0;
  // Returns null if the last roll has no bar to play.
  virtual std::shared_ptr<CritBonusBarController> CreateBonusBarController(BonusBarView& view) = 0;

  virtual std::vector<CompetitionPtr> GetCompetitions() = 0;
  virtual Component* GetCompetitionSlot(const ICompetition& competition) = 0;

  // A roll multiplier is chosen by its position in the table of the battle's type.
  virtual std::int32_t GetMultiplierByIndex(const BattlePtr& battle, std::int32_t multiplierIndex) = 0;
  virtual std::int32_t GetMaxMultiplierIndexByEnergy(const BattlePtr& battle, std::int64_t playerEnergy) = 0;
  virtual std::int32_t GetNextMultiplierIndex(const BattlePtr& battle, std::int32_t currentIndex,
                                              std::int64_t playerEnergy) = 0;
  virtual std::int32_t GetDefaultMultiplierIndex(const BattlePtr& battle) = 0;
  virtual void SaveDefaultMultiplierIndex(const BattlePtr& battle, std::int32_t index) = 0;
};

}  // namespace Zemlo
