/*
 * Defines the view of a battle line and of the heroes within it. The battle id and line index live
 * in bound properties, which BattleId() and LineIndex() read back, so Setup has to run before they
 * mean anything. The line's time span is copied into plain fields, and UpdateTimer derives the
 * countdown from them whenever it runs.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/net/model/Root.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/TimedCall.h"
#include "game/home/battles/ScoringUsers.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/widgets/TimerWithThresholdsBehaviour.h"
#include "parts/view/widgets/GameViews.h"

namespace Zemlo {

// One of the best fighters of a line.
class BattleLineHeroSlot : public Collectable {
 public:
  using Fighter = BattleActionsBase::Fighter;

  void Setup(const Fighter& fighter);

 private:
  friend struct BattleLineHeroSlotType;

  Ref<FighterProperty> _fighter;
  Ref<UserAvatar> _userAvatar;
  Ref<MultiSwitch> _isMyUser;
};

// One line of a battle: its number and points, the score, the best fighters of both teams and the time left.
class BattleLineSlot : public ListeningTo<Component, Connection::Model::ServerTimestamp> {
 public:
  struct Config {
    std::int64_t BattleId = 0;
    std::int32_t LineIndex = 0;  // from 0
  };
  using Updates = std::vector<std::shared_ptr<const BattleData>>;

  // The updates feed only the scorers; the rest comes from the battle found by the config's id.
  virtual void Setup(const std::optional<Config>& config, const Updates& dataUpdates);

  std::int64_t BattleId() const { return _battleId->Value(); }
  // Falls back to the first line while no index is set.
  std::int32_t LineIndex() const { return _lineIndex->Value().value_or(0); }

  // The countdown is decided again with each server timestamp, as the line may have started or
  // ended by then.
  void OnEvent(Connection::Model::ServerTimestamp&) override { UpdateTimer(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct BattleLineSlotType;

  // The views of one team.
  struct Team {
    // The members are mostly references, so a Team must not outlive the ShowTeam call it is built
    // for.
    const BattleActionsBase::FighterList& Owners;
    std::int32_t Additional;  // fighters who are not owners
    const Ref<Label>& NameLabel;
    const Ref<Label>& AdditionalLabel;
    const Ref<BattleLineHeroSlot>& First;
    const Ref<BattleLineHeroSlot>& Second;
  };

  void UpdateTimer();
  void ShowTeams(BattleActionsBase* queries);
  static void ShowTeam(const Team& team);
  void ShowScorers(const Updates& dataUpdates) const;

  Ref<ProgressBarBase> _scoreProgressBar;
  Ref<MultiSwitch> _isMyLineSwitch;
  Ref<TimerWithThresholdsBehaviour> _timer;
  Ref<MultiSwitch> _timerNearEndSwitch;
  Ref<Label> _team1Label, _team2Label;
  Ref<Label> _addTeam1Label, _addTeam2Label;
  Ref<BattleLineHeroSlot> _hero1Team1, _hero2Team1;
  Ref<BattleLineHeroSlot> _hero1Team2, _hero2Team2;
  std::vector<Ref<TextSetter>> _linePointsReward;
  Ref<Label> _lineNumber;
  Ref<ScoringUsers> _scoringUsers;
  std::vector<Ref<BattleLineSlotExtension>> _extensions;
  Ref<BattleIdProperty> _battleId;
  Ref<BattleLineIndexProperty> _lineIndex;

  // The start belongs to the running span, the end does not. Both are 0 until Setup, which keeps
  // the timer hidden.
  std::int64_t _startTimestamp = 0;
  std::int64_t _endTimestamp = 0;
  // Pending only for a line that has yet to start; it runs UpdateTimer at the start.
  TimedCall _start;
};

}  // namespace Zemlo
