#include "framework/assets/preload/InitialAssetsPreloaderGenerator.h"

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {

TYPE(InitialAssetsPreloaderGenerator, Component) {}

void InitialAssetsPreloaderGenerator::Start() {
  if (!Services::Initialized()) return;
  ServiceLocator& core = *Services::Core();
  if (ICoroutineRunner* runner = core.CoroutineRunner()) {
    Create(core, GetConverter(), core.EventsHub, *runner, core.Logger->GetWrapper("INITIAL ASSETS"));
  }
}

}  // namespace Halvik
