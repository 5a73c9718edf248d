/*
 * Registers the component as a scene service and passes cleaning requests on to a cleaner that is
 * built at the first request and then reused.
 */
#include "game/shell/assets/ResourcesCleaner.h"

#include "engine/base/Type.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/cleaning/ResourceCleanerLight.h"
#include "framework/core/FindService.h"

namespace Zemlo {

TYPE(ResourcesCleaner, Component) {}

// A smaller result means more frequent unloading. Low memory gives 1 on iOS and 4 elsewhere, high
// memory 4 and 11, and any other profile 2 and 8.
std::uint32_t ResourcesCleaner::UnloadFrequency(Platform platform, DeviceMemory memory) {
  const bool isIos = platform == Platform::IOS;
  if (memory == DeviceMemory::Low) return isIos ? 1 : 4;
  if (memory == DeviceMemory::High) return isIos ? 4 : 11;
  return isIos ? 2 : 8;
}

void ResourcesCleaner::Awake() {
  if (Services::Initialized()) Services::Core()->AddSceneService<IResourcesCleaner>(this);
}

IResourceCleaner& ResourcesCleaner::GetOrCreate() {
  if (!_cleaner) {
    const ServiceLocator& core = *Services::Core();
    // The loader and the frequency are read once, here, so the services must exist by the first
    // request.
    _cleaner = std::make_shared<ResourceCleanerLight>(
        core.Logger, FindService<AssetsLoader>(), core.TimestampGenerator,
        UnloadFrequency(DeviceInfo::Platform(), DeviceInfo::PerformanceProfile().GetMemoryProfile()));
  }
  return *_cleaner;
}

void ResourcesCleaner::Clean(std::function<void()> onFinished, bool force, bool forceResourcesUnload) {
  GetOrCreate().Clean(std::move(onFinished), force, forceResourcesUnload);
}

}  // namespace Zemlo
