#pragma once

#include <functional>
#include <memory>

#include "framework/assets/views/ObjectLoader.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/scene/heroes/IBattleHero.h"
#include "game/events/boss/model/StaticBossEvents.h"
#include "game/shell/binding/BattleProperties.h"

namespace Engine {
class Animator;
}

namespace Zemlo {

enum class BattleBossEmotion { Idle = 0, Cry = 1 };

struct BattleBossConfig {
  bool IsCrit = false;
  BattleBossEmotion Emotion = BattleBossEmotion::Idle;
};

// A boss that the players attack. The template BossFigure is ready to use; each boss is a bundle with pictures of its
// own.
class BattleBoss : public Component, public IBattleHero {
 public:
  static constexpr const char* HIT_STATE = "hit";

  std::int64_t FighterId() const override { return 0; }
  SceneObject* AttackSpot() const override { return _attackSpot.Get(); }
  void PerformAttack(std::shared_ptr<const PerformAttackConfig>) override {}  // a boss never attacks
  // A blow during the animation of the previous one does not restart it.
  void GetHit(std::shared_ptr<const GetHitConfig> config) override;

  void Setup(const BattleBossConfig& config);
  void ChangeEmotion(BattleBossEmotion emotion);
  void SetParent(SceneObject& parent);

 private:
  friend struct BattleBossType;

  Ref<Animator> _animator;
  Ref<SceneObject> _attackSpot;
  Ref<MultiSwitch> _isCritSwitch;
  Ref<MultiSwitch> _emotionSwitch;  // takes a BattleBossEmotion
  Ref<GetHitProperty> _getHitProperty;
};

class BattleBossLoaderBundle : public BundleLoader<StaticBossEvent, BattleBoss> {
  std::uint64_t GetFileId(const StaticBossEvent& event) const override { return event.BossAssetId.Value(); }
  void SetupBundle(const std::shared_ptr<StaticBossEvent>&, BattleBoss&) override {}
};

// Shows an event's boss, or a default one.
class BattleBossLoader : public Component {
 public:
  using OnLoaded = std::function<void(const Ref<BattleBoss>& boss)>;

  const Ref<BattleBoss>& Default() const { return _default; }
  // `event` may be null. Answers with null if there is no boss to load, unless another one is requested first. Answers
  // once more if a later download brings the boss.
  void Load(const std::shared_ptr<StaticBossEvent>& event, OnLoaded onLoaded);
  void Clear();

 private:
  friend struct BattleBossLoaderType;

  void Show(const Ref<BattleBoss>& boss, const OnLoaded& onLoaded);

  Ref<BattleBoss> _default;
  Ref<BattleBossLoaderBundle> _bundleLoader;
  ScopedAssetHandle _handle;
};

}  // namespace Zemlo
