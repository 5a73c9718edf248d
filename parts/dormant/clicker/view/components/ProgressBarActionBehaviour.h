#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/dormant/clicker/model/stage/StageEvents.h"
#include "parts/dormant/clicker/view/components/ProgressBarCursor.h"

namespace Engine {
class LayoutElement;
}

namespace Parts::ClickerMiniGames {

// Shows that a zone is used up, until the bar is rebuilt.
class DisableProgressElementListener : public Component, public IEventListener<DisableProgressElementEvent> {
 public:
  void Setup(std::shared_ptr<const IProgressBarActionElementConfig> actionElement) {
    _element = std::move(actionElement);
  }
  void OnEvent(DisableProgressElementEvent& event) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct DisableProgressElementListenerType;

  BoolMultiSwitchProperty _disable;

  std::shared_ptr<const IProgressBarActionElementConfig> _element;
};

enum class Flexible : std::int32_t { Width, Height };

// One zone of the bar.
class ProgressBarElementBehaviour : public Component {
 public:
  // `size` is a fraction of the bar.
  void Setup(const std::shared_ptr<const IProgressBarActionElementConfig>& actionElement, float size);

 private:
  friend struct ProgressBarElementBehaviourType;

  EnumMultiSwitchProperty<ProgressBarActionElementType> _type;
  Flexible _flexible = Flexible::Width;
  Ref<LayoutElement> _layoutElement;
  Ref<DisableProgressElementListener> _disableProgressElementListener;
};

// The zones of a stage and the cursor over them.
class ProgressBarActionBehaviour : public Component {
 public:
  // Hides the bar if `progressBar` is null.
  void Setup(const IProgressBarActionCache* progressBar, PositionEvent cursorPositionEvent);

 protected:
  void OnDestroy() override { DestroyZones(); }

 private:
  friend struct ProgressBarActionBehaviourType;
  void DestroyZones();

  Ref<SceneObject> _barsContainer;  // with a horizontal or vertical group
  Ref<ProgressBarElementBehaviour> _progressBarElementTemplate;
  Ref<ProgressBarCursor> _progressBarCursor;
};

}  // namespace Parts::ClickerMiniGames
