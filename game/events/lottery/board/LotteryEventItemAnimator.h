#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "framework/core/ICustomService.h"
#include "game/config/rewards/RewardConfigs.h"

namespace Zemlo {

class ItemSpawner;

// Lets items fly to a place, with a stop on the way.
class ItemAnimator : public Component {
 public:
  // Resolves when the item has arrived. If the animator is disabled before that, the item disappears.
  Promise<> AnimateItem(const SceneObject& start, const std::shared_ptr<Config>& config);

 protected:
  void OnDisable() override;

 private:
  friend struct ItemAnimatorType;

  struct AnimationHandle {
    Ref<ItemSpawner> Item;
    TweenSequence Flight;
  };

  void Finish(const Ref<ItemSpawner>& item);

  Ref<SceneObject> _itemTemplate;
  Event<> _onFinished;
  Ref<SceneObject> _stopPosition;
  Ref<SceneObject> _endPosition;
  float _inDuration = 1;
  float _stopDuration = 1;
  float _outDuration = 1;
  Ease _curve = Ease::InOutSine;
  float _endScale = 0.25f;

  std::vector<AnimationHandle> _animations;
};

// Brings what the chests contained to its place: keys to their counter, points to the score, and everything else to the
// gathered rewards. Registered as a service while its object exists.
class LotteryEventItemAnimator : public Component, public ICustomService {
 public:
  void Setup(std::uint64_t keyId) { _keyId = keyId; }
  Promise<> AnimateItem(const SceneObject& start, const std::shared_ptr<Config>& rewardedItem);

 protected:
  void Awake() override;
  void OnDestroy() override;

 private:
  friend struct LotteryEventItemAnimatorType;

  void OnKeysAnimationFinished() const;

  Ref<ItemAnimator> _gatheredItems;
  Ref<ItemAnimator> _chestKeys;
  Ref<ItemAnimator> _rankingPoints;

  std::optional<std::uint64_t> _keyId;
};

}  // namespace Zemlo
