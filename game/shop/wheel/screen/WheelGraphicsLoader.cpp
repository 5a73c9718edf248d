/*
 * Dresses the screen in the art of a bundle and undoes it again. Every change made while walking
 * through the bundle is recorded in one of three lists, from which ResetItems takes it back before
 * other art is applied or when a wheel has none.
 */
#include "game/shop/wheel/screen/WheelGraphicsLoader.h"

#include <ranges>

#include "framework/core/engine/SceneObjectExtensions.h"

namespace Zemlo {

TYPE(WheelGraphics, Component) {}
TYPE(WheelGraphicsLoader, ObjectLoader) {}

void WheelGraphicsLoader::RefreshData(const WheelData& wheel) {
  if (wheel.StaticChest && wheel.StaticChest->WheelAssetsBundleId() != 0) {
    LoadBundleAsync(wheel.StaticChest);
  } else {
    Clear();
    ResetItems();
  }
}

Ref<WheelGraphics> WheelGraphicsLoader::InstantiateInstance(SceneObject* asset) {
  Ref<WheelGraphics> instance = BundleLoader::InstantiateInstance(asset);
  if (!instance) return instance;
  // The old art must be undone first, or its sprites would be recorded as the original ones. If no
  // instance was created, the present look stays.
  ResetItems();
  SetupTransforms(*Host().Parent(), instance->Host());
  instance->Host().SetActive(false);
  return instance;
}

void WheelGraphicsLoader::SetupTransforms(SceneObject& target, SceneObject& source) {
  // SetParent below takes children away from the source, so the loop needs a list of its own.
  std::vector<SceneObject*> children;
  for (const auto& child : source.Children()) children.push_back(child.get());
  for (SceneObject* child : children) {
    if (SceneObject* counterpart = target.Find(child->Name())) {
      SetupAssets(*counterpart, *child);
      SetupTransforms(*counterpart, *child);
    } else {
      child->SetParent(&target);
      _additionalObjects.emplace_back(child);
    }
  }
}

void WheelGraphicsLoader::SetupAssets(SceneObject& target, const SceneObject& source) {
  if (!source.IsActive()) {
    _disabledObjects.emplace_back(&target);
    target.SetActive(false);
    return;
  }
  auto* to = target.GetComponent<Image>();
  const auto* from = source.GetComponent<Image>();
  if (to == nullptr || from == nullptr) return;
  _originalItems.push_back({.Target = to, .Sprite = to->CurrentSprite(), .Tint = to->Tint()});
  to->SetSprite(from->CurrentSprite());
  to->SetTint(from->Tint());
}

void WheelGraphicsLoader::ResetItems() {
  for (const Ref<SceneObject>& added : _additionalObjects) {
    if (added) added->Destroy();
  }
  for (const Ref<SceneObject>& disabled : _disabledObjects) ChangeActive(disabled, true);
  // If two objects changed the same image, the look recorded first is the true original, so it has
  // to be restored last.
  for (const Look& look : _originalItems | std::views::reverse) {
    if (!look.Target) continue;
    look.Target->SetSprite(look.Sprite);
    look.Target->SetTint(look.Tint);
  }
  _additionalObjects.clear();
  _disabledObjects.clear();
  _originalItems.clear();
}

}  // namespace Zemlo
