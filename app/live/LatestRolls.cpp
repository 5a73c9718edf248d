/*
 * Keeps the last scoring rolls of both sides of a battle and shows them in two lists. Battle
 * events add rolls to _rolls, and Show rebuilds the rows from it. While dice are rolling, _isHeld
 * blocks only the display: rolls are still collected and appear together once the animation ends.
 */
#include "app/live/LatestRolls.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"

namespace Wavecrest {

TYPE(RollRow, Component) {
  Field("_name", &RollRow::_name);
  Field("_points", &RollRow::_points);
  Field("_mine", &RollRow::_mine);
}
TYPE(LatestRolls, Component) {
  Field("_none", &LatestRolls::_none);
  Field("_lists", &LatestRolls::_lists).ListOf<RollRow>();
}

namespace {
constexpr std::size_t RowsOfASide = 3;
}

void RollRow::Show(const std::string& name, std::int64_t points, bool isMine) {
  _name->SetText(name);
  _points->SetText(points);
  _mine->SetActive(isMine);
}

void LatestRolls::Awake() {
  EventsHub& hub = *Services::Core()->EventsHub;
  hub.Subscribe<BattleActionEventData>(this);
  hub.Subscribe<DiceRollEventData>(this);
  hub.Subscribe<DiceAnimationFinishedEventData>(this);
}

void LatestRolls::OnEvent(BattleActionEventData& action) {
  const std::optional<std::int64_t>& battle = action.Data->BattleId;
  if (!battle) return;
  // std::exchange stores the new id and returns the old one, so the rolls of a previous battle are
  // dropped exactly when the id changes.
  if (std::exchange(_battleId, *battle) != *battle) _rolls = {};
  for (const BattleData::Line& line : action.Data->Lines) {
    Take(line.FightersTeam1, 0);
    Take(line.FightersTeam2, 1);
  }
  Show();
}

void LatestRolls::Take(const BattleData::Fighters& fighters, std::size_t side) {
  const std::int64_t me = MyPlayerId();
  Rolls& rolls = _rolls[side];
  for (const BattleData::Fighter& fighter : fighters) {
    // Fighters without a gain are skipped, so they do not push out scoring rolls.
    if (fighter.ScoreDiff() <= 0) continue;
    rolls.push_front({fighter.Name, fighter.ScoreDiff(), fighter.Id == me});
  }
  // New rolls go to the front, so the cut removes the oldest: C, B, A plus D becomes D, C, B.
  if (rolls.size() > RowsOfASide) rolls.resize(RowsOfASide);
}

void LatestRolls::OnEvent(DiceRollEventData& roll) {
  // Any action other than Start releases the hold, and Show then displays what has gathered.
  _isHeld = roll.Action == DiceRollEventData::ActionType::Start;
  Show();
}
void LatestRolls::OnEvent(DiceAnimationFinishedEventData&) {
  _isHeld = false;
  Show();
}

void LatestRolls::Show() {
  if (_isHeld) return;
  _none->SetActive(_rolls[0].empty() && _rolls[1].empty());
  for (std::size_t side = 0; side < _rolls.size(); ++side) {
    const Rolls& rolls = _rolls[side];
    _lists[side]->RebuildSlots<RollRow>(static_cast<int>(rolls.size()), [&](RollRow& row, int index) {
      const Roll& roll = rolls[static_cast<std::size_t>(index)];
      row.Show(roll.Name, roll.Points, roll.IsMine);
    });
  }
}

}  // namespace Wavecrest
