#pragma once

#include <algorithm>
#include <array>
#include <atomic>
#include <concepts>
#include <cstddef>
#include <cstring>
#include <memory>
#include <mutex>
#include <type_traits>
#include <vector>

#include "engine/base/Ref.h"
#include "framework/core/ILogger.h"

namespace Halvik {

// The payload of events that carry no data.
struct Empty {};

// A callback: a member function of a weakly held object, or a free function. Handlers are equal if they refer to the
// same function and object.
template <class T>
class WeakEventHandler {
 public:
  WeakEventHandler(std::nullptr_t) {}

  template <class C, class B, class R, class... A>
    requires(std::derived_from<C, B> && std::derived_from<C, Tracked> && sizeof...(A) <= 1)
  WeakEventHandler(C* target, R (B::*method)(A...))
      : _life(target), _target(target == nullptr ? nullptr : static_cast<B*>(target)) {
    if (target == nullptr) return;
    Keep(method);
    _invoke = [](const WeakEventHandler& handler, T& args) {
      auto method = handler.Kept<R (B::*)(A...)>();
      auto* target = static_cast<B*>(handler._target);
      if constexpr (sizeof...(A) == 0) {
        (target->*method)();
      } else {
        (target->*method)(args);
      }
    };
  }

  template <class R, class... A>
    requires(sizeof...(A) <= 1)
  WeakEventHandler(R (*function)(A...)) {
    if (function == nullptr) return;
    Keep(function);
    _invoke = [](const WeakEventHandler& handler, T& args) {
      auto function = handler.Kept<R (*)(A...)>();
      if constexpr (sizeof...(A) == 0) {
        function();
      } else {
        function(args);
      }
    };
  }

  // Wraps a captureless lambda. It can be unsubscribed only if the caller keeps the handler.
  template <class F>
    requires(std::is_class_v<F> && !std::same_as<F, WeakEventHandler> && requires(F function) { +function; })
  WeakEventHandler(F function) : WeakEventHandler(+function) {
    _isAnonymous = true;
  }

  bool IsNull() const { return _invoke == nullptr; }
  bool IsAnonymous() const { return _isAnonymous; }
  bool IsAlive() const { return _target == nullptr ? !IsNull() : !_life.IsOver(); }
  void Invoke(T& args) const {
    if (IsAlive()) _invoke(*this, args);
  }

  bool operator==(const WeakEventHandler& other) const {
    return _target == other._target && _life == other._life && _method == other._method;
  }

 private:
  using Method = std::array<std::byte, 16>;

  template <class M>
  void Keep(M method) {
    static_assert(sizeof(method) <= sizeof(Method));
    std::memcpy(_method.data(), &method, sizeof(method));
  }
  template <class M>
  M Kept() const {
    M method;
    std::memcpy(&method, _method.data(), sizeof(method));
    return method;
  }

  Life _life;
  void* _target = nullptr;
  Method _method{};
  void (*_invoke)(const WeakEventHandler&, T&) = nullptr;
  bool _isAnonymous = false;
};

// The subscription interface of an event.
template <class T = Empty>
class IWeakObservable {
 public:
  using Handler = WeakEventHandler<T>;

  // Returns true if the handler was not already subscribed. A subscription does not keep its target alive, so there is
  // no need to unsubscribe before destruction.
  bool Subscribe(const Handler& handler);
  template <class C, class M>
  bool Subscribe(C* target, M method) {
    return Subscribe(Handler(target, method));
  }

  void Unsubscribe(const Handler& handler);
  template <class C, class M>
  void Unsubscribe(C* target, M method) {
    Unsubscribe(Handler(target, method));
  }

 protected:
  using Handlers = std::vector<Handler>;
  // Allocated on first subscription, since most events of data objects have no handlers.
  struct List {
    std::mutex Lock;
    std::shared_ptr<Handlers> Items = std::make_shared<Handlers>();
    std::shared_ptr<ILogger> Logger;

    // Copy-on-write: a Raise in progress keeps the handlers it started with.
    Handlers& Change() {
      // Read the count through a copy: only modifying the count synchronizes with other threads.
      const bool isShared = std::shared_ptr(Items).use_count() > 2;
      if (isShared) Items = std::make_shared<Handlers>(*Items);
      return *Items;
    }
  };

  IWeakObservable() = default;
  IWeakObservable(const IWeakObservable&) {}
  IWeakObservable& operator=(const IWeakObservable&) { return *this; }
  ~IWeakObservable() { delete _list.load(std::memory_order_acquire); }

  List* Find() const { return _list.load(std::memory_order_acquire); }
  List& Make();

 private:
  std::atomic<List*> _list{nullptr};
};

// An event whose handlers are held weakly and called in subscription order on the raising thread. Handler exceptions
// propagate to the caller of Raise. A copy of an event has no handlers.
template <class T = Empty>
class WeakEvent : public IWeakObservable<T> {
 public:
  void Raise(T& args) const;
  void Raise(T&& args = T()) const { Raise(args); }

  void SetLogger(std::shared_ptr<ILogger> logger) { this->Make().Logger = std::move(logger); }
  std::size_t CountHandlers() const;
};

namespace Detail {
void WarnAboutHandler(const std::shared_ptr<ILogger>& logger, std::string_view text);
}

template <class T>
typename IWeakObservable<T>::List& IWeakObservable<T>::Make() {
  if (List* list = Find()) return *list;
  auto made = std::make_unique<List>();
  List* none = nullptr;
  return _list.compare_exchange_strong(none, made.get()) ? *made.release() : *none;
}

template <class T>
bool IWeakObservable<T>::Subscribe(const Handler& handler) {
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
  list.Change().push_back(handler);
  return true;
}

template <class T>
void IWeakObservable<T>::Unsubscribe(const Handler& handler) {
  List* list = Find();
  if (list == nullptr) return;
  std::lock_guard lock(list->Lock);
  std::erase(list->Change(), handler);
}

template <class T>
void WeakEvent<T>::Raise(T& args) const {
  auto* list = this->Find();
  if (list == nullptr) return;
  std::shared_ptr<typename WeakEvent::Handlers> items;
  {
    std::lock_guard lock(list->Lock);
    auto isDead = [](const auto& handler) { return !handler.IsAlive(); };
    if (std::ranges::any_of(*list->Items, isDead)) std::erase_if(list->Change(), isDead);
    items = list->Items;
  }
  // From here on a handler may destroy the event.
  for (const auto& handler : *items) handler.Invoke(args);
}

template <class T>
std::size_t WeakEvent<T>::CountHandlers() const {
  auto* list = this->Find();
  if (list == nullptr) return 0;
  std::lock_guard lock(list->Lock);
  return list->Items->size();
}

}  // namespace Halvik
