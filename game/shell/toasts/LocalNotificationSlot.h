#pragma once

#include <concepts>
#include <functional>
#include <memory>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "game/shell/toasts/NotificationConfig.h"

namespace Engine {
class CanvasGroup;
}

namespace Zemlo {

// The view of a toast. It slides in, stays for two seconds and slides out. An instance may show several toasts in a
// row.
class LocalNotificationSlotBase : public Component {
 public:
  using ConfigPtr = std::shared_ptr<const NotificationSlotConfig>;

  // `onFinish` is called when the toast is gone.
  virtual void Setup(const ConfigPtr& config, std::function<void()> onFinish);
  void Show();
  void Hide();

 protected:
  virtual void OnShown();
  virtual void OnHidden();

 private:
  friend struct LocalNotificationSlotBaseType;

  TweenSequence Slide(float endY, float endAlpha);
  void Finish();

  Ref<SceneObject> _rect;  // moves
  Ref<CanvasGroup> _canvasGroup;

  Tween _showTweener;
  Tween _hideTweener;
  std::function<void()> _onFinish;
};

// A toast for one kind of data. It has no table of its own, so name LocalNotificationSlotBase in TYPE.
template <std::derived_from<NotificationSlotConfig> T>
class LocalNotificationSlot : public LocalNotificationSlotBase {
 public:
  void Setup(const ConfigPtr& config, std::function<void()> onFinish) override {
    LocalNotificationSlotBase::Setup(config, std::move(onFinish));
    OnSetup(dynamic_cast<const T*>(config.get()));
  }

 protected:
  // The config is null if it is of another kind.
  virtual void OnSetup(const T* config) = 0;
};

}  // namespace Zemlo
