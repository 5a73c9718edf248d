#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Parts {

// Where the heroes of a battle line stand.
class IBattleLocation {
 public:
  struct Positions {
    Ref<SceneObject> MyHero;  // may be missing
    std::vector<Ref<SceneObject>> Team1;
    std::vector<Ref<SceneObject>> Team2;
  };

  virtual void Setup(std::int64_t battleId, std::int32_t lineIndex) = 0;
  virtual Positions GetPositions() const = 0;

 protected:
  ~IBattleLocation() = default;
};

class IBattleLocationProvider {
 public:
  using OnLoaded = std::function<void(IBattleLocation&)>;

  // `onLoaded` is called once it is there; never if it cannot be loaded.
  virtual void Get(SceneObject* parent, std::int32_t lineIndex, OnLoaded onLoaded) = 0;

 protected:
  ~IBattleLocationProvider() = default;
};

}  // namespace Parts
