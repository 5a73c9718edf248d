/*
 * Keeps the resource counters at the top of the screen in step with the model. After a login, Init
 * puts the model's values in place without counting; from then on four update processors report
 * each change. A change passes through ShowChange, which either lets icons fly first or shows it
 * at once, and the new value is worked out by the Shown methods only at that moment. The name,
 * avatar, timer and offer badges take no part in this and are read again on enabling and on their
 * events. The energy and XP on display are remembered, so that a new limit or level table can be
 * applied to them.
 */
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/shop/StaticShops.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/model/player/Levels.h"
#include "game/model/session/Setup.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/utils/TextSetterExtensions.h"
#include "parts/core/counters/PlayerStats.h"
#include "parts/view/counters/CountedNumber.h"
#include "parts/view/counters/CurrencyAnimator.h"

namespace Zemlo {

// The player's name, avatar and resources at the top of the screen. A counter shows the model's value minus the changes
// that a view still holds back, so it changes when the reward has reached it.
class PlayerStatsBehaviour : public Component,
                             public IEventListener<Player>,
                             public IEventListener<UpdateOffersEventData>,
                             public IEventListener<Setup>,
                             public IEventListener<Levels>,
                             public IEventListener<GameStateEventData> {
 public:
  void OnEvent(Player&) override {
    RefreshPlayer();
    // Redraws the amount that is on display and not the model's, because part of a change may
    // still be held back. Nothing is drawn if no amount has been set yet.
    if (const auto energy = _currentEnergy.Shown()) SetEnergy(*energy);  // the pass changes the limit
  }
  void OnEvent(UpdateOffersEventData&) override { RefreshOffers(); }
  // Unlike the player's event, this draws 0 when no amount has been set, so the new limit is
  // visible in any case.
  void OnEvent(Setup&) override { SetEnergy(_currentEnergy.Shown().value_or(0)); }
  void OnEvent(Levels&) override {
    // The same XP can mean another level and another span in a new table, so everything derived
    // from it is worked out again.
    if (_currentXp) UpdateXp(*_currentXp);
  }
  void OnEvent(GameStateEventData& event) override;

 protected:
  void OnEnable() override;
  void Start() override;

 private:
  friend struct PlayerStatsBehaviourType;

  // The counting time of a change without flying icons. With icons, the animator passes the time
  // to the callback.
  static constexpr float CountSeconds = 1;

  // The four processors need a logger when they are built, so they are grouped here and created
  // together in Start.
  struct Processors {
    explicit Processors(const std::shared_ptr<ILogger>& logger)
        : Gems(logger), Xp(logger), Energy(logger), Shields(logger) {}

    PlayerGemsUpdatesProcessor Gems;
    PlayerXpUpdatesProcessor Xp;
    PlayerEnergyUpdatesProcessor Energy;
    PlayerShieldsUpdatesProcessor Shields;
  };

  void Init();
  void RefreshPlayer();
  void RefreshOffers();

  void OnEnergyChanged(StateUpdate<NumericalDiff>& update);
  void OnGemsChanged(StateUpdate<NumericalDiff>& update);
  void OnShieldsChanged(StateUpdate<NumericalDiff>& update);
  void OnXpChanged(StateUpdate<NumericalDiff>& update);
  // Calls `show` when the icons that fly from the update's start point arrive, or else immediately.
  void ShowChange(const Ref<CurrencyAnimator>& animator, const StateUpdate<NumericalDiff>& update,
                  std::function<void(float seconds)> show);

  void UpdateEnergy(std::int64_t value, float seconds);
  void UpdateGems(std::int64_t value, float seconds);
  void UpdateShields(std::int64_t count) { SetStateSafe(_shields, count); }
  void UpdateXp(std::int64_t xp);
  void SetEnergy(std::int64_t amount);

  std::int64_t ShownEnergy() const;
  std::int64_t ShownGems() const;
  std::int64_t ShownShields() const;
  std::int64_t ShownXp() const;

  Ref<Label> _name;
  Ref<TextSetter> _energy;
  Ref<TextSetter> _xp;
  Ref<MultiSwitch> _shields;
  Ref<ProgressBarBase> _xpProgressBar;
  Ref<GenericTimerBehaviour> _xpSafeTimer;
  Ref<TextSetter> _gems;
  Ref<UserAvatar> _avatar;
  Ref<MultiSwitch> _energyBadgeSwitch;
  Ref<MultiSwitch> _gemsBadgeSwitch;
  Ref<CurrencyAnimator> _energyAnimator;
  Ref<CurrencyAnimator> _xpAnimator;
  Ref<CurrencyAnimator> _gemsAnimator;
  Ref<CurrencyAnimator> _shieldsAnimator;

  std::unique_ptr<Processors> _processors;
  CountedNumber _currentEnergy;
  CountedNumber _currentGems;
  // Empty until the first UpdateXp, which keeps a Levels event from drawing XP that is not known
  // yet.
  std::optional<std::int64_t> _currentXp;
  bool _initialized = false;  // since the last login
};

// An optional field may be unset in a scene, so each use of one either tests it or goes through a
// Safe helper. New uses have to do the same.
TYPE(PlayerStatsBehaviour, Component) {
  Field("_name", &PlayerStatsBehaviour::_name).Optional();
  Field("_energy", &PlayerStatsBehaviour::_energy).Optional();
  Field("_xp", &PlayerStatsBehaviour::_xp).Optional();
  Field("_shields", &PlayerStatsBehaviour::_shields).Optional();
  Field("_xpProgressBar", &PlayerStatsBehaviour::_xpProgressBar).Optional();
  Field("_xpSafeTimer", &PlayerStatsBehaviour::_xpSafeTimer).Optional();
  Field("_gems", &PlayerStatsBehaviour::_gems).Optional();
  Field("_avatar", &PlayerStatsBehaviour::_avatar);
  Field("_energyBadgeSwitch", &PlayerStatsBehaviour::_energyBadgeSwitch);
  Field("_gemsBadgeSwitch", &PlayerStatsBehaviour::_gemsBadgeSwitch);
  Field("_energyAnimator", &PlayerStatsBehaviour::_energyAnimator);
  Field("_xpAnimator", &PlayerStatsBehaviour::_xpAnimator);
  Field("_gemsAnimator", &PlayerStatsBehaviour::_gemsAnimator);
  Field("_shieldsAnimator", &PlayerStatsBehaviour::_shieldsAnimator);
}

namespace {

// Null while there is no player. Callers then work with 0 or leave the display as it is.
const Player* Me() {
  return Live().Player.get();
}

// The part of the model's value that may be shown.
std::int64_t WithoutHeld(std::int64_t value, const IPlayerUpdateProcessor& processor) {
  // Gains and losses both work. A value of 120 with a held gain of 20 gives 100, and a value of 70
  // with a held loss of -30 also gives 100, the amount before the change.
  return value - processor.GetDelayedValue();
}

}  // namespace

// On a later enabling Init returns at once, so the counters keep what they show, while the name,
// avatar, timer and badges are read again.
void PlayerStatsBehaviour::OnEnable() {
  RefreshPlayer();
  RefreshOffers();
  Init();
}

void PlayerStatsBehaviour::Start() {
  GameServices::Subscribe<Player>(this);
  GameServices::Subscribe<UpdateOffersEventData>(this);
  GameServices::Subscribe<Setup>(this);
  GameServices::Subscribe<Levels>(this);
  GameServices::Subscribe<GameStateEventData>(this);

  // The Shown methods use the processors, so they may be called only from here on. Init reads the
  // model itself and does not depend on them.
  _processors = std::make_unique<Processors>(Services::Log()->GetWrapper("PLAYER_STATS"));
  _processors->Gems.OnStateUpdatedEvent().Subscribe(this, &PlayerStatsBehaviour::OnGemsChanged);
  _processors->Xp.OnStateUpdatedEvent().Subscribe(this, &PlayerStatsBehaviour::OnXpChanged);
  _processors->Energy.OnStateUpdatedEvent().Subscribe(this, &PlayerStatsBehaviour::OnEnergyChanged);
  _processors->Shields.OnStateUpdatedEvent().Subscribe(this, &PlayerStatsBehaviour::OnShieldsChanged);
}

// The values of a new login are unrelated to those on display, so they have to be set anew and not
// counted up or down to. If the object is hidden now, its next OnEnable calls Init.
void PlayerStatsBehaviour::OnEvent(GameStateEventData& event) {
  if (!event.Is<GameStatePlayerLoggedIn>()) return;
  _initialized = false;
  if (Host().IsActiveInHierarchy()) Init();
}

void PlayerStatsBehaviour::Init() {
  // The exchange sets the flag and returns its old value, so the rest runs once per login. A
  // missing player gives zeros and still sets the flag.
  if (std::exchange(_initialized, true)) return;
  const Player* me = Me();
  // A duration of 0 puts the value in place without counting.
  UpdateEnergy(me == nullptr ? 0 : me->Energy.Value(), 0);
  UpdateGems(me == nullptr ? 0 : me->Gems.Value(), 0);
  UpdateShields(me == nullptr ? 0 : me->Shields.Value());
  UpdateXp(me == nullptr ? 0 : me->Xp.Value());
}

void PlayerStatsBehaviour::RefreshPlayer() {
  const Player* me = Me();
  if (me == nullptr) return;
  _avatar->Setup(UserAvatarConfig(me->GetId(), /*showLevel=*/true, /*showOnline=*/false, /*showCountryFlag=*/false,
                                  /*checkDivisionLevelCap=*/false));
  if (_name) _name->SetText(me->Name.Value());
  if (!_xpSafeTimer) return;
  // With a save time of 500, the timer is hidden from 501 on, and at 500 or before it is set.
  if (me->XpSaveTimestamp.Value() < GameServices::GetCurrentTimestamp()) {
    _xpSafeTimer->StopAndHideTimer();
  } else {
    // The timer gets the clock function itself and not its present result, so it can ask for the
    // time as it runs.
    _xpSafeTimer->SetTimer(GameServices::GetCurrentTimestamp, me->XpSaveTimestamp.Value());
  }
}

void PlayerStatsBehaviour::RefreshOffers() {
  PlayerOffers& offers = *GameServices::Game()->PlayerOffers;
  const auto energyOffer = offers.EnergyOffers.GetPromoOffer();
  // Each test guards the next: there may be no offer, or an offer without a product. The badge is
  // on only for a product marked as a promotion.
  _energyBadgeSwitch->SetState(energyOffer && energyOffer->Product && energyOffer->Product->IsPromo.Value());
  _gemsBadgeSwitch->SetState(offers.GemOffers.IsPromoOfferAvailable());
}

// The shown value is read when the icons land, so that a later change is not undone.
void PlayerStatsBehaviour::OnEnergyChanged(StateUpdate<NumericalDiff>& update) {
  ShowChange(_energyAnimator, update, [this](float seconds) { UpdateEnergy(ShownEnergy(), seconds); });
}
void PlayerStatsBehaviour::OnGemsChanged(StateUpdate<NumericalDiff>& update) {
  ShowChange(_gemsAnimator, update, [this](float seconds) { UpdateGems(ShownGems(), seconds); });
}
void PlayerStatsBehaviour::OnShieldsChanged(StateUpdate<NumericalDiff>& update) {
  // Shields are a switch state and not a counted number, so the seconds are ignored.
  ShowChange(_shieldsAnimator, update, [this](float) { UpdateShields(ShownShields()); });
}
void PlayerStatsBehaviour::OnXpChanged(StateUpdate<NumericalDiff>& update) {
  // A held loss skips the icons and is shown right away. ShownXp agrees with this, because it does
  // not add the held part back.
  if (_processors->Xp.GetDelayedValue() < 0) {
    UpdateXp(ShownXp());
    return;
  }
  ShowChange(_xpAnimator, update, [this](float) { UpdateXp(ShownXp()); });
}

void PlayerStatsBehaviour::ShowChange(const Ref<CurrencyAnimator>& animator, const StateUpdate<NumericalDiff>& update,
                                      std::function<void(float)> show) {
  // Icons need both a start point in the update and an animator in the scene. If either is
  // missing, the change is counted up or down at once.
  if (update.AnimationStart && animator) {
    // The callback captures a bare `this` and runs later, so it is wrapped in WhileAlive. The
    // direct call below finishes while the component still exists and needs no wrapping.
    animator->Animate(*update.AnimationStart, WhileAlive(this, std::move(show)), update.Diff.Value);
  } else {
    show(CountSeconds);
  }
}

std::int64_t PlayerStatsBehaviour::ShownEnergy() const {
  const Player* me = Me();
  return WithoutHeld(me == nullptr ? 0 : me->Energy.Value(), _processors->Energy);
}
std::int64_t PlayerStatsBehaviour::ShownGems() const {
  const Player* me = Me();
  return WithoutHeld(me == nullptr ? 0 : me->Gems.Value(), _processors->Gems);
}
std::int64_t PlayerStatsBehaviour::ShownShields() const {
  const Player* me = Me();
  return WithoutHeld(me == nullptr ? 0 : me->Shields.Value(), _processors->Shields);
}
// A loss is shown even while it is held back.
std::int64_t PlayerStatsBehaviour::ShownXp() const {
  const Player* me = Me();
  const std::int64_t xp = me == nullptr ? 0 : me->Xp.Value();
  // After a drop from 500 to 450 with -50 held, the second term is 500 and the minimum gives 450.
  // After a gain from 500 to 550 with 50 held, it gives 500 until the gain is released.
  return std::min(xp, WithoutHeld(xp, _processors->Xp));
}

void PlayerStatsBehaviour::UpdateEnergy(std::int64_t value, float seconds) {
  // Drawing goes through SetEnergy, so the limit is worked out again for each amount that is
  // drawn.
  _currentEnergy.Set(this, value, seconds, [this](std::int64_t amount) { SetEnergy(amount); });
}
void PlayerStatsBehaviour::UpdateGems(std::int64_t value, float seconds) {
  _currentGems.Set(this, value, seconds, [this](std::int64_t amount) { SafeSetText(_gems, amount); });
}

// The limit depends on whether the premium pass is active at this moment, and is 0 without a
// setup. The amount is not cut to the limit: 35 with a limit of 30 is written as 35 and 30.
void PlayerStatsBehaviour::SetEnergy(std::int64_t amount) {
  const Root& root = Live();
  const Player* me = Me();
  const bool hasPass =
      me != nullptr && me->SeasonPassData && me->SeasonPassData->IsPremiumActive(GameServices::GetCurrentTimestamp());
  const std::int32_t limit = root.Setup ? root.Setup->GetEnergyLimit(hasPass) : 0;
  SafeSetText(_energy, amount, limit);
}

void PlayerStatsBehaviour::UpdateXp(std::int64_t xp) {
  // Stored first, so that a later Levels event can repeat the calculation for the same XP.
  _currentXp = xp;
  const Levels* levels = Live().Levels.get();
  const std::int32_t level = levels == nullptr ? 0 : levels->GetLevelForXp(xp);
  const std::int64_t low = levels == nullptr ? 0 : levels->GetXpForLevel(level);
  const std::int64_t high = levels == nullptr ? 0 : levels->GetXpForLevel(level + 1);
  const std::int64_t span = std::max<std::int64_t>(high - low, 0);  // 0 at the last level
  // Both numbers count from the start of the level. If the level starts at 100 and the next at
  // 250, an XP of 160 is written as 60 and 150, and the bar stands at 0.4. Without a level table,
  // the whole XP is written with a span of 0.
  SafeSetText(_xp, xp - low, span);
  if (_xpProgressBar) {
    // A span of 0 would divide by zero, so the bar is then empty.
    _xpProgressBar->SetValue(span == 0 ? 0 : static_cast<float>(xp - low) / static_cast<float>(span));
  }
  if (_avatar) _avatar->UpdateLevel(level);
}

}  // namespace Zemlo
