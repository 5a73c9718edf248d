#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "game/battle/panels/scores/StatsAnimator.h"
#include "game/battle/scene/labels/IDelayedScore.h"
#include "game/flow/battle/BattleData.h"
#include "game/home/battles/ScoringUsers.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/panels/GamePanel.h"
#include "parts/view/widgets/GameViews.h"

namespace Zemlo {

// The base of the screens that show a line of a battle. It holds the result of the player's own roll back until the
// dice have shown it, and raises the events that drive the scene. Child views read the properties.
class BattleBasePanel : public GamePanel, public IDelayedScore {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void RequestRefreshedData() override;

  std::int64_t BattleId() const { return _battleId->Value(); }
  std::int32_t LineIndex() const { return _lineIndex->Value().value_or(0); }
  // The player's points in the update that is held back.
  std::int64_t DelayedScore() const override;

 protected:
  using BattlePtr = std::shared_ptr<Zemlo::Battle>;
  using BattleDataPtr = std::shared_ptr<const BattleData>;
  using Fighters = BattleData::Fighters;

  const BattleDataPtr& DataUpdate() const { return _dataUpdate; }
  void SetDataUpdate(BattleDataPtr update);
  // An update that is already held back keeps its points.
  void HoldBack(BattleDataPtr update);

  // `instant` is for the views of the score.
  virtual void UpdateScore(std::int64_t team1, std::int64_t team2, const Fighters& team1Fighters,
                           const Fighters& team2Fighters, bool instant);
  // Shows the fighters of the live data. Those who scored in `playerBattleData` attack.
  void UpdateHeroes(const BattlePtr& battle, bool isItMyBattle, bool isLineFinished, bool initialSetup,
                    const BattleData* playerBattleData);
  void UpdateHeroes(bool isMyBattle, Fighters team1, Fighters team2, bool initialSetup, std::int32_t teamWon) const;
  static void ScheduleHeroAttack(std::int64_t attackerId, std::int64_t opponentId);

  std::int64_t TryGetLinePlayerScoreChange(std::int64_t id, const BattleData* playerBattleData) const;
  std::optional<std::int32_t> GetBattleState(bool isMyBattle) const;
  BattlePtr FindBattle() const;  // in the live data
  // 1 or 2. A line that is open or tied has no winner: 0.
  static std::int32_t WinnerOf(BattleActionsBase::Score score, bool isLineFinished);

  void OnDisable() override;

  const Ref<StatsAnimatorBase>& ScoreAnimator() const { return _scoreAnimator; }

  BattlePtr Battle;
  bool HasBattleData = false;  // both teams of the line have fighters

 private:
  friend struct BattleBasePanelType;

  Ref<BattleIdProperty> _battleId;
  Ref<BattleLineIndexProperty> _lineIndex;
  Ref<BattleLineDelayedScoreProperty> _delayedScore;
  Ref<ScoringUsers> _scoringUsers;
  Ref<StatsAnimatorBase> _scoreAnimator;
  std::vector<Ref<BattleLineSlotExtension>> _extensions;

  BattleDataPtr _dataUpdate;
};

}  // namespace Zemlo
