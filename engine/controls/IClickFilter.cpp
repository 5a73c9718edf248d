/*
 * Asks each running component of an object that implements the filter interface whether a press
 * may go ahead, or tells it that one was refused. An object without such components allows clicks,
 * and stopped filters have no say.
 */
#include "engine/controls/IClickFilter.h"

#include <algorithm>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

bool IClickFilter::AllowsClicks(const SceneObject& object) {
  return std::ranges::none_of(object.Components(), [](const auto& component) {
    const auto* filter = dynamic_cast<const IClickFilter*>(component.get());
    return filter != nullptr && component->IsRunning() && !filter->TakesClicks();
  });
}

void IClickFilter::NotifyRefused(const SceneObject& object) {
  for (const auto& component : object.Components()) {
    auto* filter = dynamic_cast<IClickFilter*>(component.get());
    if (filter != nullptr && component->IsRunning()) filter->OnClickRefused();
  }
}

}  // namespace Engine
