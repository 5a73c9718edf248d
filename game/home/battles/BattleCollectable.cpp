#include "game/home/battles/BattleCollectable.h"

#include "framework/core/engine/ICoroutineRunner.h"
#include "game/flow/GameServices.h"
#include "game/flow/utils/EventThrottler.h"

namespace Zemlo {

TYPE(BattleCollectable, Collectable) {
  Handler("OnPropertyChanged", &BattleCollectable::OnPropertyChanged);
}

const BattleCollectable::BattlePtr& BattleCollectable::CurrentBattle() {
  const Root* root = GameServices::Data();
  // A battle that was announced is sent anew when it begins. One that has been dropped keeps its last state.
  const auto known = _battleId && root != nullptr ? GetOrDefault(root->BattleLog, *_battleId) : nullptr;
  if (known) _battle = known;
  return _battle;
}

void BattleCollectable::OnEnable() {
  GameServices::Subscribe<BattleLog>(this);
  GameServices::Subscribe<LocalizationChangedEvent>(this);
  _battle = nullptr;
  Refresh(true);
}

void BattleCollectable::OnDisable() {
  GameServices::Unsubscribe<BattleLog>(this);
  GameServices::Unsubscribe<LocalizationChangedEvent>(this);
  Schedule(_end, 0);
}

void BattleCollectable::OnPropertyChanged(Ref<PropertyBase> property) {
  const auto* id = dynamic_cast<BattleIdProperty*>(property.Get());
  if (id == nullptr) return;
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
  Schedule(_end, sent == 0 && queries != nullptr ? queries->GetEndTimestamp() : sent);
}

void BattleCollectable::Schedule(Moment& moment, std::int64_t timestamp) {
  auto* runner = FindService<ICoroutineRunner>();
  if (runner == nullptr || (timestamp == moment.Timestamp && moment.Waiting.IsRunning())) return;
  runner->Stop(moment.Waiting);
  moment.Timestamp = timestamp;
  if (timestamp <= GameServices::GetCurrentTimestamp()) return;
  const auto refresh = [self = Ref(this)] {
    if (self) self->Refresh(false);
  };
  moment.Waiting = runner->ScheduleWithTimestamp(refresh, timestamp, GameServices::GetCurrentTimestamp);
}

}  // namespace Zemlo
