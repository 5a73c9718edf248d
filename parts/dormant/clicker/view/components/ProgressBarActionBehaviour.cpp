/*
 * Builds a bar out of one zone per element of the stage's configuration and connects the cursor to
 * the stage's position event. Setup removes the old zones, copies the template for each element
 * and hands every copy its type and size. A zone passes its element on to its optional listener,
 * which waits on the events hub for the message that this element is used up.
 */
#include "parts/dormant/clicker/view/components/ProgressBarActionBehaviour.h"

#include "engine/ui/layout/LayoutElement.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/ResourceManager.h"

namespace Parts::ClickerMiniGames {

ENUM(Flexible, Width, Height);

TYPE(DisableProgressElementListener, Component) {
  Field("_disable", &DisableProgressElementListener::_disable);
}
TYPE(ProgressBarElementBehaviour, Component) {
  Field("_type", &ProgressBarElementBehaviour::_type);
  Field("_flexible", &ProgressBarElementBehaviour::_flexible);
  Field("_layoutElement", &ProgressBarElementBehaviour::_layoutElement);
  Field("_disableProgressElementListener", &ProgressBarElementBehaviour::_disableProgressElementListener).Optional();
}
TYPE(ProgressBarActionBehaviour, Component) {
  Field("_barsContainer", &ProgressBarActionBehaviour::_barsContainer);
  Field("_progressBarElementTemplate", &ProgressBarActionBehaviour::_progressBarElementTemplate);
  Field("_progressBarCursor", &ProgressBarActionBehaviour::_progressBarCursor);
}

void DisableProgressElementListener::OnEnable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<DisableProgressElementEvent>(this);
}

void DisableProgressElementListener::OnDisable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<DisableProgressElementEvent>(this);
}

void DisableProgressElementListener::OnEvent(DisableProgressElementEvent& event) {
  // The null check matters before Setup, when an event without an element would otherwise equal
  // the empty _element.
  if (event.Element && event.Element == _element) _disable = true;
}

void ProgressBarElementBehaviour::Setup(const std::shared_ptr<const IProgressBarActionElementConfig>& actionElement,
                                        float size) {
  _type = actionElement->Type();
  // The size becomes a layout weight along one axis: zones of 0.25 and 0.75 get 25 and 75, and so
  // keep their ratio of 1 to 3.
  if (_flexible == Flexible::Width) {
    _layoutElement->SetFlexibleWidth(size * 100);
  } else {
    _layoutElement->SetFlexibleHeight(size * 100);
  }
  if (_disableProgressElementListener) _disableProgressElementListener->Setup(actionElement);
}

void ProgressBarActionBehaviour::Setup(const IProgressBarActionCache* progressBar, PositionEvent cursorPositionEvent) {
  ChangeActive(&Host(), progressBar != nullptr);
  if (progressBar == nullptr) {
    // The cursor lets go of the previous stage's event. The old zones stay until the next Setup
    // with a bar, or OnDestroy, removes them.
    _progressBarCursor->Disable();
    return;
  }
  DestroyZones();
  for (const auto& element : progressBar->Config().Elements()) {
    // The copy stays inactive until its type, size and element are set, so it does not show the
    // template's values first.
    SceneObject& zone = ResourceManager::InstantiateInactive(_progressBarElementTemplate->Host(), _barsContainer.Get());
    zone.GetComponent<ProgressBarElementBehaviour>()->Setup(element,
                                                            progressBar->GetPositionAndSizeNormalized01(*element).Size);
    zone.SetActive(true);
  }
  _progressBarCursor->Setup(std::move(cursorPositionEvent));
}

void ProgressBarActionBehaviour::DestroyZones() {
  // OnDestroy calls this too, and the container may be gone by then.
  if (!_barsContainer) return;
  for (auto zone = _barsContainer->Children().rbegin(); zone != _barsContainer->Children().rend(); ++zone) {
    (*zone)->SetActive(false);  // it stays until the end of the frame, but must not take part in the layout
    ResourceManager::Destroy(**zone);
  }
}

}  // namespace Parts::ClickerMiniGames
