#pragma once

#include "framework/core/ICustomService.h"
#include "game/battle/logic/BattleLogicModule.h"

namespace Zemlo {

class BossEventActions;
class BossEventSlot;

enum class BossBattleState { Upcoming = 0, Ongoing = 1, Skirmish = 2, Finished = 3 };

// The battles against bosses. Also registered as a service of its own.
class BossEventBattleLogicModule : public BattleLogicModule, public ICustomService {
 public:
  BattleType Type() const override { return BattleType::BossEvent; }
  GiftGroup RewardGiftType() const override { return GiftGroup::EBattle; }
  std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) const override;

  // Bosses do not belong to a guild.
  BattleList GetBattlesOrder(std::int64_t guildId, std::int64_t now, bool includeFinished) const override;
  BattleList GetBossEventsOrder(std::int64_t now) const { return GetBattlesOrder(0, now, true); }
  BattleList GetFinishedBossEvents(std::int64_t now) const { return GetFinished(now); }
  // The boss battle whose players share a chat, until an hour after its end. Nullopt if there is none.
  std::optional<std::int64_t> GetBossEventIdForChatTab(std::int64_t now) const;

  void OpenBattlePanel(const BattlePtr& battle, std::int32_t lineIndex) const override;
  Component* GetHomeBattleSlot() const override;
  void SetupHomeBattle(const BattlePtr& battle, Component& slot) const override;
  std::vector<Halvik::PanelType> GetPanelsToPreload() const override;

  std::int32_t GetBattleState(const BattlePtr& battle) const override;  // a BossBattleState

  void ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) const override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

  RollSettings GetRollSettings(const BattlePtr& battle) const override;
  std::string RollMultiplierSaveKey(const BattlePtr&) const override { return "rush"; }
  bool HasSkirmishEnergy() const override { return false; }  // it is not offered on the home screen

 private:
  friend struct BossEventBattleLogicModuleType;

  Ref<BossEventSlot> _homeSlot;
};

// Returns the queries of a boss battle, or null for null and for other battles.
BossEventActions* BossActionsOf(const std::shared_ptr<Battle>& battle);

}  // namespace Zemlo
