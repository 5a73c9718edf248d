/*
 * Builds the service locator and the components that drive it when the scene awakes. Awake runs
 * Initialize, with any override, and then starts the engine services, which need the coroutine
 * runner registered there. Initialize creates the locator first, then adds components to its host,
 * and calls the platform's function last, so that function can use the whole framework. From then
 * on TickBehaviour passes each of its updates to the locator.
 */
#include "framework/core/engine/HalvikInitializer.h"

#include "engine/app/Application.h"
#include "engine/base/Format.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/IDevTools.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ApplicationController.h"
#include "framework/core/engine/CallDelayer.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/core/engine/DoNotDestroyOnLoad.h"
#include "framework/core/engine/EngineDevice.h"
#include "framework/core/engine/EngineLogsConnector.h"
#include "framework/core/engine/EngineServicesWrapper.h"
#include "framework/core/files/FileStorage.h"

namespace Halvik {

namespace {

constexpr std::int32_t KeptLogFiles = 4;  // not counting the current one

class DevTools : public IDevTools {
 public:
  bool Enabled() const override { return Application::IsDevelopmentBuild(); }
};

// Ticks the services before any other component of the frame runs.
class TickBehaviour : public Component {
 public:
  void Setup(std::function<void()> action) { _action = std::move(action); }

 private:
  void Update() override {
    if (_action) _action();
  }
  int ExecutionOrder() const override { return std::numeric_limits<int>::min(); }

  std::function<void()> _action;
};

// A local static is built on first use, so SetPlatform also works during the static initialization
// of another source file.
std::function<void(ServiceLocator&)>& AddPlatformServices() {
  static std::function<void(ServiceLocator&)> add;
  return add;
}

}  // namespace

void HalvikInitializer::SetPlatform(std::function<void(ServiceLocator&)> addServices) {
  AddPlatformServices() = std::move(addServices);
}

void HalvikInitializer::Awake() {
  Initialize();
  if (ServiceLocator* services = Services::Internal()) services->EngineServicesWrapper->Initialize();
}

void HalvikInitializer::Initialize() {
  // Created here and kept in a local because it is set up in two steps: the locator needs it now,
  // but the runner it depends on is added only after the locator exists.
  auto callDelayer = std::make_shared<Halvik::CallDelayer>();
  const auto services = ServiceLocator::Create({
      .FileStorage = std::make_shared<FileStorage>(Application::DataFolder()),
      .ApplicationController = std::make_shared<ApplicationController>(),
      .CallDelayer = callDelayer,
      .DevTools = std::make_shared<DevTools>(),
      .GameVersion = GameVersion(),
      .Device = DescribeEngineDevice(),
      .EngineFrame = Time::FrameCount,
  });
  // Needs the locator's LogPrinter, so it cannot be passed to Create. It comes before the
  // components so that console messages they cause are logged too.
  services->AddService(std::make_shared<EngineLogsConnector>(services->LogPrinter));

  Host().AddComponent<DoNotDestroyOnLoad>();
  auto& runner = Host().AddComponent<CoroutineRunner>();
  services->AddSceneService<ICoroutineRunner>(&runner);
  callDelayer->Initialize(&runner, services->MainThreadChecker, services->Dispatcher, services->Logger);
  // The reference is tested on each update, so ticking ends once the locator is gone.
  Host().AddComponent<TickBehaviour>().Setup([locator = Ref(services.get())] {
    if (locator) locator->Tick();
  });

  services->Logger->Info("Halvik initialized, game version " + GameVersion());
  services->Logger->Info(services->DeviceInfo->ToString());
  const std::int32_t removed = services->LogFilesCleaner->CleanUp(KeptLogFiles);
  if (removed > 0) services->Logger->Info(Format("removed old log files count: {0}", removed));

  // Empty if SetPlatform was not called, in which case nothing is added.
  if (const auto& addPlatformServices = AddPlatformServices()) addPlatformServices(*services);
}

}  // namespace Halvik
