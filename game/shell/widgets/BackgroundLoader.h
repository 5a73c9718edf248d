#pragma once

#include <cstdint>

#include "game/shell/widgets/MultiObjectLoader.h"

namespace Zemlo {

struct BackgroundData {
  std::uint64_t FileId = 0;
};

// Added to the copy of a background template, which needs no component of its own.
class BackgroundInstance : public Component {};

// Instantiates a background that is a template.
class BackgroundBundleLoader : public BundleLoader<const BackgroundData, BackgroundInstance> {
 protected:
  std::uint64_t GetFileId(const BackgroundData& item) const override { return item.FileId; }
  void SetupBundle(const std::shared_ptr<const BackgroundData>&, BackgroundInstance&) override {}
  Ref<BackgroundInstance> InstantiateInstance(SceneObject* asset) override;
};

// Shows a background by its file id.
class BackgroundLoader : public MultiObjectLoader<const BackgroundData, BackgroundInstance> {
 public:
  void Load(BackgroundData data) { MultiObjectLoader::Load(std::make_shared<const BackgroundData>(data)); }

 protected:
  std::uint64_t GetFileId(const BackgroundData& data) const override { return data.FileId; }
};

}  // namespace Zemlo
