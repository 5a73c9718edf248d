#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/ParticleEffect.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/shell/binding/BattleProperties.h"

namespace Zemlo {

// The effect of a hit. It reports that it has finished after a fixed time, or when its clip calls
// OnHitAnimationFinished, and hides itself when its particles are gone.
class HitEffectBehaviour : public Component {
 public:
  void SetOnFinishedCallback(std::function<void()> onFinished) {
    _onFinished = std::move(onFinished);
    if (!_waiting.IsRunning()) OnHitAnimationFinished();
  }

 protected:
  void Awake() override {
    if (auto* particles = Host().GetComponent<ParticleEffect>()) {
      particles->Stopped.Add(this, [this] { Host().SetActive(false); });
    }
  }
  void OnEnable() override { _waiting = StartSequence(Wait()); }
  void OnDisable() override { StopSequence(_waiting); }

 private:
  friend struct HitEffectBehaviourType;

  Sequence Wait() {
    co_await Seconds(_effectDuration);
    OnHitAnimationFinished();
  }
  void OnHitAnimationFinished() {
    if (_onFinished) _onFinished();
  }

  float _effectDuration = 0.5f;
  std::function<void()> _onFinished;
  SequenceHandle _waiting;
};

TYPE(HitEffectBehaviour, Component) {
  Field("_effectDuration", &HitEffectBehaviour::_effectDuration);
  Handler("OnHitAnimationFinished", &HitEffectBehaviour::OnHitAnimationFinished);
}

// Plays the effect whenever the hero is hit.
class HitEffectSpawner : public Collectable {
  friend struct HitEffectSpawnerType;

  void OnPropertyChanged(Ref<GetHitProperty>) {
    _effect->Host().SetActive(true);
    _effect->SetOnFinishedCallback(WhileAlive(this, [this] {
      if (_effect) _effect->Host().SetActive(false);
    }));
  }

  Ref<HitEffectBehaviour> _effect;
};

TYPE(HitEffectSpawner, Collectable) {
  Field("_effect", &HitEffectSpawner::_effect);
  Handler("OnPropertyChanged", &HitEffectSpawner::OnPropertyChanged);
}

}  // namespace Zemlo
