#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/FunctionRef.h"
#include "engine/base/Object.h"
#include "engine/base/Type.h"

namespace Engine {

// The template-wired part of an event: calls to named handlers with no argument, a fixed one or the event's own. They
// run in template order, even on inactive objects, before the listeners added in code.
class EventBase {
 public:
  EventBase(const EventBase&) = delete;
  EventBase& operator=(const EventBase&) = delete;

  // Throws if the target has no such handler or the argument type does not match.
  void Wire(Object& target, std::string_view handler);
  void Wire(Object& target, std::string_view handler, std::string_view fixedArgument);
  void Wire(Object& target, std::string_view handler, Object& fixedArgument);

  void Unwire() { _calls.clear(); }
  int WiredCount() const { return static_cast<int>(_calls.size()); }

  // Copies the wired calls when cloning. `map` translates original objects to their clones.
  void CopyWiresFrom(const EventBase& other, FunctionRef<Object*(Object*)> map);

 protected:
  explicit EventBase(const ValueType* argument) : _argument(argument) {}
  ~EventBase() = default;

  void InvokeWired(const void* argument, Object* argumentObject) const;
  static void Guard(const Object* target, FunctionRef<void()> call);

 private:
  struct Call {
    Ref<Object> Target;
    const HandlerInfo* Handler = nullptr;
    std::shared_ptr<void> Fixed;
  };
  const HandlerInfo& Find(Object& target, std::string_view handler) const;

  const ValueType* _argument;  // null if the event has no argument
  std::vector<Call> _calls;
};

// A component event, e.g. Event<> Clicked or Event<float> ValueChanged. An exception in a listener aborts only that
// call.
template <class T = void>
class Event : public EventBase {
  static constexpr bool HasArgument = !std::is_void_v<T>;
  using Argument = std::conditional_t<HasArgument, T, std::byte>;

 public:
  Event() : EventBase(ArgumentType()) {}

  // Adds a method that takes no argument or the event's. The target is held weakly; duplicates are ignored.
  template <class C, class B, class R, class... A>
    requires std::derived_from<C, B>
  void Add(C* target, R (B::*method)(A...)) {
    Listener listener = MakeListener(target, method);
    if (Find(listener) == _listeners.size()) _listeners.push_back(std::move(listener));
  }
  // Adds a callable that stays subscribed while its owner lives.
  template <class F>
    requires std::is_class_v<F>
  void Add(const Tracked* owner, F function) {
    _listeners.push_back({.Owner = Life(owner), .Invoke = Wrap(std::move(function))});
  }
  template <class C, class B, class R, class... A>
  void Remove(C* target, R (B::*method)(A...)) {
    std::size_t index = Find(MakeListener(target, method));
    if (index < _listeners.size()) _listeners.erase(_listeners.begin() + static_cast<std::ptrdiff_t>(index));
  }
  void RemoveAll(const Tracked* owner) {
    std::erase_if(_listeners, [life = Life(owner)](const Listener& listener) { return listener.Owner == life; });
  }
  // Removes the listeners added in code, but not the wired calls.
  void RemoveAll() { _listeners.clear(); }

  void Invoke() const
    requires(!HasArgument)
  {
    InvokeWired(nullptr, nullptr);
    CallListeners(std::byte());
  }
  void Invoke(const Argument& argument) const
    requires HasArgument
  {
    Object* object = nullptr;
    if constexpr (Detail::IsRef<T>) object = dynamic_cast<Object*>(argument.Get());
    InvokeWired(&argument, object);
    CallListeners(argument);
  }

 private:
  using Function = std::function<void(const Argument&)>;
  struct Listener {
    Life Owner;
    std::array<std::byte, 16> Method{};  // all zero for a non-member callable
    std::shared_ptr<const Function> Invoke;
  };

  static const ValueType* ArgumentType() {
    if constexpr (HasArgument) {
      return &ValueType::Of<T>();
    } else {
      return nullptr;
    }
  }

  template <class F>
  static std::shared_ptr<const Function> Wrap(F function) {
    return std::make_shared<const Function>([function = std::move(function)](const Argument& argument) mutable {
      if constexpr (HasArgument && std::is_invocable_v<F&, const Argument&>) {
        function(argument);
      } else {
        function();
      }
    });
  }
  template <class C, class B, class R, class... A>
  static Listener MakeListener(C* target, R (B::*method)(A...)) {
    Listener listener{.Owner = Life(target)};
    std::memcpy(listener.Method.data(), &method, sizeof(method));
    if constexpr (sizeof...(A) == 0) {
      listener.Invoke = Wrap([target, method] { (target->*method)(); });
    } else {
      listener.Invoke = Wrap([target, method](const Argument& argument) { (target->*method)(argument); });
    }
    return listener;
  }
  std::size_t Find(const Listener& wanted) const {
    std::size_t index = 0;
    while (index < _listeners.size() &&
           !(_listeners[index].Owner == wanted.Owner && _listeners[index].Method == wanted.Method)) {
      ++index;
    }
    return index;
  }
  void CallListeners(const Argument& argument) const {
    if (_listeners.empty()) return;
    std::erase_if(_listeners, [](const Listener& listener) { return listener.Owner.IsOver(); });
    // Iterate over a copy: a listener may add or remove listeners, or destroy the event.
    const std::vector<Listener> now = _listeners;
    for (const Listener& listener : now) {
      if (!listener.Owner.IsOver()) Guard(nullptr, [&] { (*listener.Invoke)(argument); });
    }
  }

  mutable std::vector<Listener> _listeners;
};

}  // namespace Engine
