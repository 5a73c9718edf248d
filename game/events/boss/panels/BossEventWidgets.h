#pragma once

#include <functional>
#include <memory>

#include "engine/animation/Tween.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/home/battles/BattleCollectable.h"

namespace Engine {
class Animator;
class Image;
}  // namespace Engine
namespace Halvik {
class DynamicProgressBar;
class GenericTimerBehaviour;
}  // namespace Halvik

namespace Zemlo {

class UserAvatar;

// The player's streak in a boss battle, and the time that is left to extend it.
class BossEventStreakBehaviour : public Component {
 public:
  static constexpr float STREAK_MAX_VALUE = 20;
  static constexpr float STREAK_TIMER_MAX = 600;  // seconds

  void Setup(std::int64_t battleId, std::function<void()> onStreakExpired, bool animate);
  void Setup(std::int64_t battleId, bool animate);

 protected:
  void OnEnable() override;

 private:
  friend struct BossEventStreakBehaviourType;

  void OnStreakExpired();
  Sequence UpdateEverySecond(std::int64_t expiry);
  void UpdateStreak(std::int64_t expiry, bool animate);

  Ref<MultiSwitch> _switch;
  Ref<TextSetter> _value;
  Ref<DynamicProgressBar> _progressBar;
  Ref<GenericTimerBehaviour> _timer;
  Ref<Image> _timerBar;
  Ref<Animator> _animator;  // has the number "streak"

  std::int64_t _battleId = 0;
  std::function<void()> _onStreakExpired;
  SequenceHandle _updating;
  Tween _fill;
};

// A place in the race.
class BossEventRankingPreviewSlot : public Component {
 public:
  // Nobody has the place if the id is 0.
  void Setup(std::int64_t playerId, std::int32_t place, bool fullColor);
  void Move(float x, bool initialSetup, float yOffset = 0);

 protected:
  void OnDisable() override { _move.Kill(); }

 private:
  friend struct BossEventRankingPreviewSlotType;

  Ref<UserAvatar> _avatar;
  Ref<Label> _place;
  Ref<MultiSwitch> _myHero;
  Ref<MultiSwitch> _fullColorMultiswitch;
  Ref<MultiSwitch> _placeColorMultiswitch;  // 0 to 2 for the first three places, 3 for the others

  Tween _move;
};

// A race between the player and the nearest rivals. The distances show how far apart their scores are.
class BossEventRankingPreview : public Component {
 public:
  void Refresh(const std::shared_ptr<Battle>& battle, std::int64_t delayedScore, bool initialSetup);

 private:
  friend struct BossEventRankingPreviewType;

  Ref<SceneObject> _rect;
  Ref<BossEventRankingPreviewSlot> _slot1;
  Ref<BossEventRankingPreviewSlot> _slot2;
  Ref<BossEventRankingPreviewSlot> _slot3;
  Ref<BossEventRankingPreviewSlot> _slot4;
};

}  // namespace Zemlo
