/*
 * Draws three separate parts of the boss battle screen: the streak, a race of four neighbours in
 * the ranking, and the gold bonus. The streak reads its data anew in every Setup, then runs a
 * timer for the expiry and a loop that shrinks the bar each second; the expiry leads back into
 * Setup. The race picks four fighters around the player, fills the slots and places the middle two
 * by score. Running tweens and the loop are kept in members, so that a new update can stop the old
 * one first.
 */
#include "game/events/boss/panels/BossEventWidgets.h"

#include <array>

#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/progress/DynamicProgressBar.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/events/boss/logic/BossEventActions.h"
#include "game/events/boss/logic/BossEventBattleLogicModule.h"
#include "game/events/boss/model/BossEventDataProvider.h"
#include "game/flow/GameServices.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

TYPE(BossEventStreakBehaviour, Component) {
  Field("_switch", &BossEventStreakBehaviour::_switch);
  Field("_value", &BossEventStreakBehaviour::_value);
  Field("_progressBar", &BossEventStreakBehaviour::_progressBar);
  Field("_timer", &BossEventStreakBehaviour::_timer);
  Field("_timerBar", &BossEventStreakBehaviour::_timerBar);
  Field("_animator", &BossEventStreakBehaviour::_animator).Optional();
}
TYPE(BossEventRankingPreviewSlot, Component) {
  Field("_avatar", &BossEventRankingPreviewSlot::_avatar);
  Field("_place", &BossEventRankingPreviewSlot::_place);
  Field("_myHero", &BossEventRankingPreviewSlot::_myHero);
  // The optional switches may be absent, which is why they are set through SetStateSafe.
  Field("_fullColorMultiswitch", &BossEventRankingPreviewSlot::_fullColorMultiswitch).Optional();
  Field("_placeColorMultiswitch", &BossEventRankingPreviewSlot::_placeColorMultiswitch).Optional();
}
TYPE(BossEventRankingPreview, Component) {
  Field("_rect", &BossEventRankingPreview::_rect);
  Field("_slot1", &BossEventRankingPreview::_slot1);
  Field("_slot2", &BossEventRankingPreview::_slot2);
  Field("_slot3", &BossEventRankingPreview::_slot3);
  Field("_slot4", &BossEventRankingPreview::_slot4);
}

// --- The streak

void BossEventStreakBehaviour::Setup(std::int64_t battleId, std::function<void()> onStreakExpired, bool animate) {
  // The shorter Setup leaves this callback alone, so OnEnable and the expiry can run it again and
  // keep the same listener.
  _onStreakExpired = std::move(onStreakExpired);
  Setup(battleId, animate);
}

// Setup starts the loop only while the component is running. One that was set up while hidden, or
// hidden since, gets fresh values and its loop here. Id 0 means that there was no Setup yet.
void BossEventStreakBehaviour::OnEnable() {
  if (_battleId != 0) Setup(_battleId, false);
}

void BossEventStreakBehaviour::Setup(std::int64_t battleId, bool animate) {
  _battleId = battleId;
  const auto streak = BossEventDataProvider::Streak(battleId);
  const std::int64_t expiry = streak ? streak->ExpiredTimestamp.Value() : 0;
  const float multiplier = streak ? streak->Multiplier.Value() : 0;
  _switch->SetState(streak != nullptr);
  // The old loop holds the old expiry. If it went on, two loops would pull the same bar to
  // different lengths.
  StopSequence(_updating);
  // Sets the bar at once rather than a second later, and empties it if there is no streak.
  UpdateStreak(expiry, false);
  if (expiry > 0) {
    _timer->SetTimer(GameServices::GetCurrentTimestamp, expiry, WhileAlive(this, [this] { OnStreakExpired(); }));
    if (IsRunning()) _updating = StartSequence(UpdateEverySecond(expiry));
  }
  // A multiplier of 5 fills a quarter of the bar, as 5 / 20 = 0.25.
  _progressBar->SetupValue(multiplier / STREAK_MAX_VALUE, animate);
  _value->SetText(multiplier, STREAK_MAX_VALUE);
  if (_animator && _animator->IsRunning()) _animator->SetInt("streak", static_cast<int>(multiplier));
}

void BossEventStreakBehaviour::OnStreakExpired() {
  // The streak is read again before the listener is told, so the listener finds this widget
  // already updated.
  Setup(_battleId, true);
  if (_onStreakExpired) _onStreakExpired();
}

Sequence BossEventStreakBehaviour::UpdateEverySecond(std::int64_t expiry) {
  // The loop has no end of its own; Setup stops it through _updating.
  while (true) {
    co_await Seconds(1);
    UpdateStreak(expiry, true);
  }
}

void BossEventStreakBehaviour::UpdateStreak(std::int64_t expiry, bool animate) {
  _fill.Kill();
  const auto left = static_cast<float>(expiry - GameServices::GetCurrentTimestamp());
  // 150 seconds left give 150 / 600 = 0.25. A missing or past expiry gives 0, not a negative fill.
  const float fill = expiry > 0 && left > 0 ? left / STREAK_TIMER_MAX : 0;
  const auto show = [this](float value) { _timerBar->SetFillAmount(value); };
  if (animate) {
    // The tween starts from the fill that is on screen, so one that was killed halfway goes on
    // without a jump.
    _fill = Tween::To(this, [this] { return _timerBar->FillAmount(); }, fill, 2, show);
  } else {
    show(fill);
  }
}

// --- The race

void BossEventRankingPreviewSlot::Setup(std::int64_t playerId, std::int32_t place, bool fullColor) {
  // Without the check for 0, an empty place would count as the player's own while the player's id
  // is 0.
  const bool isMine = playerId != 0 && playerId == MyPlayerId();
  SetStateSafe(_fullColorMultiswitch, fullColor);
  // BossEventRankingPreview::Refresh reads this active state afterwards to see which places take
  // up room.
  Host().SetActive(playerId != 0);
  if (playerId != 0) _avatar->Setup(UserAvatarConfig(playerId, false, true, false, false));
  _place->SetText(std::to_string(place));
  _myHero->SetState(isMine);
  // The last sibling is drawn on top, so rivals do not cover the player's avatar.
  if (isMine) Host().SetSiblingIndex(SceneObject::Last);
  SetStateSafe(_placeColorMultiswitch, std::clamp(place - 1, 0, 3));
}

// The first placement is immediate and applies yOffset; later ones slide along x only and leave
// the height as it is. The old tween is killed in both cases, or it would drag the slot back to
// its former target.
void BossEventRankingPreviewSlot::Move(float x, bool initialSetup, float yOffset) {
  _move.Kill();
  if (initialSetup) {
    Host().Rect().SetAnchoredPosition({x, yOffset});
  } else {
    _move = Tween::PositionX(Host(), x, 1);
  }
}

void BossEventRankingPreview::Refresh(const std::shared_ptr<Battle>& battle, std::int64_t delayedScore,
                                      bool initialSetup) {
  const std::int64_t me = MyPlayerId();
  BossEventActions* queries = BossActionsOf(battle);
  const auto fighters =
      queries == nullptr ? BossEventActions::FighterList() : queries->GetLineFighters(me, delayedScore);
  const auto count = static_cast<std::int32_t>(fighters.size());
  const auto mine =
      std::ranges::find_if(fighters, [me](const auto& fighter) { return fighter && fighter->GetId() == me; });
  const std::int32_t index = mine == fighters.end() ? -1 : static_cast<std::int32_t>(mine - fighters.begin());
  // Chooses the window of four so that the player stands second, with one rival ahead and two
  // behind, unless an end of the list is near. Of 10 fighters, index 5 shows 4 to 7, index 0 shows
  // 0 to 3, and indexes 8 and 9 both show 6 to 9.
  const std::int32_t first = index == 0           ? 0
                             : index == count - 2 ? index - 2
                             : index == count - 1 ? index - 3
                                                  : index - 1;

  const std::array slots{_slot1.Get(), _slot2.Get(), _slot3.Get(), _slot4.Get()};
  std::array<float, 4> scores{};
  for (std::int32_t slot = 0; slot < 4; ++slot) {
    const std::int32_t at = first + slot;
    // In a short list the window can reach over an end. With 3 fighters and the player at index 1,
    // it starts at -1, and the first slot stays empty.
    const auto fighter = at >= 0 && at < count ? fighters[static_cast<std::size_t>(at)] : nullptr;
    const std::int64_t id = fighter ? fighter->Id.Value() : 0;
    // Holds back the player's own delayed points, the same amount that was given to
    // GetLineFighters.
    const std::int64_t score = fighter ? fighter->Score.Value() - (id == me ? delayedScore : 0) : 0;
    scores[static_cast<std::size_t>(slot)] = static_cast<float>(score);
    slots[static_cast<std::size_t>(slot)]->Setup(id, at + 1, true);
  }
  // Takes the highest of all four scores because the first slot may be empty and count as 0. The
  // minimum of 1 keeps the distance above zero when all scores are 0.
  const float distance = std::max(std::ranges::max(scores), 1.f) - scores[3];
  // Players with almost equal scores stand side by side, not on top of each other.
  constexpr float Gap = 104;
  const float width = _rect->Rect().Size().X;
  float free = slots[0]->Host().IsActive() ? width - Gap : width;
  // Only the middle slots move. With scores 100, 80, 60 and 20 and a width of 624, the shares are
  // 0.75 and 0.5, which puts them at 468 and 312. Had both tied with the leader, the cap would put
  // them at 520 and 416. The lower bounds of 208 and 104 leave room for the slots behind.
  for (const std::size_t slot : {1U, 2U}) {
    const float share = distance > 0 ? std::clamp((scores[slot] - scores[3]) / distance, 0.f, 1.f) : 0;
    const float place = std::max(std::min(width * share, free), Gap * static_cast<float>(3 - slot));
    slots[slot]->Move(place, initialSetup);
    // An empty slot takes no room, so the next one may use its space.
    if (slots[slot]->Host().IsActive()) free = place - Gap;
  }
}

// --- The bonus

// Shows how much more gold a boss brings.
class GoldBonusEnabled : public BattleCollectable {
  friend struct GoldBonusEnabledType;

  void Setup(const BattlePtr& battle, bool /*init*/) override {
    const auto event = BossEventDataProvider::EventOf(battle);
    const std::int32_t multiplier = event ? event->GoldMultiplier.Value() : 0;
    // A multiplier of 1 changes nothing and 0 stands for no event, so the bonus shows from 2 on.
    _switch->SetState(multiplier > 1);
    _label->SetText(multiplier);
  }

  Ref<TextSetter> _label;
  Ref<MultiSwitch> _switch;
};

TYPE(GoldBonusEnabled, BattleCollectable) {
  Field("_label", &GoldBonusEnabled::_label);
  Field("_switch", &GoldBonusEnabled::_switch);
}

}  // namespace Zemlo
