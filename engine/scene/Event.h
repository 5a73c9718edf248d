#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstring>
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
//
// Targets and listeners are held weakly, so nobody has to remove them before they are destroyed. A clone has wires of
// its own, which lead to the cloned targets, but none of the listeners added in code.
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

  // A method or a callable added in code.
  struct Listener {
    Life Owner;
    std::array<std::byte, 16> Method{};  // all zero for a callable
    void* Target = nullptr;
    std::shared_ptr<void> Callable;
    void (*Invoke)(const Listener&, const void* argument) = nullptr;
  };

  void AddOnce(const Listener& listener);
  void AddAlways(const Listener& listener) { _listeners.push_back(listener); }
  void Remove(const Listener& listener);
  void RemoveListeners(const Tracked* owner);
  void RemoveListeners() { _listeners.clear(); }

  // `argumentObject` is the referenced object if the argument is a reference.
  void Invoke(const void* argument, Object* argumentObject) const;

 private:
  struct Call {
    Ref<Object> Target;
    const HandlerInfo* Handler = nullptr;
    std::shared_ptr<void> Fixed;
  };
  const HandlerInfo& Find(Object& target, std::string_view handler) const;
  std::size_t Find(const Listener& wanted) const;
  void InvokeWired(const void* argument, Object* argumentObject) const;
  void InvokeListeners(const void* argument) const;

  const ValueType* _argument;  // null if the event has no argument
  std::vector<Call> _calls;
  mutable std::vector<Listener> _listeners;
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
    AddOnce(MakeListener(target, method));
  }
  // Adds a callable that stays subscribed while its owner lives.
  template <class F>
    requires std::is_class_v<F>
  void Add(const Tracked* owner, F function) {
    AddAlways({.Owner = Life(owner), .Callable = Detail::Share(new F(std::move(function))), .Invoke = CallCallable<F>});
  }
  template <class C, class B, class R, class... A>
  void Remove(C* target, R (B::*method)(A...)) {
    EventBase::Remove(MakeListener(target, method));
  }
  void RemoveAll(const Tracked* owner) { RemoveListeners(owner); }
  // Removes the listeners added in code, but not the wired calls.
  void RemoveAll() { RemoveListeners(); }

  void Invoke() const
    requires(!HasArgument)
  {
    EventBase::Invoke(nullptr, nullptr);
  }
  void Invoke(const Argument& argument) const
    requires HasArgument
  {
    Object* object = nullptr;
    if constexpr (Detail::IsRef<T>) object = dynamic_cast<Object*>(argument.Get());
    EventBase::Invoke(&argument, object);
  }

 private:
  static const ValueType* ArgumentType() {
    if constexpr (HasArgument) {
      return &ValueType::Of<T>();
    } else {
      return nullptr;
    }
  }

  template <class F>
  static void CallCallable(const Listener& listener, const void* argument) {
    F& function = *static_cast<F*>(listener.Callable.get());
    if constexpr (HasArgument && std::is_invocable_v<F&, const Argument&>) {
      function(*static_cast<const Argument*>(argument));
    } else {
      function();
    }
  }
  template <class B, class R, class... A>
  static void CallMethod(const Listener& listener, const void* argument) {
    R (B::*method)(A...);
    std::memcpy(&method, listener.Method.data(), sizeof(method));
    B* target = static_cast<B*>(listener.Target);
    if constexpr (sizeof...(A) == 0) {
      (target->*method)();
    } else {
      (target->*method)(*static_cast<const Argument*>(argument));
    }
  }
  template <class C, class B, class R, class... A>
  static Listener MakeListener(C* target, R (B::*method)(A...)) {
    Listener listener{.Owner = Life(target), .Target = static_cast<B*>(target), .Invoke = CallMethod<B, R, A...>};
    std::memcpy(listener.Method.data(), &method, sizeof(method));
    return listener;
  }
};

}  // namespace Engine
