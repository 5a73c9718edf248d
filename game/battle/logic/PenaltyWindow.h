#pragma once

#include "game/battle/logic/BattleLogicModule.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActions.h"

namespace Zemlo {

// Continues BattleStateForBattlePanel.
enum class VuderiBattleStateForBattlePanel : std::int32_t {
  OtherGuildBattle = 0,
  MyGuildBattle = 1,
  Finished = 2,
  PlayerStillInTutorial = 3,
  PenaltyShot = 4,
};

// A line ends with a penalty window, in which its leading team shoots and nobody can roll.
struct SeasonBattleActionsExtensions {
  static bool IsPenaltyScoring(BattleActions& actions, std::int32_t lineIndex);
  // The moment at which the window opens.
  static std::int64_t GetLineTimestampForPenalty(BattleActions& actions, std::int32_t lineIndex);
  // The first line owner of the leading team, or null. In a tie the team on the right shoots.
  static BattleActions::Fighter GetGoalScorer(BattleActions& actions, std::int32_t lineIndex);
  static BattleActions::Fighter GetGoalScorerOpponent(BattleActions& actions, std::int32_t lineIndex);
};

// Returns true if the moment was less than ten seconds ago. Older results are shown without a sound.
inline bool HasJustHappened(std::int64_t timestamp) {
  constexpr std::int64_t SecondsOfNews = 10;
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  return now >= timestamp && now - timestamp < SecondsOfNews;
}

// Adds the penalty window to the battles of a module.
template <class TModule>
class WithPenaltyWindow : public TModule {
 public:
  using BattlePtr = IBattleLogic::BattlePtr;

  std::int32_t GetBattleStateForBattlePanel(const BattlePtr& battle, std::int32_t lineIndex,
                                            bool isItMyBattle) const override {
    using enum VuderiBattleStateForBattlePanel;
    const std::int32_t state = TModule::GetBattleStateForBattlePanel(battle, lineIndex, isItMyBattle);
    auto* actions = QueriesOf<BattleActions>(battle);
    const bool isPenalty = actions && SeasonBattleActionsExtensions::IsPenaltyScoring(*actions, lineIndex);
    const bool isInTutorial = state == static_cast<std::int32_t>(PlayerStillInTutorial);
    return isPenalty && !isInTutorial ? static_cast<std::int32_t>(PenaltyShot) : state;
  }

  // The skirmish of a line ends when its window opens.
  using TModule::IsSkirmishActive;
  bool IsSkirmishActive(const BattlePtr& battle, std::int32_t lineIndex) const override {
    auto* actions = QueriesOf<BattleActions>(battle);
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    return TModule::IsSkirmishActive(battle, lineIndex) &&
           (!actions || now < SeasonBattleActionsExtensions::GetLineTimestampForPenalty(*actions, lineIndex));
  }

  std::int64_t GetLastRollTimestamp(const BattlePtr& battle, std::int32_t lineIndex) const override {
    auto* actions = QueriesOf<BattleActions>(battle);
    return actions ? SeasonBattleActionsExtensions::GetLineTimestampForPenalty(*actions, lineIndex)
                   : TModule::GetLastRollTimestamp(battle, lineIndex);
  }

  bool CanRoll(const BattlePtr& battle, std::int32_t lineIndex) const override {
    using enum VuderiBattleStateForBattlePanel;
    BattleActionsBase* actions = QueriesOf(battle);
    const bool isMine = actions && actions->IsMyBattle();
    const std::int32_t state = GetBattleStateForBattlePanel(battle, lineIndex, isMine);
    return TModule::CanRoll(battle, lineIndex) && state != static_cast<std::int32_t>(Finished) &&
           state != static_cast<std::int32_t>(PenaltyShot);
  }
};

}  // namespace Zemlo
