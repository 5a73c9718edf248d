#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Parts {

// The hero positions for a battle line.
class IBattleLocation {
 public:
  struct Positions {
    Ref<SceneObject> MyHero;  // may be null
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

  // Calls `onLoaded` once the location is loaded. It is not called on failure.
  virtual void Get(SceneObject* parent, std::int32_t lineIndex, OnLoaded onLoaded) = 0;

 protected:
  ~IBattleLocationProvider() = default;
};

}  // namespace Parts
