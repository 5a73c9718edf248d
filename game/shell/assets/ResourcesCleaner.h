#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/Component.h"
#include "framework/assets/cleaning/IResourceCleaner.h"
#include "framework/core/device/DeviceInfo.h"
#include "game/shell/contracts/services/IResourcesCleaner.h"

namespace Zemlo {

// The IResourcesCleaner service. Devices with less memory free their unused assets more often.
class ResourcesCleaner : public Component, public IResourcesCleaner {
 public:
  static std::uint32_t UnloadFrequency(Platform platform, DeviceMemory memory);

  IResourceCleaner& GetOrCreate();
  void Clean(std::function<void()> onFinished, bool force, bool forceResourcesUnload) override;

 protected:
  void Awake() override;

 private:
  std::shared_ptr<IResourceCleaner> _cleaner;
};

}  // namespace Zemlo
