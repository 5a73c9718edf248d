#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"

namespace Halvik {

class ServiceLocator;

// Builds the framework when the first scene awakes. The game's initializer derives from this class.
class HalvikInitializer : public Component {
 public:
  // Sets the function that registers the platform's services. It runs as soon as the framework exists, so these
  // services are there when the rest of the scene wakes.
  static void SetPlatform(std::function<void(ServiceLocator& services)> addServices);

 protected:
  virtual std::string GameVersion() const = 0;  // "1.24.3"
  // Overrides must call the base version first.
  virtual void Initialize();

  void Awake() override;
};

}  // namespace Halvik
