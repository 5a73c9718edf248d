#pragma once

#include <type_traits>

#include "framework/core/FindService.h"
#include "framework/core/IEventListener.h"
#include "framework/core/WeakEvent.h"
#include "minigames/arithmetic_run/model/GameplayContracts.h"

namespace Engine {
class Animator;
class Label;
}  // namespace Engine

namespace Zemlo::ArithmeticRun {

class PlayerPositionController;

// Plays the animation of an object, which begins whenever the object is activated.
class PlayAnimationOnEvent : public Component {
 public:
  bool IsPlayingAnimation() const { return _animation && _animation->IsActiveInHierarchy(); }

 protected:
  void OnEnable() override;
  void OnDisable() override { Unsubscribe(); }
  virtual void Subscribe() = 0;
  virtual void Unsubscribe() = 0;
  void Replay();

 private:
  friend struct PlayAnimationOnEventType;
  Ref<SceneObject> _animation;
};

// Plays it when an event of type T allows that.
template <class T>
class PlayAnimationEventBase : public PlayAnimationOnEvent {
 protected:
  virtual bool CanPlayAnimation(T& data) = 0;
  virtual void PlayAnimation(T& /*data*/) { Replay(); }
  void OnRaised(T& data) {
    if (CanPlayAnimation(data)) PlayAnimation(data);
  }
};

template <class T>
class PlayAnimationHubEventBase : public PlayAnimationEventBase<T>, public IEventListener<T> {
 public:
  void OnEvent(T& data) override { this->OnRaised(data); }

 protected:
  void Subscribe() override {
    if (Services::Initialized()) Services::Core()->EventsHub->template Subscribe<T>(this);
  }
  void Unsubscribe() override {
    if (Services::Initialized()) Services::Core()->EventsHub->template Unsubscribe<T>(this);
  }
};

template <class T>
class PlayAnimationObservableEventBase : public PlayAnimationEventBase<T> {
 protected:
  virtual IWeakObservable<T>* GetObservable() = 0;  // null if there is nothing to listen to yet
  void Subscribe() override {
    if (auto* source = GetObservable()) source->Subscribe(this, &PlayAnimationObservableEventBase::OnRaised);
  }
  void Unsubscribe() override {
    if (auto* source = GetObservable()) source->Unsubscribe(this, &PlayAnimationObservableEventBase::OnRaised);
  }
};

// Plays when the army has gone through a gate that is good for it, or through one that is not.
class PlayAnimationHubArithmeticGateCollectedEventBehaviour
    : public PlayAnimationHubEventBase<ArithmeticGateCollectedEvent> {
 protected:
  bool CanPlayAnimation(ArithmeticGateCollectedEvent& data) override;
  void PlayAnimation(ArithmeticGateCollectedEvent& data) override;

 private:
  friend struct GateCollectedAnimationType;

  bool _reactToPositive = false;
  Ref<Label> _value;
};

class PlayAnimationOnLevelStart : public PlayAnimationObservableEventBase<ILevelStateData> {
 protected:
  IWeakObservable<ILevelStateData>* GetObservable() override;
  bool CanPlayAnimation(ILevelStateData& state) override { return state.IsStarted(); }

 private:
  friend struct PlayAnimationOnLevelStartType;
};

class PlayAnimationOnLevelFinished : public PlayAnimationObservableEventBase<ILevelStateData> {
 protected:
  IWeakObservable<ILevelStateData>* GetObservable() override;
  bool CanPlayAnimation(ILevelStateData& state) override { return state.Result() == _levelResult; }

 private:
  friend struct PlayAnimationOnLevelFinishedType;
  LevelResult _levelResult = LevelResult::Undecided;
};

// Shows the weapon that the player has just got.
class PlayAnimationOnWeaponChanged : public PlayAnimationObservableEventBase<std::int32_t> {
 protected:
  IWeakObservable<std::int32_t>* GetObservable() override;
  bool CanPlayAnimation(std::int32_t& weaponId) override;
  void OnDestroy() override { RemoveWeapon(); }

 private:
  friend struct PlayAnimationOnWeaponChangedType;

  void ShowWeapon(std::int32_t weaponId);
  void RemoveWeapon();

  bool _playOnWeaponEquipped = true;
  bool _playOnWeaponUnequipped = false;
  std::int32_t _playOnSpecificWeaponId = -1;  // -1: any
  Ref<SceneObject> _pickUpWeaponAnchor;
  Ref<SceneObject> _weapon;
};

// Plays when the player has reached a distance.
class PlayAnimationPlayerPosition : public PlayAnimationObservableEventBase<Empty> {
 protected:
  IWeakObservable<Empty>* GetObservable() override;
  bool CanPlayAnimation(Empty& data) override;

 private:
  friend struct PlayAnimationPlayerPositionType;
  float _playerPositionY = 0;
};

// Sets parameters of an animator while the player moves to a side.
class PlayPlayerMoveLeftRightAnimation : public Component {
 public:
  void PlayAnimation(bool left, bool right);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct PlayPlayerMoveLeftRightAnimationType;

  void OnPositionChanged();

  Ref<Animator> _animator;
  std::string _leftParameter;
  std::string _rightParameter;
  float _positionChangeThreshold = 0.001f;
  float _lastX = 0;
  Ref<PlayerPositionController> _playerPositionController;
};

}  // namespace Zemlo::ArithmeticRun
