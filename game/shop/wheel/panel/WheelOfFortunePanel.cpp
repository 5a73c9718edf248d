/*
 * Runs the panel around the wheel during a spin and shows what was won. The controller's events
 * drive it: the start of a roll locks the back button, the result puts the server's answer on
 * hold, and the end of the animation opens the popups and lets the held rewards go after the last
 * one. A failed roll drops the hold instead. Two smaller components listen to the same controller:
 * one turns missing gems, missing keys and a reached limit into alerts, the other switches an
 * input block on and off.
 */
#include "engine/animation/Tween.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/config/rewards/ItemConfigUtils.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shop/wheel/logic/WheelController.h"
#include "game/shop/wheel/panel/WheelPanelConfig.h"
#include "game/shop/wheel/screen/MultipleWheelsMenu.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

ENUM(WheelPanelType, WheelOfFortune);

// Tells the player why the wheel does not spin.
class FerrowWheelEventsConnector : public PartEventsConnector<WheelController> {
  friend struct FerrowWheelEventsConnectorType;

  // Missing keys and a reached limit are also handled by WheelOfFortunePanel, which shakes the
  // matching object, so the player gets both an alert and a shake. Missing gems lead to an alert
  // alone here.
  void Setup(WheelController& controller) override {
    controller.OnNotEnoughGems.Subscribe(this, &FerrowWheelEventsConnector::OnNotEnoughGems);
    controller.OnNotEnoughKeys.Subscribe(this, &FerrowWheelEventsConnector::OnNotEnoughKeys);
    controller.OnRollLimitReached.Subscribe(this, &FerrowWheelEventsConnector::OnRollLimitReached);
  }
  void OnNotEnoughGems(NotEnoughResourcesEvent&) { ErrorNotifier::ShowAlert("I_NOT_ENOUGH_GEMS"); }
  void OnNotEnoughKeys(NotEnoughResourcesEvent&) { ErrorNotifier::ShowAlert("I_NOT_ENOUGH_CHEST_KEYS"); }
  void OnRollLimitReached(NotEnoughResourcesEvent&) { ErrorNotifier::ShowAlert("I_WHEEL_LIMIT_REACHED"); }
};

TYPE(FerrowWheelEventsConnector, Component) {
  Field("_controller", &FerrowWheelEventsConnector::Controller);
}

// The wheels, and the popups with what they have won. The counters of the HUD follow when the last popup has closed.
class WheelOfFortunePanel : public ConfiguredPanel<WheelPanelConfig> {
 public:
  // The back button is ignored from the start of a roll until its animation has finished or the
  // roll has failed, so the player cannot leave the panel with it halfway through a spin.
  void OnAndroidBackButton() override {
    if (!_isRolling) GamePanel::OnAndroidBackButton();
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnSetup(const Config& config, int tabIndex) override;

 private:
  friend struct WheelOfFortunePanelType;

  void CloseShops();
  void OnRollStarted() { _isRolling = true; }
  // The result arrives before the wheel has stopped. Holding the answer from here on keeps the
  // counters from giving away the prize during the animation.
  void OnRollResult(WheelResult& result) { _held = std::make_shared<HeldRewards>(result.Answer); }
  void OnRollAnimationFinished(WheelAnimationFinishedEventArgs& finished);
  void OnRollFailed();
  void OnRollLimitReached(NotEnoughResourcesEvent&);
  void OnNotEnoughKeys(NotEnoughResourcesEvent&);
  static void Shake(Tween& running, SceneObject& target, Vector2 strength, float seconds);

  Ref<SceneObject> _rewardsStartPoint;  // where the released counters' icons start
  Ref<MultipleWheelsMenu> _menu;
  Ref<SceneObject> _limit;
  Vector2 _limitShakeStrength{3, 3};
  float _limitShakeDuration = 0.5f;
  Ref<SceneObject> _keys;
  Vector2 _keysShakeStrength{3, 3};
  float _keysShakeDuration = 0.5f;

  // Set from the result of a roll until its animation ends, when the release callback takes it
  // over. It is null between spins.
  std::shared_ptr<HeldRewards> _held;
  bool _isRolling = false;
  Tween _limitShake;
  Tween _keysShake;
};

TYPE(WheelOfFortunePanel, GamePanel) {
  Field("_rewardsStartPoint", &WheelOfFortunePanel::_rewardsStartPoint);
  Field("_menu", &WheelOfFortunePanel::_menu);
  Field("_limit", &WheelOfFortunePanel::_limit);
  Field("_limitShakeStrength", &WheelOfFortunePanel::_limitShakeStrength);
  Field("_limitShakeDuration", &WheelOfFortunePanel::_limitShakeDuration);
  Field("_keys", &WheelOfFortunePanel::_keys);
  Field("_keysShakeStrength", &WheelOfFortunePanel::_keysShakeStrength);
  Field("_keysShakeDuration", &WheelOfFortunePanel::_keysShakeDuration);
  Handler("CloseShops", &WheelOfFortunePanel::CloseShops);
}

void WheelOfFortunePanel::OnEnable() {
  // A spin may have been cut short when the panel was last disabled, and its end was then not
  // heard here. Without this reset the back button could stay locked.
  _isRolling = false;
  auto* controller = PartsContainer::Get<WheelController>();
  if (controller == nullptr) return;
  controller->OnRollStarted.Subscribe(this, &WheelOfFortunePanel::OnRollStarted);
  controller->OnRollResult.Subscribe(this, &WheelOfFortunePanel::OnRollResult);
  controller->OnRollAnimationFinished.Subscribe(this, &WheelOfFortunePanel::OnRollAnimationFinished);
  controller->OnRollFailed.Subscribe(this, &WheelOfFortunePanel::OnRollFailed);
  controller->OnRollLimitReached.Subscribe(this, &WheelOfFortunePanel::OnRollLimitReached);
  controller->OnNotEnoughKeys.Subscribe(this, &WheelOfFortunePanel::OnNotEnoughKeys);
}

void WheelOfFortunePanel::OnDisable() {
  _held = nullptr;  // a popup that still shows the rewards keeps them
  auto* controller = PartsContainer::Get<WheelController>();
  if (controller == nullptr) return;
  controller->OnRollStarted.Unsubscribe(this, &WheelOfFortunePanel::OnRollStarted);
  controller->OnRollResult.Unsubscribe(this, &WheelOfFortunePanel::OnRollResult);
  controller->OnRollAnimationFinished.Unsubscribe(this, &WheelOfFortunePanel::OnRollAnimationFinished);
  controller->OnRollFailed.Unsubscribe(this, &WheelOfFortunePanel::OnRollFailed);
  controller->OnRollLimitReached.Unsubscribe(this, &WheelOfFortunePanel::OnRollLimitReached);
  controller->OnNotEnoughKeys.Unsubscribe(this, &WheelOfFortunePanel::OnNotEnoughKeys);
}

// The player may have chosen another wheel before a popup above this panel closed.
void WheelOfFortunePanel::OnSetup(const Config& config, int /*tabIndex*/) {
  // Only the first setup selects the wheel from the config. A config with the id 0 changes
  // nothing, because ForceWheel ignores 0.
  if (!IsSetUpAgain()) _menu->ForceWheel(config.WheelId);
}

void WheelOfFortunePanel::CloseShops() {
  Close();
  PanelsManager::Close(PanelType::Shop);
}

void WheelOfFortunePanel::OnRollFailed() {
  // No popup follows a failed roll, so the hold has to be dropped here and the back button freed.
  _isRolling = false;
  _held = nullptr;
}

// Shows two popups in a row, first the prizes of the slots and then the milestone rewards, and
// releases the held counters at the end. All that the later steps need is copied into the
// callbacks, so they do not read the panel's members.
void WheelOfFortunePanel::OnRollAnimationFinished(WheelAnimationFinishedEventArgs& finished) {
  _isRolling = false;
  Configs won;
  for (const WheelResultReward& slot : finished.Result.Rewards) {
    for (const auto& item : slot.Reward->GetAllItems()) {
      // The popup takes configs, so an item of another kind is left out of it. The held answer is
      // not affected by this.
      if (auto config = std::dynamic_pointer_cast<Zemlo::Config>(item)) won.push_back(std::move(config));
    }
  }
  // Runs when the last popup has closed, or if none can be shown.
  const Promise<> itemsSeen;
  // The promise is handed over before a popup opens, so whoever listens can put off the inventory
  // update until release resolves it.
  finished.SignalInventoryUpdateDelayNeeded(itemsSeen);
  // Moving the hold out of the member leaves it null, so a new roll or OnDisable cannot touch the
  // rewards of this one. The start position is also read now, because the panel may be gone by the
  // time the last popup closes.
  const std::function<void()> release = [held = std::exchange(_held, nullptr), itemsSeen,
                                         start = _rewardsStartPoint->Rect().WorldPosition()] {
    // The hold is null if no result came in before the animation ended, for example after the
    // panel was disabled and enabled in between.
    if (held) held->Release(start);
    if (itemsSeen.IsPending()) itemsSeen.Resolve();
  };
  const auto show = [](const Configs& rewards) {
    // An empty list counts as a popup that has already been closed. The chain therefore goes on to
    // the milestones even when the slots gave nothing to show.
    if (rewards.empty()) return Promise<PanelEnd>::Resolved(PanelEnd::Closed);
    const auto config =
        std::make_shared<RewardsPopupConfig>(ItemConfigs(rewards.begin(), rewards.end()), "", nullptr, false);
    return PanelsManager::Open(PanelType::RewardsPopup, config, 0);
  };
  // Copied because the event's arguments may not outlive this call, while the second popup opens
  // later.
  const Configs milestones = finished.Result.MilestonesReached ? finished.Result.MilestonesReached->Rewards : Configs();
  // If the first popup ends with Closed, the milestone popup follows. With any other end an empty
  // list is passed, which resolves at once, so release still runs without a second popup. A spin
  // with two prizes and no milestone thus shows one popup and then releases.
  show(ItemConfigUtils::CombineItems(won))
      .Then([show, milestones](PanelEnd end) { return show(end == PanelEnd::Closed ? milestones : Configs()); })
      .Then(release);
}

void WheelOfFortunePanel::OnRollLimitReached(NotEnoughResourcesEvent&) {
  Shake(_limitShake, *_limit, _limitShakeStrength, _limitShakeDuration);
}

void WheelOfFortunePanel::OnNotEnoughKeys(NotEnoughResourcesEvent&) {
  Shake(_keysShake, *_keys, _keysShakeStrength, _keysShakeDuration);
}

void WheelOfFortunePanel::Shake(Tween& running, SceneObject& target, Vector2 strength, float seconds) {
  // A player can tap again while the target still shakes. Finishing the old tween first keeps two
  // shakes from moving the same object at once; each target has a tween of its own, so the two do
  // not disturb each other.
  running.Finish();
  running = Tween::Shake(target, strength, seconds);
}

// Blocks the input of the wheel's panel during a spin.
class WheelOfFortuneRollBlocker : public Component {
  friend struct WheelOfFortuneRollBlockerType;

  void OnEnable() override {
    // Clears the block ahead of the check for the controller, so the input is also free when there
    // is none.
    Unblock();
    auto* controller = PartsContainer::Get<WheelController>();
    if (controller == nullptr) return;
    controller->OnRollStarted.Subscribe(this, &WheelOfFortuneRollBlocker::Block);
    controller->OnRollAnimationFinished.Subscribe(this, &WheelOfFortuneRollBlocker::OnRollAnimationFinished);
    controller->OnRollFailed.Subscribe(this, &WheelOfFortuneRollBlocker::Unblock);
  }
  void OnDisable() override { Unblock(); }

  void Block() { _isBlocking = true; }
  void Unblock() { _isBlocking = false; }
  void OnRollAnimationFinished(WheelAnimationFinishedEventArgs&) { Unblock(); }

  BoolMultiSwitchProperty _isBlocking;
};

TYPE(WheelOfFortuneRollBlocker, Component) {
  Field("_isBlocking", &WheelOfFortuneRollBlocker::_isBlocking);
}

}  // namespace Zemlo
