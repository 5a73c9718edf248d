#pragma once

#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/base/Values.h"
#include "engine/math/Saturated.h"
#include "framework/core/WeakEvent.h"
#include "framework/data/DataAccess.h"

namespace Halvik {

namespace Detail {
// Events are stored in a side table, because few of the roughly 100,000 scalars of a login have listeners.
WeakEvent<>& EventOf(const void* primitive);
void RaiseEventOf(const void* primitive);
void ForgetEventOf(const void* primitive);
}  // namespace Detail

// An optional server value, stored inside its owner, that tracks whether it was ever sent. A derived type passes itself
// as TSelf and may define a public OnUpdate() or OnUpdate(T old), which runs after each update, including on the
// parsing thread.
template <class T, class TSelf = void>
class Primitive {
 public:
  using MergedInPlace = DataAccessProvider;

  Primitive() = default;
  Primitive(const Primitive& other) : _held{other._held.Value, other._held.IsSent} {}
  Primitive& operator=(const Primitive& other) {
    _held.Value = other._held.Value;
    _held.IsSent = other._held.IsSent;
    return *this;
  }
  ~Primitive() {
    if (_held.HasListeners) Detail::ForgetEventOf(this);
  }

  const T& Value() const { return _held.Value; }
  bool IsSent() const { return _held.IsSent; }

  // Sets the value as if the server had sent it. Counts as a change even if the value is the same.
  void Update(T value) {
    Change([&] { _held.Value = std::move(value); });
  }
  void Clear() { _held.Value = T{}; }

  // Raised after each update.
  IWeakObservable<>& AfterUpdateEvent() {
    _held.HasListeners = true;
    return Detail::EventOf(this);
  }

  // For the merge and the JSON reader.
  bool MergeFrom(Primitive& incoming) {
    if (!incoming._held.IsSent) return false;
    Update(std::move(incoming._held.Value));
    return true;
  }
  void ReadJson(JsonReader& reader) {
    Change([&] {
      ReadValue(reader, _held.Value);
      if constexpr (std::is_same_v<T, std::int64_t>) _held.Value = Engine::Saturated(_held.Value);
    });
  }
  void WriteJson(JsonWriter& writer) const { WriteValue(writer, _held.Value); }

 private:
  template <class F>
  void Change(F&& setValue) {
    if constexpr (requires(TSelf* self, const T& old) { self->OnUpdate(old); }) {
      T old = _held.Value;
      setValue();
      _held.IsSent = true;
      static_cast<TSelf*>(this)->OnUpdate(old);
    } else {
      setValue();
      _held.IsSent = true;
      if constexpr (requires(TSelf* self) { self->OnUpdate(); }) static_cast<TSelf*>(this)->OnUpdate();
    }
    if (_held.HasListeners) Detail::RaiseEventOf(this);
  }

  Scalar<T> _held;
};

// Also remembers the value before the last update, so that a counter can run from there to the new one.
template <class T>
class PrimitiveBuffered : public Primitive<T, PrimitiveBuffered<T>> {
 public:
  // Equals the current value until the second update.
  const T& Previous() const { return _hasPrevious ? _previous : this->Value(); }

  void OnUpdate(const T& old) {
    _previous = _hasPrevious ? old : this->Value();
    _hasPrevious = true;
  }

 private:
  T _previous{};
  bool _hasPrevious = false;
};

}  // namespace Halvik

template <class T>
inline constexpr Engine::ScalarKind Engine::WrappedScalar<Halvik::Primitive<T>> = Engine::ScalarKindOf<T>;
