/*
 * Keeps a view in step with one battle. A new id, the battle log, a language change or a due
 * moment leads to Refresh, which calls the subclass's Setup and then, while the view is running,
 * plans the next moment. A due moment calls Refresh again, so the chain ends when no future time
 * is left.
 */
#include "game/home/battles/BattleCollectable.h"

#include "game/flow/GameServices.h"
#include "game/flow/utils/EventThrottler.h"

namespace Zemlo {

TYPE(BattleCollectable, Collectable) {
  Handler("OnPropertyChanged", &BattleCollectable::OnPropertyChanged);
}

const BattleCollectable::BattlePtr& BattleCollectable::CurrentBattle() {
  // A battle that was announced is sent anew when it begins. One that has been dropped keeps its last state.
  const auto known = _battleId ? FindBattle(*_battleId) : nullptr;
  if (known) _battle = known;
  return _battle;
}

void BattleCollectable::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  _battle = nullptr;
  Refresh(true);
}

void BattleCollectable::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  // 0 is not in the future, so this just cancels the waiting call.
  Schedule(_end, 0);
}

void BattleCollectable::OnPropertyChanged(Ref<PropertyBase> property) {
  const auto* id = dynamic_cast<BattleIdProperty*>(property.Get());
  if (id == nullptr) return;
  // Without this, an id that the battle log does not know would go on showing the previous battle.
  _battle = nullptr;
  _battleId = id->Value();
  EventThrottler::OncePerFrame<BattleIdProperty>([this] { Refresh(true); }, this);
}

void BattleCollectable::OnEvent(BattleLog&) {
  if (_battleId) EventThrottler::OncePerFrame<BattleLog>([this] { Refresh(false); }, this);
}

void BattleCollectable::OnEvent(LocalizationChangedEvent&) {
  if (_battleId) Refresh(false);
}

void BattleCollectable::Refresh(bool init) {
  Setup(CurrentBattle(), init);
  if (IsRunning()) ScheduleMoments();
}

void BattleCollectable::ScheduleMoments() {
  const BattlePtr& battle = CurrentBattle();
  BattleActionsBase* queries = QueriesOf(battle);
  const std::int64_t sent = battle ? battle->EndTimestamp.Value() : 0;
  // An end sent with the battle wins; the calculated one is used if that is 0.
  Schedule(_end, sent == 0 && queries != nullptr ? queries->GetEndTimestamp() : sent);
}

void BattleCollectable::Schedule(Moment& moment, std::int64_t timestamp) {
  // Refresh often comes here with an unchanged time, so a call that already waits for it is kept.
  if (timestamp == moment.Timestamp && moment.Call.IsWaiting()) return;
  moment.Timestamp = timestamp;
  moment.Call.Cancel();
  if (timestamp > GameServices::GetCurrentTimestamp()) moment.Call.Schedule(timestamp, [this] { Refresh(false); });
}

}  // namespace Zemlo
