/*
 * Shows the current place from the RollController in the battle's widgets. Refresh does all the
 * drawing and reads everything anew; data updates, dice events and enabling lead to it. From the
 * start of a roll until its end _isHeld makes it return early, so that the score does not change
 * before the dice have landed. _battleId and _lineEnd remember the battle listened to and the
 * timer's end, so that these two are set up again only on a change.
 */
#include "app/live/BattleView.h"

#include "app/live/RollController.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/battle/BattleActions.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/view/animated/GenericAnimatedValue.h"

namespace Wavecrest {

TYPE(BattleView, Component) {
  Field("_flags", &BattleView::_flags);
  Field("_names", &BattleView::_names);
  Field("_scores", &BattleView::_scores);
  Field("_linesWon", &BattleView::_linesWon);
  Field("_mySide", &BattleView::_mySide);
  Field("_share", &BattleView::_share);
  Field("_line", &BattleView::_line);
  Field("_timer", &BattleView::_timer);
  Field("_battle", &BattleView::_battle);
  Field("_noBattle", &BattleView::_noBattle);
}

void BattleView::Awake() {
  GameServices::Data()->AfterUpdateEvent().Subscribe(this, &BattleView::Refresh);
  EventsHub& hub = *Services::Core()->EventsHub;
  hub.Subscribe<DiceRollEventData>(this);
  hub.Subscribe<DiceAnimationFinishedEventData>(this);
}

void BattleView::OnEvent(DiceRollEventData& roll) {
  // Another action, such as the Error that DiceTable raises after a failed roll, ends the hold,
  // and Refresh catches up on what it skipped.
  _isHeld = roll.Action == DiceRollEventData::ActionType::Start;
  Refresh();
}
void BattleView::OnEvent(DiceAnimationFinishedEventData&) {
  _isHeld = false;
  Refresh();
}

void BattleView::Refresh() {
  if (_isHeld || !IsRunning()) return;
  const auto place = PartsContainer::Get<RollController>()->Current();
  _battle->SetActive(place.has_value());
  _noBattle->SetActive(!place.has_value());
  if (!place) return;

  BattleActions& actions = place->Actions();
  if (std::exchange(_battleId, place->Battle->Id) != place->Battle->Id) {
    GameServices::Game()->BattleActions->ListenToBattleAllLines(place->Battle->Id);
  }
  const std::int64_t guilds[] = {actions.GetTeam1Id(true), actions.GetTeam2Id(true)};
  const std::string names[] = {actions.GetTeam1Name(), actions.GetTeam2Name()};
  const auto [left, right] = actions.GetLineScore(place->Line);
  const auto [leftLines, rightLines] = actions.GetResult();
  const std::int64_t scores[] = {left, right};
  const std::int64_t lines[] = {leftLines, rightLines};
  for (std::size_t side = 0; side < 2; ++side) {
    _flags[side]->Setup(guilds[side], true, false);
    _names[side]->SetText(names[side]);
    _scores[side]->SetValue(scores[side]);
    _linesWon[side]->SetText(lines[side]);
  }
  _mySide->SetState(guilds[0] == actions.GetPlayerTeamId() ? 0 : 1);
  const std::int64_t sum = left + right;
  // A score of 30 to 10 gives 0.75. With no points yet the division would be 0 by 0, so the bar
  // stands in the middle.
  _share->SetValue(sum == 0 ? 0.5f : static_cast<float>(left) / static_cast<float>(sum));
  _line->SetText(place->Line + 1);
  // An unchanged end keeps the running timer. When that runs out it calls Refresh, unless the view
  // is gone by then.
  if (std::exchange(_lineEnd, place->LineEnd) == place->LineEnd) return;
  _timer->SetTimer(GameServices::GetCurrentTimestamp, place->LineEnd, WhileAlive(this, [this] { Refresh(); }));
}

}  // namespace Wavecrest
