/*
 * Stores an event's handlers in a list created on first use and calls them without keeping their
 * targets alive. Subscribe and Unsubscribe change the list under its lock. Raise takes a snapshot
 * under the lock and calls the handlers outside it, so a handler may subscribe, unsubscribe or
 * raise again without a deadlock.
 */
#include "framework/core/WeakEvent.h"

#include <algorithm>
#include <mutex>
#include <utility>
#include <vector>

namespace Halvik {

void Detail::WarnAboutHandler(const std::shared_ptr<ILogger>& logger, std::string_view text) {
  (logger ? logger : LoggerFor("WEAK_EVENT"))->Warning(text);
}

WeakHandlerBase::WeakHandlerBase(const Tracked* owner, void* target, const void* method, std::size_t size,
                                 Invoker invoke)
    : _life(owner), _target(target), _invoke(invoke) {
  // The bytes beyond size stay zero, so operator== can compare the whole array.
  if (invoke != nullptr) std::memcpy(_method.data(), method, size);
}

struct WeakEventBase::List {
  using Handlers = std::vector<WeakHandlerBase>;

  std::mutex Lock;
  std::shared_ptr<Handlers> Items = std::make_shared<Handlers>();
  std::shared_ptr<ILogger> Logger;

  // Copy-on-write: a Raise in progress keeps the handlers it started with.
  Handlers& Change() {
    // Read the count through a copy: only modifying the count synchronizes with other threads.
    const bool isShared = std::shared_ptr(Items).use_count() > 2;
    // The member and the temporary copy make two owners; a third is a Raise in progress.
    if (isShared) Items = std::make_shared<Handlers>(*Items);
    return *Items;
  }
};

WeakEventBase::List& WeakEventBase::Make() {
  if (List* list = Find()) return *list;
  auto made = std::make_unique<List>();
  List* none = nullptr;
  // If another thread stored its list first, the exchange puts that pointer into none, and the
  // list made here is freed.
  return _list.compare_exchange_strong(none, made.get()) ? *made.release() : *none;
}

void WeakEventBase::Delete(List* list) {
  delete list;
}

bool WeakEventBase::Subscribe(const WeakHandlerBase& handler) {
  List& list = Make();
  if (handler.IsNull()) {
    Detail::WarnAboutHandler(list.Logger, "handler is null");
    return false;
  }
  if (handler.IsAnonymous()) {
    Detail::WarnAboutHandler(list.Logger, "anonymous handler, possible bug after GC.Collect");
  }
  std::lock_guard lock(list.Lock);
  if (std::ranges::find(*list.Items, handler) != list.Items->end()) return false;
  List::Handlers& items = list.Change();
  // An event that is hardly ever raised must not collect the handlers of destroyed objects.
  if (items.size() == items.capacity()) {
    std::erase_if(items, [](const WeakHandlerBase& other) { return !other.IsAlive(); });
  }
  items.push_back(handler);
  return true;
}

void WeakEventBase::Unsubscribe(const WeakHandlerBase& handler) {
  List* list = Find();
  if (list == nullptr) return;
  std::lock_guard lock(list->Lock);
  std::erase(list->Change(), handler);
}

void WeakEventBase::Raise(void* args) const {
  List* list = Find();
  if (list == nullptr) return;
  std::shared_ptr<List::Handlers> items;
  {
    std::lock_guard lock(list->Lock);
    auto isDead = [](const WeakHandlerBase& handler) { return !handler.IsAlive(); };
    // Change may copy the list, so it is called only when there is something to erase.
    if (std::ranges::any_of(*list->Items, isDead)) std::erase_if(list->Change(), isDead);
    // Invoke checks the target again, so an object destroyed by an earlier handler is skipped, but
    // a handler unsubscribed meanwhile is still called.
    items = list->Items;
  }
  // From here on a handler may destroy the event.
  for (const WeakHandlerBase& handler : *items) handler.Invoke(args);
}

void WeakEventBase::SetLogger(std::shared_ptr<ILogger> logger) {
  Make().Logger = std::move(logger);
}

// The count may include handlers of destroyed objects that no Raise or Subscribe has removed yet.
std::size_t WeakEventBase::CountHandlers() const {
  List* list = Find();
  if (list == nullptr) return 0;
  std::lock_guard lock(list->Lock);
  return list->Items->size();
}

}  // namespace Halvik
