#pragma once

#include <functional>

#include "framework/core/WeakEvent.h"

namespace Engine {
class SceneObject;
}

namespace Halvik {

// A view with a zone behind it: a separate scene that is loaded additively.
class IZoneUI {
 public:
  // Loads the zone if needed. The callback receives its root, or null on failure.
  virtual void Create(std::function<void(SceneObject* zone)> onFinished) = 0;
  virtual bool IsCreated() const = 0;
  virtual IWeakObservable<>& Created() = 0;

 protected:
  ~IZoneUI() = default;
};

}  // namespace Halvik
