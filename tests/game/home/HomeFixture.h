#pragma once

#include "game/flow/GameServices.h"
#include "game/home/main/MainPanel.h"
#include "tests/game/model/NeutralBattleLogic.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {

// Answers the home screen's questions with the battles that the test has chosen.
class HomeBattleLogic : public NeutralBattleLogic {
 public:
  bool TakesPart(std::int64_t battleId) override;
  std::optional<std::int32_t> GetLineToPlay(const BattlePtr&) override { return LineToPlay; }
  void GetHomeBattles(std::int64_t now, Battles& running, Battles& finished) override;
  Battles GetActiveSeasonBattles(std::int64_t now) override;
  std::int32_t GetBattleState(const BattlePtr& battle) override;
  Component* GetHomeBattleSlot(BattleType type) override;
  Component* GetHomeBattleRewardSlot(GiftGroup rewardType) override;
  std::uint32_t GetBattleLocationPreview(std::int64_t battleId) override;
  std::vector<std::int32_t> GetLinesOrder(std::int64_t battleId) override;
  void SetupHomeBattle(const BattlePtr& battle, Component& slot) override;

  std::vector<std::int64_t> BattleIds;
  std::optional<std::int32_t> LineToPlay;
};

// Replaces each "$" in turn: Filled(R"({"season":{"no":$}})", {3}).
std::string Filled(std::string_view json, std::initializer_list<std::int64_t> numbers);

// The real home screen, with a battle logic that needs no battle screens.
class HomeTest : public ShellTest {
 protected:
  HomeTest();
  void OnSceneCreated(SceneObject& canvas) override;

  // A battle of the player's guild that runs between two moments, in seconds from now.
  void PushBattle(std::int64_t id, std::int64_t start, std::int64_t end);
  // Creates a template of this folder beside the panels.
  static SceneObject& CreateView(std::string_view name);
  std::int64_t Now() const { return GameServices::GetCurrentTimestamp(); }

  std::shared_ptr<HomeBattleLogic> Logic;
};

}  // namespace Zemlo
