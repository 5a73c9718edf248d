#pragma once

#include "game/home/battles/BattleCollectable.h"

namespace Zemlo {

// A view of one line of a battle. It also reads a BattleLineIndexProperty and a BattleLineDelayedScoreProperty, and is
// set up again when the line ends.
class BattleLineCollectable : public BattleCollectable {
 protected:
  virtual void SetupLine(const BattlePtr& battle, std::int32_t lineIndex, bool init) = 0;
  virtual void OnDelayedScoreChanged() {}

  const std::optional<std::int32_t>& LineIndex() const { return _lineIndex; }
  // The part of the player's own score that the battle screen has not shown yet.
  std::int64_t DelayedScore() const { return _delayedScore; }
  BattleActionsBase::Span LineTimestamps();  // zeros if the line is unknown

  void Setup(const BattlePtr& battle, bool init) override;
  void OnPropertyChanged(Ref<PropertyBase> property) override;
  void OnDisable() override;
  void ScheduleMoments() override;

 private:
  void SetupCurrentLine(bool init) { SetupLine(CurrentBattle(), _lineIndex.value_or(0), init); }

  std::optional<std::int32_t> _lineIndex;
  std::int64_t _delayedScore = 0;
  Moment _lineEnd;
};

}  // namespace Zemlo
