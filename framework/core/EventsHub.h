#pragma once

#include <memory>
#include <span>
#include <typeindex>
#include <unordered_map>

#include "framework/core/IEventData.h"
#include "framework/core/IEventListener.h"
#include "framework/core/WeakEvent.h"
#include "framework/core/threads/IDispatcher.h"

namespace Halvik {

// A publish/subscribe hub. Events are delivered on the main thread by the dispatcher, never inside Rise, in the order
// each thread raised them, to the listeners subscribed to the event's exact type at delivery time. Listeners are held
// weakly. An exception in a listener aborts that event only.
class EventsHub : public Tracked {
 public:
  EventsHub(const std::shared_ptr<ILogger>& logger, std::shared_ptr<IDispatcher> dispatcher);

  bool LoggingEnabled = false;

  // Main thread only: hub.Subscribe<DiskIsFullEventData>(this).
  template <class T, class TListener>
  void Subscribe(TListener* listener) {
    if (listener != nullptr) Subscribe(typeid(T), HandlerOf<T>(listener));
  }
  template <class T, class TListener>
  void Unsubscribe(TListener* listener) {
    if (listener != nullptr) Unsubscribe(typeid(T), HandlerOf<T>(listener));
  }

  // Any thread.
  void Rise(std::shared_ptr<IEventData> data);
  void Rise(std::span<const std::shared_ptr<IEventData>> multipleData);
  // Publishes to the listeners of T, regardless of the dynamic type of `data`.
  template <class T>
  void RiseAs(std::shared_ptr<T> data) {
    Rise(std::shared_ptr<void>(std::move(data)), typeid(T));
  }
  // Publishes a value embedded in another object. `data` must point to exactly `type` and keep its owner alive.
  void Rise(std::shared_ptr<void> data, const std::type_info& type);

 private:
  template <class T, class TListener>
  static WeakEventHandler<T> HandlerOf(TListener* listener) {
    return WeakEventHandler<T>(listener, &IEventListener<T>::OnEvent);
  }
  void Subscribe(const std::type_info& type, const WeakHandlerBase& handler);
  void Unsubscribe(const std::type_info& type, const WeakHandlerBase& handler);
  void Deliver(void* data, const std::type_info& type);

  std::shared_ptr<ILogger> _logger;
  std::shared_ptr<IDispatcher> _dispatcher;
  std::unordered_map<std::type_index, WeakEventBase> _events;
};

}  // namespace Halvik
