/*
 * Hands out hidden copies of an icon and creates another when none is left. HideIcons must run
 * before a new round of GetIcon, or the copies already shown are not reused.
 */
#include "parts/view/widgets/HomeIconsManager.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/ResourceManager.h"

namespace Parts {

TYPE(HomeIconsManagerBase, Component) {
  Field("_icon", &HomeIconsManagerBase::_icon);
}

void HomeIconsManagerBase::HideIcons() {
  for (const Ref<SceneObject>& icon : _cache) ChangeActive(icon, false);
}

SceneObject& HomeIconsManagerBase::GetIcon() {
  // Destroyed copies leave null references, which must go before IsActive is called on them.
  std::erase_if(_cache, [](const Ref<SceneObject>& icon) { return !icon; });
  const auto hidden = std::ranges::find_if(_cache, [](const Ref<SceneObject>& icon) { return !icon->IsActive(); });
  if (hidden == _cache.end()) {
    const SceneObject& last = _cache.empty() ? *_icon : *_cache.back();
    SceneObject& icon = ResourceManager::InstantiateInactive(*_icon, _icon->Parent());
    // Keeps the copies in order behind the template: with the template at index 2, they get 3, 4
    // and 5.
    icon.SetSiblingIndex(last.SiblingIndex() + 1);
    _cache.emplace_back(&icon);
    icon.SetActive(true);
    return icon;
  }
  (*hidden)->SetActive(true);
  return **hidden;
}

}  // namespace Parts
