/*
 * Swaps the location view, instantiating the built-in template at once or loading a bundle
 * asynchronously.
 */
#include "game/home/preview/BattleLocationPreviewLoader.h"

namespace Zemlo {

TYPE(BattleLocationPreviewLoader, ObjectLoader) {
  Field("_defaultTemplate", &BattleLocationPreviewLoader::_defaultTemplate);
}

void BattleLocationPreviewLoader::Load(std::uint64_t locationId, const BeforeSetup& onLoaded) {
  Clear();
  // The built-in instance is held apart from the bundles, so it is destroyed here. The exchange
  // empties the reference first.
  if (_default) DestroyInstance(*std::exchange(_default, nullptr));
  if (locationId == 0) return;
  if (locationId != DefaultLocation) {
    LoadBundleAsync(std::make_shared<const PreviewLocationData>(locationId), onLoaded);
    return;
  }
  Host().SetActive(true);
  _default = InstantiateInstance(_defaultTemplate.Get());
  if (_default) onLoaded(*_default);
}

}  // namespace Zemlo
