/*
 * Adds text lines to an animated stack and provides the auto action setting to a sample screen.
 * The stack makes room before it adds a line, and the setting restarts the screen whenever its
 * value changes.
 */
#include "demos/gallery/pages/GalleryScenes.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/ResourceManager.h"
#include "parts/view/layout/AnimatedVerticalLayoutGroup.h"

namespace Parts {

TYPE(GalleryStack, Component) {
  Field("_template", &GalleryStack::_template);
  Field("_firstText", &GalleryStack::_firstText);
  Handler("Add", &GalleryStack::Add);
}
TYPE(GalleryAutoActions, Component) {
  Field("_screen", &GalleryAutoActions::_screen);
}

void GalleryStack::Add(const std::string& text) {
  constexpr std::size_t Most = 4;
  // With four children, the first goes before the fifth line is added.
  if (Host().Children().size() >= Most) Host().Children().front()->Destroy();
  SceneObject& line = ResourceManager::Instantiate(*_template, Host().Parent());
  // The text is set first, so the layout group receives a finished line.
  line.GetComponentInChildren<Label>()->SetText(text);
  Host().GetComponent<AnimatedVerticalLayoutGroup>()->AddElement(line);
}

void GalleryAutoActions::Awake() {
  if (Services::Initialized()) Services::Core()->AddSceneService<IAutoActionSettings>(this);
}

void GalleryAutoActions::SetAutoActionLocalDataEnabled(bool isEnabled) {
  // The exchange stores the new value before the screen restarts. A call with the current value
  // stops here and leaves the screen alone.
  if (std::exchange(_isWanted, isEnabled) == isEnabled) return;
  // The screen reads the setting only when it is enabled.
  _screen->SetActive(false);
  _screen->SetActive(true);
}

}  // namespace Parts
