#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"
#include "game/cards/core/locks/CollectibleSetLocks.h"
#include "game/cards/core/logic/ScriptableConfigsService.h"

namespace Halvik {
class GenericTimerBehaviour;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

// Shows why a set is closed.
class CollectibleSetLockBehaviour : public Component {
 public:
  virtual void Setup(const CollectibleSetLocks& /*locks*/) {}
};

// A text with the parameters that a lock supplies.
class TextCollectibleSetLockBehaviour : public CollectibleSetLockBehaviour {
 public:
  void Setup(const CollectibleSetLocks& locks) override;

 private:
  friend struct TextCollectibleSetLockBehaviourType;
  Ref<TextSetter> _text;
};

// Counts down to the time at which the set opens.
class TimerCollectibleSetLockBehaviour : public CollectibleSetLockBehaviour {
 public:
  void Setup(const CollectibleSetLocks& locks) override;

 private:
  friend struct TimerCollectibleSetLockBehaviourType;
  Ref<GenericTimerBehaviour> _timer;
};

// The template for each kind of lock.
class CollectibleSetLockObjectConfig : public IScriptableConfig {
 public:
  enum class CollectibleSetLockType : std::int32_t {
    None = 0,
    FirstInactiveLevel = 1,
    Inactive = 2,
    UnlockTime = 3,
    RequiredLevel = 4,
    Generic = 5,
    ExpiredEvent = 6,
  };

  ScriptableConfigType ConfigType() const override { return ScriptableConfigType::CollectibleSetLockObjectConfig; }

  // Return null if there is no template.
  CollectibleSetLockBehaviour* GetObject(const CollectibleSetLocks& setLocks) const;
  CollectibleSetLockBehaviour* GetObject(CollectibleSetLockType type) const;
  static CollectibleSetLockType GetType(const CollectibleSetLocks& setLocks);

  struct DictionaryEntryConfig {
    Ref<CollectibleSetLockBehaviour> Object;
    CollectibleSetLockType Type = CollectibleSetLockType::None;
  };

 private:
  friend struct CollectibleSetLockObjectConfigType;

  std::vector<DictionaryEntryConfig> _configs;
};

// The place for a lock's view.
class CollectibleSetLockBehaviourSpawner : public Component {
 public:
  // Replaces the previous view. An open set gets none.
  void Setup(const CollectibleSetLocks& setLocks);

 private:
  friend struct CollectibleSetLockBehaviourSpawnerType;
  Ref<SceneObject> _parent;
};

}  // namespace Zemlo
