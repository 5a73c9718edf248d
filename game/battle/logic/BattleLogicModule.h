#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "game/config/settings/RollMultiplierSettings.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"

namespace Zemlo {

struct BattlePanelConfig;

// Answers the battle service's questions about one type of battle. A subclass adds the type's rules.
class BattleLogicModule : public Component {
 public:
  using BattlePtr = IBattleLogic::BattlePtr;
  using BattleList = IBattleLogic::Battles;

  virtual BattleType Type() const = 0;
  virtual GiftGroup RewardGiftType() const = 0;  // of the gifts that reward these battles
  virtual std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) const = 0;

  // --- Lists

  BattleList GetAllBattles() const;
  // The player's own battles.
  BattleList GetActive(std::int64_t now) const;    // not ended, earliest skirmish first
  BattleList GetFinished(std::int64_t now) const;  // latest end first

  // In display order. `includeFinished` adds the battle that ended last.
  virtual BattleList GetBattlesOrder(std::int64_t guildId, std::int64_t now, bool includeFinished) const = 0;
  BattlePtr GetCurrentBattle(std::int64_t guildId, std::int64_t now) const;  // may be null

  struct HomeBattles {
    BattleList Running;
    BattleList Finished;  // without those whose reward waits to be collected
  };
  HomeBattles GetBattles(std::int64_t guildId, std::int64_t now) const;
  static bool IsBattleToClaim(Battle& battle, GiftGroup group);

  // --- Where to play

  // For a battle that is only known from a calendar.
  virtual bool IsScheduledForPlayer(std::int64_t /*battleId*/) const { return false; }
  std::optional<std::int32_t> GetLineToPlay(const BattlePtr& battle) const;

  // --- Views

  virtual void OpenBattlePanel(const BattlePtr& battle, std::int32_t lineIndex) const;
  virtual Halvik::PanelType PreviewPanelType() const;
  virtual Component* GetHomeBattleSlot() const { return nullptr; }
  virtual Component* GetHomeBattleRewardSlot() const { return nullptr; }
  virtual void SetupHomeBattle(const BattlePtr& /*battle*/, Component& /*slot*/) const {}
  virtual bool ShouldKeepScreen(const Halvik::PanelType& /*type*/) const { return false; }
  virtual std::vector<Halvik::PanelType> GetPanelsToPreload() const { return {}; }

  // --- States

  virtual std::int32_t GetBattleState(const BattlePtr& battle) const;
  virtual std::int32_t GetBattleStateForBattlePanel(const BattlePtr& battle, std::int32_t lineIndex,
                                                    bool isItMyBattle) const;
  virtual bool CanRoll(const BattlePtr& battle, std::int32_t /*lineIndex*/) const { return battle != nullptr; }
  virtual std::int64_t GetLastRollTimestamp(const BattlePtr& battle, std::int32_t lineIndex) const;

  // --- Skirmish

  virtual bool IsSkirmishActive(const BattlePtr& battle, std::int32_t lineIndex) const;
  // See IBattleLogic::IsSkirmishActive.
  bool IsSkirmishActive(std::int64_t guildId, std::int64_t now, BattlePtr& activeBattle) const;
  // Returns the battle whose skirmish energy the player can claim.
  std::optional<std::int64_t> CanSkirmishEnergyBeCollected() const;
  virtual void ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) const = 0;

  // --- Competitions

  virtual std::vector<IBattleLogic::CompetitionPtr> GetCompetitions() const { return {}; }
  virtual bool CanHandle(const ICompetition& /*competition*/) const { return false; }
  virtual Component* GetCompetitionSlot() const { return nullptr; }

  // --- Roll multipliers, chosen by their position in the table. A position outside the table counts as the first.

  std::int32_t GetMultiplierByIndex(const BattlePtr& battle, std::int32_t multiplierIndex) const;  // at least 1
  std::int32_t GetRequiredEnergyForMultiplier(const BattlePtr& battle, std::int32_t multiplierIndex) const;
  std::int32_t GetMaxMultiplierIndexByEnergy(const BattlePtr& battle, std::int64_t energy) const;
  // Returns the first position if the player cannot afford the next one or has passed the last.
  std::int32_t GetNextMultiplierIndex(const BattlePtr& battle, std::int32_t currentIndex, std::int64_t energy) const;
  std::int32_t GetDefaultMultiplierIndex(const BattlePtr& battle) const;
  void SaveDefaultMultiplierIndex(const BattlePtr& battle, std::int32_t index) const;

 protected:
  using RollSettings = std::shared_ptr<Array<RollMultiplierRequiredEnergySetting>>;
  virtual RollSettings GetRollSettings(const BattlePtr& battle) const = 0;  // may be null
  // The key under which the device remembers the chosen position. Nothing is saved under an empty key.
  virtual std::string RollMultiplierSaveKey(const BattlePtr& battle) const = 0;

  virtual bool HasSkirmishEnergy() const = 0;

  // Shows the screen, or switches the shown one to another battle or line and closes the chat above it.
  static void OpenBattlePanel(const Halvik::PanelType& type, std::shared_ptr<const BattlePanelConfig> config);

 private:
  std::vector<std::shared_ptr<RollMultiplierRequiredEnergySetting>> RollRows(const BattlePtr& battle) const;
};

}  // namespace Zemlo
