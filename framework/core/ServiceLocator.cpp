/*
 * Builds the core services in one pass, publishes them through Services, and keeps a table of
 * custom services keyed by registered type. Create fills a temporary CoreServices, whose shared
 * pointers the constructor copies into the locator's members. From then on Tick drives the
 * per-frame work, while Add, Find and Remove serve the templates in the header. A request for a
 * service that is not there yet waits in _waiting until Add resolves it. Shutdown may run more
 * than once, as both Services and the destructor call it.
 */
#include "framework/core/ServiceLocator.h"

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "engine/base/Values.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/IDevTools.h"
#include "framework/core/engine/EngineServicesWrapper.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/core/log/LogIo.h"
#include "framework/core/threads/BackgroundWorker.h"
#include "framework/core/threads/Dispatcher.h"
#include "framework/core/threads/ThreadPool.h"
#include "framework/core/threads/ThreadPoolMonitor.h"

namespace Halvik {

// Each pass reads the number between start and the next dot; the last pass finds no dot, and npos
// ends the loop. "1.24.3" gives {1, 24, 3}, while "1" and "1.2.3.4.5" throw.
Version Version::Parse(const std::string& text) {
  Version version;
  std::size_t start = 0, dot = 0;
  for (; dot != std::string::npos; start = dot + 1) {
    dot = text.find('.', start);
    std::int32_t number = 0;
    const bool isNumber = ReadTextForm(std::string_view(text).substr(start, dot - start), number) && number >= 0;
    if (!isNumber || version.Numbers.size() == 4) throw std::invalid_argument("not a version: " + text);
    version.Numbers.push_back(number);
  }
  if (version.Numbers.size() < 2) throw std::invalid_argument("not a version: " + text);
  return version;
}

// The core services, constructed in dependency order.
struct ServiceLocator::CoreServices {
  // With a test clock, Unix and Start are the same object, so both step together.
  explicit CoreServices(const ServiceLocatorSetup& setup)
      : Unix(setup.Clock ? std::shared_ptr<IUnixTimeProvider>(setup.Clock)
                         : std::make_shared<Halvik::UnixTimeProvider>()),
        Start(setup.Clock ? std::shared_ptr<ITimestampGenerator>(setup.Clock)
                          : std::make_shared<Halvik::TimestampGenerator>()),
        Frames(std::make_shared<Halvik::FrameCountProvider>(setup.EngineFrame)),
        Logger(std::make_shared<Halvik::Logger>(Unix, Start, Frames, setup.FileStorage, setup.LogViewer)),
        Dispatcher(std::make_shared<Halvik::Dispatcher>(setup.ApplicationController)),
        // Threads run in real time, so stepping a test clock must not make them look slow.
        Pool(std::make_shared<ThreadPool>(Logger, setup.Clock ? std::make_shared<Halvik::TimestampGenerator>() : Start,
                                          setup.MonitorThreads)),
        Worker(std::make_shared<Halvik::BackgroundWorker>(Pool, Dispatcher, Logger)),
        Log(Logger->Initialize(Worker)),
        Monitor(std::make_shared<ThreadPoolMonitor>(Logger, setup.ApplicationController, Pool)),
        Hub(std::make_shared<Halvik::EventsHub>(Logger, Dispatcher)) {
    const bool isForDevelopers = setup.DevTools && setup.DevTools->Enabled();
    Hub->LoggingEnabled = isForDevelopers;
    Device = std::make_shared<Halvik::DeviceInfo>(isForDevelopers, setup.Device);
  }

  // Members are initialized in this order, whatever the initializer list says, so each must stay
  // below those it is built from: Logger takes Unix, Start and Frames, Pool takes Logger, and
  // Worker takes Pool, Dispatcher and Logger.
  std::shared_ptr<IUnixTimeProvider> Unix;
  std::shared_ptr<ITimestampGenerator> Start;
  std::shared_ptr<Halvik::FrameCountProvider> Frames;
  std::shared_ptr<Halvik::Logger> Logger;
  std::shared_ptr<Halvik::Dispatcher> Dispatcher;
  std::shared_ptr<ThreadPool> Pool;
  std::shared_ptr<Halvik::BackgroundWorker> Worker;
  std::shared_ptr<LogIo> Log;
  std::shared_ptr<ThreadPoolMonitor> Monitor;
  std::shared_ptr<Halvik::EventsHub> Hub;
  std::shared_ptr<Halvik::DeviceInfo> Device;
};

std::shared_ptr<ServiceLocator> ServiceLocator::Create(const ServiceLocatorSetup& setup) {
  std::shared_ptr<ServiceLocator> locator(new ServiceLocator(setup, CoreServices(setup)));
  // Shuts down the previous locator, if any, before this one becomes current.
  Services::SetServiceLocator(locator);
  return locator;
}

// An invalid GameVersion makes Parse throw here, before the quit callback is added and before
// Create can publish the locator.
ServiceLocator::ServiceLocator(const ServiceLocatorSetup& setup, const CoreServices& core)
    : UnixTimeProvider(core.Unix),
      TimestampGenerator(core.Start),
      FrameCountProvider(core.Frames),
      Logger(core.Logger),
      LogPrinter(core.Logger),
      LogReader(core.Log),
      LogFilesCleaner(std::make_shared<Halvik::LogFilesCleaner>(core.Log)),
      ApplicationController(setup.ApplicationController),
      BackgroundWorker(core.Worker),
      CallDelayer(setup.CallDelayer),
      DevTools(setup.DevTools),
      DeviceInfo(core.Device),
      FileStorage(setup.FileStorage),
      Dispatcher(core.Dispatcher),
      MainThreadChecker(core.Dispatcher),
      ThreadPoolInfo(core.Pool),
      EventsHub(core.Hub),
      EngineServicesWrapper(std::make_shared<Halvik::EngineServicesWrapper>()),
      GameVersion(setup.GameVersion),
      Version(Halvik::Version::Parse(setup.GameVersion)),
      _threadPool(core.Pool),
      _threadPoolMonitor(core.Monitor),
      _tickers{core.Dispatcher, core.Pool, core.Frames} {
  if (ApplicationController) ApplicationController->AddOnApplicationQuit({this, &ServiceLocator::OnShutDown});
  Logger->Info("Halvik Core Service Locator created");
}

ServiceLocator::~ServiceLocator() {
  Shutdown();
}

// On application quit only the pool is told to stop; the dispatcher, the wait and the log are left
// to Shutdown.
void ServiceLocator::OnShutDown() {
  _threadPool->Shutdown();
}

bool ServiceLocator::Shutdown() {
  constexpr std::chrono::milliseconds aMoment(500);
  // The cast holds because the constructor sets this member from core.Dispatcher, which is a
  // Halvik::Dispatcher.
  static_cast<Halvik::Dispatcher&>(*Dispatcher).Shutdown();
  _threadPool->Shutdown();
  // The wait is bounded, so a background action that does not stop cannot hold up the exit for
  // long.
  const bool hasEnded = _threadPool->WaitForEnd(aMoment);
  _threadPool->Tick();  // logs any remaining exceptions
  // Comes last, because the steps above may still log.
  Logger->Shutdown();
  return hasEnded;
}

ICoroutineRunner* ServiceLocator::CoroutineRunner() const {
  return TryGetService<ICoroutineRunner>();
}

void ServiceLocator::AddTicker(std::shared_ptr<IMainThreadTicker> ticker) {
  if (!ticker) return;
  // Compares pointers, so two tickers of the same type can both be registered.
  if (std::ranges::find(_tickers, ticker) != _tickers.end()) {
    Logger->Error(Format("IMainThreadTicker {0} already present, skipping...", FullTypeName(typeid(*ticker))));
    return;
  }
  _tickers.push_back(std::move(ticker));
}

void ServiceLocator::RemoveTicker(const IMainThreadTicker* ticker) {
  auto at = std::ranges::find(_tickers, ticker, &std::shared_ptr<IMainThreadTicker>::get);
  if (at != _tickers.end()) _tickers.erase(at);
}

void ServiceLocator::Tick() {
  // Iterate by index and hold a reference: a ticker may add or remove tickers.
  for (std::size_t i = 0; i < _tickers.size(); ++i) {
    // The size is read again on each pass, so a ticker added during the loop already runs in this
    // frame.
    const std::shared_ptr<IMainThreadTicker> ticker = _tickers[i];
    ticker->Tick();
  }
}

// asKey is the service pointer already converted to the key type. It is stored beside the
// ICustomService pointer because the templates cast it from void* straight back to that type,
// which would be wrong for a pointer to another base.
void ServiceLocator::Add(const std::type_info& key, std::shared_ptr<ICustomService> service, void* asKey,
                         std::optional<Ref<const Tracked>> inScene) {
  if (!service) {
    Logger->Warning("not adding null service");
    return;
  }
  const std::type_info& type = typeid(*service);
  const std::string name =
      std::string(FullTypeName(type)) + (type == key ? "" : " as " + std::string(FullTypeName(key)));
  if (Find(key) != nullptr) {
    Logger->Error("service already added, skipping: " + name);
    return;
  }
  // Find ignores an entry whose scene object is gone, so one may still be in the map under this
  // key. A plain insert would keep it; this replaces it.
  _services.insert_or_assign(key, Entry{std::move(service), asKey, std::move(inScene)});
  Logger->Info("added custom service: " + name);

  // Remove the waiters first, because their callbacks may request other services.
  auto others = std::ranges::stable_partition(_waiting, [&](const Waiting& one) { return one.Key != key; });
  // The partition moved the waiters for this key to the end without changing their order, so they
  // are resolved in the order they asked.
  std::vector<Waiting> resolved(std::move_iterator(others.begin()), std::move_iterator(others.end()));
  _waiting.erase(others.begin(), others.end());
  for (Waiting& one : resolved) one.Resolve(asKey);
}

void* ServiceLocator::Find(const std::type_info& key) const {
  auto at = _services.find(key);
  return at == _services.end() || at->second.IsGone() ? nullptr : at->second.AsKey;
}

void* ServiceLocator::Get(const std::type_info& key) const {
  void* service = Find(key);
  if (service == nullptr) Logger->Error(Format("cannot find service: {0}", FullTypeName(key)));
  return service;
}

bool ServiceLocator::Remove(const std::type_info& key) {
  const auto removed = _services.extract(key);  // its destructor may ask for services
  if (!removed) Logger->Warning(Format("custom service not found: {0}", FullTypeName(key)));
  return !removed.empty();
}

void ServiceLocator::LogServiceRemoved(const std::type_info& key) const {
  Logger->Info(Format("custom service removed: {0}", FullTypeName(key)));
}

// The order is that of the hash map, so it is unspecified. The raw pointers do not keep the
// services alive.
std::vector<ICustomService*> ServiceLocator::GetAllCustomServices() const {
  std::vector<ICustomService*> all;
  for (const auto& [key, entry] : _services) {
    if (!entry.IsGone()) all.push_back(entry.Service.get());
  }
  return all;
}

}  // namespace Halvik
