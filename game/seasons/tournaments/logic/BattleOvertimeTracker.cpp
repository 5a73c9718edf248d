/*
 * Looks up the battle named by the getter and reports it once it is in overtime. This happens on
 * construction, on BattleLog events and on direct calls of UpdateBattle().
 */
#include "game/seasons/tournaments/logic/BattleOvertimeTracker.h"

#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/session/Setup.h"

namespace Zemlo {

BattleOvertimeTracker::BattleOvertimeTracker(std::shared_ptr<Root> data, EventsHub* eventsHub, GetBattleId battleGetter,
                                             OnOvertimeStarted onOvertimeStarted)
    : _data(std::move(data)), _battleGetter(std::move(battleGetter)), _onOvertimeStarted(std::move(onOvertimeStarted)) {
  if (eventsHub != nullptr) eventsHub->Subscribe<BattleLog>(this);
  UpdateBattle();
}

void BattleOvertimeTracker::UpdateBattle() {
  const std::int64_t id = _battleGetter ? _battleGetter() : 0;
  const auto battle = _data && id > 0 ? GetOrDefault(_data->BattleLog, id) : nullptr;
  auto* actions = battle ? battle->GetActions<BattleActions>() : nullptr;
  // Another id or a missing battle lifts the mark: after 7 was announced, a getter that returns 8
  // makes room for announcing 8.
  if (actions == nullptr || id != _announcedBattleId) Clear();
  if (actions == nullptr || _announcedBattleId) return;
  const std::int32_t regularLines = _data->Setup ? _data->Setup->LinesCount.Value() : 0;
  if (!actions->IsOvertime(regularLines, GameServices::GetCurrentTimestamp())) return;
  // Marked before the callback, so an UpdateBattle() made from within it returns early and doesn't
  // announce twice.
  _announcedBattleId = id;
  if (_onOvertimeStarted) _onOvertimeStarted(id);
}

}  // namespace Zemlo
