#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace Halvik {
class ScrollRectEx;
}

namespace Zemlo {

// Loads more when the player pulls the list down, and shows what a pull would do.
class PullScrollBehaviour : public Component {
 public:
  // The callback starts loading and returns whether it has.
  void Setup(std::function<bool()> onPulled) { _onPulled = std::move(onPulled); }
  void UpdateFinished(bool moreLoaded);
  bool IsUpdating() const { return _isUpdating; }

 protected:
  void Awake() override;
  void OnEnable() override { ShowState(); }

 private:
  friend struct PullScrollBehaviourType;

  void OnPullEnd();
  void ShowState();

  Ref<ScrollRectEx> _scrollRect;
  Ref<SceneObject> _pullText;
  Ref<SceneObject> _updatingText;
  Ref<SceneObject> _noMoreText;

  std::function<bool()> _onPulled;
  bool _isUpdating = false;
  bool _moreLoaded = true;
};

}  // namespace Zemlo
