#pragma once

#include <algorithm>
#include <array>
#include <atomic>
#include <concepts>
#include <cstddef>
#include <cstring>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Ref.h"
#include "framework/core/ILogger.h"

namespace Halvik {

// The payload of events that carry no data.
struct Empty {};

namespace Detail {
void WarnAboutHandler(const std::shared_ptr<ILogger>& logger, std::string_view text);
}

// The parts of WeakEventHandler and WeakEvent that do not depend on the argument's type, compiled only once.
class WeakHandlerBase {
 public:
  bool IsNull() const { return _invoke == nullptr; }
  bool IsAnonymous() const { return _isAnonymous; }
  bool IsAlive() const { return _target == nullptr ? !IsNull() : !_life.IsOver(); }

  void Invoke(void* args) const {
    if (IsAlive()) _invoke(*this, args);
  }

  bool operator==(const WeakHandlerBase& other) const {
    return _target == other._target && _life == other._life && _method == other._method;
  }

 protected:
  using Invoker = void (*)(const WeakHandlerBase& handler, void* args);

  WeakHandlerBase() = default;
  // `target` is null for a free function. `method` points to the function pointer.
  WeakHandlerBase(const Tracked* owner, void* target, const void* method, std::size_t size, Invoker invoke);

  template <class M>
  M Method() const {
    M method;
    static_assert(sizeof(method) <= sizeof(_method));
    std::memcpy(&method, _method.data(), sizeof(method));
    return method;
  }
  void* Target() const { return _target; }

  bool _isAnonymous = false;

 private:
  Life _life;
  void* _target = nullptr;
  std::array<std::byte, 16> _method{};
  Invoker _invoke = nullptr;
};

class WeakEventBase {
 public:
  WeakEventBase() = default;
  WeakEventBase(const WeakEventBase&) {}
  WeakEventBase& operator=(const WeakEventBase&) { return *this; }
  ~WeakEventBase() {
    if (List* list = Find()) Delete(list);
  }

  bool Subscribe(const WeakHandlerBase& handler);
  void Unsubscribe(const WeakHandlerBase& handler);
  void Raise(void* args) const;
  void SetLogger(std::shared_ptr<ILogger> logger);
  std::size_t CountHandlers() const;

 private:
  struct List;

  List* Find() const { return _list.load(std::memory_order_acquire); }
  List& Make();
  static void Delete(List* list);

  // Allocated on first subscription, since most events of data objects have no handlers.
  std::atomic<List*> _list{nullptr};
};

// A callback: a member function of a weakly held object, or a free function. Handlers are equal if they refer to the
// same function and object.
template <class T>
class WeakEventHandler : public WeakHandlerBase {
 public:
  WeakEventHandler(std::nullptr_t) {}

  template <class C, class B, class R, class... A>
    requires(std::derived_from<C, B> && std::derived_from<C, Tracked> && sizeof...(A) <= 1)
  WeakEventHandler(C* target, R (B::*method)(A...))
      : WeakHandlerBase(target, static_cast<B*>(target), &method, sizeof(method),
                        target == nullptr ? nullptr : &CallMethod<B, R, A...>) {}

  template <class R, class... A>
    requires(sizeof...(A) <= 1)
  WeakEventHandler(R (*function)(A...))
      : WeakHandlerBase(nullptr, nullptr, &function, sizeof(function),
                        function == nullptr ? nullptr : &CallFunction<R, A...>) {}

  // Wraps a captureless lambda. It can be unsubscribed only if the caller keeps the handler.
  template <class F>
    requires(std::is_class_v<F> && !std::same_as<F, WeakEventHandler> && requires(F function) { +function; })
  WeakEventHandler(F function) : WeakEventHandler(+function) {
    _isAnonymous = true;
  }

  void Invoke(T& args) const { WeakHandlerBase::Invoke(const_cast<std::remove_const_t<T>*>(&args)); }

 private:
  template <class B, class R, class... A>
  static void CallMethod(const WeakHandlerBase& handler, void* args) {
    const auto& self = static_cast<const WeakEventHandler&>(handler);
    auto method = self.template Method<R (B::*)(A...)>();
    auto* target = static_cast<B*>(self.Target());
    if constexpr (sizeof...(A) == 0) {
      (target->*method)();
    } else {
      (target->*method)(*static_cast<T*>(args));
    }
  }
  template <class R, class... A>
  static void CallFunction(const WeakHandlerBase& handler, void* args) {
    auto function = static_cast<const WeakEventHandler&>(handler).template Method<R (*)(A...)>();
    if constexpr (sizeof...(A) == 0) {
      function();
    } else {
      function(*static_cast<T*>(args));
    }
  }
};

// The subscription interface of an event.
template <class T = Empty>
class IWeakObservable : protected WeakEventBase {
 public:
  using Handler = WeakEventHandler<T>;

  // Returns true if the handler was not already subscribed. A subscription does not keep its target alive, so there is
  // no need to unsubscribe before destruction.
  bool Subscribe(const Handler& handler) { return WeakEventBase::Subscribe(handler); }
  template <class C, class M>
  bool Subscribe(C* target, M method) {
    return WeakEventBase::Subscribe(Handler(target, method));
  }

  void Unsubscribe(const Handler& handler) { WeakEventBase::Unsubscribe(handler); }
  template <class C, class M>
  void Unsubscribe(C* target, M method) {
    WeakEventBase::Unsubscribe(Handler(target, method));
  }

 protected:
  IWeakObservable() = default;
  ~IWeakObservable() = default;
};

// An event whose handlers are held weakly and called in subscription order on the raising thread. Handler exceptions
// propagate to the caller of Raise. A copy of an event has no handlers.
template <class T = Empty>
class WeakEvent : public IWeakObservable<T> {
 public:
  void Raise(T& args) const { WeakEventBase::Raise(const_cast<std::remove_const_t<T>*>(&args)); }
  void Raise(T&& args = T()) const { Raise(args); }

  using WeakEventBase::CountHandlers;
  using WeakEventBase::SetLogger;
};

}  // namespace Halvik
