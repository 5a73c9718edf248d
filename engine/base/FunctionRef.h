/*
 * Lets a function that is not a template take any lambda, functor or plain function. A constructor
 * keeps the callable's address as a bare pointer, plus a small function that knows the real type,
 * casts the pointer back and makes the call. Nothing is copied or allocated, so the callable must
 * outlive the reference.
 */
#pragma once

#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Namespaces.h"

namespace Engine {

// A non-owning reference to a callable, for parameters that are used only during the call.
template <class TSignature>
class FunctionRef;

template <class TResult, class... TArgs>
class FunctionRef<TResult(TArgs...)> {
 public:
  // FunctionRef itself is excluded, or copying a non-const one would wrap it instead.
  template <class F>
    requires(std::is_class_v<std::remove_cvref_t<F>> && !std::is_same_v<std::remove_cvref_t<F>, FunctionRef> &&
             std::is_invocable_r_v<TResult, F&, TArgs...>)
  FunctionRef(F&& function)
      : _function(const_cast<void*>(static_cast<const void*>(std::addressof(function)))),
        _call([](void* target, TArgs... args) -> TResult {
          return (*static_cast<std::remove_reference_t<F>*>(target))(std::forward<TArgs>(args)...);
        }) {}

  FunctionRef(TResult (*function)(TArgs...))
      : _function(reinterpret_cast<void*>(function)), _call([](void* target, TArgs... args) -> TResult {
          return reinterpret_cast<TResult (*)(TArgs...)>(target)(std::forward<TArgs>(args)...);
        }) {}

  TResult operator()(TArgs... args) const { return _call(_function, std::forward<TArgs>(args)...); }

 private:
  void* _function;
  TResult (*_call)(void*, TArgs...);
};

}  // namespace Engine
