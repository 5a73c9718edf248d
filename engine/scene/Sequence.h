#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <type_traits>
#include <utility>

#include "engine/base/Promise.h"

namespace Engine {

class Component;
class Sequences;

// A coroutine that runs across frames:
//
//   Sequence ChestPanel::Open(std::string chest) {
//     _lid.Play("open");
//     co_await Seconds(0.5f);
//     Award award = co_await _chests->Open(chest);   // a Promise: returns its value or throws its error
//     co_await ShowAward(award);                     // another Sequence
//   }
//   _opening = StartSequence(Open("gold"));
//
// Take arguments by value, because references dangle after the first suspension. For the same reason, never write a
// sequence as a capturing lambda.
//
// GCC 12 destroys some temporaries in a co_await statement twice: lambdas that capture strings or containers, and
// braced aggregates ({.Id = id}). Store those in a named variable first.
class [[nodiscard]] Sequence {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  Sequence(Sequence&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
  Sequence& operator=(Sequence&& other) noexcept {
    std::swap(_handle, other._handle);
    return *this;
  }
  ~Sequence() {
    if (_handle) _handle.destroy();
  }

  auto operator co_await() && noexcept;

 private:
  friend class Sequences;
  explicit Sequence(Handle handle) : _handle(handle) {}

  Handle _handle;
};

// A handle to a started sequence. Safe to keep after the sequence has ended.
class SequenceHandle {
 public:
  SequenceHandle() = default;
  explicit operator bool() const { return _turn != 0; }  // non-empty, though the sequence may have ended
  bool IsRunning() const;
  bool operator==(const SequenceHandle&) const = default;

 private:
  friend class Sequences;
  SequenceHandle(std::uint32_t slot, std::uint32_t turn) : _slot(slot), _turn(turn) {}

  std::uint32_t _slot = 0;
  std::uint32_t _turn = 0;
};

namespace Detail {

enum class WaitKind : std::uint8_t { Frames, GameSeconds, RealSeconds, Condition, EndOfFrame };

class Wait {
 public:
  Wait(WaitKind kind, double amount) : _kind(kind), _amount(amount) {}
  explicit Wait(std::function<bool()> condition) : _kind(WaitKind::Condition), _condition(std::move(condition)) {}
  Wait(const Wait&) = delete;

  bool await_ready() const;
  void await_suspend(Sequence::Handle handle);
  void await_resume() const {
    if (_error) std::rethrow_exception(_error);
  }

 private:
  friend class Engine::Sequences;
  bool IsFulfilled();  // also true if the condition threw

  WaitKind _kind;
  double _amount = 0;
  std::function<bool()> _condition;
  std::exception_ptr _error;
};

}  // namespace Detail

// Awaitables for sequences. A suspended sequence resumes in the first frame in which its wait is over, and no earlier
// than the next frame.
inline Detail::Wait NextFrame() {
  return {Detail::WaitKind::Frames, 1};
}
inline Detail::Wait WaitForFrames(int count) {  // 0 does not suspend
  return {Detail::WaitKind::Frames, static_cast<double>(count)};
}
inline Detail::Wait Seconds(double gameSeconds) {  // affected by the time scale
  return {Detail::WaitKind::GameSeconds, gameSeconds};
}
inline Detail::Wait RealSeconds(double seconds) {
  return {Detail::WaitKind::RealSeconds, seconds};
}
template <class F>
Detail::Wait Until(F condition) {  // checked immediately, then once per frame
  static_assert(std::is_trivially_destructible_v<F>,
                "capture by reference: the sequence's variables outlive the condition");
  return Detail::Wait(std::function<bool()>(condition));
}
inline Detail::Wait EndOfFrame() {  // after drawing
  return {Detail::WaitKind::EndOfFrame, 0};
}

// The sequence scheduler. Components use it through StartSequence and StopSequence.
class Sequences {
 public:
  // Runs the sequence up to its first wait. Returns an empty handle without starting if the owner's object is inactive.
  static SequenceHandle Start(Component& owner, Sequence sequence);
  // Clears the handle and returns true if it was non-empty. A sequence that stops itself runs until its next wait.
  static bool Stop(SequenceHandle& handle);
  static void StopAll(Component& owner);

  static bool IsRunning(SequenceHandle handle);
  static std::size_t Count();

  // Called by the frame loop.
  static void RunDue();
  static void RunEndOfFrame();
  static void Clear();

 private:
  friend class Detail::Wait;
  friend struct Sequence::promise_type;
  template <class>
  friend class PromiseWait;
  friend class NestedWait;

  static SequenceHandle Current(Sequence::Handle handle);
  static void Resume(SequenceHandle handle);
  static void Enter(Sequence::Handle parent, Sequence::Handle child);
  static void Leave(Sequence::Handle ended);
  static void Await(SequenceHandle handle, Detail::Wait& wait);
};

struct Sequence::promise_type {
  struct End {
    bool await_ready() const noexcept { return false; }
    void await_suspend(Handle ended) const noexcept { Sequences::Leave(ended); }
    void await_resume() const noexcept {}
  };

  Sequence get_return_object() { return Sequence(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() const noexcept { return {}; }
  End final_suspend() const noexcept { return {}; }
  void return_void() const {}
  void unhandled_exception() { Error = std::current_exception(); }

  SequenceHandle Run;
  Handle Parent;
  std::exception_ptr Error;
};

class NestedWait {
 public:
  explicit NestedWait(Sequence::Handle child) : _child(child) {}
  bool await_ready() const { return !_child; }
  void await_suspend(Sequence::Handle parent) const { Sequences::Enter(parent, _child); }
  void await_resume() const {
    if (_child && _child.promise().Error) std::rethrow_exception(_child.promise().Error);
  }

 private:
  Sequence::Handle _child;
};

inline auto Sequence::operator co_await() && noexcept {
  return NestedWait(_handle);
}

template <class T>
class PromiseWait {
 public:
  explicit PromiseWait(Promise<T> promise) : _promise(std::move(promise)) {}
  bool await_ready() const { return !_promise.IsPending(); }
  void await_suspend(Sequence::Handle handle) const {
    _promise.Finally([waiting = Sequences::Current(handle)] { Sequences::Resume(waiting); });
  }
  T await_resume() const {
    if constexpr (std::is_void_v<T>) {
      _promise.Get();
    } else {
      return _promise.Get();
    }
  }

 private:
  Promise<T> _promise;
};

template <class T>
PromiseWait<T> operator co_await(Promise<T> promise) {
  return PromiseWait<T>(std::move(promise));
}

}  // namespace Engine
