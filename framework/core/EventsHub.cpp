/*
 * Queues events on the dispatcher and hands them to listeners looked up by type. The Rise
 * overloads reduce an event to an untyped pointer and its type, and Deliver finds the subscribers
 * when the queued task runs.
 */
#include "framework/core/EventsHub.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/LoggerWrapper.h"

namespace Halvik {

namespace {

// Formats an event for the log: as JSON if its type is reflected, otherwise as the type name.
std::string TextOfEvent(const void* data, const std::type_info& type) {
  const Type* table = Type::Find(type);
  if (table == nullptr) return std::string(FullTypeName(type));
  JsonWriter writer;
  writer.Members(*table, data);
  return writer.Take();
}

}  // namespace

EventsHub::EventsHub(const std::shared_ptr<ILogger>& logger, std::shared_ptr<IDispatcher> dispatcher)
    : _logger(std::make_shared<LoggerWrapper>(logger, "EVENTS_HUB")), _dispatcher(std::move(dispatcher)) {}

void EventsHub::Rise(std::shared_ptr<IEventData> data) {
  if (!data) {
    Rise(nullptr, typeid(void));
    return;
  }
  // Listeners receive an untyped pointer, so it must address the complete object, not its
  // IEventData base, which may lie at an offset. The new pointer shares ownership with the
  // original. Address and type are taken before data is moved.
  void* whole = dynamic_cast<void*>(data.get());
  const std::type_info& type = typeid(*data);
  Rise(std::shared_ptr<void>(std::move(data), whole), type);
}

void EventsHub::Rise(std::span<const std::shared_ptr<IEventData>> multipleData) {
  if (multipleData.empty()) {
    _logger->Warning("multiple events is null or empty");
    return;
  }
  if (LoggingEnabled) _logger->Info(Format("rising multiple events, count: {0}", multipleData.size()));
  for (const auto& data : multipleData) Rise(data);
}

void EventsHub::Rise(std::shared_ptr<void> data, const std::type_info& type) {
  if (!_dispatcher) return;
  // The type can be captured by reference because type_info objects live until the program ends.
  // The hub is held as a Ref and tested, so an event still queued when the hub is destroyed is
  // dropped.
  _dispatcher->TryExecuteOnMainThreadAsync([self = Ref(this), data = std::move(data), &type] {
    if (self) self->Deliver(data.get(), type);
  });
}

void EventsHub::Subscribe(const std::type_info& type, const WeakHandlerBase& handler) {
  _events[type].Subscribe(handler);
}

void EventsHub::Unsubscribe(const std::type_info& type, const WeakHandlerBase& handler) {
  // A lookup with find avoids creating an empty entry for a type that was never subscribed.
  auto event = _events.find(type);
  if (event != _events.end()) event->second.Unsubscribe(handler);
}

void EventsHub::Deliver(void* data, const std::type_info& type) {
  if (data == nullptr) {
    _logger->Warning("neglecting null event");
    return;
  }
  if (LoggingEnabled) _logger->Info(Format("rising event: {0}\n{1}", ShortTypeName(type), TextOfEvent(data, type)));
  auto event = _events.find(type);
  if (event != _events.end()) event->second.Raise(data);
}

}  // namespace Halvik
