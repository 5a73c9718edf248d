#pragma once

#include <functional>
#include <optional>

#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Halvik {
class ScrollRectEx;
}

namespace Zemlo {

// Loads more when the player pulls a list beyond its end, one load at a time.
class GenericPullScrollBehaviour : public Component {
 public:
  // Returns nullopt if there is nothing to load.
  using OnPulled = std::function<std::optional<Promise<>>()>;

  void Setup(OnPulled onPulled);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct GenericPullScrollBehaviourType;

  void OnPullEnd();

  Ref<ScrollRectEx> _scrollRect;
  BoolMultiSwitchProperty _isLoading;

  OnPulled _onPulled;
};

}  // namespace Zemlo
