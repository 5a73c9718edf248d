#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

namespace Engine {

template <class T = void>
class Promise;

namespace Detail {

struct Nothing {};
template <class T>
using Held = std::conditional_t<std::is_void_v<T>, Nothing, T>;

// Logs an exception that escaped a continuation and was never handled.
void ReportUncaught(std::exception_ptr error) noexcept;

template <class T>
struct PromiseState {
  std::optional<Held<T>> Value;
  std::exception_ptr Error;
  std::vector<std::function<void(PromiseState&)>> Continuations;
  bool WasThrown = false;
  bool IsHandled = false;

  ~PromiseState() {
    if (Error && WasThrown && !IsHandled) ReportUncaught(Error);
  }
  bool IsPending() const { return !Value && !Error; }
};

template <class T>
struct Flattened {
  using Type = T;
};
template <class T>
struct Flattened<Promise<T>> {
  using Type = T;
};

}  // namespace Detail

// An asynchronous result. Main thread only. Copies share one state; if all are dropped while it is pending, no
// continuation runs. Continuations run in the order they were added: immediately if the promise is settled, otherwise
// inside Resolve or Reject. Only the first settlement has an effect.
template <class T>
class Promise {
 public:
  using Value = T;

  Promise() : _state(std::make_shared<State>()) {}

  // Any promise converts to a Promise<> that settles with it and drops the value.
  template <class U>
    requires(std::is_void_v<T> && !std::is_void_v<U>)
  Promise(const Promise<U>& other) : Promise(other.Then([] {})) {}

  template <class... TArgs>
  static Promise Resolved(TArgs&&... value) {
    Promise promise;
    promise.Resolve(std::forward<TArgs>(value)...);
    return promise;
  }
  static Promise Rejected(std::exception_ptr error) {
    Promise promise;
    promise.Reject(std::move(error));
    return promise;
  }
  static Promise Rejected(const std::string& message) {
    return Rejected(std::make_exception_ptr(std::runtime_error(message)));
  }

  template <class... TArgs>
  void Resolve(TArgs&&... value) const {
    if (!_state->IsPending()) return;
    _state->Value.emplace(std::forward<TArgs>(value)...);
    Settle();
  }
  void Reject(std::exception_ptr error) const {
    if (!_state->IsPending()) return;
    _state->Error = error ? std::move(error) : std::make_exception_ptr(std::runtime_error("rejected"));
    Settle();
  }
  void Reject(const std::string& message) const { Reject(std::make_exception_ptr(std::runtime_error(message))); }

  bool IsPending() const { return _state->IsPending(); }
  bool IsResolved() const { return _state->Value.has_value(); }
  bool IsRejected() const { return _state->Error != nullptr; }

  // Returns a promise for the result of `action`, which may return a value, void or another promise. An exception in
  // `action` rejects it. A rejection skips `action` and propagates.
  // `action` may leave out its parameter.
  template <class F>
  auto Then(F action) const {
    return Chain<F>([action = std::move(action)](auto& state, const auto& next) mutable {
      if (state.Error) return next.Reject(state.Error);
      CallAndSettle(next, action, *state.Value);
    });
  }

  // As above, but if `owner` has been destroyed, `action` is skipped and the result stays pending.
  template <class F>
  auto Then(const Tracked* owner, F action) const {
    return Chain<F>([life = Life(owner), action = std::move(action)](auto& state, const auto& next) mutable {
      if (life.IsOver()) return;
      if (state.Error) return next.Reject(state.Error);
      CallAndSettle(next, action, *state.Value);
    });
  }

  // Runs `action`, which may take the error, on rejection. The returned promise resolves in either case.
  template <class F>
  Promise<> Catch(F action) const {
    return Catch(Life(), false, std::move(action));
  }
  template <class F>
  Promise<> Catch(const Tracked* owner, F action) const {
    return Catch(Life(owner), true, std::move(action));
  }

  // Runs `action` when the promise settles and forwards the outcome.
  template <class F>
  Promise Finally(F action) const {
    return Finally(Life(), false, std::move(action));
  }
  template <class F>
  Promise Finally(const Tracked* owner, F action) const {
    return Finally(Life(owner), true, std::move(action));
  }

  // Returns the value. Rethrows the error if rejected, and throws if still pending.
  const Detail::Held<T>& Get() const {
    if (_state->Error) {
      _state->IsHandled = true;
      std::rethrow_exception(_state->Error);
    }
    if (!_state->Value) throw std::logic_error("the promise is still pending");
    return *_state->Value;
  }
  std::exception_ptr Error() const {
    _state->IsHandled = true;
    return _state->Error;
  }

  bool operator==(const Promise&) const = default;

 private:
  template <class>
  friend class Promise;
  using State = Detail::PromiseState<T>;

  template <class F>
  static constexpr bool TakesValue() {
    if constexpr (std::is_void_v<T>) {
      return false;
    } else {
      return std::is_invocable_v<F&, T&>;
    }
  }

  template <class F>
  struct Result {
    static auto Ask() {
      if constexpr (!TakesValue<F>()) {
        return std::type_identity<std::invoke_result_t<F&>>();
      } else {
        return std::type_identity<std::invoke_result_t<F&, T&>>();
      }
    }
    using Type = typename Detail::Flattened<typename decltype(Ask())::type>::Type;
  };

  void Settle() const {
    auto state = _state;  // a continuation may drop the last handle
    auto continuations = std::exchange(state->Continuations, {});
    for (auto& continuation : continuations) continuation(*state);
  }

  void Listen(std::function<void(State&)> continuation) const {
    auto state = _state;
    state->IsHandled = true;
    if (state->IsPending()) {
      state->Continuations.push_back(std::move(continuation));
    } else {
      continuation(*state);
    }
  }

  template <class F, class TStep>
  auto Chain(TStep step) const {
    Promise<typename Result<F>::Type> next;
    Listen([next, step = std::move(step)](State& state) mutable { step(state, next); });
    return next;
  }

  // Settles `next` with the result or exception of `action(value)`.
  template <class U, class F, class V>
  static void CallAndSettle(const Promise<U>& next, F& action, V& value) {
    try {
      auto call = [&]() -> decltype(auto) {
        if constexpr (!TakesValue<F>()) {
          return action();
        } else {
          return action(value);
        }
      };
      using R = decltype(call());
      if constexpr (std::is_void_v<R>) {
        call();
        next.Resolve();
      } else if constexpr (std::is_same_v<std::remove_cvref_t<R>, Promise<U>>) {
        call().Listen([next](auto& state) { next.Take(state); });
      } else {
        next.Resolve(call());
      }
    } catch (...) {
      next._state->WasThrown = true;
      next.Reject(std::current_exception());
    }
  }

  void Take(const State& state) const {
    if (state.Error) return Reject(state.Error);
    if constexpr (std::is_void_v<T>) {
      Resolve();
    } else {
      Resolve(*state.Value);
    }
  }

  template <class F>
  Promise<> Catch(Life life, bool isOwned, F action) const {
    Promise<> next;
    Listen([next, life = std::move(life), isOwned, action = std::move(action)](State& state) mutable {
      if (isOwned && life.IsOver()) return;
      if (!state.Error) {
        next.Resolve();
        return;
      }
      auto handle = [&] {
        if constexpr (std::is_invocable_v<F&, std::exception_ptr>) {
          action(state.Error);
        } else {
          action();
        }
      };
      Promise<>::CallAndSettle(next, handle, state);
    });
    return next;
  }

  template <class F>
  Promise Finally(Life life, bool isOwned, F action) const {
    Promise next;
    Listen([next, life = std::move(life), isOwned, action = std::move(action)](State& state) mutable {
      if (isOwned && life.IsOver()) return;
      try {
        action();
      } catch (...) {
        next._state->WasThrown = true;
        return next.Reject(std::current_exception());
      }
      next.Take(state);
    });
    return next;
  }

  std::shared_ptr<State> _state;
};

}  // namespace Engine
