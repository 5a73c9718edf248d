#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace Zemlo {

// Runs an action each time the component is enabled, optionally some frames later.
class ExecuteOnEnable : public Component {
 public:
  void Setup(std::function<void()> action) { _action = std::move(action); }

 protected:
  void OnEnable() override;

 private:
  friend struct ExecuteOnEnableType;

  void Execute();

  int _framesDelay = 0;
  std::function<void()> _action;
};

}  // namespace Zemlo
