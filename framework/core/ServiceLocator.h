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

// What the services are made of. Whatever is left out is simply not there.
struct ServiceLocatorSetup {
  std::shared_ptr<ILogViewer> LogViewer;
  std::shared_ptr<IFileStorage> FileStorage;
  std::shared_ptr<IApplicationController> ApplicationController;
  bool MonitorThreads = false;  // threads remember when they worked
  std::shared_ptr<ICallDelayer> CallDelayer;
  std::shared_ptr<IDevTools> DevTools;
  std::string GameVersion = "1.0";

  DeviceDescription Device;
  std::function<std::int32_t()> EngineFrame;
  std::shared_ptr<SteppedClock> Clock;  // in the place of the real clocks
};

// The one place where the framework's services are made and found: the core ones by name, the custom ones by the exact
// type under which they were registered. Main thread, but for the core services themselves.
class ServiceLocator : public IMainThreadTicker, public Tracked {
 public:
  // Makes the services and hands them to Services.
  static std::shared_ptr<ServiceLocator> Create(const ServiceLocatorSetup& setup);
  ~ServiceLocator() override;

  // Runs what is left for the main thread, ends the background work and writes out the log. False when an action still
  // does not heed its end after a moment: then the process must be left without destroying what it may use.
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

  // None, and no word, before start-up has put it into the scene.
  ICoroutineRunner* CoroutineRunner() const;

  void AddTicker(std::shared_ptr<IMainThreadTicker> ticker);
  void RemoveTicker(const IMainThreadTicker* ticker);
  // Runs the tickers: dispatcher, thread pool and frame counter first. One that throws ends this frame's round.
  void Tick() override;

  // Registers a service under the type named: AddService<INetworkClient>(client). The first one of a type stays.
  template <class TTo>
  void AddService(std::shared_ptr<TTo> service) {
    static_assert(std::derived_from<TTo, ICustomService>);
    Add(typeid(TTo), service, service.get(), {});
  }
  // For a service that lives in the scene: it is found until it is destroyed. AddSceneService<ICoroutineRunner>(this).
  template <class TTo, class TService>
  void AddSceneService(TService* service) {
    static_assert(std::derived_from<TTo, ICustomService> && std::derived_from<TService, Tracked>);
    TTo* asKey = service;
    Add(typeid(TTo), std::shared_ptr<ICustomService>(std::shared_ptr<void>(), asKey), asKey, service);
  }

  // None, and an error, when there is no such service.
  template <class TService>
  TService* GetService() const {
    return static_cast<TService*>(Get(typeid(TService)));
  }
  // None, and no word.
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
  // For a service that takes itself out: no word unless something is wrong. Removes whichever one is registered.
  template <class TService>
  void RemoveService(const TService* service) {
    if (service == nullptr) return Logger->Warning("trying to remove null service");
    Remove(typeid(TService));
  }
  std::vector<ICustomService*> GetAllCustomServices() const;

  // The service as soon as it is registered.
  template <class TService>
  Promise<TService*> OnServiceCreated();

 private:
  struct Made;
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

  ServiceLocator(const ServiceLocatorSetup& setup, const Made& made);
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
