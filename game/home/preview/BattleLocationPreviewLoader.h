#pragma once

#include <cstdint>

#include "framework/assets/views/ObjectLoader.h"
#include "game/home/preview/lines/BattleLocationPreview.h"

namespace Zemlo {

struct PreviewLocationData {
  std::uint64_t LocationId = 0;  // the file id of a bundle
};

// Creates the view of a battle's lines: the built-in one, or one from a bundle.
class BattleLocationPreviewLoader : public BundleLoader<const PreviewLocationData, BattleLocationPreview> {
 public:
  static constexpr std::uint64_t DefaultLocation = 1;

  // Removes the previous location. The id 0 loads nothing.
  void Load(std::uint64_t locationId, const BeforeSetup& onLoaded);

 protected:
  std::uint64_t GetFileId(const PreviewLocationData& item) const override { return item.LocationId; }
  void SetupBundle(const std::shared_ptr<const PreviewLocationData>&, BattleLocationPreview&) override {}

 private:
  friend struct BattleLocationPreviewLoaderType;

  Ref<SceneObject> _defaultTemplate;
  Ref<BattleLocationPreview> _default;
};

}  // namespace Zemlo
