#pragma once

#include <functional>

#include "framework/core/WeakEvent.h"

namespace Engine {
class SceneObject;
}

namespace Halvik {

// A view behind which a zone shows: a scene of its own that is loaded beside this one.
class IZoneUI {
 public:
  // Loads the zone unless it is there. The callback gets the zone's root, or none when it cannot be loaded.
  virtual void Create(std::function<void(SceneObject* zone)> onFinished) = 0;
  virtual bool IsCreated() const = 0;
  virtual IWeakObservable<>& Created() = 0;

 protected:
  ~IZoneUI() = default;
};

}  // namespace Halvik
