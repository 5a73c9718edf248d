#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/base/Promise.h"
#include "framework/core/EventsHub.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IMainThreadTicker.h"
#include "framework/core/Services.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/files/IFileStorage.h"
#include "framework/core/log/ILogFiles.h"
#include "framework/core/log/ILogPrinter.h"
#include "framework/core/log/Logger.h"
#include "framework/core/threads/IBackgroundWorker.h"
#include "framework/core/threads/IThreadPoolInfo.h"
#include "framework/core/time/Clocks.h"

namespace Halvik {

class EngineServicesWrapper;
class IApplicationController;
class ICallDelayer;
class ICoroutineRunner;
class IDevTools;
class ThreadPool;
class ThreadPoolMonitor;

// "1.24.3": two to four numbers.
struct Version {
  std::vector<std::int32_t> Numbers;

  static Version Parse(const std::string& text);  // throws std::invalid_argument
  auto operator<=>(const Version&) const = default;
};

// Dependencies of the core services. All are optional.
struct ServiceLocatorSetup {
  std::shared_ptr<ILogViewer> LogViewer;
  std::shared_ptr<IFileStorage> FileStorage;
  std::shared_ptr<IApplicationController> ApplicationController;
  bool MonitorThreads = false;  // record each thread's status history
  std::shared_ptr<ICallDelayer> CallDelayer;
  std::shared_ptr<IDevTools> DevTools;
  std::string GameVersion = "1.0";

  DeviceDescription Device;
  std::function<std::int32_t()> EngineFrame;
  std::shared_ptr<SteppedClock> Clock;  // replaces the real clocks
};

// Creates and provides the framework's services: core services as members, custom services by the exact type they were
// registered under. Main thread only, except for access to the core services.
class ServiceLocator : public IMainThreadTicker, public Tracked {
 public:
  // Creates the services and installs the locator in Services.
  static std::shared_ptr<ServiceLocator> Create(const ServiceLocatorSetup& setup);
  ~ServiceLocator() override;

  // Drains the main thread queue, stops background work and flushes the log. Returns false if a background action did
  // not stop in time; the process must then exit without destroying anything that action may use.
  bool Shutdown();

  const std::shared_ptr<IUnixTimeProvider> UnixTimeProvider;
  const std::shared_ptr<ITimestampGenerator> TimestampGenerator;
  const std::shared_ptr<IFrameCountProvider> FrameCountProvider;
  const std::shared_ptr<Halvik::Logger> Logger;
  const std::shared_ptr<ILogPrinter> LogPrinter;
  const std::shared_ptr<ILogReader> LogReader;
  const std::shared_ptr<ILogFilesCleaner> LogFilesCleaner;
  const std::shared_ptr<IApplicationController> ApplicationController;
  const std::shared_ptr<IBackgroundWorker> BackgroundWorker;
  const std::shared_ptr<ICallDelayer> CallDelayer;
  const std::shared_ptr<IDevTools> DevTools;
  const std::shared_ptr<Halvik::DeviceInfo> DeviceInfo;
  const std::shared_ptr<IFileStorage> FileStorage;
  const std::shared_ptr<IDispatcher> Dispatcher;
  const std::shared_ptr<IMainThreadChecker> MainThreadChecker;
  const std::shared_ptr<IThreadPoolInfo> ThreadPoolInfo;
  const std::shared_ptr<Halvik::EventsHub> EventsHub;
  const std::shared_ptr<Halvik::EngineServicesWrapper> EngineServicesWrapper;
  const std::string GameVersion;
  const Halvik::Version Version;

  // Returns null, without logging, until start-up has added the runner to the scene.
  ICoroutineRunner* CoroutineRunner() const;

  void AddTicker(std::shared_ptr<IMainThreadTicker> ticker);
  void RemoveTicker(const IMainThreadTicker* ticker);
  // Runs the tickers, starting with the dispatcher, thread pool and frame counter. An exception skips the remaining
  // tickers for this frame.
  void Tick() override;

  // Registers a service under the given type: AddService<INetworkClient>(client). Duplicates are rejected.
  template <class TTo>
  void AddService(std::shared_ptr<TTo> service) {
    static_assert(std::derived_from<TTo, ICustomService>);
    Add(typeid(TTo), service, service.get(), {});
  }
  // Registers a scene-owned service until it is destroyed: AddSceneService<ICoroutineRunner>(this).
  template <class TTo, class TService>
  void AddSceneService(TService* service) {
    static_assert(std::derived_from<TTo, ICustomService> && std::derived_from<TService, Tracked>);
    TTo* asKey = service;
    Add(typeid(TTo), std::shared_ptr<ICustomService>(std::shared_ptr<void>(), asKey), asKey, service);
  }

  // Logs an error and returns null if the service is not registered.
  template <class TService>
  TService* GetService() const {
    return static_cast<TService*>(Get(typeid(TService)));
  }
  // Returns null if the service is not registered.
  template <class TService>
  TService* TryGetService() const {
    return static_cast<TService*>(Find(typeid(TService)));
  }
  template <class TService>
  bool HasService() const {
    return Find(typeid(TService)) != nullptr;
  }
  template <class TService>
  void RemoveService() {
    if (Remove(typeid(TService))) LogServiceRemoved(typeid(TService));
  }
  // For a service that unregisters itself; logs only on error. Removes whichever instance is registered.
  template <class TService>
  void RemoveService(const TService* service) {
    if (service == nullptr) {
      Logger->Warning("trying to remove null service");
      return;
    }
    Remove(typeid(TService));
  }
  std::vector<ICustomService*> GetAllCustomServices() const;

  // Resolves with the service once it is registered.
  template <class TService>
  Promise<TService*> OnServiceCreated();

 private:
  struct CoreServices;
  struct Entry {
    std::shared_ptr<ICustomService> Service;
    void* AsKey = nullptr;  // the same object, as the type under which it is registered
    std::optional<Ref<const Tracked>> InScene;

    bool IsGone() const { return InScene && !*InScene; }
  };
  struct Waiting {
    std::type_index Key;
    std::function<void(void* service)> Resolve;
  };

  ServiceLocator(const ServiceLocatorSetup& setup, const CoreServices& core);
  void Add(const std::type_info& key, std::shared_ptr<ICustomService> service, void* asKey,
           std::optional<Ref<const Tracked>> inScene);
  void* Find(const std::type_info& key) const;
  void* Get(const std::type_info& key) const;
  bool Remove(const std::type_info& key);
  void LogServiceRemoved(const std::type_info& key) const;
  void OnShutDown();

  const std::shared_ptr<ThreadPool> _threadPool;
  const std::shared_ptr<ThreadPoolMonitor> _threadPoolMonitor;
  std::vector<std::shared_ptr<IMainThreadTicker>> _tickers;
  std::unordered_map<std::type_index, Entry> _services;
  std::vector<Waiting> _waiting;
};

template <class TService>
Promise<TService*> ServiceLocator::OnServiceCreated() {
  if (auto* service = TryGetService<TService>()) return Promise<TService*>::Resolved(service);
  Promise<TService*> promise;
  _waiting.push_back(
      {typeid(TService), [promise](void* service) { promise.Resolve(static_cast<TService*>(service)); }});
  return promise;
}

}  // namespace Halvik
