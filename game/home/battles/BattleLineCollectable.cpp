/*
 * Narrows a battle view to one line. The line index and the delayed score arrive through
 * OnPropertyChanged, as does the battle id, which the base class handles. An index change is set
 * up once per frame, while a delayed score reaches OnDelayedScoreChanged at once.
 */
#include "game/home/battles/BattleLineCollectable.h"

#include "game/flow/utils/EventThrottler.h"

namespace Zemlo {

TYPE(BattleLineCollectable, BattleCollectable) {}

BattleActionsBase::Span BattleLineCollectable::LineTimestamps() {
  BattleActionsBase* queries = QueriesOf(CurrentBattle());
  return _lineIndex && queries != nullptr ? queries->GetLineTimestamps(*_lineIndex) : BattleActionsBase::Span();
}

void BattleLineCollectable::Setup(const BattlePtr&, bool init) {
  SetupCurrentLine(init);
  OnDelayedScoreChanged();
}

void BattleLineCollectable::OnDisable() {
  Schedule(_lineEnd, 0);
  BattleCollectable::OnDisable();
}

void BattleLineCollectable::ScheduleMoments() {
  BattleCollectable::ScheduleMoments();
  // An unknown line has an End of 0, which cancels the waiting call.
  Schedule(_lineEnd, LineTimestamps().End);
}

void BattleLineCollectable::OnPropertyChanged(Ref<PropertyBase> property) {
  BattleCollectable::OnPropertyChanged(property);
  if (const auto* line = dynamic_cast<BattleLineIndexProperty*>(property.Get())) {
    _lineIndex = line->Value();
    const auto refresh = [this] {
      SetupCurrentLine(true);
      // This path does not pass through the base class's Refresh, so it has to plan the new line's
      // end itself.
      if (IsRunning()) ScheduleMoments();
    };
    EventThrottler::OncePerFrame<BattleLineIndexProperty>(refresh, this);
  } else if (const auto* score = dynamic_cast<BattleLineDelayedScoreProperty*>(property.Get())) {
    _delayedScore = score->Value();
    OnDelayedScoreChanged();
  }
}

}  // namespace Zemlo
