/*
 * Finds the view for a reward by asking the templates in list order, where the first that accepts
 * the config wins. The registry offers itself as a scene service on waking, and CanShow looks it
 * up there.
 */
#include "game/config/rewards/Items.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"

namespace Zemlo {

TYPE(ItemExtension, Component) {}
TYPE(ItemBase, Component) {
  Field("_extensions", &ItemBase::_extensions);
}
TYPE(Items, Component) {
  Field("_templates", &Items::_templates);
}

void ItemBase::SetupExtensions(IItemConfig& config) const {
  for (const Ref<ItemExtension>& extension : _extensions) {
    // Empty references are skipped.
    if (extension) extension->Setup(config);
  }
}

ItemBase* Items::GetTemplate(const IItemConfig* config) const {
  if (config == nullptr) return nullptr;
  for (const Ref<ItemBase>& one : _templates) {
    if (one && one->IsValid(*config)) return one.Get();
  }
  return nullptr;
}

bool Items::CanShow(const IItemConfig* config) {
  const auto* views = FindService<Items>();
  return views != nullptr && views->IsValid(config);
}

void Items::Awake() {
  if (Services::Initialized()) Services::Core()->AddSceneService<Items>(this);
}
void Items::OnDestroy() {
  // Another instance may have been registered since, and its entry must stay.
  if (FindService<Items>() == this) {
    Services::Core()->RemoveService<Items>();
  }
}

}  // namespace Zemlo
